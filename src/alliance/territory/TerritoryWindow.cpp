// The alliance's plan of buildings, in three groups that unfold: what is closed, what can be placed, and what stands.

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/TerritoryMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "scenes/SceneMgr.h"
#include "ui/UITitle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One planned building.
class TerritoryBuildItem : public FindNoder {
 public:
  // Both stay 0 once the building stands. BuildID is filled only if TerritoryMgr has a plan for
  // the row, PlanID also without one.
  int BuildID = 0, PlanID = 0;
  Vec2 Pos;
  int DefendVal = 0;  // of a site: how far it is built

  void OnInit() override {
    HOTFIX(this);
    Trans()["containerPlace/placeBtn/lbl"].SetText(Format("[B]{0}[-]", UIUtil::XLAT("Button14")));
    Trans()["containerPlace/placeBtn"].SetOnClick({this, &TerritoryBuildItem::OnPlaceClick});
    Trans()["containerPlaced/coordinateBtn"].SetOnClick({this, &TerritoryBuildItem::OnJumpClick});
  }
  // The name comes from the planned building in the table, but the icon follows what really stands
  // there, as the entity's cfg_id can differ from the row's buildid.
  void InitView(const PB::Table::UnionCityPlanPB& row) {
    HOTFIX(this, row);
    const auto* plans = TerritoryMgr::Instance();
    const auto* plan = plans->GetDataByPlanID(row.id());
    int shownID = row.buildid();
    if (plan && plan->has_entity()) {
      Pos = {float(plan->entity().pos().x()), float(plan->entity().pos().y())};
      DefendVal = plan->entity().pp();
      shownID = plan->entity().cfg_id();
    } else {
      PlanID = row.id();
      if (plan) BuildID = row.buildid();
    }
    const auto building = TableDataMgr::GetTable<WorldTable>()->GetData(row.buildid());
    Trans()["titleBgSpr/lbl"].SetText(building ? UIUtil::XLAT(building->name()) : "");
    Trans()["buildSpr"].SetSpriteName(plans->GetIconNameByBuildID(shownID));
    // Has to come last, since it reads Pos, DefendVal and PlanID as they were set above.
    SetViewState(plans->GetState(row.id()));
  }

 private:
  // CanPlace shows one container and the other states show the second. None changes nothing, so
  // the nodes stay as they were copied.
  void SetViewState(UnionBuildListState state) {
    HOTFIX(this, state);
    using enum UnionBuildListState;
    if (state == None) return;
    const UITransform& placed = Trans()["containerPlaced"];
    Trans()["containerPlace"].SetActiveSelf(state == CanPlace);
    placed.SetActiveSelf(state != CanPlace);
    if (state == CanPlace) return Trans()["containerPlace/placeLbl"].SetText(UIUtil::XLAT("CanPlace"));

    // Placed means that the site is there but still being built, hence the caption NotFinish. The
    // last branch takes whatever state is left.
    placed["stateLbl"].SetText(UIUtil::XLAT(state == NotOpen     ? "NotOpen"
                                            : state == Placed    ? "NotFinish"
                                            : state == NoDefense ? "NotGarrison"
                                                                 : "HasGarrisoned"));
    for (const char* node : {"coordinateBtn", "attrBgSpr"}) placed[node].SetActiveSelf(state != NotOpen);
    if (state == NotOpen) {
      // A closed building is drawn as a black silhouette, and a tap anywhere on the row opens its
      // explanation. The handler holds its own copy of the plan's id, which is why InitView must
      // set PlanID first.
      Trans()["buildSpr"].SetColor({0, 0, 0, 1});
      Trans().Root().SetOnClick(
          [id = PlanID] { AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowBuildOpenWnd, id); });
      return;
    }
    placed["coordinateBtn/lbl"].SetText(Format("X:{0} Y:{1}", Whole(Pos.x), Whole(Pos.y)));
    // The same DefendVal is shown under two names: progress while the site is being built, defence
    // afterwards.
    placed["attrBgSpr/keyLbl"].SetText(UIUtil::XLAT(state == Placed ? "BuildValue" : "DefendValue") + ":");
    placed["attrBgSpr/valLbl"].SetText(std::to_string(DefendVal));
  }
  // On the map the building can be placed at once, and the same message makes TerritoryMediator
  // close this window. From the city the player is first taken to their own castle on the map,
  // with the plan travelling along in the message. In other scenes the button does nothing.
  void OnPlaceClick() {
    HOTFIX(this);
    const auto plan = std::make_shared<TerritoryVO>(TerritoryVO{.PlanID = PlanID, .BuildID = BuildID});
    auto* facade = AppFacade::Instance();
    const SceneType scene = SceneMgr::Instance()->CurrSceneType();
    if (scene == SceneType::Map) {
      facade->SendNotification(MapNotifyPublic::MessagePlaceEntity, plan);
      facade->SendNotification(NotifyPublic::SHOW_MAIN_WIN);
    } else if (scene == SceneType::City) {
      const auto home = PlaceOnMap(TileGridDataMgr::Instance()->SelfCastlePos());
      home->Territory = plan;
      home->IsPlaceEntity = true;
      facade->SendNotification(MapNotifyPublic::TransmitCoordinate, home);
    }
  }
  void OnJumpClick() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(Pos, /*isTapped=*/true));
  }
};
KORV_COMPONENT(TerritoryBuildItem)

// The body of a group: what its kind is good for, and its buildings in pairs.
class TerritoryItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  // Fills the whole group in one go, and is meant for a fresh copy: rows are added to the grid,
  // and none are removed.
  void InitView(UnionBuildType type) {
    HOTFIX(this, type);
    const auto* plans = TerritoryMgr::Instance();
    Trans()["itemTypeDesc/lbl"].SetText(plans->GetTypeDesc(type));
    Widget* back = Trans()["itemTypeDesc"].widget();
    // The label's height is read after its text is set, so the background fits the description: a
    // label of 90 gets a background of 120.
    back->SetSize(back->Width(), Trans()["itemTypeDesc/lbl"].label()->Height() + 30);

    auto rows = plans->GetTableDataByType(int(type));
    plans->Sort(rows);
    const UITransform& grid = Trans()["grid"];
    for (const auto& row : rows)
      if (auto* item = Nodes::Copy<TerritoryBuildItem>(grid["itemBuild"], grid)) item->InitView(*row);
    // With an odd number of buildings an empty holder completes the last pair: five rows get one
    // holder as the sixth cell.
    if (rows.size() % 2) Nodes::Copy(grid["itemHolder"], grid);
    // The grid goes first because the group around it is laid out by the size the grid ends up
    // with.
    Nodes::LayOut(grid);
    Nodes::LayOut(Trans().Root());
  }
};
KORV_COMPONENT(TerritoryItem)

// The bar that unfolds a group.
class TerritoryTitleItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &TerritoryTitleItem::OnClick});
  }
  // The title keeps hold of its body, which is its sibling in the table and not its child, so it
  // must switch it on and off itself.
  void InitView(UnionBuildType type, SceneObject* body) {
    HOTFIX(this, type, body);
    Trans()["lbl"].SetText(TerritoryMgr::Instance()->GetTypeName(type));
    body_ = UITransform(body);
  }

 private:
  // Unfolding changes the height of the list, so the groups below have to move. The notification
  // reaches TerritoryMediator, which calls Reposition on the window.
  void OnClick() {
    HOTFIX(this);
    mState = !mState;
    Nodes::Turn(Trans()["arrowBtn"], mState ? 0 : 90);
    body_.SetActiveSelf(mState);
    AppFacade::Instance()->SendNotification(MapNotifyPublic::RefreshTerritoryItem);
  }

  UITransform body_;
  // Must agree with UpdateView, which hides each body at the start. If they differed, the first
  // tap would seem to do nothing.
  bool mState = false;  // unfolded
};
KORV_COMPONENT(TerritoryTitleItem)

class TerritoryWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar("top");
    Trans()["top/NameLabel"].SetText(UIUtil::XLAT(UITitle::Territory, true, true));
  }
  // Rebuilds the list from nothing at each reply, so groups that the player had unfolded are
  // folded again.
  void UpdateView() {
    HOTFIX(this);
    // The exchange leaves groups_ empty before anything is destroyed. The old groups go at once,
    // so that the layout below doesn't make room for them.
    for (auto& old : std::exchange(groups_, {}))
      if (old) old->DestroyNow();
    const UITransform& table = Trans()["scrollview/table"];
    for (auto type : {UnionBuildType::Territory, UnionBuildType::Functionality, UnionBuildType::Res}) {
      auto* title = Nodes::Copy<TerritoryTitleItem>(Trans()["scrollview/table/itemTypeTitle"], table);
      auto* body = Nodes::Copy<TerritoryItem>(Trans()["scrollview/table/table"], table);
      // Without either template the list can't be built, and the method leaves before it lays
      // anything out.
      if (!title || !body) return;
      body->InitView(type);
      body->Object()->SetActive(false);
      title->InitView(type, body->Object());
      // Titles and bodies are both recorded here, since this list is what the next UpdateView
      // clears away.
      groups_.insert(groups_.end(), {title->Object(), body->Object()});
    }
    Reposition();
    Nodes::ScrollToStart(Trans()["scrollview"]);
  }
  void Reposition() {
    HOTFIX(this);
    Nodes::LayOut(Trans()["scrollview/table"]);
  }

 private:
  std::vector<Ref<SceneObject>> groups_;  // titles and bodies
};
KORV_COMPONENT(TerritoryWindow)

class TerritoryMediator : public WindowMediator<TerritoryMediator, TerritoryWindow> {
 public:
  TerritoryMediator() {
    On(MapNotifyPublic::ShowTerritoryWnd, &TerritoryMediator::HandleShow);
    On(MapNetNotifyPublic::MsgUnionTerritoryResp, &TerritoryMediator::HandlePlan);
    On(MapNotifyPublic::MessagePlaceEntity, &TerritoryMediator::HandlePlaceEntity);
    On(MapNotifyPublic::RefreshTerritoryItem, &TerritoryMediator::HandleRefresh);
  }

 private:
  // Only asks for the list. The window opens in HandlePlan when the reply is there, so it isn't
  // shown empty.
  void HandleShow() {
    HOTFIX(this);
    MapUnionProxy::Instance()->SendUnionBuildListReq();
  }
  // A reply that finds the window open refreshes it through the same path.
  void HandlePlan() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::MapUnionTerritoryWindow, UIMgr::Layer::UI);
    if (View()) View()->UpdateView();
  }
  void HandlePlaceEntity() {
    HOTFIX(this);
    CloseView();
  }
  // Folding sends this message, and only the positions are worked out anew; the rows keep their
  // content.
  void HandleRefresh() {
    HOTFIX(this);
    if (View()) View()->Reposition();
  }
};
KORV_MEDIATOR(TerritoryMediator)

}  // namespace KorvGame
