#pragma once

#include "model/military/TrainDataMgr.h"
#include "ui/AmountPicker.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"

namespace KorvGame {

class TrainSelectItem;

// A barracks: the player picks a level and a number to train, or watches the batch that runs. It never changes from the
// one to the other while it is open.
class TrainWindow : public UIFullScreen {
 public:
  static constexpr Notice<int, float> ImmediatelyTrain{"ImmediatelyTrain"};  // how many, and the gold
  static constexpr Notice<int> ConfirmTrain{"ConfirmTrain"};
  static constexpr Notice<> GoldSpeedUp{"GoldSpeedUp"}, ItemSpeedUp{"ItemSpeedUp"};
  // Of GlobalEventMgr, where "CenterItem" is the building picker's and carries something else.
  static constexpr Notice<SoldierVOPtr> CenterItem{"TrainCenterItem"};

  void OnInit() override;
  void OnPreClose() override;

  void InitView(const TrainVO& vo, int soldierLevel);
  void UpdateView(const SoldierVOPtr& vo);
  void UpdateTrainBase(const std::shared_ptr<TrainBase>& baseData);
  void UpdateOwn();

 private:
  bool IsTraining() const;
  void SetProductState(bool isProduct);
  void StartCountdown();
  void OnTime(int left);

  void AddSelectItem(const SoldierVOPtr& vo, bool isSelect);
  void CenterOnSelected();
  void OnMoving();
  void OnCenter(SceneObject* item);
  void SelectNeighbour(int step);

  void UpdateBaseView();
  void UpdateAttribute();
  void UpdateLockView();

  void UpdateSlider();
  void OnSliderChange(int num);
  void ShowAmount();
  void UpdateResView();
  void UpdateTrainButton(int gold, int time);
  void ShowGold(int gold);
  void OnImmediatelyClick();
  void OnConfirmClick();
  void OpenQuickBuyView(int itemId);

  std::map<int, Ref<TrainSelectItem>> _itemDic;  // by kind
  std::vector<Ref<TrainSelectItem>> _voList;
  std::shared_ptr<TrainBase> _trainBase;
  SoldierVOPtr _selectVO;
  std::shared_ptr<TimeInfo> _trainTimeInfo;
  Countdown _countdown;
  AmountPicker amount_;
  int _sliderNum = 1, _sliderNumMax = 1;
  float _gold = 0;
  bool _isInit = false;  // the list is on its way to its first place; until then its middle chooses nothing
  bool _isTrainEnough = true;
};

}  // namespace KorvGame
