#include "city/ring/FunctionMediator.h"

#include "city/buildings/CityDisplays.h"
#include "city/ring/FunctionItem.h"
#include "city/ring/FunctionWindow.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "model/city/CityNotifyPublic.h"
#include "scenes/FromAbove.h"
#include "ui/Helper.h"
#include "ui/UIMgr.h"

namespace KorvGame {

KORV_MEDIATOR(FunctionMediator)

namespace {

bool IsOffered(int id, const CityEntityVO& vo) {
  switch (id) {
    case kUpgrade:
      return bool(vo.NextLvData);
    case kGlory:
      return vo.Level >= Helper::GetBuildGloryLimit() && vo.CurrGlory;
    case kSubscribe:
      return CityTipComponent::IsSubscribeOffered();
    default:
      return true;
  }
}

std::span<const int> ButtonsOf(const CityEntityVO& vo) {
  if (!vo.BuildData || vo.State == CityState::Null || vo.State == CityState::Lock) return {};
  const auto& ids = vo.State == CityState::Normal    ? vo.BuildData->freebutton()
                    : vo.State == CityState::Product ? vo.BuildData->productingbutton()
                                                     : vo.BuildData->buildingbutton();
  return {ids.data(), size_t(ids.size())};
}

}  // namespace

FunctionMediator::FunctionMediator() {
  On(NotifyPublic::SHOW_BUILD_FUNCTION, &FunctionMediator::HandleShowFunctionWindow);
  On(NotifyPublic::HIDE_BUILD_FUNCTION, &FunctionMediator::HandleHideFunctionWindow);
  On(CityNotifyPublic::BUILD_FUNCTION_SELECT, &FunctionMediator::HandleFunctionSelect);
}

void FunctionMediator::HandleShowFunctionWindow(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::Log("FunctionMediator HandleShowFunctionWindow() vo is null!");
  if (vo->State == CityState::Harvest) return;  // a tap collects first
  if (!View()) {
    if (!OpenOnce(GameDefine::UIPathDefine::BuildFunctionPanel, UIMgr::Layer::Scene)) return;
    AddEvent();
  } else if (View()->Object()->ActiveSelf() && View()->GetBuildingEntityVO() == vo) {
    if (!Above::NewbieGuideDataMgr::IsShowMask()) View()->Hide();
    return;
  }
  View()->Show();
  InitItemView(vo);
}

void FunctionMediator::HandleHideFunctionWindow() {
  HOTFIX(this);
  if (View()) View()->Hide();
}

void FunctionMediator::InitItemView(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  _vo = vo;
  FunctionWindow::Buttons buttons;
  for (int id : ButtonsOf(*vo)) {
    if (!IsOffered(id, *vo)) continue;
    const auto button = TableDataMgr::GetTable<WorldButtonTable>()->GetData(id);
    if (button && std::ranges::find(buttons, button) == buttons.end()) buttons.push_back(button);
  }
  if (View()) View()->IntiItemView(vo, buttons);
}

void FunctionMediator::HandleFunctionSelect(const std::string& message) {
  HOTFIX(this, message);
  if (!_vo) return Debuger::Log("FunctionMediator HandleFunctionSelect() vo is null!");
  if (message.empty()) return;
  SendByName(message, _vo);
  HandleHideFunctionWindow();
}

void FunctionMediator::AddEvent() {
  HOTFIX(this);
}

// The next ones of the scene would know nothing of the ring. It may be about to close with all other windows.
void FunctionMediator::OnRemove() {
  HOTFIX(this);
  const auto& open = UIMgr::Instance()->LayerOf(UIMgr::Layer::Scene).List();
  if (View() && std::ranges::count(open, Ref<UIBase>(View()))) CloseView(UIMgr::Layer::Scene);
}

void FunctionMediator::OnPreClose() {
  HOTFIX(this);
  WindowMediator::OnPreClose();
  _vo = nullptr;
}

}  // namespace KorvGame
