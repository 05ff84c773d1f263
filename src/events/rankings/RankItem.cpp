// The rows of the leaderboards and of the great deeds' rankings.

#include "config/PlayerTables.h"
#include "events/EventWindow.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/RankDataCenter.h"
#include "ui/LoopTool.h"
#include "util/GameExtensions.h"
#include "widgets/Captions.h"

namespace KorvGame {

// What all of them look like: the first three places have a cup and stronger colours.
class RankRow : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    // The whole row is the button; what a click opens is up to the derived class.
    Trans().Root().SetOnClick({this, &RankRow::OnItemClick});
  }

 protected:
  virtual void OnItemClick() = 0;

  // Rank counts from 1 here: 3 writes to the stronger label, 4 to the weaker one. This limit must
  // match the places for which ShowCup returns true, or the value lands in the label that
  // UpdateView hides.
  void RefreshRankVal(int Rank, int64_t value) {
    HOTFIX(this, Rank, value);
    Trans()[Rank < 4 ? "strongerValLbl" : "weakerValLbl"].SetText(DataUtil::NumberFormat(value));
  }
  void UpdateView(int ranking) {
    HOTFIX(this, ranking);
    const bool hasCup = ShowCup(Trans()["cupSpr"], ranking);
    for (auto node : {"strongerBgSpr", "strongerValLbl"}) Trans()[node].SetActiveSelf(hasCup);
    // Both groups are switched every time, so a row filled again for another place loses its
    // former look.
    for (auto node : {"rankLbl", "flagSpr", "weakerBgSpr", "weakerValLbl"}) Trans()[node].SetActiveSelf(!hasCup);
    Trans()["rankLbl"].SetText(std::to_string(ranking));
  }
  void ShowName(const std::string& name) {
    HOTFIX(this, name);
    // Names are chosen by players, so their brackets are escaped before the name goes inside
    // markup.
    Trans()["nameLbl"].SetText(Format("[b]{0}[/b]", EscapeMarkup(name)));
  }
};

// A lord or an alliance on a leaderboard.
class RankItem : public RankRow {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto* boards = RankDataCenter::Instance();
    const bool isLord = boards->rankState == RankState::Lord;
    Trans()["lordFrameSpr"].SetActiveSelf(isLord);
    Trans()["unionIconSpr"].SetActiveSelf(!isLord);
    // Only the lookup that fits the board is made, and the other pointer stays null. An index
    // without data changes no text.
    if (const auto* lord = isLord ? boards->GetLordRankDataByIndex(index) : nullptr) ShowLord(*lord);
    if (const auto* alliance = isLord ? nullptr : boards->GetUnionRankDataByIndex(index)) ShowUnion(*alliance);
  }

 private:
  void ShowLord(const LordRankVO& lord) {
    HOTFIX(this, lord);
    // Kept for OnItemClick, which gets no index.
    userId_ = lord.UserID;
    ShowName(lord.PlayerName);
    // A lord without an alliance gets an empty line, which also wipes the text of an earlier
    // filling.
    Trans()["unionLbl"].SetText(lord.UnionAbbr.empty() ? ""
                                                       : SecondLine("[B]{0} : {1}[-]", "AllianceSet", lord.UnionAbbr));
    ShowPortrait(Trans()["lordFrameSpr/lordIconSpr"], lord.icon);
    ShowPlace(lord.Ranking, lord.Val);
  }
  void ShowUnion(const UnionRankVO& alliance) {
    HOTFIX(this, alliance);
    unionId_ = alliance.UnionID;
    ShowName("(" + alliance.UnionAbbr + ") " + alliance.UnionName);
    Trans()["unionLbl"].SetText(SecondLine("[B]{0}: {1}[-]", "Leader", alliance.UnionLeaderName));
    Trans()["unionIconSpr"].SetSpriteName(UnionDataMgr::GetFlagName(std::to_string(alliance.Flag)));
    ShowPlace(alliance.Ranking, alliance.Val);
  }
  // Places count from 0 on these boards, but the shared helpers of RankRow count from 1. A ranking
  // of 2 is passed on as 3 and looks like a top place; 3 becomes 4 and looks plain. The tip
  // compares the raw number, because RankDataCenter's own rank counts from 0 too.
  void ShowPlace(int ranking, int64_t value) {
    HOTFIX(this, ranking, value);
    RefreshRankVal(ranking + 1, value);
    Trans()["tip"].SetActiveSelf(ranking == RankDataCenter::Instance()->rank);
    UpdateView(ranking + 1);
  }
  static std::string SecondLine(const char* format, const char* key, const std::string& name) {
    // Caption and name are coloured apart, and the name is escaped before its colour tags are
    // added, so that those tags still work.
    HOTFIX(format, key, name);
    return LocalizationMgr::ConcatLanguageText(format, ToColor(UIUtil::XLAT(key), "4f8dc1"),
                                               ToColor(EscapeMarkup(name), "b5b5b5"));
  }
  void OnItemClick() override {
    HOTFIX(this);
    const RankState board = RankDataCenter::Instance()->rankState;
    // The board decides which id counts, since the row may still hold the other from an earlier
    // filling. An id of 0 means that none was filled in, and the click does nothing.
    if (board == RankState::Lord && userId_ != 0) Notify(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, userId_);
    if (board == RankState::Union && unionId_ != 0) Notify(UnionNotifyPublic::SHOW_UNION_INFORMATION, unionId_);
  }

  int userId_ = 0, unionId_ = 0;
};
KORV_COMPONENT(RankItem)

// A lord in a ranking of the great deeds, whose places count from 1.
class GoldRankRow : public RankRow {
 protected:
  void Show(const ActivityDataMgr::Ranking& ranking, int index, int ownRank) {
    HOTFIX(this, ranking, index, ownRank);
    // The index counts from 1 as well. With 10 lords, 1 to 10 are accepted and read entries 0 to
    // 9; 0 and 11 leave the row untouched.
    if (index < 1 || index > std::ssize(ranking)) return;
    const PB::Proto::GoldActivityInfo& lord = ranking[index - 1];
    userId_ = lord.user_id();
    // Unlike in RankItem, the rank is passed on without adding 1, and ownRank has to count from 1
    // too for the tip to match.
    RefreshRankVal(lord.rank(), lord.integral());
    Trans()["tip"].SetActiveSelf(lord.rank() == ownRank);
    UpdateView(lord.rank());
    ShowName(lord.name());
    ShowPortrait(Trans()["lordFrameSpr/lordIconSpr"], lord.icon());
    Trans()["unionLbl"].SetText(lord.us_name().empty()
                                    ? ""
                                    : Format("[B][4f8dc1]{0}[-][b5b5b5]{1}[-][-]", UIUtil::XLAT("AllianceSet") + " : ",
                                             EscapeMarkup(lord.us_name())));
  }

 private:
  void OnItemClick() override {
    HOTFIX(this);
    Notify(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, userId_);
  }

  int userId_ = 0;
};

// In that of all stages, whatever its name says.
class AllianceRankItem : public GoldRankRow {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    // The list and the player's own rank must come from the same ranking, or the tip marks the
    // wrong row.
    Show(ActivityDataMgr::Instance()->GoldTotalActivityRankInfo(), index,
         ActivityDataMgr::Instance()->MyGoldTotalRank());
  }
};
KORV_COMPONENT(AllianceRankItem)

// In that of this stage.
class DicidualRankItem : public GoldRankRow {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    // Same pairing as in AllianceRankItem, with both values taken from the stage's ranking.
    Show(ActivityDataMgr::Instance()->GoldSubActivityRankInfo(), index, ActivityDataMgr::Instance()->MyGoldSubRank());
  }
};
KORV_COMPONENT(DicidualRankItem)

}  // namespace KorvGame
