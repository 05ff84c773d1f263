// The mailbox: a tile for each category, with the number of what is unread in it.

#include "model/social/MailDataCenter.h"
#include "model/social/MailMgr.h"
#include "ui/AdpaterTitle.h"
#include "ui/RedDotMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Numbers the tiles found in the prefab, gives each its icon, name, red dot and tap handler, and
// sends a tap on to the window of that category. The mediator opens the mailbox on OpenMailMain.
class MailMainWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override;
  void Started() override;

 private:
  // What one tile needs, looked up in MailConfig by the category's number. localName is kept
  // untranslated, as it serves both as the key of the shown name and as the name of the node.
  struct CategoryObj {
    CategoryObj(int category, SceneObject* dotParent)
        : Icon(MailConfig::GetCategoryInonConfig(category)),
          localName(MailConfig::GetCategoryNameConfig(category)),
          DotParent(dotParent) {
      HOTFIX_CONSTRUCTED(this, category, dotParent);
    }
    std::string DisplayName() const {
      HOTFIX(this);
      return UIUtil::XLAT(localName);
    }
    std::string Icon, localName;
    Ref<SceneObject> DotParent;
  };

  void OnCateClick(int category);

  std::map<int, CategoryObj> cateMap;
};
KORV_COMPONENT(MailMainWindow)

void MailMainWindow::OnInit() {
  HOTFIX(this);
  int category = 0;
  for (SceneObject* node : Trans()["cateParent"].gameObject()->Children()) {
    const UITransform tile(node);
    // The number comes from the order of the children alone: the first is category 1, the second
    // 2. Moving a tile in the prefab therefore changes the category it opens and counts.
    ++category;
    // The reference stays good while further tiles are added, since a std::map doesn't move its
    // entries.
    const CategoryObj& cate = cateMap.try_emplace(category, category, node->Find("icon/bind")).first->second;
    node->SetName(cate.localName);
    tile["icon"].SetSpriteName(cate.Icon);
    tile["name"].SetText(cate.DisplayName());
    // The number is captured by value; a reference would point to a counter that has moved on and
    // then gone out of scope.
    tile.SetOnClick({this, [this, category] { OnCateClick(category); }});
    // The key is the prefix followed by the number, so the count for category 3 must be kept under
    // MailCategory + "3".
    RedDotMgr::CreateAndSetKey(cate.DotParent.Get(), RedDotMgr::MailCategory + std::to_string(category),
                               /*showNum=*/true);
  }
  BindTitleBar();
  Trans()["writeBtn"].SetOnClick([] {
    // The empty list means a letter with no addressee filled in; a reply to a player's letter
    // passes the sender's name here.
    AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailWriteWindow, std::vector<std::string>());
  });
}

void MailMainWindow::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Mail");
  Trans()["writeBtn"].SetText(UIUtil::XLAT("XieMail", true, true));
  Trans()["btb_message"].GetComponent<BTBAdapter>()->SetTitle(UIUtil::XLAT("Message", true, true), false);
  Trans()["btb_report"].GetComponent<BTBAdapter>()->SetTitle(UIUtil::XLAT("Report", true, true), false);
}

void MailMainWindow::OnCateClick(int category) {
  HOTFIX(this, category);
  // Message has a window of its own, pushed directly. The other categories share one notification
  // and differ by the number it carries.
  if (category == int(MailCategory::Message))
    UIMgr::Instance()->PushUI("Prefabs/UI/Panel/MailSystem/MailChatEntryWnd", UIMgr::Layer::UI);
  else
    AppFacade::Instance()->SendNotification(MailNotifyPublic::OpenMailEntry, category);
}

class MailMainMediator : public WindowMediator<MailMainMediator, MailMainWindow> {
 public:
  MailMainMediator() { On(MailNotifyPublic::OpenMailMain, &MailMainMediator::OpenWindow); }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    // Runs when the mailbox closes, whereas a tap on a mail's favourite box goes to AddRecord
    // through MailActions.
    MailMgr::Instance()->DecideChangeMarkes();
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    OpenOnce("Prefabs/UI/Panel/MailSystem/MailMain Panel", UIMgr::Layer::UI);
  }
};
KORV_MEDIATOR(MailMainMediator)

}  // namespace KorvGame
