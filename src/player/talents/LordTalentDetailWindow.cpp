// One talent: what its next level gives and the buttons to learn it or, while it is locked, what leads to it.

#include "config/LordTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LordTalentDataCenter.h"
#include "model/player/LordTalentProxy.h"
#include "player/PlayerWindow.h"
#include "player/talents/LordTalentItem.h"
#include "ui/ConstColor.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/BaseUtil.h"
#include "util/GameExtensions.h"
#include "util/Parse.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// InitWindow picks the talent and one of two views: with an entry in the current group the study
// buttons show, without one the list of talents that lead to it. Whatever depends on a level goes
// through ShowLevel, which runs again when a result arrives. The window sends no request itself;
// it broadcasts study_talent, and the mediator below hands that to the proxy.
class LordTalentDetailWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<int, int> study_talent{"study_talent"};  // the talent, and the level to be reached

  void OnInit() override;
  void InitWindow(int id);
  void UpdateStudyTalentResult();

 private:
  // What a level's row gives in all.
  struct Bonus {
    // Null when the level has no usable row, so it is checked before use.
    std::shared_ptr<const AttributePB> attribute;
    float value = 0;
  };
  Bonus BonusAt(int level) const;
  static std::string Amount(const Bonus& kind, float value);
  std::string GetAttrName(int level) const;
  std::string GetCurLevelAttr(int level) const;
  std::string GetNextLevelAttr(int level) const;
  static std::string GetYellowBBString(const std::string& Str);
  static std::string GetGreenBBString(const std::string& Str);
  std::string AttrLine(int level) const;

  void ShowLevel(int level, const std::string& caption);
  void ShowParents();
  void LetStudy(bool may);
  bool Study(bool withAllPoints);
  void OnStudyButtonClick();
  void OnAllAddButtonClick();
  UITransform Part(std::string_view path) {
    HOTFIX(this, path);
    return Trans()["Middle/TalentStudyContainer"][path];
  }

  // Null until InitWindow finds a row. ShowLevel, ShowParents, BonusAt and AttrLine read it
  // unchecked and may run only after that.
  std::shared_ptr<const TalentTechTypePB> data;
  PoolRows<LordTalentItem> parents;
  OpenRequest studying;
};
KORV_COMPONENT(LordTalentDetailWindow)

void LordTalentDetailWindow::OnInit() {
  HOTFIX(this);
  Part("StudyButton/Label").SetText(UIUtil::XLAT("Talent_button2", true, true));
  Part("AllAddButton/Label").SetText(UIUtil::XLAT("Talent_button1", true, true));
  Nodes::OnEveryTap(Part("StudyButton"), {this, &LordTalentDetailWindow::OnStudyButtonClick});
  Part("AllAddButton").SetOnClick({this, &LordTalentDetailWindow::OnAllAddButtonClick});
  Trans()["Middle/UnlockConditionContainer/UnlockDesLabel"].SetText(UIUtil::XLAT("Talent_Txt8"));
}

void LordTalentDetailWindow::InitWindow(int id) {
  HOTFIX(this, id);
  // An id without a row leaves data null and the texts untouched; Study and
  // UpdateStudyTalentResult both check for that.
  data = TableDataMgr::GetTable<TalentTechTypeTable>()->GetData(id);
  if (!data) return;
  // A null entry for the group on view is what this window treats as locked.
  const auto serverData =
      LordTalentDataCenter::Instance()->GetTalentDicDataByID(LordTalentDataCenter::Instance()->curGroupID, id);
  Trans()["TopSpr/TitleLabel"].SetText(UIUtil::XLAT(data->namekey(), true, true));
  Trans()["descBgSpr/descLbl"].SetText(UIUtil::XLAT(data->desckey()));
  Trans()["LordTalentItem"].SetSpriteName(data->icon());
  // The attribute line is a child of the bar, so a talent whose initiative is not 0 shows neither.
  Part("ProgressBar").SetActiveSelf(data->initiative() == 0);
  for (const UITransform& node : {Trans()["LordTalentItem/NumLabel"], Part("StudyButton"), Part("AllAddButton")})
    node.SetActiveSelf(bool(serverData));
  Trans()["Middle/UnlockConditionContainer"].SetActiveSelf(!serverData);
  ShowLevel(serverData ? serverData->level() : 0, UIUtil::XLAT("Grade"));
  if (!serverData) ShowParents();
}

// The result may belong to another talent than the one on view, hence the comparison of ids. Only
// what depends on the level is redrawn; which containers are visible stays as InitWindow left it.
void LordTalentDetailWindow::UpdateStudyTalentResult() {
  HOTFIX(this);
  if (data && data->id() == LordTalentDataCenter::Instance()->studyTalentID)
    ShowLevel(LordTalentDataCenter::Instance()->studyTalentLevel, UIUtil::BeforeColon("Lv"));
}

void LordTalentDetailWindow::ShowLevel(int level, const std::string& caption) {
  HOTFIX(this, level, caption);
  const int most = data->maxlv();
  const bool isFull = level >= most;
  // std::clamp requires a low bound that is not above the high one, so a negative maxlv counts as
  // 0 here. With maxlv 10, a level of 12 is shown as 10.
  level = std::clamp(level, 0, std::max(most, 0));
  Trans()["LordTalentItem/NumLabel"].SetText(ToBold(LocalizationMgr::ConcatLanguageText("({0}/{1})", level, most)));
  Trans()["LordTalentItem/NumLabel"].SetColor(isFull ? ConstColor::LightYellow : Color{});
  Part("CurLevelLabel")
      .SetText(isFull ? LocalizationMgr::ConcatLanguageText(
                            "{0}:{1}", UIUtil::XLAT("Grade"),
                            LocalizationMgr::ConcatLanguageText(std::to_string(most), "(" + UIUtil::XLAT("Max") + ")"))
                      : LocalizationMgr::ConcatLanguageText("{0}:{1}", caption, std::to_string(level)));
  Part("NextLevelLabel").SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", caption, std::to_string(level + 1)));
  Part("NextLevelLabel").SetActiveSelf(!isFull);
  Part("ArrowSpr").SetActiveSelf(!isFull);
  Part("ProgressBar").SetProgressBarValue(Fraction(level, most));
  Part("ProgressBar/attrDescLbl").SetText(AttrLine(level));
  for (const char* button : {"StudyButton", "AllAddButton"}) UIUtil::SetBtnGray(Part(button), isFull);
}

// The cell fathernode lists ids, so "101|102" gives one item for each of the two. Ids without a
// row are dropped, and an empty cell gives an empty list.
void LordTalentDetailWindow::ShowParents() {
  HOTFIX(this);
  std::vector<LordTalentItem::Row> rows;
  for (const int id : LordTalentItem::Numbers(data->fathernode(), "|"))
    if (auto row = TableDataMgr::GetTable<TalentTechTypeTable>()->GetData(id)) rows.push_back(row);
  parents.Fill(Trans()["Middle/UnlockConditionContainer/Grid/item"], Trans()["Middle/UnlockConditionContainer/Grid"],
               rows, [](LordTalentItem& item, auto& row) { item.InitFatherItem(row); });
}

// ---- what it gives ----

LordTalentDetailWindow::Bonus LordTalentDetailWindow::BonusAt(int level) const {
  // Level rows are keyed by the talent's id times 100 plus the level: talent 101 at level 3 is row
  // 10103. Levels therefore have to stay below 100, as 101 at level 100 would give 10200, which
  // belongs to talent 102.
  HOTFIX(this, level);
  const auto row = TableDataMgr::GetTable<TalentTechLevelTable>()->GetData(data->id() * 100 + level);
  // The cell attr holds the attribute's index and then the value. A missing row is read as an
  // empty cell and ends in an empty Bonus.
  const auto fields = BaseUtil::ToArray(row ? row->attr() : "", ",");
  if (fields.size() < 2) return {};
  return {TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(fields[0]), Parse<float>(fields[1]).value_or(0)};
}

// Percentages are stored as hundredths of a percent, so 250 is shown as 2.5%. Other attributes are
// shown as they are stored.
std::string LordTalentDetailWindow::Amount(const Bonus& kind, float value) {
  HOTFIX(kind, value);
  if (!kind.attribute) return "";
  return kind.attribute->ispercent() ? Format("{0}%", value / 100) : Format("{0}", value);
}

std::string LordTalentDetailWindow::GetAttrName(int level) const {
  HOTFIX(this, level);
  // Nothing learnt has no bonus of its own to name, so level 0 borrows the attribute of level 1.
  const auto attribute = BonusAt(std::max(level, 1)).attribute;
  return attribute ? UIUtil::XLAT(attribute->index()) : "";
}

// At level 0 the row of level 1 supplies only the unit, so that the zero is written with or
// without a percent sign like the later values.
std::string LordTalentDetailWindow::GetCurLevelAttr(int level) const {
  HOTFIX(this, level);
  const Bonus kind = BonusAt(std::max(level, 1));
  if (level > 0) return Amount(kind, kind.value);
  return kind.attribute ? Amount(kind, 0) : "0%";
}

// Rows hold totals, so the gain is a difference: 250 at level 2 and 400 at level 3 make 150, or
// 1.5% for a percentage. From level 0 the whole of level 1 is the gain.
std::string LordTalentDetailWindow::GetNextLevelAttr(int level) const {
  HOTFIX(this, level);
  const Bonus next = BonusAt(level + 1);
  return Amount(next, next.value - (level > 0 ? BonusAt(level).value : 0));
}

std::string LordTalentDetailWindow::GetYellowBBString(const std::string& Str) {
  HOTFIX(Str);
  return ToColor(Str, "F5F0B7FF");
}

std::string LordTalentDetailWindow::GetGreenBBString(const std::string& Str) {
  HOTFIX(Str);
  return ToColor(Str, "30D78BFF");
}

// Its name, what it gives now in yellow, and in green what the next level adds.
std::string LordTalentDetailWindow::AttrLine(int level) const {
  HOTFIX(this, level);
  const std::string line = GetAttrName(level) + "  : " + GetYellowBBString(GetCurLevelAttr(level));
  // At the top level there is no further row to compare with, so the green part is left out.
  if (level >= data->maxlv()) return line;
  const std::string gain = GetNextLevelAttr(level);  // below zero for what becomes cheaper
  return line + GetGreenBBString((gain.starts_with('-') ? "" : "+") + gain);
}

// ---- learning ----

void LordTalentDetailWindow::LetStudy(bool may) {
  HOTFIX(this, may);
  for (const char* button : {"StudyButton", "AllAddButton"}) UIUtil::SetBoxCollider(Part(button).gameObject(), may);
}

// Returns true only if the request has been broadcast. A lack of points is told to the player,
// while a talent without an entry just ends the call.
bool LordTalentDetailWindow::Study(bool withAllPoints) {
  HOTFIX(this, withAllPoints);
  const auto* talents = LordTalentDataCenter::Instance();
  const int points = talents->GetCurGroupTalentPoint(talents->curGroupID);
  const auto learnt = data ? talents->GetTalentDicDataByID(talents->curGroupID, data->id()) : nullptr;
  if (points < 1) UIMgr::Instance()->MsgBox(UIUtil::XLAT("Talent_Txt11"), MB::NO_CANCEL_COMMON);
  // Begin stands last so that no request is opened when an earlier check fails. It is handed the
  // callback that makes the buttons touchable again.
  if (points < 1 || !learnt || !studying.Begin({this, [this] { LetStudy(true); }})) return false;
  LetStudy(false);
  // The second value is the level to reach, not the number of steps. From level 3 of 10 with 5
  // points, one step sends 4 and all points send 8; with 9 points the sum 12 is cut to 10. Adding
  // in 64 bits keeps a large point count from overflowing.
  Broadcast(study_talent, data->id(),
            int(std::min<int64_t>(int64_t(learnt->level()) + (withAllPoints ? points : 1), data->maxlv())));
  return true;
}

// The window stays open for further taps, except during the newbie guide, when it closes whatever
// Study returned.
void LordTalentDetailWindow::OnStudyButtonClick() {
  HOTFIX(this);
  Study(/*withAllPoints=*/false);
  if (NewbieGuideDataMgr::Instance()->IsOpenNewbieGuide()) UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

// Closes only when a request went out, so a player without points keeps the window.
void LordTalentDetailWindow::OnAllAddButtonClick() {
  HOTFIX(this);
  if (Study(/*withAllPoints=*/true)) UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

class LordTalentDetailMediator : public WindowMediator<LordTalentDetailMediator, LordTalentDetailWindow> {
 public:
  LordTalentDetailMediator() {
    On(NotifyPublic::SHOW_LORD_TALENT_DETAIL_WINDOW, &LordTalentDetailMediator::HandleShowLordTalentDetailWindow);
    On(NotifyPublic::STUDY_LORD_TALENT_RESULT, &LordTalentDetailMediator::HandleStudyLordTalentResult);
  }

 private:
  void HandleShowLordTalentDetailWindow(int id) {
    HOTFIX(this, id);
    // Hear runs only when OpenOnce returns true, but InitWindow runs on every notice, so a window
    // that is already there is refilled with the new talent.
    if (OpenOnce(GameDefine::UIPathDefine::LordTalentDetailPanel, UIMgr::Layer::UI))
      Hear(LordTalentDetailWindow::study_talent, &LordTalentDetailMediator::OnStudyTalentClick);
    if (View()) View()->InitWindow(id);
  }
  // The notice carries no values: the window reads the studied id and level from the data center,
  // which must hold them before the notice is sent.
  void HandleStudyLordTalentResult() {
    HOTFIX(this);
    if (View()) View()->UpdateStudyTalentResult();
  }
  void OnStudyTalentClick(const int& id, const int& level) {
    HOTFIX(this, id, level);
    LordTalentProxy::Instance()->SendTalentStudyReq(id, level);
  }
};
KORV_MEDIATOR(LordTalentDetailMediator)

}  // namespace KorvGame
