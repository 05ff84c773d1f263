// Calls back the march that the camera follows, for an item or its price.

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MarchProxy.h"
#include "model/military/MarchRootVO.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"

namespace KorvGame::Map::UI {

// What recalling the followed march takes, as of now.
struct MarchRecallBuyData {
  // The caller has to test the result: RecallMarch and the show handler both stop on an empty one.
  static std::optional<MarchRecallBuyData> GeneData();  // none when the tables don't say

  int ItemId = 0;
  // GeneData leaves before it builds the struct when the row is null, and UpdateRecallItemInfo
  // relies on that: it reads the row without a check.
  std::shared_ptr<const ItemPB> ItemRow;
  int ItemCount = 0;
  // Records the moment GeneData ran. RecallMarch goes by this flag, not by which of the two
  // buttons was clicked.
  bool IsNeedBuy = false;
  int ItemBuyGold = 0;
};

// Follows a chain from the march to a config argument, to an item row, to its shop offer, and a
// break anywhere gives an empty result. The offer is needed even when the item is held. With none
// held and a price of 50, IsNeedBuy is true and ItemBuyGold is 50; with 2 held, IsNeedBuy is false
// and the price is filled in all the same.
std::optional<MarchRecallBuyData> MarchRecallBuyData::GeneData() {
  HOTFIX();
  const auto followed = MapDataUtil::FollowedMarchVO();
  const char* name = followed && LeadsRally(followed->ActionType) ? MapArgConst::RallyRecall : MapArgConst::MarchReCall;
  const int id = Helper::GetArgs(name);
  if (!id) {
    Debuger::LogError("ArgsPB {0} Names No Item", name);
    return {};
  }
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(id);
  if (!item) {
    Debuger::LogError("ItemPB ID={0}Not Find", id);
    return {};
  }
  const auto offer = TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid());
  if (!offer) return {};
  const int held = ServerDataMgr::Instance()->GetItemInfoNum(id);
  return MarchRecallBuyData{id, item, held, held < 1, offer->needitem().count()};
}

class MarchRecallBuyWindow : public Mediated<UIPopup> {
 public:
  // Each notice's name is also the path of its button in the prefab. InitEvent and
  // UpdateRecallItemInfo look the buttons up by it, so the two have to be renamed together.
  static constexpr Notice<> SpriteButtonBuy{"SpriteButtonBuy"}, SpriteButtonUse{"SpriteButtonUse"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["SpriteButtonUse/LabelUse"].SetText(UIUtil::XLAT("Use"));
    Trans()["SpriteButtonBuy/LabelBuy"].SetText(UIUtil::XLAT("March_BuyAndUse"));
    InitEvent();
  }
  void UpdateRecallItemInfo(const MarchRecallBuyData& data);

 private:
  void InitEvent() {
    HOTFIX(this);
    // The click handler keeps its own copy of the notice, because the elements of this list are
    // gone once the loop ends.
    for (const Notice<>& button : {SpriteButtonBuy, SpriteButtonUse})
      Trans()[button.name].SetOnClick({this, [this, button] { Broadcast(button); }});
    // The backdrop doesn't close the window itself. It sends the hide notice, which comes back to
    // the mediator's HandleHideRecallWindow.
    Trans()["TextureBlur"].SetOnClick(
        [] { AppFacade::Instance()->SendNotification(MapNotifyPublic::HideRecallWindow); });
  }
};
KORV_COMPONENT(MarchRecallBuyWindow)

void MarchRecallBuyWindow::UpdateRecallItemInfo(const MarchRecallBuyData& data) {
  HOTFIX(this, data);
  // Counted afresh, while IsNeedBuy stays as GeneData set it. The show handler builds the data
  // just before this call, so the visible button and the later click agree.
  const int held = ServerDataMgr::Instance()->GetItemInfoNum(data.ItemId);
  Trans()[LabelPopUpTitle].SetText(UIUtil::XLAT(data.ItemRow->name()));
  Trans()["SpriteItemIcon"].SetSpriteName(data.ItemRow->icon());
  Trans()["SpriteItemIcon/LabelName"].SetText(UIUtil::XLAT(data.ItemRow->name()));
  Trans()["SpriteItemIcon/LabelDescribe"].SetText(UIUtil::XLAT(data.ItemRow->txt()));
  Trans()["SpriteItemIcon/LabelNum"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Own"), std::to_string(held)));
  Trans()[SpriteButtonUse.name].SetActiveSelf(held > 0);
  Trans()[SpriteButtonBuy.name].SetActiveSelf(held < 1);
  Trans()["LabelTips"].SetActiveSelf(held < 1);
  // The rest concerns the buy button and the hint, both hidden by now.
  if (held > 0) return;

  // Gold equal to the price is enough: 50 against 50 leaves the button on, 49 turns the price red
  // and the button off.
  const bool canPay = data.ItemBuyGold <= GoldHeld();
  const UITransform& price = Trans()["SpriteButtonBuy/SpritePropIcon/LabelPropNum"];
  Trans()["LabelTips"].SetText(UIUtil::XLAT("NoRecallItem"));
  price.SetText(std::to_string(data.ItemBuyGold));
  price.SetColor(canPay ? Color() : Color{1, 0, 0});
  if (Button* buy = Trans()[SpriteButtonBuy.name].button()) buy->SetOn(canPay);
}

class MarchRecallBuyMediator : public WindowMediator<MarchRecallBuyMediator, MarchRecallBuyWindow> {
 public:
  MarchRecallBuyMediator() {
    On(MapNotifyPublic::ShowRecallWindow, &MarchRecallBuyMediator::HandleShowRecallWindow);
    On(MapNotifyPublic::HideRecallWindow, &MarchRecallBuyMediator::HandleHideRecallWindow);
  }

 private:
  void HandleShowRecallWindow() {
    HOTFIX(this);
    data = MarchRecallBuyData::GeneData();
    // An empty result also closes a window still open from an earlier show, since its data has
    // just been overwritten.
    if (!data) return HandleHideRecallWindow();
    // The button listeners belong inside this branch. Outside it, every show notice would add them
    // again.
    if (OpenOnce(GameDefine::UIPathDefine::MapRecallPanel, UIMgr::Layer::UI)) {
      Hear(MarchRecallBuyWindow::SpriteButtonBuy, &MarchRecallBuyMediator::OnClickSpriteButtonBuy);
      Hear(MarchRecallBuyWindow::SpriteButtonUse, &MarchRecallBuyMediator::OnClickSpriteButtonUse);
    }
    if (View()) View()->UpdateRecallItemInfo(*data);
  }
  void HandleHideRecallWindow() {
    HOTFIX(this);
    CloseView();
  }
  void OnClickSpriteButtonBuy() {
    HOTFIX(this);
    RecallMarch();
  }
  void OnClickSpriteButtonUse() {
    HOTFIX(this);
    RecallMarch();
  }
  void RecallMarch() {
    HOTFIX(this);
    if (!data) return;
    // The button was switched when the window was drawn, so the gold is compared once more at the
    // click.
    if (data->IsNeedBuy && GoldHeld() < data->ItemBuyGold) return Helper::GoldUnEnough();
    // The item ID is captured by value, so a show notice that replaces the data while the box is
    // open doesn't change the item being confirmed.
    UIMgr::Instance()
        ->MsgBox(UIUtil::XLAT(data->IsNeedBuy ? "AltarText11" : "Recall_doublecheck_tips"))
        .OnConfirm({this, [this, item = data->ItemId] { HandleSendRecall(item); }});
  }
  // Looks the march up at confirmation. If none is followed by then, nothing is sent and the
  // window stays open. Held or bought, the request is the same: march and item, without a price.
  void HandleSendRecall(int itemID) {
    HOTFIX(this, itemID);
    const auto followed = MapDataUtil::FollowedMarchVO();
    if (!followed) return;
    MarchProxy::Instance()->SendRecallReq(followed->ServerID(), itemID);
    HandleHideRecallWindow();
  }

  std::optional<MarchRecallBuyData> data;
};
KORV_MEDIATOR(MarchRecallBuyMediator)

}  // namespace KorvGame::Map::UI
