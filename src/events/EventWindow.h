#pragma once
// What the windows of tasks, activities and gifts have in common.

#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/events/Rewards.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

// A full window with a title bar. When it closes, its pooled rows go back and its controller lets go of it.
class EventWindow : public UIFullScreen, public IPoolRelease {
 public:
  void OnPreClose() override;
  void ReleaseToPool() override { HOTFIX(this); }
};

// The same for a popup.
class EventPopup : public UIPopup, public IPoolRelease {
 public:
  void OnPreClose() override;
  void ReleaseToPool() override { HOTFIX(this); }
};

namespace EventUI {

UITransform Template(const std::string& path);  // to make pooled rows from

// The glow of a chest that can be claimed; it is drawn after that background, when there is one.
void SetGlow(SceneObject* chest, bool isOn, Panel* panel = nullptr, Widget* background = nullptr);

}  // namespace EventUI
}  // namespace KorvGame
