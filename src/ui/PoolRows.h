#pragma once
// Rows that a window copies from one of its own nodes. They come from the interface's pool and go back to it:
//
//   rows_.Fill(Trans()[StateItem], Trans()[StateGrid], accounts, [](StateRow& row, auto& one) { row.InitView(one); });

#include <vector>

#include "assets/PoolMgr.h"
#include "engine/Scroll.h"
#include "ui/UITransform.h"
#include "util/ComUtil.h"
#include "util/Hotfix.h"

namespace KorvGame {

template <class Row>
class PoolRows {
 public:
  // One row for each entry, in place of those that were there; a grid or table at the parent lays them out.
  template <class Entries, class Show>
  void Fill(const UITransform& asset, const UITransform& parent, const Entries& entries, Show show) {
    Release();
    for (auto&& entry : entries)
      if (Row* row = Add(asset, parent)) show(*row, entry);
    if (!parent) return;
    if (auto* grid = parent.gameObject()->template Get<Grid>()) grid->Reposition();
    if (auto* table = parent.gameObject()->template Get<Engine::Table>()) table->Reposition();
  }
  const std::vector<Ref<Row>>& Rows() const {
    HOTFIX(this);
    return rows_;
  }
  // The last child of its parent; none when one of the nodes is missing.
  Row* Add(const UITransform& asset, const UITransform& parent) {
    HOTFIX(this, asset, parent);
    if (!asset || !parent) return nullptr;
    SceneObject* copy = ObjectPool::PoolMgr::Instance()->InitPool(asset.gameObject(), PoolType::UI);
    ComUtil::AttachIdentity(parent.gameObject(), copy);
    Row* row = ComUtil::GetSafeComponent<Row>(copy);
    rows_.push_back(row);
    return row;
  }
  void Release() {
    HOTFIX(this);
    for (const Ref<Row>& row : std::exchange(rows_, {}))
      if (row) ObjectPool::PoolMgr::Instance()->ReleasePool(row->Object(), PoolType::UI);
  }
  bool Empty() const {
    HOTFIX(this);
    return rows_.empty();
  }

 private:
  std::vector<Ref<Row>> rows_;
};

}  // namespace KorvGame
