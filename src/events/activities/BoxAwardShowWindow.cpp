// What a chest of the great deeds or of the wheel holds, and its claim.

#include "config/GoldActivityTables.h"
#include "config/ItemTables.h"
#include "core/OpenRequest.h"
#include "events/EventWindow.h"
#include "events/activities/BoxShowItem.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Activity.pb.h"
#include "widgets/ItemRow.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Fills a popup with the items of one chest and sends the claim for it. A notice brings the chest
// to the mediator, which notes its id in boxId, opens the window and fills it. A press on the
// button is broadcast back to the mediator, which sends the request of the activity concerned,
// while the button turns to claimed without waiting. The answer to a claim of the deeds shows the
// rewards and closes the window if it still has that chest.
KORV_COMPONENT(BoxShowItem)

void BoxShowItem::UpdateView(const PB::Table::ItemField& field) {
  HOTFIX(this, field);
  // An id that the table lacks still gives a cell: no icon, quality 1, an empty name and the
  // count.
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(field.itemid());
  ItemRow::ShowIcon(Trans()["iconSpr/Icon"], item ? item->icon() : "");
  Trans()["iconSpr/Quality"].SetSpriteName(DataUtil::GetPropQualityName(item ? item->quality() : 1));
  Trans()["awardNameLbl"].SetText(item ? UIUtil::XLAT(item->name()) : "");
  Trans()["awardNumLbl"].SetText(std::to_string(field.count()));
}

class BoxAwardShowWindow : public EventPopup {
 public:
  enum Activity { Deeds = 1, Wheel = 2 };
  // The activity; then the kind of chest for the deeds, its row for the wheel.
  static constexpr Notice<int, int> draw_award{"draw_award"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["bgSpr/drawBtn"].SetOnClick({this, &BoxAwardShowWindow::OnDrawBtn});
  }
  void UpdateView(int activity, const std::string& title,
                  const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& items, int drawState, int box) {
    HOTFIX(this, activity, title, items, drawState, box);
    _activity_type = activity;
    box_type = box;
    Trans()["bgSpr/titleLbl"].SetText(title);
    cells_.Fill(EventUI::Template(GameDefine::UIPathDefine::BoxShowitem), Trans()["bgSpr/Scroll View/Grid"], items,
                [](BoxShowItem& cell, const auto& item) { cell.UpdateView(item); });
    // The window may have been scrolled for the chest before, so the new one starts at the top.
    Nodes::ScrollToStart(Trans()["bgSpr/Scroll View"]);
    UpdateBtnText(drawState);
  }
  void UpdateBtnText(int drawState) {
    HOTFIX(this, drawState);
    // A state outside Locked to Claimed leaves the button as it was. A locked chest reads
    // "Receive" too, but in grey.
    if (drawState < DrawState::Locked || drawState > DrawState::Claimed) return;
    Trans()["bgSpr/drawBtn/drawLbl"].SetText(
        UIUtil::XLAT(drawState == DrawState::Claimed ? "HasBeenReceived" : "Receive"));
    UIUtil::SetBtnGray(Trans()["bgSpr/drawBtn"], drawState != DrawState::Claimable);
  }
  bool Shows(int activity) const {
    HOTFIX(this, activity);
    return _activity_type == activity;
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    cells_.Release();
  }

 private:
  void OnDrawBtn() {
    HOTFIX(this);
    Broadcast(draw_award, _activity_type, box_type);
    UpdateBtnText(DrawState::Claimed);
  }

  int box_type = 1, _activity_type = Deeds;
  PoolRows<BoxShowItem> cells_;
};
KORV_COMPONENT(BoxAwardShowWindow)

class BoxAwardShowMediator : public WindowMediator<BoxAwardShowMediator, BoxAwardShowWindow> {
 public:
  BoxAwardShowMediator() {
    On(ActivityNotifyPublic::SHOW_BOX_AWARD_WIN, &BoxAwardShowMediator::HandleShowGoldBox);
    On(ActivityNotifyPublic::ShowLuckyDrrawBoxWin, &BoxAwardShowMediator::HandleShowWheelBox);
    On(ActivityNotifyPublic::BOX_AWARD_RESP, &BoxAwardShowMediator::HandleGoldBoxClaimed);
  }

 private:
  bool OpenWnd() {
    HOTFIX(this);
    // The listener is added only when OpenOnce returns true. The result tells the caller whether
    // there is a view to fill.
    if (OpenOnce(GameDefine::UIPathDefine::BoxAwardShowPanel, UIMgr::Layer::UI))
      Hear(BoxAwardShowWindow::draw_award, &BoxAwardShowMediator::OnDrawAward);
    return View();
  }
  // A chest that was asked for counts as claimed before the server has answered.
  template <class Request>
  static int StateOf(int box, int drawState) {
    HOTFIX(box, drawState);
    const auto asked = Net::Unanswered<Request>();
    // With a request for chest 12 still unanswered, chest 12 is Claimed whatever drawState says;
    // other chests keep theirs.
    return std::ranges::count(asked, box, &Request::box_id) ? int(DrawState::Claimed) : drawState;
  }
  void HandleShowGoldBox(const GoldActivityBoxInfo& box, int kind) {
    HOTFIX(this, box, kind);
    boxId = box.boxId;
    if (OpenWnd())
      View()->UpdateView(BoxAwardShowWindow::Deeds, box.title, box.fields,
                         StateOf<PB::Proto::GoldActivityBoxDrawReq>(boxId, box.drawState), kind);
  }
  void HandleShowWheelBox(int id, int drawState) {
    HOTFIX(this, id, drawState);
    boxId = id;
    const auto box = TableDataMgr::GetTable<GoldTurntableRewardTable>()->GetData(id);
    if (box && OpenWnd())
      View()->UpdateView(BoxAwardShowWindow::Wheel, UIUtil::XLAT("luckywheel_txt7"), box->reward().items(),
                         StateOf<PB::Proto::LuckyDrawBoxDrawReq>(id, drawState), id);
  }
  void OnDrawAward(int activity, int box) {
    HOTFIX(this, activity, box);
    // The id is copied at the press because boxId changes when another chest is shown. The button
    // is offered again only if the window still has the same activity and chest.
    const auto offerAgain = [this, activity, id = boxId] {
      if (View() && View()->Shows(activity) && boxId == id) View()->UpdateBtnText(DrawState::Claimable);
    };
    claims_.Begin({this, offerAgain});
    if (activity == BoxAwardShowWindow::Wheel) ActivityCentricProxy::Instance()->SendLuckyDrawBoxDrawReq(box);
    // The deeds need both the chest's id and its kind; for the wheel the box is the row's id
    // already.
    if (activity == BoxAwardShowWindow::Deeds) ActivityCentricProxy::Instance()->SendGoldActivityBoxDrawReq(boxId, box);
  }
  void HandleGoldBoxClaimed(int id) {
    HOTFIX(this, id);
    if (const auto box = TableDataMgr::GetTable<GoldActivityRewardTable>()->GetData(id))
      Rewards::Show(Rewards::Of(box->reward().items()));
    // Both activities share boxId, so Shows keeps a wheel chest with an equal id from being
    // closed. The rewards above appear even if the window is gone.
    if (id == boxId && View() && View()->Shows(BoxAwardShowWindow::Deeds)) CloseView();
  }

  int boxId = 0;  // the chest that was opened last
  OpenRequests claims_;
};
KORV_MEDIATOR(BoxAwardShowMediator)

}  // namespace KorvGame
