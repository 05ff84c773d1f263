/*
 * Shows the current lion with its model, level, experience and characters, and sends the requests
 * that change them. The lion is read from LionDataCenter and not altered here: a tap sends a
 * request or opens another window, and RefreshLionMain makes the mediator call Refresh, which
 * redraws everything. The character methods share toggles, switchBtns and activeIndex, whose keys
 * start at 1. InitCharacters has to bind the buttons before ShowCharacters and Select can colour
 * them.
 */
#include "player/lion/LionMainWnd.h"

#include <algorithm>

#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/SceneParts.h"
#include "engine/Tween.h"
#include "model/city/RingButtons.h"
#include "model/player/LionData.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LionProxy.h"
#include "model/player/QuickBuyMsgBody.h"
#include "net/NetSocketMgr.h"
#include "player/lion/UseItemSubEnsurePopup.h"
#include "protocol/Lion.pb.h"
#include "ui/AudioManager.h"
#include "ui/GameSoundEnum.h"
#include "ui/LocalizationMgr.h"
#include "ui/SheetView.h"
#include "ui/UIBase.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(LionMainWnd)
KORV_MEDIATOR(LionMainMediator)

// A finger that is dragged over the lion turns it, and lets it turn back.
class LionModelArea : public Component, public Engine::TouchListener {
 public:
  void OnDrag(Vec2 delta) override {
    HOTFIX(this, delta);
    // Only the sideways part of the drag counts. The window is looked up among the parents at each
    // event, and without one the drag does nothing.
    if (auto* window = Object()->GetAbove<LionMainWnd>()) window->TurnModel(delta.x);
  }
  void OnDragEnd() override {
    HOTFIX(this);
    if (auto* window = Object()->GetAbove<LionMainWnd>()) window->RestModel();
  }
};
KORV_COMPONENT(LionModelArea)

// What more a character gives from which level on.
class LionLvPlusPopup : public UIPopup {
 public:
  void Started() override {
    HOTFIX(this);
    Trans()["popBg/title"].SetText(UIUtil::XLAT("LevelEffect_Details"));
    const auto lion = LionDataCenter::Instance()->GetCurLion();
    const auto character = lion ? lion->GetEvilTypeByCalc() : nullptr;
    const auto& bands = TableDataMgr::GetTable<LionCharacterLvTable>()->GetAllData();
    auto* sheet = Trans()["popBg/sheetView"].GetComponent<SheetView>();
    // Without a lion, its character, the bands or the sheet, the popup shows its title and no
    // table.
    if (!character || bands.empty() || !sheet) return;
    // The first row holds the column headings.
    std::vector<std::vector<std::string>> rows = {{UIUtil::XLAT("LionLevel"), UIUtil::XLAT("ExtraEffect")}};
    // The last digit of the character's id picks its bands: id 203 gives 200 + 3 = 203. The bonus
    // is stored in ten-thousandths, so 250 is shown as 2.5%.
    for (const auto& band : bands)
      if (band->type() == 200 + character->id() % 10)
        rows.push_back({std::to_string(band->minlv()), Format("{0}%", float(band->extraadd()) / 10000 * 100)});
    sheet->DrawSheet(rows);
  }
};
KORV_COMPONENT(LionLvPlusPopup)

void LionMainWnd::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Lion");
  Trans()["expProgress/level/lvLab"].SetText(ToBold("LEVEL"));
  Trans()["skillBtn"].SetText(UIUtil::XLAT("LionSkill", true, true));
  Trans()["skillBtn"].SetOnClick([] { AppFacade::Instance()->SendNotification(LionNotifyPublic::ShowLionSkill); });
  Trans()["nameNode/setNameBtn"].SetOnClick(
      [] { AppFacade::Instance()->SendNotification(LionNotifyPublic::ShowLionChangeName); });
  Trans()["lvDetailBtn"].SetOnClick(
      [] { UIMgr::Instance()->PushUI(GameDefine::UIPathDefine::LionLvPlusPopup, UIMgr::Layer::UI); });
  Trans()["freeDevBtn"].SetOnClick({this, &LionMainWnd::OnFreeExp});
  InitModel();
  InitCharacters();
}

// ---- the model ----

constexpr Vec3 oriRotate{0.33f, 138, -2.23f};

void LionMainWnd::InitModel() {
  HOTFIX(this);
  constexpr Vec3 oriPos{0.88f, 1.03f, 104}, oriScale{1, 1, 1};
  LionModel = Trans()["sz_bg/Camera/bind/Lion"].gameObject();
  // The model is optional: without it the rest of the window still works, and TurnModel, OnCreate
  // and ShowSkin test for it.
  if (!LionModel) return;
  LionModel->SetLayer("Model");
  LionModel->SetLocalPosition(oriPos);
  // The same rotation is the middle of the range in TurnModel and the pose to which RestModel
  // returns.
  LionModel->SetLocalRotation(oriRotate);
  LionModel->SetLocalScale(oriScale);
}

void LionMainWnd::OnCreate() {
  HOTFIX(this);
  // A missing model or animator skips the animation, but the roar is still heard.
  if (auto* ani = LionModel ? LionModel->GetBelow<ModelAnimator>(true) : nullptr) ani->CrossFade("Raor");
  AudioManager::Instance()->PlaySound(GameSoundEnum::LION_ROAR);
}

// Flat as it is, it would be a mere line at a quarter turn.
void LionMainWnd::TurnModel(float dx) {
  HOTFIX(this, dx);
  constexpr float rotateSpeed = 1, kFarthest = 60;
  if (!LionModel) return;
  // A return begun by RestModel may still be running and would pull against the finger.
  RotationTween::Stop(LionModel.Get());
  // Each drag adds to the present angle, which stays within 60 of the resting 138, so from 78 to
  // 198. A drag of 20 gives 118, and one of 100 would give 38 but stops at 78.
  const float turned = LionModel->LocalRotation().y - dx / rotateSpeed;
  LionModel->SetLocalRotation(
      {oriRotate.x, std::clamp(turned, oriRotate.y - kFarthest, oriRotate.y + kFarthest), oriRotate.z});
}

void LionMainWnd::RestModel() {
  HOTFIX(this);
  // Goes back from wherever the finger left it, over 0.3 seconds.
  RotationTween::Begin(LionModel.Get(), oriRotate, 0.3f, Ease::EaseOut);
}

void LionMainWnd::ShowSkin() {
  HOTFIX(this);
  // The skin goes on every mesh below the model, so none keeps an older texture.
  if (const auto skin = LionDataCenter::Instance()->CurLionTexture(); skin && LionModel)
    for (SceneMesh* mesh : LionModel->GetAllBelow<SceneMesh>(true)) mesh->SetTexture(skin);
}

// ---- level and experience ----

void LionMainWnd::Refresh() {
  HOTFIX(this);
  const auto lion = LionDataCenter::Instance()->GetCurLion();
  // Everything below needs a lion; without one the window stays as it was.
  if (!lion) return;
  // Markup inside the name is escaped, so that it appears as text and does not change the label's
  // look.
  Trans()["nameNode/nameLabel"].SetText(ToBold(EscapeMarkup(lion->name)));
  Trans()["expProgress/level/LvArt"].SetText(std::to_string(lion->level));
  Trans()["power/powerLab"].SetText(DataUtil::NumberFormat(lion->Power));
  ShowExp(*lion);
  ShowSkin();
  ShowCharacters();
}

void LionMainWnd::ShowExp(const LionData& lion) {
  HOTFIX(this, lion);
  // Once everything is learnt the bar is full, the numbers are gone and the free button is hidden.
  // Before that, 150 of 600 fills a quarter of the bar.
  const bool isLast = LionDataCenter::Instance()->HasLearntAll();
  Trans()["expProgress/Label"].SetText(
      isLast ? "" : LocalizationMgr::ConcatLanguageText("{0}/{1}", lion.exp, lion.MaxExp()));
  Trans()["expProgress"].SetProgressBarValue(isLast ? 1 : Fraction(lion.exp, lion.MaxExp()));
  // Stays grey while a free request is open, even if a refresh comes in between.
  UIUtil::SetBtnGray(Trans()["freeDevBtn"], freeExp.IsOpen());
  Trans()["freeDevBtn"].SetText(Format("{0} {1}/10\n{2}", UIUtil::XLAT("Free", true, true), lion.freeTimes,
                                       UIUtil::XLAT("Experience", true, true)));
  Trans()["freeDevBtn"].SetActiveSelf(!isLast);
  // Placed after the free button has been shown or hidden, since the skill button shares its row.
  Nodes::SideBySide(Trans()["skillBtn"], Trans()["freeDevBtn"]);
}

void LionMainWnd::OnFreeExp() {
  HOTFIX(this);
  const auto lion = LionDataCenter::Instance()->GetCurLion();
  if (!lion) return Debuger::LogError("OnFreeExp curLion is null!");
  // With no free use left the tap leads to the purchase window, which is given the lion's level
  // and experience for its preview.
  if (lion->freeTimes < 1) {
    const auto msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::LionExp, true);
    msg->lvlUpVO->Init(lion->level, lion->exp, lion->MaxExp());
    return AppFacade::Instance()->SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);
  }
  // Begin refuses while an earlier request is open, so a quick second tap sends nothing. The
  // callback gives the button its colour back.
  if (!freeExp.Begin({this, [this] { UIUtil::SetBtnGray(Trans()["freeDevBtn"], false); }})) return;
  LionProxy::Instance()->SendUseFreeExpReq();
  UIUtil::SetBtnGray(Trans()["freeDevBtn"], true);
}

// ---- characters ----

int LionMainWnd::CharacterOf(int key) {
  HOTFIX(key);
  // Joins the digits: key 3 gives "203" and so 203. This matches the % 10 used for the way back as
  // long as a key has one digit.
  return std::stoi("20" + std::to_string(key));
}

// They are shown once there is a lion.
void LionMainWnd::InitCharacters() {
  HOTFIX(this);
  // If either group is missing, neither is bound.
  if (!Trans()["typeGrid"] || !Trans()["switches"]) return;
  for (SceneObject* node : Trans()["typeGrid"].gameObject()->Children()) {
    // The key comes from the order of the children, so their order in the scene has to follow the
    // last digits of the character ids. It is read before the insertion below enlarges the map.
    const int key = int(toggles.size()) + 1;
    const UITransform& toggle = toggles[key] = UITransform(node);
    // Key 3 gives the sprite SZ_TX03.
    toggle.SetSpriteName("SZ_TX0" + std::to_string(key));
    toggle.SetOnClick({this, [this, key] { Select(key); }});
  }
  for (SceneObject* node : Trans()["switches"].gameObject()->Children()) {
    const int key = int(switchBtns.size()) + 1;
    (switchBtns[key] = UITransform(node)).SetOnClick({this, [this, key] { OnSwitch(key); }});
  }
}

void LionMainWnd::ShowCharacters() {
  HOTFIX(this);
  // Uses the lion without a test, so it may run only after Refresh has found one. An id of 203
  // gives the key 3.
  activeIndex = LionDataCenter::Instance()->GetCurLion()->roleCfgId % 10;
  for (const char* area : {"typeGrid", "switches"}) Trans()[area].SetActiveSelf(true);
  for (const auto& [key, toggle] : toggles)
    toggle.SetColor(key == activeIndex ? UIUtil::activeColor : UIUtil::deactiveColor);
  for (const auto& [key, button] : switchBtns) {
    button.SetText(UIUtil::XLAT(key == activeIndex ? "Current" : "Switch", true, true));
    // The button of the present character is greyed and reads as current, and OnSwitch also
    // ignores a tap on it.
    UIUtil::SetBtnGray(button, key == activeIndex);
  }
  // Each refresh goes back to the present character, even if the player was looking at another.
  Select(activeIndex);
}

// Shows a character's description without changing the lion; the change itself goes through
// OnSwitch.
void LionMainWnd::Select(int key) {
  HOTFIX(this, key);
  for (const auto& [one, toggle] : toggles) toggle["effectBind"].SetActiveSelf(one == key);
  const auto lion = LionDataCenter::Instance()->GetCurLion();
  // With no lion or an unknown key this is null, and both texts below are emptied.
  const auto character =
      lion && toggles.contains(key) ? TableDataMgr::GetTable<LionCharacterTable>()->GetData(CharacterOf(key)) : nullptr;
  std::string state, bonuses;
  if (character) {
    state = Format("[b]{0} {1}[-]", UIUtil::XLAT(character->name()),
                   key == activeIndex ? Format("[30d78b]({0})[-]", UIUtil::XLAT("Activated"))
                                      : Format("[d25555]({0})[-]", UIUtil::XLAT("NotActivation")));
    // The bonus of the level band is added to each attribute: 500 with an extra 250 is shown as
    // 750. Without a band nothing is added.
    const auto band = lion->GetRoleLvCfg(character->id());
    for (const auto& bonus : character->attribute().attributes()) {
      const auto row = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(bonus.name());
      // Attributes without a table row and the two power entries are left out.
      if (!row || row->index() == "Power" || row->index() == "LionPower") continue;
      const std::string amount = UIUtil::GetAttrString(row->index(), bonus.value() + (band ? band->extraadd() : 0));
      bonuses += (bonuses.empty() ? "" : " ") +
                 LocalizationMgr::ConcatLanguageText("{0} {1}", ToColor(UIUtil::XLAT(row->name()), "f5f0b7"),
                                                     ToColor(amount, "30d78b"));
    }
  }
  Trans()["selectedDesc/typeStateLabel"].SetText(state);
  Trans()["selectedDesc/typeDesc"].SetText(bonuses);
}

void LionMainWnd::OnSwitch(int key) {
  HOTFIX(this, key);
  // The present character yields no target, and neither does an id without a row, so both end at
  // the test below.
  const auto target =
      key == activeIndex ? nullptr : TableDataMgr::GetTable<LionCharacterTable>()->GetData(CharacterOf(key));
  if (!target || Net::IsOpen<PB::Proto::LionChangecharacterReq>()) return;
  // Nothing is sent yet: the request is wrapped in an action that goes along with the
  // confirmation. It holds a copy of the id and so does not rely on the table row later.
  AppFacade::Instance()->SendNotification(
      NotifyPublic::USE_ITEM_SUB_ENSURE, changeRolePropId,
      Action([id = target->id()] { LionProxy::Instance()->SendLionChangeRoleReq(id); }));
  // Follows the notification, so that this question replaces the popup's own text. A translation
  // without "{0}" gets the name added after a colon.
  const std::string question = UIUtil::XLAT("CharacterChangeDesc"), name = UIUtil::XLAT(target->name());
  UseItemSubEnsureMediator::Instance()->ResetDesc(question.find("{0}") == std::string::npos ? question + ":" + name
                                                                                            : Format(question, name));
}

// ---- when it opens ----

LionMainMediator::LionMainMediator() {
  On(CityNotifyPublic::WB_CHA_KAN_SHI_ZI, &LionMainMediator::OpenWindow);
  On(LionNotifyPublic::RefreshLionMain, &LionMainMediator::RefreshView);
}

void LionMainMediator::OpenWindow() {
  HOTFIX(this);
  OpenOnce(GameDefine::UIPathDefine::LionMainWindow, UIMgr::Layer::UI);
  // Also runs when the window was open already, so opening it again brings the values up to date.
  RefreshView();
}

void LionMainMediator::RefreshView() {
  HOTFIX(this);
  // Without an open window the notification is ignored; the next opening reads the lion afresh.
  if (View()) View()->Refresh();
}

}  // namespace KorvGame
