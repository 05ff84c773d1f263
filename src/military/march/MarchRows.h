#pragma once
// What the march window and the preset window list: the companion, and a block of rows for each type of soldier.

#include "core/Subscriptions.h"
#include "model/military/TroopsInfo.h"
#include "ui/UIBase.h"
#include "ui/UIUtil.h"

namespace KorvGame {

class LionData;

// Several windows take these rows from one pool, each with a class of its own. So a row gets a new one at every taking.
SceneObject* TakeBareRow(SceneObject* asset, SceneObject* parent);
template <class Row>
Row* TakeRowAs(SceneObject* asset, SceneObject* parent) {
  HOTFIX(asset, parent);
  SceneObject* row = TakeBareRow(asset, parent);
  return row ? row->Add<Row>() : nullptr;
}
void GiveRowBack(Component* row);

// What both windows' rows of one kind show alike.
class SoldierAmountRow : public UIBase {
 protected:
  void ShowKind(const MarchSoliderInfoVO& kind);
  void ShowPart(float part);  // on the slider, without a word
  bool WasDragged();          // a slider also reports at its start, where nobody has moved it
  void BindControls(Action decrease, Action increase, Action slid, Action typed, Action left);

 private:
  float shownPart_ = 0;
};

// A type's name above the rows of its kinds.
class SoldierTypeBlock : public UIBase, public IPoolRelease {
 public:
  static std::string GetSoldierTypeName(SoldierType type);
  void ReleaseToPool() override;  // its rows
  void ReFindSV();

 protected:
  // "fill" gets each kind with its new row.
  template <class Row, class Fill>
  void ShowKinds(const MarchSoldierTypeInfo& info, SceneObject* rowAsset, Fill fill) {
    HOTFIX(this, info, rowAsset);
    Trans()["LabelType"].SetText(GetSoldierTypeName(info.MarchSoldierType));
    for (const MarchSoliderInfoVOPtr& kind : info.SoliderInfos)
      if (Row* row = TakeRowAs<Row>(rowAsset, Trans()["Container/SoldierTypeGrid"].gameObject())) {
        rows_.push_back(row);
        fill(*row, *kind);
      }
    if (Grid* grid = Trans()["Container/SoldierTypeGrid"].grid()) grid->Reposition();
    ReFindSV();
  }

 private:
  std::vector<Ref<Component>> rows_;
};

// The companion, with the box that takes him along. The box stays as the last window has left it.
class MarchLionInfoItemView : public UIBase, public IPoolRelease {
 public:
  bool isSelectedToBattle = false;
  Delegate<void(bool)> OnChecked;

  void OnInitEvent() override;
  void InitLionInfo();
  void UpdateLionInfo(const LionData& lion);
  void SetCheckState(bool isChecked);
  virtual void RefreshLionSpr(const LionData& lion);
  void SetLionSpr(const std::string& name);
  void ReleaseToPool() override;

 private:
  void OnToggleChanged();
};

class MarchLionCircleView : public MarchLionInfoItemView {
 public:
  void RefreshLionSpr(const LionData& lion) override;
};

}  // namespace KorvGame
