/*
 * Declares a popup that puts a cost before the player and the mediator that answers for it. The
 * window has separate containers for plain resources and for an item, can switch each on or off,
 * and offers two notices for the answer, cancel and confirm. The mediator's handlers cover that
 * answer as well as changes in land groups and buildings, so it has work beyond opening and
 * closing the window.
 */
#pragma once
// Asks whether to open a piece of land, and what follows: forests over closed land sparkle or are locked, and fade
// away.

#include "config/BuildType.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Forward declarations are enough here, because these types appear only by reference or inside a
// shared_ptr; a source that reads their members needs the full definitions.
class UnlockLandGroupProxy;
struct UnlockLandGroupStateVO;
namespace PB::Proto {
class BuildInfo;
}

class UnlockLandGroupWindow : public UIPopup {
 public:
  static constexpr std::string_view titleLbl = "BgSpr/titleLbl", descLbl = "descLbl";
  static constexpr std::string_view normalResContainer = "resContainer/normalResContainer";
  static constexpr std::string_view foodLbl = "resContainer/normalResContainer/foodLbl";
  static constexpr std::string_view foodSpr = "resContainer/normalResContainer/foodSpr";
  static constexpr std::string_view woodLbl = "resContainer/normalResContainer/woodLbl";
  static constexpr std::string_view woodSpr = "resContainer/normalResContainer/woodSpr";
  static constexpr std::string_view ironLbl = "resContainer/normalResContainer/ironLbl";
  static constexpr std::string_view ironSpr = "resContainer/normalResContainer/ironSpr";
  static constexpr std::string_view silverLbl = "resContainer/normalResContainer/silverLbl";
  static constexpr std::string_view silverSpr = "resContainer/normalResContainer/silverSpr";
  static constexpr std::string_view itemResContainer = "resContainer/itemResContainer";
  static constexpr std::string_view itemLbl = "resContainer/itemResContainer/itemLbl";
  // The item's sprite hangs below its label, while the four resource sprites are siblings of
  // theirs.
  static constexpr std::string_view itemSpr = "resContainer/itemResContainer/itemLbl/itemSpr";
  static constexpr std::string_view cancelBtn = "cancelBtn", cancel_lbl = "cancelBtn/cancelLbl";
  static constexpr std::string_view confirmBtn = "confirmBtn", confirm_lbl = "confirmBtn/confirmLbl";
  static constexpr Notice<> cancel{"cancel"};
  static constexpr Notice<bool> confirm{"confirm"};  // whether he has what it costs

  void OnInit() override;
  void Started() override;
  void SetNormalResContainerState(bool isShown);
  void SetItemResContainerState(bool isShown);

 private:
  void UpdateNormalResView(const UnlockLandGroupProxy& proxy);
  void RefreshResView(const UnlockLandGroupProxy& proxy);
  void UpdateItemResView(const UnlockLandGroupProxy& proxy);
  void SetResLblColor(int itemBaseType, int needCount, std::string_view path);

  // True until something clears it, so before a cost has been checked it reads as enough.
  bool bResEnough = true;
};

// The class passes itself as the first template argument, so that the base can deal in handlers
// that are members of this very type.
class UnlockLandGroupMediator : public WindowMediator<UnlockLandGroupMediator, UnlockLandGroupWindow> {
 public:
  UnlockLandGroupMediator();

 private:
  void HandleShowLandGroupUnlockWin(const std::string& id);
  void OnConfirmClick(bool isEnough);
  void OnCancelClick();
  void OnCloseWin();
  void HandleOpenNewLandGroup(int id);
  void HandleChangeLandGroupState(const std::shared_ptr<UnlockLandGroupStateVO>& vo);
  void HandleUpdateLandGroup();
  void HandleUpdateBuildInfo(const PB::Proto::BuildInfo& info);
  void UpdateUnlockLandGroupEffect();
  void EnableForestParticleEffect();
  void ChangeState(int id, const char* trigger);
  void AddEvent();
};

}  // namespace KorvGame
