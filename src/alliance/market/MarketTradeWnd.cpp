// The market: the resources that allies ask for, and the player's own request.

#include <list>

#include "alliance/UnionWindow.h"
#include "config/AttrID.h"
#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/alliance/MarketProxy.h"
#include "model/alliance/TradeDataMgr.h"
#include "model/city/RingButtons.h"
#include "model/player/ItemBase.h"
#include "model/social/MailMgr.h"
#include "protocol/Market.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/CheckBox.h"
#include "ui/PoolRows.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {

using PB::Proto::AidResourceItem;

// Takes the market's button in the city.
class MarketMediator : public BaseMediator<MarketMediator, UIBase> {
 public:
  MarketMediator() { On(CityNotifyPublic::WB_MARKET_RES_AID, &MarketMediator::OpenMarket); }

 private:
  void OpenMarket() {
    HOTFIX(this);
    // Opens no window itself. It asks for the list, and only if the check on market and alliance
    // passes.
    if (MarketProxy::Instance()->CheckMarketAndUnion()) MarketProxy::Instance()->Send_AidResourceListReq();
  }
};
KORV_MEDIATOR(MarketMediator)

// A published request, the player's own or an ally's.
class MarketRequestItem : public FindNoder {
 public:
  // Server time at which the request runs out, in seconds.
  int endTime = 0;

  void Render(const AidResourceItem& request) {
    HOTFIX(this, request);
    // Copied out of the request because the click handlers below run long after this reference has
    // gone.
    const int playerId = request.pid();
    const bool isOwn = UserDataMgr::Instance()->IsSelf(playerId);
    Object()->SetActive(true);
    // The server tells a duration, which is turned into a moment: 60 seconds left at 1000 gives
    // 1060. The window can then work out the rest from the clock each second without asking again.
    endTime = TimeDataMgr::Instance()->ServerTime() + request.remain_time();
    ShowTimeLeft(request.remain_time());
    Trans()["power/powerLabel"].SetText(DataUtil::NumberFormat(request.power()));
    Trans()["NameLabel"].SetText(EscapeMarkup(request.name()));
    Trans()["Icon"].SetSpriteName(MailMgr::GetHeroIcon(request.icon()));
    Trans()["resIcon"].SetSpriteName(ItemBase(request.item_id(), ItemType::propItem).Icon());
    // What has been delivered out of what was asked for, with thousands separated and no decimals,
    // such as 1,500/20,000.
    Trans()["resIcon"].SetText(Format("{0:N0}/{1:N0}", request.obtained_num(), request.item_num()));
    Caption(Trans()["FuncBtn"], isOwn ? "Cancel" : "market_transport_btn");
    // The player's own request ends here with a button that cancels it and no tap on the portrait.
    // A row is not shared between the two kinds: selfItem is filled only through OnPublished,
    // which refuses other players, and the pooled rows are given allies only.
    if (isOwn) return Trans()["FuncBtn"].SetOnClick([] { MarketProxy::Instance()->Send_CancelPublishReq(); });
    Trans()["FuncBtn"].SetOnClick([playerId] { MarketProxy::Instance()->Send_CastleInfoReq(playerId); });
    Trans()["Icon"].SetOnClick([playerId] { ShowLordDetail(playerId); });
  }
  void ShowTimeLeft(int seconds) {
    HOTFIX(this, seconds);
    Trans()["timeLabel"].SetText(DataUtil::SecondsFormat(seconds, true));
  }
  void OnInit() override { HOTFIX(this); }
};
KORV_COMPONENT(MarketRequestItem)

// MarketProxy opens it. It hears the proxy itself, through a controller that lives only as long as it does.
class MarketTradeWnd : public UnionFullScreen {
 public:
  void OnInit() override;
  void OnPreClose() override;

 private:
  class Listener;
  static constexpr const char *selfItem = "SCBG/ScrollView/table/selfNode/SelfItem",
                              *allyGrid = "SCBG/ScrollView/table/allyNode/grid", *publishBtn = "SelectRes/publishBtn";

  void InitResourceButtons();
  void OnChosen(SceneObject* button, bool isOn);
  void Publish();
  void ShowRequests(const std::vector<AidResourceItem>& requests);
  void OnPublished(const AidResourceItem& request);
  void OnOwnRequestGone();
  void OnSecond(int serverTime);
  void LayOut();

  std::unique_ptr<CheckBox> _resources;
  // _chosen is the picked button's place in the grid, -1 for none. _capacity is the load of a
  // caravan, and also the amount that Publish asks for.
  int _chosen = -1, _capacity = 0;
  PoolRows<MarketRequestItem> _allies;
  OpenRequest _publishing;
  Subscriptions _clock;
};
KORV_COMPONENT(MarketTradeWnd)

class MarketTradeWnd::Listener : public Mediator {
 public:
  // A fixed name, so the controller can be removed without holding a pointer to it.
  static constexpr const char* NAME = "MarketTradeWnd";

  explicit Listener(MarketTradeWnd* window) : Mediator(NAME), _window(window) {
    On(MarketProxy::MarketResAidListResp, &Listener::OnList);
    On(MarketProxy::MarketPublishResp, &Listener::OnPublished);
    On(MarketProxy::CancelSelfPublish, &Listener::OnCancelled);
    HOTFIX_CONSTRUCTED(this, window);
  }

 private:
  void OnList(const std::vector<AidResourceItem>& requests) {
    HOTFIX(this, requests);
    // The window is held by a reference that is tested on each call, because an answer can arrive
    // when it is no longer there.
    if (_window) _window->ShowRequests(requests);
  }
  void OnPublished(const AidResourceItem& request) {
    HOTFIX(this, request);
    if (_window) _window->OnPublished(request);
  }
  void OnCancelled() {
    HOTFIX(this);
    if (_window) _window->OnOwnRequestGone();
  }

  Ref<MarketTradeWnd> _window;
};

void MarketTradeWnd::OnInit() {
  HOTFIX(this);
  InitTitleBar("Top", "Button33");
  Caption(Trans()["NoInfoTips"], "market_norequest_desc");
  Caption(Trans()["SCBG/ScrollView/table/selfNode/sprite/Label"], "market_request_own");
  Caption(Trans()["SCBG/ScrollView/table/allyNode/sprite/Label"], "market_request_ally");
  Caption(Trans()[publishBtn], "market_postrequest_btn");
  // Publishing needs the caravan's load as its amount. If it is not known, the button gets no
  // handler at all, so no request for 0 can go out.
  if (ServerDataMgr::Instance()->GetHeroAttrByID(AttrID::TransportVol, _capacity)) {
    Trans()["IngNode/IngNodeTips"].SetText(Format(UIUtil::XLAT("market_trading_p1_desc"), _capacity));
    Trans()[publishBtn].SetOnClick({this, &MarketTradeWnd::Publish});
  } else {
    Debuger::LogWarning("MarketTradeWnd: the load of a caravan is not known");
  }
  // Grey until OnChosen reports a resource.
  UIUtil::SetBtnGray(Trans()[publishBtn], true);
  InitResourceButtons();
  _clock.Add(TimeDataMgr::Instance()->OnSecondEvent, {this, &MarketTradeWnd::OnSecond});
  // The name is shared by each opening of the window, so a controller left from an earlier one is
  // taken out before the new one is registered. This comes last, when the buttons and the clock
  // are ready.
  AppFacade::Instance()->RemoveMediator(Listener::NAME);
  AppFacade::Instance()->RegisterMediator(std::make_shared<Listener>(this));
}

void MarketTradeWnd::OnPreClose() {
  HOTFIX(this);
  // The clock stops before the rows are released, so no tick can run over rows that have been
  // given back. The controller goes before the base class closes the window.
  _clock.Clear();
  _allies.Release();
  AppFacade::Instance()->RemoveMediator(Listener::NAME);
  UnionFullScreen::OnPreClose();
}

// A resource may be asked for from the castle on that allows its field.
void MarketTradeWnd::InitResourceButtons() {
  HOTFIX(this);
  const SceneObject* grid = Trans()["SelectRes/grid"].gameObject();
  if (!grid) return;
  // A copy of the children: CheckBox and the loop below work from this fixed list and its order.
  const std::vector<SceneObject*> buttons(grid->Children().begin(), grid->Children().end());
  _resources = std::make_unique<CheckBox>(buttons, CheckBox::OnActiveChange{this, &MarketTradeWnd::OnChosen});
  for (int i = 0; i < int(buttons.size()); ++i) {
    // The button's place decides its meaning: place i belongs to building type Farm + i here, and
    // to item Food + i in Publish. The order of the buttons in the layout must therefore match
    // both enums. A place without a table row gets no handler.
    const auto field = TableDataMgr::GetTable<BuildTable>()->GetData(int(BuildType::Farm) + i);
    if (!field) continue;
    const UITransform button(buttons[i]);
    const bool isLocked = UserDataMgr::Instance()->CastleLv() < field->opnlv();
    UIUtil::SetBtnGray(button, isLocked, /*isBoxcollider=*/true);
    // A locked button still answers a tap, with the castle level it needs: a field that opens at
    // 10 is locked at 9 and free at 10. The lock is worked out once, when the window opens.
    button.SetOnClick({this, [this, button, field, isLocked] {
                         if (isLocked)
                           return UIMgr::Instance()->Toast(
                               Format(UIUtil::XLAT("market_res_unlock_tips"), field->opnlv()));
                         _resources->Active(button.gameObject());
                       }});
  }
}

void MarketTradeWnd::OnChosen(SceneObject* button, bool isOn) {
  HOTFIX(this, button, isOn);
  // A change of choice also reports the button that is switched off; only the one switched on
  // counts.
  if (!isOn) return;
  // The highlight becomes a child of the button and not its neighbour, so the places in the grid,
  // on which _chosen rests, do not shift.
  ComUtil::AttachIdentity(button, Trans()["SelectRes/HL"].gameObject());
  Trans()["SelectRes/HL"].SetActiveSelf(true);
  _chosen = button->SiblingIndex();
  UIUtil::SetBtnGray(Trans()[publishBtn], false);
}

void MarketTradeWnd::Publish() {
  HOTFIX(this);
  // The market and the alliance are checked again, as either may have changed since the window was
  // opened.
  if (_chosen == -1 || !MarketProxy::Instance()->CheckMarketAndUnion()) return;
  // Begun before sending, so the way to free the button again is in place when the request leaves.
  _publishing.Begin({this, [this] { UIUtil::SetBtnGray(Trans()[publishBtn], false); }});
  // The place in the grid is added to the first resource, so place 2 asks for the item two after
  // Food. The amount is one full caravan.
  MarketProxy::Instance()->Send_PublishAidResourceReq(ItemBaseType::Food + _chosen, _capacity);
  // Grey while the request is under way, so a second tap does not publish twice.
  UIUtil::SetBtnGray(Trans()[publishBtn], true);
}

void MarketTradeWnd::ShowRequests(const std::vector<AidResourceItem>& requests) {
  HOTFIX(this, requests);
  // The list replaces the former one, so the old rows go back first; otherwise allies would be
  // shown twice.
  _allies.Release();
  for (auto& request : requests)
    if (UserDataMgr::Instance()->IsSelf(request.pid()))
      OnPublished(request);
    else if (auto* row = _allies.Add(Trans()[allyGrid]["allyItem"], Trans()[allyGrid]))
      row->Render(request);
  // OnPublished may have laid out the window halfway through the list, so it is done again once
  // the last row is in.
  LayOut();
}

void MarketTradeWnd::OnPublished(const AidResourceItem& request) {
  HOTFIX(this, request);
  auto* row = Trans()[selfItem].GetComponent<MarketRequestItem>();
  // Requests of other players are ignored, so the own row can hold nothing but the player's
  // request.
  if (!row || !UserDataMgr::Instance()->IsSelf(request.pid())) return;
  row->Render(request);
  LayOut();
  // One request at a time: the panel for a running request takes the place of the choice of
  // resources, until OnOwnRequestGone swaps them back.
  Trans()["IngNode"].SetActiveSelf(true);
  Trans()["SelectRes"].SetActiveSelf(false);
}

// Cancelled, or its time is over.
void MarketTradeWnd::OnOwnRequestGone() {
  HOTFIX(this);
  // Hidden before LayOut, which looks at whether this row is active to decide on the "no requests"
  // text.
  Trans()[selfItem].SetActiveSelf(false);
  LayOut();
  Trans()["IngNode"].SetActiveSelf(false);
  Trans()["SelectRes"].SetActiveSelf(true);
  // The earlier choice is kept, so a player who had picked a resource can publish again at once;
  // otherwise the button stays grey.
  UIUtil::SetBtnGray(Trans()[publishBtn], _chosen == -1);
}

// A request shows its last second as 0, and goes with the next.
void MarketTradeWnd::OnSecond(int serverTime) {
  HOTFIX(this, serverTime);
  auto* own = Trans()[selfItem].GetComponent<MarketRequestItem>();
  auto rows = _allies.Rows();
  // The own row is added to a copy of the list, so it is timed with the others without ever
  // joining the pool. It may be null, which the loop tests.
  rows.push_back(own);
  for (auto& row : rows) {
    // Skipping hidden rows also means that a request runs out only once; the next tick passes it
    // by.
    if (!row || !row->Object()->ActiveSelf()) continue;
    row->ShowTimeLeft(row->endTime - serverTime);
    // With an end at 1060, the tick at 1060 shows 0 and leaves the row in place, and the tick at
    // 1061 hides it.
    if (row->endTime >= serverTime) continue;
    // Only hidden, not given back: an ally's row stays in _allies until the next list or the
    // closing of the window releases it.
    row->Object()->SetActive(false);
    // The player's own request also has to bring back the choice of resources, which hiding the
    // row does not do.
    if (row.Get() == own) OnOwnRequestGone();
    LayOut();
  }
}

void MarketTradeWnd::LayOut() {
  HOTFIX(this);
  // Counts only rows that can be seen, since those that ran out are still in the pool's list. The
  // text for an empty market shows when no ally's row and no own row is visible.
  const bool hasAllies =
      std::ranges::any_of(_allies.Rows(), [](auto& row) { return row && row->Object()->ActiveSelf(); });
  Trans()["NoInfoTips"].SetActiveSelf(!hasAllies && !Trans()[selfItem].activeSelf());
  // The inner grid is laid out before the table that contains it, because the table's arrangement
  // depends on how much room the grid takes.
  Nodes::LayOut(Trans()[allyGrid]);
  Nodes::LayOut(Trans()["SCBG/ScrollView/table"]);
}

}  // namespace KorvGame
