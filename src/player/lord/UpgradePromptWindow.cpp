// Greets each new level of the lord, one after the other. After the last it may ask what he thinks of the game.

#include <map>

#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/ChannelType.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "login/sdk/AIHelpMgr.h"
#include "login/sdk/SDKMgr.h"
#include "model/military/TroopsInfo.h"
#include "model/settings/SetDataMgr.h"
#include "model/settings/SetProxy.h"
#include "player/LevelPrompt.h"
#include "player/lord/LordFigure.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Settings.h"
#include "util/StrUtil.h"

namespace KorvGame {

// Congratulates the lord on a level, showing the gain in power, the skill points and the rewards.
// The mediator opens the window for the level in the notice and UpdateView fills it. Closing it in
// OnMaskClick sends the same notice for the next level until the lord's current level has been
// shown. After that it may ask for a rating, and the answer leads to the store page or to the help
// screen.
class UpgradePromptWindow : public LevelPrompt {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["bgTexture/container/powerSpr/powerLbl"].SetText(UIUtil::XLAT("Power"));
    Trans()["bgTexture/container/skillPointSpr/skillPointLbl"].SetText(UIUtil::XLAT("SkillPoint"));
    Trans()["bgTexture/awards/fenGeSpr/awardsLbl"].SetText(UIUtil::XLAT("Reward"));
    Trans()["bgTexture/getBtn/getLbl"].SetText(UIUtil::XLAT("Confirm"));
  }
  void UpdateView(int level);
  void OnMaskClick() override;

 private:
  // StorePage and JumpStore are static because OnMaskClick calls them after the window has been
  // popped, so they must not need its state.
  static std::string StorePage();
  static void JumpStore(const std::string& url);
};
KORV_COMPONENT(UpgradePromptWindow)

// A level's reward stands in the row of the level before it.
void UpgradePromptWindow::UpdateView(int level) {
  HOTFIX(this, level);
  // Set before the early return below: OnMaskClick counts on from this value, so the chain of
  // levels goes on even when a table row is missing.
  showlevel = level;
  Trans()["bgTexture/container/dkSpr/magLbl"].SetText(std::to_string(level));
  const auto hero = TableDataMgr::GetTable<HeroExpTable>()->GetData(level - 1),
             hero1 = TableDataMgr::GetTable<HeroExpTable>()->GetData(level);
  if (!hero || !hero1) return;
  // The table holds totals, so the gain is a difference: 500 in the row before and 560 in this one
  // show "+60".
  Trans()["bgTexture/container/powerSpr/powerLbl/powerAddLbl"].SetText(
      "+" + std::to_string(hero1->addattribute().value() - hero->addattribute().value()));
  // The skill points are the first entry of the reward. The check for an empty list keeps kv(0)
  // from reading past its end and shows "+0".
  Trans()["bgTexture/container/skillPointSpr/skillPointLbl/skillPointAddLbl"].SetText(
      "+" + std::to_string(hero->reward().kv().empty() ? 0 : hero->reward().kv(0).value()));
  LordFigure::ShowPicture(Trans()["bgTexture/container/iconTexture"], UserDataMgr::Instance()->IconID());
  UpdateAwards(hero->reward());
}

void UpgradePromptWindow::OnMaskClick() {
  HOTFIX(this);
  constexpr int kAskedFrom = 10;
  // Both numbers are read before PopUI, so that nothing of this window is needed once it is gone.
  const int shown = showlevel, level = UserDataMgr::Instance()->Level();
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::System);
  // With 12 shown and the lord at 14, closing opens 13, then 14; closing 14 falls through to the
  // question about the rating.
  if (shown < level) return AppFacade::Instance()->SendNotification(NotifyPublic::PLAYER_YOGRADE_MSG_POPUP, shown + 1);
  const auto settings = SetDataMgr::Instance()->systemSetInfo();
  // Level 10 itself is asked. Missing settings count as not yet rated, so the question is still
  // put.
  if (level < kAskedFrom || (settings && settings->is_comment())) return;
  if (const std::string page = StorePage(); !page.empty()) JumpStore(page);
}

// Empty for stores in which nobody is asked.
std::string UpgradePromptWindow::StorePage() {
  HOTFIX();
  static const std::map<ChannelType, const char*> stores = {{ChannelType::Ostrel, "StorePage.Google"},
                                                            {ChannelType::Google, "StorePage.Google"},
                                                            {ChannelType::Samsung, "StorePage.Samsung"},
                                                            {ChannelType::CafeBazaar, "StorePage.CafeBazaar"}};
  // A channel not in the map gives an empty string, which OnMaskClick takes as a sign not to ask.
  // Otherwise the package id is filled into the address pattern from the settings.
  const auto store = stores.find(SDKMgr::Channel());
  return store == stores.end() ? ""
                               : Format(KorvGame::Settings::Text(store->second), KorvGame::Settings::Text("PackageId"));
}

void UpgradePromptWindow::JumpStore(const std::string& url) {
  HOTFIX(url);
  UIMgr::Instance()
      ->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("Guide_Up_Castle"), UserDataMgr::Instance()->Level()),
               UIUtil::XLAT("Prompt"), MB::COMMON, "Guide_Praise", "Guide_Suggest")
      .OnConfirm([url] {
        // The rating is reported before the store opens, while the game is still in front.
        // Cancelling sends no such report, so the question can return after a later level.
        SetProxy::Instance()->SendCommentReq();
        Engine::App::Get().OpenAddress(url);
      })
      .OnCancel([] { AIHelpMgr::Instance()->ProcessUIPath("HelpBar"); });
}

class UpgradePromptMediator : public WindowMediator<UpgradePromptMediator, UpgradePromptWindow> {
 public:
  UpgradePromptMediator() { On(NotifyPublic::PLAYER_YOGRADE_MSG_POPUP, &UpgradePromptMediator::OpenWnd); }

 private:
  void OpenWnd(int level) {
    HOTFIX(this, level);
    // The result is not needed: if the window is open already, UpdateView simply puts the new
    // level into it.
    OpenOnce(GameDefine::UIPathDefine::UpgradePromptPanel, UIMgr::Layer::System);
    if (View()) View()->UpdateView(level);
  }
};
KORV_MEDIATOR(UpgradePromptMediator)

}  // namespace KorvGame
