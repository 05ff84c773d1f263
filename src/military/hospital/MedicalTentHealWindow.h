#pragma once

#include "model/military/MedicalTentProxy.h"
#include "ui/Countdown.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"

namespace KorvGame {

class CityEntityVO;

// The wounded of one kind. It speaks with the window's controller through events of GlobalEventMgr.
class MedicalTentItemView : public UIBase {
 public:
  int ID = 0;

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void InitView(int id, const MedicalTentItemValue& value);

 private:
  void OnType();
  void ShowNum();
  void OnUpdateNum(int id, int count);
  void OnUpdateSlider(int id, float value);
  void OnUpdateTotalNum(int id, int total);

  int val = 0;  // the number that it showed last
  Subscriptions events;
};

// The hospital: who is to be healed and at which price, or how long the running healing still takes.
class MedicalTentHealWindow : public UIFullScreen {
 public:
  static constexpr Notice<> HEAL{"heal"}, HEAL_AT_ONCE{"heal_at_once"}, SELECT{"select"};
  static constexpr Notice<> GoldSpeedUp{"GoldSpeedUp"}, ItemSpeedUp{"ItemSpeedUp"};
  static constexpr Notice<int> CHANGE_GOLD_NUM{"change_gold_num"};

  void OnInit() override;
  void Started() override;
  void OnPreClose() override;

  void InitWindow(const CityEntityVO& hospital);
  void CreateItems();
  void RemoveItem(int id);
  void UpdateView();
  void UpdateHealTime(const std::shared_ptr<TimeInfo>& time);

 private:
  void UpdateAmounts();
  void UpdatePrice();
  void OnTime(int left);

  PoolRows<MedicalTentItemView> itemsLst;
  std::shared_ptr<TimeInfo> _healTimeInfo;
  Countdown _countdown;
  bool _isHealing = false;
};

}  // namespace KorvGame
