// What the alliance must reach before a building of its plan opens, and how far it has come.

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/TerritoryMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/UnionRequirement.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Shows how far an alliance has come towards the conditions that open a planned building. The
// mediator keeps the plan number when the notice to open arrives, asks the server for the current
// values and opens the window only when the answer comes. Title and rows are then filled from that
// kept number. A row joins a condition of the table with the server's value at the same index,
// picks its text by the condition's name and draws a progress bar.
enum class NumType { None = 0, Single = 1, Even = 2 };  // how many numbers a condition's text takes

struct RelatedData {
  std::string languageKey;  // the text itself
  NumType validDataCount = NumType::None;
};

class UnionBuildOpenWindow : public Mediated<UIPopup> {
 public:
  void SetTitle(int planID) {
    HOTFIX(this, planID);
    const auto plan = TerritoryMgr::Instance()->GetTableDataByPlanID(planID);
    // Without the plan or its building the title is left as it was.
    if (const auto building = plan ? TableDataMgr::GetTable<WorldTable>()->GetData(plan->buildid()) : nullptr)
      Trans()["bgSpr/titleLbl"].SetText(UIUtil::XLAT(building->name(), true, true));
  }
  // The server's values and the table's conditions are matched by their places.
  void UpdateView(const std::vector<PB::Proto::AttrItem>& lst, int PlanID) {
    HOTFIX(this, lst, PlanID);
    // The old rows go before any early return, so a missing plan or a refused list leaves the grid
    // empty instead of showing the conditions of an earlier plan.
    rows_.Release();
    const auto plan = TerritoryMgr::Instance()->GetTableDataByPlanID(PlanID);
    if (!plan) return;
    // The loop below reads lst by the table's index, so a shorter list would be read past its end.
    if (int(lst.size()) != plan->putcondition_size())
      return Debuger::LogError("UnionBuildOpenWindow UpdateView() Table Data Count Not Equal Server Data Count!");
    for (int i = 0; i < plan->putcondition_size(); ++i) {
      const auto& condition = plan->putcondition(i);
      // The first mismatch ends the loop, but the rows before it stay: if index 2 differs, rows 0
      // and 1 are still shown and laid out.
      if (lst[i].name() != condition.name()) {
        Debuger::LogError("UnionBuildOpenWindow UpdateView() name not match!{0} {1}", lst[i].name(), condition.name());
        break;
      }
      AddRow(condition, lst[i].value());
    }
    Nodes::ShowFromStart(Trans()["bgSpr/scrollview/grid"], Trans()["bgSpr/scrollview"]);
  }

  // An unknown name is logged and gives an empty result. AddRow then adds nothing, and UpdateView
  // goes on to the next condition. A new kind of requirement needs its line here.
  static std::optional<RelatedData> GetReleatedData(const std::string& str) {
    HOTFIX(str);
    using enum NumType;
    if (str == Requirement::UnionLevel) return CreateRealatedData(LanguageKey::UnionLevel(), Single);
    if (str == Requirement::UnionNum) return CreateRealatedData(LanguageKey::UnionNum(), Single);
    if (str == Requirement::UnionPower) return CreateRealatedData(LanguageKey::UnionPower(), Single);
    if (str == Requirement::UnionBuildLv) return CreateRealatedData(LanguageKey::UnionBuildLv(), Even);
    if (str == Requirement::UnionBuildNum) return CreateRealatedData(LanguageKey::UnionBuildNum(), Even);
    if (str == Requirement::UnionBuildUpper) return CreateRealatedData(LanguageKey::UnionBuildUpper(), Single);
    Debuger::LogError("UnionBuildOpenWindow GetReleatedData() key not find! {0}", str);
    return std::nullopt;
  }
  static RelatedData CreateRealatedData(const std::string& languageKey, NumType type) {
    HOTFIX(languageKey, type);
    return {languageKey, type};
  }

 private:
  void AddRow(const PB::Table::UnionBuildField& condition, int value) {
    HOTFIX(this, condition, value);
    const auto text = GetReleatedData(condition.name());
    // A row is taken from the pool only once the text is known, so an unknown condition leaves no
    // blank row behind.
    Widget* added =
        text ? rows_.Add(Trans()["bgSpr/scrollview/grid/itemUnionBuildOpen"], Trans()["bgSpr/scrollview/grid"])
             : nullptr;
    if (!added) return;
    const UITransform row(added->Object());
    const int target = condition.attrtwo();
    // A Single text takes attrtwo alone; otherwise attrone goes in first and attrtwo second. The
    // number to reach is attrtwo in both cases.
    row["lbl"].SetText(text->validDataCount == NumType::Single
                           ? StrUtil::FormatSafe(text->languageKey, target)
                           : StrUtil::FormatSafe(text->languageKey, condition.attrone(), target));
    row["progressBar/lbl"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", value, target));
    // A target of zero or less counts as reached, which also avoids dividing by it. A value of 3
    // against a target of 12 fills a quarter of the bar.
    row["progressBar"].SetProgressBarValue(target > 0 ? Fraction(value, target) : 1);
  }

  PoolRows<Widget> rows_;
};
KORV_COMPONENT(UnionBuildOpenWindow)

class UnionBuildOpenMediator : public WindowMediator<UnionBuildOpenMediator, UnionBuildOpenWindow> {
 public:
  int PlanID = 0;

  UnionBuildOpenMediator() {
    On(MapNotifyPublic::ShowBuildOpenWnd, &UnionBuildOpenMediator::HandleShowBuildOpenWin);
    On(MapNetNotifyPublic::MsgUnionBuildOpenResp, &UnionBuildOpenMediator::HandleUnionBuildOpenResp);
  }

 private:
  void HandleShowBuildOpenWin(int planID) {
    HOTFIX(this, planID);
    // The number is stored before the request goes out, because the answer's handler gets only the
    // values and takes the plan from PlanID.
    MapUnionProxy::Instance()->SendUnionOpenCondReq(PlanID = planID);
  }
  void HandleUnionBuildOpenResp(const std::vector<PB::Proto::AttrItem>& lst) {
    HOTFIX(this, lst);
    OpenOnce(GameDefine::UIPathDefine::MapUnionBuildOpenWindow, UIMgr::Layer::UI);
    // What OpenOnce returns is not looked at: if there is a view, it is filled with the newest
    // answer.
    if (!View()) return;
    View()->SetTitle(PlanID);
    View()->UpdateView(lst, PlanID);
  }
};
KORV_MEDIATOR(UnionBuildOpenMediator)

}  // namespace KorvGame
