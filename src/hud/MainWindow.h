/*
 * Holds the node paths and the button notices as public constants, so that the tables in the
 * source file and the listeners outside name the same things. Callers push values in through the
 * public methods, and the overrides at the end of the public part tie the window to its life
 * cycle. Little state is kept: the private fields serve the finger's timing, the countdown of the
 * free move, the strip of events and the chat line, while figures such as power or workers are not
 * stored.
 */
#pragma once
// The main screen: what the player always sees around the city, the map and the campaign. It shows what its controller
// tells it, and says which button was pressed.

#include "config/BuildType.h"
#include "model/events/TaskProxy.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/social/ChatVO.h"
#include "scenes/SceneMgr.h"
#include "social/ChatMergeTools.h"
#include "ui/UIBase.h"
#include "ui/UIUtil.h"
#include "util/TimeInfo.h"

namespace KorvGame {

// Enough for the Ref below; the source file includes the full type, which it needs to add the
// component and update it.
class MainActiveWindow;

// Methods that depend on the scene read it when called and don't watch it. After a change of scene
// their caller has to run them again, those named Init included.
class MainWindow : public Mediated<UIBase> {
 public:
  // ---- nodes ----
  static constexpr std::string_view
      FoodBtn = "ContainerTop/Resources/FoodBtn",
      FoodLabel = "ContainerTop/Resources/FoodBtn/FoodLabel", WoodBtn = "ContainerTop/Resources/WoodBtn",
      WoodLabel = "ContainerTop/Resources/WoodBtn/WoodLabel", IronBtn = "ContainerTop/Resources/IronBtn",
      IronLabel = "ContainerTop/Resources/IronBtn/IronLabel", SilverBtn = "ContainerTop/Resources/SilverBtn",
      SilverLabel = "ContainerTop/Resources/SilverBtn/SilverLabel", GoldBtn = "ContainerTop/Gold",
      GoldLabel = "ContainerTop/Gold/GoldLabel", LordDetailBtn = "ContainerTop/HeadBtn",
      LordLevelLabel = "ContainerTop/Level/LevelLabel", Physical = "ContainerTop/Physical", Exp = "ContainerTop/Exp",
      PowerBtn = "ContainerTop/PowerBtn", Power = "ContainerTop/PowerBtn/Power",
      PowerLabel = "ContainerTop/PowerBtn/Power/PowerLabel", VIPBtn = "ContainerTop/VIP",
      VIPText = "ContainerTop/VIP/VIPText", VIPLabel = "ContainerTop/VIP/VIPLabel",
      UnVIPText = "ContainerTop/VIP/UnVIPText", UnVIPLabel = "ContainerTop/VIP/UnVIPLabel",
      Active = "ContainerTop/Active", WorkerBtn = "ContainerTop/WorkerBtn",
      WorkerNumLabel = "ContainerTop/WorkerBtn/WorkNum/Label", WorkerInfoLabel = "ContainerTop/WorkerBtn/Info",
      HeadFinger = "ContainerTop/HeadFinger", TipBtn = "ContainerBottom/TipBtn",
      Finger = "ContainerBottom/TipBtn/Finger", TipLabel = "ContainerBottom/TipBtn/Tip/TipLabel",
      JumpLabel = "ContainerBottom/TipBtn/TipContent/JumpLabel",
      RecvLabel = "ContainerBottom/TipBtn/TipContent/RecvLabel",
      RecvDescLabel = "ContainerBottom/TipBtn/TipContent/RecvDescLabel", MapMarkBtn = "ContainerBottom/MapMarkBtn",
      MapMarkLabel = "ContainerBottom/MapMarkBtn/Label", CampaignBtn = "ContainerBottom/CampaignBtn",
      ForgeEquipBtn = "ContainerBottom/ForgeEquipBtn", ForgeEquipLabel = "ContainerBottom/ForgeEquipBtn/Label",
      WorldMapBtn = "ContainerBottom/WorldMapBtn", WorldMapLabel = "ContainerBottom/WorldMapBtn/WorldMapLabel",
      InitiativeSkillButton = "ContainerBottom/InitiativeSkillButton",
      InitiativeSkillLabel = "ContainerBottom/InitiativeSkillButton/InitiativeSkillLabel",
      TowerSpyBtn = "ContainerBottom/TowerSpyBtn", TowerSpyBtnForAlly = "ContainerBottom/TowerSpyBtnForAlly",
      UnionWarBtn = "ContainerBottom/UnionWarBtn", UnionWarLabel = "ContainerBottom/UnionWarBtn/UnionWarLabel",
      UnionWarNum = "ContainerBottom/UnionWarBtn/NumBg",
      UnionWarNumLabel = "ContainerBottom/UnionWarBtn/NumBg/NumLabel", PVEBtn = "ContainerBottom/PVEBtn",
      PVEName = "ContainerBottom/PVEBtn/Name", PVEStarts = "ContainerBottom/PVEBtn/Starts/Label",
      ChatEntry = "ContainerBottom/Chat", ChatContentRoot = "ContainerBottom/Chat/ContentRoot",
      WorldBtn = "ContainerBottom/Function/WorldBtn", WorldLabel = "ContainerBottom/Function/WorldBtn/WorldLabel",
      TaskBtn = "ContainerBottom/Function/TaskBtn", TaskLabel = "ContainerBottom/Function/TaskBtn/TaskLabel",
      TaskNum = "ContainerBottom/Function/TaskBtn/NumBg",
      TaskNumLabel = "ContainerBottom/Function/TaskBtn/NumBg/NumLabel", ItemsBtn = "ContainerBottom/Function/ItemsBtn",
      ItemsLabel = "ContainerBottom/Function/ItemsBtn/ItemsLabel", MailBtn = "ContainerBottom/Function/MailBtn",
      MailLabel = "ContainerBottom/Function/MailBtn/MailLabel",
      mailAttach = "ContainerBottom/Function/MailBtn/mailAttach", UnionBtn = "ContainerBottom/Function/UnionBtn",
      UnionLabel = "ContainerBottom/Function/UnionBtn/UnionLabel", UnionNum = "ContainerBottom/Function/UnionBtn/NumBg",
      UnionNumLabel = "ContainerBottom/Function/UnionBtn/NumBg/NumLabel",
      OverviewButton = "ContainerBottom/OverviewButton", OverviewButtonLabel = "ContainerBottom/OverviewButton/Label",
      SearchWorldFloat = "ContainerBottom/SearchWorldBtn",
      SearchWorldText = "ContainerBottom/SearchWorldBtn/LabelSearch",
      FreeMoveCityBtn = "ContainerBottom/FreeMoveCityBtn", FreeMoveCityIcon = "ContainerBottom/FreeMoveCityBtn/Icon",
      FreeMoveCityTime = "ContainerBottom/FreeMoveCityBtn/FreeMoveCityLbl";

  // ---- pressed buttons ----
  static constexpr Notice<int> ResourcesClick{"ResourcesClick"};  // ItemSubType
  // Listeners should go by the constant, not by its text: that of WorldBtnClick is
  // WorldButtonClick. As static members these have fixed addresses, which the table of buttons
  // stores.
  static constexpr Notice<> GoldBtnClick{"GoldBtnClick"}, LordDetailClick{"LordDetailClick"},
      PowerBtnClick{"PowerBtnClick"}, VIPBtnClick{"VIPBtnClick"}, WorkerBtnClick{"WorkerBtnClick"},
      TipBtnClick{"TipBtnClick"}, MapMarkBtnClick{"MapMarkBtnClick"}, CampaignBtnClick{"CampaignBtnClick"},
      ForgeEquipBtnClick{"ForgeEquipBtnClick"}, WorldMapBtnClick{"WorldMapBtnClick"},
      InitiativeSkillBtnClick{"InitiativeSkillBtnClick"}, TowerSpyBtnClick{"TowerSpyBtnClick"},
      UnionWarBtnClick{"UnionWarBtnClick"}, PVEBtnClick{"PVEBtnClick"}, ChatEntryClick{"ChatEntryClick"},
      WorldBtnClick{"WorldButtonClick"}, TaskBtnClick{"TaskBtnClick"}, ItemsBtnClick{"ItemsBtnClick"},
      MailBtnClick{"MailBtnClick"}, UnionBtnClick{"UnionBtnClick"}, OverviewBtnClick{"OverviewBtnClick"},
      SearchWorldFloatClick{"SearchWorldFloatClick"}, FreeMoveCityClick{"FreeMoveCityClick"};

  // ---- resources ----
  void InitItemBaseView(int food, int wood, int iron, int silver, int goldCoin);
  // Has no gold amount, so a change of gold needs InitItemBaseView.
  void UpdateItemBaseView(int food, int wood, int iron, int silver);
  void UpdateResStrip();  // those that the castle's level allows
  // buildLv is the castle's level, not that of the building named by type.
  void IsResOpenLv(const UITransform& trans, BuildType type, int buildLv);

  // ---- the lord ----
  void UpdatePowerLabel(int power);
  void UpdateLordPhysical();
  // Also refreshes the level and the bar of experience.
  void UpdateLordIcon();
  void SetVipBtnNormal(const std::shared_ptr<GlobalBuff>& buff);
  void SetVipBtnGray();
  void UpdataVipInfo();

  // Decides whether the button shows, then writes its numbers in the city.
  void UpdateWorker();
  // Writes the numbers alone, whatever the scene.
  void UpdateWorkerView();

  // ---- tasks, and the fingers that point at what they are about ----
  void UpdateTipLabel(const TaskPtr& task);
  // Adds up finished manor tasks and daily boxes to receive, so it is due when either changes.
  void UpdateTaskView();
  void InitTaskGuide();
  void DeactiveTaskFinger();
  // 101 to 105 point at buttons and 106 at the portrait; other numbers are only logged.
  void JumpToMainPos(int Directive);  // 101 and more, as in TaskPB.Jump

  void ShowChatMessage(const std::shared_ptr<ChatVO>& vo);
  // 0 hides the badge.
  void InitUnionNoticeNum(int leagueInviteNum);
  void UpdateUnionWar();

  // ---- what only some scenes have ----
  void UpdateSceneIcon();
  void InitSearchWorld();
  void InitWorldMapBtn();
  void InitMapMark();
  // Shows the campaign's button only in the city, and only with an unlocked prison.
  void InitPVE();
  void UpdateButtonStateInPVEScene();
  void UpdateOverviewBtn();
  // Here and in the next method the caller alone decides; the scene isn't looked at.
  void InitTowerSpyBtn(bool flag);
  void InitTowerSpyBtnForAlly(bool flag);
  // May be called repeatedly. On the map it can start the countdown, elsewhere it stops it.
  void UpdateFreeMoveCityBtn();
  void RefreshTime();
  // Called once a second, but only while _freeTimeIsRun is set.
  void OnFreeMoveCityTime(int rf);

  void UpdateActive();
  // type is a BuildType as a number; buildings without a matching resource are ignored.
  void PlayHarvestEffect(Vec3 buildPosition, int type);  // from the building to what it yields
  // The sign of the turn is taken around the y axis, so swapping a and b turns 90 into 270.
  static float SignedAngleBetween(Vec3 a, Vec3 b);       // above 0, up to 360 degrees

  void OnInit() override;
  void OnShow() override;
  void Enabled() override;
  void Updated() override;
  void Disabled() override;

 private:
  void ShowResources(int food, int wood, int iron, int silver);
  void ShowBadge(std::string_view badge, std::string_view label, int num);
  // Leave out label and key for a button without a caption; only its visibility is then set.
  void ShowIn(std::initializer_list<SceneType> scenes, std::string_view button, std::string_view label = {},
              const char* key = nullptr);
  void PointAt(std::string_view node);
  void StopFreeMoveTime();
  // Runs when the load started by PlayHarvestEffect ends, so it must cope with nodes that have
  // gone since.
  void OnHarvestEffectLoaded(AssetResource& loaded, std::string_view target, Vec3 buildPosition);

  Ref<MainActiveWindow> _mainActiveWindow;
  // Enabled and PointAt set it to the present as well, so it really marks where the current idle
  // span begins.
  double _lastTime = 0;          // of the last touch or key
  // Set by Enabled in the city up to castle level 19, and cleared by Disabled.
  bool _taskGuideTimer = false;  // a finger comes when nothing is touched for a while
  int _remainFreeMoveTime = 0;   // seconds of this day
  // True exactly while OnFreeMoveCityTime is subscribed to the seconds. Change it only together
  // with Add or Remove, or the tick is subscribed twice or never dropped.
  bool _freeTimeIsRun = false;
  ChatMergeTools chatLine_;
};

}  // namespace KorvGame
