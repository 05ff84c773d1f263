/*
 * Fills a scrolling list of equipment rows that unfold to show attributes. InitEquipNum hides the
 * old rows, finds or copies one for each configuration, fills it and lays the table out. Rows are
 * found by node name and hidden rather than destroyed, which is how their fold outlives a refill.
 * A tap on a row or on its unfolded part goes through OnFolderLower to the list, which flips the
 * fold, shows or hides the lower part and lays out again.
 */
#include "player/equipment/EquipScrollWindow.h"

#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "model/city/ResFieldProxy.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipProxy.h"
#include "model/player/EquipUtl.h"
#include "player/equipment/EquipLooks.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(EquipLoopItem)
KORV_COMPONENT(EquipLoopItemLower)
KORV_COMPONENT(EquipScrollWindow)

// ---- a row ----

void EquipLoopItem::Settings(Fields& fields) {
  fields("viewType", viewType, {"EquipView", "ForgeView"});
}

void EquipLoopItem::OnInit() {
  HOTFIX(this);
  Trans()["ItemUpper/bg"].SetOnClick({this, &EquipLoopItem::FolderLoopItem});
  Trans()["ItemUpper/groupBtn"].SetOnPress({this, [this] { _onpress(true); }});
  Trans()["ItemUpper/groupBtn"].SetOnRelease({this, [this] { _onpress(false); }});
  Trans()["ItemUpper/groupBtn/Label"].SetText(UIUtil::XLAT("Equip_Set"));
}

void EquipLoopItem::UpdateInfo(const UpperInfo& info, int serId, int cfg_id) {
  HOTFIX(this, info, serId, cfg_id);
  ser_id = serId;
  EquipLooks::ShowHead(Trans()["ItemUpper"], info);
  auto* equips = EquipDataMgr::Instance();
  const bool isOwned = viewType == ViewType::EquipView;
  // An owned piece is judged by the player's level, a forgeable one by its materials. For a piece
  // of level 10, a player at level 9 gets the grey button and one at level 10 the working one.
  if (isOwned)
    UserDataMgr::Instance()->Level() < info.equipLvl ? DisableWearBtn() : EnableWearBtn();
  else
    equips->CheckForgeDependency(cfg_id) ? EnableBuildBtn() : EnableViewBtn();
  // In the forge the && stops before FetchNewArrive, because serId is a configuration id there and
  // not that of an owned piece.
  Trans()["ItemUpper/EquipIcon/newArrive"].SetActiveSelf(isOwned && equips->FetchNewArrive(serId));
  UpdateGroupView(EquipDataMgr::GetGroupId(cfg_id));
}

void EquipLoopItem::UpdateGroupView(int groupId) {
  HOTFIX(this, groupId);
  group_id = groupId;
  // Asks for the same table row as ShowSet does, so the button is not offered for a set that would
  // have no lines to show.
  Trans()["ItemUpper/groupBtn"].SetActiveSelf(group_id &&
                                              TableDataMgr::GetTable<EquipGroupTable>()->GetDataByID(group_id));
}

void EquipLoopItem::ShowHint(const char* key) {
  HOTFIX(this, key);
  Trans()["ItemUpper/NotEnoughLvl"].SetText(key ? UIUtil::XLAT(key) : "");
  Trans()["ItemUpper/NotEnoughLvl"].SetColor(EquipUtl::red);
}

void EquipLoopItem::DisableWearBtn() {
  HOTFIX(this);
  ShowHint("GradeNoEnough");
  Trans()["ItemUpper/EquipLvl"].SetColor(EquipUtl::red);
  Trans()["ItemUpper/BtnWear/Label"].SetText(UIUtil::XLAT("Wear", true, true));
  UIUtil::SetBtnGray(Trans()["ItemUpper/BtnWear"], true);
}

// Rows are reused, so this also takes back what DisableWearBtn may have left: the hint, the red
// level and the grey button.
void EquipLoopItem::EnableWearBtn() {
  HOTFIX(this);
  ShowHint(nullptr);
  Trans()["ItemUpper/EquipLvl"].SetColor({1, 1, 1, 1});
  Trans()["ItemUpper/BtnWear/Label"].SetText(UIUtil::XLAT("Wear", true, true));
  Trans()["ItemUpper/BtnWear"].SetOnClick({this, &EquipLoopItem::WearItemReq});
  UIUtil::SetBtnGray(Trans()["ItemUpper/BtnWear"], false);
}

void EquipLoopItem::EnableViewBtn() {
  HOTFIX(this);
  // Comes first because it sets the hint, sprite and label that the lines below replace. What
  // remains of it is the click, so "Check" opens the same window as "Forge".
  EnableBuildBtn();
  ShowHint("MatNoEnough");
  Trans()["ItemUpper/BtnWear"].SetSpriteName("TY_BlueButton8");
  Trans()["ItemUpper/BtnWear/Label"].SetText(UIUtil::XLAT("Check", true, true));
}

void EquipLoopItem::EnableBuildBtn() {
  HOTFIX(this);
  ShowHint(nullptr);
  Trans()["ItemUpper/BtnWear"].SetSpriteName("TY_GreenButton6");
  Trans()["ItemUpper/BtnWear/Label"].SetText(UIUtil::XLAT("Forge", true, true));
  Trans()["ItemUpper/BtnWear"].SetOnClick({this, &EquipLoopItem::ViewItemrDependency});
}

void EquipLoopItem::WearItemReq() {
  HOTFIX(this);
  EquipProxy::Instance()->SendEquipWearReq(ser_id);
}

void EquipLoopItem::ViewItemrDependency() {
  HOTFIX(this);
  // This handler is bound only for the forge's rows, so ser_id holds the configuration id that the
  // window needs.
  AppFacade::Instance()->SendNotification(EquipNotifyPub::OPEN_FORGE_EQUIP_DEPEND_WINDOW, ser_id);
}

void EquipLoopItem::_onpress(bool state) {
  HOTFIX(this, state);
  if (state)
    GlobalEventMgr::Instance()->Broadcast(EquipNotifyPub::EquipBlockPressed, group_id, Object());
  else
    GlobalEventMgr::Instance()->Broadcast(EquipNotifyPub::EquipBlockReleased, group_id);
}

void EquipLoopItem::FolderLoopItem() {
  HOTFIX(this);
  // A row cannot fold on its own, since the list has to attach the lower part and move the other
  // rows. It only reports its node name.
  OnFolderLower(Object()->Name());
}

// Changes just the state and the height of the background, 158 closed and 340 open. The lower part
// and the layout are left to UpdateItemFolderState.
EquipLoopItem::FolderState EquipLoopItem::UpdateFolderState() {
  HOTFIX(this);
  folderState = folderState == FolderState::Open ? FolderState::Close : FolderState::Open;
  if (Widget* plate = Trans()["ItemUpper/bg"].widget()) plate->SetHeight(folderState == FolderState::Open ? 340 : 158);
  return folderState;
}

// Does not call the base version, as this node has content/bg in place of the ItemUpper nodes. A
// tap reports the name with the "lower_" prefix, which the list turns back into that of the row,
// so tapping the attributes folds them away.
void EquipLoopItemLower::OnInit() {
  HOTFIX(this);
  folderState = FolderState::Open;
  Trans()["content/bg"].SetOnClick({this, &EquipLoopItemLower::FolderLoopItem});
}

void EquipLoopItemLower::UpdateInfo(const std::string& desc, const std::string& number) {
  HOTFIX(this, desc, number);
  Trans()["content/LabelDesc"].SetText(desc);
  Trans()["content/LabelNumbers"].SetText(number);
}

// ---- the list ----

void EquipScrollWindow::OnInit() {
  HOTFIX(this);
  // Reported here because SetEquipInfo later skips a row without its component and says nothing.
  if (!Trans()["scrollView/equipListItem"].GetComponent<EquipLoopItem>())
    Debuger::LogError("EquipScrollWindow OnInit failed to find EquipLoopItem component in equipListItem!");
  else if (!Trans()["scrollView/ItemLower"].GetComponent<EquipLoopItemLower>())
    Debuger::LogError("EquipScrollWindow OnInit failed to find EquipLoopItemLower component in ItemLower!");
}

void EquipScrollWindow::Enabled() {
  HOTFIX(this);
  const auto* pattern = Trans()["scrollView/equipListItem"].GetComponent<EquipLoopItem>();
  // Only the list of owned pieces returns to its start when it is enabled; the forge's keeps its
  // place.
  if (pattern && pattern->viewType == EquipLoopItem::ViewType::EquipView) Repostion(true);
}

std::string EquipScrollWindow::GetUpperNameByID(int id) {
  HOTFIX(id);
  return std::string(upperPrefix) + std::to_string(id);
}

std::string EquipScrollWindow::GetUpperName(const std::string& equipName) {
  HOTFIX(equipName);
  return std::string(upperPrefix) + GetIdByName(equipName);
}

std::string EquipScrollWindow::GetLowerName(const std::string& equipName) {
  HOTFIX(equipName);
  return std::string(lowerPrefix) + GetIdByName(equipName);
}

// Both "upper_1203" and "lower_1203" give "1203", which lets a row and its fold be found from each
// other. A name with neither prefix gives an empty string.
std::string EquipScrollWindow::GetIdByName(const std::string& equipName) {
  HOTFIX(equipName);
  for (const std::string_view prefix : {upperPrefix, lowerPrefix})
    if (equipName.starts_with(prefix)) return equipName.substr(prefix.size());
  return "";
}

void EquipScrollWindow::InitEquipNum(const EquipDataMgr::Equips& equips, EquipPartID equipPart, bool resetScrView) {
  HOTFIX(this, equips, equipPart, resetScrView);
  // Hiding comes before filling: SetEquipInfo switches on just the rows it needs, and takes a row
  // that is already on for one filled in the same pass.
  DisableAllUppers();
  SetEquipInfo(equips);
  Repostion(resetScrView);
}

// Pieces of one configuration share a row, which wears the last of them.
void EquipScrollWindow::SetEquipInfo(const EquipDataMgr::Equips& equips) {
  HOTFIX(this, equips);
  if (!equips.empty()) EquipDataMgr::Instance()->UpdateGroupDic();
  for (auto& piece : equips) {
    const auto info = EquipDataMgr::GetUpperInfoByCfgId(piece.cfg_id);
    EquipLoopItem* row = info ? GetEquipUpper(GetUpperNameByID(piece.cfg_id)) : nullptr;
    if (!row) continue;
    const UITransform newMark = row->Trans()["ItemUpper/EquipIcon/newArrive"];
    // Has to be read before the row is switched on and refilled. If the row is already active, an
    // earlier piece of this configuration filled it in this pass. With two such pieces, the first
    // new and the second not, UpdateInfo would clear the mark and the line below puts it back.
    const bool holdsNewOne = row->Object()->ActiveSelf() && newMark.activeSelf();
    row->Object()->SetActive(true);
    // Moved to the end, so that the rows stand in the order of the pieces whatever places they had
    // before. For a shared row the last piece decides.
    row->Object()->SetSiblingIndex(row->Object()->Parent()->ChildCount() - 1);
    row->UpdateInfo(*info, piece.ser_id, piece.cfg_id);
    if (holdsNewOne) newMark.SetActiveSelf(true);
    // True just once in the life of the window, for the first row ever filled. Later refills leave
    // the folds as the player set them.
    if (!std::exchange(initialized, true)) OpenItemLower(*row);
  }
}

EquipLoopItem* EquipScrollWindow::GetEquipUpper(const std::string& upperName) {
  HOTFIX(this, upperName);
  SceneObject *table = Trans()["scrollView/table"].gameObject(),
              *pattern = Trans()["scrollView/equipListItem"].gameObject();
  if (!table || !pattern) return nullptr;
  SceneObject* node = table->Find(upperName);
  // The copy is named at once, since the name is all that later lookups have to find it by.
  if (!node) (node = pattern->Copy(table))->SetName(upperName);
  auto* row = node->Get<EquipLoopItem>();
  if (row) row->OnFolderLower = {this, &EquipScrollWindow::OnFolderLowerHappen};
  return row;
}

void EquipScrollWindow::DisableAllUppers() {
  HOTFIX(this);
  if (const SceneObject* table = Trans()["scrollView/table"].gameObject())
    for (SceneObject* row : table->Children()) row->SetActive(false);
}

// Takes the name of a row or of its fold. GetEquipUpper makes a missing row, so null means that
// the table, the pattern or the row's component is missing.
void EquipScrollWindow::OnFolderLowerHappen(const std::string& upperLowerName) {
  HOTFIX(this, upperLowerName);
  const std::string upperName = GetUpperName(upperLowerName);
  EquipLoopItem* row = GetEquipUpper(upperName);
  if (!row) return Debuger::LogError("Could not find uppername:{0}", upperName);
  UpdateItemFolderState(*row);
}

EquipLoopItem::FolderState EquipScrollWindow::UpdateItemFolderState(EquipLoopItem& row) {
  HOTFIX(this, row);
  // The state is flipped before it is compared, so Open means that the row has just been opened.
  // The layout follows because the row's height has changed.
  row.UpdateFolderState() == EquipLoopItem::FolderState::Open ? AttachLower(row) : DetachLower(row);
  // No scrolling to the start, or the list would jump away from the row that was tapped.
  Repostion(false);
  return row.folderState;
}

SceneObject* EquipScrollWindow::GetEquipLower(EquipLoopItem& row) {
  HOTFIX(this, row);
  return row.Object()->Find("ItemUpper/" + GetLowerName(row.Object()->Name()));
}

void EquipScrollWindow::OpenItemLower(EquipLoopItem& row) {
  HOTFIX(this, row);
  if (row.folderState == EquipLoopItem::FolderState::Close) UpdateItemFolderState(row);
}

// Shows the node from an earlier opening again without refilling it. Its text depends only on the
// configuration id, which is also in the row's name.
bool EquipScrollWindow::TryRestoreLower(EquipLoopItem& row) {
  HOTFIX(this, row);
  SceneObject* lower = GetEquipLower(row);
  if (lower) lower->SetActive(true);
  return lower;
}

void EquipScrollWindow::DetachLower(EquipLoopItem& row) {
  HOTFIX(this, row);
  // Hidden and not destroyed, so that TryRestoreLower can find it at the next opening.
  if (SceneObject* lower = GetEquipLower(row)) lower->SetActive(false);
}

void EquipScrollWindow::AttachLower(EquipLoopItem& row) {
  HOTFIX(this, row);
  if (TryRestoreLower(row)) return;
  const std::string id = GetIdByName(row.Object()->Name());
  // The id is read back from the node's name: "upper_1203" gives 1203.
  const auto info = EquipDataMgr::GetLowerInfoByCfgId(std::atoi(id.c_str()));
  if (!info || !Trans()["scrollView/ItemLower"]) return;
  SceneObject* node = Trans()["scrollView/ItemLower"].gameObject()->Copy(row.Object()->Find("ItemUpper"));
  // Parent and name must match the path that GetEquipLower searches, or each opening would add
  // another copy.
  node->SetName(GetLowerName(row.Object()->Name()));
  node->SetActive(true);
  auto* lower = node->GetOrAdd<EquipLoopItemLower>();
  lower->UpdateInfo(info->attributeDescs, info->attributeNumbers);
  lower->OnFolderLower = {this, &EquipScrollWindow::OnFolderLowerHappen};
}

void EquipScrollWindow::Repostion(bool resetScrView) {
  HOTFIX(this, resetScrView);
  Nodes::LayOut(Trans()["scrollView/table"]);
  if (resetScrView) Nodes::ScrollToStart(Trans()["scrollView"]);
}

}  // namespace KorvGame
