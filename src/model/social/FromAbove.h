#pragma once
// The two long lists that the stores of chat and mail keep in step while they are on the screen.

#include "core/Above.h"

namespace KorvGame::Above {

namespace ChatMainMediator {
inline Operation<bool()> IsOpenUI;
inline Operation<void()> RefreshStart, OnTranslateSwitch;
inline Operation<void(int channelId, int recordNum)> RefreshCurPos;  // so many older messages were put in front
}  // namespace ChatMainMediator

namespace MailEntryMediator {
inline Operation<int()> CurCategory{[] { return -1; }};
inline Operation<void()> RefreshAtBegin, RefreshAtCurPos;
}  // namespace MailEntryMediator

}  // namespace KorvGame::Above
