// What a chest of the day holds, and its claim.

#include "config/ItemTables.h"
#include "config/TaskTables.h"
#include "events/EventWindow.h"
#include "model/events/DailyTaskDataCenter.h"
#include "model/events/DailyTaskProxy.h"
#include "util/BaseUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One thing in the chest.
class BoxRewardItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  // The count stays the text from the table, so "5" is shown as "x5" without being read as a
  // number.
  void InitItem(const ItemPB& item, const std::string& count) {
    HOTFIX(this, item, count);
    Trans()["ItemSpr"].SetSpriteName(item.icon());
    Trans()["ItemName"].SetText(UIUtil::XLAT(item.name()));
    Trans()["ItemCount"].SetText("x" + count);
  }
};
KORV_COMPONENT(BoxRewardItem)

class BoxRewardDetailWindow : public EventPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["RecRewardBtn"].SetOnClick({this, &BoxRewardDetailWindow::OnReceiveClick});
  }
  // Runs on every show notice, also for a window already open, so it sets all that depends on the
  // chest. The row must not be null; the mediator checks that.
  void InitWindow(const DailyTaskRewardTable::Row& chest) {
    HOTFIX(this, chest);
    // Stored first, because Contents reads it below and OnReceiveClick needs it later.
    rewardData = chest;
    const auto* day = DailyTaskDataCenter::Instance();
    const bool isClaimed = day->GetBoxState(chest->boxid());
    // The button is gray for a claimed chest and for one not yet earned; the caption tells them
    // apart. For a chest of 60 points, a score of 45 gives a gray "Receive", and 60 is enough to
    // light it.
    ShowButton(isClaimed, isClaimed || day->GetTotalScore() < chest->points());
    Trans()["TitleLbl"].SetText(UIUtil::XLAT("DailyReward", true) +
                                UIUtil::GetBoldBBCodeString(std::to_string(chest->boxid())));
    // The item can be dereferenced without a check, as Contents leaves out entries whose item
    // wasn't found.
    rows_.Fill(EventUI::Template(GameDefine::UIPathDefine::BoxRewardItem), Trans()["ScrollView/Grid"], Contents(),
               [](BoxRewardItem& row, const Entry& entry) { row.InitItem(*entry.first, entry.second); });
    Nodes::ScrollToStart(Trans()["ScrollView"]);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // The rows are pooled as well and have to be given back along with the window.
    rows_.Release();
  }

 private:
  using Entry = std::pair<ItemTable::Row, std::string>;

  // Up to the first entry that can't be read.
  std::vector<Entry> Contents() const {
    HOTFIX(this);
    std::vector<Entry> entries;
    // The reward is a list of id and count: "101,5|205,1" gives two entries. Parts after the
    // second are ignored.
    for (auto& entry : BaseUtil::ToArray(rewardData->reward(), "|")) {
      const auto parts = BaseUtil::ToArray(entry, ",");
      int id = 0;
      const bool isPair = parts.size() >= 2;
      // The size is tested first, so parts[0] and parts[1] are touched only when they exist. An id
      // that isn't a number ends up null just like an unknown one, and both log the same message.
      const auto item =
          isPair && StrUtil::ReadInt(parts[0], id) ? TableDataMgr::GetTable<ItemTable>()->GetData(id) : nullptr;
      if (!item) {
        Debuger::LogError(isPair ? "itemPB is null" : "str2 length is less than 2");
        break;
      }
      entries.emplace_back(item, parts[1]);
    }
    return entries;
  }
  void ShowButton(bool isClaimed, bool isGray) {
    HOTFIX(this, isClaimed, isGray);
    Trans()["RecRewardBtn/RecRewardLbl"].SetText(UIUtil::XLAT(isClaimed ? "HasBeenReceived" : "Receive", true));
    UIUtil::SetBtnGray(Trans()["RecRewardBtn"], isGray);
  }
  void OnReceiveClick() {
    HOTFIX(this);
    // There is no chest until InitWindow has run.
    if (!rewardData) return;
    ShowButton(true, true);
    // The id is read and sent before PopUI, while the window still holds its chest.
    Notify(NotifyPublic::RECEIVE_TASK_REWARD_BTN_CLICK, rewardData->boxid());
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }

  DailyTaskRewardTable::Row rewardData;
  PoolRows<BoxRewardItem> rows_;
};
KORV_COMPONENT(BoxRewardDetailWindow)

class BoxRewardDetailMediator : public WindowMediator<BoxRewardDetailMediator, BoxRewardDetailWindow> {
 public:
  BoxRewardDetailMediator() {
    On(NotifyPublic::SHOW_BOX_REWARD_DETAIL_WINDOW, &BoxRewardDetailMediator::HandleShowBoxRewardDetailWindow);
    On(NotifyPublic::RECEIVE_TASK_REWARD_BTN_CLICK, &BoxRewardDetailMediator::HandleReceiveTaskRewardBtnClick);
  }

 private:
  void HandleShowBoxRewardDetailWindow(const DailyTaskRewardTable::Row& chest) {
    HOTFIX(this, chest);
    if (!chest) return;
    OpenOnce(GameDefine::UIPathDefine::BoxRewardDetailPanel, UIMgr::Layer::UI);
    // A new window and one already open are both filled here, so the result of OpenOnce doesn't
    // matter.
    if (View()) View()->InitWindow(chest);
  }
  // The window only announces the claim; the request to the server is made here.
  void HandleReceiveTaskRewardBtnClick(int boxId) {
    HOTFIX(this, boxId);
    DailyTaskProxy::Instance()->SendQueryRecvDailyTaskRewardReq(boxId);
  }
};
KORV_MEDIATOR(BoxRewardDetailMediator)

}  // namespace KorvGame
