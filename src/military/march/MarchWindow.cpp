/*
 * Fills the march window and turns what the player does in it into notices. A press or drag on a
 * row goes out through the row's callbacks, which InitItemViewEvent passes on as the window's
 * notices; the answers come back through the Update and Refresh methods. A row keeps no count of
 * its own that matters: it looks its kind up by SoliderID when it redraws. Applying a preset runs
 * through ActSquad, which changes the shared EditBattleMgr state first and then tells the rows to
 * take their counts from it. Rows are borrowed while the window is open and given back in
 * OnPreClose.
 */
#include "military/march/MarchWindow.h"

#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/military/EditBattleMgr.h"
#include "model/military/MapMarchDataCenter.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {

namespace {

// Read with id - 1 for the ids KeyFirst to KeyThird, so those ids have to stay within 1 to 3 or
// the index leaves the array.
constexpr const char* kSquadButtons[] = {"SpriteSquad/ButtonOne", "SpriteSquad/ButtonTwo", "SpriteSquad/ButtonThree"};
constexpr const char* MarchGrid = "MarchScrollView/MarchGrid";

SceneObject* MarchAsset(const char* path) {
  return ResourceMgr::Instance()->Load<SceneObject>(path);
}
// The plain list and the types' blocks both build their rows from this prefab.
SceneObject* KindRowAsset() {
  return MarchAsset("Prefabs/UI/Common/ItemSoldier");
}

}  // namespace

// ---- a kind's row ----

void MarchSoliderInfoItemView::OnInitEvent() {
  HOTFIX(this);
  using Self = MarchSoliderInfoItemView;
  // Decrease comes before increase here. Both handlers have the same signature, so swapping them
  // would still compile.
  BindControls({this, &Self::OnDecBtnClick}, {this, &Self::OnIncBtnClick}, {this, &Self::OnSliderChange},
               {this, &Self::OnInputSubmit}, {this, &Self::OnInputLeft});
  if (Input* input = Item("InputNum").input())
    input->spell = [](const std::string& typed) {
      int count = 0;
      return StrUtil::ReadInt(typed, count) ? ToTS(count) : typed;
    };
}

void MarchSoliderInfoItemView::Enabled() {
  HOTFIX(this);
  // Both subscriptions last from Enabled to Disabled. EB_ACTIVE_MARCH makes the row take its count
  // from the preset, while EB_REFRESH_ITEM just redraws the count that is already stored.
  heard_.Add(NotifyPublic::EB_ACTIVE_MARCH, {this, &MarchSoliderInfoItemView::OnEditBattleAct});
  heard_.Add(NotifyPublic::EB_REFRESH_ITEM, {this, &MarchSoliderInfoItemView::OnRefreshItem});
}

void MarchSoliderInfoItemView::Disabled() {
  HOTFIX(this);
  heard_.Clear();
}

MarchSoliderInfoVOPtr MarchSoliderInfoItemView::Kind() const {
  HOTFIX(this);
  const auto kind = MapMarchDataCenter::Instance()->FlagSoldiersDic().Get(SoliderID);
  // An id that is not in the dictionary yields a fresh object, so callers need no null check. A
  // count written to that object is lost, as the next call makes another.
  return kind ? kind : std::make_shared<MarchSoliderInfoVO>();
}

UITransform& MarchSoliderInfoItemView::Item(std::string_view path) {
  HOTFIX(this, path);
  return Trans()[path];
}

void MarchSoliderInfoItemView::UpdateSoliderInvariableInfo(MarchSoliderInfoVO& kind) {
  HOTFIX(this, kind);
  ShowKind(kind);
  InitSoliderNumValue(kind);
}

void MarchSoliderInfoItemView::InitSoliderNumValue(MarchSoliderInfoVO& kind) {
  HOTFIX(this, kind);
  // A row starts with the whole stock chosen: a TotolNum of 250 makes SelectNum 250. The write
  // goes to the kind passed in, while OnRefreshItem below reads through Kind(), so the two must be
  // the same object for the row to show it.
  kind.SelectNum = kind.TotolNum;
  if (Input* input = Item("InputNum").input()) {
    // The limit is a number of digits, not a value. A stock of 1200 allows 4 digits, so 9999 can
    // still be typed, and OnInputSubmit cuts it to 1200.
    input->limit = int(std::to_string(kind.TotolNum).size());
    // Emptied before the redraw, so that UpdateInputFieldValue puts the count in the placeholder
    // alone and not over old text.
    input->SetSilently("");
  }
  OnRefreshItem();
}

// The count stands in the empty field, so that typing begins a new number. Where one is being typed, it stands in its
// place: what is too much stays so, whatever else is typed.
void MarchSoliderInfoItemView::UpdateInputFieldValue(int count) {
  HOTFIX(this, count);
  Input* input = Item("InputNum").input();
  if (!input) return;
  input->SetPlaceholder(ToTS(count));
  // OnInputSubmit reads this value back as an int, so it gets plain digits instead of the ToTS
  // spelling.
  if (!input->Value().empty()) input->SetSilently(std::to_string(count));
}

void MarchSoliderInfoItemView::OnInputLeft() {
  HOTFIX(this);
  // With the field empty the placeholder shows again, and it still carries the last count. Text
  // that was not submitted changes no count.
  if (Input* input = Item("InputNum").input()) input->SetSilently("");
}

void MarchSoliderInfoItemView::UpdateSilderValue(float value) {
  HOTFIX(this, value);
  ShowPart(value);
}

void MarchSoliderInfoItemView::OnRefreshItem() {
  HOTFIX(this);
  const auto kind = Kind();
  LastInputNum = kind->SelectNum;
  // The max keeps an empty stock from dividing by zero. 30 chosen of 120 gives 0.25, and 0 of 0
  // gives 0 / 1 = 0.
  LastSliderVal = float(kind->SelectNum) / float(std::max(kind->TotolNum, 1));
  UpdateInputFieldValue(LastInputNum);
  UpdateSilderValue(LastSliderVal);
}

void MarchSoliderInfoItemView::OnEditBattleAct() {
  HOTFIX(this);
  const auto kind = Kind();
  // A preset may ask for more than is at hand: 500 wanted with 320 in stock gives 320. std::clamp
  // needs its upper bound to be no less than 0, so TotolNum must not be negative.
  kind->SelectNum = std::clamp(EditBattleMgr::Instance()->GetMarchByID(SoliderID), 0, kind->TotolNum);
  OnRefreshItem();
}

void MarchSoliderInfoItemView::OnIncBtnClick() {
  HOTFIX(this);
  // The count is not changed here. Whoever hears the event has to change it and then have the row
  // redrawn; the same goes for OnDecBtnClick.
  IncreaseEvent(this);
}

void MarchSoliderInfoItemView::OnDecBtnClick() {
  HOTFIX(this);
  DecreaseEvent(this);
}

void MarchSoliderInfoItemView::OnSliderChange() {
  HOTFIX(this);
  // OnRefreshItem moves the slider from code too. Without this test such a move could come back as
  // if the player had chosen it.
  if (WasDragged()) SliderChangedEvent(this, Item("SliderContainer/Slider").sliderValue());
}

void MarchSoliderInfoItemView::OnInputSubmit() {
  HOTFIX(this);
  int typed = 0;
  // With no listener, or with text that is not a number, the stored count stays as it is.
  if (InputFieldChangedEvent.Empty() || !StrUtil::ReadInt(Item("InputNum").input()->Value(), typed)) return;
  const auto kind = Kind();
  // Here, unlike with the slider and the buttons, the row stores the count itself, and does so
  // before the event, so a listener already finds it in Kind(). With 250 in stock, 900 becomes 250
  // and -5 becomes 0.
  kind->SelectNum = std::clamp(typed, 0, kind->TotolNum);
  UpdateInputFieldValue(kind->SelectNum);
  InputFieldChangedEvent(this, std::to_string(kind->SelectNum));
}

// A type's block in the march window.
class MarchSoliderTypeView : public SoldierTypeBlock {
 public:
  void InitSoldierType(const MarchSoldierTypeInfo& info, MarchWindow& window) {
    HOTFIX(this, info, window);
    // The rows inside a block go through the window's InitItemViewEvent as plain rows do, so they
    // send the same notices and land in ItemViews as well.
    ShowKinds<MarchSoliderInfoItemView>(info, KindRowAsset(),
                                        [&](auto& row, auto& kind) { window.InitItemViewEvent(row, kind); });
  }
};

// ---- the window ----

KORV_COMPONENT(MarchWindow)

void MarchWindow::OnInit() {
  HOTFIX(this);
  for (auto [path, key] : {std::pair{"SpriteSquad/LabelSquadName", "DefaultTroops_null"},
                           {"TopTag/LabelTarget", "Target"},
                           {"TopTag/LabelCoordinate", "Coordinate"},
                           {"LabelTips", "MarchTips"},
                           {"SpriteAtrrBg/LabelTotalForce", "TotalForce"},
                           {"SpriteAtrrBg/LabelCapacity", "Capacity"},
                           {"SpriteAtrrBg/LabelBearLoad", "BearLoad"},
                           {"SpriteAtrrBg/LabelTime", "Time"}})
    Trans()[path].SetText(UIUtil::XLAT(key));
  Trans()["SpriteSquad/LabelSquad"].SetText(UIUtil::XLAT("DefaultTroops_Group") + ":");
  Trans()[ButtonFastSelect.name]["LabelFastSelect"].SetText(UIUtil::XLAT("FastSelect", true));
  // Hidden until LayOutList knows whether anything is listed.
  Trans()["LabelTips"].SetActiveSelf(false);
  // Forgets the preset of an earlier opening. It has to come before RefreshSquadSpr, which reads
  // CurState to pick the lit ring.
  EditBattleMgr::Instance()->CurState = EditBattleConst::KeyNone;
  RefreshSquadSpr();
  // Sent a frame later, so that a listener attached right after the window is made still hears it.
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, [this] { Broadcast(LazyInit); }});
}

void MarchWindow::OnInitEvent() {
  HOTFIX(this);
  // A button's notice is named after the path of its node, so the one string both finds the button
  // and tells its clicks apart. The notice is captured by value because the loop variable is gone
  // by the time of a click.
  for (const Notice<>& button : {ButtonBackMarch, ButtonStartMarch, ButtonFastSelect, ButtonDecrease, ButtonIncrease})
    Trans()[button.name].SetOnClick({this, [this, button] { Broadcast(button); }});
  Relay("Top/CloseButton", ButtonBackMarch);
  AddWayOut("Top/CloseButton");
  const auto slid = [this] {  // it also reports at its start
    // A report that equals what UpdateSliderFastValue last set is not the player's and is dropped.
    // Dragging does not update shownFastValue_, so the listener should answer with
    // UpdateSliderFastValue to keep the comparison current.
    if (GetSliderFastValue() != shownFastValue_) Broadcast(SliderFastSelect, GetSliderFastValue());
  };
  Trans()[SliderFastSelect.name].SetSliderOnChange({this, slid});
  for (int id = EditBattleConst::KeyFirst; id <= EditBattleConst::KeyThird; ++id)
    Trans()[kSquadButtons[id - 1]].SetOnClick({this, [this, id] { ActSquad(id); }});
}

void MarchWindow::CloseWindow() {
  HOTFIX(this);
  // The back button does not come here directly: it broadcasts ButtonBackMarch and leaves the
  // closing to the listener.
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN);
}

void MarchWindow::OnPreClose() {
  HOTFIX(this);
  // The member is emptied before the row goes back, so nothing can reach the returned row through
  // m_lionView.
  GiveRowBack(std::exchange(m_lionView, nullptr).Get());
  for (; !listed_.empty(); listed_.pop_back()) GiveRowBack(listed_.back().Get());
  // These refer to rows that have just gone back, alone or inside their blocks, so they must not
  // outlive the loop above. PreClose follows, and its listeners find the lists empty.
  ItemViews.clear();
  Broadcast(PreClose);
}

// ---- the list ----

Engine::ScrollView* MarchWindow::ScrollView() {
  HOTFIX(this);
  return Trans()["MarchScrollView"].scrollView();
}

void MarchWindow::InitLionInfo() {
  HOTFIX(this);
  // The companion is kept out of listed_, so it does not count when LayOutList decides whether the
  // list is empty.
  m_lionView = TakeRowAs<MarchLionCircleView>(MarchAsset("Prefabs/UI/Common/WorldMap/ItemMarchLionCircle"),
                                              Trans()[MarchGrid].gameObject());
  if (m_lionView) m_lionView->InitLionInfo();
}

void MarchWindow::InitCitySolidersInfo(const MarchSoldierTotalInfo& soldiers) {
  HOTFIX(this, soldiers);
  SceneObject* asset = MarchAsset("Prefabs/UI/Common/WorldMap/SoldierTypeItem");
  for (const MarchSoldierTypeInfo& type : soldiers.SoldierTypeInfos)
    if (auto* block = TakeRowAs<MarchSoliderTypeView>(asset, Trans()[MarchGrid].gameObject())) {
      // listed_ gets the block, while the rows inside it go to ItemViews. Calls add to what is
      // already listed; the lists are emptied in OnPreClose.
      listed_.push_back(block);
      block->InitSoldierType(type, *this);
    }
  LayOutList();
}

void MarchWindow::InitCitySolidersInfo(const MarchSoldierMap& soldiers) {
  HOTFIX(this, soldiers);
  for (auto& [id, kind] : soldiers)
    if (auto* row = TakeRowAs<MarchSoliderInfoItemView>(KindRowAsset(), Trans()[MarchGrid].gameObject())) {
      listed_.push_back(row);
      // The kind is dereferenced unchecked, so the map must not hold null entries. Here a row
      // stands both in listed_ and in ItemViews.
      InitItemViewEvent(*row, *kind);
    }
  LayOutList();
}

void MarchWindow::LayOutList() {
  HOTFIX(this);
  Trans()["LabelTips"].SetActiveSelf(listed_.empty());
  Nodes::LayOut(Trans()[MarchGrid]);
  // Scrolled back after the layout, since the scroll position depends on where the rows ended up.
  if (ScrollView()) ScrollView()->ResetPosition();
}

void MarchWindow::InitItemViewEvent(MarchSoliderInfoItemView& row, MarchSoliderInfoVO& kind) {
  HOTFIX(this, row, kind);
  // Must be set first: the next call ends in OnRefreshItem, which finds the kind by this id and
  // would otherwise show another one.
  row.SoliderID = kind.ConfigID();
  row.UpdateSoliderInvariableInfo(kind);
  ItemViews.push_back(&row);
  // The row travels with the notice, so one listener can serve the whole list and still know which
  // kind is meant.
  row.SliderChangedEvent.Add({this, [this](Row one, float part) { Broadcast(MarchSoliderSliderChanged, one, part); }});
  row.InputFieldChangedEvent.Add(
      {this, [this](Row one, const std::string& text) { Broadcast(MarchSoliderInputNumChanged, one, text); }});
  row.IncreaseEvent.Add({this, [this](Row one) { Broadcast(MarchSoliderIncrease, one); }});
  row.DecreaseEvent.Add({this, [this](Row one) { Broadcast(MarchSoliderDecrease, one); }});
}

// ---- presets ----

void MarchWindow::ActSquad(int id) {
  HOTFIX(this, id);
  auto* presets = EditBattleMgr::Instance();
  Trans()["SpriteSquad/LabelSquadName"].SetText(presets->GetArmyNameByID(id));
  // Set before the next two calls: RefreshSquadSpr reads it for the ring, and the manager is then
  // asked to refresh for the new preset.
  presets->CurState = id;
  RefreshSquadSpr();
  presets->RefreshEBMarch();
  if (m_lionView) m_lionView->SetCheckState(presets->GetLionByGroupID(id));
  // The rows answer by reading GetMarchByID, so the manager has to be refreshed before this.
  // msg_refresh_item goes last, for listeners that need the counts after the rows have been told.
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::EB_ACTIVE_MARCH);
  Broadcast(msg_refresh_item);
}

void MarchWindow::RefreshSquadSpr() {
  HOTFIX(this);
  for (int id = EditBattleConst::KeyFirst; id <= EditBattleConst::KeyThird; ++id)
    Trans()[kSquadButtons[id - 1]]["ringSpr"].SetActiveSelf(id == EditBattleMgr::Instance()->CurState);
}

// ---- the texts ----

void MarchWindow::UpdateTitleName(const std::string& key) {
  HOTFIX(this, key);
  SetTitleName("Top/LabelTitleName", key);
}

void MarchWindow::UpdateLabelTargetName(const std::string& text) {
  HOTFIX(this, text);
  Trans()["TopTag/LabelTargetName"].SetText(text);
}

void MarchWindow::UpdateCoordinateNum(int x, int y) {
  HOTFIX(this, x, y);
  // Writes the same label as UpdateLabelTargetPos, so the later call wins. 12 and 40 give "X:12
  // Y:40".
  UpdateLabelTargetPos(Format("X:{0} Y:{1}", x, y));
}

void MarchWindow::UpdateLabelTargetPos(const std::string& text) {
  HOTFIX(this, text);
  Trans()["TopTag/LabelCoordNum"].SetText(text);
}

void MarchWindow::RefrshSelAmt(int selected, int limit) {
  HOTFIX(this, selected, limit);
  Trans()["SpriteAtrrBg/LabelMarchValue1"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}/{1}", ToTS(selected), ToTS(limit)));
}

void MarchWindow::RefreshSelPower(int power) {
  HOTFIX(this, power);
  Trans()["SpriteAtrrBg/LabelMarchValue2"].SetText(ToTS(power));
}

void MarchWindow::RefreshSelLoad(const std::string& text) {
  HOTFIX(this, text);
  Trans()["SpriteAtrrBg/LabelMarchValue3"].SetText(text);
}

void MarchWindow::ShowLoadOrSTR(MarchWindowType type) {
  HOTFIX(this, type);
  using enum MarchWindowType;
  WndType = type;
  // One caption serves two meanings. A type that neither test names leaves the text as it stands,
  // and the value beside it is set apart, by RefreshSelLoad.
  const UITransform& caption = Trans()["SpriteAtrrBg/LabelBearLoad"];
  if (type == AttackMonster) caption.SetText(UIUtil::XLAT("PhysicalStrength"));
  if (type == CollectResource || type == InvestMagicMine) caption.SetText(UIUtil::XLAT("Bearload"));
}

void MarchWindow::UpdateLabelNeedTime(const std::string& text) {
  HOTFIX(this, text);
  Trans()["SpriteAtrrBg/LabelMarchValue4"].SetText(text);
}

void MarchWindow::UpdateLabelStartMarch(const std::string& text) {
  HOTFIX(this, text);
  Trans()[ButtonStartMarch.name]["LabelStartMarch"].SetText(text);
}

// ---- the controls ----

void MarchWindow::UpdateMarchBtnState(bool enable) {
  HOTFIX(this, enable);
  if (Button* start = Trans()[ButtonStartMarch.name].button()) start->SetOn(enable);
}

void MarchWindow::UpdateFastSelectState(bool enable) {
  HOTFIX(this, enable);
  // The slider is locked through its collider, which stops touches; UpdateSliderFastValue can
  // still move it. The rows and the fast select button are not affected.
  UIUtil::SetBoxCollider(Trans()[SliderFastSelect.name].gameObject(), enable);
  for (const Notice<>& step : {ButtonDecrease, ButtonIncrease})
    if (Button* button = Trans()[step.name].button()) button->SetOn(enable);
}

void MarchWindow::UpdateLabelPercent(int percent) {
  HOTFIX(this, percent);
  // Takes whole percents, so 45 gives "45%", while the slider beside it works with 0 to 1.
  Trans()["ButtonContainer/SpriteConResBG/LabelPercent"].SetText(Format("{0}%", percent));
}

void MarchWindow::UpdateSliderFastValue(float value) {
  HOTFIX(this, value);
  // Remembered before the slider moves, so that the change handler knows the value as the window's
  // own. Clamping first matters: 1.3 is kept as 1, which a slider ending at 1 can match.
  shownFastValue_ = Engine::Clamp01(value);
  if (Slider* slider = Trans()[SliderFastSelect.name].slider()) slider->SetSilently(shownFastValue_);
}

float MarchWindow::GetSliderFastValue() {
  HOTFIX(this);
  return Trans()[SliderFastSelect.name].sliderValue();
}

}  // namespace KorvGame
