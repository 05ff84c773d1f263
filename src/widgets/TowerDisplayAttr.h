#pragma once
// A head bar over a grid of names and numbers: an army's bonuses, or its soldiers. It grows with its rows.

#include <string>
#include <vector>

#include "ui/UIUtil.h"

namespace KorvGame {

class CommonHeadBar;
namespace PB::Proto {
class AttrKV;
class SoldierInfo;
}  // namespace PB::Proto

class TowerDisplayAttr : public Component, public IPoolRelease {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/Tower/TowerDisplayAttr";

  // Both add to the rows that are there. What isn't exact gets a "≈".
  void Draw(const std::string& left, const std::string& center, const std::string& right,
            const std::vector<PB::Proto::AttrKV>& list, bool exact);
  void DrawSolider(const std::string& left, const std::string& center, const std::string& right,
                   const std::vector<PB::Proto::SoldierInfo>& list, bool exact);

  void ReleaseToPool() override;
  void Prepared() override;
  virtual void SetGridDiActive(bool active);
  virtual void CaclBgWH();

 protected:
  Ref<Sprite> gridDiSpr;

 private:
  using Rows = std::vector<std::pair<std::string, std::string>>;
  void Show(const Rows& rows, bool exact);

  Ref<Widget> wrapSpr;
  Ref<CommonHeadBar> headBar;
  Ref<Grid> grid;
  Ref<SceneObject> miniitem;
};

}  // namespace KorvGame
