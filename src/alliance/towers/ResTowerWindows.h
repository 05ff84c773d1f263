#pragma once
// What the windows of the resource towers share.

#include "core/Subscriptions.h"
#include "map/ResTowerEntity.h"
#include "ui/UIBase.h"

namespace KorvGame {

ResTowerEntity* TappedResTower();
// A page with the usual bar.
class ResTowerPage : public Mediated<UIFullScreen> {
 public:
  void OnInit() override;
};

// A popup that begins with a tower: its name, its resource, and the contest's step with its countdowns. These nodes are
// the template "ResTower/ResTowerHead", put in as "bg".
class ResTowerPopup : public Mediated<UIPopup> {
 public:
  void Started() override;
  void Enabled() override;
  void Disabled() override;

 protected:
  void ShowTower(ResTowerEntity* entity);
  std::shared_ptr<ResTowerEntityVO> Tower();  // as it was last heard of; none before ShowTower
  bool IsWon();                               // its fight is over
  virtual void OnSecond(int now);

  Ref<ResTowerEntity> _curEntity;

 private:
  void ShowBonus(int resource);

  std::shared_ptr<ResTowerEntityVO> tower_;
  Subscriptions clock_;
};

}  // namespace KorvGame
