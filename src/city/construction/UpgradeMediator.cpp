/*
 * Turns a wish to build or upgrade into the data a window shows, and the player's answer into a
 * request to the server. The building is resolved to an entity, from which requirements, gains and
 * worker limits are gathered into one UpgradeVO that the window shares. While the window is open,
 * changes in items, buildings or hero attributes refill that same object. Closing runs through the
 * window and comes back as a notice, and then both the entity and the model are dropped, so
 * handlers that may run later test for them.
 */
#include "city/construction/UpgradeMediator.h"

#include <cmath>

#include "camera/GameCameraMgr.h"
#include "city/construction/UpgradeWindow.h"
#include "config/AttrID.h"
#include "config/BuffType.h"
#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "net/NetNotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_MEDIATOR(UpgradeMediator)

namespace {

constexpr int kShieldEndsAt = 6;  // the castle level that ends a newcomer's
// Compared with an item's subtype after AddItemDemand has added 1100, so it matches a table value
// of 3023.
constexpr int kGiftShopSubType = 4123;

// What each soldier kind is unlocked by, in the order of SoldierType.
constexpr const char* kUnlocks[] = {"UnlockCavalryLv", "UnlockInfantryLv", "UnlockBowmanLv", "UnlockVehicleLv",
                                    "UnlockTrapLv"};

std::string LevelOf(const std::string& name, int level) {
  return LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT(name),
                                             LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Lv"), Str(level)));
}

// "12.5%", or "1,250" for a plain attribute.
std::string AttributeText(const AttributePB& attribute, int value) {
  // Percentages are kept in hundredths of a percent, so 1250 gives 12.5; the cast keeps the
  // fraction that an integer division would drop.
  return attribute.ispercent() == 1 ? Format("{0}%", float(value) / 100) : DataUtil::NumberFormat(value);
}

}  // namespace

// Time is work divided by speed, times the assist factor: a BuildValue of 6000 with 10 workers at
// speed 20 and an assist of 2 takes 6000 / 200 * 2 = 60 seconds. Both prices add the gold for
// missing resources to the gold for the time.
UpgradeVO::Price UpgradeVO::PriceWith(int workers) const {
  HOTFIX(this, workers);
  // Widened before the multiplication, so that the product can't overflow an int.
  const int64_t speed = int64_t(workers) * WorkerBuildSpeed;
  // Without workers or without speed the time is 0 instead of a division by zero; ShowButtons
  // takes a build time of 0 to mean that nothing can be started.
  const float time = speed > 0 ? float(BuildValue) / float(speed) * float(BuildValueAssist) : 0;
  Price price;
  price.OriginalTime = WholeUp(time);
  price.BuildTime = WholeUp(IsReduce ? time * Helper::GetBuildTimeReduce() : time);
  price.OriginalGold = WholeUp(OriginalGold + Helper::GetTimeExchangeGoldCoin(price.OriginalTime));
  // The free time is taken off the reduced time alone, while the original price covers its whole
  // time. With 400 seconds to build and 300 free, gold is reckoned for 100.
  const int64_t paid = int64_t(price.BuildTime) - UserDataMgr::Instance()->FreeTime();
  price.Gold = WholeUp(NeedGold + Helper::GetTimeExchangeGoldCoin(paid));
  return price;
}

// These notifications are heard from construction on, window or not, which is why the handlers for
// refreshing and closing test View(). The window's own notices are added when one is opened.
UpgradeMediator::UpgradeMediator() {
  On(NotifyPublic::SHOW_BUILD_UPGRADE, &UpgradeMediator::HandleShowUpgradeWindow);
  On(CityNotifyPublic::WB_SHEN_JI, &UpgradeMediator::HandleWBShenJi);
  On(NotifyPublic::HIDE_BUILD_UPGRADE, &UpgradeMediator::HandleHideUpgradeWindow);
  On(NotifyPublic::QUERY_HERO_ATTR, &UpgradeMediator::HandleQueryHeroAttr);
  On(NotifyPublic::UPDATE_BUILD_INFO, &UpgradeMediator::HandleUpdateBuildInfo);
  On(NetNotifyPublic::NET_ERROR_CODE, &UpgradeMediator::HandleError);
}

bool UpgradeMediator::IsUnlockAttr(const std::string& name) {
  HOTFIX(name);
  // Comparing a std::string with the table's C strings compares their characters, not their
  // addresses.
  return std::ranges::find(kUnlocks, name) != std::end(kUnlocks);
}
// The position in kUnlocks plus one is the type: "UnlockBowmanLv" stands at index 2 and gives 3.
// An unknown name falls back to Cavalry rather than failing, so ask IsUnlockAttr first where the
// difference matters.
int UpgradeMediator::GetSoldierTypeByFlag(const std::string& name) {
  HOTFIX(name);
  const auto* found = std::ranges::find(kUnlocks, name);
  return found == std::end(kUnlocks) ? int(SoldierType::Cavalry) : int(found - kUnlocks) + 1;
}

// ---- opening ----

void UpgradeMediator::HandleShowUpgradeWindow(const BuildingVOPtr& building) {
  HOTFIX(this, building);
  if (!building) return Debuger::LogError("UpgradeMediator BuildingVO Null");
  const bool isUpgrade = building->state == BuildOperationType::Upgrade;
  const CityEntityVOPtr subject = SubjectOf(*building);
  // Tested before any window is touched, because everything that fills the model reads NextLvData
  // without asking again.
  if (!subject || !subject->BuildData || !subject->NextLvData) return;  // there is nothing to show
  const char* path = GameDefine::UIPathDefine::BuildUpgradePanel;
  // A construction lies over the window in which it was chosen.
  auto* window = isUpgrade ? UIMgr::Instance()->ChangeUI<UpgradeWindow>(path, UIMgr::Layer::UI)
                           : UIMgr::Instance()->PushUI<UpgradeWindow>(path, UIMgr::Layer::UI);
  if (!window) return;
  OnPreClose();  // it may be open already
  SetView(window);
  Hear(UpgradeWindow::BackBtnClick, &UpgradeMediator::OnBackBtnClick);
  Hear(UpgradeWindow::PreClose, &UpgradeMediator::OnCloseBtnClick);
  Hear(UpgradeWindow::GoToBtnClick, &UpgradeMediator::OnGoToBtnClick);
  Hear(UpgradeWindow::ImmediatelyConstruct, &UpgradeMediator::OnImmediatelyConstructClick);
  Hear(UpgradeWindow::ImmediatelyUpgrade, &UpgradeMediator::OnImmediatelyUpgradeClick);
  Hear(UpgradeWindow::ConfirmConstruct, &UpgradeMediator::OnConfirmConstructClick);
  Hear(UpgradeWindow::ConfirmUpgrade, &UpgradeMediator::OnConfirmUpgradeClick);
  Watch(ServerDataMgr::Instance()->OnItemChanged, &UpgradeMediator::OnItemChangedEvent);
  // Comes after SetView, since it ends by handing the finished model to View().
  InitViewData(*building, subject);
  GameCameraMgr::Instance()->LookAtBuilding(building->position, CloseUpSize(subject->Type));
}

void UpgradeMediator::HandleWBShenJi(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("UpgradeMediator CityEntityVO Null");
  // A next id of 0 marks the last level, which has nothing to upgrade to.
  if (vo->LvData->nextid() == 0) return;
  // Fills in what the upgrade path reads: the position id finds the entity, the position steers
  // the camera, and the state selects an upgrade. configID stays unset, as it is read for a
  // construction alone.
  auto building = std::make_shared<BuildingVO>();
  building->positionID = vo->PositionID;
  building->position = vo->Position;
  building->state = BuildOperationType::Upgrade;
  HandleShowUpgradeWindow(building);
}

// The building that stands there; a new one as if it stood there with level 0.
CityEntityVOPtr UpgradeMediator::SubjectOf(const BuildingVO& building) const {
  HOTFIX(this, building);
  if (building.state != BuildOperationType::Construct) {
    const CityEntity* entity = CityMgr::GetEntityByPID(building.positionID);
    // Null when nothing stands there; HandleShowUpgradeWindow then gives up quietly.
    return entity ? entity->EntityVO() : nullptr;
  }
  BuildInfo info;
  // The server has given no id yet. An id is needed for upgrades alone; a construction is sent by
  // type and position.
  info.set_id(-1);
  info.set_config_id(building.configID);
  info.set_build_position(building.positionID);
  return std::make_shared<CityEntityVO>(info);
}

void UpgradeMediator::InitViewData(const BuildingVO& building, const CityEntityVOPtr& subject) {
  HOTFIX(this, building, subject);
  entityVO = subject;
  upgradeVO = std::make_shared<UpgradeVO>();
  // Has to be set first: InitUpgradeVO and InitDescription both branch on it, and neither sets it.
  upgradeVO->State = building.state;
  InitUpgradeVO();
  InitDescription();
  InitWorker();
  View()->InitView(upgradeVO);
}

// Looks the building up again by its position, since its level may have changed, and refills the
// existing model, keeping its State. Returns false with nothing altered if there is no model or
// window, if no building stands at the position, or if it has just reached its last level.
bool UpgradeMediator::UpdateViewDate() {
  HOTFIX(this);
  const CityEntity* entity = upgradeVO ? CityMgr::GetEntityByPID(upgradeVO->PositionID) : nullptr;
  if (!entity || !View() || !entity->EntityVO()->NextLvData) return false;
  entityVO = entity->EntityVO();
  InitUpgradeVO();
  InitDescription();
  InitWorker();
  View()->UpdateView(upgradeVO);
  return true;
}

// ---- what it needs ----

void UpgradeMediator::InitUpgradeVO() {
  HOTFIX(this);
  UpgradeVO& vo = *upgradeVO;
  const BuildLvPB& next = *entityVO->NextLvData;
  vo.Type = entityVO->Type;
  vo.PositionID = entityVO->PositionID;
  vo.BuildName = entityVO->BuildData->name();
  // The demand methods can only clear these flags and add to the list and the gold sums, so
  // everything is reset before they run. Without that, a refresh would list each demand twice and
  // double the gold.
  vo.IsEnough = vo.IsBuildEnough = vo.IsItemEnough = true;
  vo.IsLock = false;
  vo.DemandList.clear();
  vo.NeedGold = vo.OriginalGold = 0;
  vo.OwnGold = float(UserDataMgr::Instance()->GetItemInfo(ItemBaseType::Gold));
  // Must be settled before DemandItem, which scales the amounts by it; PriceWith uses it again for
  // the time. A gold mine gets neither reduction.
  vo.IsReduce = UserDataMgr::Instance()->IsBuildReduce() && vo.Type != BuildType::GoldMine;
  vo.Level = next.lv();
  vo.BuildValue = next.buildvalue();
  vo.BuildValueAssist = next.buildvalueassist();
  if (vo.State == BuildOperationType::Construct) {
    DemandConstructBuild();
  } else {
    vo.ServerID = entityVO->ServerID();
    DemandUpgradeBuild();
  }
  DemandItem(next.conitem().items());
}

// The icon comes from look and the text from level, because the two can differ. For a
// construction, a castle at level 4 shows its present icon beside the level 7 that is needed.
void UpgradeMediator::AddBuildDemand(const BuildPB& kind, const BuildLvPB& look, int level, bool isEnough) {
  HOTFIX(this, kind, look, level, isEnough);
  upgradeVO->DemandList.push_back(DemandItemVO()
                                      .SetDemandType(DemandType::Build)
                                      .SetIcon(look.buildicon())
                                      .SetDemand(LevelOf(kind.name(), level))
                                      .SetIsEnough(isEnough)
                                      .SetFunction(isEnough ? UpgradeFunction::Meet : UpgradeFunction::Jump)
                                      .SetBuildType(BuildType(kind.id())));
  // Clearing IsBuildEnough also rules out the immediate way, as gold can't stand in for a
  // building.
  if (!isEnough) upgradeVO->IsEnough = upgradeVO->IsBuildEnough = false;
}

void UpgradeMediator::DemandConstructBuild() {
  HOTFIX(this);
  const CityEntity* castle = CityMgr::GetEntitySingle(BuildType::Castle);
  if (!castle) return Debuger::LogError("UpgradeMediator Castle Null");
  const CityEntityVO& vo = *castle->EntityVO();
  const int needed = entityVO->BuildData->opnlv();
  // A castle exactly at the needed level will do: with 5 needed, level 4 locks and level 5
  // doesn't.
  upgradeVO->IsLock = vo.Level < needed;
  AddBuildDemand(*vo.BuildData, *vo.LvData, needed, !upgradeVO->IsLock);
}

void UpgradeMediator::DemandUpgradeBuild() {
  HOTFIX(this);
  // The ids are rows of the level table, so one id names both the kind of building and the level
  // it must have. Ids without a row are passed over.
  for (int id : entityVO->NextLvData->needbuild()) {
    const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(id);
    const auto kind = level ? TableDataMgr::GetTable<BuildTable>()->GetData(level->buildtype()) : nullptr;
    if (!kind) continue;
    // Several buildings of a kind may stand in the city; it is enough that the highest one reaches
    // the level.
    const CityEntity* highest = CityMgr::GetEntitySingle(BuildType(kind->id()), /*isMaxLv=*/true);
    AddBuildDemand(*kind, *level, level->lv(), highest && highest->EntityVO()->Level >= level->lv());
  }
}

void UpgradeMediator::DemandItem(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& cost) {
  HOTFIX(this, cost);
  for (const auto& item : cost) AddItemDemand(item);
}

void UpgradeMediator::AddItemDemand(const PB::Table::ItemField& need) {
  HOTFIX(this, need);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(need.itemid());
  if (!item) return;
  UpgradeVO& vo = *upgradeVO;
  const int own = ServerDataMgr::Instance()->GetItemInfoNum(need.itemid()), subType = item->subtypes() + 1100;
  // In single precision, as the server reckons: 1000 x 0.8 gives 800.
  const int count = vo.IsReduce ? WholeUp(float(need.count()) * Helper::GetBuildResReduce()) : need.count();
  // Judged by the reduced amount. The resource test relies on Food to Silver being an unbroken
  // range of subtypes.
  const bool isEnough = own >= count, isResource = subType >= ItemSubType::Food && subType <= ItemSubType::Silver;
  // The first match wins, so an item he has enough of never offers a way to get more.
  const UpgradeFunction function = isEnough                      ? UpgradeFunction::Meet
                                   : isResource                  ? UpgradeFunction::GetMore
                                   : subType == kGiftShopSubType ? UpgradeFunction::GoldJump
                                                                 : UpgradeFunction::UnMeet;
  if (!isEnough) {
    // Two shortfalls are priced, with and without the reduction. Needing 1000, reduced to 800,
    // with 500 in stock, NeedGold grows by the price of 300 and OriginalGold by that of 500.
    vo.NeedGold += DemandGold(need.itemid(), count - own);
    vo.OriginalGold += DemandGold(need.itemid(), need.count() - own);
    vo.IsEnough = false;
    // A missing resource has a price in gold and leaves the immediate way open; another item that
    // is missing closes it.
    if (!isResource) vo.IsItemEnough = false;
  }
  vo.DemandList.push_back(DemandItemVO()
                              .SetDemandType(DemandType::BuildRes)
                              .SetIcon(item->icon())
                              .SetIsReduce(vo.IsReduce)
                              .SetOriginalNum(need.count())
                              .SetOwnNum(own)
                              .SetNeedNum(count)
                              .SetIsEnough(isEnough)
                              .SetItemSubType(subType)
                              .SetMarketInfo(1, vo.Level, int(vo.Type))
                              .SetFunction(function));
}

// Ids outside Food to Silver add 0, so their absence doesn't show in the price; IsItemEnough
// carries it instead.
float UpgradeMediator::DemandGold(int itemID, int64_t count) const {
  HOTFIX(this, itemID, count);
  return itemID >= ItemBaseType::Food && itemID <= ItemBaseType::Silver
             ? Helper::GetExchangeGoldCoinByPair(itemID, count)
             : 0;
}

void UpgradeMediator::InitWorker() {
  HOTFIX(this);
  // Workers already in this building count as available along with the idle ones: 12 idle and 5
  // inside make 17.
  upgradeVO->WorkerMax = UserDataMgr::Instance()->IdlePeople() + entityVO->WorkerNum;
  upgradeVO->WorkerMin = entityVO->NextLvData->workder();
  upgradeVO->WorkerBuildSpeed = UserDataMgr::Instance()->GetHeroAttr(AttrID::BuildSpeed);
}

// ---- what it brings ----

void UpgradeMediator::InitDescription() {
  HOTFIX(this);
  auto& rows = upgradeVO->AttributeList;
  rows.clear();
  const bool isUpgrade = upgradeVO->State == BuildOperationType::Upgrade;
  // A new building has level 0, so the values of its first level are shown, and without an
  // increase, because isUpgrade is false.
  const BuildLvPB& base = entityVO->Level != 0 ? *entityVO->LvData : *entityVO->NextLvData;
  const auto& names = base.buildingupgradingattributes();
  if (names.empty()) return;
  const auto& values = base.addattribute().attributes();
  const auto& after = entityVO->NextLvData->addattribute().attributes();
  // The two levels are matched by index, not by name, so both must list their attributes in the
  // same order.
  for (int i = 0; i < values.size(); ++i) {
    if (std::ranges::find(names, values[i].name()) == names.end()) continue;
    const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(values[i].name());
    if (!attribute) continue;
    std::string text = AttributeText(*attribute, values[i].value());
    if (isUpgrade && i < after.size()) {
      // For a percentage that goes from 1000 to 1250 this appends +2.5%. A loss brings its own
      // minus sign, so just the plus is added by hand.
      const int more = after[i].value() - values[i].value();
      text += Format("[30D78D]{0}{1}[-]", more >= 0 ? "+" : "", AttributeText(*attribute, more));
    }
    rows.push_back(LocalizationMgr::ConcatLanguageText("[FFFFFF]{0}: {1}[-]", UIUtil::XLAT(attribute->index()), text));
  }
  if (const std::string& note = entityVO->LvData->buildingupgradtext(); !note.empty())
    rows.push_back(Format("[FFFFFF]{0}[-]", UIUtil::XLAT(note)));
}

// ---- the player's choice ----

void UpgradeMediator::OnImmediatelyConstructClick(int workers) {
  HOTFIX(this, workers);
  // The four choices differ here in isAtOnce alone; whether to construct or upgrade is read from
  // the model's State in Send.
  SendBuildOperation(/*isAtOnce=*/true, workers);
}
void UpgradeMediator::OnImmediatelyUpgradeClick(int workers) {
  HOTFIX(this, workers);
  SendBuildOperation(/*isAtOnce=*/true, workers);
}
void UpgradeMediator::OnConfirmConstructClick(int workers) {
  HOTFIX(this, workers);
  SendBuildOperation(/*isAtOnce=*/false, workers);
}
void UpgradeMediator::OnConfirmUpgradeClick(int workers) {
  HOTFIX(this, workers);
  SendBuildOperation(/*isAtOnce=*/false, workers);
}

void UpgradeMediator::SendBuildOperation(bool isAtOnce, int wokerNum) {
  HOTFIX(this, isAtOnce, wokerNum);
  if (!upgradeVO) return;
  // Level is the one to reach, so the question comes when a castle at level 5 is about to rise
  // while the newcomer's shield is active. Otherwise the request goes out without asking.
  if (upgradeVO->Type != BuildType::Castle || upgradeVO->Level != kShieldEndsAt ||
      !GlobalBuffMgr::Instance()->GetGlobalBuffByCfgId(kNewcomerShield))
    return Send(isAtOnce, wokerNum);
  // The answer arrives after this method has returned, so the lambda keeps copies of both
  // arguments.
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("Novice_WarShield_Tips"), MB::COMMON).OnConfirm({this, [=, this] {
                                                                                            Send(isAtOnce, wokerNum);
                                                                                          }});
}

void UpgradeMediator::Send(bool isAtOnce, int wokerNum) {
  HOTFIX(this, isAtOnce, wokerNum);
  // Tested again, because the window may have closed and dropped the model while the message box
  // was waiting.
  if (!upgradeVO) return;
  const bool isConstruct = upgradeVO->State == BuildOperationType::Construct;
  if (isConstruct)
    CityProxy::Instance()->SendBuildHouseReq(int(upgradeVO->Type), upgradeVO->PositionID, isAtOnce, wokerNum);
  else
    CityProxy::Instance()->SendUpgradeHouseReq(upgradeVO->ServerID, isAtOnce, wokerNum);
  // An immediate upgrade is the one case that keeps the window open: it can then show the next
  // level once the building has changed.
  if (isConstruct || !isAtOnce)
    CloseWindow();
  else if (View())
    View()->LockButton();  // until the server has answered, one way or the other
}

// ---- while it is open ----

void UpgradeMediator::HandleUpdateBuildInfo() {
  HOTFIX(this);
  if (!View() || !upgradeVO) return;
  HandleQueryHeroAttr();
}

void UpgradeMediator::HandleQueryHeroAttr() {
  HOTFIX(this);
  if (!View() || !upgradeVO) return;
  if (UpdateViewDate())  // not for a construction: once something has changed, it is chosen anew
    View()->UpdateButtonView();
  else
    CloseWindow();
}

// The server may have refused an immediate upgrade; then he can try again.
void UpgradeMediator::HandleError() {
  HOTFIX(this);
  if (View()) View()->UpdateButtonView();
}

void UpgradeMediator::OnItemChangedEvent(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  const bool isShown = (id >= ItemBaseType::Food && id <= ItemBaseType::Gold) || id == ItemBaseType::GoldMineCore;
  // Gains alone are followed; an item that is spent doesn't refresh the view from here.
  if (!isShown || change <= 0 || !upgradeVO || !entityVO || !View()) return;
  // Renews costs and gold but leaves the attribute rows and worker numbers in the model as they
  // were.
  InitUpgradeVO();
  View()->UpdateView(upgradeVO);
  View()->UpdateButtonView();
}

void UpgradeMediator::HandleHideUpgradeWindow() {
  HOTFIX(this);
  CloseWindow();
}

void UpgradeMediator::CloseWindow() {
  HOTFIX(this);
  // Nothing is cleared here. The window reports its closing through PreClose, and OnCloseBtnClick
  // then resets the camera and the model.
  if (View()) View()->OnCloseBtnClick();
}

void UpgradeMediator::OnBackBtnClick() {
  HOTFIX(this);
  // Held before the notification and tested after it, because the listeners run in between.
  const Ref<UpgradeWindow> window = View();
  if (upgradeVO && upgradeVO->State == BuildOperationType::Construct)
    SendNotification(NotifyPublic::SHOW_BUILD_CONSTRUCT, upgradeVO->PositionID, upgradeVO->Type);
  if (window) UIMgr::Instance()->PopUI(window.Get(), UIMgr::Layer::UI);
}

void UpgradeMediator::OnCloseBtnClick(bool isClose) {
  HOTFIX(this, isClose);
  // After a press on Back isClose is false: the player returns to his choice, so the construction
  // entity isn't called off and the camera stays where it is.
  if (isClose && upgradeVO && upgradeVO->State == BuildOperationType::Construct)
    SendNotification(CityNotifyPublic::BUILD_REMOVE_CONSTRUCT_ENTITY);
  // Has to come last, since it drops the model whose State was just read.
  CloseUpgrade(isClose);
}

void UpgradeMediator::CloseUpgrade(bool isCameraRollBack) {
  HOTFIX(this, isCameraRollBack);
  if (isCameraRollBack) GameCameraMgr::Instance()->RollBackBuilding();
  entityVO = nullptr;
  upgradeVO = nullptr;
  WindowMediator::OnPreClose();
}

void UpgradeMediator::OnGoToBtnClick() {
  HOTFIX(this);
  CloseWindow();
  SendNotification(NotifyPublic::SHOW_WORKER);
}

}  // namespace KorvGame
