#pragma once
// Fills a pooled row of a troop list with one kind of soldier. While it has the row, the row's button does nothing.

#include "engine/Scroll.h"
#include "model/military/TroopsInfo.h"
#include "ui/UIBase.h"

namespace KorvGame::Map::UI {

class ResFieldOccupySoldiersDetailItemView : public UIBase {
 public:
  void OnInit() override;
  void Init();
  void SetDragScrollView(ScrollView* scrollView);
  void UpdateSoldiersDetailInfo(const MarchSoliderInfoVOPtr& soldiers);
  void Reset();  // before the row goes back to its pool

 private:
  void EnableInfoButton(bool isOn);

  Ref<DragRelay> daDragScrollView;
  bool isInit = false;
};

}  // namespace KorvGame::Map::UI

namespace KorvGame {
using Map::UI::ResFieldOccupySoldiersDetailItemView;
}
