// Who got what of one gift, and what the player has got of all.

#include "alliance/UnionWindow.h"
#include "alliance/gifts/GiftRows.h"
#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/alliance/UnionGiftProxy.h"

namespace KorvGame {

// ---- one gift ----

class ReceivedGoldItem : public UIBase {
 public:
  // Anonymity replaces only the name; the amount of gold is shown either way.
  void InitItem(const PB::Proto::ReceivedPlayerItem& share, bool isAnonymity) {
    HOTFIX(this, share, isAnonymity);
    Trans()["playerNamelbl"].SetText(isAnonymity ? UIUtil::XLAT("AnonymousLord")
                                                 : EscapeMarkup(share.received_player_name()));
    Trans()["goldNumLbl"].SetText(std::to_string(share.gold_num()));
  }
};
KORV_COMPONENT(ReceivedGoldItem)

class UnionGiftDetailWindow : public Mediated<UIPopup> {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    // The rows belong to the pool, so they are handed back before the base class goes on with
    // closing.
    UIUtil::ReleaseUIObj(Trans()["ScrollView/Grid"].gameObject());
    Mediated::OnPreClose();
  }
  // Fills the popup from the gift's data and two table rows, one for the gift and one for the
  // giver's portrait. It can run again on a window that is already open, so it starts by emptying
  // the grid; otherwise the new shares would be added below the old ones.
  void InitWindow(const CheckGiftVO& gift) {
    HOTFIX(this, gift);
    UIUtil::ReleaseUIObj(Trans()["ScrollView/Grid"].gameObject());
    Caption(Trans()["topSpr/titleLbl"], "PersonalGift", CaptionStyle::Bold);
    const auto row = TableDataMgr::GetTable<UnionGiftTable>()->GetData(gift.gift_id);
    const auto portrait = TableDataMgr::GetTable<PlayerImageTable>()->GetData(gift.icon_id);
    // Both rows are dereferenced below. If one is missing, only the title has been set and the
    // grid stays empty.
    if (!row || !portrait) return;
    Trans()["headIconSpr"].SetSpriteName(portrait->icon());
    Trans()["headIconSpr/playerNameLbl"].SetText(
        gift.anonymity_state
            ? UIUtil::XLAT("AnonymousPeopleSBox")
            : LocalizationMgr::ConcatLanguageText(EscapeMarkup(gift.player_name), UIUtil::XLAT("WhoSBox")));
    Caption(Trans()["deslbl"], row->giftnote());
    Trans()["middleSpr/receivedRewardNumLbl"].SetText(SharesTaken(gift.received_player_num, *row));
    // Starts from the gift's whole gold and loses each listed share: 1000 with shares of 300 and
    // 200 leaves 500.
    int64_t left = row->gold();
    for (auto& share : gift.receivedPlayerItem) {
      // Compares addresses, not contents, so a later share with the same name and amount is not
      // mistaken for the first. The order of the list therefore matters: an anonymous gift masks
      // the name in its first row alone. With an empty list the body does not run, and front() is
      // not called.
      const bool isGiver = &share == &gift.receivedPlayerItem.front();  // he takes the first share
      if (auto* item =
              TakeGiftRow<ReceivedGoldItem>(GameDefine::UIPathDefine::receivedGoldItem, Trans()["ScrollView/Grid"]))
        item->InitItem(share, isGiver && gift.anonymity_state);
      // Outside the if, so the sum stays right even when the pool gave no row for this share.
      left -= share.gold_num();
    }
    // Once the number of takers equals the number of shares, 0 is shown whatever the subtraction
    // left; until then it is the computed rest.
    Trans()["middleSpr/remainGoldLbl"].SetText(LocalizationMgr::ConcatLanguageText(
        UIUtil::XLAT("RemainingMoney"), std::to_string(gift.received_player_num == row->num() ? 0 : left)));
    // Comes after the loop, because the grid can place only the rows it already has.
    LayOutGiftRows(Trans()["ScrollView/Grid"]);
  }
};
KORV_COMPONENT(UnionGiftDetailWindow)

class UnionGiftDetailMediator : public WindowMediator<UnionGiftDetailMediator, UnionGiftDetailWindow> {
 public:
  // The popup opens on the notification that carries the gift's data, so it has its content from
  // the start.
  UnionGiftDetailMediator() { On(NotifyPublic::UPDATE_UNION_GIFT_DETAIL_WIN, &UnionGiftDetailMediator::ShowDetail); }

 private:
  void ShowDetail(const CheckGiftVO& gift) {
    HOTFIX(this, gift);
    OpenOnce(GameDefine::UIPathDefine::UnionGiftDetailPanel, UIMgr::Layer::UI);
    // OpenOnce may leave no view behind, so it is checked before it is filled.
    if (View()) View()->InitWindow(gift);
  }
};
KORV_MEDIATOR(UnionGiftDetailMediator)

// ---- the player's shares ----

class RewardRecordItem : public UIBase {
 public:
  // The gift's name is passed in as a text key from the table, while the giver's name comes from
  // the record and is escaped.
  void InitItem(const PB::Proto::ReceiveRecordItem& record, const std::string& name) {
    HOTFIX(this, record, name);
    Caption(Trans()["nameLbl"], name);
    Trans()["goldLbl"].SetText(std::to_string(record.gold_num()));
    Trans()["fromLbl"].SetText(EscapeMarkup(record.player_name()));
  }
};
KORV_COMPONENT(RewardRecordItem)

class UnionGiftRewardRecordWindow : public Mediated<UIPopup> {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    UIUtil::ReleaseUIObj(Trans()[grid].gameObject());
    Mediated::OnPreClose();
  }
  // The latest first.
  void InitWindow(const RewardRecordVO& records) {
    HOTFIX(this, records);
    // Limits how many rows one history can take from the pool.
    constexpr int kMostRows = 100;
    UIUtil::ReleaseUIObj(Trans()[grid].gameObject());
    Caption(Trans()["BgTex/topSpr/titleLbl"], "History", CaptionStyle::Bold);
    Caption(Trans()["BgTex/middleSpr/giftNameLbl"], "GiftName");
    Caption(Trans()["BgTex/middleSpr/fromLbl"], "From");
    Caption(Trans()["BgTex/middleSpr/goldLbl"], "Mine");
    const int count = int(records.recordItemList.size());
    // Walks from the end of the list, where the latest records are. With 250 records i runs from
    // 249 down to 150, which makes 100 rows; with 30 it runs from 29 to 0. An empty list starts at
    // -1 and ends at once.
    for (int i = count - 1; i >= std::max(count - kMostRows, 0); --i) {
      const auto& record = records.recordItemList[i];
      const auto gift = TableDataMgr::GetTable<UnionGiftTable>()->GetData(record.gift_id());
      if (!gift) break;
      if (auto* row = TakeGiftRow<RewardRecordItem>(GameDefine::UIPathDefine::rewardRecordItem, Trans()[grid]))
        row->InitItem(record, gift->giftname());
    }
    LayOutGiftRows(Trans()[grid]);
  }

 private:
  // Releasing, filling and laying out must all reach the same grid, so they share this path.
  static constexpr const char* grid = "BgTex/ScrollView/Grid";
};
KORV_COMPONENT(UnionGiftRewardRecordWindow)

class UnionGiftRewardRecordMediator
    : public WindowMediator<UnionGiftRewardRecordMediator, UnionGiftRewardRecordWindow> {
 public:
  // Two steps: the first notification only asks the server, the second brings the records and
  // opens the window.
  UnionGiftRewardRecordMediator() {
    On(NotifyPublic::SHOW_REWARD_RECORD_WIN, &UnionGiftRewardRecordMediator::AskForRecord);
    On(NotifyPublic::UPDATE_REWARD_RECORD_DATA, &UnionGiftRewardRecordMediator::ShowRecord);
  }

 private:
  void AskForRecord() {
    HOTFIX(this);
    UnionGiftProxy::Instance()->SendQueryReceivedRecordReq();
  }
  void ShowRecord(const RewardRecordVO& records) {
    // Also serves a window that is already open: InitWindow empties the grid before it fills it
    // again.
    HOTFIX(this, records);
    OpenOnce(GameDefine::UIPathDefine::ReceiveRewardRecordPanel, UIMgr::Layer::UI);
    if (View()) View()->InitWindow(records);
  }
};
KORV_MEDIATOR(UnionGiftRewardRecordMediator)

}  // namespace KorvGame
