// The reports of scouts: on a city, on a building of the map, and on a visit that failed or was the other one's.
// The row of the scouts' level says for each section: 0 nothing, 1 about how much, 2 exactly.

#include "config/ScoutTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/social/ForeignText.h"
#include "model/social/MailMgr.h"
#include "net/MailContentType.h"
#include "social/mail/MailDisplayParts.h"
#include "social/mail/MailFightReportWnd2.h"
#include "ui/LocalizationMgr.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"
#include "widgets/TowerMassMemberInfo.h"

namespace KorvGame {

// Stacks blocks from the pool, and gives them back.
class MailScoutWindow : public MailSecondaryWindowBase {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    // The blocks taken by Add sit under the content node. They are given back before the base
    // class closes the window.
    UIUtil::ReleaseUIObj(Content().gameObject(), /*nesting=*/true);
    MailSecondaryWindowBase::OnPreClose();
  }

 protected:
  // Takes a block from the pool and puts it under the content, so the order of the calls is the
  // order on the page. The path defaults to the part's own prefab; CommonHeadBar and
  // TowerMassMemberInfo are given another one.
  template <class Part>
  Part* Add(const char* path = Part::PrefabPath) {
    HOTFIX(this, path);
    return TakeFromPool<Part>(path, Content().gameObject());
  }
  // A template because the reports on a city and on a building are different messages with the
  // same attribute fields. Levels 1 and 2 draw the same here: an attribute section is either left
  // out or shown with its exact values.
  template <class Report>
  void DrawBonuses(const Report& report, const ReconItemPB& level) {
    HOTFIX(this, report, level);
    // Tells whether the report also carries the scouting side's attributes, which DrawAttr needs
    // for a comparison.
    const bool compares = report.atk_attr_have();
    if (level.heroattr() >= 1) DrawAttr("Lord Attribute", report.atk_hero_attrs(), report.hero_attrs(), compares);
    if (level.scieattr() >= 1)
      DrawAttr("Technolegy Attribute", report.atk_technology_attrs(), report.technology_attrs(), compares);
    if (level.petattr() >= 1) DrawAttr("Lion Attribute", report.atk_beast_attrs(), report.beast_attrs(), compares);
    if (level.equipattr() >= 1)
      DrawAttr("Equipment Attribute", report.atk_equipment_attrs(), report.equipment_attrs(), compares);
  }

 private:
  void DrawAttr(const char* title, const MailAttrs& own, const MailAttrs& target, bool compares);
};

// With a comparison, both lists go into one block, the own side first. Without it just the
// target's list is drawn, marked as exact, and the own list is not looked at.
void MailScoutWindow::DrawAttr(const char* title, const MailAttrs& own, const MailAttrs& target, bool compares) {
  HOTFIX(this, title, own, target, compares);
  if (!compares)
    return Add<MailDisplayAttr>()->Draw(UIUtil::XLAT(title), "", "", {target.begin(), target.end()}, /*exact=*/true);
  auto* both = Add<MailFightSoldierAttrs>();
  both->SetHead(UIUtil::XLAT(title, true));
  both->DrawPart(own, target);
}

// ---- a city ----

class MailSeeSuccessWindow : public MailScoutWindow {
 public:
  void ReFreshView(const MailBasePtr& vo) override;

 private:
  // totalMode governs the block and its total, detailMode the figures of the single troops. Both
  // come from the row of the scouts' level.
  void DrawSoldier(const char* title, const google::protobuf::RepeatedPtrField<PB::Proto::SoldierInfo>& list,
                   int totalMode, int detailMode, int total);
  static std::string GetAboutValue(const std::string& text, bool isAbout);
};
KORV_COMPONENT(MailSeeSuccessWindow)

void MailSeeSuccessWindow::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailScoutWindow::ReFreshView(vo);
  ShowSender("tiao/resultLabel", *vo);
  // Without the report, or without a row for the scouts' level, no block is added: that row is
  // what says how much may be shown.
  if (!vo->mail()->content().has_spy_report()) return;
  const auto& report = vo->mail()->content().spy_report();
  // May be read even when the report has no player: protobuf then gives an empty message, whose
  // wall_hp_max of 0 also skips the walls below.
  const auto& lord = report.player_info();
  const auto level = TableDataMgr::GetTable<ReconItemTable>()->GetData(report.lv());
  if (!level) return;

  if (report.has_player_info())
    Add<MailDisplayLord>()->Draw(MailMgr::GetHeroIcon(lord.icon()), ForeignText::Player(lord.name(), report.us_name()),
                                 &lord.pos());
  // The last argument asks for rough amounts: a level of 1 passes true, a level of 2 passes false.
  if (level->resourcenum() >= 1)
    Add<MailDisplayRes>()->Draw(UIUtil::XLAT("ResourcesQuantity"), UIUtil::XLAT("Scout_Harvest"),
                                UIUtil::XLAT("Scout_NotHarvest"), report.base_res(), report.field_res(),
                                level->resourcenum() == 1);
  if (level->wallhp() >= 1 && lord.wall_hp_max() > 0) {  // a field has no walls
    // Walls at 800 of 1000 points give "800/1000". The attribute block is then used for its
    // heading alone, with an empty list.
    const std::string walls = LocalizationMgr::ConcatLanguageText("{0}/{1}", lord.wall_hp(), lord.wall_hp_max());
    Add<MailDisplayAttr>()->Draw(LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT("DefCityVal"), walls), "",
                                 "", {}, true);
  }
  // Troops, reinforcements and traps share one drawing method, but each has its own pair of
  // columns in the level's row, so one may be exact while another is rough or absent.
  DrawSoldier("TotalTroops", report.soldiers(), level->soldiernum(), level->soldierinfo(), report.soldier_num());
  DrawSoldier("AidInfo", report.reinforcements(), level->aids(), level->aidsinfo(), report.reinforcement_num());
  DrawSoldier("TrapInfo", report.traps(), level->trapnum(), level->trapinfo(), report.trap_num());
  DrawBonuses(report, *level);
  LayOut();
}

void MailSeeSuccessWindow::DrawSoldier(const char* title,
                                       const google::protobuf::RepeatedPtrField<PB::Proto::SoldierInfo>& list,
                                       int totalMode, int detailMode, int total) {
  HOTFIX(this, title, list, totalMode, detailMode, total);
  // Without leave to see the total there is no block at all, whatever detailMode says.
  if (totalMode < 1) return;
  // For a total of 500, mode 1 puts "≈" before the formatted number and mode 2 shows the number
  // alone.
  const std::string head = LocalizationMgr::ConcatLanguageText(
      "{0} {1}", UIUtil::XLAT(title), GetAboutValue(DataUtil::NumberFormat(total), totalMode == 1));
  Add<MailDisplaySoldier>()->DrawSolider(head, "", "", {list.begin(), list.end()}, detailMode == 1);
}

std::string MailSeeSuccessWindow::GetAboutValue(const std::string& text, bool isAbout) {
  HOTFIX(text, isAbout);
  return isAbout ? "≈" + text : text;
}

class MailSeeSuccessMediator : public MailSubMediatorBase<MailSeeSuccessMediator, MailSeeSuccessWindow> {
 public:
  MailSeeSuccessMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailSeeSuccessWindow,
                            "Prefabs/UI/Panel/MailSystem/MailSeeSuccess Panel") {}
};
KORV_MEDIATOR(MailSeeSuccessMediator)

// ---- a building ----

class MailSpyBuildWnd : public MailScoutWindow {
 public:
  void ReFreshView(const MailBasePtr& vo) override;

 private:
  void DrawTotal(int mode, int total);
  void DrawACtionPlayer(const PB::Proto::ActionPlayerLst& player, bool exact);
  TowerMassMemberInfo* GetAMember();
  void OnSwitchMore();
};
KORV_COMPONENT(MailSpyBuildWnd)

void MailSpyBuildWnd::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailScoutWindow::ReFreshView(vo);
  ShowSender("tiao/sender", *vo);
  if (!vo->mail()->content().has_union_spy_report()) return;
  const auto& report = vo->mail()->content().union_spy_report();
  const auto level = TableDataMgr::GetTable<ReconItemTable>()->GetData(report.lv());
  if (!level) return;

  // An id that the world table doesn't know costs just this block; the rest of the report is still
  // drawn.
  if (const auto building = TableDataMgr::GetTable<WorldTable>()->GetData(report.build_id()))
    Add<MailDisplayBuild>()->DrawPart(building.get(), report.pos(), report.us_name());
  // A building with nothing in store gets no resource block, even if the scouts could see it. The
  // building has one list, so the second list and both of its headings stay empty.
  if (level->resourcenum() >= 1 && !report.field_res().empty())
    Add<MailDisplayRes>()->Draw(UIUtil::XLAT("ResourcesQuantity"), "", "", report.field_res(), {},
                                level->resourcenum() == 1);
  // Called at every level: where the city's page leaves the troops out, this one says that their
  // number is unknown.
  DrawTotal(level->soldiernum(), report.soldier_num());
  if (level->soldierinfo() >= 1) {
    // The captain's row comes before those of the other players. Rows appear from level 1 on and
    // are exact at level 2.
    if (report.has_captain_info()) DrawACtionPlayer(report.captain_info(), level->soldierinfo() == 2);
    for (auto& player : report.action_player_lst()) DrawACtionPlayer(player, level->soldierinfo() == 2);
  }
  DrawBonuses(report, *level);
  LayOut();
}

void MailSpyBuildWnd::DrawTotal(int mode, int total) {
  HOTFIX(this, mode, total);
  // Indexed by the mode: for a total of 1500, mode 0 gives the word for unknown, mode 1 "≈1500",
  // and mode 2 the number as NumberFormat writes it.
  const std::string byMode[] = {UIUtil::XLAT("Unknow"), Format("≈{0}", total), DataUtil::NumberFormat(total)};
  // A mode outside 0 to 2 shows an empty value and never reaches past the array.
  Add<CommonHeadBar>("Prefabs/UI/Common/MailSystem/MailBar")
      ->Set(UIUtil::XLAT("TotalTroops"), "", mode >= 0 && mode <= 2 ? byMode[mode] : "");
}

TowerMassMemberInfo* MailSpyBuildWnd::GetAMember() {
  HOTFIX(this);
  return Add<TowerMassMemberInfo>("Prefabs/UI/Common/MailSystem/MailDisplayMember");
}

void MailSpyBuildWnd::DrawACtionPlayer(const PB::Proto::ActionPlayerLst& player, bool exact) {
  HOTFIX(this, player, exact);
  TowerMassMemberInfo* row = GetAMember();
  // The row reports its switch through this event, so that the window can lay out the column
  // around it again.
  row->OnSwitchMore.Add({this, &MailSpyBuildWnd::OnSwitchMore});
  row->InitView(player, exact, /*lionDetail=*/false, /*showRecall=*/false);
}

void MailSpyBuildWnd::OnSwitchMore() {
  HOTFIX(this);
  // Uses Nodes::LayOut and not the window's own LayOut, which shows the list from its start and
  // would take the reader away from the row just tapped.
  Nodes::LayOut(Content());
}

class MailSpyBuildMediator : public MailSubMediatorBase<MailSpyBuildMediator, MailSpyBuildWnd> {
 public:
  MailSpyBuildMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailSpyBuildWnd, "Prefabs/UI/Panel/MailSystem/MailSpyBuildPanel",
                            Second::IsIgnored) {}
};
KORV_MEDIATOR(MailSpyBuildMediator)

// ---- only who it was ----

class MailBeSeeWindow : public MailScoutWindow {
 public:
  void ReFreshView(const MailBasePtr& vo) override;

 private:
  static std::string GetName(const PB::Proto::MailBeSpied& other);
};
KORV_COMPONENT(MailBeSeeWindow)

void MailBeSeeWindow::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailScoutWindow::ReFreshView(vo);
  // One window serves three kinds of mail, told apart by the content type: two for a visit
  // received, and SeeFail for the player's own visit that failed. A further kind needs a row here,
  // or its page stays without header text and block.
  static constexpr struct {
    int type;
    const char *header, *line;
  } kVisits[] = {{MailContentType::BeSeeSuccess, "Mail_beizhencha", "Mail_beizhenchatxt1"},
                 {MailContentType::BeSeeFail, "Mail_beizhencha", "Mail_beizhenchatxt2"},
                 {MailContentType::SeeFail, "Mail_zhenchashibai", "Mail_zhencha2"}};
  const auto& content = vo->mail()->content();
  const auto& other = content.be_spy_report();
  for (auto& visit : kVisits) {
    if (visit.type != content.type()) continue;
    Trans()["tiao/resultLabel"].SetText(UIUtil::XLAT(visit.header));
    // The header is already set at this point, so a mail without the report still says what it is
    // about. Leaving the loop goes on to LayOut.
    if (!content.has_be_spy_report()) break;
    auto* lord = Add<MailDisplayLord>();
    // The null position is where the city's report passes the lord's tile; this page hands none
    // over.
    lord->Draw(MailMgr::GetHeroIcon(other.icon_url()), GetName(other), nullptr);
    lord->DrawAnotherLabel(ToColor(
        StrUtil::FormatSafe(UIUtil::XLAT(visit.line), ForeignText::Player(other.name(), other.gname())), "d25555ff"));
  }
  LayOut();
}

std::string MailBeSeeWindow::GetName(const PB::Proto::MailBeSpied& other) {
  HOTFIX(other);
  // Escaped after the two names are joined, so that markup in either of them shows as plain text.
  return EscapeMarkup(GameExtensions::CombAlliNoSpace(other.name(), other.gname()));
}

class MailBeSeeMediator : public MailSubMediatorBase<MailBeSeeMediator, MailBeSeeWindow> {
 public:
  MailBeSeeMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailBeSeeWindow, "Prefabs/UI/Panel/MailSystem/MailBeSee Panel") {}
};
KORV_MEDIATOR(MailBeSeeMediator)

}  // namespace KorvGame
