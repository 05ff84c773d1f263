#pragma once
// The square in which every window shows an item: icon, quality, count. Put it in with use=UI/Common/BlockItem, or take
// one from the pool.
//
//   block->InitBlock(std::make_shared<ItemBase>(id, ItemType::propItem), false, 0, /*canClick=*/true);

#include "core/Notice.h"
#include "model/player/ItemBase.h"
#include "ui/UIBase.h"

namespace KorvGame {

class BlockView : public FindNoder {
 public:
  static constexpr std::string_view Icon = "Icon", Quality = "Quality", CountBg = "CountBg",
                                    CountLab = "CountBg/CountLab", ValueBg = "ValueBg", HighLightSpr = "HighLightSpr";

  // A held finger shows what the item is. Whoever does so says true, and the block lights up, or darkens again.
  using Light = Delegate<void(bool)>;
  static constexpr Notice<std::shared_ptr<ItemBase>, Ref<SceneObject>, Light> BlockPressed{"BlockPressed"};
  static constexpr Notice<std::shared_ptr<ItemBase>, Light> BlockReleased{"BlockReleased"};

  static BlockView* GetBlockItem();
  static BlockView* GetBlockItem(int propId);

  int Index = 0;  // in its grid, five a row
  std::shared_ptr<ItemBase> data;
  bool PressState = false;
  int RowIndex() const {
    HOTFIX(this);
    return Index / 5 + 1;
  }
  int ColIndex() const {
    HOTFIX(this);
    return Index % 5;
  }

  void InitBlock(std::shared_ptr<ItemBase> itemBase, bool isCircle, int realIndex, bool canClick = false,
                 bool usePress = false);
  void UpdateItemBase(const std::shared_ptr<ItemBase>& itemBase, bool isCircle);
  void SetCount(int count);
  void SetCount(const std::string& count);
  void SetGray(bool gray);
  void Selected(bool isSelected);
  void OnReleasePress();
  void OnCkick();

  void OnInit() override;

 private:
  void OnPress();
  void OnRelease();
  bool _canClick = false, _canPress = false;
};

}  // namespace KorvGame
