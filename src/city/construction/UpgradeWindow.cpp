/*
 * Draws the model a mediator hands over, lets the player choose how many workers to send, and
 * broadcasts his decision together with that number. InitView has to come first, because the
 * drawing and the clicks read the model. A move of the slider ends in ShowButtons, which reckons
 * time and gold anew, writes the times back into the shared model and decides which buttons can be
 * used. A second, smaller window shows what calling off an upgrade gives back.
 */
#include "city/construction/UpgradeWindow.h"

#include <cmath>

#include "assets/PoolMgr.h"
#include "config/records/CellRecords.pb.h"
#include "core/NotifyPublic.h"
#include "model/city/CityMgr.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/ColorUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/DetailRows.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(UpgradeWindow)
KORV_COMPONENT(CancelUpgradeWindow)

void UpgradeWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar(BackButton, CloseButton);
  Trans()[GoToBtn].SetOnClick({this, &UpgradeWindow::OnGoToBtnClick});
  Trans()[ImmediatelyButton].SetOnClick({this, &UpgradeWindow::OnImmediatelyButtonClick});
  Trans()[ConfirmButton].SetOnClick({this, &UpgradeWindow::OnConfirmButtonClick});
  Trans()[SliderNode].SetSliderOnChange({this, &UpgradeWindow::OnSliderChange});
  Trans()[IncreaseBtn].SetOnClick({this, &UpgradeWindow::OnIncBtnClick});
  Trans()[DecreaseBtn].SetOnClick({this, &UpgradeWindow::OnDecBtnClick});
}

void UpgradeWindow::InitView(std::shared_ptr<UpgradeVO> model) {
  HOTFIX(this, model);
  vo = std::move(model);
  // Starts with everyone who is available. UpdateView doesn't do this, so a number the player has
  // chosen survives a refresh as long as it is still in range.
  _sliderNum = vo->WorkerMax;
  InitBackBtn();
  InitDescriptionView();
  InitDemandItemView();
  InitSliderView();
  InitButtonView();
}

void UpgradeWindow::InitBackBtn() {  // only a construction was chosen elsewhere
  HOTFIX(this);
  Trans()[BackButton].SetActiveSelf(vo->State != BuildOperationType::Upgrade);
}

void UpgradeWindow::InitDescriptionView() {
  HOTFIX(this);
  SetTitleName(NameLabel, vo->BuildName);
  UpdateDescriptionView();
}

void UpgradeWindow::InitDemandItemView() {
  HOTFIX(this);
  UpdateDemandView();
}

void UpgradeWindow::UpdateView(std::shared_ptr<UpgradeVO> model) {
  HOTFIX(this, model);
  vo = std::move(model);
  UpdateDescriptionView();
  UpdateDemandView();
  // Leaves prices and buttons as they are; the mediator follows up with UpdateButtonView.
  InitSliderView();
}

void UpgradeWindow::UpdateDescriptionView() {
  HOTFIX(this);
  const auto join = [](const char* format, const std::string& a, const std::string& b) {
    return LocalizationMgr::ConcatLanguageText(format, a, b);
  };
  Trans()[LevelLabel].SetText(
      vo->State == BuildOperationType::Construct
          ? join("{0} {1}", UIUtil::XLAT(vo->BuildName), join("{0}{1}", UIUtil::XLAT("Lv"), Str(vo->Level)))
          : join("{0} {1}", UIUtil::XLAT("NextLevel"), Str(vo->Level)));
  auto* pool = ObjectPool::PoolMgr::Instance();
  // The list is emptied before the rows go back to the pool, so it holds no row that has been
  // released.
  for (auto& row : std::exchange(attrList, {}))
    if (row) pool->ReleasePool(row.Get(), PoolType::UI);
  SceneObject *grid = Trans()[DescriptionGrid].gameObject(), *row = Trans()[DescriptionRow].gameObject();
  for (const std::string& text : vo->AttributeList) {
    SceneObject* copy = pool->InitPool(row, PoolType::UI);
    ComUtil::AttachIdentity(grid, copy);
    // A row from the pool may have been used before and already carry the component.
    copy->GetOrAdd<DescriptionItem>()->InitView(text);
    attrList.push_back(copy);
  }
  Nodes::LayOut(Trans()[DescriptionGrid]);
}

void UpgradeWindow::UpdateDemandView() {
  HOTFIX(this);
  SceneObject *grid = Trans()[DemandGrid].gameObject(), *row = Trans()[DemandRow].gameObject();
  while (itemList.size() < vo->DemandList.size()) itemList.push_back(row->Copy(grid)->GetOrAdd<DemandItem>());
  // Rows are added when there are too few but not removed: with 5 rows and 3 demands, the last two
  // are hidden and wait for a longer list.
  for (size_t i = 0; i < itemList.size(); ++i) {
    const bool isShown = i < vo->DemandList.size();
    itemList[i]->Object()->SetActive(isShown);
    if (!isShown) continue;
    itemList[i]->Object()->SetName(vo->DemandList[i].Icon);
    itemList[i]->InitView(vo->DemandList[i]);
  }
  Nodes::LayOut(Trans()[DemandGrid]);
}

// ---- workers ----

void UpgradeWindow::InitSliderView() {
  HOTFIX(this);
  _sliderNumMin = vo->WorkerMin;
  _sliderNumMax = vo->WorkerMax;
  const bool isEnough = _sliderNumMax >= _sliderNumMin;
  Trans()[SliderNode].SetActiveSelf(isEnough);
  Trans()[UnEnough].SetActiveSelf(!isEnough);
  // Too few for this level, or more than there are now: all that there are.
  if (_sliderNum < _sliderNumMin || _sliderNum > _sliderNumMax) _sliderNum = _sliderNumMax;
  if (isEnough) {
    // The slider holds a share of the maximum, not of the range above the minimum: 30 of 40
    // workers is 0.75. It is set silently because the labels are updated right below.
    if (Slider* slider = Trans()[SliderNode].slider())
      slider->SetSilently(_sliderNumMax > 0 ? float(_sliderNum) / float(_sliderNumMax) : 0);
    return UpdateSliderView();
  }
  // With too few workers the number was just set to the maximum, so this reads as those available
  // over those needed, such as 3/10.
  const std::string numbers = Format("[D25555]{0}[-]/{1}", _sliderNum, _sliderNumMin);
  Trans()[UnEnoughLabel].SetText(
      Format("{0}\n{1}?", LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("WorkerTips01"), numbers),
             UIUtil::XLAT("WorkerTips02")));
  Trans()[GoToLabel].SetText(UIUtil::XLAT("Go", true, true));
}

void UpgradeWindow::UpdateSliderView() {
  HOTFIX(this);
  Trans()[LowerLimitLabel].SetText(Str(_sliderNumMin));
  Trans()[LowerLimitLabel].SetColor(_sliderNum < _sliderNumMin ? ConstColor::LightRed : ConstColor::LightGreen);
  Trans()[DispatchLabel].SetText(Str(_sliderNum));
}

void UpgradeWindow::OnSliderChange() {
  HOTFIX(this);
  Slider* slider = Trans()[SliderNode].slider();
  // Also protects the clamp below, which requires that the minimum doesn't exceed the maximum.
  if (!vo || !slider || _sliderNumMax < _sliderNumMin) return;
  const int chosen = int(std::nearbyint(slider->Value() * float(_sliderNumMax)));
  // With a minimum of 10 and a maximum of 40, a slider at 0.1 means 4 workers and is raised to 10;
  // the handle is then put back to 0.25 to match.
  _sliderNum = std::clamp(chosen, _sliderNumMin, _sliderNumMax);
  if (_sliderNum != chosen) slider->SetSilently(float(_sliderNum) / float(std::max(1, _sliderNumMax)));
  UpdateSliderView();
  ShowButtons();
}

void UpgradeWindow::OnIncBtnClick() {
  HOTFIX(this);
  MoveSlider(1);
}
void UpgradeWindow::OnDecBtnClick() {
  HOTFIX(this);
  MoveSlider(-1);
}
void UpgradeWindow::MoveSlider(int by) {
  HOTFIX(this, by);
  const int next = _sliderNum + by;
  // A step out of range is ignored rather than cut short, and a maximum of 0 never reaches the
  // division.
  if (next < _sliderNumMin || next > _sliderNumMax || _sliderNumMax == 0) return;
  _sliderNum = next;
  // Labels and prices are left to OnSliderChange, which turns the share back into the same number:
  // 13 of 40 is 0.325, and that times 40 is 13.
  Trans()[SliderNode].SetSliderValue(float(next) / float(_sliderNumMax));
}

// ---- buttons ----

void UpgradeWindow::InitButtonView() {
  HOTFIX(this);
  const bool isConstruct = vo->State == BuildOperationType::Construct;
  Trans()[ImmediatelyLabel].SetText(UIUtil::XLAT(isConstruct ? "AtOnceBuild" : "AtOnceUpgrade", true, true));
  Trans()[ConfirmLabel].SetText(UIUtil::XLAT(isConstruct ? "Build" : "Upgrade", true, true));
  Trans()[FreeLabel].SetText(UIUtil::XLAT("Free", true, true));
  UpdateButtonView();
}

// The value before a reduction is struck through.
void UpgradeWindow::ShowValues(std::string_view label, const std::string& before, const std::string& now) {
  HOTFIX(this, label, before, now);
  Trans()[label].SetText(vo->IsReduce ? Format("[B][S] {0} [/S] {1}[/B]", before, now) : Format("[B]{0}[/B]", now));
}

void UpgradeWindow::UpdateButtonView() {
  HOTFIX(this);
  // This is the way out of LockButton, so calling it means that the wait for the server is over.
  _isLocked = false;
  ShowButtons();
}

void UpgradeWindow::ShowButtons() {
  HOTFIX(this);
  if (!vo) return;
  const UpgradeVO::Price price = vo->PriceWith(_sliderNum);
  vo->OriginalTime = price.OriginalTime;
  vo->BuildTime = price.BuildTime;
  _needGold = price.Gold;
  // A build time of 0 comes from having no workers or no speed, or from there being no work, and
  // blocks both buttons.
  const bool canWork = vo->WorkerMax >= vo->WorkerMin && vo->BuildTime != 0;
  // The ordinary way needs everything in stock. The immediate one puts up with missing resources,
  // whose price is already part of the gold, but not with a missing building or another item.
  const bool canConfirm = vo->IsEnough && canWork;
  const bool canHurry = vo->IsBuildEnough && vo->IsItemEnough && !vo->IsLock && canWork;
  UIUtil::SetButtonGray(Trans()[ConfirmButton], !canConfirm || _isLocked);
  UIUtil::SetButtonGray(Trans()[ImmediatelyButton], !canHurry || _isLocked);
  // Too little gold shows red even when something else blocks the button as well.
  Trans()[GoldLabel].SetColor(vo->OwnGold < float(_needGold) ? ConstColor::LightRed
                              : canHurry                     ? Color()
                                                             : UIUtil::deactiveColor);
  ShowValues(GoldLabel, ToTS(price.OriginalGold), ToTS(price.Gold));
  ShowValues(TimeLabel, DataUtil::SecondsFormat(vo->OriginalTime, true), DataUtil::SecondsFormat(vo->BuildTime, true));
  // Free when the free time covers the whole build, such as 300 seconds free for 280 to build. The
  // label then takes the place of the price.
  _isFree = canConfirm && !vo->IsLock && UserDataMgr::Instance()->FreeTime() >= vo->BuildTime;
  Trans()[FreeLabel].SetActiveSelf(_isFree);
  Trans()[Gold].SetActiveSelf(!_isFree);
  UIUtil::SetSpriteLabelCenter(Trans()[Gold].gameObject(), Trans()[GoldLabel].gameObject());
  UIUtil::SetSpriteLabelCenter(Trans()[NeedTime].gameObject(), Trans()[TimeLabel].gameObject());
}

void UpgradeWindow::LockButton() {
  HOTFIX(this);
  // Kept in a field so that moving the slider, which runs ShowButtons again, doesn't release the
  // buttons.
  _isLocked = true;
  ShowButtons();
}

void UpgradeWindow::OnImmediatelyButtonClick() {
  HOTFIX(this);
  // Compared with the price from the last ShowButtons. If the gold falls short, the recharge gifts
  // are offered and no request is made.
  if (vo->OwnGold < float(_needGold))
    return AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  Ask(ImmediatelyConstruct, ImmediatelyUpgrade);
}
void UpgradeWindow::OnConfirmButtonClick() {
  HOTFIX(this);
  Ask(ConfirmConstruct, ConfirmUpgrade);
}

// With its next level the castle outgrows the city-building gift: that wants a second thought.
void UpgradeWindow::Ask(const Notice<int>& construct, const Notice<int>& upgrade) {
  HOTFIX(this, construct, upgrade);
  if (vo->State == BuildOperationType::Construct) return Broadcast(construct, _sliderNum);
  // Level is the one to reach, so one less is the present level. With a limit of 10, the question
  // comes on the way from 10 to 11.
  const bool isLast = vo->Type == BuildType::Castle && UserDataMgr::Instance()->IsBuildReduce() &&
                      vo->Level - 1 == Helper::GetBuidCastleLvLimit();
  if (!isLast) return Broadcast(upgrade, _sliderNum);
  // The notice is copied into the lambda, but the number of workers is read when he confirms.
  UIMgr::Instance()
      ->MsgBox(UIUtil::XLAT("CityBuildGift_Tips"), MB::COMMON_NOCLICKOUT)
      .OnConfirm({this, [this, upgrade] { Broadcast(upgrade, _sliderNum); }});
}

void UpgradeWindow::OnGoToBtnClick() {
  HOTFIX(this);
  Broadcast(GoToBtnClick);
}
void UpgradeWindow::OnBackBtnClick() {
  HOTFIX(this);
  // Set before the broadcast, because the mediator pops the window in response and OnPreClose
  // passes the flag on.
  _isClose = false;
  Broadcast(BackBtnClick);
}
void UpgradeWindow::OnCloseBtnClick() {
  HOTFIX(this);
  // Likewise set before the base class starts to close, so that PreClose reports a real closing.
  _isClose = true;
  UIFullScreen::OnCloseBtnClick();
}
void UpgradeWindow::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose, _isClose);
}

// ---- calling it off ----

void CancelUpgradeWindow::OnInit() {
  HOTFIX(this);
  Trans()[ConfirmButton].SetOnClick({this, [this] { OnConfirm(); }});
}

void CancelUpgradeWindow::InitWindow(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& cost) {
  HOTFIX(this, cost);
  static constexpr std::pair<int, const char*> kLabels[] = {{ItemBaseType::Food, "Resources/FoodLabel"},
                                                            {ItemBaseType::Wood, "Resources/WoodLabel"},
                                                            {ItemBaseType::Iron, "Resources/IronLabel"},
                                                            {ItemBaseType::Silver, "Resources/SilverLabel"}};
  for (const auto& [id, label] : kLabels) {
    int back = 0;
    // Half of each amount comes back, rounded down: 101 gives 50, and 1 gives 0, which hides the
    // label. A resource that isn't part of the cost stays at 0 and is hidden too.
    for (const auto& item : cost)
      if (item.itemid() == id) back = item.count() / 2;
    Trans()[label].SetActiveSelf(back != 0);
    Trans()[label].SetText(DataUtil::NumberFormatShort(back, "N1"));
  }
  // Laid out after the loop, once it is settled which labels are shown.
  Nodes::LayOut(Trans()[ResourcesGrid]);
  Trans()[ConfirmButtonLabel].SetText(UIUtil::XLAT("CancelUpgrade"));
  Trans()[DescLabel].SetText(UIUtil::XLAT("CancelUpgradeDesc"));
}

}  // namespace KorvGame
