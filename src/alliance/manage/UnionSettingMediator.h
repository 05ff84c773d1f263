#pragma once

#include "alliance/UnionWindow.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionProxy.h"

namespace KorvGame {

// The controller of a popup that changes one thing about the alliance. It only asks: the server decides, pushes what
// has changed, and its answer closes the popup.
template <class TMediator, class TView>
class UnionSettingMediator : public WindowMediator<TMediator, TView> {
 protected:
  void CloseWithToast(const char* successKey) {
    HOTFIX(this, successKey);
    ToastOfKey(successKey);
    ActiveClose();
  }

 private:
  void ActiveClose() {
    HOTFIX(this);
    if (!this->View()) return Debuger::LogError("view not exist??");
    UIMgr::Instance()->PopUI(this->View(), UIMgr::Layer::UI);
  }
};

}  // namespace KorvGame
