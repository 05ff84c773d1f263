// What is picked instead of typed: the alliance's banner, and its language.

#include <cmath>

#include "alliance/manage/UnionSettingMediator.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "util/ComUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// ---- the banner ----

// A carousel without end. The first flag that comes to the middle is the chosen one, whatever the alliance flies now.
class UnionSetFlagPopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<std::string> OnConfirm{"OnConfirm"};  // the flag's sprite

  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["bg/title"], "Banner", CaptionStyle::Bold);
    Caption(Trans()["bg/confirmBtn"], "Confirm", CaptionStyle::BoldCapitals);
    Caption(Trans()["bg/cancelBtn"], "Cancel", CaptionStyle::BoldCapitals);
    Trans()["bg/confirmBtn"].SetOnClick({this, [this] { Broadcast(OnConfirm, Trans()["bg/chosenSpr"].spriteName()); }});
    // The qualified call runs the base class's handler. Going through the virtual call would land
    // in the empty OnMaskClick below, and Cancel would do nothing.
    Trans()["bg/cancelBtn"].SetOnClick({this, [this] { UIPopup::OnMaskClick(); }});
    AddWayOut("bg/cancelBtn");
    Trans()["bg/leftBtn"].SetOnClick({this, [this] { Turn(-1); }});
    Trans()["bg/rightBtn"].SetOnClick({this, [this] { Turn(1); }});
    // The buttons are already wired by now, so a popup without its grid can still be cancelled; it
    // merely lacks the carousel.
    SceneObject* flags = Trans()[grid].gameObject();
    if (!flags) return;
    flags->GetOrAdd<CenterOnChild>()->onPicked.Add({this, &UnionSetFlagPopup::OnCenter});
    flags->GetOrAdd<WrapContent>()->onFill.Add({this, &UnionSetFlagPopup::OnFill});
  }
  // Left empty on purpose, so that a tap beside the popup does not throw the choice away.
  void OnMaskClick() override { HOTFIX(this); }

  // Flags grow towards the middle.
  void Updated() override {
    HOTFIX(this);
    // The fall is (0.6 - 0.2) / 250 = 0.0016 per unit. A flag in the middle has scale 0.6, its
    // neighbour 180 units away has 0.6 - 0.288 = 0.312, and one 250 units away has 0.2.
    constexpr float kTolerance = 0.001f, kFallPerUnit = (maxScale - minScale) / 250;
    SceneObject *flags = Trans()[grid].gameObject(), *view = Trans()[scrollView].gameObject();
    if (!flags || !view) return;
    // The view's object moves while its clip stays in the middle of the popup.
    const float middle = -view->LocalPosition().x - flags->LocalPosition().x;
    for (SceneObject* flag : flags->Children()) {
      const float scale = maxScale - kFallPerUnit * std::abs(flag->LocalPosition().x - middle);
      // The tolerance spares flags that have not moved a write on each update; a resting carousel
      // changes nothing.
      if (std::abs(flag->LocalScale().x - scale) >= kTolerance) flag->SetLocalScale({scale, scale, scale});
    }
  }

 private:
  static constexpr const char *scrollView = "bg/scrollView", *grid = "bg/scrollView/grid";
  // Must stay a single digit: the sprite name puts a fixed 0 before the number, and OnCenter and
  // Turn read the number back from the last character alone.
  static constexpr int flagCount = 4;
  static constexpr float itemOffset = 180, maxScale = 0.6f, minScale = 0.2f, kSpring = 8;

  // Maps any place on the endless strip to one of the four sprites. In C++ the remainder keeps the
  // sign, hence the added flagCount: place -1 gives -1, then 3, then the name ending in 04, while
  // place 4 gives 0 and the name ending in 01.
  static std::string FlagAt(int place) {
    HOTFIX(place);
    return Format("TY_QiZhi0{0}", (place % flagCount + flagCount) % flagCount + 1);
  }
  void OnFill(SceneObject* flag, int slot, int realIndex) {
    HOTFIX(this, flag, slot, realIndex);
    UITransform(flag).SetSpriteName(FlagAt(realIndex));
  }
  // Keeps the buttons in step with dragging. The position is taken from the spring's target and
  // not from where the view is at the moment, so the next Turn counts from the place the view will
  // come to rest. The sprite name must already be set, which OnFill does.
  void OnCenter(SceneObject* flag) {
    HOTFIX(this, flag);
    const std::string sprite = UITransform(flag).spriteName();
    curPos = Trans()[scrollView].gameObject()->GetOrAdd<SpringMover>()->target;
    curIndex = sprite.back() - '0';
    Trans()["bg/chosenSpr"].SetSpriteName(sprite);
  }
  // Moves one flag on without waiting for the spring. Since curPos holds the goal, two quick taps
  // to the right add up to -360. The index counts from 1 and FlagAt from 0, hence the -1: from
  // flag 4 a step right asks for place 4 and gives flag 1, and from flag 1 a step left asks for
  // place -1 and gives flag 4.
  void Turn(int by) {
    HOTFIX(this, by);
    const std::string sprite = FlagAt(curIndex - 1 + by);
    curPos.x -= by * itemOffset;
    curIndex = sprite.back() - '0';
    Trans()["bg/chosenSpr"].SetSpriteName(sprite);
    SpringMover::Begin(Trans()[scrollView].gameObject(), curPos, kSpring);
  }

  // Number of the chosen flag, 1 to flagCount; 0 until one has been centred or turned to.
  int curIndex = 0;
  Vec3 curPos;  // where the view is going
};
KORV_COMPONENT(UnionSetFlagPopup)

class UnionSetFlagMediator : public UnionSettingMediator<UnionSetFlagMediator, UnionSetFlagPopup> {
 public:
  UnionSetFlagMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETFLAG_POPUP, &UnionSetFlagMediator::OpenWindow);
    On(UnionReply::FlagSaved, &UnionSetFlagMediator::OnOkBtnResp);
  }

 private:
  void OnOkBtnResp() {
    HOTFIX(this);
    CloseWithToast("ModifyFlagSuccess");
  }
  void OpenWindow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetFlagPopup, UIMgr::Layer::UI))
      Hear(UnionSetFlagPopup::OnConfirm, &UnionSetFlagMediator::OnConfirm);
  }
  void OnConfirm(const std::string& sprite) {
    HOTFIX(this, sprite);
    // The server is sent only the last two characters, for example "03". A shorter name is
    // dropped, because size() - 2 is unsigned and would wrap to a huge position, at which substr
    // throws. The popup stays open until FlagSaved arrives.
    if (sprite.size() >= 2)
      UnionProxy::Instance()->SendUnionAttrModifyReq(UnionAttrType::FLAG, sprite.substr(sprite.size() - 2));
  }
};
KORV_MEDIATOR(UnionSetFlagMediator)

// ---- the language ----

// A tap changes it at once. The menu keeps its entry hidden.
class UnionSetLanguagePopup : public Mediated<UIPopup> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["bg/title"], "UpdateLanguage", CaptionStyle::Bold);
    Caption(Trans()["bg/noticeLbl"], "ExchangeLanguage");
  }
  // Builds the list anew from the language table, so it may be called again on an open popup. The
  // language passed in is the id of the one in use.
  void SetView(int language) {
    HOTFIX(this, language);
    SceneObject *pattern = Trans()["bg/item"].gameObject(), *grid = Trans()["bg/scrollView/grid"].gameObject();
    if (!pattern || !grid) return;
    // The member is emptied before the loop, so the numbering of the new rows starts from item0
    // again. Old rows are hidden first and then destroyed, so none can be seen beside its
    // replacement.
    for (const Ref<SceneObject>& old : std::exchange(_items, {})) {
      old->SetActive(false);
      old->Destroy();
    }
    for (auto& row : TableDataMgr::GetTable<LanguageTypeTable>()->GetAllData()) {
      SceneObject* node = pattern->Copy(grid);
      ComUtil::AttachIdentity(grid, node);
      node->SetName(Format("item{0}", _items.size()));
      node->SetActive(true);
      _items.push_back(node);
      const UITransform item(node);
      item["Label"].SetText(row->name());
      // The row's id travels with the click, so SetCheckedLanguage needs no lookup from the tapped
      // object back to the table.
      item.AddClickEx({this, &UnionSetLanguagePopup::SetCheckedLanguage}, row->id());
      if (row->id() != language) continue;
      UIUtil::SetUIColor<Widget>(node, {0, 0, 0, 1});
      item["Label"].SetColor({1, 1, 1, 1});  // black letters can't be read on grey
      // The language in use cannot be tapped, so no request goes out for a change that changes
      // nothing.
      UIUtil::SetBoxCollider(node, false);
    }
    Nodes::LayOut(Trans()["bg/scrollView/grid"]);
  }

 private:
  // Only asks. The marked row does not move here; the popup closes when LanguageSaved comes back.
  void SetCheckedLanguage(SceneObject* item, int language) {
    HOTFIX(this, item, language);
    UnionProxy::Instance()->SendUnionAttrModifyReq(UnionAttrType::LANG, std::to_string(language));
  }

  // The copies made from the pattern, kept so that the next SetView can remove them.
  std::vector<Ref<SceneObject>> _items;
};
KORV_COMPONENT(UnionSetLanguagePopup)

class UnionSetLanguageMediator : public WindowMediator<UnionSetLanguageMediator, UnionSetLanguagePopup> {
 public:
  UnionSetLanguageMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETLANGUAGE_POPUP, &UnionSetLanguageMediator::OpenUnionSetLanguagePopup);
    On(UnionReply::LanguageSaved, &UnionSetLanguageMediator::OnCheckedLanguageResp);
  }

 private:
  void OnCheckedLanguageResp() {
    HOTFIX(this);
    ToastOfKey("UpdateLanguageSuccess");
    ActiveColse();
  }
  void OpenUnionSetLanguagePopup() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::UnionSetLanguagePopup, UIMgr::Layer::UI);
    // Runs whatever OpenOnce returned, so a popup that is already there is refilled with the
    // current language too.
    if (View()) View()->SetView(UnionDataMgr::Instance()->Info().lang());
  }
  void ActiveColse() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(UnionSetLanguageMediator)

}  // namespace KorvGame
