#pragma once
// Makes any work in the city shorter with items of the bag: choose a kind, choose how many, use them.

#include "state/ServerDataMgr.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"
#include "util/TimeInfo.h"

namespace KorvGame {

class CityEntityVO;
namespace PB::Proto {
class Progress;
}
namespace PB::Table {
class ArgsPB;
}

enum class PropAccelerateType {
  BARRACKS_TRAIN = 0,
  WAR_FORT = 1,
  HEAL_HURT_SOLDIER = 2,
  RESEARCH = 3,
  BUILD = 4,
  FORGE_EQUIP = 5,
};

// The constants that name the kinds of items for each work.
struct PropAccelerateFlag {
  static constexpr const char* BARRACKS_TRAIN = "trace_at_once_item_type";
  static constexpr const char* WAR_FORT = "trap_at_one_item_type";
  static constexpr const char* HEAL_HURT_SOLDIER = "heal_item_type";
  static constexpr const char* RESEARCH = "research_item_type";
  static constexpr const char* BUILD = "quick_produce_item";
  static constexpr const char* FORGE_EQUIP = "forge_equip_item_type";
};

// What goes on in a building and can be finished sooner, with items or for gold.
struct RunningWork {
  PropAccelerateType Type;
  std::shared_ptr<TimeInfo> Time;
};
namespace CityUtil {
std::optional<RunningWork> GetRunningWork(const CityEntityVO& vo);
}

// What is sped up, and how the server is asked for it.
struct PropAccelerateBuilder {
  using HandleFunc = Delegate<void(int itemID, int num)>;

  int RemainingTime = 0;  // seconds, when the window opened
  PropAccelerateType Type = PropAccelerateType::BARRACKS_TRAIN;
  HandleFunc UsePropFunc;
  std::shared_ptr<TimeInfo> progress;
};

// One kind of item in the list.
class PropAcceItemData : public FindNoder {
 public:
  int Index = 0;
  int ItemID = 0;
  int TimeSpan = 0;  // seconds that one of them takes off
  int Num = 0;       // held when the list was made

  void OnInit() override;
  void SetData(int index, const PB::Proto::ItemsField& held);
  void OnClickItem();
};

class PropAccelerateWindow : public UIPopup {
 public:
  static constexpr std::string_view TitleLabel = "Title/Label";
  static constexpr std::string_view ItemScroll = "Items/ScrollView";
  static constexpr std::string_view ItemGrid = "Items/ScrollView/Grid";
  static constexpr std::string_view LeftBtn = "Items/LeftBtn";
  static constexpr std::string_view RightBtn = "Items/RightBtn";
  static constexpr std::string_view NoItemLabel = "Items/NoItemLabel";
  static constexpr std::string_view TimeProgress = "TimeProgress";
  static constexpr std::string_view RemainLabel = "TimeProgress/RemainLabel";
  static constexpr std::string_view AcceLabel = "AcceLabel";
  static constexpr std::string_view NumLabel = "Slider/Num/Label";
  static constexpr std::string_view DecBtn = "Slider/DecBtn";
  static constexpr std::string_view AddBtn = "Slider/AddBtn";
  static constexpr std::string_view Slider = "Slider/Slider";
  static constexpr std::string_view SliderFront = "Slider/Slider/Front";
  static constexpr std::string_view UseBtn = "UseBtn";
  static constexpr std::string_view UseLabel = "UseBtn/Label";

  static constexpr Notice<> LeftMove{"left_move"}, RightMove{"right_move"}, Use{"use"}, Add{"add"},
      Decrease{"decrease"}, TimerEnd{"timer_end"};
  static constexpr Notice<float> SliderChange{"slider_change"}, ObjectChange{"object_change"};  // 0 to 1

  static constexpr int NUM_ITEM_DESIGNED = 4;  // rows in sight

  void OnInit() override;
  void OnPreClose() override;

  // In this order, each time it is opened.
  void SetBuilder(PropAccelerateBuilder builder);
  void InitArg();
  void InitTitle();
  void InitList();
  void InitWindow();
  void InitTimer();
  void InitItems();
  void InitUseBtnState();
  void InitNoItemLabel();

  void UpdateItemBaseNum();
  void UpdateSliderMatchNum();
  void LeftMoveCusor();
  void RightMoveCusor();
  void OnClickItem(const std::string& name);
  void SetNumLabel(int num);
  void SetAcceTimeLabel(int num);
  void SetSliderValue(float value);
  void SetUseBtnState(bool enabled);
  bool HasData() const;
  PropAcceItemData* CurItem() const;

  // How many of an item make sense: five-minute ones may take off more than is left, the others only when one does.
  static int ItemBaseNum(int remain, int timeSpan, int held);

  PropAccelerateBuilder Builder;
  Ref<SceneObject> CurObj;      // the chosen row
  int curItemBaseNum = 1;       // the slider's end
  bool EnterFreeState = false;  // the rest of the building costs nothing

 private:
  void Mark(SceneObject* row, bool on);
  void Choose(SceneObject* row);
  void SpringTo(int firstRow);
  void onStoppedMoving();
  void OnSliderChange();
  void ShowTime();
  void TimerCallback(int remain);
  void CloseTimer();

  Countdown _timerID;
  int _curProgress = 0;                      // seconds since it was opened
  int _minClipIndex = 0, _maxClipIndex = 0;  // rows in sight
  std::shared_ptr<const PB::Table::ArgsPB> m_argData;
  std::vector<ServerDataMgr::ItemPtr> _listItem;
};

class PropAccelerateMediator : public WindowMediator<PropAccelerateMediator, PropAccelerateWindow> {
 public:
  PropAccelerateMediator();

 private:
  void HandleBuilding(const std::shared_ptr<CityEntityVO>& vo);
  void HandleResearch(int techID, const PB::Proto::Progress& progress);
  void HandleForge(int forgeID, const PB::Proto::Progress& progress);
  void Show(PropAccelerateType type, std::shared_ptr<TimeInfo> time, PropAccelerateBuilder::HandleFunc use);
  void InitWindow(const PropAccelerateBuilder& builder);

  void UpdateNum(float slider);
  void UpdateTime();
  void UpdateUseBtnState();
  void OnUseClick();
  void OnAddClick();
  void OnDecClick();
  void OnStep(int num);
  void OnSliderChange(float value);
  void OnObjectChange(float value);
  void OnLeftMoveClick();
  void OnRightMoveClick();
  void OnTimerEnd();
  void ActiveClose();

  int m_curNum = 0;
};

}  // namespace KorvGame
