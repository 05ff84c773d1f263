/*
 * Draws one requirement from a DemandItemVO and carries out what its button offers. InitView keeps
 * a copy of the VO, and the click handler works from that copy, so a tap matches the line as it
 * was last drawn. ButtonText decides for both whether there is a button at all.
 */
#include "widgets/DemandItem.h"

#include "model/city/CityNotifyPublic.h"
#include "model/player/TechMgr.h"
#include "ui/UIUtil.h"
#include "util/Format.h"

namespace KorvGame {

KORV_COMPONENT(DemandItem)

namespace {

constexpr std::string_view kResIcon = "ResIcon", kBuildIcon = "BuildIcon", kDemandLabel = "DemandLabel", kMeet = "Meet",
                           kUnMeet = "UnMeet", kUnMeetBtn = "UnMeetBtn", kUnMeetLabel = "UnMeetBtn/Label";

// Pale when there is enough, else red; what a reduction took off is struck through.
std::string DemandText(const DemandItemVO& vo) {
  if (vo.DeType != DemandType::BuildRes) return Format(vo.IsEnough ? "[F5F0B7]{0}[-]" : "[D25555]{0}[-]", vo.Demand);
  // When there is too little, red is closed after the own number and the pale colour opened again,
  // so the rest can end with the same closing tag in both cases. Having 50 of 80, reduced from
  // 100, gives a red 50, a struck 100 and a green 80.
  const std::string own = vo.IsEnough ? "[F5F0B7]{0:N0}" : "[D25555]{0:N0}[-][F5F0B7]";
  return Format(own + (vo.IsReduce ? "/[S] {1:N0} [/S][-] [30D78D]{2:N0}[-]" : "/{2:N0}[-]"), vo.OwnNum, vo.OriginalNum,
                vo.NeedNum);
}

// Null means no button: InitView then hides it and a click is ignored. A new function needs a text
// here as well as a case in OnFunctionButtonClick.
const char* ButtonText(UpgradeFunction function) {
  switch (function) {
    case UpgradeFunction::Jump:
      return "Skip";
    case UpgradeFunction::GetMore:
    case UpgradeFunction::GoldJump:
      return "GainMore";
    case UpgradeFunction::ResearchAcce:
      return "Accelerate";
    default:
      return nullptr;
  }
}

}  // namespace

void DemandItem::OnInit() {
  HOTFIX(this);
  UIBase::OnInit();
  Trans()[kUnMeetBtn].SetOnClick({this, &DemandItem::OnFunctionButtonClick});
}

void DemandItem::InitView(const DemandItemVO& vo) {
  HOTFIX(this, vo);
  _vo = vo;
  const bool isBuilding = vo.ItemSubType == 0;
  // There are two icon nodes, and a technology's -1 counts as not a building, so it uses the
  // resource one.
  Trans()[isBuilding ? kBuildIcon : kResIcon].SetSpriteName(vo.Icon);
  Trans()[kBuildIcon].SetActiveSelf(isBuilding);
  Trans()[kResIcon].SetActiveSelf(!isBuilding);
  Trans()[kDemandLabel].SetText(DemandText(vo));

  const char* button = ButtonText(vo.Function);
  Trans()[kMeet].SetActiveSelf(vo.IsEnough);
  Trans()[kUnMeet].SetActiveSelf(!vo.IsEnough);
  Trans()[kUnMeetBtn].SetActiveSelf(!vo.IsEnough && button);
  if (vo.IsEnough) return;
  // Without a button the unmet mark moves to where the met mark stands.
  if (button)
    Trans()[kUnMeetLabel].SetText(UIUtil::XLAT(button, true, true));
  else if (Trans()[kMeet] && Trans()[kUnMeet])
    Trans()[kUnMeet].transform()->SetLocalPosition(Trans()[kMeet].transform()->LocalPosition());
}

void DemandItem::OnFunctionButtonClick() {
  HOTFIX(this);
  // _vo is empty until the first InitView. This test comes before FuncOverride, so an override too
  // runs only for functions that have a button.
  if (!_vo || !ButtonText(_vo->Function)) return;
  if (FuncOverride) return FuncOverride();
  const DemandItemVO vo = *_vo;  // the window may close at the first word
  auto* game = AppFacade::Instance();
  switch (vo.Function) {
    case UpgradeFunction::Jump:
      game->SendNotification(NotifyPublic::HIDE_BUILD_UPGRADE);
      game->SendNotification(CityNotifyPublic::BUILD_DEMAND_JUMP, vo.Type);
      break;
    case UpgradeFunction::GetMore: {
      auto msg = std::make_shared<QuickBuyMsgBody>(vo.ItemSubType, false, vo.MarketInfo);
      msg->ownNum = vo.OwnNum;
      msg->needNum = vo.NeedNum;
      game->SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);
      break;
    }
    case UpgradeFunction::ResearchAcce: {
      // Asked for at the time of the tap, not taken from the VO's progress, which dates from when
      // the line was drawn.
      const auto [tech, progress] = TechMgr::Instance()->GetResearchingInfo();
      game->SendNotification(NotifyPublic::ShowResearchDetailPopup, tech, progress);
      break;
    }
    case UpgradeFunction::GoldJump:
      game->SendNotification(NotifyPublic::OpenActivityMISC, GiftShopTab::Super, 10);
      break;
    default:
      break;
  }
}

}  // namespace KorvGame
