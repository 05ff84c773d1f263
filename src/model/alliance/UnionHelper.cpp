/*
 * Adds up the alliance's counters for the badges and compares the player with an alliance's entry
 * terms. NoticeNum also writes: a call made without an alliance sets three of the counters to 0.
 */
#include "model/alliance/UnionHelper.h"

#include "login/FromAbove.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"

namespace KorvGame {

KORV_FILLS(UnionHelper, Init)
KORV_FILLS(UnionHelper, Clear)

void UnionHelper::Init() {
  HOTFIX(this);
  OpenLevel = Helper::GetArgs("unlock_members_online");
}

void UnionHelper::Clear() {
  HOTFIX(this);
  beInvitedNum = warNum = helpNum = giftNum = 0;
}

int UnionHelper::MgrBtnNum() const {
  HOTFIX(this);
  return toExaminNum;
}

int UnionHelper::NoticeNum() {
  HOTFIX(this);
  // With 2 for war, 3 for help, 0 gifts and 1 application the badge shows 6.
  if (UserDataMgr::Instance()->UnionID()) return warNum + helpNum + giftNum + toExaminNum;
  warNum = helpNum = giftNum = 0;
  return beInvitedNum ? beInvitedNum : 1;
}

bool UnionHelper::CheckApplyCondition(int cityLevel, int power) const {
  HOTFIX(this, cityLevel, power);
  const auto* user = UserDataMgr::Instance();
  // Both terms must be met, and an equal value is enough.
  return user->CastleLv() >= cityLevel && user->Power() >= power;
}

}  // namespace KorvGame
