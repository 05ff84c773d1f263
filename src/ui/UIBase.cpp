/*
 * Gives windows their common life: finding nodes, showing, hiding, closing, stepping back, titles,
 * help button and sounds. Created runs OnInit and then OnInitEvent; full screens and popups set
 * their type before that and add a mask after it. Buttons registered with AddWayOut are what
 * StepBack tries first, through PressWayOut. Full screens and popups close by asking UIMgr to pop
 * them from the UI layer.
 */
#include "ui/UIBase.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "ui/AudioManager.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseCalls.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

// Covers the target and a little beyond; touches on it reach nothing below.
Widget* AddMask(SceneObject* window, SceneObject* target) {
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(UIFramePath::UIMask, LoadType::Resources);
  if (!asset) return nullptr;
  SceneObject* mask = asset->Copy(window);
  auto* widget = mask->GetOrAdd<Widget>();
  // The mask is a child of the window but stretches over the target, which for a popup is the
  // whole interface root.
  widget->SetAnchors(target, -2, -2, 2, 2);
  // Lies behind the window's widgets of depth 0 and above, so it doesn't cover them.
  widget->SetDepth(-1);
  return widget;
}

void LeadOut(SceneObject* button) {
  if (auto* area = button->Get<TouchArea>()) area->leadsOut = true;
}

const Script::Expose<FindNoder> kScript = Script::Expose<FindNoder>("Trans", &FindNoder::Trans);

}  // namespace

KORV_BASE_CALL(FindNoder, Created)
KORV_BASE_CALL(FindNoder, OnInitEvent)
KORV_BASE_CALL(UIBase, OnInit)
KORV_BASE_CALL(UIBase, OnShow)
KORV_BASE_CALL(UIBase, OnHide)
KORV_BASE_CALL(UIBase, OnPreClose)
KORV_BASE_CALL(UIBase, OnCreate)
KORV_BASE_CALL(UIBase, InitHelp)
KORV_BASE_CALL(UIBase, StepBack)
KORV_BASE_CALL(UIFullScreen, Created)
KORV_BASE_CALL(UIFullScreen, OnBackBtnClick)
KORV_BASE_CALL(UIFullScreen, OnCloseBtnClick)
KORV_BASE_CALL(UIFullScreen, SetTitleName)
KORV_BASE_CALL(UIPopup, Created)
KORV_BASE_CALL(UIPopup, OnMaskClick)
KORV_BASE_CALL(UIPopup, StepBack)

KORV_COMPONENT(UIBase)

UITransContainer& FindNoder::Trans() {
  HOTFIX(this);
  // Made at the first use, so a root given earlier through SetTrans is kept.
  if (!_trans) _trans = std::make_unique<UITransContainer>(Object());
  return *_trans;
}

void FindNoder::Created() {
  HOTFIX(this);
  // Nodes come first, because OnInitEvent may bind events to what OnInit found.
  OnInit();
  OnInitEvent();
}

void UIBase::Settings(Fields& fields) {
  fields("mUIType", mUIType, {"None", "Full", "Popup", "Toast"});
}

void UIBase::Show() {
  HOTFIX(this);
  // A second Show in a row does nothing, so OnShow runs once for each change. Only the window's
  // own switch counts: under a hidden parent it still passes for shown.
  if (Object()->ActiveSelf()) return;
  Object()->SetActive(true);
  OnShow();
}

void UIBase::Hide() {
  HOTFIX(this);
  if (!Object()->ActiveSelf()) return;
  Object()->SetActive(false);
  OnHide();
}

void UIBase::Relay(std::string_view button, const Notice<>& event) {
  HOTFIX(this, button, event);
  // The event is captured by value, since the click comes long after this call has returned.
  Trans()[button].SetOnClick({this, [this, event] { Broadcast(event); }});
}

void UIBase::Close() {
  HOTFIX(this);
  // Must run before Destroy: a Mediated window broadcasts PreClose here, while its object still
  // exists.
  OnPreClose();
  Object()->Destroy();
}

bool UIBase::StepBack() {
  HOTFIX(this);
  // A full screen or popup takes the step even when no button could be pressed; the types None and
  // Toast then return false and leave it to what lies below.
  return PressWayOut() || mUIType == UIType::Full || mUIType == UIType::Popup;
}

void UIBase::AddWayOut(std::string_view button) {
  HOTFIX(this, button);
  // The path is kept even if the node isn't there yet, as PressWayOut looks it up anew each time.
  waysOut_.emplace_back(button);
  if (SceneObject* node = Object()->Find(button)) LeadOut(node);
}

bool UIBase::PressWayOut() {
  HOTFIX(this);
  // Goes in the order of registration. BindTitleBar adds back before close, so back wins while
  // both are visible; a missing or hidden button is passed over.
  for (const std::string& path : waysOut_) {
    SceneObject* button = Object()->Find(path);
    if (!button || !button->ActiveInHierarchy()) continue;
    UITransEvent::Get(button)->OnClick();
    return true;
  }
  return false;
}

// The button stands near the window's upper left corner, beside the title.
void UIBase::InitHelp(const std::string& pathName) {
  HOTFIX(this, pathName);
  const auto links = TableDataMgr::GetTable<PB::Table::AIHelpLinkTable>();
  if (!links->IsShowAIHelp(pathName)) return;
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Panel/Help/HelpBtn");
  if (!asset) return;
  SceneObject* button = asset->Copy(Object());
  ComUtil::AttachIdentity(Object(), button);
  if (auto* sprite = button->Get<Sprite>()) {
    sprite->SetDepth(100);
    SceneObject* window = Object();
    const int width = sprite->Width(), height = sprite->Height();
    // Puts the button's centre 178 right of the window's left edge and 33 below its top. At 60 by
    // 50 it spans 148 to 208 across and -58 to -8 from the top.
    const int left = 178 - width / 2, bottom = -33 - height / 2;  // it stays there when the window's height changes
    sprite->SetAnchors({.left = {window, 0, left},
                        .right = {window, 0, left + width},
                        .bottom = {window, 1, bottom},
                        .top = {window, 1, bottom + height}});
  }
  UITransEvent::Get(button)->onClick.Set({this, [pathName] {
                                            const auto row = TableDataMgr::GetTable<PB::Table::AIHelpLinkTable>();
                                            // The table is asked again at the tap, before the row
                                            // is read. With no OpenHelpPage filled in, the tap
                                            // does nothing.
                                            if (row->IsShowAIHelp(pathName) && OpenHelpPage)
                                              OpenHelpPage(row->GetDataByPath(pathName)->uipath());
                                          }});
}

void UIBase::PlaySoundOpenWindow(UIBase* uibase) {
  HOTFIX(this, uibase);
  // The names must match the window objects' names exactly; renaming an object changes its sound.
  const std::string& name = uibase->Object()->Name();
  auto* audio = AudioManager::Instance();
  if (name == "LionSkillUpgrade Popup") audio->PlaySound(GameSoundEnum::CITY_LION_SKILL_ASSIGN);
  if (name == "UpgradePrompt Panel") audio->PlaySound(GameSoundEnum::HERO_LEVEL_UP);
  if (name == "Logo Panel" || name == "ResHotFix Panel") return;
  if (uibase->mUIType == UIType::Full) audio->PlaySound(GameSoundEnum::CITY_CLICK);
}

void UIBase::PlaySoundCloseWindow(UIBase* uibase) {
  HOTFIX(this, uibase);
  if (uibase->mUIType == UIType::Full) AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_CLICK);
}

void UIFullScreen::Settings(Fields& fields) {
  UIBase::Settings(fields);
  fields("useMask", useMask);
}

void UIFullScreen::Created() {
  HOTFIX(this);
  // Set before the base runs OnInit, so a subclass finds its type there already.
  mUIType = UIType::Full;
  FindNoder::Created();
  if (useMask) AddMask(Object(), Object());
}

void UIFullScreen::BindTitleBar(const std::string& bar) {
  HOTFIX(this, bar);
  // "Top" leads to "Top/BackButton" and "Top/CloseButton".
  BindTitleBar(bar + "/BackButton", bar + "/CloseButton");
}

void UIFullScreen::BindTitleBar(std::string_view back, std::string_view close) {
  HOTFIX(this, back, close);
  Trans()[back].SetOnClick({this, &UIFullScreen::OnBackBtnClick});
  Trans()[close].SetOnClick({this, &UIFullScreen::OnCloseBtnClick});
  AddWayOut(back);
  AddWayOut(close);
}

void UIFullScreen::OnBackBtnClick() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

void UIFullScreen::OnCloseBtnClick() {
  HOTFIX(this);
  AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_CLICK);
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN);
}

void UIFullScreen::SetTitleName(std::string_view title, const std::string& key) {
  HOTFIX(this, title, key);
  // An empty path, a missing node and a node without a label all end in the same log entry.
  UITransform* node = title.empty() ? nullptr : Trans().Find(title);
  if (Label* label = node ? node->label() : nullptr)
    label->SetText(UIUtil::XLAT(key, true, true));
  else
    Debuger::LogError("UIBase Title UILabel Is Null");
}

void UIPopup::Created() {
  HOTFIX(this);
  mUIType = UIType::Popup;
  FindNoder::Created();
  // Unlike a full screen's mask, this one has a click handler and is marked as leading out.
  if (Widget* mask = AddMask(Object(), UIMgr::Instance()->uiRoot())) {
    UITransEvent::Get(mask->Object())->onClick.Set({this, &UIPopup::OnMaskClick});
    LeadOut(mask->Object());
  }
}

void UIPopup::OnMaskClick() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

bool UIPopup::StepBack() {
  HOTFIX(this);
  // OnMaskClick is virtual, so a popup that closes itself in another way does so here too.
  if (!PressWayOut()) OnMaskClick();
  return true;
}

void UIPopup::SetPopUpTitle(const std::string& key) {
  HOTFIX(this, key);
  SetPopUpTitle(LabelPopUpTitle, key);
}
void UIPopup::SetPopUpTitleText(const std::string& text) {
  HOTFIX(this, text);
  // Only this form makes the text bold and upper case; the one with a path shows its text as it
  // comes.
  SetPopUpTitleText(LabelPopUpTitle, LanguageTag::ToUpper(UIUtil::GetBoldBBCodeString(text)));
}
void UIPopup::SetPopUpTitle(std::string_view title, const std::string& key) {
  HOTFIX(this, title, key);
  SetPopUpTitleText(title, UIUtil::XLAT(key));
}
void UIPopup::SetPopUpTitleText(std::string_view title, const std::string& text) {
  HOTFIX(this, title, text);
  if (title.empty()) return Debuger::LogError("UIBase Title Path Is Null");
  Trans()[title].SetText(text);
}

}  // namespace KorvGame
