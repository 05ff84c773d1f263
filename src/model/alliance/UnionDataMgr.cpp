/*
 * Holds what the server has told about the player's alliance and turns its grades, flags and
 * languages into names to show. UpdateUnionInfo swaps in a whole new record and copies the short
 * name to UserDataMgr and the points into BasicData. ClearData drops the record, the tech data and
 * both grade maps. Since the record can be missing at times, Info gives readers an empty one in
 * its place.
 */
#include "model/alliance/UnionDataMgr.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "login/FromAbove.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_FILLS(UnionDataMgr, Init)
KORV_FILLS(UnionDataMgr, ClearData)

void UnionData::Clear() {
  HOTFIX(this);
  info = nullptr;
}

void SelfUnionData::Clear() {
  HOTFIX(this);
  UnionData::Clear();
}

void UnionDataMgr::Init() {
  HOTFIX(this);
  TechDataMgr.Init();
}

void UnionDataMgr::ClearData() {
  HOTFIX(this);
  BasicData.Clear();
  TechDataMgr.Clear();
  ClearUnionNormalGradeCall();
  CliearUnionGradeNum();
}

void UnionDataMgr::UpdateUnionInfo(const UnionInfoPtr& info) {
  HOTFIX(this, info);
  // Null leaves the old record standing; dropping it is the work of ClearData.
  if (!info) return;
  BasicData.info = info;
  UserDataMgr::Instance()->SetUnionShortName(info->short_name());
  BasicData.SetPlayerScore(info->self_score());
  BasicData.SetUnionScore(info->union_score());
}

const UnionInfo& UnionDataMgr::Info() const {
  HOTFIX(this);
  // The empty record is protobuf's shared default and stays valid. A reference to the real one
  // should not be kept past the next UpdateUnionInfo or ClearData, which let go of it.
  return BasicData.info ? *BasicData.info : UnionInfo::default_instance();
}

void UnionDataMgr::AddUnionGradeNum(int key, int value) {
  HOTFIX(this, key, value);
  UnionGradeNum[key] = value;
}

void UnionDataMgr::CliearUnionGradeNum() {
  HOTFIX(this);
  UnionGradeNum.clear();
}

void UnionDataMgr::AddUnionNormalGradeCall(int key, const std::string& value) {
  HOTFIX(this, key, value);
  UnionNormalGradeCall[key] = value;
}

void UnionDataMgr::ClearUnionNormalGradeCall() {
  HOTFIX(this);
  UnionNormalGradeCall.clear();
}

std::string UnionDataMgr::GetUnionNormalGradeCall(int grade) const {
  HOTFIX(this, grade);
  const auto own = UnionNormalGradeCall.find(grade);
  // A grade without an entry and one with an empty title are treated alike, and both get the
  // standard name.
  return UnionnNormalGradeCallChange(grade, own == UnionNormalGradeCall.end() ? "" : own->second);
}

std::string UnionDataMgr::UnionnNormalGradeCallChange(int normal_grade, const std::string& normal_grade_call) {
  HOTFIX(normal_grade, normal_grade_call);
  // An empty title outside R1 to R5 stays empty, so callers can still get an empty string.
  if (!normal_grade_call.empty() || normal_grade < UnionRGrade::R1 || normal_grade > UnionRGrade::R5)
    return normal_grade_call;
  // Counted from R1 and so independent of the number behind it: the grade two above R1 gives "R3".
  return "R" + std::to_string(normal_grade - UnionRGrade::R1 + 1);
}

std::shared_ptr<const UnionNoticePack> UnionDataMgr::GetUnionNoticePack(int index) const {
  HOTFIX(this, index);
  return index >= 0 && index < int(unionAnnouncePack.size()) ? unionAnnouncePack[index] : nullptr;
}

std::string UnionDataMgr::GetFlagName(const std::string& flag) {
  HOTFIX(flag);
  // Pads to two digits: "7" gives TY_QiZhi07 and "12" gives TY_QiZhi12. An empty flag would give
  // the bare prefix, which GetFlagNameOrDefault prevents.
  return (flag.size() == 1 ? "TY_QiZhi0" : "TY_QiZhi") + flag;
}

std::string UnionDataMgr::DefaultFlagName() {
  HOTFIX();
  return "TY_QiZhi01";
}

std::string UnionDataMgr::GetFlagNameOrDefault(const std::string& flag) {
  HOTFIX(flag);
  return flag.empty() ? DefaultFlagName() : GetFlagName(flag);
}

std::string UnionDataMgr::GetFlagNameByLanType(int lang) {
  HOTFIX(lang);
  // Searched by hand: a new alliance has language 0, which is no row and no fault.
  for (auto& row : TableDataMgr::GetTable<LanguageTypeTable>()->GetAllData())
    if (row->id() == lang) return row->nationalflag();
  // Also the flag for any other language without a row.
  return "YuYan_English";
}

std::string UnionDataMgr::LangType(int lang) {
  HOTFIX(lang);
  // The numbering starts at -1, hence the shift by one: -1 is AllLanguage, 0 English and 7 French.
  // The bounds in the test below must change together with this list.
  constexpr const char* kKeys[] = {"AllLanguage", "English", "SimplifiedChinese", "Arabic", "Japanese",
                                   "Korean",      "Spanish", "Portuguese",        "French"};
  return UIUtil::XLAT(lang >= -1 && lang <= 7 ? kKeys[lang + 1] : "中文");
}

}  // namespace KorvGame
