// The gift codes' controller. There are no codes yet; it leads to the game's page, where players would find them.

#include <sstream>

#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "ui/UIBase.h"
#include "util/Settings.h"

namespace KorvGame {

class CDKeyMediator : public BaseMediator<CDKeyMediator, UIBase> {
 public:
  CDKeyMediator() {
    On(NotifyPublic::TO_FACEBOOK, &CDKeyMediator::ToFaceBook);
    HOTFIX_CONSTRUCTED(this);
  }

  void ToFaceBook() {
    HOTFIX(this);
    const bool isThere = checkPackageAppIsPresent("com.facebook.katana");
    App::Get().OpenAddress(Settings::Text(isThere ? "SocialPage.App" : "SocialPage.Web"));
  }

 private:
  // The phone's other applications stand in the settings.
  bool checkPackageAppIsPresent(const std::string& package) {
    HOTFIX(this, package);
    std::istringstream installed(Settings::Text("Phone.Apps"));
    for (std::string name; installed >> name;)
      if (name == package) return true;
    return false;
  }
};
KORV_MEDIATOR(CDKeyMediator)

}  // namespace KorvGame
