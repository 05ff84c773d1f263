/*
 * Draws a lord's portrait and his equipment slots under a container that Init must supply first.
 * An update of the equipment empties the slots, fills those with a worn piece and gathers the
 * pieces by set; UpdateEffect then replaces the glow around complete sets. Slots are matched by
 * equipment type, which EquipTypeOf looks up from the part. The effects placed are remembered, as
 * they have to be removed by the same path.
 */
#include "player/lord/LordFigure.h"

#include <algorithm>
#include <map>

#include "assets/EffectMgr.h"
#include "assets/ResourceMgr.h"
#include "config/CompanionTables.h"
#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "engine/Canvas.h"
#include "model/player/EquipUtl.h"
#include "util/Debuger.h"

namespace KorvGame {

namespace {

// Gives 0 for a part that the manager doesn't list.
int EquipTypeOf(EquipPartID part) {
  const auto& types = EquipDataMgr::Instance()->equipIdType;
  const auto found = types.find(part);
  return found == types.end() ? 0 : found->second;
}

// By the set's level.
std::string SetEffectPath(int level) {
  // Levels must match a key exactly: 15 gives the path ending in "_lan", while 12 is logged and
  // gives an empty path, which UpdateEffect takes as no effect.
  static const std::map<int, const char*> endings = {{1, ""},     {10, " _lv"},   {15, "_lan"},
                                                     {20, "_zi"}, {25, "_cheng"}, {30, "_jing"}};
  if (endings.contains(level)) return std::string("Prefabs/Effect/UI/EF_UI_squareeffect") + endings.at(level);
  Debuger::LogError("equipe not find lv = {0} effect", level);
  return "";
}

}  // namespace

bool LordFigure::IsTablet() {
  HOTFIX();
  // Three quarters or wider counts: 1536 by 2048 passes, as 1536 equals the limit, while 1080 by
  // 1920 falls short of 1440.
  return Engine::Screen::Width() >= 0.75f * Engine::Screen::Height();
}

void LordFigure::ShowPicture(const UITransform& view, int iconID) {
  HOTFIX(view, iconID);
  const auto row = TableDataMgr::GetTable<PlayerImageTable>()->GetData(iconID);
  TextureView* picture = view.texture();
  // An unknown id or a node without a texture view leaves things as they are.
  if (!row || !picture) return;
  const std::string path = "Textures/PlayerAllImage/" + row->resouce();
  if (const auto texture = ResourceMgr::Instance()->Load<Texture>(path))
    picture->SetTexture(texture);
  else
    Debuger::LogError("UpdateHeroTexture ResourceMgr.Instance.LoadAsync<Texture> {0} texture is null!", path);
}

void LordFigure::Init(const UITransform& container, bool isOtherLord) {
  HOTFIX(this, container, isOtherLord);
  container_ = container;
  isOtherLord_ = isOtherLord;
  if (container && IsTablet()) container.transform()->SetLocalScale({0.6f, 0.6f, 1});
}

void LordFigure::UpdateHeroTexture(int iconID) {
  HOTFIX(this, iconID);
  ShowPicture(container_["HeroTexture"], iconID);
}

void LordFigure::OnSlotClick(Delegate<void(int)> tapped) {
  HOTFIX(this, tapped);
  // Both captures are copies, because the handler outlives this call and its loop. The type is
  // looked up at the tap, so it follows the manager's current table.
  for (const Slot& slot : id_ui_mapping)
    container_[slot.node].SetOnClick([tapped, part = slot.part] { tapped(EquipTypeOf(part)); });
}

void LordFigure::UpdateActiveEquipList(const Equips& worn) {
  HOTFIX(this, worn);
  const auto show = [this](const Slot& slot, int quality, const std::string& icon, bool isEmpty) {
    const UITransform node = container_[slot.node];
    node["quality"].SetSpriteName(EquipUtl::GetQualitySpriteName(quality));
    node["icon"].SetSpriteName(icon);
    // The plus sign invites the player to fill a slot, so it is hidden on another lord.
    node["add"].SetActiveSelf(isEmpty && !isOtherLord_);
  };
  // The list holds worn pieces only. Without this reset, a piece taken off would stay in its slot.
  for (const Slot& slot : id_ui_mapping) show(slot, 1, slot.emptyIcon, true);

  std::map<int, std::vector<const Slot*>> group_dic;
  for (const EquipVO& piece : worn) {
    // Points into the static slot table, so the pointer can be kept in equip_effect long after
    // this call.
    const Slot* slot =
        std::ranges::find(id_ui_mapping, piece.type, [](const Slot& one) { return EquipTypeOf(one.part); });
    if (slot == std::end(id_ui_mapping)) {
      Debuger::LogError("UpdateActiveEquipList - could not find the id of type:{0}", piece.type);
      continue;
    }
    // Zero means that the piece belongs to no set.
    if (const int set = EquipDataMgr::GetGroupId(piece.cfg_id)) group_dic[set].push_back(slot);
    if (const auto info = EquipDataMgr::Instance()->GetUpperInfoBySvrId(piece.ser_id, isOtherLord_))
      show(*slot, info->equipQuality, info->equipIcon, false);
  }
  UpdateEffect(group_dic);
}

void LordFigure::UpdateEffect(const std::map<int, std::vector<const Slot*>>& group_dic) {
  HOTFIX(this, group_dic);
  // The old effects go first, or each update would add more on top. The exchange empties the list
  // as it hands it over, ready for the new entries below.
  for (const auto& [slot, path] : std::exchange(equip_effect, {}))
    EffectMgr::Instance()->RemoveEffectUI(path, container_[slot->node].gameObject());
  for (const auto& [id, slots] : group_dic) {
    const auto set = TableDataMgr::GetTable<EquipGroupTable>()->GetData(id);
    // A set glows from miniactivity pieces on: if that is 4, three pieces get nothing and four get
    // it on all their slots. A set without a row yields the empty path as well.
    const std::string path = set && int(slots.size()) >= set->miniactivity() ? SetEffectPath(set->lv()) : "";
    if (path.empty()) continue;
    for (const Slot* slot : slots) {
      EffectMgr::Instance()->AddEffectUI(path, container_[slot->node].gameObject(), {0, 0, isOtherLord_ ? 0 : 0.5f});
      equip_effect.emplace_back(slot, path);
    }
  }
}

}  // namespace KorvGame
