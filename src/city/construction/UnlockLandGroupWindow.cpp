/*
 * Lets the player open a group of plots that a forest covers. The mediator gets the id of the
 * group as text, checks the castle's level, leaves the choice in UnlockLandGroupProxy and opens
 * the window, which reads it from there when it starts. The window shows the cost, notes whether
 * the player can pay and sends that along with the confirm notice. The mediator then asks the
 * server or says what is lacking, and the news of the opened group closes the window, fades the
 * forest and activates the plots. The rest keeps forests and plots in step with the server's data
 * and marks the groups that the castle's level allows.
 */
#include "city/construction/UnlockLandGroupWindow.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/city/Area.h"
#include "model/city/CityMgr.h"
#include "model/city/UnlockLandGroupProxy.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_COMPONENT(UnlockLandGroupWindow)
KORV_MEDIATOR(UnlockLandGroupMediator)

namespace {

struct Resource {
  int item;
  std::string_view label, sprite;
};
using W = UnlockLandGroupWindow;
// The order matters: UpdateNormalResView passes these four by index to ShowResByChengBaoLv, as
// food, wood, iron and silver.
constexpr Resource kResources[] = {{ItemBaseType::Food, W::foodLbl, W::foodSpr},
                                   {ItemBaseType::Wood, W::woodLbl, W::woodSpr},
                                   {ItemBaseType::Iron, W::ironLbl, W::ironSpr},
                                   {ItemBaseType::Silver, W::silverLbl, W::silverSpr}};

// Behind these groups lies land that only a special item opens.
constexpr int kLastOrdinaryGroup = 9;

}  // namespace

// ---- the window ----

void UnlockLandGroupWindow::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  Relay(cancelBtn, cancel);
  AddWayOut(cancelBtn);
  // Reads bResEnough at the click, not now: the costs are only checked in Started, after this.
  Trans()[confirmBtn].SetOnClick({this, [this] { Broadcast(confirm, bResEnough); }});
}

void UnlockLandGroupWindow::Started() {
  HOTFIX(this);
  const UnlockLandGroupProxy& proxy = *UnlockLandGroupProxy::Instance();
  // The mediator must fill the proxy before it pushes the window; without a row there is nothing
  // to show.
  if (!proxy.curLandGroupData) return;
  Trans()[confirm_lbl].SetText(UIUtil::XLAT("Determine", true, true));
  Trans()[cancel_lbl].SetText(UIUtil::XLAT("Cancel", true, true));
  // Group 9 still costs ordinary resources, group 10 is the first to ask for an item. The two
  // containers exclude each other, and so do the ways of filling them.
  const bool isAdvanced = proxy.curLandGroupID > kLastOrdinaryGroup;
  SetNormalResContainerState(!isAdvanced);
  SetItemResContainerState(isAdvanced);
  Trans()[titleLbl].SetText(UIUtil::XLAT(isAdvanced ? "UnlockadvancedGroup" : "UnlockGroup", true));
  if (isAdvanced) {
    Trans()[descLbl].SetText(UIUtil::XLAT("UnlockadvancedGroupDesc"));
    return UpdateItemResView(proxy);
  }
  Trans()[descLbl].SetText(StrUtil::FormatSafe(
      UIUtil::XLAT("UnlockGroupDesc"), ServerDataMgr::Instance()->GetGridNumByLandGroupID(proxy.curLandGroupID)));
  UpdateNormalResView(proxy);
  // Comes last because it hides what this group doesn't cost and then centres what is left. Run
  // before UpdateNormalResView, it would count sprites that ShowResByChengBaoLv has not handled
  // yet.
  RefreshResView(proxy);
}

void UnlockLandGroupWindow::SetNormalResContainerState(bool isShown) {
  HOTFIX(this, isShown);
  Trans()[normalResContainer].SetActiveSelf(isShown);
}
void UnlockLandGroupWindow::SetItemResContainerState(bool isShown) {
  HOTFIX(this, isShown);
  Trans()[itemResContainer].SetActiveSelf(isShown);
}

void UnlockLandGroupWindow::UpdateNormalResView(const UnlockLandGroupProxy& proxy) {
  HOTFIX(this, proxy);
  for (const auto& need : proxy.curLandGroupData->openneed()) {
    const auto* resource = std::ranges::find(kResources, need.itemid(), &Resource::item);
    // This container has places for four resources only, so a need outside the table is logged and
    // passed over.
    if (resource == std::end(kResources)) {
      Debuger::LogError("UnlockLandGroupWindow UpdateNormalResView() Not Base Res Type!{0}", need.itemid());
      continue;
    }
    Trans()[resource->label].SetText(Str(need.count()));
    SetResLblColor(need.itemid(), need.count(), resource->label);
  }
  // The same call twice by pointer to member, first for the four labels, then for the four
  // sprites.
  for (auto part : {&Resource::label, &Resource::sprite})
    Helper::ShowResByChengBaoLv(Trans()[kResources[0].*part], Trans()[kResources[1].*part],
                                Trans()[kResources[2].*part], Trans()[kResources[3].*part]);
}

void UnlockLandGroupWindow::RefreshResView(const UnlockLandGroupProxy& proxy) {
  HOTFIX(this, proxy);
  for (const Resource& resource : kResources) {
    const auto& needs = proxy.curLandGroupData->openneed();
    // What the group does cost is left as it is; only the others are switched off, label and
    // sprite together.
    if (std::ranges::any_of(needs, [&](const auto& need) { return need.itemid() == resource.item; })) continue;
    Trans()[resource.label].SetActiveSelf(false);
    Trans()[resource.sprite].SetActiveSelf(false);
  }
  // Most land costs food and wood only, which then stand in the middle.
  const auto shown = std::ranges::count_if(kResources, [&](auto& one) { return Trans()[one.sprite].activeSelf(); });
  // Each hidden resource leaves a gap of one width, and half of all gaps is the shift to the
  // right. With two of four shown that is 2 * 140 / 2 = 140, with one 210, with all four 0.
  constexpr float kWidth = 140;
  if (SceneObject* all = Trans()[normalResContainer].gameObject())
    all->SetLocalPosition({(std::ssize(kResources) - shown) * kWidth / 2, 0});
}

// Every such piece of land costs more than the one before.
void UnlockLandGroupWindow::UpdateItemResView(const UnlockLandGroupProxy& proxy) {
  HOTFIX(this, proxy);
  const auto& needs = proxy.curLandGroupData->openneed();
  // The number of special groups opened so far is the index of the next price: with none opened
  // the first entry counts, with three the fourth. Once it reaches the size of the list there is
  // no entry left, hence the check before the access.
  const int opened = ServerDataMgr::Instance()->GetExtraLandGroupOpenAmt();
  if (opened >= needs.size())
    return Debuger::LogError(
        "UnlockLandGroupWindow UpdateItemResView() extraLandGroupOpenedAmt greater than OpenNeed!");
  const auto& need = needs[opened];
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(need.itemid());
  if (!item) return Debuger::LogError("UnlockLandGroupWindow UpdateItemResView() No Find ItemPB!{0}", need.itemid());
  Trans()[itemSpr].SetSpriteName(item->icon());
  Trans()[itemLbl].SetText(
      LocalizationMgr::ConcatLanguageText("{0} x {1}", UIUtil::XLAT(item->name()), Str(need.count())));
  SetResLblColor(need.itemid(), need.count(), itemLbl);
}

void UnlockLandGroupWindow::SetResLblColor(int itemBaseType, int needCount, std::string_view path) {
  HOTFIX(this, itemBaseType, needCount, path);
  // Having exactly the number needed is enough.
  const bool isEnough = ServerDataMgr::Instance()->GetItemInfoBaseNum(itemBaseType) >= needCount;
  Trans()[path].SetColor(isEnough ? ConstColor::LightYellow : ConstColor::LightRed);
  // Gathers the verdict over all costs: one that is lacking makes it false, and no later one can
  // make it true again. With enough food, too little wood and enough iron the result is false, and
  // the confirm notice carries it to the mediator.
  bResEnough = bResEnough && isEnough;
}

// ---- what the player does ----

UnlockLandGroupMediator::UnlockLandGroupMediator() {
  On(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, &UnlockLandGroupMediator::HandleShowLandGroupUnlockWin);
  On(NotifyPublic::UPDATE_LAND_GROUP, &UnlockLandGroupMediator::HandleUpdateLandGroup);
  On(NotifyPublic::OPEN_NEW_LAND_GROUP, &UnlockLandGroupMediator::HandleOpenNewLandGroup);
  // ChangeState below sends this very notification, so a forest changes in one place, whether the
  // wish comes from this mediator or from elsewhere.
  On(NotifyPublic::CHANGE_LAND_GROUP_STATE, &UnlockLandGroupMediator::HandleChangeLandGroupState);
  On(NotifyPublic::UPDATE_BUILD_INFO, &UnlockLandGroupMediator::HandleUpdateBuildInfo);
  On(NotifyPublic::UPDATE_UNLOCK_LANDGROUP_EFFECT, &UnlockLandGroupMediator::UpdateUnlockLandGroupEffect);
}

void UnlockLandGroupMediator::HandleShowLandGroupUnlockWin(const std::string& text) {
  HOTFIX(this, text);
  int id = 0;
  if (!StrUtil::ReadInt(text, id))
    return Debuger::LogError("UnlockLandGroupMediator HandleShowLandGroupUnlockWin() can not try parse to Int!{0}",
                             text);
  // Done before the checks of the level, so the forest turns grey even when only a toast follows.
  ChangeState(id, UnlockLandGroupTrigger::strToGrey);
  const auto row = TableDataMgr::GetTable<BuildPositionGroupTable>()->GetData(id);
  if (!row)
    return Debuger::LogError("UnlockLandGroupMediator HandleShowLandGroupUnlockWin() No Find Correct Data! {0}", id);
  const CityEntity* castle = CityMgr::GetEntitySingle(BuildType::Castle);
  if (!castle)
    return Debuger::LogError("UnlockLandGroupMediator HandleShowLandGroupUnlockWin() ChengBao Entity Is Null");
  const int level = castle->EntityVO()->Level;
  // For a group that opens at level 8, a castle of level 7 gets the toast and one of level 8 the
  // window.
  if (level < row->openlv())
    return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("NeedCastleLvNum"), row->openlv()));

  auto* proxy = UnlockLandGroupProxy::Instance();
  // All of this must be in place before the window is pushed, since its Started takes the group
  // and its costs from the proxy and is given nothing else.
  proxy->curLandGroupID = id;
  proxy->curChengBaoLv = level;
  proxy->curLandGroupData = row;
  UIMgr::Instance()->PushUIAsync<UnlockLandGroupWindow>(GameDefine::UIPathDefine::LandGroupNormalResPanel,
                                                        {this,
                                                         [this](UnlockLandGroupWindow* window) {
                                                           // The window arrives later and may be null. Holding
                                                           // it and adding the listeners has to wait until it
                                                           // is there.
                                                           if (!window) return;
                                                           Hold(window);
                                                           AddEvent();
                                                         }},
                                                        UIMgr::Layer::UI);
}

void UnlockLandGroupMediator::AddEvent() {
  HOTFIX(this);
  Hear(UnlockLandGroupWindow::cancel, &UnlockLandGroupMediator::OnCancelClick);
  Hear(UnlockLandGroupWindow::confirm, &UnlockLandGroupMediator::OnConfirmClick);
}

void UnlockLandGroupMediator::OnConfirmClick(bool isEnough) {
  HOTFIX(this, isEnough);
  // The window stays open after the request; it is HandleOpenNewLandGroup that closes it once the
  // group is open. Without the means nothing is sent.
  if (isEnough) return UnlockLandGroupProxy::Instance()->SendUnlockLandGroupReq();
  OnCloseWin();
  ToastOfKey("UnderRes");
}

void UnlockLandGroupMediator::OnCancelClick() {
  HOTFIX(this);
  OnCloseWin();
}

void UnlockLandGroupMediator::OnCloseWin() {
  HOTFIX(this);
  CloseView();
}

void UnlockLandGroupMediator::HandleOpenNewLandGroup(int id) {
  HOTFIX(this, id);
  OnCloseWin();
  ToastOfKey("UnlockGroupSucceed");
  ChangeState(id, UnlockLandGroupTrigger::strToFadeout);
  // The plots under the forest become active one by one, as the forest is an object of its own. A
  // group without a list of plots just has none to activate.
  if (const auto* plots = ServerDataMgr::Instance()->GetGridLstByLandGroupID(id))
    for (int plot : *plots) CityMgr::SetAreaActive(plot, true);
}

// ---- the forests ----

void UnlockLandGroupMediator::ChangeState(int id, const char* trigger) {
  HOTFIX(this, id, trigger);
  // Forests are found by the text of their id, hence the conversion here and wherever else one is
  // looked up.
  SendNotification(NotifyPublic::CHANGE_LAND_GROUP_STATE,
                   std::make_shared<UnlockLandGroupStateVO>(UnlockLandGroupStateVO{Str(id), trigger}));
}

void UnlockLandGroupMediator::HandleChangeLandGroupState(const std::shared_ptr<UnlockLandGroupStateVO>& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("UnlockLandGroupMediator HandleChangeLandGroupState() Can not Convert vo!");
  AreaGroup* forest = CityMgr::GetAreaGroup(vo->strLandGroupID);
  if (!forest)
    return Debuger::LogError("UnlockLandGroupMediator HandleOpenNewLandGroup() No Find Mark!{0}", vo->strLandGroupID);
  if (vo->strTrigger == UnlockLandGroupTrigger::strToNormal) {
    forest->ChangeToNormalState();
  } else if (vo->strTrigger == UnlockLandGroupTrigger::strToGrey) {
    forest->ChangeToGreyState();
  } else if (vo->strTrigger == UnlockLandGroupTrigger::strToFadeout) {
    forest->ChangetoFadeOut();
    // The fade alone leaves the collider as it is; disabled, it no longer catches what is meant
    // for the plots below.
    if (forest->Collider2D()) forest->Collider2D()->SetEnabled(false);
  } else {
    Debuger::LogError("No Correct State Trigger key!{0}", vo->strTrigger);
  }
}

void UnlockLandGroupMediator::HandleUpdateLandGroup() {
  HOTFIX(this);
  const auto* land = ServerDataMgr::Instance();
  // The values are opposite on purpose: an area group is the forest on top of the land, so it goes
  // when the group is enabled, while the plots themselves appear. The forests of disabled groups
  // are not touched here.
  for (int id : land->GetEnabledLandGroupLst()) CityMgr::SetAreaGroupActive(Str(id), false);
  for (int plot : land->GetEnabledPosIDLst()) CityMgr::SetAreaActive(plot, true);
  for (int plot : land->GetDisabledPosIDLst()) CityMgr::SetAreaActive(plot, false);
}

void UnlockLandGroupMediator::HandleUpdateBuildInfo(const PB::Proto::BuildInfo& info) {
  HOTFIX(this, info);
  const auto row = TableDataMgr::GetTable<BuildLvTable>()->GetData(info.config_id());
  if (!row)
    return Debuger::LogError("UnlockLandGroupMediator HandleUpdateResStrip() buildLvPB is null! {0}", info.config_id());
  // Of all buildings only the castle decides which groups may be opened, so updates of the others
  // change nothing.
  if (row->buildtype() == int(BuildType::Castle)) UpdateUnlockLandGroupEffect();
}

void UnlockLandGroupMediator::UpdateUnlockLandGroupEffect() {
  HOTFIX(this);
  // The forests belong to the city, so in other scenes there is nothing to mark.
  if (SceneMgr::Instance()->CurrSceneType() == SceneType::City) EnableForestParticleEffect();
}

// Closed forests sparkle as soon as the castle is large enough.
void UnlockLandGroupMediator::EnableForestParticleEffect() {
  HOTFIX(this);
  const CityEntity* castle = CityMgr::GetEntitySingle(BuildType::Castle);
  if (!castle) return Debuger::LogWarning("UnlockLandGroupMediator HandleShowLandGroupUnlockWin() ChengBao Is Null : ");
  for (int id : ServerDataMgr::Instance()->GetDisabledLandGroupLst()) {
    const auto row = TableDataMgr::GetTable<BuildPositionGroupTable>()->GetData(id);
    if (!row)
      return Debuger::LogError("UnlockLandGroupMediator HandleShowLandGroupUnlockWin() No Find Correct Data! {0}", id);
    const AreaGroup* forest = CityMgr::GetAreaGroup(Str(id));
    if (!forest) return;
    if (!forest->UnlockEffect() || !forest->AreaLock())
      return Debuger::LogError("UnlockLandGroupMediator EnableForestParticleEffect() No Find unlockeffect!{0}", id);
    // The same limit as in HandleShowLandGroupUnlockWin: a forest that sparkles opens the window
    // instead of the toast. Effect and lock always change together and in opposite ways, so at
    // level 8 for a group of level 8 the effect is on and the lock off.
    const bool canOpen = castle->EntityVO()->Level >= row->openlv();
    forest->UnlockEffect()->SetActive(canOpen);
    forest->AreaLock()->SetActive(!canOpen);
  }
}

}  // namespace KorvGame
