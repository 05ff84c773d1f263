#pragma once
// What lists and number choosers do to their nodes over and over. A node that isn't there is passed over.

#include "ui/UITransform.h"
#include "util/ComUtil.h"

namespace KorvGame::Nodes {

void OnEveryTap(const UITransform& button, Action step);  // for plus and minus, which are tapped fast
void MoveSlider(const UITransform& slider, float value);  // without its handler
void LayOut(const UITransform& gridOrTable);
void ScrollToStart(const UITransform& view);
void ShowFromStart(const UITransform& gridOrTable, const UITransform& view);  // both, for a list that was filled anew
void Turn(const UITransform& arrow, float degrees);
void SideBySide(const UITransform& left, const UITransform& right);  // two buttons; one that is alone is in the middle
// The touch area of a list covers what stands in it.
void FitTouchArea(const UITransform& list, std::string_view leaveOut = {});

// A copy of a node that is kept switched off as a pattern: shown, as the last child of the parent.
SceneObject* Copy(const UITransform& pattern, const UITransform& parent);
template <class T>
T* Copy(const UITransform& pattern, const UITransform& parent) {
  HOTFIX(pattern, parent);
  return ComUtil::GetSafeComponent<T>(Copy(pattern, parent));
}

}  // namespace KorvGame::Nodes
