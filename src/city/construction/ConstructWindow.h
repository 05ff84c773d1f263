#pragma once
// What may be built on a free plot: a row of buildings, of which the one in the middle stands there for a look.

#include "config/CityTables.h"
#include "core/PlayerStore.h"
#include "engine/Scroll.h"
#include "model/city/CityEntityVO.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

struct ConstructVO {
  BuildType Type = BuildType::Null;
  int Index = 0;
  std::string Name;     // language key, and the name of the model
  std::string Txt;      // in the player's language
  bool IsLock = false;  // the castle is too low
  int ExistNum = 0, MaxNum = 0;
  std::shared_ptr<const BuildPB> BuildData;
  std::shared_ptr<const BuildLvPB> LvData;  // of level 0
};
using ConstructVOPtr = std::shared_ptr<ConstructVO>;

class ConstructDataMgr : public PlayerStore<ConstructDataMgr> {
 public:
  // The list is the manager's own: the next call fills it anew. Entries may be kept.
  std::vector<ConstructVOPtr>& GetConstructVO(int position);

 private:
  ConstructVOPtr Entry(const std::shared_ptr<const BuildPB>& row, int castleLv) const;
  std::vector<ConstructVOPtr> list;
};

class ConstructItem : public UIBase {
 public:
  static constexpr std::string_view BackSprite = "BackSprite", IconSprite = "BackSprite/IconSprite",
                                    SelectSprite = "BackSprite/SelectSprite", NameLabel = "BackSprite/NameLabel",
                                    LockSprite = "LockSprite";
  ConstructVOPtr VO;

  void OnInit() override;
  void Destroyed() override;
  void InitView(const ConstructVOPtr& vo, bool isSelect);

 private:
  void OnClickBack();
  void OnCenterItem(const ConstructVOPtr& vo);
};

class ConstructWindow : public UIFullScreen {
 public:
  static constexpr std::string_view CloseButton = "Top/CloseButton", NameLabel = "Top/NameLabel",
                                    ConstructScroll = "Select/ScrollPanel", ConstructGrid = "Select/ScrollPanel/Grid",
                                    ItemNode = "Select/ScrollPanel/Grid/Item", LeftBtn = "Select/LFlag",
                                    RightBtn = "Select/RFlag", ConditionLabel = "Context/Condition/Label",
                                    TxtLabel = "Context/TxtLabel", ConstructButton = "ConstructButton",
                                    ConstructLabel = "ConstructButton/Label";
  static constexpr Notice<bool> PreClose{"PreClose"};  // whether the camera goes back
  static constexpr Notice<> OpenBuildingConstruct{"OpenBuildingConstruct"};
  static constexpr Notice<ConstructVOPtr> CenterItem{"CenterItem"};  // to all cells

  void OnInit() override;
  void OnShow() override;
  void OnPreClose() override;
  void OnCloseBtnClick() override;
  void InitView(const std::vector<ConstructVOPtr>& list, BuildType type);
  void UpdateContext(const ConstructVO& vo);

 private:
  void AddConstructItem(const ConstructVOPtr& vo, bool isSelect);
  void SpringToSelected();
  void OnCenter(SceneObject* cell);
  void OnMoving();
  void OnLeftBtnClick();
  void OnRightBtnClick();
  void Step(int by);
  void OnConstructClick();

  std::vector<Ref<ConstructItem>> _voList;
  ConstructVOPtr _selectVO;
  bool _isClose = true, _isInit = false;
  std::string _needBuild, _canBuild;
};

class ConstructMediator : public WindowMediator<ConstructMediator, ConstructWindow> {
 public:
  ConstructMediator();

 private:
  void HandleShowConstructWindow(int id, BuildType type);
  void HandleOnSelectConstructClick(const ConstructVOPtr& vo);
  void HandleRemoveEntity();
  void LookAtBuild(int positionID);
  void CreateEntityObj();
  void OnOpenBuildingConstructClick();
  using WindowMediator::OnPreClose;
  void OnPreClose(bool isRollBack);

  ConstructVOPtr _currentVO;
  Ref<SceneObject> _entityObj;
  Vec3 _position;
  int _tiledID = 0;
};

}  // namespace KorvGame
