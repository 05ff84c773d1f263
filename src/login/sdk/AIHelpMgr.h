/*
 * Declares the route from a help-link path to a customer service page. AIHelpMgr is the static
 * front, and AIHelpInstance behind it holds the help desk and the player's details and does the
 * lookup.
 */
#pragma once
// Customer service. The help-link table says what each way into it opens.

#include "login/sdk/SDKMgr.h"

namespace KorvGame {
namespace Outside {
// Declared but not defined, so that users of this header needn't include the outside SDKs; a
// shared_ptr can hold an incomplete type.
class HelpDesk;
}

// The ways into customer service that aren't a window's own help button.
struct AIHelpDefine {
  struct UIPath {
    static constexpr const char* HelpBar = "HelpBar";
    static constexpr const char* GameLogin = "LoginGame";
    static constexpr const char* SystemService = "SystemService";
    static constexpr const char* GameDescription = "GameDescription";
    static constexpr const char* GameForum = "GameForum";
  };
};

// The positive numbers are those in the table's showtype column and are cast straight from it, so
// they can't be renumbered without changing the table.
enum class AIHelpShowType {
  unDefined = -1,
  showElva = 1,
  showElvaOP = 2,
  showFAQs = 3,
  showConversation = 4,
  showSingleFAQ = 5
};

class AIHelpInstance : public ISDK {
 public:
  void Init() override;
  void Destroy() override;
  void SetUserData(const std::string& language, const std::string& userName, const std::string& userID,
                   const std::string& serverID);
  void ProcessUIPath(const std::string& uiPath);
  void ShowElva();
  void ShowElvaOP();
  void ShowFAQs();
  void ShowSingleFAQ(const std::string& faqId);

 private:
  static AIHelpShowType GetShowTypeByUIPath(const std::string& uiPath);
  static std::string GetFaqIDByUIPath(const std::string& uiPath);

  static constexpr const char* _showConversationFlag = "1";
  // Null until Init succeeds.
  std::shared_ptr<Outside::HelpDesk> SDK;
  // Empty until SetUserData is called.
  std::string _language, _userName, _userId, _serverId;
};

class AIHelpMgr : public SDKInstance<AIHelpInstance> {
 public:
  static void SetUserData(const std::string& language, const std::string& userName, const std::string& userID,
                          const std::string& serverID);
  static void ProcessUIPath(const std::string& uiPath);
};

}  // namespace KorvGame
