// Opens the training window, turns its buttons into requests, and sends new soldiers off to the parade.

#include "core/GameDefine.h"
#include "military/training/TrainWindow.h"
#include "model/city/CityEntity.h"
#include "model/city/CityEntityVO.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/RingButtons.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/military/TrainProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/Soldiers.pb.h"
#include "state/UserDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Holds the building, the soldier selected and the base data of the training. Window events become
// requests or notices, while pushes from outside refresh the data first and the view after it.
class TrainMediator : public WindowMediator<TrainMediator, TrainWindow> {
 public:
  TrainMediator() {
    On(CityNotifyPublic::WB_XUN_LIAN, &TrainMediator::HandleShowTrainWindow);
    On(CityNotifyPublic::UPDATE_BUILD_PUSH, &TrainMediator::HandleUpdateBuildPush);
    On(CityNotifyPublic::BUILD_TRAIN_SELECT, &TrainMediator::HandleOnSelectTrainClick);
    On(CityNotifyPublic::BUILD_TRAIN_HARVEST_STATE, &TrainMediator::HandleTrainHarvestState);
    On(CityNotifyPublic::TRAIN_SOLDIER_RESP, &TrainMediator::HandleTrainSoldierResp);
    On(CityNotifyPublic::TRAIN_FINISH_RESP, &TrainMediator::HandleTrainFinishResp);
    On(NotifyPublic::PUSH_NOTIFICATION_SOLDIER, &TrainMediator::HandleSoldierPush);
    On(NotifyPublic::QUERY_HERO_ATTR, &TrainMediator::HandleQueryHeroAttr);
  }

  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    _entityVO = nullptr;
    // Without this, selecting the same soldier in the next window would count as no change and
    // HandleOnSelectTrainClick would skip it.
    _soldierVO = nullptr;
  }

 private:
  void HandleShowTrainWindow(const CityEntityVOPtr& vo) {
    HOTFIX(this, vo);
    // An open window makes this null as well, so a second tap on the building ends at the next
    // line.
    const auto info = View() ? nullptr : TrainDataMgr::Instance()->GetTrainInfo(vo);
    if (!info || !info->SoldierList) return;
    auto* window =
        UIMgr::Instance()->ChangeUI<TrainWindow>(GameDefine::UIPathDefine::BuildTrainPanel, UIMgr::Layer::UI);
    if (!window) return;
    Hold(window);
    Hear(TrainWindow::ImmediatelyTrain, &TrainMediator::OnImmediatelyTrain);
    Hear(TrainWindow::ConfirmTrain, &TrainMediator::OnConfirmTrain);
    Hear(TrainWindow::GoldSpeedUp, &TrainMediator::OnGoldSpeedUp);
    Hear(TrainWindow::ItemSpeedUp, &TrainMediator::OnItemSpeedUp);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &TrainMediator::OnItemChangedEvent);
    // Both are set before InitView, so that a selection made while the window is being filled
    // already finds them.
    _entityVO = vo;
    _baseData = info->BaseData;
    // The newbie guide may prescribe a soldier; 0 means it does not, and then UnLockLv decides
    // which one is selected.
    const int guided = NewbieGuideDataMgr::Instance()->GetSelectID(SelectInfo::Soldier);
    window->InitView(*info, guided ? guided : _baseData->UnLockLv);
  }

  void HandleOnSelectTrainClick(const SoldierVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("TrainMediator HandleOnSelectTrainClick() SoldierVO Is Null");
    // Selecting the current soldier again changes nothing. The comparison is by ConfigID, since
    // the same soldier may come in another object.
    if (!View() || (_soldierVO && _soldierVO->BaseData.ConfigID == vo->BaseData.ConfigID)) return;
    _soldierVO = vo;
    // Needs the new _soldierVO and has to come before UpdateView, which is handed the object with
    // its count filled in.
    CountOwn();
    GlobalEventMgr::Instance()->Broadcast(TrainWindow::CenterItem, vo);
    View()->UpdateView(vo);
  }

  // ---- its buttons ----

  void OnImmediatelyTrain(int num, float gold) {
    HOTFIX(this, num, gold);
    // Having exactly the price is enough. With 100 gold and a price of 120 the recharge window is
    // shown and no request goes out.
    if (gold > float(UserDataMgr::Instance()->GetItemInfo(ItemBaseType::Gold)))
      return SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
    Train(num, true);
  }
  void OnConfirmTrain(int num) {
    HOTFIX(this, num);
    // The main window comes up just when a request was sent; after the message about the trap
    // limit the player stays where he can lower the number.
    if (Train(num, false)) SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  }
  // Returns whether the request was sent, not whether the server accepted it.
  bool Train(int num, bool isAtOnce) {
    HOTFIX(this, num, isAtOnce);
    if (!_baseData || !_soldierVO) return false;
    if (_baseData->IsOverTrapLimit(num)) {
      UIMgr::Instance()->MsgBox(UIUtil::XLAT("TrapLimited"), MB::NO_CANCEL_COMMON);
      return false;
    }
    TrainProxy::Instance()->SendTrainReq(_baseData->ServerID, _soldierVO->BaseData.ConfigID, num, isAtOnce);
    return true;
  }
  void OnGoldSpeedUp() {
    HOTFIX(this);
    if (_entityVO) SendNotification(CityNotifyPublic::WB_JIN_BI_JIA_SU, _entityVO);
  }
  void OnItemSpeedUp() {
    HOTFIX(this);
    if (_entityVO) SendNotification(CityNotifyPublic::WB_JIA_SU, _entityVO);
  }

  // ---- what changes while it is open ----

  void OnItemChangedEvent(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Stock gives a pointer to the amount kept in the base data, or null for an item that it does
    // not hold. The new count is written through it, so the window is redrawn for those items
    // alone.
    int* stock = View() && _soldierVO ? _baseData->Stock(id) : nullptr;
    if (!stock) return;
    *stock = count;
    View()->UpdateView(_soldierVO);
  }
  void HandleUpdateBuildPush(const CityEntityVOPtr& vo) {
    HOTFIX(this, vo);
    // Pushes come for all buildings; those for another one than the window's are passed over.
    if (!View() || !vo || vo->ServerID() != _entityVO->ServerID()) return;
    // Any state but Product means that the building cannot be shown as training ground now, so the
    // window is closed instead of refreshed.
    if (vo->State != CityState::Product) return View()->OnCloseBtnClick();
    const auto info = TrainDataMgr::Instance()->GetTrainInfo(vo);
    if (!info) return;
    _entityVO = vo;
    _baseData = info->BaseData;
    View()->UpdateTrainBase(_baseData);
  }
  void HandleSoldierPush() {
    HOTFIX(this);
    if (!View() || !_soldierVO) return;
    // Owned number and attributes are both renewed before UpdateOwn, so the view does not mix old
    // and new values.
    CountOwn();
    HandleQueryHeroAttr();
    View()->UpdateOwn();
  }
  void HandleQueryHeroAttr() {
    HOTFIX(this);
    if (!View()) return;
    // Writes into the existing base data instead of replacing it, then hands the same object to
    // the window.
    TrainDataMgr::Instance()->GetAttribute(_baseData->CityBuildType, *_baseData);
    View()->UpdateTrainBase(_baseData);
  }
  // Needs a selected soldier; both callers make sure of one first.
  void CountOwn() {
    HOTFIX(this);
    _soldierVO->OwnNum = TrainDataMgr::Instance()->GetSoldierTotalNum(_soldierVO->BaseData.ConfigID, false);
  }

  // ---- the way to the parade ----

  void HandleTrainHarvestState(int serverID, BuildType buildType, const Vec3& position) {
    HOTFIX(this, serverID, buildType, position);
    // Type and place are noted before the request, as HandleTrainFinishResp has no others if its
    // answer cannot be matched to a building.
    _buildType = buildType;
    _position = position;
    TrainProxy::Instance()->SendFinishTrainReq(serverID);
  }
  void HandleTrainSoldierResp() {
    HOTFIX(this);
    // The base data is kept after closing, so it is null only if no training window has been
    // opened yet.
    if (!_baseData) return;
    _buildType = _baseData->CityBuildType;
    _position = _baseData->Position;
    // The 0 stands in when no building id can be had from the answered request; NavToParade then
    // uses the type and place just set.
    NavToParade(Net::Answered(&PB::Proto::CreateSoldierReq::build_id, 0));
    AudioManager::Instance()->PlaySound(GameSoundEnum::UI_TRAIN_BEGIN);
  }
  void HandleTrainFinishResp() {
    HOTFIX(this);
    NavToParade(Net::Answered(&PB::Proto::FinishTrainSoldierReq::build_id, 0));
  }
  // From the building that the answer is about; another may have been tapped meanwhile.
  void NavToParade(int serverID) {
    HOTFIX(this, serverID);
    // An id of 0 or a building that is not found leaves the remembered type and place as they are.
    if (const CityEntity* building = serverID ? CityMgr::GetEntityBySID(serverID) : nullptr) {
      _buildType = building->EntityVO()->Type;
      _position = building->EntityVO()->Position;
    }
    // Null means that no building has been noted so far, and soldiers from the HallOfWar are not
    // sent to the parade.
    if (_buildType != BuildType::HallOfWar && _buildType != BuildType::Null)
      SendNotification(NotifyPublic::NAV_TO_TROOPDETAILS, _buildType, _position);
  }

  CityEntityVOPtr _entityVO;
  SoldierVOPtr _soldierVO;
  // These outlive the window: the reply to a training comes when it has closed.
  std::shared_ptr<TrainBase> _baseData;
  // Type and place belong together and are written as a pair, so the march does not start at one
  // building with the soldiers of another.
  BuildType _buildType = BuildType::Null;
  Vec3 _position;
};
KORV_MEDIATOR(TrainMediator)

}  // namespace KorvGame
