/*
 * Records the order in which component hooks run while objects are made, shown, hidden, copied,
 * moved and destroyed. Each Probe appends its name and the hook to one shared text, which the
 * tests read and empty between steps; a Probe may also run a function from within its hook to
 * destroy, create or throw there. Some hooks run at once within the call that causes them, others
 * wait for the next frame, so where a test calls Frames() is part of what it checks. The later
 * tests cover lookups, placement under a new parent and changes of scene.
 */
#include <gmock/gmock.h>

#include "../HeadlessApp.h"
#include "engine/Routine.h"

using namespace KorvGame;
using testing::ElementsAre;

namespace {

std::string heard;  // the hooks of all Probes, in the order they ran
// Empties the log but runs no frame, so what it returns came from the calls themselves unless the
// test ran frames.
std::string Heard() {
  return std::exchange(heard, {});
}

struct Probe : Component {
  std::string mark;
  Ref<SceneObject> friendly;
  Ref<Probe> sibling;
  std::function<void(Probe*, const std::string&)> act;  // bound at run time: a copy has none
  // The hook is logged before act runs, so it shows up even if act throws or destroys the object.
  void Say(const std::string& what) {
    heard += (heard.empty() ? "" : " ") + (mark.empty() ? Object()->Name() : mark) + "." + what;
    if (act) act(this, what);
  }
  void Prepared() override { Say("prepared"); }
  void Created() override { Say("created"); }
  void Enabled() override { Say("on"); }
  void Started() override { Say("started"); }
  void Updated() override { Say("update"); }
  void Disabled() override { Say("off"); }
  void Destroyed() override { Say("destroyed"); }
  // A copy takes over what is listed here and has its references redirected; act isn't listed and
  // so stays behind.
  void Settings(Fields& f) override { f("mark", mark)("friendly", friendly)("sibling", sibling); }
  bool Receive(std::string_view message) override { return Say("<" + std::string(message) + ">"), true; }
};
KORV_COMPONENT(Probe)

struct Scene : HeadlessApp {
  // The log is a global and would otherwise carry over from the test before.
  Scene() { heard.clear(); }
};

Probe* NewProbe(const char* name, SceneObject* parent = nullptr) {
  return SceneObject::New(name, parent)->Add<Probe>();
}

}  // namespace

TEST_F(Scene, AWindowOpenedFilledShownAndClosedInOneFrameHearsItsHooksInOrder) {
  World::BeginTemplate();
  SceneObject* popup = SceneObject::New("popup");
  popup->Add<Probe>();
  SceneObject::New("title", popup)->Add<Probe>();
  SceneObject* locked = SceneObject::New("locked", popup);
  locked->Add<Probe>();
  locked->SetActive(false);
  World::EndTemplate();
  // Building a template runs no hooks; they start with the copy.
  EXPECT_EQ(Heard(), "");

  SceneObject* window = popup->Copy();
  // Preparing reaches the hidden child too, while creating waits until it is shown. Each step is
  // done for the whole tree before the next one begins.
  EXPECT_EQ(Heard(), "popup.prepared title.prepared locked.prepared popup.created title.created popup.on title.on");
  window->SetActive(false);
  // Moved while hidden, it hears nothing, and showing it again doesn't create it a second time.
  window->SetParent(SceneObject::New("root"), false);
  window->SetActive(true);
  EXPECT_EQ(Heard(), "popup.off title.off popup.on title.on");
  window->Find("locked")->SetActive(true);
  EXPECT_EQ(Heard(), "locked.created locked.on");
  Ref<SceneObject> held = window;
  window->Destroy();
  // Destroy() waits for the end of the frame, so the window is still started and updated once
  // before it goes.
  EXPECT_TRUE(held);
  Frames();
  EXPECT_EQ(Heard(),
            "popup.started title.started locked.started popup.update title.update locked.update "
            "popup.off title.off locked.off popup.destroyed title.destroyed locked.destroyed");
  EXPECT_FALSE(held);
}

TEST_F(Scene, APartWhoseRemovalDestroysItsObjectEndsOnce) {
  Probe* part = NewProbe("object");
  part->act = [](Probe* p, const std::string& what) {
    if (what == "off") p->Object()->DestroyNow();
  };
  Frames();
  Heard();
  // Removal waits as well: the part gets one more update, then "off", whose act destroys the
  // object while the part is being removed. Both ways of ending meet here, yet "off" and
  // "destroyed" are heard once.
  part->Remove();
  Frames();
  EXPECT_EQ(Heard(), "object.update object.off object.destroyed");
}

TEST_F(Scene, AnObjectMadeInactiveIsCreatedWhenFirstShown) {
  SceneObject* parent = SceneObject::New("parent");
  parent->SetActive(false);
  Probe* p = NewProbe("p", parent);
  p->SetEnabled(false);
  Frames();
  EXPECT_EQ(Heard(), "p.prepared");
  parent->SetActive(true);
  Frames();
  EXPECT_EQ(Heard(), "p.created");  // switched off by itself: neither enabled nor started
  p->SetEnabled(true);
  EXPECT_EQ(Heard(), "p.on");
  Frames();
  EXPECT_EQ(Heard(), "p.started p.update");
  // Hiding and showing gives "off" and "on" at once, but "started" comes once in a lifetime.
  parent->SetActive(false), parent->SetActive(true);
  Frames();
  EXPECT_EQ(Heard(), "p.off p.on p.update");
}

TEST_F(Scene, WhatIsMadeDuringUpdatesIsStartedBeforeItIsDrawnAndUpdatedInOrderOfCreation) {
  Probe* a = NewProbe("a");
  Probe* b = NewProbe("b");
  Frames();
  a->act = [](Probe* self, const std::string& what) {
    // Clears itself first, so that a single c is made.
    if (what == "update") self->act = nullptr, NewProbe("c");
  };
  // Switching a off and on doesn't move it behind b: updates follow the order of creation.
  a->SetEnabled(false), a->SetEnabled(true);
  Heard();
  Frames();
  // c is prepared, created and enabled inside a's update, before b has its turn. It is started in
  // the same frame but not updated until the next.
  EXPECT_EQ(Heard(), "a.update c.prepared c.created c.on b.update c.started");
  b->SetEnabled(false), b->SetEnabled(true);
  Heard();
  Frames();
  EXPECT_EQ(Heard(), "a.update b.update c.update");
}

TEST_F(Scene, AnObjectMayDestroyItselfWithinItsOwnHook) {
  Probe* a = NewProbe("a");
  NewProbe("child", a->Object());
  Ref<SceneObject> held = a->Object();
  Ref<Probe> part = a;
  a->act = [&](Probe* self, const std::string& what) {
    if (what == "<OnClick>") {
      self->Object()->DestroyNow();
      // The reference is empty at once, while the part's memory must last until its hook returns,
      // as the next line writes to it. The log says "a.destroyed" and not the new mark, so the end
      // hooks ran within DestroyNow().
      EXPECT_FALSE(held);
      self->mark = "still readable";
    }
    if (what == "destroyed") {  // it counts as gone: nobody can park or revive it
      EXPECT_FALSE(held || part);
      self->Object()->SetParent(SceneObject::New("pool"));
      EXPECT_EQ(self->Object()->Parent(), nullptr);
      // An object put below one that is gone is heard of no more: its Probe isn't even prepared,
      // and the count at the end includes just the pool.
      SceneObject::New("orphan", self->Object())->Add<Probe>();
    }
  };
  Heard();
  a->Object()->Deliver("OnClick");
  EXPECT_EQ(Heard(), "a.<OnClick> a.off child.off a.destroyed child.destroyed");
  Frames();
  EXPECT_EQ(World::ObjectCount(), 1);
}

TEST_F(Scene, ACallbackIsSkippedOnceItsOwnerIsDestroyed) {
  Probe* first = NewProbe("first");
  Probe* second = NewProbe("second");
  Callbacks<> tick;
  int ran = 0;
  tick.Add({first, [&] { second->Object()->DestroyNow(), ++ran; }});
  tick.Add({second, [&] { second->mark = "?", ran += 10; }});
  tick();
  // The first callback adds 1 and destroys the second's owner during the same call; had the second
  // run too, this would be 11.
  EXPECT_EQ(ran, 1);
}

TEST_F(Scene, AnExceptionInAHookIsLoggedAndStopsNothingElse) {
  Probe* a = NewProbe("a");
  NewProbe("b");
  // Set after the creation hooks have run, so the first to throw is "started". The part still gets
  // its update, and b isn't held up.
  a->act = [](Probe*, const std::string& what) { throw std::runtime_error("no " + what); };
  Heard();
  Frames();
  EXPECT_EQ(Heard(), "a.started b.started a.update b.update");
  EXPECT_THAT(errors, ElementsAre("Probe::Started of a threw: no started", "Probe::Updated of a threw: no update"));
}

TEST_F(Scene, ACopyTakesSettingsAndReferencesButNoCallbacks) {
  Probe* row = NewProbe("row");
  Probe* icon = NewProbe("icon", row->Object());
  SceneObject* outside = SceneObject::New("outside");
  row->friendly = icon->Object(), row->sibling = icon, row->mark = "seven";
  icon->friendly = outside;
  icon->act = [](Probe*, const std::string&) { FAIL(); };
  row->Object()->SetLocalPosition({3, 4});
  // Still a child when the copy is made, as Destroy() waits for the frame, but a copy leaves out
  // what is about to go. Hence the single child below.
  SceneObject::New("leaving", row->Object())->Destroy();
  SceneObject* copy = row->Object()->Copy(outside);
  // The function fails the test if it runs, which a hook of the copy would have shown. It is
  // cleared before the original hears further hooks.
  icon->act = nullptr;
  Probe* made = copy->Get<Probe>();
  EXPECT_EQ(made->mark, "seven");
  // References within the copied tree point to the copy's own icon and Probe; the icon's reference
  // to an object outside the tree stays as it was.
  EXPECT_EQ(made->friendly.Get(), copy->Find("icon"));
  EXPECT_EQ(made->sibling.Get(), copy->Find("icon")->Get<Probe>());
  EXPECT_EQ(copy->Find("icon")->Get<Probe>()->friendly.Get(), outside);
  EXPECT_EQ(copy->LocalPosition(), Vec3(3, 4));
  EXPECT_EQ(copy->ChildCount(), 1);
  EXPECT_NE(copy->InstanceId(), row->Object()->InstanceId());
}

TEST_F(Scene, PathsNamesAndKindsAreFound) {
  SceneObject* root = SceneObject::New("UI Root");
  SceneObject* top = SceneObject::New("top", root);
  SceneObject* off = SceneObject::New("state", top);
  SceneObject::New("state", top)->Add<Probe>();
  off->SetActive(false);
  off->Add<Probe>();
  // Empty parts of a path are skipped, and of two children with the same name the first is taken,
  // even if it is inactive.
  EXPECT_EQ(root->Find("top//state/"), off);
  EXPECT_EQ(root->Find(""), root);
  EXPECT_EQ(root->Find("top/none"), nullptr);
  EXPECT_EQ(World::Find("state"), top->Child(1));  // only active ones by name
  EXPECT_EQ(root->GetBelow<Probe>(true)->Object(), off);
  EXPECT_EQ(root->GetBelow<Probe>(), top->Child(1)->Get<Probe>());
  EXPECT_EQ(root->GetAllBelow<Component>(true).size(), 2u);
  EXPECT_EQ(World::FindComponent<Probe>()->Object(), top->Child(1));
  top->Child(1)->SetSiblingIndex(0);
  EXPECT_EQ(off->SiblingIndex(), 1);
  off->SetTag("Lock"), off->SetLayer("UI");
  EXPECT_EQ(World::FindTagged("Lock"), nullptr);
  off->SetActive(true);
  EXPECT_EQ(World::FindTagged("Lock"), off);
}

TEST_F(Scene, ANewParentKeepsTheWorldPlacementOrTheLocalOne) {
  SceneObject* root = SceneObject::New("root");
  // The scale is 1 / 640, so a small error in each change of parent would add up over the hundred
  // rounds below. The leaf's mirrored x has to come through as well.
  root->SetLocalScale({0.0015625f, 0.0015625f, 0.0015625f});
  SceneObject* turned = SceneObject::New("turned", root);
  turned->SetLocalPosition({100, 50}), turned->SetLocalRotation({0, 0, 90});
  SceneObject* leaf = SceneObject::New("leaf", root);
  leaf->SetLocalPosition({100, 70}), leaf->SetLocalScale({-1, 1, 1});
  const Vec3 before = leaf->Position(), tip = leaf->ToWorld({5, 1});
  for (int i = 0; i < 100; ++i) leaf->SetParent(turned), leaf->SetParent(root);
  EXPECT_EQ(leaf->LocalScale(), Vec3(-1, 1, 1));
  leaf->SetParent(turned);
  // The leaf is (0, 20) away from turned, which has a quarter turn; seen from within, that is (20,
  // 0).
  EXPECT_NEAR(leaf->LocalPosition().x, 20, 1e-2);
  EXPECT_NEAR(leaf->LocalPosition().y, 0, 1e-2);
  EXPECT_NEAR((leaf->Position() - before).Length(), 0, 1e-5);
  EXPECT_NEAR((leaf->ToWorld({5, 1}) - tip).Length(), 0, 1e-5);
  const uint32_t moves = leaf->MoveCount();
  turned->SetLocalPosition({0, 0});
  // The leaf's own values are untouched, but a moved parent has to count as a move of the child.
  EXPECT_GT(leaf->MoveCount(), moves);
  const Vec3 local = leaf->LocalPosition();
  leaf->SetParent(nullptr, false);
  EXPECT_EQ(leaf->LocalPosition(), local);
  leaf->SetLocalRotation({0, 180, 0}), leaf->SetLocalScale({1, 1, 1});
  EXPECT_EQ(leaf->ToWorld({1, 0}).x, leaf->Position().x - 1);  // a half turn mirrors
  root->SetParent(turned);
  EXPECT_EQ(errors.size(), 1u);  // not below itself
}

TEST_F(Scene, AScenesObjectsGiveWayToTheNextOnesUnlessKept) {
  World::BeginTemplate();
  SceneObject* city = SceneObject::New("Scenes/City");
  SceneObject::New("CityRoot", city)->Add<Probe>();
  World::EndTemplate();
  World::SetSceneSource([&](const std::string& name) { return name == "City" ? city : nullptr; });
  SceneObject::New("loading screen");
  SceneObject::New("UI Root")->KeepAcrossScenes();
  auto missing = World::Load("Nowhere"), load = World::Load("City");
  EXPECT_FALSE(load->IsDone());
  Frames(2);
  // The loads are taken in turn. One that finds no scene fails and leaves the present objects
  // alone.
  EXPECT_TRUE(missing->IsDone() && missing->Failed());
  EXPECT_TRUE(World::Find("loading screen"));
  Frames(3);
  EXPECT_TRUE(load->IsDone() && !load->Failed());
  EXPECT_EQ(World::SceneName(), "City");
  EXPECT_TRUE(World::Find("CityRoot") && World::Find("UI Root"));
  EXPECT_FALSE(World::Find("loading screen"));
  // The source refers to a local of this test, so it can't stay set.
  World::SetSceneSource(nullptr);
}
