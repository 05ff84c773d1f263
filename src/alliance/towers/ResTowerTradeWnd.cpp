// Sends a caravan to a tower, a few times a day.

#include "alliance/towers/ResTowerWindows.h"
#include "core/GameDefine.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchDataCenter.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {

class ResTowerTradeWnd : public ResTowerPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["bg/TradeBtn"].SetOnClick({this, &ResTowerTradeWnd::OnTradeClick});
  }
  void Started() override {
    HOTFIX(this);
    ResTowerPopup::Started();
    Trans()["bg/Content/ScrollView/tips"].SetText(UIUtil::XLAT("ResTower_Trade_Txt"));
  }
  // Can be called again while the window is open; the head then changes to the new tower.
  void InitView(ResTowerEntity* entity) {
    HOTFIX(this, entity);
    ShowTower(entity);
  }
  void UpdateTradeInfo(const PB::Proto::ResTowerTradeInfoResp& resp) {
    HOTFIX(this, resp);
    const int now = TimeDataMgr::Instance()->ServerTime();
    // Forgets the last caravan first, so that a reply without a trade line leaves none under way.
    _progress.reset();
    if (resp.has_trade_line()) {
      _progress = resp.trade_line().progress();
      // Turns the progress into an end in server time: with 600 s in all, 150 passed and now 1000,
      // it ends at 1450.
      progressEntTime = Whole(double(_progress->total_time()) - _progress->pass_time() + now);
    }
    Trans()["bg/TradeBtn"].SetText(UIUtil::XLAT(_progress ? "Trade" : "Commerce", true, true));
    // Grey when no trip is left today or a caravan is already on its way.
    UIUtil::SetBtnGray(Trans()["bg/TradeBtn"], resp.remain_times() < 1 || _progress);
    ShowTradeTime(now);
    Trans()["bg/todayRemainLabel"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("Trade_Remainder"), resp.remain_times()));
  }

 private:
  // The base renews the head's countdowns, then the caravan's time follows from the same second.
  void OnSecond(int now) override {
    HOTFIX(this, now);
    ResTowerPopup::OnSecond(now);
    ShowTradeTime(now);
  }
  // What is left of the caravan's way, or what a new one would take.
  void ShowTradeTime(int now) {
    HOTFIX(this, now);
    if (!Tower()) return;
    // Never below zero: an end of 1450 at 1460 counts as 0 seconds left. Without a caravan the
    // full march from the player's castle to the tower is worked out anew each second.
    const int seconds = _progress ? std::max(progressEntTime, now) - now
                                  : MapMarchDataCenter::Instance()->CalcSpecialArmMarchTime(
                                        TileGridDataMgr::Instance()->SelfCastlePos() + Vec2{1, 1},
                                        Tower()->TilePosition, SpecialSoldierType::ResTowerTradeSoldier);
    Trans()["bg/timeSpr/remainTimeLabel"].SetText(DataUtil::SecondsFormat(seconds, true));
  }
  void OnTradeClick() {
    HOTFIX(this);
    // The trips left are read from the proxy, not from the reply that this window was shown.
    if (!Tower() || ResTowerProxy::Instance()->TodayRemainTimes < 1) return;
    ResTowerProxy::Instance()->SendResTowerTradeReq(Tower()->ServerID());
    // Closes without waiting for an answer to the request.
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }

  std::optional<PB::Proto::LineProgress> _progress;  // of the caravan that is under way
  int progressEntTime = 0;
};
KORV_COMPONENT(ResTowerTradeWnd)

class ResTowerTradeMediator : public WindowMediator<ResTowerTradeMediator, ResTowerTradeWnd> {
 public:
  ResTowerTradeMediator() { On(MapNotifyPublic::MsgResTowerTrade, &ResTowerTradeMediator::OpenWindow); }

 private:
  void OpenWindow() {
    HOTFIX(this);
    ResTowerEntity* tower = TappedResTower();
    if (!tower) return;
    // Watches only when OpenOnce has opened the window. If it returns false but a view exists,
    // that view gets the tapped tower and fresh trade info without a second subscription.
    if (OpenOnce(GameDefine::UIPathDefine::ResTowerTradeWnd, UIMgr::Layer::UI))
      Watch(ResTowerNotifyPublic::ResTower_TradeInfoResp, &ResTowerTradeMediator::OnTradeInfoResp);
    if (!View()) return;
    View()->InitView(tower);
    ResTowerProxy::Instance()->SendResTowerTradeInfoReq(tower->EntityVO()->ServerID());
  }
  void OnTradeInfoResp(const PB::Proto::ResTowerTradeInfoResp& resp) {
    HOTFIX(this, resp);
    if (View()) View()->UpdateTradeInfo(resp);
  }
};
KORV_MEDIATOR(ResTowerTradeMediator)

}  // namespace KorvGame
