/*
 * Shows a lord's profile: a head with name, levels, power and portrait, and below it a table of
 * pooled blocks whose lines are pooled too. The head comes from a LordDetailVO and the table from
 * a LordPropVO, and these arrive in separate replies. The mediator keeps the last detail of the
 * player and of another lord, and holds a record back until it has a detail with the same id. The
 * player's own profile adds four blocks of attributes and the buttons for changing name and
 * portrait; another lord's gets a button to copy the name.
 */
#include "config/PlayerTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "login/GameServerMgr.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LordDataCenter.h"
#include "model/player/LordDetailProxy.h"
#include "model/player/LordDetailVO.h"
#include "model/social/ChatMgr.h"
#include "player/PlayerWindow.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One line of a block.
class LordAttrItem : public UIBase {
 public:
  void InitItem(int id, bool bottomActive) {
    HOTFIX(this, id, bottomActive);
    const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(id);
    if (!row) return Debuger::LogError("data is null:{0}", id);
    // Starts at 0 so that an attribute the store doesn't know is logged and still has a number to
    // show.
    int value = 0;
    if (!LordDataCenter::Instance()->GetHeroAttrByID(id, value)) Debuger::LogError("attr is not exist:{0}", id);
    // Percentages are held in hundredths of a percent: 1250 is divided by 100 and shown as 12.5%.
    ShowLine(row->index(), row->ispercent() ? Format("{0}%", float(value) / 100) : DataUtil::NumberFormat(value),
             bottomActive);
  }
  void InitRecordItem(bool IsPercent, const std::string& key, int value, bool bottomActive) {
    HOTFIX(this, IsPercent, key, value, bottomActive);
    // The same unit as above, but P2 multiplies by 100 itself, hence the division by 10000: 1250
    // becomes 0.125 and reads 12.50 percent.
    ShowLine(key, IsPercent ? Format("{0:P2}", float(value) / 10000) : std::to_string(value), bottomActive);
  }

 private:
  void ShowLine(const std::string& key, const std::string& value, bool bottomActive) {
    HOTFIX(this, key, value, bottomActive);
    Trans()["nameLbl"].SetText(UIUtil::XLAT(key));
    Trans()["value_2_Lbl"].SetText(value);
    Trans()["Bottom"].SetActiveSelf(bottomActive);
  }
};
KORV_COMPONENT(LordAttrItem)

// A title with its lines.
class LordPropItem : public UIBase, public IPoolRelease {
 public:
  void InitFightItem(const LordPropVO& vo) {
    HOTFIX(this, vo);
    const std::pair<const char*, int> counts[] = {{"NumberOfVictories", vo.win_times},
                                                  {"NumberOfFailure", vo.lose_times},
                                                  {"AttackNumberOfVictories", vo.atk_win_times},
                                                  {"AttackNumberOfFailure", vo.atk_lose_times},
                                                  {"DefenseNumberOfFailure", vo.def_win_times},
                                                  {"NumberOfInvestigations", vo.recon_times},
                                                  {"KillTheEnemy", vo.kill_num},
                                                  {"TheNumberOfDead", vo.dead_num},
                                                  {"NumberOfTreated", vo.heal_num}};
    // The order of the array is the order of the lines on screen.
    for (const auto& [key, count] : counts)
      if (auto* line = AddLine()) line->InitRecordItem(false, key, count, false);
    // The rate closes the block, so it alone carries the bottom edge here.
    if (auto* line = AddLine()) line->InitRecordItem(true, "DefenseWinningPercentage", vo.def_win_rate, true);
    Finish(UIUtil::XLAT("Fightings"));
  }
  void InitItem(const std::string& title, const std::vector<int>& ids) {
    HOTFIX(this, title, ids);
    // The last line gets the bottom edge: of four ids, that is the one at i = 3. An empty list
    // leaves a title without lines.
    for (size_t i = 0; i < ids.size(); ++i)
      if (auto* line = AddLine()) line->InitItem(ids[i], i + 1 == ids.size());
    Finish(title);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // The lines must go back when the block does. AddLine only ever appends, so a reused block
    // would otherwise still show its former lines.
    UIUtil::ReleaseUIObj(Trans()["Grid"].gameObject());
  }

 private:
  LordAttrItem* AddLine() {
    HOTFIX(this);
    return TakeFromPool<LordAttrItem>(GameDefine::UIPathDefine::ItemLordEven, Trans()["Grid"].gameObject());
  }
  void Finish(const std::string& title) {
    HOTFIX(this, title);
    Trans()["TitleBGSpr/TitleLabel"].SetText(title);
    // The layout waits until the lines are in, since it has to place them together.
    Nodes::LayOut(Trans()["Grid"]);
  }
};
KORV_COMPONENT(LordPropItem)

// A lord in figures: his battles and, for the player himself, his attributes.
class LordProfileWindow : public PlayerPage {
 public:
  static constexpr Notice<> changeNameWnd{"changeNameWnd"}, showChangeIconWnd{"showChangeIconWnd"};

  void OnInit() override;
  void OnPreClose() override;
  void Begin(bool isOwn);  // shows nobody yet
  void InitLordDetail(const LordDetailVO& detail);
  void InitWindow(const LordPropVO& record);
  void InitWindow_OtherPlayer(const LordPropVO& record);

 private:
  LordPropItem* AddBlock();
  void InitLordProfile(const LordPropVO& record);
  void InitItemNew(const std::string& title, const std::vector<int>& ids);
  void OnCopyNameBtnClick();

  // The name without escapes, for copying; the label gets the escaped form.
  std::string plainName;
};
KORV_COMPONENT(LordProfileWindow)

void LordProfileWindow::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "LordDetail");
  Trans()["toggle/tab_1/propLbl"].SetText(UIUtil::XLAT("Property", true, true));
  Trans()["basicInfoSpr/KingdomLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("KingDom"), GameServerMgr::GetMyKingdomID()));
  Relay("basicInfoSpr/ChangeNameBtn", changeNameWnd);
  Relay("basicInfoSpr/ChangeHeadPictrueBtn", showChangeIconWnd);
  Trans()["basicInfoSpr/CopyNameBtn"].SetOnClick({this, &LordProfileWindow::OnCopyNameBtnClick});
}

void LordProfileWindow::OnPreClose() {
  HOTFIX(this);
  // Hands the blocks back before the base class closes the window that holds them.
  UIUtil::ReleaseUIObj(Trans()["scrollview/uitable"].gameObject(), true);
  PlayerPage::OnPreClose();
}

// Clears whatever the former lord left in the head and the table, since an open window is used
// again for the next one. The labels stay blank until a matching detail is shown.
void LordProfileWindow::Begin(bool isOwn) {
  HOTFIX(this, isOwn);
  UIUtil::ReleaseUIObj(Trans()["scrollview/uitable"].gameObject(), true);
  for (const char* label : {"NameLbl", "UseridLbl", "LordLvLbl", "CastleLvLbl", "powerSpr/powerLbl"})
    Trans()["basicInfoSpr"][label].SetText("");
  // Hidden until InitLordDetail finds a portrait, so the former lord's face doesn't appear beside
  // a new name.
  Trans()["basicInfoSpr/picFrameSpr/picSpr"].SetActiveSelf(false);
  Trans()["basicInfoSpr/ChangeNameBtn"].SetActiveSelf(isOwn);
  Trans()["basicInfoSpr/ChangeHeadPictrueBtn"].SetActiveSelf(isOwn);
  Trans()["basicInfoSpr/CopyNameBtn"].SetActiveSelf(!isOwn);
}

void LordProfileWindow::InitLordDetail(const LordDetailVO& detail) {
  HOTFIX(this, detail);
  const auto* user = UserDataMgr::Instance();
  const bool isOwn = user->IsSelf(detail.player_id);  // the detail may be older than his last level
  // Must be set before the label, which shows its escaped form, and is what OnCopyNameBtnClick
  // puts on the clipboard.
  plainName = GameExtensions::CombAlliNoSpace(detail.name, detail.union_name);
  Trans()["basicInfoSpr/NameLbl"].SetText(EscapeMarkup(plainName));
  Trans()["basicInfoSpr/LordLvLbl"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0}:{1}", UIUtil::XLAT("LordClass"), std::to_string(isOwn ? user->Level() : detail.lv)));
  Trans()["basicInfoSpr/CastleLvLbl"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0}:{1}", UIUtil::XLAT("CastleRank"), std::to_string(isOwn ? user->CastleLv() : detail.castle_lv)));
  Trans()["basicInfoSpr/UseridLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("UserID"), std::to_string(detail.player_id)));
  // As with the levels above, the player's own power comes from his live store and another lord's
  // from the detail.
  Trans()["basicInfoSpr/powerSpr/powerLbl"].SetText(DataUtil::NumberFormat(isOwn ? user->Power() : detail.power));
  const auto portrait = TableDataMgr::GetTable<PlayerImageTable>()->GetData(detail.icon_id);
  // The portrait comes last, so an unknown icon id costs nothing but the picture.
  if (!portrait) return Debuger::LogError("playerImageData is null");
  Trans()["basicInfoSpr/picFrameSpr/picSpr"].SetActiveSelf(true);
  Trans()["basicInfoSpr/picFrameSpr/picSpr"].SetSpriteName(portrait->icon());
}

LordPropItem* LordProfileWindow::AddBlock() {
  HOTFIX(this);
  return TakeFromPool<LordPropItem>(GameDefine::UIPathDefine::LordPropItem, Trans()["scrollview/uitable"].gameObject());
}

void LordProfileWindow::InitLordProfile(const LordPropVO& record) {
  HOTFIX(this, record);
  if (auto* block = AddBlock()) block->InitFightItem(record);
}

void LordProfileWindow::InitItemNew(const std::string& title, const std::vector<int>& ids) {
  HOTFIX(this, title, ids);
  if (auto* block = AddBlock()) block->InitItem(title, ids);
}

void LordProfileWindow::InitWindow_OtherPlayer(const LordPropVO& record) {
  HOTFIX(this, record);
  // Clears the table itself, as a second record for the same lord may come without Begin in
  // between.
  UIUtil::ReleaseUIObj(Trans()["scrollview/uitable"].gameObject(), true);
  InitLordProfile(record);
  Nodes::ShowFromStart(Trans()["scrollview/uitable"], Trans()["scrollview"]);
}

void LordProfileWindow::InitWindow(const LordPropVO& record) {
  HOTFIX(this, record);
  // The battle block is common to both forms. This call also clears the table, so it has to
  // precede the attribute blocks.
  InitWindow_OtherPlayer(record);
  // The entries set the order of the blocks. The first has to name std::pair, as the element type
  // of the list is deduced from it; the bare braces after it cannot supply one.
  for (const auto& [key, group] : {std::pair("CityDefense", propType::defend),
                                   {"Resources", propType::res},
                                   {"Development", propType::develop},
                                   {"Military", propType::military}})
    InitItemNew(UIUtil::XLAT(key), LordDataCenter::Instance()->GetAttrList(int(group)));
  // Needed again although the call above did it, because four more blocks have joined the table
  // since.
  Nodes::ShowFromStart(Trans()["scrollview/uitable"], Trans()["scrollview"]);
}

void LordProfileWindow::OnCopyNameBtnClick() {
  HOTFIX(this);
  ChatMgr::SetCopy(plainName);
  ToastOfKey("Player_Name_Copy_Success_Tips");
}

// Brings together the window, two remembered details and one waiting record. userIDThisWindow
// decides which detail counts and which record is accepted. The head is redrawn through ShowDetail
// and the table through InitNameAndValue, and both do nothing while their data or the window is
// missing.
class LordProfileMediator : public WindowMediator<LordProfileMediator, LordProfileWindow> {
 public:
  LordProfileMediator() {
    On(NotifyPublic::SHOW_LORD_PROFILE_WIN, &LordProfileMediator::HandleShow);
    On(NotifyPublic::QUERY_LORD_DETAIL_RESP, &LordProfileMediator::HandleQueryLordDetailResp);
    On(NotifyPublic::QUERY_OTHER_LORD_DETAIL_RESP, &LordProfileMediator::HandleQueryOtherLordDetailResp);
    On(NotifyPublic::QUERY_LORD_PROFILE_RESP, &LordProfileMediator::HandleQueryLordProfileResp);
    On(NotifyPublic::QUERY_HERO_ATTR, &LordProfileMediator::InitNameAndValue);
    On(NotifyPublic::CHANGE_NAME_RESP, &LordProfileMediator::UpdateLordName);
    On(NotifyPublic::UPDATE_LORD_ICON_DATA, &LordProfileMediator::UpdateLordIcon);
  }

 private:
  void HandleShow(int userID) {
    HOTFIX(this, userID);
    userIDThisWindow = userID;
    // A record still waiting belongs to the former request and must not be shown under the new id.
    propVO = nullptr;
    // The notices are hooked up just for a newly opened window; an open one has them already and
    // is merely raised.
    if (OpenOnce(GameDefine::UIPathDefine::LordProfilePanel, UIMgr::Layer::UI)) {
      Hear(LordProfileWindow::changeNameWnd, &LordProfileMediator::OnChangeName);
      Hear(LordProfileWindow::showChangeIconWnd, &LordProfileMediator::OnChangeIcon);
    } else if (View()) {
      RaiseView();
    }
    // Before ShowDetail, as it blanks the labels which that call fills.
    if (View()) View()->Begin(UserDataMgr::Instance()->IsSelf(userID));
    // A remembered detail of this lord fills the head at once, while the record is still on its
    // way.
    ShowDetail();
    LordDetailProxy::Instance()->SendQueryLordRecordReq(userID);
  }
  void HandleQueryLordDetailResp(const std::shared_ptr<LordDetailVO>& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("LordProfileMediator HandleQueryLordDetailResp() detailVO is null!");
    // A copy, so the later changes to name and icon don't reach the object that other listeners
    // were given.
    ownVO = *vo;
    ShowDetail();
  }
  // The id in the reply decides where it goes: the player's own data arriving this way still lands
  // in ownVO. It is converted to the common type, so the rest of the code needn't tell the two
  // apart.
  void HandleQueryOtherLordDetailResp(const std::shared_ptr<OtherLordDetailVO>& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("LordProfileMediator HandleQueryLordDetailResp() detailVO is null!");
    (UserDataMgr::Instance()->IsSelf(vo->player_id) ? ownVO : otherVO) = LordDetailVO(*vo);
  }
  void HandleQueryLordProfileResp(const std::shared_ptr<LordPropVO>& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("LordProfileMediator HandleQueryLordProfileResp() vo is null!");
    // Drops a late answer: if lord 7 was asked for and then lord 9, the record of 7 no longer
    // matches.
    if (vo->id != userIDThisWindow) return;
    propVO = vo;
    InitNameAndValue();
  }
  // Each record builds the table once.
  void InitNameAndValue() {
    HOTFIX(this);
    // Leaves the record waiting if something is missing; QUERY_HERO_ATTR calls this again.
    if (!View() || !propVO || !Detail()) return;
    // Emptying propVO makes a repeated call stop above, while the local pointer keeps the record
    // alive for the drawing.
    const auto record = std::exchange(propVO, nullptr);
    UserDataMgr::Instance()->IsSelf(userIDThisWindow) ? View()->InitWindow(*record)
                                                      : View()->InitWindow_OtherPlayer(*record);
  }
  void UpdateLordName(const std::string& name) {
    HOTFIX(this, name);
    // Without a remembered detail there is nothing to correct, and an empty name is no new name.
    if (!ownVO || name.empty()) return;
    ownVO->name = name;
    // The notification brings only the name, so the alliance is refreshed from the player's store
    // to keep the pair in step.
    ownVO->union_name = UserDataMgr::Instance()->UnionShortName();
    ShowDetail();
  }
  void UpdateLordIcon() {
    HOTFIX(this);
    if (!ownVO) return;
    ownVO->icon_id = UserDataMgr::Instance()->IconID();
    // Compares addresses: Detail gives ownVO just when the window is about the player. While
    // another lord is shown, the new icon is stored without a redraw.
    if (Detail() == &*ownVO) ShowDetail();
  }
  // Only that of the lord whom the window is about.
  const LordDetailVO* Detail() const {
    HOTFIX(this);
    const auto& vo = UserDataMgr::Instance()->IsSelf(userIDThisWindow) ? ownVO : otherVO;
    // A remembered detail of someone else counts as none: with the window on lord 9 and otherVO
    // holding lord 7, the result is null. The pointer leads into the member and sees its later
    // changes, so callers use it at once and don't store it.
    return vo && vo->player_id == userIDThisWindow ? &*vo : nullptr;
  }
  void ShowDetail() {
    HOTFIX(this);
    if (View() && Detail()) View()->InitLordDetail(*Detail());
  }
  void OnChangeName() {
    // The rename popup has its own mediator; a new name comes back here through CHANGE_NAME_RESP.
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_CHANGE_NAME_WIN);
  }
  void OnChangeIcon() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_LORD_CHANGE_ICON_WINDOW);
  }

  // Set by HandleShow before anything else, as Detail and the record check both depend on it.
  int userIDThisWindow = 0;
  std::optional<LordDetailVO> ownVO, otherVO;  // the last that were seen
  std::shared_ptr<LordPropVO> propVO;          // waits to be shown
};
KORV_MEDIATOR(LordProfileMediator)

}  // namespace KorvGame
