// Before scouts leave: whom they spy on, what they cost and how long they take.

#include "config/BuffType.h"
#include "config/ScoutTables.h"
#include "config/WorldTables.h"
#include "map/MapZoneMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapEntityVO.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapSpyMgr.h"
#include "model/map/TileGridDataMgr.h"
#include "model/map/TowerMediator.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/military/MarchProxy.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/ShieldWarning.h"
#include "model/social/MailMgr.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Asks the player to confirm a scouting errand and then carries it out. The mediator takes the
// clicked tile, turns away what can't be scouted, opens the popup and remembers the target's id.
// The popup shows name, place, cost and time, announces which button was pressed and closes
// itself. Sending the scouts or finding the last report is then up to the mediator, which reads
// the cost again before it sends. The own shield comes into it as well: if there is a warning
// about it, the player has to confirm once more.
class MapSpySubEnsurePopup : public Mediated<UIPopup> {
 public:
  using Cost = std::optional<PB::Table::ItemField>;
  // The name of each notice is also the path of its button, which OnInit and Fill use to find the
  // node. The labels below EnsureBtn have their paths written out, so they must be changed along
  // with it.
  static constexpr Notice<> EnsureBtn{"Bg/grid/EnsureBtn"}, JumpReportBtn{"Bg/grid/JumpReportBtn"};

  void OnInit() override;
  void InitView(const MapBuildingEntityVO& target, const Cost& cost);
  void InitViewUnionBuild(const BaseMapBuildVO& target, const Cost& cost);  // or a resource tower

 private:
  void Fill(const std::string& name, Vec2 tile, const Cost& cost, bool hasReport);
  void Choose(const Notice<>& button);
  static std::string GetName(const PB::Proto::BitPlayer& p);
  static std::string GetPositionLab(Vec2 pos);
  static int GetSpyNeedTime(Vec2 target);
};
KORV_COMPONENT(MapSpySubEnsurePopup)

void MapSpySubEnsurePopup::OnInit() {
  HOTFIX(this);
  Trans()["Bg/TitleSpr"].SetText(UIUtil::XLAT("Button4", true, true));
  Trans()["Bg/grid/EnsureBtn/EnsureBtnLab"].SetText(UIUtil::XLAT("Button4", true, true));
  Trans()["Bg/CostLab"].SetText(UIUtil::XLAT("ScoutCost"));
  Trans()["Bg/DescLab"].SetText(UIUtil::XLAT("ScoutDesc"));
  Trans()[JumpReportBtn.name].SetText(UIUtil::XLAT("LastScoutReport", true, true));
  // The handlers keep a copy of the pointer. It points to a static member, so it stays valid long
  // after the loop has ended.
  for (auto* button : {&EnsureBtn, &JumpReportBtn})
    Trans()[button->name].SetOnClick({this, [=, this] { Choose(*button); }});
}

void MapSpySubEnsurePopup::Choose(const Notice<>& button) {
  HOTFIX(this, button);
  // The choice goes out while the popup is still open; closing first would leave it to be
  // announced by a popup already taken down.
  Broadcast(button);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

void MapSpySubEnsurePopup::InitView(const MapBuildingEntityVO& target, const Cost& cost) {
  HOTFIX(this, target, cost);
  // PlayerInfo must be set here. HandleMessageDetectEntity sees to that before it opens the popup.
  Fill(GetName(*target.PlayerInfo), target.TilePosition, cost,
       MapSpyMgr::Instance()->HasEffectiveInfo(target.ServerID()));
}

void MapSpySubEnsurePopup::InitViewUnionBuild(const BaseMapBuildVO& target, const Cost& cost) {
  HOTFIX(this, target, cost);
  const auto* tower = dynamic_cast<const ResTowerEntityVO*>(&target);
  // A resource tower names its holder in OccupyPlayerInfo, other buildings in PlayerInfo. A tower
  // that nobody holds gets no alliance before its name.
  const auto& holder = tower ? tower->OccupyPlayerInfo : target.PlayerInfo;
  const std::string alliance = holder ? EscapeMarkup(GameExtensions::ToAllianceName(holder->ushort_name())) : "";
  // No earlier report is looked up for these targets, so the report button stays hidden.
  Fill(alliance + UIUtil::XLAT(target.WorldProp->name()), target.TilePosition, cost, false);
}

void MapSpySubEnsurePopup::Fill(const std::string& name, Vec2 tile, const Cost& cost, bool hasReport) {
  HOTFIX(this, name, tile, cost, hasReport);
  Trans()["Bg/EnemyNameLab"].SetText(name);
  // Without a cost the popup still opens, just without the cost line; the refusal comes when the
  // player confirms.
  Trans()["Bg/CostLab"].SetActiveSelf(bool(cost));
  if (cost) Trans()["Bg/CostLab/itemLab"].SetText(DataUtil::NumberFormat(cost->count()));
  Trans()["Bg/PosLab"].SetText(GetPositionLab(tile));
  Trans()["Bg/grid/EnsureBtn/timeLab"].SetText(DataUtil::SecondsFormat(GetSpyNeedTime(tile), true));
  Trans()[JumpReportBtn.name].SetActiveSelf(hasReport);
  // Has to come after the report button is shown or hidden, as that changes what the grid holds.
  Nodes::LayOut(Trans()["Bg/grid"]);
}

std::string MapSpySubEnsurePopup::GetName(const PB::Proto::BitPlayer& p) {
  HOTFIX(p);
  return EscapeMarkup(GameExtensions::CombineAllianceName(p.name(), p.union_name()));
}

std::string MapSpySubEnsurePopup::GetPositionLab(Vec2 pos) {
  HOTFIX(pos);
  return Format("K:[FBA846FF]{0}[-]    X:[FBA846FF]{1}[-]    Y:[FBA846FF]{2}[-]", GameServerMgr::GetMyKingdomID(),
                int(pos.x), int(pos.y));
}

int MapSpySubEnsurePopup::GetSpyNeedTime(Vec2 target) {
  HOTFIX(target);
  // The march is measured from one tile further on both axes: a castle at 10,20 sends its scouts
  // from 11,21.
  const Vec2 gate = TileGridDataMgr::Instance()->SelfCastlePos() + Vec2{1, 1};
  return MapMarchDataCenter::Instance()->CalcSpecialArmMarchTime(gate, target, SpecialSoldierType::ReconSpyArm);
}

// ---- who may be scouted, and at what price ----

class MapSpyMediator : public WindowMediator<MapSpyMediator, MapSpySubEnsurePopup> {
 public:
  MapSpyMediator() { On(MapNotifyPublic::MessageDetectEntity, &MapSpyMediator::HandleMessageDetectEntity); }

 private:
  void HandleMessageDetectEntity();
  bool IsSheltered(const Map::TileData& tile, const MapBuildingEntityVO* building);
  static MapSpySubEnsurePopup::Cost GetReconNeedItem();
  void OnEnsure();
  bool _ensure(int etyId);
  void OnJumpMail();

  // ServerID of what the popup asks about. It is kept because the clicked tile may be another one
  // by the time a button is pressed.
  int target_ = 0;
};
KORV_MEDIATOR(MapSpyMediator)

void MapSpyMediator::HandleMessageDetectEntity() {
  HOTFIX(this);
  const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  if (!tile) return;
  const auto target = MapDataUtil::GetEntityVO(tile->ServerID);
  // An entity that isn't known makes this null too, as do the casts below, so such a tile ends at
  // the last check without a word.
  const auto* building = dynamic_cast<const MapBuildingEntityVO*>(target.get());
  // Comes before the checks on kind and owner, so that a sheltered resource field gets its message
  // although fields can't be scouted from here.
  if (IsSheltered(*tile, building)) return;
  // A resource tower may be scouted while nobody holds it; the other two kinds need an owner,
  // whose data the popup shows.
  const bool needsOwner = building || dynamic_cast<const UnionBuildingEntityVO*>(target.get());
  if (needsOwner && !target->PlayerInfo)
    return Debuger::LogError("Nobody holds {0}, which was to be scouted", tile->ServerID);
  if (!needsOwner && !dynamic_cast<const ResTowerEntityVO*>(target.get())) return;

  if (!OpenOnce("Prefabs/UI/Panel/WorldMap/MapSpySubEnsurePopup", UIMgr::Layer::UI)) return;
  Hear(MapSpySubEnsurePopup::EnsureBtn, &MapSpyMediator::OnEnsure);
  Hear(MapSpySubEnsurePopup::JumpReportBtn, &MapSpyMediator::OnJumpMail);
  // Set only after the popup has opened, so a failed opening leaves the earlier target in place.
  target_ = tile->ServerID;
  building ? View()->InitView(*building, GetReconNeedItem()) : View()->InitViewUnionBuild(*target, GetReconNeedItem());
}

// Tells the player so, when it is.
bool MapSpyMediator::IsSheltered(const Map::TileData& tile, const MapBuildingEntityVO* building) {
  HOTFIX(this, tile, building);
  if (tile.Type == Map::MapEntityType::ResourceField && tile.CoordinateKXY &&
      MapZoneMgr::Instance()->IsResTowerArea({float(tile.CoordinateKXY->X), float(tile.CoordinateKXY->Y)}, 1))
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("restower_gather_protect"), MB::CONFIRM);
  else if (tile.Type == Map::MapEntityType::Castle && building && building->IsProtected())
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("ProtectTips"), MB::NO_CANCEL_COMMON);
  else
    return false;
  return true;
}

// None without a watch tower.
std::optional<PB::Table::ItemField> MapSpyMediator::GetReconNeedItem() {
  HOTFIX();
  const int level = TowerUtil::GetLevel();
  // Level 0 means no tower, and no row is looked up for it. A level without a row gives no cost
  // either.
  const auto row = level ? TableDataMgr::GetTable<ReconCostTable>()->GetData(level) : nullptr;
  return row ? std::optional(row->cost()) : std::nullopt;
}

// Whoever spies gives up his own shield.
void MapSpyMediator::OnEnsure() {
  HOTFIX(this);
  const auto warning = ShieldWarning();
  // Without a cost the errand can't go, so the player isn't asked about his shield first; _ensure
  // tells him what he lacks.
  if (!warning || !GetReconNeedItem()) return void(_ensure(target_));
  // The id is copied, so the errand keeps its target even if target_ changes while the question is
  // open.
  const auto scout = [this, etyId = target_] {
    // The shield is taken off here only when the request went out. Too few goods make _ensure
    // return false, and it stays.
    if (_ensure(etyId)) TileGridDataMgr::Instance()->SetSelfCastleProtectedRemove();
  };
  UIMgr::Instance()->MsgBox(*warning, MB::COMMON).OnConfirm({this, scout});
}

// Whether the scouts were sent.
bool MapSpyMediator::_ensure(int etyId) {
  HOTFIX(this, etyId);
  const auto cost = GetReconNeedItem();
  // With a cost of 500, 499 in stock is refused and 500 is enough. The missing cost must be tested
  // first, as the rest of the condition reads through it; the message then tells the two cases
  // apart.
  if (!cost || ServerDataMgr::Instance()->GetItemInfoBaseNum(cost->itemid()) < cost->count()) {
    UIMgr::Instance()->MsgBox(UIUtil::XLAT(cost ? "Recon_CostRes_Lack" : "Recon_NeedTower"), MB::CONFIRM);
    return false;
  }
  MarchProxy::Instance()->SendReconReq(etyId, Map::MarchActionType::Recon);
  return true;
}

void MapSpyMediator::OnJumpMail() {
  HOTFIX(this);
  const auto show = [](MailBasePtr mail) {
    if (mail) return MailMgr::EnsureSubWinow(mail);
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("Recon_Mail_Delete"), MB::NO_CANCEL_COMMON);
  };
  MailBasePtr mail;
  std::optional<PB::Proto::ReconEntityInfo> record;
  // A report at hand is shown at once. With neither report nor record, show gets an empty mail and
  // says that it was deleted. A record alone leads to a request, with show as its callback; it
  // captures nothing, so it can run after this method has returned.
  if (MapSpyMgr::Instance()->TryGetMailSport(target_, mail, record) || !record) return show(mail);
  MapSpyMgr::Instance()->RequestMail(*record, show);
}

}  // namespace KorvGame
