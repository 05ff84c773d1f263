// Windows in their layers: order, hiding, closing, and what their classes are told.

#include "Windows.h"
#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "ui/UIUtil.h"
#include "util/LuaEnvironment.h"

namespace KorvGame {
namespace {

using Layer = UIMgr::Layer;

// The manager makes windows from a template, so a test can't hand them a place to report to; they
// all append to this one text instead.
std::string told;  // by windows, in order

// Lies between a window class and its own base and overrides its hooks. The base's versions aren't
// called, so a script that replaces UIBase's OnShow isn't reached through such a window.
template <class Base>
struct Telling : Base {
  // Each entry ends in ", ", the last one too, so expected texts must end that way as well.
  void Tell(const char* what) { told += this->Object()->Name() + " " + what + ", "; }
  void OnCreate() override { Tell("create"); }
  void OnShow() override { Tell("show"); }
  void OnHide() override { Tell("hide"); }
  void OnPreClose() override { Tell("preclose"); }
};
// Templates name a window's class by a plain word, which Telling<UIFullScreen> doesn't have; hence
// an empty type for each kind.
struct FullWindow : Telling<UIFullScreen> {};
struct PopupWindow : Telling<UIPopup> {};
KORV_COMPONENT(FullWindow)
KORV_COMPONENT(PopupWindow)

struct WindowTest : Windows {
  WindowTest() {
    // Full has two panels, its root and Inner, and Popup has one. The depth tests count on that.
    Write("Test/Full", "window full panel FullWindow\nButton  button size=100x100\nInner  panel depth=3\n");
    Write("Test/Popup", "window popup panel PopupWindow\nButton  button size=100x100\n");
    // The text outlives each fixture, so whatever windows of an earlier test left in it has to go
    // first.
    told.clear();
  }
  // Empties the text as it hands it over, so that each expectation covers only what happened since
  // the last call.
  std::string Take() { return std::exchange(told, {}); }
  static std::vector<int> Depths(const UIBase* window) {
    std::vector<int> depths;
    for (Panel* panel : window->Object()->GetAllBelow<Panel>(true)) depths.push_back(panel->Depth());
    return depths;
  }
};

// Depths are given out anew whenever the order in a layer changes, not just when a window opens.
TEST_F(WindowTest, EachWindowLiesAboveThoseOpenedBefore) {
  auto* full = mgr->PushUI("Test/Full", Layer::UI);
  auto* popup = mgr->PushUI("Test/Popup", Layer::UI);
  // Panels of a layer are numbered in steps of two. Inner asks for depth 3 but gets 1002, the next
  // step after its root's 1000, and Popup goes on at 1004.
  EXPECT_EQ(Depths(full), (std::vector{1000, 1002}));
  EXPECT_EQ(Depths(popup), std::vector{1004});
  EXPECT_EQ(Take(), "Full create, Full hide, Full show, Popup create, Popup hide, Popup show, ");

  // No template was written for this path. The open window is found by the part after the last
  // slash, so Full comes back and the two windows swap: Popup drops to 1000 and Full takes 1002
  // and 1004.
  EXPECT_EQ(mgr->PushUI("Elsewhere/Full", Layer::UI), full) << "one window a name: it comes to the top";
  EXPECT_EQ(Depths(popup), std::vector{1000});
  EXPECT_EQ(Depths(full), (std::vector{1002, 1004}));
  // Coming to the top is neither a hide nor a show for the window.
  EXPECT_EQ(Take(), "");

  mgr->PopUI(popup, Layer::UI);
  EXPECT_EQ(Depths(full), (std::vector{1000, 1002}));
  // Each layer numbers its own windows: the first one in System starts at 2500, whatever lies in
  // UI.
  EXPECT_EQ(mgr->PushUI("Test/Popup", Layer::System)->Object()->Get<Panel>()->Depth(), 2500);
  EXPECT_EQ(errors, std::vector<std::string>());
}

// Only the window right below the new one is hidden. Full, two below, stays active, so closing
// Second has just Popup to show again.
TEST_F(WindowTest, AFullWindowHidesTheOneBelow) {
  Write("Test/Second", "window full panel FullWindow\n");
  mgr->PushUI("Test/Full", Layer::UI);
  mgr->PushUI("Test/Popup", Layer::UI);
  auto* second = mgr->PushUI("Test/Second", Layer::UI);
  EXPECT_TRUE(mgr->Find("Full")->Object()->ActiveSelf());
  EXPECT_FALSE(mgr->Find("Popup")->Object()->ActiveSelf());
  Take();
  // PushUI without a type gives a UIBase, while the back button's handler belongs to UIFullScreen,
  // from which FullWindow derives.
  static_cast<UIFullScreen*>(second)->OnBackBtnClick();
  EXPECT_EQ(Take(), "Second preclose, Popup show, ");
  Frames();
  EXPECT_FALSE(mgr->Find("Second"));
  // The manager's list and the world are asked separately, for the object itself must be gone too,
  // not just its entry.
  EXPECT_FALSE(World::Find("Second"));
}

TEST_F(WindowTest, ClosingLeavesTheWindowThatWasAskedFor) {
  // The first pair is spelled out because the list takes its element type from it; the second is
  // then converted.
  for (auto [path, layer] : {std::pair("Test/Full", Layer::UI), {"Test/Popup", Layer::Scene}}) mgr->PushUI(path, layer);
  Write("Test/News", "object panel");
  mgr->PushUI("Test/News", Layer::NotRemove);
  auto* full = mgr->Find("Test/Full");
  Take();
  // Being told "preclose" doesn't mean that a window closes: Full is kept, yet hears it five times
  // here and once more in ChangeUIAsync below. Code in OnPreClose has to bear being run repeatedly
  // on a window that lives on.
  mgr->CloseAllExcept("Test/Full", true);
  EXPECT_EQ(Take(), "Popup preclose, Full preclose, Full preclose, Full preclose, Full preclose, Full preclose, ");
  // With true, the NotRemove layer is spared; the call with false further down takes News as well.
  EXPECT_TRUE(mgr->Find("News"));

  mgr->PushUI("Test/Popup", Layer::UI);
  Take();
  UIBase* answered = nullptr;
  // Full is open already, so the callback has the same window before the call returns, with no
  // frame in between.
  mgr->ChangeUIAsync("Test/Full", {[&](UIBase* window) { answered = window; }}, Layer::UI);
  EXPECT_EQ(answered, full);
  EXPECT_EQ(Take(), "Popup preclose, Full preclose, ");
  mgr->CloseAllExcept("Test/Popup", false);  // not open: nothing stays
  EXPECT_FALSE(mgr->Find("News"));
  EXPECT_FALSE(mgr->Find("Full"));
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(WindowTest, ShowingAndHidingWholeLayers) {
  // One window in each of these layers, named by a single letter, so that a short text can tell
  // which are showing.
  const std::pair<const char*, Layer> windows[] = {{"S", Layer::Scene},  {"U", Layer::UI},    {"G", Layer::NewbieGuide},
                                                   {"Y", Layer::System}, {"C", Layer::Cloud}, {"N", Layer::NotRemove}};
  for (auto [name, layer] : windows) mgr->PushUI(Write(name, "object panel"), layer);
  // Joins the names of the active windows in the order of the table above, whatever order they
  // were shown in.
  const auto shown = [&] {
    std::string names;
    for (auto [name, layer] : windows) names += mgr->Find(name)->Object()->ActiveSelf() ? name : "";
    return names;
  };
  mgr->HideAll();
  // HideAll passes over the NewbieGuide and NotRemove layers.
  EXPECT_EQ(shown(), "GN");
  // Now the two that were left are hidden by other means, one by its layer and one by its name.
  // ShowAll brings back G, though HideAll never hid it, but not N.
  mgr->HideLayerAll(Layer::NotRemove);
  mgr->HideUI("Elsewhere/G");
  mgr->ShowAll();
  EXPECT_EQ(shown(), "SUGYC");
}

TEST_F(WindowTest, APopupClosesWhenItsMaskIsTappedAndItsPlateIsNot) {
  mgr->PushUI("Test/Full", Layer::UI);
  auto* popup = mgr->PushUI("Test/Popup", Layer::UI);
  UIUtil::SetBtnGray(popup->Trans()["Button"], true);
  Tap(popup->Object()->Find("Button"));  // falls through the grey button, onto the plate
  EXPECT_TRUE(mgr->Find("Popup"));
  // Near the corner of the screen, beside the plate, so that the mask takes the touch.
  TapAt({700, 1270});
  EXPECT_FALSE(mgr->Find("Popup"));
  // The same spot again, now over Full: a full window has a mask too, but a tap on it closes
  // nothing.
  TapAt({700, 1270});
  EXPECT_TRUE(mgr->Find("Full"));
}

// Whoever holds on to a window must hear when it goes.
TEST_F(WindowTest, EverybodyHearsOfOpenedAndClosedWindows) {
  struct Listener : Mediator {
    Listener() : Mediator("TestListener") { On(NotifyPublic::OPEN_PANEL, &Listener::Hear); }
    void Hear() { ++heard; }
    int heard = 0;
  };
  auto listener = std::make_shared<Listener>();
  AppFacade::Instance()->RegisterMediator(listener);
  int tips = 0;
  const Callback<> closed = [&] { ++tips; };
  // Both notices share one callback, so a single opening and closing brings the count to 2.
  for (const char* name : {"BlockTipsForceClose", "EquipBlockTipsForceClose"})
    GlobalEventMgr::Instance()->AddListener(Notice<>{name}, closed);
  mgr->PushUI("Test/Full", Layer::UI);
  mgr->PopUI(mgr->Find("Full"), Layer::UI);
  EXPECT_EQ(listener->heard, 1);
  EXPECT_EQ(tips, 2);
  // The facade is shared by all tests and would otherwise keep this listener registered.
  AppFacade::Instance()->RemoveMediator("TestListener");
}

// Seven of the eight calls after the first log one line each, in the order of the list below.
// Asking for another class is the quiet one: it just gives null.
TEST_F(WindowTest, MistakesAreLoggedAndHarmNothing) {
  auto* full = mgr->PushUI("Test/Full", Layer::UI);
  int none = 0;
  // A callback is called even when nothing could be loaded, with null, so it has to check its
  // window.
  mgr->PushUIAsync("Test/Nowhere", {[&](UIBase* window) { none += !window; }}, Layer::UI);
  EXPECT_FALSE(mgr->PushUI<UIPopup>("Test/Full", Layer::UI)) << "another class";
  // Full is open in UI, so the System layer doesn't have it in its list and can't bring it to the
  // top.
  mgr->PushUI("Test/Full", Layer::System);
  mgr->PushUIAsync("Test/Full", nullptr, Layer::UI);
  mgr->PopUI(nullptr, Layer::UI);
  mgr->PopUI(full, Layer::System);
  mgr->PushUI(Write("Test/Bare", "object"), Layer::UI);
  mgr->Top(nullptr, Layer::UI);
  EXPECT_EQ(none, 1);
  EXPECT_EQ(errors,
            (std::vector<std::string>{"asset is not found------>Test/Nowhere",
                                      "UIMgr UILayer Top() param uibaseFull not in DepthLst null!", "callback is null",
                                      "UIMgr PopUI() param uiBase is null!", "out of control error!--------->Full",
                                      "panel is not found------>Bare", "UIMgr UILayer Top() param uibase is null!"}));
  // Popping it from the wrong layer has left it open.
  EXPECT_EQ(mgr->Find("Full"), full);
}

TEST_F(WindowTest, FramesHaveTitlesAndMasks) {
  Write("Test/Framed", "window popup panel PopupWindow\nPopUpFrame  use=UI/Common/PopUpFrame\n");
  auto* popup = mgr->PushUI<UIPopup>("Test/Framed", Layer::UI);
  // Reads the label afresh at each call, since every setter below writes to the same one.
  const auto title = [&]() -> std::string { return popup->Trans()[UIPopup::LabelPopUpTitle].text(); };
  // SetPopUpTitle writes the text as given. SetPopUpTitleText with the text alone makes it bold
  // and upper case, but leaves it as it is when a path comes first.
  popup->SetPopUpTitle("Confirm");
  EXPECT_EQ(title(), "Confirm");
  popup->SetPopUpTitleText("Confirm");
  EXPECT_EQ(title(), "[B]CONFIRM[/B]");
  popup->SetPopUpTitleText(UIPopup::LabelPopUpTitle, "as it is");
  EXPECT_EQ(title(), "as it is");

  Write("Test/Bare", "window full panel FullWindow useMask=0\nTop  use=UI/Common/TitleBar\n");
  // A full window gets a mask unless its template says useMask=0, as the two lookups below show.
  auto* bare = mgr->PushUI<UIFullScreen>("Test/Bare", Layer::UI);
  EXPECT_FALSE(bare->Object()->Find("UIMask"));
  const Widget* mask = mgr->PushUI("Test/Full", Layer::UI)->Object()->Find("UIMask")->Get<Widget>();
  EXPECT_EQ(std::pair(mask->Width(), mask->Height()), std::pair(724, 1284));
  bare->SetTitleName("Top/NameLabel", "Confirm");
  EXPECT_EQ(bare->Trans()["Top/NameLabel"].text(), "[B]CONFIRM[/B]");
  // Checked before the two mistakes that follow, so that their messages can't hide an earlier one.
  EXPECT_EQ(errors, std::vector<std::string>());
  bare->SetTitleName("", "Confirm");
  popup->SetPopUpTitle("", "Confirm");
  EXPECT_EQ(errors, (std::vector<std::string>{"UIBase Title UILabel Is Null", "UIBase Title Path Is Null"}));
}

TEST_F(WindowTest, WindowsWithAHelpLinkGetAButtonForIt) {
  // PrefabPath is matched with the window's name, and UIPath is the page that the button asks for.
  // Popup has no row and so gets no button.
  Rows<AIHelpLinkTable>(R"(row{ ID:1 UIPath:"mail_help" ShowType:1 PrefabPath:"Full" })");
  std::string opened;
  UIBase::OpenHelpPage = [&](const std::string& page) { opened = page; };
  auto* full = mgr->PushUI("Test/Full", Layer::UI);
  Tap(full->Object()->Find("HelpBtn"));
  EXPECT_EQ(opened, "mail_help");
  EXPECT_FALSE(mgr->PushUI("Test/Popup", Layer::UI)->Object()->Find("HelpBtn"));
  // The hook is static and refers to a local text, so it must be let go before the test returns.
  UIBase::OpenHelpPage = nullptr;
}

TEST_F(WindowTest, ClicksInQuickSuccessionCountOnce) {
  auto* full = mgr->PushUI("Test/Full", Layer::UI);
  const UITransform button = full->Trans()["Button"];
  int clicks = 0, extra = 0;
  button.SetOnClick([&] { ++clicks; });
  // The 10 is handed back as "by" on each call, so extra counts calls in tens.
  button.AddClickEx([&](SceneObject*, int by) { extra += by; }, 10);
  // Brings the clock to exactly 10 seconds, however much the fixture has used up.
  App::Get().Advance(10 - Engine::Clock::RealTime());
  for (double wait : {0., 0.3, 0.2, 0.01}) {  // at 10, 10.3, 10.5 and 10.51 seconds
    Engine::Clock::Advance(wait);
    // Goes straight to the event, since Tap runs frames of its own and would blur the times
    // between clicks.
    button.uiTransEvent()->OnClick();
  }
  EXPECT_EQ(clicks, 2);
  button.boxcollider()->SetEnabled(false);
  // With no interval left, only the disabled collider can be the reason why this click isn't
  // counted.
  button.uiTransEvent()->SetIntervalTime(0);
  Engine::Clock::Advance(0.01);
  button.uiTransEvent()->OnClick();
  EXPECT_EQ(clicks, 2);
  // 30 is three calls out of five clicks, one more than the handler got.
  EXPECT_EQ(extra, 30) << "the extra callback hears of clicks that the list refused";
}

TEST_F(WindowTest, NodesAreReachedByPath) {
  Write("Test/Nodes",
        "window full panel FullWindow\ntab/title  label text=Name\ntab/empty  widget\noff/title  label off\n");
  auto* window = mgr->PushUI("Test/Nodes", Layer::UI);
  auto& trans = window->Trans();
  window->Hide();  // a window can be filled while it is hidden
  // Set on a node without a label of its own, the text goes to the label below it. That label's
  // own switch matters, not the hidden window's: "off" has a label too, but a switched-off one,
  // and fails below.
  trans["tab"].SetText("Lord");
  EXPECT_EQ(trans["tab/title"].text(), "Lord");
  EXPECT_EQ(errors, std::vector<std::string>());

  trans["off"].SetText("nobody");
  // A missing path gives an empty handle that can still be used: one line is logged for the lookup
  // and one for the call.
  trans["tab/none"].SetActiveSelf(false);
  trans.Init({"tab"});
  EXPECT_EQ(errors, (std::vector<std::string>{
                        "Trans=UI Root/Nodes/off Not Find Compoent Label", "Not Find Transform Path=tab/none",
                        "Trans Node Path Is Null Path=tab/none", "Trans Path Is Exist Path=tab"}));
  errors.clear();
  // Both give null, yet only one line is logged between the two.
  EXPECT_FALSE(trans["tab/empty"].GetComponent<Label>());
  EXPECT_FALSE(trans["tab/empty"].FindComponent<Label>());
  EXPECT_EQ(errors, std::vector<std::string>{"Trans=UI Root/Nodes/tab/empty Not Find Compoent Label"});
  // A failed lookup isn't remembered, so a node that is made later is found under the same path.
  SceneObject::New("none", trans["tab"].gameObject());
  EXPECT_TRUE(trans["tab/none"]);
  trans["tab/none"].gameObject()->DestroyNow();
  EXPECT_FALSE(trans["tab/none"]);
}

TEST_F(WindowTest, AScriptMendsAWindow) {
  LuaEnvironment lua;
  // The replacement holds for every window, the message box included, so it returns "own" for all
  // but Mended to let their own OnShow run.
  lua.DoString(R"(
    hotfix("UIBase", "OnShow", function(self)
      if self ~= UIMgr.Instance():Find("Mended") then return own end
      local button = self:Trans():Item("Button")
      button:SetText(UIUtil.XLAT("Confirm", false, true) .. "!")
      button:SetOnClick(function()
        UIMgr.Instance():MsgBox("Sure?", 14):OnConfirm(function() UIMgr.Instance():PopUI(self, 1) end)
      end)
    end)
    hotfix("UITransform", "spriteName", function(self) return "from a script" end))");
  // Uses UIBase itself, as FullWindow's OnShow would never get to the replaced one.
  UIBase* window =
      mgr->PushUI(Write("Test/Mended", "window full panel UIBase\nButton  button size=300x100 label\n"), Layer::UI);
  EXPECT_EQ(window->Trans()["Button"].text(), "CONFIRM!");
  EXPECT_EQ(window->Trans()["Button"].spriteName(), "from a script");
  Tap(window->Object()->Find("Button"));
  ASSERT_TRUE(mgr->Find("MessageBoxNoTitleTwoButton"));
  Tap(mgr->Find("MessageBoxNoTitleTwoButton")->Object()->Find("BtnConfirm"));
  EXPECT_FALSE(mgr->Find("Mended"));

  // The first is called with a dot, so the text lands where the manager belongs. The others name
  // layers that don't exist.
  for (const char* mistake :
       {"UIMgr.MsgBox('Sure?')", "UIMgr.Instance():CloseLayerAll(6)", "UIMgr.Instance():CloseLayerAll(-1)"})
    EXPECT_THROW(lua.DoString(mistake), std::runtime_error) << mistake;

  // A script's nil reaches C++ as a null window, and that isn't logged as an error.
  lua.DoString(R"(hotfix("UIMgr", "PushUI", function(self, path, layer) return nil end))");
  EXPECT_FALSE(mgr->PushUI("Test/Full", Layer::UI));
  EXPECT_EQ(errors, std::vector<std::string>());
}

}  // namespace
}  // namespace KorvGame
