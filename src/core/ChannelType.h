#pragma once

namespace KorvGame {

// Where the player signs in and pays.
enum class ChannelType {
  Defult = -1,
  Ostrel = 0,
  Google = 1,
  AppleStore = 2,
  Samsung = 3,
  AltGoogle = 4,
  BluePay = 5,
  CafeBazaar = 6,
  HuaWei = 7,
  Oppo = 8
};

}  // namespace KorvGame
