#pragma once
// The alliance's wars as the server last told them, and how the windows read a fight's report.

#include <map>
#include <optional>

#include "core/PlayerStore.h"
#include "engine/SceneObject.h"
#include "protocol/Rally.pb.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

namespace PB::Table {
class WorldPB;
}

using PB::Proto::FightingReport, PB::Proto::FigthingLog, PB::Proto::TroopInfo;

enum class MassMarchStateEnum { None = 0, Marching = 1, MassAttack = 2, MassDefend = 3, MassAid = 4 };
enum class MassTypeEnum { None = 0, Player = 1, Circle = 2 };  // Circle: anything but a castle
enum class MassStateEnum { None = 0, Attack = 1, Defend = 2, Dismantling = 3, Dismantled = 4, GroupAid = 5 };

// One rally, with its opposing side.
struct MassInfoVO {
  int MassID = 0;
  MassMarchStateEnum MarchState = MassMarchStateEnum::None;
  std::string EnemyName;  // label text
  Vec2 Pos;
  int CfgID = 0;
  Received<TroopInfo> TroopLst;  // the launcher's first
  int LauncherID = 0;
  int TimeStamp = 0;  // when the present step ends
  int MassPerLimit = 0, MassSoldierLimit = 0;
  Progress ProgressInfo;
  int EnemyEntityId = 0;
  int ActionType = 0;
  Vec2 GatherPos;  // the launcher's castle
};
using MassInfoVOPtr = std::shared_ptr<MassInfoVO>;

// One side of a fight. What the report doesn't tell stays empty.
struct MassHeadVO {
  MassTypeEnum MassType = MassTypeEnum::None;
  Vec2 Pos;
  std::string Name;  // label text
  std::optional<PB::Proto::BitPlayer> FirstPlayer, SecondPlayer;
  std::shared_ptr<const PB::Table::WorldPB> PBData;
  int PersonAmt = 0;
  int MapEntityID = 0;  // of the opposing side only
};

struct MassStateVO {
  MassStateEnum StateType = MassStateEnum::None;
  int Time = 0;  // when the present step ends
};

// One member of a rally.
struct MassDetailVO {
  TroopInfo Info;
  MassMarchStateEnum MarchState = MassMarchStateEnum::None;
  int LauncherID = 0, MassID = 0;
};

// The rally that the player is about to join.
struct JoinMassVO {
  int MassID = 0;
  int MaxSoldierAmt = 0;  // room that is left; may be below 0
  int EnemyEntityId = 0;
  int ActionType = 0;
  std::string TargetName, TargetPos;  // label texts
  Vec2 GatherPos;                     // the launcher's castle, to which the troops go first
};

// A line of the war record. The names are as their owners typed them.
struct FightRecordVO {
  bool IsAttack = false, IsMemberWin = false;
  std::string MemberName, MemberUnionName, EnemyName, EnemyUnionName;
  int CreateTime = 0;
};

// Sprites.
struct MassConst {
  static constexpr const char *GreenStrip = "TY_GreenDitiao", *RedStrip = "TY_Ditiaokuang", *ArrowToR = "TY_JinGongL",
                              *ArrowToL = "TY_JinGongR", *DefaultAvatar = "JJ_MoRen", *NoSprite = "None",
                              *AddSprite = "TY_TianJia", *DefenseSprite = "item_defense", *AttackSprite = "item_attack";
};

class MassDataMgr : public PlayerStore<MassDataMgr> {
 public:
  std::vector<FightingReport> FightingLst;
  std::map<int, Ref<SceneObject>> Dict;  // the list window's rows of joint marches, by their fight
  bool IsShowMassDetailFromMap = false;  // the next list opens the rally below
  int MassIDFromMap = 0;
  int CurFightRecordPage = 0;  // the last one received

  const std::vector<int>& TimeLst() const;  // minutes that a rally may gather
  const FightingReport* GetFightReportByMassID(int MassID) const;
  void RemoveFight(int id);  // with its row's entry

  // ---- the war record ----
  const std::vector<FigthingLog>& FightRecordLst() const;
  void AddFightRecordData(const Received<FigthingLog>& logs);
  void ResetFightRecord();
  const FigthingLog* GetFightRecordByIndex(int index) const;
  static std::optional<FightRecordVO> CreateFightRecordVO(const FigthingLog& log);

  // ---- calling a marching rally back ----
  int MassRecallItemID();
  int MassRecallItemCount();
  int MassRecallItemPrice();

  // ---- reading a report ----
  static int CalSoldierAmt(const TroopInfo& troop);
  static bool IsRemove(const FightingReport& report);  // it is over
  static bool IsMarching(const FightingReport& report);
  static bool IsMassBehavior(int type);        // a joint march
  static bool IsCorrespondMassItem(int type);  // shown like one
  static bool IsDismantle(int type);
  static bool IsCastle(int type);
  static bool IsUnionBuild(int type);
  static bool CheckAtkIsMember(const FightingReport& report);
  static MassMarchStateEnum GetMassMarchState(const FightingReport& report);
  static MassInfoVOPtr CreateMassInfoVO(const FightingReport& report);
  static MassHeadVO CreateOwnVO(const FightingReport& report);
  static MassHeadVO CreateEnemyVO(const FightingReport& report);
  static MassStateVO CreateStateVO(const FightingReport& report);

 private:
  int mMassRecallItemID = 0;
  const std::vector<int> mTimeLst{5, 15, 30, 60};
  std::vector<FigthingLog> mFightRecordLst;
};

}  // namespace KorvGame
