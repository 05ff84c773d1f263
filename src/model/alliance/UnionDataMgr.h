#pragma once
// The player's own alliance as the server last told it. Names and texts are kept raw: escape them where they are drawn.

#include <map>
#include <string>

#include "core/PlayerStore.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/alliance/UnionTechMgr.h"
#include "protocol/UnionRecords.pb.h"
#include "util/Property.h"

namespace KorvGame {

using PB::Proto::UnionInfo, PB::Proto::UnionNoticePack;

// Holds an alliance's record, which is replaced as a whole and never edited.
class UnionData {
 public:
  UnionInfoPtr info;  // none after every reconnection, until the server tells it again

  virtual ~UnionData() = default;
  virtual void Clear();
};

// The same with the points, which Clear leaves alone.
class SelfUnionData : public UnionData {
  KORV_STORED(int, PlayerScore);
  KORV_STORED(int, UnionScore);

 public:
  void Clear() override;
};

// A row of the alliances' ranking.
struct UnionRankVO {
  int UnionID = 0, Ranking = 0, Flag = 0;
  std::string UnionName, UnionAbbr, UnionLeaderName;
  int64_t Val = 0;
};

class UnionDataMgr : public PlayerStore<UnionDataMgr> {
 public:
  SelfUnionData BasicData;
  UnionTechMgr TechDataMgr;
  std::map<int, int> UnionGradeNum;                 // the most members of each grade
  std::map<int, std::string> UnionNormalGradeCall;  // what the alliance calls its grades

  void Init();
  void ClearData();
  void UpdateUnionInfo(const UnionInfoPtr& info);
  const UnionInfo& Info() const;  // BasicData.info, or an empty record

  void AddUnionGradeNum(int key, int value);
  void CliearUnionGradeNum();
  void AddUnionNormalGradeCall(int key, const std::string& value);
  void ClearUnionNormalGradeCall();
  std::string GetUnionNormalGradeCall(int grade) const;
  // The title as it is, or "R1" to "R5" for an empty one.
  static std::string UnionnNormalGradeCallChange(int normal_grade, const std::string& normal_grade_call);

  KORV_PROPERTY(UnionNoticeList, UnionAnnouncePack, unionAnnouncePack)
  std::shared_ptr<const UnionNoticePack> GetUnionNoticePack(int index) const;  // from 0

  static std::string GetFlagName(const std::string& flag);
  static std::string DefaultFlagName();
  static std::string GetFlagNameOrDefault(const std::string& flag);
  static std::string GetFlagNameByLanType(int lang);
  static std::string LangType(int lang);  // by a numbering of its own, not LanguageType

 private:
  UnionNoticeList unionAnnouncePack;
};

}  // namespace KorvGame
