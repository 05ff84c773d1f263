/*
 * Shows one tip at a time over a building, with a ground, an icon and a wiggle. SetActive is the
 * single way in: before the prefab has loaded it only remembers the latest type, and Placed shows
 * that one afterwards. The tavern builds on this by choosing its own type from gift boxes and
 * subscriptions, and by answering taps on it. TipType values serve directly as places in the
 * city's sheet, so their numbers must match it.
 */
#include "city/CitySceneRes.h"
#include "city/buildings/CityDisplays.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "login/sdk/SDKMgr.h"
#include "model/city/RingButtons.h"
#include "model/events/DailyTaskDataCenter.h"
#include "model/shop/SubscribeProxy.h"
#include "start/GameMain.h"
#include "util/BaseCalls.h"

namespace KorvGame {

KORV_BASE_CALL(CityTipComponent, Init)
KORV_BASE_CALL(CityTipComponent, DoCheck)
KORV_BASE_CALL(CityTipComponent, DoTipClick)
KORV_BASE_CALL(CityTipComponent, Destroy)

void CityTipComponent::Init() {
  HOTFIX(this);
  if (Vo()) Hang(_tipObj, "Prefabs/Scene/City/Tip/Tip", "TipPos", 1.1f);
}

void CityTipComponent::Placed() {
  HOTFIX(this);
  _tipObj->SetName(std::to_string(Vo()->PositionID));  // taps find the building by it
  _tipBg = Part<ScenePicture>("", "", "TipBg SpriteRenderer");
  _tip = Part<ScenePicture>("Icon", "Tip SpriteRenderer", "Tip SpriteRenderer");
  _rotation.Attach(_tipObj.Get());
  _tipObj->SetActive(false);
  // Matches the hidden object; SetActive ignores a type equal to CurrType, so the two have to
  // agree.
  CurrType = TipType::Null;
  if (_tipBg) _tipBg->SetSortingOrder(4);
  if (_tip) _tip->SetSortingOrder(5);
  // Must be set before the waiting type is shown, or SetActive would only put it off again.
  isResDown = true;
  if (std::exchange(_IsRefreshShow, false)) SetActive(_LastType);
}

void CityTipComponent::SetActive(TipType type) {
  HOTFIX(this, type);
  _LastType = type;
  _IsRefreshShow = !isResDown;
  // A repeated type returns here, so the wiggle isn't started anew by each refresh.
  if (!isResDown || type == CurrType || !_tipObj || !_tip) return;
  CurrType = type;
  if (type == TipType::Null || (type == TipType::SubScribe && !IsSubscribeOffered())) {
    _rotation.Stop();
    return _tipObj->SetActive(false);
  }
  // The free one is a whole picture of its own.
  const bool isFree = type == TipType::Free;
  // Three grounds are possible: Free is its own ground and hides the icon, SubScribe lies on the
  // green one, and the rest share TipBg.
  const TipType ground = isFree ? type : type == TipType::SubScribe ? TipType::TipGreenBg : TipType::TipBg;
  if (_tipBg) CitySceneRes::Instance()->ShowSign(*_tipBg, int(ground));
  if (!isFree) CitySceneRes::Instance()->ShowSign(*_tip, int(type));
  _tip->Object()->SetActive(!isFree);
  _tipObj->SetActive(true);
  _rotation.Start();
}

bool CityTipComponent::IsSubscribeOffered() {
  HOTFIX();
  const ChannelType channel = SDKMgr::Channel();
  return channel == ChannelType::Google || channel == ChannelType::AppleStore || channel == ChannelType::CafeBazaar ||
         GameMain::UseInternal();
}

void CityTipComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  _rotation.Stop();
  CityOverlay::Destroy(isDestroyData);
}

// ---- the tavern ----

void TavernTipComponent::Init() {
  HOTFIX(this);
  CityTipComponent::Init();
  GlobalEventMgr::Instance()->AddListener(NotifyPublic::SUBSCRIBE_CANCEL_NOTICE,
                                          {this, &TavernTipComponent::OnSubscribeCancel});
  // The prefab may still be loading now; the choice is then kept and shown by Placed.
  DoCheck();
}

void TavernTipComponent::DoCheck() {
  HOTFIX(this);
  // Where subscriptions aren't offered this counts as having them all, and the shop isn't asked.
  const bool hasBuyAll = !IsSubscribeOffered() || SubscribeProxy::Instance()->HasBuyAll();
  // Gifts come first: with one box waiting the gift shows even if subscriptions are open; with
  // none, the offer shows unless all are bought.
  SetActive(DailyTaskDataCenter::Instance()->ReceiveBoxNum() >= 1 ? TipType::Gift
            : hasBuyAll                                           ? TipType::Null
                                                                  : TipType::SubScribe);
}

// He has looked at the subscriptions: they are not offered again until something else has changed.
void TavernTipComponent::OnSubscribeCancel() {
  HOTFIX(this);
  SetActive(DailyTaskDataCenter::Instance()->ReceiveBoxNum() >= 1 ? TipType::Gift : TipType::Null);
}

bool TavernTipComponent::DoTipClick() {
  HOTFIX(this);
  // False tells the caller that the tap wasn't used here.
  if (CurrType != TipType::SubScribe && CurrType != TipType::Gift) return false;
  AppFacade::Instance()->SendNotification(
      CurrType == TipType::Gift ? CityNotifyPublic::WB_DAILY_TASK : CityNotifyPublic::WB_DING_YUE, nullptr);
  return true;
}

void TavernTipComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  GlobalEventMgr::Instance()->RemoveListener(NotifyPublic::SUBSCRIBE_CANCEL_NOTICE,
                                             {this, &TavernTipComponent::OnSubscribeCancel});
  CityTipComponent::Destroy(isDestroyData);
}

}  // namespace KorvGame
