// Whatever is granted flies out of the middle of the screen, shines, and drops towards the bag.

#include <algorithm>

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/LoadTicket.h"
#include "engine/Tween.h"
#include "model/military/TroopsInfo.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/ItemBase.h"
#include "protocol/Records.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/GridFormationTool.h"
#include "ui/WindowMediator.h"
#include "util/ComUtil.h"
#include "util/GameExtensions.h"
#include "util/Random.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// One of the flying items.
class BagFloatItem : public FindNoder {
 public:
  // Where the first leg of the flight ends. The window puts the item's own grid cell here, which
  // must happen before Begin, as Begin reads it.
  Vec3 PosStep1{-190, 109, 0};
  Callbacks<> OnFinal;

  void OnInit() override {
    HOTFIX(this);
    Trans()["icon/effectBind"].SetActiveSelf(false);
  }
  void DrawItem(const ItemBase& ib) {
    HOTFIX(this, ib);
    // An item without a table row gets an empty caption, and an empty caption hides its background
    // too.
    const std::string caption = ib.CfgData() ? ib.CfgData()->artfont() : "";
    Object()->SetName(std::to_string(ib.Id()));
    Trans()["icon"].SetSpriteName(ib.Icon());
    Trans().Root().SetText(ToBold("+" + std::to_string(ib.Count)));
    Trans()["ValueBg"].SetActiveSelf(!caption.empty());
    Trans()["ValueBg"].SetText(ToBold(caption));
  }
  // Starts a chain in which the end of each step sets off the next: move to PosStep1, shine,
  // shrink a little, then drop.
  void Begin() {
    HOTFIX(this);
    PositionTween::Begin(Object(), PosStep1, TimeStep1)->onFinished.Add({this, &BagFloatItem::Step2});
  }
  // To look at the flight.
  void Test() {
    HOTFIX(this);
    ItemBase item(1102021, ItemType::propItem);
    item.Count = 12;
    Object()->SetLocalPosition({});
    DrawItem(item);
    Begin();
  }

 private:
  // In seconds. Together the steps take 0.4 + 1 + 0.4 + 0.25 = 2.05, after which OnFinal is told.
  static constexpr float TimeStep1 = 0.4f, TimeStep2 = 1, TimeStep3 = 0.4f, TimeStep4 = 0.25f;
  static constexpr Vec3 ScaleStep3{0.9f, 0.9f, 0.9f}, ScaleStep4{0.1f, 0.1f, 0.1f}, endPoint{0, -700, 0};

  void Step2() {
    HOTFIX(this);
    Trans()["icon/effectBind"].SetActiveSelf(true);
    TimeDataMgr::Instance()->DelayedExecute(TimeStep2, {this, &BagFloatItem::Step3});
  }
  void Step3() {
    HOTFIX(this);
    ScaleTween::Begin(Object(), ScaleStep3, TimeStep3)->onFinished.Add({this, &BagFloatItem::Step4});
  }
  void Step4() {
    HOTFIX(this);
    ScaleTween::Begin(Object(), ScaleStep4, TimeStep4);
    // Shrinking and dropping run side by side for the same time. Only the drop reports its end, so
    // OnFinal is called once per flight.
    PositionTween::Begin(Object(), endPoint, TimeStep4)->onFinished.Add({this, [this] { OnFinal(); }});
  }
};
KORV_COMPONENT(BagFloatItem)

class BagCommomRewardWnd : public Mediated<UIBase> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["UIBlurHQ"].SetOnClick({this, &BagCommomRewardWnd::Pop});
    AddWayOut("UIBlurHQ");
  }
  void BeginRender(const Received<ItemsField>& list) {
    HOTFIX(this, list);
    std::vector<ItemBase> propList;
    // Ids that the item table doesn't know are left out before the limit is checked, so they use
    // up none of the 100 places.
    for (const ItemsField& item : list)
      if (propList.size() < maxCount && TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id()))
        propList.emplace_back(item, ItemType::propItem);
    HandleProp(propList);
  }
  // To look at a large reward.
  void Test() {
    HOTFIX(this);
    if (SceneObject* root = Trans()["root"].gameObject())
      for (int i = root->ChildCount() - 1; i > 0; --i) root->Child(i)->Destroy();
    BeginRender(RandomRewards());
  }

 private:
  static constexpr size_t maxCount = 100, testCount = 10;
  static constexpr float delayCloseTime = 0.6f;

  // Copies the pattern once per item, sends each copy to its cell and counts those that have
  // landed.
  void HandleProp(const std::vector<ItemBase>& propList) {
    HOTFIX(this, propList);
    const SceneObject* pattern = Trans()["prop"].gameObject();
    if (propList.empty() || !pattern) return;
    current_.Cancel();  // what still flies of an earlier list counts no more
    finalCount = 0;
    // Both counters must be set before the first flight begins, because Onfinal compares them to
    // know when the last item is down.
    realCount = int(propList.size());
    const auto cells = GridFormationTool(130, 160, 5).Calc(realCount);
    for (int i = 0; i < realCount; ++i) {
      auto* item = pattern->Copy(Trans()["root"].gameObject())->GetOrAdd<BagFloatItem>();
      ComUtil::AttachIdentity(Trans()["root"].gameObject(), item->Object());
      item->Object()->SetActive(true);
      item->DrawItem(propList[i]);
      // Bound to the ticket of this list: a copy from an earlier list may still land, but must not
      // raise the new count.
      item->OnFinal.Add({current_.Current(), [this] { Onfinal(); }});
      item->PosStep1 = cells[i];
      item->Begin();
    }
  }
  void Onfinal() {
    HOTFIX(this);
    // With 12 items, the first 11 landings do nothing and the twelfth starts the wait of 0.6
    // seconds. The wait hangs on the same ticket, so a new list arriving meanwhile isn't closed by
    // the old one's timer.
    if (++finalCount == realCount)
      TimeDataMgr::Instance()->DelayedExecute(delayCloseTime,
                                              {current_.Current(), Action({this, &BagCommomRewardWnd::Pop})});
  }
  // Reached by a tap on the background as well as by the timer; a tap doesn't wait for the flights
  // to end.
  void Pop() {
    HOTFIX(this);
    // Its time may run out in the very frame in which something else has closed it.
    if (UIMgr::Instance()->Find(GameDefine::UIPathDefine::BagCommomRewardPanel) == this)
      UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }
  static Received<ItemsField> RandomRewards() {
    HOTFIX();
    const auto& rows = TableDataMgr::GetTable<ItemTable>()->GetAllData();
    std::vector<int> drawn;
    Received<ItemsField> rewards;
    // The smaller of the two numbers is the goal, since a table with fewer than 10 rows could
    // never yield 10 different ones and the loop would not end.
    while (drawn.size() < std::min(testCount, rows.size())) {
      const int at = Random::Range(0, int(rows.size()));
      if (std::ranges::count(drawn, at)) continue;
      drawn.push_back(at);
      ItemsField* item = rewards.Add();
      item->set_item_id(rows[at]->id());
      // The count follows from the row, so it can be checked by eye: row 7 gives 70.
      item->set_count(at * 10);
    }
    return rewards;
  }

  int realCount = 0, finalCount = 0;
  LoadTicket current_;
};
KORV_COMPONENT(BagCommomRewardWnd)

class BagRewardItemMediator : public WindowMediator<BagRewardItemMediator, BagCommomRewardWnd> {
 public:
  BagRewardItemMediator() {
    On(BagNotifyPublic::ShowBagRewardItemWindow, &BagRewardItemMediator::HandleShowBagRewardItemWindow);
  }

 private:
  void HandleShowBagRewardItemWindow(const Received<ItemsField>& list) {
    HOTFIX(this, list);
    // The result isn't needed, as this window sends nothing to listen to. A window that is open
    // already simply starts over with the new list.
    OpenOnce(GameDefine::UIPathDefine::BagCommomRewardPanel, UIMgr::Layer::UI);
    if (View()) View()->BeginRender(list);
  }
};
KORV_MEDIATOR(BagRewardItemMediator)

}  // namespace KorvGame
