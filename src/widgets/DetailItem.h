#pragma once
// Lists of players' troops have one row for details, which stands below whoever's arrow is open.

#include "core/Subscriptions.h"
#include "model/military/SoldierDataMgr.h"
#include "ui/MapItemBase.h"
#include "ui/PoolRows.h"
#include "widgets/SoldierItem.h"

namespace KorvGame {

// One player's companion and soldiers, as SoldierDataMgr holds them. Put it in with use="UI/Panel/WorldMap/Item Detail"
// (706 wide).
class DetailItem : public MapItemBase {
 public:
  void Init();
  void RefreshView(int playerId);
  void ShowBehind(SceneObject* row, int playerId);  // its table has to be laid out then

 private:
  PoolRows<SoldierItem> itemLst;
  std::shared_ptr<const PB::Proto::TroopInfo> shown_;
};

// The arrow of such a list's row. It says the one event when it opens and the other when it closes, and closes by
// itself when another row's opens.
class DetailArrow : public Bindable {
 public:
  void Bind(const UITransform& arrow, Notice<TroopVO> show, Notice<TroopVO> hide, Delegate<TroopVO()> whose);
  void SetOpen(bool isOpen);

 private:
  UITransform arrow_;
  Subscriptions heard_;
  bool isOpen_ = false;
};

}  // namespace KorvGame
