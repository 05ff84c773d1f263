#pragma once
// Windows that show a monster's model show a picture of it: this camera, far away from every scene, sees only that
// model. In a window's template:  model  texture picture=Textures/Monster.renderTexture

#include <string>

#include "engine/SceneParts.h"
#include "util/Hotfix.h"

namespace KorvGame {

class RenderTextureCamera : public Component {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Frame/RenderTextureCamera";
  static constexpr const char* RTPath = "Textures/Monster.renderTexture";

  static RenderTextureCamera* Instance() {
    HOTFIX();
    return instance_.Get();
  }
  static Camera* rtCamera() {
    HOTFIX();
    return camera_.Get();
  }
  static void Init();   // at every login, when the tables are loaded
  static void Check();  // that the camera draws on the picture

  // One model at a time: false while another one is shown. EndRender belongs to the window's end.
  static bool StartRender(const std::string& path);
  static void EndRender();

  void Release();
  void Reset();
  void Created() override;

 private:
  void Show(SceneObject* asset);

  static inline Ref<RenderTextureCamera> instance_;
  static inline Ref<Camera> camera_;
  Ref<SceneObject> modelBind, modalObj, shadow_;
  int ticket_ = 0;  // of the last start: an older one's model comes too late
};

}  // namespace KorvGame
