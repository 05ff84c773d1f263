/*
 * Keeps the login's lions by id and the skins by character. The first list reply fills the lions
 * through InitLionData; later pushes and replies change the same LionData objects in place, so
 * pointers handed out stay current. Two flags guard the filling, bInit for the skins and netInit
 * for the list, and Clear resets both so that the next login fills them again. Questions about the
 * current lion go through CurLionId and answer null, 0 or false when there is none.
 */
#include "model/player/LionDataCenter.h"

#include <climits>
#include <cmath>

#include "assets/ResourceMgr.h"
#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "login/FromAbove.h"
#include "protocol/Lion.pb.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"
#include "util/Format.h"

namespace KorvGame {

KORV_FILLS(LionDataCenter, Init)
KORV_FILLS(LionDataCenter, Clear)

namespace {

template <class Record>
void TakeLion(LionData& lion, const Record& record) {
  lion.lionId = record.lion_id();
  lion.level = record.level();
  lion.exp = record.exp();
  lion.name = record.name();
  lion.roleCfgId = record.character_id();
  lion.freeTimes = record.free_times();
  lion.location = record.where();
  lion.Power = record.power();
}

// For a character that names no skin, by its place in the table.
std::string DefaultLionSkin(size_t place) {
  // Place 2 gives Trans_Lion_Yellow_01_diff; places from 6 on fall back to White.
  constexpr const char* colours[] = {"White", "White", "Yellow", "Blue", "Red", "DarkRed"};
  return Format("Trans_Lion_{0}_01_diff", colours[place < std::size(colours) ? place : 0]);
}

}  // namespace

void LionDataCenter::Init() {
  HOTFIX(this);
  // The exchange sets the flag and yields its old value, so only the first call after a Clear
  // loads.
  if (!std::exchange(bInit, true)) LoadTexture();
}

void LionDataCenter::LoadTexture() {
  HOTFIX(this);
  textureDic.Clear();
  const auto& characters = TableDataMgr::GetTable<LionCharacterTable>()->GetAllData();
  for (size_t i = 0; i < characters.size(); ++i) {
    const std::string path =
        "Textures/Lion/" + (characters[i]->texture().empty() ? DefaultLionSkin(i) : characters[i]->texture());
    // A skin that fails to load gets no entry, and CurLionTexture then gives null for that
    // character.
    if (auto skin = ResourceMgr::Instance()->Load<Texture>(path))
      textureDic.Set(characters[i]->id(), skin);
    else
      Debuger::LogError("load texture failer------>{0}", path);
  }
}

void LionDataCenter::Clear() {
  HOTFIX(this);
  lionMap.Clear();
  textureDic.Clear();
  bInit = netInit = false;
}

std::shared_ptr<LionData> LionDataCenter::GetCurLion() const {
  HOTFIX(this);
  return CurLionId ? GetLion(CurLionId) : nullptr;
}

std::shared_ptr<LionData> LionDataCenter::GetLion(int id) const {
  HOTFIX(this, id);
  const auto lion = lionMap.Get(id);
  // Before the list has arrived a miss is normal and stays quiet; afterwards it is logged.
  if (!lion && netInit) Debuger::LogError("lion not found ----id>{0}", id);
  return lion;
}

std::shared_ptr<Texture> LionDataCenter::CurLionTexture() const {
  HOTFIX(this);
  const auto lion = GetCurLion();
  return lion ? textureDic.Get(lion->roleCfgId) : nullptr;
}

int LionDataCenter::GetCurLionAttr(const std::string& attribute) const {
  HOTFIX(this, attribute);
  const auto lion = GetCurLion();
  return lion ? lion->TotalAttr.Get(attribute) : 0;
}

bool LionDataCenter::HasLearntAll() const {
  HOTFIX(this);
  const auto lion = GetCurLion();
  return lion && lion->MaxExp() == INT_MAX;
}

bool LionDataCenter::CanLionMarch() const {
  HOTFIX(this);
  const auto lion = GetCurLion();
  return lion && !UserDataMgr::Instance()->IsLockLion() && lion->location == 0;
}

int LionDataCenter::ConvertRealCostValueWhenUpgradeSkill(int src) const {
  HOTFIX(this, src);
  const auto throne = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::LionThrone));
  const auto row = throne ? TableDataMgr::GetTable<BuildLvTable>()->GetData(throne->config_id()) : nullptr;
  // The cut counts only if the throne's row has exactly two attributes; otherwise the cost stays
  // as it is.
  if (!row || row->addattribute().attributes_size() != 2) return src;
  // The second attribute is the cut in ten-thousandths, and the result is rounded up: a cost of
  // 101 with 1500 gives 85.85, so 86.
  return int(std::ceil(float(src) * ((10000.f - float(row->addattribute().attributes(1).value())) / 10000.f)));
}

void LionDataCenter::InitLionData(const Received<PB::Proto::LionInfo>& list) {
  HOTFIX(this, list);
  if (netInit) return;
  std::shared_ptr<LionData> last;
  for (const auto& info : list) {
    auto& lion = lionMap[info.lion_id()];
    if (!lion) lion = std::make_shared<LionData>();
    TakeLion(*lion, info);
    lion->UpdateSkillAll(info.skill_list());
    // This has to come last, because the sum reads the level and character set by TakeLion and the
    // skill levels set just above.
    lion->ReCalcAttr();
    last = lion;
  }
  if (last) {
    // Set before the callbacks, so that a listener can already ask for the current lion.
    CurLionId = lionMap.begin()->first;
    OnLionLocationChange(last->location);
    if (last->GetEvilTypeByCalc()) OnLionCharacterChange(last->roleCfgId);
  }
  // An empty list sets it too: the answer has come, even if it holds no lion.
  netInit = true;
}

void LionDataCenter::UpdateLionData(const PB::Proto::LionInfoChangePush& push) {
  HOTFIX(this, push);
  const auto lion = GetLion(push.lion_id());
  if (!lion) return;
  // Read before TakeLion overwrites them, as they are compared below.
  const int level = lion->level, character = lion->roleCfgId;
  TakeLion(*lion, push);
  OnLionLocationChange(lion->location);
  if (lion->roleCfgId != character && lion->roleCfgId != 0) {
    // The sum is renewed before the callback, so listeners read the new character's attributes.
    // The location callback above has no such test and runs at each push for a known lion.
    lion->ReCalcAttr();
    OnLionCharacterChange(lion->roleCfgId);
  }
  // A new level can move the lion into another band, with another extra on its bonuses.
  if (lion->level != level) lion->ReCalcAttr();
}

void LionDataCenter::UpdateLionSkill(const PB::Proto::LionSkillInfoChangePush& push) {
  HOTFIX(this, push);
  if (const auto lion = GetLion(push.lion_id()))
    lion->UpdateSkill(push.skill_info().skill_id(), push.skill_info().level());
}

void LionDataCenter::UpdateSkill(const PB::Proto::LionUpgradeSkillRsp& resp) {
  HOTFIX(this, resp);
  // The level is set, not added, so a push and a reply about the same upgrade can both be applied.
  if (const auto lion = GetLion(resp.lion_id())) lion->UpdateSkill(resp.skill_id(), resp.level());
}

void LionDataCenter::UpdateLionName(int lionId, const std::string& name) {
  HOTFIX(this, lionId, name);
  if (const auto lion = GetLion(lionId)) lion->name = name;
}

}  // namespace KorvGame
