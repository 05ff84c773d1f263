/*
 * Lets the player pick another portrait from a wrapping strip and pay for it with an item or with
 * gold. InitEvent wires the strip, the arrows and the buttons; InitItem then fills the strip from
 * the portrait table. One index serves both the table and the strip, since items are added in
 * table order. A picked item lands in OnDragFinished, which moves that index and redraws the
 * preview. Confirming stores the chosen id in LordDataCenter and passes price.Ask a notification,
 * which the mediator at the end turns into the request.
 */
#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LordDataCenter.h"
#include "model/player/LordDetailProxy.h"
#include "model/player/QuickBuyMsgBody.h"
#include "player/ItemPrice.h"
#include "player/PlayerWindow.h"
#include "player/lord/LordFigure.h"
#include "state/UserDataMgr.h"
#include "ui/Carousel.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// Another portrait for the lord, chosen from an endless strip.
class LordChangeIconWindow : public Mediated<UIPopup> {
 public:
  void OnInit() override;
  void Started() override;
  void Updated() override;
  void OnPreClose() override;
  void OnMaskClick() override { HOTFIX(this); }

 private:
  // New items start at minScale; maxScale is the size that Updated asks for in the middle.
  static constexpr float minScale = 0.2f, maxScale = 0.6f;
  // The scroll distance for one portrait: InitItem moves the view by -540 to begin at index 3.
  static constexpr int itemOffset = 180;

  void InitEvent();
  void InitItem();
  void InitPrice();
  void OnUpdateItem(SceneObject* item, int wrapIndex, int realIndex);
  void OnDragFinished(SceneObject* item);
  void UpdateHighLightState(int index);
  void OnLeft();
  void OnRight();
  void Step(int by);
  void OnOkBtnClick();
  UITransform& Strip() {
    HOTFIX(this);
    return Trans()["ScrollBG/ScrollView/Grid"];
  }

  std::vector<std::shared_ptr<const PlayerImagePB>> portraits;
  // Doubles as the sibling index of the item in the strip. It stays 0 when no row has the player's
  // icon id.
  int curIndex = 0;  // among them
  ItemPrice price;
};
KORV_COMPONENT(LordChangeIconWindow)

void LordChangeIconWindow::OnInit() {
  HOTFIX(this);
  if (LordFigure::IsTablet() && Trans()["CurHeadIcon"])
    Trans()["CurHeadIcon"].transform()->SetLocalScale({0.85f, 0.85f, 1});
  LordDataCenter::Instance()->UpdateChangeIconState(true);
  // Zero stands for no choice. It wipes an id left from an earlier visit, which HandleSend would
  // otherwise accept.
  LordDataCenter::Instance()->UpdateLordIconID(0);
  Trans()["LabelTitle"].SetText(UIUtil::XLAT("Lord_Txt02", true));
  Trans()["CancelButton/CancelButtonLabel"].SetText(UIUtil::XLAT("Cancel", true, true));
  Trans()["ConfirmButton/ConfirmButtonLabel"].SetText(UIUtil::XLAT("Confirm", true, true));
  InitEvent();
  InitPrice();
}

void LordChangeIconWindow::InitEvent() {
  HOTFIX(this);
  if (auto* centring = Strip().GetComponent<CenterOnChild>())
    centring->onPicked.Add({this, &LordChangeIconWindow::OnDragFinished});
  // The fill handler has to be on before InitItem adds items and sorts them, or the first items
  // would miss their pictures.
  if (auto* wrap = Strip().GetComponent<WrapContent>()) wrap->onFill.Add({this, &LordChangeIconWindow::OnUpdateItem});
  Trans()["CancelButton"].SetOnClick({this, [this] { UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI); }});
  AddWayOut("CancelButton");
  Nodes::OnEveryTap(Trans()["LeftButton"], {this, &LordChangeIconWindow::OnLeft});
  Nodes::OnEveryTap(Trans()["RightButton"], {this, &LordChangeIconWindow::OnRight});
  Trans()["ConfirmButton"].SetOnClick({this, &LordChangeIconWindow::OnOkBtnClick});
}

void LordChangeIconWindow::Started() {
  HOTFIX(this);
  InitItem();
}

// It begins on the portrait that he has.
void LordChangeIconWindow::InitItem() {
  HOTFIX(this);
  portraits = TableDataMgr::GetTable<PlayerImageTable>()->GetAllData();
  for (size_t i = 0; i < portraits.size(); ++i) {
    // No break here, because the same loop creates the items. Were an id listed twice, the later
    // row would win.
    if (portraits[i]->id() == UserDataMgr::Instance()->IconID()) curIndex = int(i);
    if (auto* item = TakeFromPool<Sprite>(GameDefine::UIPathDefine::LordHeadIconItem, Strip().gameObject()))
      item->Object()->SetLocalScale({minScale, minScale, minScale});
  }
  if (auto* wrap = Strip().GetComponent<WrapContent>()) wrap->SortBasedOnScroll();
  // The offset is negative because the content moves left to bring a later item into the middle.
  if (auto* view = Trans()["ScrollBG/ScrollView"].scrollView())
    view->MoveRelative({float(-itemOffset * curIndex), 0, 0});
  // A step of zero centres the starting item without moving on.
  Step(0);
}

void LordChangeIconWindow::InitPrice() {
  HOTFIX(this);
  price = ItemPrice::OfKind(ItemSubType::Portrait);
  // With an unknown price the button keeps the look it has in the panel, and OnOkBtnClick refuses
  // for the same reason.
  if (!price.IsKnown()) return;
  // The item and the gold exclude each other: holding 2 shows the item with a 2, holding 0 shows
  // the gold price.
  Trans()["ConfirmButton/PropIcon"].SetActiveSelf(price.Held() > 0);
  Trans()["ConfirmButton/PropIcon/PropNum"].SetText(std::to_string(price.Held()));
  Trans()["ConfirmButton/GoldSpr"].SetActiveSelf(price.Held() == 0);
  Trans()["ConfirmButton/GoldSpr/GoldLbl"].SetText(std::to_string(price.Shown()));
}

// The further from the middle, the smaller.
void LordChangeIconWindow::Updated() {
  HOTFIX(this);
  ScaleTowardsMiddle(Trans()["ScrollBG/ScrollView"], Strip(), maxScale, 0.0016f);
}

void LordChangeIconWindow::OnUpdateItem(SceneObject* item, int wrapIndex, int realIndex) {
  HOTFIX(this, item, wrapIndex, realIndex);
  const int count = int(portraits.size());
  // The strip hands out indices below zero and beyond the table, and % keeps the sign in C++. With
  // 10 portraits, -3 becomes -3, then 7; 12 becomes 2. The test on count avoids a division by
  // zero.
  if (count > 0) UITransform(item).SetSpriteName(portraits[(realIndex % count + count) % count]->icon());
}

// There is one item for each portrait, so an item keeps its picture however often it comes round.
void LordChangeIconWindow::OnDragFinished(SceneObject* item) {
  HOTFIX(this, item);
  // Guards the table against a sibling index that has no portrait, as when the table is empty.
  if (item->SiblingIndex() >= int(portraits.size())) return;
  curIndex = item->SiblingIndex();
  UpdateHighLightState(curIndex);
  LordFigure::ShowPicture(Trans()["CurHeadIcon"], portraits[curIndex]->id());
  // The button is grey while the centred portrait is the one he already has.
  UIUtil::SetBtnGray(Trans()["ConfirmButton"], portraits[curIndex]->id() == UserDataMgr::Instance()->IconID());
}

void LordChangeIconWindow::UpdateHighLightState(int index) {
  HOTFIX(this, index);
  // Goes through the whole strip so that the former item loses its highlight as the new one gains
  // it.
  for (SceneObject* item : Strip().gameObject()->Children())
    UITransform(item)["HightLight"].SetActiveSelf(item->SiblingIndex() == index);
}

void LordChangeIconWindow::OnLeft() {
  HOTFIX(this);
  Step(-1);
}

void LordChangeIconWindow::OnRight() {
  HOTFIX(this);
  Step(1);
}

void LordChangeIconWindow::Step(int by) {
  HOTFIX(this, by);
  const int count = int(portraits.size());
  auto* centring = Strip().GetComponent<CenterOnChild>();
  // Adding count keeps the sum from going negative: with 10 portraits, a step left from 0 gives 9,
  // and a step right from 9 gives 0. curIndex is left alone here; OnDragFinished sets it once an
  // item is picked.
  if (centring && count > 0) centring->CenterOn(Strip().gameObject()->Child((curIndex + by + count) % count));
}

void LordChangeIconWindow::OnOkBtnClick() {
  HOTFIX(this);
  if (portraits.empty() || !price.IsKnown()) return;
  // Stored before asking, because the notification carries no id and HandleSend reads it from
  // LordDataCenter.
  LordDataCenter::Instance()->UpdateLordIconID(portraits[curIndex]->id());
  // Captures nothing of the window, so it may run after the window has gone. The flag is read at
  // that moment and decides between sending the request and showing the window again.
  const auto send = [] {
    AppFacade::Instance()->SendNotification(LordDataCenter::Instance()->isLordChangeIcon
                                                ? NotifyPublic::CLICK_CHANGE_ICON_BTN
                                                : NotifyPublic::SHOW_LORD_CHANGE_ICON_WINDOW);
  };
  price.Ask(UIUtil::XLAT("Lord_Txt03"), UIUtil::XLAT("Lord_Txt01"), send, &Helper::GoldUnEnough);
}

void LordChangeIconWindow::OnPreClose() {
  HOTFIX(this);
  LordDataCenter::Instance()->UpdateChangeIconState(false);
  Mediated::OnPreClose();
}

class LordChangeIconMediator : public WindowMediator<LordChangeIconMediator, LordChangeIconWindow> {
 public:
  LordChangeIconMediator() {
    On(NotifyPublic::SHOW_LORD_CHANGE_ICON_WINDOW, &LordChangeIconMediator::HandleShow);
    On(NotifyPublic::CLICK_CHANGE_ICON_BTN, &LordChangeIconMediator::HandleSend);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::LordChangeIconPanel, UIMgr::Layer::UI);
  }
  void HandleSend() {
    HOTFIX(this);
    // OnInit puts 0 there, so nothing goes out until a portrait has been confirmed.
    if (LordDataCenter::Instance()->GetLordIconID() == 0) return;
    LordDetailProxy::Instance()->SendChangeIconReq();
    // Closes without waiting for the reply.
    CloseView();
  }
};
KORV_MEDIATOR(LordChangeIconMediator)

}  // namespace KorvGame
