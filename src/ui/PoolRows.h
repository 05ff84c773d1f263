#pragma once
// Rows that a window copies from one of its own nodes. They come from the interface's pool and go back to it:
//
//   _itemList.Release();
//   for (auto& account : accounts)
//     if (auto* row = _itemList.Add(Trans()[StateItem], Trans()[StateGrid])) row->InitView(account);
//   Trans()[StateGrid].grid()->Reposition();

#include <vector>

#include "assets/PoolMgr.h"
#include "ui/UITransform.h"
#include "util/ComUtil.h"
#include "util/Hotfix.h"

namespace KorvGame {

template <class Row>
class PoolRows {
 public:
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
