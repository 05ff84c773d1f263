/*
 * Keeps the marches on the map by server id: marchDict holds the kingdom's, pveMarchDict the
 * campaign's, and delayed_ those that have left marchDict but have not ended yet. Create registers
 * a line and loads it, and a failed load takes it out again. To end a line, its March is first
 * taken out of its container and then given to EndLine, so a lookup made during the ending does
 * not find it.
 */
#include "map/MapMarchMgr.h"

#include "map/MapScenceController.h"
#include "model/military/FromAbove.h"
#include "scenes/FromAbove.h"

namespace KorvGame {
KORV_FILLS(MapMarchMgr, OnDestroy)
KORV_FILLS(MapMarchMgr, DestroyAllPVEMarch)
KORV_FILLS(MapMarchMgr, ShowLine)
KORV_FILLS(MapMarchMgr, GetLine)
}  // namespace KorvGame

namespace KorvGame::Map {

namespace {

// A line mostly ends by its own doing, so it stays in memory for now.
void EndLine(std::shared_ptr<March> march) {
  march->DestroyMarch(true);
  Entity::EntityBase::KeepForNow(std::move(march));
}

// The camera is let go only if it follows this very march. Null is allowed, as it comes from an id
// that is not found.
void StopFollowing(const March* march) {
  auto* scene = MapScenceController::Instance();
  if (march && scene->CurrentCameraLookAtMarch() == march) scene->QuitLookAtMarchRoot();
}

}  // namespace

// It is registered before it has loaded, so that a second record or its end find it.
void MapMarchMgr::Create(Lines& lines, const MarchRootVOPtr& vo, Complete complete) {
  HOTFIX(this, lines, vo, complete);
  const int id = vo->ServerID();
  // The local pointer holds the March until CreateMarch returns, even if the load fails inside the
  // call and the entry is removed.
  const auto march = lines[id] = std::make_shared<March>();
  // The callback is stored in the March itself, so it takes a plain pointer; a shared one would
  // let the March keep itself alive.
  march->CreateMarch(vo, {this, [&lines, id, line = march.get(), complete](bool isWhole) {
                            if (isWhole) return complete(line);
                            Debuger::LogError("CreateMarch Error");
                            Destroy(lines, id);
                            complete(nullptr);
                          }});
}

void MapMarchMgr::Destroy(Lines& lines, int id) {
  HOTFIX(lines, id);
  // An unknown id gives an empty handle, so ending a line twice does nothing.
  if (auto entry = lines.extract(id)) EndLine(std::move(entry.mapped()));
}

// ---- the kingdom's ----

void MapMarchMgr::CreateMapMarch(const PB::Proto::ArmyLine& line, Complete complete) {
  HOTFIX(this, line, complete);
  const auto vo = std::make_shared<MarchRootVO>(line);
  March* march = GetMapMarch(line.id());
  if (!march) return Create(marchDict, vo, complete);
  // A second record for a known id goes to the same March. The caller hears at once if the troop
  // exists, otherwise when loading ends.
  march->UpdateMarch(vo);
  march->WhenLoaded([march, complete](bool isWhole) { complete(isWhole ? march : nullptr); });
}

March* MapMarchMgr::GetMapMarch(int id) const {
  HOTFIX(this, id);
  const auto found = marchDict.find(id);
  return found == marchDict.end() ? nullptr : found->second.get();
}

void MapMarchMgr::DestroyMapMarch(int id) {
  HOTFIX(this, id);
  // Has to come before Destroy, after which the id no longer finds the march.
  StopFollowing(GetMapMarch(id));
  Destroy(marchDict, id);
}

// Frees the objects of marches out of view, except the player's own. Entries and records stay, so
// that the next UpdateMarch can build the objects again.
void MapMarchMgr::ClearInVisableMarch() {
  HOTFIX(this);
  // Gathered first, so that the freeing below does not happen inside the loop over marchDict.
  std::vector<Ref<March>> unseen;
  for (auto& [id, march] : marchDict) {
    const bool hasObjects = march->MarchRoot && march->MarchRoot->EntityObj;
    if (hasObjects && !march->EntityVO->IsFromSelf() && !march->IsInView()) unseen.push_back(march.get());
  }
  for (auto& march : unseen)
    if (march) march->DestroyMarch(false);
}

void MapMarchMgr::RemoveFromDic(March* march) {
  HOTFIX(this, march);
  if (!march || !march->EntityVO) return;
  // The March moves over without being ended, and its id becomes free in marchDict for a new line.
  if (auto entry = marchDict.extract(march->EntityVO->ServerID())) delayed_.push_back(std::move(entry.mapped()));
}

void MapMarchMgr::DestroyDelayed(March* march) {
  HOTFIX(this, march);
  // Searched by pointer, since a newer march may have the same id by now.
  const auto found = std::ranges::find(delayed_, march, &std::shared_ptr<March>::get);
  if (found == delayed_.end()) return;
  auto ended = std::move(*found);
  delayed_.erase(found);
  StopFollowing(march);
  EndLine(std::move(ended));
}

// Marches in delayed_ do not count here, and an empty marchDict gives true.
bool MapMarchMgr::IsCanMoveCity() const {
  HOTFIX(this);
  return std::ranges::none_of(
      marchDict, [](auto& entry) { return entry.second->EntityVO->ActionType == MarchActionType::PartakeRallyAttack; });
}

bool MapMarchMgr::IsCanRandMoveCity() const {
  HOTFIX(this);
  return marchDict.empty();
}

MarchRootEntity* MapMarchMgr::CurrentMarchRoot() const {
  HOTFIX(this);
  const March* followed = MapScenceController::Instance()->CurrentCameraLookAtMarch();
  return followed ? followed->MarchRoot.get() : nullptr;
}

// whenShown is not called when the line fails to load.
void MapMarchMgr::ShowLine(const PB::Proto::ArmyLine& line, Action whenShown) {
  HOTFIX(this, line, whenShown);
  CreateMapMarch(line, [whenShown](March* march) {
    if (march) whenShown();
  });
}

MarchRootVOPtr MapMarchMgr::GetLine(int id) const {
  HOTFIX(this, id);
  const March* march = GetMapMarch(id);
  return march ? march->EntityVO : nullptr;
}

// Each Destroy removes the first entry, so the loop asks for begin() anew in every round and comes
// to an end.
void MapMarchMgr::DestroyAllMarch() {
  HOTFIX(this);
  while (!marchDict.empty()) Destroy(marchDict, marchDict.begin()->first);
  for (auto& march : std::exchange(delayed_, {})) EndLine(march);
}

void MapMarchMgr::OnDestroy() {
  HOTFIX(this);
  DestroyAllMarch();
  Singleton::OnDestroy();
}

// ---- the campaign's ----

void MapMarchMgr::CreatePVEMarch(Vec2 worldStart, Vec2 worldEnd, int id, int startTime, Complete complete) {
  HOTFIX(this, worldStart, worldEnd, id, startTime, complete);
  const auto vo = std::make_shared<MarchRootVO>(worldStart, worldEnd, id, startTime);
  // Unlike in CreateMapMarch, a known id gives back its March unchanged and the new record is
  // dropped.
  if (const auto found = pveMarchDict.find(id); found != pveMarchDict.end()) return complete(found->second.get());
  Create(pveMarchDict, vo, complete);
}

void MapMarchMgr::DestroyPVEMarch(int id) {
  HOTFIX(this, id);
  Destroy(pveMarchDict, id);
}

void MapMarchMgr::DestroyAllPVEMarch() {
  HOTFIX(this);
  while (!pveMarchDict.empty()) Destroy(pveMarchDict, pveMarchDict.begin()->first);
}

}  // namespace KorvGame::Map
