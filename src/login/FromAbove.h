#pragma once
// What the login needs of the floors above it.

#include <google/protobuf/repeated_field.h>

#include "core/Above.h"
#include "core/ChannelType.h"
#include "engine/Math.h"
#include "login/GameServerMgr.h"
#include "net/GameServerProxy.h"
#include "protocol/Session.pb.h"
#include "ui/UIMgr.h"

namespace KorvGame::Above {

using PB::Proto::BuildInfo, PB::Proto::RoleVipInfo, PB::Proto::SystemSetInfo;

// The loading pipeline. The login window, or the token, starts it with the first step; the login service's reply lets
// it go on with the second.
namespace GameLoadMgr {
inline Operation<void()> CopyBuiltinResources, CheckVersionUpdate;
}

// The phone's host activity: the channel it was installed from, and its own way of signing in.
namespace AndroidMyActivity {
inline Operation<ChannelType()> Channel{[] { return ChannelType::Google; }};
inline Operation<void()> BeginLoginInstagram;
}  // namespace AndroidMyActivity

// A fresh list of kingdoms, by number.
using Kingdoms = const KorvGame::GameServerMgr::ServerList&;
namespace GlobalWorldMapDataMgr {
inline Operation<void(Kingdoms)> UpdateData;
}

// Whether a text holds a word that nobody may write.
namespace IllegalWordsUtils {
inline Operation<bool(const std::string& content)> WarningIllegalWords;
}

// ---- at every connection: stores begin anew, then the first queries. LoginMediator has their order ----
namespace MailMgr {
inline Operation<void()> Init;
}
namespace MapMarkMgr {
inline Operation<void()> Init;
}
namespace BagMgr {
inline Operation<void()> Init;
}
namespace ChatDataCenter {
inline Operation<void()> Init;
}
namespace UnionDataMgr {
inline Operation<void()> Init;
}
namespace TechMgr {
inline Operation<void()> Init;
}
namespace LionDataCenter {
inline Operation<void()> Init;
}
namespace ActivityDataCenter {
inline Operation<void()> Init;
}
namespace EquipDataMgr {
inline Operation<void()> Init;
}
namespace UnionHelper {
inline Operation<void()> Init;
}

namespace BagProxy {
inline Operation<void(int type)> SendQueryBagReq;
}
namespace ChatProxy {
inline Operation<void(bool isShowBlackList)> SendBlackListReq;
inline Operation<void(int channelId)> SendChatHistoryReq;
inline Operation<void()> SandNoticeHistoryReq, SendPrivateIdsReq;
}  // namespace ChatProxy
namespace MailProxy {
inline Operation<void()> SendQueryRemindReq;
}
namespace MapMarkProxy {
inline Operation<void()> SendFetchMarkReq;
}
namespace TaskProxy {
inline Operation<void()> SendQueryTaskListReq;
}
namespace UnionGiftProxy {
inline Operation<void()> SendQueryPersonalGiftListReq, SendQueryUnionGiftListReq;
}
namespace LionProxy {
inline Operation<void()> SendLionListReq;
}
namespace ActivityChargeProxy {
inline Operation<void(int typeIndex)> SendAffordGiftReq;
inline Operation<void()> SendDailyDiscountReq, SendRechargeDiscountReq;
}  // namespace ActivityChargeProxy
namespace EquipProxy {
inline Operation<void()> SendActiveEquipsReq;
}
namespace ActivityCentricProxy {
inline Operation<void()> Send7DayEndTimeReq;
}
namespace PVEProxy {
inline Operation<void()> SendPVEStageListReq;
}
namespace ResTowerProxy {
inline Operation<void()> SendResTowerActReq;
}

// ---- in the game: what the server's reply says goes to the stores, then the second queries ----
using Buildings = const google::protobuf::RepeatedPtrField<BuildInfo>&;
namespace SetDataMgr {
inline Operation<void(const SystemSetInfo&)> Init;
inline Operation<std::shared_ptr<SystemSetInfo>()> systemSetInfo;  // none before the first entry
}  // namespace SetDataMgr
namespace VIPDataMgr {
inline Operation<void(const RoleVipInfo&)> UpdateVipInfo;
}
namespace TileGridDataMgr {
inline Operation<void(int id, Vec2 position)> SetSelfCastle;  // SelfCastleID and SelfCastlePos
inline Operation<Vec2()> CurrentCenterPos;
}  // namespace TileGridDataMgr
namespace ResFieldMgr {
inline Operation<void(Buildings)> InitData;
}

namespace GiftBagProxy {
inline Operation<void()> SendOnLineGiftReq;
}
namespace MarchProxy {
inline Operation<void()> SendMarchQueueInfoReq;
}
namespace MapProxy {
inline Operation<void()> SendReconEntityListReq;
inline Operation<void(Vec2 center)> SendUpdateViewReq;
}  // namespace MapProxy
namespace WelfareProxy {
inline Operation<void()> SendFreshGrowthFundReq, SendSingleBillActReq;
}
namespace WelfareDataMgr {
inline Operation<void()> Init;
}

namespace NewbieGuideDataMgr {
inline Operation<void(const google::protobuf::RepeatedField<int>&finishList)> Init, SetFinishList;
inline Operation<void()> Close;
inline Operation<bool()> IsOpenNewbieGuide;
inline Operation<void(bool)> SetIsOpenNewbieGuide;
}  // namespace NewbieGuideDataMgr

// ---- back in the game: the scene that is shown is built anew ----
namespace CitySceneController {
inline Operation<void(bool isReconnect)> InitControlObj;
}
namespace PVESceneController {
inline Operation<void()> InitControlObj;
}

}  // namespace KorvGame::Above
