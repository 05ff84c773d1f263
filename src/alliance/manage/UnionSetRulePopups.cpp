// Who may join, and what the five grades are called.

#include <climits>

#include "alliance/manage/UnionSettingMediator.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

// ---- recruiting ----

// Empty until the server has told the conditions.
class UnionSetConditionPopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<int, int, int> saveBtn{"bg/saveBtn"};  // castle, power, and 1 for an open door
  // Bounds of the castle level. The lower one serves for the power as well, and the mediator tests
  // the upper one again before sending.
  static constexpr int minNumber = 0, maxNumber = 30;

  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["bg/title"], "ModifyAffiliateRecruitment", CaptionStyle::Bold);
    Caption(Trans()["bg/castleLbl"], "CastleRequest");
    Caption(Trans()["bg/powerLbl"], "WarfareRequirements");
    Caption(Trans()["bg/openLbl"], "OpenRecruitment");
    Caption(Trans()["bg/explainLbl"], "SaveRecruitment");
    Caption(Trans()[saveBtn.name], "Save", CaptionStyle::BoldCapitals);
    InitNumber(castleInput, maxNumber, &UnionSetConditionPopup::currentCityLevel);
    InitNumber(powerInput, INT_MAX, &UnionSetConditionPopup::currentPower);
    // Only the tick changes here; the server learns of it with the next save.
    Trans()["bg/openBtn"].SetOnClick({this, [this] { Trans()[tick].SetActiveSelf(!Trans()[tick].activeSelf()); }});
    Trans()[saveBtn.name].SetOnClick({this, &UnionSetConditionPopup::OnSave});
  }
  // Stores the server's values as well as showing them, because the inputs and OnSave fall back on
  // them. The flag is turned round: the tick means that anyone may join, checkApply that joining
  // needs approval. So checkApply true hides the tick.
  void SetView(int cityLevel, int power, bool checkApply) {
    HOTFIX(this, cityLevel, power, checkApply);
    Retype(Trans()[castleInput], std::to_string(currentCityLevel = cityLevel));
    Retype(Trans()[powerInput], std::to_string(currentPower = power));
    Trans()[tick].SetActiveSelf(!checkApply);
  }

 private:
  static constexpr const char *castleInput = "bg/castleInput", *powerInput = "bg/powerInput", *tick = "bg/openBtn/tick";

  // A number is kept within its bounds; anything else gives way to the server's when the input is entered again.
  void InitNumber(const char* input, int most, int UnionSetConditionPopup::*current) {
    HOTFIX(this, input, most, current);
    // While typing, only a readable number is corrected: in the castle field 45 becomes 30, -5
    // becomes 0, and 12 is left alone. Text that is no number is not touched, otherwise the player
    // could not empty the field to type a new value.
    Trans()[input].SetInputOnChange({this, [this, input, most] {
                                       if (int number = 0; StrUtil::ReadInt(TypedIn(Trans()[input]), number) &&
                                                           (number <= minNumber || number >= most))
                                         Retype(Trans()[input], std::to_string(std::clamp(number, minNumber, most)));
                                     }});
    // The pointer to member is read when the field is selected and not when the handler is made,
    // so it yields what the latest SetView stored.
    Trans()[input].SetOnSelect({this, [this, input, current] {
                                  if (int number = 0; !StrUtil::ReadInt(TypedIn(Trans()[input]), number))
                                    Retype(Trans()[input], std::to_string(this->*current));
                                }});
  }
  // The two fields fail differently. An unreadable power stops the save with a message, while an
  // unreadable castle level quietly becomes the last one from the server: an empty castle field
  // with 12 stored and a power of 5000 broadcasts 12 and 5000.
  void OnSave() {
    HOTFIX(this);
    int cityLevel = 0, power = 0;
    if (!StrUtil::ReadInt(TypedIn(Trans()[powerInput]), power))
      return UIMgr::Instance()->Toast(Format(UIUtil::XLAT("ZhanLiExceedsMaximum"), INT_MAX));
    if (!StrUtil::ReadInt(TypedIn(Trans()[castleInput]), cityLevel)) cityLevel = currentCityLevel;
    Broadcast(saveBtn, cityLevel, power, Trans()[tick].activeSelf() ? 1 : 0);
  }

  // What the server last told; both are 0 until the first SetView.
  int currentCityLevel = 0, currentPower = 0;
};
KORV_COMPONENT(UnionSetConditionPopup)

class UnionSetConditionMediator : public UnionSettingMediator<UnionSetConditionMediator, UnionSetConditionPopup> {
 public:
  UnionSetConditionMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETCONDITION_POPUP, &UnionSetConditionMediator::OpenWindow);
    On(UnionReply::ConditionSaved, &UnionSetConditionMediator::OnSaveBtnResp);
    On(UnionReply::Requirement, &UnionSetConditionMediator::RefreshSetConditionPopup);
  }

 private:
  void OnSaveBtnResp() {
    HOTFIX(this);
    CloseWithToast("ModifyUnionSettingsSuccess");
  }
  void OpenWindow() {
    HOTFIX(this);
    // The conditions are asked for on each opening. They come back through Requirement, and
    // RefreshSetConditionPopup fills the fields then.
    UnionProxy::Instance()->SendCurRequirementReq();
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetConditionPopup, UIMgr::Layer::UI))
      Hear(UnionSetConditionPopup::saveBtn, &UnionSetConditionMediator::OnSaveBtn);
  }
  void RefreshSetConditionPopup(int cityLevel, int power, bool checkApply) {
    HOTFIX(this, cityLevel, power, checkApply);
    // The answer may come after the player has closed the popup, so the view is tested first.
    if (View()) View()->SetView(cityLevel, power, checkApply);
  }
  void OnSaveBtn(const int& cityLevel, const int& power, const int& isOpen) {
    HOTFIX(this, cityLevel, power, isOpen);
    // A value out of bounds sends nothing and leaves the popup open. The comparison with 0 turns
    // the tick's meaning back into the server's: an open door of 1 goes out as false, no approval
    // needed.
    if (cityLevel <= UnionSetConditionPopup::maxNumber && power >= 0)
      UnionProxy::Instance()->SendConditionModifyReq(cityLevel, power, isOpen == 0);
  }
};
KORV_MEDIATOR(UnionSetConditionMediator)

// ---- the grades' titles ----

class UnionSetAppellationPopup : public Mediated<UIPopup> {
 public:
  using Titles = std::vector<PB::Proto::AttrKVString>;
  // The notice's name is also the path of the button that raises it, so renaming the node in the
  // layout means changing it here.
  static constexpr Notice<Titles> okBtn{"bgSprite/okBtn"};

  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()["bgSprite/title"], "ModifyTitle", CaptionStyle::Bold);
    Caption(Trans()["bgSprite/noticeLbl"], "NewNameNum");
    Caption(Trans()[okBtn.name], "Modify", CaptionStyle::BoldCapitals);
    Trans()[okBtn.name].SetOnClick({this, &UnionSetAppellationPopup::OnOk});
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade) {
      RowOf(grade)["Label"].SetText(LocalizationMgr::ConcatLanguageText(
          "{0}{1}", UnionDataMgr::UnionnNormalGradeCallChange(grade, ""), UIUtil::XLAT("Title")));
      // The five inputs share one handler, since whether the button may be pressed depends on all
      // of them together.
      RowOf(grade)["input"].SetInputOnChange({this, &UnionSetAppellationPopup::OnChange});
    }
  }
  void SetView() {
    HOTFIX(this);
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade)
      Retype(RowOf(grade)["input"], UnionDataMgr::Instance()->GetUnionNormalGradeCall(grade));
    // Greyed after the fields are filled: the titles are still those in force, and there is
    // nothing to save until OnChange has approved an edit.
    UIUtil::SetBtnGray(Trans()[okBtn.name], true);
  }

 private:
  // Rows are named from R1 upwards whatever number the enum gives its first grade. This and the
  // loops over the grades rely on the five values following one another.
  UITransform RowOf(int grade) {
    HOTFIX(this, grade);
    return Trans()[Format("bgSprite/R{0}", grade - UnionRGrade::R1 + 1)];
  }
  // Cleans the titles and frees the button only if each has at least two UTF-16 units. " A " is
  // cut to "A", has length 1 and greys the button; "Ab" passes, and so does a single character
  // outside the basic plane, which takes two units.
  void OnChange() {
    HOTFIX(this);
    constexpr int kShortest = 2;
    bool areAllGood = true;
    // Stops at the first title that is too short, as one is enough to grey the button. The rows
    // after it are cleaned by a later change, once the short one has been mended.
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5 && areAllGood; ++grade) {
      const UITransform input = RowOf(grade)["input"];
      const std::string title(StrUtil::Trim(StrUtil::FilterSpecialSymbols(TypedIn(input))));
      // The cleaned text goes back into the field, so the player sees what was measured and OnOk
      // reads the same.
      Retype(input, title);
      areAllGood = Utf16Length(title) >= kShortest;
    }
    UIUtil::SetBtnGray(Trans()[okBtn.name], !areAllGood);
  }
  void OnOk() {
    HOTFIX(this);
    Titles titles;
    // Each title goes out with its grade as the id, and all five are sent even if only one was
    // edited.
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade) {
      titles.emplace_back().set_id(grade);
      titles.back().set_str(TypedIn(RowOf(grade)["input"]));
    }
    Broadcast(okBtn, titles);
  }
};
KORV_COMPONENT(UnionSetAppellationPopup)

class UnionSetAppellationMediator : public UnionSettingMediator<UnionSetAppellationMediator, UnionSetAppellationPopup> {
 public:
  UnionSetAppellationMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETAPPELLATION_POPUP, &UnionSetAppellationMediator::OpenWindow);
    On(UnionReply::GradeNamesSaved, &UnionSetAppellationMediator::OnOkBtnResp);
  }

 private:
  void OnOkBtnResp() {
    HOTFIX(this);
    CloseWithToast("ModifyTitleSuccess");
  }
  void OpenWindow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetAppellationPopup, UIMgr::Layer::UI))
      Hear(UnionSetAppellationPopup::okBtn, &UnionSetAppellationMediator::OnOkBtn);
    // Outside the condition, so each request to open puts the current titles back into the fields,
    // also when OpenOnce returned false.
    if (View()) View()->SetView();
  }
  void OnOkBtn(const UnionSetAppellationPopup::Titles& typed) {
    HOTFIX(this, typed);
    auto titles = typed;
    // Works on a copy because the notice hands over a const list. The trimmed text is made into a
    // string of its own before set_str replaces the text it was cut from.
    for (auto& title : titles) title.set_str(std::string(StrUtil::Trim(title.str())));
    UnionProxy::Instance()->SendModifyNormalGradeNameReq(titles);
  }
};
KORV_MEDIATOR(UnionSetAppellationMediator)

}  // namespace KorvGame
