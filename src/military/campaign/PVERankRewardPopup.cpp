/*
 * Shows the rewards of a ranking as a list of packs, one for each band of places, each with a cell
 * per item. The popup doesn't ask for its data: it subscribes to ShowRankReward when it is
 * initialised, and whoever opens it must then have the list made. Packs and cells come from the
 * pool and are given back before each refill and on closing.
 */
#include "military/campaign/PVERankRewardPopup.h"

#include "model/military/PVEDataMgr.h"
#include "model/player/ItemBase.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One item of a band.
class PVERankRewardItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(const std::string& icon, const std::string& name, int count) {
    HOTFIX(this, icon, name, count);
    Trans()["icon"].SetSpriteName(icon);
    Trans()["itemNameLab"].SetText(name);
    Trans()["numLab"].SetText(DataUtil::NumberFormat(count));
  }
};
KORV_COMPONENT(PVERankRewardItem)

// One band: as high as it has items.
class PVERankRewardPack : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(const std::string& title, const std::vector<PB::Table::ItemField>& items) {
    HOTFIX(this, title, items);
    Trans()["HeadBar"].SetText(title);
    // A pack from the pool may still hold cells of its last use, and these would mix with the new
    // ones.
    ReleaseToPool();
    for (auto& reward : items) {
      const ItemBase item(reward.itemid(), ItemType::propItem);
      // An item without a table row gets no cell, so the band is that much shorter.
      if (!item.CfgData()) continue;
      if (auto* cell = TakeFromPool<PVERankRewardItem>("Prefabs/UI/Panel/PVEStage/PVERankRewardItem",
                                                       Trans()["Grid"].gameObject()))
        cell->InitView(item.Icon(), item.displayName(), reward.count());
    }
    // The cells must be laid out before the pack is wrapped around them, since its height follows
    // from where they lie.
    Nodes::LayOut(Trans()["Grid"]);
    GameExtensions::UpdateWrapWidget(Object()->Get<Widget>());
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    UIUtil::ReleaseUIObj(Trans()["Grid"].gameObject());
  }
};
KORV_COMPONENT(PVERankRewardPack)

KORV_COMPONENT(PVERankRewardPopup)

void PVERankRewardPopup::OnInit() {
  HOTFIX(this);
  heard_.Add(PVENotifyPublic::ShowRankReward, {this, &PVERankRewardPopup::ShowTiers});
}

void PVERankRewardPopup::OnPreClose() {
  HOTFIX(this);
  // Stops listening before the packs are released, so a list that arrives late can't fill a closed
  // popup again.
  heard_.Clear();
  ReleaseToPool();
}

void PVERankRewardPopup::InitView() {
  HOTFIX(this);
  Trans()["Bg/Title/Label"].SetText(UIUtil::XLAT("Pve_Reward", true, true));
  Trans()["Bg/Desc"].SetText(UIUtil::XLAT("GoldActivity_Txt01"));
}

void PVERankRewardPopup::ReleaseToPool() {
  HOTFIX(this);
  // The packs hold pooled cells of their own, so the release has to reach the inner level too.
  UIUtil::ReleaseUIObj(Trans()["Bg/ScrollView/Table"].gameObject(), /*nesting=*/true);
}

void PVERankRewardPopup::ShowTiers(const std::vector<PVERankRewardVO>& tiers) {
  HOTFIX(this, tiers);
  ReleaseToPool();
  const UITransform& table = Trans()["Bg/ScrollView/Table"];
  for (auto& tier : tiers)
    if (auto* pack = TakeFromPool<PVERankRewardPack>("Prefabs/UI/Panel/PVEStage/PVERankRewardPack", table.gameObject()))
      pack->InitView(tier.Title, tier.Items);
  // Comes after the last pack, so that the layout takes in every band and the view starts at the
  // first one.
  Nodes::ShowFromStart(table, Trans()["Bg/ScrollView"]);
}

}  // namespace KorvGame
