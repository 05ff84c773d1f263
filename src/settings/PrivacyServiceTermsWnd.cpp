// The terms of service and the privacy policy, from content/texts/Data: in simplified Chinese, or else in English.

#include "model/settings/SetDataMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "settings/SettingsPage.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {
namespace {

// The limit for the count in UpdateView: paragraphs 0 to 6 of the Chinese terms are centred.
constexpr int kChineseHeadings = 7;  // the paragraphs with which the Chinese terms begin

// Four hyphens stand between two paragraphs.
const SetDataMgr::Paragraphs& LegalText(bool isTerms, bool isChinese) {
  // The four lists in the store serve as a cache: a text is loaded and split once, and later calls
  // return the filled list. If the file doesn't load, the list stays empty and the next call tries
  // again.
  auto* store = SetDataMgr::Instance();
  auto& paragraphs = isTerms ? (isChinese ? store->TermsServiceChina : store->TermsServiceEnglish)
                             : (isChinese ? store->TermsPrivacyChina : store->TermsPrivacyEnglish);
  if (!paragraphs.empty()) return paragraphs;
  const auto file = ResourceMgr::Instance()->Load<TextAsset>(
      Format("Data/Terms{0}{1}.txt", isTerms ? "Service" : "Privacy", isChinese ? "China" : "English"));
  for (size_t from = 0; file && from <= file->text.size();) {
    // When no hyphens are left, find gives npos and min turns that into the end of the text. In
    // "ab----cd" the cuts are 0 to 2 and 6 to 8; then from is 12, past the size of 8, and the loop
    // ends. A text that ends in the hyphens yields a last, empty paragraph.
    const size_t end = std::min(file->text.find("----", from), file->text.size());
    paragraphs.emplace_back(StrUtil::Trim(std::string_view(file->text).substr(from, end - from)));
    from = end + 4;
  }
  return paragraphs;
}

}  // namespace

class PrivacyServiceTermsWnd : public SettingsPage {
 public:
  void OnInit() override;
  void UpdateView(int kind);

 private:
  void AddParagraph(const std::string& text, bool isCentred);
  float my_wide = 0;
};
KORV_COMPONENT(PrivacyServiceTermsWnd)

void PrivacyServiceTermsWnd::OnInit() {
  HOTFIX(this);
  SettingsPage::OnInit();
  // AddParagraph needs this width, so OnInit has to run before UpdateView.
  my_wide = Trans()["list"].panel()->ClipSize().x;
}

// Adds labels without removing earlier ones, so it is to run once for each opened window, as the
// mediator does.
void PrivacyServiceTermsWnd::UpdateView(int kind) {
  HOTFIX(this, kind);
  const bool isTerms = kind == 0, isChinese = LocalizationMgr::Type() == LanguageType::Chinese;
  SetTitleName("Top/NameLabel", isTerms ? "SystemService" : "SystemPrivacy");
  Trans()["heading"].SetText(UIUtil::XLAT(isTerms ? "TitleService" : "TitlePrivacy"));
  int number = 0;
  // For the other texts && stops before number++, so nothing is counted and nothing is centred.
  for (auto& paragraph : LegalText(isTerms, isChinese))
    AddParagraph(paragraph, isTerms && isChinese && number++ < kChineseHeadings);
  Nodes::LayOut(Trans()["list/table"]);
}

void PrivacyServiceTermsWnd::AddParagraph(const std::string& text, bool isCentred) {
  HOTFIX(this, text, isCentred);
  Label* label = TakeFromPool<Label>("Prefabs/UI/Panel/Set/contentLbl", Trans()["list/table"].gameObject());
  if (!label) return;
  label->SetText(text);
  if (!isCentred) return;
  label->SetOverflow(Overflow::Shrink);
  // The fraction is cut off first: a clip width of 600.5 gives 560.
  label->SetWidth(int(my_wide) - 40);
  label->SetAlignment(Engine::Align::Center);
}

class PrivacyServiceTermsMediator : public WindowMediator<PrivacyServiceTermsMediator, PrivacyServiceTermsWnd> {
 public:
  PrivacyServiceTermsMediator() {
    On(SetNotifyPublic::SHOW_PRIVACY_SERVICE_TERMS_WND, &PrivacyServiceTermsMediator::OpenWnd);
  }

 private:
  void OpenWnd(int kind) {
    HOTFIX(this, kind);
    if (OpenOnce("Prefabs/UI/Panel/Set/privacyServiceTerms Panel", UIMgr::Layer::UI)) View()->UpdateView(kind);
  }
};
KORV_MEDIATOR(PrivacyServiceTermsMediator)

}  // namespace KorvGame
