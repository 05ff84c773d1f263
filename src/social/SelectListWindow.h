#pragma once
// A long list with a mode in which rows are ticked and deleted together: mails, conversations, blocked players. Their
// templates all use UI/Common/MailSystem/SelectList.

#include "ui/LoopTool.h"

namespace KorvGame {

// One of its rows. While the mode is on, its content makes room for a box.
class SelectListItem : public LoopItem {
 public:
  static constexpr Vec3 unmodePos{0, 0, 0}, modePos{73, 0, 0};

  void OnInitEvent() override;
  void ShowSelect(bool inSelectMode);
  void SetSelectedState(bool isSelected);

 protected:
  void ShowSelection(bool isSelected);  // the box, as the window's mode wants it
  virtual void OnSelect(bool isSelected) = 0;
  virtual void OnClick() = 0;
};

class SelectListWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override;
  void Started() override;
  void Updated() override;

  bool InSelectMode() const;
  void SetLoadingMode(bool more);  // what the hint below the list says
  void UntickAllBox();

 protected:
  virtual void SelectAll(bool isSelected) = 0;  // the records; rows follow by themselves
  virtual void OnDeleteBtn() = 0;
  virtual void OnPulled() { HOTFIX(this); }  // beyond the list's end
  void ShowRows(int count, bool atBegin);
  LoopTool* loopTool();

  bool isPaged = true;

 private:
  void OnSelectModeSwitch();
  void OnAllSelectSwitch();
  void AllSelect(bool isSelected);
  bool IsPulled();
  void SetLoadingFlag(bool flag);

  bool bSelectMode = false, bAllSelect = false, lastActive = true;
};

}  // namespace KorvGame
