// What to look for on the map, and of which level; and what becomes of the answer.

#include "core/NotifyPublic.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/SearchWorldDataMgr.h"
#include "ui/CommonSliderCmp.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Lets the player choose what to search for and at which level, then sends the search and leads
// the map to the answer. Started sets the locks and clicks one type in code. A click sets
// chosenType, works out the slider's range and ends in OnSliderValueChange, which sets
// chosenLevel. The search button stores both in SearchWorldDataMgr and broadcasts a config id. The
// mediator turns that into a request and closes the window, so its handlers for the answer work
// without the view.
class SearchWorldOptionsWindow : public Mediated<UIPopup> {
 public:
  using SearchType = SearchWorldDataMgr::SearchType;
  static constexpr Notice<int> msgSearchWorld{"msgSearchWorld"};  // a row of the world

  void OnInit() override;
  void Started() override;

 private:
  // By SearchType: its button, and the keys of its name and of what it is good for.
  static constexpr struct {
    // The row's index is the SearchType cast to int, so the rows must keep the order of the enum's
    // values, and a type that appears in the grades needs a row here.
    const char *node, *name, *title;
  } allTypes[] = {
      {"YeWaiDiBing", "WildEnemy", "KillWildMonsterDesc"}, {"YeManRenYingDi", "BarbarianCamp", "CaptureCampDesc"},
      {"NongTian", "WorldResName1", "GainForageDesc"},     {"FaMuChang", "WorldResName2", "GainWoodDesc"},
      {"TieKuangChang", "WorldResName3", "GainIronDesc"},  {"YingKuangChang", "WorldResName4", "GainSilverDesc"}};
  static constexpr int kTypes = std::size(allTypes);

  const UITransform& allBtns(int kind);
  void EnableSearchTypeBtn(int kind, bool enable);
  void ClickSearchTypeBtn(SceneObject* node, int kind);
  void HighLightTypeBtn(int kind, bool highlighted);
  void SaveCurrentTypeLevel();
  void ChooseSearchType(int kind);
  void UpdateSearchLevelLimitUI(SearchType kind);
  void UpdateUserInputLevel(int level, int maxLevel);
  void OnSliderValueChange(int value);
  void InitLanguageText();
  void OnSearchBtnClick();

  SearchType chosenType = SearchType::YeWaiDiBing;
  // Type and level are both replaced as soon as a type is chosen: ChooseSearchType sets the one,
  // OnSliderValueChange the other.
  int chosenLevel = 6;
  Ref<CommonSliderCmp> sliderCmp;
};
KORV_COMPONENT(SearchWorldOptionsWindow)

void SearchWorldOptionsWindow::OnInit() {
  HOTFIX(this);
  sliderCmp = Trans()["Background/SearchLevel/SliderContainer"].GetComponent<CommonSliderCmp>();
  sliderCmp->OnSliderChanging.Add({this, &SearchWorldOptionsWindow::OnSliderValueChange});
  Trans()["Background/SearchButton/SearchBtn"].SetOnClick({this, &SearchWorldOptionsWindow::OnSearchBtnClick});
  for (int kind = 0; kind < kTypes; ++kind)
    allBtns(kind).AddClickEx({this, &SearchWorldOptionsWindow::ClickSearchTypeBtn}, kind);
  InitLanguageText();
}

// The locks must be set before the click in code, because ClickSearchTypeBtn reads them and does
// nothing on a locked type. The last type is taken again if its ceiling is at least 1, otherwise
// YeWaiDiBing is clicked. Without grades the window stays as OnInit left it.
void SearchWorldOptionsWindow::Started() {
  HOTFIX(this);
  auto grades = SearchWorldDataMgr::Instance()->GetSearchTypeGrades();
  if (!grades) return;
  for (auto [kind, ceiling] : *grades) EnableSearchTypeBtn(int(kind), ceiling > 0);
  const SearchType last = SearchWorldDataMgr::Instance()->lastChosenType;
  ClickSearchTypeBtn(nullptr, int((*grades)[last] >= 1 ? last : SearchType::YeWaiDiBing));
}

const UITransform& SearchWorldOptionsWindow::allBtns(int kind) {
  HOTFIX(this, kind);
  return Trans()[Format("Background/TypeToggle/{0}", allTypes[kind].node)];
}

void SearchWorldOptionsWindow::InitLanguageText() {
  HOTFIX(this);
  Trans()["Background/SearchButton/SearchBtn/LabelSearch"].SetText(UIUtil::XLAT("Search", true, true));
  Trans()["Background/SearchLevel/LabelLevel"].SetText(UIUtil::XLAT("Lv"));
  for (int kind = 0; kind < kTypes; ++kind) allBtns(kind)["LabelTypeName"].SetText(UIUtil::XLAT(allTypes[kind].name));
}

// The lock sprite is more than decoration: ClickSearchTypeBtn takes it for the state of the type.
// The highlight goes off here as well, and ChooseSearchType lights the chosen one afterwards.
void SearchWorldOptionsWindow::EnableSearchTypeBtn(int kind, bool enable) {
  HOTFIX(this, kind, enable);
  constexpr Color kGold{245 / 255.f, 240 / 255.f, 183 / 255.f, 1}, kGrey{181 / 255.f, 181 / 255.f, 181 / 255.f, 1};
  const UITransform& button = allBtns(kind);
  HighLightTypeBtn(kind, false);
  button["LockSprite"].SetActiveSelf(!enable);
  button["LabelTypeName"].SetColor(enable ? kGold : kGrey);
  button.button()->SetEnabled(enable);
  button.SetColor(enable ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
}

void SearchWorldOptionsWindow::HighLightTypeBtn(int kind, bool highlighted) {
  HOTFIX(this, kind, highlighted);
  allBtns(kind)["HighlightSprite"].SetActiveSelf(highlighted);
}

// The type must be chosen before the levels are worked out, since OnSliderValueChange, at the end
// of that chain, decides by chosenType which label it may write. Started passes nullptr for node,
// as the choice rests on kind alone.
void SearchWorldOptionsWindow::ClickSearchTypeBtn(SceneObject* node, int kind) {
  HOTFIX(this, node, kind);
  if (allBtns(kind)["LockSprite"].activeSelf()) return;
  ChooseSearchType(kind);
  UpdateSearchLevelLimitUI(chosenType);
}

void SearchWorldOptionsWindow::ChooseSearchType(int kind) {
  HOTFIX(this, kind);
  chosenType = SearchType(kind);
  for (int other = 0; other < kTypes; ++other) HighLightTypeBtn(other, other == kind);
}

// Fields begin at the level of the last search, monsters and camps one above the highest that he has beaten.
void SearchWorldOptionsWindow::UpdateSearchLevelLimitUI(SearchType kind) {
  HOTFIX(this, kind);
  const auto* search = SearchWorldDataMgr::Instance();
  const auto* user = UserDataMgr::Instance();
  // At least 1, so that the clamp below has a valid range even for a type whose ceiling is 0.
  const int max = std::max(search->GetSearchTypeMaxLvl(kind), 1);
  const bool isFight = kind == SearchType::YeWaiDiBing || kind == SearchType::YeManRenYingDi;
  int level = search->lastChosenLevel > 0 ? search->lastChosenLevel : max;
  if (isFight) {
    const int beaten = kind == SearchType::YeWaiDiBing ? user->KillMonsterMaxLv() : user->KillCampsiteMaxLv();
    // With 7 beaten and a limit of 25 this gives 8. If the search goes up to 6, the label still
    // names 8, as it is written before the clamp, while the slider starts at 6.
    level = std::min(beaten + 1, search->KillMonsterMaxLv);
    Trans()["Background/SearchButton/LabelMaxLevel"].SetText(
        LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT("MaxChanllengeLevel"), std::to_string(level)));
  }
  level = std::clamp(level, 1, max);  // he may hunt higher ones than his castle lets him search for
  Trans()["Background/SearchLevel/SearchLvlNum/LabelMaxLvl"].SetText(Format("/{0}", max));
  Trans()["Background/LabelTitle"].SetText(UIUtil::XLAT(allTypes[int(kind)].title));
  UpdateUserInputLevel(level, max);
}

// The range goes in before the value that has to lie within it. The direct call then sets
// chosenLevel and the labels without relying on the slider to report a change made in code.
void SearchWorldOptionsWindow::UpdateUserInputLevel(int level, int maxLevel) {
  HOTFIX(this, level, maxLevel);
  sliderCmp->SetMinValue(1);
  sliderCmp->SetMaxValue(maxLevel);
  sliderCmp->SetDefaultValue(level);
  OnSliderValueChange(level);
}

// Serves both the dragging of the slider and UpdateUserInputLevel. A value of 0 or less counts as
// level 1.
void SearchWorldOptionsWindow::OnSliderValueChange(int value) {
  HOTFIX(this, value);
  chosenLevel = std::max(value, 1);
  const std::string level = std::to_string(chosenLevel);
  Trans()["Background/SearchLevel/SearchLvlNum/LabelChosenLvl"].SetText(level);
  Trans()["Background/SearchLevel/SliderContainer/Slider/Thumb/LvlNum"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::BeforeColon("Lv"), level));
  // Monsters and camps keep the text that UpdateSearchLevelLimitUI wrote just before; writing here
  // too would replace it.
  if (chosenType != SearchType::YeWaiDiBing && chosenType != SearchType::YeManRenYingDi)
    Trans()["Background/SearchButton/LabelMaxLevel"].SetText(
        LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT("MaxSearchLevel"), level));
}

void SearchWorldOptionsWindow::SaveCurrentTypeLevel() {
  HOTFIX(this);
  SearchWorldDataMgr::Instance()->lastChosenType = chosenType;
  SearchWorldDataMgr::Instance()->lastChosenLevel = chosenLevel;
}

// Saving comes first, because the broadcast leads to CloseView in the mediator, and the choice has
// to outlast the window.
void SearchWorldOptionsWindow::OnSearchBtnClick() {
  HOTFIX(this);
  SaveCurrentTypeLevel();
  Broadcast(msgSearchWorld, SearchWorldDataMgr::GetCfgIdBySearchTypeAndLvl(chosenType, chosenLevel));
}

// ---- the search; its answer comes when the window has closed ----

class SearchWorldOptionsMediator : public WindowMediator<SearchWorldOptionsMediator, SearchWorldOptionsWindow> {
 public:
  SearchWorldOptionsMediator() {
    On(NotifyPublic::OpenSearchWorldOptionsWindow, &SearchWorldOptionsMediator::HandleShow);
    On(NotifyPublic::QUERY_FIND_ENTITY_RESP, &SearchWorldOptionsMediator::HandleQueryFindEntityResp);
    On(NotifyPublic::COULD_NOT_FIND, &SearchWorldOptionsMediator::HandleCouldNotFind);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    if (OpenOnce("Prefabs/UI/Panel/SearchWorld/SearchWorldOptions Panel", UIMgr::Layer::UI))
      Hear(SearchWorldOptionsWindow::msgSearchWorld, &SearchWorldOptionsMediator::OnSearchBtnClick);
  }
  // StartSearching goes out before the request, so that the waiting window has been asked for
  // before an answer can take it away with HIDE_SEARCHING.
  void OnSearchBtnClick(int cfgId) {
    HOTFIX(this, cfgId);
    SendNotification(NotifyPublic::StartSearching);
    SearchWorldProxy::Instance()->SendFindEntityReq(cfgId);
    SearchWorldDataMgr::Instance()->UpdateSearchTime();
    CloseView();
  }
  void HandleQueryFindEntityResp(const FoundEntityVO& vo) {
    HOTFIX(this, vo);
    if (vo.positions.empty()) return Debuger::LogError("The search has found no place");
    const Vec2 tile = vo.positions.front();
    SendNotification(NotifyPublic::HIDE_SEARCHING);
    SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(tile));
    SendNotification(NotifyPublic::SHOW_FOUND_HERE_ARROW, tile);
  }
  void HandleCouldNotFind() {
    HOTFIX(this);
    SendNotification(NotifyPublic::HIDE_SEARCHING);
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("CouldNotFind"), MB::CONFIRM);
  }
};
KORV_MEDIATOR(SearchWorldOptionsMediator)

}  // namespace KorvGame
