#include "ui/Helper.h"

#include <charconv>

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "util/BaseUtil.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

std::string Constant(const std::string& name) {
  const auto row = TableDataMgr::GetTable<ArgsTable>()->GetDataByName(name);
  return row ? row->value() : "";
}

template <class T>
T Number(const std::string& text) {
  T number = 0;
  const char* end = text.data() + text.size();
  return std::from_chars(text.data(), end, number).ptr == end ? number : 0;
}

}  // namespace

int Helper::GetArgs(const std::string& name) {
  HOTFIX(name);
  return Number<int>(Constant(name));
}
float Helper::GetArgsFloat(const std::string& name) {
  HOTFIX(name);
  return Number<float>(Constant(name));
}

float Helper::GetBuildTimeReduce() {
  HOTFIX();
  return GetArgsFloat("build_time_reduce");
}
float Helper::GetBuildResReduce() {
  HOTFIX();
  return GetArgsFloat("build_res_reduce");
}
int Helper::GetBuidCastleLvLimit() {
  HOTFIX();
  return GetArgs("buid_reduce_lv_condition");
}
bool Helper::IsReduceWithOut(int itemID) {
  HOTFIX(itemID);
  const TextArray whole = BaseUtil::ToArray(Constant("build_res_reduce_without"), ",");
  return std::ranges::find(whole, std::to_string(itemID)) == whole.end();
}

int Helper::GetBuildGloryLimit() {
  HOTFIX();
  return GetArgs("build_glory_level");
}

int Helper::GetWorkerProductSpeed() {
  HOTFIX();
  return GetArgs("speed_produce");
}
int Helper::GetWorkerTrainSpeed() {
  HOTFIX();
  return GetArgs("speed_train");
}
int Helper::GetWorkerResearchSpeed() {
  HOTFIX();
  return GetArgs("speed_research");
}

}  // namespace KorvGame
