#pragma once
// What the tests of the alliance's windows share.

#include <google/protobuf/text_format.h>

#include "../GameTest.h"
#include "core/NotifyPublic.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "engine/Widget.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "services/Alliance.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "ui/UIUtil.h"

namespace KorvGame {

class AllianceTest : public GameTest {
 protected:
  // Without an alliance, but able to found one.
  void EnterAsFreeLord() {
    EnterCity();
    Do("server level 101 6");
    OnServer([](Services::Player& p) { p.Set(Services::kGold, 500); });
  }
  static int Me() { return UserDataMgr::Instance()->UserID(); }

  template <class M>
  static M Record(const std::string& text) {
    M record;
    google::protobuf::TextFormat::Parser parser;
    parser.AllowPartialMessage(true);
    EXPECT_TRUE(parser.ParseFromString(text, &record)) << text;
    return record;
  }
  // As if the server had said it, whatever it knows.
  template <class M>
  void Push(const std::string& text) {
    OnServer([&](Services::Player& p) { p.Push(Record<M>(text)); });
  }
  template <class... A>
  void Notify(const Notice<A...>& notice, const std::type_identity_t<A>&... values) {
    AppFacade::Instance()->SendNotification(notice, values...);
    Do("advance 0.7");
  }
  void Refuse(int requestId) { services().faults.refuseId = requestId; }

  void Click(const std::string& place, const std::string& text = "") {
    Do("click \"" + place + "\"" + (text.empty() ? "" : " \"" + text + "\""));
    Do("advance 0.7");
  }
  void Type(const std::string& place, const std::string& text) { Do("type \"" + place + "\" \"" + text + "\""); }
  void Confirm() { Click("MessageBoxNoTitleTwoButton/BtnConfirm"); }
  void Acknowledge() { Click("MessageBoxNoTitle/BtnConfirm"); }  // a refusal, or other news
  void TapOutside() {
    Do("tap 360 30");
    Do("advance 0.7");
  }
  void PressAllianceButton() { Click("MainUI Panel/ContainerBottom/Function/UnionBtn"); }

  std::string Text(const std::string& place) { return Do("text \"" + place + "\""); }
  std::string Texts(const std::string& place = "") { return Do(place.empty() ? "texts" : "texts \"" + place + "\""); }
  // What the visible labels of that name say, in the order of their rows.
  std::vector<std::string> Column(const std::string& place, const std::string& label) {
    std::vector<std::pair<float, std::string>> found;
    for (Label* one : Node(place).gameObject()->GetAllBelow<Label>())
      if (one->Object()->Name() == label && one->Object()->ActiveInHierarchy())
        found.emplace_back(-one->Object()->Position().y, StripMarkup(one->Text()));
    std::ranges::sort(found);
    std::vector<std::string> texts;
    for (auto& [y, text] : found) texts.push_back(text);
    return texts;
  }
  bool IsOpen(const std::string& window) {
    return ("\n" + Do("windows") + "\n").find("\n" + window + "\n") != std::string::npos;
  }
  UITransform Node(const std::string& place) {
    SceneObject* node = World::Find("UI Root")->Find(place);
    if (!node) throw std::runtime_error("there is no " + place);
    return UITransform(node);
  }
  bool TakesTaps(const std::string& button) { return Node(button).boxcollider()->IsEnabled(); }
};

}  // namespace KorvGame
