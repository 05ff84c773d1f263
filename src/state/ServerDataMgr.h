#pragma once
// The player's city as the game server last told it: buildings, everything he holds, soldiers, workers, land. Services
// write here when their replies and pushes arrive; everybody reads. Only item counts are announced from here.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "protocol/CityRecords.pb.h"
#include "util/Hotfix.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame {

namespace PB::Table {
class ItemPB;
}

using PB::Proto::AttrKV, PB::Proto::BuildInfo, PB::Proto::BuildPeopleInfo, PB::Proto::ItemsField, PB::Proto::Progress,
    PB::Proto::SoldierInfo;

// The records of a received message.
template <class T>
using Received = google::protobuf::RepeatedPtrField<T>;

// Counters that are items of their own.
namespace ItemBaseType {
enum Type : int {
  Food = 1100001,
  Wood = 1100002,
  Iron = 1100003,
  Silver = 1100004,
  Gold = 1100005,
  IdlePeople = 1100006,
  VIPExp = 1100007,
  Steel = 1100008,
  DicechipOne = 1100009,
  DicechipTwo = 1100010,
  LordExp = 1100011,
  LionExp = 1100012,
  CityDefense = 1100013,
  LordPhysical = 1100014,
  ProducePeople = 1100015,
  LionAtkPoint = 1100016,
  LionDefPoint = 1100017,
  PVECount = 1100022,
  WishTreeProp = 1101109,
  GoldMineCore = 1103071,
  GloryCount = 1104060,
};
}  // namespace ItemBaseType

// Where an item is kept (ItemPB.PosType).
namespace PosTypeDefine {
enum Type : int { BASE_RES = 0, PROP_BAG = 1, EQUIP = 2, INVENTORY = 3 };
}

// SoldierPB.Type
enum class SoldierType : int { Cavalry = 1, Infantry = 2, Archer = 3, Chariot = 4, Trap = 5 };

// Land outside the walls, opened as a whole.
struct OutCityLandGroup {
  bool bOpen = false;
  int areaID = 0;
  std::vector<int> positionIDLst;
};

class ServerDataMgr : public Singleton<ServerDataMgr> {
 public:
  using BuildInfoPtr = std::shared_ptr<BuildInfo>;
  using ItemPtr = std::shared_ptr<ItemsField>;
  using SoldierList = std::vector<std::shared_ptr<SoldierInfo>>;

  // ---- buildings, by their position ----
  void UpdateBuildInfoDic(const Received<BuildInfo>& list);  // those that are not in it stay
  void UpdateBuildInfo(const BuildInfo& info);
  const OrderedMap<int, BuildInfoPtr>& GetBuildInfoDic() const;
  BuildInfoPtr GetBuildInfo(int positionId) const;
  // The first of its kind; none as soon as a building before it has no row in the level table.
  BuildInfoPtr GetBuildInfoByBuildType(int buildType) const;
  std::vector<BuildInfoPtr> GetBuildInfoListByBuildType(int buildType) const;
  void RemoveBuildInfo(int positionId);

  // ---- items ----
  void UpdateItemInfoDic(const Received<ItemsField>& list);    // counts as they are, without a word
  void ResetItemInfoDic(const Received<ItemsField>& list);     // counts as they are now
  void RegulateItemInfoDic(const Received<ItemsField>& list);  // changes of counts; equipment is counted elsewhere
  ItemPtr GetItemInfo(int id) const;
  void GetItemInfo(int id, ItemPtr& itemsField) const;  // one with count 0 for what the player doesn't hold
  int GetItemInfoNum(int id) const;
  int GetItemInfoBaseNum(int type) const;  // never below 0
  std::vector<ItemPtr> GetItemInfoFromType(int type) const;
  std::vector<ItemPtr> GetItemInfoFromTypeAndSub(int type, int subType) const;
  std::vector<ItemPtr> GetItemsByPosType(int posType) const;

  // The item, how many are held now, and the change.
  Callbacks<int, int, int> OnItemChanged, OnItemRemoved, OnItemAdded;

  // ---- the lord's attributes ----
  void UpdateHeroAttrDic(const Received<AttrKV>& list);  // replaces them all
  bool GetHeroAttrByID(int id, int& val) const;
  void ClearHeroAttr();

  // ---- soldiers in the city ----
  void UpdateSoliderInfoLst(const Received<SoldierInfo>& soldierInfoLst);
  SoldierList& GetSoldierInfoLst();
  int GetNormalSoldier(SoldierType soldierType) const;  // those that are free to go

  // ---- workers on resource fields ----
  void UpdateResFieldPopulationLst(const Received<BuildPeopleInfo>& list);
  void ZeroResFieldPopulationLst();
  void UpdateResFieldPopulationByID(int id, int curPopulation, const Progress& progress);
  int GetResFieldPopulationByID(int id) const;
  Progress GetResFieldProgressByID(int id) const;

  // ---- land outside the walls ----
  void InitLandGroup();
  void EnableLandGroups(const google::protobuf::RepeatedField<int>& hasOpenedGroupIdLst);  // up to the first unknown id
  bool EnableLandGroup(int groupID);
  bool IsLandGroupOpenByID(int landGroupID) const;
  int GetGridNumByLandGroupID(int landGroupID) const;  // -1 for an unknown one
  const std::vector<int>* GetGridLstByLandGroupID(int landGroupID) const;
  std::vector<int> GetEnabledLandGroupLst() const;
  std::vector<int> GetDisabledLandGroupLst() const;
  std::vector<int> GetEnabledPosIDLst() const;
  std::vector<int> GetDisabledPosIDLst() const;
  int GetExtraLandGroupOpenAmt() const;

  // ---- what gold buildings have yielded ----
  template <class BuildTotalOutput>
  void UpdateOutput(const Received<BuildTotalOutput>& list) {
    HOTFIX(this, list);
    for (auto& output : list) goldHistoryOutputDic_[output.id()] = output.total_num();
  }
  int GetGoldBuildTotalOutput(int server_id) const;

  // Before a login and every reconnection. The lord's attributes stay until the next push.
  void ClearAll();

 private:
  void SetCount(const ItemsField& received, int64_t count);
  std::vector<ItemPtr> HeldItems(const std::function<bool(const PB::Table::ItemPB&)>& wanted) const;
  const OutCityLandGroup* FindGroup(int id, const char* asker) const;
  std::vector<int> LandGroups(bool open) const;
  std::vector<int> Positions(bool open) const;
  std::shared_ptr<BuildPeopleInfo> FindPeople(int id) const;

  OrderedMap<int, BuildInfoPtr> buildInfoDic_;
  std::unordered_map<int, ItemPtr> itemInfoDic_;
  std::unordered_map<int, int> heroAttrDic_;
  SoldierList soldierInfoLst_;
  std::vector<std::shared_ptr<BuildPeopleInfo>> resFieldPopulationLst_;
  OrderedMap<int, OutCityLandGroup> outCityLandGroupDic_;
  std::unordered_map<int, int> goldHistoryOutputDic_;
};

int GoldHeld();  // at this moment; never below 0

}  // namespace KorvGame
