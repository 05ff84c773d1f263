#pragma once
// Ticks those who shall get a letter. The game keeps no lists of friends or allies for it yet: both tabs begin empty,
// and show whatever is put into Ldh.

#include "ui/LoopDataHolder.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

struct ContactsVO : LoopDataBase {
  std::string IconUrl, name, id;
};

class ContactsWindow : public Mediated<UIBase> {
 public:
  static constexpr Notice<> ensureBtn{"CtrlNode/grid/ensureBtn"};
  static constexpr Notice<bool> allSelect{"CtrlNode/grid/allSelect"};
  static constexpr Notice<int> switchTab{"switchTab"};  // 1 is the left one

  void OnInit() override;
  void Started() override;
  void RefreshView();

 private:
  void OnEnsureBtnClick();
  bool AllSelectState = false;
};

class ContactsMediator : public WindowMediator<ContactsMediator, ContactsWindow> {
 public:
  ContactsMediator();
  LoopDataHolder<ContactsVO>& Ldh();

 private:
  void OpenWindow();
  void OnSwitchTab(int type);
  void OnEnsure();

  LoopDataHolder<ContactsVO> _ldh;
  int curTab = 0;
};

}  // namespace KorvGame
