/*
 * Shows one kind of soldier in a reusable row and passes drags on to a scroll view. Init finds the
 * drag relay and disables the row's button, so it must run before SetDragScrollView, which
 * otherwise does nothing. Reset undoes this for the next user.
 */
#include "widgets/ResFieldOccupySoldiersDetailItemView.h"

#include "util/Debuger.h"

namespace KorvGame::Map::UI {

KORV_COMPONENT(ResFieldOccupySoldiersDetailItemView)

void ResFieldOccupySoldiersDetailItemView::OnInit() {
  HOTFIX(this);
  Init();
}

void ResFieldOccupySoldiersDetailItemView::Init() {
  HOTFIX(this);
  // Repeated calls stop here until Reset clears the flag.
  if (std::exchange(isInit, true)) return;
  daDragScrollView = Trans()["BtnInfo"].GetComponent<DragRelay>();
  EnableInfoButton(false);
}

void ResFieldOccupySoldiersDetailItemView::Reset() {
  HOTFIX(this);
  EnableInfoButton(true);
  // Lets the next Init disable the button again, since Reset has just enabled it.
  isInit = false;
}

void ResFieldOccupySoldiersDetailItemView::EnableInfoButton(bool isOn) {
  HOTFIX(this, isOn);
  if (Button* button = Trans()["BtnInfo"].GetComponent<Button>()) button->SetEnabled(isOn);
}

void ResFieldOccupySoldiersDetailItemView::SetDragScrollView(ScrollView* scrollView) {
  HOTFIX(this, scrollView);
  if (!daDragScrollView) return;
  daDragScrollView->SetEnabled(true);
  daDragScrollView->view = scrollView;
}

void ResFieldOccupySoldiersDetailItemView::UpdateSoldiersDetailInfo(const MarchSoliderInfoVOPtr& soldiers) {
  HOTFIX(this, soldiers);
  // Null leaves the row's earlier contents in place.
  if (!soldiers) return;
  if (soldiers->IconName.empty())
    Debuger::LogError("The soldier {0} has no icon", soldiers->ConfigID());
  else
    Trans()["SpriteIcon"].SetSpriteName(soldiers->IconName);
  Trans()["SpriteLv"].SetText(std::to_string(soldiers->Lv));
  Trans()["LabelName"].SetText(soldiers->Name);
  Trans()["LabelNum"].SetText(std::to_string(soldiers->TotolNum));
}

}  // namespace KorvGame::Map::UI
