// Lord honour: the milestones of the castle's level or of power. Every opening asks for their states first.

#include "core/OpenRequest.h"
#include "events/activities/MilestoneItem.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/LordhonourDataMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Shows one milestone of the list and lets the player claim it. The row keeps the milestone's
// handle, not a copy of its values, so a change to AwardFetched made here or in the mediator is
// seen by both.
class LordhonourAwardItem : public MilestoneItem {
 public:
  void InitLordhonourInfo(const LordhonourDataList::Milestone& data) {
    HOTFIX(this, data);
    mData = data;
    ShowRewards(data->AwardItems);
    // The kind of milestone picks the text, and GoalQuantity fills its placeholder after
    // NumberFormat, so the same row serves castle levels and power.
    const char* goal = data->HonourType == LordhonourType::CastleLevel ? "CastleLvUpto_p1" : "PowerUpto_p1";
    Trans()["LabelMilitaryPower"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT(goal), DataUtil::NumberFormat(data->GoalQuantity)));
    ShowProgress(data->CurrentQuantity, data->GoalQuantity);
    UpdateFetchState(data->AwardFetched);
  }
  // Reads mData without a check, so InitLordhonourInfo must have run with a milestone first.
  // OnButtonFetchClick tests for that before it calls this.
  void SetFetched() {
    HOTFIX(this);
    mData->AwardFetched = FetchedState::HaveFetched;
    UpdateFetchState(mData->AwardFetched);
  }
  // For scripts: one more reward, from a block that they have loaded.
  void OnLordhonourItemLoadCompleted(AssetResource& asset, const PB::Table::ItemField& itemField) {
    HOTFIX(this, asset, itemField);
    const UITransform& grid = Trans()["AwardScrollView/GridAward"];
    BlockView* block = extras_.Add(UITransform(asset.resObj.As<SceneObject>()), grid);
    // Without a block there is nothing to fill, and the grid keeps its present layout.
    if (!block) return;
    RewardBlocks::Show(UITransform(block->Object()), {itemField.itemid(), itemField.count()});
    Nodes::LayOut(grid);
  }
  void ReleaseToPool() {
    HOTFIX(this);
    extras_.Release();
  }

 private:
  // The row turns to claimed before the request is sent, so the button changes at once. The notice
  // then hands the same milestone to the mediator, which sends the request and can set the state
  // back.
  void OnButtonFetchClick() override {
    HOTFIX(this);
    if (!mData) return;
    SetFetched();
    Notify(ActivityNotifyPublic::SendLordhonourFetched, mData);
  }

  LordhonourDataList::Milestone mData;
  // Blocks added by scripts, held apart from those of ShowRewards and given back in ReleaseToPool.
  PoolRows<BlockView> extras_;
};
KORV_COMPONENT(LordhonourAwardItem)

class LordhonourWnd : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    loopTool = Trans()["scrollView/ActivityGrid"].loopTool();
  }
  void Started() override {
    HOTFIX(this);
    Trans()["TopTexture/SpriteTop/LabelTitle1"].SetText(UIUtil::XLAT("ActivityCenter_banner_txt"));
  }
  void InitWithLordhonourAwardItems(const std::shared_ptr<LordhonourDataList>& list) {
    HOTFIX(this, list);
    if (!list) return;
    // Stored before loopTool->Init, because ItemInitCallBack reads mlst for each row that it
    // fills. A null list returns above and leaves the title and rows as they were.
    mlst = list;
    SetTitleName("Top/NameLabel",
                 list->HonourType == LordhonourType::CastleLevel ? "CastleLvReward" : "PowerReward7day");
    if (loopTool) loopTool->Init(list->Count(), {this, &LordhonourWnd::ItemInitCallBack});
  }
  void Redraw() {
    HOTFIX(this);
    if (loopTool) loopTool->RefreshCur();
  }

  // ---- for scripts: rows beside those of the list, and the popup ----
  void OnLordhonourAwardItemLoadCompleted(AssetResource& asset, const LordhonourDataList::Milestone& data) {
    HOTFIX(this, asset, data);
    Fill(extras_.Add(UITransform(asset.resObj.As<SceneObject>()), Trans()["scrollView/ActivityGrid"]), data);
  }
  void OnAwardItemsAdded(const Rewards::Items& items) {
    HOTFIX(this, items);
    Rewards::Show(items);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // Each extra row gives back its own reward blocks before the rows themselves are released. The
    // other way round, the blocks would have no row left to be reached through.
    for (auto& row : extras_.Rows())
      if (row) row->ReleaseToPool();
    extras_.Release();
  }

 private:
  // The loop counts rows from 1 and the list from 0, so row 1 shows Item(0) and row 5 shows
  // Item(4).
  void ItemInitCallBack(LoopItem* row, int n) {
    HOTFIX(this, row, n);
    row->Init(n);
    // The cast gives null for a row of another type, and Fill then does nothing.
    Fill(dynamic_cast<LordhonourAwardItem*>(row), mlst->Item(n - 1));
  }
  // Shared by the loop's rows and those added by scripts. A missing row or milestone is skipped.
  void Fill(LordhonourAwardItem* row, const LordhonourDataList::Milestone& data) {
    HOTFIX(this, row, data);
    if (!row || !data) return;
    // One above the scroll view's panel, so that the row's own panel is drawn over it: with the
    // list at depth 10 the row gets 11.
    if (const Panel* list = Trans()["scrollView"].panel()) row->SetDepth(list->Depth() + 1);
    row->InitLordhonourInfo(data);
  }

  Ref<LoopTool> loopTool;
  // The list on show, shared with the data manager, so Redraw needs no new copy to show changed
  // states.
  std::shared_ptr<LordhonourDataList> mlst;
  PoolRows<LordhonourAwardItem> extras_;
};
KORV_COMPONENT(LordhonourWnd)

class LordhonourMediator : public WindowMediator<LordhonourMediator, LordhonourWnd> {
 public:
  // Requests and openings differ only in the kind, which is a template argument. A notice that
  // carries no data can therefore still lead to the right list.
  LordhonourMediator() {
    using M = LordhonourMediator;
    On(ActivityNotifyPublic::RequestCastleLvLst, &M::AskFor<LordhonourType::CastleLevel>);
    On(ActivityNotifyPublic::RequestMilitaryCapabilityLst, &M::AskFor<LordhonourType::MilitaryCapability>);
    On(ActivityNotifyPublic::UpdateLordhonourData, &M::HandleList);
    On(ActivityNotifyPublic::ShowLordhonourWndCastleLv, &M::OpenWnd<LordhonourType::CastleLevel>);
    On(ActivityNotifyPublic::ShowLordhonourWndMilitaryCapability, &M::OpenWnd<LordhonourType::MilitaryCapability>);
    On(ActivityNotifyPublic::SendLordhonourFetched, &M::HandleClaim);
    On(ActivityNotifyPublic::UpdateLordhonourAwards, &M::HandleClaimed);
  }

 private:
  template <LordhonourType kind>
  void AskFor() {
    HOTFIX(this);
    ActivityCentricProxy::Instance()->SendActiveListReq(int(kind));
  }
  template <LordhonourType kind>
  void OpenWnd() {
    HOTFIX(this);
    // The view is filled only when OpenOnce returns true. If there is no list of this kind, the
    // window opens but InitWithLordhonourAwardItems returns early.
    if (OpenOnce(GameDefine::UIPathDefine::LordhonourPanel, UIMgr::Layer::UI))
      View()->InitWithLordhonourAwardItems(LordhonourDataMgr::Instance()->ListOf(int(kind)));
  }
  // Rebuilds the list of the kind named in the message, and drops a message whose kind has no
  // list. The message's data goes in last, after the two calls that work without it, so that they
  // can't overwrite it.
  void HandleList(const LordhonourVO& vo) {
    HOTFIX(this, vo);
    const auto list = LordhonourDataMgr::Instance()->ListOf(vo.HonourType);
    if (!list) return;
    list->DefaultState();
    list->GenePerQuatity();
    list->UpdateLstData(vo);
  }
  // The row shows it as claimed already.
  void HandleClaim(const LordhonourDataList::Milestone& milestone) {
    HOTFIX(this, milestone);
    if (!milestone) return Debuger::LogError("No milestone to claim");
    // Undoes what SetFetched did: the milestone can be claimed again, and the rows are redrawn if
    // the window is still open. The milestone is captured by value, as the handler's reference may
    // be gone by the time this runs.
    const Action offerAgain(this, [this, milestone] {
      milestone->AwardFetched = FetchedState::CanFetch;
      if (View()) View()->Redraw();
    });
    // The way back is registered before the request goes out, so there is no moment when a request
    // is under way without it.
    claims_.Begin(offerAgain);
    ActivityCentricProxy::Instance()->SendActiveReciveReq(int(milestone->HonourType), milestone->CfgId);
  }
  // Finds the milestone by the kind and id in the answer and shows its rewards. An unknown id is
  // logged, and a milestone without rewards shows nothing.
  void HandleClaimed(const PB::Proto::ActiveReciveResp& resp) {
    HOTFIX(this, resp);
    const auto list = LordhonourDataMgr::Instance()->ListOf(resp.active_type());
    if (!list) return Rewards::Show(Rewards::Items());
    const auto claimed = list->HonourDataDic.find(resp.id());
    if (claimed == list->HonourDataDic.end()) return Debuger::LogError("Lord honour has no milestone {0}", resp.id());
    if (!claimed->second->AwardItems.empty()) Rewards::Show(Rewards::Of(claimed->second->AwardItems));
  }

  OpenRequests claims_;
};
KORV_MEDIATOR(LordhonourMediator)

}  // namespace KorvGame
