#pragma once
// The report of a battle: both sides face to face, the reader's own on the left.

#include "protocol/MailRecords.pb.h"
#include "social/mail/MailGainParts.h"
#include "social/mail/MailSecondaryWindowBase.h"

namespace KorvGame {

using MailAttrs = google::protobuf::RepeatedPtrField<PB::Proto::AttrKV>;

class MailFightReportWnd2 : public MailSecondaryWindowBase {
 public:
  enum class FightReportType { None = 0, AttackWin = 1, AttackLose = 2, DefenceWin = 3, DefenceLose = 4 };
  // Copies: the report itself may still be shared, and stays as it came.
  struct LRInfos {
    bool AttackLeft = true;
    PB::Proto::MailFighterInfo left, right;
  };

  void InitEvent() override;
  void ReFreshView(const MailBasePtr& vo) override;
  static FightReportType HandleType(const MailBase& vo);

 private:
  void DrawLions();
  void OnDetailBtn();

  std::optional<LRInfos> lr;
  FightReportType type = FightReportType::None;
  bool _isPve = false;
};

// Two sides' bonuses beside each other, the better one green.
class MailFightSoldierAttrs : public MailPart {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailFightSoldierAttrs";

  void OnInit() override;
  void SetHead(const std::string& title);
  void DrawPart(const MailAttrs& listLeft, const MailAttrs& listRight);

 private:
  void DrawRow(const char* side, int position, int attrId, int value, int other);
};

// What each troop of both sides has done and suffered, by kinds of soldier.
class MailFightDetailWnd : public UIFullScreen {
 public:
  static void Open(const MailFightReportWnd2::LRInfos& lr, MailFightReportWnd2::FightReportType type, bool isPve);
  void OnInit() override;
  void DrawView(const MailFightReportWnd2::LRInfos& lr, MailFightReportWnd2::FightReportType type, bool isPve);
};

}  // namespace KorvGame
