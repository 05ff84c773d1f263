/*
 * Names the messages that connect the mail code with its windows: senders such as MailMgr and
 * MailProxy pass one of these constants together with its payload. The type in Notice is the
 * payload's type, and an empty one means that nothing is sent along.
 */
#pragma once
// The mailbox's notifications.

#include <memory>
#include <string>
#include <vector>

#include "core/Notice.h"

namespace KorvGame {

// A declaration is enough to pass the pointer around. The alias has to stay the same as the one in
// MailBase.h, since a source file may see both.
class MailBase;
using MailBasePtr = std::shared_ptr<MailBase>;

namespace MailNotifyPublic {

inline constexpr Notice<> OpenMailMain{"OpenMailMain"};
inline constexpr Notice<int> OpenMailEntry{"OpenMailEntry"};  // MailCategory

// ---- writing; the lists are players' names ----
inline constexpr Notice<> ShowUnionMailWriteWindow{"ShowUnionMailWriteWindow"};
inline constexpr Notice<std::vector<std::string>> ShowMailWriteWindow{"ShowMailWriteWindow"};
// The text differs from the constant's name, as it also does for ShowMailGatherReport and
// ShowMailFightReportWindow, so a search for one doesn't find the other.
inline constexpr Notice<std::vector<std::string>> SetMailWriteInputNames{"RefreshMailWriteWindow"};
inline constexpr Notice<> ShowContactsWindow{"ShowContactsWindow"};
inline constexpr Notice<int> NetSendUnionMailResult{"NetSendUnionMailResult"};     // how many it reached
// A single name in the reply's failed_names makes it false.
inline constexpr Notice<bool> NetSendPlayerMailResult{"NetSendPlayerMailResult"};  // it reached all

// ---- one mail; MailMgr::EnsureSubWinow knows which of them suits it ----
inline constexpr Notice<MailBasePtr> ShowMailGatherReport{"ShowMailResDetailWindow"};
inline constexpr Notice<MailBasePtr> ShowMailFightReportWindow{"ShowFightDetailWindow"};
inline constexpr Notice<MailBasePtr> ShowMailFirstKillWindow{"ShowMailFirstKillWindow"};
inline constexpr Notice<MailBasePtr> ShowMailSeeSuccessWindow{"ShowMailSeeSuccessWindow"};
inline constexpr Notice<MailBasePtr> ShowMailBeSeeWindow{"ShowMailBeSeeWindow"};
inline constexpr Notice<MailBasePtr> ShowMailPlayerDialogWindow{"ShowMailPlayerDialogWindow"};
inline constexpr Notice<MailBasePtr> ShowMailResSupportWindow{"ShowMailResSupportWindow"};
inline constexpr Notice<MailBasePtr> ShowMailParasReportWindow{"ShowMailParasReportWindow"};
inline constexpr Notice<MailBasePtr> ShowMonsterReport{"ShowMonsterReport"};
inline constexpr Notice<MailBasePtr> ShowAllianceInviteTransfer{"ShowAllianceInviteTransfer"};
inline constexpr Notice<MailBasePtr> ShowMailSpyBuildWnd{"ShowMailSpyBuildWnd"};
inline constexpr Notice<MailBasePtr> ShowMagicoreEarningWnd{"ShowMagicoreEarningWnd"};

}  // namespace MailNotifyPublic
}  // namespace KorvGame
