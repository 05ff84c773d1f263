/*
 * Turns guide rows into a running lesson: the constructor looks up the steps of a node and starts
 * at the first, MoveNext goes on from there, and PointsAt and IsSceneTarget answer for the step
 * reached. DialogInfo and TipsInfo prepare what a step says and hints at.
 */
#include "model/events/NewbieGuideVO.h"

#include <algorithm>

#include "config/PlayerTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

DialogInfo::DialogInfo(const std::string& text, const PB::Table::KvField* headInfo) : TargetText(text) {
  const std::string folder = "Textures/PlayerAllImage/";
  if (headInfo) {
    // The key picks the side; the value is the speaker, 0 for the player and otherwise an id in
    // NpcTable.
    Toward = NpcTowardType(headInfo->key());
    IsPlayer = headInfo->value() == 0;
    const auto* user = UserDataMgr::Instance();
    if (IsPlayer) {
      Name = user->UserName();
      if (auto image = TableDataMgr::GetTable<PlayerImageTable>()->GetData(user->IconID()))
        Picture = folder + image->resouce();
    } else if (auto npc = TableDataMgr::GetTable<NpcTable>()->GetData(headInfo->value())) {
      Name = npc->name();
      Picture = folder + npc->picture();
    }
  }
  HOTFIX_CONSTRUCTED(this, text, headInfo);
}

TipsInfo::TipsInfo(const NewbieGuideSubPB* subData) : IsShow(subData && !subData->tips().empty()) {
  if (IsShow) {
    Text = subData->tips();
    Position = {float(subData->position().x()), float(subData->position().y())};
  }
  HOTFIX_CONSTRUCTED(this, subData);
}

NewbieGuideVO::NewbieGuideVO(const NewbieGuidePB& row)
    : GuideID(row.id()),
      GroupID(row.group()),
      Type(TriggerType(row.type())),
      GuideSceneType(SceneType(row.scene())),
      ParametOne(row.parametone()) {
  if (row.has_paramettwo()) ParametTwo = row.paramettwo();
  for (int id : row.item()) {
    const Step step = TableDataMgr::GetTable<NewbieGuideSubTable>()->GetData(id);
    // Ids without a row are left out, and a row already listed is not added twice.
    if (step && !std::ranges::count(_guideSubList, step)) _guideSubList.push_back(step);
  }
  if (!_guideSubList.empty()) LastSubData = SubData = _guideSubList.front();
  HOTFIX_CONSTRUCTED(this, row);
}

void NewbieGuideVO::MoveNext() {
  HOTFIX(this);
  // With three steps, two calls reach the last one; the third only sets IsSubEnd, and SubData
  // stays on the last step. A node without steps ends at the first call.
  if (_index + 1 >= _guideSubList.size()) {
    IsSubEnd = true;
    return;
  }
  LastSubData = _guideSubList[_index];
  SubData = _guideSubList[++_index];
}

ParametType NewbieGuideVO::PointsAt() const {
  HOTFIX(this);
  // Without a step this is 0, which lies outside the range that IsSceneTarget accepts.
  return ParametType(SubData ? SubData->paramettype() : 0);
}

bool NewbieGuideVO::IsSceneTarget() const {
  HOTFIX(this);
  return PointsAt() >= ParametType::CityTiled && PointsAt() <= ParametType::MapMonster;
}

}  // namespace KorvGame
