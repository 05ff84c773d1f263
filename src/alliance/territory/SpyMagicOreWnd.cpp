// The search for magic mines that are awake, and what earlier searches have found.

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/WorldMapProxy.h"
#include "protocol/MagicMine.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

using PB::Proto::SpyMagicOreResp;

// Offers a paid search for active magic mines and lists the logs of earlier searches. Showing the
// window sends a request marked false, the search button sends one marked true, and both answers
// reach the same handler. The first answer opens the window and builds it; a later one releases
// the rows and builds them again. The price is read from a config table on each build and kept for
// the check made on a click.
class SpyMagicOreWnd : public Mediated<UIPopup> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["frameSpr/btn"].SetOnClick({this, &SpyMagicOreWnd::OnSearchClick});
  }
  void CreateWnd(const SpyMagicOreResp& data) {
    HOTFIX(this, data);
    InitView(data);
    InitSV(data);
  }
  void Refresh(const SpyMagicOreResp& data) {
    HOTFIX(this, data);
    // Rows are only ever added while building, so without this the old logs would stay above the
    // new ones.
    _items.Release();
    CreateWnd(data);
  }

 private:
  void InitView(const SpyMagicOreResp& data) {
    HOTFIX(this, data);
    SetCaptions(Trans(), {{"frameSpr/titleSpr/lbl", "Magic_Souxun_Title"}, {"frameSpr/btn", "MagicSearch"}});
    Trans()["frameSpr/conLbl"].SetText(UIUtil::XLAT("Cost") + ":");
    price_ = ReadPrice();
    // Without a readable price the button's look and the count stay as they were; the list is
    // still built, since InitSV runs on its own.
    if (!price_) return;
    UIUtil::SetButtonGray(Trans()["frameSpr/btn"], data.state() == 0, {0, 0, 0, 1});
    Trans()["frameSpr/countLbl"].SetText(std::to_string(price_->f2));
  }
  // The table holds the item and the count as one text: "1001,5" gives f1 = 1001 and f2 = 5. A
  // missing row gives no price silently, while a malformed text is logged first.
  static std::optional<TwoField> ReadPrice() {
    HOTFIX();
    const auto row = TableDataMgr::GetTable<ArgsTable>()->GetDataByName("spy_magic_ore_item");
    if (!row) return std::nullopt;
    const std::string& text = row->value();
    const size_t comma = text.find(',');
    // Exactly one comma is required, so both "1001" and "1,2,3" are turned down. This test has to
    // come before the substr calls, because without a comma the position found is npos.
    if (std::ranges::count(text, ',') != 1)
      Debuger::LogError("SpyMagicOreWnd InitView Val {0}", text);
    else if (TwoField price; !StrUtil::ReadInt(text.substr(0, comma), price.f1))
      Debuger::LogError("SpyMagicOreWnd InitView data0 {0}", text.substr(0, comma));
    else if (!StrUtil::ReadInt(text.substr(comma + 1), price.f2))
      Debuger::LogError("SpyMagicOreWnd InitView data1 {0}", text.substr(comma + 1));
    else
      return price;
    return std::nullopt;
  }
  void OnSearchClick() {
    HOTFIX(this);
    // With a price of 5, holding 4 brings the toast and holding 5 lets the search go out.
    if (price_ && ServerDataMgr::Instance()->GetItemInfoNum(price_->f1) < price_->f2)
      return ToastOfKey("MagicMine_Slice_Lack");
    WorldMapProxy::Instance()->SendSpyMagicOreReq(true);
  }

  void InitSV(const SpyMagicOreResp& data) {
    HOTFIX(this, data);
    // Everything is hidden first, so whichever part the last answer showed, exactly one of the
    // three is visible afterwards.
    DisactiveStates();
    // The state comes before the logs: at 0 the text says that the activity is not open, even if
    // there are logs. The text for no records needs a state other than 0 and an empty list.
    if (!data.state() || data.logs().empty()) {
      const UITransform& why = Trans()[data.state() ? "frameSpr/noSpyLbl" : "frameSpr/noOpenLbl"];
      why.SetActiveSelf(true);
      return why.SetText(UIUtil::XLAT(data.state() ? "No_Record_MagicSearch" : "MagicMine_Activity_No_Open"));
    }
    Trans()["frameSpr/sv"].SetActiveSelf(true);
    CreateItems(data.logs());
    Nodes::ShowFromStart(Trans()["frameSpr/sv/table"], Trans()["frameSpr/sv"]);
  }
  void DisactiveStates() {
    HOTFIX(this);
    for (const char* node : {"frameSpr/sv", "frameSpr/noSpyLbl", "frameSpr/noOpenLbl"})
      Trans()[node].SetActiveSelf(false);
  }
  void CreateItems(const google::protobuf::RepeatedPtrField<PB::Proto::SpyMagicOreLog>& logs) {
    HOTFIX(this, logs);
    // Each log becomes a block of rows. One with two mines makes five: the head, the column heads,
    // two mines and the closing elapseItem. One without mines makes three, with a line saying so
    // in the middle.
    for (auto& log : logs) {
      const UITransform head = CreateItem(Trans()["frameSpr/sv/table/mainItem"]);
      head["nameLbl"].SetText(EscapeMarkup(GameExtensions::CombAlliNoSpace(log.name(), log.uabbrname())));
      head["timeLbl"].SetText(DataUtil::ConvertUnixTime(log.timestamp()));
      if (log.child_logs().empty())
        CreateItem(Trans()["frameSpr/sv/table/noOpenItem"])["nameLbl"].SetText(
            UIUtil::XLAT("No_Alliance_MagicMine_Activate"));
      else
        CreateChildItem(nullptr);
      // For a log without mines this loop does nothing, so the line added above stands alone.
      for (auto& mine : log.child_logs()) CreateChildItem(&mine);
      CreateItem(Trans()["frameSpr/sv/table/elapseItem"]);
    }
  }
  // None: the heads of the columns.
  void CreateChildItem(const PB::Proto::SpyMagicOreChildLog* log) {
    HOTFIX(this, log);
    UITransContainer row(CreateItem(Trans()["frameSpr/sv/table/childItem"]).gameObject());
    if (!log) {
      // Rows come from a pool, and this one may have shown a mine before; the empty handler keeps
      // the column head from jumping to that mine's place.
      row["val3Lbl"].SetOnClick({});
      return SetCaptions(row, {{"val1Lbl", "Alliance"}, {"val2Lbl", "MagicState"}, {"val3Lbl", "Coordinate"}});
    }
    // Shortened before it is escaped, so the characters that escaping adds do not count towards
    // the 18 bytes and cannot be cut in half.
    row["val1Lbl"].SetText(EscapeMarkup(StrUtil::SubByBytesLength(log->uabbrname(), 18, true)));
    row["val2Lbl"].SetText(UIUtil::XLAT(log->state() ? "MagicMineInvestment" : "Magic_Ready"));
    row["val3Lbl"].SetText(Format("[30D78B][u]X:{0}Y:{1}[/u][-]", log->posx(), log->posy()));
    // The coordinates are copied into the handler because log points into the server's answer,
    // which may be gone by the time of the click.
    row["val3Lbl"].SetOnClick([x = log->posx(), y = log->posy()] {
      AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(x, y));
    });
  }
  UITransform CreateItem(const UITransform& OriginGO) {
    HOTFIX(this, OriginGO);
    const Widget* row = _items.Add(OriginGO, Trans()["frameSpr/sv/table"]);
    // If the pool gives no row, the result wraps a null object instead of reading through a null
    // pointer.
    return UITransform(row ? row->Object() : nullptr);
  }

  // Holds the rows of all templates together, heads, mines and separators alike, so that one
  // Release in Refresh clears the whole table.
  PoolRows<Widget> _items;
  std::optional<TwoField> price_;  // the item, and how many
};
KORV_COMPONENT(SpyMagicOreWnd)

class SpyMagicOreMed : public WindowMediator<SpyMagicOreMed, SpyMagicOreWnd> {
 public:
  SpyMagicOreMed() {
    On(MapNotifyPublic::ShowSpyMagicOreWin, &SpyMagicOreMed::HandleShowWnd);
    On(MapNetNotifyPublic::MsgSpyMagicOreResp, &SpyMagicOreMed::HandleSpyResp);
  }

 private:
  void HandleShowWnd() {
    HOTFIX(this);
    WorldMapProxy::Instance()->SendSpyMagicOreReq(false);
  }
  void HandleSpyResp(const SpyMagicOreResp& data) {
    HOTFIX(this, data);
    // OpenOnce is true only when it has opened the window, so new rows are built without a
    // release; otherwise an open window is refreshed, and with no view the answer is dropped.
    if (OpenOnce(GameDefine::UIPathDefine::SpyMagicOrePanel, UIMgr::Layer::UI))
      View()->CreateWnd(data);
    else if (View())
      View()->Refresh(data);
  }
};
KORV_MEDIATOR(SpyMagicOreMed)

}  // namespace KorvGame
