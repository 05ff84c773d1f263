// A field on the map in figures: what is left, what was gathered, how fast, for how long yet, and by which troops. It
// shows the report that the tap on the field has fetched, and asks the server nothing.

#include "config/BuffType.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/city/ResFieldDataMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/ResFieldGatherInfo.h"
#include "model/military/MapMarchQueue.h"
#include "model/military/SoldierDataMgr.h"
#include "model/military/TroopsInfo.h"
#include "state/UserDataMgr.h"
#include "ui/CommonHeadBar.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "widgets/TowerDisplaySoldier.h"

namespace KorvGame::Map::UI {

// Shows how a field is being gathered and counts the figures on with the clock. The mediator
// checks a report and hands it to UpdateResFieldGatherInfo, which keeps it in m_gatherInfo and
// derives the speed and the total time. From then on OnTimer refreshes the amounts through
// ShowProgress until the time is up. Speeds on display are per hour, while the counting uses the
// report's own speed per second. A later notice about hero attributes changes the displayed bonus
// alone.
class GatherDetailWnd : public UIFullScreen {
 public:
  static constexpr Notice<> MessageCollectBouns{"MessageCollectBouns"};
  static constexpr const char* titleLabel = "Top/NameLabel";
  static constexpr const char *totalResNum = "basicInfo/totalRes/totalResNum", *EdResNum = "basicInfo/EdRes/EdResNum",
                              *remainTimeV = "basicInfo/remainTimeT/remainTimeV";

  void OnInitEvent() override;
  void Started() override;
  void Enabled() override;
  void Disabled() override;
  void OnPreClose() override;

  void UpdateResFieldGatherInfo(const std::shared_ptr<ResFieldGatherInfo>& record);
  void InitTroopInfo(const ResFieldProductionInfo& production);
  void UpdateGatherSpeedBouns();

 private:
  static constexpr float kWhole = 10000;  // bonuses are ten-thousandths

  void ShowBar(const char* path, const std::string& text);
  MapResFieldType Resource() const;
  void ShowSpeed(float total);
  int TotalSeconds() const;
  void ShowProgress();
  void OnTimer(TimerProgress progress);

  int currentProduceValue = 0, totalYieldAmount = 0;  // gathered, and left
  float currentProduceSpeed = 0;                      // a second
  std::shared_ptr<ResFieldGatherInfo> m_gatherInfo;
  TimeInfo timeInfo;
};
KORV_COMPONENT(GatherDetailWnd)

void GatherDetailWnd::OnInitEvent() {
  HOTFIX(this);
  BindTitleBar();
  Relay("basicInfo/BonusBtn", MessageCollectBouns);
  SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Resource;
}

void GatherDetailWnd::Started() {
  HOTFIX(this);
  SetTitleName(titleLabel, "gather_detail");
  Trans()["basicInfo/totalRes"].SetText(UIUtil::XLAT("total_resource"));
  Trans()["basicInfo/remainTimeT"].SetText(UIUtil::XLAT("LeftTime"));
  Trans()["basicInfo/EdRes"].SetText(UIUtil::XLAT("has_gathered"));
  Trans()["basicInfo/speed"].SetText(UIUtil::XLAT("gather_speed"));
  Trans()["basicInfo/tips"].SetText(UIUtil::XLAT("gather_tips1"));
  ShowBar("troopBar", UIUtil::XLAT("TroopDetails"));
}

void GatherDetailWnd::Enabled() {
  HOTFIX(this);
  // Paired with the removal in Disabled, so the timer calls the window only while it is enabled.
  TimeDataMgr::Instance()->OnTimerEvent.Add({this, &GatherDetailWnd::OnTimer});
}
void GatherDetailWnd::Disabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &GatherDetailWnd::OnTimer});
}

void GatherDetailWnd::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose);
  Debuger::Log("GatherDetailWnd closed");
}

void GatherDetailWnd::ShowBar(const char* path, const std::string& text) {
  HOTFIX(this, path, text);
  if (auto* bar = Trans()[path].GetComponent<CommonHeadBar>()) bar->Set("", text, "");
}

// The order matters: Resource needs m_gatherInfo, TotalSeconds needs currentProduceSpeed, and
// ShowProgress needs both the speed and timeInfo. Because an incomplete record is turned away
// before it is stored, the other methods may use ProductionInfo and ResVO without a test once
// m_gatherInfo is set.
void GatherDetailWnd::UpdateResFieldGatherInfo(const std::shared_ptr<ResFieldGatherInfo>& record) {
  HOTFIX(this, record);
  if (!record || !record->ProductionInfo || !record->ResVO) return Debuger::LogError("The gathering data is missing");
  m_gatherInfo = record;
  const ResFieldProductionInfo& production = *record->ProductionInfo;
  const MapBuildingEntityVO& field = *record->ResVO;
  if (record->itemPB) Trans()["basicInfo/totalRes/totalResNum/resIcon"].SetSpriteName(record->itemPB->icon());
  ShowBar("resBar", Format("{0} {1}{2} ({3},{4})", UIUtil::XLAT(field.WorldProp->name()), UIUtil::XLAT("Level"),
                           field.WorldProp->lv(), int(field.TilePosition.x), int(field.TilePosition.y)));
  auto* speeds = ResFieldDataMgr::Instance();
  // The lion's bonus applies to the base speed and is added to the total. With a base of 1000, a
  // total of 1200 and a bonus of 2500, that is 1200 + 1000 * 2500 / 10000 = 1450.
  const float lion = production.petInfo ? float(speeds->GetResFieldLionBonusGatherSpeed(Resource())) : 0;
  ShowSpeed(float(speeds->GetResFieldTotalGatherSpeed(Resource())) +
            float(speeds->GetResFieldGatherSpeed(Resource())) * lion / kWhole);
  // The sign is dropped, as the amounts and times derived from it are meant to be positive.
  currentProduceSpeed = std::abs(production.GatheringSpeed);
  timeInfo = TimeInfo(production.StartTime, TotalSeconds());
  TimeDataMgr::Instance()->GetProgress(&timeInfo);
  ShowProgress();
}

// TroopsData must be there; HandleUpdate makes sure of it before the call.
void GatherDetailWnd::InitTroopInfo(const ResFieldProductionInfo& production) {
  HOTFIX(this, production);
  if (auto* cmpSoldier = Trans()["scrollViewBg/scrollView/soldierDetail"].GetComponent<TowerDisplaySoldier>())
    cmpSoldier->Draw(production.petInfo, TroopsInfo::TroopDicToSoldierList(production.TroopsData->TroopDic),
                     UserDataMgr::Instance()->UserID(), true, true);
}

// ---- the pace ----

MapResFieldType GatherDetailWnd::Resource() const {
  // Valid only after a record has been stored.
  HOTFIX(this);
  return MapResFieldType(m_gatherInfo->ResVO->WorldProp->child());
}

// Splits the total into the base and what comes on top. A total of 1450.6 over a base of 1000 is
// shown as 1000 and +450, since the fraction is cut off first.
void GatherDetailWnd::ShowSpeed(float total) {
  HOTFIX(this, total);
  const int base = ResFieldDataMgr::Instance()->GetResFieldGatherSpeed(Resource());
  Trans()["basicInfo/speed/speedOri"].SetText(Format("{0} /h", base));
  Trans()["basicInfo/speed/speedAdd"].SetText(Format("+{0} /h", int64_t(std::floor(total)) - base));
}

// Unlike the first filling, this counts what helps with all resources too.
void GatherDetailWnd::UpdateGatherSpeedBouns() {
  HOTFIX(this);
  // The attributes can arrive before a report has been stored, and then there is nothing to work
  // on.
  if (!m_gatherInfo) return;
  auto* speeds = ResFieldDataMgr::Instance();
  int64_t bonus = speeds->ResourceGatherPlayerBouns();
  if (m_gatherInfo->ProductionInfo->petInfo)
    bonus += int64_t(speeds->GetResFieldLionBonusGatherSpeed(Resource())) + speeds->ResourceGatherLionBouns();
  // Here the bonuses are summed and raise the total speed, not the base. With a total of 1200, 500
  // from the player and 2500 + 1000 from the lion, it is 1200 * 14000 / 10000 = 1680.
  ShowSpeed(float(double(speeds->GetResFieldTotalGatherSpeed(Resource())) * (kWhole + double(bonus)) / kWhole));
}

// ---- the time ----

// The player's own march knows it. Another's gathers until the field is empty or he can carry no more.
int GatherDetailWnd::TotalSeconds() const {
  HOTFIX(this);
  constexpr double kLongest = 365 * TimeDataMgr::DaySeconds;
  const ResFieldProductionInfo& production = *m_gatherInfo->ProductionInfo;
  for (const MapMarchQueueVOPtr& march : MapMarchQueueMgr::Instance()->GetMarchQueueAll())
    if (march->TargetID == production.ServerID) return march->Progress ? march->Progress->total_time() : 0;
  // Keeps the division below from meeting a speed of zero. With no time known the total is 0.
  if (currentProduceSpeed == 0 || !production.TroopsData) return 0;
  double load = 0;
  for (auto& [id, kind] : production.TroopsData->TroopDic) load += double(kind->TotolNum) * kind->BearLoad;
  // Of a stranger's troops nothing is told.
  const double amount = load > 0 ? std::min<double>(production.ResProduction, load) : production.ResProduction;
  // Rounded up, so that the last, partly used second counts: 10 at 3 a second take 4. The upper
  // limit comes before the cast, because a tiny speed could give more seconds than an int holds.
  return int(std::clamp(std::ceil(amount / currentProduceSpeed), 0., kLongest));
}

// Works out the gathered amount afresh from the start time, so missed ticks do no harm. At 2.5 a
// second, 40 seconds bring 100; of 200 held, 100 are left. After 100 seconds the 250 are cut to
// 200 and nothing is left.
void GatherDetailWnd::ShowProgress() {
  HOTFIX(this);
  const ResFieldProductionInfo& production = *m_gatherInfo->ProductionInfo;
  // Never below 0, or the clamp further down would have its limits the wrong way round.
  const int held = std::max(production.ResProduction, 0);
  // The times are subtracted as whole numbers first; a float can't hold a present-day count of
  // seconds exactly.
  const float seconds = float(int64_t(TimeDataMgr::Instance()->ServerTime()) - production.StartTime);
  currentProduceValue = int(std::clamp<double>(std::floor(currentProduceSpeed * seconds), 0, held));
  totalYieldAmount = held - currentProduceValue;
  Trans()[totalResNum].SetText(std::to_string(totalYieldAmount));
  Trans()[EdResNum].SetText(std::to_string(currentProduceValue));
  Trans()[remainTimeV].SetText(DataUtil::SecondsFormat(timeInfo.RemainTime(), /*isShowDay=*/true));
}

void GatherDetailWnd::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  progress(&timeInfo);
  // When the time has ended the last figures stay on display.
  if (m_gatherInfo && !timeInfo.IsTimeEnd()) ShowProgress();
}

// ---- when it opens ----

class ResourceFieldOccupyDescriptionMediator
    : public WindowMediator<ResourceFieldOccupyDescriptionMediator, GatherDetailWnd> {
 public:
  ResourceFieldOccupyDescriptionMediator() {
    using Self = ResourceFieldOccupyDescriptionMediator;
    On(MapNotifyPublic::ShowResourceFieldOccupyDescriptionWindow, &Self::HandleShow);
    On(MapNotifyPublic::UpdateResourceFieldOccupyDescriptionWindow, &Self::HandleUpdate);
    On(NotifyPublic::QUERY_HERO_ATTR, &Self::HandleHeroAttr);
  }

 private:
  void HandleShow(int id) {
    HOTFIX(this, id);
    if (!id) return;
    // Remembered so that HandleUpdate can tell the reports on this field from those on others. If
    // the window is open already, showing another field refills it.
    _serverID = id;
    const auto field = MapDataUtil::GetEntityVO<MapBuildingEntityVO>(id);
    if (!field) return;
    if (OpenOnce(GameDefine::UIPathDefine::MapGatherDetailWnd, UIMgr::Layer::UI))
      Hear(GatherDetailWnd::MessageCollectBouns, &ResourceFieldOccupyDescriptionMediator::OnCollectBouns);
    HandleUpdate(field);
  }
  void HandleUpdate(const std::shared_ptr<MapBuildingEntityVO>& vo) {
    HOTFIX(this, vo);
    // A report is used only if it belongs to the field shown and has its production and troops,
    // because InitTroopInfo reads the troops without a test.
    if (!View() || !vo || vo->ServerID() != _serverID || !vo->GatherInfo) return;
    const auto production = vo->GatherInfo->ProductionInfo;
    if (!production || !production->TroopsData) return;
    View()->UpdateResFieldGatherInfo(vo->GatherInfo);
    View()->InitTroopInfo(*production);
  }
  void HandleHeroAttr() {
    HOTFIX(this);
    if (View()) View()->UpdateGatherSpeedBouns();
  }
  void OnCollectBouns() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_CITY_GAIN_USEPROP, BuffType::ResGatherup);
  }

  int _serverID = 0;
};
KORV_MEDIATOR(ResourceFieldOccupyDescriptionMediator)

}  // namespace KorvGame::Map::UI
