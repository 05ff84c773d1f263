/*
 * Names the notices that open the settings windows or tell them to redraw. Each template argument
 * is the type of the value sent along, and empty brackets mean none. The using declarations repeat
 * notices owned elsewhere, so that a window finds them all in one namespace.
 */
#pragma once
// What the windows of the settings tell each other.

#include "core/Notice.h"
#include "core/NotifyPublic.h"
#include "login/AccountNotifyPublic.h"

namespace KorvGame::SetNotifyPublic {

using AccountNotifyPublic::PUSH_BIND_ACCOUNT, AccountNotifyPublic::SHOW_ACCOUNT_SERVER_WND,
    AccountNotifyPublic::SHOW_ACCOUNT_SET_WND, AccountNotifyPublic::SHOW_BIND_ACCOUNT_WND,
    AccountNotifyPublic::SHOW_SWITCH_ACCOUNT_WND;

inline constexpr Notice<> SHOW_SYSTEM_SET_WND{"show_system_set_wnd"};
inline constexpr Notice<> SHOW_LANGUAGE_SET_WND{"show_language_set_wnd"};
inline constexpr Notice<> SHOW_INFORM_SET_WND{"show_inform_set_wnd"};
inline constexpr Notice<> SHOW_OPTIONS_SET_WND{"show_options_set_wnd"};
inline constexpr Notice<> SHOW_FORUM_SET_WND{"show_forum_set_wnd"};
inline constexpr Notice<int> SHOW_PRIVACY_SERVICE_TERMS_WND{
    "show_privacy_service_terms_wnd"};  // 0: terms, else privacy
using NotifyPublic::SHOW_GUIDE_CONTENT_WND;
inline constexpr Notice<> UPDATE_LANGUAGE_VIEW{"update_language_view"};
// Sent by SetDataMgr when the value changes, not at each push, so a window has to read the present
// value when it opens.
inline constexpr Notice<> UPDATE_FREE_MOVE_CITY{"update_free_move_city"};

// Events of GlobalEventMgr.
inline constexpr Notice<> UPDATE_LANGUAGE_ITEM{"update_language_item"};
inline constexpr Notice<> UPDATE_LANGUAGE_TRANSLATE_ITEM{"update_language_translate_item"};

}  // namespace KorvGame::SetNotifyPublic
