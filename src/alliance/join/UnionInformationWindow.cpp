// The public sheet of any alliance, with the way in.

#include "alliance/UnionWindow.h"
#include "core/OpenRequest.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/Union.pb.h"
#include "state/UserDataMgr.h"
#include "util/DataUtil.h"

namespace KorvGame {

using PB::Proto::UnionInformation;

// Shows one alliance's details and lets the player apply to it or join it. Asking for the sheet
// only sends a request; the window opens, or comes to the front, when the answer arrives. The
// mediator keeps that answer, fills the view from it, and works out the label and greying of the
// apply button from the answer, the player's own alliance and any application still pending. The
// board button gives a toast, and the member button sends a request for the members of the
// alliance shown.
class UnionInformationWindow : public UnionFullScreen {
 public:
  enum ApplyLabel { Application = 1, Join = 2, AlreadyApplied = 3 };
  static constexpr Notice<> apply_for_join{"apply_for_join"}, board_btn{"board_btn"},
      union_member_info{"union_member_info"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("bgTex/Top", "AllianceInformation");
    Relay("bgTex/applyForJoinBtn", apply_for_join);
    Relay("bgTex/bodyBgSpr/boardBtn", board_btn);
    Relay("bgTex/bodyBgSpr/memberBtn", union_member_info);
    Trans()["bgTex/bodyBgSpr/manifestoSpr/translateBtn"].SetOnClick({this, &UnionInformationWindow::Translate});
    Caption(Trans()["bgTex/bodyBgSpr/boardBtn/boardLbl"], "MessageBoard");
    Caption(Trans()["bgTex/bodyBgSpr/memberBtn/memberLbl"], "AllianceMember02");
  }
  void InitView(const UnionInformation& info) {
    HOTFIX(this, info);
    const UITransform& sheet = Trans()["bgTex/bodyBgSpr"];
    sheet["nameSpr/nameLbl"].SetText(Format("[B]{0}[-]", UnionFullName(info.short_name(), info.name())));
    sheet["powerLbl"].SetText(DataUtil::NumberFormat(info.power()));
    sheet["iconSpr"].SetSpriteName(UnionDataMgr::GetFlagNameOrDefault(info.flag()));
    sheet["unioncitySpr/unionSpr/unionLvLbl"].SetText(Format("Lv:{0}", info.union_lv()));
    sheet["unionNumSpr/unionSpr/unionNumLbl"].SetText(Format("{0}/{1}", info.members(), info.max_num()));
    // The declaration goes through _declaration rather than straight to the label, so that
    // Translate can later switch what is shown there.
    _declaration.Show(sheet["manifestoSpr/mainfestoLbl"], info.bugle());
  }
  void InitApplyForJoinLbl(int index) {
    HOTFIX(this, index);
    constexpr const char* kKeys[] = {"Application", "Join", "AlreadyApplied"};
    // The enum starts at 1 and the array at 0, so AlreadyApplied, 3, picks kKeys[2]. Both must
    // keep the same order. An index outside the range leaves the caption as it was.
    if (index >= Application && index <= AlreadyApplied)
      Caption(Trans()["bgTex/applyForJoinBtn/applyForJoinLbl"], kKeys[index - Application], CaptionStyle::BoldCapitals);
  }
  void GrayApplyForJoinBtn(bool gray = true) {
    HOTFIX(this, gray);
    UIUtil::SetBtnGray(Trans()["bgTex/applyForJoinBtn"], gray);
  }

 private:
  void Translate() {
    HOTFIX(this);
    _declaration.Switch();
  }

  UnionTranslation _declaration;
};
KORV_COMPONENT(UnionInformationWindow)

class UnionInformationMediator : public WindowMediator<UnionInformationMediator, UnionInformationWindow> {
 public:
  UnionInformationMediator() {
    On(UnionNotifyPublic::SHOW_UNION_INFORMATION, &UnionInformationMediator::OpenWnd);
    On(UnionNotifyPublic::UNION_INFORMATION_RESP, &UnionInformationMediator::InformationResp);
  }

 private:
  void OpenWnd(int unionId) {
    HOTFIX(this, unionId);
    // An answer may open the window only once this is set: while it is 0 and no window is open,
    // InformationResp drops what arrives.
    union_id = unionId;
    UnionProxy::Instance()->SendUnionInformationReq(unionId);
  }
  void InformationResp(const UnionInformation& information) {
    HOTFIX(this, information);
    if (View()) {
      RaiseView();
    } else {
      if (!union_id || !OpenOnce(GameDefine::UIPathDefine::UnionInformationPanel, UIMgr::Layer::UI)) return;
      // Listeners are added only on a fresh opening; a window that is merely raised has them
      // already.
      Hear(UnionInformationWindow::apply_for_join, &UnionInformationMediator::OnApplyForJoin);
      Hear(UnionInformationWindow::board_btn, &UnionInformationMediator::OnBoardBtn);
      Hear(UnionInformationWindow::union_member_info, &UnionInformationMediator::OnUnionMmemberBtn);
    }
    // OpenWnd may have been called for another alliance before this answer came, so the id is
    // taken from the request's own field, with the current one as fallback. Applying and listing
    // members both use it.
    union_id = Net::Answered(&PB::Proto::UnionInformationReq::union_id, union_id);
    // Must come before ShowJudgeBtn, which would otherwise still count the earlier application as
    // pending for the sheet now shown.
    _application.End();
    info = information;
    View()->InitView(info);
    ShowJudgeBtn();
  }
  void ShowJudgeBtn() {
    HOTFIX(this);
    using W = UnionInformationWindow;
    // This also serves as the callback of _application, which may run after the window has closed.
    if (!View()) return;
    const bool mayEnter = info.is_requirement() && !UserDataMgr::Instance()->UnionID();
    // Take an alliance that checks applications and a player who may enter. Before the tap the
    // label is Application and the button is active; once _application is open, waits is true, the
    // label turns to AlreadyApplied and the button goes grey. Where nothing is checked the label
    // stays Join, and only the greying shows that a request is under way.
    const bool waits = info.check_apply() && mayEnter && (info.is_apply() || _application.IsOpen());
    View()->InitApplyForJoinLbl(waits ? W::AlreadyApplied : info.check_apply() ? W::Application : W::Join);
    View()->GrayApplyForJoinBtn(!mayEnter || waits || _application.IsOpen());
  }
  void OnApplyForJoin() {
    HOTFIX(this);
    // MayEnter is asked only for joining directly; an application that will be checked skips it.
    if (!info.check_apply() && !UnionProxy::Instance()->MayEnter()) return;
    // A refusal by Begin stops a second request. It also has to come before the ShowJudgeBtn
    // below, which reads IsOpen to grey the button.
    if (!_application.Begin({this, &UnionInformationMediator::ShowJudgeBtn})) return;
    UnionProxy::Instance()->SendApplyReq(union_id);
    ShowJudgeBtn();
  }
  void OnBoardBtn() {
    HOTFIX(this);
    ToastOfKey("WishingNotOpen");
  }
  void OnUnionMmemberBtn() {
    HOTFIX(this);
    UnionProxy::Instance()->SendUnionMemberReq(union_id);
  }

  int union_id = 0;
  UnionInformation info;
  OpenRequest _application;
};
KORV_MEDIATOR(UnionInformationMediator)

}  // namespace KorvGame
