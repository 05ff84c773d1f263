// The choice of the game's language. The window also has a section for translating what others write, which is hidden.

#include <algorithm>

#include "assets/PoolMgr.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/NotifyPublic.h"
#include "model/settings/SetDataMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "model/settings/SetProxy.h"
#include "net/SocketController.h"
#include "protocol/Records.pb.h"
#include "settings/SettingsPage.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {
namespace {

// Every window is built anew, and the city with them. While the line is down there is no city to build.
void SwitchLanguageTo(int language) {
  // Nothing is changed without a record or during a reconnect: the player's confirmation then has
  // no effect, and the question has to be answered again later.
  const auto record = SetDataMgr::Instance()->systemSetInfo();
  if (!record || Net::SocketController::Instance()->IsReconnect()) return;
  record->set_using_language(language);
  SetProxy::Instance()->SendSystemSetReq();
  if (Net::SocketController::Instance()->IsReconnect()) return;  // the request has found the line dead
  // The order counts from here on. The type is set first, so that whatever is built afterwards
  // finds the new language; then the open windows go, then the pool, which also covers rows that
  // the closing windows give back; the city comes last.
  LocalizationMgr::SetType(LanguageType(language));
  UIMgr::Instance()->CloseAll();
  ObjectPool::PoolMgr::Instance()->DestroyPool(PoolType::UI);  // parked rows keep their captions
  AppFacade::Instance()->SendNotification(NotifyPublic::GoToCity);
}

}  // namespace

// One row of the language list. A press asks for confirmation first, and only the confirmation
// leads to SwitchLanguageTo.
class LanguageItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &LanguageItem::OnItemBtn});
  }
  void Enabled() override {
    HOTFIX(this);
    // Heard from Enabled until Disabled, so a row that is disabled doesn't redraw itself.
    heard_.Add(SetNotifyPublic::UPDATE_LANGUAGE_ITEM, {this, &LanguageItem::UpdateBtn});
  }
  void Disabled() override {
    HOTFIX(this);
    heard_.Clear();
  }
  void UpdateView(const LanguageTypeTable::Row& row) {
    HOTFIX(this, row);
    // Both fields must be set before UpdateBtn, which compares the id and shows the name. Rows
    // come from a pool and may have shown another language before, so each call replaces both.
    languageIndex = row->id();
    language = row;
    UpdateBtn();
  }

 private:
  std::string GetLanguageName() const {
    HOTFIX(this);
    return language ? language->name() : "";  // labels join the letters of Arabic and Persian
  }
  void UpdateBtn() {
    HOTFIX(this);
    // Gray marks the language in use. If the current type is 2, the row with id 2 turns gray and
    // the others don't.
    UIUtil::SetBtnGray(Trans().Root(), languageIndex == int(LocalizationMgr::Type()));
    Trans()["Label"].SetText(UIUtil::GetBoldBBCodeString(GetLanguageName()));
  }
  void OnItemBtn() {
    HOTFIX(this);
    // The handler gets a copy of the id and no pointer to this row. The switch closes all windows
    // and empties the pool that the row came from, so the row may be gone while SwitchLanguageTo
    // is still at work.
    UIMgr::Instance()
        ->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("SwitchLanguageCaveat"), GetLanguageName()), UIUtil::XLAT("Prompt"),
                 MB::COMMON)
        .OnConfirm([chosen = languageIndex] { SwitchLanguageTo(chosen); });
  }

  // The id of the table row, which doubles as the value of LanguageType: UpdateBtn compares it
  // with the current type, and SwitchLanguageTo casts it to one. It is -1 until UpdateView has
  // run.
  int languageIndex = -1;
  LanguageTypeTable::Row language;
  Subscriptions heard_;
};
KORV_COMPONENT(LanguageItem)

// ---- the hidden section ----

// Whether one language is translated.
class TranslateSliderItem : public SettingSwitchItem {
 public:
  void Enabled() override {
    HOTFIX(this);
    heard_.Add(SetNotifyPublic::UPDATE_LANGUAGE_TRANSLATE_ITEM, [this] { UpdateView(); });
  }
  void Disabled() override {
    HOTFIX(this);
    heard_.Clear();
  }
  void UpdateView(int languageType) {
    HOTFIX(this, languageType);
    // Stored before anything is drawn, since the other UpdateView works on this field when the
    // notification comes. If the table has no row for the type, the title is left as it is, but
    // the switch is still drawn.
    type = languageType;
    if (const auto row = TableDataMgr::GetTable<LanguageTypeTable>()->GetData(type))
      Trans()["title"].SetText(row->name());
    OnOrOff(type);
  }
  // Follows the switch for all languages.
  void UpdateView() {
    HOTFIX(this);
    // The common switch overrides the choice for this language: with is_translation at 1 it is set
    // to on, with any other value to off. A list that isn't null also means that there is a
    // record, which is why the next line can use the record without a check.
    if (auto* list = SwitchedOn())
      SettingSwitch::Set(*list, type, SetDataMgr::Instance()->systemSetInfo()->is_translation() == 1);
    OnOrOff(type);
  }
  void UpdateState() {
    HOTFIX(this);
    OnSliderBtn();
  }

 private:
  SettingSwitch::List* SwitchedOn() override {
    HOTFIX(this);
    const auto record = SetDataMgr::Instance()->systemSetInfo();
    // This is the list inside the record and no copy, so a change through the pointer changes the
    // settings themselves. The record owns it; null means that there is no record yet.
    return record ? record->mutable_translation_language() : nullptr;
  }
  Subscriptions heard_;
};
KORV_COMPONENT(TranslateSliderItem)

class LanguageTranslateItem : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["slider"].SetSliderOnChange({this, &LanguageTranslateItem::UseOrDisable});
  }
  void UpdateView(int index) {
    HOTFIX(this, index);
    Trans()["slider"].SetSliderValue(float(index));
    Trans()["title"].SetText("");
  }
  void UseOrDisable() { HOTFIX(this); }
};
KORV_COMPONENT(LanguageTranslateItem)

// ---- the window ----

class LanguageSetWindow : public SettingsPage {
 public:
  static constexpr Notice<> close_wnd{"close_wnd"};

  void OnInit() override;
  void Started() override;
  void UpdateView();
  void UpdateTranslation();
  void OnCloseBtn();

 private:
  void UpdateItem();
  void AddLanguageItem(const LanguageTypeTable::Row& row);
};
KORV_COMPONENT(LanguageSetWindow)

void LanguageSetWindow::OnInit() {
  HOTFIX(this);
  SettingsPage::OnInit();
  UpdateView();
  // Only hides the section. Started still fills in its captions.
  Trans()["translation"].SetActiveSelf(false);
}

void LanguageSetWindow::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Language");
  Trans()["translation/title"].SetText(UIUtil::XLAT("Translation_Txt"));
  Trans()["translation/optionTitle"].SetText(UIUtil::XLAT("TranslationOption", true));
  Trans()["translation/setUpTitle"].SetText(UIUtil::XLAT("TranslationSetUp"));
  Trans()["current/caption"].SetText(UIUtil::XLAT("CurrentLanguage", true) + ":");
  UpdateItem();
}

void LanguageSetWindow::UpdateView() {
  HOTFIX(this);
  // Reads the type that is in force now, so UPDATE_LANGUAGE_VIEW can call this again at any time.
  // A type without a row in the table leaves the name empty.
  const auto row = TableDataMgr::GetTable<LanguageTypeTable>()->GetData(int(LocalizationMgr::Type()));
  Trans()["current/name"].SetText(row ? row->name() : "");
}

void LanguageSetWindow::UpdateItem() {
  HOTFIX(this);
  auto rows = TableDataMgr::GetTable<LanguageTypeTable>()->GetAllData();
  if (rows.empty()) return Debuger::LogError("==>LanguageTypeTable is null");
  // The list follows the ids, whatever the order of the table: 3, 1, 2 is shown as 1, 2, 3. Rows
  // with equal ids would keep the order in which the table gave them.
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->id(); });
  for (auto& row : rows) AddLanguageItem(row);
  // Done once after the last row is in, because a grid can only place the rows that it already
  // has.
  for (const char* grid : {"list/grid", "translation/grid"}) Trans()[grid].grid()->Reposition();
}

void LanguageSetWindow::AddLanguageItem(const LanguageTypeTable::Row& row) {
  HOTFIX(this, row);
  // If the pool has no item to give, this language is left out and the others still appear.
  if (auto* item = TakeFromPool<LanguageItem>("Prefabs/UI/Panel/Set/LanguageItem", Trans()["list/grid"].gameObject()))
    item->UpdateView(row);
}

void LanguageSetWindow::UpdateTranslation() {
  HOTFIX(this);
  const auto record = SetDataMgr::Instance()->systemSetInfo();
  Trans()["translation/switch"].SetSpriteName(SettingSwitch::SpriteOf(record && record->is_translation() == 1));
}

void LanguageSetWindow::OnCloseBtn() {
  HOTFIX(this);
  // The window doesn't close itself. It only says that it wants to, and the mediator, which
  // listens for the notice, closes it in CloseWnd.
  Broadcast(close_wnd);
}

class LanguageSetMediator : public WindowMediator<LanguageSetMediator, LanguageSetWindow> {
 public:
  LanguageSetMediator() {
    On(SetNotifyPublic::SHOW_LANGUAGE_SET_WND, &LanguageSetMediator::OpenWnd);
    On(SetNotifyPublic::UPDATE_LANGUAGE_VIEW, &LanguageSetMediator::UpdateView);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    // The notice is only subscribed to when OpenOnce says yes. A request that it turns down adds
    // no second handler, which would make one press close twice.
    if (OpenOnce("Prefabs/UI/Panel/Set/LanguageSet Panel", UIMgr::Layer::UI))
      Hear(LanguageSetWindow::close_wnd, &LanguageSetMediator::CloseWnd);
  }
  void CloseWnd() {
    HOTFIX(this);
    // Needs no check for the view, since the notice that leads here comes from the view.
    View()->OnBackBtnClick();
  }
  void UpdateView() {
    HOTFIX(this);
    // The notification may arrive while the window isn't open; then there is nothing to redraw,
    // and OnInit reads the type afresh at the next opening.
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(LanguageSetMediator)

}  // namespace KorvGame
