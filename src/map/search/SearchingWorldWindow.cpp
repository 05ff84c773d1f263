// Says that the search is on, until its answer comes or can't come any more.

#include "core/NotifyPublic.h"
#include "net/NetNotifyPublic.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Shows a waiting text from the start of a search until it is told to stop. The mediator opens the
// window on StartSearching and fills the label when OpenOnce returns true. HIDE_SEARCHING and the
// two network errors share one handler that closes it.
class SearchingWorldWindow : public Mediated<UIBase> {
 public:
  void InitLanguage() {
    HOTFIX(this);
    Trans()["Label"].SetText(LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Searching"), "..."));
  }
};
KORV_COMPONENT(SearchingWorldWindow)

class SearchingWorldMediator : public WindowMediator<SearchingWorldMediator, SearchingWorldWindow> {
 public:
  SearchingWorldMediator() {
    On(NotifyPublic::StartSearching, &SearchingWorldMediator::HandleShow);
    On(NotifyPublic::HIDE_SEARCHING, &SearchingWorldMediator::HandleHide);
    // After a network error the answer may never come, and nothing else would close the window.
    On(NetNotifyPublic::NET_ERROR_TIPS, &SearchingWorldMediator::HandleHide);
    On(NetNotifyPublic::NET_ERROR_CODE, &SearchingWorldMediator::HandleHide);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    if (OpenOnce("Prefabs/UI/Panel/SearchWorld/SearchingWorld Panel", UIMgr::Layer::UI)) View()->InitLanguage();
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(SearchingWorldMediator)

}  // namespace KorvGame
