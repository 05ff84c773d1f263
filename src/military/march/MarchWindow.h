/*
 * Lays out the march window and the row for one kind of soldier. The row reports through its
 * callbacks and knows nothing of the window; the window hooks those callbacks up and repeats them
 * as notices with the row attached. Calls in the other direction only show things: texts, slider
 * positions and whether a control is on. A row needs its SoliderID before it can show anything,
 * and InitItemViewEvent sees to that order.
 */
#pragma once
// The one window from which troops are sent anywhere. It shows what MarchMediator tells it; the counts are
// MapMarchDataCenter's.

#include "military/march/MarchRows.h"
#include "model/military/MarchWindowType.h"

namespace KorvGame {

// One kind: how many of it go.
class MarchSoliderInfoItemView : public SoldierAmountRow {
 public:
  using Row = MarchSoliderInfoItemView*;
  // The key under which Kind() looks the soldiers up.
  int SoliderID = 0;
  // What the last OnRefreshItem showed. Submitting a typed number changes the stored count but not
  // these two, until the next refresh.
  int LastInputNum = 0;
  float LastSliderVal = 0;
  Callbacks<Row, float> SliderChangedEvent;  // by a finger
  // Carries the count after clamping, as plain digits, not the raw text.
  Callbacks<Row, const std::string&> InputFieldChangedEvent;
  // Raised before any count has changed.
  Callbacks<Row> IncreaseEvent, DecreaseEvent;

  MarchSoliderInfoVOPtr Kind() const;  // never none
  UITransform& Item(std::string_view path);
  void UpdateSoliderInvariableInfo(MarchSoliderInfoVO& kind);
  void InitSoliderNumValue(MarchSoliderInfoVO& kind);
  void UpdateInputFieldValue(int count);
  void UpdateSilderValue(float value);
  void OnRefreshItem();  // shows its kind's count

  void OnInitEvent() override;
  void Enabled() override;
  void Disabled() override;

 private:
  void OnIncBtnClick();
  void OnDecBtnClick();
  void OnSliderChange();
  void OnInputSubmit();
  void OnInputLeft();
  void OnEditBattleAct();
  // Filled in Enabled and cleared in Disabled.
  Subscriptions heard_;
};

class MarchWindow : public UIFullScreen {
 public:
  using Row = MarchSoliderInfoItemView*;
  // These names are also node paths below the window, so they must change together with the
  // prefab.
  static constexpr Notice<> ButtonBackMarch{"Top/BackButton"},
      ButtonStartMarch{"ButtonContainer/SpriteConResBG/ButtonStartMarch"},
      ButtonFastSelect{"ButtonContainer/SpriteConResBG/ButtonFastSelect"},
      ButtonDecrease{"ButtonContainer/SpriteConResBG/ButtonDecrease"},
      ButtonIncrease{"ButtonContainer/SpriteConResBG/ButtonIncrease"};
  static constexpr Notice<float> SliderFastSelect{"ButtonContainer/SpriteConResBG/SliderFastSelect"};
  // The row notices carry plain names, not paths, since many rows share them; the row itself is
  // the first argument.
  static constexpr Notice<Row, float> MarchSoliderSliderChanged{"MarchSoliderSliderChanged"};
  static constexpr Notice<Row, std::string> MarchSoliderInputNumChanged{"MarchSoliderInputNumChanged"};
  static constexpr Notice<Row> MarchSoliderIncrease{"MarchSoliderIncrease"},
      MarchSoliderDecrease{"MarchSoliderDecrease"};
  static constexpr Notice<> LazyInit{"MarchWindowLazyInit"};       // a frame after it was made
  static constexpr Notice<> msg_refresh_item{"msg_refresh_item"};  // a preset was applied

  // Stays None until ShowLoadOrSTR is called.
  MarchWindowType WndType = MarchWindowType::None;
  // The soldier rows, whether they stand alone or inside a type's block.
  std::vector<Ref<MarchSoliderInfoItemView>> ItemViews;

  void OnInit() override;
  void OnInitEvent() override;
  void OnPreClose() override;
  void CloseWindow();

  // ---- the list ----
  Engine::ScrollView* ScrollView();
  void InitLionInfo();
  void InitCitySolidersInfo(const MarchSoldierTotalInfo& soldiers);
  void InitCitySolidersInfo(const MarchSoldierMap& soldiers);  // without the types' blocks
  // Public because the types' blocks call it for the rows they make.
  void InitItemViewEvent(MarchSoliderInfoItemView& row, MarchSoliderInfoVO& kind);

  // ---- the texts ----
  void UpdateTitleName(const std::string& key);
  void UpdateLabelTargetName(const std::string& text);
  void UpdateCoordinateNum(int x, int y);
  void UpdateLabelTargetPos(const std::string& text);
  void RefrshSelAmt(int selected, int limit);
  void RefreshSelPower(int power);
  void RefreshSelLoad(const std::string& text);
  void ShowLoadOrSTR(MarchWindowType type);
  void UpdateLabelNeedTime(const std::string& text);
  void UpdateLabelStartMarch(const std::string& text);

  // ---- the controls ----
  void UpdateMarchBtnState(bool enable);
  void UpdateFastSelectState(bool enable);
  void UpdateLabelPercent(int percent);
  void UpdateSliderFastValue(float value);  // without a word
  float GetSliderFastValue();

 private:
  void ActSquad(int id);
  void RefreshSquadSpr();
  void LayOutList();

  // Stays empty when there is no companion row, so it is tested before use.
  Ref<MarchLionCircleView> m_lionView;
  // Holds blocks or single rows, depending on which InitCitySolidersInfo ran; these are what
  // OnPreClose gives back.
  std::vector<Ref<Component>> listed_;  // below the companion
  // The last value set from code, from 0 to 1. It is not where the player has dragged the slider.
  float shownFastValue_ = 0;
};

}  // namespace KorvGame
