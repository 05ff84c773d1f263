// A piece of equipment that another lord wears, or has shown in the chat.

#include "model/player/EquipDataMgr.h"
#include "model/player/EquipUtl.h"
#include "model/social/ChatNotifyPublic.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"

namespace KorvGame {

// The view of the popup. InitView looks the item up by its config id and hands the two halves to
// UpdateInfo, which fills the nodes; the mediator below calls it once the window is open.
class AllyLordEquipWnd : public UIPopup {
 public:
  void InitView(int cfgId);

 private:
  void UpdateInfo(const std::string& name, int level, int quality, const std::string& icon, const std::string& descs,
                  const std::string& numbers);
  void SetEquipingQuality(int quality);
};
KORV_COMPONENT(AllyLordEquipWnd)

void AllyLordEquipWnd::InitView(int cfgId) {
  HOTFIX(this, cfgId);
  const auto upper = EquipDataMgr::GetUpperInfoByCfgId(cfgId);
  const auto lower = EquipDataMgr::GetLowerInfoByCfgId(cfgId);
  // Both halves must be found. If either is missing nothing is written, and the nodes keep what
  // they held.
  if (!upper || !lower) return;
  UpdateInfo(upper->equipName, upper->equipLvl, upper->equipQuality, upper->equipIcon, lower->attributeDescs,
             lower->attributeNumbers);
}

void AllyLordEquipWnd::UpdateInfo(const std::string& name, int level, int quality, const std::string& icon,
                                  const std::string& descs, const std::string& numbers) {
  HOTFIX(this, name, level, quality, icon, descs, numbers);
  Trans()["ItemUpper/EquipName"].SetText(name);
  Trans()["ItemUpper/EquipLvl"].SetText(EquipUtl::GetLevelString(level));
  Trans()["ItemUpper/EquipIcon"].SetSpriteName(icon);
  SetEquipingQuality(quality);
  Trans()["ItemLower/content/LabelDesc"].SetText(descs);
  Trans()["ItemLower/content/LabelNumbers"].SetText(numbers);
}

// The quality shows in two places, the sprite behind the icon and the color of the name, both
// derived from the same number.
void AllyLordEquipWnd::SetEquipingQuality(int quality) {
  HOTFIX(this, quality);
  Trans()["ItemUpper/EquipIcon/QualityBg"].SetSpriteName(EquipUtl::GetQualitySpriteName(quality));
  Trans()["ItemUpper/EquipName"].SetColor(EquipUtl::GetQualityColor(quality));
}

class AllyLordEquipMediator : public BaseMediator<AllyLordEquipMediator, AllyLordEquipWnd> {
 public:
  // The notification carries the config id, which becomes the argument of OpenWindow.
  AllyLordEquipMediator() { On(ChatNotifyPublic::OpenAllyLordEquipWnd, &AllyLordEquipMediator::OpenWindow); }

 private:
  void OpenWindow(int cfgId) {
    HOTFIX(this, cfgId);
    // Opening comes first, since InitView is called on the View() that it brings. When it fails,
    // the error is logged and View() is not touched.
    if (!Open("Prefabs/UI/Panel/LordDetail/AllyLordEquipWnd", UIMgr::Layer::UI))
      return Debuger::LogError("OnAllyLordEquipClick load AllyLordEquipWnd Error!");
    View()->InitView(cfgId);
  }
};
KORV_MEDIATOR(AllyLordEquipMediator)

}  // namespace KorvGame
