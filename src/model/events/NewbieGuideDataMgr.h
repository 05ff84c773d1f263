#pragma once
// The guide that leads a new player through his first minutes. Its lessons are nodes (NewbieGuidePB) that an event of
// the game starts; each is a list of steps (NewbieGuideSubPB) that the overlay shows one after the other. The server
// hears of every step and node, and its answer to a node lets the next one begin.

#include <set>

#include "core/PlayerStore.h"
#include "model/events/NewbieGuideVO.h"
#include "util/Property.h"

namespace KorvGame {

namespace Entity {
class EntityBase;
}

class NewbieGuideDataMgr : public PlayerStore<NewbieGuideDataMgr> {
 public:
  static constexpr int kAllianceNode = 18;  // comes whenever the player joins one, also after later nodes

  using KvField = PB::Table::KvField;
  using NodeIds = google::protobuf::RepeatedField<int>;

  NewbieGuideDataMgr();

  // ---- on and off ----
  void Init(const NodeIds& finishList);           // at a fresh entry
  void SetFinishList(const NodeIds& finishList);  // after a reconnection
  void Close();
  void ClearData();
  bool IsFinish(int id) const;
  void SetNodeEnd(int nodeID);  // the server has confirmed it
  void CheckOpenNewbieGuide();
  void CheckNewbieVideo();
  // What the step wants to be chosen in the window that it leads into; 0 when it is all the same.
  int GetSelectID(SelectInfo::Type type) const;

  // ---- what starts a node; true when one has started ----
  bool CheckNodeGuide();
  void CheckCustomGuide(int id);
  bool CheckTaskFinishGuide(int taskID);
  bool CheckSceneComplete();
  bool CheckBuildComplete(const KvField& parametTwo);  // a building's kind and its new level
  bool CheckBuildComplete();                           // for those that have their level already
  bool CheckBuildCityInfo(TriggerType type, const KvField* parametTwo) const;
  bool InitNewbieGuide(TriggerType type, int parametOne, const KvField* parametTwo, int isCheckScene);
  bool InitNewbieGuideData(const PB::Table::NewbieGuidePB& row);

  // ---- steps ----
  bool IsRunning(const NewbieGuideVOPtr& vo) const;
  void IsDelayed(const NewbieGuideVOPtr& vo, Action action);
  bool UpdateVO(NewbieGuideVO& vo);  // false when the step's target isn't there
  void CheckSubNodeGuide();          // the step is done
  void FailStep();                   // its target is lost: the player is let go, and the guide waits for another node
  void GetResTowerEntityRandom();
  Entity::EntityBase* GetMapNearestMonsterEntityByType();
  Entity::EntityBase* GetMapNearestResEntityByType();

  // ---- which touches count; a tap on the frame is a click on it first, and then a tap on the scene ----
  bool IsClickUI();
  bool IsClickCityScene(SceneObject* tappedObject);
  bool IsClickMapScene();
  void ClickTarget();
  void CheckClickTarget();

  KORV_STORED(NewbieGuideVOPtr, CurrentVO);  // none between nodes
  KORV_STORED(bool, IsOpenNewbieGuide);
  KORV_STORED(bool, IsNewbieGuideView);  // the overlay is on the screen
  KORV_STORED(bool, IsClickGuideLayer);
  KORV_STORED(bool, IsShowMask);
  KORV_STORED(bool, IsClickTarget);    // the frame over a target in the scene was tapped
  KORV_STORED(bool, IsCanSceneClick);  // a frame lets that tap through

 private:
  bool IsStepShown() const;
  bool FindTarget(NewbieGuideVO& vo);
  void ShowStep(const NewbieGuideVOPtr& vo);
  void EndNode();

  std::set<int> _finishList;
  int _allNodeNum = 0;
  int _lastNodeID = 0;  // that was started: no earlier one comes after it
};

}  // namespace KorvGame
