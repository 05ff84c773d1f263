// A magic mine that is about to wake or awake: its time, and who has put in what. Investing goes on in the march
// window.

#include "alliance/territory/TerritoryLooks.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/MagicMine.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/Countdown.h"
#include "ui/LocalizationMgr.h"
#include "ui/MapItemBase.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/Whole.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

using PB::Proto::InvestorInfo;

// One investor. Only the player's own row unfolds.
class ItemInvestorView : public MapItemBase {
 public:
  void InitEvent() override {
    HOTFIX(this);
    Trans()["arrowBtn"].SetOnClick({this, &ItemInvestorView::OnArrowClick});
  }
  // Also runs on rows that showed another investor before, so the arrow and the fold are set anew
  // each time.
  void InitView(const InvestorInfo& investor) {
    HOTFIX(this, investor);
    InitBase();
    playerID = investor.owner().id();
    // The name is escaped so that markup in it appears as plain text.
    Trans()["nameLbl"].SetText(EscapeMarkup(investor.owner().name()));
    Trans()["investLbl"].SetText(LocalizationMgr::ConcatLanguageText(
        "{0} : {1}", UIUtil::XLAT("Invested"), DataUtil::NumberFormatShort(investor.total_num(), "N2")));
    ShowPortrait(Trans()["avatarSpr"], investor.owner().icon(), "ItemInvestorView InitView() No Find Icon PB Data {0}");
    Trans()["arrowBtn"].SetActiveSelf(MagicMineDataMgr::Instance()->IsSelf(playerID));
    // Folds the row to match UpdateInvestors, which hides the detail at the end of the same pass.
    SetOpen(false);
  }

 private:
  void OnArrowClick() {
    HOTFIX(this);
    if (!MagicMineDataMgr::Instance()->IsSelf(playerID)) return;
    // bShowDetail still holds the state before the click, so an open row asks for hiding and a
    // closed one for showing. The mediator watches these global events and passes them to the
    // window; the row doesn't touch the detail itself.
    GlobalEventMgr::Instance()->Broadcast(bShowDetail ? MapNotifyPublic::HideInvestDetailItem
                                                      : MapNotifyPublic::ShowInvestDetailItem);
    SetOpen(!bShowDetail);
  }
  // Notes the state and turns the arrow without sending an event, so InitView can fold a row
  // without side effects.
  void SetOpen(bool isOpen) {
    HOTFIX(this, isOpen);
    bShowDetail = isOpen;
    Nodes::Turn(Trans()["arrowBtn"], isOpen ? -90 : 0);
  }

  int playerID = 0;
  bool bShowDetail = false;
};
KORV_COMPONENT(ItemInvestorView)

// What the player has put in, and the most that he gets back.
class ItemInvestDetailView : public MapItemBase {
 public:
  using Items = google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>;

  void InitEvent() override {
    HOTFIX(this);
    SetCaptions(Trans(),
                {{"titleLbl", "InvestDetail"}, {"invest/titleLbl", "InvestCost"}, {"return/titleLbl", "MaxRepay"}});
    // The ids are counted up from Food, which relies on food, wood, iron and silver having
    // consecutive ids in this order: iron gets Food + 2. A change to the enum or to this list
    // would put amounts under the wrong label.
    int item = ItemBaseType::Food;
    for (const char* resource : {"food", "wood", "iron", "silver"}) {
      InvestDict[item] = Trans()["invest"][resource];
      // Both maps must use the same id, so it moves on only after the second one.
      ReturnDict[item++] = Trans()["return"][resource];
    }
  }
  void SetInvestView(const Items& items) {
    HOTFIX(this, items);
    Fill(InvestDict, items, "ItemInvestDetailView SetInvestView() No Find {0}");
  }
  void SetReturnView(const Items& items) {
    HOTFIX(this, items);
    Fill(ReturnDict, items, "ItemInvestDetailView SetReturnView() No Find {0}");
  }

 private:
  // Writes each amount to its resource's label. An id without a label is logged and ends the run,
  // so the items after it aren't written; resources that aren't listed keep their text.
  static void Fill(const std::map<int, UITransform>& labels, const Items& items, const char* unknownLog) {
    HOTFIX(labels, items, unknownLog);
    for (auto& item : items) {
      if (!labels.contains(item.item_id())) return Debuger::LogError(unknownLog, item.item_id());
      labels.at(item.item_id()).SetText(std::to_string(item.count()));
    }
  }

  std::map<int, UITransform> InvestDict, ReturnDict;  // by resource
};
KORV_COMPONENT(ItemInvestDetailView)

// ---- the window ----

class MagicMineInvestWindow : public UnionBuildingWindow {
 public:
  static constexpr Notice<> msg_invest{"msg_invest"};

  void OnInit() override;
  void Started() override;
  void OnPreClose() override;
  void UpdateSurvey(const PB::Proto::ReadInvestSurveyResp& data);
  void UpdateInvestors(const PB::Proto::InvestorListResp& data);
  void ShowDetail(bool isShown);

 private:
  void OnInvestClick();

  Countdown timerInfo;
  // Kept between surveys, because one without a time restarts the countdown from this value.
  int endTime_ = 0;
  Ref<ItemInvestDetailView> itemDetailViewScript;
  std::vector<Ref<ItemInvestorView>> itemLst;
  // Both are 0 until the first survey; as equal numbers mean that no investment is left, a click
  // before then gives the closing message.
  int investTimes = 0, investMaxTimes = 0;
};
KORV_COMPONENT(MagicMineInvestWindow)

void MagicMineInvestWindow::OnInit() {
  HOTFIX(this);
  UnionBuildingWindow::OnInit();
  Trans()["containerBottom/investBtn"].SetOnClick({this, &MagicMineInvestWindow::OnInvestClick});
  itemDetailViewScript = Trans()["scrollview/table/detail"].GetComponent<ItemInvestDetailView>();
}

void MagicMineInvestWindow::Started() {
  HOTFIX(this);
  // The building is looked up on the map and may not be found; the label then keeps its text.
  if (const auto mine = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(MagicMineDataMgr::Instance()->BuildID))
    Trans()["top/info/unionLbl"].SetText(AllianceTagOf(*mine) + UIUtil::XLAT(mine->WorldProp->name()));
  SetCaptions(Trans(), {{"top/info/buildLbl", "FunctionalityBuilding"},
                        {"top/nameLbl", "UnionMine"},
                        {"containerBottom/investBtn/lbl", "Button24"}});
}

void MagicMineInvestWindow::OnPreClose() {
  HOTFIX(this);
  timerInfo.Stop();
  itemLst.clear();
  UnionBuildingWindow::OnPreClose();
}

// Fills the head of the window for one of two phases. While the mine prepares, the last line
// counts investments; once it is awake, the same line counts robberies.
void MagicMineInvestWindow::UpdateSurvey(const PB::Proto::ReadInvestSurveyResp& data) {
  HOTFIX(this, data);
  investTimes = data.invest_times().num();
  investMaxTimes = data.invest_times().max();
  const bool prepares = data.is_prepare();
  SetCaptions(Trans(), {{"top/info/productionKeyLbl", "CurTotalProduction"},
                        {"top/info/stateLbl", prepares ? "Magic_Ready" : "Activated"},
                        {"top/info/timeKeyLbl", prepares ? "Ready_Countdown" : "RemainPower"},
                        {"top/info/robbedKeyLbl", prepares ? "Activity_InvestmentNumber" : "BeRobbed"}});
  Trans()["top/info/productionValLbl"].SetText(DataUtil::NumberFormatShort(data.cur_return_num(), "N2"));
  Trans()["top/info/robbedValLbl"].SetText(
      prepares ? LocalizationMgr::ConcatLanguageText("{0}/{1}", investTimes, investMaxTimes)
               : StrUtil::FormatSafe(UIUtil::XLAT("RobFormat"), data.be_rob_times().num(), data.be_rob_times().max()));
  Trans()["tipLbl"].SetText(
      StrUtil::FormatSafe(UIUtil::XLAT("GarrisonTip"), GetBBCode(MagicMineDataMgr::Instance()->GarrisionReturnRate())));

  // The end is begin plus total, 1000 + 600 = 1600 for instance, added as doubles so that the sum
  // can't overflow an integer.
  if (data.has_magic_time()) endTime_ = Whole(double(data.magic_time().begin_time()) + data.magic_time().total_time());
  timerInfo.Start(endTime_, Trans()["top/info/timeValLbl"], {this, &MagicMineInvestWindow::OnBackBtnClick});
  // A time that is already over leaves the window at once. This is tested only for a time that
  // came with this survey; a preparing mine without one still has an end of 0 and would be closed
  // right away.
  if (data.has_magic_time() && !timerInfo.Left()) OnBackBtnClick();
}

// Shows one row for each investor and reuses the rows of earlier replies. Rows are added but not
// removed: after five investors, a list of three hides the last two.
void MagicMineInvestWindow::UpdateInvestors(const PB::Proto::InvestorListResp& data) {
  HOTFIX(this, data);
  const size_t count = data.investors_size();
  while (itemLst.size() < count)
    itemLst.push_back(Nodes::Copy<ItemInvestorView>(Trans()["scrollview/itemInvestor"], Trans()["scrollview/table"]));
  for (size_t i = 0; i < itemLst.size(); ++i) {
    if (!itemLst[i]) continue;
    itemLst[i]->Object()->SetActive(i < count);
    // Puts the rows back in the order of the list, as an earlier reply may have moved the player's
    // own row to the front.
    itemLst[i]->Object()->SetSiblingIndex(int(i));
    if (i < count) itemLst[i]->InitView(data.investors(int(i)));
  }
  // A second pass, since the loop above would otherwise move later rows after the player's own had
  // been placed. If he is third behind A and B, the order becomes his row, the detail, A, B.
  for (size_t i = 0; i < count; ++i) {
    const InvestorInfo& investor = data.investors(int(i));
    if (!MagicMineDataMgr::Instance()->IsSelf(investor.owner().id()) || !itemLst[i] || !itemDetailViewScript) continue;
    itemLst[i]->Object()->SetSiblingIndex(0);
    itemDetailViewScript->Object()->SetSiblingIndex(1);
    itemDetailViewScript->InitBase();
    itemDetailViewScript->SetInvestView(investor.base_items());
    itemDetailViewScript->SetReturnView(investor.result_items());
  }
  ShowDetail(false);
}

// Showing or hiding the detail changes the table's length, so the list is laid out again from its
// start both times.
void MagicMineInvestWindow::ShowDetail(bool isShown) {
  HOTFIX(this, isShown);
  Trans()["scrollview/table/detail"].SetActiveSelf(isShown);
  Nodes::ShowFromStart(Trans()["scrollview/table"], Trans()["scrollview"]);
}

void MagicMineInvestWindow::OnInvestClick() {
  HOTFIX(this);
  // Equal numbers mean that the limit is reached, at 5 of 5 for example. Otherwise the mediator
  // hears the notice and opens the march window.
  if (investTimes != investMaxTimes) return Broadcast(msg_invest);
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("Activity_InvestmentEnd"), MB::NO_CANCEL_COMMON);
}

// ---- when it opens ----

class MagicMineInvestMediator : public WindowMediator<MagicMineInvestMediator, MagicMineInvestWindow> {
 public:
  // M is the alias declared further down; it can be used here because a member function's body
  // sees the whole class.
  MagicMineInvestMediator() {
    On(MapNotifyPublic::ShowMagicMineInvestWin, &M::AskForMine);
    On(MapNetNotifyPublic::MsgReadInvestInfoResp, &M::HandleReadInvestInfoResp);
    On(MapNetNotifyPublic::MsgInvestorListResp, &M::HandleInvestorListResp);
    On(MapNetNotifyPublic::MsgInvestResp, &M::HandleInvestResp);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Dropped on closing, so that a reply still under way finds the window unwanted.
    isWanted_ = false;
    WindowMediator::OnPreClose();
  }

 private:
  using M = MagicMineInvestMediator;

  void AskForMine() {
    HOTFIX(this);
    isWanted_ = true;
    // Both questions go out together. Their replies are handled independently, and neither handler
    // relies on the other having run.
    MapUnionProxy::Instance()->SendReadInvestInfoReq();
    MapUnionProxy::Instance()->SendInvestorListReq();
  }
  // Whichever of the two replies comes first opens it.
  bool OpenForReply() {
    HOTFIX(this);
    // OpenOnce reports true for a fresh opening, so the listeners are added once per window. With
    // a window already open this block is passed over, and the reply just updates it.
    if (isWanted_ && OpenOnce(GameDefine::UIPathDefine::MagicMineInvestWindow, UIMgr::Layer::UI)) {
      Hear(MagicMineInvestWindow::msg_invest, &M::OnInvest);
      Watch(MapNotifyPublic::ShowInvestDetailItem, &M::OnShowDetail);
      Watch(MapNotifyPublic::HideInvestDetailItem, &M::OnHideDetail);
    }
    return View();
  }
  void HandleReadInvestInfoResp(const PB::Proto::ReadInvestSurveyResp& data) {
    HOTFIX(this, data);
    // A mine that is awake needs its time for the countdown, so a reply without one is logged and
    // opens nothing. A preparing mine may come without it.
    if (!data.is_prepare() && !data.has_magic_time())
      return Debuger::LogError("MagicMineInvestMediator HandleReadInvestInfoResp() magic time is null");
    if (OpenForReply()) View()->UpdateSurvey(data);
  }
  void HandleInvestorListResp(const PB::Proto::InvestorListResp& data) {
    HOTFIX(this, data);
    if (OpenForReply()) View()->UpdateInvestors(data);
  }
  void HandleInvestResp() {
    HOTFIX(this);
    ToastOfKey("InvestSuccess");
    // Asks for both the survey and the investors again, so the count and the player's row include
    // the new investment. With the window closed, the toast is all that happens.
    if (View()) AskForMine();
  }
  void OnInvest() {
    HOTFIX(this);
    SendNotification(MapNotifyPublic::ShowMarchWindow, MarchWindowType::InvestMagicMine);
  }
  void OnShowDetail() {
    HOTFIX(this);
    if (View()) View()->ShowDetail(true);
  }
  void OnHideDetail() {
    HOTFIX(this);
    if (View()) View()->ShowDetail(false);
  }

  bool isWanted_ = false;  // once it has closed, the second reply doesn't bring it back
};
KORV_MEDIATOR(MagicMineInvestMediator)

}  // namespace KorvGame
