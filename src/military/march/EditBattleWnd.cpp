// Edits the three troop presets. All that is chosen here lies in EditBattleMgr.

#include "core/NotifyPublic.h"
#include "military/march/MarchRows.h"
#include "model/military/EditBattleProxy.h"
#include "model/player/LionDataCenter.h"
#include "ui/WindowMediator.h"
#include "util/Parse.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One kind.
class EBSoldierItem : public SoldierAmountRow {
 public:
  void Init(const MarchSoliderInfoVO& kind);
  void OnInitEvent() override;
  void Enabled() override;
  void Disabled() override;

 private:
  // The row holds no object of its own. It looks its kind up by id each time, so after a change of
  // preset it reads and writes the current data.
  MarchSoliderInfoVOPtr CurVO() const;
  void InitView();
  void InitBase();
  void Refresh();
  bool IsExecVolProc(int amount);  // true when that is too many; it has all that is left then
  void Ask(int amount);
  void OnIncBtnClick();
  void OnDecBtnClick();
  void OnType();
  void OnSliderChange();

  int mID = 0;
  Subscriptions heard_;
};

void EBSoldierItem::OnInitEvent() {
  HOTFIX(this);
  BindControls({this, &EBSoldierItem::OnDecBtnClick}, {this, &EBSoldierItem::OnIncBtnClick},
               {this, &EBSoldierItem::OnSliderChange}, {this, &EBSoldierItem::OnType},
               {this, &EBSoldierItem::InitBase});
}

void EBSoldierItem::Enabled() {
  HOTFIX(this);
  // Another preset was chosen. The ids stay the same, so the row only has to show its kind again
  // with the new number.
  heard_.Add(NotifyPublic::EDIT_BATTLE_SECONDARY, {this, [this] { InitView(), InitBase(); }});
}

void EBSoldierItem::Disabled() {
  HOTFIX(this);
  heard_.Clear();
}

MarchSoliderInfoVOPtr EBSoldierItem::CurVO() const {
  HOTFIX(this);
  return EditBattleMgr::Instance()->GetSoldier(mID);
}

void EBSoldierItem::Init(const MarchSoliderInfoVO& kind) {
  HOTFIX(this, kind);
  mID = kind.ConfigID();
  if (Input* input = Trans()["InputNum"].input()) input->limit = 0;
  InitView();
  InitBase();
}

void EBSoldierItem::InitView() {
  HOTFIX(this);
  ShowKind(*CurVO());
}

void EBSoldierItem::InitBase() {
  HOTFIX(this);
  const auto kind = CurVO();
  if (Input* input = Trans()["InputNum"].input()) {
    const std::string amount = std::to_string(kind->SelectNum);
    // The amount stands in both places, so a player who empties the field still sees what is
    // chosen.
    input->SetPlaceholder(amount);
    if (!input->IsSelected()) input->SetSilently(amount);  // else somebody types there
  }
  // A kind with no soldiers is divided by 1 instead of 0 and puts the slider at 0.
  ShowPart(float(kind->SelectNum) / float(std::max(kind->TotolNum, 1)));
}

void EBSoldierItem::Refresh() {
  HOTFIX(this);
  InitBase();
  // The row doesn't know the window. The mediator hears this and has the window show the new
  // totals.
  AppFacade::Instance()->SendNotification(NotifyPublic::EB_SOLDIER_ITEM_CHANGE);
}

bool EBSoldierItem::IsExecVolProc(int amount) {
  HOTFIX(this, amount);
  const auto* presets = EditBattleMgr::Instance();
  const int others = presets->GetSelectedBut(mID);
  // The sum is made in 64 bits so that a very large amount can't overflow before it is compared.
  if (!presets->IsExceedMarchVol(int64_t(amount) + others)) return false;
  // With a volume of 1000 and 700 chosen elsewhere, asking for 400 makes 1100, and the kind gets
  // 300, or its total if that is less. If the others alone exceed the volume, the lower bound
  // makes it 0.
  CurVO()->SelectNum = std::clamp(presets->MarchVolume() - others, 0, CurVO()->TotolNum);
  return true;
}

void EBSoldierItem::Ask(int amount) {
  HOTFIX(this, amount);
  // When the volume was exceeded, the amount is already set. Otherwise it is held between 0 and
  // the total, so one less than 0 stays at 0.
  if (!IsExecVolProc(amount)) CurVO()->SelectNum = std::clamp(amount, 0, CurVO()->TotolNum);
  // This runs even when the number didn't change, so that the slider goes back from a position
  // that wasn't allowed.
  Refresh();
}

void EBSoldierItem::OnIncBtnClick() {
  HOTFIX(this);
  Ask(CurVO()->SelectNum + 1);
}

void EBSoldierItem::OnDecBtnClick() {
  HOTFIX(this);
  Ask(CurVO()->SelectNum - 1);
}

void EBSoldierItem::OnType() {
  HOTFIX(this);
  // Text that can't be read as an amount changes nothing.
  if (const auto typed = ParseAmount(Trans()["InputNum"].input()->Value()))
    Ask(std::clamp(*typed, 0, CurVO()->TotolNum));
}

// Halves go to the even neighbour.
void EBSoldierItem::OnSliderChange() {
  HOTFIX(this);
  // Only a drag counts, so the slider that ShowPart has moved doesn't come back as a new request.
  // With 5 soldiers, the middle is 2.5 and gives 2; with 7 it is 3.5 and gives 4.
  if (WasDragged()) Ask(int(std::lrint(Trans()["SliderContainer/Slider"].sliderValue() * float(CurVO()->TotolNum))));
}

// One type.
class EBTypeItem : public SoldierTypeBlock {
 public:
  void Init(const MarchSoldierTypeInfo& info, SceneObject* rowAsset) {
    HOTFIX(this, info, rowAsset);
    // The type's block makes a row for each of its kinds from the asset handed in, and each row
    // then sets itself up with Init.
    ShowKinds<EBSoldierItem>(info, rowAsset, [](auto& row, auto& kind) { row.Init(kind); });
  }
};

// ---- the window ----

class EditBattleWnd : public UIFullScreen {
 public:
  void OnInit() override;
  void OnInitEvent() override;
  void OnPreClose() override;
  void Init();
  void Refresh();

 private:
  // The order is that of the preset ids. They are used as id - 1, so the first id has to be 1 and
  // the third 3.
  static constexpr const char* kTabs[] = {"containerBottom/firstBtn", "containerBottom/secondBtn",
                                          "containerBottom/thirdBtn"};
  void Load(const char* path, Ref<SceneObject>& asset);
  void BuildList();
  void ClearList();
  void RefreshRing();
  void ActiveGroup(int id);
  void OnChecked(bool isChecked);
  void ReposMainSV();

  // The list is built only when all three are here, and ClearList empties them again.
  Ref<SceneObject> mLionRes, mTypeRes, mSoldierRes;
  Ref<MarchLionCircleView> mLionGO;  // none without a companion
  std::vector<Ref<EBTypeItem>> blocks_;
  // Cancelling it keeps loads that are still under way from reaching the window.
  LoadTicket loads_;
};
KORV_COMPONENT(EditBattleWnd)

void EditBattleWnd::OnInit() {
  HOTFIX(this);
  SetTitleName("top/titleLbl", "DefaultTroops_Grouping");
  Trans()["containerBottom/confirmBtn/lbl"].SetText(UIUtil::XLAT("Confirm", true, true));
  Trans()["attrBgSpr/amtKeyLbl"].SetText(UIUtil::XLAT("SetGroup_SubNumb"));
  Trans()["attrBgSpr/fightKeyLbl"].SetText(UIUtil::XLAT("Capacity"));
  Trans()["attrBgSpr/loadKeyLbl"].SetText(UIUtil::XLAT("BearLoad"));
}

void EditBattleWnd::OnInitEvent() {
  HOTFIX(this);
  BindTitleBar("top/backBtn", "top/closeBtn");
  Trans()["containerBottom/confirmBtn"].SetOnClick([] {
    // The presets are read when the button is tapped, so what is sent is the preset shown at that
    // moment with its current numbers.
    const auto* presets = EditBattleMgr::Instance();
    EditBattleProxy::Instance()->SendEditBattleReq(presets->CurState, presets->IsLionSelected, presets->SelSoldiers());
  });
  // The id is copied, since the loop has moved on by the time a tab is tapped.
  for (int id = EditBattleConst::KeyFirst; id <= EditBattleConst::KeyThird; ++id)
    Trans()[kTabs[id - 1]].SetOnClick({this, [this, id] { ActiveGroup(id); }});
}

void EditBattleWnd::OnPreClose() {
  HOTFIX(this);
  ClearList();
  Broadcast(PreClose);
}

void EditBattleWnd::Init() {
  HOTFIX(this);
  // Whatever an earlier opening left or is still loading goes first. The loads below take their
  // ticket after that, so they aren't cancelled with the old ones.
  ClearList();
  EditBattleMgr::Instance()->IsLionSelected = false;  // until his row says otherwise
  // The totals can be shown right away, because they don't need the rows.
  Refresh();
  Load("Prefabs/UI/Common/WorldMap/ItemMarchLionCircle", mLionRes);
  Load("Prefabs/UI/Common/WorldMap/SoldierTypeItem", mTypeRes);
  Load("Prefabs/UI/Common/ItemSoldier", mSoldierRes);
}

void EditBattleWnd::Load(const char* path, Ref<SceneObject>& asset) {
  HOTFIX(this, path, asset);
  const auto loaded = [this, &asset](AssetResource& load) {
    asset = load.resObj.As<SceneObject>();
    if (!asset) return Debuger::LogError("EditBattleWnd ResLoad Error Path=>" + load.path);
    // The assets may arrive in any order, and the last one starts the building. If one of them
    // fails, its field stays empty and no list is built.
    if (mLionRes && mTypeRes && mSoldierRes) BuildList();
  };
  ResourceMgr::Instance()->LoadAsync(path, {loads_.Current(), loaded});
}

void EditBattleWnd::BuildList() {
  HOTFIX(this);
  auto* presets = EditBattleMgr::Instance();
  SceneObject* table = Trans()["mainSV/table"].gameObject();
  // Without a current companion, mLionGO stays null and the later steps leave it out.
  if (LionDataCenter::Instance()->GetCurLion()) mLionGO = TakeRowAs<MarchLionCircleView>(mLionRes.Get(), table);
  if (mLionGO) {
    mLionGO->InitLionInfo();
    mLionGO->OnChecked = {this, &EditBattleWnd::OnChecked};
    // The saved choice goes to the manager and to the row in one step, so the two agree from the
    // start.
    mLionGO->SetCheckState(presets->IsLionSelected = presets->GetLionByGroupID(presets->CurState));
  }
  // A block that can't be made is left out, and the other types still get theirs.
  for (const MarchSoldierTypeInfo& type : presets->GetGroup())
    if (auto* block = TakeRowAs<EBTypeItem>(mTypeRes.Get(), table)) {
      blocks_.push_back(block);
      block->Init(type, mSoldierRes.Get());
    }
  // The totals are shown a second time because IsLionSelected may have changed since Init.
  Refresh();
  RefreshRing();
  ReposMainSV();
}

void EditBattleWnd::ClearList() {
  HOTFIX(this);
  // This comes before the assets are dropped. A late arrival could otherwise fill the fields again
  // and build a second list.
  loads_.Cancel();
  mLionRes = mTypeRes = mSoldierRes = nullptr;
  // The members are emptied before the rows are handed back, so nothing here still refers to a row
  // that has been returned.
  GiveRowBack(std::exchange(mLionGO, nullptr).Get());
  for (auto& block : std::exchange(blocks_, {})) GiveRowBack(block.Get());
}

void EditBattleWnd::Refresh() {
  HOTFIX(this);
  const auto* presets = EditBattleMgr::Instance();
  Trans()["attrBgSpr/amtValLbl"].SetText(Format("{0}/{1}", presets->SoldierSelAmt(), presets->MarchVolume()));
  Trans()["attrBgSpr/fightValLbl"].SetText(std::to_string(presets->TotalFight()));
  Trans()["attrBgSpr/loadValLbl"].SetText(std::to_string(presets->TotalLoad()));
}

void EditBattleWnd::RefreshRing() {
  HOTFIX(this);
  const int state = EditBattleMgr::Instance()->CurState;
  // Any state other than the first two puts the ring on the third tab, so one of the tabs is
  // always marked.
  const int shown =
      state == EditBattleConst::KeyFirst || state == EditBattleConst::KeySecond ? state : EditBattleConst::KeyThird;
  for (int id = EditBattleConst::KeyFirst; id <= EditBattleConst::KeyThird; ++id)
    Trans()[kTabs[id - 1]]["ringSpr"].SetActiveSelf(id == shown);
}

// What was not saved is dropped.
void EditBattleWnd::ActiveGroup(int id) {
  HOTFIX(this, id);
  auto* presets = EditBattleMgr::Instance();
  // The new id is stored and compared with the old one in the same step. Tapping the current tab
  // therefore ends here and keeps the unsaved numbers.
  if (std::exchange(presets->CurState, id) == id) return;
  RefreshRing();
  if (mLionGO) mLionGO->SetCheckState(presets->GetLionByGroupID(id));
  // The numbers of the new preset must be in place before the broadcast, because the rows read
  // them as soon as they hear it. The window's totals come last for the same reason.
  presets->RefreshCtrlDict(id);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::EDIT_BATTLE_SECONDARY);
  Refresh();
}

void EditBattleWnd::OnChecked(bool isChecked) {
  HOTFIX(this, isChecked);
  // The flag is set before the totals are shown, and it is also what the confirm button sends.
  EditBattleMgr::Instance()->IsLionSelected = isChecked;
  Refresh();
}

void EditBattleWnd::ReposMainSV() {
  HOTFIX(this);
  Nodes::ShowFromStart(Trans()["mainSV/table"], Trans()["mainSV"]);
}

// ---- when it opens ----

class EditBattleMediator : public WindowMediator<EditBattleMediator, EditBattleWnd> {
 public:
  EditBattleMediator() {
    On(NotifyPublic::EDIT_BATTLE_MAIN, &EditBattleMediator::HandleEditBattle);
    On(NotifyPublic::EB_SOLDIER_ITEM_CHANGE, &EditBattleMediator::HandleItemChange);
  }

 private:
  void HandleEditBattle() {
    HOTFIX(this);
    // The panel loads in the background, so the mediator has no window until OnOpened is called.
    UIMgr::Instance()->PushUIAsync<EditBattleWnd>("Prefabs/UI/Panel/PreSetBattle/EditBattle Panel",
                                                  {this, &EditBattleMediator::OnOpened}, UIMgr::Layer::UI);
  }
  void OnOpened(EditBattleWnd* window) {
    HOTFIX(this, window);
    if (!window) return Debuger::LogError("EditBattleWnd is null!");
    Hold(window);
    auto* presets = EditBattleMgr::Instance();
    // The soldiers are brought up to date first, then the first preset is laid over them, and only
    // then does the window start. Its totals and rows read both.
    presets->UpdateCacheSoldier();
    presets->RefreshCtrlDict(presets->CurState = EditBattleConst::KeyFirst);
    window->Init();
  }
  void HandleItemChange() {
    HOTFIX(this);
    // The notice is global and can come while no window is held.
    if (View()) View()->Refresh();
  }
};
KORV_MEDIATOR(EditBattleMediator)

}  // namespace KorvGame
