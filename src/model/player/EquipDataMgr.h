#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "core/PlayerStore.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/ItemBase.h"
#include "protocol/Equip.pb.h"
#include "util/OrderedMap.h"

namespace KorvGame {

using PB::Proto::EquipInfo, PB::Proto::MakeEquipChangePush;

// One piece of equipment.
struct EquipVO {
  int ser_id = 0;  // the server's number for this very piece
  int type = 0;    // of its part
  int cfg_id = 0;  // its rows in ItemPB and EquipLvPB
  int num = 0;
};

// MakeEquipChangePush.state
namespace ForgeState {
enum State : int { Forging = 1, Finished = 2 };
}

// The lord's equipment: what he wears and owns, what another lord wears, and what the forge needs and makes.
class EquipDataMgr : public PlayerStore<EquipDataMgr> {
 public:
  using Equips = std::vector<EquipVO>;
  using EquipInfos = google::protobuf::RepeatedPtrField<EquipInfo>;
  using Blocks = std::vector<std::shared_ptr<ItemBase>>;

  // The head of a piece or material, and its lines of attributes.
  struct UpperInfo {
    std::string equipName;
    int equipLvl = -1, equipQuality = 0;
    std::string equipIcon;
    int needTime = 0;
    bool IsEquip() const {
      HOTFIX(this);
      return equipLvl != -1;
    }
  };
  struct LowerInfo {
    std::string attributeDescs, attributeNumbers, Tips;
  };
  // One thing that forging takes.
  struct ItemForgeDependency {
    int cfgId = 0, needNum = 0, stockNum = 0;
    bool PassDepend() const {
      HOTFIX(this);
      return stockNum >= needNum;
    }
  };

  static constexpr std::array all_id{EquipPartID::TouKui, EquipPartID::KaiJia,  EquipPartID::XieZi,
                                     EquipPartID::WuQi,   EquipPartID::ShouTao, EquipPartID::XiangLian};
  std::map<EquipPartID, int> equipIdType;  // the type of each part

  void Init();
  void Clear();

  // ---- worn ----
  void InitActiveEquips(const Equips& equips);
  void AddToActiveEquips(const EquipVO& ev);  // in place of the piece of its type
  void RemoveActiveEquip(const EquipVO& ev);
  Equips AllActiveEquips() const;
  std::optional<EquipVO> GetActiveEquipByType(int type) const;
  std::optional<EquipVO> GetActiveEquipBySvrID(int serId) const;

  // ---- worn by the other lord who is looked at ----
  void InitOthersActiveEquips(const EquipInfos& equips);
  void InitOthersActiveEquips(const Equips& equips);  // an empty list changes nothing
  void AddToOthersActiveEquips(const EquipVO& ev);
  Equips AllOtherActiveEquips() const;
  Equips GetOtherLordActiveEquips() const;
  std::optional<EquipVO> GetOthersActiveEquipByType(int type) const;

  // ---- owned ----
  void AddToEquipBag(const EquipVO& ev);
  void AddToEquipBag(const Equips& equips);
  void RemoveFromEquipBag(const EquipVO& ev);
  void UpdateItem(const google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>& items);  // a push of changes
  std::optional<EquipVO> GetEquipBySerID(int serId) const;
  Equips GetEquipsByCfgID(int cfgId) const;
  Equips GetEquipsByType(int type) const;
  Equips AllEquipsBag() const;  // with the worn ones, each piece once
  int TotalCount() const;
  void SortAllEquips();
  Blocks GetEquipsBagData();
  Blocks GetBlockData(int row, int columns);  // rows from 1; none past the end

  // ---- forged and not yet looked at ----
  void AddNewArrive(int serId);
  bool FetchNewArrive(int serId);  // says so once
  bool ExistingNewArrive(int serId) const;

  // ---- parts and sets ----
  static int GetPartTypeByCfgID(int cfgId);  // -1 without a row
  EquipPartID GetEquipPartIdByType(int type) const;
  static int GetGroupId(int cfgId);  // EquipGroupPB.ID; 0 without a row
  void UpdateGroupDic();
  int GetGroupNum(int groupId) const;  // how many of the set are worn, as last counted

  static EquipVO GetEquipVO(const EquipInfo& info);
  static Equips GetEquipVO(const EquipInfos& infos);
  static EquipInfo GetEquipInfo(const EquipVO& ev);
  Equips GetTestEquips() const;
  std::vector<EquipInfo> GetTestEquipsInfo() const;

  // ---- as windows show them (EquipDisplay.cpp); by configuration also for materials ----
  int GetCfgID(int serId, bool otherLord) const;  // a number that names no piece comes back as it is
  static std::shared_ptr<const ItemPB> GetItemInfo(int cfgId, std::string& desc);
  std::optional<UpperInfo> GetUpperInfoBySvrId(int serId, bool otherLord) const;
  std::optional<LowerInfo> GetLowerInfoBySvrId(int serId, bool otherLord) const;
  static std::optional<UpperInfo> GetUpperInfoByCfgId(int cfgId);
  static std::optional<LowerInfo> GetLowerInfoByCfgId(int cfgId);
  static std::string GetAttributeNumber(std::string_view value, bool isPercent);

  // ---- the forge (EquipForge.cpp) ----
  EquipInfo collectableEquip;
  Equips GetForgeItemsList(int lordLevel, EquipPartID part) const;  // both ids are the configuration's
  bool CheckForgeDependency(int cfgId);                             // counts the stocks anew
  void ResetForgeDependency(int cfgId);
  int CheckSingleEquipDependency(int cfgId) const;
  int CheckMaterialStockNum(int itemId) const;
  void AddToForgeDependency(int cfgId, const ItemForgeDependency& need);
  bool PassForgeDependency(int cfgId) const;
  const std::map<int, std::vector<ItemForgeDependency>>& ForgeDependency() const;
  std::optional<ItemForgeDependency> GetItemDependInfor(int cfgId, int index) const;
  void SetSvrPush(const MakeEquipChangePush& push);
  std::shared_ptr<const MakeEquipChangePush> GetSvrPush() const;  // none: the forge is free
  void ClearSvrPush();

 private:
  using Pieces = OrderedMap<int, EquipVO>;  // by ser_id
  void ReadEquipIdType();
  Equips Sorted(Equips equips) const;

  std::shared_ptr<const MakeEquipChangePush> svrPushEquipInfo;
  Pieces ActiveEquips, OthersActiveEquips, EquipsBag;
  std::set<int> NewArrivals;
  std::map<int, std::set<int>> type_num_dic;  // the worn configurations of each set
  std::optional<Equips> SortedAllEquipsBag;
  std::map<int, std::vector<ItemForgeDependency>> _forgeDependency;
};

using UpperInfo = EquipDataMgr::UpperInfo;
using LowerInfo = EquipDataMgr::LowerInfo;

}  // namespace KorvGame
