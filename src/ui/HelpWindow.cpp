// What a word of the game means: one text behind a help button.

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"

namespace KorvGame {

class HelperPublic {};  // what others may know of the help: nothing so far

class HelpWindow : public Mediated<UIPopup> {
 public:
  // Both paths are looked up from the window's transform, so they must match the names in the
  // prefab that the mediator opens.
  static constexpr std::string_view titleLbl = "titleBgSpr/lbl";
  static constexpr std::string_view descLbl = "descLbl";

  void InitWindow(const std::string& descKey);
};
KORV_COMPONENT(HelpWindow)

class HelpMediator : public WindowMediator<HelpMediator, HelpWindow> {
 public:
  // Subscribing here lets a sender open the help without knowing this class; the key travels as
  // the notification's argument.
  HelpMediator() { On(NotifyPublic::SHOW_HELP_WINDOW, &HelpMediator::HandleShowHelpWin); }
  void HandleShowHelpWin(const std::string& Key);
};
KORV_MEDIATOR(HelpMediator)

void HelpWindow::InitWindow(const std::string& descKey) {
  HOTFIX(this, descKey);
  Trans()[titleLbl].SetText(UIUtil::XLAT("Help", true));
  Trans()[descLbl].SetText(UIUtil::XLAT(descKey));
}

void HelpMediator::HandleShowHelpWin(const std::string& Key) {
  HOTFIX(this, Key);
  if (Key.empty()) return Debuger::LogError("HelpMediator HandleShowHelpWin() Key is null {0}", Key);
  // The row is found before anything opens, so an unknown key leaves a log line and no empty
  // window.
  const auto row = TableDataMgr::GetTable<PB::Table::DescTable>()->GetDataByKey(Key);
  if (!row) return Debuger::LogError("HelpMediator HandleShowHelpWin() No Find Data! {0}", Key);
  OpenOnce("Prefabs/UI/Panel/Help/Help Panel", UIMgr::Layer::UI);
  // The window gets the row's desckey for XLAT, not the key that came with the notification.
  if (View()) View()->InitWindow(row->desckey());
}

}  // namespace KorvGame
