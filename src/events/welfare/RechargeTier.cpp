/*
 * Fills a reward row, switches it between three buttons, and dresses the window around a list of
 * such rows. A derived row calls ShowRewards and SetButtonState and supplies the two click
 * handlers that OnInit binds. The reward blocks stay with the row until ReleasePool gives them
 * back.
 */
#include "events/welfare/RechargeTier.h"

#include "config/WelfareType.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareVO.h"
#include "ui/AdpaterTitle.h"
#include "ui/UIUtil.h"
#include "widgets/BlockView.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

void RechargeTier::OnInit() {
  HOTFIX(this);
  Trans()["Go"].SetOnClick({this, &RechargeTier::OnGoToButtonClick});
  Trans()["Receive"].SetOnClick({this, &RechargeTier::OnReceiveButtonClick});
  Trans()["Go/Label"].SetText(UIUtil::XLAT("Activity_btn_goto"));
  Trans()["Receive/Label"].SetText(UIUtil::XLAT("Receive"));
  Trans()["Received"].SetText(UIUtil::XLAT("HasBeenReceived"));
}

void RechargeTier::ShowRewards(int tierId, const PB::Table::ItemList& rewards) {
  HOTFIX(this, tierId, rewards);
  Object()->SetName(std::to_string(tierId));
  _rewards.Fill(Trans()["Grid/Block"], Trans()["Grid"], rewards.items(), [](BlockView& block, auto& item) {
    RewardBlocks::ShowItem(block.Trans().Root(), item.itemid(), true);
    block.SetCount(item.count());
  });
}

void RechargeTier::SetButtonState(int state) {
  HOTFIX(this, state);
  Trans()["Received"].SetActiveSelf(state == BillState::Received);
  Trans()["Receive"].SetActiveSelf(state == BillState::Reached);
  // Every state other than Received and Reached falls to Go, so a value that is not handled here
  // still leaves exactly one of the three showing.
  Trans()["Go"].SetActiveSelf(state != BillState::Received && state != BillState::Reached);
}

void RechargeTier::ReleasePool() {
  HOTFIX(this);
  _rewards.Release();
}

void RechargeTierWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar();
}

void RechargeTierWindow::ShowOffer(WelfareType type) {
  HOTFIX(this, type);
  SetTitleName("Top/NameLabel", WelfareDataMgr::Instance()->GetTitleName(type));
  const auto entry = WelfareDataMgr::Instance()->GetWelfareMainData().Get(type);
  // The title is set in any case. Without an entry for the type the introduction is emptied and
  // the banner stays as it was.
  Trans()["Head/Intro"].SetText(entry ? UIUtil::XLAT(entry->WelfareData->desc()) : "");
  if (entry) OfferLooks::ShowBanner(Trans()["Head"], CarouselsVO(*entry->WelfareData).Picture, this);
}

void RechargeTierWindow::SetBannerTitle(const std::string& text) {
  HOTFIX(this, text);
  // The title component is optional: a window without it skips the text.
  if (auto* title = Trans()["AdapterTitle"].GetComponent<AdpaterTitle>()) title->SetTitle(text);
}

}  // namespace KorvGame
