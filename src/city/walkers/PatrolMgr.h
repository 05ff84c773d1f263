#pragma once

#include "fsm/MoveBase.h"
#include "util/Singleton.h"

namespace KorvGame {

class AssetResource;

// Peoples the city: who walks which way stands in the table of animations. One figure may carry the head of the lord,
// which leads to the guide.
class PatrolMgr : public Singleton<PatrolMgr> {
 public:
  void Load();
  void RemoveGuideHeardObj();

  bool CheckLeagal(const std::string& pathName, const std::string& prefabName) const;
  void CreateSingleAnim(const std::string& prefabName, MoveBase::Points nodes, bool isGuide);
  // One behind the other, and in step.
  void CreateMultiAnim(int num, const std::string& pathName, const std::string& prefabName, bool isGuide);

 private:
  void LoadComplete(AssetResource& asset, Ref<SceneObject>& model, bool& isLoaded, const char* name);
  void CreateAll();
  Vec3 Normalize(Vec3 way, const std::string& pathName) const;
  SceneObject* GetResObj(const std::string& prefabName) const;
  SceneObject* CreateAgentGO(const std::string& prefabName) const;
  void ShowGuide(AssetResource& asset, SceneObject* walker);

  static constexpr float mRatio = 0.2f;  // between two of a column

  Ref<SceneObject> mWorkerResObj, mVillagerResObj, GuideHeardObj;
  bool IsLoadWorker = false, IsLoadVillager = false;
  int visit_ = 0;
};

}  // namespace KorvGame
