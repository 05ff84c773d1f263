#include "city/speedups/GoldCoinAcceWindow.h"

#include <cmath>

#include "city/speedups/PropAccelerateWindow.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionProxy.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "model/military/MedicalTentProxy.h"
#include "model/military/TrainProxy.h"
#include "model/player/EquipProxy.h"
#include "model/player/TechMgr.h"
#include "model/player/TechProxy.h"
#include "net/NetSocketMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_COMPONENT(GoldCoinAcceWindow)
KORV_MEDIATOR(GoldCoinAcceMediator)

// ---- the window ----

void GoldCoinAcceWindow::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  Relay(AccelerateBtn, Accelerate);
  Relay(CompleteBtn, Complete);
  InitLabel();
}

void GoldCoinAcceWindow::OnPreClose() {
  HOTFIX(this);
  m_remainingTime.Stop();
  Broadcast(PreClose);
}

void GoldCoinAcceWindow::InitLabel() {
  HOTFIX(this);
  SetDescLabel(UIUtil::XLAT("AccelerateText"));
  SetAccelerateBtnLabel(UIUtil::XLAT("BarracksSpeed"));
  Trans()[CompleteBtn].SetText(UIUtil::XLAT("Cancel"));
  Trans()[RemainingTimeCaption].SetText(UIUtil::XLAT("TimeRemaining") + " :");
}

void GoldCoinAcceWindow::InitTimer(int remainingTime) {
  HOTFIX(this, remainingTime);
  m_remainingTime.Start(TimeDataMgr::Instance()->ServerTime() + remainingTime,
                        {this, &GoldCoinAcceWindow::SetRemainingTimeLabel}, {this, &GoldCoinAcceWindow::TimerCallback});
}

// Nothing is left to finish.
void GoldCoinAcceWindow::TimerCallback() {
  HOTFIX(this);
  for (std::string_view button : {AccelerateBtn, CompleteBtn}) Trans()[button].SetActiveSelf(false);
  Broadcast(Complete);
}

void GoldCoinAcceWindow::SetDescLabel(const std::string& text) {
  HOTFIX(this, text);
  Trans()[DescLabel].SetText(text);
}
void GoldCoinAcceWindow::SetAccelerateBtnLabel(const std::string& text) {
  HOTFIX(this, text);
  Trans()[AccelerateBtn].SetText(text);
}
void GoldCoinAcceWindow::SetGoldCoinNumLabel(int price) {
  HOTFIX(this, price);
  Trans()[GoldCoinNum].SetText(std::to_string(price));
}
void GoldCoinAcceWindow::SetRemainingTimeLabel(int seconds) {
  HOTFIX(this, seconds);
  Trans()[RemainingTimeLabel].SetText(DataUtil::SecondsFormat(seconds, /*isShowDay=*/true));
}
void GoldCoinAcceWindow::SetGoldCoinColor(const Color& color) {
  HOTFIX(this, color);
  Trans()[GoldCoinNum].SetColor(color);
}

// ---- what is to be finished ----

namespace {

void FinishAtOnce(PropAccelerateType type, int building, int tech) {
  switch (type) {
    case PropAccelerateType::BUILD:
      return CityProxy::Instance()->SendBuildAtOnceReq(building);
    case PropAccelerateType::HEAL_HURT_SOLDIER:
      return MedicalTentProxy::Instance()->SendGoldCoinAcceHealReq(building);
    case PropAccelerateType::RESEARCH:
      return TechProxy::Instance()->SendResearchAtOnceReq(tech);
    default:
      return TrainProxy::Instance()->SendTrainAtOnceGoldReq(building);
  }
}

int PriceOf(int seconds) {
  return int(std::ceil(Helper::GetTimeExchangeGoldCoin(seconds)));
}

}  // namespace

GoldCoinAcceMediator::GoldCoinAcceMediator() {
  On(CityNotifyPublic::WB_JIN_BI_JIA_SU, &GoldCoinAcceMediator::HandleShowGoldCoinAcceWindow);
  On(CityNotifyPublic::GOLD_FINISH_RESEARCH, &GoldCoinAcceMediator::HandleShowWindowOfFinishResearch);
  On(CityNotifyPublic::GOLD_FINISH_FORGE_EQUIP, &GoldCoinAcceMediator::HandleShowWindowOfFinishForgeEquip);
  On(UnionNotifyPublic::GOLD_CLEAR_DONATE_CD, &GoldCoinAcceMediator::HandleShowWindowOfClearDonateCd);
  On(NotifyPublic::GOLD_COIN_ACCE_RESP, &GoldCoinAcceMediator::HandleGoldCoinAcceResp);
}

void GoldCoinAcceMediator::HandleShowGoldCoinAcceWindow(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("BuildingEntityVO Null");
  const auto work = CityUtil::GetRunningWork(*vo);
  if (!work) return;
  TimeDataMgr::Instance()->GetProgress(work->Time.get());
  const int remain = work->Time->RemainTime();
  const auto ask = [type = work->Type, id = vo->ServerID(), tech = vo->ProductID] { FinishAtOnce(type, id, tech); };
  if (Show({ask, remain})) InitWindow(PriceOf(remain));
}

void GoldCoinAcceMediator::HandleShowWindowOfFinishResearch(int remainingTime) {
  HOTFIX(this, remainingTime);
  const auto ask = [] {
    if (const int tech = TechMgr::Instance()->ResearchingTechId()) TechProxy::Instance()->SendResearchAtOnceReq(tech);
  };
  if (Show({ask, remainingTime})) InitWindowOfFinishResearch();
}

void GoldCoinAcceMediator::InitWindowOfFinishResearch() {
  HOTFIX(this);
  InitWindow(PriceOf(builder.RemainingTime));
}

void GoldCoinAcceMediator::HandleShowWindowOfFinishForgeEquip(const std::vector<int>& args) {
  HOTFIX(this, args);
  if (args.size() != 2) return Debuger::LogError("There should be 2 Args for msg GOLD_FINISH_FORGE_EQUIP !");
  if (Show({[id = args[1]] { EquipProxy::Instance()->SendEquipMakeAtOnceReq(id); }, args[0]}))
    InitWindowOfFinishForgeEquip();
}

void GoldCoinAcceMediator::InitWindowOfFinishForgeEquip() {
  HOTFIX(this);
  View()->SetDescLabel(UIUtil::XLAT("ForgeWithCoin"));
  View()->SetAccelerateBtnLabel(UIUtil::XLAT("ForgeAtOnce"));
  InitWindow(PriceOf(builder.RemainingTime));
}

void GoldCoinAcceMediator::HandleShowWindowOfClearDonateCd(int remainingTime) {
  HOTFIX(this, remainingTime);
  if (Show({[] { UnionProxy::Instance()->SendClearDonateCdReq(); }, remainingTime})) InitWindowOfClearDonateCd();
}

void GoldCoinAcceMediator::InitWindowOfClearDonateCd() {
  HOTFIX(this);
  View()->SetDescLabel(UIUtil::XLAT("DonateTxt01"));
  View()->SetAccelerateBtnLabel(UIUtil::XLAT("DonateTxt02", true, true));
  InitWindow(Helper::GetGoldCoinNumByClearDonateCd(builder.RemainingTime));
}

// An open window takes up the new work.
bool GoldCoinAcceMediator::Show(GoldCoinAcceBuilder with) {
  HOTFIX(this, with);
  if (OpenOnce(GameDefine::UIPathDefine::GoldCoinAccePanel, UIMgr::Layer::UI)) {
    Hear(GoldCoinAcceWindow::Accelerate, &GoldCoinAcceMediator::OnAcceClick);
    Hear(GoldCoinAcceWindow::Complete, &GoldCoinAcceMediator::OnCompleteClick);
  }
  if (!View()) return false;
  builder = std::move(with);
  View()->InitLabel();
  return true;
}

void GoldCoinAcceMediator::InitWindow(int price) {
  HOTFIX(this, price);
  price_ = price;
  View()->SetGoldCoinNumLabel(price);
  View()->SetGoldCoinColor(bDiamondEnough() ? ConstColor::Golden : ConstColor::LightRed);
  View()->InitTimer(builder.RemainingTime);
}

void GoldCoinAcceMediator::OnAcceClick() {
  HOTFIX(this);
  if (!bDiamondEnough()) return SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  builder.AcceCallbackFunc();
  ActiveClose();
}

void GoldCoinAcceMediator::OnCompleteClick() {
  HOTFIX(this);
  ActiveClose();
}

// It has closed with the tap; what is open when the answer comes is about something else.
void GoldCoinAcceMediator::HandleGoldCoinAcceResp() {
  HOTFIX(this);
  if (!Net::NetSocketMgr::Instance()->BeingAnswered().request) ActiveClose();
}

void GoldCoinAcceMediator::ActiveClose() {
  HOTFIX(this);
  CloseView();
}

}  // namespace KorvGame
