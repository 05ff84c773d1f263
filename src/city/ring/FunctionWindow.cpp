#include "city/ring/FunctionWindow.h"

#include "camera/GameCameraMgr.h"
#include "city/ring/FunctionItem.h"
#include "config/CityTables.h"
#include "engine/Widget.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"

namespace KorvGame {

KORV_COMPONENT(FunctionWindow)

void FunctionWindow::OnInit() {
  HOTFIX(this);
  Trans()[FunctionItem].SetActiveSelf(false);
}

void FunctionWindow::Enabled() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnUpdateEvent.Add({this, &FunctionWindow::Follow});
}

void FunctionWindow::Disabled() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnUpdateEvent.Remove({this, &FunctionWindow::Follow});
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &FunctionWindow::OnTimer});
}

bool FunctionWindow::StepBack() {
  HOTFIX(this);
  Hide();
  return true;
}

const CityEntityVOPtr& FunctionWindow::GetBuildingEntityVO() const {
  HOTFIX(this);
  return entityVo;
}

void FunctionWindow::IntiItemView(const CityEntityVOPtr& vo, const Buttons& buttons) {
  HOTFIX(this, vo, buttons);
  entityVo = vo;
  if (vo) {
    entityViewPosition = vo->Position - Vec3{0, 0, 2};
    Trans()[BuildingName].SetText(UIUtil::XLAT(vo->BuildData->name(), /*isBold=*/true));
  }
  Trans()[Background].SetActiveSelf(buttons.size() > 1);
  for (size_t i = 0; i < std::max(buttons.size(), itemList.size()); ++i) {
    if (i == itemList.size()) itemList.push_back(Trans()[FunctionItem].gameObject()->Copy(Object()));
    if (i < buttons.size())
      InstantiateItem(itemList[i].Get(), *buttons[i], int(buttons.size()), int(i) + 1);
    else
      itemList[i]->SetActive(false);
  }
  InitTime();
  Follow();
}

void FunctionWindow::InstantiateItem(SceneObject* item, const WorldButtonPB& button, int count, int index) {
  HOTFIX(this, item, button, count, index);
  item->SetName(button.icon());
  item->SetLocalPosition(GetItemPosition(count, index));
  item->SetLocalScale({0.9f, 0.9f, 0.9f});
  item->SetActive(true);
  auto* face = item->GetOrAdd<KorvGame::FunctionItem>();
  if (!entityVo) return Debuger::LogError("FunctionWindow InstantiateItem() entityVO is null!");
  face->InitView(button, entityVo);
}

Vec3 FunctionWindow::GetItemPosition(int count, int index) {
  HOTFIX(count, index);
  const int fromMiddle = 2 * index - count - 1, steps = std::abs(fromMiddle) / 2;
  const float side = fromMiddle < 0 ? -1 : fromMiddle > 0 ? 1 : 0;
  if (count % 2) return {side * (100 * steps + 10), 10.f * (steps * steps + steps) - 110};
  return {side * (100 * steps + 55), 40.f * steps - 110};
}

void FunctionWindow::Follow() {
  HOTFIX(this);
  if (!entityVo) return;
  Object()->SetPosition(GameCameraMgr::Instance()->WorldPosToUIPos(entityViewPosition));
  Object()->SetLocalScale(GameCameraMgr::Instance()->SizeToUIScale());
  PlaceTitle();
}

// Above the building; below the buttons where the main screen's head would cover it.
void FunctionWindow::PlaceTitle() {
  HOTFIX(this);
  constexpr float kHead = 240, kHalf = 25, kAbove = 136, kBelow = -215;
  const float edge = UIMgr::Instance()->uiRoot()->Get<Engine::ScreenFit>()->Height() / 2.f - kHead;
  const float room = (edge - Object()->LocalPosition().y) / Object()->LocalScale().y - kHalf;
  Trans()[Title].transform()->SetLocalPosition({0, room < kAbove ? kBelow : kAbove});
}

// ---- the gold mine's time ----

void FunctionWindow::InitTime() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &FunctionWindow::OnTimer});
  timeInfo = entityVo && entityVo->Type == BuildType::GoldMine ? entityVo->WorkTimeInfo : nullptr;
  Trans()[TimeSprite].SetActiveSelf(bool(timeInfo));
  if (!timeInfo) return;
  _timeXLAT = UIUtil::XLAT("Remain");
  TimeDataMgr::Instance()->OnTimerEvent.Add({this, &FunctionWindow::OnTimer});
  OnTimer([](TimeInfo* time) { TimeDataMgr::Instance()->GetProgress(time); });
}

void FunctionWindow::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  if (!timeInfo) return;
  progress(timeInfo.get());
  if (timeInfo->IsTimeEnd()) return Trans()[TimeSprite].SetActiveSelf(false);
  Trans()[TimeLabel].SetText(_timeXLAT + ":" + DataUtil::SecondsFormat(timeInfo->RemainTime(), /*isShowDay=*/true));
}

}  // namespace KorvGame
