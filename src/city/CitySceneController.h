#pragma once
// The city as it is entered and left: puts the scene object in its place, registers its ground, builds what the server
// has told of, and takes it all down again.

#include "engine/Math.h"
#include "engine/SceneObject.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {

class CitySceneController : public Singleton<CitySceneController> {
 public:
  void InitControlObj(bool isReconnect);
  void Init(bool isReconnect);
  void Destroy();
  void Clear();  // the next player begins with the first view

  void SaveCityCameraInfo();
  void ResetCityCamera();
  void InitCityCamera();
  void InitArea();
  void InitAreaGroup();
  void InitEntity();

  KORV_READER(bool, IsSceneEntityInit, isSceneEntityInit_)  // buildings stand, and follow what the server says
  KORV_READER(bool, IsSendEnterReadyReq, isSendEnterReadyReq_)

  // Buildings unlocked before the city was first shown; its controller tells of them.
  std::deque<int> UnLockBuild;

 private:
  void SendReady(bool isReconnect);
  void AfterLogin();

  Ref<SceneObject> _cityObj, _cityRoot;
  int _instanceID = 0;
  int visit_ = 0;  // answers for an older one are nobody's
  Vec3 _oldCityPos;
  float _oldCitySize = 0;  // 0: none
  bool isSceneEntityInit_ = false, isSendEnterReadyReq_ = false;
};

}  // namespace KorvGame
