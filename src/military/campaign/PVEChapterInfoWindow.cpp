// The names and stars that float over the campaign's lands.

#include "camera/GameCameraMgr.h"
#include "core/GameDefine.h"
#include "military/PVESceneController.h"
#include "model/military/PVEDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"

namespace KorvGame {

// Follows its land, which it also opens or closes.
class PVEChapterInfoItem : public UIBase {
 public:
  void InitView(int chapter);
  void Disabled() override {
    HOTFIX(this);
    // Labels are pooled. Without this, one that is reused for a chapter without a land would go on
    // following its former land.
    _landPos.reset();
  }
  void LateUpdated() override {
    HOTFIX(this);
    if (!_landPos) return;
    // Worked out anew at each late update, because the label lives in the UI while the camera
    // moves and zooms over the land.
    const Vec3 place = GameCameraMgr::Instance()->WorldPosToUIPos(*_landPos);
    Object()->SetPosition({place.x, place.y, 0});
    Object()->SetLocalScale(GameCameraMgr::Instance()->SizeToUIScale());
  }

 private:
  std::optional<Vec3> _landPos;
};
KORV_COMPONENT(PVEChapterInfoItem)

void PVEChapterInfoItem::InitView(int chapter) {
  HOTFIX(this, chapter);
  const auto* campaign = PVEDataMgr::Instance();
  // The scene may hold more lands than there are chapters in the data. Such a land gets a grey
  // "not open" title and no stars.
  const bool exists = std::ranges::count(campaign->sectionNum, chapter);
  const bool isLocked = campaign->IsChapterLock(chapter), isCurrent = chapter == campaign->MaxChapterID;
  // Grey wins over the colour of the current chapter, so a chapter that is both locked and the
  // furthest one is grey.
  const char* color = isLocked || !exists ? "b5b5b5" : isCurrent ? "ffb413" : "f5f0b7";
  Trans()["Title/Name"].SetText(exists ? ToColor(campaign->GetSectionName(chapter), color)
                                       : UIUtil::XLAT("WishingNotOpen"));
  Trans()["Stars"].SetActiveSelf(exists);
  // The second number is the most that can be won: 10 stages with 3 stars each give "12/30" after
  // 12 stars.
  Trans()["Stars/Label"].SetText(
      ToColor(LocalizationMgr::ConcatLanguageText("{0}/{1}", campaign->GetSectionStarNum(chapter),
                                                  PVEDataMgr::kStarsOfStage * campaign->GetSectionStageNum(chapter)),
              color));
  Trans()["Title/Lock"].SetActiveSelf(isLocked);
  Trans()["Title/Flag"].SetActiveSelf(isCurrent);
  PVEChapterLand* land = PVESceneController::Instance()->GetLand(std::to_string(chapter));
  if (!land) return;
  // This is what makes a land react to taps: it was created closed, and
  // PVESceneController::OnClickEvent ignores it until it is opened here.
  land->SetLandState(!isLocked);
  if (land->Model) _landPos = land->Model->Position();
}

class PVEChapterInfoWindow : public UIBase {
 public:
  void UpdateView() {
    HOTFIX(this);
    // Each update gives back the old labels and builds them afresh, so no chapter gets two.
    items_.Release();
    const int lands = int(PVESceneController::Instance()->GetChapterLand().size());
    // Chapters are counted from 1 up to the number of lands, so the land nodes must be numbered
    // without gaps. Among 6 lands, one named "7" would get no label and stay closed.
    for (int chapter = 1; chapter <= lands; ++chapter)
      if (auto* item = items_.Add(Trans()["InfoItem"], Trans().Root())) item->InitView(chapter);
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    items_.Release();
  }

 private:
  PoolRows<PVEChapterInfoItem> items_;
};
KORV_COMPONENT(PVEChapterInfoWindow)

class PVEChapterInfoMediator : public WindowMediator<PVEChapterInfoMediator, PVEChapterInfoWindow> {
 public:
  PVEChapterInfoMediator() {
    On(PVENotifyPublic::ShowPVEChapterInfoWindow, &PVEChapterInfoMediator::HandleShow);
    On(PVENotifyPublic::HidePVEChapterInfoWindow, &PVEChapterInfoMediator::HandleHide);
    On(PVENotifyPublic::UpdatePVEChapterData, &PVEChapterInfoMediator::HandleUpdate);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // The view is checked again because the notice alone doesn't prove that the lands are shown.
    if (!PVESceneComponent::IsChapter()) return HandleHide();
    // A window that exists but is hidden is shown again, OpenOnce provides one if there is none,
    // and the update then fills either.
    if (View()) View()->Show();
    OpenOnce(GameDefine::UIPathDefine::PVESChapterInfoPanel, UIMgr::Layer::Scene);
    HandleUpdate();
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView(UIMgr::Layer::Scene);
  }
  void HandleUpdate() {
    HOTFIX(this);
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(PVEChapterInfoMediator)

}  // namespace KorvGame
