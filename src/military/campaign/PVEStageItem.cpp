// A chapter as an entry of a list: its stars, how far the player is there, and what its next stage brings.

#include "core/NotifyPublic.h"
#include "military/campaign/PVERewardItem.h"
#include "military/campaign/StageRules.h"
#include "model/military/PVEDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/LocalizationMgr.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

class PVEStageItem : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["EnterButton"].SetOnClick({this, &PVEStageItem::OnEnterButtonClick});
  }
  void InitWindow(int chapterId, ScrollView* selectScrollview, int depth);
  // Empties the reward grid. ShowRewards calls it as well, so filling an entry again replaces its
  // cells instead of adding to them.
  void ReleaseToPool() override {
    HOTFIX(this);
    UIUtil::ReleaseUIObj(Trans()[grid].gameObject());
  }

 private:
  static constexpr const char *scrollview = "RewardContainer/ScrollView", *grid = "RewardContainer/ScrollView/Grid";

  void ShowRewards(int stage, ScrollView* list);
  void OnEnterButtonClick() {
    HOTFIX(this);
    // Stored before the notice goes out, because the notice carries no chapter id and
    // PVEStageMediator compares a stage's group with this field.
    PVEDataMgr::Instance()->ChapterID = _chapterID;
    AppFacade::Instance()->SendNotification(NotifyPublic::GoToPVEStage);
  }

  int _chapterID = 0;
};
KORV_COMPONENT(PVEStageItem)

void PVEStageItem::InitWindow(int chapterId, ScrollView* selectScrollview, int depth) {
  HOTFIX(this, chapterId, selectScrollview, depth);
  const auto* campaign = PVEDataMgr::Instance();
  Trans()[scrollview].panel()->SetDepth(depth);
  _chapterID = chapterId;
  const auto stages = campaign->GetChapterStageInfo(chapterId);
  // Guards the code below: stages.back() and the clamp both need at least one stage.
  if (stages.empty()) return;
  const int count = int(stages.size());
  Trans()["Top/StarNumSpr/StarNumLabel"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0}/{1}", campaign->GetSectionStarNum(chapterId), PVEDataMgr::kStarsOfStage * count));
  Trans()["Top/NameLabel"].SetText(campaign->GetSectionName(chapterId));
  Trans()["EnterButton/EnterLabel"].SetText(UIUtil::XLAT("Button113"));
  Trans()["RewardContainer/RewardLabel"].SetText(UIUtil::XLAT("PVE_Desc01"));

  // A star on the last stage counts as having won the whole chapter.
  const bool isOpen = !campaign->IsChapterLock(chapterId),
             isWon = campaign->GetMissionStarData(stages.back()->id()) > 0;
  // A position counted from 1 and kept between 1 and count. In an open, unfinished chapter of 10
  // stages a curStageID of 4 gives 4, 0 gives 1 and 12 gives 10; a locked or won chapter gives 10.
  const int reached = isOpen && !isWon ? std::clamp(campaign->curStageID, 1, count) : count;
  Trans()["LockSpr"].SetActiveSelf(!isOpen);
  Trans()["CurProgressLabel"].SetText(UIUtil::XLAT(isOpen ? "PVE_Txt10" : "PVE_Txt11"));
  Trans()["CurProgressLabel"].SetColor(isOpen ? Color{1, 1, 1, 1} : ConstColor::LightRed);
  Trans()["CurProgressLabel/Label"].SetActiveSelf(isOpen);
  Trans()["CurProgressLabel/Label"].SetText(Format("{0} - {1}", chapterId, reached));
  UIUtil::SetButtonGray(Trans()["EnterButton"], !isOpen);
  // The position turns into an index here, so 4 reads stages[3].
  ShowRewards(stages[size_t(reached - 1)]->id(), selectScrollview);
}

// Those for three stars. A finger on them moves the list of chapters.
void PVEStageItem::ShowRewards(int stage, ScrollView* list) {
  HOTFIX(this, stage, list);
  ReleaseToPool();
  // A stage without reward rows leaves the grid empty, since the old cells have gone back by now.
  const auto stars = StageRules::RewardsOf(stage);
  if (stars.empty()) return;
  for (int id : stars.back()->reward()) {
    const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(id);
    auto* cell =
        item ? TakeFromPool<PVERewardItem>("Prefabs/UI/Panel/PVEStage/PVERewardItem", Trans()[grid].gameObject())
             : nullptr;
    if (!cell) break;
    // A pooled cell may bring a relay from an earlier use, so an existing one is kept and pointed
    // at the current list.
    cell->Object()->GetOrAdd<DragRelay>()->view = list;
    cell->InitItem(*item);
  }
  Nodes::ShowFromStart(Trans()[grid], Trans()[scrollview]);
}

}  // namespace KorvGame
