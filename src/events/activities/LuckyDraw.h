#pragma once
// What the wheel and the popup of its prizes share: the prices, and what is checked before a spin.

#include <string>
#include <vector>

namespace KorvGame::LuckyDraw {

constexpr int GroupSize = 5;

void ReadPrices(int& one, int& group);  // they stay as they are when the constant is missing
std::string PriceText(int price);       // red when the player can't pay it
bool IsBusy();                          // and tells him so
void Spin(bool isGroup, int price);     // or leads to the shop
void ShowPrizes(const std::vector<int>& ids);

}  // namespace KorvGame::LuckyDraw
