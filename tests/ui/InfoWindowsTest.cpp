/*
 * Opens the more-info window and the help window the way the game does, by notifications sent
 * through AppFacade, and checks the scene objects that result. The fixture puts recorders in place
 * of the camera and city operations, and the window's close callback writes to the same string, so
 * a test can read which effects a button had and in what order. Info builds the table data, Show
 * sends it, and the rows need some frames before they can be examined. Reading the record with
 * Told also empties it for the next step.
 */
#include "Windows.h"
#include "core/NotifyPublic.h"
#include "ui/ConstColor.h"
#include "ui/FromAbove.h"
#include "ui/MoreInfoWindow.h"

using namespace KorvGame;

namespace {

struct InfoWindows : Windows {
  InfoWindows() {
    // Fill hands back the function that was there before. It is kept because the operations
    // outlive the fixture: the destructor must put it back, or they would go on calling a lambda
    // whose this is gone.
    camera = Above::GameCameraMgr::RollBackBuilding.Fill([this] { told += "camera "; });
    city = Above::CityMgr::ShowDetail.Fill([this](int plot) { told += "plot" + std::to_string(plot) + " "; });
  }
  ~InfoWindows() override {
    Above::GameCameraMgr::RollBackBuilding.Fill(camera);
    Above::CityMgr::ShowDetail.Fill(city);
  }
  std::shared_ptr<MoreInfoBuilder> Info(int rows, int cells) {
    auto info = std::make_shared<MoreInfoBuilder>();
    info->StrTitle = "Castle";
    info->StrChildTitle = "Castle, level 3";
    info->StrDesc = "The heart of the city. Other buildings can't be of a higher level than the castle.";
    info->positionID = 12;
    info->CloseCallbackFunc = [this] { told += "closed "; };
    for (int i = 0; i < rows; ++i) {
      MoreInfoItem item;
      // Row 3 is the marked one, so a table of three rows or fewer has none.
      item.BSelected = i == 3;
      // Row 0 holds the captions "Grade", "Power 1" and so on. Below it cell 0 is the row's number
      // and cell j is i * 1250 * j: row 2 has 2, 2500, 5000 and 7500.
      for (int j = 0; j < cells; ++j)
        item.Add(i ? std::to_string(i * (j ? 1250 * j : 1)) : j ? "Power " + std::to_string(j) : "Grade");
      info->Add(item);
    }
    return info;
  }
  static void Show(std::shared_ptr<MoreInfoBuilder> info) {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_COMMON_MORE_INFO_WIN, info);
  }
  // The cast passes a null on, so the result can be tested directly to see whether the window is
  // open.
  MoreInfoWindow* Window() { return dynamic_cast<MoreInfoWindow*>(mgr->Find("BuildMoreInfo Panel")); }
  std::string Told() { return std::exchange(told, {}); }
  std::string told;
  Above::Operation<void()>::Function camera;
  Above::Operation<void(int)>::Function city;
};

}  // namespace

TEST_F(InfoWindows, ATableHasAColumnForEachValue) {
  const struct {
    int rows, cells;
    std::vector<float> columns;
    int width;
  } cases[] = {{31, 4, {240, 405, 570}, 155}, {3, 2, {240}, 485}, {2, 1, {}, 0}};
  // Columns are the x places of the values after the first. Three of them are 155 wide and 165
  // apart, which leaves gaps of 10; a single one gets the whole 3 * 155 + 2 * 10 = 485. A table of
  // one value has no such column, so its width is not looked at.
  for (auto& c : cases) {
    Show(Info(c.rows, c.cells));  // the second one takes the place of the first, in the same window
    Frames(4);
    SceneObject* table = Window()->Object()->Find("scrollview/table");
    // The window is used again for a smaller table, so rows that are switched off do not count.
    std::vector<SceneObject*> rows;
    for (SceneObject* row : table->Children())
      if (row->ActiveSelf()) rows.push_back(row);
    ASSERT_EQ(int(rows.size()), c.rows);
    // A finger on the rows moves them.
    SceneObject* view = table->Parent();
    const float top = view->LocalPosition().y;
    TouchSystem::Down(0, {360, 860});
    for (int y = 870; y <= 930; y += 20) TouchSystem::Move(0, {360, float(y)}), Frames();
    EXPECT_EQ(view->LocalPosition().y > top, true);
    TouchSystem::Up(0, {360, 930});

    // A row is as high as its tallest label, so the search starts with the label of the first
    // value and goes on over the other cells.
    int height = rows[1]->Find("container/LabelLv")->Get<Label>()->Height();  // also without a value
    std::vector<float> columns;
    for (SceneObject* cell : rows[1]->Children()) {
      // The row has other children too; the first value sits in its container and not in a cell of
      // this name.
      if (cell->Name() != "ItemMoreInfoChild") continue;
      columns.push_back(cell->LocalPosition().x);
      auto* label = cell->Find("container/LabelDesc")->Get<Label>();
      EXPECT_EQ(label->Width(), c.width);
      height = std::max(height, label->Height());
    }
    EXPECT_EQ(columns, c.columns);
    // Rows are separated by 25 units on top of the text's height.
    EXPECT_NEAR(rows[0]->LocalPosition().y - rows[1]->LocalPosition().y, height + 25, 2);
    for (SceneObject* row : rows) {
      const SceneObject* line = row->Find("container/SpriteBottom");
      // The closing line belongs to the last row alone. Its place is worked out with the height of
      // row 1, which holds as long as both rows have equally high texts.
      EXPECT_EQ(line->ActiveSelf(), row == rows.back());
      EXPECT_TRUE(row != rows.back() || line->LocalPosition() == Vec3(320, -height - 25.f, 0));
      const Color color = row->Find("container/LabelLv")->Get<Label>()->GetColor();
      // The heading is yellow, the row marked by Info green and the others keep the default
      // colour. The size is asked first, since rows[3] does not exist in the short tables.
      EXPECT_TRUE(color == (row == rows[0]                      ? ConstColor::LightYellow
                            : rows.size() > 3 && row == rows[3] ? ConstColor::LightGreen
                                                                : Color()));
    }
  }
}

TEST_F(InfoWindows, TheWayBackLeadsToTheBuildingAndTheCrossAwayFromIt) {
  for (const bool fixed : {false, true}) {
    for (const char* button : {"top/backBtn", "top/closeBtn"}) {
      auto info = Info(3, 3);
      info->IsFixed = fixed;
      Show(info);
      Frames(4);
      const bool back = std::string(button) == "top/backBtn";
      Tap(Window()->Object()->Find(button));
      // The test has no main window that would clear the layer, so it does this itself; without it
      // the window would not be gone after the cross.
      if (!back) mgr->CloseLayerAll(UIMgr::Layer::UI);  // as the main window does when it is called
      Frames(2);
      EXPECT_FALSE(Window());
      // The way back shows plot 12, the positionID from Info, before the close callback runs. The
      // cross returns the camera first, unless the info is fixed.
      EXPECT_EQ(Told(), back ? "plot12 closed " : fixed ? "closed " : "camera closed ");
      App::Get().Advance(1);
    }
  }
  // Closed before its rows had been loaded, and by its owner.
  Show(Info(3, 3));
  // No frame passes between showing and closing. The frames that follow give late rows a chance to
  // arrive, and still neither the callback nor the camera may be heard.
  AppFacade::Instance()->SendNotification(NotifyPublic::CLOSE_COMMON_MORE_INFO_WIN);
  mgr->CloseLayerAll(UIMgr::Layer::UI);
  Frames(5);
  EXPECT_EQ(Told(), "");
}

TEST_F(InfoWindows, HelpExplainsOneWordAfterTheOther) {
  // Two words with different descriptions, so that a text that was not replaced can be noticed.
  Rows<DescTable>("row{ ID:1 Key:'Defense' DescKey:'Yes' } row{ ID:2 Key:'Tax' DescKey:'No' }");
  const auto ask = [](const std::string& key) {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_HELP_WINDOW, key);
  };
  // An empty and an unknown key end in different errors, and neither may leave a window behind.
  ask("");
  EXPECT_EQ(errors.back(), "HelpMediator HandleShowHelpWin() Key is null ");
  ask("Unknown");
  EXPECT_EQ(errors.back(), "HelpMediator HandleShowHelpWin() No Find Data! Unknown");
  EXPECT_FALSE(mgr->Find("Help Panel"));
  // The second round shows that the window can be asked for again after it was popped.
  for (int round = 0; round < 2; ++round) {
    ask("Defense");
    UIBase* window = mgr->Find("Help Panel");
    ASSERT_TRUE(window);
    const std::string first = window->Object()->Find("descLbl")->Get<Label>()->Text();
    // Asking while the window is open keeps the same window and exchanges just its text.
    ask("Tax");
    EXPECT_EQ(mgr->Find("Help Panel"), window);
    EXPECT_NE(window->Object()->Find("descLbl")->Get<Label>()->Text(), first);
    Frames();
    mgr->PopUI(window, UIMgr::Layer::UI);
    Frames();
  }
}
