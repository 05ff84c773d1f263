#pragma once
// A reward as a plain list, for whoever wants it to stand still: push UIPathDefine::BagRewardItemPopup and fill it.
// One of its rows.

#include "player/PlayerWindow.h"
#include "protocol/Records.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

class BagRewardGridItem : public Component {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/Bag/BagRewardGridItem";
  void Draw(const ItemsField& item);
};

class BagRewardItemWindow : public Mediated<UIPopup>, public IPoolRelease {
 public:
  void OnInit() override;
  void OnPreClose() override;
  void ReleaseToPool() override;
  void RefreshView(const Received<ItemsField>& list);
};

}  // namespace KorvGame
