#pragma once
// The leader shares out a tower's tax: evenly, or member by member. Nothing of it is known to the server until he sends
// it.

#include "alliance/towers/ResTowerWindows.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

namespace PB::Proto {
class ResTowerMemberResp;
}
class AllotGroup;

// One member's share.
struct AllotInfo {
  int Pid = 0;
  std::string Pname;
  int Level = 0;  // of his castle
  int ResNum = 0;
  std::string Percent;
  int Power = 0, GradeId = 0;
  bool Online = false;
  bool LockState = false;  // it was set by hand: the even share leaves it alone
};
using AllotInfoPtr = std::shared_ptr<AllotInfo>;

class ResTowerAllotCtrlWnd : public ResTowerPage {
 public:
  static constexpr Notice<> AvergAllotEvent{"AvergAllotEvent"};

  void OnInit() override;
  void InitView(const std::vector<AllotInfoPtr>& members);
  void RefreshUnits();
  void UpdateEdNum();

 private:
  void OnGroupFolded();
  void OnSendClick();

  std::vector<Ref<AllotGroup>> _groups;  // from R5 down
};

class ResTowerAllotCtrlMediator : public WindowMediator<ResTowerAllotCtrlMediator, ResTowerAllotCtrlWnd> {
 public:
  ResTowerAllotCtrlMediator();

  std::vector<AllotInfoPtr> AllotInfos;  // the mightiest first
  int PersonMaxLimit = 0;
  int PersonMinLimit() const;
  int64_t EdAllotNum() const;                                        // given so far
  void GetAllotDetail(int64_t& allotted, int64_t& remaining) const;  // by hand, and what that leaves

  void OpenWindowResp(const PB::Proto::ResTowerMemberResp& resp);
  void SendAllotment();

 private:
  void OpenWindow();
  void OnAllotNumSelectChange();
  void OnAvergAllot();

  float _personMinRate = 0;
  int towerID_ = 0;  // the one that the members were listed for, whatever is tapped later
};

// One member's amount.
class ResTowerAllotSingleWnd : public UIPopup {
 public:
  void OnInit() override;
  void OnPreClose() override;
  void SetAction(int currentNum, Delegate<void(int)> fromAction);

 private:
  void OnValueChange(int value);
  void OnEnsureClick();

  Ref<class CommonSliderCmp> _sliderCmp;
  Delegate<void(int)> _onEnsureAction;
  Subscriptions slid_;
};

}  // namespace KorvGame
