/*
 * Shows the hospital in two states: choosing whom to heal at which price, or watching a running
 * healing count down. Rows and window decide nothing about the numbers; they send out taps, slides
 * and typed amounts, and show what comes back. Rows talk through the global events and pick out
 * their own by id, while the window's buttons use its own notices. Both read the amounts from
 * MedicalTentProxy, so the list there must be filled before InitWindow and CreateItems are called.
 */
#include "military/hospital/MedicalTentHealWindow.h"

#include "core/NotifyPublic.h"
#include "model/city/CityEntityVO.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/Parse.h"
#include "util/StrUtil.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(MedicalTentItemView)
KORV_COMPONENT(MedicalTentHealWindow)

namespace {

// The two halves of the bottom area; InitWindow shows one and hides the other.
constexpr const char *UnHeal = "Bottom/UnHeal", *kSpeedUps = "Bottom/Heal/SpeedUpBtn";

Color PriceColor(int gold) {
  // Red when the player holds less gold than the price, and the default colour when it is just
  // enough or more.
  return GoldHeld() < gold ? Color{1, 0, 0, 1} : Color{};
}

}  // namespace

// ---- a row ----

void MedicalTentItemView::OnInit() {
  HOTFIX(this);
  // The event is copied, but ID is read at the moment of the tap, so a row that was given another
  // kind since then reports the right one.
  const auto tell = [this](Notice<int> event) {
    return Action(this, [this, event] { GlobalEventMgr::Instance()->Broadcast(event, ID); });
  };
  Nodes::OnEveryTap(Trans()["SliderContainer/IncreaseBtn"], tell(NotifyPublic::INCREASE_HEAL_NUM));
  Nodes::OnEveryTap(Trans()["SliderContainer/DecreaseBtn"], tell(NotifyPublic::DECREASE_HEAL_NUM));
  Trans()["ButtonIcon"].SetOnClick(tell(NotifyPublic::FIRE_HURT_SOLDIER));
  const auto slid = [this] {
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::MEDICAL_TENT_SLIDER_CHANGE, ID,
                                          Trans()["SliderContainer/Slider"].sliderValue());
  };
  Trans()["SliderContainer/Slider"].SetSliderOnChange({this, slid});
  // Each change of the text counts at once, so totals and price follow the typing. Submitting or
  // leaving the field only tidies up what it shows.
  Trans()["InputNum"].SetInputOnChange({this, &MedicalTentItemView::OnType});
  Trans()["InputNum"].SetInputOnSubmit({this, &MedicalTentItemView::ShowNum});
  Trans()["InputNum"].SetOnDeselect({this, &MedicalTentItemView::ShowNum});
}

void MedicalTentItemView::Enabled() {
  HOTFIX(this);
  // Every enabled row hears the events of all kinds, which is why each handler compares the id
  // first.
  events.Add(NotifyPublic::MEDICAL_TENT_UPDATE_NUM, {this, &MedicalTentItemView::OnUpdateNum});
  events.Add(NotifyPublic::MEDICAL_TENT_UPDATE_SLIDER, {this, &MedicalTentItemView::OnUpdateSlider});
  events.Add(NotifyPublic::MEDICAL_TENT_UPDATE_TOTALNUM, {this, &MedicalTentItemView::OnUpdateTotalNum});
}

void MedicalTentItemView::Disabled() {
  HOTFIX(this);
  // Without this, a row that is enabled again would be subscribed twice.
  events.Clear();
}

void MedicalTentItemView::InitView(int id, const MedicalTentItemValue& value) {
  HOTFIX(this, id, value);
  // The update functions below ignore ids other than this one, so it has to be set before they are
  // called.
  ID = id;
  Trans()["ButtonIcon"].SetSpriteName(value.IconName);
  Trans()["ButtonIcon/LvLbl"].SetText(std::to_string(value.Lv));
  Trans()["LabelName"].SetText(value.Name);
  OnUpdateTotalNum(id, value.TotolNum);
  OnUpdateNum(id, value.SelectNum);
  OnUpdateSlider(id, Fraction(value.SelectNum, value.TotolNum));
  // During a healing the numbers are fixed: the field and the icon take no taps, and the slider
  // with its two buttons turns grey.
  for (const char* node : {"InputNum", "ButtonIcon"}) UIUtil::SetBoxCollider(Trans()[node].gameObject(), !value.IsHeal);
  for (const char* node : {"IncreaseBtn", "DecreaseBtn", "Slider"})
    UIUtil::SetButtonGray(Trans()["SliderContainer"][node], value.IsHeal, {0, 0, 0, 1});
}

void MedicalTentItemView::OnType() {
  HOTFIX(this);
  // Text that is no amount, such as an empty field, sends nothing and leaves the last choice as it
  // is.
  if (const auto count = ParseAmount(Trans()["InputNum"].input()->Value()))
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::MEDICAL_TENT_INPUT_SUBMIT, ID, *count);
}

// The count stands in the empty field, so that typing begins a new number.
void MedicalTentItemView::ShowNum() {
  HOTFIX(this);
  Input* input = Trans()["InputNum"].input();
  if (!input) return;
  input->SetPlaceholder(ToTS(val));
  // While somebody types, the text stays. With 30 wounded, a typed 50 comes back as 30 and goes
  // into the placeholder only; on leaving the field the 50 is removed and the 30 shows. The silent
  // setter keeps this from counting as typing.
  if (!input->IsSelected()) input->SetSilently("");
}

void MedicalTentItemView::OnUpdateNum(int id, int count) {
  HOTFIX(this, id, count);
  if (id != ID) return;
  // Kept because ShowNum also runs on submit and deselect, when no count is handed in.
  val = count;
  ShowNum();
}

void MedicalTentItemView::OnUpdateSlider(int id, float value) {
  HOTFIX(this, id, value);
  if (id == ID) Nodes::MoveSlider(Trans()["SliderContainer/Slider"], value);
}

void MedicalTentItemView::OnUpdateTotalNum(int id, int total) {
  HOTFIX(this, id, total);
  if (id == ID) Trans()["LabelNum"].SetText("/" + ToTS(total));
}

// ---- the window ----

void MedicalTentHealWindow::OnInit() {
  HOTFIX(this);
  // The notice is copied into the handler, since the parameter is gone by the time of the tap.
  const auto bind = [this](const UITransform& button, Notice<> event) {
    button.SetOnClick({this, [this, event] { Broadcast(event); }});
  };
  bind(Trans()[UnHeal]["ButtonHeal"], HEAL);
  bind(Trans()[UnHeal]["ButtonHealAtOnce"], HEAL_AT_ONCE);
  bind(Trans()[UnHeal]["ButtonAll"], SELECT);
  bind(Trans()[kSpeedUps]["GoldSpeedUpBtn"], GoldSpeedUp);
  bind(Trans()[kSpeedUps]["ItemSpeedUpBtn"], ItemSpeedUp);
  Trans()["Top/CloseButton"].SetOnClick({this, &MedicalTentHealWindow::OnCloseBtnClick});
  AddWayOut("Top/CloseButton");
}

void MedicalTentHealWindow::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Hospital");
  Trans()[UnHeal]["ButtonAll/LabelAll"].SetText(UIUtil::XLAT("All", true, true));
  Trans()[UnHeal]["ButtonHealAtOnce/LabelHealAtOnce"].SetText(UIUtil::XLAT("HealInstant", true, true));
  Trans()[UnHeal]["ButtonHeal/LabelHeal"].SetText(UIUtil::XLAT("Heal", true, true));
  Trans()["LabelNoHurt"].SetText(UIUtil::XLAT("NoWoundedSoldier"));
  Trans()["Top/StatCntr/AllAmtKeyLbl"].SetText(UIUtil::XLAT("AllWoundedSoldier"));
  Trans()["Top/StatCntr/InCityKeyLbl"].SetText(UIUtil::XLAT("HospitalWoundedSoldier"));
  Trans()["Top/StatCntr/OutCityKeyLbl"].SetText(UIUtil::XLAT("OutsideTheCity"));
}

void MedicalTentHealWindow::OnPreClose() {
  HOTFIX(this);
  itemsLst.Release();
  // Otherwise the countdown could still call OnTime or ask for the window to close after its rows
  // are gone.
  _countdown.Stop();
  Broadcast(PreClose);
}

void MedicalTentHealWindow::InitWindow(const CityEntityVO& hospital) {
  HOTFIX(this, hospital);
  // This has to come first, because UpdateAmounts reads it to decide about the empty text and the
  // button that chooses all.
  _isHealing = hospital.State == CityState::Product;
  Trans()[UnHeal].SetActiveSelf(!_isHealing);
  Trans()["Bottom/Heal"].SetActiveSelf(_isHealing);
  UpdateAmounts();
  // While choosing, the price isn't filled in here; it follows with UpdateView once the first
  // choice is made.
  if (!_isHealing) return;
  UpdateHealTime(hospital.WorkTimeInfo);
  Trans()[kSpeedUps]["GoldSpeedUpBtn/Label"].SetText(UIUtil::XLAT("Button104", true, true));
  const UITransform items = Trans()[kSpeedUps]["ItemSpeedUpBtn/SpeedUp"];
  items["Label"].SetText(UIUtil::XLAT("Button103", true, true));
  UIUtil::SetSpriteLabelCenter(items.gameObject(), items["Label"].gameObject());
}

void MedicalTentHealWindow::CreateItems() {
  HOTFIX(this);
  itemsLst.Fill(Trans()["ScrollView/Grid/ItemSoldier"], Trans()["ScrollView/Grid"],
                MedicalTentProxy::Instance()->DicHurtSoldier, [](MedicalTentItemView& row, auto& kind) {
                  row.Object()->SetName("ItemSoldierClone");
                  row.InitView(kind.first, kind.second);
                });
  Nodes::ScrollToStart(Trans()["ScrollView"]);
}

void MedicalTentHealWindow::RemoveItem(int id) {
  HOTFIX(this, id);
  // An entry in the rows can be empty, so it is tested before its ID is read.
  const auto row = std::ranges::find_if(itemsLst.Rows(), [id](auto& row) { return row && row->ID == id; });
  if (row == itemsLst.Rows().end()) return Debuger::LogError("MedicalTentHealWindow RemoveItem() No Find Row {0}", id);
  (*row)->Object()->DestroyNow();
  // The row is destroyed at once and not later, so that the grid is laid out without it and closes
  // the gap.
  Nodes::LayOut(Trans()["ScrollView/Grid"]);
}

void MedicalTentHealWindow::UpdateView() {
  HOTFIX(this);
  UpdateAmounts();
  // The prices belong to the half that is hidden during a healing.
  if (!_isHealing) UpdatePrice();
}

void MedicalTentHealWindow::UpdateAmounts() {
  HOTFIX(this);
  const MedicalTentProxy& hospital = *MedicalTentProxy::Instance();
  const auto of = [](int64_t num, int64_t max) {
    return LocalizationMgr::ConcatLanguageText("{0}/{1}", ToTS(num), ToTS(max));
  };
  Trans()["Top/StatCntr/AllAmtValLbl"].SetText(Format("{0}/{1}", ToTS(hospital.GetAllAmt()), ToTS(hospital.TopLimit)));
  Trans()["Top/StatCntr/InCityValLbl"].SetText(ToTS(hospital.GetInCityAmt()));
  Trans()["Top/StatCntr/OutCityValLbl"].SetText(ToTS(hospital.OutCityAmt));
  // The chosen are compared with those in the hospital, while the line at the top compares all the
  // wounded with the limit.
  Trans()["Bottom/SpriteConResBG/LabelHealDesc"].SetText(
      StrUtil::FormatSafe(UIUtil::XLAT("AlreadyChosen"), of(hospital.GetSelectTotalNum(), hospital.GetInCityAmt())));
  // A running healing doesn't count as empty, whatever the amounts say.
  const bool isEmpty = !_isHealing && hospital.GetInCityAmt() == 0;
  Trans()["LabelNoHurt"].SetActiveSelf(isEmpty);
  if (!_isHealing) UIUtil::SetButtonGray(Trans()[UnHeal]["ButtonAll"], isEmpty);
}

void MedicalTentHealWindow::UpdatePrice() {
  HOTFIX(this);
  const MedicalTentProxy& hospital = *MedicalTentProxy::Instance();
  const UITransform& panel = Trans()[UnHeal];
  const struct {
    int item;
    const char* name;
    int64_t need;
  } costs[] = {{ItemBaseType::Food, "Food", hospital.GetConTotalFood()},
               {ItemBaseType::Wood, "Wood", hospital.GetConTotalWood()},
               {ItemBaseType::Iron, "Iron", hospital.GetConTotalIron()},
               {ItemBaseType::Silver, "Silver", hospital.GetConTotalSilver()}};
  bool isEnough = true;
  float gold = 0;
  for (auto [item, name, need] : costs) {
    const int stock = ServerDataMgr::Instance()->GetItemInfoBaseNum(item);
    // A need equal to the stock is enough. One resource that falls short makes the whole sum
    // false, and it stays false for the rest of the loop.
    isEnough &= need <= stock;
    // Only the missing part is turned into gold: a need of 500 with 300 in stock asks for the
    // price of 200.
    gold += Helper::GetExchangeGoldCoinByPair(item, need - stock);
    panel[Format("ContainerConRes/{0}Sprite/Con{0}Label", name)].SetText(LocalizationMgr::ConcatLanguageText(
        "{0}/{1}", ToColor(DataUtil::NumberFormatShort(need), need <= stock ? "f5f0b7" : "d25555"),
        ToColor(DataUtil::NumberFormatShort(stock), "f5f0b7")));
  }
  // The parts are added as fractions and rounded up once. 1.2 for resources and 0.3 for time give
  // 1.5 and so cost 2, where rounding each of them would make 3.
  const int seconds = hospital.GetConTotalTime(), price = WholeUp(gold + Helper::GetTimeExchangeGoldCoin(seconds));
  panel["LabelNeededTime"].SetText(DataUtil::SecondsFormat(seconds, true));

  // Somebody must be chosen, and not more than the limit allows. This is where a choice by hand
  // that is too large gets stopped.
  const bool canHeal = hospital.IsAnySelected() && hospital.GetSelectTotalNum() <= hospital.TopLimit;
  // Ordinary healing also needs the resources themselves. Healing at once doesn't, because its
  // price already covers what is missing.
  UIUtil::SetButtonGray(panel["ButtonHeal"], !canHeal || !isEnough);
  UIUtil::SetButtonGray(panel["ButtonHealAtOnce"], !canHeal);
  panel["ButtonHealAtOnce/LabelGoldIconNum"].SetText(std::to_string(price));
  panel["ButtonHealAtOnce/LabelGoldIconNum"].SetColor(PriceColor(price));
  // The mediator keeps this number for the confirmation, so it has to follow each change of the
  // choice.
  Broadcast(CHANGE_GOLD_NUM, price);
}

// ---- a healing that runs ----

void MedicalTentHealWindow::UpdateHealTime(const std::shared_ptr<TimeInfo>& time) {
  HOTFIX(this, time);
  if (!time) return;
  // OnTime divides by this object's total time, so it is stored before the countdown starts.
  _healTimeInfo = time;
  // The end is the start plus the whole duration, and reaching it closes the window.
  _countdown.Start(time->StartTime() + time->TotalTime(), {this, &MedicalTentHealWindow::OnTime},
                   {this, &MedicalTentHealWindow::OnCloseBtnClick});
}

void MedicalTentHealWindow::OnTime(int left) {
  HOTFIX(this, left);
  // The bar fills as time runs out: with 150 of 600 seconds left it stands at 0.75.
  Trans()["Bottom/Heal/Progress"].SetProgressBarValue(1 - Fraction(left, _healTimeInfo->TotalTime()));
  Trans()["Bottom/Heal/Progress/TimeLabel"].SetText(DataUtil::SecondsFormat(left, true));
  // Only the time that remains is priced here, so the cost is worked out again on each tick and
  // its colour can change with it.
  const int price = WholeUp(Helper::GetTimeExchangeGoldCoin(left));
  const UITransform coin = Trans()[kSpeedUps]["GoldSpeedUpBtn/Gold"];
  coin["GoldLabel"].SetText(ToBold(ToTS(price)));
  coin["GoldLabel"].SetColor(PriceColor(price));
  UIUtil::SetSpriteLabelCenter(coin.gameObject(), coin["GoldLabel"].gameObject());
}

}  // namespace KorvGame
