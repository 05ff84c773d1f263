#pragma once
// The city's ground: plots that buildings stand on, and land groups that lie over some of them as forest until the
// player clears them. Both are objects of the city's scene object, named by their ids; the registries find them.

#include <map>
#include <string>

#include "core/PlayerStore.h"
#include "engine/SceneParts.h"

namespace KorvGame {

namespace PB::Table {
class BuildPositionPB;
}

// A plot, shown while it is free and its land is open.
class Area : public Component {
 public:
  int positionID = 0;  // the object's name; 0 when that is no number
  int About = 0;       // kind of plot
  void Prepared() override;
};

// The forest over a land group. Its animation calls the operations without arguments by their names.
class AreaGroup : public Component {
 public:
  void Prepared() override;
  bool Receive(std::string_view message) override;

  void ChangeToNormalState();
  void ChangeToGreyState();
  void ChangetoFadeOut();
  void SetToNormalShader();
  void SetToGreyShader();
  void Hide();

  SceneObject* UnlockEffect() const;  // sparkles: the player may open it
  SceneObject* AreaLock() const;      // not yet
  PolygonShape* Collider2D() const;

 private:
  void Trigger(const char* name);
  void SetMaterial(ScenePicture* material);

  Ref<SceneObject> unlockEffect_, areaLock_;
  Ref<PolygonShape> collider2D_;
  Ref<ModelAnimator> animator;
  Ref<ScenePicture> spriteRenderer;
};

class AreaMgr : public PlayerStore<AreaMgr> {
 public:
  void AddArea(int positionID, Area* area);  // the first one of an id stays
  void SetAreaActive(int positionID, bool isActive);
  Area* GetArea(int positionID) const;
  Area* GetAreaActive(int about);  // the first free plot of that kind
  void DestroyAll();

 private:
  std::map<int, Ref<Area>> _areaDict;
  std::vector<std::shared_ptr<const PB::Table::BuildPositionPB>> _buildPositionList;
};

class AreaGroupMgr : public PlayerStore<AreaGroupMgr> {
 public:
  void AddAreaGroup(const std::string& name, AreaGroup* areaGroup);  // the first one of a name stays
  void InitMaterial();
  void SetAreaGroupActive(const std::string& name, bool isActive);
  AreaGroup* GetAreaGroup(const std::string& name) const;
  void DestroyAll();  // the two looks stay

  // How a forest looks: pictures whose shader and colour others take over. None until they are loaded.
  ScenePicture* AreaNormal() const;
  ScenePicture* AreaGray() const;

 private:
  void LoadMaterial(const char* name, Ref<ScenePicture>& material);

  Ref<ScenePicture> areaNormal_, areaGray_;
  std::map<std::string, Ref<AreaGroup>> _areaGroupDict;
};

}  // namespace KorvGame
