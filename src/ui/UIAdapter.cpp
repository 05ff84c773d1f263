/*
 * Compares the screen's width with its height at the start and, on wide screens, narrows the
 * camera to a centred column and loads a second camera for the frame around it.
 */
#include "ui/UIAdapter.h"

#include "assets/ResourceMgr.h"
#include "core/GameDefine.h"
#include "engine/App.h"
#include "ui/FromAbove.h"

namespace KorvGame {

KORV_COMPONENT(UIAdapter)

void UIAdapter::Settings(Fields& fields) {
  fields("camera1", camera1)("m_UIRoot", m_UIRoot);
}

void UIAdapter::AdaptCamera() {
  HOTFIX(this);
  constexpr float kWidest = 60;  // hundredths of the height
  constexpr float kColumn = 0.5625f;
  if (!camera1) camera1 = Object()->Get<Camera>();
  if (!m_UIRoot) m_UIRoot = Object()->Get<Engine::ScreenFit>();
  const float width = App::Get().ScreenWidth(), height = App::Get().ScreenHeight();
  // 1080 by 1920 gives 56 and stays as it is; 1536 by 2048 gives 75 and goes on.
  if (std::nearbyint(100 * width / height) <= kWidest) return;
  // At 1536 by 2048 the column is 1152 wide, a part of 0.75, and starts at 0.125.
  const float part = height * kColumn / width;
  if (camera1) camera1->SetPart({(1 - part) / 2, 0, part, 1});
  ResourceMgr::Instance()->LoadAsync(GameConst::FrameCamera, {this, &UIAdapter::OnFrameLoaded});
  if (m_UIRoot) m_UIRoot->fitWidth = false, m_UIRoot->fitHeight = true;
}

void UIAdapter::OnFrameLoaded(AssetResource& loaded) {
  HOTFIX(this, loaded);
  SceneObject* asset = loaded.resObj.As<SceneObject>();
  if (!asset) return;
  SceneObject* frame = asset->Copy();
  frame->SetName("FrameCamera");
  frame->KeepAcrossScenes();
  Above::GameCameraMgr::SetFrameCamera(frame->Get<Camera>());
}

}  // namespace KorvGame
