// Subscriptions: bonuses for as long as the store keeps charging.

#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/ResFieldProxy.h"
#include "model/city/RingButtons.h"
#include "model/shop/ActivityChargeProxy.h"
#include "model/shop/SubscribeProxy.h"
#include "shop/vip/VipLooks.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Settings.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One bonus. Mode 1 shows its name and value apart, any other in one label.
class AttrDisplayItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void SetAttr(const PB::Table::AddAttributeField& field, int mode) {
    HOTFIX(this, field, mode);
    // The field's name is used as an index into the table; the row's own name is the text key. If
    // there is no such row, the whole item is hidden.
    const auto row = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(field.name());
    Object()->SetActive(bool(row));
    if (!row) return;
    // The icon is looked up separately, by the attribute's name. A bonus without one still shows
    // its texts, with an empty sprite name.
    const auto icon = TableDataMgr::GetTable<VipResTable>()->GetDataByAttrName(row->name());
    SetAttr(icon ? icon->icon() : "", UIUtil::XLAT(row->name()), VipLooks::BonusText(*row, field.value()), mode);
  }
  // Fills the two separate labels and the merged one alike and lets SwitchMode choose which are
  // seen, so the mode can change later without setting the texts again.
  void SetAttr(const std::string& iconName, const std::string& attrName, const std::string& attrValue, int mode) {
    HOTFIX(this, iconName, attrName, attrValue, mode);
    Trans()["Icon"].SetSpriteName(iconName);
    Trans()["AttrNameLabel"].SetText(attrName);
    Trans()["AttrValueLabel"].SetText(attrValue);
    Trans()["MergeInfoLabel"].SetText(attrName + attrValue);
    SwitchMode(mode);
  }
  void SwitchMode(int mode) {
    HOTFIX(this, mode);
    for (auto node : {"AttrNameLabel", "AttrValueLabel"}) Trans()[node].SetActiveSelf(mode == 1);
    Trans()["MergeInfoLabel"].SetActiveSelf(mode != 1);
  }
};
KORV_COMPONENT(AttrDisplayItem)

// One subscription.
class SubscribeItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["okBtn"].SetOnClick({this, &SubscribeItem::OnEnsure});
  }
  void InitView(const SubscribeTypeTable::Row& cfg) {
    HOTFIX(this, cfg);
    // Kept for OnEnsure and RefreshView. RefreshView passes _cfg itself, so this can be an
    // assignment to itself, and cfg must not be cleared before it.
    _cfg = cfg;
    UpdateBuyedState(*cfg);
    Trans()["bar"].SetText(UIUtil::XLAT(cfg->name()));
    Trans()["price"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT("SubscribePrice_P1"), OfferLooks::PriceText(cfg->id(), cfg->price())));
    const auto& bonuses = cfg->increaseattributes().attributes();
    const auto cells = Trans()["grid"].gameObject()->GetAllBelow<AttrDisplayItem>(true);
    // The cells are already there and are paired with the bonuses until the shorter side runs out:
    // with 4 cells and 6 bonuses, the first four are shown.
    for (size_t k = 0; k < cells.size() && k < size_t(bonuses.size()); ++k) cells[k]->SetAttr(bonuses[k], 1);
    // Laid out after the cells are filled, because SetAttr hides a cell whose attribute is
    // unknown.
    Nodes::LayOut(Trans()["grid"]);
  }
  void RefreshView() {
    HOTFIX(this);
    if (_cfg) InitView(_cfg);
  }
  void UpdateBuyedState(const SubscribeTypePB& cfg) {
    HOTFIX(this, cfg);
    // AliveIds lists the subscriptions that run; a count above 0 becomes true. A running one gets
    // a grey button and the text that says so.
    const bool isAlive = std::ranges::count(SubscribeProxy::Instance()->AliveIds, cfg.id());
    UIUtil::SetBtnGray(Trans()["okBtn"], isAlive);
    Trans()["okBtn"].SetText(UIUtil::XLAT(isAlive ? "Subscriptions_Complete" : "Subscriptions_Instant"));
  }

 private:
  void OnEnsure() {
    HOTFIX(this);
    // _cfg is empty until InitView has run.
    if (!_cfg) return;
    UIUtil::SetBtnGray(Trans()["okBtn"], true);
    ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::Subscribe, _cfg->id(),
                                                     OfferLooks::PriceOf(_cfg->id(), _cfg->price()),
                                                     {this, [this](bool paid) {
                                                        // Asks AliveIds again instead of just taking the
                                                        // grey off, so a subscription that has come alive in
                                                        // the meantime keeps its grey button. After a
                                                        // payment nothing is done here: SUBSCRIBE_LIST_PUSH
                                                        // draws the open window anew.
                                                        if (!paid) UpdateBuyedState(*_cfg);
                                                      }});
  }

  SubscribeTypeTable::Row _cfg;
};
KORV_COMPONENT(SubscribeItem)

class SubscribePopup : public Mediated<UIFullScreen> {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    SetTitleName("Top/NameLabel", "SubscribeTitle");
  }

  // Runs on opening and again at each push while the window is open, so every step sets its state
  // afresh and adds nothing to what is there.
  void InitView() {
    HOTFIX(this);
    const auto offered = TableDataMgr::GetTable<SubscribeTypeTable>()->GetAllDataLocal();
    const auto items = Object()->GetAllBelow<SubscribeItem>(true);
    // The window has a fixed number of items, and the offers are dealt out to them in table order.
    // With 3 items and 2 offers the third is hidden; offers beyond the last item are not shown.
    for (size_t i = 0; i < items.size(); ++i) {
      items[i]->Object()->SetActive(i < offered.size());
      if (i < offered.size()) items[i]->InitView(offered[i]);
    }
    // {1} is used twice, so the address is both the target of the link and its visible text. A key
    // that reads "Terms" and a page X give "Terms: [url=X][u]X[/u][/url]".
    auto link = [](const char* key, const char* page) {
      return Format("{0}: [url={1}][u]{1}[/u][/url]", UIUtil::XLAT(key), Settings::Text(page));
    };
    Trans()["scrollViewBg/scrollView/Table/DescLabel"].SetText(Format(
        "{0}\n{1}\n{2}\n{3}", UIUtil::XLAT("Subscriptions_txt"), link("Subscriptions_txt_tips1", "Legal.Subscriptions"),
        link("Subscriptions_txt_tips2", "Legal.Terms"), link("Subscriptions_txt_tips3", "Legal.Privacy")));
    // Comes last, when the items that are shown and the long text have their final content.
    Nodes::ShowFromStart(Trans()["scrollViewBg/scrollView/Table"], Trans()["scrollViewBg/scrollView"]);
  }
};
KORV_COMPONENT(SubscribePopup)

// Opens the window once the server has said which subscriptions run.
class SubscribeMediator : public WindowMediator<SubscribeMediator, SubscribePopup> {
 public:
  // Three steps: the wish to subscribe only asks the server for the list, the answer opens the
  // window, and later pushes redraw it. The items read AliveIds while they are drawn, so opening
  // before the answer could show old states.
  SubscribeMediator() {
    On(CityNotifyPublic::WB_DING_YUE, &SubscribeMediator::AskForList);
    On(NotifyPublic::SUBSCRIBE_LIST_RESP, &SubscribeMediator::OpenWnd);
    On(NotifyPublic::SUBSCRIBE_LIST_PUSH, &SubscribeMediator::RefreshView);
  }
  // The notice goes out on every close, also after a purchase, and after the base class has done
  // its own part.
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::SUBSCRIBE_CANCEL_NOTICE);
  }

 private:
  void AskForList() {
    HOTFIX(this);
    SubscribeProxy::Instance()->SendSubscribeListReq();
  }
  void OpenWnd() {
    HOTFIX(this);
    // View() is used without a check, as it is reached only when OpenOnce has returned true.
    if (OpenOnce(GameDefine::UIPathDefine::SubscribePopup, UIMgr::Layer::UI)) View()->InitView();
  }
  void RefreshView() {
    HOTFIX(this);
    // A push can come while no window is open. It is then passed over, since the next opening asks
    // for the list again.
    if (View()) View()->InitView();
  }
};
KORV_MEDIATOR(SubscribeMediator)

}  // namespace KorvGame
