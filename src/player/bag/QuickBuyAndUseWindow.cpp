// Something is short: what the player can use for it, buy, or ask his alliance for. It sends no request itself.

#include <algorithm>
#include <climits>
#include <map>

#include "config/AttrID.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/alliance/MarketProxy.h"
#include "model/city/ResSupplyDataMgr.h"
#include "model/military/TroopsInfo.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "player/PlayerWindow.h"
#include "state/LevelUpVO.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One item.
class QuickBuyUseItem : public LoopItem {
 public:
  // The values 1 and 2 must stay equal to those of PurchaseType, which UpdateInfo casts to this
  // enum. USE is chosen by the number held instead.
  enum class QuickBuyUseType { USE = 0, BUY = 1, BUY_USE = 2 };

  void OnInit() override {
    HOTFIX(this);
    Trans()["ItemUpper/BtnUse/Label"].SetText(UIUtil::XLAT("Use", true, true));
    Trans()["ItemUpper/BtnBuy/TIP"].SetText(UIUtil::XLAT("Buy", true, true));
    Trans()["ItemUpper/BtnBuyUse/TIP"].SetText(UIUtil::XLAT("BuyUse", true, true));
    Trans()["ItemUpper/BtnUse"].SetOnClick({this, &QuickBuyUseItem::OnUseClick});
    Trans()["ItemUpper/BtnBuy"].SetOnClick({this, &QuickBuyUseItem::OnBuyClick});
    Trans()["ItemUpper/BtnBuyUse"].SetOnClick({this, &QuickBuyUseItem::OnBuyUseClick});
  }
  void UpdateInfo(const QuickBuyUseVO& vo);

 private:
  void EnableBtn(std::optional<QuickBuyUseType> type);
  void OnUseClick();
  void OnBuyClick();
  void OnBuyUseClick();
  void Buy(bool isQuickBuy);

  // A copy, so the click handlers don't depend on the list that was passed in, which the callers
  // hold only as a local.
  QuickBuyUseVO quickVO;
};
KORV_COMPONENT(QuickBuyUseItem)

void QuickBuyUseItem::UpdateInfo(const QuickBuyUseVO& vo) {
  HOTFIX(this, vo);
  // Stored first because EnableBtn takes the price from this field and not from the parameter.
  quickVO = vo;
  Trans()["ItemUpper/ItemName"].SetText(UIUtil::XLAT(vo.ItemInfo->name(), true));
  Trans()["ItemUpper/Desc"].SetText(vo.Desc);
  Trans()["ItemUpper/ItemIcon/QualityBg"].SetSpriteName(DataUtil::GetPropQualityName(vo.ItemInfo->quality()));
  Trans()["ItemUpper/ItemIcon"].SetSpriteName(vo.ItemInfo->icon());
  Trans()["ItemUpper/ItemIcon/Num"].SetActiveSelf(vo.ItemNum != 0);
  Trans()["ItemUpper/ItemIcon/Num"].SetText(ToBold(vo.ItemNum));
  // Holding the item outranks the way of buying it: with 3 held and a PurchaseType of 1, the row
  // shows Use and not Buy.
  if (vo.ItemNum) return EnableBtn(QuickBuyUseType::USE);
  // The value is checked before the cast. Any other, such as 0 or 3, is logged and leaves the row
  // without a button.
  if (vo.PurchaseType == 1 || vo.PurchaseType == 2) return EnableBtn(QuickBuyUseType(vo.PurchaseType));
  Debuger::LogError("QuickBuyUseItem UpdateInfo unexpected QuickBuyUseType:{0}", vo.PurchaseType);
  EnableBtn(std::nullopt);
}

void QuickBuyUseItem::EnableBtn(std::optional<QuickBuyUseType> type) {
  HOTFIX(this, type);
  // An empty type equals none of the three values, so all the buttons go off. Otherwise exactly
  // one is on.
  Trans()["ItemUpper/BtnUse"].SetActiveSelf(type == QuickBuyUseType::USE);
  Trans()["ItemUpper/BtnBuy"].SetActiveSelf(type == QuickBuyUseType::BUY);
  Trans()["ItemUpper/BtnBuyUse"].SetActiveSelf(type == QuickBuyUseType::BUY_USE);
  // Both price labels are written whichever button shows, so neither keeps the price of an earlier
  // fill.
  for (const char* price : {"ItemUpper/BtnBuy/Num", "ItemUpper/BtnBuyUse/Num"})
    Trans()[price].SetText(DataUtil::NumberFormat(quickVO.Gold));
}

void QuickBuyUseItem::OnUseClick() {
  HOTFIX(this);
  const auto item = quickVO.ItemInfo;
  // The first parameter has to exist, because its count is handed to the use window below.
  if (!item || item->params().items().empty())
    return Debuger::LogError("QuickBuyUseItem OnUseClick quickVO.ItemInfo.Params.Items[0] is null!");
  AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagUseItemWindow, item->id(),
                                          item->params().items(0).count());
}

void QuickBuyUseItem::OnBuyClick() {
  HOTFIX(this);
  // The two buy buttons share one path and differ only in the flag that goes out with the
  // notification: true here, false for buying and using at once.
  quickVO.ItemInfo ? Buy(true)
                   : Debuger::LogError("QuickBuyUseItem OnBuyClick quickVO is null or quickVO.ItemInfo is null!");
}

void QuickBuyUseItem::OnBuyUseClick() {
  HOTFIX(this);
  quickVO.ItemInfo
      ? Buy(false)
      : Debuger::LogError("QuickBuyUseItem OnBuyUseClick quickVO is null or quickVO.resSupplyItemVO is null!");
}

void QuickBuyUseItem::Buy(bool isQuickBuy) {
  HOTFIX(this, isQuickBuy);
  // A price equal to the gold held passes: 50 against 50 goes on, 51 against 50 stops here.
  if (!quickVO.IsNeedBuy || quickVO.Gold > GoldHeld()) return Helper::GoldUnEnough();
  // Only opens the purchase for the item's shop row; no gold is spent at this point.
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SHOP_BUY_ITEM, quickVO.ItemInfo->shopid(), isQuickBuy);
}

// The list; its first row asks the alliance when the player holds nothing.
class QuickBuyUseScrollWnd : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    // This row is part of the layout and not a copy of the pattern, so its texts and its click are
    // set once here.
    const UITransform aid = Trans()["scrollView/table/MarketItem/ItemUpper"];
    aid["MainText"].SetText(UIUtil::XLAT("market_resource_title"));
    aid["SubText"].SetText(UIUtil::XLAT("market_resource_desc"));
    aid["BtnUse"].SetText(UIUtil::XLAT("market_postrequest_btn"));
    aid["BtnUse"].SetOnClick({this, &QuickBuyUseScrollWnd::OnAskAlliance});
  }
  void InitData(const std::vector<QuickBuyUseVO>& resources);

 private:
  QuickBuyUseItem* GetItem(const ItemPB& item);
  void OnAskAlliance();

  std::map<int, Ref<QuickBuyUseItem>> rows_;  // by item; they stay, switched off, when it is no longer listed
};
KORV_COMPONENT(QuickBuyUseScrollWnd)

void QuickBuyUseScrollWnd::InitData(const std::vector<QuickBuyUseVO>& resources) {
  HOTFIX(this, resources);
  const auto msg = QuickBuyUseDataMgr::Instance()->msg;
  // Looks at the listed items only. A single one in hand is enough to switch the alliance row off.
  const bool holdsAny = std::ranges::any_of(resources, [](const QuickBuyUseVO& vo) { return vo.ItemNum > 0; });
  // Four conditions must hold: nothing usable in hand, a message, market data in it, and a real
  // shortage. Owning 300 of 500 shows the row; 500 of 500 doesn't.
  Trans()["scrollView/table/MarketItem"].SetActiveSelf(!holdsAny && msg && msg->MarketInfo &&
                                                       msg->ownNum < msg->needNum);
  // Rows that are no longer listed are switched off but kept in the map, so GetItem can bring them
  // back without a new copy.
  for (const auto& [id, row] : rows_)
    if (std::ranges::none_of(resources, [&](const QuickBuyUseVO& vo) { return vo.ItemInfo->id() == id; }))
      row->Object()->SetActive(false);
  // Starts at 1 because the alliance row lies in the same table and keeps place 0. Two items get
  // places 1 and 2, and rows that are switched off end up behind them.
  int place = 1;
  for (const QuickBuyUseVO& vo : resources) {
    QuickBuyUseItem* row = GetItem(*vo.ItemInfo);
    // The pattern is the same for every item, so going on would only log the same error again for
    // each.
    if (!row) return;
    row->Object()->SetSiblingIndex(place++);
    row->UpdateInfo(vo);
  }
  // Comes last, once the rows are switched, ordered and filled.
  Nodes::LayOut(Trans()["scrollView/table"]);
}

QuickBuyUseItem* QuickBuyUseScrollWnd::GetItem(const ItemPB& item) {
  HOTFIX(this, item);
  // The pattern lies beside the table and not in it, so it is never counted among the rows.
  const auto* pattern = Trans()["scrollView/QuickBuyUseItem"].GetComponent<QuickBuyUseItem>();
  if (!pattern) {
    Debuger::LogError("QuickBuyUseScrollWnd OnInit failed to find QuickBuyUseItem component!");
    return nullptr;
  }
  // Adds an empty entry for an item seen for the first time, which the next line fills. The
  // pattern is checked before this, so a missing one leaves no empty entry behind.
  auto& row = rows_[item.id()];
  if (!row) row = pattern->Object()->Copy(Trans()["scrollView/table"].gameObject())->Get<QuickBuyUseItem>();
  row->Object()->SetName(item.name());
  // Needed on each call, since a reused row may have been switched off by an earlier InitData.
  row->Object()->SetActive(true);
  return row.Get();
}

// For as much as a caravan carries, not for what is missing.
void QuickBuyUseScrollWnd::OnAskAlliance() {
  HOTFIX(this);
  const auto msg = QuickBuyUseDataMgr::Instance()->msg;
  if (!msg || !msg->MarketInfo) return;
  // Shares ownership of the message, so the request uses the one that was clicked even if another
  // replaces it before the player confirms.
  const auto ask = [msg] {
    MarketProxy::Instance()->Send_PublishAidResourceReq(
        msg->ItemDataID, UserDataMgr::Instance()->GetHeroAttr(AttrID::TransportVol),
        {msg->MarketInfo->reason, msg->MarketInfo->level, msg->MarketInfo->productId});
  };
  // With a request of his own already published, the player is asked first; otherwise it goes out
  // at once.
  if (MarketProxy::Instance()->SelfPublishing())
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("market_republish_desc")).OnConfirm(ask);
  else
    ask();
}

class QuickBuyAndUseWindow : public Mediated<UIPopup> {
 public:
  void InitData(const std::vector<QuickBuyUseVO>& lst) {
    HOTFIX(this, lst);
    const auto msg = QuickBuyUseDataMgr::Instance()->msg;
    // The list alone isn't enough: title, numbers and level come from the shared message, which
    // the mediator must set before this call.
    if (!msg) return Debuger::LogError("QuickBuyAndUseWindow InitData msg is null!");
    Trans()["Title/Label"].SetText(ToBold(msg->title));
    // An empty list is a valid case here: the tip appears and the list below switches its rows
    // off.
    Trans()["subBg/EmptyTip"].SetActiveSelf(lst.empty());
    Trans()["subBg/EmptyTip"].SetText(UIUtil::XLAT("ZeroItems"));
    if (auto* qbusw = Trans()["ScrollWindow"].GetComponent<QuickBuyUseScrollWnd>())
      qbusw->InitData(lst);
    else
      Debuger::LogError("QuickBuyAndUseWindow OnInit GetComponent<QuickBuyUseScrollWnd> failure!");
    // Without level data the subtitle is just the amount owned. With it, the subtitle tells the
    // level and the progress instead.
    if (!msg->lvlUpVO) return UpdateOwnNum(msg->ownNum);
    const LevelUpVO& level = *msg->lvlUpVO;
    const std::string reached =
        LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::BeforeColon("Lv"), std::to_string(level.curLevel));
    if (level.curMaxExp == INT_MAX) return Trans()["subBg/SubTitle"].SetText(reached);  // nothing is left to learn
    const std::string progress = LocalizationMgr::ConcatLanguageText(
        "{0}/{1}", DataUtil::NumberFormatShort(level.curExpNum), DataUtil::NumberFormatShort(level.curMaxExp));
    // At level 5 with 120 of 300 points, this joins the level, the title and the progress roughly
    // as "Lv:5 Title:120/300".
    Trans()["subBg/SubTitle"].SetText(LocalizationMgr::ConcatLanguageText(
        "{0} {1}", reached, LocalizationMgr::ConcatLanguageText("{0}:{1}", msg->title, progress)));
  }
  void UpdateOwnNum(int num) {
    HOTFIX(this, num);
    const auto msg = QuickBuyUseDataMgr::Instance()->msg;
    if (!msg) return Debuger::LogError("UpdateOwnNum msg is null!");
    Trans()["subBg/SubTitle"].SetText(LocalizationMgr::ConcatLanguageText(
        "{0}: {1}", LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT("Current"), msg->title),
        DataUtil::NumberFormatShort(num)));
  }
};
KORV_COMPONENT(QuickBuyAndUseWindow)

class QuickBuyUseMediator : public WindowMediator<QuickBuyUseMediator, QuickBuyAndUseWindow> {
 public:
  QuickBuyUseMediator() {
    On(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, &QuickBuyUseMediator::HandleOpenQuickBuyUseWindow);
    On(QuickBuyUseNotifyPub::UPDATE_QUICKBUYUSE_WINDOW, &QuickBuyUseMediator::HandleUpdateQuickBuyUseWindow);
  }

 private:
  void HandleOpenQuickBuyUseWindow(const std::shared_ptr<QuickBuyMsgBody>& msg) {
    HOTFIX(this, msg);
    // Stored before anything else because the window, its list and the later handlers all read the
    // message from there. A null replaces the old one too, and then they stop at their own checks.
    QuickBuyUseDataMgr::Instance()->msg = msg;
    if (!msg) return Debuger::LogError("HandleOpenQuickBuyUseWindow msg is null.");
    const auto list = QuickBuyUseDataMgr::Instance()->GetShoppingItems(msg->subType);
    // With nothing to offer, a short message takes the place of the window.
    if (list.empty()) return ToastOfKey("ZeroItems");
    // Changes are watched only if OpenOnce reports true, but the list is filled below in either
    // case as long as there is a view.
    if (OpenOnce(GameDefine::UIPathDefine::QuickBuyUseWindowPanel, UIMgr::Layer::UI))
      Watch(ServerDataMgr::Instance()->OnItemChanged, &QuickBuyUseMediator::OnItemChangedEvent);
    if (!View()) return Debuger::LogError("HandleOpenQuickBuyUseWindow GetView returned null.");
    ResSupplyDataMgr::Instance()->InitData();
    View()->InitData(list);
  }
  void HandleUpdateQuickBuyUseWindow(const std::shared_ptr<QuickBuyMsgBody>& msg) {
    HOTFIX(this, msg);
    if (!msg) return Debuger::LogError("HandleUpdateQuickBuyUseWindow msg is null.");
    // A reference, so the assignment below replaces the shared message itself.
    auto& current = QuickBuyUseDataMgr::Instance()->msg;
    // An update for another subtype is dropped, or the window would change to a resource the
    // player didn't open.
    if (!current || current->subType != msg->subType) return;
    current = msg;
    if (!View()) return;
    const auto list = QuickBuyUseDataMgr::Instance()->GetShoppingItems(msg->subType);
    // Unlike on opening, an empty list still goes on to the window, which then shows its empty tip
    // and switches off the rows that are used up.
    if (list.empty()) ToastOfKey("ZeroItems");
    ResSupplyDataMgr::Instance()->InitData();
    View()->InitData(list);
  }
  void OnItemChangedEvent(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Runs even without a message or a window, and before the list is fetched again below.
    ResSupplyDataMgr::Instance()->UpdateItemListVO(id, count);
    const auto msg = QuickBuyUseDataMgr::Instance()->msg;
    if (!msg || !View()) return;
    // Remembered because the message is shared and is changed in place; it is compared at the end
    // to see whether the amount really moved.
    const int before = msg->ownNum;
    // The campaign's attempts are no item that the bag counts: its service tells them.
    if (msg->ItemDataID != ItemBaseType::PVECount)
      msg->ownNum = ServerDataMgr::Instance()->GetItemInfoBaseNum(msg->ItemDataID);
    // Comes after the new amount is stored, since the window reads it from the same message for
    // the subtitle and the shortage.
    View()->InitData(QuickBuyUseDataMgr::Instance()->GetShoppingItems(msg->subType));
    // The lord's power is announced only when its amount changed: from 40 to 90 sends 90, while a
    // change to some other item sends nothing.
    if (msg->subType == ItemSubType::LordPhyPower && msg->ownNum != before)
      SendNotification(NotifyPublic::UPDATE_LORD_POWER, msg->ownNum);
  }
};
KORV_MEDIATOR(QuickBuyUseMediator)

}  // namespace KorvGame
