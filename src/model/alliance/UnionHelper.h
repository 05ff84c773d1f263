#pragma once
// The numbers behind the alliance's red badges. Whoever sets one also sends what draws them anew.

#include "core/PlayerStore.h"
#include "util/Property.h"

namespace KorvGame {

class UnionHelper : public PlayerStore<UnionHelper> {
 public:
  int beInvitedNum = 0;  // invitations that the player holds
  int warNum = 0, helpNum = 0, giftNum = 0;
  int toExaminNum = 0;  // applications that wait; outlives Clear
  int OpenLevel = 0;    // the castle level from which R1 to R3 see who is online

  void Init();
  void Clear();
  int MgrBtnNum() const;
  // For the main screen's button. Without an alliance it is at least 1, and what a former one left is forgotten.
  int NoticeNum();
  bool CheckApplyCondition(int cityLevel, int power) const;
};

}  // namespace KorvGame
