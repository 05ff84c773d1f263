// A few words on the throne, its guards, or a resource tower.

#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame::Map::UI {

// Shows the name, picture and a short text for the building on the tile last clicked. The mediator
// opens the window, finds the entity through the tile's ServerID and fills the view from its
// WorldProp.
class KingdomBuildingDescriptionWnd : public Mediated<UIPopup> {
 public:
  void UpdateKingdomBuildingTitle(const WorldPB& pb) {
    HOTFIX(this, pb);
    SetPopUpTitleText(UIUtil::XLAT(pb.name()));
    Trans()["TextureExplain/Building"].SetSpriteName(pb.model());
  }
  void InitDesc(MapEntityType Type) {
    HOTFIX(this, Type);
    // The throne and its defenders share one text; any other type gets that of the resource tower.
    const bool isThrone = Type == MapEntityType::Throne || Type == MapEntityType::ThroneDefender;
    Trans()["LabelDescription"].SetText(UIUtil::XLAT(isThrone ? "Throne_desc" : "ResourceTower_desc"));
  }
};
KORV_COMPONENT(KingdomBuildingDescriptionWnd)

class KingdomBuildingDescriptionMediator
    : public WindowMediator<KingdomBuildingDescriptionMediator, KingdomBuildingDescriptionWnd> {
 public:
  KingdomBuildingDescriptionMediator() {
    On(MapNotifyPublic::ShowKingdomBuildingDescriptionWnd, &KingdomBuildingDescriptionMediator::HandleShow);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // The result isn't tested, so a window that is open already is filled again for the newly
    // clicked tile.
    OpenOnce(GameDefine::UIPathDefine::KingdomBuildingDescriptionPanel, UIMgr::Layer::UI);
    if (!View()) return Debuger::LogError("KingdomBuildingDescriptionWnd is null!!");
    const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    const auto vo = tile ? MapDataUtil::GetEntityVO(tile->ServerID) : nullptr;
    // With no tile, or no entity for it, the window stays open with the texts it has.
    if (!vo) return;
    View()->UpdateKingdomBuildingTitle(*vo->WorldProp);
    View()->InitDesc(MapEntityType(vo->WorldProp->type()));
  }
};
KORV_MEDIATOR(KingdomBuildingDescriptionMediator)

}  // namespace KorvGame::Map::UI
