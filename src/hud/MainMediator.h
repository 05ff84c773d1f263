/*
 * Declares the controller between MainWindow and the game's notifications. Its handlers fall into
 * two groups with different lifetimes: those for notifications are bound at construction and must
 * cope with having no window, those for clicks exist only while one is bound. Both groups lean on
 * the same few methods that repaint from the managers' current data.
 */
#pragma once
// The main screen's controller: opens it whenever a window leads back to it, keeps it up to date, and turns its buttons
// into the notifications that open other features.

#include "core/NotifyPublic.h"
#include "hud/MainWindow.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/social/ChatVO.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/TimeInfo.h"

namespace KorvGame {

// Hands its own type to the base, so that bindings can name this class's methods directly. View()
// gives the held window, or null when there is none.
class MainMediator : public WindowMediator<MainMediator, MainWindow> {
 public:
  MainMediator();

  void InitMainView();
  void InitLatestMsg();
  void UpateTaskView();
  bool CheckUpdatePower();  // whether the server has told one
  void Jump(int Directive);

  // ---- notifications ----
  void HandleShowMainWindow();
  void HandleActiveMainWindow();
  void HandleUpdateItem();
  void HandleUnionNoticeNum();
  void HandleQueryHeroAttr();
  void HandleBuildWorkerUpdate();
  void HandleUpdateBuildInfo(const PB::Proto::BuildInfo& buildInfo);
  void HandleUpdateTowerSpyBtn(bool flag);
  void HandleUpdateTowerSpyBtnForAlly(bool flag);
  void HandleResFieldHarvest(const std::vector<CityEntityVOPtr>& list);
  void HandleUpdateTaskData();
  void HandleOpenPanel();
  void HandleMainUIRecvChatMsg(const std::shared_ptr<ChatVO>& vo);
  void HandleVipBuffChange(int id);
  void HandleUpdateVipData();
  // Adds the check for a window and then leaves the choice of target to Jump.
  void HandleJumpToMainWindowPos(int Directive);
  void HandleUpdateLordIconData();
  void HandleShowPveStageScene(const CityEntityVOPtr& vo);
  void HandleFirstRechargePayPush();
  void HandleUnionFightNoticePush();
  void HandleUpdateTaskRedTabNum();
  void HandlePVEUnlock();
  void HandlePVEResult(int stageID, bool isNewOpen);
  void UpdateFreeMoveCityBtn();

  // ---- the window's buttons ----
  void OnPreClose() override;
  void OnResourcesClick(int type);
  void OnWorldButtonClick();
  void OnUnionButtonClick();
  void OnMailButtonClick();
  void OnKnapsackButtonClick();
  void OnTaskButtonClick();
  void OnGoldButtonClick();
  void OnMapMarkButtonClick();
  void OnTowerSpyBtnClick();
  void OnLordDetailBtnClick();
  void OnTipBtnClick();
  void OnChatEntryClick();
  void OnPowerBtnClick();
  void OnCampaignBtnClick();
  void OnForgeEquipBtnClick();
  void OnVIPClick();
  void OnPopulationBtn();
  void OnWorldMapBtnClick();
  void OnOverviewBtnClick();
  void OnInitiativeSkillBtnClick();
  void OnUnionWarBtnClick();
  void OnSearchWorldFloatClick();
  void OnPVEBtnClick();
  void OnFreeMoveCityClick();

  // Called by ServerDataMgr, not by the window, and only between AddEvent and RemoveEvent.
  void OnItemChangedEvent(int id, int count, int variable);

 private:
  // Every AddEvent needs one RemoveEvent before the next, or item changes would be handled twice.
  void AddEvent();
  void RemoveEvent();
  // Does not check View() itself, so call it only with a window held.
  void ShowVip();
};

}  // namespace KorvGame
