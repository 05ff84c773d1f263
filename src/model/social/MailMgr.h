#pragma once
// What the mail's windows share, and the one way into a report for the mailbox, the chat and the map.

#include <map>
#include <string>

#include "core/PlayerStore.h"
#include "model/social/MailNotifyPublic.h"

namespace KorvGame {

namespace PB::Proto {
class Position;
}

class MailMgr : public PlayerStore<MailMgr> {
 public:
  void Init();                 // at every connection
  int GetCurCategory() const;  // of the open list; -1 without one

  // Favourites are noted while the player reads, and sent together when the mailbox closes.
  void AddRecord(int mailId, bool marked);
  void DecideChangeMarkes();

  static void EnsureSubWinow(const MailBasePtr& data);  // opens the window that suits the mail
  static void ShowPlayerMailWindow(const MailBasePtr& vo);
  static void ShowSysReportWindow(const MailBasePtr& vo);
  static void ShowParasReportWindow(const MailBasePtr& vo);
  static void ShowBeSeeWindow(const MailBasePtr& vo);
  static void ShowSeeSuccessWindow(const MailBasePtr& vo);
  static void ShowFightReportWindow(const MailBasePtr& vo);
  static void ShoMonsterReportWindow(const MailBasePtr& vo);
  static void ShowCollectionReportWindow(const MailBasePtr& vo);
  static void ShowMagicOreWnd(const MailBasePtr& vo);
  static void ShowFirstKillWindow(const MailBasePtr& vo);

  static std::string FormatPosString(const PB::Proto::Position& pos);  // a link to that tile
  static std::string GetHeroIcon(int iconId);  // a portrait of the atlas Textures/PlayerAllImage

 private:
  std::map<int, bool> _ctrlRecord;
};

}  // namespace KorvGame
