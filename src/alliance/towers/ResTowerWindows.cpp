/*
 * Finds the resource tower that was tapped, and fills and renews the head that the tower popups
 * share. ShowTower stores the entity, writes name, icon, resource, bonus and state, then calls
 * OnSecond for the first countdowns. While the popup is enabled, the clock calls OnSecond again
 * each second. The contest's step is read from ResTowerProxy each time, so the countdowns follow a
 * change of step, whereas the state's caption waits for the next ShowTower.
 */
#include "alliance/towers/ResTowerWindows.h"

#include <ranges>

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/TileGridDataMgr.h"
#include "model/player/ItemBase.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {

namespace {

struct StepLook {
  const char *key, *color;
};

// Winning is tested first, because a settled tower may still be in the Fight step and should then
// show the blessing. Steps without a look give none, and the callers leave their labels untouched.
std::optional<StepLook> LookOfStep(bool isWon) {
  using enum ResTowerActiveStep;
  const ResTowerActiveStep step = ResTowerProxy::Instance()->CurrentStep;
  if (isWon) return StepLook{"Restower_Blessing_State", "fba846"};
  if (step == Fight) return StepLook{"Restower_Fight_State", "d25555"};
  if (step == WaitHide || step == WaitShow) return StepLook{"Restower_Portect_State", "4cd25f"};
  return std::nullopt;
}

}  // namespace

// Gives null unless the tapped tile holds a resource tower with both EntityVO and WorldProp, so
// callers that have tested the result may use those two without another test.
ResTowerEntity* TappedResTower() {
  HOTFIX();
  const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  auto* tower = tile ? dynamic_cast<ResTowerEntity*>(tile->MapEntity.Get()) : nullptr;
  return tower && tower->EntityVO() && tower->EntityVO()->WorldProp ? tower : nullptr;
}

void ResTowerPage::OnInit() {
  HOTFIX(this);
  BindTitleBar();
}

// ---- the head of a popup ----

void ResTowerPopup::Started() {
  HOTFIX(this);
  const UITransform& caption = Trans()["bg/resTypeLabel"];
  caption.SetText(UIUtil::XLAT("ResourceType") + ": ");
  SceneObject* icon = Trans()["bg/resIcon"].gameObject();
  Vec3 place = icon->LocalPosition();
  // The translated caption varies in length, so the icon is put at its end: a caption at x -100
  // that is 80 wide puts it at -20. The text has to be set before the width is read.
  place.x = caption.gameObject()->LocalPosition().x + float(caption.label()->Width());
  icon->SetLocalPosition(place);
}

// The clock is heard only between Enabled and Disabled, so a popup that is switched off isn't
// redrawn.
void ResTowerPopup::Enabled() {
  HOTFIX(this);
  clock_.Add(TimeDataMgr::Instance()->OnSecondEvent, {this, &ResTowerPopup::OnSecond});
}

void ResTowerPopup::Disabled() {
  HOTFIX(this);
  clock_.Clear();
}

// Keeps the last data it saw, so that the popup still has a tower after the entity on the map is
// gone.
std::shared_ptr<ResTowerEntityVO> ResTowerPopup::Tower() {
  HOTFIX(this);
  if (_curEntity && _curEntity->EntityVO()) tower_ = _curEntity->EntityVO();
  return tower_;
}

// In the Fight step this dereferences Tower(), so ShowTower must have run. The Allot step counts
// as won whatever the tower says.
bool ResTowerPopup::IsWon() {
  HOTFIX(this);
  const ResTowerActiveStep step = ResTowerProxy::Instance()->CurrentStep;
  return step == ResTowerActiveStep::Allot || (step == ResTowerActiveStep::Fight && Tower()->IsSettled());
}

void ResTowerPopup::ShowTower(ResTowerEntity* entity) {
  HOTFIX(this, entity);
  _curEntity = entity;
  const auto tower = Tower();
  Trans()["bg/title"].SetText(UIUtil::XLAT(tower->WorldProp->name()));
  Trans()["bg/TowerIcon"].SetSpriteName(tower->WorldProp->icon());
  // Switched off first, since ShowBonus only ever switches it on. Otherwise the bonus of the tower
  // before could stay.
  Trans()["bg/addBuffLabel"].SetActiveSelf(false);
  if (const auto* info = ResTowerProxy::Instance()->GetTowerInfo(tower->ConfigID())) {
    const ItemBase resource(info->res_type(), ItemType::propItem);
    Trans()["bg/resIcon"].SetSpriteName(resource.Icon());
    Trans()["bg/resIcon/resNameLabel"].SetText(resource.displayName());
    ShowBonus(info->res_type());
  }
  if (const auto look = LookOfStep(IsWon()))
    Trans()["bg/stateLabel"].SetText(ToColor(UIUtil::XLAT(look->key), look->color));
  // Fills the countdowns now instead of at the next tick.
  OnSecond(TimeDataMgr::Instance()->ServerTime());
}

// "resource,attribute,value" for each of the four.
void ResTowerPopup::ShowBonus(int resource) {
  HOTFIX(this, resource);
  const TextTable entries = BaseUtil::ToTable(
      Helper::GetArgsText("restower_king_buff",
                          "1100001,FoodSpeedUp,1|1100002,WoodSpeedUp,1|1100003,StoneSpeedUp,1|1100003,IronSpeedUp,1"),
      "|", ",");
  if (entries.size() != 4) return;
  // Text that can't be read as a number counts as 0.
  const auto number = [](const std::string& text) {
    int value = 0;
    return StrUtil::ReadInt(text, value) ? value : 0;
  };
  // For resource 1100002 the default text matches "1100002,WoodSpeedUp,1": the second field finds
  // the attribute and the third is its amount. The first usable match ends the search.
  for (const TextArray& fields : entries) {
    if (fields.size() != 3 || number(fields[0]) != resource) continue;
    const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(fields[1]);
    if (!attribute) continue;
    Trans()["bg/addBuffLabel"].SetActiveSelf(true);
    return Trans()["bg/addBuffLabel"].SetText(UIUtil::XLAT("Restower_Blessing_Buff") + ":" +
                                              UIUtil::XLAT(attribute->name()) +
                                              UIUtil::GetAttrString(fields[1], number(fields[2])));
  }
}

void ResTowerPopup::OnSecond(int now) {
  HOTFIX(this, now);
  // The clock may tick before ShowTower has run; without a tower there is nothing to show.
  const auto look = Tower() ? LookOfStep(IsWon()) : std::nullopt;
  if (!look) return;
  const auto show = [&](const char* label, const char* key, int end) {
    // Stops at zero when the step's end has passed: an end of 1000 at 1003 shows 0 seconds.
    const std::string left = DataUtil::SecondsFormat(std::max(Whole(double(end) - now), 0), true);
    Trans()[label].SetText(ToColor(UIUtil::XLAT(key) + ": " + left, look->color));
  };
  const auto* contest = ResTowerProxy::Instance();
  show("bg/timeLabel1", "ResTower_RemainingTime", contest->StepEndTime);
  // The second countdown belongs to a fight that isn't settled yet, and needs a FightSureState to
  // count towards.
  const bool isBeingTaken = contest->CurrentStep == ResTowerActiveStep::Fight && Tower()->FightSureState && !IsWon();
  Trans()["bg/timeLabel2"].SetActiveSelf(isBeingTaken);
  if (isBeingTaken) show("bg/timeLabel2", "Restower_Conquer_CountDown", Tower()->FightSureState->value());
}

}  // namespace KorvGame
