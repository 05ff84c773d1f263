/*
 * Divides one tower's total among the members and sends the result in a single request. The
 * mediator owns the AllotInfo records; groups and rows hold shared pointers to the same ones, so
 * an amount set in one place is there for the others. A row's button opens the slider popup, whose
 * callback locks the row and posts a notice that renews the given sum. The even share writes to
 * the unlocked records and then has the window redraw.
 */
#include "alliance/towers/ResTowerAllotCtrlWnd.h"

#include "alliance/towers/ResTowerHallWnd.h"
#include "core/GameDefine.h"
#include "model/alliance/ResTowerProxy.h"
#include "protocol/UnionTypes.h"
#include "ui/CommonSliderCmp.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/Whole.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

namespace {

// The hall's mediator holds the total and the resource that the shares are measured against. It
// fills them from the tax reply, so that reply has to come before anything here is counted.
const ResTowerHallMediator& Hall() {
  return *ResTowerHallMediator::Instance();
}
ResTowerAllotCtrlMediator& Allotment() {
  return *ResTowerAllotCtrlMediator::Instance();
}

}  // namespace

// ---- the list ----

// One member.
class AllotUnit : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    SetCaptions(Trans(), {{"allotBtn/Label", "Allocation"}, {"lockBtn/Label", "Locking"}}, CaptionStyle::BoldCapitals);
    // Both buttons open the same popup. Refresh shows just one of them, so a locked member can
    // still be given another amount.
    for (const char* button : {"allotBtn", "lockBtn"}) Trans()[button].SetOnClick({this, &AllotUnit::OnAllotClick});
  }
  void Bind(const AllotInfoPtr& info) {
    HOTFIX(this, info);
    _info = info;
    // The name is escaped so that markup in it shows as plain text.
    Trans()["pname"].SetText(EscapeMarkup(info->Pname));
    Trans()["cityIcon"].SetText(std::to_string(info->Level));
    Trans()["resIcon"].SetSpriteName(Hall().ResIcon());
    Refresh();
  }
  void Refresh() {
    HOTFIX(this);
    // The member's part of the total, kept in the record as text: 250 out of 1000 is written as 25
    // percent.
    _info->Percent = Format("{0:P}", Fraction(_info->ResNum, Hall().TotalNum()));
    Trans()["resIcon"].SetText(DataUtil::NumberFormat(_info->ResNum) + " / " + _info->Percent);
    Trans()["allotBtn"].SetActiveSelf(!_info->LockState);
    Trans()["lockBtn"].SetActiveSelf(_info->LockState);
  }

 private:
  void OnAllotClick() {
    HOTFIX(this);
    if (auto* popup = UIMgr::Instance()->PushUI<ResTowerAllotSingleWnd>(
            GameDefine::UIPathDefine::ResTowerAllotSingleWnd, UIMgr::Layer::UI))
      popup->SetAction(_info->ResNum, {this, &AllotUnit::OnAllotted});
  }
  void OnAllotted(int amount) {
    HOTFIX(this, amount);
    // The lock and the amount are set before Refresh, which picks the button by LockState, and
    // before the notice, whose listener adds up the amounts anew.
    _info->LockState = true;
    _info->ResNum = amount;
    Refresh();
    AppFacade::Instance()->SendNotification(ResTowerNotifyPublic::OnAllotNumSelectChange);
  }

  AllotInfoPtr _info;
};
KORV_COMPONENT(AllotUnit)

// The members of one grade. Their rows are made when it is first unfolded.
class AllotGroup : public FindNoder {
 public:
  Callbacks<> OnArrowEvent;

  void OnInit() override {
    HOTFIX(this);
    Trans()["di/arrow"].SetOnClick({this, &AllotGroup::OnArrowClick});
  }
  void InitView(int rank, std::vector<AllotInfoPtr> members) {
    HOTFIX(this, rank, members);
    _datas = std::move(members);
    Trans()["rnBG/rn"].SetText(Format("R{0}", rank));
    Trans()["di/rnText"].SetActiveSelf(false);
    Trans()["di/onlineRate"].SetText(_datas.empty() ? "0/0" : std::to_string(_datas.size()));
  }
  // A group that was never unfolded has no rows to redraw. It loses nothing by that, since Bind
  // reads the records as they stand when the rows are made.
  void RefreshUnits() {
    HOTFIX(this);
    for (auto& unit : _units)
      if (unit) unit->Refresh();
  }

 private:
  void OnArrowClick() {
    HOTFIX(this);
    _opened = !_opened;
    // The first tap makes the rows; later taps only show or hide them. A grade without members
    // stays without rows.
    if (_units.empty())
      for (const AllotInfoPtr& member : _datas)
        if (auto* unit = Nodes::Copy<AllotUnit>(Trans()["grid/allotUnit"], Trans()["grid"])) {
          unit->Bind(member);
          _units.push_back(unit);
        }
    for (auto& unit : _units)
      if (unit) unit->Object()->SetActive(_opened);
    // The order matters: rows are shown or hidden first, then the grid is laid out and the
    // wrapping widget updated, and only then does the event let the window arrange the whole table
    // around the group's new size.
    Nodes::LayOut(Trans()["grid"]);
    GameExtensions::UpdateWrapWidget(Object()->Get<Widget>());
    Nodes::Turn(Trans()["di/arrow"], _opened ? -90 : 0);
    OnArrowEvent();
  }

  bool _opened = false;
  std::vector<Ref<AllotUnit>> _units;
  std::vector<AllotInfoPtr> _datas;
};
KORV_COMPONENT(AllotGroup)

// ---- the window ----

KORV_COMPONENT(ResTowerAllotCtrlWnd)

void ResTowerAllotCtrlWnd::OnInit() {
  HOTFIX(this);
  ResTowerPage::OnInit();
  Relay("allotBtn", AvergAllotEvent);
  Trans()["quickAllotBtn"].SetOnClick({this, &ResTowerAllotCtrlWnd::OnSendClick});
  SetCaptions(
      Trans(),
      {{"Top/NameLabel", "ResTowerHall"}, {"allotBtn", "AverageAllocation"}, {"quickAllotBtn", "DetermineAllocation"}});
  Trans()["aliveTextLabel"].SetText(UIUtil::XLAT("AllRes") + ":");
  Trans()["edTextLabel"].SetText(ToColor(UIUtil::XLAT("PartRes") + ":", "b5b5b5"));
}

void ResTowerAllotCtrlWnd::InitView(const std::vector<AllotInfoPtr>& members) {
  HOTFIX(this, members);
  for (const char* line : {"aliveTextLabel", "edTextLabel"}) Trans()[line].SetSpriteName(Hall().ResIcon());
  Trans()["aliveTextLabel/resIcon/allotNumLabel"].SetText(DataUtil::NumberFormat(Hall().TotalNum()));
  UpdateEdNum();

  std::map<int, std::vector<AllotInfoPtr>> byGrade;
  // A grade outside R1 to R5 is logged and gets no row here. The record itself stays in the
  // mediator's list.
  for (const AllotInfoPtr& member : members)
    if (member->GradeId >= UnionRGrade::R1 && member->GradeId <= UnionRGrade::R5)
      byGrade[member->GradeId].push_back(member);
    else
      Debuger::LogError("normal grade id not find-->{0}", member->GradeId);
  int grade = UnionRGrade::R5;
  // The table's children are taken in their order in the scene: the first becomes R5, the next R4
  // and so on down, so moving them in the layout changes which grade they show.
  for (SceneObject* child : Trans()["scrollViewBg/scrollView/table"].gameObject()->Children()) {
    auto* group = ComUtil::GetSafeComponent<AllotGroup>(child);
    // The printed number is counted from R1, which gives 1. Indexing the map makes an empty list
    // for a grade that nobody holds.
    group->InitView(grade - UnionRGrade::R1 + 1, byGrade[grade]);
    group->OnArrowEvent.Set({this, &ResTowerAllotCtrlWnd::OnGroupFolded});
    _groups.push_back(group);
    --grade;
  }
  OnGroupFolded();
}

void ResTowerAllotCtrlWnd::RefreshUnits() {
  HOTFIX(this);
  for (auto& group : _groups)
    if (group) group->RefreshUnits();
}

void ResTowerAllotCtrlWnd::UpdateEdNum() {
  HOTFIX(this);
  Trans()["edTextLabel/resIcon/edNumLabel"].SetText(DataUtil::NumberFormat(Allotment().EdAllotNum()));
}

// Runs at the end of InitView and after each fold, because both change what the table has to fit.
void ResTowerAllotCtrlWnd::OnGroupFolded() {
  HOTFIX(this);
  Nodes::ShowFromStart(Trans()["scrollViewBg/scrollView/table"], Trans()["scrollViewBg/scrollView"]);
}

void ResTowerAllotCtrlWnd::OnSendClick() {
  HOTFIX(this);
  // With nothing given out there is nothing to confirm, so no question is asked.
  if (!Allotment().EdAllotNum()) return;
  const auto send = [this] {
    Allotment().SendAllotment();
    OnCloseBtnClick();
  };
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("Allocation_Remind")).OnConfirm({this, send});
}

// ---- the shares ----

KORV_MEDIATOR(ResTowerAllotCtrlMediator)

ResTowerAllotCtrlMediator::ResTowerAllotCtrlMediator() {
  On(ResTowerNotifyPublic::OpenResTowerAllotCtrlWnd, &ResTowerAllotCtrlMediator::OpenWindow);
  On(ResTowerNotifyPublic::OnAllotNumSelectChange, &ResTowerAllotCtrlMediator::OnAllotNumSelectChange);
  On(ResTowerNotifyPublic::ResTowerMemberResp, &ResTowerAllotCtrlMediator::OpenWindowResp);
}

void ResTowerAllotCtrlMediator::OpenWindow() {
  HOTFIX(this);
  // Only the request goes out here; the window opens when the members arrive. Without a tapped
  // tower nothing is sent.
  if (const auto* tower = TappedResTower()) ResTowerProxy::Instance()->SendMenberReq(tower->EntityVO()->ServerID());
}

void ResTowerAllotCtrlMediator::OpenWindowResp(const PB::Proto::ResTowerMemberResp& resp) {
  HOTFIX(this, resp);
  // A reply that arrives while the window is open is dropped, since taking it would replace the
  // records and lose the amounts already set.
  if (View()) return;
  towerID_ = resp.tower_id();
  PersonMaxLimit = resp.limit();
  AllotInfos.clear();
  // Amount and lock are left at their defaults, so the members start with 0 and unlocked.
  for (auto& member : resp.members())
    AllotInfos.push_back(std::make_shared<AllotInfo>(AllotInfo{.Pid = member.pid(),
                                                               .Pname = member.name(),
                                                               .Level = member.castle_lv(),
                                                               .Power = member.power(),
                                                               .GradeId = member.grade()}));
  // Members of equal power keep the order of the reply. InitView fills the grades in this order,
  // so each group is sorted by power too.
  std::ranges::stable_sort(AllotInfos, std::greater(), &AllotInfo::Power);
  if (!OpenOnce(GameDefine::UIPathDefine::ResTowerAllotCtrlWnd, UIMgr::Layer::UI)) return;
  Hear(ResTowerAllotCtrlWnd::AvergAllotEvent, &ResTowerAllotCtrlMediator::OnAvergAllot);
  View()->InitView(AllotInfos);
}

int ResTowerAllotCtrlMediator::PersonMinLimit() const {
  HOTFIX(this);
  return WholeNearest(float(Hall().TotalNum()) * _personMinRate);
}

// The sum is 64 bits wide because many int amounts together can exceed an int.
int64_t ResTowerAllotCtrlMediator::EdAllotNum() const {
  HOTFIX(this);
  int64_t given = 0;
  for (const AllotInfoPtr& member : AllotInfos) given += member->ResNum;
  return given;
}

// Counts only locked amounts as allotted. What an earlier even share gave is still part of the
// remainder, so pressing the button again doesn't shrink the shares.
void ResTowerAllotCtrlMediator::GetAllotDetail(int64_t& allotted, int64_t& remaining) const {
  HOTFIX(this, allotted, remaining);
  allotted = 0;
  for (const AllotInfoPtr& member : AllotInfos)
    if (member->LockState) allotted += member->ResNum;
  remaining = AllotInfos.empty() ? 0 : Hall().TotalNum() - allotted;
}

// What doesn't divide stays in the hall.
void ResTowerAllotCtrlMediator::OnAvergAllot() {
  HOTFIX(this);
  const int64_t unset = std::ranges::count(AllotInfos, false, &AllotInfo::LockState);
  // With everybody locked there is no one to share among, and the division below would be by zero.
  if (!unset) return;
  int64_t allotted = 0, remaining = 0;
  GetAllotDetail(allotted, remaining);
  // With 900 remaining and 7 unlocked members, 900 / 7 gives 128 each and 4 stay over; a limit of
  // 100 would cut that to 100. The limit is applied in 64 bits, before the value is narrowed to
  // int.
  const int share = std::max(Whole(std::min<int64_t>(remaining / unset, PersonMaxLimit)), PersonMinLimit());
  // The lock stays off, so these amounts are worked out afresh at the next press.
  for (const AllotInfoPtr& member : AllotInfos)
    if (!member->LockState) member->ResNum = share;
  View()->RefreshUnits();
  View()->UpdateEdNum();
}

void ResTowerAllotCtrlMediator::OnAllotNumSelectChange() {
  HOTFIX(this);
  // The notice can arrive without an open window, hence the check.
  if (View()) View()->UpdateEdNum();
}

void ResTowerAllotCtrlMediator::SendAllotment() {
  HOTFIX(this);
  std::vector<PB::Proto::AttrKV> amounts;
  // Members without an amount are sent as well, with 0.
  for (const AllotInfoPtr& member : AllotInfos) {
    amounts.emplace_back().set_id(member->Pid);
    amounts.back().set_value(member->ResNum);
  }
  ResTowerProxy::Instance()->SendResTowerEnsureAllotReq(towerID_, amounts);
}

// ---- one member's amount ----

KORV_COMPONENT(ResTowerAllotSingleWnd)

void ResTowerAllotSingleWnd::OnInit() {
  HOTFIX(this);
  _sliderCmp = Trans()["CommonSlider"].GetComponent<CommonSliderCmp>();
  Trans()["EnsureBtn"].SetOnClick({this, &ResTowerAllotSingleWnd::OnEnsureClick});
  SetCaptions(Trans(), {{"nameLab", "ResAllocation"}, {"totalTextLabel", "AllRes"}, {"targetTextLabel", "PartRes"}});
  SetCaptions(Trans(), {{"EnsureBtn", "DetermineAllocation"}}, CaptionStyle::BoldCapitals);
}

void ResTowerAllotSingleWnd::OnPreClose() {
  HOTFIX(this);
  slid_.Clear();
}

void ResTowerAllotSingleWnd::SetAction(int currentNum, Delegate<void(int)> fromAction) {
  HOTFIX(this, currentNum, fromAction);
  if (!_sliderCmp) return;
  _onEnsureAction = std::move(fromAction);
  // The member's own amount is already in the given sum, so it is added back. With a total of 1000
  // and 700 given, 200 of it to him, he can have 1000 - 700 + 200 = 500.
  const int available = Whole(Hall().TotalNum() - Allotment().EdAllotNum() + currentNum);
  const int most = std::min(Allotment().PersonMaxLimit, available);
  int least = std::max(Allotment().PersonMinLimit(), 0);
  if (currentNum) least = std::min(least, available);
  for (const char* line : {"totalTextLabel", "targetTextLabel"}) Trans()[line].SetSpriteName(Hall().ResIcon());
  Trans()["totalTextLabel/resIcon/totalNumLabel"].SetText(DataUtil::NumberFormat(most));

  // The old subscription goes before the range is changed, so OnValueChange isn't called with a
  // half-set slider. It is added again afterwards, and the label is then drawn once by hand.
  slid_.Clear();
  _sliderCmp->SetMinValue(least);
  _sliderCmp->SetMaxValue(most);
  // A member without an amount starts in the middle of the range: between 100 and 300 that is 200.
  _sliderCmp->SetDefaultValue(currentNum ? currentNum : WholeNearest((float(most) + float(least)) * 0.5f));
  slid_.Add(_sliderCmp->OnSliderChanging, {this, &ResTowerAllotSingleWnd::OnValueChange});
  OnValueChange(_sliderCmp->CurrentValue());
}

void ResTowerAllotSingleWnd::OnValueChange(int value) {
  HOTFIX(this, value);
  Trans()["targetTextLabel/resIcon/targetNumLabel"].SetText(std::to_string(value));
  // An amount below 1 greys the button.
  UIUtil::SetBtnGray(Trans()["EnsureBtn"], value < 1);
}

void ResTowerAllotSingleWnd::OnEnsureClick() {
  HOTFIX(this);
  if (!_onEnsureAction) return;
  // The callback gets the slider's value while the popup is still open; closing comes last.
  _onEnsureAction(_sliderCmp->CurrentValue());
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

}  // namespace KorvGame
