/*
 * Gives the city's plots and land groups their ids, parts and looks, and lets other code find
 * them. Prepared reads what the scene object offers, while the Add methods enter a component in a
 * registry under its id or name. An AreaGroup starts a change of look by a trigger for its
 * animator; Receive then runs the operation that the animation names, which copies shader and
 * colour from a picture that AreaGroupMgr loads asynchronously.
 */
#include "model/city/Area.h"

#include "assets/ResourceMgr.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "util/BaseUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_COMPONENT(Area)
KORV_COMPONENT(AreaGroup)

// ---- a plot ----

void Area::Prepared() {
  HOTFIX(this);
  Object()->SetPosition(BaseUtil::SyncHeight(Object()->Position()));
  if (!StrUtil::ReadInt(Object()->Name(), positionID)) positionID = 0;
  // Integer division drops the last two digits: plot 305 has About 3. A name that is no number
  // leaves both at 0.
  About = positionID / 100;
}

void AreaMgr::AddArea(int positionID, Area* area) {
  HOTFIX(this, positionID, area);
  // try_emplace leaves an existing entry alone, so another plot under a used id is taken only
  // after DestroyAll.
  _areaDict.try_emplace(positionID, area);
}

void AreaMgr::SetAreaActive(int positionID, bool isActive) {
  HOTFIX(this, positionID, isActive);
  const auto found = _areaDict.find(positionID);
  if (found != _areaDict.end() && found->second) found->second->Object()->SetActive(isActive);
}

Area* AreaMgr::GetArea(int positionID) const {
  HOTFIX(this, positionID);
  const auto found = _areaDict.find(positionID);
  if (found != _areaDict.end()) return found->second.Get();
  Debuger::LogError("Area positionID={0} Not Find", positionID);
  return nullptr;
}

Area* AreaMgr::GetAreaActive(int about) {
  HOTFIX(this, about);
  // The rows are fetched once and outlive DestroyAll. Their order decides which plot wins when
  // several of a kind are active. A row without a registered plot makes GetArea log an error, and
  // the search goes on.
  if (_buildPositionList.empty()) _buildPositionList = TableDataMgr::GetTable<BuildPositionTable>()->GetAllData();
  for (auto& row : _buildPositionList) {
    if (row->about() != about) continue;
    Area* area = GetArea(row->id());
    if (area && area->Object()->ActiveSelf()) return area;
  }
  return nullptr;
}

void AreaMgr::DestroyAll() {
  HOTFIX(this);
  _areaDict.clear();
}

// ---- a land group ----

void AreaGroup::Prepared() {
  HOTFIX(this);
  const auto found = [this](auto& part, auto* there, const char* name) {
    part = there;
    if (!there) Debuger::LogError("AreaGroup Start No Find {0}", name);
    return there != nullptr;
  };
  // The chain stops at the first missing part and leaves the later ones empty: without AreaLock
  // there is no collider, animator or picture either. Trigger and SetMaterial test for that.
  found(unlockEffect_, Object()->Find("EF_newspark"), ("UnlockEffect id=" + Object()->Name()).c_str()) &&
      found(areaLock_, Object()->Find("AreaLock"), "AreaLock") &&
      found(collider2D_, Object()->Get<PolygonShape>(), "Collider2D") &&
      found(animator, Object()->Get<ModelAnimator>(), "Animator") &&
      found(spriteRenderer, Object()->Get<ScenePicture>(), "SpriteRenderer");
}

SceneObject* AreaGroup::UnlockEffect() const {
  HOTFIX(this);
  return unlockEffect_.Get();
}
SceneObject* AreaGroup::AreaLock() const {
  HOTFIX(this);
  return areaLock_.Get();
}
PolygonShape* AreaGroup::Collider2D() const {
  HOTFIX(this);
  return collider2D_.Get();
}

bool AreaGroup::Receive(std::string_view message) {
  HOTFIX(this, message);
  // The strings have to match the names that the animation sends. An operation without an entry
  // here can't be reached by name, and false tells the caller that the name is unknown.
  constexpr std::pair<std::string_view, void (AreaGroup::*)()> kCalls[] = {
      {"SetToNormalShader", &AreaGroup::SetToNormalShader},
      {"SetToGreyShader", &AreaGroup::SetToGreyShader},
      {"Hide", &AreaGroup::Hide}};
  for (auto [name, call] : kCalls)
    if (name == message) return (this->*call)(), true;
  return false;
}

void AreaGroup::Trigger(const char* name) {
  HOTFIX(this, name);
  if (animator) animator->SetTrigger(name);
}
void AreaGroup::ChangeToNormalState() {
  HOTFIX(this);
  Trigger("toNormal");
}
void AreaGroup::ChangeToGreyState() {
  HOTFIX(this);
  Trigger("toGrey");
}
void AreaGroup::ChangetoFadeOut() {
  HOTFIX(this);
  Trigger("toFadeout");
}

void AreaGroup::SetMaterial(ScenePicture* material) {
  HOTFIX(this, material);
  // While a look is still loading it is null; the group then keeps its present shader and colour,
  // and nothing here tries again later.
  if (!material || !spriteRenderer) return;
  spriteRenderer->SetShader(material->Shader());
  spriteRenderer->SetColor(material->GetColor());
}
void AreaGroup::SetToNormalShader() {
  HOTFIX(this);
  SetMaterial(AreaGroupMgr::Instance()->AreaNormal());
}
void AreaGroup::SetToGreyShader() {
  HOTFIX(this);
  SetMaterial(AreaGroupMgr::Instance()->AreaGray());
}
void AreaGroup::Hide() {
  HOTFIX(this);
  // The group stays registered, so SetAreaGroupActive can show it again.
  Object()->SetActive(false);
}

void AreaGroupMgr::AddAreaGroup(const std::string& name, AreaGroup* areaGroup) {
  HOTFIX(this, name, areaGroup);
  InitMaterial();
  _areaGroupDict.try_emplace(name, areaGroup);
}

void AreaGroupMgr::InitMaterial() {
  HOTFIX(this);
  LoadMaterial("AreaGray", areaGray_);
  LoadMaterial("AreaNormal", areaNormal_);
}

// The callback runs later and holds name as a pointer and material as a reference, so both have to
// live that long. Pass a string literal and a member of this manager, as InitMaterial does.
void AreaGroupMgr::LoadMaterial(const char* name, Ref<ScenePicture>& material) {
  HOTFIX(this, name, material);
  ResourceMgr::Instance()->LoadAsync(std::string("Prefabs/Scene/City/Other/") + name,
                                     {this, [name, &material](AssetResource& asset) {
                                        const auto* object = asset.resObj.As<SceneObject>();
                                        if (!object)
                                          Debuger::LogError("Load {0} Error Path=>{1}", name, asset.path);
                                        else if (auto* picture = object->Get<ScenePicture>())
                                          material = picture;
                                      }});
}

ScenePicture* AreaGroupMgr::AreaNormal() const {
  HOTFIX(this);
  return areaNormal_.Get();
}
ScenePicture* AreaGroupMgr::AreaGray() const {
  HOTFIX(this);
  return areaGray_.Get();
}

void AreaGroupMgr::SetAreaGroupActive(const std::string& name, bool isActive) {
  HOTFIX(this, name, isActive);
  const auto found = _areaGroupDict.find(name);
  if (found != _areaGroupDict.end() && found->second) found->second->Object()->SetActive(isActive);
}

// Can return null without a log when the name is known but its Ref is empty, so callers have to
// test the result.
AreaGroup* AreaGroupMgr::GetAreaGroup(const std::string& name) const {
  HOTFIX(this, name);
  const auto found = _areaGroupDict.find(name);
  if (found != _areaGroupDict.end()) return found->second.Get();
  Debuger::LogError("AreaGroup Name={0} Not Find", name);
  return nullptr;
}

void AreaGroupMgr::DestroyAll() {
  HOTFIX(this);
  _areaGroupDict.clear();
}

}  // namespace KorvGame
