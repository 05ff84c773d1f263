/*
 * Shows the glory of one building and asks the server for the next level. A notification brings
 * the building to the mediator, which copies what it needs into a GloryVO and hands that same
 * object to the window, so both read one set of numbers. The window draws from it once the right
 * background is in. A click goes back to the mediator as a notice, which checks the conditions,
 * sends the request and locks the button. The answer or an error unlocks it, while the new numbers
 * come separately with the update of the building.
 */
#include "city/construction/GloryWindow.h"

#include "assets/EffectMgr.h"
#include "assets/PoolMgr.h"
#include "core/GameDefine.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "net/NetNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/City.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

using ObjectPool::PoolMgr;

KORV_COMPONENT(GloryWindow)
KORV_COMPONENT(GloryItem)
KORV_MEDIATOR(GloryMediator)

namespace {

// From the second tier on glory looks grander.
bool IsGrand(const GloryVO& vo) {
  // A building at 29 keeps the plain look, one at 30 gets the grand one. Background, title and
  // tips all ask here, so they change together.
  return vo.CurrLevel >= 30;
}
const char* BackgroundOf(const GloryVO& vo) {
  return IsGrand(vo) ? "Textures/BuildGlory/RY_Beijing02" : "Textures/BuildGlory/RY_Beijing01";
}

}  // namespace

// ---- the window ----

void GloryWindow::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  // The window decides nothing about the upgrade itself: the click leaves as a notice, and the
  // mediator's OnUpgrade takes it from there.
  Relay(UpgradeBtn, UpgradeBtnClick);
}

void GloryWindow::InitView(const std::shared_ptr<GloryVO>& vo) {
  HOTFIX(this, vo);
  Trans()[UpgradeLabel].SetText(UIUtil::XLAT("GloryUpgrade", true, true));
  Trans()[SpendLabel].SetText(UIUtil::XLAT("GlorySpend", true, true));
  Trans()[OwnLabel].SetText(Format("{0}:", UIUtil::XLAT("GloryOwn")));
  UpdateView(vo);
}

void GloryWindow::UpdateView(const std::shared_ptr<GloryVO>& vo) {
  HOTFIX(this, vo);
  _vo = vo;
  // With the right background already in there is nothing to wait for. Otherwise the texts wait
  // for the picture, so that a new tier changes both at once.
  if (_bgPath == BackgroundOf(*vo)) return Draw();
  ResourceMgr::Instance()->LoadAsync<Texture>(BackgroundOf(*vo),
                                              {this, [this](AssetResource& asset) {
                                                 auto picture = asset.resObj.As<Texture>();
                                                 // Much can happen while the picture loads.
                                                 // OnPreClose clears _vo, and an update may have
                                                 // asked for the other picture: if the level goes
                                                 // from 29 to 30 while RY_Beijing01 is still loading,
                                                 // its arrival is ignored and the load of
                                                 // RY_Beijing02 does the drawing.
                                                 if (!picture || !_vo || asset.path != BackgroundOf(*_vo)) return;
                                                 if (auto* bg = Trans()[Bg].texture()) bg->SetTexture(picture);
                                                 _bgPath = asset.path;
                                                 Draw();
                                               }});
}

void GloryWindow::Draw() {
  HOTFIX(this);
  // Needs _vo to be set: UpdateView sets it before calling, and the callback of the load checks it
  // first.
  const GloryVO& vo = *_vo;
  const bool isGrand = IsGrand(vo);
  Trans()[Title].SetText(UIUtil::XLAT(isGrand ? "GloryLevel2" : "GloryLevel"));
  Trans()[Level].SetText(Str(vo.CurrLevel));
  Trans()[Name].SetText(UIUtil::XLAT(vo.BuildName));
  Trans()[CurrLevel].SetText(Str(vo.CurrLevel));
  // At the highest level there is no next one, so the current level stands on both sides;
  // GloryItem does the same with its bonuses.
  Trans()[NextLevel].SetText(Str(vo.IsMaxLevel ? vo.CurrLevel : vo.NextLevel));
  Trans()[SpendGlory].SetText(ToTS(vo.SpendGlory));
  UpdateOwnGlory(vo.OwnGlory);
  Trans()[GloryOwn].SetActiveSelf(!vo.IsMaxLevel);
  Trans()[UpgradeBtn].SetActiveSelf(!vo.IsMaxLevel);
  Trans()[Tips].SetText(UIUtil::XLAT(vo.IsMaxLevel ? "GloryTipsMaxLevel" : isGrand ? "GloryTips2" : "GloryTips"));
  DrawItems();
}

void GloryWindow::DrawItems() {
  HOTFIX(this);
  // Draw runs again with each update, so the rows of the last time go back first; otherwise the
  // new ones would be added below them.
  ReleaseItems();
  SceneObject *grid = Trans()[Grid].gameObject(), *item = Trans()[Item].gameObject();
  if (!grid || !item) return;
  for (const GloryData& data : _vo->Attributes) {
    SceneObject* line = PoolMgr::Instance()->InitPool(item, PoolType::UI);
    ComUtil::AttachIdentity(grid, line);
    ComUtil::GetSafeComponent<GloryItem>(line)->InitView(data, _vo->IsMaxLevel);
  }
  Nodes::LayOut(Trans()[Grid]);
}

void GloryWindow::ReleaseItems() {
  HOTFIX(this);
  // The rows were taken from the pool with Item as their template, so they are given back under
  // the instance id of that template and needn't be remembered one by one.
  if (Trans()[Item]) PoolMgr::Instance()->ReleasePool(Trans()[Item].gameObject()->InstanceId(), PoolType::UI);
}

void GloryWindow::UpdateOwnGlory(int count) {
  HOTFIX(this, count);
  Trans()[OwnGlory].SetText(ToTS(count));
}

void GloryWindow::SetBtnLock(bool isLock) {
  HOTFIX(this, isLock);
  UIUtil::SetButtonGray(Trans()[UpgradeBtn], isLock);
}

void GloryWindow::PlayUpgradeEffect() {
  HOTFIX(this);
  AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_BUILD_COMPLETE);
  EffectMgr::Instance()->PlayOnceEffectUI(EffectName::GloryLevelUp, Trans().Root().gameObject(), {1, 1, 1}, 1);
}

void GloryWindow::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose);
  ReleaseItems();
  // Tells a picture that is still loading that nobody waits for it any more.
  _vo = nullptr;
}

void GloryItem::InitView(const GloryData& data, bool isMaxLevel) {
  HOTFIX(this, data, isMaxLevel);
  Trans()[Name].SetText(Format("{0}:", data.Name));
  Trans()[CurrAttribute].SetText(data.CurrAttribute);
  Trans()[NextAttribute].SetText(isMaxLevel ? data.CurrAttribute : data.NextAttribute);
}

// ---- when it opens, and what it asks for ----

GloryMediator::GloryMediator() {
  On(CityNotifyPublic::WB_RongYaoLv, &GloryMediator::HandleShow);
  On(CityNotifyPublic::UPDATE_BUILD_PUSH, &GloryMediator::HandleUpdateBuild);
  On(CityNotifyPublic::UPGRADE_GLORY_RESP, &GloryMediator::HandleUpgradeResp);
  On(NetNotifyPublic::NET_ERROR_CODE, &GloryMediator::HandleError);
}

void GloryMediator::HandleShow(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  if (!View()) {
    // Listeners are added only when the window has just been opened. Showing another building in
    // an open window skips this, or one click would send several requests.
    if (!OpenOnce(GameDefine::UIPathDefine::BuildGloryPopup, UIMgr::Layer::UI)) return;
    Hear(GloryWindow::UpgradeBtnClick, &GloryMediator::OnUpgrade);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &GloryMediator::OnItemChanged);
  }
  if (!vo->CurrGlory) return;
  // A copy of the entity's values, shared with the window: what the handlers below write into it
  // is what the next Draw reads.
  _vo = std::make_shared<GloryVO>(*vo);
  View()->InitView(_vo);
}

void GloryMediator::OnUpgrade() {
  HOTFIX(this);
  if (!_vo) return;
  auto* windows = UIMgr::Instance();
  // The building's own level is checked before the flags, so a player who lacks both hears of the
  // building first. Owning exactly what it costs is enough: 50 of 50 passes.
  if (_vo->CurrBuildLevel < _vo->NeedBuildLevel) {
    windows->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("GloryUndependBuild"), _vo->NeedBuildLevel), MB::NO_CANCEL_COMMON);
  } else if (_vo->OwnGlory >= _vo->SpendGlory) {
    CityProxy::Instance()->SendUpgradeGloryReq(_vo->ServerID, _vo->NextGloryID);
    View()->SetBtnLock(true);
  } else {
    windows->MsgBox(UIUtil::XLAT("GloryFlagNotEnough"), MB::COMMON).OnConfirm([] {
      AppFacade::Instance()->SendNotification(NotifyPublic::OpenActivityMISC, GiftShopTab::Super, 17);
    });
  }
}

void GloryMediator::HandleUpgradeResp() {
  HOTFIX(this);
  // The answer hands over no building, so the id is taken from the request that it answers. An
  // answer for another building than the one on show must not unlock the button.
  if (!View() || !_vo || Net::Answered(&PB::Proto::UpgradeGloryReq::build_id, _vo->ServerID) != _vo->ServerID) return;
  View()->SetBtnLock(false);
  View()->PlayUpgradeEffect();
}

// The server may have refused it; then he can try again.
void GloryMediator::HandleError() {
  HOTFIX(this);
  if (View()) View()->SetBtnLock(false);
}

void GloryMediator::HandleUpdateBuild(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo || !View() || !_vo || vo->ServerID() != _vo->ServerID) return;
  // Changes the shared object in place, then has the window draw it, which also swaps the
  // background if the level has crossed 30.
  _vo->Update(*vo);
  View()->UpdateView(_vo);
}

void GloryMediator::OnItemChanged(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  if (!View() || !_vo || id != ItemBaseType::GloryCount) return;
  // The count is the new total, not the difference. It is written to the shared object too, so a
  // Draw that still waits for its picture won't bring the old number back.
  _vo->OwnGlory = count;
  View()->UpdateOwnGlory(count);
}

void GloryMediator::OnPreClose() {
  HOTFIX(this);
  WindowMediator::OnPreClose();
  _vo = nullptr;
}

}  // namespace KorvGame
