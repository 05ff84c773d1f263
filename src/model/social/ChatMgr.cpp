/*
 * Keeps the list of blocked players, helps the chat's windows, and runs translations. A
 * translation is a shared task that the translator's answer fills in and marks as finished. One
 * form of TransAsync queues the task, and OnUpdate starts it and later hands over the result, so
 * OnUpdate has to be called regularly. The other starts it at once and lets a routine on the host
 * wait for it.
 */
#include "model/social/ChatMgr.h"

#include <algorithm>

#include "core/AppFacade.h"
#include "engine/Tween.h"
#include "model/shop/AndroidMyActivity.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/TranslateMgr.h"
#include "protocol/Chat.pb.h"
#include "start/FromAbove.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/Random.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_FILLS(ChatMgr, PreTranslate)
KORV_FILLS(ChatMgr, OnUpdate)

int ChatMgr::GetMaxCount(int channelId) {
  HOTFIX(channelId);
  return 500;
}

// ---- blocked players ----

bool ChatMgr::IsPlayerIgnored(int id) const {
  HOTFIX(this, id);
  return std::ranges::count(blackList_, id) > 0;
}

void ChatMgr::UpdateBlackList(const std::vector<PB::Proto::PlayerInfo>& players) {
  HOTFIX(this, players);
  blackList_.clear();
  for (auto& player : players) blackList_.push_back(player.id());
}

void ChatMgr::AddBlackId(int id) {
  HOTFIX(this, id);
  // A repeated id is logged and left out, so the list keeps one entry for it.
  if (IsPlayerIgnored(id)) return Debuger::LogError("[chatmgr] [AddBlackId] repeated add item");
  blackList_.push_back(id);
}

void ChatMgr::RemoveBlackId(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  std::erase_if(blackList_, [&](int id) { return std::ranges::count(ids, id) > 0; });
}

bool ChatMgr::IsFriend(int id) {
  HOTFIX(id);
  return false;  // the game keeps no list of friends
}

// ---- for windows ----

void ChatMgr::SetCopy(const std::string& text) {
  HOTFIX(text);
  AndroidMyActivity::SetClipboard(text, UIUtil::XLAT("copyed"));
}

void ChatMgr::MoveUI(SceneObject* node, float dx, float dy, bool animate, Action completion) {
  HOTFIX(node, dx, dy, animate, completion);
  if (!node) return;
  // One that is still under way counts from where it is bound for, or quick taps would leave it off its place.
  const auto* moving = node->Get<PositionTween>();
  // A node on its way from 0 to 100 that is told at 40 to move by 50 ends at 150, not at 90.
  const Vec3 target = (moving && moving->IsEnabled() ? moving->to : node->LocalPosition()) + Vec3(dx, dy);
  if (animate) return PositionTween::Begin(node, target, 0.1f)->onFinished.Add(std::move(completion));
  // A tween still running would pull the node away from the place set next.
  PositionTween::Stop(node);
  node->SetLocalPosition(target);
}

void ChatMgr::ShowEquipDetailPopup(const PB::Proto::ChatPack& pack) {
  HOTFIX(pack);
  const auto& paras = pack.format().paras();
  int cfgId, unused;
  // Both parameters must be numbers for the window to open, though just the first is passed on.
  if (paras.size() == 2 && StrUtil::ReadInt(paras[0], cfgId) && StrUtil::ReadInt(paras[1], unused))
    AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenAllyLordEquipWnd, cfgId);
}

// ---- translation ----

std::string ChatMgr::GetTargetLan() {
  HOTFIX();
  static constexpr const char* kNames[] = {
      "English", "English",    "German", "French", "Turkish", "Indonesian", "TraditionChinese", "Chinese", "Spanish",
      "Italian", "Portuguese", "Korean", "Arabic", "Polish",  "Czech",      "Russian",          "Persian"};
  // The names stand in the order of the language type's values, so the two must change together. A
  // negative value becomes a huge one in the cast and falls back to the first name.
  const size_t type = size_t(LocalizationMgr::Type());
  return kNames[type < std::size(kNames) ? type : 0];
}

void ChatMgr::PreTranslate() {
  HOTFIX();
  // The callback can be empty because this task enters no list and no routine waits for it.
  if (TranslateMgr::HasHosts()) Start(NewTask(std::to_string(Random::Range(0, 100)), {}));
}

ChatMgr::Task ChatMgr::NewTask(const std::string& source, Translated callback) {
  HOTFIX(source, callback);
  auto task = std::make_shared<TranslateTask>();
  task->source = source;
  task->targetLang = GetTargetLan();
  task->callback = std::move(callback);
  return task;
}

void ChatMgr::Start(const Task& task) {
  HOTFIX(task);
  // The answer's function holds the task, which therefore outlives a host or a window that is gone
  // by then. The finished mark is set last, as the waiting sides look at it before they read the
  // result.
  TranslateMgr::Instance()->TranslateText(task->source, task->targetLang,
                                          [task](const std::string& result, const std::string& error) {
                                            task->result = result;
                                            task->error = error;
                                            task->bFinished = true;
                                          });
}

void ChatMgr::TransAsync(const std::string& source, Translated callback) {
  HOTFIX(this, source, callback);
  preTranslateQueue.push_back(NewTask(source, std::move(callback)));
}

RoutineHandle ChatMgr::TransAsync(const std::string& source, Component* host, Translated onComplete) {
  HOTFIX(source, host, onComplete);
  if (!host || !onComplete) {
    Debuger::LogError("must not null");
    return {};
  }
  const Task task = NewTask(source, std::move(onComplete));
  Start(task);
  return host->StartRoutine(WaitFor(task));
}

Routine ChatMgr::WaitFor(Task task) {
  HOTFIX_ROUTINE(task);
  // Waits one frame even when the answer is there already, so the callback doesn't run inside the
  // call to TransAsync.
  do co_await NextFrame{};
  while (!task->bFinished);
  if (task->error.empty() && !task->result.empty()) task->callback(task->result);
}

void ChatMgr::OnUpdate(float seconds) {
  HOTFIX(this, seconds);
  // One request is started per call, which spreads a long queue over several frames.
  if (!preTranslateQueue.empty()) {
    ingTranslateList.push_back(preTranslateQueue.front());
    preTranslateQueue.pop_front();
    Start(ingTranslateList.back());
  }
  // Going backwards keeps the remaining indexes right after an erase. The task is copied first
  // because the erase gives up the list's own pointer, and the callback runs last, when the list
  // is in order again.
  for (size_t i = ingTranslateList.size(); i-- > 0;) {
    const Task task = ingTranslateList[i];
    if (!task->bFinished) continue;
    ingTranslateList.erase(ingTranslateList.begin() + i);
    task->callback(task->result);
  }
}

}  // namespace KorvGame
