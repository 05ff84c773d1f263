// What the next level of a technology needs, and the buttons that begin it or buy it.

#include <algorithm>
#include <cmath>

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/player/Tech.h"
#include "model/player/TechMgr.h"
#include "model/player/TechNotifyPublic.h"
#include "model/player/TechProxy.h"
#include "player/PlayerWindow.h"
#include "player/research/TechPopup.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/DemandItem.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One demand; it has a third kind of picture.
class TechDemandItem : public DemandItem {
 public:
  // The base class fills the row first; the lines after it then set the pictures, text and click
  // action, so the call has to stay at the top.
  void InitView(const DemandItemVO& vo) override {
    HOTFIX(this, vo);
    DemandItem::InitView(vo);
    // A subtype of unDefined marks a technology, as set by NeedFreeQueue and NeedTeches. A subtype
    // of 0 shows neither of the two pictures below.
    const bool isTech = vo.ItemSubType == ItemSubType::unDefined;
    Trans()["ResIcon"].SetActiveSelf(!isTech && vo.ItemSubType != 0);
    Trans()["TechIcon"].SetActiveSelf(isTech);
    Trans()["TechIcon"].SetSpriteName(vo.Icon);
    // An unmet demand is wrapped in colour markup: "50/200" becomes "[FF0024]50/200[-]".
    Trans()["DemandLabel"].SetText(vo.IsEnough ? vo.Demand : "[FF0024]" + vo.Demand + "[-]");
    // Cleared before the test because a row can be filled again with another demand, and the jump
    // of the former one must not stay on it.
    FuncOverride = nullptr;
    if (vo.Function != UpgradeFunction::Jump) return;
    // The building type is copied into the callback, since the click comes long after the
    // reference to vo has ended. The main window is asked for before the jump to the building.
    FuncOverride = [type = vo.Type] {
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN);
      AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_DEMAND_JUMP, type);
    };
  }
};
KORV_COMPONENT(TechDemandItem)

class TechToResearchPopup : public TechPopup {
 public:
  static constexpr Notice<> researchBtnClick{"researchBtnClick"};
  static constexpr Notice<bool> coinAcceBtnClick{"coinAcceBtnClick"};  // whether his gold suffices

  void OnInit() override {
    HOTFIX(this);
    Trans()["popBg/nextLvLab"].SetText(UIUtil::XLAT("Next_level"));
    Trans()["popBg/needLabel"].SetText(UIUtil::XLAT("Upgrade_Required"));
    Trans()["popBg/researchBtn/researchBtnLab"].SetText(UIUtil::XLAT("Study", true, true));
    Trans()["popBg/coinAcceBtn/coinAcceBtnLab"].SetText(UIUtil::XLAT("Tech_AtOnce", true, true));
    Relay("popBg/researchBtn", researchBtnClick);
    // Whether the gold suffices is decided at the click and not when the price was drawn, so gold
    // gained or spent in between counts.
    Trans()["popBg/coinAcceBtn"].SetOnClick({this, [this] { Broadcast(coinAcceBtnClick, goldEnough()); }});
  }
  void ShowBasics(const Tech& tech) {
    HOTFIX(this, tech);
    ShowTech(tech, "popBg/nextLvValueLab");
    // ShowTech has just written the plain name into this label; the bold one has to come after it.
    Trans()["popBg/titleBg/titleLab"].SetText(ToBold(tech.Name()));
    Trans()["popBg/needTimeLabel"].SetText(ToBold(DataUtil::SecondsFormat(tech.NeedTime(), true)));
    // The price of finishing at once is the gold for the whole research time plus the gold for the
    // items that are short. With 500 needed and 200 in stock, the helper is asked about 300.
    float gold = Helper::GetTimeExchangeGoldCoin(tech.NeedTime());
    const auto cost = tech.NeedItems();
    for (const auto& need : cost.items())
      gold += Helper::GetExchangeGoldCoinByPair(
          need.itemid(), int64_t(need.count()) - ServerDataMgr::Instance()->GetItemInfoBaseNum(need.itemid()));
    // Rounded up once, after everything is added: 12.2 becomes 13. It must be set before
    // goldEnough() is asked for the colour of the label below.
    price = int64_t(std::ceil(gold));
    Trans()["popBg/coinAcceBtn/coinNumLab"].SetText(ToBold(DataUtil::NumberFormat(price)));
    Trans()["popBg/coinAcceBtn/coinNumLab"].SetColor(goldEnough() ? Color{} : ConstColor::LightRed);
  }
  // Gold makes up for missing items, but for nothing else.
  void ShowNeeds(const std::vector<DemandItemVO>& needs) {
    HOTFIX(this, needs);
    const UITransform& grid = Trans()["popBg/scrollViewBg/scrollView/grid"];
    itemList.Fill(grid["DemandItem"], grid, needs, [](TechDemandItem& row, const DemandItemVO& need) {
      row.Object()->SetName(need.Icon);
      row.InitView(need);
    });
    Nodes::ShowFromStart(grid, Trans()["popBg/scrollViewBg/scrollView"]);
    // The normal button needs every demand met, while the gold button is grayed just by an unmet
    // demand that isn't marked GetMore. With food short, the first is gray and the second is not;
    // with a building too low as well, both are gray. An empty list grays neither.
    UIUtil::SetBtnGray(Trans()["popBg/researchBtn"], !std::ranges::all_of(needs, &DemandItemVO::IsEnough));
    UIUtil::SetBtnGray(Trans()["popBg/coinAcceBtn"], std::ranges::any_of(needs, [](const DemandItemVO& need) {
                         return !need.IsEnough && need.Function != UpgradeFunction::GetMore;
                       }));
  }

 private:
  bool goldEnough() const {
    HOTFIX(this);
    return GoldHeld() >= price;
  }

  PoolRows<TechDemandItem> itemList;
  // Set by ShowBasics and compared with the gold held whenever goldEnough() runs; until then it is
  // 0, which any balance of 0 or more covers.
  int64_t price = 0;
};
KORV_COMPONENT(TechToResearchPopup)

class TechToResearchMediator : public WindowMediator<TechToResearchMediator, TechToResearchPopup> {
 public:
  TechToResearchMediator() {
    On(TechNotifyPublic::ShowToResearchPopup, &TechToResearchMediator::OpenWindow);
    On(TechNotifyPublic::RefreshToResearch, &TechToResearchMediator::UpdateDemand);
  }

 private:
  void OpenWindow(int id);
  void UpdateDemand();
  void OnItemChanged(int id, int count, int change);
  void OnResearch();
  void OnResearchAtOnce(const bool& goldEnough);
  void Send(bool atOnce);

  static std::string AtLevel(const std::string& name, int level);
  void NeedFreeQueue();
  void NeedBuilding(const Tech& tech);
  void NeedTeches(const Tech& tech);
  void NeedItems(const Tech& tech);

  int techId = 0;
  // Built anew by UpdateDemand on each full pass; the order of its entries is the order of the
  // rows.
  std::vector<DemandItemVO> needs;
};
KORV_MEDIATOR(TechToResearchMediator)

void TechToResearchMediator::OpenWindow(int id) {
  // The id has to be stored before UpdateDemand, which looks the technology up by it. UpdateDemand
  // runs whether or not OpenOnce returned true, so a repeated request redraws the popup too.
  HOTFIX(this, id);
  techId = id;
  if (OpenOnce(GameDefine::UIPathDefine::TechToResearchPopup, UIMgr::Layer::UI)) {
    Hear(TechToResearchPopup::researchBtnClick, &TechToResearchMediator::OnResearch);
    Hear(TechToResearchPopup::coinAcceBtnClick, &TechToResearchMediator::OnResearchAtOnce);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &TechToResearchMediator::OnItemChanged);
  }
  UpdateDemand();
}

// Rebuilds the whole popup from current data, for opening, for a refresh notification and for a
// change in resources. Without a view or a known technology it leaves before clearing, so the old
// list stays as it was.
void TechToResearchMediator::UpdateDemand() {
  HOTFIX(this);
  const auto tech = View() ? TechMgr::Instance()->GetTech(techId) : nullptr;
  if (!tech) return;
  needs.clear();
  NeedFreeQueue();
  NeedBuilding(*tech);
  NeedTeches(*tech);
  NeedItems(*tech);
  View()->ShowBasics(*tech);
  View()->ShowNeeds(needs);
}

// Redraws for ids from Food to Silver, both ends included, so the test depends on the order of
// those values. The new count isn't used, because UpdateDemand reads the stock again.
void TechToResearchMediator::OnItemChanged(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  if (id >= ItemBaseType::Food && id <= ItemBaseType::Silver) UpdateDemand();
}

void TechToResearchMediator::OnResearch() {
  HOTFIX(this);
  Send(/*atOnce=*/false);
}

// With too little gold the recharge window is opened and no request goes out; this popup isn't
// closed here.
void TechToResearchMediator::OnResearchAtOnce(const bool& goldEnough) {
  HOTFIX(this, goldEnough);
  goldEnough ? Send(/*atOnce=*/true) : SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
}

// Closes right after sending, without waiting for an answer, so whatever the server replies has to
// be shown elsewhere.
void TechToResearchMediator::Send(bool atOnce) {
  HOTFIX(this, atOnce);
  TechProxy::Instance()->SendResearchTechReq(techId, atOnce);
  CloseView();
}

// ---- the demands, in their order ----

std::string TechToResearchMediator::AtLevel(const std::string& name, int level) {
  // The inner call puts the number into the translated level text, the outer one joins that to the
  // name. Static, so HOTFIX gets no object here, unlike in the other methods.
  HOTFIX(name, level);
  return LocalizationMgr::ConcatLanguageText(
      "{0} {1}", name, LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Lv"), std::to_string(level)));
}

void TechToResearchMediator::NeedFreeQueue() {
  // Research that is already running, whichever technology it is, becomes the first demand, with
  // its progress attached. An id of 0 means that nothing is running and adds no row.
  HOTFIX(this);
  const auto [id, progress] = TechMgr::Instance()->GetResearchingInfo();
  const auto running = id ? TechMgr::Instance()->GetTech(id) : nullptr;
  if (!running) return;
  needs.emplace_back()
      .SetDemandType(DemandType::Tech)
      .SetIcon(running->Icon())
      .SetDemand(LocalizationMgr::ConcatLanguageText("{0} {1}", running->Name(), UIUtil::XLAT("InUpgrade")))
      .SetItemSubType(ItemSubType::unDefined)
      .SetFunction(UpgradeFunction::ResearchAcce)
      .SetProgress(progress);
}

void TechToResearchMediator::NeedBuilding(const Tech& tech) {
  HOTFIX(this, tech);
  // NeedBuild is the key of a row in the building level table; that row gives the type and level,
  // and the type leads to the name. A key of 0, or a missing row on the way, adds no demand.
  const auto level = tech.NeedBuild() ? TableDataMgr::GetTable<BuildLvTable>()->GetData(tech.NeedBuild()) : nullptr;
  const auto kind = level ? TableDataMgr::GetTable<BuildTable>()->GetData(level->buildtype()) : nullptr;
  if (!kind) return;
  const auto type = BuildType(level->buildtype());
  // A building the player doesn't have counts as unmet, just like one whose level is too low: at
  // level 7 with 8 required, the row gets Jump, and TechDemandItem turns that into a click that
  // leads to the building type stored here.
  const CityEntity* building = CityMgr::GetEntitySingle(type);
  const bool isMet = building && building->EntityVO()->Level >= level->lv();
  needs.emplace_back()
      .SetIcon(level->buildicon())
      .SetDemand(AtLevel(UIUtil::XLAT(kind->name()), level->lv()))
      .SetIsEnough(isMet)
      .SetFunction(isMet ? UpgradeFunction::Meet : UpgradeFunction::Jump)
      .SetBuildType(type);
}

void TechToResearchMediator::NeedTeches(const Tech& tech) {
  HOTFIX(this, tech);
  // An entry holds the technology and its level in one number: 120305 means technology 1203 at
  // level 5. The level therefore can't exceed 99. Entries of 0 and unknown technologies are
  // skipped.
  for (const int entry : tech.UnlockNeedTech())
    if (const auto before = entry ? TechMgr::Instance()->GetTech(entry / 100) : nullptr)
      needs.emplace_back()
          .SetDemandType(DemandType::Tech)
          .SetIcon(before->Icon())
          .SetDemand(AtLevel(before->Name(), entry % 100))
          .SetIsEnough(before->CurLevel >= entry % 100)
          .SetItemSubType(ItemSubType::unDefined);
}

void TechToResearchMediator::NeedItems(const Tech& tech) {
  HOTFIX(this, tech);
  // Held in a local so that the list being walked lives as long as the loop.
  const auto cost = tech.NeedItems();
  for (const auto& need : cost.items()) {
    const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(need.itemid());
    // An item without a table row has no icon or subtype to show, so it gets no row in the list.
    if (!item) continue;
    const int stock = ServerDataMgr::Instance()->GetItemInfoBaseNum(need.itemid());
    // A stock of 50 against a need of 200 gives the text of both numbers and the function GetMore,
    // the mark by which ShowNeeds lets gold stand in for the shortage. A stock equal to the need
    // is enough. The level being bought, one above the current, goes along with the market data.
    needs.emplace_back()
        .SetDemandType(DemandType::TechRes)
        .SetIcon(item->icon())
        .SetDemand(LocalizationMgr::ConcatLanguageText("{0}/{1}", DataUtil::NumberFormat(stock),
                                                       DataUtil::NumberFormat(need.count())))
        .SetIsEnough(stock >= need.count())
        .SetItemSubType(item->subtypes() + 1100)
        .SetFunction(stock >= need.count() ? UpgradeFunction::Meet : UpgradeFunction::GetMore)
        .SetOwnNum(stock)
        .SetNeedNum(need.count())
        .SetMarketInfo(MarketTriple::Research, tech.CurLevel + 1, tech.TechID);
  }
}

}  // namespace KorvGame
