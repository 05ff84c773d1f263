#pragma once
// What the chat's windows share: the channel on show, the blocked players, what a message says, and translations.
//
// A message's text may hold tokens: <007> is a face, <512:733> a link to a tile.

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "engine/Routine.h"
#include "model/social/ChatVO.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class Mail;
class PlayerInfo;
}  // namespace PB::Proto

class ChatMgr : public PlayerStore<ChatMgr> {
 public:
  using Translated = Delegate<void(const std::string&)>;

  KORV_STORED(int, CurChannelId);
  KORV_STORED(ChatVOPtr, lastShowData);  // for the main screen, while the channel is empty

 public:
  static int GetMaxCount(int channelId);

  // ---- texts (ChatMgrTexts.cpp) ----
  static std::string GetRealShowText(const ChatVO& vo);  // ready for a label: what players wrote opens no markup
  static std::string GetNoticeText(const PB::Proto::ChatPack& pack);
  static std::string LocalRevertByLang(const std::string& text);  // in display order for Arabic and Persian players
  static bool IsReadFromTheRight(const std::string& text);        // by the player who sees it now
  static std::string WrapCoordinate(const std::string& text);     // 12:34 becomes <12:34>
  static std::string UnwrapCoordinate(const std::string& text);
  static std::pair<int, int> GetPosNum(const std::string& text);  // the last tile that it names
  static std::string MailToBase64(const PB::Proto::Mail& mail);
  static std::shared_ptr<PB::Proto::Mail> Base64ToMail(const std::string& text);  // none for what is no mail

  // ---- blocked players ----
  KORV_READER(const std::vector<int>&, BlackList, blackList_)
  bool IsPlayerIgnored(int id) const;
  void UpdateBlackList(const std::vector<PB::Proto::PlayerInfo>& players);
  void AddBlackId(int id);
  void RemoveBlackId(const std::vector<int>& ids);
  static bool IsFriend(int id);

  // ---- for windows ----
  static void SetCopy(const std::string& text);
  static void MoveUI(SceneObject* node, float dx, float dy, bool animate, Action completion = {});
  static void ShowEquipDetailPopup(const PB::Proto::ChatPack& pack);

  // ---- translation into the player's language ----
  static std::string GetTargetLan();
  static void PreTranslate();  // the first request of a run is the slow one
  // Answers in a later frame; with the empty text when it failed.
  void TransAsync(const std::string& source, Translated callback);
  // Answers only when there is a translation, and only while the host lives and nobody has stopped the waiting.
  static RoutineHandle TransAsync(const std::string& source, Component* host, Translated onComplete);
  void OnUpdate(float seconds);

 private:
  struct TranslateTask {
    bool bFinished = false;
    std::string source, targetLang, result, error;
    Translated callback;
  };
  using Task = std::shared_ptr<TranslateTask>;
  static Task NewTask(const std::string& source, Translated callback);
  static void Start(const Task& task);
  static Routine WaitFor(Task task);

  std::vector<int> blackList_;
  std::deque<Task> preTranslateQueue;
  std::vector<Task> ingTranslateList;
};

}  // namespace KorvGame
