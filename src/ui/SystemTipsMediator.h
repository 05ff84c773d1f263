#pragma once
// Tells the player in floating texts and sounds what happens outside the window he looks at: a building is done,
// soldiers are ready, a battle is over. It needs no window.

#include <google/protobuf/repeated_field.h>

#include "core/Mediator.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {
namespace PB::Proto {
class BuildInfo;
class EquipInfo;
class ItemsField;
class Mail;
class SoldierInfo;
class TechInfo;
}  // namespace PB::Proto

class SystemTipsWindow : public UIBase {};

class SystemTipsMediator : public WindowMediator<SystemTipsMediator, SystemTipsWindow> {
 public:
  SystemTipsMediator();
  void OnRegister() override;
  void OnRemove() override;
  void SetView(SystemTipsWindow* view);

 private:
  void HandleBuildStateInfoUpdate(const PB::Proto::BuildInfo& info);
  void HandleNewMailTips(const PB::Proto::Mail& mail);
  void HandleEquipFinish(const PB::Proto::EquipInfo& equip);
  void HandleDailyTaskScoreIncrease(int points);
  void HandleTrainSoldierAtOnce(const PB::Proto::SoldierInfo& soldiers);
  void HandleFinishTechAtOnce(const PB::Proto::TechInfo& tech);
  void HandleMarchTimeEnd() { HOTFIX(this); }
  void HandleBuyItemSuccess(const google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>& items);
  void HandlePlaySoundOnWorldEntityClick(int id);
  void HandlePlaySoundOnMarchQueueClick(int id);
  void HandleItemBuyAndUse(int itemID);
  void OnItemChanged(int id, int count, int change);

  bool TellOfWorkDone(const PB::Proto::BuildInfo& info, int type);
};

}  // namespace KorvGame
