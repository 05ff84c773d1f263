#pragma once

#include "config/records/CellRecords.pb.h"
#include "ui/UIBase.h"

namespace KorvGame {

// What the alliance's territory does for its members, and to its enemies.
class UnionAreaDescWnd : public Mediated<UIPopup> {
 public:
  void Started() override;
  void InitView(int level);  // of the alliance

 private:
  void RenderItem(const UITransform& go, const PB::Table::AddAttributeField& field, const PB::Table::KvString& keys,
                  const std::string& ic);

  std::vector<Ref<SceneObject>> rows_;
};

}  // namespace KorvGame
