/*
 * Puts a question about one item before an action that the caller hands over with
 * USE_ITEM_SUB_ENSURE. The mediator opens the window, has InitView look up the stock and the shop
 * price, and then adds the action. A confirmation checks both again and runs the action; taking
 * the item or the gold is left to that action.
 */
#include "player/lion/UseItemSubEnsurePopup.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/BlockView.h"
#include "widgets/ItemRow.h"

namespace KorvGame {

KORV_COMPONENT(UseItemSubEnsurePopup)
KORV_MEDIATOR(UseItemSubEnsureMediator)

void UseItemSubEnsurePopup::OnInit() {
  HOTFIX(this);
  Trans()["ensureBtnProp"].SetText(UIUtil::XLAT("Confirm", true, true));
  for (const char* button : {"ensureBtnProp", "ensureBtnGold"})
    Trans()[button].SetOnClick({this, &UseItemSubEnsurePopup::Onconfirm});
}

void UseItemSubEnsurePopup::InitView(int itemId) {
  HOTFIX(this, itemId);
  item = ItemRow::Describe({Trans()["BlockItem"], Trans()["PropNameLab"], Trans()["PropDescLab"]}, itemId,
                           ItemBase(itemId, ItemType::propItem).GetBagCount(), /*isCircle=*/true);
  Trans()["numLab"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Own"), DataUtil::NumberFormat(item->Count)));
  // The first matching offer sets the price and later ones are ignored: offers of 50 and then 40
  // give 50.
  for (const auto& offer : TableDataMgr::GetTable<ShopTable>()->GetAllData())
    if (!price && offer->propid().itemid() == itemId) price = offer->needitem().count();
  // The two conditions exclude each other, so exactly one button shows.
  Trans()["ensureBtnProp"].SetActiveSelf(item->Count > 0);
  Trans()["ensureBtnGold"].SetActiveSelf(item->Count < 1);
  Trans()["ensureBtnGold"].SetText(price ? ToBold(DataUtil::NumberFormat(*price)) : "???");
}

void UseItemSubEnsurePopup::ResetDesc(const std::string& desc) {
  HOTFIX(this, desc);
  Trans()["PropDescLab"].SetText(desc);
}

void UseItemSubEnsurePopup::Onconfirm() {
  HOTFIX(this);
  // The bag is counted afresh at the click, so what counts is what the player holds now, not which
  // button was shown.
  const bool bEnough = item && (item->GetBagCount() > 0 || (price && GoldHeld() >= *price));
  if (bEnough && OnConfirmOverride.Empty()) return;
  bEnough ? OnConfirmOverride() : Helper::GoldUnEnough();
  ActiveClose();
}

void UseItemSubEnsurePopup::ActiveClose() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

UseItemSubEnsureMediator::UseItemSubEnsureMediator() {
  On(NotifyPublic::USE_ITEM_SUB_ENSURE, &UseItemSubEnsureMediator::OpenWindow);
}

void UseItemSubEnsureMediator::OpenWindow(int itemId, const Action& action) {
  HOTFIX(this, itemId, action);
  if (!OpenOnce(GameDefine::UIPathDefine::UseItemSubEnsurePopup, UIMgr::Layer::UI)) return;
  // InitView writes the item's own description, so ResetDesc has an effect only when called after
  // this.
  View()->InitView(itemId);
  if (action) View()->OnConfirmOverride.Add(action);
}

void UseItemSubEnsureMediator::ResetDesc(const std::string& desc) {
  HOTFIX(this, desc);
  if (View()) View()->ResetDesc(desc);
}

}  // namespace KorvGame
