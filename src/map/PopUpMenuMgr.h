#pragma once
// The ring of buttons over what was tapped, and the square on the ground below it: whether they are shown, and which
// buttons there are. The ring's window is reached by notifications only.

#include <vector>

#include "assets/ResourceMgr.h"
#include "model/map/TileData.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame::PB::Table {
class WorldButtonPB;
}

namespace KorvGame::Map {

class March;

enum class FloorAreaType { OneGrid = 1, FourGrid = 2, NineGrid = 3, Grid4x4 = 4 };

namespace UI {

class PopUpMenuMgr : public Singleton<PopUpMenuMgr> {
 public:
  using Buttons = std::vector<std::shared_ptr<const PB::Table::WorldButtonPB>>;
  static constexpr int PopUpBtnRadius = 150;

  KORV_STORED(bool, IsPopUpMenuOpened);
  KORV_STORED(bool, IsSelectionOpened);
  KORV_STORED(Vec2, MenuTilePos);  // of the last menu

 public:
  void OpenPopUpMenu(Vec2 tilePos, FloorAreaType floorArea, bool isShowSelection);  // unless one is open
  void OpenMarchPopUpMenu(const March* march, Vec2 tilePos);
  void HidePopUpMenu();  // with its square

  void ShowSelection(Vec2 tilePos, FloorAreaType floorArea, bool canClick);  // red where nothing can be done
  void HideSelection();

  // Of the march that the camera follows, else of that tile. Plays the tap's sound.
  Buttons GetMapTileFuncType(Vec2 tilePos);
  static std::vector<Vec2> CalcCirclePos(int total);  // from the left over the top to the right

 private:
  void LoadSecletionComplete(AssetResource& asset, Vec2 tilePos, FloorAreaType floorArea, bool canClick);

  Ref<SceneObject> selection;
  int ticket_ = 0;  // of the square that is wanted
};

}  // namespace UI

using UI::PopUpMenuMgr;

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::FloorAreaType, Map::UI::PopUpMenuMgr;
}
