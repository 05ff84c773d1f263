/*
 * Shows one player's troops as a summary that unfolds into details. InitView fills the summary and
 * hands the troops to UpdateSoldiersDetailInfo, which stores them and folds the row. The details
 * are drawn only when OnMore first unfolds it, from the stored fields, so those must be set by
 * then. Each toggle refits the height and then tells the listeners. The recall button asks for
 * confirmation before it sends a request.
 */
#include "widgets/TowerMassMemberInfo.h"

#include "model/alliance/PrivilegeMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchProxy.h"
#include "model/military/SoldierDataMgr.h"
#include "model/social/MailMgr.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "util/GameExtensions.h"

namespace KorvGame {

KORV_COMPONENT(TowerMassMemberInfo)

void TowerMassMemberInfo::OnInit() {
  HOTFIX(this);
  Object()->GetOrAdd<Widget>()->SetPivot(Pivot::Top);
  Trans()["detail"].SetActiveSelf(moreFlag);
  Trans()["moreBtn"].SetOnClick({this, &TowerMassMemberInfo::OnMore});
  SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
  // The button is optional in the template, so its presence is tested here and again before it is
  // updated.
  if (Object()->Find("recallBtn")) Trans()["recallBtn"].SetOnClick({this, &TowerMassMemberInfo::OnRecallBtnClick});
}

void TowerMassMemberInfo::InitView(const PB::Proto::ActionPlayerLst& p, bool exactSoldier, bool lionDetail,
                                   bool showRecall) {
  HOTFIX(this, p, exactSoldier, lionDetail, showRecall);
  SetPlayerIcon(p.bit_player().icon());
  UpdateUserName(ToBold(EscapeMarkup(p.bit_player().name())));
  UpdateSoldierAmount(LocalizationMgr::ConcatLanguageText("{0} : {1}", ToColor(UIUtil::XLAT("TroopAmt"), "F5F0B7"),
                                                          ToColor(std::to_string(p.total_num()), "ffffff")));
  UpdateSoldiersDetailInfo(p.has_lion_info() ? std::make_shared<PB::Proto::PetInfo>(p.lion_info()) : nullptr,
                           {p.soldiers().begin(), p.soldiers().end()}, p.bit_player(), false, false);
  // These must follow the call above, which sets both to true. Nothing has been drawn yet, because
  // that call leaves the details folded, so the first unfolding uses the values set here.
  exact = exactSoldier;
  _lionDetail = lionDetail;
}

void TowerMassMemberInfo::UpdateSoldiersDetailInfo(const PetInfoPtr& lionPetInfo,
                                                   std::vector<PB::Proto::SoldierInfo> soldierInfos,
                                                   const PB::Proto::BitPlayer& pInfo, bool showRecall,
                                                   bool openDetail) {
  HOTFIX(this, lionPetInfo, soldierInfos, pInfo, showRecall, openDetail);
  petInfo = lionPetInfo;
  list = std::move(soldierInfos);
  pid = pInfo.id();
  exact = _lionDetail = true;
  // Folding first also makes the next line work: OnMore toggles, so it opens the details only from
  // the folded state.
  Fold();
  if (openDetail) OnMore();
  if (!Object()->Find("recallBtn")) return;
  // The caller's wish alone isn't enough; the privilege check must agree before the button
  // appears.
  Trans()["recallBtn"].SetActiveSelf(showRecall &&
                                     PrivilegeMgr::Instance()->IsCorrespondRepatriate(pInfo, pInfo.union_id()));
  Trans()["recallBtn/Label"].SetText(
      UIUtil::XLAT(UserDataMgr::Instance()->IsSelf(pid) ? "MassRecall" : "Repatriation", true));
}

void TowerMassMemberInfo::UpdateUserName(const std::string& userName) {
  HOTFIX(this, userName);
  Trans()["nameLbl"].SetText(userName);
}

void TowerMassMemberInfo::UpdateSoldierAmount(const std::string& soldierAmount) {
  HOTFIX(this, soldierAmount);
  Trans()["troopsLbl"].SetText(soldierAmount);
}

void TowerMassMemberInfo::SetPlayerIcon(int iconId) {
  HOTFIX(this, iconId);
  Trans()["icon"].SetSpriteName(MailMgr::GetHeroIcon(iconId));
}

void TowerMassMemberInfo::OnMore() {
  HOTFIX(this);
  moreFlag = !moreFlag;
  Trans()["detail"].SetActiveSelf(moreFlag);
  SetDetailSprState(moreFlag);
  auto* detailCmp = Trans()["detail"].GetComponent<TowerDisplaySoldier>();
  // Draws once per set of troops. The first unfolding finds index 0 and raises it to 1, so later
  // ones just show the cells again. Folding stops at the first test and doesn't count.
  if (moreFlag && detailCmp && index++ == 0) detailCmp->Draw(petInfo, list, pid, exact, _lionDetail);
  // The height is refitted before the listeners run, so they can lay out their list with the new
  // size.
  GameExtensions::UpdateWrapWidget(Object()->Get<Widget>());
  OnSwitchMore();
}

// What was drawn may be another player's.
void TowerMassMemberInfo::Fold() {
  HOTFIX(this);
  moreFlag = false;
  // Makes the next unfolding draw again from the fields.
  index = 0;
  Trans()["detail"].SetActiveSelf(false);
  SetDetailSprState(false);
  if (auto* wrap = Object()->Get<Widget>()) wrap->SetHeight(2);
}

void TowerMassMemberInfo::SetDetailSprState(bool bState) {
  HOTFIX(this, bState);
  if (SceneObject* arrow = Trans()["moreBtn"].transform()) arrow->SetLocalRotation({0, 0, bState ? -90.f : 0.f});
}

int TowerMassMemberInfo::CalSoldierAmt(const PB::Proto::TroopInfo& info) {
  HOTFIX(info);
  return SoldierDataMgr::CalSoldierSum(info.soldiers());
}

void TowerMassMemberInfo::ReleaseToPool() {
  HOTFIX(this);
  Fold();
  // Drops the listeners of the old list, so that a reused row doesn't call them. It comes after
  // Fold, which doesn't notify them.
  OnSwitchMore.Clear();
}

void TowerMassMemberInfo::OnRecallBtnClick() {
  HOTFIX(this);
  const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  // Without a clicked tile, or an entity on it, there is no place to recall from, so no question
  // is asked.
  if (!tile || !tile->MapEntity.Base()) return;
  // The place and player are copied when the question opens, so the request still concerns them if
  // another tile is clicked or this row gets other troops before the answer.
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("Recall_doublecheck_tips")).OnConfirm([place = tile->ServerID, whose = pid] {
    // One's own troops quit the entity, while another player's are sent back by id. Either way the
    // detail window is then told to hide, without waiting for a reply.
    if (UserDataMgr::Instance()->IsSelf(whose))
      MarchProxy::Instance()->SendQuitEntityReq(place);
    else
      MarchProxy::Instance()->SendRepatriateReq(place, whose);
    AppFacade::Instance()->SendNotification(MapNotifyPublic::HideMarchTroopDetailWindow);
  });
}

}  // namespace KorvGame
