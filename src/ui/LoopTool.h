#pragma once
// Long lists: only the rows around the visible part exist, and are filled anew while the list scrolls.
//
//   list            scroll                                      # in the template
//   list/rows       LoopTool gap=8
//   list/rows/row   sprite sprite=RowBg size=640x88 RankItem    # the one row; its class derives from LoopItem
//
//   Trans()["list/rows"].loopTool()->Init(ranks, {this, &RankWindow::FillRow});
//   void RankWindow::FillRow(LoopItem* row, int index) {  // 1 for the first one
//     static_cast<RankItem*>(row)->rank = ...;
//     row->Init(index);
//   }
// Without a callback a row is only told its index, in InitView.

#include <deque>
#include <vector>

#include "ui/UIBase.h"

namespace KorvGame {

// The base of every kind of row. Its size follows what it shows.
class LoopItem : public FindNoder {
 public:
  void Init(int index);
  int Index() const {
    HOTFIX(this);
    return _index;
  }
  Vec2 Size();              // measured once after each Init
  void UpdateBaseWidget();  // after the content has changed its size

  virtual bool Visible() const;
  virtual float Top();  // of the row's edges, where it stands in the list
  virtual float Bottom();
  virtual void InitView(int index) { HOTFIX(this, index); }  // fills the row
  virtual void OnItemHide() { HOTFIX(this); }
  virtual void ResetOriginal() { HOTFIX(this); }

  void OnInit() override { HOTFIX(this); }
  void Created() override;

  Vec3 oriPos;  // for kinds that move their rows, and put them back in ResetOriginal
  Ref<BoxArea> wrapBox;
  Ref<Widget> wrapWidget;
  Ref<DragRelay> wrapDragsc;

 protected:
  int _index = -1;
  Vec2 _size;
};

class LoopTool : public Component {
 public:
  enum class ItemPivot { Top = 0, Center = 1 };
  enum class Direction { LeftToRight = 0, RightToLeft = 1, UpToDown = 2, DownToUp = 3 };
  enum class LoopType { Stationary = 1, Variable = 2 };  // Variable: kinds of list that build their rows themselves
  using OnItemInit = Delegate<void(LoopItem*, int)>;

  OnItemInit onItemInit;
  ItemPivot itemPivot = ItemPivot::Center;           // where the origin of a row lies in it
  Direction arrangeDirection = Direction::UpToDown;  // the way indices grow
  LoopType loopType = LoopType::Stationary;
  float gap = 0;
  Vec2 prefabSize;  // tells how many rows fit; measured when nobody gave it

  virtual void Init(int max, OnItemInit onItemInitCallback = {});
  virtual void InitCreate(int defNum, int startN);
  virtual void Check();
  virtual void InitItem(LoopItem* item, int index);
  virtual void UpAdd(LoopItem* targetItem, LoopItem* newItem);
  virtual void DownAdd(LoopItem* targetItem, LoopItem* newItem);
  virtual void HideItem(LoopItem* item);
  virtual void Reset();

  // New data for a list that shows some already; it stays where it is. One that was empty needs Init.
  void Refresh(int max, OnItemInit onItemInitCallback);
  void Refresh(int max) {
    HOTFIX(this, max);
    Refresh(max, onItemInit);
  }
  void RefreshCur();     // fills the rows anew and lines them up
  void LayoutRebuild();  // after rows have changed their sizes
  void GoToIndex(int index);
  LoopItem* GetItemByIndex(int index) const;
  template <class T>
  std::vector<T*> GetItemList() const {  // none in place of a row of another kind
    HOTFIX(this);
    std::vector<T*> rows;
    for (const Ref<LoopItem>& row : dList) rows.push_back(dynamic_cast<T*>(row.Get()));
    return rows;
  }
  bool IsFirstItemCreate() const;
  bool IsLastItemCreate() const;
  LoopItem* GetItem();
  void ResetScrollView();
  void Clear();

  void Prepared() override;
  void Enabled() override;
  void Updated() override {
    HOTFIX(this);
    Check();
  }
  void Destroyed() override {
    HOTFIX(this);
    Clear();
  }
  void Settings(Fields& fields) override;

 protected:
  // For scripts: the list has moved, a finger begins to drag it.
  void Move();
  void DragStart();

  Ref<SceneObject> itemPrefab, itemParent;
  Ref<ScrollView> scrollView;
  Ref<Panel> panel;
  std::deque<Ref<LoopItem>> dList, hideQueue;  // the rows in their order; those that wait for use
  int maxCount = 0, createNum = 10;

 private:
  Vec3 Step(LoopItem* row, LoopItem* next) const;
  const Ref<LoopItem>& End(bool first) const {
    HOTFIX(this, first);
    return first ? dList.front() : dList.back();
  }
  bool IsAtEnd(bool first) const;
  LoopItem* AddRow(bool first);
  void DropRow(bool first);
  void CheckEnd(bool first);
  void FollowView();
  void FillView();
  // What was asked for while nobody could see the list: rows only wake up, and have a size, once they are shown.
  int _startLater = 0;  // the index to build it from
  bool _unmeasured = false;
};

}  // namespace KorvGame
