/*
 * Ties member names to the strings by which prefabs, shaders and a color are known, so that code
 * names a member and the string stands in one place. The members are static constexpr pointers to
 * literals: no object of these structs is needed and nothing has to be freed. The compiler checks
 * the member's name but not the text, so a changed letter, space or folder still builds. Paths
 * start at Prefabs/ and carry no file extension. Comparing two such pointers compares addresses,
 * so compare the text instead, for example through std::string_view.
 */
#pragma once
// The paths of windows, widgets and scene objects, and other fixed names.

namespace KorvGame {

// Stands outside GameDefine: code writes GameConst::LoadingPanel here, but
// GameDefine::UIPathDefine::LoginPanel for a path further down. Static constexpr members are
// inline as well, so many files may include them without a second definition at link time.
struct GameConst {
  // Shares its folder with the Clouding, Network and Logo panels, which are listed in
  // UIPathDefine. Whoever moves that folder has to change both places.
  static constexpr const char* LoadingPanel = "Prefabs/UI/Panel/Scene/Loading Panel";
  static constexpr const char* GestureRecognizer = "Prefabs/UI/Frame/GestureRecognizer";
  // Folder and prefab have the same name, so the repeated word belongs to the path.
  static constexpr const char* FrameCamera = "Prefabs/FrameCamera/FrameCamera";
};

namespace GameDefine {

// Who walks about the city.
struct CityResPathDefine {
  // The constants add Agent to the prefab's name, which lacks it: CitizenManAgent is CitizenMan.
  static constexpr const char* CitizenManAgent = "Prefabs/Scene/City/Nav/CitizenMan";
  static constexpr const char* PatrolManAgent = "Prefabs/Scene/City/Nav/PatrolMan";
  // Dropping Agent is not enough here: the prefab is DepotWorker, not Depot.
  static constexpr const char* DepotAgent = "Prefabs/Scene/City/Nav/DepotWorker";
  static constexpr const char* VillagerAgent = "Prefabs/Scene/City/Nav/Villager";
};

struct ColorDefine {
  // Six hex digits with no leading # and no alpha, so code that needs either must add it. Read in
  // the usual order of red, green and blue, 34, 1f and 08 are 52, 31 and 8, a dark brown.
  static constexpr const char* Coffee = "341f08";
};

// These are shader names and not prefab paths, which is why they lack the Prefabs/ root. The slash
// is part of the name.
struct ShaderDefine {
  static constexpr const char* Gray = "Sprites/DirectGray";
  // The space between the last two words belongs to the name. This one is from the Unlit group,
  // while NormalSprite below is from Sprites, so the two are not interchangeable.
  static constexpr const char* UI_NORMAL = "Unlit/Transparent Colored";
  static constexpr const char* NormalSprite = "Sprites/Default";
};

// Every window and shared widget that is opened by path, by folder.
struct UIPathDefine {
  using Path = const char*;

  // A blank line parts one folder from the next, and the groups run from the folder with the most
  // entries to those with one. A subfolder forms a group of its own, so union windows are also
  // found further down under UnionGift, MainUIItems and Email.
  static constexpr Path UnionCreatePanel = "Prefabs/UI/Panel/Union/UnionCreate Panel";
  static constexpr Path UnionSearchPanel = "Prefabs/UI/Panel/Union/UnionSearch Panel";
  static constexpr Path UnionInvitePanel = "Prefabs/UI/Panel/Union/UnionInvite Panel";
  static constexpr Path UnionAnnouncementPanel = "Prefabs/UI/Panel/Union/UnionAnnouncement Panel";
  // Some constants of this group begin with a small u while their prefabs begin with a capital
  // one. The path can't be derived from the constant by rule; copy it from the prefab.
  static constexpr Path unionMainPanel = "Prefabs/UI/Panel/Union/UnionMain Panel";
  // The union's Set popups are written as one word, without the space that stands before Panel in
  // the lines above. The space counts: with it, the path would name a different prefab.
  static constexpr Path UnionSetConditionPopup = "Prefabs/UI/Panel/Union/UnionSetConditionPopup";
  static constexpr Path UnionSetDeclarationPopup = "Prefabs/UI/Panel/Union/UnionSetDeclarationPopup";
  static constexpr Path UnionSetNamePopup = "Prefabs/UI/Panel/Union/UnionSetNamePopup";
  static constexpr Path UnionSetShortNamePopup = "Prefabs/UI/Panel/Union/UnionSetShortNamePopup";
  static constexpr Path UnionSetFlagPopup = "Prefabs/UI/Panel/Union/UnionSetFlagPopup";
  static constexpr Path UnionSetAppellationPopup = "Prefabs/UI/Panel/Union/UnionSetAppellationPopup";
  static constexpr Path UnionSetLanguagePopup = "Prefabs/UI/Panel/Union/UnionSetLanguagePopup";
  static constexpr Path UnionSetAnnouncementPopup = "Prefabs/UI/Panel/Union/UnionSetAnnouncementPopup";
  static constexpr Path UnionQuitPopup = "Prefabs/UI/Panel/Union/UnionQuitPopup";
  static constexpr Path UnionManageInviteWnd = "Prefabs/UI/Panel/Union/UnionManageInviteWnd";
  // The constant says Popup, the prefab says Panel. The ending of a constant therefore does not
  // tell how the path ends.
  static constexpr Path UnionApproveMemberPopup = "Prefabs/UI/Panel/Union/UnionApproveMember Panel";
  // The prefab is plain MemberItem. Take care not to confuse this with unionMemberItem further
  // down, which is another prefab in the MainUIItems subfolder.
  static constexpr Path UnionMmeberItem = "Prefabs/UI/Panel/Union/MemberItem";
  static constexpr Path UnionReplaceBossPopup = "Prefabs/UI/Panel/Union/UnionReplaceBossPopup";
  static constexpr Path UnionManagePanel = "Prefabs/UI/Panel/Union/UnionManage Panel";
  static constexpr Path unionMemberPanel = "Prefabs/UI/Panel/Union/UnionMember Panel";
  static constexpr Path unionMemberSetPanel = "Prefabs/UI/Panel/Union/UnionMemberSet Panel";
  static constexpr Path unionPermissionPanel = "Prefabs/UI/Panel/Union/UnionPermission Panel";
  static constexpr Path unionSpecialGradePanel = "Prefabs/UI/Panel/Union/UnionSpecialGrade Panel";
  static constexpr Path unionNormalGradePanel = "Prefabs/UI/Panel/Union/UnionNormalGrade Panel";
  static constexpr Path UnionShopPanel = "Prefabs/UI/Panel/Union/UnionShop Panel";
  // From here on the popups of this folder have a space before Popup, unlike the Set popups above.
  static constexpr Path UnionBuyItemPopup = "Prefabs/UI/Panel/Union/UnionBuyItem Popup";
  static constexpr Path UnionTechTreePanel = "Prefabs/UI/Panel/Union/UnionTechTree Panel";
  // The popup to donate and the one named DonateDisplay are two prefabs, and unionDonateItem in
  // the MainUIItems group is a third.
  static constexpr Path UnionDonatePopup = "Prefabs/UI/Panel/Union/UnionDonate Popup";
  static constexpr Path UnionDonateDisplayPopup = "Prefabs/UI/Panel/Union/UnionDonateDisplay Popup";
  static constexpr Path UnionHelpPanel = "Prefabs/UI/Panel/Union/UnionHelp Panel";
  static constexpr Path UnionInformationPanel = "Prefabs/UI/Panel/Union/UnionInformation Panel";
  static constexpr Path UnionDonateRankPanel = "Prefabs/UI/Panel/Union/UnionDonateRank Panel";
  static constexpr Path UnionResAssistPanel = "Prefabs/UI/Panel/Union/UnionResAssist Panel";

  // The constant ends in Wnd, the path in nothing of the kind. This group covers the WorldMap
  // folder itself; MagicMine, BuildList, HUD, Mass, GlobalWorldMap and MiniWorldMap below it have
  // their own groups.
  static constexpr Path UnionAreaDescWnd = "Prefabs/UI/Panel/WorldMap/UnionAreaDesc";
  // The prefab is called Item Detail, with a space. ItemDetail in the RechargeGift group is
  // written without one and lies in another folder, so neither can stand in for the other.
  static constexpr Path MassDetalItem = "Prefabs/UI/Panel/WorldMap/Item Detail";
  static constexpr Path FightRecordPanel = "Prefabs/UI/Panel/WorldMap/FightRecord Panel";
  // This one and the next are told apart by other words in the paths: Coordinate for the current
  // position, Location for the one to go to.
  static constexpr Path MapCurrentCoordinate = "Prefabs/UI/Panel/WorldMap/Coordinate Panel";
  static constexpr Path MapGoToCoordinate = "Prefabs/UI/Panel/WorldMap/Location Panel";
  static constexpr Path MapPopUpMenuWindow = "Prefabs/UI/Panel/WorldMap/WorldMapPopupMenu Panel";
  // Many constants here begin with Map although the prefab does not, and end in Window where the
  // path has Panel. MapMarchWindow, for example, is March Panel.
  static constexpr Path MapMarchWindow = "Prefabs/UI/Panel/WorldMap/March Panel";
  static constexpr Path MapMonsterWindow = "Prefabs/UI/Panel/WorldMap/Monster Panel";
  // The gather and the occupy description differ in one word only, in the constant as in the path,
  // so check that word when copying either line.
  static constexpr Path MapResourceFieldGatherDescriptionWindow =
      "Prefabs/UI/Panel/WorldMap/ResourceFieldGatherDescription Panel";
  static constexpr Path MapResourceFieldOccupyDescriptionWindow =
      "Prefabs/UI/Panel/WorldMap/ResourceFieldOccupyDescription Panel";
  static constexpr Path MapGatherDetailWnd = "Prefabs/UI/Panel/WorldMap/GatherDetail Panel";
  // The path has Troops where the constant has Troop. TroopDetailPanel further down is a separate
  // prefab in its own folder.
  static constexpr Path MapMarchTroopDetailPanel = "Prefabs/UI/Panel/WorldMap/MarchTroopsDetail Panel";
  static constexpr Path MapCompassPanel = "Prefabs/UI/Panel/WorldMap/Compass Panel";
  static constexpr Path MapMarchQueuePanel = "Prefabs/UI/Panel/WorldMap/MarchQueue Panel";
  // The prefab's name starts with March, which the constant leaves out. The same holds for
  // MapRecallPanel, whose path also has a Buy that the constant lacks.
  static constexpr Path MapSpeedUpBuyPanel = "Prefabs/UI/Panel/WorldMap/MarchSpeedUpBuy Panel";
  static constexpr Path MapPlacePanel = "Prefabs/UI/Panel/WorldMap/Place Panel";
  static constexpr Path MapRecallPanel = "Prefabs/UI/Panel/WorldMap/MarchRecallBuy Panel";
  static constexpr Path MapUnionBuildOpenWindow = "Prefabs/UI/Panel/WorldMap/UnionBuildOpen Panel";
  static constexpr Path MapUnionBuildLookWindow = "Prefabs/UI/Panel/WorldMap/UnionBuildLook Panel";
  static constexpr Path MapUnionSuperMine = "Prefabs/UI/Panel/WorldMap/SuperMine Panel";
  // Common appears only in the constant; the prefab is Troop Panel.
  static constexpr Path MapCommonTroopPanel = "Prefabs/UI/Panel/WorldMap/Troop Panel";
  static constexpr Path MapLionAttrPanel = "Prefabs/UI/Panel/WorldMap/LionAttr Panel";
  static constexpr Path KingdomBuildingDescriptionPanel = "Prefabs/UI/Panel/WorldMap/KingdomBuildingDescription Panel";
  // Written as one word. The similar MailShareSubEnsurePopup in the mail group has a space before
  // Popup.
  static constexpr Path MapSpySubEnsurePopup = "Prefabs/UI/Panel/WorldMap/MapSpySubEnsurePopup";
  static constexpr Path SpyMagicOrePanel = "Prefabs/UI/Panel/WorldMap/SpyMagicOre Panel";

  // Windows of the mail system only. The rows and heads shown with them lie under
  // Prefabs/UI/Common/MailSystem and form a later group.
  static constexpr Path MailEntryPanel = "Prefabs/UI/Panel/MailSystem/MailEntry Panel";
  static constexpr Path MailMainPanel = "Prefabs/UI/Panel/MailSystem/MailMain Panel";
  // The 2 at the end is part of the prefab's name and must stay.
  static constexpr Path MailFightReportPanel = "Prefabs/UI/Panel/MailSystem/MailFightReport Panel2";
  static constexpr Path MailFightDetailPanel = "Prefabs/UI/Panel/MailSystem/MailFightDetail Panel";
  // Report is in the constant but not in the path, whereas the fight report above has it in both.
  static constexpr Path MailGatherReportPanel = "Prefabs/UI/Panel/MailSystem/MailGather Panel";
  static constexpr Path MailResSupportPanel = "Prefabs/UI/Panel/MailSystem/MailResSupport Panel";
  static constexpr Path MailParamsReportPanel = "Prefabs/UI/Panel/MailSystem/MailParamsReport Panel";
  static constexpr Path MailMonsterPanel = "Prefabs/UI/Panel/MailSystem/MailMonster Panel";
  static constexpr Path MailInvitedTransferPanel = "Prefabs/UI/Panel/MailSystem/MailInvitedTransfer Panel";
  static constexpr Path MailChatEntryWnd = "Prefabs/UI/Panel/MailSystem/MailChatEntryWnd";
  static constexpr Path MailShareSubEnsurePopup = "Prefabs/UI/Panel/MailSystem/MailShareSubEnsure Popup";
  // The constant has a small o in Magicore, the path a capital one. The path's spelling is the one
  // to use when searching for the prefab.
  static constexpr Path MailMagicorePanel = "Prefabs/UI/Panel/MailSystem/MailMagicOre Panel";
  static constexpr Path MailWritePanel = "Prefabs/UI/Panel/MailSystem/MailWrite Panel";
  static constexpr Path ContactsPanel = "Prefabs/UI/Panel/MailSystem/Contacts Panel";
  static constexpr Path MailPlayerDialogPanel = "Prefabs/UI/Panel/MailSystem/MailPlayerDialog Panel";
  // See and BeSee are two prefabs. Both constants leave out the Panel that ends their paths.
  static constexpr Path MailSeeSuccess = "Prefabs/UI/Panel/MailSystem/MailSeeSuccess Panel";
  // Has no space before Panel, unlike its neighbors on either side.
  static constexpr Path MailSpyBuildPanel = "Prefabs/UI/Panel/MailSystem/MailSpyBuildPanel";
  static constexpr Path MailBeSee = "Prefabs/UI/Panel/MailSystem/MailBeSee Panel";

  // Whole windows and single rows are mixed in this folder. The endings Item and Lbl mark the
  // smaller pieces, Panel and Popup the windows.
  static constexpr Path SystemSetPanel = "Prefabs/UI/Panel/Set/SystemSet Panel";
  static constexpr Path AccountSettingPanel = "Prefabs/UI/Panel/Set/AccountSetting Panel";
  static constexpr Path AccountServerPopup = "Prefabs/UI/Panel/Set/AccountServer Popup";
  static constexpr Path LanguageSetPanel = "Prefabs/UI/Panel/Set/LanguageSet Panel";
  static constexpr Path MsgInformSetPanel = "Prefabs/UI/Panel/Set/MsgInformSet Panel";
  static constexpr Path OptionsSetPanel = "Prefabs/UI/Panel/Set/OptionsSet Panel";
  static constexpr Path BindAccountPanel = "Prefabs/UI/Panel/Set/BindAccount Panel";
  static constexpr Path SwitchAccountPanel = "Prefabs/UI/Panel/Set/SwitchAccount Panel";
  static constexpr Path MagInfoItem = "Prefabs/UI/Panel/Set/MagInfoItem";
  static constexpr Path LanguageItem = "Prefabs/UI/Panel/Set/LanguageItem";
  static constexpr Path TranslateSliderItem = "Prefabs/UI/Panel/Set/TranslateSliderItem";
  // This prefab and privacyServiceTerms Panel below begin with a small letter, in the constant and
  // in the path alike.
  static constexpr Path contentLbl = "Prefabs/UI/Panel/Set/contentLbl";
  static constexpr Path privacyServiceTermsPanel = "Prefabs/UI/Panel/Set/privacyServiceTerms Panel";
  static constexpr Path InformItem = "Prefabs/UI/Panel/Set/InformItem";
  static constexpr Path OptionItem = "Prefabs/UI/Panel/Set/OptionItem";
  // The path ends at BlackList, without the Panel of the constant.
  static constexpr Path BlackListPanel = "Prefabs/UI/Panel/Set/BlackList";
  static constexpr Path GuideContentPanel = "Prefabs/UI/Panel/Set/GuideContent Panel";

  // One of several subfolders of Activity. Welfare, LordHonour, MISC, AccumulativeSign, SevenDay
  // and AccumulationCost follow as separate groups, so an activity window may have to be looked
  // for in any of them.
  static constexpr Path GoldActivityPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/GoldActivity Panel";
  static constexpr Path RankAwardPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/RankAward Panel";
  static constexpr Path BoxShowitem = "Prefabs/UI/Panel/Activity/ActivityCenter/BoxShowitem";
  static constexpr Path BoxAwardShowPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/BoxAwardShow Panel";
  static constexpr Path ActivityCenterPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/ActivityCenter Panel";
  static constexpr Path ActivityCenterItem = "Prefabs/UI/Panel/Activity/ActivityCenter/ActivityCenterItem";
  static constexpr Path ShareActivityPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/ShareActivity Panel";
  // The panel is written as one word and the popup on the next line as two, though they differ
  // only in that ending.
  static constexpr Path ExchangeActivityPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/ExchangeActivityPanel";
  static constexpr Path ExchangeActivityPopup = "Prefabs/UI/Panel/Activity/ActivityCenter/ExchangeActivity Popup";
  static constexpr Path ChristmasItem = "Prefabs/UI/Panel/Activity/ActivityCenter/ChristmasItem";
  // The Christmas prefabs are split: this panel and its item are here, while ChristmasKeyGiftPanel
  // is in the Welfare folder.
  static constexpr Path ChristmasActivityPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/ChristmasActivity Panel";
  static constexpr Path LuckyDrawActivityPanel = "Prefabs/UI/Panel/Activity/ActivityCenter/LuckyDrawActivityPanel";
  static constexpr Path LuckyAwardsPopup = "Prefabs/UI/Panel/Activity/ActivityCenter/LuckyAwardsPopup";

  // The constant has PVES, the path PVE. The same goes for the chapter info panel on the next
  // line, but PVEStageDetailPanel follows its path exactly.
  static constexpr Path PVESChapterPanel = "Prefabs/UI/Panel/PVEStage/PVEChapter Panel";
  static constexpr Path PVESChapterInfoPanel = "Prefabs/UI/Panel/PVEStage/PVEChapterInfo Panel";
  static constexpr Path PVEStageDetailPanel = "Prefabs/UI/Panel/PVEStage/PVEStageDetail Panel";
  static constexpr Path PVEStageResultPanel = "Prefabs/UI/Panel/PVEStage/PVEStageResult Panel";
  static constexpr Path PVEBatchingFightPopup = "Prefabs/UI/Panel/PVEStage/PVEBatchingFightPopup";
  static constexpr Path PVESectionItem = "Prefabs/UI/Panel/PVEStage/PVESectionItem";
  // Three reward rows are close in name: this one, PVEDropRewardItem, whose path is only
  // PVEDropItem, and PVEResultRewardItem.
  static constexpr Path PVERewardItem = "Prefabs/UI/Panel/PVEStage/PVERewardItem";
  static constexpr Path PVESpySoldierItem = "Prefabs/UI/Panel/PVEStage/SpySoldierItem";
  static constexpr Path PVEDropRewardItem = "Prefabs/UI/Panel/PVEStage/PVEDropItem";
  static constexpr Path PVEResultRewardItem = "Prefabs/UI/Panel/PVEStage/PVEResultRewardItem";
  static constexpr Path PVERankIntroducePopup = "Prefabs/UI/Panel/PVEStage/PVERankIntroducePopup";
  // Wnd and Popup are the only difference between this and the next line. They are two prefabs, so
  // the ending decides which one is meant.
  static constexpr Path PVERankRewardWnd = "Prefabs/UI/Panel/PVEStage/PVERankRewardWnd";
  static constexpr Path PVERankRewardPopup = "Prefabs/UI/Panel/PVEStage/PVERankRewardPopup";

  static constexpr Path ChristmasKeyGiftPanel = "Prefabs/UI/Panel/Activity/Welfare/ChristmasKeyGift Panel";
  static constexpr Path WelfarePanel = "Prefabs/UI/Panel/Activity/Welfare/Welfare Panel";
  // SignInDayPanel and SignInItem belong to the GiftBag folder and are not parts of this popup's
  // folder.
  static constexpr Path SignInDailyPopup = "Prefabs/UI/Panel/Activity/Welfare/SignInDaily Popup";
  static constexpr Path MonthCardPanel = "Prefabs/UI/Panel/Activity/Welfare/MonthCard Panel";
  static constexpr Path MonthCardDetailPopup = "Prefabs/UI/Panel/Activity/Welfare/MonthCardDetail Popup";
  static constexpr Path FirstRechargePanel = "Prefabs/UI/Panel/Activity/Welfare/FirstRecharge Panel";
  static constexpr Path CityBuildGiftPanel = "Prefabs/UI/Panel/Activity/Welfare/CityBuildGift Panel";
  // A prefab of its own beside the FirstRecharge and CityBuildGift panels above, not another name
  // for either.
  static constexpr Path FirstAndCityPanel = "Prefabs/UI/Panel/Activity/Welfare/FirstAndCity Panel";
  static constexpr Path GrowthFundPanel = "Prefabs/UI/Panel/Activity/Welfare/GrowthFund Panel";
  // Told apart from the next line by the word Gold. GoldActivityPanel in the ActivityCenter group
  // is a third prefab.
  static constexpr Path RechargeActivityPanel = "Prefabs/UI/Panel/Activity/Welfare/RechargeActivity Panel";
  static constexpr Path RechargeGoldActivityPanel = "Prefabs/UI/Panel/Activity/Welfare/RechargeGoldActivity Panel";

  static constexpr Path BuildConstructPanel = "Prefabs/UI/Panel/Build/BuildConstruct Panel";
  static constexpr Path BuildUpgradePanel = "Prefabs/UI/Panel/Build/BuildUpgrade Panel";
  static constexpr Path BuildFunctionPanel = "Prefabs/UI/Panel/Build/BuildFunction Panel";
  static constexpr Path BuildDetailPanel = "Prefabs/UI/Panel/Build/BuildDetail Panel";
  static constexpr Path BuildMoreInfoPanel = "Prefabs/UI/Panel/Build/BuildMoreInfo Panel";
  static constexpr Path BuildUnLockPanel = "Prefabs/UI/Panel/Build/BuildUnLock Panel";
  static constexpr Path BuildTrainPanel = "Prefabs/UI/Panel/Build/BuildTrain Panel";
  static constexpr Path BuildHarvestPanel = "Prefabs/UI/Panel/Build/BuildHarvest Panel";
  // The two soldier panels lie in the Build folder, though their names do not start with Build.
  static constexpr Path SoldierDetailPanel = "Prefabs/UI/Panel/Build/SoldierDetail Panel";
  static constexpr Path SoldierDismissPanel = "Prefabs/UI/Panel/Build/SoldierDismiss Panel";
  // The path has an Upgrade that the constant drops. BuildUpgradePanel above is the one without
  // Glory.
  static constexpr Path BuildGloryPopup = "Prefabs/UI/Panel/Build/BuildGloryUpgrade Popup";

  static constexpr Path LordDetailPanel = "Prefabs/UI/Panel/LordDetail/LordDetail Panel";
  static constexpr Path LordProfilePanel = "Prefabs/UI/Panel/LordDetail/LordProfile Panel";
  // The word order is turned round: LordPropItem is the prefab ItemLordProp.
  static constexpr Path LordPropItem = "Prefabs/UI/Panel/LordDetail/ItemLordProp";
  static constexpr Path LordChangeNamePanel = "Prefabs/UI/Panel/LordDetail/LordChangeName Panel";
  static constexpr Path LordChangeIconPanel = "Prefabs/UI/Panel/LordDetail/LordChangeIcon Panel";
  static constexpr Path LordHeadIconItem = "Prefabs/UI/Panel/LordDetail/LordHeadIconItem";
  // The even and the odd row are separate prefabs, so a change to the look of one has to be made
  // to the other as well. Their paths begin with a small i, the constants with a capital.
  static constexpr Path ItemLordEven = "Prefabs/UI/Panel/LordDetail/itemLordEven";
  static constexpr Path ItemLordOdd = "Prefabs/UI/Panel/LordDetail/itemLordOdd";
  // Not the lion's: LionUpgradePopup in the Lion group has the path LionUpgradePrompt Popup.
  static constexpr Path UpgradePromptPanel = "Prefabs/UI/Panel/LordDetail/UpgradePrompt Panel";
  static constexpr Path OtherLordDetailPanel = "Prefabs/UI/Panel/LordDetail/OtherLordDetail Panel";
  static constexpr Path AllyLordEquipWindow = "Prefabs/UI/Panel/LordDetail/AllyLordEquipWnd";

  static constexpr Path FestivalSuperGiftPanel = "Prefabs/UI/Panel/GiftBag/FestivalSuperGift Panel";
  static constexpr Path GiftBagMainPanel = "Prefabs/UI/Panel/GiftBag/GiftBagMain Panel";
  static constexpr Path OnLineAwardPanel = "Prefabs/UI/Panel/GiftBag/OnLineAward Panel";
  static constexpr Path OnLineAwardItem = "Prefabs/UI/Panel/GiftBag/OnLineAwardItem";
  static constexpr Path SignInItem = "Prefabs/UI/Panel/GiftBag/SignInItem";
  static constexpr Path SignInDayPanel = "Prefabs/UI/Panel/GiftBag/SignInDay Panel";
  static constexpr Path NewGiftBagPanel = "Prefabs/UI/Panel/GiftBag/NewGiftBag Panel";
  // Belongs beside NewGiftBagPanel in the folder, but the item's name has no Bag in it.
  static constexpr Path NewGiftItem = "Prefabs/UI/Panel/GiftBag/NewGiftItem";
  static constexpr Path GiftAwardItem = "Prefabs/UI/Panel/GiftBag/GiftAwardItem";

  // The window constants of this folder end in Panel in the path; its popups keep Popup in both.
  static constexpr Path LionMainWindow = "Prefabs/UI/Panel/Lion/LionMain Panel";
  static constexpr Path LionDetailPopup = "Prefabs/UI/Panel/Lion/LionDetail Popup";
  // ChangeName here and Rename three lines below are two prefabs with nearly the same meaning in
  // their names. Look up which one a caller uses before changing either.
  static constexpr Path LionChangeNamePopup = "Prefabs/UI/Panel/Lion/LionChangeName Popup";
  static constexpr Path LionSkillWindow = "Prefabs/UI/Panel/Lion/LionSkill Panel";
  static constexpr Path LionSkillUpgradePopup = "Prefabs/UI/Panel/Lion/LionSkillUpgrade Popup";
  static constexpr Path LionRenamePopup = "Prefabs/UI/Panel/Lion/LionRename Popup";
  static constexpr Path LionLvPlusPopup = "Prefabs/UI/Panel/Lion/LionLvPlus Popup";
  static constexpr Path LionUpgradePopup = "Prefabs/UI/Panel/Lion/LionUpgradePrompt Popup";
  // Lies in the Lion folder although nothing in its name says so.
  static constexpr Path UseItemSubEnsurePopup = "Prefabs/UI/Panel/Lion/UseItemSubEnsurePopup";

  // The constant names one use, hurt soldiers in the medical tent, while the path names a general
  // soldier row in the Common folder.
  static constexpr Path MedicalTentHurtSoldierItem = "Prefabs/UI/Common/ItemSoldier";
  static constexpr Path BlockItem = "Prefabs/UI/Common/BlockItem";
  static constexpr Path BagItemTips = "Prefabs/UI/Common/BagItemTips";
  // Wnd in the constant stands for Panel in the path, with no space before it. EquipBlockTipsWnd
  // in the Equipment group is a different prefab.
  static constexpr Path BlockTipsWnd = "Prefabs/UI/Common/BlockTipsPanel";
  // Both the order and the length of the words differ: PropAcceItem is itemPropAccelerate. The two
  // MoreInfo items below are likewise turned round, with item in front.
  static constexpr Path PropAcceItem = "Prefabs/UI/Common/itemPropAccelerate";
  static constexpr Path MoreInfoItem = "Prefabs/UI/Common/itemMoreInfo";
  static constexpr Path MoreInfoChildItem = "Prefabs/UI/Common/itemMoreInfoChild";
  // The row is in Common, while the window of the same name, CityGainUsePropPanel, is in the
  // CityGain folder.
  static constexpr Path CityGainUsePropItem = "Prefabs/UI/Common/CityGainUsePropItem";

  static constexpr Path TechMainWindow = "Prefabs/UI/Panel/Tech/TechMain Panel";
  static constexpr Path TechTreeWindow = "Prefabs/UI/Panel/Tech/TechTree Panel";
  // The circles of the main window and of the tree window are separate prefabs.
  static constexpr Path TechMainSlotCircle = "Prefabs/UI/Panel/Tech/TechMainSlotCircle";
  static constexpr Path TechTreeSlotCircle = "Prefabs/UI/Panel/Tech/TechTreeSlotCircle";
  static constexpr Path TechResearchDetailPopup = "Prefabs/UI/Panel/Tech/TechResearchDetail Popup";
  static constexpr Path TechToResearchPopup = "Prefabs/UI/Panel/Tech/TechToResearch Popup";
  static constexpr Path TechAttrDetailPopup = "Prefabs/UI/Panel/Tech/TechAttrDetail Popup";
  // Tree is only in the constant, and the path has no space before Panel, unlike the other two
  // Tech windows.
  static constexpr Path TechTreeBuffWindow = "Prefabs/UI/Panel/Tech/TechBuffPanel";

  // Chat lies directly under Prefabs/UI, without the Panel folder that most windows have. The
  // three ChatMerge constants here lead to prefabs without Merge in their names.
  static constexpr Path ChatMergeSprite = "Prefabs/UI/Chat/chatFaceSpr";
  static constexpr Path ChatMergeTextLabel = "Prefabs/UI/Chat/chatTextLabel";
  static constexpr Path ChatMergeClickLabel = "Prefabs/UI/Chat/chatClickLabel";
  static constexpr Path ChatMainWindow = "Prefabs/UI/Chat/ChatMain Panel";
  static constexpr Path ChatRoomWnd = "Prefabs/UI/Chat/ChatRoomWnd";
  // Constant and path both have Exend. The text has to match the prefab letter for letter, so a
  // new spelling means renaming the prefab as well.
  static constexpr Path ChatExendWindow = "Prefabs/UI/Chat/ChatExend Panel";
  static constexpr Path ChatFuncBtnsWindow = "Prefabs/UI/Chat/ChatFuncBtns Panel";

  // The Wnd constants of this group have paths without an ending, ResTowerState for this one. The
  // popup at the end of the group keeps its ending.
  static constexpr Path ResTowerStateWnd = "Prefabs/UI/Panel/ResTower/ResTowerState";
  static constexpr Path ResTowerTradeWnd = "Prefabs/UI/Panel/ResTower/ResTowerTrade";
  static constexpr Path ResTowerHallWnd = "Prefabs/UI/Panel/ResTower/ResTowerHall";
  static constexpr Path ResTowerAllotCtrlWnd = "Prefabs/UI/Panel/ResTower/ResTowerAllotCtrl";
  static constexpr Path ResTowerAllotSingleWnd = "Prefabs/UI/Panel/ResTower/ResTowerAllotSingle";
  static constexpr Path ResTowerActivityWnd = "Prefabs/UI/Panel/ResTower/ResTowerActivity";
  static constexpr Path ResTowerExplainPopup = "Prefabs/UI/Panel/ResTower/ResTowerExplainPopup";

  // This subfolder has two kinds of gift row, PersonalGiftItem and UnionGiftItem. The received
  // gold and reward record rows begin with a small r in both name and path.
  static constexpr Path UnionGiftPanel = "Prefabs/UI/Panel/Union/UnionGift/UnionGift Panel";
  static constexpr Path UnionGiftDetailPanel = "Prefabs/UI/Panel/Union/UnionGift/UnionGiftDetail Panel";
  static constexpr Path ReceiveRewardRecordPanel = "Prefabs/UI/Panel/Union/UnionGift/ReceiveRewardRecord Panel";
  static constexpr Path PersonalGiftItem = "Prefabs/UI/Panel/Union/UnionGift/PersonalGiftItem";
  static constexpr Path UnionGiftItem = "Prefabs/UI/Panel/Union/UnionGift/UnionGiftItem";
  static constexpr Path receivedGoldItem = "Prefabs/UI/Panel/Union/UnionGift/receivedGoldItem";
  static constexpr Path rewardRecordItem = "Prefabs/UI/Panel/Union/UnionGift/rewardRecordItem";

  // The path has both Window and Panel, and Equip in place of Equipment. ForgeEquipmentWindow on
  // the next line drops Equipment from its path altogether.
  static constexpr Path EquipmentWindow = "Prefabs/UI/Panel/Equipment/EquipWindow Panel";
  static constexpr Path ForgeEquipmentWindow = "Prefabs/UI/Panel/Equipment/ForgeWindow Panel";
  static constexpr Path ForgeDependencyWindowPanel = "Prefabs/UI/Panel/Equipment/ForgeDependencyWindow Panel";
  static constexpr Path StoreHouseMainWindowPanel = "Prefabs/UI/Panel/Equipment/StoreHouseMain Panel";
  static constexpr Path StorageItemDetailWindowPanel = "Prefabs/UI/Panel/Equipment/StorageItemDetailWindow Panel";
  // Block and Tips in the constant are Group and Tip in the path, so a search for one does not
  // find the other.
  static constexpr Path EquipBlockTipsWnd = "Prefabs/UI/Panel/Equipment/EquipGroupTipPanel";

  // All six rows of this subfolder begin with a small u in the constant and in the path.
  static constexpr Path unionManorItem = "Prefabs/UI/Panel/Union/MainUIItems/unionManorItem";
  static constexpr Path unionDonateItem = "Prefabs/UI/Panel/Union/MainUIItems/unionDonateItem";
  static constexpr Path unionHelpItem = "Prefabs/UI/Panel/Union/MainUIItems/unionHelpItem";
  static constexpr Path unionMemberItem = "Prefabs/UI/Panel/Union/MainUIItems/unionMemberItem";
  static constexpr Path unionTaskItem = "Prefabs/UI/Panel/Union/MainUIItems/unionTaskItem";
  static constexpr Path unionStorehouseItem = "Prefabs/UI/Panel/Union/MainUIItems/unionStorehouseItem";

  // Constants here end in Window or Win, and the paths in Panel with a space before it.
  static constexpr Path InjPwrSelWindow = "Prefabs/UI/Panel/WorldMap/MagicMine/InjPwrSel Panel";
  static constexpr Path ActiveInvestWindow = "Prefabs/UI/Panel/WorldMap/MagicMine/ActiveInvest Panel";
  static constexpr Path MagicMineInvestWindow = "Prefabs/UI/Panel/WorldMap/MagicMine/MagicMineInvest Panel";
  static constexpr Path InvestDetailWindow = "Prefabs/UI/Panel/WorldMap/MagicMine/InvestDetail Panel";
  static constexpr Path SelectResourceWindow = "Prefabs/UI/Panel/WorldMap/MagicMine/SelectResource Panel";
  static constexpr Path MagicMineNoActiveWin = "Prefabs/UI/Panel/WorldMap/MagicMine/MagicMineNoActive Panel";

  // Rows and buttons for the map windows, kept under Common and apart from the windows in
  // Panel/WorldMap. Btn is missing from this path.
  static constexpr Path MapPopUpBtnItem = "Prefabs/UI/Common/WorldMap/MapPopUpItem";
  static constexpr Path MapMarchTroopDetailItem = "Prefabs/UI/Common/WorldMap/MapMarchTroopDetailItem";
  static constexpr Path MapMarchLionItem = "Prefabs/UI/Common/WorldMap/MapMarchLionItem";
  // The path turns the words round and adds March: ItemMarchLionCircle. MapMarchLionItem above is
  // another prefab.
  static constexpr Path MapLionCircleItem = "Prefabs/UI/Common/WorldMap/ItemMarchLionCircle";
  static constexpr Path MapMarchSoldierTypeItem = "Prefabs/UI/Common/WorldMap/SoldierTypeItem";

  static constexpr Path BagShopMainPanel = "Prefabs/UI/Panel/Bag/BagShopMain Panel";
  // This popup and the next have paths ending in Panel, while BagRewardItemPopup ends in Popup in
  // both.
  static constexpr Path BagUseItemPopup = "Prefabs/UI/Panel/Bag/BagUseItem Panel";
  static constexpr Path BagComposeItemPopup = "Prefabs/UI/Panel/Bag/BagComposeItem Panel";
  static constexpr Path BagRewardItemPopup = "Prefabs/UI/Panel/Bag/BagRewardItem Popup";
  // The other way round from the lines above: Panel in the constant, Popup in the path. Commom is
  // spelled alike in both.
  static constexpr Path BagCommomRewardPanel = "Prefabs/UI/Panel/Bag/BagCommomReward Popup";

  static constexpr Path DailyTaskPanel = "Prefabs/UI/Panel/DailyTask/DailyTask Panel";
  static constexpr Path BoxRewardDetailPanel = "Prefabs/UI/Panel/DailyTask/BoxRewardDetail Panel";
  static constexpr Path DailyTaskDetailPanel = "Prefabs/UI/Panel/DailyTask/DailyTaskDetail Panel";
  // The path is dailytaskItem, in small letters up to Item, with the word order reversed.
  static constexpr Path ItemDailyTask = "Prefabs/UI/Panel/DailyTask/dailytaskItem";
  // Box is only in the constant; the prefab is named after the daily task.
  static constexpr Path BoxRewardItem = "Prefabs/UI/Panel/DailyTask/DailyTaskRewardItem";

  static constexpr Path ReinforceInfoWindow = "Prefabs/UI/Panel/Embassy/ReinforceInfo Panel";
  static constexpr Path ReinforceDetailItem = "Prefabs/UI/Panel/Embassy/ReinforceDetailItem";
  // SoldierAidPanel, its Detail panel and the DetailItem are three prefabs. The Reinforce pair
  // above has a window and a row.
  static constexpr Path SoldierAidPanel = "Prefabs/UI/Panel/Embassy/SoldierAid Panel";
  static constexpr Path SoldierAidDetailPanel = "Prefabs/UI/Panel/Embassy/SoldierAidDetail Panel";
  static constexpr Path SoldierAidDetailItem = "Prefabs/UI/Panel/Embassy/SoldierAidDetailItem";

  static constexpr Path LordTalentPanel = "Prefabs/UI/Panel/LordTalent/LordTalent Panel";
  static constexpr Path LordTalentDetailPanel = "Prefabs/UI/Panel/LordTalent/LordTalentDetail Panel";
  static constexpr Path LordTalentItem = "Prefabs/UI/Panel/LordTalent/LordTalentItem";
  // The two InitiativeSkill prefabs share the LordTalent folder.
  static constexpr Path InitiativeSkillPanel = "Prefabs/UI/Panel/LordTalent/InitiativeSkill Panel";
  static constexpr Path InitiativeSkillItem = "Prefabs/UI/Panel/LordTalent/InitiativeSkillItem";

  static constexpr Path GoldCoinAccePanel = "Prefabs/UI/Panel/MessageBox/GoldCoinAcce Panel";
  static constexpr Path CancelUpgradePanel = "Prefabs/UI/Panel/MessageBox/CancelUpgrade Panel";
  static constexpr Path ShopBuyItemPanel = "Prefabs/UI/Panel/MessageBox/ShopBuyItem Panel";
  static constexpr Path AcceConfirmPanel = "Prefabs/UI/Panel/MessageBox/AcceConfirm Panel";
  // Acce is written out as Accelerate in this path, and Prop becomes Props, whereas the gold coin
  // and confirm panels keep Acce.
  static constexpr Path PropAccePanel = "Prefabs/UI/Panel/MessageBox/PropsAccelerate Panel";

  static constexpr Path RechargeGiftPanel = "Prefabs/UI/Panel/RechargeGift/RechargeGift Panel";
  static constexpr Path RechargeGiftDetailPanel = "Prefabs/UI/Panel/RechargeGift/RechargeGiftDetail Panel";
  // Glod is the spelling of the prefab too, while ItemGold on the next line is another prefab.
  static constexpr Path ItemGlodGift = "Prefabs/UI/Panel/RechargeGift/ItemGlodGift";
  static constexpr Path ItemGold = "Prefabs/UI/Panel/RechargeGift/ItemGold";
  static constexpr Path ItemDetail = "Prefabs/UI/Panel/RechargeGift/ItemDetail";

  // The folder is Vip and this prefab is VipWindow, but the other names that hold the word write
  // VIP in capitals.
  static constexpr Path VIPPanel = "Prefabs/UI/Panel/Vip/VipWindow";
  static constexpr Path VIPShopPanel = "Prefabs/UI/Panel/Vip/VIPShop Panel";
  // The prefabs grid and item have such general names that only the folder tells them from others;
  // never shorten these paths to the last part.
  static constexpr Path VIPGrid = "Prefabs/UI/Panel/Vip/grid";
  static constexpr Path VIPItem = "Prefabs/UI/Panel/Vip/item";
  static constexpr Path VIPpropItem = "Prefabs/UI/Panel/Vip/VIPpropItem";

  // Rows and heads for the mail windows, in Common/MailSystem and not in the Panel/MailSystem
  // folder above.
  static constexpr Path MailResDetailItem = "Prefabs/UI/Common/MailSystem/MailResDetailItem";
  static constexpr Path MailResDetailHead = "Prefabs/UI/Common/MailSystem/MailResDetailHead";
  static constexpr Path detailMiniItem = "Prefabs/UI/Common/MailSystem/detailMiniItem";
  static constexpr Path MailRewardItem = "Prefabs/UI/Common/MailSystem/MailRewardItem";

  // The windows before the game proper share this folder, among them the server list and the
  // maintenance notice.
  static constexpr Path LoginPanel = "Prefabs/UI/Panel/Login/Login Panel";
  static constexpr Path ServerListPanel = "Prefabs/UI/Panel/Login/ServerList Panel";
  static constexpr Path RegisterPanel = "Prefabs/UI/Panel/Login/Register Panel";
  static constexpr Path ServerMaintenancePanel = "Prefabs/UI/Panel/Login/ServerMaintenance Panel";

  static constexpr Path TowerSpyPanel = "Prefabs/UI/Panel/Tower/TowerSpy Panel";
  static constexpr Path TowerSpyItem = "Prefabs/UI/Panel/Tower/TowerSpyItem";
  static constexpr Path TowerArmyDetailPanel = "Prefabs/UI/Panel/Tower/TowerArmyDetail Panel";
  // Easily mixed up with ResTowerTradeWnd, which belongs to the ResTower folder.
  static constexpr Path TowerResTradePanel = "Prefabs/UI/Panel/Tower/TowerResTrade Panel";

  // The window's path has no Map in its name, but the paths of the three rows below do.
  static constexpr Path MapUnionTerritoryWindow = "Prefabs/UI/Panel/WorldMap/BuildList/UnionTerritory Panel";
  static constexpr Path MapTerritoryTitleItem = "Prefabs/UI/Panel/WorldMap/BuildList/MapTerritoryTitleItem";
  static constexpr Path MapTerritoryDescItem = "Prefabs/UI/Panel/WorldMap/BuildList/MapTerritoryDescItem";
  static constexpr Path MapTerritoryBuildsItem = "Prefabs/UI/Panel/WorldMap/BuildList/MapTerritoryBuildsItem";

  static constexpr Path MapResFieldHUDWindow = "Prefabs/UI/Panel/WorldMap/HUD/MapResFieldHUD Panel";
  // Castled is in the constant and in the path alike, so both need it.
  static constexpr Path MapCastledHUDWindow = "Prefabs/UI/Panel/WorldMap/HUD/MapCastledHUD Panel";
  static constexpr Path MapMonsterHUDWindow = "Prefabs/UI/Panel/WorldMap/HUD/MapMonsterHUD Panel";
  static constexpr Path MapEntityLevelHUDWindow = "Prefabs/UI/Panel/WorldMap/HUD/MapEntityLevelHUD Panel";

  // The folder has a capital H in LordHonour, the prefabs a small one. Keep both as they stand,
  // since on a case-sensitive file system they are different names.
  static constexpr Path LordhonourPanel = "Prefabs/UI/Panel/Activity/LordHonour/Lordhonour Panel";
  static constexpr Path LordhonourAwardItem = "Prefabs/UI/Panel/Activity/LordHonour/LordhonourAwardItem";
  static constexpr Path LordhonourItem = "Prefabs/UI/Panel/Activity/LordHonour/LordhonourItem";

  // Wnd in the constant, Panel in the path. TaskMiscWnd further down writes Misc in small letters
  // and lies in the Task folder.
  static constexpr Path ActivityMISCWnd = "Prefabs/UI/Panel/Activity/MISC/ActivityMISCPanel";
  static constexpr Path SuperGiftDetailPopup = "Prefabs/UI/Panel/Activity/MISC/SuperGiftDetail Popup";
  static constexpr Path DailyGiftDetailPopup = "Prefabs/UI/Panel/Activity/MISC/DailyGiftDetail Popup";

  static constexpr Path OverviewPanel = "Prefabs/UI/Panel/Overview/Overview Panel";
  static constexpr Path OverviewItem = "Prefabs/UI/Panel/Overview/OverviewItem";
  static constexpr Path OverviewQueueItem = "Prefabs/UI/Panel/Overview/OverviewQueueItem";

  // The three paths of this folder show three endings: Wnd, Panel after a space, and Panel without
  // one.
  static constexpr Path MarketTradeWnd = "Prefabs/UI/Panel/ResSupply/MarketTradeWnd";
  static constexpr Path ResSupplyPanel = "Prefabs/UI/Panel/ResSupply/ResSupply Panel";
  static constexpr Path ResourceExplainPanel = "Prefabs/UI/Panel/ResSupply/ResourceExplainPanel";

  // The Loading Panel of the same folder is missing from this group because GameConst holds it.
  static constexpr Path CloudingPanel = "Prefabs/UI/Panel/Scene/Clouding Panel";
  static constexpr Path NetworkPanel = "Prefabs/UI/Panel/Scene/Network Panel";
  static constexpr Path LogoWindow = "Prefabs/UI/Panel/Scene/Logo Panel";

  // MainWindow in the constant has no counterpart in the path, which is SearchWorldOptions Panel.
  static constexpr Path SearchWorldOptionsMainWindow = "Prefabs/UI/Panel/SearchWorld/SearchWorldOptions Panel";
  static constexpr Path SearchingWorldWindow = "Prefabs/UI/Panel/SearchWorld/SearchingWorld Panel";
  static constexpr Path FoundHereArrowWindow = "Prefabs/UI/Panel/SearchWorld/FoundHereArrow";

  static constexpr Path TaskMainPanel = "Prefabs/UI/Panel/Task/TaskMain Panel";
  static constexpr Path TaskDetailPanel = "Prefabs/UI/Panel/Task/TaskDetail Panel";
  static constexpr Path TaskMiscWnd = "Prefabs/UI/Panel/Task/TaskMiscWnd";

  // Dlg in the constant is Panel in the path. MassDetalItem, the row with a similar name, is
  // listed with the WorldMap folder above.
  static constexpr Path MassSetTimeDlg = "Prefabs/UI/Panel/WorldMap/Mass/MassSetTime Panel";
  static constexpr Path MassPanel = "Prefabs/UI/Panel/WorldMap/Mass/Mass Panel";
  static constexpr Path MassDetailPanel = "Prefabs/UI/Panel/WorldMap/Mass/MassDetail Panel";

  // AccumulativeSign and the AccumulationCost folder near the end are two activities with similar
  // names.
  static constexpr Path AccumulativeSignPanel = "Prefabs/UI/Panel/Activity/AccumulativeSign/AccumulativeSign Panel";
  static constexpr Path AccumulativeSignItem = "Prefabs/UI/Panel/Activity/AccumulativeSign/AccumulativeSignItem";

  // Here the constant says Panel and the path Wnd, the reverse of ActivityMISCWnd.
  static constexpr Path ActivitySevenDayPanel = "Prefabs/UI/Panel/Activity/SevenDay/ActivitySevenDayWnd";
  static constexpr Path ActivitySevenFinalRewardPopup =
      "Prefabs/UI/Panel/Activity/SevenDay/ActivitySevenFinalRewardPopup";

  // The path has a Main that the constant leaves out.
  static constexpr Path CityGainPanel = "Prefabs/UI/Panel/CityGain/CityGainMain Panel";
  static constexpr Path CityGainUsePropPanel = "Prefabs/UI/Panel/CityGain/CityGainUseProp Panel";

  static constexpr Path HelpPanel = "Prefabs/UI/Panel/Help/Help Panel";
  static constexpr Path HelpBtn = "Prefabs/UI/Panel/Help/HelpBtn";

  static constexpr Path MapMarkPopPanel = "Prefabs/UI/Panel/MapMark/MapMarkPop Panel";
  static constexpr Path MapMarkMainPanel = "Prefabs/UI/Panel/MapMark/MapMarkMain Panel";

  // Heal is only in the constant; the prefab is named after the tent. The fire panel on the next
  // line is FireHurtSoldier in the path and does not mention the tent.
  static constexpr Path MedicalTentHealPanel = "Prefabs/UI/Panel/MedicalTent/MedicalTent Panel";
  static constexpr Path MedicalTentFirePanel = "Prefabs/UI/Panel/MedicalTent/FireHurtSoldier Panel";

  // The constants have Newbi, the folder and the prefabs Newbie.
  static constexpr Path NewbiGuidePanel = "Prefabs/UI/Panel/NewbieGuide/NewbieGuide Panel";
  static constexpr Path NewbiVideoPanel = "Prefabs/UI/Panel/NewbieGuide/NewbieVideo Panel";

  // These two constants are in capitals, unlike the rest of this struct. SEL in the second is
  // Select in its path.
  static constexpr Path PVT_SOLDIER_WND = "Prefabs/UI/Panel/PvtSoldier/PvtSoldier Panel";
  static constexpr Path PVT_SEL_WND = "Prefabs/UI/Panel/PvtSoldier/PvtSelect Panel";

  static constexpr Path RankMainPanel = "Prefabs/UI/Panel/Rank/RankMain Panel";
  static constexpr Path RankDetailPanel = "Prefabs/UI/Panel/Rank/RankDetail Panel";

  static constexpr Path TroopDetailPanel = "Prefabs/UI/Panel/TroopDetail/TroopDetail Panel";
  // The constant puts TroopDetail in front, but the prefab is only ItemRowTableElement, so the
  // folder shows where it belongs.
  static constexpr Path TroopDetailItemRowTableElement = "Prefabs/UI/Panel/TroopDetail/ItemRowTableElement";

  static constexpr Path WallPanel = "Prefabs/UI/Panel/Wall/Wall Panel";
  // The constant has Comfirm, the path Confirm. A search for one spelling misses the other.
  static constexpr Path WallFixComfirmPanel = "Prefabs/UI/Panel/Wall/WallFixConfirm Panel";

  static constexpr Path WishTreePanel = "Prefabs/UI/Panel/WishTree/WishTree Panel";
  static constexpr Path WishTreeItem = "Prefabs/UI/Panel/WishTree/WishTreeItem";

  static constexpr Path WorkerPanel = "Prefabs/UI/Panel/Worker/Worker Panel";
  static constexpr Path WorkerManagePanel = "Prefabs/UI/Panel/Worker/WorkerManage Panel";

  // The one path in this struct that is outside Prefabs/UI: a scene object, not a window.
  // WorldMapPanel at the end is the window with the similar name.
  static constexpr Path WorldMapEntity = "Prefabs/Scene/WorldMap/WorldMap";

  static constexpr Path AccumulationCostPanel = "Prefabs/UI/Panel/Activity/AccumulationCost/AccumulationCost Panel";

  static constexpr Path BeginCGPanel = "Prefabs/UI/Panel/BeginCG/BeginCG Panel";

  static constexpr Path CDKeyPanel = "Prefabs/UI/Panel/CDKey/CDKey Panel";

  static constexpr Path CityInfoPanel = "Prefabs/UI/Panel/CityInfo/CityInfo Panel";

  // The path has MainUI where the constant has only Main. The MainUIItems folder belongs to the
  // union and is not part of this window.
  static constexpr Path MainPanel = "Prefabs/UI/Panel/MainUI/MainUI Panel";

  // The folder is named PaySelect, so a look through folders for SelectChannel would not find it.
  static constexpr Path SelectChannelWindowPanel = "Prefabs/UI/Panel/PaySelect/SelectChannel Panel";

  static constexpr Path EditBattlePanel = "Prefabs/UI/Panel/PreSetBattle/EditBattle Panel";

  // The folder is QuickBuyUse but the prefab has an And in it: QuickBuyAndUse Panel.
  static constexpr Path QuickBuyUseWindowPanel = "Prefabs/UI/Panel/QuickBuyUse/QuickBuyAndUse Panel";

  static constexpr Path ResHotFixWindowPanel = "Prefabs/UI/Panel/ResHotFix/ResHotFix Panel";

  static constexpr Path RoleCreatePanel = "Prefabs/UI/Panel/RoleCreate/RoleCreate Panel";

  static constexpr Path SubscribePopup = "Prefabs/UI/Panel/Subscribe/SubscribePopup";

  // This popup is written with a small p, unlike the others in this struct that end in Popup.
  static constexpr Path UnionEmailPopup = "Prefabs/UI/Panel/Union/Email/UnionEmail popup";

  // Constant, folder and prefab have three different names here, so search by the whole path.
  static constexpr Path LandGroupNormalResPanel = "Prefabs/UI/Panel/UnlockLandGroup/OpenLandGroup Panel";

  static constexpr Path GlobalWorldMapPanel = "Prefabs/UI/Panel/WorldMap/GlobalWorldMap/GlobalWorldMap Panel";

  // Lies in the MiniWorldMap folder, though neither the constant nor the prefab says Mini.
  // GlobalWorldMapPanel above is a separate window.
  static constexpr Path WorldMapPanel = "Prefabs/UI/Panel/WorldMap/MiniWorldMap/WorldMap Panel";
};

}  // namespace GameDefine
}  // namespace KorvGame
