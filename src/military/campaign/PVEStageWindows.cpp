// A stage before its battle, and after it. From both the player can fight, fight several times, and buy attempts.

#include "assets/EffectMgr.h"
#include "military/PVESceneController.h"
#include "military/campaign/PVERewardItem.h"
#include "military/campaign/StageRules.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TowerMediator.h"
#include "model/military/MarchWindowType.h"
#include "model/military/PVEDataMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/PVESpySoldierItem.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// What the two windows share: the stars above, the attempts and the buttons below.
class PVEStageWindow : public UIPopup {
 public:
  void OnInitEvent() override;
  void OnPreClose() override;
  // Public because the mediator calls it when the number of attempts changes while the window is
  // open.
  void UpdateLabelLeftNum(int leftNum);

 protected:
  SoldierTable::Row TakeStage(int id);  // its enemy; none when there is nothing to show
  // Virtual so that the result window can add an effect to the stars that are lit.
  virtual void UpdateTitleStars(int lv);
  void UpdateBatchingFightButtonView(int star, float height);
  // Gives back whatever the window has filled in for one stage. It runs before each refill and on
  // closing, so it has to cope with grids that are already empty.
  virtual void ReleaseAward() = 0;

  // Set by TakeStage; the buttons pass it on as the stage to fight.
  int ID = 0;
  // The table row for ID, null if there is none. Code that runs after a successful TakeStage may
  // read it unchecked; a click handler may not rely on that.
  PveStageTable::Row missionData;

 private:
  static bool MayFight(int attempts);
  void OnFightButtonClick();
  void OnBatchingButtonClick();
  void OnAddButtonClick();
};

// Wires the shared buttons, while the derived windows set their texts in OnInit. An override of
// this method has to call it, or the buttons stay dead.
void PVEStageWindow::OnInitEvent() {
  HOTFIX(this);
  Trans()["Spritebg/ButtonFight"].SetOnClick({this, &PVEStageWindow::OnFightButtonClick});
  Trans()["Spritebg/BatchingFightButton"].SetOnClick({this, &PVEStageWindow::OnBatchingButtonClick});
  Trans()["Spritebg/LabelLeftNum/ButtonAdd"].SetOnClick({this, &PVEStageWindow::OnAddButtonClick});
  Trans()["Spritebg/BatchingFightButton/BatchingFightLabel"].SetText(UIUtil::XLAT("ChallengeAtOnce", true, true));
}

// The virtual ReleaseAward empties the derived window's grids first, so those who listen for
// PreClose find the cells already returned.
void PVEStageWindow::OnPreClose() {
  HOTFIX(this);
  ReleaseAward();
  Broadcast(PreClose);
}

// The first step of each fill: it records the stage, clears what the previous one left and shows
// the attempts. Callers stop on a null result, which stands for an unknown stage as well as for
// one without an enemy row.
SoldierTable::Row PVEStageWindow::TakeStage(int id) {
  HOTFIX(this, id);
  ID = id;
  missionData = PVEDataMgr::GetStage(id);
  const auto enemy = missionData ? StageRules::EnemyOf(*missionData) : nullptr;
  if (!enemy) return nullptr;
  ReleaseAward();
  UpdateLabelLeftNum(PVEDataMgr::Instance()->RemainNum);
  return enemy;
}

void PVEStageWindow::UpdateLabelLeftNum(int leftNum) {
  HOTFIX(this, leftNum);
  const UITransform& line = Trans()["Spritebg/LabelLeftNum"];
  line.SetText(LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("PVE_Txt02"), std::to_string(leftNum)));
  // Read after SetText, because the width depends on the new text. A label 200 wide gives 105,
  // which puts the icon at -105 and the add button at 105, each 5 beyond the edge of a centred
  // text.
  const float beside = float(line.label()->Width()) / 2 + 5;
  line["PropIcon"].gameObject()->SetLocalPosition({-beside, 0, 0});
  line["ButtonAdd"].gameObject()->SetLocalPosition({beside, 0, 0});
}

void PVEStageWindow::UpdateTitleStars(int lv) {
  HOTFIX(this, lv);
  // Goes through the children in their order in the scene. With lv 2 the first two get the first
  // sprite and the rest the second, so a reused window also loses stars it had before.
  for (int i = 0; SceneObject * star : Trans()["Spritebg/Star"].gameObject()->Children())
    UITransform(star).SetSpriteName(i++ < lv ? "TY_PveStar03" : "TY_PveStar04");
}

void PVEStageWindow::UpdateBatchingFightButtonView(int star, float height) {
  HOTFIX(this, star, height);
  constexpr float kApart = 155;
  // Fighting several times is offered for a full set of stars and nothing less. The two buttons
  // then stand at -155 and 155; otherwise the fight button moves to the middle at 0.
  const bool offersBatch = star == PVEDataMgr::kStarsOfStage;
  Trans()["Spritebg/BatchingFightButton"].SetActiveSelf(offersBatch);
  Trans()["Spritebg/BatchingFightButton"].gameObject()->SetLocalPosition({kApart, height, 0});
  Trans()["Spritebg/ButtonFight"].gameObject()->SetLocalPosition({offersBatch ? -kApart : 0, height, 0});
}

// Tells the player why not.
bool PVEStageWindow::MayFight(int attempts) {
  HOTFIX(attempts);
  const auto* campaign = PVEDataMgr::Instance();
  // Lack of attempts is reported ahead of a running march, so the player sees one message even if
  // both apply. With 1 attempt left and 2 needed the reason is PVE_Txt03, whether or not a march
  // is under way.
  const char* reason = campaign->RemainNum < attempts ? "PVE_Txt03" : campaign->isMarching ? "Pve_Warn" : nullptr;
  if (reason) UIMgr::Instance()->MsgBox(UIUtil::XLAT(reason), MB::NO_CANCEL_COMMON);
  return !reason;
}

void PVEStageWindow::OnFightButtonClick() {
  HOTFIX(this);
  // The stage's own useenergy is the number of attempts needed. The null check comes first because
  // the button can be pressed when no stage row was found.
  if (!missionData || !MayFight(missionData->useenergy())) return;
  // Has to be set before the march window opens: that notice names no stage, and PVEStageMediator
  // reads fightStageID to find the goal of the march.
  PVEDataMgr::Instance()->fightStageID = ID;
  AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowMarchWindow, Map::MarchWindowType::PVEStageAttack);
}

void PVEStageWindow::OnBatchingButtonClick() {
  HOTFIX(this);
  // One attempt is enough to open the batch window; the stage id travels with the notice, and
  // fightStageID stays as it is.
  if (MayFight(1)) AppFacade::Instance()->SendNotification(PVENotifyPublic::ShowPVEBatchingFightWindow, ID);
}

void PVEStageWindow::OnAddButtonClick() {
  HOTFIX(this);
  const auto wish = std::make_shared<QuickBuyMsgBody>(ItemSubType::PveTrialStone);
  // Hands over the attempts the player has at the moment of the click.
  wish->ownNum = PVEDataMgr::Instance()->RemainNum;
  AppFacade::Instance()->SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, wish);
}

// Their controllers, too, differ only in what opens them.
template <class TMediator, class TView>
class PVEStageWindowMediator : public WindowMediator<TMediator, TView> {
 protected:
  // Registers what both windows need; each derived mediator adds its own show notices in its
  // constructor. The hide notice is a parameter so that closing one window leaves the other alone.
  explicit PVEStageWindowMediator(const Notice<>& hide) {
    this->On(hide, &PVEStageWindowMediator::HandleHide);
    this->On(PVENotifyPublic::UpdatePveRemainNum, &PVEStageWindowMediator::HandleRemainNum);
    HOTFIX_CONSTRUCTED(this, hide.name);
  }

 private:
  void HandleHide() {
    HOTFIX(this);
    // The notice can arrive while no window is open, and then there is nothing to pop.
    if (this->View()) UIMgr::Instance()->PopUI(this->View(), UIMgr::Layer::UI);
  }
  void HandleRemainNum(int attempts) {
    HOTFIX(this, attempts);
    // No view means no label to refresh; the next TakeStage reads RemainNum from the campaign data
    // anyway.
    if (this->View()) this->View()->UpdateLabelLeftNum(attempts);
  }
};

// ---- before the battle ----

class PVEStageDetailWindow : public PVEStageWindow {
 public:
  void OnInit() override;
  void InitWindow(int id);

 private:
  static constexpr const char* kSpy = "Spritebg/SpriteSpyInfo";
  UITransform Drops(int star);  // their scroll view
  void InitDropOneStarItemsShow(const PveStageRewardPB& reward, int star);
  void InitSoldiersDetailInfo(const PveStagePB& data);
  static bool IsShowMonsterInfo(int level);
  void InitStar();
  void InitScore();
  void InitScoreView();
  void ReleaseAward() override;
};
KORV_COMPONENT(PVEStageDetailWindow)

void PVEStageDetailWindow::OnInit() {
  HOTFIX(this);
  // The text keys run one ahead of the stars: star 1 takes PVE_Desc02 and star 2 takes PVE_Desc03.
  for (int star = 1; star <= PVEDataMgr::kStarsOfStage; ++star)
    Trans()[Format("Spritebg/SpriteMissionInfo/SpriteConditionStarBg{0}/LabelConditionStar1", star)].SetText(
        UIUtil::XLAT(Format("PVE_Desc0{0}", star + 1)));
  Trans()["Spritebg/SpriteSpyInfo/LabelSpyInfo"].SetText(UIUtil::XLAT("PVE_Desc05"));
  Trans()["Spritebg/SpriteDropInfo/LabelCurrentDrop"].SetText(UIUtil::XLAT("PVE_Desc06"));
  Trans()["Spritebg/ButtonFight/LabelFight"].SetText(UIUtil::XLAT("PVE_Desc07", true, true));
  Trans()["Spritebg/SpriteMissionInfo/DescLabel"].SetText(UIUtil::XLAT("PVE_Txt14"));
  // Done once here and not per stage, since these labels do not depend on the stage being shown.
  InitScoreView();
}

// Every stage shows what the first one asks for its stars.
void PVEStageDetailWindow::InitScoreView() {
  HOTFIX(this);
  constexpr const char* kLabels[] = {"SpriteDropStar1/OneStarLbl", "SpriteDropStar2/TwoStarLbl",
                                     "SpriteDropStar3/ThreeStarLbl"};
  auto stars = StageRules::RewardsOf(1);
  // Each label needs exactly one row. With any other number the labels keep the text they have,
  // and the index into kLabels cannot run past its end.
  if (stars.size() != std::size(kLabels)) return;
  // Sorted by star so that the row for one star meets the first label, whatever order the table
  // has. A row with a conditionvalue of 60 then reads (>60).
  std::ranges::stable_sort(stars, {}, [](auto& row) { return row->star(); });
  for (size_t i = 0; i < stars.size(); ++i)
    Trans()["Spritebg/SpriteDropInfo"][kLabels[i]].SetText(Format("(>{0})", stars[i]->conditionvalue()));
}

void PVEStageDetailWindow::InitWindow(int id) {
  HOTFIX(this, id);
  auto* campaign = PVEDataMgr::Instance();
  campaign->StageID = id;
  // Comes before the rest because InitStar and InitScore read ID, and the lines below read
  // missionData. On null the window keeps its former contents.
  const auto enemy = TakeStage(id);
  if (!enemy) return;
  Trans()["Spritebg/SpriteMissionInfo/TypeTex"].SetSpriteName(enemy->icon());
  Trans()["Spritebg/SpriteMissionInfo/LabelType"].SetText(UIUtil::XLAT(missionData->battlename()));
  Trans()["Spritebg/Title/NameLabel"].SetText(ToBold(campaign->GetStageNameByID(id)));
  // The list is chosen by the row's position, not by its star field: the first row goes to list 1,
  // the second to list 2. Rows beyond kStarsOfStage share the last list, so no path to a missing
  // list is built.
  for (int star = 0; auto& reward : StageRules::RewardsOf(id))
    InitDropOneStarItemsShow(*reward, std::min(++star, PVEDataMgr::kStarsOfStage));
  InitSoldiersDetailInfo(*missionData);
  InitStar();
  InitScore();
}

void PVEStageDetailWindow::InitStar() {
  HOTFIX(this);
  const int stars = PVEDataMgr::Instance()->GetMissionStarData(ID);
  UpdateTitleStars(stars);
  // The height is that of this window's layout; the result window passes another for the same
  // buttons.
  UpdateBatchingFightButtonView(stars, -367);
}

void PVEStageDetailWindow::InitScore() {
  HOTFIX(this);
  Trans()["Spritebg/SpriteMissionInfo/maxScoreLab"].SetText(
      StrUtil::FormatSafe(UIUtil::XLAT("PVE_StageScore_P1"), PVEDataMgr::Instance()->GetMissionScore(ID)));
}

UITransform PVEStageDetailWindow::Drops(int star) {
  HOTFIX(this, star);
  return Trans()[Format("Spritebg/SpriteDropInfo/SpriteDropStar{0}/DropScrollView", star)];
}

void PVEStageDetailWindow::InitDropOneStarItemsShow(const PveStageRewardPB& reward, int star) {
  HOTFIX(this, reward, star);
  const UITransform grid = Drops(star)["Grid"];
  for (int item : reward.reward())
    if (auto* cell = TakeFromPool<PVEDropRewardItem>("Prefabs/UI/Panel/PVEStage/PVEDropItem", grid.gameObject()))
      cell->InitItem(item);
  // Runs after the cells are in the grid, so that the new contents are what it shows from the
  // start.
  Nodes::ShowFromStart(grid, Drops(star));
}

void PVEStageDetailWindow::InitSoldiersDetailInfo(const PveStagePB& data) {
  HOTFIX(this, data);
  // Whether the player may see the numbers. It governs the rows, the hint and the total together,
  // so that none of them gives away what the others hide.
  const bool areCounted = IsShowMonsterInfo(data.reclevel());
  const UITransform spy = Trans()[kSpy], grid = spy["SpyScrollView/Grid"];
  int64_t total = 0;
  // Troops are split by a bar and their fields by a comma, the soldier's id first and the number
  // second. From 101,500|102,300 come two rows and a total of 800, if both ids are in the soldier
  // table.
  for (const std::string_view troop : FieldsOf(data.monster(), '|')) {
    const auto fields = FieldsOf(troop, ',');
    const auto kind = fields.size() >= 2 ? Parse<int>(fields[0]) : std::nullopt;
    const auto soldier = kind ? TableDataMgr::GetTable<SoldierTable>()->GetData(*kind) : nullptr;
    // A troop with fewer than two fields, an id that is no number or an unknown soldier is left
    // out of the rows and of the total.
    if (!soldier) continue;
    if (auto* row = TakeFromPool<PVESpySoldierItem>(PVESpySoldierItem::PrefabPath, grid.gameObject()))
      row->InitItem(*soldier, std::string(fields[1]), areCounted);
    // A number that cannot be parsed adds 0, though the row still gets its text as it stands. The
    // sum is 64 bits wide, so several large troops cannot overflow an int.
    total += Parse<int>(fields[1]).value_or(0);
  }
  spy["LabelSpyInfo/DescLabel"].SetActiveSelf(!areCounted);
  spy["LabelSpyInfo/DescLabel"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("BattleRec"), data.reclevel()));
  spy["LabelSpyNum"].SetText(areCounted
                                 ? LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Soldier_PVE_Total"),
                                                                       DataUtil::NumberFormat(total))
                                 : UIUtil::XLAT("Soldier_PVE_Unkown"));
  Nodes::ShowFromStart(grid, spy["SpyScrollView"]);
}

bool PVEStageDetailWindow::IsShowMonsterInfo(int level) {
  HOTFIX(level);
  const int tower = TowerUtil::GetLevel();
  // A tower level of 0 hides the numbers even if the stage recommends level 0. Otherwise an equal
  // level is enough: tower 5 reveals a stage of level 5 but not one of level 6.
  return tower && tower >= level;
}

void PVEStageDetailWindow::ReleaseAward() {
  HOTFIX(this);
  // Clears the lists of all stars, not just those the current stage filled, and then the enemy's
  // rows.
  for (int star = 1; star <= PVEDataMgr::kStarsOfStage; ++star) UIUtil::ReleaseUIObj(Drops(star)["Grid"].gameObject());
  UIUtil::ReleaseUIObj(Trans()[kSpy]["SpyScrollView/Grid"].gameObject());
}

class PVEStageDetailMediator : public PVEStageWindowMediator<PVEStageDetailMediator, PVEStageDetailWindow> {
 public:
  PVEStageDetailMediator() : PVEStageWindowMediator(PVENotifyPublic::HidePVEStageDetailWindow) {
    On(PVENotifyPublic::ShowPVEStageDetailWindow, &PVEStageDetailMediator::HandleShow);
  }

 private:
  void HandleShow(int id) {
    HOTFIX(this, id);
    OpenOnce("Prefabs/UI/Panel/PVEStage/PVEStageDetail Panel", UIMgr::Layer::UI);
    // InitWindow runs on each notice, also when the window was open before, so a second notice
    // switches it to the new stage.
    if (View()) View()->InitWindow(id);
  }
};
KORV_MEDIATOR(PVEStageDetailMediator)

// ---- after it ----

class PVEStageResultWindow : public PVEStageWindow {
 public:
  void OnInit() override;
  void InitWindow(const PVEStageResultVO& vo);
  void InitBatchingFightWindow(int id, const std::vector<PB::Proto::ItemsField>& rewards);

 private:
  UITransform Situation(std::string_view path);
  void Show(const PVEStageResultVO& vo, bool hasScore);
  void UpdateTitleStars(int lv) override;
  void InitRewardItems(const std::vector<PB::Proto::ItemsField>& items);
  void UpdateFightSituation(int casualties, int loss);
  void UpdateLabTips(const std::string& tips);
  void ReleaseAward() override;
};
KORV_COMPONENT(PVEStageResultWindow)

void PVEStageResultWindow::OnInit() {
  HOTFIX(this);
  Situation("LabelSituation").SetText(UIUtil::XLAT("PVE_Desc08"));
  Situation("ScoreLabel").SetText(UIUtil::XLAT("PveScore"));
  Trans()["Spritebg/SpriteAwardInfo/LabelAwardInfo"].SetText(UIUtil::XLAT("PVE_Desc09"));
  Trans()["Spritebg/SpriteAwardInfo/LabelNoneReward"].SetText(UIUtil::XLAT("NoItems"));
  // Replaces the text of the shared fight button, which the base class wires but leaves without a
  // label.
  Trans()["Spritebg/ButtonFight"].SetText(UIUtil::XLAT("PVE_Txt13"));
}

UITransform PVEStageResultWindow::Situation(std::string_view path) {
  HOTFIX(this, path);
  return Trans()["Spritebg/SpriteSituationInfo"][path];
}

void PVEStageResultWindow::InitWindow(const PVEStageResultVO& vo) {
  HOTFIX(this, vo);
  Show(vo, /*hasScore=*/true);
}

void PVEStageResultWindow::InitBatchingFightWindow(int id, const std::vector<PB::Proto::ItemsField>& rewards) {
  HOTFIX(this, id, rewards);
  // A batch has no single battle to report, so a won result with full stars is made up for it.
  // Full stars also keep the batch button on offer, and hasScore hides the score.
  Show({.id = id, .result = true, .star = PVEDataMgr::kStarsOfStage, .items = rewards}, /*hasScore=*/false);
}

void PVEStageResultWindow::Show(const PVEStageResultVO& vo, bool hasScore) {
  HOTFIX(this, vo, hasScore);
  // Also calls ReleaseAward, which takes the old star effects away before UpdateTitleStars adds
  // new ones. Without that order a second result in the same window would pile them up.
  const auto enemy = TakeStage(vo.id);
  if (!enemy) return;
  Situation("Monster").SetSpriteName(enemy->icon());
  Situation("ScoreLabel").SetActiveSelf(hasScore);
  Situation("ScoreNumLabel").SetActiveSelf(hasScore);
  Situation("ScoreNumLabel").SetText(std::to_string(vo.score));
  UpdateTitleStars(vo.star);
  UpdateBatchingFightButtonView(vo.star, -280);
  InitRewardItems(vo.items);
  UpdateFightSituation(vo.own_lost_power, vo.enemy_lost_power);
  UpdateLabTips(UIUtil::XLAT("PVE_Txt07"));
  Trans()["Spritebg/Title/NameLabel"].SetText(UIUtil::XLAT(vo.result ? "PVE_Txt04" : "PVE_Txt05", true));
}

void PVEStageResultWindow::UpdateTitleStars(int lv) {
  HOTFIX(this, lv);
  // The base sets the sprites for all stars; the loop then gives an effect to the lit ones alone,
  // the first lv children.
  PVEStageWindow::UpdateTitleStars(lv);
  for (int i = 0; SceneObject * star : Trans()["Spritebg/Star"].gameObject()->Children())
    if (i++ < lv) EffectMgr::Instance()->AddEffectUI(EffectName::PveStageClear, star, {});
}

void PVEStageResultWindow::InitRewardItems(const std::vector<PB::Proto::ItemsField>& items) {
  HOTFIX(this, items);
  constexpr size_t kInOneLine = 5;
  const UITransform& grid = Trans()["Spritebg/SpriteAwardInfo/Grid"];
  Trans()["Spritebg/SpriteAwardInfo/LabelNoneReward"].SetActiveSelf(items.empty());
  // The grid sits lower for a single line and higher for more: 5 items, or none, give -24 and 6
  // give 34.
  grid.gameObject()->SetLocalPosition({-242, items.size() <= kInOneLine ? -24.f : 34.f, 0});
  for (auto& item : items)
    if (auto* cell =
            TakeFromPool<PVEResultRewardItem>("Prefabs/UI/Panel/PVEStage/PVEResultRewardItem", grid.gameObject()))
      cell->InitItem(item);
  Nodes::LayOut(grid);
}

void PVEStageResultWindow::UpdateFightSituation(int casualties, int loss) {
  HOTFIX(this, casualties, loss);
  const auto* user = UserDataMgr::Instance();
  Situation("LabelCasualties")
      .SetText(EscapeMarkup(GameExtensions::CombAlliNoSpace(user->UserName(), user->UnionShortName())));
  Situation("CasualtiesNumLabel").SetText(std::to_string(casualties));
  // Reads missionData without a check, which holds because Show has left already if TakeStage
  // found no stage.
  Situation("LabelLoss").SetText(UIUtil::XLAT(missionData->battlename()));
  Situation("Monster/Label").SetText(UIUtil::XLAT(missionData->battlename()));
  Situation("LossNumLabel").SetText(std::to_string(loss));
}

void PVEStageResultWindow::UpdateLabTips(const std::string& tips) {
  HOTFIX(this, tips);
  Trans()["Spritebg/LabelTips"].SetText(tips);
}

void PVEStageResultWindow::ReleaseAward() {
  HOTFIX(this);
  UIUtil::ReleaseUIObj(Trans()["Spritebg/SpriteAwardInfo/Grid"].gameObject());
  // Goes over every star, since the number lit last time is not kept.
  for (SceneObject* star : Trans()["Spritebg/Star"].gameObject()->Children())
    EffectMgr::Instance()->RemoveEffectUI(EffectName::PveStageClear, star);
}

// Who has left the battle's chapter meanwhile sees no result; its stars are kept all the same.
class PVEStageResultMediator : public PVEStageWindowMediator<PVEStageResultMediator, PVEStageResultWindow> {
 public:
  PVEStageResultMediator() : PVEStageWindowMediator(PVENotifyPublic::HidePVEStageResultWindow) {
    On(PVENotifyPublic::ShowPVEStageResultWindow, &PVEStageResultMediator::HandleShowPveStageResultWindow);
    On(PVENotifyPublic::ShowBatchingFightResultWindow, &PVEStageResultMediator::HandleShowBatchingFightResultWindow);
  }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    // Lowered before the broadcast, so that whoever reacts to it by asking for the flag learns
    // that the result is gone.
    PVEDataMgr::Instance()->isShowPVEResultWindow = false;
    GlobalEventMgr::Instance()->Broadcast(PVENotifyPublic::ShowNewStageUnlockEffect);
  }

 private:
  bool OpenResult() {
    HOTFIX(this);
    if (PVESceneComponent::IsChapter()) return false;
    OpenOnce("Prefabs/UI/Panel/PVEStage/PVEStageResult Panel", UIMgr::Layer::UI);
    // The flag follows the view: it turns true if the window is there and false if it could not be
    // opened, and the caller fills the window on true only.
    return PVEDataMgr::Instance()->isShowPVEResultWindow = View();
  }
  void HandleShowPveStageResultWindow(const PVEStageResultVO& vo) {
    HOTFIX(this, vo);
    // The march is checked first, so a battle in another chapter opens nothing and leaves the flag
    // untouched.
    if (PVEDataMgr::Instance()->IsMarchInCurrChapter() && OpenResult()) View()->InitWindow(vo);
  }
  void HandleShowBatchingFightResultWindow(int id, const std::vector<PB::Proto::ItemsField>& rewards) {
    HOTFIX(this, id, rewards);
    // An id of 0 stands for no stage and is dropped before any window opens. This path does not
    // ask where a march is going.
    if (id && OpenResult()) View()->InitBatchingFightWindow(id, rewards);
  }
};
KORV_MEDIATOR(PVEStageResultMediator)

}  // namespace KorvGame
