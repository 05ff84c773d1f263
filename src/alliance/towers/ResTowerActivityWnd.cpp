// The contest in the activity centre: its step, the four towers and what they yield.

#include "alliance/towers/ResTowerWindows.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/MapMarkMgr.h"
#include "model/player/ItemBase.h"
#include "ui/AdpaterTitle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/TimeDataMgr.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Shows the tower contest: a countdown of the current step and a row for each tower that has a
// look in the world table. The rows are copied in OnInit from the tables and kept by tower id;
// InitView later fills in their resources from ResTowerProxy, so OnInit has to come first. The
// clock's event redraws the countdown, and a change of step runs InitView again. Both
// subscriptions are dropped when the window closes.
class ResTowerActivityWnd : public ResTowerPage {
 public:
  static constexpr std::string_view towerInfo = "sv/grid/towerInfo", ActNameLabel = "ActNameLabel",
                                    timeLabel = "split/timeLabel", TopTexture = "TopTexture",
                                    descLabel = "sv/descLabel", NameLabel = "Top/NameLabel",
                                    resTowerTgl = "sv/resTowerTgl", resNameTgl = "sv/resNameTgl", grid = "sv/grid",
                                    sv = "sv";

  void OnInit() override {
    HOTFIX(this);
    ResTowerPage::OnInit();
    heard_.Add(TimeDataMgr::Instance()->OnSecondEvent, {this, &ResTowerActivityWnd::OnSecond});
    heard_.Add(ResTowerNotifyPublic::ResTower_ActivityStepChange, {this, [this](ResTowerActiveStep) { InitView(); }});
    InitTowers();
  }
  void Started() override {
    HOTFIX(this);
    SetCaptions(Trans(), {{NameLabel, "ActivityResTower"}, {resNameTgl, "ResourceType"}, {resTowerTgl, "ResTower"}});
    Trans()[descLabel].SetText(ToColor(UIUtil::XLAT("ResTower_Activity_txt"), "b5b5b5"));
    if (auto* bar = Trans()[ActNameLabel].GetComponent<BTBAdapter>())
      bar->SetTitle(ToColor(UIUtil::XLAT("ActivityResTower", true), "fba846"), /*inverse=*/true);
    Nodes::ScrollToStart(Trans()[sv]);
  }
  void OnPreClose() override {
    HOTFIX(this);
    heard_.Clear();
    // InitTowers does nothing while this map holds rows, so it must be emptied for a later OnInit
    // to build them again.
    _towerGoes.clear();
    ResTowerPage::OnPreClose();
  }

  void InitView() {
    HOTFIX(this);
    for (auto& tower : ResTowerProxy::Instance()->Towers) {
      const auto row = _towerGoes.find(tower.cfg_id());
      // A tower that got no row in InitTowers is passed over. Looking it up with find keeps the
      // map from gaining an empty entry.
      if (row == _towerGoes.end()) continue;
      const ItemBase resource(tower.res_type(), ItemType::propItem);
      row->second["resIcon"].SetSpriteName(resource.Icon());
      row->second["resIcon/resTypeLabel"].SetText(resource.displayName());
    }
    // Draws the countdown at once instead of leaving the label unchanged until the next clock
    // event.
    OnSecond(TimeDataMgr::Instance()->ServerTime());
  }

 private:
  void InitTowers() {
    HOTFIX(this);
    if (!_towerGoes.empty()) return;
    for (auto& tower : TableDataMgr::GetTable<KingdomBuildTable>()->GetResTowers()) {
      const auto look = TableDataMgr::GetTable<WorldTable>()->GetData(tower->id());
      // Checked before the map is indexed, so an id is in _towerGoes only if a row was made for
      // it.
      if (!look) continue;
      const UITransform& row = _towerGoes[tower->id()] = UITransform(Nodes::Copy(Trans()[towerInfo], Trans()[grid]));
      row["towerIcon"].SetSpriteName(look->icon());
      row["towerIcon/towerNameLabel"].SetText(UIUtil::XLAT(look->name()));
      row["greenBtn"].SetText(UIUtil::XLAT("Check"));
      PB::Proto::Position place;
      place.set_x(tower->coordinate().x());
      place.set_y(tower->coordinate().y());
      // The position is captured by value, since the click comes long after this loop's local
      // variable is gone.
      row["greenBtn"].SetOnClick([place] { MapMarkMgr::Instance()->OnPosLabelEVent(place); });
    }
    Nodes::LayOut(Trans()[grid]);
  }
  void OnSecond(int time) {
    HOTFIX(this, time);
    const auto* contest = ResTowerProxy::Instance();
    // From the end of the step on, the label keeps its last text, so no zero or negative time is
    // shown. With an end of 1000, time 990 formats 10 seconds and time 1000 returns here.
    if (contest->StepEndTime <= time) return;
    // The fight has a colour of its own; the other steps share the second one.
    Trans()[timeLabel].SetText(ToColor(
        UIUtil::XLAT(contest->GetCurrentActKey()) + ":" + DataUtil::SecondsFormat(contest->StepEndTime - time, true),
        contest->CurrentStep == ResTowerActiveStep::Fight ? "2eef80" : "f02e37"));
  }

  std::map<int, UITransform> _towerGoes;  // by the tower's row
  Subscriptions heard_;
};
KORV_COMPONENT(ResTowerActivityWnd)

class ResTowerActivityMediator : public WindowMediator<ResTowerActivityMediator, ResTowerActivityWnd> {
 public:
  ResTowerActivityMediator() { On(ResTowerNotifyPublic::OpenResTowerActEntry, &ResTowerActivityMediator::OpenWindow); }

  void OpenWindow() {
    HOTFIX(this);
    // The view is touched only when OpenOnce reports success.
    if (OpenOnce(GameDefine::UIPathDefine::ResTowerActivityWnd, UIMgr::Layer::UI)) View()->InitView();
  }
};
KORV_MEDIATOR(ResTowerActivityMediator)

}  // namespace KorvGame
