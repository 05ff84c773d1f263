/*
 * Gathers the contents of a building's detail window and of the table of all its levels, from the
 * config tables and the server's answer. A request for details only notes the building and asks
 * the server; the window is filled and sent out when the answer arrives. The level table is
 * reached from that window's button or by its own notification. Everything works on _building,
 * which must be set before any of the later steps run, and whose state decides what the second
 * button does.
 */
#include "city/construction/DetailMediator.h"

#include "camera/GameCameraMgr.h"
#include "city/construction/UpgradeWindow.h"
#include "config/CityTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "state/ServerDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/MoreInfoWindow.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_MEDIATOR(DetailMediator)

namespace {

constexpr int kLastLevel = 30, kLastGoldMineLevel = 9;

// Percent values are kept in ten-thousandths: 1250 becomes 0.125 and is shown as 12.5 percent.
// Other values are shown as whole numbers with grouped digits.
std::string ValueText(const AttributePB& attribute, int value) {
  return attribute.ispercent() != 0 ? Format("{0:P1}", double(value) / 10000) : Format("{0:N0}", value);
}

// Two words in the order in which they are read.
std::string Joined(const char* format, const std::string& first, const std::string& second) {
  return LocalizationMgr::ConcatLanguageText(format, first, second);
}

}  // namespace

DetailMediator::DetailMediator() {
  On(CityNotifyPublic::WB_XIANG_QING, &DetailMediator::HandleShowDetail);
  On(NotifyPublic::QUERY_BUILD_ATTR, &DetailMediator::HandleQueryBuildAttr);
  On(NotifyPublic::SHOW_MORE_INFO, &DetailMediator::HandleShowMoreInfo);
}

// ---- the building's own lines ----

void DetailMediator::HandleShowDetail(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("BuildingEntityVO Null");
  _building = std::make_shared<BuildingVO>();
  _building->buildID = vo->ServerID();
  _building->buildLv = vo->Level;
  _building->buildType = vo->LvData->buildtype();
  _building->positionID = vo->PositionID;
  _building->position = vo->Position;
  CityProxy::Instance()->SendQueryBuildAttrReq(vo->ServerID());
}

void DetailMediator::HandleQueryBuildAttr(const PB::Proto::BuildAttributeResp& resp) {
  HOTFIX(this, resp);
  // If the player taps a second building before the first answer is in, _building already holds
  // the second, and the first answer is dropped here.
  if (!_building || resp.id() != _building->buildID) return;  // an answer about another building
  const auto info = ServerDataMgr::Instance()->GetBuildInfo(_building->positionID);
  if (!info) return Debuger::LogError("BuildInfo PositionID={0} Null", _building->positionID);
  const int type = _building->buildType, lv = _building->buildLv;
  const auto kind = TableDataMgr::GetTable<BuildTable>()->GetData(type);
  if (!kind)
    return Debuger::LogError("DetailMediator HandleQueryBuildAttr() BuildPB is null! buildingType : {0}", type);
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetDataByTypeAndLv(type, lv);
  if (!level)
    return Debuger::LogError("DetailMediator HandleQueryBuildAttr() lvData is null! buildingType : {0} Lv : {1}", type,
                             lv);

  auto builder = std::make_shared<BuildingDetailBuilder>();
  builder->Position = _building->position;
  builder->Size = CloseUpSize(BuildType(type));
  // The window needs the name twice: as a key for its title bar and translated for the line that
  // shows the level.
  builder->TitleKey = kind->name();
  builder->SetStrTitle(UIUtil::XLAT(kind->name()));
  builder->SetStrDesc(UIUtil::XLAT(kind->txt()));
  builder->StrLevel = LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Lv"), Str(lv));
  // Set in both places from one result, so the button's label and the action in OnRemoveBuilding
  // cannot disagree.
  builder->detailType = _building->state = OperationOf(*info, *kind);
  builder->BackCallbackFunc = {this, &DetailMediator::OnBack};
  // Without further values or texts in the config the callback stays empty, and the window then
  // hides the button.
  if (!level->morebuildinfor().empty() || !level->moreinfordesc().infors().empty())
    builder->MoreInfoCallbackFunc = {this, &DetailMediator::ShowMoreInfoWin};
  builder->RemoveCallbackFunc = {this, &DetailMediator::OnRemoveBuilding};
  // Description keys are separated by bars. Empty parts are skipped here, so that a column such as
  // a||b gives two rows. These rows carry neither Key nor IsAttr and so have no help button.
  for (const std::string& key : BaseUtil::ToArray(level->baseinfordesc(), "|"))
    if (!key.empty()) builder->Add({.Content = UIUtil::XLAT(key)});
  // If one attribute cannot be resolved, the window does not open at all, rather than showing half
  // of its lines.
  if (AddAttributes(*builder, *level, resp)) SendNotification(NotifyPublic::SHOW_COMMON_BUILDING_DETAIL_WIN, builder);
}

// Decides what the second button offers. A building may be removed only while idle and if its kind
// allows it; an upgrade under way may be cancelled; anything else gives Null, which hides the
// button.
BuildOperationType DetailMediator::OperationOf(const BuildInfo& info, const BuildPB& kind) const {
  HOTFIX(this, info, kind);
  // Producing is the ordinary condition of a resource field, so it counts as idle there. For other
  // kinds production rules out removal.
  const bool isIdle = info.build_state() == BuildInfo::NONE_BUILD_STATE ||
                      (info.build_state() == BuildInfo::PRODUCING && CityMgr::IsResField(BuildType(kind.id())));
  if (isIdle) return kind.dismantle() == 1 ? BuildOperationType::Remove : BuildOperationType::Null;
  // At level 0 the building is being put up for the first time. That is not an upgrade, so no
  // cancelling is offered.
  const bool isUpgrade = info.build_state() == BuildInfo::BUILDING && _building->buildLv > 0;
  return isUpgrade ? BuildOperationType::CancleUpgrade : BuildOperationType::Null;
}

// What the level gives, and in green what other sources add.
bool DetailMediator::AddAttributes(BuildingDetailBuilder& builder, const BuildLvPB& level,
                                   const PB::Proto::BuildAttributeResp& resp) {
  HOTFIX(this, builder, level, resp);
  for (const auto& [index, value] : GetBasicAttributes(level, level.basebuildinfor())) {
    const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(index);
    if (!attribute) {
      Debuger::LogError("DetailMediator HandleQueryBuildAttr() No Find Attr By Name!{0} {1}", level.id(), index);
      return false;
    }
    // The level's config names the attributes and gives their base values, the server gives the
    // totals. Each named attribute must be in the answer, matched by id, or the window is given
    // up.
    const auto found = std::ranges::find(resp.attributes(), attribute->id(), [](const AttrKV& kv) { return kv.id(); });
    if (found == resp.attributes().end()) {
      Debuger::LogError("DetailMediator HandleQueryBuildAttr() No Find Correct Data!{0} {1}", level.id(),
                        attribute->id());
      return false;
    }
    std::string text = Format("[D25555]{0}[-]", ValueText(*attribute, value));
    // With 100 in the config and 120 from the server the line reads 100 + 20. BuildPower shows its
    // config value alone, even when the server's differs.
    if (found->value() != value && index != "BuildPower")
      text += Format("[30d78b] + {0}[-]", ValueText(*attribute, found->value() - value));
    const std::string name = Format("[F5F0B7]{0}[-]", UIUtil::XLAT(attribute->name()));
    // The attribute's name goes along as Key, by which the row looks up and opens its help.
    builder.Add({.Content = Joined("{0} : {1}", name, text), .Key = index, .IsAttr = true});
  }
  return true;
}

// Reads a bar-separated column of attribute names and finds each value in the level's own
// attribute list. The result follows the order of the column, not of the list, and names are
// trimmed on both sides before they are compared.
DetailMediator::Attributes DetailMediator::GetBasicAttributes(const BuildLvPB& level, const std::string& column) {
  HOTFIX(level, column);
  Attributes found;
  for (const std::string& part : BaseUtil::ToArray(column, "|")) {
    const std::string name(StrUtil::Trim(part));
    if (name.empty()) continue;
    const auto& values = level.addattribute().attributes();
    const auto value = std::ranges::find(values, name, [](const auto& one) { return StrUtil::Trim(one.name()); });
    if (value == values.end()) {
      Debuger::LogError(
          "DetailMediator GetBasicAttributes [AddAttribute] is supposed to have configed attribute:{0}! "
          "Check the BuildLv excel file!",
          name);
      // One unknown name discards the whole column. Callers cannot tell this from an empty column
      // and carry on without attributes.
      return {};
    }
    found.emplace_back(name, value->value());
  }
  return found;
}

// Keeps the configured order, which becomes the order of the columns. For a repeated key the first
// text stays and the later one is logged and ignored.
DetailMediator::Texts DetailMediator::GetMoreDescribes(const BuildLvPB& level) {
  HOTFIX(level);
  Texts found;
  for (const auto& pair : level.moreinfordesc().infors()) {
    if (std::ranges::find(found, pair.key(), &Texts::value_type::first) == found.end())
      found.emplace_back(pair.key(), pair.value());
    else
      Debuger::LogError("DetailMediator GetMoreDescribes IGNORED duplicated key:{0}! Check the BuildLv excel!",
                        pair.key());
  }
  return found;
}

// ---- the table of all levels ----

void DetailMediator::HandleShowMoreInfo(const BuildingVOPtr& building) {
  HOTFIX(this, building);
  if (!building) return Debuger::LogError("BuildingVO Null");
  _building = building;
  ShowMoreInfoWin();
}

void DetailMediator::ShowMoreInfoWin() {
  HOTFIX(this);
  const int type = _building->buildType;
  const auto kind = TableDataMgr::GetTable<BuildTable>()->GetData(type);
  if (!kind)
    return Debuger::LogError("DetailMediator BuildingDetailMoreInfoFunc() BuildPB is null! buildingType {0}", type);
  // The header is built from the building's present level, so this row must exist even though the
  // table lists all levels.
  const auto current = TableDataMgr::GetTable<BuildLvTable>()->GetDataByTypeAndLv(type, _building->buildLv);
  if (!current)
    return Debuger::LogError("DetailMediator ShowMoreInfoWin() lvData is null! buildingType : {0} Lv : {1}", type,
                             _building->buildLv);

  auto table = std::make_shared<MoreInfoBuilder>();
  table->IsFixed = _building->isFixed;
  table->CloseCallbackFunc = {this, [this] { SendNotification(NotifyPublic::CLOSE_COMMON_MORE_INFO_WIN); }};
  table->StrTitle = UIUtil::XLAT(kind->name());
  table->positionID = _building->positionID;
  // Joined in two steps, first the word and number, then the name before them, giving name, grade
  // word and level in that order.
  table->StrChildTitle =
      Joined("{0} {1}", table->StrTitle, Joined("{0} {1}", UIUtil::XLAT("Grade"), Str(_building->buildLv)));
  table->StrDesc = UIUtil::XLAT(kind->txt());

  MoreInfoItem header;
  // The column order is fixed here: level, attributes, extra texts. AddLevelRow fills its cells in
  // the same order but from each level's own config, so the levels must name the same attributes
  // in the same order for values to stand under their headings.
  header.Add(UIUtil::XLAT("Grade"));
  for (const auto& [index, value] : GetBasicAttributes(*current, current->morebuildinfor())) {
    const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(index);
    if (!attribute)
      return Debuger::LogError("DetailMediator BuildingDetailMoreInfoFunc() data is null! attr name : {0}", index);
    header.Add(UIUtil::XLAT(attribute->name()));
  }
  const Texts extra = GetMoreDescribes(*current);
  for (const auto& [key, text] : extra) header.Add(UIUtil::XLAT(key));
  table->Add(header);

  const int last = BuildType(type) == BuildType::GoldMine ? kLastGoldMineLevel : kLastLevel;
  // Starts at 1, so a building at level 0 has no highlighted row. The table is sent only after the
  // loop, so a single failed row means that no table is shown.
  for (int lv = 1; lv <= last; ++lv)
    if (!AddLevelRow(*table, lv, extra.size())) return;
  SendNotification(NotifyPublic::SHOW_COMMON_MORE_INFO_WIN, table);
}

bool DetailMediator::AddLevelRow(MoreInfoBuilder& table, int lv, size_t extraTexts) {
  HOTFIX(this, table, lv, extraTexts);
  MoreInfoItem row;
  row.Add(Str(lv));
  row.BSelected = lv == _building->buildLv;
  Texts texts;
  // A level without a config row is not a failure: it still gets its number and blanks for the
  // extra texts.
  if (const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetDataByTypeAndLv(_building->buildType, lv)) {
    for (const auto& [index, value] : GetBasicAttributes(*level, level->morebuildinfor())) {
      const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(index);
      if (!attribute) {
        Debuger::LogError("DetailMediator ShowMoreInfoWin() No Find data! {0}", index);
        return false;
      }
      // Zero becomes an empty cell, but the cell is still added; leaving it out would shift the
      // following values one column to the left.
      row.Add(value == 0 ? "" : ValueText(*attribute, value));
    }
    texts = GetMoreDescribes(*level);
  }
  for (const auto& [key, text] : texts) row.Add(UIUtil::XLAT(text));
  // Applies only to a level with no extra texts at all: if the header has two such columns, it
  // gets two blanks.
  for (size_t i = texts.size(); texts.empty() && i < extraTexts; ++i) row.Add("");
  table.Add(row);
  return true;
}

// ---- what the window's buttons do ----

void DetailMediator::OnBack() {
  HOTFIX(this);
  GameCameraMgr::Instance()->RollBackBuilding();
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
}

// Acts on the state noted when the window was filled. Removal first asks the player, and
// OnDismantle runs only on confirmation; with Null nothing happens.
void DetailMediator::OnRemoveBuilding() {
  HOTFIX(this);
  if (_building->state == BuildOperationType::Remove)
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("RemoveText"), MB::COMMON).OnConfirm({this, &DetailMediator::OnDismantle});
  else if (_building->state == BuildOperationType::CancleUpgrade)
    ShowCancelUpgrade();
}

void DetailMediator::OnDismantle() {
  HOTFIX(this);
  // Resource fields are dismantled by a request of their own, so the kind decides which message is
  // sent.
  if (CityMgr::IsResField(BuildType(_building->buildType)))
    CityProxy::Instance()->SendDismantleResBuildingReq(_building->buildID, true);
  else
    CityProxy::Instance()->SendDismantleBuildingReq(_building->buildID, true);
  OnBack();
}

// Finds the building on the map by its plot, since _building does not hold the data of the next
// level.
void DetailMediator::ShowCancelUpgrade() {
  HOTFIX(this);
  const CityEntity* entity = CityMgr::GetEntityByPID(_building->positionID);
  if (!entity) return Debuger::LogError("CityEntity PositionID={0} Null", _building->positionID);
  // The upgrade under way leads to the next level, so the items shown come from that level's row
  // and not from the present one.
  const auto next = entity->EntityVO()->NextLvData;
  if (!next) return Debuger::LogError("BuildLvPB ID={0} Null", entity->EntityVO()->LvData->nextid());
  auto* window =
      UIMgr::Instance()->PushUI<CancelUpgradeWindow>(GameDefine::UIPathDefine::CancelUpgradePanel, UIMgr::Layer::UI);
  if (!window) return;
  window->InitWindow(next->conitem().items());
  // Nothing is cancelled until the player confirms. The building is then passed on by
  // notification, and no request to the server is made here.
  window->OnConfirm = {this, [this] { SendNotification(CityNotifyPublic::BUILD_CANCEL_OPERATION, _building); }};
}

}  // namespace KorvGame
