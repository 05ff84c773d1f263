#pragma once
// One talent in its tree, or among those that lead to a locked one.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "model/military/TroopsInfo.h"
#include "ui/UIBase.h"

namespace KorvGame {

namespace PB::Table {
class TalentTechTypePB;
}  // namespace PB::Table
using PB::Table::TalentTechTypePB;

class LordTalentItem : public UIBase {
 public:
  using Row = std::shared_ptr<const TalentTechTypePB>;

  static std::vector<int> Numbers(const std::string& cell,
                                  const char* between);  // of a cell like "101|102" or "120,-180"
  static std::optional<Vec2> PlaceOf(const TalentTechTypePB& talent);

  void OnInit() override;
  void InitItem(const Row& data);  // with the lines to its children
  void InitFatherItem(const Row& data);

 private:
  void ShowTalent(const TalentTechTypePB& data, bool isLocked);
  void OnTalentItemClick();

  int talentID = 0;
};

}  // namespace KorvGame
