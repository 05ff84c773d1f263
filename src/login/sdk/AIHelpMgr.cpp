/*
 * Opens customer service at the page that belongs to a help-link path. The static calls of
 * AIHelpMgr go through Tell to AIHelpInstance, which finds the path's row in the help-link table
 * and shows the page its type names. Init opens the help desk and SetUserData keeps who is
 * playing. Without a help desk the show calls do nothing.
 */
#include "login/sdk/AIHelpMgr.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "login/sdk/OutsideSDKs.h"
#include "login/sdk/SDKConfig.h"
#include "ui/UIBase.h"

namespace KorvGame {
namespace {

// Runs while static objects are initialized and puts ProcessUIPath into the UI's OpenHelpPage
// hook, so UI code can open help without knowing this class. The comma expression yields true just
// to give the constant a value.
const bool kOpensHelp = (UIBase::OpenHelpPage = &AIHelpMgr::ProcessUIPath, true);

// The first help link that suits.
template <class F>
std::shared_ptr<const PB::Table::AIHelpLinkPB> FindLink(F suits) {
  // A table that isn't there ends in null, just like a search without a match. If several rows
  // suit, the first in table order wins.
  if (auto table = TableDataMgr::GetTable<AIHelpLinkTable>())
    for (auto& row : table->GetAllData())
      if (suits(*row)) return row;
  return nullptr;
}

}  // namespace

void AIHelpInstance::Init() {
  HOTFIX(this);
  SDK = Outside::OpenHelpDesk(SDKConfig::AIHelp_Key, SDKConfig::AIHelp_Domain, SDKConfig::AIHelp_AndroidID);
  // SDK stays null from here on, which is why each later use tests it first.
  if (!SDK) return Debuger::LogError("Customer service can't be opened");
  SDK->SetGameName(SDKConfig::AIHelp_GameName);
}

void AIHelpInstance::Destroy() {
  HOTFIX(this);
}

void AIHelpInstance::SetUserData(const std::string& language, const std::string& userName, const std::string& userID,
                                 const std::string& serverID) {
  HOTFIX(this, language, userName, userID, serverID);
  // Kept even without a help desk, because ShowElva and ShowElvaOP send these four again with each
  // call.
  _language = language, _userName = userName, _userId = userID, _serverId = serverID;
  if (SDK) SDK->SetUser({_language, _userName, _userId, _serverId});
}

void AIHelpInstance::ProcessUIPath(const std::string& uiPath) {
  HOTFIX(this, uiPath);
  switch (GetShowTypeByUIPath(uiPath)) {
    case AIHelpShowType::showElva:
      return ShowElva();
    case AIHelpShowType::showElvaOP:
      return ShowElvaOP();
    case AIHelpShowType::showFAQs:
      return ShowFAQs();
    case AIHelpShowType::showSingleFAQ:
      return ShowSingleFAQ(GetFaqIDByUIPath(uiPath));
    default:
      return;
  }
}

AIHelpShowType AIHelpInstance::GetShowTypeByUIPath(const std::string& uiPath) {
  HOTFIX(uiPath);
  const auto row = FindLink([&](auto& link) { return link.uipath() == uiPath; });
  // The cast is made only for 1 to 5, the numbers that the enum names. A row with 0 or 6 is logged
  // and gives unDefined, as does a path without a row.
  if (row && row->showtype() >= 1 && row->showtype() <= 5) return AIHelpShowType(row->showtype());
  Debuger::LogError(row ? "The help link {0} opens nothing known" : "There is no help link {0}", uiPath);
  return AIHelpShowType::unDefined;
}

std::string AIHelpInstance::GetFaqIDByUIPath(const std::string& uiPath) {
  HOTFIX(uiPath);
  // ProcessUIPath comes here after the path's first row proved to be of type 5, so this search
  // ends at that same row. The type is tested again for the sake of the id, which is wanted from a
  // single-question row.
  const auto row = FindLink(
      [&](auto& link) { return link.showtype() == int(AIHelpShowType::showSingleFAQ) && link.uipath() == uiPath; });
  if (!row) Debuger::LogError("The help link {0} leads to no question", uiPath);
  return row ? row->faqid() : "";
}

void AIHelpInstance::ShowElva() {
  HOTFIX(this);
  if (SDK) SDK->ShowConversation({_language, _userName, _userId, _serverId}, _showConversationFlag);
}
void AIHelpInstance::ShowElvaOP() {
  HOTFIX(this);
  if (SDK) SDK->ShowOperation({_language, _userName, _userId, _serverId}, _showConversationFlag);
}
void AIHelpInstance::ShowFAQs() {
  HOTFIX(this);
  if (SDK) SDK->ShowQuestions({{"server1", "pay3"}, _showConversationFlag});
}
void AIHelpInstance::ShowSingleFAQ(const std::string& faqId) {
  HOTFIX(this, faqId);
  if (SDK) SDK->ShowQuestion(faqId, {{_serverId, "pay3"}, _showConversationFlag});
}

void AIHelpMgr::SetUserData(const std::string& language, const std::string& userName, const std::string& userID,
                            const std::string& serverID) {
  HOTFIX(language, userName, userID, serverID);
  Tell(&AIHelpInstance::SetUserData, language, userName, userID, serverID);
}
void AIHelpMgr::ProcessUIPath(const std::string& uiPath) {
  HOTFIX(uiPath);
  Tell(&AIHelpInstance::ProcessUIPath, uiPath);
}

}  // namespace KorvGame
