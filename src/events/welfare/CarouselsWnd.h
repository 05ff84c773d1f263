#pragma once

#include "core/LoadTicket.h"
#include "model/events/WelfareVO.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"

namespace KorvGame {

// One banner; a tap leads to its offer.
class CarouselsItem : public FindNoder {
 public:
  void OnInit() override;
  void InitView(const std::shared_ptr<CarouselsVO>& vo);

 private:
  void OnItemClick();
  std::shared_ptr<CarouselsVO> _vo;
  LoadTicket _picture;
};

// The strip of banners that turns by itself. Put it in with use=UI/Panel/Activity/Welfare/Carousels.
class CarouselsWnd : public UIBase {
 public:
  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void OnPreClose() override;

  void InitView();
  void UpdateView();
  void OnButtonArrowLeft();
  void OnButtonArrowRight();

 private:
  void TurnTo(int page);
  void OnCenterFinish(SceneObject* page);
  void SetPointerPos(int i);
  Routine Rotate();

  PoolRows<CarouselsItem> itemList;
  PoolRows<Sprite> pointerList;
  int totalCount = 0, index = 0;
  bool _isMoving = false;
  RoutineHandle _rotationRoutine;
};

// A full window with that strip as its node "Carousels".
class CarouselsHost : public UIFullScreen {
 public:
  void OnInit() override;
  void OnPreClose() override;
  void InitCarousels();
  void UpdateCarousels();

 private:
  Ref<CarouselsWnd> _carouselsWnd;
};

}  // namespace KorvGame
