// The campaign's two rankings, by points and by stages, each under its tab.

#include "config/PlayerTables.h"
#include "core/NotifyPublic.h"
#include "military/campaign/PVERankRewardPopup.h"
#include "model/military/PVEDataMgr.h"
#include "model/military/PVEProxy.h"
#include "ui/CheckBox.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopDataHolder.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/Captions.h"

namespace KorvGame {

// ---- who stands there ----

struct PVERankRowVO : LoopDataBase {
  explicit PVERankRowVO(const PB::Proto::PVERankBase& who)
      : UserID(who.pid()), UnionID(who.union_id()), UserName(who.name()), UnionName(who.union_name()) {
    // An unknown portrait leaves HeadIcon empty; the row is still made.
    if (const auto portrait = TableDataMgr::GetTable<PlayerImageTable>()->GetData(who.icon_id()))
      HeadIcon = portrait->icon();
    HOTFIX_CONSTRUCTED(this, who);
  }
  int UserID, UnionID;
  std::string UserName, UnionName, HeadIcon;
  // Relies on UserID being declared above: members are initialised in the order of their
  // declaration, so moving this line up would read an unset ID.
  bool IsSelf = UserDataMgr::Instance()->IsSelf(UserID);
};
struct PVELevelRankVO : PVERankRowVO {
  explicit PVELevelRankVO(const PB::Proto::PVEWinPassInfo& info)
      : PVERankRowVO(info.pve_rank_base()), PVEStageMaxID(info.max_pve_stage_id()), PVEStageScore(info.stage_score()) {
    HOTFIX_CONSTRUCTED(this, info);
  }
  int PVEStageMaxID, PVEStageScore;
};
struct PVEScoreRankVO : PVERankRowVO {
  explicit PVEScoreRankVO(const PB::Proto::PVEActScoreInfo& info)
      : PVERankRowVO(info.pve_rank_base()), PVEScore(info.activity_score()) {
    HOTFIX_CONSTRUCTED(this, info);
  }
  int PVEScore;
};

// A place of either ranking. A tap shows that lord.
class PVERankItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, [this] {
                                 // The ID is read at the time of the tap and not captured, because
                                 // the handler is set once while the row goes on to show other
                                 // lords. 0 means that none has been shown yet.
                                 if (_userID)
                                   AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN,
                                                                           _userID);
                               }});
  }

 protected:
  bool IsTop() const {
    HOTFIX(this);
    // Index() is itself the place, counted from 1: places 1 to 3 get the mark, and place 4 is the
    // first with a flag.
    return Index() <= 3;
  }
  void ShowLord(const PVERankRowVO& lord) {
    HOTFIX(this, lord);
    _userID = lord.UserID;
    // Rows are reused while scrolling, so each part is set both ways here; a part that was only
    // switched on would stay on for the next lord.
    Trans()["SelfSymbol"].SetActiveSelf(lord.IsSelf);
    Trans()["SelfSymbol/Lbl"].SetText(UIUtil::XLAT("Me", true, true));
    Trans()["MarkSpr"].SetActiveSelf(IsTop());
    Trans()["FlagSpr"].SetActiveSelf(!IsTop());
    ShowCup(Trans()["CupSpr"], Index());
    Trans()["FlagSpr/RankLbl"].SetText(std::to_string(Index()));
    Trans()["IconSpr"].SetSpriteName(lord.HeadIcon);
    // Players choose their names, so markup in them is escaped and can't restyle the label. The
    // alliance name below is treated likewise.
    Trans()["NameLbl"].SetText(EscapeMarkup(lord.UserName));
    Trans()["AllianceLab"].SetText(lord.UnionID ? LocalizationMgr::ConcatLanguageText(
                                                      "{0}:{1}", UIUtil::XLAT("Alliance"), EscapeMarkup(lord.UnionName))
                                                : "");
  }

 private:
  int _userID = 0;
};

class PVELevelRankItem : public PVERankItem {
 public:
  void Show(const PVELevelRankVO& vo) {
    HOTFIX(this, vo);
    ShowLord(vo);
    Trans()["MaxStageLab"].SetText(PVEDataMgr::Instance()->GetStageNameByID(vo.PVEStageMaxID));
    Trans()["TimeLab"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("PVE_StageScore_P1"), vo.PVEStageScore));
  }
};
KORV_COMPONENT(PVELevelRankItem)

class PVEScoreRankItem : public PVERankItem {
 public:
  void Show(const PVEScoreRankVO& vo) {
    HOTFIX(this, vo);
    ShowLord(vo);
    Trans()["SprScoreLbl"].SetActiveSelf(IsTop());
    Trans()["NorScoreLbl"].SetActiveSelf(!IsTop());
    // Only the label that is visible for this place gets the text; the other may keep an old score
    // while it is hidden.
    Trans()[IsTop() ? "SprScoreLbl" : "NorScoreLbl"].SetText(std::to_string(vo.PVEScore));
  }
};
KORV_COMPONENT(PVEScoreRankItem)

// ---- the lists ----

// One of them. It asks anew whenever it is shown, and hears its answer even while hidden.
template <class VO, class Row, class Reply>
class PVERankList : public UIBase {
 public:
  // Passes on the player's own place as the server counts it, from 0; the window turns it into a
  // number to show.
  Callbacks<int> OnMyRank;

 protected:
  void Listen(const Notice<Reply>& reply, const char* columnKey) {
    HOTFIX(this, reply, columnKey);
    // The subscription belongs to the list and not to its being visible, so Listen is meant to be
    // called once, from OnInit.
    heard_.Add(reply, {this, &PVERankList::HandleReply});
    Trans()["RankHead/LeftLab"].SetText(UIUtil::XLAT("ID", true));
    Trans()["RankHead/RightLab"].SetText(UIUtil::XLAT(columnKey, true));
  }

 private:
  void HandleReply(const Reply& reply) {
    HOTFIX(this, reply);
    OnMyRank(reply.my_ranking());
    // The old entries go first, since an answer brings the whole list and not an addition to it.
    Ldh.Clear();
    for (auto& entry : reply.items()) Ldh.GetData().push_back(std::make_shared<VO>(entry));
    // A hidden list just stores the answer. Its rows are built after it is shown again, when
    // OnShow sends a new request and the reply comes in.
    if (Object()->ActiveSelf())
      Trans()["ScrollView/LoopTool"].loopTool()->Init(reply.items_size(), {this, &PVERankList::ItemInit});
  }
  void ItemInit(LoopItem* row, int index) {
    HOTFIX(this, row, index);
    row->Init(index);
    // The cast is unchecked, so the loop list's row template must carry the Row type of this list.
    // An index without data leaves the row's content as it was.
    if (const auto vo = Ldh.GetDataByIndex(index)) static_cast<Row*>(row)->Show(*vo);
  }

  LoopDataHolder<VO> Ldh;
  Subscriptions heard_;
};

class PVELevelRankWnd : public PVERankList<PVELevelRankVO, PVELevelRankItem, PB::Proto::PVEWinPassRankResp> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Listen(PVENotifyPublic::LevelRankResp, "Pve_Stage");
  }
  void OnShow() override {
    HOTFIX(this);
    PVEProxy::Instance()->SendPVEWinPassRankReq();
  }
};
KORV_COMPONENT(PVELevelRankWnd)

class PVEScoreRankWnd : public PVERankList<PVEScoreRankVO, PVEScoreRankItem, PB::Proto::PVEActScoreRankResp> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Listen(PVENotifyPublic::ScoreRankResp, "Pve_Score");
  }
  void OnShow() override {
    HOTFIX(this);
    PVEProxy::Instance()->SendPVEActScoreRankReq();
  }
};
KORV_COMPONENT(PVEScoreRankWnd)

// ---- the window ----

class PVERankRewardWnd : public Mediated<UIFullScreen> {
 public:
  void OnInit() override;
  void InitView(PVERankType type);
  void UpdateMyRank(int rank);

 private:
  void OnSwitchType(SceneObject* tab, int index);
  static void OnCheckBoxChange(SceneObject* tab, bool active);

  std::optional<CheckBox> _checkBox;
  Ref<UIBase> lists_[2];  // by PVERankType
  // 10 is the index of no tab, so the first call of OnSwitchType always counts as a change.
  int _lastTypeIndex = 10;
};
KORV_COMPONENT(PVERankRewardWnd)

void PVERankRewardWnd::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Pve");
  BindTitleBar();
  // The index is read when the button is tapped, so the popup shows the rewards of the tab that is
  // open then.
  Trans()["ViewRewardBtn"].SetOnClick(
      {this,
       [this] { AppFacade::Instance()->SendNotification(PVENotifyPublic::ShowPVERankRewardPopup, _lastTypeIndex); }});
  auto* scores = Trans()["ScoreRankWnd"].GetComponent<PVEScoreRankWnd>();
  auto* levels = Trans()["LevelRankWnd"].GetComponent<PVELevelRankWnd>();
  // Both lists report to the same label, which shows the place from the latest answer.
  scores->OnMyRank.Add({this, &PVERankRewardWnd::UpdateMyRank});
  levels->OnMyRank.Add({this, &PVERankRewardWnd::UpdateMyRank});
  lists_[int(PVERankType::ScoreRank)] = scores;
  lists_[int(PVERankType::LevelRank)] = levels;

  const std::vector<SceneObject*> tabs = Trans()["TypeGrid"].gameObject()->Children();
  // The keys stand in the order of the tab nodes, and i++ binds 0 to the scores and 1 to the
  // stages. With fewer than two tabs, at() throws.
  for (int i = 0; const char* key : {"Pve_Score_Rank", "Pve_Stage_Rank"}) {
    const UITransform tab(tabs.at(size_t(i)));
    tab.SetText(UIUtil::XLAT(key, true, true));
    tab.AddClickEx({this, &PVERankRewardWnd::OnSwitchType}, i++);
  }
  _checkBox.emplace(tabs, &PVERankRewardWnd::OnCheckBoxChange);
  // Puts every tab into the inactive state, so that the first switch has one tab to light and none
  // to clear.
  _checkBox->DeatciveAll();
}

void PVERankRewardWnd::InitView(PVERankType type) {
  HOTFIX(this, type);
  const int index = type != PVERankType::ScoreRank;
  // Goes the same way as a tap, so the tab is lit, its list shown and its request sent in one
  // place.
  OnSwitchType(Trans()["TypeGrid"].gameObject()->Children()[size_t(index)], index);
  Trans()["ViewRewardBtn/Label"].SetText(UIUtil::XLAT("Pve_Check_Reward", true, true));
  // -1 shows the text for "no place" until the answer brings the real one.
  UpdateMyRank(-1);
}

void PVERankRewardWnd::OnSwitchType(SceneObject* tab, int index) {
  HOTFIX(this, tab, index);
  // Stores the new index and compares the old one in a single step. From 10 to 0 the switch goes
  // ahead; a second tap on tab 0 finds 0 and returns, so it sends no further request.
  if (std::exchange(_lastTypeIndex, index) == index) return;
  _checkBox->Active(tab);
  // With two lists, 1 - index is the other one: 0 hides 1, and 1 hides 0.
  lists_[1 - index]->Hide();
  lists_[index]->Show();
}

void PVERankRewardWnd::OnCheckBoxChange(SceneObject* tab, bool active) {
  HOTFIX(tab, active);
  if (tab) UIUtil::SetColor(tab, active ? UIUtil::activeColor : UIUtil::deactiveColor);
}

void PVERankRewardWnd::UpdateMyRank(int rank) {
  HOTFIX(this, rank);
  // The server counts places from 0, so 0 is shown as 1, and a negative rank means no place. The
  // sum is made in 64 bits because adding 1 to the largest int would overflow.
  Trans()["MyRankLab"].SetText(StrUtil::FormatSafe(
      UIUtil::XLAT("MyRank"), rank >= 0 ? std::to_string(int64_t(rank) + 1) : UIUtil::XLAT("GoldActivity_Txt05")));
}

class PVERankRewardMediator : public WindowMediator<PVERankRewardMediator, PVERankRewardWnd> {
 public:
  PVERankRewardMediator() {
    On(PVENotifyPublic::ShowPveRankRewardWnd, &PVERankRewardMediator::OpenRankWindow);
    On(PVENotifyPublic::ShowPVERankRewardPopup, &PVERankRewardMediator::OpenRewardWindow);
  }

 private:
  void OpenRankWindow(PVERankType type) {
    HOTFIX(this, type);
    // The tab is chosen only for a newly opened window; a notice that comes while it is open
    // leaves the player's tab alone.
    if (OpenOnce("Prefabs/UI/Panel/PVEStage/PVERankRewardWnd", UIMgr::Layer::UI)) View()->InitView(type);
  }
  // What the ranking by stages brings depends on how far the best have come, which only the server knows.
  void OpenRewardWindow(int index) {
    HOTFIX(this, index);
    auto* popup =
        UIMgr::Instance()->PushUI<PVERankRewardPopup>("Prefabs/UI/Panel/PVEStage/PVERankRewardPopup", UIMgr::Layer::UI);
    if (!popup) return;
    // The popup has to exist before the list is asked for, because it gets the list through its
    // own subscription. The list for scores is started locally, while that for stages waits for
    // the server's thresholds, so the popup may stand empty for a moment.
    popup->InitView();
    if (index == int(PVERankType::LevelRank)) PVEProxy::Instance()->SendPVERankTholdsReq();
    if (index == int(PVERankType::ScoreRank)) PVEDataMgr::Instance()->InitScoreRewardList();
  }
};
KORV_MEDIATOR(PVERankRewardMediator)

}  // namespace KorvGame
