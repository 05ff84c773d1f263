#pragma once

#include "events/EventWindow.h"
#include "model/events/ActivityType.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// A goal with its rewards and its claim: the row of lord honour and of the rewards for spending.
class MilestoneItem : public LoopItem {
 public:
  static constexpr int maxColumn = 6;  // rewards that are shown

  void OnInit() override;
  void SetDepth(int depth);  // of the rewards' panel
  void UpdateFetchState(FetchedState state);

 protected:
  virtual void OnButtonFetchClick() = 0;
  void ShowRewards(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& rewards);
  void ShowProgress(int current, int goal);
};

}  // namespace KorvGame
