#pragma once

#include <vector>

#include "config/WorldTables.h"
#include "model/city/CityEntityVO.h"
#include "ui/UIBase.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// The ring: buttons in an arc under a building, which it follows while the camera moves.
class FunctionWindow : public UIBase {
 public:
  using Buttons = std::vector<std::shared_ptr<const WorldButtonPB>>;

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  bool StepBack() override;

  void IntiItemView(const CityEntityVOPtr& vo, const Buttons& buttons);
  const CityEntityVOPtr& GetBuildingEntityVO() const;
  // Of one button of so many, counted from 1, from left to right.
  static Vec3 GetItemPosition(int count, int index);

 private:
  static constexpr std::string_view Title = "Title", BuildingName = "Title/BuildingName", TimeSprite = "Time",
                                    TimeLabel = "Time/Label", FunctionItem = "Item", Background = "Background";

  void InstantiateItem(SceneObject* item, const WorldButtonPB& button, int count, int index);
  void InitTime();
  void OnTimer(TimerProgress progress);
  void Follow();
  void PlaceTitle();

  Vec3 entityViewPosition;
  std::vector<Ref<SceneObject>> itemList;  // all that were ever needed
  CityEntityVOPtr entityVo;
  std::shared_ptr<TimeInfo> timeInfo;  // what the gold mine has left to do
  std::string _timeXLAT;
};

}  // namespace KorvGame
