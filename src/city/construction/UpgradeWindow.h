/*
 * Declares two dialogs: a full-screen one that starts a construction or an upgrade, and a popup
 * that asks before one is called off. The first shows a single shared UpgradeVO and keeps beside
 * it what its buttons depend on: the slider's value and limits, a gold price and a few flags. Its
 * results leave as notices, four of which carry the number of workers, so listeners never have to
 * read the slider. The popup answers through one callback instead.
 */
#pragma once
// The window of constructions and upgrades, and the question before one is called off.

#include "city/construction/UpgradeMediator.h"
#include "widgets/DemandItem.h"

namespace KorvGame {

// How much the camera must take in to show a building whole, in ordinary houses.
constexpr float CloseUpSize(BuildType type) {
  return type == BuildType::Castle ? 2.1f : 1;
}

class DescriptionItem;

class UpgradeWindow : public UIFullScreen {
 public:
  // Each path starts with the full path of its parents. Renaming a node means changing every path
  // below it as well: Worker/Slider, for one, is also the start of four other names here. The
  // views point at string literals, so they stay valid for the whole run.
  static constexpr std::string_view BackButton = "Top/BackButton", CloseButton = "Top/CloseButton",
                                    NameLabel = "Top/NameLabel", LevelLabel = "Level/Label",
                                    DescriptionGrid = "Description/DescriptionScroll/DescriptionGrid",
                                    DescriptionRow = "Description/DescriptionScroll/DescriptionGrid/DescriptionItem",
                                    DemandGrid = "Demand/DemandScroll/DemandGrid",
                                    DemandRow = "Demand/DemandScroll/DemandGrid/DemandItem",
                                    SliderNode = "Worker/Slider", DecreaseBtn = "Worker/Slider/DecBtn",
                                    IncreaseBtn = "Worker/Slider/IncBtn",
                                    LowerLimitLabel = "Worker/Slider/LowerLimitNum/Label",
                                    DispatchLabel = "Worker/Slider/DispatchNum/Label", UnEnough = "Worker/UnEnough",
                                    GoToBtn = "Worker/UnEnough/GoToBtn", GoToLabel = "Worker/UnEnough/GoToBtn/Label",
                                    UnEnoughLabel = "Worker/UnEnough/Label", ImmediatelyButton = "ImmediatelyButton",
                                    ImmediatelyLabel = "ImmediatelyButton/ImmediatelyLabel",
                                    Gold = "ImmediatelyButton/Gold", GoldLabel = "ImmediatelyButton/Gold/GoldLabel",
                                    FreeLabel = "ImmediatelyButton/FreeLabel", ConfirmButton = "ConfirmButton",
                                    ConfirmLabel = "ConfirmButton/ConfirmLabel", NeedTime = "ConfirmButton/NeedTime",
                                    TimeLabel = "ConfirmButton/NeedTime/TimeLabel";
  static constexpr Notice<bool> PreClose{"PreClose"};  // false: by the back button
  static constexpr Notice<> BackBtnClick{"BackBtnClick"}, GoToBtnClick{"GoToBtnClick"};
  // With the number of workers.
  static constexpr Notice<int> ImmediatelyConstruct{"ImmediatelyConstruct"}, ImmediatelyUpgrade{"ImmediatelyUpgrade"},
      ConfirmConstruct{"ConfirmConstruct"}, ConfirmUpgrade{"ConfirmUpgrade"};

  void OnInit() override;
  void OnPreClose() override;
  void OnCloseBtnClick() override;
  void OnBackBtnClick() override;
  void InitView(std::shared_ptr<UpgradeVO> model);
  void UpdateView(std::shared_ptr<UpgradeVO> model);
  void UpdateButtonView();
  void LockButton();  // until UpdateButtonView; moving the slider doesn't free them

 private:
  void InitBackBtn();
  void InitDescriptionView();
  void UpdateDescriptionView();
  void InitDemandItemView();
  void UpdateDemandView();
  void InitSliderView();
  void UpdateSliderView();
  void InitButtonView();
  void ShowButtons();
  void ShowValues(std::string_view label, const std::string& before, const std::string& now);
  void OnSliderChange();
  void OnIncBtnClick();
  void OnDecBtnClick();
  void MoveSlider(int by);
  void OnGoToBtnClick();
  void OnImmediatelyButtonClick();
  void OnConfirmButtonClick();
  // Both parameters have the same type, so swapped arguments would still compile and send the
  // order for the wrong kind of work.
  void Ask(const Notice<int>& construct, const Notice<int>& upgrade);

  std::vector<Ref<DemandItem>> itemList;
  std::vector<Ref<SceneObject>> attrList;
  // Shared with whoever passed it in, so the model lives at least as long as the window holds it.
  std::shared_ptr<UpgradeVO> vo;
  bool _isClose = true, _isFree = false, _isLocked = false;
  // Before a model arrives the value 1 already lies within the limits 0 and 1, so the three agree
  // from the start.
  int _sliderNum = 1, _sliderNumMin = 0, _sliderNumMax = 1;
  int _needGold = 0;
};

// Declares no notice of its own. Whoever opens it fills in OnConfirm and is told there, so two
// callers can react differently to the same popup.
class CancelUpgradeWindow : public UIPopup {
 public:
  static constexpr std::string_view ResourcesGrid = "Resources", DescLabel = "DescLabel",
                                    ConfirmButton = "ConfirmButton", ConfirmButtonLabel = "ConfirmButton/";
  using ButtonClick = Action;
  ButtonClick OnConfirm;

  void OnInit() override;
  void InitWindow(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& cost);  // half of it returns
};

}  // namespace KorvGame
