// What a held block shows above itself: the item's name and what it is good for.

#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "model/player/ItemBase.h"
#include "ui/TipsNotifyPublic.h"
#include "ui/UIBase.h"
#include "ui/UIMgr.h"
#include "widgets/BlockView.h"

namespace KorvGame {

class BlockTipsWnd : public UIBase {
 public:
  void InitView(const ItemBase& itembase, SceneObject* worldPos) {
    HOTFIX(this, itembase, worldPos);
    Trans()["Di/NameLab"].SetText(itembase.displayName());
    Trans()["Di/DescLab"].SetText(itembase.displayDescribe());
    Widget *body = Trans()["Di"].widget(), *desc = Trans()["Di/DescLab"].widget();
    if (body && desc) body->SetHeight(desc->Height() + AroundDesc);
    SetPos(worldPos);
  }
  void SetPos(SceneObject* worldPos) {
    HOTFIX(this, worldPos);
    _followTrans = worldPos;
    FollowPos();
  }
  void FollowPos() {
    HOTFIX(this);
    Widget* body = Trans()["Di"].widget();
    if (!_followTrans || !body) return;
    body->Object()->SetPosition(_followTrans->Position());
    const Vec3 at = body->Object()->LocalPosition();
    body->Object()->SetLocalPosition({0, at.y + body->Height() + OffsetY, at.z});
  }

 private:
  static constexpr int OffsetY = 80;
  static constexpr int AroundDesc = 84;  // the name above it, and a margin below
  Ref<SceneObject> _followTrans;
};
KORV_COMPONENT(BlockTipsWnd)

// Shows one tip at a time, until its block is let go or any window closes.
class BlockTipsMediator : public BaseMediator<BlockTipsMediator, BlockTipsWnd> {
 public:
  void OnRegister() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->AddListener(BlockView::BlockPressed, {this, &BlockTipsMediator::OpenWindow});
    GlobalEventMgr::Instance()->AddListener(BlockView::BlockReleased, {this, &BlockTipsMediator::CloseWindow});
    GlobalEventMgr::Instance()->AddListener(BlockTipsForceClose, {this, &BlockTipsMediator::ForceClose});
  }
  void OnRemove() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->RemoveListener(BlockView::BlockPressed, {this, &BlockTipsMediator::OpenWindow});
    GlobalEventMgr::Instance()->RemoveListener(BlockView::BlockReleased, {this, &BlockTipsMediator::CloseWindow});
    GlobalEventMgr::Instance()->RemoveListener(BlockTipsForceClose, {this, &BlockTipsMediator::ForceClose});
  }

 private:
  void OpenWindow(const std::shared_ptr<ItemBase>& item, const Ref<SceneObject>& centerPos,
                  const BlockView::Light& callback) {
    HOTFIX(this, item, centerPos, callback);
    if (View() || !item || !centerPos || !Open(GameDefine::UIPathDefine::BlockTipsWnd, UIMgr::Layer::System)) return;
    _itemBase = item;
    _litBlock = centerPos->Get<BlockView>();
    View()->InitView(*item, centerPos.Get());
    callback(true);
  }
  void CloseWindow(const std::shared_ptr<ItemBase>& item, const BlockView::Light& callback) {
    HOTFIX(this, item, callback);
    // A list may have given the held block another item meanwhile.
    if (!View() || (item != _itemBase && !(_litBlock && _litBlock->data == item))) return;
    ForceClose();
    callback(true);
  }
  // Closing the tip says "BlockTipsForceClose" once more, so it is forgotten first.
  void ForceClose() {
    HOTFIX(this);
    BlockTipsWnd* tip = View();
    if (!tip) return;
    SetView(nullptr);
    _itemBase = nullptr;
    if (_litBlock) _litBlock->Selected(false);
    UIMgr::Instance()->PopUI(tip, UIMgr::Layer::System);
  }

  std::shared_ptr<ItemBase> _itemBase;
  Ref<BlockView> _litBlock;
};
KORV_MEDIATOR(BlockTipsMediator)

}  // namespace KorvGame
