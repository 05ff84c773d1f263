#pragma once
// What trees are drawn with: the player's research, the alliance's, and the lord's talents. A view stands its nodes
// under one parent and joins them:
//
//   if (SlotLine* line = SlotLine::Take(parent)) line->DrawLine(node.Pos(), child.Pos(), /*gray=*/childIsLocked);
//   UIUtil::ReleaseUIObj(parent, true);  // at the end: nodes and lines go back to the pool

#include <vector>

#include "ui/UIBase.h"

namespace KorvGame {

// Anything in a tree that can be grey.
class SlotElement : public UIBase {
 public:
  static constexpr const char* PrefabPath = "";

  virtual void InitGrayObj();  // chooses the sprites that turn grey; once, in OnInit
  virtual void SetElementGray(bool gray);

 protected:
  std::vector<Ref<Sprite>> graySprites;
};

// The line from a node to one of its children.
class SlotLine : public SlotElement {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/Union/UnionTechSlotLine";
  static SlotLine* Take(SceneObject* parent);  // from the pool; it lies behind the nodes

  void OnInit() override;
  void DrawLine(Vec2 start, Vec2 end, bool gray);
  void SetElementGray(bool gray) override;

 private:
  Ref<Sprite> mSprite;
};

}  // namespace KorvGame
