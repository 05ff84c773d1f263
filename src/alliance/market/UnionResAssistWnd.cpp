// Sends resources to an ally: from his castle on the map, or in answer to his request.

#include "alliance/UnionWindow.h"
#include "alliance/market/ResourceLists.h"
#include "config/AttrID.h"
#include "core/NotifyPublic.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/TradeDataMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/shop/ShopProxy.h"
#include "protocol/Market.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/Whole.h"

namespace KorvGame {

// Filled in two stages: InitData brings the terms of the trade, and UpdateResourcesData the stock
// once the server has answered. The chosen amounts live in TradeDataMgr's UserChosenResNumDict,
// not here; the total, the button and the request are all worked out from it.
class UnionResAssistWnd : public UnionFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    _own = Trans()["OwnResources/scrollView"].GetComponent<OwnResourcesScrollWindow>();
    _sliders = Trans()["Scroll View/Sprite/SlidersScrollView"].GetComponent<ResourcesScrollWindow>();
    _arrivals = Trans()["Scroll View/ReceiverGets/scrollView"].GetComponent<ReceiverGetsScrollWindow>();
    InitTitleBar("Top", "Button7");
    UIUtil::SetBtnGray(Trans()["BtnAssist"], true);
    // Without one of the lists the button gets no click handler, and UpdateResourcesData does
    // nothing.
    if (!HasLists())
      return Debuger::LogError("UnionResAssistWnd lacks its {0}", !_own       ? "OwnResourcesScrollWindow"
                                                                  : !_sliders ? "ResourcesScrollWindow"
                                                                              : "ReceiverGetsScrollWindow");
    // Read before UpdateLoad can turn the label red, so that the layout's own colour can be put
    // back later.
    clrCaravan = Trans()[LabelLeft].color();
    // Has to be set before the first filling, when the rows copy it.
    _sliders->cbResValueChanged = {this, &UnionResAssistWnd::OnUserChosenResNumChanged};
    Trans()["BtnAssist"].SetOnClick({this, &UnionResAssistWnd::OnAssist});
    Trans()["BtnAssist"].uiTransEvent()->SetIntervalTime(1);
  }
  void Started() override {
    HOTFIX(this);
    Caption(Trans()["BtnAssist/Label"], "Button7", CaptionStyle::BoldCapitals);
    Caption(Trans()["OwnResources/Title"], "OwnResources");
  }

  void InitData(int capacity, float tax, const AcceptedResources& accepted, const std::string& time) {
    HOTFIX(this, capacity, tax, accepted, time);
    // The list and the tax are kept because UpdateResourcesData needs them when the stock arrives.
    receiverAcceptResTypes = accepted;
    tradeWeight = capacity;
    tradeTax = tax;
    // The ally's name is a player's own text, hence EscapeMarkup before it goes into the label.
    Trans()["Scroll View/ReceiverGets/Title"].SetText(
        Format(UIUtil::XLAT("ReceiverGetRes"), EscapeMarkup(TradeDataMgr::Instance()->AllyPlayerName())));
    Trans()["Scroll View/Rate/LabelRight"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT("TaxRate"), Format("{0:00.00%}", tax)));
    UpdateLoad();
    Trans()["BtnAssist/Timing"].SetText(time);
  }
  // The sliders begin at nothing again, and so does what is chosen.
  void UpdateResourcesData(const std::vector<ResourceAssistVO>& resources) {
    HOTFIX(this, resources);
    if (!HasLists()) return;
    TradeDataMgr::Instance()->ResetData();
    // Each resource gets its key before the sliders are filled, as OnUserChosenResNumChanged takes
    // no key that isn't there.
    for (auto& resource : resources)
      if (!TradeDataMgr::Instance()->UserChosenResNumDict.Add(resource.resType, 0)) {
        Debuger::LogError("Duplicated key:{0} in userChosenResNum !", resource.resType);
        break;
      }
    _own->InitData(resources);
    _sliders->InitData(resources, receiverAcceptResTypes);
    _arrivals->InitData(resources, tradeTax, receiverAcceptResTypes);
    // tradeWeight is 0 as long as InitData hasn't run, for example when the mediator couldn't
    // learn the capacity. There is then no load to compare with, and the button stays gray as
    // OnInit left it.
    if (tradeWeight) UpdateLoad();
  }
  void CloseWnd() {
    HOTFIX(this);
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }

 private:
  static constexpr const char* LabelLeft = "Scroll View/Rate/LabelLeft";

  bool HasLists() const {
    HOTFIX(this);
    return _own && _sliders && _arrivals;
  }
  // Called by a slider row after each choice. The amount is stored first because UpdateLoad adds
  // up the dictionary. It is stored before tax, and only the row of arrivals shows it after tax:
  // 1000 at 0.25 is stored as 1000 and shown as 750.
  void OnUserChosenResNumChanged(const std::string& resType, int quantity) {
    HOTFIX(this, resType, quantity);
    int* chosen = TradeDataMgr::Instance()->UserChosenResNumDict.Find(resType);
    if (!chosen) return Debuger::LogError("Unexpected key:{0} in OnUserChosenResNumChanged !", resType);
    *chosen = quantity;
    _arrivals->SetResNum(resType, ReceiverGetsScrollWindow::AfterTax(quantity, tradeTax));
    UpdateLoad();
  }
  int GetTotalResNum() const {
    HOTFIX(this);
    // Summed in 64 bits, since several int amounts together can exceed an int.
    int64_t total = 0;
    for (auto& [resType, quantity] : TradeDataMgr::Instance()->UserChosenResNumDict) total += quantity;
    return Whole(total);
  }
  // The load is counted before tax. With a tradeWeight of 50000, a total of 0 leaves the button
  // gray, 1 to 50000 frees it, and 50001 makes it gray again and the label red.
  void UpdateLoad() {
    HOTFIX(this);
    const int total = GetTotalResNum();
    Trans()[LabelLeft].SetText(LocalizationMgr::ConcatLanguageText(
        "{0}: {1}", UIUtil::XLAT("CaraVanWeight"), LocalizationMgr::ConcatLanguageText("{0}/{1}", total, tradeWeight)));
    Trans()[LabelLeft].SetColor(total > tradeWeight ? Color{1, 0, 0, 1} : clrCaravan);
    UIUtil::SetBtnGray(Trans()["BtnAssist"], total < 1 || total > tradeWeight);
  }
  // Every row, also those left at 0.
  std::vector<ItemsField> GetAssistData() const {
    HOTFIX(this);
    std::vector<ItemsField> load;
    for (auto& [resType, quantity] : TradeDataMgr::Instance()->UserChosenResNumDict) {
      int item = 0;
      if (!StrUtil::ReadInt(resType, item)) {
        Debuger::LogError("UnionResAssistWnd GetAssistData() {0} is no item", resType);
        // One unreadable key drops the whole load, so that no part of it is sent alone.
        return {};
      }
      load.emplace_back().set_item_id(item);
      load.back().set_count(quantity);
    }
    return load;
  }
  // Sends and leaves the window open; it closes when the mediator hears that the caravan has left.
  void OnAssist() {
    HOTFIX(this);
    const auto load = GetAssistData();
    if (load.empty()) return Debuger::LogError("UnionResAssistWnd has nothing to send");
    MapUnionProxy::Instance()->SendResAssistReq(TradeDataMgr::Instance()->AllyCastleID(), load);
  }

  Ref<OwnResourcesScrollWindow> _own;
  Ref<ResourcesScrollWindow> _sliders;
  Ref<ReceiverGetsScrollWindow> _arrivals;
  int tradeWeight = 0;
  float tradeTax = 0;
  AcceptedResources receiverAcceptResTypes;
  // Colour of the load label while the total fits.
  Color clrCaravan;
};
KORV_COMPONENT(UnionResAssistWnd)

class UnionResAssistMediator : public WindowMediator<UnionResAssistMediator, UnionResAssistWnd> {
 public:
  UnionResAssistMediator() {
    On(MapNotifyPublic::AllianceResourcesAssist, &UnionResAssistMediator::OpenForTappedCastle);
    On(MapNotifyPublic::MarketResAid, &UnionResAssistMediator::OpenForCastle);
    // This answers the request that OpenWindow sends, and fills the lists.
    On(NotifyPublic::UNPROTECTED_RES_RESP, &UnionResAssistMediator::OnUnprotectedResources);
    On(UnionNotifyPublic::UNION_RES_ASSIST_RESP, &UnionResAssistMediator::OnSent);
  }

 private:
  void OpenForTappedCastle() {
    HOTFIX(this);
    if (OpenWindow()) InitWindow(TradeDataMgr::Instance()->GetCurrentClickedPlayerTradeList());
  }
  void OpenForCastle(const PB::Proto::CastleInfoResp& castle) {
    HOTFIX(this, castle);
    // The castle must belong to the player's own alliance at the moment of opening; otherwise
    // there is a toast and no window.
    if (castle.union_id() != UserDataMgr::Instance()->UnionID()) return ToastOfKey("market_exitalliance_tips");
    if (OpenWindow()) InitWindow(TradeDataMgr::Instance()->GetPlayerTradeListByCastle(castle));
  }
  // True when there is a window to fill. The market is tested first, so without one neither the
  // request nor the window is started.
  bool OpenWindow() {
    HOTFIX(this);
    if (!TradeDataMgr::Instance()->IsOpenMarket()) {
      ToastOfKey("YouHaveNotBuildUpMarket");
      return false;
    }
    ShopProxy::Instance()->SendGetUnProtectedResReq();
    OpenOnce(GameDefine::UIPathDefine::UnionResAssistPanel, UIMgr::Layer::UI);
    TradeDataMgr::Instance()->ResetData();
    return View();
  }
  // InitData needs the capacity, the tax and the duration together. If one can't be had, the
  // window stays open without its terms.
  void InitWindow(const AcceptedResources& accepted) {
    HOTFIX(this, accepted);
    int capacity = 0;
    float tax = 0;
    if (!ServerDataMgr::Instance()->GetHeroAttrByID(AttrID::TransportVol, capacity))
      return Debuger::LogError("UnionResAssistMediator: the load of a caravan is not known");
    if (!TradeDataMgr::Instance()->GetMyTradeTax(tax)) return;
    const int seconds = TradeDataMgr::Instance()->GetResAssistTime();
    if (!seconds) return Debuger::LogError("UnionResAssistMediator: the way takes no time");
    // Kept in the mediator because OnSent still needs it once the window is closed.
    time = DataUtil::SecondsFormat(seconds, true);
    View()->InitData(capacity, tax, accepted, time);
  }
  void OnUnprotectedResources() {
    HOTFIX(this);
    // The answer may come when the window is already gone, and is then dropped.
    if (View()) View()->UpdateResourcesData(TradeDataMgr::Instance()->GetUnProtectedResources());
  }
  void OnSent() {
    HOTFIX(this);
    if (!View()) return Debuger::Log("UnionResAssistMediator: the caravan left after its window had closed");
    View()->CloseWnd();
    UIMgr::Instance()->Toast(Format(UIUtil::XLAT("ResAssistSuccess"), time));
  }

  std::string time = "n/a";  // of the way, for the toast
};
KORV_MEDIATOR(UnionResAssistMediator)

}  // namespace KorvGame
