#pragma once
// The records of the welfare centre's offers.

#include <optional>

#include "config/PurchaseTables.h"
#include "config/WelfareTables.h"
#include "config/WelfareType.h"
#include "protocol/Welfare.pb.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

using PB::Proto::FestivalSuperGiftPush, PB::Proto::FreeDailyDealPush, PB::Proto::GoldAccumutedTopUpPush,
    PB::Proto::ItemsField, PB::Proto::SingleBill;

// SingleBill.state
namespace BillState {
enum State : int { Open = 0, Reached = 1, Received = 2 };
}

struct WelfareConst {};

// An entry of the centre's list.
struct WelfareVO {
  explicit WelfareVO(std::shared_ptr<const WelfarePB> row) : WelfareData(row), Type(WelfareType(row->id())) {
    HOTFIX_CONSTRUCTED(this, row);
  }
  std::shared_ptr<const WelfarePB> WelfareData;
  WelfareType Type;
};

// A banner.
struct CarouselsVO {
  explicit CarouselsVO(const WelfarePB& row)
      : Type(WelfareType(row.id())), Picture("Textures/Activity/" + row.picture()) {
    HOTFIX_CONSTRUCTED(this, row);
  }
  WelfareType Type;
  std::string Picture;
};

struct SignInDailyVO {
  bool IsReceive = false;
  std::optional<google::protobuf::RepeatedPtrField<ItemsField>> Items;  // none until the server has told
};

// A card that gives gold every day while it runs.
struct MonthCardVO {
  explicit MonthCardVO(std::shared_ptr<const MonthCardPB> row) : ID(row->id()), Data(row) {
    HOTFIX_CONSTRUCTED(this, row);
  }
  void UpdateVO(const PB::Proto::MonthCardInfo& info) {
    HOTFIX(this, info);
    IsBuy = TimeDataMgr::Instance()->ServerTime() < info.remain_time();
    IsReceive = info.is_draw();
    RemainTime = info.remain_time();
  }

  int ID;
  bool IsBuy = false, IsReceive = false;
  int RemainTime = 0;  // the moment at which it ends
  std::shared_ptr<const MonthCardPB> Data;
};

// What the growth fund pays at one level of the castle.
struct GrowthFundVO {
  explicit GrowthFundVO(const PB::Proto::GrowthFundItem& item)
      : ID(item.id()), IsReceive(item.is_received()), NeedCastleLv(item.need_castle_lv()), Rewards(item.rewards()) {
    HOTFIX_CONSTRUCTED(this, item);
  }
  int ID;
  bool IsReceive;
  int NeedCastleLv;
  google::protobuf::RepeatedPtrField<ItemsField> Rewards;
};

}  // namespace KorvGame
