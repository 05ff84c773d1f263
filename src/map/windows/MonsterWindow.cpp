// A tapped monster or camp: what it is, what it may leave behind, and whether the player may take it on yet.

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapMarkPublic.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "model/map/SearchWorldDataMgr.h"
#include "model/military/MarchWindowType.h"
#include "model/social/ChatNotifyPublic.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/RenderTextureCamera.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/ComUtil.h"
#include "util/Random.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"
#include "widgets/Nodes.h"
#include "widgets/PVESpySoldierItem.h"

namespace KorvGame::Map::UI {

// The view only shows and broadcasts; MonsterMediator decides what a tap leads to. For each
// monster it calls UpdateMonsterInfo, InitDropItemsShow and RefreshBtn in that order. RefreshBtn
// has to come after UpdateMonsterInfo, because for a camp it hides the speech label that
// UpdateMonsterInfo may just have switched on.
class MonsterWindow : public UIPopup {
 public:
  // The first four names are also the node paths at which OnInitEvent finds the buttons, so a node
  // that is moved in the prefab needs its constant changed too. msg_search is no path, and its
  // button is bound by hand.
  static constexpr Notice<> attackBtn{"widget/Table/bottom/attackBtn"}, spyBtn{"widget/Table/bottom/spyBtn"},
      markBtn{"widget/Table/top/markBtn"}, shareBtn{"widget/Table/top/shareBtn"}, msg_search{"msg_search"};
  static constexpr Notice<int> buddhist_councils{"buddhist_councils"};  // a hunt with allies, and its stamina

  void OnInit() override;
  void OnInitEvent() override;
  void Started() override;
  void OnPreClose() override;

  void UpdateMonsterInfo(const MonsterEntityVO* vo);
  void InitDropItemsShow(const google::protobuf::RepeatedField<int>& items);
  void RefreshBtn(int MonsterID, int remain_atk_num);

 private:
  static constexpr const char *kDrops = "widget/Table/bottom/DropShowScrollView/DropShowGrid",
                              *kTroops = "widget/Table/center",
                              *kTroopGrid = "widget/Table/center/centerBg/myscrollview/Grid";

  UITransform Top(std::string_view path);
  UITransform Bottom(std::string_view path);
  void ShowAttackBtn(bool BState, bool isCamp);
  void UpdatePos();
  void ShowSoldier(int MonsterID, int remain_atk_num);
  static std::string GetRandomValue(const google::protobuf::RepeatedPtrField<std::string>& list);
  void ReleaseModal();

  // Kept from the last UpdateMonsterInfo, so that the click on the group attack can send it along.
  int physical_power = 0;
  // Written only when the level is too high, which is also the only case in which the search
  // button shows.
  SearchWorldDataMgr::SearchType search_type{};
  int frameHeight_ = 0;  // without the troops
};
KORV_COMPONENT(MonsterWindow)

UITransform MonsterWindow::Top(std::string_view path) {
  HOTFIX(this, path);
  return Trans()["widget/Table/top"][path];
}
UITransform MonsterWindow::Bottom(std::string_view path) {
  HOTFIX(this, path);
  return Trans()["widget/Table/bottom"][path];
}

void MonsterWindow::OnInit() {
  HOTFIX(this);
  // Read once, before UpdatePos first resizes the frame. UpdatePos adds to this height and not to
  // the current one, so repeated calls do not make the frame grow further.
  if (const Widget* frame = Trans()["widget/frameBg"].widget()) frameHeight_ = frame->Height();
}

void MonsterWindow::OnInitEvent() {
  HOTFIX(this);
  // The handler copies the event. A reference would point into the temporary list, which is gone
  // after the loop.
  for (const Notice<>& event : {attackBtn, spyBtn, markBtn, shareBtn})
    Trans()[event.name].SetOnClick({this, [this, event] { Broadcast(event); }});
  // The cost is read at the click and not at the binding, so it belongs to the monster shown at
  // that moment.
  Bottom("buddhistcouncilsBtn").SetOnClick({this, [this] { Broadcast(buddhist_councils, physical_power); }});
  Bottom("searchBtn").SetOnClick({this, [this] {
                                    // Stored before the broadcast, since the mediator answers it
                                    // by opening the search options.
                                    SearchWorldDataMgr::Instance()->lastChosenType = search_type;
                                    Broadcast(msg_search);
                                  }});
}

void MonsterWindow::Started() {
  HOTFIX(this);
  Bottom("gainLabel").SetText(UIUtil::XLAT("Monster_May_drop"));
  Bottom("attackBtn/attackLabel").SetText(UIUtil::XLAT("Attack", true, true));
  Bottom("searchBtn/lbl").SetText(UIUtil::XLAT("QuickSearch", true, true));
  Bottom("buddhistcouncilsBtn/buddhistcouncilsLbl").SetText(UIUtil::XLAT("Button122", true, true));
  Trans()["widget/Table/center/centerBg/soldierLbl"].SetText(UIUtil::XLAT("TroopDetails"));
}

// Hands back the drop cells and troop rows and ends the model's rendering before anyone is told of
// the closing.
void MonsterWindow::OnPreClose() {
  HOTFIX(this);
  UIUtil::ReleaseUIObj(Trans()[kDrops].gameObject());
  UIUtil::ReleaseUIObj(Trans()[kTroopGrid].gameObject());
  ReleaseModal();
  Broadcast(PreClose);
}

// Used on closing, and also before each new model, so that a second monster shown in the same
// window replaces the first.
void MonsterWindow::ReleaseModal() {
  HOTFIX(this);
  RenderTextureCamera::EndRender();
}

// An empty list gives an empty string and draws no number. The index is valid only as long as
// Range leaves out its upper bound: three lines need 0 to 2.
std::string MonsterWindow::GetRandomValue(const google::protobuf::RepeatedPtrField<std::string>& list) {
  HOTFIX(list);
  return list.empty() ? "" : list[Random::Range(0, list.size())];
}

void MonsterWindow::UpdateMonsterInfo(const MonsterEntityVO* vo) {
  HOTFIX(this, vo);
  // Nothing has been changed yet at this point, so a refused call leaves the window's texts as
  // they were. The mediator checks the first two itself, but not WorldProp.
  if (!vo || !vo->MonsterType || !vo->WorldProp) return Debuger::LogError("MonsterInfoVO is null");
  const MonsterPB& monster = *vo->MonsterType;
  const WorldPB& row = *vo->WorldProp;
  const auto line = [](const char* format, const char* key, const std::string& value) {
    return LocalizationMgr::ConcatLanguageText(format, UIUtil::XLAT(key), value);
  };
  // Without any lines the bubble is hidden; with some, one is drawn afresh at every call.
  Trans()["widget/labelBg"].SetActiveSelf(monster.dic_size());
  if (monster.dic_size()) Trans()["widget/labelBg/wordLabel"].SetText(UIUtil::XLAT(GetRandomValue(monster.dic())));
  Top("titleLab").SetText(Format("[b]Lv [30D78BFF]{0}[-] {1}[-]", row.lv(), UIUtil::XLAT(row.name())));
  physical_power = monster.enargy();
  Top("consumeLabel").SetText(line("{0} {1}", "Coast_enegy", std::to_string(physical_power)));
  Top("fightLabel").SetText(line("{0}:{1}", "Recommend_power", std::to_string(monster.recommendpower())));
  // The tile position is cut to whole numbers, so 12 and 40 read "X:12 Y:40", underlined by the
  // [u] tags.
  Top("posLabel")
      .SetText(line("{0} {1}", "Coordinate",
                    Format("[u]X:{0} Y:{1}[/u]", int(vo->TilePosition.x), int(vo->TilePosition.y))));
  ReleaseModal();
  RenderTextureCamera::StartRender(MapEntityPath::Monster + row.model());
}

// Old cells go first, so a refill does not add to the previous monster's drops. An id without a
// block is skipped, and the grid is laid out once, after the last cell is in.
void MonsterWindow::InitDropItemsShow(const google::protobuf::RepeatedField<int>& items) {
  HOTFIX(this, items);
  UIUtil::ReleaseUIObj(Trans()[kDrops].gameObject());
  for (int id : items) {
    BlockView* block = BlockView::GetBlockItem(id);
    if (!block) continue;
    ComUtil::AttachIdentity(Trans()[kDrops].gameObject(), block->Object());
    block->Object()->SetLocalScale({0.8f, 0.8f, 0.8f});
    UIUtil::SetBoxCollider(block->Object(), true);
  }
  Nodes::LayOut(Trans()[kDrops]);
}

// He may take on one level more than the highest that he has beaten.
void MonsterWindow::RefreshBtn(int MonsterID, int remain_atk_num) {
  HOTFIX(this, MonsterID, remain_atk_num);
  const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(MonsterID);
  // An unknown id leaves the buttons and troops as they stand.
  if (!row) return Debuger::LogError("MonsterWindow RefreshBtn() No Find Data! {0}", MonsterID);
  const bool isCamp = MapDataUtil::IsCampsite(*row);
  const auto* user = UserDataMgr::Instance();
  // Camps and single monsters have separate records. With level 4 as the best so far the limit is
  // 5: a level 5 target gets its attack button, a level 6 one gets the search button and the tip.
  const int limit = (isCamp ? user->KillCampsiteMaxLv() : user->KillMonsterMaxLv()) + 1;
  Bottom("desLabel").SetText(UIUtil::XLAT(isCamp ? "Monster_Interface_txt" : "MonsterHelp1"));
  // Must run before UpdatePos, which reads from the troops node whether it is switched on.
  ShowAttackBtn(row->lv() <= limit, isCamp);
  if (row->lv() > limit) {
    // The bool becomes the enum value, 0 for a monster and 1 for a camp, so the order of
    // SearchType matters here.
    search_type = SearchWorldDataMgr::SearchType(isCamp);
    const std::string level =
        LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT("Grade"), std::to_string(limit));
    Bottom("killMaxLvTipLbl").SetText(StrUtil::FormatSafe(UIUtil::XLAT("AttackMonsterTip"), level));
  }
  UpdatePos();
  // Hidden for everyone first and shown again by ShowSoldier, so a monster that follows a camp
  // does not keep the camp's count.
  Top("remainatknum").SetActiveSelf(false);
  if (isCamp) ShowSoldier(MonsterID, remain_atk_num);
}

// Exactly one of the three buttons shows: group attack for a camp within the limit, plain attack
// for a monster within it, search for whatever is above it. The troops depend on isCamp alone, so
// a camp that is too strong still shows them.
void MonsterWindow::ShowAttackBtn(bool BState, bool isCamp) {
  HOTFIX(this, BState, isCamp);
  Bottom("buddhistcouncilsBtn").SetActiveSelf(BState && isCamp);
  Bottom("attackBtn").SetActiveSelf(BState && !isCamp);
  Trans()[kTroops].SetActiveSelf(isCamp);
  Bottom("searchBtn").SetActiveSelf(!BState);
  Bottom("killMaxLvTipLbl").SetActiveSelf(!BState);
}

// The frame grows by a camp's troops, and stays in the middle.
void MonsterWindow::UpdatePos() {
  HOTFIX(this);
  Table* table = Trans()["widget/Table"].table();
  Widget* frame = Trans()["widget/frameBg"].widget();
  const Widget* troops = Trans()[kTroops].GetComponent<Widget>();
  if (!table || !frame || !troops) return;
  // The rows have just been switched on or off, so the table closes its gaps before the frame is
  // sized.
  table->Reposition();
  // Troops 300 high make the frame 300 higher and put the widget at 150, half of that. The
  // position is set and not added to, so a monster without troops brings it back to 0.
  const int more = Trans()[kTroops].activeSelf() ? troops->Height() : 0;
  frame->SetSize(frame->Width(), frameHeight_ + more);
  Trans()["widget"].transform()->SetLocalPosition({0, float(more) / 2});
}

// Fills the camp's part of the window. It runs last in RefreshBtn and overrides two things set
// earlier: the speech label goes off and the number of remaining attacks comes on.
void MonsterWindow::ShowSoldier(int MonsterID, int remain_atk_num) {
  HOTFIX(this, MonsterID, remain_atk_num);
  const auto count = [](const char* key, int64_t value) {
    return LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT(key), std::to_string(value));
  };
  Trans()["widget/labelBg"].SetActiveSelf(false);
  UIUtil::ReleaseUIObj(Trans()[kTroopGrid].gameObject());
  const auto monster = TableDataMgr::GetTable<MonsterTable>()->GetData(MonsterID);
  int64_t total = 0;
  // An unknown id falls back on the default message, which has no troops, so the list stays empty
  // and the total is 0.
  for (auto& troop : (monster ? *monster : MonsterPB::default_instance()).troops()) {
    const auto soldier = TableDataMgr::GetTable<SoldierTable>()->GetData(troop.soldierid());
    if (!soldier) Debuger::LogError("SoldierTable not find id:{0}", troop.soldierid());
    SceneObject* row =
        soldier ? ResourceMgr::Instance()->LoadObject(PVESpySoldierItem::PrefabPath, PoolType::UI) : nullptr;
    // A soldier missing from the table, or a row that fails to load, is passed over and the rest
    // still show.
    if (!row) continue;
    ComUtil::AttachIdentity(Trans()[kTroopGrid].gameObject(), row);
    row->GetOrAdd<PVESpySoldierItem>()->InitItem(*soldier, std::to_string(troop.count()), true);
    // Counts only troops that got a row, so the total matches the list: rows of 100 and 250 give
    // 350.
    total += troop.count();
  }
  Nodes::LayOut(Trans()[kTroopGrid]);
  Trans()["widget/Table/center/centerBg/soldiernumLbl"].SetText(count("Total number of soldiers", total));
  Top("remainatknum").SetActiveSelf(true);
  Top("remainatknum").SetText(count("Monster_AttackNumber", remain_atk_num));
}

// ---- when it opens ----

class MonsterMediator : public WindowMediator<MonsterMediator, MonsterWindow> {
 public:
  MonsterMediator() {
    On(MapNotifyPublic::ShowMonsterWindow, &MonsterMediator::HandleShowMonsterWindow);
    On(MapNotifyPublic::HideMonsterWindow, &MonsterMediator::HandleHideMonsterWindow);
  }

 private:
  // Also runs while the window is open: the view's notices are bound only when OpenOnce returns
  // true, but the contents are filled in every time.
  void HandleShowMonsterWindow(const std::shared_ptr<MonsterEntityVO>& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("MonsterEntityVO is null");
    if (!vo->MonsterType) return Debuger::LogError("The monster {0} has a wrong drop configuration", vo->ConfigID());
    if (OpenOnce(GameDefine::UIPathDefine::MapMonsterWindow, UIMgr::Layer::UI)) {
      Hear(MonsterWindow::attackBtn, &MonsterMediator::OnAttack);
      Hear(MonsterWindow::buddhist_councils, &MonsterMediator::OnGroupAttack);
      Hear(MonsterWindow::markBtn, &MonsterMediator::OnMark);
      Hear(MonsterWindow::shareBtn, &MonsterMediator::OnShare);
      Hear(MonsterWindow::msg_search, &MonsterMediator::OnSearch);
    }
    // Kept here because marking and sharing need the place later, when the entity is no longer at
    // hand.
    posData = vo->TilePosition;
    if (!View()) return;
    View()->UpdateMonsterInfo(vo.get());
    View()->InitDropItemsShow(vo->MonsterType->viewdrop());
    View()->RefreshBtn(vo->ConfigID(), vo->Remain_defeat_num());
  }
  void HandleHideMonsterWindow() {
    HOTFIX(this);
    CloseView();
  }

  // Leaves this window open itself, unlike the group attack and the search.
  void OnAttack() {
    HOTFIX(this);
    SendNotification(MapNotifyPublic::ShowMarchWindow, MarchWindowType::None);
  }
  // The window closes whether or not the stamina suffices. With a cost of 10, a player who has 10
  // starts the mass and one who has 9 gets the toast.
  void OnGroupAttack(int stamina) {
    HOTFIX(this, stamina);
    HandleHideMonsterWindow();
    if (UserDataMgr::Instance()->Physical() >= stamina) return SendNotification(MapNotifyPublic::StartMass);
    ToastOfKey("NotEnoughStamina");
  }
  void OnMark() {
    HOTFIX(this);
    SendNotification(MapMarkPublic::OpenMapMarkPopupWindow, posData);
  }
  void OnShare() {
    HOTFIX(this);
    SendNotification(ChatNotifyPublic::SharePos, posData);
  }
  // The kind to look for was already stored by the window's click handler, so the notice carries
  // nothing.
  void OnSearch() {
    HOTFIX(this);
    HandleHideMonsterWindow();
    SendNotification(NotifyPublic::OpenSearchWorldOptionsWindow);
  }

  Vec2 posData;
};
KORV_MEDIATOR(MonsterMediator)

}  // namespace KorvGame::Map::UI
