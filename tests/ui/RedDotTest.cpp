/*
 * Checks the counters behind the red badges on buttons and the badges that show them. A change to
 * a leaf counter travels up to its root, and listeners and badges hear of it through notices. The
 * last test covers a second kind of badge, found by its key and refreshed by a broadcast.
 */
#include "../HeadlessApp.h"
#include "core/GlobalEventMgr.h"
#include "engine/Text.h"
#include "ui/DotMgr.h"
#include "ui/RedDotMgr.h"

namespace KorvGame {
namespace {

struct RedDots : HeadlessApp {
  // The member dots has its value before this body runs, as initializers of members come first.
  RedDots() { dots->Init(); }
  void TearDown() override {
    dots->ClearAllNotice();
    HeadlessApp::TearDown();
  }
  // What a badge shows: its number, "dot" for the plain one, or nothing.
  static std::string Shown(RedDot* badge) {
    SceneObject* root = badge->Object();
    // The plain dot is looked at first. The brackets around a number keep a badge with an empty
    // text, "()", apart from a hidden one.
    if (root->Find("NewImage")->ActiveSelf()) return "dot";
    if (!root->Find("NumBg")->ActiveSelf()) return "";
    return "(" + root->Find("NumBg/Text")->Get<Label>()->Text() + ")";
  }
  RedDotMgr* dots = RedDotMgr::Instance();
  SceneObject* button = SceneObject::New("button");
};

TEST_F(RedDots, EveryNodeTellsTheSumBelowIt) {
  std::string heard;
  struct Ear : Bindable {
    std::string* heard;
    std::string name;
    void Hear(int n) { *heard += name + std::to_string(n) + " "; }
  } leaf, root;
  leaf.heard = root.heard = &heard;
  leaf.name = "leaf", root.name = "root";
  GlobalEventMgr::Instance()->AddListener(Notice<int>("MailCategory_3"), {&leaf, &Ear::Hear});
  GlobalEventMgr::Instance()->AddListener(Notice<int>("MailRoot"), {&root, &Ear::Hear});

  dots->GetMailNode(5)->FullUpdate(2);
  dots->GetMailNode(3)->FullUpdate(4);
  dots->GetMailNode(3)->IncrementUpdate(0);
  // Node 5 has no listener of its own, so only the root speaks at first. Then the leaf is heard
  // before the root, 2 + 4 = 6, and adding 0 is not told.
  EXPECT_EQ(heard, "root2 leaf4 root6 ");
  // A root only sums up what is below it: a direct change logs an error and the count stays 6.
  dots->Get("MailRoot")->IncrementUpdate(2);
  EXPECT_EQ(errors.size(), 1u);
  EXPECT_EQ(dots->Get("MailRoot")->NoticeCount(), 6);

  // More than a number holds, and back.
  dots->GetMailNode(5)->FullUpdate(std::numeric_limits<int>::max());
  // The sum, the largest int plus 4, is capped. Going back to 4 afterwards shows that the cap does
  // not spoil the count.
  EXPECT_EQ(dots->Get("MailRoot")->NoticeCount(), std::numeric_limits<int>::max());
  dots->GetMailNode(5)->FullUpdate(0);
  EXPECT_EQ(dots->Get("MailRoot")->NoticeCount(), 4);
}

TEST_F(RedDots, ABadgeFollowsItsCounter) {
  auto* counted = RedDotMgr::CreateAndSetKey(button, RedDotMgr::MailRoot, true);
  auto* plain = RedDotMgr::CreateAndSetKey(button, "MailCategory_1", false);
  ASSERT_TRUE(counted && plain);
  EXPECT_EQ(Shown(counted) + Shown(plain), "");
  // Only 0 hides a badge. With -1 it is visible, but its number is empty.
  struct {
    int count;
    const char *number, *dot;
  } cases[] = {{7, "(7)", "dot"}, {250, "(99[sup]+[-])", "dot"}, {-1, "()", "dot"}, {0, "", ""}};
  for (auto& c : cases) {
    dots->GetPCNode()->FullUpdate(c.count);
    EXPECT_EQ(Shown(counted), c.number) << c.count;
    EXPECT_EQ(Shown(plain), c.dot) << c.count;
  }
  counted->Object()->Destroy();
  Frames(2);
  dots->GetPCNode()->FullUpdate(3);  // nobody is called that has gone
}

TEST_F(RedDots, AModulesBadgeHearsOfItsNumberAfterEveryConnection) {
  DotMgr::Instance()->Init();
  DotCmp* badge = DotMgr::Instance()->CreateOrRefreshDot(button, "AllyMain_MgrBtn", 3);
  ASSERT_TRUE(badge);
  DotMgr::Instance()->Init();
  // For a key that has its badge already no parent is needed; the same badge gets the new number.
  EXPECT_EQ(DotMgr::Instance()->CreateOrRefreshDot(nullptr, "AllyMain_MgrBtn", 4), badge);
  EXPECT_EQ(badge->Trans()["dotNum"].text(), "[b]4[/b]");
  // However often the connection was made, the news is heard once.
  const Callback<const std::string&, int> hear{DotMgr::Instance(), &DotMgr::OnRecvMsg};
  // Init ran twice. Had it added two listeners, one would be left after this and would turn the 4
  // into 9.
  GlobalEventMgr::Instance()->RemoveListener(DotMgr::DotSystemRefreshNotice, hear);
  GlobalEventMgr::Instance()->Broadcast(DotMgr::DotSystemRefreshNotice, "AllyMain_MgrBtn", 9);
  EXPECT_EQ(badge->Trans()["dotNum"].text(), "[b]4[/b]");
  DotMgr::Instance()->Init();
  GlobalEventMgr::Instance()->Broadcast(DotMgr::DotSystemRefreshNotice, "AllyMain_MgrBtn", 0);
  EXPECT_FALSE(badge->Object()->ActiveSelf());
  badge->Object()->Destroy();
  Frames(2);
  EXPECT_TRUE(errors.empty());
  DotMgr::Instance()->OnRecvMsg("AllyMain_MgrBtn", 5);
  badge = DotMgr::Instance()->CreateOrRefreshDot(button, "AllyMain_MgrBtn", 6);
  Frames(2);
  // The message for the destroyed badge has left nothing behind, so the one found is the new one.
  EXPECT_EQ(World::FindComponent<DotCmp>(), badge);
}

}  // namespace
}  // namespace KorvGame
