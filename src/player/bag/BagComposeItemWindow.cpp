// Makes an item from the materials of its recipe.

#include <climits>

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/BagMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/ItemBase.h"
#include "player/bag/BagPopupWindowBase.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "widgets/BlockView.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

class BagComposeItemWindow : public BagPopupWindowBase {
 public:
  static constexpr Notice<int> composeBtn{"composeBtn"};

  void RefreshView(int itemId) override {
    HOTFIX(this, itemId);
    const auto target = std::make_shared<ItemBase>(itemId, ItemType::propItem);
    // An id without a table row leaves the window as it was.
    if (!target->CfgData()) return;
    target->Count = target->GetBagCount();
    if (mBlock) mBlock->InitBlock(target, false, 1);
    Trans()["nameLab"].SetText(target->displayName());
    Trans()["wordLab"].SetText(target->displayDescribe());

    const auto recipe = RewardBlocks::Of(target->CfgData()->comneed());
    // Starts at the highest int so that the first material sets the limit and each further one can
    // only lower it. Without a recipe nothing can be made.
    int possible = recipe.empty() ? 0 : INT_MAX;
    for (const auto& [id, need] : recipe)
      possible = std::min(possible, need > 0 ? ServerDataMgr::Instance()->GetItemInfoBaseNum(id) / need : 0);
    for (BlockView* block : RewardBlocks::Fill(Trans()["needBg/NeedScrollView/Grid"], recipe, 1.2f))
      SetShowCount(*block);
    // Proposes one piece. Choose lowers that to 0 when nothing can be made, and OnSliderChange
    // then greys the button.
    Choose(possible, 1);
  }

 private:
  void InitEvent() override {
    HOTFIX(this);
    // The base connects the slider; without this call OnSliderChange would not hear the player
    // move it.
    BagPopupWindowBase::InitEvent();
    Trans()["titleLab"].SetText(UIUtil::XLAT("SynthesisOfProps"));
    Trans()["composeBtn"].SetText(UIUtil::XLAT("Compound"));
    Trans()["composeBtn"].SetOnClick({this, [this] { Broadcast(composeBtn, Chosen()); }});
  }
  void OnSliderChange(int value) override {
    HOTFIX(this, value);
    UIUtil::SetBtnGray(Trans()["composeBtn"], value < 1);
  }
  // What is held, against what one piece needs.
  static void SetShowCount(BlockView& block) {
    HOTFIX(block);
    // The block's own Count carries the need from the recipe, so what is held has to be asked of
    // the bag. Having exactly enough is shown in green.
    const int held = block.data->GetBagCount(), need = block.data->Count;
    block.SetCount(Format(held < need ? "[FF0000FF]{0}[-]/{1}" : "[28FF00FF]{0}[-]/{1}", DataUtil::NumberFormat(held),
                          DataUtil::NumberFormat(need)));
  }
};
KORV_COMPONENT(BagComposeItemWindow)

class BagComposeItemMediator : public WindowMediator<BagComposeItemMediator, BagComposeItemWindow> {
 public:
  BagComposeItemMediator() {
    On(BagNotifyPublic::ShowBagComposeItemWindow, &BagComposeItemMediator::HandleShowBagComposeItemWindow);
    On(BagNotifyPublic::RefreshBagComposeItemWindow, &BagComposeItemMediator::HandleRefresh);
  }

 private:
  void HandleShowBagComposeItemWindow(int itemId) {
    HOTFIX(this, itemId);
    if (!TableDataMgr::GetTable<ItemTable>()->GetData(itemId)) return;
    // Set before the window is drawn, because HandleRefresh draws whatever targetId names. A later
    // refresh carries no id and relies on it too.
    targetId = itemId;
    if (OpenOnce(GameDefine::UIPathDefine::BagComposeItemPopup, UIMgr::Layer::UI))
      Hear(BagComposeItemWindow::composeBtn, &BagComposeItemMediator::OnCompose);
    HandleRefresh();
  }
  void HandleRefresh() {
    HOTFIX(this);
    if (View()) View()->RefreshView(targetId);
  }
  void OnCompose(const int& count) {
    HOTFIX(this, count);
    if (targetId == 0) return Debuger::LogError("BagComposeItemMediator has no item");
    // The slider may stand at 0, and a request for nothing is not sent.
    if (count < 1) return;
    BagMgr::Instance()->mProxy()->SendComposeItemsReq(targetId, count);
    // Closing after the request keeps a second tap from sending it again.
    CloseView();
  }

  int targetId = 0;
};
KORV_MEDIATOR(BagComposeItemMediator)

}  // namespace KorvGame
