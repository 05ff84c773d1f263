#pragma once
// The campaign's scene has two views: the lands of all chapters, and the stages of one.

#include <map>

#include "core/Subscriptions.h"
#include "engine/SceneObject.h"
#include "util/Singleton.h"

namespace KorvGame {

class AssetResource;

struct PVEPath {
  static constexpr const char* PVE = "Prefabs/Scene/PVE/PVE";
  static constexpr const char* Stage = "Prefabs/Scene/PVE/Stage";
  static constexpr const char* Land = "Prefabs/Scene/PVE/Land/";
};

// A chapter's land. Its node bears the chapter's number.
class PVEChapterLand : public Component {
 public:
  int ChapterID = 0;
  bool IsOpen = false;
  Ref<SceneObject> Model;

  void Created() override;
  void SetLandState(bool isNormal);  // else grey, and closed
};

// On the scene's object. What it knows stays until the next one is made.
class PVESceneComponent : public Component {
 public:
  static inline Ref<SceneObject> MarchRoot;

  static bool IsChapter();    // else the stages of one are shown
  static Rect ChapterRect();  // what the camera may see of the lands
  static void SetPVESceneState(bool isChapter, bool isSmoothTranslation);

  void Created() override;

 private:
  void ShowMarchRoot();
  static inline bool isChapter_ = false;
  static inline Rect chapterRect_;
  static inline Ref<SceneObject> Chapter, Stage;
  Subscriptions heard_;
};

// Loads the scene's object, and knows what a tap on it means.
class PVESceneController : public Singleton<PVESceneController> {
 public:
  using Lands = std::map<std::string, Ref<PVEChapterLand>>;

  void InitControlObj();
  void Destroy();
  void ChangePVEScene(bool isChapter, bool isSmoothTranslation);
  void BackToChapters();

  void AddLand(const std::string& name, PVEChapterLand* land);  // the first of a name stays
  PVEChapterLand* GetLand(const std::string& name) const;
  const Lands& GetChapterLand() const;

  void OnClickEvent(Vec2 position, SceneObject* node);
  void OpenStage(SceneObject* marker);

 private:
  void Loaded(AssetResource& asset);
  void Init();
  void InitGestureEvent();
  void RemoveGestureEvent();

  Lands _chapterLandDict;
  Ref<SceneObject> _pveObj, _pveRoot;
  LoadTicket loading_;
  Subscriptions taps_;
};

}  // namespace KorvGame
