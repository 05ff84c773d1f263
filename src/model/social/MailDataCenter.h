#pragma once
// The client's copy of the mailbox: of each category the mails that were fetched so far, in the server's order. How
// many are unread is kept by the red dots.

#include <map>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "model/social/MailBase.h"
#include "net/MailCategory.h"

namespace KorvGame {

namespace PB::Proto {
class NewFetchMailResp;
class Remind;
}  // namespace PB::Proto

// A category's icon and the key of its name; empty for an unknown one.
struct MailConfig {
  static constexpr const char* cateIconCfg[] = {"Mail_01", "Mail_02", "Mail_03", "Mail_04",
                                                "Mail_05", "Mail_06", "Mail_07", "Mail_08"};
  static constexpr const char* cateNameCfg[] = {"Message",      "Alliance",      "Activity",  "System",
                                                "BattleReport", "CollectReport", "NpcReport", "PVEReport"};
  static std::string GetCategoryInonConfig(int category);
  static std::string GetCategoryNameConfig(int category);
};

class MailGroupData {
 public:
  std::vector<MailBasePtr> mails;
  int Category = 0;
  bool BNetInit = false;  // its first page has come
  int ServerTotalNum = 0;

  bool IsNeedNewPage() const;
  int GetClientMailCount() const;
  void Clear();
};
using MailGroupDataPtr = std::shared_ptr<MailGroupData>;

class MailDataCenter : public PlayerStore<MailDataCenter> {
 public:
  using Mail = PB::Proto::Mail;

  void Init();
  bool IsInit() const;
  void InitGroup();
  void Clear();

  MailGroupDataPtr GetGroupData(int category) const;  // none between two connections
  const std::map<int, MailGroupDataPtr>& GetGroupDataAll() const;
  MailBasePtr Find(int mailId) const;  // in any category

  void NetInitUnread(const std::vector<PB::Proto::Remind>& list);
  void NetInitMails(const PB::Proto::NewFetchMailResp& resp);
  void NetNewMail(const Mail& mail);
  // These go by the ids alone: the list that asked may be closed by the time the answer comes.
  void DeleteMail(const std::vector<int>& ids, const std::vector<Mail>& tailMails);
  void ReadMail(const std::vector<int>& ids);
  std::vector<Mail> RecvAndReadMail(const std::vector<int>& ids);  // gives those that go once they are collected

  static std::string SubMinInfo(const PB::Table::MessageGroupPB& row, const Mail& mail);

 private:
  void _AddNewMail(const Mail& mail, bool front);

  std::map<int, MailGroupDataPtr> groupDic;
};

}  // namespace KorvGame
