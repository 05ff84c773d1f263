// A new player's lord: his portrait and his name.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "login/RoleCreateMgr.h"
#include "protocol/Role.pb.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr int kCreate = PB::Proto::RoleCreateReq::ID;
// The quote opened here is closed by In(), after the node's path, so that the space in the panel's
// name does not split the argument.
constexpr const char* kPlace = "\"RoleCreate Panel/containerName";

class RoleCreateTest : public GameTest {
 protected:
  void Open() {
    EnterCity();
    Do("send SHOW_ROLE_CREATE_WND");
    Do("advance 0.5");
  }
  std::string In(const std::string& command, const std::string& node, const std::string& rest = "") {
    return Do(command + " " + kPlace + "/" + node + "\" " + rest);
  }
  SceneObject* Portraits() {
    return World::Find("RoleCreate Panel")->Find("containerName/containerSV/scrollview/grid");
  }
  std::shared_ptr<Texture> Picture() {
    return World::Find("RoleCreate Panel")->Find("lordTex")->Get<TextureView>()->GetTexture();
  }
  // By the highlight: what the player takes for his choice.
  std::string Chosen() {
    // Every highlighted portrait adds its name, so two at once would give a joined string and none
    // an empty one. Equality with a single name therefore also shows that exactly one is lit.
    std::string chosen;
    for (SceneObject* item : Portraits()->Children())
      if (item->Find("hightLight")->ActiveSelf()) chosen += item->Get<Sprite>()->SpriteName();
    return chosen;
  }
};

TEST_F(RoleCreateTest, PortraitsGoRound) {
  Open();
  // The choice on opening comes first, so five clicks give six names: two to the left run over the
  // start of the ring, 01, 06, 05, and three to the right come back over it, 06, 01, 02.
  std::vector<std::string> seen = {Chosen()};
  for (const char* button : {"leftBtn", "leftBtn", "rightBtn", "rightBtn", "rightBtn"}) {
    // Holding the old texture keeps its address from being used again, so another pointer after
    // the click does mean another picture.
    const auto before = Picture();
    In("click", button);
    Do("advance 1");
    EXPECT_NE(Picture(), before) << seen.size();
    seen.push_back(Chosen());
  }
  EXPECT_THAT(seen, ElementsAre("lingzhu01", "lingzhu06", "lingzhu05", "lingzhu06", "lingzhu01", "lingzhu02"));
  In("drag", "containerSV/scrollview", "-150 0");  // the next one comes to the middle by itself
  Do("advance 1");
  EXPECT_EQ(Chosen(), "lingzhu03");
  In("click", "rightBtn");
  Do("advance 1");
  EXPECT_EQ(Chosen(), "lingzhu04");
  EXPECT_NEAR(Portraits()->Child(3)->LocalScale().x, 0.6, 0.002);  // the smaller the farther away
  EXPECT_NEAR(Portraits()->Child(4)->LocalScale().x, 0.312, 0.002);

  In("type", "input", "Anna_7");
  In("click", "confirmBtn");
  Do("wait closed \"RoleCreate Panel\" 10");
  EXPECT_THAT(services().Requests(), Contains(kCreate));
}

TEST_F(RoleCreateTest, NamesHaveRules) {
  Open();
  const std::string shape = UIUtil::XLAT("LordName_Desc01"), word = UIUtil::XLAT("Error110");
  // With the good names below, these fix the limits: 2 and 17 letters fail, 3 and 16 pass. The
  // last two are well formed but hold a word of Pattern(); The_Sell_Gold matches sellgold, so
  // capitals and underscores must not hide one.
  for (auto& [name, told] : {std::pair<std::string, std::string>{"ab", shape},
                             {"abcdefghijklmnopq", shape},  // 17
                             {"a b", shape},
                             {"a-b", shape},
                             {"abc😀", shape},
                             {"[B]me", shape},
                             {"moderator1", word},
                             {"The_Sell_Gold", word}}) {
    In("type", "input", "\"" + name + "\"");
    In("click", "confirmBtn");
    Do("wait text Toast \"" + told + "\" 1");
    // Neighbouring names expect the same text, so the old toast gets time to go; otherwise it
    // could satisfy the next wait.
    Do("advance 3");
  }
  EXPECT_THAT(services().Requests(), Not(Contains(kCreate)));
  for (const char* good : {"abc", "abcdefghijklmnop", "Jo·李_7"}) EXPECT_TRUE(RoleCreateMgr::Instance()->Validate(good));
  for (int i = 0; i < 100; ++i) {
    In("click", "randomBtn");
    const std::string name = In("text", "input");
    EXPECT_TRUE(RoleCreateMgr::Instance()->Validate(name)) << name;
  }
  EXPECT_EQ(RoleCreateMgr::Instance()->RandomLastNameLimit(14), "");
  EXPECT_EQ(RoleCreateMgr::Instance()->Pattern(), "gamemaster|moderator|sellgold|buygold");
}

// An update may bring a template that lacks something.
TEST_F(RoleCreateTest, AWindowWithHolesStillMakesALord) {
  Open();
  SceneObject* window = World::Find("RoleCreate Panel");
  for (const char* node : {"lordTex", "containerName/containerSV/scrollview/grid", "containerName/tipLbl"})
    window->Find(node)->Destroy();
  Do("advance 0.1");
  // confirmBtn has to come last, as it closes the window that holds the others.
  for (const char* button : {"leftBtn", "rightBtn", "randomBtn", "confirmBtn"}) {
    In("click", button);
    Do("advance 1");
  }
  // The missing parts are reported as an error, yet the request still goes out.
  EXPECT_THAT(errors, Contains(HasSubstr("Index Too Great")));
  Do("wait closed \"RoleCreate Panel\" 10");
  EXPECT_THAT(services().Requests(), Contains(kCreate));
}

}  // namespace
}  // namespace KorvGame
