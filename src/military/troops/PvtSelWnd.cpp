// Chooses who goes to the hidden valley: kind by kind, the same share of all, or the best first.

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/PvtSoldierProxy.h"
#include "ui/AmountPicker.h"
#include "ui/LocalizationMgr.h"
#include "ui/UITitle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One kind of soldier with its amount. A change by the player goes from the picker through Refresh
// out to the manager; a change made by the manager comes back in through QucikBtnUpdateView.
class PvtSelItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    amount_.Bind(Trans()["slider"], Trans()["decBtn"], Trans()["incBtn"], {this, &PvtSelItem::Refresh},
                 [this] { return PvtSoldierMgr::Instance()->GetSurplus(ID); });
  }
  void Init(int id, int top) {
    HOTFIX(this, id, top);
    ID = id;
    Top = top;
    // Set before the data lookup, so a kind without a data row still has its limits.
    amount_.SetRange(0, Top);
    const auto row = PvtSoldierMgr::ST()->GetData(id);
    if (!row) return;
    Trans()["soldierSpr"].SetSpriteName(row->icon());
    Trans()["nameLbl"].SetText(UIUtil::XLAT(row->name()));
    Trans()["lvLbl"].SetText(std::to_string(row->lv()));
  }
  // Takes the amount from the manager and sends no notice, since the manager already holds that
  // number.
  void QucikBtnUpdateView() {
    HOTFIX(this);
    selAmt = PvtSoldierMgr::Instance()->GetSoldierIdNum(ID);
    RefreshView();
  }

 private:
  void Refresh(int amount) {
    HOTFIX(this, amount);
    selAmt = amount;
    BroadMsg();
    RefreshView();
  }
  void BroadMsg() {
    HOTFIX(this);
    // PvtSelMediator watches this notice, hands the amount to the manager and then redraws the
    // total and the button.
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_PRIVATE_SOLDIER_AMT, {ID, selAmt});
  }
  void RefreshView() {
    HOTFIX(this);
    Trans()["amtSpr/lbl"].SetText(std::to_string(selAmt));
    amount_.Place(selAmt);
  }

  AmountPicker amount_;
  int ID = 0, Top = 0, selAmt = 0;
};
KORV_COMPONENT(PvtSelItem)

class PvtSelWnd : public Mediated<UIFullScreen> {
 public:
  static constexpr Notice<> msg_private{"msg_private"};

  void OnInit() override {
    HOTFIX(this);
    SetTitleName("containerTop/nameLbl", UITitle::PvtSel);
    BindTitleBar("containerTop/backBtn", "containerTop/closeBtn");
    Relay("containerBottom/pvtBtn", msg_private);
    Trans()["containerBottom/quickBtn"].SetOnClick({this, &PvtSelWnd::OnQuickBtnClick});
    Trans()[slider].SetSliderOnChange({this, &PvtSelWnd::OnSliderFastSelect});
    Nodes::OnEveryTap(Trans()["containerBottom/incBtn"], {this, [this] { ChangeRatio(+0.01f); }});
    Nodes::OnEveryTap(Trans()["containerBottom/decBtn"], {this, [this] { ChangeRatio(-0.01f); }});
  }
  void Started() override {
    HOTFIX(this);
    Trans()["containerBottom/pvtBtn/lbl"].SetText(UIUtil::XLAT("hiddenSoldier02"));
    Trans()["containerBottom/quickBtn/lbl"].SetText(UIUtil::XLAT("FastSelect"));
    UpdateAllItemView();
  }

  void RefreshView() {
    HOTFIX(this);
    // items is emptied before the old rows are destroyed, and they go at once, so the grid is not
    // laid out with old and new rows together.
    for (auto& item : std::exchange(items, {}))
      if (item) item->Object()->DestroyNow();
    for (const PvtSelVO* entry : PvtSoldierMgr::Instance()->GetSortedLst()) {
      // A failed copy is stored as an empty entry, which is why the loops over items test each
      // one.
      items.push_back(Nodes::Copy<PvtSelItem>(Trans()["scrollview/grid/itemSel"], Trans()["scrollview/grid"]));
      if (items.back()) items.back()->Init(entry->ID, entry->Top);
    }
    Nodes::ShowFromStart(Trans()["scrollview/grid"], Trans()["scrollview"]);
  }
  void RefreshPropView() {
    HOTFIX(this);
    auto* mgr = PvtSoldierMgr::Instance();
    // Without a VO the limit is shown as 0.
    Trans()["containerTop/containerInfo/containerProp/propLbl"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}/{1}", mgr->GetSelTotalAmt(), mgr->VO ? mgr->VO->Prop.max() : 0));
  }
  void RefreshBtnState() {
    HOTFIX(this);
    UIUtil::SetButtonGray(Trans()["containerBottom/pvtBtn"], !PvtSoldierMgr::Instance()->GetSelState());
  }

 private:
  static constexpr const char* slider = "containerBottom/slider";

  void OnSliderFastSelect() {
    HOTFIX(this);
    // A step of 0 applies the value the slider already has, so dragging and the step buttons share
    // one path.
    ChangeRatio(0);
  }
  void ChangeRatio(float by) {
    HOTFIX(this, by);
    // The slider takes the ratio that the manager returns, not the sum passed in: at 0.40 a tap on
    // the plus button asks for 0.41, and the answer decides what is shown.
    SetSliderValue(PvtSoldierMgr::Instance()->RatioCahngeSoldier(Trans()[slider].sliderValue() + by));
    UpdateAllItemView();
  }
  void OnQuickBtnClick() {
    HOTFIX(this);
    // The fill below is no even share of all soldiers, so the slider goes to 0 instead of showing
    // a percentage that no longer applies.
    SetSliderValue(0);
    PvtSoldierMgr::Instance()->InitSelectedSoldiersWithMaxMarhcingNum();
    UpdateAllItemView();
  }
  void SetSliderValue(float ratio) {
    HOTFIX(this, ratio);
    Nodes::MoveSlider(Trans()[slider], ratio);
    // Rounded to the nearest whole percent, so 0.256 reads 26%.
    Trans()[slider]["lbl"].SetText(Format("{0}%", WholeNearest(ratio * 100)));
  }
  // For changes that touch many kinds at once: the manager must be up to date first, as the rows,
  // the button and the total are all read from it.
  void UpdateAllItemView() {
    HOTFIX(this);
    for (auto& item : items)
      if (item) item->QucikBtnUpdateView();
    RefreshBtnState();
    RefreshPropView();
  }

  std::vector<Ref<PvtSelItem>> items;
};
KORV_COMPONENT(PvtSelWnd)

class PvtSelMediator : public WindowMediator<PvtSelMediator, PvtSelWnd> {
 public:
  PvtSelMediator() { On(NotifyPublic::SHOW_PRIVATE_SELECT_WIN, &PvtSelMediator::HandleShowWnd); }

 private:
  void HandleShowWnd() {
    HOTFIX(this);
    // A second request while the window is open changes nothing, so the current selection is kept.
    if (View()) return;
    // Comes before the opening because the window fills its rows and total from the manager.
    PvtSoldierMgr::Instance()->UpdateDict();
    if (!OpenOnce(GameDefine::UIPathDefine::PVT_SEL_WND, UIMgr::Layer::UI)) return;
    Hear(PvtSelWnd::msg_private, &PvtSelMediator::OnPvtBtnClick);
    Watch(NotifyPublic::UPDATE_PRIVATE_SOLDIER_AMT, &PvtSelMediator::OnUpdateItem);
    View()->RefreshView();
  }
  void OnUpdateItem(const PvtItemVO& item) {
    HOTFIX(this, item);
    // Recorded before the view is tested, so the amount is kept even if the window has gone.
    PvtSoldierMgr::Instance()->UpdateSelAmt(item);
    if (!View()) return;
    // Only the total and the button are redrawn; the row that sent the notice redraws itself.
    View()->RefreshPropView();
    View()->RefreshBtnState();
  }
  void OnPvtBtnClick() {
    HOTFIX(this);
    CloseView();
    // Takes nothing from the window, which is why it can follow the closing.
    PvtSoldierProxy::Instance()->SendPvtSoldierReq();
  }
};
KORV_MEDIATOR(PvtSelMediator)

}  // namespace KorvGame
