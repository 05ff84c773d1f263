#pragma once
// Where the player's workers are: on three tabs, the buildings that employ them.

#include "model/city/WorkerDataMgr.h"
#include "ui/LoopTool.h"
#include "ui/WindowMediator.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class WorkerWindow : public Mediated<UIFullScreen> {
 public:
  static constexpr std::string_view NameLabel = "Top/NameLabel";
  static constexpr std::string_view CloseButton = "Top/CloseButton";
  static constexpr std::string_view Tab1 = "Toggle/Tab1", Tab2 = "Toggle/Tab2", Tab3 = "Toggle/Tab3";
  static constexpr std::string_view ScrollView = "ScrollView";
  static constexpr std::string_view WorkerLoopTool = "ScrollView/LoopTool";
  static constexpr std::string_view EmptyLabel = "EmptyLabel";
  static constexpr std::string_view IdleLable = "Bottom/IdleLabel";
  static constexpr std::string_view TotalLabel = "Bottom/TotalLabel";
  static constexpr std::string_view RevokeBtn = "Bottom/RevokeBtn";
  static constexpr std::string_view RevokeLabel = "Bottom/RevokeBtn/Label";

  void OnInit() override;
  void InitView();
  void RefreshList();   // the rows have changed
  void RefreshCount();  // the workers have
  void RefreshButton();

 private:
  void ShowTab(WorkerShowType type);
  void RefreshEmpty();
  void OnRevoke();

  Ref<LoopTool> _loopTool;
  WorkerShowType _curShowType = WorkerShowType::Build;
};

class WorkerLoopItem : public LoopItem {
 public:
  static constexpr std::string_view Icon = "BuildItem/Icon";
  static constexpr std::string_view Progress = "BuildItem/Progress";
  static constexpr std::string_view WorkerLabel = "BuildItem/Worker/Label";
  static constexpr std::string_view BuildLabel = "Content/BuildLabel";
  static constexpr std::string_view TimeLabel = "Content/TimeLabel";
  static constexpr std::string_view ManageButton = "ManageButton";
  static constexpr std::string_view ManageLabel = "ManageButton/Label";

  void OnInit() override;
  void InitView(int index) override;
  void Enabled() override;
  void Disabled() override;

 private:
  void InitTime();
  void StopTimer();
  void OnTimer(TimerProgress progress);
  void OnManage();
  void OnRow();

  std::shared_ptr<WorkerVO> _workerVO;
  std::shared_ptr<TimeInfo> _timeInfo;
  std::string _timeProgressStr;  // what the time is for
};

class WorkerMediator : public WindowMediator<WorkerMediator, WorkerWindow> {
 public:
  WorkerMediator();

 private:
  void HandleManage(const CityEntityVOPtr& vo);  // from a building's ring
  void HandleShow();
  void HandleHide();
  void HandleUpdateBuild(const CityEntityVOPtr& vo);
  void HandleFirstPay();
  void OnItemChanged(int id, int count, int change);
  void OnPreClose() override;
};

}  // namespace KorvGame
