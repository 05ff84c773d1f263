#pragma once

#include "core/Subscriptions.h"
#include "engine/SceneObject.h"

namespace KorvGame {

class GlobalWorldMapKing;
struct GlobalWorldMapVO;

// All kingdoms side by side, each with its king. Only the own one can be entered.
class GlobalWorldMapMgr : public Component {
 public:
  static inline Ref<GlobalWorldMapMgr> Instance;  // while it is open
  static inline LoadTicket opening;               // from the tap on its button until it stands
  static bool IsGlobalWorldState();

  void OnOpen();
  void OnClose(bool isMap);  // to the real map, else to the small one

 private:
  void LayGround();
  void AddKing(const std::shared_ptr<const GlobalWorldMapVO>& kingdom);
  void ClearKings();
  void OnClickEvent(Vec2 screenPos, SceneObject* node);

  std::vector<Ref<GlobalWorldMapKing>> _kingList;
  LoadTicket kings_;
  Subscriptions taps_;
};

}  // namespace KorvGame
