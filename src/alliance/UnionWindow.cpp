/*
 * Helpers that the alliance's windows share: they lead a tap on a player to the right detail
 * window, build the bracketed alliance name, and read or rewrite input fields. The translation
 * class keeps one text, its translation once that has come, and the flags that decide which of the
 * two is drawn. Show has to run first, because it sets the label and the text that Switch and Draw
 * work on.
 */
#include "alliance/UnionWindow.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "model/social/ChatMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

void ShowLordDetail(int playerId) {
  if (UserDataMgr::Instance()->IsSelf(playerId))
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LORD_DETAIL_WIN, playerId);
  else
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, playerId);
}

std::string UnionFullName(const std::string& shortName, const std::string& name) {
  return Format("({0}){1}", EscapeMarkup(shortName), EscapeMarkup(name));
}

void Retype(const UITransform& input, const std::string& text) {
  if (Input* field = input.input(); field && field->Value() != text) field->SetSilently(text);
}

std::string TypedIn(const UITransform& input) {
  const Input* field = input.input();
  return field ? field->Value() : "";
}

void UnionFullScreen::InitTitleBar(const std::string& top, const std::string& titleKey) {
  HOTFIX(this, top, titleKey);
  SetTitleName(top + "/NameLabel", titleKey);
  BindTitleBar(top);
}

void UnionTranslation::Show(const UITransform& label, const std::string& text) {
  HOTFIX(this, label, text);
  // Cancelled before the new text is set, so that an answer to the old request is not taken for
  // this text.
  ticket_.Cancel();
  label_ = label;
  toTranslate = text;
  isAsked_ = beTranslateInit = showTranslate = false;
  Draw();
}

void UnionTranslation::Switch(Action shown) {
  HOTFIX(this, shown);
  if (beTranslateInit) {
    showTranslate = !showTranslate;
    Draw();
    return shown();
  }
  // One request at a time: exchange returns the old value, so a second tap during the wait ends
  // here.
  if (std::exchange(isAsked_, true)) return;
  ChatMgr::Instance()->TransAsync(toTranslate, {ticket_.Current(), [this, shown](const std::string& result) {
                                                  isAsked_ = false;
                                                  if (result.empty()) return;  // the next tap asks again
                                                  translateResult = result;
                                                  beTranslateInit = true;
                                                  // With the result stored, this call takes the first
                                                  // branch: showTranslate goes from false to true, the
                                                  // label is redrawn and shown runs.
                                                  Switch(shown);
                                                }});
}

void UnionTranslation::Draw() {
  HOTFIX(this);
  if (label_) label_.SetText(EscapeMarkup(showTranslate ? translateResult : toTranslate));
}

}  // namespace KorvGame
