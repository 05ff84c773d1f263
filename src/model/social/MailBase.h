#pragma once
// One mail as lists and report windows show it.

#include <memory>
#include <string>

#include "ui/LoopDataHolder.h"

namespace KorvGame {

namespace PB {
namespace Proto {
class Mail;
}
namespace Table {
class MessageGroupPB;
}
}  // namespace PB

class MailBase;
using MailBasePtr = std::shared_ptr<MailBase>;

class MailBase : public LoopDataBase {
 public:
  explicit MailBase(bool isReadonly) : IsReadonly(isReadonly) { HOTFIX_CONSTRUCTED(this, isReadonly); }
  // A mail that is shown outside the mailbox: shared in the chat, or a scout's report on the map.
  static MailBasePtr Readonly(const PB::Proto::Mail& mail);

  const bool IsReadonly;                                 // nothing can be collected, kept, shared or deleted
  std::shared_ptr<const PB::Table::MessageGroupPB> Cfg;  // a read-only mail may have none
  std::string Icon;
  int canMarked = 0, IsShare = 0;
  bool IsDelete = true;
  bool ClientReaded = false;
  bool ServerMarked = false, ClientMarked = false;  // a favourite: as the server has it, and as it is shown

  virtual std::shared_ptr<PB::Proto::Mail> mail() const;
  virtual void SetMail(std::shared_ptr<PB::Proto::Mail> mail);
  virtual bool IsPlayerMail() const;
  virtual bool GetReaded() const;
  virtual bool GetRecieved() const;
  virtual bool CanRecieve() const;
  bool IsProtected() const;  // from being deleted

  // Its two lines in the list, ready for a label.
  std::string MainText() const;
  std::string SubText() const;

 private:
  std::shared_ptr<PB::Proto::Mail> mail_;
};

}  // namespace KorvGame
