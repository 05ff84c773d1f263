// A battle troop by troop. A report has totals for each side, and of each troop only its share in them.

#include <algorithm>
#include <cmath>

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "model/social/ForeignText.h"
#include "social/mail/MailFightReportWnd2.h"
#include "ui/UIUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(MailFightDetailWnd)

namespace {

using PB::Proto::FightUnit, PB::Proto::SoldierRecordRate;
using SideTotals = google::protobuf::RepeatedPtrField<PB::Proto::SoldierRecord>;

// Halves go to the even neighbour. A forged report may bring any factor, also one that is no number.
std::string RoundedShare(float share) {
  // The size test comes first because llrint has no defined result for a value outside long long,
  // and 1e18 lies well inside that range. NaN fails the comparison as the infinities do, so they
  // all print as 0. In the default rounding mode 2.5 gives 2 and 3.5 gives 4.
  return std::to_string(std::abs(share) < 1e18f ? std::llrint(share) : 0);
}

// Higher levels first, unknown kinds last.
std::vector<SoldierRecordRate> KindsInOrder(const FightUnit& unit) {
  std::vector kinds(unit.soldier_record().begin(), unit.soldier_record().end());
  // Tuples compare from the left: false puts known kinds ahead of unknown ones, the negated level
  // turns ascending into descending, and sorttype settles equal levels. Levels 3, unknown and 5
  // come out as 5, 3, unknown. Full ties keep the report's order.
  std::ranges::stable_sort(kinds, {}, [](auto& kind) {
    const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(kind.cfg_id());
    return row ? std::tuple(false, -row->lv(), row->sorttype()) : std::tuple(true, 0, 0);
  });
  return kinds;
}

}  // namespace

// One kind of soldier.
class MailFightDetailSoldierPart : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void DrawPart(const SoldierRecordRate& data, const SideTotals& totalRecord);
};
KORV_COMPONENT(MailFightDetailSoldierPart)

void MailFightDetailSoldierPart::DrawPart(const SoldierRecordRate& data, const SideTotals& totalRecord) {
  HOTFIX(this, data, totalRecord);
  const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(data.cfg_id());
  if (!row) return;
  Trans()["frame/icon"].SetSpriteName(row->icon());
  Trans()["frame/name"].SetText(UIUtil::XLAT(row->name()));
  Trans()["frame/lv"].SetText(std::to_string(row->lv()));
  // The totals belong to the whole side, so the entry is matched by soldier id. Icon, name and
  // level are set before this and stay visible when there is no total.
  const auto total =
      std::find_if(totalRecord.begin(), totalRecord.end(), [&](auto& t) { return t.cfg_id() == data.cfg_id(); });
  if (total == totalRecord.end()) return Debuger::LogError("The report has no total of soldier {0}", data.cfg_id());
  const auto share = [&](int all) { return float(all) * data.factor(); };
  Trans()["gridLab/kills"].SetText(RoundedShare(share(total->kill_num())));
  // The side's hurt and dead are both scaled, then the troop's own exact wounded are taken off.
  // With 40 hurt, 60 dead, a factor of 0.5 and 18 wounded that is 20 + 30 - 18 = 32. The sum is
  // rounded once, at the end, so the two shares don't each bring a rounding error.
  Trans()["gridLab/losses"].SetText(
      RoundedShare(share(total->hurt_num()) + share(total->dead_num()) - float(data.hurt_num())));
  Trans()["gridLab/wounded"].SetText(std::to_string(data.hurt_num()));
  Trans()["gridLab/survivors"].SetText(RoundedShare(share(total->alive_num())));
}

// One player's troop.
class MailFightDetailUnitPart : public MailPart {
 public:
  void DrawPart(const FightUnit& unit, const SideTotals& totalRecord, bool isPve);

 private:
  void Set5Labs();
};
KORV_COMPONENT(MailFightDetailUnitPart)

void MailFightDetailUnitPart::Set5Labs() {
  HOTFIX(this);
  int column = 0;
  // The labels are found by their place under head, so the order of the keys must match the order
  // of the child nodes.
  for (const char* key : {"SoldierNum", "KillNum", "LossNum", "HurtNum", "LiveNum"})
    UITransform(Trans()["head"].gameObject()->Child(column++)).SetText(UIUtil::XLAT(key));
}

void MailFightDetailUnitPart::DrawPart(const FightUnit& unit, const SideTotals& totalRecord, bool isPve) {
  HOTFIX(this, unit, totalRecord, isPve);
  Set5Labs();
  Trans()["unitName"].SetText(isPve ? ForeignText::OfKey(unit.name()) : EscapeMarkup(unit.name()));
  // The rows are shares of these totals; with none, the troop shows just its name and the column
  // heads.
  if (totalRecord.empty()) return;
  for (auto& kind : KindsInOrder(unit))
    AddRow(Trans()["item"], Trans()["itemGrid"])
        .GetComponent<MailFightDetailSoldierPart>()
        ->DrawPart(kind, totalRecord);
  Fit();
}

// One side.
class MailFightDetailTeamPart : public MailPart {
 public:
  void SetResult(bool bAtk);
  void DrawPart(const PB::Proto::MailFighterInfo& info, bool isPve);
};
KORV_COMPONENT(MailFightDetailTeamPart)

void MailFightDetailTeamPart::SetResult(bool bAtk) {
  HOTFIX(this, bAtk);
  Trans()["head/teamLab"].SetText(UIUtil::XLAT(bAtk ? "Attack" : "Defend"));
  Trans()["head/teamSpr"].SetSpriteName(bAtk ? "item_attack" : "item_defense");
}

void MailFightDetailTeamPart::DrawPart(const PB::Proto::MailFighterInfo& info, bool isPve) {
  HOTFIX(this, info, isPve);
  std::vector<const FightUnit*> units;
  for (auto& unit : info.units()) units.push_back(&unit);
  // Troops whose pid is the side's own id lead, because false sorts before true; after that, fewer
  // kinds come first. For id 7, the pids 9 with two kinds, 7 with three and 8 with one become 7,
  // 8, 9.
  std::ranges::stable_sort(
      units, {}, [&](auto* unit) { return std::pair(unit->pid() != info.id(), unit->soldier_record_size()); });
  for (const FightUnit* unit : units)
    AddRow(Trans()["MailFightDetailUnitPart"], Trans()["table"])
        .GetComponent<MailFightDetailUnitPart>()
        ->DrawPart(*unit, info.soldier_record(), isPve);
  Fit();
}

// ---- the window ----

void MailFightDetailWnd::Open(const MailFightReportWnd2::LRInfos& lr, MailFightReportWnd2::FightReportType type,
                              bool isPve) {
  HOTFIX(lr, type, isPve);
  const std::string path = "Prefabs/UI/Panel/MailSystem/MailFightDetail Panel";
  // DrawView adds rows to what is there, so a window of this path that is still open is popped and
  // a new one drawn, not the old one drawn again.
  if (UIBase* earlier = UIMgr::Instance()->Find(path)) UIMgr::Instance()->PopUI(earlier, UIMgr::Layer::UI);
  if (auto* window = UIMgr::Instance()->PushUI<MailFightDetailWnd>(path, UIMgr::Layer::UI))
    window->DrawView(lr, type, isPve);
}

void MailFightDetailWnd::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "BattleDetails");
  BindTitleBar();
}

void MailFightDetailWnd::DrawView(const MailFightReportWnd2::LRInfos& lr, MailFightReportWnd2::FightReportType type,
                                  bool isPve) {
  HOTFIX(this, lr, type, isPve);
  using enum MailFightReportWnd2::FightReportType;
  const bool bAtk = type == AttackWin || type == AttackLose;
  const UITransform& content = Trans()["scrollViewBg/scrollView/content"];
  auto* own = content["selfTeam"].GetComponent<MailFightDetailTeamPart>();
  auto* enemy = content["enemyTeam"].GetComponent<MailFightDetailTeamPart>();
  own->SetResult(bAtk);
  // The left is the reader's own side, whose names are handled as players' names even in a PvE
  // battle.
  own->DrawPart(lr.left, /*isPve=*/false);
  enemy->SetResult(!bAtk);
  enemy->DrawPart(lr.right, isPve);
  Nodes::ShowFromStart(content, Trans()["scrollViewBg/scrollView"]);
}

}  // namespace KorvGame
