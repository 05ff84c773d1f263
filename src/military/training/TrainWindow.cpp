/*
 * Lets the player pick a soldier level and an amount to train, or follow the batch that runs, and
 * passes button presses on as notices without doing the training here. InitView builds the list
 * and fixes which of the two faces is shown, from the state of _trainBase. A tap, an arrow or a
 * scroll that settles on a level sends BUILD_TRAIN_SELECT; the details, costs and lock are drawn
 * by UpdateView, which must come after InitView because it reads _trainBase. The methods share
 * _selectVO and _sliderNum, so both have to be settled before costs are worked out.
 */
#include "military/training/TrainWindow.h"

#include "core/AppFacade.h"
#include "model/city/CityNotifyPublic.h"
#include "model/player/QuickBuyMsgBody.h"
#include "state/UserDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/EnumName.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

namespace {

constexpr const char* kLevels = "Select/ScrollPanel/Grid";
constexpr const char* kAmountSlider = "Bottom/Train/UnLock/Slider";
constexpr const char* kAtOnce = "Bottom/TrainBtn/ImmediatelyBtn";
constexpr const char* kOverTime = "Bottom/TrainBtn/ConfirmBtn";

// The offset from Food indexes the array, so itemId must be Food or one of the three ids that
// follow it. Food + 2 gives "Bottom/Train/UnLock/Res/Iron".
std::string CostNode(int itemId) {
  constexpr const char* names[] = {"Food", "Wood", "Iron", "Silver"};
  return std::string("Bottom/Train/UnLock/Res/") + names[itemId - ItemBaseType::Food];
}

// Only announces the wish. A tap on an item leaves _selectVO as it was until UpdateView is called
// with the new level.
void AskToSelect(const SoldierVOPtr& vo) {
  AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_TRAIN_SELECT, vo);
}

}  // namespace

// One level in the list.
class TrainSelectItem : public UIBase {
 public:
  // Null until InitView has run, which is why OnCenterItem tests it.
  SoldierVOPtr VO;

  void OnInit() override {
    HOTFIX(this);
    // The lambda reads VO at the moment of the tap, so it can be bound here before InitView has
    // supplied one.
    Trans()["BackSprite"].SetOnClick({this, [this] { AskToSelect(VO); }});
    _events.Add(TrainWindow::CenterItem, {this, &TrainSelectItem::OnCenterItem});
  }
  void InitView(const SoldierVOPtr& vo, bool isSelect) {
    HOTFIX(this, vo, isSelect);
    VO = vo;
    Trans()["BackSprite/IconSprite"].SetSpriteName(vo->BaseData.Icon);
    Trans()["BackSprite/LevelLabel"].SetText(Str(vo->BaseData.Level));
    Trans()["BackSprite/NameLabel"].SetText(UIUtil::XLAT(vo->BaseData.Name));
    Trans()["BackSprite/SelectSprite"].SetActiveSelf(isSelect);
    Trans()["LockSprite"].SetActiveSelf(vo->BaseData.IsLock);
  }

 private:
  // Each item judges for itself whether it is the one meant, so a single notice both sets the new
  // mark and clears the old. ConfigIDs are compared, not pointers, so another object for the same
  // soldier still matches; a null vo clears the mark.
  void OnCenterItem(const SoldierVOPtr& vo) {
    HOTFIX(this, vo);
    Trans()["BackSprite/SelectSprite"].SetActiveSelf(VO && vo && vo->BaseData.ConfigID == VO->BaseData.ConfigID);
  }
  Subscriptions _events;
};
KORV_COMPONENT(TrainSelectItem)

// A skill's sign. The window leaves skills to the soldier's details; scripts may show them here.
class TrainSkillItem : public UIBase {
 public:
  void InitView(const SoldierSkill& skill) {
    HOTFIX(this, skill);
    Trans()["Icon"].SetSpriteName(skill.Icon);
  }
};
KORV_COMPONENT(TrainSkillItem)

KORV_COMPONENT(TrainWindow)

void TrainWindow::OnInit() {
  HOTFIX(this);
  if (auto* centre = Trans()[kLevels].centerOnChild()) {
    // Only onPicked may change the selection; onMoving merely rescales the items.
    centre->onPicked.Add({this, &TrainWindow::OnCenter});
    centre->onMoving.Add({this, &TrainWindow::OnMoving});
  }
  // The list can also move by its own momentum, and the scales have to follow then too.
  if (auto* view = Trans()["Select/ScrollPanel"].scrollView()) view->onMomentum.Add({this, &TrainWindow::OnMoving});
  Nodes::OnEveryTap(Trans()["Select/LFlag"], {this, [this] { SelectNeighbour(-1); }});
  Nodes::OnEveryTap(Trans()["Select/RFlag"], {this, [this] { SelectNeighbour(+1); }});
  const UITransform& slider = Trans()[kAmountSlider];
  amount_.Bind(slider, slider["DecBtn"], slider["IncBtn"], {this, &TrainWindow::OnSliderChange});
  Trans()[kAtOnce].SetOnClick({this, &TrainWindow::OnImmediatelyClick});
  Trans()[kOverTime].SetOnClick({this, &TrainWindow::OnConfirmClick});
  Trans()["Top/CloseButton"].SetOnClick({this, &TrainWindow::OnCloseBtnClick});
  AddWayOut("Top/CloseButton");
  // _selectVO is read at the click, so the details shown belong to the level selected by then.
  Trans()["Info/DetailsBtn"].SetOnClick(
      {this, [this] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SOLDIER_DETAIL, _selectVO); }});
  // item is captured by value because each button must keep its own id after the loop has moved
  // on.
  for (int item : kSoldierResources)
    Trans()[CostNode(item) + "/SupplyBtn"].SetOnClick({this, [this, item] { OpenQuickBuyView(item); }});
}

void TrainWindow::OnPreClose() {
  HOTFIX(this);
  // Sent before anything is dropped, so listeners still find the selection and the list in place.
  Broadcast(PreClose);
  _countdown.Stop();
  _itemDic.clear();
  // AddSelectItem only appends, so leftovers here would shift the positions that SelectNeighbour
  // indexes by.
  _voList.clear();
  _trainBase = nullptr;
  _selectVO = nullptr;
}

// vo must carry a BaseData and a list with at least one soldier, since the first is the fallback.
// _trainBase is set before all else because IsTraining decides from it which half of the window is
// filled.
void TrainWindow::InitView(const TrainVO& vo, int soldierLevel) {
  HOTFIX(this, vo, soldierLevel);
  _trainBase = vo.BaseData;
  SetTitleName("Top/NameLabel", _trainBase->BuildName);

  const auto& soldiers = *vo.SoldierList;
  // With levels 1, 2 and 3 and a soldierLevel of 9 nothing matches, so level 1, the front of the
  // list, is selected.
  const auto wanted = std::ranges::find(soldiers, soldierLevel, [](auto& soldier) { return soldier->BaseData.Level; });
  _selectVO = wanted == soldiers.end() ? soldiers.front() : *wanted;
  for (auto& soldier : soldiers) AddSelectItem(soldier, soldier == _selectVO);
  Nodes::LayOut(Trans()[kLevels]);
  // The scales are computed from the items' positions, so this has to follow the layout.
  OnMoving();
  // The first item needs no scrolling, so picks count at once. For a later one the centring waits
  // a frame, and _isInit stays false until then, so that OnCenter ignores whatever the list passes
  // on its way.
  if (_selectVO->Index == 0)
    _isInit = true;
  else
    TimeDataMgr::Instance()->ExecuteForNextFrame({this, &TrainWindow::CenterOnSelected});

  Trans()["Total"].SetActiveSelf(_trainBase->CityBuildType == BuildType::HallOfWar);
  SetProductState(IsTraining());
  if (IsTraining()) {
    // The key is a text key for the soldier's name and the value is the number in the batch.
    if (const auto& batch = _trainBase->TrainInfo)
      Trans()["Bottom/Train/Training/Label"].SetText(
          StrUtil::FormatSafe(UIUtil::XLAT("Train_Show_Typenum"), batch->value(), UIUtil::XLAT(batch->key())));
    StartCountdown();
    Trans()[kAtOnce]["ImmediatelyLabel"].SetText(UIUtil::XLAT("Button104", true, true));
    Trans()[kOverTime]["SpeedUp/Label"].SetText(UIUtil::XLAT("Button103", true, true));
    UIUtil::SetSpriteLabelCenter(Trans()[kOverTime]["SpeedUp"].gameObject(),
                                 Trans()[kOverTime]["SpeedUp/Label"].gameObject());
  } else {
    _sliderNum = 0;  // as many as there can be
    Trans()["Bottom/Train/UnLock/Num/Text"].SetText(UIUtil::XLAT("TrainQuantity") + ":");
    Trans()[kAtOnce]["ImmediatelyLabel"].SetText(UIUtil::XLAT("AtOnceTrain", true, true));
    Trans()[kOverTime]["ConfirmLabel"].SetText(UIUtil::XLAT("Train", true, true));
  }
  // Only the atlas is chosen here, by building type; UpdateLockView picks the sprite in it for
  // each level.
  if (Sprite* picture = Trans()["Bg/Soldier"].sprite())
    picture->SetAtlas(Format("UI/Atlas/Soldier/{0}/{0}", EnumName(_trainBase->Type)));
  // Sent last, so that a listener answering with UpdateView finds the list, the state and
  // _sliderNum ready.
  AskToSelect(_selectVO);
}

// vo must not be null, as the steps below read it directly. UpdateSlider comes before
// UpdateResView because it may lower _sliderNum, and the costs are multiplied out from that
// number.
void TrainWindow::UpdateView(const SoldierVOPtr& vo) {
  HOTFIX(this, vo);
  _selectVO = vo;
  UpdateSlider();
  UpdateOwn();
  UpdateBaseView();
  UpdateAttribute();
  UpdateResView();
  UpdateLockView();
}

void TrainWindow::UpdateTrainBase(const std::shared_ptr<TrainBase>& baseData) {
  HOTFIX(this, baseData);
  _trainBase = baseData;
  // For a running batch only the end time can matter here, so the countdown is started again from
  // the new data. Otherwise the limit, the costs and the lock are redrawn, which needs a selected
  // level.
  if (IsTraining()) return StartCountdown();
  UpdateSlider();
  UpdateResView();
  UpdateLockView();
}

// ---- a batch that runs ----

bool TrainWindow::IsTraining() const {
  HOTFIX(this);
  return _trainBase && _trainBase->State == CityState::Product;
}

void TrainWindow::SetProductState(bool isProduct) {
  HOTFIX(this, isProduct);
  Trans()["Bottom/Train/UnLock"].SetActiveSelf(!isProduct);
  // Hidden in both states at first; UpdateLockView brings it back for a locked level when nothing
  // is in training.
  Trans()["Bottom/Train/Lock"].SetActiveSelf(false);
  Trans()["Bottom/Train/Training"].SetActiveSelf(isProduct);
  Trans()[kOverTime]["SpeedUp"].SetActiveSelf(isProduct);
  Trans()[kOverTime]["Time"].SetActiveSelf(!isProduct);
  Trans()[kOverTime]["ConfirmLabel"].SetActiveSelf(!isProduct);
}

void TrainWindow::StartCountdown() {
  HOTFIX(this);
  _trainTimeInfo = _trainBase->WorkTimeInfo;
  if (_trainTimeInfo)
    _countdown.Start(_trainTimeInfo->StartTime() + _trainTimeInfo->TotalTime(), {this, &TrainWindow::OnTime},
                     {this, &TrainWindow::OnCloseBtnClick});
}

// The bar shows the part already done: with 150 of 600 seconds left it stands at 1 - 0.25 = 0.75.
// The price for finishing at once is recalculated from the seconds left on each call.
void TrainWindow::OnTime(int left) {
  HOTFIX(this, left);
  Trans()["Bottom/Train/Training/Progress"].SetProgressBarValue(1 - Fraction(left, _trainTimeInfo->TotalTime()));
  Trans()["Bottom/Train/Training/Progress/TimeLabel"].SetText(DataUtil::SecondsFormat(left, true));
  ShowGold(WholeUp(Helper::GetTimeExchangeGoldCoin(left)));
}

// ---- the list of levels ----

void TrainWindow::AddSelectItem(const SoldierVOPtr& vo, bool isSelect) {
  HOTFIX(this, vo, isSelect);
  auto* item = Nodes::Copy<TrainSelectItem>(Trans()[kLevels]["Item"], Trans()[kLevels]);
  if (!item) return;
  item->Object()->SetName(Str(vo->BaseData.ConfigID));
  item->InitView(vo, isSelect);
  // The same item is kept twice: by ConfigID for centring on a soldier, and in list order for
  // stepping to a neighbour.
  _itemDic[vo->BaseData.ConfigID] = item;
  _voList.push_back(item);
}

// InitView calls this a frame late, when OnPreClose may already have cleared the selection, hence
// the test. _isInit is set only after the centring, which opens the way for picks by the player.
void TrainWindow::CenterOnSelected() {
  HOTFIX(this);
  auto* centre = Trans()[kLevels].centerOnChild();
  if (!_selectVO || !centre) return;
  // Looking up an unknown id adds an empty entry, which the condition then passes over.
  if (const auto& item = _itemDic[_selectVO->BaseData.ConfigID]) centre->CenterOn(item->Object());
  _isInit = true;
}

void TrainWindow::OnMoving() {
  HOTFIX(this);
  const SceneObject* view = Trans()["Select/ScrollPanel"].gameObject();
  for (auto& item : _voList) {
    if (!item || !view) continue;
    // The item's place in the list and the shift of the scrolled panel add up to the distance from
    // the middle. An item at 300 in a panel at -100 is 200 away and gets the scale 1 - 0.2 = 0.8.
    const float fromMiddle = std::abs(item->Object()->LocalPosition().x + view->LocalPosition().x);
    item->Object()->SetLocalScale(Vec3(1, 1, 1) * std::abs(1 - 0.001f * fromMiddle));
  }
}

// A pick of the level already selected is ignored. That keeps SelectNeighbour from announcing
// twice, since it sets _selectVO before it centres the list.
void TrainWindow::OnCenter(SceneObject* item) {
  HOTFIX(this, item);
  const auto* level = item ? item->Get<TrainSelectItem>() : nullptr;
  if (!_isInit || !_selectVO || !level || level->VO == _selectVO) return;
  _selectVO = level->VO;
  AskToSelect(_selectVO);
}

void TrainWindow::SelectNeighbour(int step) {
  HOTFIX(this, step);
  // Index is the soldier's position in _voList. One step left of 0 gives -1, which turns into a
  // huge size_t and fails the range test below; having no selection yields the size itself and
  // fails likewise.
  const size_t index = _selectVO ? size_t(_selectVO->Index + step) : _voList.size();
  if (index >= _voList.size() || !_voList[index]) return;
  // Must precede CenterOnSelected, which centres on whatever _selectVO names.
  _selectVO = _voList[index]->VO;
  CenterOnSelected();
  AskToSelect(_selectVO);
}

// ---- the chosen level ----

void TrainWindow::UpdateOwn() {
  HOTFIX(this);
  const auto line = [](const char* key, const std::string& value) {
    return LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT(key), value);
  };
  Trans()["Own/Label"].SetText(line("Own", ToTS(_selectVO->OwnNum)));
  // The total is filled only for the building whose "Total" node InitView leaves visible, as in
  // 30/100.
  if (_trainBase->CityBuildType == BuildType::HallOfWar)
    Trans()["Total/Label"].SetText(
        line("Trap_Total",
             LocalizationMgr::ConcatLanguageText("{0}/{1}", _trainBase->TrainTrapTotal, _trainBase->TrainTrapMax)));
}

void TrainWindow::UpdateBaseView() {
  HOTFIX(this);
  const SoldierBase& soldier = _selectVO->BaseData;
  Trans()["Info/Level"].SetText(Str(soldier.Level));
  Trans()["Info/Name"].SetText(UIUtil::XLAT(soldier.Name, true));
  Trans()["Info/Power/Label"].SetText(Str(soldier.Power));
}

void TrainWindow::UpdateAttribute() {
  HOTFIX(this);
  const UITransform& grid = Trans()["Info/AttributeGrid"];
  // A value or maximum of zero hides the whole bar, which also keeps zero out of the division. An
  // attack of 30 with a best of 120 fills a quarter.
  const auto show = [&grid](const char* name, int value, int best) {
    const UITransform bar = grid[name];
    bar.SetActiveSelf(value && best);
    if (!value || !best) return;
    bar["Label"].SetText(Str(value));
    bar["Progress"].SetProgressBarValue(Fraction(value, best));
  };
  const SoldierAttribute& a = _selectVO->Attribute;
  show("Attack", a.Attack, a.AttackMax);
  show("Defense", a.Defense, a.DefenseMax);
  show("Health", a.Health, a.HealthMax);
  // Runs last, once it is settled which bars are shown.
  Nodes::LayOut(grid);
}

void TrainWindow::UpdateLockView() {
  HOTFIX(this);
  const SoldierBase& soldier = _selectVO->BaseData;
  if (Sprite* picture = Trans()["Bg/Soldier"].sprite()) {
    picture->SetSpriteName(soldier.Picture);
    // The size is taken from the sprite, so the sprite has to be set first.
    picture->NaturalSize();
    // A locked soldier is tinted opaque black and shows as a silhouette; the other branch undoes
    // that when an open level follows.
    picture->SetColor(soldier.IsLock ? Color{0, 0, 0, 1} : Color{});
  }
  // The picture changes during training too, but the panels below must stay as SetProductState
  // left them.
  if (IsTraining()) return;
  Trans()["Bottom/Train/UnLock"].SetActiveSelf(!soldier.IsLock);
  Trans()["Bottom/Train/Lock"].SetActiveSelf(soldier.IsLock);
  if (soldier.IsLock) Trans()["Bottom/Train/Lock/Label"].SetText(UIUtil::XLAT(soldier.LockDesc));
}

// ---- how many, and for what ----

void TrainWindow::UpdateSlider() {
  HOTFIX(this);
  const bool hasRoom = _trainBase->Largest() >= 1;
  if (auto* slider = Trans()[kAmountSlider].GetComponent<Slider>()) slider->SetEnabled(hasRoom);
  for (const UITransform& part : {Trans()[kAmountSlider], Trans()[kAmountSlider]["Thumb"]})
    if (auto* area = part.GetComponent<BoxArea>()) area->SetEnabled(hasRoom);
  // The range never falls below 1 to 1, even when nothing can be trained; the slider is then
  // disabled but a cost for one soldier is still shown.
  _sliderNumMax = std::max(_trainBase->Largest(), 1);
  // Zero stands for the most possible. With a limit of 500, both 0 and 800 become 500, while 200
  // is kept across a change of level.
  if (_sliderNum == 0 || _sliderNum > _sliderNumMax) _sliderNum = _sliderNumMax;
  amount_.SetRange(1, _sliderNumMax);
  amount_.Place(_sliderNum);
  ShowAmount();
}

void TrainWindow::OnSliderChange(int num) {
  HOTFIX(this, num);
  // Zero must not be stored, because UpdateSlider would read it as a wish for the maximum.
  _sliderNum = std::max(num, 1);
  if (!_selectVO || _selectVO->BaseData.IsLock) return;
  UpdateResView();
  ShowAmount();
}

void TrainWindow::ShowAmount() {
  HOTFIX(this);
  Trans()["Bottom/Train/UnLock/Num/Label"].SetText(ToTS(_sliderNum));
}

void TrainWindow::UpdateResView() {
  HOTFIX(this);
  if (IsTraining()) return;
  // Starts true and is lowered by any resource that falls short. UpdateTrainButton reads it, so
  // that call has to come after the loop.
  _isTrainEnough = true;
  for (int item : kSoldierResources) {
    const int cost = _trainBase->Cost(*_selectVO, item, _sliderNum);
    // With 250 wood in stock and a cost of 300, the wood label turns red, its supply button
    // appears and the timed training button goes grey.
    const bool isEnough = *_trainBase->Stock(item) >= cost;
    const UITransform& label = Trans()[CostNode(item) + "/NumLabel"];
    label.SetText(DataUtil::NumberFormatShort(cost));
    label.SetColor(isEnough ? ConstColor::LightYellow : ConstColor::LightRed);
    Trans()[CostNode(item) + "/SupplyBtn"].SetActiveSelf(!isEnough);
    _isTrainEnough &= isEnough;
  }
  // Kept unrounded for the ImmediatelyTrain notice; only the label gets the price rounded up.
  _gold = _trainBase->Gold(*_selectVO, _sliderNum);
  UpdateTrainButton(WholeUp(_gold), _trainBase->Seconds(*_selectVO, _sliderNum));
}

void TrainWindow::UpdateTrainButton(int gold, int time) {
  HOTFIX(this, gold, time);
  const bool isLock = _selectVO->BaseData.IsLock;
  // Training at once is greyed by the lock alone, while training over time also needs the
  // resources.
  UIUtil::SetButtonGray(Trans()[kAtOnce], isLock);
  UIUtil::SetButtonGray(Trans()[kOverTime], isLock || !_isTrainEnough);
  const UITransform clock = Trans()[kOverTime]["Time"];
  clock["TimeLabel"].SetText(ToBold(DataUtil::SecondsFormat(isLock ? 0 : time, true)));
  UIUtil::SetSpriteLabelCenter(clock.gameObject(), clock["TimeLabel"].gameObject());
  ShowGold(isLock ? 0 : gold);
}

// Shared by both faces of the window: OnTime passes the price of the time left, UpdateTrainButton
// the price of the chosen amount. The label turns red when the player holds less gold than that.
void TrainWindow::ShowGold(int gold) {
  HOTFIX(this, gold);
  const UITransform coin = Trans()[kAtOnce]["Gold"];
  coin["GoldLabel"].SetText(ToBold(ToTS(gold)));
  coin["GoldLabel"].SetColor(UserDataMgr::Instance()->GetItemInfo(ItemBaseType::Gold) < gold ? Color{1, 0, 0, 1}
                                                                                             : Color{});
  UIUtil::SetSpriteLabelCenter(coin.gameObject(), coin["GoldLabel"].gameObject());
}

void TrainWindow::OnImmediatelyClick() {
  HOTFIX(this);
  // One button has two meanings, told apart by the state at the click: speeding up the running
  // batch, or training the chosen amount at once.
  IsTraining() ? Broadcast(GoldSpeedUp) : Broadcast(ImmediatelyTrain, _sliderNum, _gold);
}

void TrainWindow::OnConfirmClick() {
  HOTFIX(this);
  IsTraining() ? Broadcast(ItemSpeedUp) : Broadcast(ConfirmTrain, _sliderNum);
}

void TrainWindow::OpenQuickBuyView(int itemId) {
  HOTFIX(this, itemId);
  if (!_selectVO) return;
  const MarketTriple reason{MarketTriple::Training, _selectVO->BaseData.Level, _selectVO->BaseData.ConfigID};
  // Moves the id from one numbering to the other by its distance from Food, so both must list the
  // resources in the same order: two after ItemBaseType::Food becomes two after ItemSubType::Food.
  auto body = std::make_shared<QuickBuyMsgBody>(ItemSubType::Food + itemId - ItemBaseType::Food, false, reason);
  body->ownNum = *_trainBase->Stock(itemId);
  // The full cost, not the shortfall; the stock goes beside it in ownNum.
  body->needNum = _trainBase->Cost(*_selectVO, itemId, _sliderNum);
  AppFacade::Instance()->SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, body);
}

}  // namespace KorvGame
