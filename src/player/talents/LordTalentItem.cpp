/*
 * Draws one talent as an icon with its name and splits the table cells that the talent windows
 * read. A node in a tree gets its place, its level and lines to its children, while one listed
 * under a locked talent gets only the darkened icon and name. Both ways store the talent's id,
 * which a tap sends out to open the detail window.
 */
#include "player/talents/LordTalentItem.h"

#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/player/LordTalentDataCenter.h"
#include "ui/ConstColor.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/Parse.h"
#include "widgets/SlotElement.h"

namespace KorvGame {

KORV_COMPONENT(LordTalentItem)

std::vector<int> LordTalentItem::Numbers(const std::string& cell, const char* between) {
  HOTFIX(cell, between);
  std::vector<int> numbers;
  if (cell.empty()) return numbers;
  for (const std::string& field : BaseUtil::ToArray(cell, between)) numbers.push_back(Parse<int>(field).value_or(0));
  return numbers;
}

// Anything but exactly two fields gives no place. InitItem then falls back to the origin, while a
// jump to the talent is given up.
std::optional<Vec2> LordTalentItem::PlaceOf(const TalentTechTypePB& talent) {
  HOTFIX(talent);
  const auto fields = BaseUtil::ToArray(talent.pos(), ",");
  if (fields.size() != 2) return std::nullopt;
  return Vec2{Parse<float>(fields[0]).value_or(0), Parse<float>(fields[1]).value_or(0)};
}

void LordTalentItem::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &LordTalentItem::OnTalentItemClick});
}

void LordTalentItem::ShowTalent(const TalentTechTypePB& data, bool isLocked) {
  HOTFIX(this, data, isLocked);
  talentID = data.id();
  Trans()["IconSpr"].SetSpriteName(data.icon());
  // Set in both cases, because a pooled item may still carry the color of its last use.
  Trans()["IconSpr"].SetColor(isLocked ? Color{0, 0, 0, 1} : Color{});
  Trans()["IconSpr/NameLabel"].SetText(UIUtil::XLAT(data.namekey()));
}

void LordTalentItem::InitItem(const Row& data) {
  HOTFIX(this, data);
  const auto* talents = LordTalentDataCenter::Instance();
  const auto learnt = talents->GetTalentDicDataByID(talents->curGroupID, data->id());
  const Vec2 place = PlaceOf(*data).value_or(Vec2{});
  Object()->SetName(data->namekey());
  Object()->SetLocalPosition({place.x, place.y, 0});
  ShowTalent(*data, !learnt);
  if (Label* level = Trans()["LevelLabel"].label()) {
    const bool isFull = learnt && learnt->level() >= data->maxlv();
    level->SetText(learnt ? LocalizationMgr::ConcatLanguageText("{0}/{1}", learnt->level(), data->maxlv())
                          : "0/" + std::to_string(data->maxlv()));
    level->SetColor(isFull ? ConstColor::LightYellow : Color{});
    level->SetOutline(isFull);
  }
  // Lines hang on the item's parent, not on the item, so both ends can be given as plain table
  // positions.
  for (const int id : Numbers(data->childnode(), "|"))
    if (const auto child = TableDataMgr::GetTable<TalentTechTypeTable>()->GetData(id))
      if (SlotLine* line = SlotLine::Take(Object()->Parent()))
        line->DrawLine(place, PlaceOf(*child).value_or(Vec2{}), /*gray=*/true);
}

void LordTalentItem::InitFatherItem(const Row& data) {
  HOTFIX(this, data);
  // Without its collider the item takes no taps, so it cannot send the detail window on to another
  // talent.
  UIUtil::SetBoxCollider(Object(), false);
  ShowTalent(*data, /*isLocked=*/true);
  Trans()["LevelLabel"].SetActiveSelf(false);
}

void LordTalentItem::OnTalentItemClick() {
  HOTFIX(this);
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LORD_TALENT_DETAIL_WINDOW, talentID);
}

}  // namespace KorvGame
