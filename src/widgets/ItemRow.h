#pragma once
// What rows and popups that offer an item have in common.
//
//   ItemRow::Describe({Trans()["BlockItem"], Trans()["NameLabel"], Trans()["DescLabel"]}, id, held, /*isCircle=*/true);
//   ItemRow::ShowPrice(Trans()["BuyButton/Price"], gold, DataUtil::NumberFormat(gold));

#include "model/player/ItemBase.h"
#include "ui/UITransform.h"

namespace KorvGame::ItemRow {

struct Face {
  UITransform block, name, description;
};
std::shared_ptr<ItemBase> Describe(const Face& face, int itemId, int count, bool isCircle);
void ShowPrice(const UITransform& label, int64_t gold, const std::string& text);  // red when he has less
// Any sprite of an item; the default one for what its atlas lacks.
void ShowIcon(const UITransform& sprite, const std::string& icon);
// "After buying Food: 2.3K/2.5K", for so much more of what he came for. None when he came for nothing.
std::optional<std::string> AfterText(const std::string& key, int64_t more);

}  // namespace KorvGame::ItemRow
