#pragma once
// The notifications of equipment and forge.

#include "core/Notice.h"
#include "engine/SceneObject.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/RingButtons.h"
#include "ui/TipsNotifyPublic.h"

namespace KorvGame {

class StorageBlockView;

// Helmet, armour, shoes, weapon, gloves, necklace.
enum class EquipPartID {
  None = 0,
  TouKui = 201,
  KaiJia = 202,
  XieZi = 203,
  WuQi = 204,
  ShouTao = 205,
  XiangLian = 206
};

// The two tabs of the storehouse: materials and pieces.
enum class WIN_TYPE { INVENTORY = 0, EQUIPPING = 1 };

namespace EquipNotifyPub {

inline constexpr Notice<> UPDATE_LORD_ACTIVE_EQUIP_LIST{"UPDATE_LORD_ACTIVE_EQUIP_LIST"};
inline constexpr Notice<> QUERY_OTHER_LORD_ACTIVE_EQUIP_LIST{"QUERY_OTHER_LORD_ACTIVE_EQUIP_LIST"};
inline constexpr Notice<> WEAR_EQUIP_RESP{"WEAR_EQUIP_RESP"};
inline constexpr Notice<> TAKE_OFF_EQUIP_RESP{"TAKE_OFF_EQUIP_RESP"};
inline constexpr Notice<WIN_TYPE> EQUIPS_BAG_PUSH_UPDATED{"EQUIPS_BAG_PUSH_UPDATED"};

// With the type of a part.
inline constexpr Notice<int> OPEN_EQUIP_WINDOW{"OPEN_EQUIP_WINDOW"};
inline constexpr Notice<int> UPDATE_EQUIP_LIST_RESP{"UPDATE_EQUIP_LIST_RESP"};
inline constexpr Notice<int> OPEN_FORGE_EQUIP_WINDOW{"OPEN_FORGE_EQUIP_WINDOW"};

// With the configuration that is to be forged.
inline constexpr Notice<int> OPEN_FORGE_EQUIP_DEPEND_WINDOW{"OPEN_FORGE_EQUIP_DEPEND_WINDOW"};
inline constexpr Notice<int> OPEN_FORGE_DEPENDENCY_WINDOW{"OPEN_FORGE_DEPENDENCY_WINDOW"};
inline constexpr Notice<int> REQ_FORGE_EQUIP{"REQ_FORGE_EQUIP"};

inline constexpr Notice<EquipPartID> UPDATE_FORGE_EQUIP_LIST{"UPDATE_FORGE_EQUIP_LIST"};
inline constexpr Notice<> PUSH_FORGEING_ON_FORGEWINDOW{"PUSH_FORGEING_ON_FORGEWINDOW"};
inline constexpr Notice<> OPEN_STOREHOUSE_WINDOW{"OPEN_STOREHOUSE_WINDOW"};
inline constexpr Notice<Ref<StorageBlockView>> UPDATE_STOREHOUSE_HIGHLIGHTS{"UPDATE_STOREHOUSE_HIGHLIGHTS"};

// The city's ring and its speed-up windows share these.
using CityNotifyPublic::GOLD_FINISH_FORGE_EQUIP, CityNotifyPublic::PROP_ACC_FORGE_EQUIP;
inline constexpr const auto& DUAN_ZAO = CityNotifyPublic::WB_DUAN_ZAO;

// Global events of a held set button: the set, and the button's row.
inline constexpr Notice<int, Ref<SceneObject>> EquipBlockPressed{"EquipBlockPressed"};
inline constexpr Notice<int> EquipBlockReleased{"EquipBlockReleased"};
using KorvGame::EquipBlockTipsForceClose;

}  // namespace EquipNotifyPub
}  // namespace KorvGame
