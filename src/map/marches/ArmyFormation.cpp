/*
 * Arranges the figures of one troop type as a block on the way and sends them against the target.
 * ArmyFormationData::Of gives the measures for a type; Init makes an entity for each cell, and a
 * figure joins m_units only once it has loaded. Cell works out places from the current record, so
 * ResetPos and the load callback agree however late a model arrives. On Attack, figures with
 * missiles shoot from where they stand, while the others run to the places that
 * CalcFormationAttackPos lays out on a ring.
 */
#include "map/marches/ArmyFormation.h"

#include <numbers>

#include "model/map/MathUtiExtensions.h"

namespace KorvGame::Map {

// No missile is named, so ArmyMissile keeps its default None and these figures fight on the ring.
struct InfantryData : ArmyData {
  InfantryData() : ArmyData{"Prefabs/Scene/Map/Troops/Infantry", 0.62f} { HOTFIX_CONSTRUCTED(this); }
};
struct CalavlryData : ArmyData {
  CalavlryData() : ArmyData{"Prefabs/Scene/Map/Troops/Cavalry", 0.4f} { HOTFIX_CONSTRUCTED(this); }
};
// The arrow makes ArmyFormation::Attack choose MissileAttack, so these figures do not run to the
// ring.
struct ArcherData : ArmyData {
  ArcherData() : ArmyData{"Prefabs/Scene/Map/Troops/Archer", 0.5f, MissileType::Arrow} { HOTFIX_CONSTRUCTED(this); }
};
struct ChariotData : ArmyData {
  ChariotData() : ArmyData{"Prefabs/Scene/Map/Troops/Chariot", 0.36f, MissileType::Rock} { HOTFIX_CONSTRUCTED(this); }
};

// Four columns, rows 0.12 apart, half width 0.375, no distance to the head. UnitRowCount is not
// passed and starts at 1, which makes 4 figures unless it is raised before Init. Only the ArmyData
// part of InfantryData is kept, which is enough because it adds no fields.
struct InfantryFormationData : ArmyFormationData {
  InfantryFormationData() : ArmyFormationData(InfantryData(), 4, 0.12f, 0.375f, 0, 0) { HOTFIX_CONSTRUCTED(this); }
};
// Starts 0.2 behind the head. Its ring places begin at step 4, after the steps 0 to 3 of a single
// infantry row.
struct CalavlryFormationData : ArmyFormationData {
  CalavlryFormationData() : ArmyFormationData(CalavlryData(), 4, 0.14f, 0.375f, 0.2f, 4) { HOTFIX_CONSTRUCTED(this); }
};
struct ArcherFormationData : ArmyFormationData {
  ArcherFormationData() : ArmyFormationData(ArcherData(), 4, 0.14f, 0.375f, 0.4f, 1) { HOTFIX_CONSTRUCTED(this); }
};
struct ChariotFormationData : ArmyFormationData {
  ChariotFormationData() : ArmyFormationData(ChariotData(), 2, 0.13f, 0.35f, 0.6f, 1) { HOTFIX_CONSTRUCTED(this); }
};

ArmyFormationData::ArmyFormationData(ArmyData figure, int columns, float rowInterval, float halfWidth, float behind,
                                     int arrangeIndex)
    : ArmyUnitData(std::move(figure)),
      UnitColumnCount(columns),
      UnitRowInterval(rowInterval),
      UnitColumnInterval(halfWidth),
      DistanceToHead(behind),
      ArrangeIndex(arrangeIndex) {
  HOTFIX_CONSTRUCTED(this, columns, rowInterval, halfWidth, behind, arrangeIndex);
}

// Gives null for a type without a case, so the caller has to test the result.
std::unique_ptr<ArmyFormationData> ArmyFormationData::Of(SoldierType type) {
  HOTFIX(type);
  switch (type) {
    case SoldierType::Cavalry:
      return std::make_unique<CalavlryFormationData>();
    case SoldierType::Infantry:
      return std::make_unique<InfantryFormationData>();
    case SoldierType::Archer:
      return std::make_unique<ArcherFormationData>();
    case SoldierType::Chariot:
      return std::make_unique<ChariotFormationData>();
    default:
      return nullptr;
  }
}

const MarchActData& ArmyFormationData::ActData() const {
  HOTFIX(this);
  return MarchConfig::BaseMarchActData();
}

int ArmyFormationData::UnitTotalCount() const {
  HOTFIX(this);
  return UnitRowCount * UnitColumnCount;
}

const ArmyFormationData& MarchFormation::Data() const {
  HOTFIX(this);
  return *m_formationData;
}

Vec2 HeadingOf(const MarchRootVO& line) {
  HOTFIX(line);
  const float length = line.WorldDir.Length();
  // A march without a direction gives a zero vector here instead of a division by zero.
  return length > 0 ? line.WorldDir / length : Vec2{};
}

// ---- on the way ----

ArmyFormation::ArmyFormation(MarchRootEntity* root, std::unique_ptr<ArmyFormationData> data, int totalSurroundNum)
    : m_totalSurroundNum(totalSurroundNum) {
  m_rootVo = root->EntityVO();
  rootEntity = root;
  m_formationData = std::move(data);
  HOTFIX_CONSTRUCTED(this, root, totalSurroundNum);
}

// The columns are spread evenly over the width, clear of its edges.
Vec2 ArmyFormation::Cell(int index) const {
  HOTFIX(this, index);
  const ArmyFormationData& data = Data();
  // Cells are counted row by row: with 4 columns, index 5 is column 1 of row 1.
  const int column = index % data.UnitColumnCount, row = index / data.UnitColumnCount;
  const float half = data.UnitColumnInterval;
  // Dividing by one more than the column count leaves a gap at both edges: a half width of 0.375
  // with 4 columns gives 0.225, 0.075, -0.075 and -0.225.
  const float across = half - float(column + 1) * 2 * half / float(data.UnitColumnCount + 1);
  return MathUtiExtensions::VerticalNormalize(m_rootVo->WorldDir) * across -
         HeadingOf(*m_rootVo) * (data.DistanceToHead + float(row) * data.UnitRowInterval);
}

void ArmyFormation::Init() {
  HOTFIX(this);
  for (int i = 0; i < Data().UnitTotalCount(); ++i) {
    // The vector holds pointers, so the plain pointer taken here stays good when cells_ grows.
    ArmyEntity* figure = cells_.emplace_back(std::make_unique<ArmyEntity>(rootEntity.Get(), Data().ArmyUnitData)).get();
    figure->Create(m_rootVo, {this, [this, figure, i](bool isLoaded) {
                                // A figure that fails to load stays in cells_ but does not enter
                                // m_units.
                                if (!isLoaded) return;
                                // The cell is worked out only now, so a march that turned during
                                // loading still gets its figure in the right place.
                                figure->SetPosition(Cell(i));
                                m_units.push_back(figure);
                              }});
  }
}

void ArmyFormation::ResetPosition(const MarchRootVOPtr& vo) {
  HOTFIX(this, vo);
  ResetPos(vo);
}

void ArmyFormation::ResetPos(const MarchRootVOPtr& vo) {
  HOTFIX(this, vo);
  m_rootVo = vo;
  for (size_t i = 0; i < cells_.size(); ++i) cells_[i]->SetPosition(Cell(int(i)));
}

void ArmyFormation::UpdateFormation(const MarchRootVOPtr& vo) {
  HOTFIX(this, vo);
  m_rootVo = vo;
  // Figures that still load need the new record too, as InitEntity reads it; the loaded ones are
  // then updated below.
  for (auto& figure : cells_) figure->SetEntityVO(vo);
  for (ArmyEntity* figure : m_units) figure->UpdateEntity(vo);
}

void ArmyFormation::Hide() {
  HOTFIX(this);
  for (ArmyEntity* figure : m_units) figure->Hide();
}

void ArmyFormation::Show() {
  HOTFIX(this);
  for (ArmyEntity* figure : m_units) figure->Show();
}

void ArmyFormation::FadeIn(float dealy) {
  HOTFIX(this, dealy);
  for (ArmyEntity* figure : m_units) figure->FadeIn(dealy);
}

void ArmyFormation::FadeOut(float dealy) {
  HOTFIX(this, dealy);
  for (ArmyEntity* figure : m_units) figure->FadeOut(dealy);
}

void ArmyFormation::Destroy() {
  HOTFIX(this);
  // m_units points into cells_, so it is emptied first. The exchange then leaves cells_ empty
  // before the first figure is destroyed.
  m_units.clear();
  for (auto& figure : std::exchange(cells_, {})) figure->Destroy(true);
}

// ---- at the target ----

void ArmyFormation::Action(Vec2 deltaPos, float radius) {
  HOTFIX(this, deltaPos, radius);
  Attack(deltaPos, radius);
}

void ArmyFormation::Attack(Vec2 deltaPos, float radius) {
  HOTFIX(this, deltaPos, radius);
  if (Data().ArmyUnitData.ArmyMissile != MissileType::None) {
    for (ArmyEntity* figure : m_units) figure->MissileAttack();
    return;
  }
  const std::vector<Vec2> ring = CalcFormationAttackPos();
  // The ring has one place for each entry of m_units, or none when the troop has no object, so the
  // index stays in range. Places go by the order of loading, not by cell.
  for (size_t i = 0; i < ring.size(); ++i) m_units[i]->Attack(ring[i], radius);
}

// The ring begins to the left of the way and goes round the side that they came from; a large army reaches further.
std::vector<Vec2> ArmyFormation::CalcFormationAttackPos() const {
  HOTFIX(this);
  const SceneObject* troop = rootEntity ? rootEntity->Holder() : nullptr;
  if (!troop) return {};
  const Vec2 way = m_rootVo->WorldDir;
  const float heading = MathUtiExtensions::AngleFromPositiveXAxis(way);
  float first = MathUtiExtensions::AngleFromPositiveXAxis(MathUtiExtensions::VerticalNormalize(way));
  // Within 2 degrees of straight up or down the start angle is fixed, so a slight change of
  // heading there does not shift the ring.
  if (std::abs(heading - 90) <= 2) first = 180;
  if (std::abs(heading - 270) <= 2) first = 0;
  // A total of 12 shares a half circle, 180 / 11 or about 16.4 degrees apart; 13 spread over 270 /
  // 12, which is 22.5. The max keeps a lone figure from dividing by zero.
  const float step = (m_totalSurroundNum < 13 ? 180.f : 270.f) / float(std::max(m_totalSurroundNum - 1, 1));

  std::vector<Vec2> ring;
  for (int i = 0; i < int(m_units.size()); ++i) {
    // Four infantry with a total of 4, heading straight up, get 180, 240, 300 and 360 degrees,
    // which leads round beneath the target.
    const float angle = (first + float(i + Data().ArrangeIndex) * step) * std::numbers::pi_v<float> / 180;
    // The ring is laid out in world units but handed back in the troop's local ones, which
    // ArmyEntity::Attack expects.
    ring.push_back(troop->ToLocal(m_rootVo->WorldTargetPos + Vec2{std::cos(angle), std::sin(angle)} * m_AttackRadius));
  }
  return ring;
}

}  // namespace KorvGame::Map
