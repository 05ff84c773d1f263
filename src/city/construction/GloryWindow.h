/*
 * Declares a popup that draws a building's glory, the row it uses for each bonus, and the mediator
 * that opens and feeds it. The mediator makes the GloryVO and passes it on by shared pointer, and
 * the window reports clicks by notice. The window therefore knows nothing of requests, and the
 * mediator nothing of the nodes.
 */
#pragma once
// Glory: more strength for buildings that have grown up, for flags that the player collects.

#include "model/city/GloryVO.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class GloryWindow : public UIPopup {
 public:
  // Paths of nodes below the window's root; they must match the prefab, since they are looked up
  // by name.
  static constexpr std::string_view Bg = "Bg";
  static constexpr std::string_view Level = "Bg/Info/Level", Name = "Bg/Info/Name", Title = "Bg/Info/Title";
  static constexpr std::string_view CurrLevel = "Bg/LevelChange/CurrLevel", NextLevel = "Bg/LevelChange/NextLevel";
  // Item is the template of the rows: DrawItems takes copies of it from the pool and puts them
  // into Grid.
  static constexpr std::string_view Grid = "Bg/Grid", Item = "Bg/Grid/Item";
  static constexpr std::string_view Tips = "Bg/Tips";
  static constexpr std::string_view UpgradeBtn = "Bg/UpgradeBtn", UpgradeLabel = "Bg/UpgradeBtn/Label";
  static constexpr std::string_view SpendLabel = "Bg/UpgradeBtn/GlorySpend/SpendLabel";
  static constexpr std::string_view SpendGlory = "Bg/UpgradeBtn/GlorySpend/SpendGlory";
  static constexpr std::string_view GloryOwn = "Bg/GloryOwn", OwnLabel = "Bg/GloryOwn/OwnLabel";
  static constexpr std::string_view OwnGlory = "Bg/GloryOwn/OwnGlory";
  static constexpr Notice<> UpgradeBtnClick{"UpgradeBtnClick"};

  void OnInit() override;
  void OnPreClose() override;
  void InitView(const std::shared_ptr<GloryVO>& vo);
  void UpdateView(const std::shared_ptr<GloryVO>& vo);
  void UpdateOwnGlory(int count);
  void SetBtnLock(bool isLock);
  void PlayUpgradeEffect();

 private:
  void Draw();
  void DrawItems();
  void ReleaseItems();

  // The mediator's own object, not a copy; null once the window closes.
  std::shared_ptr<GloryVO> _vo;
  std::string _bgPath;  // the background that is in
};

// One bonus, now and at the next level.
class GloryItem : public UIBase {
 public:
  static constexpr std::string_view Name = "Name", CurrAttribute = "CurrAttribute", NextAttribute = "NextAttribute";
  void InitView(const GloryData& data, bool isMaxLevel);
};

class GloryMediator : public WindowMediator<GloryMediator, GloryWindow> {
 public:
  GloryMediator();

 private:
  void HandleShow(const CityEntityVOPtr& vo);
  void HandleUpdateBuild(const CityEntityVOPtr& vo);
  void HandleUpgradeResp();
  void HandleError();
  void OnUpgrade();
  void OnItemChanged(int id, int count, int change);
  void OnPreClose() override;

  std::shared_ptr<GloryVO> _vo;
};

}  // namespace KorvGame
