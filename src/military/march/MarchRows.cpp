/*
 * Moves list rows between a shared pool and the windows, and fills the rows for soldiers and the
 * companion. A row is stripped of its old view class when it is taken, and the template in the
 * header then adds the new one. On the way back the row's own ReleaseToPool runs first, so a block
 * of soldiers hands back its inner rows before it goes itself. The companion view passes the state
 * of its box to MapMarchDataCenter and then to the window's OnChecked.
 */
#include "military/march/MarchRows.h"

#include "assets/PoolMgr.h"
#include "config/CompanionTables.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/player/LionDataCenter.h"
#include "ui/LocalizationMgr.h"
#include "util/ComUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

namespace {

// Walks a copy of the component list, because removing from the list while iterating over it could
// upset the loop. Components that aren't a FindNoder stay on the row.
void StripRow(SceneObject* row) {
  for (Component* component : std::vector(row->Components())) {
    if (!dynamic_cast<FindNoder*>(component)) continue;
    component->SetEnabled(false);
    component->Remove();
  }
}

// Null when no row fits. Both callers then leave the picture as it was.
std::shared_ptr<const LionCharacterPB> TemperOf(const LionData& lion) {
  const auto row = lion.GetEvilTypeByCalc();
  if (!row) Debuger::LogError("LionItem RefreshLionSpr() No Find Data!");
  return row;
}

}  // namespace

// A missing asset or parent gives null, which TakeRowAs passes on, so callers have to test for it.
SceneObject* TakeBareRow(SceneObject* asset, SceneObject* parent) {
  HOTFIX(asset, parent);
  if (!asset || !parent) return nullptr;
  SceneObject* row = ObjectPool::PoolMgr::Instance()->InitPool(asset, PoolType::UI);
  StripRow(row);
  ComUtil::AttachIdentity(parent, row);
  return row;
}

void GiveRowBack(Component* row) {
  HOTFIX(row);
  if (!row) return;
  // Has to come before the stripping, while the row still has its class and the fields that
  // ReleaseToPool works on.
  if (auto* holder = dynamic_cast<IPoolRelease*>(row)) holder->ReleaseToPool();
  StripRow(row->Object());
  ObjectPool::PoolMgr::Instance()->ReleasePool(row->Object(), PoolType::UI);
}

// ---- a kind ----

void SoldierAmountRow::BindControls(Action decrease, Action increase, Action slid, Action typed, Action left) {
  // "left" is bound to both submit and deselect, so one edit may call it twice and it has to bear
  // that.
  HOTFIX(this, decrease, increase, slid, typed, left);
  Trans()["SliderContainer/DecreaseBtn"].SetOnClick(decrease);
  Trans()["SliderContainer/IncreaseBtn"].SetOnClick(increase);
  Trans()["SliderContainer/Slider"].SetSliderOnChange(slid);
  Trans()["InputNum"].SetInputOnChange(typed);
  Trans()["InputNum"].SetInputOnSubmit(left);
  Trans()["InputNum"].SetOnDeselect(left);
  // The empty action keeps a click bound by an earlier user of this pooled row from staying on the
  // icon.
  Trans()["ButtonIcon"].SetOnClick({});
  if (Input* input = Trans()["InputNum"].input()) {
    input->activeColor = input->idleColor = Color();
    input->spell = {};  // the row may come from another window
  }
}

void SoldierAmountRow::ShowKind(const MarchSoliderInfoVO& kind) {
  HOTFIX(this, kind);
  Trans()["LabelName"].SetText(kind.Name);
  Trans()["LabelNum"].SetText("/" + ToTS(kind.TotolNum));
  Trans()["ButtonIcon"].SetSpriteName(kind.IconName);
  Trans()["ButtonIcon/LvLbl"].SetText(std::to_string(kind.Lv));
}

// Stores the clamped value, the same one the slider gets, so WasDragged can compare against it. A
// part of 1.3 is stored and shown as 1.
void SoldierAmountRow::ShowPart(float part) {
  HOTFIX(this, part);
  shownPart_ = Engine::Clamp01(part);
  if (Slider* slider = Trans()["SliderContainer/Slider"].slider()) slider->SetSilently(shownPart_);
}

// An exact comparison works because ShowPart stored what it gave the slider. After ShowPart(0.5),
// a slider at 0.7 counts as dragged until ShowPart is called again.
bool SoldierAmountRow::WasDragged() {
  HOTFIX(this);
  return Trans()["SliderContainer/Slider"].sliderValue() != shownPart_;
}

// ---- a type ----

std::string SoldierTypeBlock::GetSoldierTypeName(SoldierType type) {
  HOTFIX(type);
  return Map::GetSoldierTypeName(type);
}

// ShowKinds calls this after adding its rows, so the relays inside the new rows are reached too.
void SoldierTypeBlock::ReFindSV() {
  HOTFIX(this);
  for (DragRelay* relay : Object()->GetAllBelow<DragRelay>()) relay->Find();
}

// Empties the list as it goes, so a second release finds nothing to give back. GiveRowBack passes
// over a reference that has become null.
void SoldierTypeBlock::ReleaseToPool() {
  HOTFIX(this);
  for (; !rows_.empty(); rows_.pop_back()) GiveRowBack(rows_.back().Get());
}

// ---- the companion ----

void MarchLionInfoItemView::OnInitEvent() {
  HOTFIX(this);
  Trans()["MarchCheck/LabelMarchCheck"].SetText(UIUtil::XLAT("March_TakeLion"));
  Trans()["MarchCheck"].SetToggleOnChange({this, &MarchLionInfoItemView::OnToggleChanged});
}

void MarchLionInfoItemView::InitLionInfo() {
  HOTFIX(this);
  // Run by hand because the box may already be ticked from an earlier use, without a click to
  // report it. This brings the data center and the window in line with it.
  OnToggleChanged();
  if (const auto lion = LionDataCenter::Instance()->GetCurLion()) UpdateLionInfo(*lion);
}

void MarchLionInfoItemView::UpdateLionInfo(const LionData& lion) {
  HOTFIX(this, lion);
  using L = LocalizationMgr;
  const std::string level = L::ConcatLanguageText("({0}:{1})", UIUtil::XLAT("Grade"), std::to_string(lion.level));
  // The name is escaped so that markup characters in it appear as plain text.
  Trans()["nameLbl"].SetText(L::ConcatLanguageText(EscapeMarkup(lion.name), level));
  Trans()["descLbl"].SetText(L::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("LionPower"), ToTS(lion.Power)));
  RefreshLionSpr(lion);
}

void MarchLionInfoItemView::RefreshLionSpr(const LionData& lion) {
  HOTFIX(this, lion);
  if (const auto row = TemperOf(lion)) SetLionSpr(row->icon());
}

// UpdateLionInfo reaches this through the virtual call, so the round view differs in nothing but
// the icon column.
void MarchLionCircleView::RefreshLionSpr(const LionData& lion) {
  HOTFIX(this, lion);
  if (const auto row = TemperOf(lion)) SetLionSpr(row->circleicon());
}

void MarchLionInfoItemView::SetLionSpr(const std::string& name) {
  HOTFIX(this, name);
  if (name.empty()) return Debuger::LogError("MarchLionInfoItemView SetLionSpr() Icon Name Error : {0}", name);
  Trans()["frameSpr/lionSpr"].SetSpriteName(name);
}

// Doesn't write isSelectedToBattle itself; that field is set in OnToggleChanged.
void MarchLionInfoItemView::SetCheckState(bool isChecked) {
  HOTFIX(this, isChecked);
  if (Toggle* box = Trans()["MarchCheck"].toggle()) box->SetValue(isChecked);
}

// A missing box counts as unticked. The data center is told before OnChecked, so a listener that
// reads it there finds the new state.
void MarchLionInfoItemView::OnToggleChanged() {
  HOTFIX(this);
  const Toggle* box = Trans()["MarchCheck"].toggle();
  isSelectedToBattle = box && box->Value();
  MapMarchDataCenter::Instance()->SetIsSelectLion(isSelectedToBattle);
  OnChecked(isSelectedToBattle);
}

// The view lives on in the pool, so it must not keep a callback into the window that used it.
void MarchLionInfoItemView::ReleaseToPool() {
  HOTFIX(this);
  OnChecked = nullptr;
}

}  // namespace KorvGame
