/*
 * Draws a battle report from the reader's point of view, with the reader's side on the left
 * whether it attacked or defended. ReFreshView derives the outcome from the mail's content type,
 * picks the left and right halves by it and keeps copies of them in lr. The parts then fill their
 * nodes from those copies, and LayOut follows once they have their rows. The detail button later
 * hands the same lr, type and _isPve to the detail window, so it depends on a report having been
 * drawn first.
 */
#include "social/mail/MailFightReportWnd2.h"

#include <algorithm>

#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "model/social/ForeignText.h"
#include "model/social/MailMgr.h"
#include "net/MailContentType.h"
#include "social/TileLink.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

using PB::Proto::MailFighterInfo;

KORV_COMPONENT(MailFightReportWnd2)
KORV_COMPONENT(MailFightSoldierAttrs)

// ---- the parts ----

// Who fought on one side.
class MailFightMainActorInfo : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void DrawPart(const MailFighterInfo& role, bool isPve);
};
KORV_COMPONENT(MailFightMainActorInfo)

void MailFightMainActorInfo::DrawPart(const MailFighterInfo& role, bool isPve) {
  HOTFIX(this, role, isPve);
  // An id of 0 stands for a side without a player. Its name, level and icon then come from the
  // soldier table by cfg_id, and the player's icon node gives way to monsterIcon.
  Trans()["icon"].SetActiveSelf(role.id() != 0);
  Trans()["monsterIcon"].SetActiveSelf(role.id() == 0);
  if (role.id() != 0) {
    Trans()["name"].SetText(ForeignText::Player(role.name(), role.union_name()));
    Trans()["icon"].SetSpriteName(MailMgr::GetHeroIcon(role.icon()));
  } else if (const auto soldier = TableDataMgr::GetTable<SoldierTable>()->GetData(role.cfg_id())) {
    Trans()["name"].SetText(Format("{0}Lv.{1}", UIUtil::XLAT(soldier->name()), soldier->lv()));
    Trans()["monsterIcon"].SetSpriteName(soldier->icon());
  }
  Trans()["power"].SetText(std::to_string(role.power()));
  Trans()["posLabel"].SetActiveSelf(!isPve);
  Trans()["posLabel"].SetText(MailMgr::FormatPosString(role.pos()));
  // The click comes long after this call, so the lambda holds its own copy of the position and not
  // a reference into role.
  Trans()["posLabel"].SetOnClick([pos = role.pos()] { TileLink::Follow(pos.x(), pos.y()); });
}

// What became of both sides' soldiers.
class MailFightTotalWave : public MailPart {
 public:
  void DrawPart(const MailFightReportWnd2::LRInfos& lr);
};
KORV_COMPONENT(MailFightTotalWave)

void MailFightTotalWave::DrawPart(const MailFightReportWnd2::LRInfos& lr) {
  HOTFIX(this, lr);
  Object()->SetActive(true);
  const std::string attack = ToColor(UIUtil::XLAT("Attack", true, true), "8c3232");
  const std::string defence = ToColor(UIUtil::XLAT("Defend", true, true), "144c7a");
  Trans()["leftLbl"].SetText(lr.AttackLeft ? attack : defence);
  Trans()["rightLbl"].SetText(lr.AttackLeft ? defence : attack);
  const auto numbers = [](const MailFighterInfo& side) {
    // The cast on the first term makes the whole sum 64-bit: 2,000,000,000 lost and 1,000,000,000
    // wounded would not fit in 32 bits. Lost traps have a line of their own and don't count
    // towards the total.
    return std::array<int64_t, 5>{int64_t(side.losted()) + side.harm() + side.alive(), side.losted(), side.harm(),
                                  side.alive(), side.trap_losted()};
  };
  int line = 0;
  // The keys stand in the same order as the array in numbers, and line walks both. It moves on
  // only after the right side has been read, so in the second pass both sides take index 1, the
  // losses.
  for (const char* key : {"Total", "Losses", "Wounded", "Survived", "TrapLoss"}) {
    const UITransform row = AddRow(Trans()["waveItem"], Trans()["grid"]);
    row["center"].SetText(UIUtil::XLAT(key));
    row["left"].SetText(DataUtil::NumberFormat(numbers(lr.left)[line]));
    row["right"].SetText(DataUtil::NumberFormat(numbers(lr.right)[line++]));
  }
  Fit();
}

class MailFightLionInfo : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void DrawPart(const PB::Proto::PetInfo* info);  // none hides it
};
KORV_COMPONENT(MailFightLionInfo)

void MailFightLionInfo::DrawPart(const PB::Proto::PetInfo* info) {
  HOTFIX(this, info);
  Object()->SetActive(info);
  const auto row = info ? TableDataMgr::GetTable<LionCharacterTable>()->GetData(info->character_cfg_id()) : nullptr;
  if (!row) return;
  Trans()["icon"].SetSpriteName(row->icon());
  Trans()["name"].SetText(EscapeMarkup(info->name()));
  Trans()["lv"].SetText(Format("LV:{0}", info->lv()));
  Trans()["power"].SetText(std::to_string(info->power()));
}

void MailFightSoldierAttrs::OnInit() {
  HOTFIX(this);
  MailPart::OnInit();
  Trans()["head/leftLbl"].SetText(UIUtil::XLAT("mail_attributes_itself_title"));
  Trans()["head/rightLbl"].SetText(UIUtil::XLAT("mail_attributes_aims_title"));
}

void MailFightSoldierAttrs::SetHead(const std::string& title) {
  HOTFIX(this, title);
  SetTitle(title);
}

void MailFightSoldierAttrs::DrawPart(const MailAttrs& listLeft, const MailAttrs& listRight) {
  HOTFIX(this, listLeft, listRight);
  Object()->SetActive(true);
  // Rows of an earlier draw are reused, so they are all hidden first and DrawRow shows again those
  // it needs. After six attributes and then four, the last two rows stay hidden.
  for (const char* side : {"grid1", "grid2"})
    for (SceneObject* row : Trans()[side].gameObject()->Children()) row->SetActive(false);

  // Gathers the attributes that either side has with a value other than 0, each once, leaving out
  // ids the table doesn't know. With 3:10 and 4:0 on the left and 4:5 on the right, both 3 and 4
  // are shown, and 4 reads 0 against 5.
  AttributeTable::Rows shown;
  for (const MailAttrs* list : {&listLeft, &listRight})
    for (auto& attr : *list)
      if (const auto row = attr.value() ? TableDataMgr::GetTable<AttributeTable>()->GetData(attr.id()) : nullptr)
        if (!std::ranges::count(shown, row)) shown.push_back(row);
  std::ranges::stable_sort(shown, {}, [](auto& row) { return row->sort(); });

  const auto valueIn = [](const MailAttrs& list, int id) {
    const auto found = std::find_if(list.begin(), list.end(), [id](auto& attr) { return attr.id() == id; });
    return found == list.end() ? 0 : found->value();
  };
  for (int k = 0; k < int(shown.size()); ++k) {
    const int id = shown[k]->id(), left = valueIn(listLeft, id), right = valueIn(listRight, id);
    // Both grids get the same attribute at the same position with the values swapped, so the lines
    // face each other and each is coloured from its own side.
    DrawRow("grid1", k, id, left, right);
    DrawRow("grid2", k, id, right, left);
  }
  Fit();
}

// A bonus below 0 lessens something, and there less is better.
void MailFightSoldierAttrs::DrawRow(const char* side, int position, int attrId, int value, int other) {
  HOTFIX(this, side, position, attrId, value, other);
  // Needs no null check, as DrawPart passes on just the ids it has found in the table.
  const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetData(attrId);
  // Positions come in ascending order from 0, so a row added because there is no child here lands
  // at exactly this position.
  SceneObject* spare = Trans()[side].gameObject()->Child(position);
  const UITransform row = spare ? UITransform(spare) : AddRow(Trans()["item"], Trans()[side]);
  // For 10 against 5 the 10 is better, for -10 against -5 the -10. A value of 0 is never better:
  // against 5 or against -5 it turns red, and against another 0 it keeps the neutral colour.
  const bool isBetter = value > 0 ? value > other : value < 0 && value < other;
  row.SetActiveSelf(true);
  row["leftLab"].SetText(UIUtil::XLAT(attribute->name()));
  row["rightLab"].SetText(UIUtil::GetAttrString(attribute->index(), value));
  row["rightLab"].SetColor(Color::Hex(value == other ? 0x342212FF : isBetter ? 0x076204FF : 0xA91515FB));
}

// ---- the window ----

void MailFightReportWnd2::InitEvent() {
  HOTFIX(this);
  MailSecondaryWindowBase::InitEvent();
  Content("detailBtn").SetText(UIUtil::XLAT("BattleDetails", true, true));
  Content("detailBtn").SetOnClick({this, &MailFightReportWnd2::OnDetailBtn});
}

MailFightReportWnd2::FightReportType MailFightReportWnd2::HandleType(const MailBase& vo) {
  HOTFIX(vo);
  switch (vo.mail()->content().type()) {
    using enum MailContentType::Type;
    case AttackCityLose:
    case AttackLose:
    case AttackMineLose:
      return FightReportType::AttackLose;
    case DefenseCityWin:
    case DefenseWin:
    case DefenceMineBattleWin:
      return FightReportType::DefenceWin;
    case DefenseCityLose:
    case DefenseLose:
    case DefenceMineBattleLose:
      return FightReportType::DefenceLose;
  }
  // Types not listed above, the PvE levels among them, count as an attack, which puts the reader
  // on the report's attacking side.
  return FightReportType::AttackWin;
}

void MailFightReportWnd2::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  ShowSender("tiao/resultLabel", *vo);
  const auto& content = vo->mail()->content();
  if (!content.has_fight_report()) return;
  const auto& report = content.fight_report();
  _isPve = content.type() == MailContentType::PVE_LevelWin || content.type() == MailContentType::PVE_LevelLose;
  type = HandleType(*vo);
  const bool attacked = type == FightReportType::AttackWin || type == FightReportType::AttackLose;
  // For DefenceLose attacked is false, so left takes the report's defence, right its attack, and
  // AttackLeft tells the parts that the left side did not attack.
  lr = LRInfos{attacked, attacked ? report.attack() : report.defence(), attacked ? report.defence() : report.attack()};

  Content("MailFightMainActors/left").GetComponent<MailFightMainActorInfo>()->DrawPart(lr->left, _isPve);
  Content("MailFightMainActors/right").GetComponent<MailFightMainActorInfo>()->DrawPart(lr->right, _isPve);
  Content("MailFightTotalWave").GetComponent<MailFightTotalWave>()->DrawPart(*lr);
  auto* resources = Content("MailResGainPart").GetComponent<MailResGainPart>();
  resources->SetTitle(UIUtil::XLAT("ResourceChange"));
  resources->DrawPart(lr->left.reward().items());
  DrawLions();
  auto* bonuses = Content("MailFightSoldierAttrs").GetComponent<MailFightSoldierAttrs>();
  bonuses->SetHead(UIUtil::XLAT("TroopAttribute", true));
  bonuses->DrawPart(lr->left.army_attrs(), lr->right.army_attrs());
  LayOut();
}

void MailFightReportWnd2::DrawLions() {
  HOTFIX(this);
  Content("MailFightLions").SetActiveSelf(lr->left.has_petinfo() || lr->right.has_petinfo());
  Content("MailFightLions/head").SetText(UIUtil::XLAT("Lion", true));
  // A side without a lion passes null, which hides its half while the other half stays.
  for (auto [node, side] : {std::pair("MailFightLions/left", &lr->left), std::pair("MailFightLions/right", &lr->right)})
    Content(node).GetComponent<MailFightLionInfo>()->DrawPart(side->has_petinfo() ? &side->petinfo() : nullptr);
}

void MailFightReportWnd2::OnDetailBtn() {
  HOTFIX(this);
  // The button is bound in InitEvent, before any report is drawn; until lr is filled a press does
  // nothing.
  if (lr) MailFightDetailWnd::Open(*lr, type, _isPve);
}

class MailFightReportlMediator : public MailSubMediatorBase<MailFightReportlMediator, MailFightReportWnd2> {
 public:
  MailFightReportlMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailFightReportWindow,
                            "Prefabs/UI/Panel/MailSystem/MailFightReport Panel2") {}
};
KORV_MEDIATOR(MailFightReportlMediator)

}  // namespace KorvGame
