/*
 * Collects the city's figures and has the enabled panels show them. Opening the window sends two
 * requests; the city reply passes through the proxy to CityInfoDataCenter, which copies yields and
 * troops from it and works out workers and power from what other stores hold. News of hero
 * attributes or items recomputes only the records that depend on them. After each such update a
 * broadcast makes the panels read their records again.
 */
#include "hud/CityInfo.h"

#include "config/AttrID.h"
#include "core/GlobalEventMgr.h"
#include "model/city/RingButtons.h"
#include "model/player/HeroProxy.h"
#include "model/player/LordDataCenter.h"
#include "protocol/ResField.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"

namespace KorvGame {

KORV_PROXY(CityInfoProxy)
KORV_COMPONENT(CityInfoMainWindow)
KORV_COMPONENT(CityInfoProductionItem)
KORV_COMPONENT(CityInfoTroopItem)
KORV_COMPONENT(CityInfoWorkerItem)
KORV_COMPONENT(CityInfoPowerItem)

using namespace PB::Proto;

namespace {

// The notice carries no values: listeners read the data center, so the records must be written
// before this is called.
void TellPanels() {
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_BASIC_INFO_ITEM);
}

int LordsAttribute(int id) {
  // Stays 0 if the lookup writes nothing.
  int value = 0;
  LordDataCenter::Instance()->GetHeroAttrByID(id, value);
  return value;
}

}  // namespace

// ---- the figures ----

void CityInfoDataCenter::UpdateCityInfoResp(const CityTotalInfoResp& resp) {
  HOTFIX(this, resp);
  UpdateTroopVO(resp);
  UpdateProduceVO(resp);
  // Workers and power are not taken from the reply but read anew from the other stores, so that
  // all four records are fresh when the panels are told, once, at the end.
  UpdateWorkerVO();
  UpdatePowerVO();
  TellPanels();
}

void CityInfoDataCenter::UpdateTroopVO(const CityTotalInfoResp& resp) {
  HOTFIX(this, resp);
  // Filled by position, so the order must match the members of CityInfoTroopVO. The hospital's
  // number ends up as CityHurtSoldier.
  TroopVO = {resp.soldier_total_num(), resp.city_soldier_num(), resp.trap_num(), resp.hospital_num()};
}

void CityInfoDataCenter::UpdateProduceVO(const CityTotalInfoResp& resp) {
  HOTFIX(this, resp);
  // Ties each attribute id to the member it fills. A further resource needs its pair here, as ids
  // outside this table are passed over.
  constexpr std::pair<int, int CityInfoProduceVO::*> kSpeeds[] = {{AttrID::FoodSpeed, &CityInfoProduceVO::FoodSpeed},
                                                                  {AttrID::WoodSpeed, &CityInfoProduceVO::WoodSpeed},
                                                                  {AttrID::StoneSpeed, &CityInfoProduceVO::StoneSpeed},
                                                                  {AttrID::IronSpeed, &CityInfoProduceVO::IronSpeed}};
  // The order of the entries in the reply doesn't matter; if an id comes twice, the later value
  // stands.
  for (const AttrKV& speed : resp.produce_speed())
    for (auto [id, member] : kSpeeds)
      if (speed.id() == id) ProduceVO.*member = speed.value();
}

void CityInfoDataCenter::UpdateWorkerVO() {
  HOTFIX(this);
  const int idle = ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::IdlePeople);
  const int busy = ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::ProducePeople);
  // The total is a sum and not a figure of its own: 3 idle and 5 busy give {8, 3, 5}.
  WorkerVO = {idle + busy, idle, busy};
}

void CityInfoDataCenter::UpdatePowerVO() {
  HOTFIX(this);
  // By position again: total, buildings, research, troops, as CityInfoPowerVO declares them.
  PowerVO = {LordsAttribute(AttrID::Power), LordsAttribute(AttrID::BuildPower), LordsAttribute(AttrID::ResearchPower),
             LordsAttribute(AttrID::TroopPower)};
}

void CityInfoProxy::OnRegister() {
  HOTFIX(this);
  // Leads the reply to the handler, which passes it on to the data center.
  AddMapping<CityTotalInfoReq, CityTotalInfoResp>({this, &CityInfoProxy::HandleCityBasicInfoResp});
}

void CityInfoProxy::SendCityBasicInfoReq() {
  HOTFIX(this);
  SendRequest(CityTotalInfoReq());
}

void CityInfoProxy::QueryNeededAttr() {
  HOTFIX(this);
  using namespace AttrID;
  // Covers the four powers that UpdatePowerVO reads. One added there has to be asked for here too,
  // or it may be out of date.
  HeroProxy::Instance()->SendQueryHeroAttrReq({PopulationLimit, Power, BuildPower, ResearchPower, TroopPower});
}

void CityInfoProxy::HandleCityBasicInfoResp(const CityTotalInfoResp& resp) {
  HOTFIX(this, resp);
  CityInfoDataCenter::Instance()->UpdateCityInfoResp(resp);
}

// ---- the window ----

class CityInfoMainMediator : public WindowMediator<CityInfoMainMediator, CityInfoMainWindow> {
 public:
  CityInfoMainMediator() {
    On(CityNotifyPublic::WB_CHENG_SHI_XIN_XI, &CityInfoMainMediator::HandleWBChengShiXinXi);
    On(NotifyPublic::QUERY_HERO_ATTR, &CityInfoMainMediator::HandleHeroAttrChange);
    On(NotifyPublic::UPDATE_ITEM_PUSH, &CityInfoMainMediator::HandleUpdateItemPush);
  }

  void HandleWBChengShiXinXi() {
    HOTFIX(this);
    // The panels' own OnInit and Enabled write no numbers. They come with the broadcasts that
    // follow the answers to the two requests below.
    OpenOnce("Prefabs/UI/Panel/CityInfo/CityInfo Panel", UIMgr::Layer::UI);
    CityInfoProxy::Instance()->SendCityBasicInfoReq();
    CityInfoProxy::Instance()->QueryNeededAttr();
  }
  void HandleHeroAttrChange() {
    HOTFIX(this);
    // Troops and yields are left as they are, since they come only with the city reply.
    CityInfoDataCenter::Instance()->UpdateWorkerVO();
    CityInfoDataCenter::Instance()->UpdatePowerVO();
    TellPanels();
  }
  void HandleUpdateItemPush() {
    HOTFIX(this);
    // Idle and busy people are counted as items, so an item push may change the workers; the other
    // three records don't depend on it.
    CityInfoDataCenter::Instance()->UpdateWorkerVO();
    TellPanels();
  }
};
KORV_MEDIATOR(CityInfoMainMediator)

void CityInfoMainWindow::OnInit() {
  HOTFIX(this);
  Trans()[CloseButton].SetOnClick({this, &CityInfoMainWindow::OnCloseBtnClick});
  AddWayOut(CloseButton);
  SetTitleName(NameLabel, "CityInfo");
}

// ---- its panels ----

void CityInfoItemBase::OnInit() {
  HOTFIX(this);
  SetTitle(title_);
  constexpr std::string_view kRows[] = {ItemName1, ItemName2, ItemName3, ItemName4};
  // At most four names, as kRows has no more. Three names leave the fourth row untouched, and an
  // empty list skips the loop.
  for (size_t i = 0; i < names_.size(); ++i) Trans()[kRows[i]].SetText(UIUtil::XLAT(names_[i]));
}

void CityInfoItemBase::SetTitle(const char* key) {
  HOTFIX(this, key);
  Trans()[TitleLabel].SetText(UIUtil::XLAT(key, true));
}

void CityInfoItemBase::Enabled() {
  HOTFIX(this);
  // Joined on enabling and left on disabling, in pairs, so a panel that is shown again is not
  // called twice for one notice.
  GlobalEventMgr::Instance()->AddListener(NotifyPublic::UPDATE_BASIC_INFO_ITEM,
                                          {this, &CityInfoItemBase::OnUpdateItem});
}

void CityInfoItemBase::Disabled() {
  HOTFIX(this);
  // Must name the same event, object and method as Enabled does, or the panel would still be
  // called while it is off.
  GlobalEventMgr::Instance()->RemoveListener(NotifyPublic::UPDATE_BASIC_INFO_ITEM,
                                             {this, &CityInfoItemBase::OnUpdateItem});
}

void CityInfoItemBase::ShowValues(std::initializer_list<Row> rows) {
  HOTFIX(this, rows);
  // The unit follows the formatted number, "/h" for yields; a row that gives none shows the number
  // alone.
  for (const Row& row : rows) Trans()[row.value].SetText(DataUtil::NumberFormat(row.number) + row.unit);
}

// No row names: this panel writes to labels of its own and not to the numbered rows.
CityInfoProductionItem::CityInfoProductionItem() : CityInfoItemBase("Production", {}) {}
void CityInfoProductionItem::OnUpdateItem() {
  HOTFIX(this);
  const CityInfoProduceVO& vo = CityInfoDataCenter::Instance()->ProduceVO;
  ShowValues({{FoodLabel, vo.FoodSpeed, "/h"},
              {WoodLabel, vo.WoodSpeed, "/h"},
              {StoneLabel, vo.StoneSpeed, "/h"},
              {IronLabel, vo.IronSpeed, "/h"}});
}

// The order of these keys is the order of the rows. OnUpdateItem must put its numbers in the same
// order, or they stand beside the wrong names.
CityInfoTroopItem::CityInfoTroopItem()
    : CityInfoItemBase("Troops", {"TotalTroops", "CityTroops", "CityTrap", "CityHurtSoldier"}) {}
void CityInfoTroopItem::OnUpdateItem() {
  HOTFIX(this);
  const CityInfoTroopVO& vo = CityInfoDataCenter::Instance()->TroopVO;
  ShowValues({{ItemValue1, vo.TotalTroops},
              {ItemValue2, vo.CityTroops},
              {ItemValue3, vo.CityTrap},
              {ItemValue4, vo.CityHurtSoldier}});
}

// Three names, so neither the fourth name nor the fourth value is written.
CityInfoWorkerItem::CityInfoWorkerItem()
    : CityInfoItemBase("Worker", {"TotalWorker", "IdleWorker", "ProductionWorker"}) {}
void CityInfoWorkerItem::OnUpdateItem() {
  HOTFIX(this);
  const CityInfoWorkerVO& vo = CityInfoDataCenter::Instance()->WorkerVO;
  ShowValues({{ItemValue1, vo.TotalWorker}, {ItemValue2, vo.IdleWorker}, {ItemValue3, vo.ProductionWorker}});
}

CityInfoPowerItem::CityInfoPowerItem()
    : CityInfoItemBase("Power", {"TotalPower", "BuildPower", "ResearchPower", "TroopPower"}) {}
void CityInfoPowerItem::OnUpdateItem() {
  HOTFIX(this);
  // Read at each notice and not kept, so the panel shows what the store holds at that moment.
  const CityInfoPowerVO& vo = CityInfoDataCenter::Instance()->PowerVO;
  ShowValues({{ItemValue1, vo.TotalPower},
              {ItemValue2, vo.BuildPower},
              {ItemValue3, vo.ResearchPower},
              {ItemValue4, vo.TroopPower}});
}

}  // namespace KorvGame
