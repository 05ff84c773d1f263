// In Thailand, Vietnam and Indonesia the carrier's build asks how the player wants to pay.

#include "config/PurchaseTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/shop/Purchaser.h"
#include "state/UserDataMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// One way to pay.
class SelectChannelItem : public UIBase {
 public:
  // Sent by a clicked item and heard by SelectChannelMediator, which closes the popup on it.
  static constexpr Notice<> ChangePayChannel{"ChangePayChannel"};

  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &SelectChannelItem::OnClickButton});
  }
  // The name is the key for everything shown: "SMS" gives the sprite "SMS_Icon" and the text
  // "PayBy_SMS". A new channel needs both under that pattern.
  void Init(const std::string& name, int type) {
    HOTFIX(this, name, type);
    _channelName = name;
    _payType = type;
    Trans()["Icon"].SetSpriteName(name + "_Icon");
    Trans()["Label"].SetText(UIUtil::XLAT("PayBy_" + name));
  }

 private:
  void OnClickButton() {
    HOTFIX(this);
    // The choice is stored before CreateOrder runs. The notice also goes out ahead of the order,
    // so that the mediator can mark the purchase as decided and close the popup without reporting
    // a failure.
    UserDataMgr::Instance()->SetSelectPayChannel(_payType);
    GlobalEventMgr::Instance()->Broadcast(ChangePayChannel);
    Purchaser::Instance()->CreateOrder();
  }

  std::string _channelName;
  int _payType = 0;
};
KORV_COMPONENT(SelectChannelItem)

class SelectChannelWindow : public UIPopup {
 public:
  void InitItem(const std::vector<std::string>& names) {
    HOTFIX(this, names);
    SetPopUpTitleText(LabelPopUpTitle, Format("[b]{0}[-]", UIUtil::XLAT("Payment_method")));
    int i = 0;
    _buttons.Fill(Trans()["Area/List/Item"], Trans()["Area/List"], names,
                  [&](SelectChannelItem& button, const std::string& name) {
                    // Three columns centred on x = 0, with rows 100 apart. The fifth button has i
                    // = 4, so x = 1 * 220 - 220 = 0 and y = -100 - 80 = -180.
                    button.Object()->SetLocalPosition({i % 3 * 220.f - 220, -(i / 3) * 100.f - 80, 0});
                    button.Init(name, GetPayType(name));
                    ++i;
                  });
  }
  // A name that is not in the map gives 0. Google_Pay takes that path, so a misspelt channel name
  // would be paid as if it were Google_Pay.
  static int GetPayType(const std::string& channelName) {
    HOTFIX(channelName);
    static const std::map<std::string, int> kTypes{{"SMS", 2},       {"Mandiri_Online", 13}, {"Vietnam_Bank", 14},
                                                   {"Line_Pay", 15}, {"Permata_Bank", 17},   {"Mandiri", 18},
                                                   {"OTC", 19}};
    const auto found = kTypes.find(channelName);
    return found == kTypes.end() ? 0 : found->second;
  }
  void OnPreClose() override {
    HOTFIX(this);
    _buttons.Release();
    Broadcast(PreClose);
  }

 private:
  PoolRows<SelectChannelItem> _buttons;
};
KORV_COMPONENT(SelectChannelWindow)

class SelectChannelMediator : public WindowMediator<SelectChannelMediator, SelectChannelWindow> {
 public:
  SelectChannelMediator() {
    On(NotifyPublic::OPEN_SELECT_CHANNEL, &SelectChannelMediator::HandleShowSelectChannelWindow);
  }

  // Whatever closes the popup without a choice ends the purchase.
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    // Pairs with the AddListener made on opening; both must name the same notice and method.
    GlobalEventMgr::Instance()->RemoveListener(SelectChannelItem::ChangePayChannel,
                                               {this, &SelectChannelMediator::CloseWindow});
    // The exchange resets the flag, so one opening reports at most one failure. After a choice
    // CloseWindow has already cleared it and nothing is reported.
    if (std::exchange(_isUndecided, false)) Purchaser::Instance()->NotifyFailure();
  }

 private:
  void HandleShowSelectChannelWindow() {
    HOTFIX(this);
    // The listener is added only when OpenOnce returns true, so asking again for an open popup
    // does not add it twice.
    if (OpenOnce(GameDefine::UIPathDefine::SelectChannelWindowPanel, UIMgr::Layer::UI))
      GlobalEventMgr::Instance()->AddListener(SelectChannelItem::ChangePayChannel,
                                              {this, &SelectChannelMediator::CloseWindow});
    // Without a view the player can't choose, so the purchase is ended here.
    if (!View()) return Purchaser::Instance()->NotifyFailure();
    _isUndecided = true;
    InitView();
  }
  // The order of the names is the order of the buttons. In Indonesia, with SMS on offer, six names
  // fill two rows of three.
  void InitView() {
    HOTFIX(this);
    const std::string country = UserDataMgr::Instance()->PhoneCountryId();
    const auto product = TableDataMgr::GetTable<PaymentTable>()->GetData(Purchaser::Instance()->GetProductIndex());
    std::vector<std::string> names{"Google_Pay"};
    if (product && IsShowSMSType(country, *product)) names.push_back("SMS");
    if (country == "TH") names.push_back("Line_Pay");
    if (country == "VN") names.push_back("Vietnam_Bank");
    if (country == "ID") names.insert(names.end(), {"Mandiri", "Permata_Bank", "Mandiri_Online", "OTC"});
    View()->InitItem(names);
  }
  // The first currency row with the product's price decides, and rows after it are not looked at.
  // Countries other than TH, VN and ID get false, as does a price without a row.
  static bool IsShowSMSType(const std::string& countryId, const PaymentPB& ppb) {
    HOTFIX(countryId, ppb);
    for (auto& row : TableDataMgr::GetTable<CurrencyBaseTable>()->GetAllData())
      if (row->standardprice() == ppb.price())
        return (countryId == "TH" && !row->thsmsprice().empty()) || (countryId == "VN" && !row->vnsmsprice().empty()) ||
               (countryId == "ID" && !row->idsmsprice().empty());
    return false;
  }
  void CloseWindow() {
    HOTFIX(this);
    // Must come before CloseView, because OnPreClose would take a flag still set for a cancelled
    // purchase.
    _isUndecided = false;
    CloseView();
  }

  // True from the showing of the popup until a choice or a close.
  bool _isUndecided = false;
};
KORV_MEDIATOR(SelectChannelMediator)

}  // namespace KorvGame
