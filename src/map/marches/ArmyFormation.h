#pragma once
// A block of like figures within an army's column. Places are world units from the troop's own.

#include "map/marches/ArmyEntity.h"

namespace KorvGame::Map {

struct ArmyFormationData {
  static constexpr float ColumnSpacing = 0.09f;                    // between two formations
  static std::unique_ptr<ArmyFormationData> Of(SoldierType type);  // none for what never marches

  virtual ~ArmyFormationData() = default;
  virtual const MarchActData& ActData() const;
  int UnitTotalCount() const;

  ArmyData ArmyUnitData;
  int UnitRowCount = 1, UnitColumnCount = 4;  // along the way, and across it
  float UnitRowInterval = 0;
  float UnitColumnInterval = 0;  // half its width
  float DistanceToHead = 0;
  int ArrangeIndex = 0;  // where its first figure stands on the ring round the target

 protected:
  ArmyFormationData(ArmyData figure, int columns, float rowInterval, float halfWidth, float behind, int arrangeIndex);
};

class MarchFormation : public Bindable {
 public:
  const ArmyFormationData& Data() const;
  virtual void Init() = 0;
  virtual void ResetPosition(const MarchRootVOPtr& vo) = 0;  // the march has turned
  virtual void UpdateFormation(const MarchRootVOPtr& vo) = 0;
  virtual void Hide() = 0;
  virtual void Show() = 0;
  virtual void FadeIn(float dealy) = 0;
  virtual void FadeOut(float dealy) = 0;
  virtual void Action(Vec2 deltaPos, float radius) = 0;
  virtual void Destroy() = 0;

 protected:
  MarchRootVOPtr m_rootVo;
  Ref<MarchRootEntity> rootEntity;
  std::unique_ptr<ArmyFormationData> m_formationData;
};

class ArmyFormation : public MarchFormation {
 public:
  // totalSurroundNum: the column's figures up to and with these.
  ArmyFormation(MarchRootEntity* root, std::unique_ptr<ArmyFormationData> data, int totalSurroundNum);
  void Init() override;
  void ResetPosition(const MarchRootVOPtr& vo) override;
  void UpdateFormation(const MarchRootVOPtr& vo) override;
  void Hide() override;
  void Show() override;
  void FadeIn(float dealy) override;
  void FadeOut(float dealy) override;
  void Action(Vec2 deltaPos, float radius) override;
  void Destroy() override;

  void Attack(Vec2 deltaPos, float radius);
  std::vector<Vec2> CalcFormationAttackPos() const;  // one for each loaded figure
  void ResetPos(const MarchRootVOPtr& vo);

 private:
  static constexpr float m_AttackRadius = 0.5f;
  Vec2 Cell(int index) const;

  std::vector<std::unique_ptr<ArmyEntity>> cells_;  // row by row; also those that still load
  std::vector<ArmyEntity*> m_units;                 // those that have loaded
  int m_totalSurroundNum;
};

Vec2 HeadingOf(const MarchRootVO& line);  // of length 1, or 0

}  // namespace KorvGame::Map
