#pragma once
// What the windows of bag, lord, research and lion have in common.
// A page under a TitleBar.

#include <climits>
#include <string>

#include "model/military/TroopsInfo.h"
#include "ui/UIBase.h"
#include "ui/UITransform.h"

namespace KorvGame {

class PlayerPage : public UIFullScreen {
 public:
  void OnInitEvent() override {
    HOTFIX(this);
    Trans()["Top/BackButton"].SetOnClick({this, &PlayerPage::OnBackBtnClick});
    Trans()["Top/CloseButton"].SetOnClick({this, &PlayerPage::OnCloseBtnClick});
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
  }

 protected:
  // A tap on that node tells the controller.
  void Report(std::string_view path, const Notice<>& event) {
    HOTFIX(this, path, event);
    Trans()[path].SetOnClick({this, [this, event] { Broadcast(event); }});
  }
};

// A popup with a controller.
class PlayerPopup : public UIPopup {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
  }

 protected:
  void Report(std::string_view path, const Notice<>& event) {
    HOTFIX(this, path, event);
    Trans()[path].SetOnClick({this, [this, event] { Broadcast(event); }});
  }
};

// For bars: 0 when there is no whole.
inline float ShareOf(int64_t part, int64_t whole) {
  return whole > 0 ? float(part) / float(whole) : 0;
}

// The moment at which something of the server's is over.
inline int EndOf(int begin, int seconds) {
  return int(std::clamp<int64_t>(int64_t(begin) + seconds, 0, INT_MAX));
}

// After a list was filled anew: laid out, and shown from its start.
inline void ShowFromStart(const UITransform& layout, const UITransform& view) {
  if (auto* children = layout.GetComponent<Engine::ChildLayout>()) children->Reposition();
  if (auto* scroll = view.GetComponent<ScrollView>()) scroll->ResetPosition();
}

}  // namespace KorvGame
