#pragma once
// The lion, as marches and the bag need it (features/Lion.cpp).

#include "protocol/Records.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

inline constexpr int kLionExp = 1100012;
bool CanLionLearn(Player& p);  // not at its last level
bool CanLionMarch(Player& p);
PB::Proto::PetInfo SendLion(Player& p);  // it is away from now on; refuses the request when it can't go
void LionHome(Player& p);
int LionAttribute(Player& p, int id);  // of its character and skills; the lord's attributes don't hold these

}  // namespace KorvGame::Services
