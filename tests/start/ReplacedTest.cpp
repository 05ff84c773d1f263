// What a script of an update replaces in the running game, by the names that the classes have for it.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "assets/ResourceMgr.h"
#include "core/GlobalEventMgr.h"
#include "core/SessionEvents.h"
#include "login/LoginServerProxy.h"
#include "model/social/ChatDataCenter.h"
#include "start/LuaMgr.h"
#include "ui/UIBase.h"

namespace KorvGame {
namespace {

// Replaces a list of operations by Lua functions and then makes the game call each of them once or
// more. The Lua table "waiting" joins the two halves: a name enters it when its replacement is
// installed and leaves it when that replacement runs, so whatever is left at the end was never
// reached. The installing must come first, as constructors can only be caught in objects that are
// made afterwards. Failures inside scripts are read from the shared list "errors".
class ReplacedTest : public GameTest {};

TEST_F(ReplacedTest, EveryNameReachesItsOperation) {
  EnterCity();
  LuaEnvironment& lua = *LuaMgr::Instance()->luaenv();
  // The pattern splits at the last dot, so "MarketProxy.MarketProxy" gives the same word twice,
  // which is how a constructor is told from other operations. Its mark in LuaExtendtionDic catches
  // a second run on the same object.
  lua.DoString(R"lua(
    waiting = {}
    for name in ([[
      AccountSettingMediator.AccountSettingMediator  AccountSettingMediator.ListNotificationInterests
      AccountSettingMediator.HandleNotification      AccountSettingWindow.AccountSettingWindow
      MarketProxy.MarketProxy                        ChatChannel.ChatChannel
      LocalEventCenter.Broadcast
      GlobalEventMgr.AddListener  GlobalEventMgr.RemoveListener  GlobalEventMgr.Broadcast
      UIBase.AddListener          UIBase.RemoveListener          UIBase.Broadcast
      ResourceMgr.Load            ResourceMgr.LoadAll            ResourceMgr.LoadAsync
      BaseHttpProxy.SendRequest   BaseHttpProxy.Host
    ]]):gmatch("%S+") do
      local class, operation = name:match("(.*)%.(.*)")
      waiting[name] = true
      hotfix(class, operation, function(self)
        waiting[name] = nil
        if operation == class then  -- a constructor
          assert(not self.LuaExtendtionDic.made, "twice")
          self.LuaExtendtionDic.made = true
        end
        return own
      end)
    end)lua");
  // Checked before anything is called, so that a name that can't be replaced isn't mistaken for
  // one that wasn't reached.
  EXPECT_THAT(errors, testing::IsEmpty());

  SessionEvents::OnAnotherPlayer();  // makes services and controllers anew
  Do("send show_account_set_wnd");
  Do("advance 0.5");
  UIBase* window = UIMgr::Instance()->Find("AccountSetting Panel");
  ASSERT_TRUE(window);
  static constexpr Notice<int> kEvent{"event"};
  // Windows and the global manager offer the same three operations. Only the calls count here, so
  // the listener to remove need not be the one added.
  auto use = [](auto* owner) {
    owner->AddListener(kEvent, [](int) {});
    owner->Broadcast(kEvent, 1);
    owner->RemoveListener(kEvent, [](int) {});
  };
  use(window);
  use(GlobalEventMgr::Instance());
  ChatDataCenter::Instance()->GetChatChannel(5);
  ResourceMgr::Instance()->LoadAll<SpriteAsset>("Textures/none");
  ResourceMgr::Instance()->LoadAsync("Prefabs/none", nullptr);
  LoginServerProxy::Instance()->GetServerList(GetServersReq(), {});
  // The names are printed before the assertion fails, as the assertion alone wouldn't tell which
  // are missing.
  lua.DoString("for name in pairs(waiting) do print('never ran: ' .. name) end; assert(not next(waiting))");
  EXPECT_THAT(errors, testing::IsEmpty());

  Do("advance 0.5");
  errors.clear();  // there is no Prefabs/none

  // Once for the controller's own operation, and not again for the one that it calls below it.
  lua.DoString(R"lua(
    hotfix("OptionsSetMediator", "OnPreClose", function(self)
      closed = (closed or 0) + 1
      base.WindowMediator.OnPreClose(self)
    end))lua");
  Do("send show_options_set_wnd");
  Do("advance 0.5");
  Do("close \"OptionsSet Panel\"");
  // A replacement that never ran leaves "closed" nil, so this fails for none as well as for two.
  lua.DoString("assert(closed == 1, closed)");
  EXPECT_THAT(errors, testing::IsEmpty());

  lua.DoString("hotfix('UserDataMgr', 'IsHimself', function() end)");
  EXPECT_THAT(errors, testing::Contains("There is no UserDataMgr.IsHimself to replace"));
}

}  // namespace
}  // namespace KorvGame
