/*
 * Shows a contested tower on the map with its shield, its countdown and its holder, and works out
 * the owner type that chooses its menu. ResTowerProxy supplies the contest's step, and the tower's
 * record says who holds it and whether its fight is settled. EnsureOwnerType joins the two and
 * runs after a step change, a new record, the building of the model and a tap. The text over the
 * tower follows its own path: it is refreshed once a second from the same step and record.
 */
#include "map/ResTowerEntity.h"

#include "config/WorldTables.h"
#include "core/GlobalEventMgr.h"
#include "map/MapPiece.h"
#include "map/PopUpMenuMgr.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/MapPaths.h"
#include "model/military/MapMarchQueue.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame::Map {
namespace {

bool IsThePlayersAlly(const PB::Proto::BitPlayer& player) {
  // An id of 0 means no alliance. Without the first test, two players who have none would count as
  // allies.
  return player.union_id() && player.union_id() == UserDataMgr::Instance()->UnionID();
}

ResTowerIconState StateInFight(const ResTowerEntityVO& tower) {
  using enum ResTowerIconState;
  // The order decides: a settled tower counts as allotting whoever holds it, and the player's own
  // hold comes before the alliance's. SelfGarrison matters only for a tower held by an ally.
  if (tower.IsSettled()) return Alloting;
  if (!tower.OccupyPlayerInfo) return NoOwner;
  if (tower.OccupyPlayerInfo->id() == UserDataMgr::Instance()->UserID()) return Self;
  if (!IsThePlayersAlly(*tower.OccupyPlayerInfo)) return Enemy;
  return tower.SelfGarrison ? AllyAndSelf : Ally;
}

}  // namespace

class ResTowerLogicComponent : public MapComponent<ResTowerEntity, IEntityClick> {
 public:
  using MapComponent::MapComponent;

  void OnClick(const TileDataPtr& tileData) override {
    HOTFIX(this, tileData);
    const auto vo = VO();
    if (!IsTapOn(tileData, vo.get())) return;
    // Looked up afresh at the tap, as the player's marches may have come or gone since. One march
    // that targets this tower and carries the garrison attribute is enough.
    vo->SelfGarrison = std::ranges::any_of(MapMarchQueueMgr::Instance()->GetMarchQueueAll(), [&](auto& march) {
      return march->TargetID == vo->ServerID() && march->AttrDic.contains(int(MapUnionBuildingState::Garrison));
    });
    // Has to stand between the two: it reads SelfGarrison from above, and the menu's buttons are
    // chosen by the type it sets.
    EntityOwner->EnsureOwnerType();
    PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition, FloorAreaType::NineGrid, true);
  }
};

// The contest's step with its time left, and who holds the tower.
class ResTowerHUDComponent : public MapComponent<ResTowerEntity> {
 public:
  using MapComponent::MapComponent;

  void Init() override {
    HOTFIX(this);
    if (!EntityOwner) return;
    _hudObjInfo.Load(MapHUDPath::ResTowerHUD, EntityOwner->Node("HudInfo"),
                     {this, &ResTowerHUDComponent::LoadResTowerHudComplete});
  }

  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
    // An answer about the owner may still be on its way; with this cleared, OnOwner ignores it.
    _active = false;
    // Harmless if the texts were never found and OnTime was never added, but needed otherwise, or
    // the ticks would go on after the component has ended.
    TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &ResTowerHUDComponent::OnTime});
    _hudObjInfo.Release();
    MapComponent::Destroy(isDestroyData);
  }

 private:
  void LoadResTowerHudComplete() {
    HOTFIX(this);
    _timeText = _hudObjInfo.Text("TimeText");
    _winnerText = _hudObjInfo.Text("Winner");
    // Without both texts there is nothing to refresh, so neither the request nor the ticks are
    // started.
    if (_timeText && _winnerText && VO()) InitTime();
  }

  void InitTime() {
    HOTFIX(this);
    // Comes first, because OnOwner and OnTime do nothing while it is false.
    _active = true;
    ResTowerProxy::Instance()->SendResTowerOwnerReq(VO()->ServerID(), {this, &ResTowerHUDComponent::OnOwner});
    TimeDataMgr::Instance()->OnSecondEvent.Add({this, &ResTowerHUDComponent::OnTime});
    // Fills the texts now instead of leaving them blank until the next second.
    OnTime(TimeDataMgr::Instance()->ServerTime());
  }

  void OnOwner(const PB::Proto::ResTowerKingResp& resp) {
    HOTFIX(this, resp);
    // An answer without a player clears the winner. The text is not touched here; the next tick
    // shows the change.
    if (_active) _winner = resp.has_player() ? std::make_shared<PB::Proto::BitPlayer>(resp.player()) : nullptr;
  }

  void OnTime(int st) {
    HOTFIX(this, st);
    const auto tower = VO();
    if (!_active || !tower || !_timeText || !_winnerText) return;
    ShowStep(*tower, st);
    // ShowStep has just switched the holder's text on or off, so it has to run first. The holder
    // in the tower's record comes before the last contest's winner.
    if (_winnerText->Object()->ActiveSelf()) ShowHolder(tower->OccupyPlayerInfo ? tower->OccupyPlayerInfo : _winner);
  }

  void ShowStep(const ResTowerEntityVO& tower, int st) {
    HOTFIX(this, tower, st);
    constexpr Color kWaiting = Color::Hex(0x4cd25fff), kAllotting = Color::Hex(0xfba846ff),
                    kFighting = Color::Hex(0xd25555ff);
    const ResTowerProxy& contest = *ResTowerProxy::Instance();
    const auto show = [&](const std::string& key, int end, Color color, bool hasHolder) {
      // Both times are in seconds: an end of 5000 at time 4940 shows one minute left.
      _timeText->SetText(UIUtil::XLAT(key) + ":" + DataUtil::SecondsFormat(end - st, /*isShowDay=*/true));
      _timeText->SetColor(color);
      _winnerText->Object()->SetActive(hasHolder);
    };
    // A tower that has its own end of the fight uses that; the others go by the end of the
    // contest's step.
    const int ownEnd = tower.FightSureState ? tower.FightSureState->value() : contest.StepEndTime;
    switch (contest.CurrentStep) {
      case ResTowerActiveStep::WaitHide:
      case ResTowerActiveStep::WaitShow:
        return show(contest.WaitStepKey, contest.StepEndTime, kWaiting, false);
      case ResTowerActiveStep::Allot:
        return show(contest.AllotStepKey, contest.StepEndTime, kAllotting, true);
      case ResTowerActiveStep::Fight:
        if (tower.IsSettled()) return show(contest.AllotStepKey, ownEnd, kAllotting, true);
        // A fight cannot outlast the contest's step: with an own end of 900 and a step end of 1200
        // the countdown runs to 900, and with 1500 it runs to 1200.
        return show(contest.FightStepKey, std::min(ownEnd, contest.StepEndTime), kFighting, true);
    }
  }

  void ShowHolder(const BitPlayerPtr& holder) {
    HOTFIX(this, holder);
    const std::string name =
        holder ? EscapeMarkup(GameExtensions::CombineAllianceName(holder->name(), holder->ushort_name()))
               : UIUtil::XLAT("DefaultTroops_null");
    _winnerText->SetText(UIUtil::XLAT("Occupiers") + " : " + name);
    _winnerText->SetColor(!holder ? Color() : IsThePlayersAlly(*holder) ? Color{0, 1, 0, 1} : Color::Hex(0xFF2000FF));
  }

  MapPiece _hudObjInfo;
  Ref<SceneText> _timeText, _winnerText;
  bool _active = false;
  // Stays null until the answer to InitTime's request has come.
  BitPlayerPtr _winner;  // of the last contest, for a tower whose record names nobody
};

// ---- the tower ----

ResTowerEntity::ResTowerEntity() {
  // Added once for the life of the entity, not for each model, which is why Destroy removes it
  // only under a condition.
  GlobalEventMgr::Instance()->AddListener(ResTowerNotifyPublic::ResTower_ActivityStepChange,
                                          {this, &ResTowerEntity::OnStepChange});
  HOTFIX_CONSTRUCTED(this);
}

std::string ResTowerEntity::GetResPath() {
  HOTFIX(this);
  return MapEntityPath::KingdomBuild + EntityVO()->WorldProp->model();
}

void ResTowerEntity::InitEntity() {
  HOTFIX(this);
  InitObjTransform();
  // Looked up before EnsureOwnerType below, which shows or hides it through UpdateShield.
  Shield = Node("Shield");
  LogicComponent = AddComponent<ResTowerLogicComponent>(std::make_unique<ResTowerLogicComponent>(this));
  AddComponent<ResTowerHUDComponent>(std::make_unique<ResTowerHUDComponent>(this));
  EnsureOwnerType();
}

void ResTowerEntity::UpdateEntity(VOPtr vo) {
  HOTFIX(this, vo);
  // A record of another kind is ignored, and the present one stays.
  if (!std::dynamic_pointer_cast<ResTowerEntityVO>(vo)) return;
  const auto occupier = [this] {
    const auto tower = EntityVO();
    return tower && tower->OccupyPlayerInfo ? tower->OccupyPlayerInfo->id() : 0;
  };
  // Has to be read before the base class takes the new record. A change from 7 to 9, or from 0 for
  // nobody to 7, is broadcast; 7 to 7 is not.
  const int before = occupier();
  BaseMapEntity::UpdateEntity(std::move(vo));
  if (occupier() != before) GlobalEventMgr::Instance()->Broadcast(ResTower_OnWinnerChange, Ref(this));
  EnsureOwnerType();
}

void ResTowerEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  if (isDestroyData && EntityVO())  // without a record it only changes its model
    GlobalEventMgr::Instance()->RemoveListener(ResTowerNotifyPublic::ResTower_ActivityStepChange,
                                               {this, &ResTowerEntity::OnStepChange});
  Shield = nullptr;
  BaseMapEntity::Destroy(isDestroyData);
}

void ResTowerEntity::OnStepChange(ResTowerActiveStep step) {
  HOTFIX(this, step);
  // The step passed in is not used: EnsureOwnerType asks the proxy, which therefore has to hold
  // the new step before the event is sent.
  EnsureOwnerType();
}

void ResTowerEntity::EnsureOwnerType() {
  HOTFIX(this);
  const auto tower = EntityVO();
  // UpdateShield relies on this test, as it reads the record without one of its own.
  if (!tower) return;
  switch (ResTowerProxy::Instance()->CurrentStep) {
    case ResTowerActiveStep::WaitHide:
    case ResTowerActiveStep::WaitShow:
      SetOwerType(ResTowerIconState::Sleep);
      break;
    case ResTowerActiveStep::Allot:
      SetOwerType(ResTowerIconState::Alloting);
      break;
    case ResTowerActiveStep::Fight:
      // Only during the fight does the holder count; in the other steps all towers share one type.
      SetOwerType(StateInFight(*tower));
  }
  UpdateShield();
}

void ResTowerEntity::UpdateShield() {
  HOTFIX(this);
  // The shield is up outside the fight, and during it as soon as this tower is settled.
  SetShown(Shield.Get(),
           ResTowerProxy::Instance()->CurrentStep != ResTowerActiveStep::Fight || EntityVO()->IsSettled());
}

}  // namespace KorvGame::Map
