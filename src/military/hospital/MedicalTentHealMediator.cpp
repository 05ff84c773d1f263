// Keeps the hospital's list and the player's choice from it, and asks for the healing.

#include "config/CityTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "military/hospital/MedicalTentHealWindow.h"
#include "model/city/CityEntityVO.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/RingButtons.h"
#include "model/player/BagNotifyPublic.h"
#include "ui/AudioManager.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Whole.h"

namespace KorvGame {

// Opening takes two steps: the building's notice asks the server for the wounded, and the reply
// fills the list and shows the window. After that, a choice made on one row runs through Select,
// which writes it to the shared list, tells the row and lets the window work out the totals again.
class MedicalTentHealMediator : public WindowMediator<MedicalTentHealMediator, MedicalTentHealWindow> {
 public:
  MedicalTentHealMediator();

 private:
  // Counts what an automatic choice has taken against the hospital's beds.
  class AmtUtil {
   public:
    // False when the hospital is full with these; MaxAmt is how many of them fit.
    bool IsOKAfterInc(int Amt, int& MaxAmt) const {
      HOTFIX(this, Amt, MaxAmt);
      // With 100 beds and 70 taken, 30 are free. Asking for 20 gives MaxAmt 20 and true; asking
      // for 30 gives 30 but false, because the hospital is then full and the caller can stop. If
      // more are taken than there are beds, the room counts as 0.
      const int room = std::max(MedicalTentProxy::Instance()->TopLimit - mCurSum, 0);
      MaxAmt = std::min(Amt, room);
      return Amt < room;
    }
    void IncAmt(int Amt) {
      HOTFIX(this, Amt);
      // Callers pass the MaxAmt they got, not what they asked for, so the sum holds only those who
      // fit.
      mCurSum += Amt;
    }

   private:
    int mCurSum = 0;
  };

  void HandleMedicalTentWin(const CityEntityVOPtr& vo);
  void HandleQueryHurtSoldierResp(const MedicalTentVO& vo);
  void HandleUpdateBuildPush(const CityEntityVOPtr& vo);
  void HandleHealHurtSoldierResp();
  void HandleFireHurtSoldierResp(const MedicalTentFireVO& vo);
  void HandleToastHealFinished(const BuildInfo& info);
  void AddEvent();
  void UpdateHurtSoldierDic(const std::vector<SoldierInfo>& stacks);

  void InitSelectState();
  void ChangeSelectState();
  void UpdateToBaseOnResState();
  void UpdateToFullState();
  void UpdateToNoSelectState();
  void NotifyItem(int id, bool movesSlider = true);

  void OnIncClick(int id);
  void OnDecClick(int id);
  void OnSliderChange(int id, float value);
  void OnInputSubmit(int id, int count);
  void Select(int id, int count, bool movesSlider = true);
  void OnFireClick(int id);

  void OnHealClick();
  void OnHealAtOnceClick();
  void OnChangeGoldNum(int price);
  void OnGoldSpeedUp();
  void OnItemSpeedUp();

  int selectStateCount = -1;  // taps on the button that goes through the automatic choices
  // The price that the window worked out last, kept for the confirmation of healing at once.
  int goldNum = 0;
  // Set before the server is asked. The handlers of the open window read it without a test,
  // because the window does not open while it is null.
  CityEntityVOPtr _entityVO;
};
KORV_MEDIATOR(MedicalTentHealMediator)

namespace {
// This is the proxy's own map and no copy, so a choice written here is what the window reads for
// its amounts and prices.
OrderedMap<int, MedicalTentItemValue>& Wounded() {
  return MedicalTentProxy::Instance()->DicHurtSoldier;
}
}  // namespace

MedicalTentHealMediator::MedicalTentHealMediator() {
  using M = MedicalTentHealMediator;
  On(CityNotifyPublic::WB_YI_LIAO, &M::HandleMedicalTentWin);
  On(NotifyPublic::QUERY_HURT_SOLDIER_RESP, &M::HandleQueryHurtSoldierResp);
  On(CityNotifyPublic::UPDATE_BUILD_PUSH, &M::HandleUpdateBuildPush);
  On(NotifyPublic::HEAL_HURT_SOLDIER_RESP, &M::HandleHealHurtSoldierResp);
  On(NotifyPublic::FIRE_HURT_SOLDIER_RESP, &M::HandleFireHurtSoldierResp);
  On(NotifyPublic::TOAST_HEAL_FINISHED, &M::HandleToastHealFinished);
}

// ---- opening ----

void MedicalTentHealMediator::HandleMedicalTentWin(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("BuildingEntityVO Null");
  _entityVO = vo;
  auto* hospital = MedicalTentProxy::Instance();
  hospital->BuildID = vo->ServerID();
  hospital->BuildLv = vo->Level;
  // Nothing is shown yet; the window waits for the reply with the wounded.
  hospital->SendQueryHurtSoldierReq();
}

void MedicalTentHealMediator::HandleQueryHurtSoldierResp(const MedicalTentVO& vo) {
  HOTFIX(this, vo);
  // A reply can be used only when a hospital was chosen before, since the list below needs its
  // state.
  if (!_entityVO) return;
  // The list has to be filled before CreateItems, which makes one row from each of its entries.
  UpdateHurtSoldierDic(vo.listSoldierInfo);
  if (OpenOnce(GameDefine::UIPathDefine::MedicalTentHealPanel, UIMgr::Layer::UI)) AddEvent();
  if (!View()) return;
  // The limit comes before InitWindow, which prints it, and before InitSelectState, which measures
  // the choice against it.
  MedicalTentProxy::Instance()->TopLimit = vo.TopLimt;
  View()->InitWindow(*_entityVO);
  View()->CreateItems();
  // While a healing runs, the chosen numbers are those the server reported, and an automatic
  // choice would overwrite them.
  if (_entityVO->State != CityState::Product) InitSelectState();
}

void MedicalTentHealMediator::AddEvent() {
  HOTFIX(this);
  using M = MedicalTentHealMediator;
  using W = MedicalTentHealWindow;
  Hear(W::HEAL, &M::OnHealClick);
  Hear(W::HEAL_AT_ONCE, &M::OnHealAtOnceClick);
  Hear(W::SELECT, &M::ChangeSelectState);
  Hear(W::CHANGE_GOLD_NUM, &M::OnChangeGoldNum);
  Hear(W::GoldSpeedUp, &M::OnGoldSpeedUp);
  Hear(W::ItemSpeedUp, &M::OnItemSpeedUp);
  Watch(NotifyPublic::INCREASE_HEAL_NUM, &M::OnIncClick);
  Watch(NotifyPublic::DECREASE_HEAL_NUM, &M::OnDecClick);
  Watch(NotifyPublic::FIRE_HURT_SOLDIER, &M::OnFireClick);
  Watch(NotifyPublic::MEDICAL_TENT_SLIDER_CHANGE, &M::OnSliderChange);
  Watch(NotifyPublic::MEDICAL_TENT_INPUT_SUBMIT, &M::OnInputSubmit);
}

void MedicalTentHealMediator::UpdateHurtSoldierDic(const std::vector<SoldierInfo>& stacks) {
  HOTFIX(this, stacks);
  Wounded().Clear();
  for (auto& stack : stacks) {
    const int state = stack.soldier_state();
    // Soldiers in other states and empty stacks do not belong in this list.
    if ((state != SoldierInfo::HOSPITAL && state != SoldierInfo::HEAL) || stack.num() < 1) continue;
    MedicalTentItemValue added;
    // A kind whose healing costs can't be found ends the work here: the kinds before it stay in
    // the list in the order they came, and those after it are left out.
    if (!MedicalTentProxy::Instance()->GetCureItemNum(stack.cfg_id(), added.HealConFood, added.HealConWood,
                                                      added.HealConIron, added.HealconSilver))
      return Debuger::LogError("MedicalTentHealMediator UpdateHurtSoldierDic() the list ends at {0}", stack.cfg_id());
    const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(stack.cfg_id());
    added.Name = UIUtil::XLAT(row->name());
    added.IconName = row->icon();
    added.Lv = row->lv();
    added.Type = row->type();
    added.SortType = row->sorttype();
    added.HealConTime = row->curecontime();
    added.IsHeal = _entityVO->State == CityState::Product;
    Wounded().Add(row->id(), added);

    MedicalTentItemValue& kind = Wounded()[row->id()];
    // The stacks of one kind add up, so 5 waiting and 8 in healing make 13. The addition is done
    // in 64 bits so that it can't overflow an int.
    kind.TotolNum = Whole(int64_t(kind.TotolNum) + stack.num());
    // During a healing, those being healed count as the chosen ones, so the row and the totals
    // show them without any tap.
    if (kind.IsHeal && state == SoldierInfo::HEAL) kind.SelectNum = kind.HealNum = stack.num();
  }
  std::vector<std::pair<int, MedicalTentItemValue>> kinds(Wounded().begin(), Wounded().end());
  // The negative level puts high levels first, and within a level the smaller SortType leads.
  // Level 3 with 2, level 5 with 9 and level 3 with 1 become 5/9, 3/1, 3/2. Equal kinds keep the
  // order they came in.
  std::ranges::stable_sort(kinds, {}, [](auto& kind) { return std::pair(-kind.second.Lv, kind.second.SortType); });
  // The vector holds copies, so the map can be emptied and filled again in sorted order. That
  // order also decides who is chosen first when beds or stock run short.
  Wounded().Clear();
  for (auto& [id, kind] : kinds) Wounded().Set(id, kind);
}

// ---- the automatic choices: what the stock pays for, all who fit, nobody ----

void MedicalTentHealMediator::InitSelectState() {
  HOTFIX(this);
  // One below the first choice, so that the step in ChangeSelectState lands on 0.
  selectStateCount = -1;
  ChangeSelectState();
}

void MedicalTentHealMediator::ChangeSelectState() {
  HOTFIX(this);
  // The count goes from -1 to 0, 1, 2 and back to 0.
  selectStateCount = (selectStateCount + 1) % 3;
  // Both can stop halfway through the list, and the kinds after that point would otherwise keep
  // their earlier numbers.
  UpdateToNoSelectState();  // the other two begin with nobody too
  if (selectStateCount == 0) UpdateToBaseOnResState();
  if (selectStateCount == 1) UpdateToFullState();
  // The rows are told only after the whole choice is made, and the window then adds up once
  // instead of once for each kind.
  for (auto& [id, kind] : Wounded()) NotifyItem(id);
  View()->UpdateView();
}

void MedicalTentHealMediator::UpdateToBaseOnResState() {
  HOTFIX(this);
  const float factor = MedicalTentProxy::Instance()->CureReduceFactor();
  std::array<int64_t, 4> left;
  // This counts on the four item types following each other from Food, in the same order as the
  // costs below.
  for (int r = 0; r < 4; ++r) left[r] = ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::Food + r);
  AmtUtil beds;
  for (auto& [id, kind] : Wounded()) {
    const float costs[] = {float(kind.HealConFood), float(kind.HealConWood), float(kind.HealConIron),
                           float(kind.HealconSilver)};
    std::array<int64_t, 4> needs;
    std::optional<int> affordable;  // none: all of them
    for (int r = 0; r < 4; ++r) {
      needs[r] = Whole<int64_t>(factor * costs[r] * float(kind.TotolNum));
      // The smallest answer wins, because each one is the upper bound of the next. With factor 0.5
      // and 40 wounded, a food cost of 10 needs 200; a stock of 120 pays for 24. A wood cost of 4
      // needs 80; a stock of 30 pays for 15, so 15 is kept. A need above 0 also means that the
      // divisor isn't 0.
      if (left[r] < needs[r] && needs[r] > 0)
        affordable = std::clamp(Whole(float(left[r]) / (factor * costs[r])), 0, affordable.value_or(kind.TotolNum));
    }
    // The call writes the number that fits straight into SelectNum, also when it returns false.
    const bool hasRoom = beds.IsOKAfterInc(affordable.value_or(kind.TotolNum), kind.SelectNum);
    beds.IncAmt(kind.SelectNum);
    // The stock goes down by what can be paid for, even if fewer found a bed. That does no harm to
    // the count, because the loop then ends below. For the 15 above, 75 food and 30 wood are taken
    // off.
    for (int r = 0; r < 4; ++r)
      left[r] -= affordable ? Whole<int64_t>(factor * float(*affordable) * costs[r]) : needs[r];
    // One empty resource isn't a reason to stop, since a later kind may not need it. The loop ends
    // when the beds are full or when none of the four has anything left.
    if (!hasRoom || std::ranges::max(left) <= 0) return;
  }
}

void MedicalTentHealMediator::UpdateToNoSelectState() {
  HOTFIX(this);
  for (auto& [id, kind] : Wounded()) kind.SelectNum = 0;
}

void MedicalTentHealMediator::UpdateToFullState() {
  HOTFIX(this);
  AmtUtil beds;
  for (auto& [id, kind] : Wounded()) {
    // With 100 beds and kinds of 60, 50 and 20, the choice is 60, 40 and 0. The 40 is already
    // written when the call returns false.
    if (!beds.IsOKAfterInc(kind.TotolNum, kind.SelectNum)) return;
    beds.IncAmt(kind.SelectNum);
  }
}

void MedicalTentHealMediator::NotifyItem(int id, bool movesSlider) {
  HOTFIX(this, id, movesSlider);
  const MedicalTentItemValue& kind = Wounded()[id];
  auto* events = GlobalEventMgr::Instance();
  events->Broadcast(NotifyPublic::MEDICAL_TENT_UPDATE_NUM, id, kind.SelectNum);
  if (movesSlider)
    events->Broadcast(NotifyPublic::MEDICAL_TENT_UPDATE_SLIDER, id, Fraction(kind.SelectNum, kind.TotolNum));
}

// ---- one kind ----

void MedicalTentHealMediator::OnIncClick(int id) {
  HOTFIX(this, id);
  // Events carry only an id, so a kind that has left the list is passed over here and in the
  // handlers below.
  if (auto* kind = Wounded().Find(id); kind && kind->SelectNum < kind->TotolNum) Select(id, kind->SelectNum + 1);
}

void MedicalTentHealMediator::OnDecClick(int id) {
  HOTFIX(this, id);
  if (auto* kind = Wounded().Find(id); kind && kind->SelectNum > 0) Select(id, kind->SelectNum - 1);
}

void MedicalTentHealMediator::OnSliderChange(int id, float value) {
  HOTFIX(this, id, value);
  // The slider isn't moved in return, because it is where the player put it; the rounded share
  // would shift it under the finger. A total of 30 at 0.52 gives 15.6 and so 16.
  if (auto* kind = Wounded().Find(id)) Select(id, WholeNearest(float(kind->TotolNum) * value), false);
}

void MedicalTentHealMediator::OnInputSubmit(int id, int count) {
  HOTFIX(this, id, count);
  if (Wounded().Contains(id)) Select(id, count);
}

void MedicalTentHealMediator::Select(int id, int count, bool movesSlider) {
  HOTFIX(this, id, count, movesSlider);
  // A typed number above the total becomes the total. The beds aren't checked here: the player may
  // choose too many, and the window then greys the healing buttons.
  Wounded()[id].SelectNum = std::clamp(count, 0, Wounded()[id].TotolNum);
  NotifyItem(id, movesSlider);
  View()->UpdateView();
}

void MedicalTentHealMediator::OnFireClick(int id) {
  HOTFIX(this, id);
  if (auto* kind = Wounded().Find(id))
    SendNotification(NotifyPublic::SHOW_MEDICAL_TENT_FIRE_HURT, MedicalTentFireVO{id, kind->TotolNum});
}

void MedicalTentHealMediator::HandleFireHurtSoldierResp(const MedicalTentFireVO& vo) {
  HOTFIX(this, vo);
  if (!View()) return;
  MedicalTentItemValue* kind = Wounded().Find(vo.SoliderID);
  if (!kind) {
    Debuger::LogError("MedicalTentHealMediator HandleFireHurtSoldierResp() No Find Soldier {0}", vo.SoliderID);
  } else if (vo.Num < 1) {
    // With nobody left, the row goes as well as the entry, so the totals no longer count this
    // kind.
    View()->RemoveItem(vo.SoliderID);
    Wounded().Remove(vo.SoliderID);
  } else {
    kind->TotolNum = vo.Num;
    // The choice can't be larger than what remains. If 25 of 30 were chosen and 18 are left, it
    // becomes 18.
    kind->SelectNum = std::min(kind->SelectNum, vo.Num);
    // The row gets its new total, and NotifyItem then sends the count and a slider position worked
    // out from that same total.
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::MEDICAL_TENT_UPDATE_TOTALNUM, vo.SoliderID, vo.Num);
    NotifyItem(vo.SoliderID);
  }
  View()->UpdateView();
}

// ---- healing ----

void MedicalTentHealMediator::OnHealClick() {
  HOTFIX(this);
  // Only the building's id is passed on. The numbers chosen lie in the proxy's own list, where
  // Select put them.
  MedicalTentProxy::Instance()->SendHealSoldierReq(_entityVO->ServerID());
}

void MedicalTentHealMediator::OnHealAtOnceClick() {
  HOTFIX(this);
  // The id is copied into the function, so a later change of _entityVO doesn't alter which
  // hospital the confirmation is for.
  const auto heal = [id = _entityVO->ServerID()] { MedicalTentProxy::Instance()->SendHealSoldierAtOnceReq(id); };
  SendNotification(NotifyPublic::SHOW_ACCE_CONFIRM_WIN,
                   std::make_shared<AcceConfirmBuilder>(AcceConfirmBuilder{goldNum, heal}));
}

void MedicalTentHealMediator::OnChangeGoldNum(int price) {
  HOTFIX(this, price);
  goldNum = price;
}

void MedicalTentHealMediator::OnGoldSpeedUp() {
  HOTFIX(this);
  SendNotification(CityNotifyPublic::WB_JIN_BI_JIA_SU, _entityVO);
}

void MedicalTentHealMediator::OnItemSpeedUp() {
  HOTFIX(this);
  SendNotification(CityNotifyPublic::WB_JIA_SU, _entityVO);
}

void MedicalTentHealMediator::HandleHealHurtSoldierResp() {
  HOTFIX(this);
  OnPreClose();
  AudioManager::Instance()->PlaySound(GameSoundEnum::HARVEST_HEAL);
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
}

void MedicalTentHealMediator::HandleUpdateBuildPush(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  // Pushes come for other buildings too, and the ids decide. An open window means that _entityVO
  // is set.
  if (!View() || !vo || vo->ServerID() != _entityVO->ServerID()) return;
  // A hospital that has stopped working has no healing left to show.
  if (vo->State != CityState::Product) return View()->OnCloseBtnClick();
  // The newer object is kept so that the two speed-up windows are opened with the current state.
  _entityVO = vo;
  View()->UpdateHealTime(vo->WorkTimeInfo);
}

void MedicalTentHealMediator::HandleToastHealFinished(const BuildInfo& info) {
  HOTFIX(this, info);
  if (info.build_state() != BuildInfo::HARVEST) return;
  // The notice doesn't say which kind of building is done, so its type is looked up from the
  // config id. An id without a row shows nothing.
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(info.config_id());
  if (level && BuildType(level->buildtype()) == BuildType::Hospital) ToastOfKey("WoundedText3");
}

}  // namespace KorvGame
