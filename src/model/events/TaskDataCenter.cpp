/*
 * Holds the player's tasks together with their table rows, and puts their descriptions into words.
 * ResetData and the update methods lead to UpdateTask, which looks up the row and sends a main
 * line task to its own entry and the others to the ordered list. Counting, access by index and
 * removal therefore concern only the side tasks. TaskUtil works on table rows alone and needs none
 * of this state.
 */
#include "model/events/TaskDataCenter.h"

#include <algorithm>

#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "protocol/Task.pb.h"
#include "scenes/FromAbove.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_FILLS(TaskDataCenter, ClearData)

int TaskDataCenter::GetDataCount() const {
  HOTFIX(this);
  return int(dicTaskData.Size());
}

// Tasks that are done are counted by TaskProxy.
int TaskDataCenter::GetFinishedTaskNum() const {
  HOTFIX(this);
  return 0;
}

TaskDataCenter::Item TaskDataCenter::GetTopData() const {
  HOTFIX(this);
  // The entry itself always exists, so whether there is a main line task shows only in its task
  // pointer.
  return mainlineTaskData->task ? mainlineTaskData : nullptr;
}

TaskDataCenter::Item TaskDataCenter::GetMainlineData() const {
  HOTFIX(this);
  return mainlineTaskData;
}

TaskDataCenter::Item TaskDataCenter::GetItemDataByIndex(int index) const {
  HOTFIX(this, index);
  if (index >= 0 && index < GetDataCount()) return std::next(dicTaskData.begin(), index)->second;
  Debuger::LogError("TaskDataCenter GetItemDataByIndex() index more than border");
  return nullptr;
}

TaskDataCenter::Item TaskDataCenter::GetItemDataByCfgID(int cfgID) const {
  HOTFIX(this, cfgID);
  Item item = dicTaskData.Get(cfgID);
  if (!item) Debuger::LogError("TaskDataCenter GetItemDataByCfgID() No Find Data By CfgID {0}", cfgID);
  return item;
}

void TaskDataCenter::RemoveData(int cfgID) {
  HOTFIX(this, cfgID);
  dicTaskData.Remove(cfgID);
}

void TaskDataCenter::ClearData() {
  HOTFIX(this);
  dicTaskData.Clear();
}

void TaskDataCenter::ResetData(const std::vector<TaskPtr>& taskLst) {
  HOTFIX(this, taskLst);
  // Only the list is emptied; the main line entry changes when the new tasks bring one of that
  // type.
  dicTaskData.Clear();
  UpdateItems(taskLst);
  AssertMainLine(taskLst);
}

void TaskDataCenter::UpdateItems(const std::vector<TaskPtr>& taskLst) {
  HOTFIX(this, taskLst);
  for (size_t i = 0; i < taskLst.size(); ++i) {
    // A null task ends the whole update; the tasks before it are already stored, those after it
    // are not looked at.
    if (!taskLst[i]) return Debuger::LogError("TaskDataCenter UpdateItems() task is null! {0}", i);
    UpdateTask(taskLst[i]);
  }
}

void TaskDataCenter::UpdateItem(const TaskPtr& task) {
  HOTFIX(this, task);
  if (!task) return Debuger::LogError("TaskDataCenter UpdateItem() task is null!");
  UpdateTask(task);
}

void TaskDataCenter::UpdateTask(const TaskPtr& task) {
  HOTFIX(this, task);
  const auto row = TableDataMgr::GetTable<TaskTable>()->GetData(task->cfg_id());
  if (!row) return Debuger::LogError("TaskDataCenter UpdateTask() No Find taskPB, id {0}", task->cfg_id());
  // Known entries are changed in place, for the main line as for the list, so whoever holds an
  // Item sees the new task, and a listed task keeps its index.
  if (row->type() == cMainLineType)
    *mainlineTaskData = {task, row};
  else if (Item known = dicTaskData.Get(task->cfg_id()))
    known->task = task;
  else
    dicTaskData.Set(task->cfg_id(), std::make_shared<TaskItemData>(task, row));
}

// Only a warning: whoever has come to the end of the main line has none.
void TaskDataCenter::AssertMainLine(const std::vector<TaskPtr>& taskLst) const {
  HOTFIX(this, taskLst);
  const auto count = std::ranges::count_if(taskLst, [](const TaskPtr& task) {
    const auto row = task ? TableDataMgr::GetTable<TaskTable>()->GetData(task->cfg_id()) : nullptr;
    // Null tasks and tasks without a row are not counted.
    return row && row->type() == cMainLineType;
  });
  if (count != 1) Debuger::LogWarning("TaskDataCenter AssertMainLine() MainLine Task amt is not 1!");
}

// ---- texts ----

// Show holds language keys, and after a "|" plain values.
std::string TaskUtil::GetTaskShortName(const TaskPB& cfg, bool isShort) {
  HOTFIX(cfg, isShort);
  const std::string text = UIUtil::XLAT(isShort ? cfg.shortnote() : cfg.note());
  // Without a bar, find gives npos, which is cut down to the length: the whole text is then keys,
  // and the second substr is empty instead of throwing.
  const size_t bar = std::min(cfg.show().find('|'), cfg.show().size());
  FormatArgs pieces;
  const auto add = [&](const std::string& piece) { pieces.push_back(Format("[{0}]{1}[-]", "FFB531FF", piece)); };
  // With "a,b|5|7,8" the bar is at 3: a and b are translated here, and the rest yields 5, 7 and 8
  // as they are. The order matters, since the pieces are handed to the format by position.
  for (auto& key : BaseUtil::ToArray(cfg.show().substr(0, bar), ",", true)) add(UIUtil::XLAT(key));
  for (auto& group : BaseUtil::ToArray(cfg.show().substr(bar), "|", true))
    for (auto& value : BaseUtil::ToArray(group, ",")) add(value);
  return pieces.empty() ? text : StrUtil::FormatSafe(text, pieces);
}

std::string TaskUtil::GetTaskShortName(int taskCfgId) {
  HOTFIX(taskCfgId);
  const auto row = TableDataMgr::GetTable<TaskTable>()->GetData(taskCfgId);
  return row ? GetTaskShortName(*row, true) : "";
}

int TaskUtil::_parse(const std::string& src) {
  HOTFIX(src);
  int value = 0;
  return StrUtil::ReadInt(src, value) ? value : 0;
}

}  // namespace KorvGame
