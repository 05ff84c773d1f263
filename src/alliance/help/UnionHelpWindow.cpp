// The open calls for help: the player's own first, then those that he can answer.

#include "alliance/UnionWindow.h"
#include "config/CityTables.h"
#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionHelpDataMgr.h"
#include "model/alliance/UnionProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/UnionEconomy.pb.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// One row of the help list. It keeps the ids of the call it shows, because a tap comes later and
// carries no index.
class UnionHelpItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["helpBtn"], "Help", CaptionStyle::BoldCapitals);
    Trans()["helpBtn"].SetOnClick({this, &UnionHelpItem::OnHelp});
  }
  // The list counts from 1 and joins two collections. With 2 calls of the player's own and 3 of
  // others, rows 1 and 2 are his and rows 3 to 5 are theirs. Both getters receive the index of the
  // whole list, so the first foreign call is asked for as 3, not as 1.
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto* help = UnionHelpDataMgr::Instance();
    const bool isOwn = index <= int(help->MyHelpInfoDic.Size());
    const auto pack = isOwn ? help->GetMyHelpInfo(index) : help->GetHelpInfo(index);
    if (!pack) return;
    userId = pack->user_id();
    buildId = pack->build_id();
    // Nobody can answer his own call, so those rows have no button.
    Trans()["helpBtn"].SetActiveSelf(!isOwn);
    ShowPortrait(Trans()["iconSpr"], pack->icon_id(), "UnionHelpItem InitView() No Find IconData {0}");
    Trans()["nameLbl"].SetText(Format("[B]{0}[-]", EscapeMarkup(pack->player_name())));
    Trans()["descLbl"].SetText(HelpType(*pack));
    const int given = pack->proportion().num(), most = pack->proportion().max();
    // The casts keep the fraction, so 3 of 10 gives 0.3 where whole numbers would give 0. A
    // maximum of 0 shows an empty bar instead of dividing by it.
    Trans()["progress"].SetProgressBarValue(most > 0 ? float(given) / float(most) : 0);
    Trans()["progress/numLbl"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", given, most));
  }

 private:
  // The sentence below the name. Which fields of the pack count depends on the type: a building
  // needs its type and level, healing needs neither.
  static std::string HelpType(const PB::Proto::UnionHelpPack& pack) {
    HOTFIX(pack);
    switch (pack.help_type()) {
      case UnionHelpType::Upgrade:
      case UnionHelpType::Dismantle: {
        const auto building = TableDataMgr::GetTable<BuildTable>()->GetData(pack.build_type());
        return Format(UIUtil::XLAT(pack.help_type() == UnionHelpType::Upgrade ? "Help_Txt01" : "Help_Txt03"),
                      pack.build_lv(), building ? UIUtil::XLAT(building->name()) : "");
      }
      case UnionHelpType::Heal:
        return UIUtil::XLAT("Help_Txt02");
      case UnionHelpType::Research:
        // For research the field build_lv carries the key of the technology, not a level.
        if (const auto tech = TableDataMgr::GetTable<TechTypeTable>()->GetData(pack.build_lv()))
          return Format(UIUtil::XLAT("Help_Txt04"), UIUtil::XLAT(tech->namekey()));
        Debuger::LogError("UnionHelpItem HelpType() No Find TechID {0}", pack.build_lv());
    }
    // Reached by unknown types and by a technology that the table lacks; the line then stays
    // blank.
    return "";
  }
  void OnHelp() {
    HOTFIX(this);
    if (Net::IsOpen<PB::Proto::HelpAllMemberReq>()) return;  // that helps him too
    // Stored before the request is sent, so that both ids are in place when its answer comes.
    UnionHelpDataMgr::Instance()->userId = userId;
    UnionHelpDataMgr::Instance()->buildId = buildId;
    UnionProxy::Instance()->SendHelpMemberReq(userId, buildId);
  }

  int userId = 0, buildId = 0;
};
KORV_COMPONENT(UnionHelpItem)

class UnionHelpWindow : public UnionFullScreen {
 public:
  static constexpr Notice<> all_help{"all_help"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "AllianceToHelp");
    Caption(Trans()["Bottom/allHelpBtn"], "AllHelp", CaptionStyle::BoldCapitals);
    Relay("Bottom/allHelpBtn", all_help);
  }
  // The first fill. Later ones come from the mediator when the calls change.
  void Started() override {
    HOTFIX(this);
    Refresh();
  }
  void Refresh() {
    HOTFIX(this);
    const auto* help = UnionHelpDataMgr::Instance();
    // Only the calls of others count here, since the player's own cannot be answered by him.
    UIUtil::SetBtnGray(Trans()["Bottom/allHelpBtn"], help->helpInfoDic.Empty());
    // This sum has to match the split in InitView: the rows up to the size of the first collection
    // are the player's, the rest belong to others.
    if (LoopTool* list = Trans()["ScrollView/LoopTool"].loopTool())
      list->Init(int(help->MyHelpInfoDic.Size() + help->helpInfoDic.Size()));
  }
};
KORV_COMPONENT(UnionHelpWindow)

class UnionHelpMeditor : public WindowMediator<UnionHelpMeditor, UnionHelpWindow> {
 public:
  UnionHelpMeditor() {
    On(UnionNotifyPublic::SHOW_UNION_HELP_WND, &UnionHelpMeditor::OpenWindow);
    On(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM, &UnionHelpMeditor::Refresh);
    On(NotifyPublic::LEAVE_UNION, &UnionHelpMeditor::OnLeaveUnion);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // Sorted before the window opens, because its rows fetch their calls by position.
    UnionHelpDataMgr::Instance()->SortUnionHelpDic();
    if (OpenOnce(GameDefine::UIPathDefine::UnionHelpPanel, UIMgr::Layer::UI))
      Hear(UnionHelpWindow::all_help, &UnionHelpMeditor::OnAllHelp);
  }
  // Sorts even while the window is closed, and always before the rows are drawn again.
  void Refresh() {
    HOTFIX(this);
    UnionHelpDataMgr::Instance()->SortUnionHelpDic();
    if (View()) View()->Refresh();
  }
  void OnAllHelp() {
    HOTFIX(this);
    UnionProxy::Instance()->SendHelpAllMemberReq();
  }
  void OnLeaveUnion() {
    HOTFIX(this);
    // Emptied before the notification, so that whoever hears it finds no calls left.
    UnionHelpDataMgr::Instance()->Clear();
    SendNotification(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP);
  }
};
KORV_MEDIATOR(UnionHelpMeditor)

}  // namespace KorvGame
