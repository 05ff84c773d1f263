// Donating to a technology, and what one at its top level gives.

#include "alliance/UnionWindow.h"
#include "core/OpenRequest.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionProxy.h"
#include "model/player/ItemBase.h"
#include "ui/Countdown.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

// Returned by reference, so callers work on the alliance's own data and not on a copy.
UnionTechMgr& AllianceResearch() {
  return UnionDataMgr::Instance()->TechDataMgr;
}

std::string BonusText(const PB::Table::AddAttributeField& bonus) {
  return UIUtil::GetAttrString(bonus.name(), bonus.value());
}

}  // namespace

// One of the three offers.
class DonateItem : public Mediated<UIBase> {
 public:
  // Set by the popup that holds the item. It gets donateIndex, the place at which the offer was
  // drawn.
  Delegate<void(int index)> onDonate;

  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["gainLab"], "Buy");
    Trans()["donateBtn"].SetOnClick({this, &DonateItem::OnDonate});
    FitDefault();
  }
  // What the bag lacks is only shown in red: the server decides.
  void Draw(const PB::Proto::DonateInfo& info, int index) {
    HOTFIX(this, info, index);
    const ItemBase item(info.itemid(), ItemType::propItem);
    donateIndex = index;
    Trans()["donateBtn/resSpr"].SetActiveSelf(true);
    Trans()["donateBtn/resSpr"].SetSpriteName(item.Icon());
    // The button is freed whatever the bag holds: with 200 in the bag and a price of 500, the
    // price is red and the button is not gray.
    UIUtil::SetBtnGray(Trans()["donateBtn"], false);
    Trans()["donateBtn/donateBtnLab"].SetText(
        Format(item.GetBagCount() < info.count() ? "[ff0000]{0:N0}[-]" : "[ffffff]{0:N0}[-]", info.count()));
    Trans()["selfScoreLab"].SetText(std::to_string(info.self_score()));
    Trans()["unionScoreLab"].SetText(std::to_string(info.union_score()));
  }
  // Run on each item before a refresh, so that a place without an offer doesn't go on showing the
  // last one.
  void Reset() {
    HOTFIX(this);
    donateIndex = 0;
    FitDefault();
  }
  // Only the button changes; the price and the scores stay readable while an answer is awaited.
  void ForbidBtn() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()["donateBtn"], true);
  }

 private:
  void FitDefault() {
    HOTFIX(this);
    ForbidBtn();
    for (const char* label : {"donateBtn/donateBtnLab", "selfScoreLab", "unionScoreLab"}) Trans()[label].SetText("???");
    Trans()["donateBtn/resSpr"].SetActiveSelf(false);
  }
  void OnDonate() {
    HOTFIX(this);
    // During a cooldown that blocks donating, the click leads to clearing it instead. The notice
    // carries the seconds left: an end at 1000 and a server time of 940 give 60.
    if (AllianceResearch().CanDonate()) return onDonate(donateIndex);
    AppFacade::Instance()->SendNotification(UnionNotifyPublic::GOLD_CLEAR_DONATE_CD,
                                            AllianceResearch().DonateEndTime() - TimeDataMgr::Instance()->ServerTime());
  }

  int donateIndex = 0;
};
KORV_COMPONENT(DonateItem)

// What both popups show of a technology.
class UnionTechPopup : public Mediated<UIPopup> {
 protected:
  // Has to succeed before anything else reads tech, which is null after an unknown id.
  bool ShowTech(int techId) {
    HOTFIX(this, techId);
    tech = AllianceResearch().GetTech(techId);
    if (!tech) {
      Debuger::LogError("tech id error --->{0}", techId);
      return false;
    }
    Trans()["popBg/techIcon"].SetSpriteName(tech->Icon());
    Trans()["popBg/descLabel"].SetText(tech->Desc());
    Caption(Trans()["popBg/curLvLab"], "Current_level");
    Trans()["popBg/curLvValueLab"].SetText(BonusText(tech->Attr()));
    return true;
  }

  // Replaced by each ShowTech. The countdown reads it too, and so tests it for null.
  UnionTechPtr tech;
};

// Draws and reports clicks but sends nothing to the server: the clicks go out as notices, which
// UnionDonateMediator turns into requests.
class UnionDonatePopup : public UnionTechPopup {
 public:
  static constexpr Notice<> UpgradeBtnClick{"UpgradeBtnClick"};
  static constexpr Notice<bool> RecommendBoxClick{"RecommendBoxClick"};
  static constexpr Notice<int> DonateClick{"DonateClick"};  // the offer

  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["popBg/PopUpTop/LabelPopUpTitle"], "Donation", CaptionStyle::BoldCapitals);
    Caption(Trans()["popBg/nextLvLab"], "Next_level");
    Caption(Trans()["popBg/upgradeBtn/upgradeBtnLab"], "Upgrade", CaptionStyle::BoldCapitals);
    Relay("popBg/upgradeBtn", UpgradeBtnClick);
    Trans()["popBg/recommendBox"].SetOnClick(
        {this, [this] { Broadcast(RecommendBoxClick, Trans()["popBg/recommendBox"].toggle()->Value()); }});
    // The nodes count from 1 and the list from 0, so donateItem1 is the item at index 0.
    for (int slot = 1; slot <= kSlots; ++slot)
      if (auto* item = Trans()[Format("popBg/donateGroup/donateItem{0}", slot)].GetComponent<DonateItem>()) {
        item->onDonate = {this, [this](int index) { Broadcast(DonateClick, index); }};
        donateItemList.push_back(item);
      }
  }
  // Draws everything anew from the model, and so also takes back what a click had changed: grayed
  // buttons return and the box shows the recommendation that is stored. The items are reset first,
  // as DrawOffers fills just the places that have an offer.
  void RefreshView(int techId) {
    HOTFIX(this, techId);
    if (!ShowTech(techId)) return;
    for (auto& item : donateItemList) item->Reset();
    Trans()["popBg/recommendBox"].SetActiveSelf(AllianceResearch().HasUPgradePermission());
    if (Toggle* box = Trans()["popBg/recommendBox"].toggle())
      box->SetSilently(AllianceResearch().RecommendTechId() == techId);
    // Without the next level's data the rest isn't drawn, and the offers stay gray and unknown
    // after their reset.
    if (!ShowNextLevel()) return;
    const int fullExp = tech->FullExp();
    Trans()["popBg/donateProgress/timeLabel"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}/{1}", tech->CurExp, fullExp));
    // 300 of 1200 fills a quarter of the bar. A level that needs nothing would divide by 0, so its
    // bar is left empty.
    Trans()["popBg/donateProgress"].SetProgressBarValue(fullExp > 0 ? float(tech->CurExp) / float(fullExp) : 0);
    Trans()["popBg/upgradeBtn"].SetActiveSelf(tech->state == UnionTechState::ToUpgrade);
    // The offers and the upgrade button exclude each other: once the technology waits for its
    // upgrade, the offers are hidden.
    Trans()["popBg/donateGroup"].SetActiveSelf(tech->state != UnionTechState::ToUpgrade);
    Trans()["popBg/unlockLabel"].SetActiveSelf(tech->state == UnionTechState::NotOpen);
    // In the state NotOpen the group is visible, but its items keep the question marks and gray
    // buttons from Reset.
    if (tech->state == UnionTechState::Normal) DrawOffers();
    // Started at each refresh, since a donation may have moved the end of the cooldown.
    _cooldown.Start(AllianceResearch().DonateEndTime(), {this, &UnionDonatePopup::OnSecond});
  }
  void ForbidDonateBtns() {
    HOTFIX(this);
    for (auto& item : donateItemList) item->ForbidBtn();
  }
  void ActiveClose() {
    HOTFIX(this);
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }

 private:
  static constexpr int kSlots = 3;

  // False only when a next level should exist but its data is missing. At the top level, such as 5
  // of 5, the labels are hidden and the answer is true, so that the refresh goes on.
  bool ShowNextLevel() {
    HOTFIX(this);
    const bool hasNext = tech->CurLevel < tech->MaxLv();
    Trans()["popBg/nextLvLab"].SetActiveSelf(hasNext);
    Trans()["popBg/nextLvValueLab"].SetActiveSelf(hasNext);
    if (!hasNext) return true;
    const auto next = tech->GetNextLvCfgData();
    if (next)
      Trans()["popBg/nextLvValueLab"].SetText(BonusText(next->attr()));
    else
      Debuger::LogError("next level config not found!!");
    return next != nullptr;
  }
  // Each in the place that it names. A server that names none leaves them all at 0: then the list's order holds.
  void DrawOffers() {
    HOTFIX(this);
    const auto& offers = tech->DonateList;
    // A single 0 is a real place, but two offers can't share one, so two zeros mean that no places
    // were named. Indexes 2, 0, 1 put each offer where it says; 0, 0, 0 put them at 0, 1 and 2.
    const bool areUnplaced = std::ranges::count(offers, 0, &PB::Proto::DonateInfo::arr_index) >= 2;
    const auto exists = [&](int slot) { return slot >= 0 && slot < int(donateItemList.size()); };
    // An index outside the items is skipped rather than used on the list.
    for (int i = 0; i < int(offers.size()); ++i)
      if (const int slot = areUnplaced ? i : offers[i].arr_index(); exists(slot) && exists(offers[i].arr_index()))
        donateItemList[slot]->Draw(offers[i], slot);
  }
  void OnSecond(int remainTime) {
    HOTFIX(this, remainTime);
    Trans()["popBg/cdLabel"].SetActiveSelf(tech && tech->state == UnionTechState::Normal && remainTime > 0);
    // Green while donating is still possible although the cooldown runs, red once it has to be
    // waited for.
    const std::string left = Format(AllianceResearch().CanDonate() ? "[00ff00]{0}[-]" : "[ff0000]{0}[-]",
                                    DataUtil::SecondsFormat(remainTime, true));
    Trans()["popBg/cdLabel"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Cool_Down_Time"), left));
  }

  std::vector<Ref<DonateItem>> donateItemList;
  Countdown _cooldown;
};
KORV_COMPONENT(UnionDonatePopup)

class UnionDonateMediator : public WindowMediator<UnionDonateMediator, UnionDonatePopup> {
 public:
  UnionDonateMediator() {
    On(UnionNotifyPublic::SHOW_UNION_DONATE_OP_POPUP, &UnionDonateMediator::OpenWindow);
    On(UnionReply::DonationChanged, &UnionDonateMediator::RefreshView);
  }

 private:
  void OpenWindow(int techID) {
    HOTFIX(this, techID);
    CtrlTechId = techID;
    if (!AllianceResearch().GetTech(techID)) return Debuger::LogError("techid  error----->{0}", techID);
    // The notices are hooked up only when OpenOnce returns true; otherwise the popup is just drawn
    // again for the new technology.
    if (OpenOnce(GameDefine::UIPathDefine::UnionDonatePopup, UIMgr::Layer::UI)) {
      Hear(UnionDonatePopup::DonateClick, &UnionDonateMediator::OnDonate);
      Hear(UnionDonatePopup::UpgradeBtnClick, &UnionDonateMediator::OnUpgrade);
      Hear(UnionDonatePopup::RecommendBoxClick, &UnionDonateMediator::OnRecommend);
    }
    RefreshView();
  }
  // Serves the opening, the server's news of a donation and Undo alike. The open request is ended
  // first, whether or not there is still a popup to draw.
  void RefreshView() {
    HOTFIX(this);
    _request.End();
    if (View()) View()->RefreshView(CtrlTechId);
  }
  // A reconnection has emptied the model, and the tree asks for it anew only when it is opened again.
  void Undo() {
    HOTFIX(this);
    // If the technology is still known, drawing it again frees the buttons that OnDonate made
    // gray.
    if (AllianceResearch().GetTech(CtrlTechId))
      RefreshView();
    else
      ActiveClose();
  }
  void OnDonate(const int& index) {
    HOTFIX(this, index);
    // Begun before sending, so that the request is already open when its answer comes.
    _request.Begin({this, &UnionDonateMediator::Undo});
    UnionProxy::Instance()->SendUnionTechDonateReq(CtrlTechId, index);
    // The buttons stay gray until RefreshView draws the offers again, which keeps one donation
    // from following another before the answer.
    ForbidDonateBtns();
  }
  void OnRecommend(const bool& isRecommended) {
    HOTFIX(this, isRecommended);
    _request.Begin({this, &UnionDonateMediator::Undo});
    UnionProxy::Instance()->SendUnionTechRecommendReq(CtrlTechId, isRecommended);
  }
  // Unlike a donation it awaits no answer here: the popup closes at once and no request is opened.
  void OnUpgrade() {
    HOTFIX(this);
    AllianceResearch().SendUpgrade(CtrlTechId);
    ActiveClose();
  }
  void ForbidDonateBtns() {
    HOTFIX(this);
    if (View()) View()->ForbidDonateBtns();
  }
  void ActiveClose() {
    HOTFIX(this);
    if (View()) View()->ActiveClose();
  }

  // The technology on show. Each request and refresh uses it, so it is set before the popup opens.
  int CtrlTechId = 0;
  // Shared by donating and recommending, and ended by RefreshView for both.
  OpenRequest _request;
};
KORV_MEDIATOR(UnionDonateMediator)

// ---- at its top level ----

class UnionDonateDisplayPopup : public UnionTechPopup {
 public:
  void RefreshView(int techId) {
    HOTFIX(this, techId);
    // The title is the technology's own name, so it is set here at each drawing and only when the
    // technology was found.
    if (ShowTech(techId)) Trans()["popBg/PopUpTop/LabelPopUpTitle"].SetText(UIUtil::GetBoldBBCodeString(tech->Name()));
  }
};
KORV_COMPONENT(UnionDonateDisplayPopup)

class UnionDonateDisplayMediator : public WindowMediator<UnionDonateDisplayMediator, UnionDonateDisplayPopup> {
 public:
  UnionDonateDisplayMediator() {
    On(UnionNotifyPublic::SHOW_UNION_DONATE_DISPLAY_POPUP, &UnionDonateDisplayMediator::OpenWindow);
  }

 private:
  void OpenWindow(int techID) {
    HOTFIX(this, techID);
    if (!AllianceResearch().GetTech(techID)) return Debuger::LogError("techid  error----->{0}", techID);
    OpenOnce(GameDefine::UIPathDefine::UnionDonateDisplayPopup, UIMgr::Layer::UI);
    // Drawn once at opening; no notice of later changes is heard here.
    if (View()) View()->RefreshView(techID);
  }
};
KORV_MEDIATOR(UnionDonateDisplayMediator)

}  // namespace KorvGame
