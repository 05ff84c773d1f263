#pragma once

#include "config/records/CellRecords.pb.h"
#include "ui/UIBase.h"

namespace KorvGame {

// An item of a chest or of a ranking's reward, with its name and count.
class BoxShowItem : public UIBase {
 public:
  void UpdateView(const PB::Table::ItemField& field);
};

}  // namespace KorvGame
