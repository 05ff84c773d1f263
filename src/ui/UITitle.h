/*
 * Gives names to the string keys of window titles, so that code writes UITitle::Wall and not the
 * literal; UIUtil::XLAT shows a key that has no text as it stands, which makes a mistyped one
 * visible on screen.
 */
#pragma once
// The language keys of window titles.

namespace KorvGame {

struct UITitle {
  static constexpr const char* PvtSel = "PvtSel";
  static constexpr const char* Alliance = "Alliance";
  // Name and key differ here and in a number of lines below. The text is looked up by the string,
  // so the constant may be renamed within the code, while the string has to keep matching the
  // language data.
  static constexpr const char* EditBattle = "DefaultTroops_Grouping";
  static constexpr const char* Territory = "UnionTerritory";
  static constexpr const char* SuperMine = "UnionSuperMine";
  static constexpr const char* UnionCreate = "BuildGuild";
  static constexpr const char* UnionHelp = "AllianceToHelp";
  static constexpr const char* UnionInformation = "AllianceInformation";
  // Alliance and Union occur in names and in keys without a fixed pairing: this one holds
  // AllianceSet, while Territory holds UnionTerritory. Choose a constant by its string, not by its
  // name.
  static constexpr const char* Union = "AllianceSet";
  static constexpr const char* AllianceMember = "AllianceMember";
  static constexpr const char* AlliancePermission = "AlliancePermission";
  static constexpr const char* UnionDeclaration = "UnionDeclaration";
  static constexpr const char* DonateRank = "UnionDonateRank";
  static constexpr const char* ChooseTime = "ChooseTime";
  static constexpr const char* AllianceWar = "AllianceWar";
  static constexpr const char* WarRecord = "WarRecord";
  static constexpr const char* Mail = "Mail";
  static constexpr const char* TroopDetails = "TroopDetails";
  static constexpr const char* Items = "Items";
  static constexpr const char* Task = "Task";
  static constexpr const char* TaskDetail = "TaskDetail";
  static constexpr const char* Rank = "Rank";
  static constexpr const char* Hospital = "Hospital";
  static constexpr const char* SystemSet = "Setting";
  static constexpr const char* Account = "Account";
  static constexpr const char* TiedAccountNumber = "TiedAccountNumber";
  static constexpr const char* SwitchAccountNumber = "SwitchAccountNumber";
  static constexpr const char* Reminder = "Reminder";
  static constexpr const char* SystemOptions = "SystemOptions";
  static constexpr const char* Language = "Language";
  static constexpr const char* Wall = "Walls";
  static constexpr const char* Resources = "Resources";
  static constexpr const char* Gift = "Gift";
  static constexpr const char* NewGift = "xinshou";
  static constexpr const char* SignInGift = "ContinuousSignInGift";
  static constexpr const char* MonthCard = "yueka";
  static constexpr const char* OnLineGift = "OnlineGift";
  static constexpr const char* CDKey = "Exchange_CDkey_Title";
  static constexpr const char* CityInfo = "CityInfo";
  static constexpr const char* Chat = "Chat";
  static constexpr const char* PvtSoldier = "PvtSoldier";
  // Has the same key as the next constant, so one text serves both titles; to word them
  // differently, one of the two needs a key of its own.
  static constexpr const char* RechargeGiftDetailWindowTitle = "Recharge";
  static constexpr const char* RechargeGiftWindowTitle = "Recharge";
  static constexpr const char* DailyTaskWindowTitle = "DailyTask";
  static constexpr const char* Lord = "Lord";
  static constexpr const char* LordDetail = "LordDetail";
  static constexpr const char* UnionGiftWindowTitle = "AlliancesGift";
  static constexpr const char* VipWindowTitle = "VIP";
  static constexpr const char* VIPTimeShopWindowTitle = "Vip_Time";
  static constexpr const char* VIPPointShopWindowTitle = "Vip_Point";
  static constexpr const char* MoreInfoWindowTitle = "More";
  static constexpr const char* LordTalent = "Talent_Title1";
  // The blank is part of the key.
  static constexpr const char* PVESelectWindowTitle = "PVE Select";
  static constexpr const char* WishTreeWindowTitle = "WishingTree";
};

}  // namespace KorvGame
