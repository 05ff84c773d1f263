// Explains what it means to gather on a free field, and to take one from somebody else.

#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"

namespace KorvGame::Map::UI {

// The texts are localized patterns into which the field's name is put, so one window serves every
// kind of field. The upper half explains occupying, the other seizing, and both show the same
// icon.
class ResourceFieldGatherDescriptionWindow : public Mediated<UIPopup> {
 public:
  void OnInitEvent() override {
    HOTFIX(this);
    Trans()["TextureBlurBg"].SetOnClick({this, &ResourceFieldGatherDescriptionWindow::CloseWindow});
    AddWayOut("TextureBlurBg");
  }
  // A tap on the background and the mediator's hide notice both end here.
  void CloseWindow() {
    HOTFIX(this);
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }

  // Without a row it logs and leaves the contents untouched.
  void UpdateGatherInfo(const WorldPB* row) {
    HOTFIX(this, row);
    if (!row) return Debuger::LogError("The resource field does not exist");
    // The name is translated once and held by the lambda, which then fills it into each of the
    // five texts.
    const auto text = [name = UIUtil::XLAT(row->name())](const char* key) {
      return StrUtil::FormatSafe(UIUtil::XLAT(key), name);
    };
    SetPopUpTitleText(text("ResGatherTittle1"));
    Trans()["SpriteOccupyTitle/LabelOccupyTitle"].SetText(text("ResGatherTittle2"));
    Trans()["SpriteSeizeTitle/LabelSeizeTitle"].SetText(text("ResGatherTittle3"));
    Trans()["LabelOccupyResourceFieldDescription"].SetText(text("ResGatherDesc1"));
    Trans()["LabelSeizeResourceFieldDescription"].SetText(text("ResGatherDesc2"));
    Trans()["TextureOccupyExplain/SpriteResourceOccupy"].SetSpriteName(row->icon());
    Trans()["TextureSeizeExplain/SpriteResourceSeize"].SetSpriteName(row->icon());
    LoadPicture("Textures/Map/YH_ShuoMing1", "TextureOccupyExplain");
    LoadPicture("Textures/Map/YH_ShuoMing2", "TextureSeizeExplain");
  }

 private:
  // The picture arrives later, through the callback. That keeps the bare node pointer, so callers
  // must pass a string that outlives the load, as the literals above do.
  void LoadPicture(const char* path, const char* node) {
    HOTFIX(this, path, node);
    const auto arrive = [this, node](AssetResource& asset) {
      if (auto* view = Trans()[node].GetComponent<TextureView>()) view->SetTexture(asset.resObj.As<Texture>());
      // A picture that arrived is done here. Only a failed load goes on to log its path and lay
      // the table out again.
      if (asset.resObj) return;
      Debuger::LogError("Texture ResLoad Error " + asset.path);
      if (auto* table = Object()->Get<Table>()) table->Reposition();
    };
    ResourceMgr::Instance()->LoadAsync<Texture>(path, {this, arrive});
  }
};
KORV_COMPONENT(ResourceFieldGatherDescriptionWindow)

// A bare popup for the figures of a field, which the game shows in GatherDetailWnd. Nothing opens it.
class ResourceFieldOccupyDescriptionWindow : public UIPopup {};
KORV_COMPONENT(ResourceFieldOccupyDescriptionWindow)

class ResourceFieldGatherDescriptionMediator
    : public WindowMediator<ResourceFieldGatherDescriptionMediator, ResourceFieldGatherDescriptionWindow> {
 public:
  ResourceFieldGatherDescriptionMediator() {
    On(MapNotifyPublic::ShowResourceFieldGatherDescriptionWindow, &ResourceFieldGatherDescriptionMediator::HandleShow);
    On(MapNotifyPublic::HideResourceFieldGatherDescriptionWindow, &ResourceFieldGatherDescriptionMediator::HandleHide);
  }

 private:
  // The notice brings no field along, so it is looked up from the tile clicked last: its ServerID
  // leads to the building entity, and that to the row. If there is no tile or no such entity, the
  // window opens without being filled.
  void HandleShow() {
    HOTFIX(this);
    OpenOnce("Prefabs/UI/Panel/WorldMap/ResourceFieldGatherDescription Panel", UIMgr::Layer::UI);
    const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    const auto field = tile ? MapDataUtil::GetEntityVO<MapBuildingEntityVO>(tile->ServerID) : nullptr;
    // A field without a row is passed on as null, which UpdateGatherInfo logs.
    if (View() && field) View()->UpdateGatherInfo(field->WorldProp.get());
  }
  void HandleHide() {
    HOTFIX(this);
    // The notice may come when no window is open.
    if (View()) View()->CloseWindow();
  }
};
KORV_MEDIATOR(ResourceFieldGatherDescriptionMediator)

}  // namespace KorvGame::Map::UI
