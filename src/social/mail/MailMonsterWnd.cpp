// The report of a hunt.

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/map/MapPaths.h"
#include "model/social/MailMgr.h"
#include "social/TileLink.h"
#include "social/mail/MailFightReportWnd2.h"
#include "ui/AdpaterTitle.h"
#include "ui/LocalizationMgr.h"
#include "ui/RenderTextureCamera.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

using PB::Proto::MailMonsterInfo;

// The monster, and how it went.
class MailDisplayMonster : public MailPart, public IPoolRelease {
 public:
  void Draw(const MailMonsterInfo& info);
  void ReleaseToPool() override;

 private:
  // True from a StartRender that succeeded until the matching EndRender.
  bool hasCamera_ = false;
};
KORV_COMPONENT(MailDisplayMonster)

void MailDisplayMonster::Draw(const MailMonsterInfo& info) {
  HOTFIX(this, info);
  constexpr int kStrongestMonster = 30;
  const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(info.monster_id());
  // For a monster the table doesn't know, the part is left untouched and no render is started.
  if (!row) return;
  const std::string name = UIUtil::XLAT(row->name());
  // The loss is tested first, so a first kill counts here just for a hunt that was won: lost gives
  // 03, the first win 02, a later win 01.
  const char* result = !info.is_win()    ? "MonsterMail_Txt03"
                       : info.is_frist() ? "MonsterMail_Txt02"
                                         : "MonsterMail_Txt01";
  Trans()["firstKillTag"].SetActiveSelf(info.is_frist());
  // The text is offered the level, the name and the next level, which stops at 30: level 12 passes
  // 13, and level 30 passes 30 again.
  Trans()["result"].SetText(
      StrUtil::FormatSafe(UIUtil::XLAT(result), row->lv(), name, std::min(row->lv() + 1, kStrongestMonster)));
  Trans()["btb_name"].GetComponent<BTBAdapter>()->SetTitle(Format("{0} Lv.{1}", name, row->lv()), false);
  Trans()["posLabel"].SetText(MailMgr::FormatPosString(info.pos()));
  // The position is copied into the handler, because the tap comes long after this call and its
  // reference to the report have ended.
  Trans()["posLabel"].SetOnClick([pos = info.pos()] { TileLink::Follow(pos.x(), pos.y()); });
  // If the render can't start, the texture is hidden, and ReleaseToPool will have nothing to end.
  hasCamera_ = RenderTextureCamera::StartRender(MapEntityPath::Monster + row->model());
  Trans()["monsterTexture"].SetActiveSelf(hasCamera_);
}

void MailDisplayMonster::ReleaseToPool() {
  HOTFIX(this);
  // The flag is cleared in the same step that reads it, so a second call doesn't end a render
  // twice.
  if (std::exchange(hasCamera_, false)) RenderTextureCamera::EndRender();
}

// What the hunt has cost.
class MailDisplayLoseDetail : public FindNoder {
 public:
  void OnInit() override;
  void Draw(const MailMonsterInfo& info);

 private:
  void OnBattleInfo();
  std::optional<MailFightReportWnd2::LRInfos> lr;  // of a hunt in company
};
KORV_COMPONENT(MailDisplayLoseDetail)

void MailDisplayLoseDetail::OnInit() {
  HOTFIX(this);
  Trans()["battleDetailsLbl"].SetOnClick({this, &MailDisplayLoseDetail::OnBattleInfo});
}

void MailDisplayLoseDetail::Draw(const MailMonsterInfo& info) {
  HOTFIX(this, info);
  const auto line = [](const char* key, int number) {
    return LocalizationMgr::ConcatLanguageText(
        "{0}:{1}", UIUtil::XLAT(key), LocalizationMgr::ConcatLanguageText("   ", DataUtil::NumberFormat(number)));
  };
  Trans()["head/headLabel"].SetText(UIUtil::XLAT("Detail"));
  Trans()["detailNode/power"].SetText(line("Mail_power_loss", info.lost_power()));
  Trans()["detailNode/soldiers"].SetText(line("Total number of soldiers", info.total_soldier()));
  Trans()["detailNode/wounded"].SetText(line("Number of wounded soldier", info.injured_soldier()));
  Trans()["detailNode/tip"].SetText(UIUtil::XLAT("ReviveTips"));

  // Cleared before the early return below, so that a report of a lone hunt can't open the battle
  // of the one drawn before it.
  lr.reset();
  Trans()["battleDetailsLbl"].SetActiveSelf(info.has_group_info());
  if (!info.has_group_info()) return;
  Trans()["battleDetailsLbl"].SetText(Format("[u]{0}[/u]", UIUtil::XLAT("Monster_BattleDeta")));
  // Both sides are copied, which lets the next line change a name while the mail's own record,
  // const here, stays as it was.
  lr = {true, info.group_info().attack(), info.group_info().defence()};
  // The first unit on the right carries a language key as its name. As the translation goes into
  // the copy, a second Draw starts from the key again and not from translated text. The size is
  // checked because units(0) needs at least one entry.
  if (lr->right.units_size()) lr->right.mutable_units(0)->set_name(UIUtil::XLAT(lr->right.units(0).name()));
}

void MailDisplayLoseDetail::OnBattleInfo() {
  HOTFIX(this);
  if (lr) MailFightDetailWnd::Open(*lr, MailFightReportWnd2::FightReportType::AttackWin, /*isPve=*/false);
}

// Spreads one report over several parts of the page: the monster, the losses, the rewards and the
// extra reward of a group. The parts are drawn first and the page is laid out once at the end,
// when their sizes are settled. Closing must release the monster part, which may hold a running
// render.
class MailMonsterWnd : public MailSecondaryWindowBase {
 public:
  void ReFreshView(const MailBasePtr& vo) override;
  void OnPreClose() override;

 private:
  void DrawRewards(const MailMonsterInfo& info);
};
KORV_COMPONENT(MailMonsterWnd)

void MailMonsterWnd::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  ShowSender("tiao/from", *vo);
  // A mail without this report shows just what the base class and ShowSender have filled in.
  if (!vo->mail()->content().has_monster_report()) return;
  const MailMonsterInfo& info = vo->mail()->content().monster_report();
  Trans()["result/firstSpr"].SetActiveSelf(info.is_frist());
  Trans()["result/resultLab"].SetText(UIUtil::XLAT(info.is_win() ? "Win" : "Defeat"));
  Content("MailDisplayMonster").GetComponent<MailDisplayMonster>()->Draw(info);
  Content("MailDisplayLoseDetail").GetComponent<MailDisplayLoseDetail>()->Draw(info);
  if (info.is_win()) DrawRewards(info);

  Content("grouprateLbl").SetActiveSelf(info.has_group_info());
  // The text is also set when the label is hidden. That does no harm, since an unset group_info
  // reads as an empty message. For a group with a rate of 25 the text receives "25%".
  Content("grouprateLbl")
      .SetText(StrUtil::FormatSafe(UIUtil::XLAT("Monster_InjuryRatio"), Format("{0}%", info.group_info().hurt_rate())));
  auto* bonus = Content("MailAddedBonusPart").GetComponent<MailPropGainPart>();
  bonus->SetTitle(UIUtil::XLAT("Monster_ExtraReward"));
  // If the report has no additional reward, protobuf hands out an empty message and the part gets
  // an empty list.
  bonus->DrawPart(info.additional_reward().items());
  LayOut();
}

// Called for a hunt that was won. It joins the rewards of a first kill and the ordinary ones into
// one list, and both parts receive that whole list.
void MailMonsterWnd::DrawRewards(const MailMonsterInfo& info) {
  HOTFIX(this, info);
  MailItems items;
  if (info.is_frist()) items = info.first_reward().items();
  // Counted between the two steps that fill the list, so it marks where the first-kill items end:
  // 2 of them and 3 ordinary ones make 5 items with firstNum 2. For a later kill it is 0.
  const int firstNum = items.size();
  items.MergeFrom(info.reward().items());
  auto* others = Content("MailPropGainPart").GetComponent<MailPropGainPart>();
  auto* resources = Content("MailResGainPart").GetComponent<MailResGainPart>();
  others->SetTitle(UIUtil::XLAT("PVE_Desc09"));
  others->DrawPart(items, firstNum);
  resources->SetTitle(UIUtil::XLAT("ResGain"));
  resources->DrawPart(items);
}

void MailMonsterWnd::OnPreClose() {
  HOTFIX(this);
  // Ends a render that Draw has started, before the base class closes the window.
  Content("MailDisplayMonster").GetComponent<MailDisplayMonster>()->ReleaseToPool();
  MailSecondaryWindowBase::OnPreClose();
}

class MailMonsterMediator : public MailSubMediatorBase<MailMonsterMediator, MailMonsterWnd> {
 public:
  MailMonsterMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMonsterReport, "Prefabs/UI/Panel/MailSystem/MailMonster Panel") {}
};
KORV_MEDIATOR(MailMonsterMediator)

}  // namespace KorvGame
