// The alliance's past fights, page by page: pulling the list past its end asks for more.

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MassProxy.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

// One fight.
class FightRecordItem : public LoopItem {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    // The list counts its items from 1 and the records count from 0, so item 1 shows record 0.
    const FigthingLog* log = MassDataMgr::Instance()->GetFightRecordByIndex(index - 1);
    const auto record = log ? MassDataMgr::CreateFightRecordVO(*log) : std::nullopt;
    // Set both ways, not just hidden: an item that had no record may be given one later and must
    // show its parts again.
    for (const char* node : {"stateSpr", "member", "enemy", "timeLbl"}) Trans()[node].SetActiveSelf(record.has_value());
    if (!record) return;
    Trans()["stateSpr"].SetSpriteName(record->IsAttack ? MassConst::AttackSprite : MassConst::DefenseSprite);
    ShowFighter(Trans()["member"], record->MemberName, record->MemberUnionName, record->IsMemberWin);
    // The record holds a single flag for the outcome, so the enemy's result is its opposite and a
    // draw cannot be shown.
    ShowFighter(Trans()["enemy"], record->EnemyName, record->EnemyUnionName, !record->IsMemberWin);
    Trans()["timeLbl"].SetText(DataUtil::GetTimeConvert(record->CreateTime));
  }

 private:
  static void ShowFighter(const UITransform& side, const std::string& name, const std::string& alliance, bool hasWon) {
    HOTFIX(side, name, alliance, hasWon);
    // The bracketed colour and the closing [-] are markup for the label, which is why this text is
    // not escaped as the names are.
    side["resultLbl"].SetText(hasWon ? Format("[4f8dc1ff]{0}[-]", UIUtil::XLAT("Win"))
                                     : Format("[d25555]{0}[-]", UIUtil::XLAT("Defeat")));
    // Players choose these names, so brackets in them must not be read as markup. Escaping comes
    // after joining, which covers the alliance's name too.
    UIUtil::GetRestrictedString(EscapeMarkup(GameExtensions::CombAlliNoSpace(name, alliance)), side["nameLbl"].label());
  }
};
KORV_COMPONENT(FightRecordItem)

class FightRecordWnd : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> msg_fetch_new{"msg_fetch_new"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["Top/BackButton"].SetOnClick({this, &FightRecordWnd::OnMaskClick});
    // Goes to the main window, while the back button does what a touch on the mask does.
    Trans()["Top/CloseButton"].SetOnClick([] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN); });
    for (const char* button : {"Top/BackButton", "Top/CloseButton"}) AddWayOut(button);
    Trans()["scrollView"].scrollView()->onDragFinished.Set({this, &FightRecordWnd::OnDragFinished});
  }
  void Started() override {
    HOTFIX(this);
    for (auto [path, key] : {std::pair{"Top/NameLabel", "WarRecord"},
                             {"head/typeLbl", "WarType"},
                             {"head/memberLbl", "Members"},
                             {"head/enemyLbl", "Enemy"},
                             {"head/timeLbl", "WarTime"},
                             {"emptyLbl", "Mass_None"}})
      Trans()[path].SetText(UIUtil::XLAT(key));
  }
  void RefreshView() {
    HOTFIX(this);
    const auto* data = MassDataMgr::Instance();
    const int count = int(data->FightRecordLst().size());
    Trans()["emptyLbl"].SetActiveSelf(!count);
    LoopTool* list = Trans()["scrollView/list"].loopTool();
    // Page 0 sets the list up anew; a later page just gives the existing list its new length. The
    // count is that of the whole record list, not of one page.
    data->CurFightRecordPage == 0 ? list->Init(count) : list->Refresh(count);
  }

 private:
  void OnDragFinished() {
    HOTFIX(this);
    constexpr float kPull = 80;
    // Tested when a drag ends, so one pull asks once, however long it was held. An offset of -79
    // asks for nothing, -80 does.
    if (Trans()["scrollView"].scrollView()->ConstrainOffset().y <= -kPull) Broadcast(msg_fetch_new);
  }
};
KORV_COMPONENT(FightRecordWnd)

class FightRecordMediator : public WindowMediator<FightRecordMediator, FightRecordWnd> {
 public:
  FightRecordMediator() {
    On(MapNotifyPublic::ShowFightRecordPanel, &FightRecordMediator::HandleShow);
    On(MapNetNotifyPublic::MsgFightRecordResp, &FightRecordMediator::HandlePage);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // The window arrives later, so the first request waits for OnOpened.
    UIMgr::Instance()->PushUIAsync<FightRecordWnd>(GameDefine::UIPathDefine::FightRecordPanel,
                                                   {this, &FightRecordMediator::OnOpened}, UIMgr::Layer::UI);
  }
  void OnOpened(FightRecordWnd* window) {
    HOTFIX(this, window);
    // The callback may come without a window, and then nothing is reset or asked for.
    if (!window) return;
    // The window has to be held before Hear, which listens to its notices.
    Hold(window);
    Hear(FightRecordWnd::msg_fetch_new, &FightRecordMediator::FetchPage);
    // Reset before the first request, so that records from an earlier opening do not mix with the
    // new ones. The request carries no page number from here.
    MassDataMgr::Instance()->ResetFightRecord();
    FetchPage();
  }
  void FetchPage() {
    HOTFIX(this);
    MassProxy::Instance()->SendFightRecordReq();
  }
  void HandlePage() {
    HOTFIX(this);
    // A page can arrive after the window was closed; there is then nothing to redraw.
    if (View()) View()->RefreshView();
  }
};
KORV_MEDIATOR(FightRecordMediator)

}  // namespace KorvGame
