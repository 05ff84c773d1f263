/*
 * Lists the lord's active skills in a popup with one button that acts on the chosen skill. The
 * mediator first requests the enabled skills and opens the window when the list notification
 * arrives; the window then fills its grid with pooled rows from the skill table. Each row holds
 * its own state and countdown, takes changes from server messages and reports them through
 * onStateChanged. A click on a row travels as a notification through the mediator to the window,
 * which marks the row and updates the button.
 */
#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/Subscriptions.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LordTalentDataCenter.h"
#include "model/player/LordTalentProxy.h"
#include "player/PlayerWindow.h"
#include "protocol/Talent.pb.h"
#include "state/UserDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Countdown.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One of the skills that the lord uses himself: locked, ready, at work, or cooling down.
class InitiativeSkillItem : public UIBase {
 public:
  using Row = std::shared_ptr<const ClickableSkillPB>;

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void InitItem(int position, const Row& row);
  void Select(bool isSelected) {
    HOTFIX(this, isSelected);
    Trans()["SelectSpr"].SetActiveSelf(isSelected);
  }
  void OnUseButtonClick();

  InitiativeSkillState state = InitiativeSkillState::Locked;
  // Tells the window to look at its button again. InitItem empties it and then changes the state,
  // so UpdateSkillState calls it while it is empty and relies on Action allowing that.
  Action onStateChanged;

 private:
  // False for a row without talent data, so such a row ignores server messages about skills.
  bool Is(int skillID) const {
    HOTFIX(this, skillID);
    return skillData && skillData->talenttechid() == skillID;
  }
  void OnItemClick();
  void UpdateSkillState(InitiativeSkillState now);
  void Count(int start, int total);
  void UpdateTimeInfo(const int& id, const PB::Proto::UserActiveSkillResp& resp);
  void HandleSkillFinishState(const PB::Proto::ActiveSkillInfo& info);

  Row skillData;
  int Index = 0;
  Countdown timeInfo;
  Subscriptions news;
};
KORV_COMPONENT(InitiativeSkillItem)

void InitiativeSkillItem::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &InitiativeSkillItem::OnItemClick});
  // The veil over the icon is set up as a radial fill, which Count then sizes by the time left.
  if (Sprite* veil = Trans()["IconBG/CoolDownSpr"].sprite()) {
    veil->SetKind(Sprite::Kind::Filled);
    veil->SetFill(Sprite::Fill::Radial360, false);
  }
}

// The messages are taken up here and given back in Disabled, which also stops the countdown. A
// disabled row therefore hears nothing and doesn't tick.
void InitiativeSkillItem::Enabled() {
  HOTFIX(this);
  news.Add(NotifyPublic::UPDTAE_INITIATIVE_SKILL_TIME_INFO, {this, &InitiativeSkillItem::UpdateTimeInfo});
  news.Add(NotifyPublic::HANDLE_SKILL_FINISH_PUSH, {this, &InitiativeSkillItem::HandleSkillFinishState});
}

void InitiativeSkillItem::Disabled() {
  HOTFIX(this);
  news.Clear();
  timeInfo.Stop();
}

void InitiativeSkillItem::InitItem(int position, const Row& row) {
  HOTFIX(this, position, row);
  using enum InitiativeSkillState;
  const int id = row->talenttechid();
  const auto talent = TableDataMgr::GetTable<TalentTechTypeTable>()->GetData(id);
  Index = position;
  // A skill missing from the talent table leaves this null, and that alone makes the row deaf to
  // clicks, to the button and to server messages.
  skillData = talent ? row : nullptr;
  // A pooled row may still carry the callback from its last use; it must be gone before
  // UpdateSkillState calls it below.
  onStateChanged = nullptr;
  Object()->SetName(row->name());
  Select(false);
  Trans()["NameLabel"].SetText(talent ? UIUtil::XLAT(row->name()) : "");
  for (const char* icon : {"IconBG/IconSpr", "IconBG/CoolDownSpr"})
    Trans()[icon].SetSpriteName(talent ? talent->icon() : "");
  if (!talent) return UpdateSkillState(Locked);

  const auto* skills = LordTalentDataCenter::Instance();
  // Cooling comes first and is also the start value of running, so a skill found in both lists
  // counts as cooling down. With neither, running is null and no countdown starts.
  const auto cooling = skills->GetCoolingSkillData(id), running = cooling ? cooling : skills->GetEngagedSkillData(id);
  UpdateSkillState(cooling ? CoolDown : running ? Continually : skills->IsSkillActive(id) ? CanUse : Locked);
  if (running) Count(running->start_time(), running->total_time());
  // The first row chooses itself, so the window opens with a skill described. A first row without
  // talent data has already left above, and then nothing is chosen.
  if (position == 0) OnItemClick();
}

void InitiativeSkillItem::UpdateSkillState(InitiativeSkillState now) {
  HOTFIX(this, now);
  using enum InitiativeSkillState;
  // Stored before the callback at the end, because the window reads the state of the chosen row
  // from there.
  state = now;
  Trans()["RemainTimeLabel"].SetActiveSelf(state == CoolDown || state == Continually);
  Trans()["RemainTimeLabel"].SetColor(state == Continually ? ConstColor::LightGreen : Color{});
  Trans()["NameLabel"].SetColor(state == Locked ? ConstColor::LightGray : ConstColor::LightYellow);
  for (const char* picture : {"IconBG", "IconBG/IconSpr"})
    Trans()[picture].SetColor(state == Locked ? Color{0, 0, 0, 1} : Color{});
  Trans()["IconBG/CoolDownSpr"].SetActiveSelf(state == CoolDown);
  onStateChanged();
}

// An effect that has run out waits for the server's word; a cooldown ends by itself.
void InitiativeSkillItem::Count(int start, int total) {
  HOTFIX(this, start, total);
  // The veil shrinks as the cooldown passes: with 15 of 60 seconds left it gets 15 out of 60. The
  // total is copied because the callback outlives this call.
  const auto show = [this, total](int left) {
    Trans()["RemainTimeLabel"].SetText(ToBold(DataUtil::SecondsFormat(left, true)));
    if (Sprite* veil = Trans()["IconBG/CoolDownSpr"].sprite()) veil->SetFillAmount(Fraction(left, total));
  };
  const auto ended = [this] {
    if (state == InitiativeSkillState::CoolDown) UpdateSkillState(InitiativeSkillState::CanUse);
  };
  timeInfo.Start(EndOf(start, total), {this, show}, {this, ended});
}

// The message reaches each enabled row, and the id picks the one concerned. A skill_state of 1
// means the effect is at work; every other value is treated as a cooldown, with the times of the
// same message.
void InitiativeSkillItem::UpdateTimeInfo(const int& id, const PB::Proto::UserActiveSkillResp& resp) {
  HOTFIX(this, id, resp);
  if (!Is(id)) return;
  Count(resp.start_time(), resp.total_time());
  UpdateSkillState(resp.skill_state() == 1 ? InitiativeSkillState::Continually : InitiativeSkillState::CoolDown);
}

void InitiativeSkillItem::HandleSkillFinishState(const PB::Proto::ActiveSkillInfo& info) {
  HOTFIX(this, info);
  if (!Is(info.skill_id())) return;
  Count(info.start_time(), info.total_time());
  // The end of an effect turns into its cooldown, counted with the new times. A row in another
  // state keeps it but is still redrawn, and its countdown has been restarted too.
  UpdateSkillState(state == InitiativeSkillState::Continually ? InitiativeSkillState::CoolDown : state);
}

void InitiativeSkillItem::OnItemClick() {
  HOTFIX(this);
  if (skillData)
    AppFacade::Instance()->SendNotification(NotifyPublic::ON_INITIATIVE_ITEM_CLICK, Index, skillData, state);
}

// Called by the window for the chosen row. In Continually and CoolDown it does nothing. Using a
// skill doesn't change the state here; the row waits for the message that UpdateTimeInfo handles.
void InitiativeSkillItem::OnUseButtonClick() {
  HOTFIX(this);
  if (!skillData) return;
  // Copied out before the window is asked to close, since closing clears the rows and the id is
  // still needed for the detail window.
  const int id = skillData->talenttechid();
  if (state == InitiativeSkillState::Locked) {
    AppFacade::Instance()->SendNotification(NotifyPublic::CLOSE_INITIATIVE_SKILL_WINDOW);
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_INITIATIVE_SKILL_DETAIL, id);
  } else if (state == InitiativeSkillState::CanUse) {
    // The stamina skill isn't requested when stamina is at or above its maximum: at 100 of 100 the
    // player gets a message box instead.
    if (id == LordTalentDataCenter::StaminaSkill &&
        UserDataMgr::Instance()->Physical() >= UserDataMgr::Instance()->PhysicalMax())
      UIMgr::Instance()->MsgBox(UIUtil::XLAT("TalentDesc_02"), MB::NO_CANCEL_COMMON);
    else
      LordTalentProxy::Instance()->SendUserActiveSkillReq(id);
  }
}

// All skills, and one button for the chosen one.
class InitiativeSkillWindow : public Mediated<UIPopup>, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["BgTex/TitleSpr/TitleLabel"].SetText(UIUtil::XLAT("TalentDesc_01", true, true));
    Trans()["BgTex/SkillDescContainer/UseButton"].SetOnClick({this, &InitiativeSkillWindow::OnUseButtonClick});
  }
  void OnPreClose() override {
    HOTFIX(this);
    ReleaseToPool();
    Mediated::OnPreClose();
  }
  // Shared by closing, by the pool and by InitWindow. The references go first, then the rows under
  // the grid; with chosen empty, the button does nothing.
  void ReleaseToPool() override {
    HOTFIX(this);
    chosen = nullptr;
    OBJList.clear();
    UIUtil::ReleaseUIObj(Trans()["BgTex/ScrollView/Grid"].gameObject());
  }
  void InitWindow() {
    HOTFIX(this);
    // The list notification can arrive while the window is already open; without this the new rows
    // would be added to the old ones.
    ReleaseToPool();
    for (const auto& row : TableDataMgr::GetTable<ClickableSkillTable>()->GetAllData()) {
      auto* item = TakeFromPool<InitiativeSkillItem>(GameDefine::UIPathDefine::InitiativeSkillItem,
                                                     Trans()["BgTex/ScrollView/Grid"].gameObject());
      if (!item) return;
      // Must come before InitItem: row 0 clicks itself there, and OnInitiativeItemClick refuses a
      // position that isn't in the list yet. It is also why the position is the size minus one.
      OBJList.push_back(item);
      item->InitItem(int(OBJList.size()) - 1, row);
      // Set after InitItem, which would clear it. The state changes made while filling a row
      // therefore don't reach the window, but choosing a row updates the button anyway.
      item->onStateChanged = {this, &InitiativeSkillWindow::UpdateButtonState};
    }
    Nodes::ShowFromStart(Trans()["BgTex/ScrollView/Grid"], Trans()["BgTex/ScrollView"]);
  }
  void OnInitiativeItemClick(int position, const ClickableSkillPB& row) {
    HOTFIX(this, position, row);
    // The position comes in through a notification, so it is checked against the rows that exist
    // now.
    if (position < 0 || position >= int(OBJList.size())) return;
    chosen = OBJList[position];
    for (const auto& item : OBJList)
      if (item) item->Select(item == chosen);
    Trans()["BgTex/SkillDescContainer/NameLabel"].SetText(UIUtil::XLAT(row.name()));
    Trans()["BgTex/SkillDescContainer/DescLabel"].SetText(UIUtil::XLAT(row.skilldesc()));
    UpdateButtonState();
  }

 private:
  // Runs for a state change in any row but reads just the chosen one. A locked skill keeps the
  // button lit with "Go", since it leads to the skill's details; "Use" is lit in CanUse and gray
  // while the skill is at work or cooling down.
  void UpdateButtonState() {
    HOTFIX(this);
    if (!chosen) return;
    const bool isLocked = chosen->state == InitiativeSkillState::Locked;
    Trans()["BgTex/SkillDescContainer/UseButton/UseButtonLabel"].SetText(
        UIUtil::XLAT(isLocked ? "Go" : "Use", true, true));
    UIUtil::SetBtnGray(Trans()["BgTex/SkillDescContainer/UseButton"],
                       !isLocked && chosen->state != InitiativeSkillState::CanUse);
  }
  void OnUseButtonClick() {
    HOTFIX(this);
    if (chosen) chosen->OnUseButtonClick();
  }

  std::vector<Ref<InitiativeSkillItem>> OBJList;
  Ref<InitiativeSkillItem> chosen;
};
KORV_COMPONENT(InitiativeSkillWindow)

class InitiativeSkillMediator : public WindowMediator<InitiativeSkillMediator, InitiativeSkillWindow> {
 public:
  InitiativeSkillMediator() {
    On(NotifyPublic::SHOW_INITIATIVE_SKILL_WINDOW, &InitiativeSkillMediator::HandleShow);
    On(NotifyPublic::UPDATE_INITIATIVE_SKILL_LIST_INFO, &InitiativeSkillMediator::HandleList);
    On(NotifyPublic::CLOSE_INITIATIVE_SKILL_WINDOW, &InitiativeSkillMediator::HandleClose);
    On(NotifyPublic::ON_INITIATIVE_ITEM_CLICK, &InitiativeSkillMediator::HandleItemClick);
  }

 private:
  // Sends the request and opens nothing; the window appears in HandleList, so its rows are filled
  // after the answer has come.
  void HandleShow() {
    HOTFIX(this);
    LordTalentProxy::Instance()->SendEnableActiveSkillLstReq();
  }
  void HandleList() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::InitiativeSkillPanel, UIMgr::Layer::UI);
    if (View()) View()->InitWindow();
  }
  void HandleClose() {
    HOTFIX(this);
    CloseView();
  }
  // A click is dropped if the window is closed or the row came without data, as the row is
  // dereferenced here.
  void HandleItemClick(int position, const InitiativeSkillItem::Row& row) {
    HOTFIX(this, position, row);
    if (View() && row) View()->OnInitiativeItemClick(position, *row);
  }
};
KORV_MEDIATOR(InitiativeSkillMediator)

}  // namespace KorvGame
