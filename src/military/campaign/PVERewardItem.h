#pragma once

#include "config/ItemTables.h"
#include "protocol/Records.pb.h"
#include "ui/UIBase.h"

namespace KorvGame {

// An item that a stage gives. While it is held, it says what it is.
class PVEItemCell : public UIBase {
 public:
  void OnInitEvent() override;

 protected:
  // False, and blank, for an unknown item.
  bool ShowItem(int id, std::string_view icon, std::string_view quality);
  std::string description_;
};

// What a stage may leave behind.
class PVEDropRewardItem : public PVEItemCell {
 public:
  void InitItem(int id);
};

// What it has left.
class PVEResultRewardItem : public PVEItemCell {
 public:
  void InitItem(const PB::Proto::ItemsField& item);
};

// What waits in a chapter.
class PVERewardItem : public PVEItemCell {
 public:
  void InitItem(const ItemPB& item);
};

}  // namespace KorvGame
