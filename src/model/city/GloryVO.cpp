/*
 * Builds what the glory popup shows from a building's current and next glory records. The
 * constructor takes the fixed parts and hands the rest to Update, which can be called again when
 * the building changes. Update copies levels, cost and held glory, then has AddAttributes pair the
 * bonuses of both levels. Without a next record the building counts as fully raised.
 */
#include "model/city/GloryVO.h"

#include "config/CityTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

// None for an attribute that is shown in neither way.
std::optional<std::string> ValueText(const AttributePB& attribute, int value) {
  if (attribute.ispercent() == 0) return Format("{0:N0}", value);
  if (attribute.ispercent() == 1) return Format("{0}%", value / 100.f);
  return std::nullopt;
}

}  // namespace

GloryVO::GloryVO(const CityEntityVO& vo) : ServerID(vo.ServerID()), BuildName(vo.BuildData->name()) {
  Update(vo);
  HOTFIX_CONSTRUCTED(this, vo);
}

void GloryVO::Update(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  // Without a current glory record all fields stay as they were.
  if (!vo.CurrGlory) return;
  const BuildGloryPB* next = vo.NextGlory.get();
  IsMaxLevel = !next;
  CurrBuildLevel = vo.Level;
  CurrLevel = vo.CurrGlory->lv();
  OwnGlory = ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::GloryCount);
  // At the top level the fields about the next one keep their old values, so IsMaxLevel has to be
  // asked first.
  if (next) {
    NextGloryID = next->id();
    NextLevel = next->lv();
    SpendGlory = next->conitem().items().empty() ? 0 : next->conitem().items(0).count();
    const auto needed = TableDataMgr::GetTable<BuildLvTable>()->GetData(next->needbuild());
    NeedBuildLevel = needed ? needed->lv() : -1;
  }
  AddAttributes(*vo.CurrGlory, next);
}

// The bonuses of two levels belong together by their places.
void GloryVO::AddAttributes(const BuildGloryPB& now, const BuildGloryPB* next) {
  HOTFIX(this, now, next);
  Attributes.clear();
  const auto& held = now.addattribute().attributes();
  // The loop reads the next level by the same index, so lists of unequal length leave nothing to
  // show.
  if (next && next->addattribute().attributes_size() != held.size()) return;
  for (int i = 0; i < held.size(); ++i) {
    if (std::ranges::find(now.info(), held[i].name()) == now.info().end()) continue;
    const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(held[i].name());
    const auto value = attribute ? ValueText(*attribute, held[i].value()) : std::nullopt;
    if (!value) continue;
    // The next value can be read unchecked: its format depends only on the attribute, which has
    // just passed.
    Attributes.push_back({UIUtil::XLAT(attribute->index()), *value,
                          next ? *ValueText(*attribute, next->addattribute().attributes(i).value()) : ""});
  }
}

}  // namespace KorvGame
