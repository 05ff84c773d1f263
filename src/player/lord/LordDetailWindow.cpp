// The player's own lord: what he wears, his experience and stamina, and the ways to his profile and his talents.

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/events/RankNotifypublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipProxy.h"
#include "model/player/LordDataCenter.h"
#include "model/player/LordDetailProxy.h"
#include "model/player/LordDetailVO.h"
#include "model/player/LordTalentProxy.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/settings/SetNotifyPublic.h"
#include "player/PlayerWindow.h"
#include "player/lord/LordFigure.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/Whole.h"

namespace KorvGame {

// Shows one LordDetailVO and then follows single changes that the mediator passes in: name,
// portrait, equipment, stamina and experience. The figure with its slots is left to LordFigure.
// Four buttons only relay notices, which the mediator hears and turns into other windows; the
// equipment slots and the two add buttons send their notifications from here.
class LordDetailWindow : public PlayerPage {
 public:
  static constexpr Notice<> lordProfile{"lordProfile"}, rank{"rank"}, setting{"setting"}, skill{"skill"};

  void OnInit() override;
  void InitWindow(const std::shared_ptr<LordDetailVO>& vo);
  void UpdateName(const std::string& name);
  void UpdateHeroTexture();
  void UpdateActiveEquipList();
  void UpdateLordPower(int count);
  void UpdateLordExp(int exp, int maxExp);

 private:
  void OnEquipClick(int type);
  void OnBodyPowerClick();
  void OnLordExpClick();
  UITransform Info(std::string_view path) {
    HOTFIX(this, path);
    return Trans()["ContainerBottom/ContainerInfo"][path];
  }

  // Null until the first detail arrives, which may be after the window has opened.
  std::shared_ptr<LordDetailVO> _lordVO;
  // The stamina last shown, handed to the quick-buy window as the amount owned.
  int curStrength = 0;
  LordFigure figure;
};
KORV_COMPONENT(LordDetailWindow)

void LordDetailWindow::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Lord");
  figure.Init(Trans()["ContainerMiddle"], /*isOtherLord=*/false);
  // Must follow figure.Init, since the slots are looked up under the container that Init stores.
  figure.OnSlotClick({this, &LordDetailWindow::OnEquipClick});
  Relay("Top/LordProfileBtn", lordProfile);
  Relay("ContainerBottom/ContainerInfo/RankBtn", rank);
  Relay("ContainerBottom/ContainerInfo/SettingBtn", setting);
  Relay("ContainerBottom/ContainerInfo/SkillBtn", skill);
  Info("ContainerPower/PowerProgress/add").SetOnClick({this, &LordDetailWindow::OnBodyPowerClick});
  Info("ContainerExp/ExpProgress/add").SetOnClick({this, &LordDetailWindow::OnLordExpClick});
  Info("RankBtn/RankLabel").SetText(UIUtil::XLAT("Rank", true));
  Info("SkillBtn/SkillLabel").SetText(UIUtil::XLAT("Skill", true));
  Info("SettingBtn/SettingLabel").SetText(UIUtil::XLAT("Setting", true));
}

// Needs a vo that isn't null; the mediator tests it before calling.
void LordDetailWindow::InitWindow(const std::shared_ptr<LordDetailVO>& vo) {
  HOTFIX(this, vo);
  _lordVO = vo;
  UpdateLordExp(vo->exp, vo->max_exp);
  // There is nothing left to add once the experience item counts as learnt, so its button goes.
  Info("ContainerExp/ExpProgress/add").SetActiveSelf(!ItemSubType::IsLearnt(ItemSubType::LordExp));
  // Comes after UpdateLordExp, which writes the same label in plain type; in the other order the
  // bold would be lost.
  Info("ContainerExp/LabelExp").SetText(ToBold(LocalizationMgr::ConcatLanguageText("{0}/{1}", vo->exp, vo->max_exp)));
  // The name is escaped first and made bold afterwards. The other way round the bold tags
  // themselves would be escaped and shown as text.
  Trans()["Top/NameSpr/LabelName"].SetText(
      ToBold(EscapeMarkup(GameExtensions::CombineAllianceName(vo->name, vo->union_name))));
  UpdateHeroTexture();
  // Stamina is taken from the item store, not from the detail.
  UpdateLordPower(ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::LordPhysical));
}

void LordDetailWindow::UpdateName(const std::string& name) {
  HOTFIX(this, name);
  // The notification brings just the name, so the alliance part comes from the player's store.
  Trans()["Top/NameSpr/LabelName"].SetText(
      ToBold(EscapeMarkup(GameExtensions::CombineAllianceName(name, UserDataMgr::Instance()->UnionShortName()))));
}

void LordDetailWindow::UpdateHeroTexture() {
  HOTFIX(this);
  figure.UpdateHeroTexture(UserDataMgr::Instance()->IconID());
}

void LordDetailWindow::UpdateActiveEquipList() {
  HOTFIX(this);
  figure.UpdateActiveEquipList(EquipDataMgr::Instance()->AllActiveEquips());
}

void LordDetailWindow::UpdateLordPower(int count) {
  HOTFIX(this, count);
  const int most = UserDataMgr::Instance()->PhysicalMax();
  // Kept for OnBodyPowerClick, so a purchase starts from the number the player sees.
  curStrength = count;
  Info("ContainerPower/LabelPower").SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", count, most));
  Info("ContainerPower/PowerProgress").SetProgressBarValue(Fraction(count, most));
}

void LordDetailWindow::UpdateLordExp(int exp, int maxExp) {
  HOTFIX(this, exp, maxExp);
  Info("ContainerExp/LabelExp").SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", exp, maxExp));
  Info("ContainerExp/ExpProgress").SetProgressBarValue(Fraction(exp, maxExp));
}

void LordDetailWindow::OnEquipClick(int type) {
  HOTFIX(this, type);
  // The list is asked for only if that hasn't happened before. The equipment window opens at once
  // in either case and doesn't wait for the reply.
  if (!EquipProxy::Instance()->queriedEquipList) EquipProxy::Instance()->SendEquipListReq(EquipPartID(type));
  AppFacade::Instance()->SendNotification(EquipNotifyPub::OPEN_EQUIP_WINDOW, type);
}

void LordDetailWindow::OnBodyPowerClick() {
  HOTFIX(this);
  const auto msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::LordPhyPower);
  msg->ownNum = curStrength;
  AppFacade::Instance()->SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);
}

// The player's store has followed the pushes since the detail came.
void LordDetailWindow::OnLordExpClick() {
  HOTFIX(this);
  // Can happen when the guide has opened the window ahead of the reply. The detail serves just as
  // a sign that data has come; the figures below are from the player's store.
  if (!_lordVO) return Debuger::LogError("OnLordExpClick _lordVO is null!");
  const auto* user = UserDataMgr::Instance();
  const auto msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::LordExp, true);
  msg->lvlUpVO->Init(user->Level(), user->Exp(), user->ExpMax());
  AppFacade::Instance()->SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);
}

// Opens the window in two steps: a show notification raises a flag and sends the query, and the
// reply opens and fills the window while the flag is still up. The other handlers pass pushes on
// to an open window. Opening hooks up the relayed notices, so this has to go through OpenWindow.
class LordDetailMediator : public WindowMediator<LordDetailMediator, LordDetailWindow> {
 public:
  LordDetailMediator() {
    On(NotifyPublic::SHOW_LORD_DETAIL_WIN, &LordDetailMediator::HandleShowLordDetailWin);
    On(NotifyPublic::QUERY_LORD_DETAIL_RESP, &LordDetailMediator::HandleQueryLordDetailResp);
    On(NotifyPublic::CHANGE_NAME_RESP, &LordDetailMediator::HandleChangeName);
    On(EquipNotifyPub::UPDATE_LORD_ACTIVE_EQUIP_LIST, &LordDetailMediator::HandleEquips);
    On(NotifyPublic::UPDATE_LORD_ICON_DATA, &LordDetailMediator::HandleIcon);
    On(NotifyPublic::UPDATE_LORD_POWER, &LordDetailMediator::HandlePower);
    On(NotifyPublic::UPDATE_LORD_EXP, &LordDetailMediator::HandleExp);
    On(NotifyPublic::UPDATE_ITEM_PUSH, &LordDetailMediator::HandleItemPush);
  }

 private:
  void HandleShowLordDetailWin(int userID) {
    HOTFIX(this, userID);
    // Kept even if the check below fails; the reply handler tests the same id again before it
    // fills the window.
    userIDThisWindow = userID;
    if (!UserDataMgr::Instance()->IsSelf(userID))
      return Debuger::LogError(
          "HandleShowLordDetailWin LordDetailWindow's UserID:{0} is not player self id:{1}, wierd!!!", userID,
          UserDataMgr::Instance()->UserID());
    _query.Begin([] { LordDataCenter::Instance()->isOpenLordDetailWindow = false; });
    // Raised after Begin, because the callback given to Begin lowers it. The flag tells the reply
    // handler that this reply should open a window, as opposed to one that merely brings newer
    // data.
    LordDataCenter::Instance()->isOpenLordDetailWindow = true;
    // OpenWindow lowers the flag, yet the reply still fills the window, as the handler goes on
    // whenever a view exists.
    if (NewbieGuideDataMgr::Instance()->IsOpenNewbieGuide())
      OpenWindow();  // the guide points at it before the reply is there
    LordDetailProxy::Instance()->SendQueryLordDetailReq(userID);
  }
  void OpenWindow() {
    HOTFIX(this);
    LordDataCenter::Instance()->isOpenLordDetailWindow = false;
    // An open window is just brought forward. Going further would hook up its notices a second
    // time.
    if (View()) return RaiseView();
    if (!OpenOnce(GameDefine::UIPathDefine::LordDetailPanel, UIMgr::Layer::UI)) return;
    Hear(LordDetailWindow::lordProfile, &LordDetailMediator::OnLordProfile);
    Hear(LordDetailWindow::rank, &LordDetailMediator::OnRank);
    Hear(LordDetailWindow::setting, &LordDetailMediator::OnSetting);
    Hear(LordDetailWindow::skill, &LordDetailMediator::OnSkill);
  }
  void HandleQueryLordDetailResp(const std::shared_ptr<LordDetailVO>& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("LordDetailMediator HandleQueryLordDetailResp() vo is null!");
    // Opening comes before the test for a view, so that a window opened by this very reply is
    // filled by it too. With the flag down and no window the reply is ignored.
    if (LordDataCenter::Instance()->isOpenLordDetailWindow) OpenWindow();
    if (!View()) return;
    if (!UserDataMgr::Instance()->IsSelf(userIDThisWindow))
      return Debuger::LogError("LordDetailWindow's UserID:{0} is not player self id:{1}, wierd!!!", userIDThisWindow,
                               UserDataMgr::Instance()->UserID());
    View()->InitWindow(vo);
    // The detail doesn't carry the equipment into the window; it is read from EquipDataMgr, so it
    // needs its own call.
    View()->UpdateActiveEquipList();
  }
  void HandleChangeName(const std::string& name) {
    HOTFIX(this, name);
    // Changes arrive whether or not the window is open. Without a view there is nothing to do,
    // since the next opening asks for the detail anew. The handlers below follow the same rule.
    if (View()) View()->UpdateName(name);
  }
  void HandleEquips() {
    HOTFIX(this);
    if (View()) View()->UpdateActiveEquipList();
  }
  void HandleIcon() {
    HOTFIX(this);
    if (View()) View()->UpdateHeroTexture();
  }
  void HandlePower(int count) {
    HOTFIX(this, count);
    if (View()) View()->UpdateLordPower(count);
  }
  void HandleExp(int exp, int maxExp) {
    HOTFIX(this, exp, maxExp);
    if (View()) View()->UpdateLordExp(exp, maxExp);
  }
  void HandleItemPush() {
    HOTFIX(this);
    // The push doesn't say what changed, so the stamina is read again from the player's store and
    // redrawn.
    HandlePower(UserDataMgr::Instance()->Physical());
  }

  void OnLordProfile() {
    // The id passed the check for the player himself, so the profile opens in its own-lord form.
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_LORD_PROFILE_WIN, userIDThisWindow);
  }
  void OnRank() {
    HOTFIX(this);
    const int needed = Helper::GetArgs("unlock_leaderboard");
    // The needed level itself is enough: with 10 needed, castle level 10 opens the ranking, and 9
    // gets a toast that names the 10.
    if (UserDataMgr::Instance()->CastleLv() >= needed)
      SendNotification(RankNotifypublic::SHOW_RANK_MAIN_WIN);
    else
      UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("Unlock_Leaderboard_p1_tips"), needed));
  }
  void OnSetting() {
    HOTFIX(this);
    SendNotification(SetNotifyPublic::SHOW_SYSTEM_SET_WND);
  }
  void OnSkill() {
    HOTFIX(this);
    // The list is requested first, but the talent window opens without waiting for it.
    LordTalentProxy::Instance()->SendQueryTalentListReq();
    SendNotification(NotifyPublic::SHOW_LORD_TALENT_WINDOW);
  }

  int userIDThisWindow = 0;
  OpenRequest _query;
};
KORV_MEDIATOR(LordDetailMediator)

}  // namespace KorvGame
