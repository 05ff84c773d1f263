/*
 * Answers how fast resources are gathered, from three sources kept apart: the attribute table's
 * default, the player's attributes and those of his lion. A small table ties each field type to
 * its attribute id, its getter and its attribute name, so that the lookups by type all go through
 * Find. Defaults are read when first asked for and then kept, while the bonuses of player and lion
 * are asked for anew each time. Nothing here adds the three together.
 */
#include "model/city/ResFieldDataMgr.h"

#include "config/AttrID.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "model/player/LionDataCenter.h"
#include "state/UserDataMgr.h"
#include "util/BaseUtil.h"

namespace KorvGame {
namespace {

struct Field {
  MapResFieldType type;
  int attribute;
  int (ResFieldDataMgr::*speed)();
  const char* name;  // of the attribute
};
// Silver has a getter below but no row here, since no field type stands for it. A new field type
// needs a row, or the lookups treat it as unknown.
constexpr Field kFields[] = {
    {MapResFieldType::Food, AttrID::FoodGatherSpeed, &ResFieldDataMgr::FoodGatherSpeed, "FoodGatherSpeed"},
    {MapResFieldType::Wood, AttrID::WoodGatherSpeed, &ResFieldDataMgr::WoodGatherSpeed, "WoodGatherSpeed"},
    {MapResFieldType::Stone, AttrID::StoneGatherSpeed, &ResFieldDataMgr::StoneGatherSpeed, "StoneGatherSpeed"},
    {MapResFieldType::Iron, AttrID::IronGatherSpeed, &ResFieldDataMgr::IronGatherSpeed, "IronGatherSpeed"},
    {MapResFieldType::Gold, AttrID::GoldGatherSpeed, &ResFieldDataMgr::GoldGatherSpeed, "GoldGatherSpeed"},
};

const Field* Find(MapResFieldType type) {
  const Field* found = std::ranges::find(kFields, type, &Field::type);
  // Each caller turns null into its own answer: -1 for the default speed, 0 for the bonuses.
  return found == std::end(kFields) ? nullptr : found;
}

}  // namespace

int ResFieldDataMgr::Cached(int& speed, int id) {
  HOTFIX(this, speed, id);
  // The speed is passed by reference, so the value read lands in the member itself. An attribute
  // without a row gives 0, which differs from the marker -1 and is therefore kept as well.
  if (speed == defautSpeed) speed = GetGatherAttr(id);
  return speed;
}

// Name serves both as the method and as the constant in AttrID, so the two have to be spelled
// alike.
#define KORV_GATHER_SPEED(Name, field)  \
  int ResFieldDataMgr::Name() {         \
    HOTFIX(this);                       \
    return Cached(field, AttrID::Name); \
  }
KORV_GATHER_SPEED(FoodGatherSpeed, foodGatherSpeed)
KORV_GATHER_SPEED(WoodGatherSpeed, woodGatherSpeed)
KORV_GATHER_SPEED(StoneGatherSpeed, stoneGatherSpeed)
KORV_GATHER_SPEED(IronGatherSpeed, ironGatherSpeed)
KORV_GATHER_SPEED(SilverGatherSpeed, silverGatherSpeed)
KORV_GATHER_SPEED(GoldGatherSpeed, goldGatherSpeed)
#undef KORV_GATHER_SPEED

int ResFieldDataMgr::GetResFieldGatherSpeed(MapResFieldType type) {
  HOTFIX(this, type);
  const Field* field = Find(type);
  // Calls the getter through the member pointer, so this way fills and uses the same kept value as
  // a direct call.
  return field ? (this->*field->speed)() : -1;
}

int ResFieldDataMgr::GetGatherAttr(int id) const {
  HOTFIX(this, id);
  const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(id);
  return row ? row->defaultnum() : 0;
}

int ResFieldDataMgr::GetGatherAttr2(int id) const {
  HOTFIX(this, id);
  return GetGatherAttr(id);
}

// ---- the player ----

int ResFieldDataMgr::GetResFieldTotalGatherSpeed(int id) const {
  HOTFIX(this, id);
  return UserDataMgr::Instance()->GetHeroAttr(id);
}
int ResFieldDataMgr::GetResFieldTotalGatherSpeed(MapResFieldType type) const {
  HOTFIX(this, type);
  const Field* field = Find(type);
  return field ? GetResFieldTotalGatherSpeed(field->attribute) : 0;
}
int ResFieldDataMgr::ResourceGatherPlayerBouns() const {
  HOTFIX(this);
  return GetResFieldTotalGatherSpeed(AttrID::ResouceGatherSpeedup);
}

// ---- his lion ----

int ResFieldDataMgr::ResourceGatherLionBouns() const {
  HOTFIX(this);
  return LionDataCenter::Instance()->GetCurLionAttr("ResouceGatherSpeedup");
}
int ResFieldDataMgr::GetResFieldLionBonusGatherSpeed(const std::string& attrName) const {
  HOTFIX(this, attrName);
  const auto row = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(attrName);
  int bonus = 0;
  // The row lists the names of the attributes that add to this one, parted by "|". For "A|B" the
  // result is the lion's A plus his B; an unknown attribute or an empty list gives 0.
  if (row)
    for (auto& name : BaseUtil::ToArray(row->multiplicativeadd(), "|", /*dropEmpty=*/true))
      bonus += LionDataCenter::Instance()->GetCurLionAttr(name);
  return bonus;
}
int ResFieldDataMgr::GetResFieldLionBonusGatherSpeed(MapResFieldType type) const {
  HOTFIX(this, type);
  const Field* field = Find(type);
  return field ? GetResFieldLionBonusGatherSpeed(field->name) : 0;
}

}  // namespace KorvGame
