// A super mine: what is left in it, what the player has gathered, and who else is there. Both amounts run on from the
// one reply, by the server's clock.

#include "alliance/territory/TerritoryLooks.h"
#include "config/AttrID.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "military/SoldierWnd.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/SuperMineMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "protocol/Territory.pb.h"
#include "protocol/UnionTypes.h"
#include "ui/LocalizationMgr.h"
#include "ui/UITitle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"
#include "widgets/Captions.h"

namespace KorvGame {

// The mediator drives this window in a fixed order: RefreshResIcon, then LoadTroopPanel, whose
// msg_load_complete makes the mediator ask the server, then UpdateView with the reply. Until that
// reply the amounts and the rate are not filled in.
class SuperMineWnd : public UnionBuildingWindow {
 public:
  static constexpr Notice<> msg_load_complete{"msg_load_complete"}, msg_dismantle{"msg_dismantle"};

  void OnInit() override {
    HOTFIX(this);
    UnionBuildingWindow::OnInit();
    Relay("containerBottom/dismantleBtn", msg_dismantle);
  }
  void Started() override {
    HOTFIX(this);
    Trans()["top/info/useItemBtn"].SetActiveSelf(false);
    SetCaptions(Trans(), {{"top/nameLbl", UITitle::SuperMine}}, CaptionStyle::BoldCapitals);
    SetCaptions(Trans(), {{"ribbon/lbl", "CollectMember"}, {"containerBottom/dismantleBtn/lbl", "Remove"}},
                CaptionStyle::Bold);
    SetCaptions(Trans(), {{"top/info/tipLbl", "SuperMineTip"}});
    Trans()["top/info/remainKeyLbl"].SetText(UIUtil::XLAT("RemainAmt") + ":");
    Trans()["top/info/obtainKeyLbl"].SetText(UIUtil::XLAT("ObtainAmt") + ":");
    // If the entity is not in the map data, the title label is left as it was.
    if (const auto mine = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(SuperMineMgr::Instance()->CurClickBuildID))
      Trans()["top/info/titleLbl"].SetText(
          LocalizationMgr::ConcatLanguageText("[B]{0}{1}[-]", AllianceTagOf(*mine), UIUtil::XLAT(UITitle::SuperMine)));
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Ends the ticks before the base class closes, so OnSecond isn't called on a window that is
    // going away.
    clock_.Clear();
    UnionBuildingWindow::OnPreClose();
  }

  void RefreshResIcon() {
    HOTFIX(this);
    const auto mine = Mine();
    if (!mine) return;
    Trans()["top/info/iconSpr"].SetSpriteName(mine->WorldProp->icon());
    Trans()["top/info/resSpr"].SetSpriteName(
        MagicMineDataMgr::Instance()->GetSpriteName(ItemBaseType::Food + ResourceOf(*mine)));
  }
  // The broadcast is what sets off the requests in OnLoadComplete. Without a SoldierWnd on the
  // node the method returns before it, so the mine isn't asked for either.
  void LoadTroopPanel() {
    HOTFIX(this);
    _soldierWnd = Trans()["troops"].GetComponent<SoldierWnd>();
    if (!_soldierWnd) return Debuger::LogError("SuperMineWnd Load Troop Panel Error!");
    Broadcast(msg_load_complete);
  }
  void UpdateView(const PB::Proto::ReadSuperMineResp& data) {
    HOTFIX(this, data);
    data_ = data;
    // RemainAt counts from this moment, so it must be set together with data_ and before
    // ShowAmounts. The first call then shows produce_value unchanged, as no second has passed.
    readAt_ = TimeDataMgr::Instance()->ServerTime();
    ShowAmounts(readAt_);
    // The speeds in the reply are per second, while the label and GetBaseSpeed are per hour.
    ShowRate(WholeNearest(data.produce_speed() * 3600 + 0.5f));
    Trans()["containerBottom/dismantleBtn"].SetActiveSelf(
        UnionMemberDataCenter::Instance()->CheckPerms(Permission::DismantleSuperMine));
    // Each reply comes through here, so the earlier subscription has to go first or OnSecond would
    // run twice a second.
    clock_.Clear();
    clock_.Add(TimeDataMgr::Instance()->OnSecondEvent, {this, &SuperMineWnd::OnSecond});
  }
  void UpdateTroops(const PB::Proto::ReadBuildSoldierResp& data) {
    HOTFIX(this, data);
    if (_soldierWnd) _soldierWnd->RefreshView(data);
  }

 private:
  static std::shared_ptr<UnionBuildingEntityVO> Mine() {
    HOTFIX();
    const int id = SuperMineMgr::Instance()->CurClickBuildID;
    auto mine = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(id);
    if (!mine) Debuger::LogError("SuperMineWnd RefreshResIcon No Find Build! {0}", id);
    return mine;
  }
  // The offset also picks the sprite from ItemBaseType::Food and the row from
  // AttrID::SuperFoodGatherSpeed, so these three enums must list the resources in the same order.
  static int ResourceOf(const UnionBuildingEntityVO& mine) {  // 0 is food
    HOTFIX(mine);
    return mine.WorldProp->child() - int(UnionBuildingType::UnionSuperFood);
  }
  // Returns the attribute's default value. A mine of another type and a missing row both end in
  // the last log and 0, and ShowRate then counts the whole rate as bonus: 500 shows as 0/h +
  // 500/h.
  static int GetBaseSpeed() {  // an hour
    HOTFIX();
    const auto mine = Mine();
    if (!mine) return 0;
    if (!MapDataUtil::IsUnionSuperMine(mine.get()))
      Debuger::LogError("SuperMineWnd GetBaseSpeed() No Find Type {0}", mine->WorldProp->child());
    else if (const auto row =
                 TableDataMgr::GetTable<AttributeTable>()->GetData(AttrID::SuperFoodGatherSpeed + ResourceOf(*mine)))
      return row->defaultnum();
    Debuger::LogError("SuperMineWnd GetBaseSpeed() No Find Attr Data!");
    return 0;
  }

  // Splits the rate into base and bonus: 1200 against a base of 1000 shows 1000/h and a coloured +
  // 200/h. An idle player, with a rate of 0, sees 0/h and not the base.
  void ShowRate(int hourly) {
    HOTFIX(this, hourly);
    const int base = GetBaseSpeed();
    std::string rate = Format("{0}/h", hourly ? base : 0);
    if (hourly > base) rate += Format("[30D78BFF] + {0}/h[-]", hourly - base);
    Trans()["top/info/rateLbl"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT("PickingRate"), rate));
  }
  // Falls by the total speed, not just the player's. With 1000 left at second 50 and a total speed
  // of 2, second 60 gives 1000 - 10 * 2 = 980.
  int RemainAt(int now) const {
    HOTFIX(this, now);
    return WholeNearest(data_.produce_value() - double(now - readAt_) * data_.total_produce_speed());
  }
  // The two amounts have different starting points: what remains counts from readAt_, what is
  // gathered from the reply's own time. A start at 40 and a speed of 1.5 give 30 at second 60.
  void ShowAmounts(int now) {
    HOTFIX(this, now);
    Trans()["top/info/remainValLbl"].SetText(std::to_string(RemainAt(now)));
    Trans()["top/info/obtainValLbl"].SetText(
        std::to_string(WholeNearest((double(now) - data_.time()) * data_.produce_speed())));
  }
  void OnSecond(int now) {
    HOTFIX(this, now);
    // The speed is tested before it is divided by. A gather_value of 100 at speed 3 takes 33.3
    // seconds, rounded up to 34, so the window closes at the first tick more than 34 seconds after
    // the start.
    const bool isLoaded = SuperMineMgr::Instance()->IsCollect && data_.produce_speed() > 0 &&
                          double(now) - data_.time() > std::ceil(float(data_.gather_value()) / data_.produce_speed());
    RemainAt(now) < 0 || isLoaded ? OnBackBtnClick() : ShowAmounts(now);
  }

  Ref<SoldierWnd> _soldierWnd;
  PB::Proto::ReadSuperMineResp data_;
  int readAt_ = 0;
  Subscriptions clock_;
};
KORV_COMPONENT(SuperMineWnd)

class SuperMineMediator : public WindowMediator<SuperMineMediator, SuperMineWnd> {
 public:
  SuperMineMediator() {
    On(MapNotifyPublic::ShowUnionSuperMine, &SuperMineMediator::HandleShow);
    On(MapNotifyPublic::MessageQuitEntity, &SuperMineMediator::HandleClose);
    On(MapNetNotifyPublic::MsgReadSuperMineResp, &SuperMineMediator::HandleReadSuperMineResp);
    On(MapNetNotifyPublic::MsgReadBuildSoldierResp, &SuperMineMediator::HandleReadBuildSoldierResp);
  }

 private:
  // The manager's fields must be set before the two calls on the view: RefreshResIcon looks the
  // mine up by CurClickBuildID, and OnLoadComplete reads both that and IsCollect.
  void HandleShow(const Map::TileDataPtr& tile) {
    HOTFIX(this, tile);
    SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Resource;
    if (!tile) return;
    // The listeners are added only when OpenOnce returns true, so that showing the window again
    // doesn't add them a second time.
    if (OpenOnce(GameDefine::UIPathDefine::MapUnionSuperMine, UIMgr::Layer::UI)) {
      Hear(SuperMineWnd::msg_load_complete, &SuperMineMediator::OnLoadComplete);
      Hear(SuperMineWnd::msg_dismantle, &SuperMineMediator::OnDismantle);
    }
    if (!View()) return;
    auto* mine = SuperMineMgr::Instance();
    mine->CurTileData = tile;
    mine->CurClickBuildID = tile->ServerID;
    mine->IsCollect = TileGridDataMgr::Instance()->IsSelfCollectingSuperMine(*tile);
    View()->RefreshResIcon();
    View()->LoadTroopPanel();
  }
  // A player who is collecting has troops here for certain, so they are asked for at once. For
  // others HandleReadSuperMineResp decides.
  void OnLoadComplete() {
    HOTFIX(this);
    const auto* mine = SuperMineMgr::Instance();
    MapUnionProxy::Instance()->SendReadSuperMineReq(mine->CurClickBuildID);
    if (mine->IsCollect) MapUnionProxy::Instance()->SendReadBuildSoldierReq(mine->CurClickBuildID);
  }
  void HandleReadSuperMineResp(const PB::Proto::ReadSuperMineResp& data) {
    HOTFIX(this, data);
    if (!View()) return;
    View()->UpdateView(data);
    // A total speed of 0 means that nobody is gathering, so there are no troops to ask for.
    // Collectors are left out because OnLoadComplete has already asked for them.
    if (const auto* mine = SuperMineMgr::Instance(); !mine->IsCollect && data.total_produce_speed() != 0)
      MapUnionProxy::Instance()->SendReadBuildSoldierReq(mine->CurClickBuildID);
  }
  void HandleReadBuildSoldierResp(const PB::Proto::ReadBuildSoldierResp& data) {
    HOTFIX(this, data);
    if (View()) View()->UpdateTroops(data);
  }
  // The id is kept in the manager and not in the view, so it can still be read after the window
  // has closed.
  void OnDismantle() {
    HOTFIX(this);
    HandleClose();
    AskToDismantle(SuperMineMgr::Instance()->CurClickBuildID, UITitle::SuperMine);
  }
  void HandleClose() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(SuperMineMediator)

}  // namespace KorvGame
