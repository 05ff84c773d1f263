// The player's VIP level, and what each level gives.

#include "assets/ResourceMgr.h"
#include "config/PurchaseTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/shop/ShopNotifyPublic.h"
#include "model/shop/VIPDataMgr.h"
#include "model/shop/VIPProxy.h"
#include "model/social/MailMgr.h"
#include "shop/vip/VipLooks.h"
#include "state/UserDataMgr.h"
#include "ui/Countdown.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One privilege at one level.
class VipAttrItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  // showUp marks a gain over the level in the left column, with an arrow and a coloured value. A
  // value of 0 means that the level lacks this privilege, and the cell is shown in the inactive
  // colour.
  void InitItem(const AttributePB& data, int value, bool showUp) {
    HOTFIX(this, data, value, showUp);
    Trans()["arrow"].SetActiveSelf(showUp);
    Trans()["name"].SetText(UIUtil::XLAT(data.name()));
    // Icons are found by the attribute's name. A missing one is logged, and the cell is still
    // filled, with an empty sprite name.
    const auto icon = TableDataMgr::GetTable<VipResTable>()->GetDataByAttrName(data.name());
    if (!icon) Debuger::LogError("icon is null");
    Trans()["iconBg/icon"].SetSpriteName(icon ? icon->icon() : "");
    const std::string text = VipLooks::BonusText(data, value);
    Trans()["value"].SetText(showUp ? ToColor(text, "30D78BFF") : text);
    UIUtil::SetUIColor<Widget>(Object(), value ? UIUtil::activeColor : UIUtil::deactiveColor);
  }
};
KORV_COMPONENT(VipAttrItem)

class VipWindow : public UIFullScreen {
 public:
  static constexpr Notice<VIPShopType> VipShop{"VipShop"};

  void OnInit() override {
    HOTFIX(this);
    // The row count serves as the highest level, so the table must number its levels from 1
    // without gaps. InitWindow and the paging rely on it being set first.
    MaxVipLevel = TableDataMgr::GetTable<VipTable>()->GetCount();
    BindTitleBar();
    // The two paging buttons don't check the range themselves. UpdateVipScrollView hides the left
    // one at level 1 or below and the right one at the top, which keeps _index within bounds.
    Trans()["VipChange/LeftBtn"].SetOnClick({this, [this] { UpdateVipScrollView(--_index); }});
    Trans()["VipChange/RightBtn"].SetOnClick({this, [this] { UpdateVipScrollView(++_index); }});
    Trans()["infoBg/ActivateTimeBtn"].SetOnClick({this, [this] { Broadcast(VipShop, VIPShopType::TimeShop); }});
    Trans()["infoBg/AddVipPointBtn"].SetOnClick({this, [this] { Broadcast(VipShop, VIPShopType::PointShop); }});
    SetTitleName("Top/NameLabel", "VIP");
    Trans()["infoBg/ActivateTimeBtn"].SetText(UIUtil::XLAT("ActivationTime", true, true));
    Trans()["infoBg/AddVipPointBtn"].SetText(UIUtil::XLAT("VipAddPoint", true, true));
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    _cells.Release();
    // Stopped so that the countdown does not go on calling back into a closed window.
    _timeInfo.Stop();
  }

  void InitWindow(const VIPInfo& vipInfo) {
    HOTFIX(this, vipInfo);
    Trans()["infoBg/vipBg/iconBg/icon"].SetSpriteName(MailMgr::GetHeroIcon(UserDataMgr::Instance()->IconID()));
    // Each refresh brings the browsing back to the player's own level, wherever the player had
    // paged to.
    UpdateVipScrollView(_index = vipInfo.level);
    Trans()["infoBg/vipBg/curvipLv"].SetText(Format("{0}{1}", "VIP", vipInfo.level));
    // At the top level the next row is the last row itself. If either row is missing, the method
    // logs and returns, with the icon, level and privileges already updated but the points and
    // buttons untouched.
    const auto cur = TableDataMgr::GetTable<VipTable>()->GetData(vipInfo.level),
               next = TableDataMgr::GetTable<VipTable>()->GetData(std::min(vipInfo.level + 1, MaxVipLevel));
    if (!cur || !next) return Debuger::LogError("vipDataCurLevel or vipDataNextLevel is null");
    VipLooks::ShowPoints(Trans()["infoBg/slider"], vipInfo.point, *next);
    Trans()["infoBg/AddVipPointBtn"].SetActiveSelf(!ItemSubType::IsLearnt(ItemSubType::VipExp));
    Nodes::SideBySide(Trans()["infoBg/ActivateTimeBtn"], Trans()["infoBg/AddVipPointBtn"]);
    Trans()["infoBg/descLab"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("LandingVipPoints"), cur->dayexp()));
  }

  // An end equal to the server's time counts as over: a boost begun at 1000 for 3600 seconds is
  // active up to 4599 and inactive from 4600.
  void SetTimer(const GlobalBuff& buffData) {
    HOTFIX(this, buffData);
    const int end = buffData.beginTime + buffData.totalTime;
    if (end > TimeDataMgr::Instance()->ServerTime())
      StartTimer(end);
    else
      CloseTimer();
  }
  // The one way to the inactive look, reached from three places: a boost already over in SetTimer,
  // the countdown running out, and the mediator when there is no VIP buff.
  void CloseTimer() {
    HOTFIX(this);
    _timeInfo.Stop();
    Trans()["infoBg/stateLab"].SetText(UIUtil::XLAT("NotActivation"));
    Trans()["infoBg/vipBg"].SetColor({0, 0, 0, 1});
    Trans()["infoBg/vipBg/curvipLv"].SetColor({0.7f, 0.7f, 0.7f, 1});  // black can't be read there
  }

 private:
  void StartTimer(int end) {
    HOTFIX(this, end);
    // Undoes both colours that CloseTimer sets, so a renewed boost lights up again.
    for (auto node : {"infoBg/vipBg", "infoBg/vipBg/curvipLv"}) Trans()[node].SetColor({1, 1, 1, 1});
    auto show = [this](int left) {
      Trans()["infoBg/stateLab"].SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("VipActive"),
                                                                             DataUtil::SecondsFormat(left, true)));
    };
    _timeInfo.Start(end, {this, show}, {this, &VipWindow::CloseTimer});
  }

  // Shows the given level without touching _index; callers set that first.
  void UpdateVipScrollView(int level) {
    HOTFIX(this, level);
    // At the top there is no next level, so the pair of labels, the arrow and the right button
    // give way to the single label for the maximum.
    const bool isTop = level >= MaxVipLevel;
    Trans()["VipChange/CurLevelLabel"].SetText(Format("VIP{0}", level));
    Trans()["VipChange/NextLevelLabel"].SetText(Format("VIP{0}", level + 1));
    Trans()["VipChange/MaxLevelLabel"].SetText(Format("VIP{0}", MaxVipLevel));
    for (auto node : {"CurLevelLabel", "NextLevelLabel", "arrow", "RightBtn"})
      Trans()["VipChange"][node].SetActiveSelf(!isTop);
    Trans()["VipChange/MaxLevelLabel"].SetActiveSelf(isTop);
    Trans()["VipChange/LeftBtn"].SetActiveSelf(level > 1);
    // The labels show the level as given, but the list needs one that has a row, so 0 is raised to
    // 1.
    ShowPrivileges(std::min(std::max(level, 1), MaxVipLevel));
    // Scrolling waits for the next frame, when the cells just added have been placed.
    TimeDataMgr::Instance()->ExecuteForNextFrame(
        {this, [this] { Nodes::ScrollToStart(Trans()["ScrollViewBg/ScrollView"]); }});
  }

  // A line for each: this level on the left, the next on the right.
  void ShowPrivileges(int level) {
    HOTFIX(this, level);
    // One privilege with its value at the shown level in values[0] and at the next in values[1]. A
    // 0 stays where that level does not give it.
    struct Line {
      AttributeTable::Row attribute;
      int values[2] = {};
    };
    std::vector<Line> lines;
    const int columns = level < MaxVipLevel ? 2 : 1;
    for (int column = 0; column < columns; ++column) {
      const auto row = TableDataMgr::GetTable<VipTable>()->GetData(level + column);
      if (!row) break;
      for (auto& bonus : row->increaseattributes().attributes()) {
        // A bonus of 0 is treated like an unknown attribute and gets no line of its own.
        const auto attribute =
            bonus.value() ? TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(bonus.name()) : nullptr;
        if (!attribute) continue;
        const auto known = std::ranges::find(lines, attribute, &Line::attribute);
        // The reference into lines is used at once, before another emplace_back could move the
        // elements.
        int& value = (known != lines.end() ? *known : lines.emplace_back(Line{attribute})).values[column];
        // If a level lists the same attribute twice, the first value stands.
        if (!value) value = bonus.value();
      }
    }
    // Being stable, the sort leaves attributes of equal rank in the order found: those of the
    // shown level first, then those new at the next.
    std::ranges::stable_sort(lines, {}, [](auto& line) { return line.attribute->sort(); });

    _cells.Release();
    const UITransform cell(ResourceMgr::Instance()->Load<SceneObject>(GameDefine::UIPathDefine::VIPItem));
    for (auto& [attribute, values] : lines)
      for (int column = 0; column < columns; ++column)
        if (auto* item = _cells.Add(cell, Trans()["ScrollViewBg/ScrollView/grid"]))
          item->InitItem(*attribute, values[column], values[column] > values[0]);
    if (Grid* grid = Trans()["ScrollViewBg/ScrollView/grid"].grid()) {
      // Must match the number of cells added per line, or left and right values would slip out of
      // their columns.
      grid->perLine = columns;
      grid->Reposition();
    }
  }

  int MaxVipLevel = 0;
  int _index = 0;  // the level that is looked at
  Countdown _timeInfo;
  PoolRows<VipAttrItem> _cells;
};
KORV_COMPONENT(VipWindow)

// Opens the window only with fresh numbers from the server.
class VipMediator : public WindowMediator<VipMediator, VipWindow> {
 public:
  VipMediator() {
    On(VIPNotifyPublic::SHOW_VIP_WND, &VipMediator::HandleOpenVIPWindow);
    On(VIPNotifyPublic::UPDATA_VIP_DATA, &VipMediator::HandleUpdateVipData);
    On(NotifyPublic::GLOBAL_BUFF_CHANGE, &VipMediator::HandleVipBuffChange);
  }

 private:
  // Only asks the server; the window opens in HandleUpdateVipData when the answer comes. The
  // callback handed to Begin withdraws the wish to open, after which an answer merely refreshes.
  void HandleOpenVIPWindow() {
    HOTFIX(this);
    _asked.Begin([] { VIPDataMgr::Instance()->isOpenVipWindow = false; });
    VIPProxy::Instance()->SendQueryVipReq();
    VIPDataMgr::Instance()->isOpenVipWindow = true;
  }
  void HandleUpdateVipData(const std::shared_ptr<VIPInfo>& vipInfo) {
    HOTFIX(this, vipInfo);
    // The exchange uses up the wish, so one request opens or raises the window once. Updates that
    // come without a request only refresh an open window.
    if (std::exchange(VIPDataMgr::Instance()->isOpenVipWindow, false)) {
      if (OpenOnce(GameDefine::UIPathDefine::VIPPanel, UIMgr::Layer::UI))
        Hear(VipWindow::VipShop, &VipMediator::OnVipShopClick);
      else if (View())
        RaiseView();
    }
    if (!View()) return;
    if (const auto buff = VIPDataMgr::Instance()->VipBuff())
      View()->SetTimer(*buff);
    else
      View()->CloseTimer();
    View()->InitWindow(*vipInfo);
  }
  void HandleVipBuffChange(int id) {
    HOTFIX(this, id);
    if (const auto buff = VipLooks::KeepIfVip(id); buff && View()) View()->SetTimer(*buff);
  }
  void OnVipShopClick(VIPShopType type) {
    HOTFIX(this, type);
    SendNotification(VIPNotifyPublic::SHOW_VIPSHOP_WND, type);
  }

  OpenRequest _asked;
};
KORV_MEDIATOR(VipMediator)

}  // namespace KorvGame
