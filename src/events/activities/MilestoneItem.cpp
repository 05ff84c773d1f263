/*
 * Draws one list row: up to six rewards, a progress text and a claim button whose effect the
 * derived row supplies through OnButtonFetchClick. OnInit wires the button; the other methods only
 * write what they are given to the row's nodes and keep nothing, so the derived class has to call
 * them again whenever its data changes.
 */
#include "events/activities/MilestoneItem.h"

#include "util/GameExtensions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

void MilestoneItem::OnInit() {
  HOTFIX(this);
  Trans()["ButtonFetch"].SetOnClick({this, &MilestoneItem::OnButtonFetchClick});
}

void MilestoneItem::SetDepth(int depth) {
  HOTFIX(this, depth);
  // Only an update's template may have a list of its own there.
  if (auto* panel = FirstSwitchedOn<Panel>(Trans()["AwardScrollView"].gameObject())) panel->SetDepth(depth);
}

// HaveFetched swaps the button for the label, CanNotFetch leaves the button visible but grey, and
// any other state shows it in its normal colour.
void MilestoneItem::UpdateFetchState(FetchedState state) {
  HOTFIX(this, state);
  Trans()["LabelFetched"].SetText(UIUtil::XLAT("HasBeenReceived"));
  Trans()["LabelFetched"].SetActiveSelf(state == FetchedState::HaveFetched);
  Trans()["ButtonFetch/LabelFetch"].SetText(UIUtil::XLAT("Receive"));
  Trans()["ButtonFetch"].SetActiveSelf(state != FetchedState::HaveFetched);
  UIUtil::SetBtnGray(Trans()["ButtonFetch"], state == FetchedState::CanNotFetch);
}

void MilestoneItem::ShowRewards(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& rewards) {
  HOTFIX(this, rewards);
  for (int i = 0; i < maxColumn; ++i) {
    // Slots are numbered from 0. With 2 rewards, slots 2 to 5 are hidden; with 8, the last two are
    // not shown.
    const UITransform& slot = Trans()[Format("AwardScrollView/GridAward/LordhonourItem{0}", i)];
    slot.SetActiveSelf(i < rewards.size());
    if (i >= rewards.size()) continue;
    if (BlockView* block = RewardBlocks::Show(slot, {rewards[i].itemid(), rewards[i].count()}))
      block->SetCount(Format("[b]{0}[/b]", rewards[i].count()));
  }
  Nodes::LayOut(Trans()["AwardScrollView/GridAward"]);
}

void MilestoneItem::ShowProgress(int current, int goal) {
  HOTFIX(this, current, goal);
  // Below the goal the two numbers get a colour each, as in 3/10; from the goal on, as in 10/10,
  // they share one.
  const std::string count =
      LocalizationMgr::ConcatLanguageText(current < goal ? "[d25555]{0}[-]/[b5b5b5]{1}[-]" : "[fba846]{0}/{1}[-]",
                                          DataUtil::NumberFormat(current), DataUtil::NumberFormat(goal));
  Trans()["LabelSchedule"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}{1}", ToColor(UIUtil::XLAT("PowerProgress"), "b5b5b5"), count));
}

}  // namespace KorvGame
