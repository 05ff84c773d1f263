/*
 * Puts the services, commands and window controllers together in one facade, and renews what
 * belongs to a player when another one comes. Features hand in factories by name through the
 * Provide methods; the constructor walks the ordered lists of names and registers those that have
 * a factory. Instance makes the facade at its first call and ties StartOver to
 * SessionEvents::OnAnotherPlayer. StartOver removes controllers before services, runs OnStartOver,
 * then adds them again in the constructor's order. Factories therefore have to be provided before
 * the first Instance call. Scripts reach the same facade through two operations.
 */
#include "core/AppFacade.h"

#include <list>
#include <span>

#include "core/Command.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "core/Proxy.h"
#include "core/SessionEvents.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

// The order is behaviour: whoever registers first hears a notification first. One name a line, so that two branches can
// add theirs.

// The game-server services.
constexpr const char* kProxies[] = {"LoginServerProxy",
                                    "GameServerProxy",
                                    "MarketProxy",
                                    "CDKeyProxy",
                                    "EditBattleProxy",
                                    "RoleCreateProxy",
                                    "MassProxy",
                                    "NewbieGuideProxy",
                                    "PvtSoldierProxy",
                                    "RankProxy",
                                    "UnionProxy",
                                    "PrivilegeProxy",
                                    "HeroProxy",
                                    "ResFieldProxy",
                                    "MedicalTentProxy",
                                    "LordDetailProxy",
                                    "TroopDetailProxy",
                                    "WallProxy",
                                    "TrainProxy",
                                    "BagProxy",
                                    "CityInfoProxy",
                                    "CityProxy",
                                    "MailProxy",
                                    "MapMarkProxy",
                                    "ShopProxy",
                                    "TowerProxy",
                                    "UnlockLandGroupProxy",
                                    "TaskProxy",
                                    "ChatProxy",
                                    "UnionGiftProxy",
                                    "DailyTaskProxy",
                                    "WorldMapProxy",
                                    "LordTalentProxy",
                                    "PVEProxy",
                                    "WishTreeProxy",
                                    "SetProxy",
                                    "UnionDonateRankProxy",
                                    "ActivityChargeProxy",
                                    "SubscribeProxy",
                                    "ResTowerProxy",
                                    "MapProxy",
                                    "MarchProxy",
                                    "MapUnionProxy",
                                    "GiftBagProxy",
                                    "VIPProxy",
                                    "TechProxy",
                                    "LionProxy",
                                    "SearchWorldProxy",
                                    "ActivityCneterProxy",
                                    "EquipProxy",
                                    "ActivityCentricProxy",
                                    "WelfareProxy"};

// Notifications that run a command.
constexpr std::pair<NoticeName, const char*> kCommands[] = {
    {NotifyPublic::SHOW_LOGIN_IN_WINDOW, "ShowLoginWinCommand"},
    {NotifyPublic::GoToCity, "GoToCityCommand"},
    {NotifyPublic::GoToMap, "GoToMapCommand"},
    {NotifyPublic::GoToMapGuide, "GoToMapGuideCommand"},
    {NotifyPublic::GoToPVEStage, "GoToPVEStageCommand"},
};

// Window controllers before the city's own.
constexpr const char* kMediators[] = {"AccountMediator",
                                      "NetWorkMediator",
                                      "LoginMediator",
                                      "ServerListMediator",
                                      "InjPWRSelMed",
                                      "CDKeyMediator",
                                      "EditBattleMediator",
                                      "MassSetTimeMediator",
                                      "MassMediator",
                                      "MassDetailMediator",
                                      "FightRecordMediator",
                                      "ActivityCenterMediator",
                                      "GoldActivityMediator",
                                      "BoxAwardShowMediator",
                                      "RankAwardMediator",
                                      "AccumulativeSignMediator",
                                      "LordhonourMediator",
                                      "ActivityMISCMediator",
                                      "SuperGiftDetailMediator",
                                      "DailyGiftDetailMediator",
                                      "WelfareMediator",
                                      "SignInDailyMediator",
                                      "MonthCardMediator",
                                      "MonthCardDetailMediator",
                                      "FirstAndCityMediator",
                                      "GrowthFundMediator",
                                      "ActivitySevenDayMediator",
                                      "RechargeActivityMediator",
                                      "RechargeGoldActivityMediator",
                                      "AccumulationCostMediator",
                                      "ShareActivityMediator",
                                      "ExchangeActivityMediator",
                                      "ExchangeBoxAwardsMediator",
                                      "ChristmasActivityMediator",
                                      "ChristmasKeyGiftPanelMediator",
                                      "LuckyDrawActivityPanelMediator",
                                      "LuckyAwardsPopupMediator",
                                      "SystemSettingMediator",
                                      "AccountSettingMediator",
                                      "AccountServerListMediator",
                                      "BindAccountMediator",
                                      "SwitchAccountMediator",
                                      "LanguageSetMediator",
                                      "MsgInformSetMediator",
                                      "OptionsSetMediator",
                                      "PrivacyServiceTermsMediator",
                                      "GuideContentMediator",
                                      "FestivalSuperGiftPanelMediator",
                                      "RankMainMediator",
                                      "RankDetailMediator",
                                      "NewbieVideoMediator",
                                      "NewbieGuideMediator",
                                      "OnLineAwardMediator",
                                      "GiftBagMainMediator",
                                      "SignInDayMediator",
                                      "NewGiftBagMediator",
                                      "AcceConfirmMediator",
                                      "MoreInfoMediator",
                                      "PropAccelerateMediator",
                                      "GoldCoinAcceMediator",
                                      "HelpMediator",
                                      "NavMediator",
                                      "ResNavMediator",
                                      "FormationMediator",
                                      "DepotWorkerMediator",
                                      "MainMediator",
                                      "UnionCreateMediator",
                                      "UnionSearchMediator",
                                      "UnionInviteMediator",
                                      "UnionMainMediator",
                                      "UnionSetConditionMediator",
                                      "UnionManageMediator",
                                      "UnionSetDeclarationMediator",
                                      "UnionMemberMediator",
                                      "UnionPermisssionMeditor",
                                      "UnionSetNameMeditor",
                                      "UnionSetShortNameMediator",
                                      "UnionSetLanguageMediator",
                                      "UnionSetAppellationMediator",
                                      "UnionSetAnnouncementMediator",
                                      "UnionSetFlagMediator",
                                      "UnionSpecialGradeMediator",
                                      "UnionMemberSetMediator",
                                      "UnionNormalGradeMediator",
                                      "UnionQuitMediator",
                                      "UnionManageInviteMediator",
                                      "UnionApproveMemberMediator",
                                      "UnionAnnouncementMediator",
                                      "UnionShopMediator",
                                      "UnionBuyItemMediator",
                                      "UnionTechTreeMediator",
                                      "UnionDonateMediator",
                                      "UnionDonateDisplayMediator",
                                      "UnionHelpMeditor",
                                      "UnionInformationMediator",
                                      "UnionDonateRankMediator",
                                      "UnionReplaceBossPopupMediator",
                                      "UnionResAssistMediator",
                                      "RoleCreateMediator",
                                      "ResFieldMediator",
                                      "ResourceExplainPanelMediator",
                                      "MedicalTentHealMediator",
                                      "MedicalTentFireHurtMediator",
                                      "OtherLordDetailMediator",
                                      "LordDetailMediator",
                                      "LordProfileMediator",
                                      "LordChangeNameMediator",
                                      "LordChangeIconMediator",
                                      "UpgradePromptMediator",
                                      "LordTalentMediator",
                                      "LordTalentDetailMediator",
                                      "SystemTipsMediator",
                                      "UnionGiftMediator",
                                      "UnionGiftDetailMediator",
                                      "UnionGiftRewardRecordMediator",
                                      "DailyTaskMediator",
                                      "BoxRewardDetailMediator",
                                      "DailyTaskDetailMediator",
                                      "WishTreeMediator",
                                      "TroopDetailMediator",
                                      "WallDefendMediator",
                                      "WallFixConfirmMediator",
                                      "TaskMainMediator",
                                      "TaskDetailMediator",
                                      "BagShopMainMediator",
                                      "BagTipsMediator",
                                      "BagUseItemMediator",
                                      "BagComposeItemMediator",
                                      "BagRewardItemMediator",
                                      "BlockTipsMediator",
                                      "ShopBuyItemMediator",
                                      "ResSupplyMediator",
                                      "CityGainMainMediator",
                                      "CityGainUsePropMediator",
                                      "CityInfoMainMediator",
                                      "TowerMediator",
                                      "TowerSpyMediator",
                                      "TowerArmyDetailMediator",
                                      "TowerResTradeMediator",
                                      "MailMagicoreMed",
                                      "MailGatherMediator",
                                      "MailParamsReportMediator",
                                      "MailFightReportlMediator",
                                      "MailSeeSuccessMediator",
                                      "MailResSupportMediator",
                                      "MailBeSeeMediator",
                                      "MailWriteMediator",
                                      "MailPlayerDialogMediator",
                                      "MailSpyBuildMediator",
                                      "MailMainMediator",
                                      "MailEntryMediator",
                                      "MailMonsterMediator",
                                      "MailInvitedTransferMediator",
                                      "BlacklistMediator",
                                      "ChatMediator",
                                      "ChatMainMediator",
                                      "ChatBriefMediator",
                                      "ChatExtendMediator",
                                      "ChatInputMediator",
                                      "ChatFuncBtnsMediator",
                                      "ChatRoomMediator",
                                      "AllyLordEquipMediator",
                                      "ContactsMediator",
                                      "MapMediator",
                                      "MonsterMediator",
                                      "CoordinateMediator",
                                      "LocationMediator",
                                      "WorldMapPopUpMenuMediator",
                                      "MarchMediator",
                                      "ResourceFieldGatherDescriptionMediator",
                                      "ResourceFieldOccupyDescriptionMediator",
                                      "MarchTroopsDetailMediator",
                                      "CompassMediator",
                                      "MarchQueueMediator",
                                      "MarchSpeedUpMediator",
                                      "MapEntityMediator",
                                      "MapUnionMediator",
                                      "PlaceMediator",
                                      "MarchRecallBuyMediator",
                                      "TerritoryMediator",
                                      "UnionBuildOpenMediator",
                                      "UnionBuildLookMediator",
                                      "SuperMineMediator",
                                      "KingdomBuildingDescriptionMediator",
                                      "MapSpyMediator",
                                      "SpyMagicOreMed",
                                      "ActiveInvestMediator",
                                      "MagicMineInvestMediator",
                                      "MagicMineNoActiveMediator",
                                      "SelectResourceMediator",
                                      "MapMarkPopupMediator",
                                      "MapMarkMainMediator"};

// Controllers of the city scene's objects.
// clang-format off
constexpr const char* kCityMediators[] = {"CityMediator",
                                          "ConstructMediator",
                                          "UpgradeMediator",
                                          "FunctionMediator",
                                          "DetailMediator",
                                          "UnlockLandGroupMediator",
                                          "WorkerMediator",
                                          "WorkerManageMediator",
                                          "BuildingDetailMediator",
                                          "UnLockBuildMediator",
                                          "HarvestMediator",
                                          "TrainMediator",
                                          "SoldierDetailMediator",
                                          "SoldierDismissMediator",
                                          "GloryMediator"};
// clang-format on

// Window controllers after the city's own.
constexpr const char* kMoreMediators[] = {"VipMediator",
                                          "VIPShopMediator",
                                          "TechMainMediator",
                                          "TechTreeMediator",
                                          "TechResearchDetailMediator",
                                          "TechToResearchMediator",
                                          "TechBuffPanelMediator",
                                          "EquipGroupTipPanelMediator",
                                          "LionMainMediator",
                                          "LionUpgradeMediator",
                                          "LionSkillMediator",
                                          "LionSkillUpgradeMediator",
                                          "LionRenameMediator",
                                          "LionAttrMediator",
                                          "UseItemSubEnsureMediator",
                                          "ReinforceInfoMediator",
                                          "SoldierAidMediator",
                                          "SoldierAidDetailMediator",
                                          "WorldMapMediator",
                                          "GlobalWorldMapMediator",
                                          "SearchingWorldMediator",
                                          "SearchWorldOptionsMediator",
                                          "FoundHereArrowMediator",
                                          "EquipWindowMediator",
                                          "ForgeEquipMediator",
                                          "ForgeDependencyMediator",
                                          "StoreHouseMediator",
                                          "PvtSoldierMediator",
                                          "PvtSelMediator",
                                          "OverviewMediator",
                                          "PVEChapterMediator",
                                          "PVEChapterInfoMediator",
                                          "PVERankRewardMediator",
                                          "PVEBatchingFightMediator",
                                          "InitiativeSkillMediator",
                                          "QuickBuyUseMediator",
                                          "ServerMaintenanceMediator",
                                          "SelectChannelMediator",
                                          "SubscribeMediator",
                                          "ResTowerStateMediator",
                                          "ResTowerTradeMediator",
                                          "ResTowerHallMediator",
                                          "ResTowerAllotCtrlMediator",
                                          "ResTowerActivityMediator",
                                          "MarketMediator"};

// Controllers of the stage scene's objects.
constexpr const char* kPVEStageMediators[] = {"PVEStageMediator", "PVEStageDetailMediator", "PVEStageResultMediator"};

// The first of their lists sign a player in, and stay when the others make way for his.
constexpr size_t kLoginProxies = 2, kLoginMediators = 4;

// A factory runs at each registration, and StartOver registers again. It should make a new object
// every time: one handed out twice would bring the former player's state along.
template <class Interface>
using Factories = NameMap<std::function<std::shared_ptr<Interface>()>>;

// What the features provide.
struct Provided {
  // Read by the constructor and again by StartOver, so a factory must stay callable after its
  // first use.
  Factories<IProxy> proxies;
  // One map serves the four lists of controllers, so a name has to be unique among them all. The
  // list it stands in decides when the controller is made and how early it hears a notification.
  Factories<IMediator> mediators;
  // Unlike the two above, these factories aren't called in this file: the constructor passes them
  // on to RegisterCommand.
  NameMap<CommandFactory> commands;
};
// The maps are built at the first call, not as a global. A Provide call made while another file's
// statics are initialised thus finds them ready, whichever file comes first.
Provided& All() {
  static Provided all;
  return all;
}

// The game has a class for every name (tools/check_house.py); a program of the lower floors alone has only theirs.
void AddMediators(Facade& facade, std::span<const char* const> names) {
  // The list gives the order and the map only the factory, so it doesn't matter in which order the
  // features provided theirs. A name without a factory is passed over in silence, and so is one
  // spelled differently on the two sides: "UnionPermisssionMeditor" has to keep its spelling in
  // both places.
  for (auto* name : names)
    if (auto it = All().mediators.find(name); it != All().mediators.end()) facade.RegisterMediator(it->second());
}

// Works like AddMediators, on the map of services. The constructor gives it the whole list,
// StartOver only the part behind the login services.
void AddProxies(Facade& facade, std::span<const char* const> names) {
  for (auto* name : names)
    if (auto it = All().proxies.find(name); it != All().proxies.end()) facade.RegisterProxy(it->second());
}

// Controllers that have gone while their windows are still open: those tell them when they close.
std::vector<std::shared_ptr<Mediator>> leaving;

void RemoveMediators(Facade& facade, std::span<const char* const> names) {
  leaving.clear();
  for (auto* name : names) {
    // The cast gives null for an object that is no Mediator, and for null itself, so the test
    // below has to come before ViewComponent is asked.
    auto mediator = std::dynamic_pointer_cast<Mediator>(facade.RemoveMediator(name));
    if (mediator && mediator->ViewComponent()) leaving.push_back(std::move(mediator));
  }
}

// Null until the constructor has returned for the first time. It is then set once and not deleted
// here, so a pointer from Instance stays good through a change of player: StartOver renews the
// contents, not the facade.
AppFacade* instance = nullptr;

// In a script: AppFacade.SendNotification("name", values...) and AppFacade.SendRequest(new("GoldMineStateReq")).
[[maybe_unused]] const bool kScript = [] {
  Script::AddOperation(kTypeTag<AppFacade>, "SendNotification", "void (*)(name, values...)", [](lua_State* L) {
    // A list keeps its elements where they are as it grows. The entries of data point to them, and
    // a growing vector would leave those pointers dangling. The values end with this function, so
    // a receiver that needs one later has to copy it before NotifyObservers returns.
    std::list<Script::Kept> values;
    std::array<NotifiData, 3> data;
    // Top counts the name as well, hence the minus one, and i + 2 steps over it. With a name and
    // two values Top is 3, so i takes 0 and 1 and reads places 2 and 3. With a name and five
    // values the limit of 3, the size of data, drops the last two. With the name alone the loop
    // doesn't run.
    for (int i = 0; i < std::min(Script::Top(L) - 1, 3); ++i)
      data[i] = {&kTypeTag<Script::Kept>, &values.emplace_back(L, i + 2)};
    // The values travel under the type tag of Script::Kept, not of a number or a text, so a C++
    // receiver has to expect that type when a script is the sender.
    AppFacade::Instance()->NotifyObservers({Script::ToText(L, 1), data});
    return 0;
  });
  Script::AddOperation(kTypeTag<AppFacade>, "SendRequest", "void (*)(message)", [](lua_State* L) {
    Script::Handle* request = Script::ToHandle(L, 1);
    // One error covers two cases: an argument that is no handle, and a handle that holds no
    // message. The test has to stand before the send, which goes through both pointers.
    if (!request || !request->message) throw std::invalid_argument("no message to send");
    // Without a link the request is dropped with no error and isn't queued here. The script gets
    // no result either way, so it can't learn from the call whether anything was sent.
    if (MessageLink::sLink) MessageLink::sLink->Send(*request->message, ConnectType::Game);
    return 0;
  });
  // The value is of no use in itself. Giving kScript one makes the lambda run when the statics of
  // this file are initialised, and that adds both operations without a call from elsewhere.
  return true;
}();

}  // namespace

AppFacade* AppFacade::Instance() {
  HOTFIX();
  if (!instance) {
    // The pointer is set only after the constructor has returned, and the factories run inside it.
    // One that calls Instance while it makes its object would still find null and begin another
    // construction, so services and controllers have to ask for the facade later.
    instance = new AppFacade;
    // Stands inside the test for null so that the handler is added once; added at every call, it
    // would rebuild everything many times over for one change of player. It captures nothing and
    // reads the pointer when the event comes.
    SessionEvents::OnAnotherPlayer.Add([] { instance->StartOver(); });
  }
  return instance;
}

// Services are registered first, then commands, then controllers. When a controller is made, each
// service that has a factory can therefore be found already.
AppFacade::AppFacade() {
  AddProxies(*this, kProxies);
  // Looks the factory up by the command's name and registers it under the notification's: GoToCity
  // gets what was provided as "GoToCityCommand". StartOver neither removes nor adds commands, so
  // these registrations last through a change of player.
  for (auto [notification, command] : kCommands)
    if (auto it = All().commands.find(command); it != All().commands.end())
      RegisterCommand(notification.name, it->second);
  AddMediators(*this, kMediators);
  // The city's controllers go between the two lists because the order decides who hears first. If
  // all of them listen for the same notification, MapMarkMainMediator hears it before
  // CityMediator, and CityMediator before VipMediator.
  InitCityMediator();
  AddMediators(*this, kMoreMediators);
  HOTFIX_CONSTRUCTED(this);
}

// Nothing that a service or a controller remembers can reach the next player.
void AppFacade::StartOver() {
  HOTFIX(this);
  // Skips the first two names, LoginServerProxy and GameServerProxy, so the part that is renewed
  // begins with MarketProxy. A service that has to outlast a change of player belongs in front of
  // this cut, with kLoginProxies raised to match.
  const auto proxies = std::span(kProxies).subspan(kLoginProxies);
  // Four names are skipped here, and InjPWRSelMed is the first to be renewed. The cut goes by
  // count, not by name: a new name put in front without raising kLoginMediators would push
  // ServerListMediator into the part that is removed.
  const auto mediators = std::span(kMediators).subspan(kLoginMediators);
  // Controllers go before services, the reverse of the constructor, so that whatever a controller
  // does on its removal can still find the services.
  RemoveMediators(*this, mediators);
  RemoveCityMediator();
  // This list has to go for the sake of the order as well as the state. If it stayed, the new city
  // controllers would register behind it and hear notifications after it instead of before.
  RemoveMediators(*this, kMoreMediators);
  // Goes over the same span that is added again below, so no service is removed without its turn
  // to come back. The login services stay registered and keep their place ahead of the new ones.
  for (auto* name : proxies) RemoveProxy(name);
  // The handlers are taken out before they run, so each serves for one change of player, and what
  // is added meanwhile waits for the next. The place matters too: the old services are gone by
  // now, and a new one that adds a handler as it is made isn't called at once.
  std::exchange(OnStartOver, {})();
  // From here on the constructor's order is repeated, without the login part and the commands, so
  // the new objects hear notifications in the same sequence as the first ones did.
  AddProxies(*this, proxies);
  AddMediators(*this, mediators);
  InitCityMediator();
  AddMediators(*this, kMoreMediators);
}

// Makes new objects at each call, for the constructor and StartOver alike. Called alone after
// RemoveCityMediator, it registers the city's controllers behind those of kMoreMediators, so they
// then hear a notification later than they do after the constructor.
void AppFacade::InitCityMediator() {
  HOTFIX(this);
  AddMediators(*this, kCityMediators);
}

// Goes by the same list as InitCityMediator, so a name added to kCityMediators is covered in both
// directions without another change.
void AppFacade::RemoveCityMediator() {
  HOTFIX(this);
  RemoveMediators(*this, kCityMediators);
}

// The constructor leaves these three out. They are registered when this is called, and so they
// hear a notification after the controllers that were there before them.
void AppFacade::InitPVEStageMediator() {
  HOTFIX(this);
  AddMediators(*this, kPVEStageMediators);
}

// Undoes InitPVEStageMediator by the same list. The next stage gets controllers newly made by
// their factories.
void AppFacade::RemovePVEStageMediator() {
  HOTFIX(this);
  RemoveMediators(*this, kPVEStageMediators);
}

// The name fills the place of {0}: "row" is logged as "row Is Null". This only reports, and the
// caller still has to deal with the null itself.
void LogIsNull(std::string_view name) {
  Debuger::LogError("{0} Is Null", name);
}

// A second factory under the same name replaces the first. The name has to equal its entry in
// kProxies letter for letter. A service provided after the constructor has run isn't registered
// until StartOver, and one of the two login services not even then.
void AppFacade::ProvideProxy(const char* name, std::function<std::shared_ptr<IProxy>()> factory) {
  All().proxies[name] = std::move(factory);
}

// Replaces an earlier factory of the same name but doesn't touch a controller that is already
// registered. The new factory is used the next time the list with that name is added, for a stage
// controller at the next InitPVEStageMediator.
void AppFacade::ProvideMediator(const char* name, std::function<std::shared_ptr<IMediator>()> factory) {
  All().mediators[name] = std::move(factory);
}

// Only the constructor reads this map, so a command provided after the first Instance call has no
// effect. The name is the second half of a pair in kCommands, such as "GoToMapCommand", and not
// that of the notification.
void AppFacade::ProvideCommand(const char* name, CommandFactory factory) {
  All().commands[name] = std::move(factory);
}

}  // namespace KorvGame
