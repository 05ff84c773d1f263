// The square that shows an item.

#include <gmock/gmock.h>

#include "../Ear.h"
#include "../ui/Windows.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "engine/Image.h"
#include "engine/Plates.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/EquipUtl.h"
#include "protocol/Records.pb.h"
#include "widgets/BlockView.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;

struct BlockTest : Windows {
  BlockTest() {
    // The two rows differ on purpose: the pear has neither an icon nor an ArtFont, and 7 is left
    // without a row for the case of an unknown item.
    Rows<ItemTable>("row{ID:5 Name:'Apple' Icon:'item_apple' Quality:3 ArtFont:'1K'} row{ID:6 Name:'Pear' Quality:7}");
    SceneObject* window =
        mgr->PushUI(Write("Bowl", "window full panel UIBase\nBlock  use=UI/Common/BlockItem at=0,0"), UIMgr::Layer::UI)
            ->Object();
    block = window->Find("Block")->Get<BlockView>();
  }
  std::shared_ptr<ItemBase> Item(int id, int count) {
    auto item = std::make_shared<ItemBase>(id, ItemType::propItem);
    item->Count = count;
    return item;
  }
  std::string Shown() {  // what of it can be seen
    std::string all;
    // The expected strings list the parts in this order, each with a space behind it. A part also
    // counts as hidden when something above it is switched off.
    for (const char* part : {"Icon", "CountBg", "ValueBg", "HighLightSpr"})
      if (block->Object()->Find(part)->ActiveInHierarchy()) all += std::string(part) + " ";
    return all;
  }
  BlockView* block;
};

TEST_F(BlockTest, ShowsWhatThereIs) {
  // All cases go through the same block, so each also proves that what the one before had shown is
  // gone. An unknown item shows nothing even with a count of 3, and a count of 1 is still written
  // out.
  const struct {
    int id, count;
    const char *shown, *label;
  } cases[] = {{5, 1234, "Icon CountBg ValueBg ", "[b]1,234[/b]"},
               {6, 0, "Icon ", ""},
               {7, 3, "", ""},
               {6, 1, "Icon CountBg ", "[b]1[/b]"}};
  for (auto& c : cases) {
    block->InitBlock(Item(c.id, c.count), false, 7);
    EXPECT_EQ(Shown(), c.shown) << c.id;
    // Where no count can be seen, its label doesn't matter and isn't compared.
    if (c.count && *c.shown) {
      EXPECT_EQ(block->Trans()["CountBg/CountLab"].text(), c.label);
    }
  }
  EXPECT_EQ(block->RowIndex(), 2);
  EXPECT_EQ(block->ColIndex(), 2);
  EXPECT_EQ(Item(5, 0)->GetColorDisplayName(), "[30d78b]Apple[-]");
  // A row without an icon falls back to this name, which is why the pear's Icon is visible above.
  EXPECT_EQ(Item(6, 0)->Icon(), "item_dafault");
}

TEST_F(BlockTest, AnItemsFrameHasTheColourOfItsName) {
  for (int quality = 1; quality <= 7; ++quality) {
    const Engine::Picture frame = Engine::MakePlate(EquipUtl::GetQualitySpriteName(quality));
    const auto& image = static_cast<const Engine::Image&>(*frame.texture);
    // The picture may be just a part of its texture, so the point is taken relative to its area:
    // one pixel in from the left edge and halfway down, away from the corners.
    const size_t x = size_t(frame.area.x) + 1, y = size_t(frame.area.y + frame.area.h / 2);  // on its left side
    EXPECT_EQ(image.Pixels()[y * image.Width() + x], Engine::Pack(EquipUtl::GetQualityColor(quality))) << quality;
  }
}

TEST_F(BlockTest, AnswersAsItWasToldTo) {
  int tapped = 0;
  const Ear ear(BagNotifyPublic::BagBlockClick, [&](const Ref<BlockView>& which) { tapped = which->Index; });
  std::vector<std::string> held;
  // The listener gets a function for the block's light along with the item, and calls it as a real
  // one might.
  GlobalEventMgr::Instance()->AddListener(BlockView::BlockPressed, [&](auto& item, auto&, auto& light) {
    held.push_back(item->displayName());
    light(true);
  });
  block->InitBlock(Item(5, 1), false, 3);  // only to be looked at
  Tap(block->Object());
  // With both allowed, the click wins: the tap reports index 4 and lights the block, and
  // BlockPressed isn't raised.
  block->InitBlock(Item(5, 1), false, 4, /*canClick=*/true, /*usePress=*/true);
  App::Get().Advance(1);
  Tap(block->Object());
  EXPECT_EQ(tapped, 4);
  EXPECT_EQ(Shown(), "Icon CountBg ValueBg HighLightSpr ");
  EXPECT_TRUE(held.empty());
  // With the click forbidden, the same tap raises BlockPressed instead, and tapped keeps its 4.
  block->InitBlock(Item(5, 1), false, 5, /*canClick=*/false, /*usePress=*/true);
  App::Get().Advance(1);
  Tap(block->Object());
  EXPECT_EQ(tapped, 4);
  EXPECT_THAT(held, ElementsAre("Apple"));
}

}  // namespace
}  // namespace KorvGame
