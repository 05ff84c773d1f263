/*
 * Shows what a tower's tax brought yesterday and today, and leads on to the allotment. The notice
 * to open only sends a request for the tapped tower; the reply opens the window. The mediator
 * keeps the resource and the amount to share out, which the allotment windows read from it later.
 */
#include "alliance/towers/ResTowerHallWnd.h"

#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(ResTowerHallWnd)
KORV_MEDIATOR(ResTowerHallMediator)

void ResTowerHallWnd::OnInit() {
  HOTFIX(this);
  ResTowerPage::OnInit();
  Trans()[allotBtn].SetOnClick(
      [] { AppFacade::Instance()->SendNotification(ResTowerNotifyPublic::OpenResTowerAllotCtrlWnd); });
}

void ResTowerHallWnd::Started() {
  HOTFIX(this);
  SetCaptions(Trans(), {{NameLabel, "ResTowerHall"}, {descTitle, "Activity_Description"}, {allotBtn, "Allocation"}});
  for (auto [label, key] :
       {std::pair{yesterdayLabel, "Revenue_Yesterday"}, {todayLabel, "Revenue_Today"}, {canLabel, "AllRes"}})
    Trans()[label].SetText(UIUtil::XLAT(key) + ":");
  Trans()[descLabel].SetText(ToColor(UIUtil::XLAT("ResTower_Allocation_txt"), "b5b5b5"));
  Nodes::ScrollToStart(Trans()[sv]);
}

void ResTowerHallWnd::InitView(const PB::Proto::ResTowerTaxResp& resp) {
  HOTFIX(this, resp);
  // The reply comes some time after the tap, so the tile may no longer be selected. In that case
  // nothing is drawn.
  const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  if (!tile || !tile->MapEntity) return;
  if (const auto* tower = TappedResTower()) Trans()["towerIcon"].SetSpriteName(tower->EntityVO()->WorldProp->icon());
  Trans()[yesterdayNumLabel].SetText(DataUtil::NumberFormat(resp.yda_tax_amt()));
  Trans()[todayNumLabel].SetText(DataUtil::NumberFormat(resp.today_tax_amt()));
  // What can be shared out is yesterday's tax, the same figure that the mediator keeps as its
  // total.
  Trans()[canNumLabel].SetText(DataUtil::NumberFormat(resp.yda_tax_amt()));
  if (const auto resource = ResTowerHallMediator::Instance()->Itembase())
    Trans()[resTypeTxt].SetText(UIUtil::XLAT("ResourceType") + ":" + ToColor(resource->displayName(), "fba846"));
  // The button is grey unless the user is the alliance's leader and today's allotment is still to
  // be made; a value of 1 marks it as done.
  UIUtil::SetBtnGray(Trans()[allotBtn],
                     UserDataMgr::Instance()->UserID() != resp.union_leader_id() || resp.is_today_alloc() == 1);
}

ResTowerHallMediator::ResTowerHallMediator() {
  On(MapNotifyPublic::MsgResTowerHall, &ResTowerHallMediator::OpenWindow);
  On(ResTowerNotifyPublic::ResTowerTaxResp, &ResTowerHallMediator::_rOpen);
}

// There is no resource until a reply has opened the window, hence the fallback.
std::string ResTowerHallMediator::ResIcon() const {
  HOTFIX(this);
  return _itembase ? _itembase->Icon() : "";
}

void ResTowerHallMediator::OpenWindow() {
  HOTFIX(this);
  // Without a tapped tower no request is sent, and so no window opens.
  if (const auto* tower = TappedResTower())
    ResTowerProxy::Instance()->SendResTowerTaxReq(tower->EntityVO()->ServerID());
}

void ResTowerHallMediator::_rOpen(const PB::Proto::ResTowerTaxResp& resp) {
  HOTFIX(this, resp);
  if (OpenOnce(GameDefine::UIPathDefine::ResTowerHallWnd, UIMgr::Layer::UI)) {
    // Resource and total are stored before InitView runs, because it asks this mediator for the
    // resource's name.
    _itembase.emplace(resp.res_type(), ItemType::propItem);
    _totalNum = resp.yda_tax_amt();
  }
  if (View()) View()->InitView(resp);
}

}  // namespace KorvGame
