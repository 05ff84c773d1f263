// How many shards go into a magic mine.

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/OpenRequest.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/MagicMine.pb.h"
#include "ui/CommonSliderCmp.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Captions.h"

namespace KorvGame {

// Lets the player choose with a slider how many shards to put into a magic mine, and sends that
// number. The mediator passes in the missing charge, sets the limits and then starts listening to
// the slider, whose value is kept in mItemAmt until the button is clicked. The popup stays open
// until the server's answer closes it.
class InjPwrSelWnd : public Mediated<UIPopup> {
 public:
  int Margin = 0;  // the charge that is missing

  void OnInit() override {
    HOTFIX(this);
    mSlider = Trans()["comSlider"].GetComponent<CommonSliderCmp>();
    Trans()["useBtn"].SetOnClick({this, [this] {
                                    // The request goes out only if charging_ lets a new one begin.
                                    if (charging_.Begin()) MapUnionProxy::Instance()->SendPowerIntoReq(mItemAmt);
                                  }});
  }

  void InitSlider() {
    HOTFIX(this);
    SetSliderLimit();
    // Called directly because the slider may have no listener yet. It sets the amount to 0 and
    // grays the button.
    OnValChange(0);
  }
  void InitView() {
    HOTFIX(this);
    auto* mine = MagicMineDataMgr::Instance();
    const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(mine->PowerIntoItemID());
    if (!item) return Debuger::LogError("InitView No Find Item Data:{0}", mine->PowerIntoItemID());
    Trans()["blockItem/Icon"].SetSpriteName(item->icon());
    Trans()["blockItem/CountBg/CountLab"].SetText(std::to_string(mine->PowerIntoItemCount()));
    SetCaptions(Trans(), {{"titleLbl", item->name().c_str()}, {"useBtn/Label", "Use"}}, CaptionStyle::BoldCapitals);
    SetCaptions(Trans(), {{"tipLbl", "PropSpeedText11"}, {"descLbl", item->txt().c_str()}});
  }
  void RegSliderEvent() {
    HOTFIX(this);
    // The popup can be set up again while it is open; without this a second listener would be
    // added to the first.
    UnRegSliderEvent();
    if (mSlider) slid_.Add(mSlider->OnSliderChanging, {this, &InjPwrSelWnd::OnValChange});
  }
  void UnRegSliderEvent() {
    HOTFIX(this);
    slid_.Clear();
  }

 private:
  void SetSliderLimit() {
    HOTFIX(this);
    if (!mSlider) return;
    // One shard counts as one unit of charge, so the smaller number wins: with 70 missing and 25
    // held, the slider ends at 25.
    mSlider->SetMaxValue(std::min(Margin, MagicMineDataMgr::Instance()->PowerIntoItemCount()));
    mSlider->SetMinValue(0);
    mSlider->SetDefaultValue(0);
  }
  void OnValChange(int Val) {
    HOTFIX(this, Val);
    mItemAmt = Val;
    UIUtil::SetBtnGray(Trans()["useBtn"], Val == 0);
  }

  Ref<CommonSliderCmp> mSlider;
  int mItemAmt = 0;
  Subscriptions slid_;
  OpenRequest charging_;  // its answer closes the popup
};
KORV_COMPONENT(InjPwrSelWnd)

class InjPWRSelMed : public WindowMediator<InjPWRSelMed, InjPwrSelWnd> {
 public:
  InjPWRSelMed() {
    On(MapNotifyPublic::ShowInjPwrSelWnd, &InjPWRSelMed::HandleShowInjPwrSelWnd);
    On(MapNetNotifyPublic::MsgPowerIntoResp, &InjPWRSelMed::HandleInjPwrResp);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The listener is removed while the view can still be reached, before the base class closes
    // it.
    if (View()) View()->UnRegSliderEvent();
    WindowMediator::OnPreClose();
  }

 private:
  void HandleShowInjPwrSelWnd(int Margin) {
    HOTFIX(this, Margin);
    OpenOnce(GameDefine::UIPathDefine::InjPwrSelWindow, UIMgr::Layer::UI);
    if (!View()) return;
    // Margin must be set before InitSlider, which takes the limit from it. Listening starts last,
    // so that on a fresh popup setting the limits calls no handler.
    View()->Margin = Margin;
    View()->InitSlider();
    View()->InitView();
    View()->RegSliderEvent();
  }
  // Closes on the answer whatever it says; the charge window's mediator hears the same notice and
  // shows the result.
  void HandleInjPwrResp() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(InjPWRSelMed)

}  // namespace KorvGame
