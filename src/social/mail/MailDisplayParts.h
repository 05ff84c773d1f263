#pragma once
// The blocks that scouts' reports are stacked from. They come from the interface's pool. A number that the scouts only
// guessed is shown as the server sent it, with "≈" in front.

#include "protocol/MailRecords.pb.h"
#include "social/mail/MailGainParts.h"
#include "widgets/TowerDisplayAttr.h"

namespace KorvGame {

namespace PB::Table {
class WorldPB;
}

// A lord's portrait and name.
class MailDisplayLord : public Component {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailDisplayLord";

  // The name is ready for a label. Without a place there is no link.
  void Draw(const std::string& icon, const std::string& name, const PB::Proto::Position* pos);
  void DrawAnotherLabel(const std::string& text);
};

// Resources, with two amounts each.
class MailDisplayRes : public Component, public IPoolRelease {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailDisplayRes";

  void Draw(const std::string& left, const std::string& center, const std::string& right, const MailItems& baseRes,
            const MailItems& fieldRes, bool isAbout);
  std::string GetAboutValue(const std::string& text) const;
  void ReleaseToPool() override;

 private:
  bool _isAbout = false;
};

// Troops or traps.
class MailDisplaySoldier : public Component, public IPoolRelease {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailDisplaySoldier";

  void DrawSolider(const std::string& left, const std::string& center, const std::string& right,
                   std::vector<PB::Proto::SoldierInfo> list, bool isAbout);
  void CaclBgWh();
  void ReleaseToPool() override;
};

// Bonuses, without a background; or only the one line of its head.
class MailDisplayAttr : public TowerDisplayAttr {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailDisplayAttr";

  void SetGridDiActive(bool active) override;
  void CaclBgWH() override { HOTFIX(this); }
};

// A building of the map.
class MailDisplayBuild : public FindNoder {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailDisplayBuild";

  void OnInit() override { HOTFIX(this); }
  void DrawPart(const PB::Table::WorldPB* buildCfg, const PB::Proto::Position& infoPos, const std::string& usName);
};

}  // namespace KorvGame
