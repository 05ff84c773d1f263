// Founding an alliance. The server first tries the names; the player then confirms the price.

#include <algorithm>

#include "alliance/UnionWindow.h"
#include "model/alliance/UnionProxy.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

// Collects the name, abbreviation and declaration of a new alliance and sends them twice, first as
// a test and then for real. The window broadcasts the text of its inputs; the mediator checks it,
// writes corrected text back, and switches the create button on when both names have passed. A tap
// on that button sends the test. CREATE_UNION_RESP then leads to the gold check and a box with the
// price, and confirming it sends the same stored texts again with the test flag off.
class UnionCreateWindow : public UnionFullScreen {
 public:
  // Each with its input's text. The "call backs" come with Return, and when the focus leaves.
  using Typed = Notice<std::string>;
  static constexpr Typed full_name_change{"full_name_change"}, full_name_call_back{"full_name_call_back"},
      abbr_change{"abbr_change"}, abbr_call_back{"abbr_call_back"}, announcement_change{"announcement_change"},
      commit{"commit"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("bgSpr/Top", "BuildGuild");
    Trans()[nameInput].SetInputOnChange(Teller(nameInput, full_name_change));
    Trans()[nameInput].SetInputOnSubmit(Teller(nameInput, full_name_call_back));
    // Return and loss of focus lead to the same notice, so one edit may be reported twice. The
    // listeners must stand being run again with the same text.
    Trans()[nameInput].SetOnDeselect(Teller(nameInput, full_name_call_back));
    Trans()[shortNameInput].SetInputOnChange(Teller(shortNameInput, abbr_change));
    Trans()[shortNameInput].SetInputOnSubmit(Teller(shortNameInput, abbr_call_back));
    Trans()[shortNameInput].SetOnDeselect(Teller(shortNameInput, abbr_call_back));
    Trans()[announceInput].SetInputOnChange(Teller(announceInput, announcement_change));
    Trans()[createBtn].SetOnClick({this, &UnionCreateWindow::OnCommit});
  }
  void Started() override {
    HOTFIX(this);
    Trans()["bgSpr/createBtn/consumeGoldSpr/consumeGoldLbl"].SetText(
        std::to_string(UnionProxy::Instance()->GetCurConsumeGold()));
    for (auto [path, key] : {std::pair{nameInput, "LetterComposition"},
                             {shortNameInput, "DigitalComposition"},
                             {announceInput, "EnterManifesto"}})
      if (Input* input = Trans()[path].input()) input->SetPlaceholder(UIUtil::XLAT(key));
    Caption(Trans()["bgSpr/nameLbl"], "AllianceName", CaptionStyle::BoldCapitals);
    Caption(Trans()["bgSpr/shortNameLbl"], "AllianceShortName", CaptionStyle::BoldCapitals);
    Caption(Trans()["bgSpr/createBtn/createLbl"], "Create", CaptionStyle::BoldCapitals);
    Caption(Trans()["bgSpr/announce/nameLbl"], "Declaration", CaptionStyle::BoldCapitals);
    // Neither name has been checked yet. From here on the mediator decides, through
    // DetectToChangeButtonState.
    UpdateCreateBtn(false);
  }
  void UpdateNameView(const std::string& name) {
    HOTFIX(this, name);
    Retype(Trans()[nameInput], name);
  }
  void UpdateShortNameView(const std::string& name) {
    HOTFIX(this, name);
    Retype(Trans()[shortNameInput], name);
  }
  void UpdateCreateBtn(bool isOn) {
    HOTFIX(this, isOn);
    if (Button* button = Trans()[createBtn].button()) button->SetOn(isOn);
  }

 private:
  static constexpr const char *nameInput = "bgSpr/nameLbl/nameInput",
                              *shortNameInput = "bgSpr/shortNameLbl/shortNameInput",
                              *announceInput = "bgSpr/announce/announceInput", *createBtn = "bgSpr/createBtn";

  // Keeps the input's path, not its text, so the text is read when the event fires and the
  // listener gets what stands in the box at that moment.
  Action Teller(const char* input, const Typed& event) {
    HOTFIX(this, input, event);
    return {this, [this, input, event] { Broadcast(event, TypedIn(Trans()[input])); }};
  }
  // Below castle level 6 the tap ends in a toast and nothing is broadcast; level 6 itself passes.
  // Only the declaration travels with the notice, because the mediator has already stored the two
  // names from their call backs.
  void OnCommit() {
    HOTFIX(this);
    constexpr int kLeastCastle = 6;
    if (UserDataMgr::Instance()->CastleLv() < kLeastCastle) return ToastOfKey("CreateAlliance_Level_Tips");
    Broadcast(commit, TypedIn(Trans()[announceInput]));
  }
};
KORV_COMPONENT(UnionCreateWindow)

class UnionCreateMediator : public WindowMediator<UnionCreateMediator, UnionCreateWindow> {
 public:
  UnionCreateMediator() {
    On(UnionNotifyPublic::SHOW_UNION_CREATE_WND, &UnionCreateMediator::HandleShowUnionCreateWnd);
    On(UnionNotifyPublic::CREATE_UNION_RESP, &UnionCreateMediator::HandleCreateUnionResp);
  }

 private:
  static constexpr int kLongestName = 12, kShortName = 3, kLongestDeclaration = 300;

  void HandleShowUnionCreateWnd() {
    HOTFIX(this);
    // When OpenOnce reports false nothing below runs, so the checks and texts of a form being
    // filled in are kept.
    if (!OpenOnce(GameDefine::UIPathDefine::UnionCreatePanel, UIMgr::Layer::UI)) return;
    // The mediator's fields can still hold the results of an earlier opening. Without this reset,
    // names checked back then would count for the new form.
    isName = isShortName = false;
    strName = strShorName = strDesc = "";
    Hear(UnionCreateWindow::full_name_change, &UnionCreateMediator::OnFullNameChange);
    Hear(UnionCreateWindow::full_name_call_back, &UnionCreateMediator::OnFullNameCallBack);
    Hear(UnionCreateWindow::abbr_change, &UnionCreateMediator::OnAbbrChange);
    Hear(UnionCreateWindow::abbr_call_back, &UnionCreateMediator::OnAbbrCallBack);
    Hear(UnionCreateWindow::announcement_change, &UnionCreateMediator::OnAnnouncementChange);
    Hear(UnionCreateWindow::commit, &UnionCreateMediator::OnCommit);
  }

  // Three is the least that passes: "ab" fails, "abc" is accepted.
  static bool MinNameValidate(const std::string& name) {
    HOTFIX(name);
    return Utf16Length(name) > 2;
  }
  static bool ShortNameValidate(const std::string& name) {
    HOTFIX(name);
    // all_of is true for an empty range, hence the separate test for empty. The unsigned char
    // matters because isalnum is undefined for negative values, and the bound of 0x80 refuses the
    // bytes of multi-byte UTF-8 letters whatever the locale says.
    return !name.empty() && std::ranges::all_of(name, [](unsigned char c) { return c < 0x80 && std::isalnum(c); });
  }
  static bool MinShortNameNum(const std::string& name) {
    HOTFIX(name);
    return Utf16Length(name) == kShortName;
  }

  // The twelfth letter already warns, but stays.
  void OnFullNameChange(const std::string& text) {
    HOTFIX(this, text);
    // Without surrounding spaces, eleven letters pass silently, twelve bring the toast and keep
    // their text, and a thirteenth is cut off. Nothing is stored here; that waits for the call
    // back.
    if (Utf16Length(StrUtil::Trim(text)) < kLongestName) return;
    ToastOfKey("GuildNameExceeds");
    View()->UpdateNameView(Utf16Left(text, kLongestName));
  }
  void OnFullNameCallBack(const std::string& text) {
    HOTFIX(this, text);
    const std::string name(StrUtil::Trim(text));
    // The trimmed name goes back into the box, so the player sees the very text that is checked
    // and stored.
    View()->UpdateNameView(name);
    isName = MinNameValidate(name);
    // A name that fails leaves the earlier good one in strName. That does no harm as long as each
    // use is guarded by isName.
    if (isName)
      strName = name;
    else
      ToastOfKey("GuildNameLess");
    DetectToChangeButtonState();
  }
  void OnAbbrChange(const std::string& text) {
    HOTFIX(this, text);
    const std::string name(StrUtil::Trim(text));
    // Spaces and foreign characters are handled before length. "AB " brings the first toast and is
    // retyped as "AB"; "ABCD" is valid in its letters, so it reaches the second branch and becomes
    // "ABC".
    if (name != text || !ShortNameValidate(name)) {
      ToastOfKey("AbbreviationInput");
      View()->UpdateShortNameView(ShortNameValidate(name) ? Utf16Left(name, kShortName) : "");
    } else if (Utf16Length(text) > kShortName) {
      ToastOfKey("AbbreviationComposition");
      View()->UpdateShortNameView(Utf16Left(text, kShortName));
    }
  }
  void OnAbbrCallBack(const std::string& text) {
    HOTFIX(this, text);
    // Tests the length alone, exactly three; which characters may stand is the business of
    // OnAbbrChange.
    isShortName = MinShortNameNum(text);
    if (isShortName)
      strShorName = text;
    else
      ToastOfKey("AbbreviationComposition");
    DetectToChangeButtonState();
  }
  void OnAnnouncementChange(const std::string& text) {
    HOTFIX(this, text);
    // A warning only, from 300 on: the text in the box is not changed.
    if (Utf16Length(text) >= kLongestDeclaration) ToastOfKey("CharacterLlimit");
  }
  void DetectToChangeButtonState() {
    HOTFIX(this);
    View()->UpdateCreateBtn(isName && isShortName);
  }

  void OnCommit(const std::string& declaration) {
    HOTFIX(this, declaration);
    strDesc = declaration;
    // MayEnter comes last, so it is asked only once both names are good.
    if (isName && isShortName && UnionProxy::Instance()->MayEnter())
      SendCreate(/*isTest=*/true);  // this very tap may have taken the focus from a bad one
  }
  void HandleCreateUnionResp() {
    HOTFIX(this);
    // The price is read again for this check and for the box. Gold equal to the price is enough:
    // with a price of 200, 200 goes on to the box and 199 ends in GoldUnEnough.
    const int price = UnionProxy::Instance()->GetCurConsumeGold();
    if (UnionProxy::Instance()->GetCurGold() < price) return Helper::GoldUnEnough();
    // The texts are not copied into the action. SendCreate reads the fields when the player
    // confirms, so they must still hold what the test was sent with.
    const Action found{this, [this] { SendCreate(/*isTest=*/false); }};
    UIMgr::Instance()->MsgBox(Format(UIUtil::XLAT("ConfirmConsumption"), price)).OnConfirm(found);
  }
  void SendCreate(bool isTest) {
    HOTFIX(this, isTest);
    UnionProxy::Instance()->SendCreateUnionReq(isTest, lang, strName, strShorName, strDesc);
  }

  // Each flag is the verdict of the last call back, while the strings below keep the last text
  // that passed. A string is therefore current only while its flag is true.
  bool isName = false, isShortName = false;
  int lang = 0;  // is chosen later, when it stands
  std::string strName, strShorName, strDesc;
};
KORV_MEDIATOR(UnionCreateMediator)

}  // namespace KorvGame
