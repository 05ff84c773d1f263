/*
 * Shows the picker of faces as pages side by side and moves a progress bar along with them.
 * OpenWindow opens the popup, whose OnInit ties a page object to its nodes, and then InitView
 * fills the pages from the UI pool. From then on Updated passes the scroll position to the bar. On
 * closing, the pages go back to the pool before PreClose and the notification tell others.
 */
#include "social/chat/ChatExtendMediator.h"

#include "model/social/ChatNotifyPublic.h"
#include "social/chat/ChatMergeUnits.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(ChatExtendWindow)
KORV_MEDIATOR(ChatExtendMediator)

// Pages of things side by side, and a dot for each page.
class ChatExPageBase {
 public:
  explicit ChatExPageBase(const UITransform& node)
      : scrollView(node["scrollView"]),
        pageGrid(node["scrollView/pageGrid"]),
        bar(node["bar"]),
        dots(node["bar/fg/dots"]) {
    HOTFIX_CONSTRUCTED(this, node);
  }
  virtual ~ChatExPageBase() = default;

  virtual SceneObject* SpawnPage();
  virtual void InitView() { HOTFIX(this); }
  virtual void SetGrid(Grid* grid) { HOTFIX(this, grid); }
  virtual void InitDot(int pages);
  virtual void ReleaseToPool();
  void FollowScrolling();

 protected:
  UITransform scrollView, pageGrid, bar, dots;
  std::vector<Ref<SceneObject>> pageList;
};

// Gives null when the prefab can't be loaded, at which InitView stops adding pages. Find runs
// after the page hangs in its place, and again when a pooled page that already has a DragRelay is
// reused.
SceneObject* ChatExPageBase::SpawnPage() {
  HOTFIX(this);
  SceneObject* page = ResourceMgr::Instance()->LoadObject("Prefabs/UI/Chat/ChatExPage", PoolType::UI);
  ComUtil::AttachIdentity(pageGrid.gameObject(), page);
  if (page) page->GetOrAdd<DragRelay>()->Find();
  return page;
}

void ChatExPageBase::InitDot(int pages) {
  HOTFIX(this, pages);
  // One page needs no bar. Dots count from 1, so the prefab must hold dot1 up to the last page:
  // 105 faces at 21 a page need dot5.
  if (pages < 2) return bar.SetActiveSelf(false);
  for (int page = 1; page <= pages; ++page) dots[Format("dot{0}", page)].SetActiveSelf(true);
}

void ChatExPageBase::FollowScrolling() {
  HOTFIX(this);
  if (bar.activeSelf()) bar.SetProgressBarValue(scrollView.scrollView()->DragAmount().x);
}

void ChatExPageBase::ReleaseToPool() {
  HOTFIX(this);
  // The list is emptied before the loop, so a second call finds nothing to release twice.
  for (const Ref<SceneObject>& page : std::exchange(pageList, {})) {
    if (!page) continue;
    // The grid's contents are released before the page, or the page would carry its old faces into
    // the pool and show them at its next use.
    UIUtil::ReleaseUIObj(page->Find("grid"));
    ResourceMgr::Instance()->ReleaseObj(page.Get(), PoolType::UI);
  }
}

class ChatExPageForFace : public ChatExPageBase {
 public:
  static constexpr int emojiNum = 105, maxCount = 21;  // in all, and on a page

  explicit ChatExPageForFace(const UITransform& node) : ChatExPageBase(node) { HOTFIX_CONSTRUCTED(this, node); }
  void InitView() override;
  void SetGrid(Grid* grid) override;
};

void ChatExPageForFace::InitView() {
  HOTFIX(this);
  // Faces are numbered from 0 straight through the pages: the third page starts at 42 and holds
  // 042 to 062, the last ends with 104. The inner min guards a last page that isn't full.
  for (int first = 0; first < emojiNum; first += maxCount) {
    SceneObject* page = SpawnPage();
    if (!page) break;
    Grid* grid = UITransform(page)["grid"].grid();
    SetGrid(grid);
    pageList.push_back(page);
    for (int n = first; n < std::min(first + maxCount, emojiNum); ++n) {
      SceneObject* face = ResourceMgr::Instance()->LoadObject(ChatFace::Template, PoolType::UI);
      ComUtil::AttachIdentity(grid->Object(), face);
      if (face) face->GetOrAdd<ChatFace>()->Set(nullptr, Format("{0:D3}", n));
    }
    grid->Reposition();
  }
  Nodes::LayOut(pageGrid);
  InitDot(int(pageList.size()));
}

// Moves the shared pageGrid and not the grid it is given. Only y changes: with the scroll view at
// 0 and a clip offset of 0 it becomes -126.
void ChatExPageForFace::SetGrid(Grid* grid) {
  HOTFIX(this, grid);
  Vec3 place = pageGrid.gameObject()->LocalPosition();
  place.y = scrollView.gameObject()->LocalPosition().y + scrollView.panel()->ClipOffset().y - 126;
  pageGrid.gameObject()->SetLocalPosition(place);
}

// ---- the window ----

void ChatExtendWindow::OnInit() {
  HOTFIX(this);
  mExFace = std::make_shared<ChatExPageForFace>(Trans()["exNode"]);
}

void ChatExtendWindow::InitView() {
  HOTFIX(this);
  if (mExFace) mExFace->InitView();
}

void ChatExtendWindow::Updated() {
  HOTFIX(this);
  if (mExFace) mExFace->FollowScrolling();
}

void ChatExtendWindow::OnPreClose() {
  HOTFIX(this);
  // Taking the pages out of mExFace first means that a later Updated no longer reaches for them.
  if (const auto pages = std::exchange(mExFace, {})) pages->ReleaseToPool();
  Broadcast(PreClose);
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::CloseChatExtendWindow);
}

bool ChatExtendMediator::OpenWindow() {
  HOTFIX(this);
  // This only logs; whether the call goes on is up to OpenOnce.
  if (View()) Debuger::LogError("The picker of faces is open already");
  if (!OpenOnce("Prefabs/UI/Chat/ChatExend Panel", UIMgr::Layer::UI)) return false;
  View()->InitView();
  return true;
}

}  // namespace KorvGame
