#pragma once

#include "core/LoadTicket.h"
#include "map/March.h"

namespace KorvGame::Map {

// The marker of a companion who goes along: his head and level, in a frame that tells whose he is.
class MarchLionHUDComponent : public IEntityComponent {
 public:
  explicit MarchLionHUDComponent(MarchRootEntity* owner);
  void Init() override;
  void Refresh() override { HOTFIX(this); }
  void Update() override { HOTFIX(this); }
  void Destroy(bool isDestroyData) override;
  void UpdateHudPos(Vec3 pos);
  void Hide();
  void Show();

 private:
  void LoadFrame();
  void LoadFrameCompelete(AssetResource& asset);
  void LoadLionHead();
  void LoadLionHeadCompelete(AssetResource& asset);

  Ref<MarchRootEntity> EntityOwner;
  MarchRootVOPtr rootVo;
  Ref<SceneObject> lionHUD, lionHUDFrame, lionHead, lionHeadObj;
  LoadTicket load_;
};

}  // namespace KorvGame::Map
