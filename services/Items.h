#pragma once
// What using an item does, for whoever sells or grants that use (features/Bag.cpp and Buff.cpp).

#include "config/BuffType.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

// Gives what so many packs or boxes hold. It doesn't take them; it refuses what holds nothing.
void Open(Player& p, int item, int count, ItemsFields* listed = nullptr);

// By the name of its row. It takes the place of the one of its kind that runs there; days of VIP add up. It is refused
// while a boost runs that forbids it.
void StartBuff(Player& p, const std::string& name, BuffObject object = kPlayer, int objectId = 0);
bool HasBuff(Player& p, BuffType type);  // of the player as a whole
void EndBuff(Player& p, BuffType type);  // before its time

}  // namespace KorvGame::Services
