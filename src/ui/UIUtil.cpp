/*
 * Helpers that windows share: they translate and shorten texts, write prices, grey out buttons,
 * and switch or release whole subtrees. Texts start from XLAT, and prices depend on the sales
 * channel, with a dollar amount as the usual fallback. Greying works on the components that are
 * switched on below a node at the time of the call, so the way back reaches only what is switched
 * on then. Outlines taken off by greying are marked on the label's own object, which is how they
 * are found again.
 */
#include "ui/UIUtil.h"

#include "assets/PoolMgr.h"
#include "config/PurchaseTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "state/UserDataMgr.h"
#include "ui/FromAbove.h"
#include "ui/LocalizationMgr.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "util/FromAbove.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {
namespace {

constexpr Color kBlack{0, 0, 0, 1}, kWhite{1, 1, 1, 1}, kGrey{0.5f, 0.5f, 0.5f, 1};

const Script::Expose<UIUtil> kScript = Script::Expose<UIUtil>("XLAT", &UIUtil::XLAT);
// The comma expression hangs XLAT into the FromAbove hook while statics are set up; the bool
// exists only to give that assignment a place.
[[maybe_unused]] const bool kTexts = (FromAbove::XLAT = UIUtil::XLAT, true);

// Remembers that a label has an outline while it shows none, so that captions of one kind look alike afterwards.
struct HiddenOutline : Component {
  bool is = false;
};

// Percentages that can't be read count as the full price.
int Percent(const std::string& number) {
  int n = 0;
  if (StrUtil::ReadInt(number, n)) return n;
  Debuger::LogError("int.TryParse(number) error!number:" + number);
  return 100;
}

// Where we set the local price ourselves: how it is written, where it stands, and how much of it one unit is.
struct LocalPrice {
  const char* country;
  const char* format;
  const std::string& (CurrencyBasePB::*price)() const;
  // Takes the percentage out again and, where needed, a finer unit of the stored price: at 100
  // percent, 35000 with divisor 10000 gives 350, while 22000 with divisor 100 stays 22000.
  int64_t divisor;
};
const LocalPrice kCarrierPrices[] = {
    {"TH", "฿ {0}", &CurrencyBasePB::thprice, 10000},
    {"VN", "₫ {0}", &CurrencyBasePB::vnprice, 100},
    {"ID", "Rp {0}", &CurrencyBasePB::idprice, 100},
};

// The local price of what a product costs in dollars; empty where none is set.
std::string PriceFor(int productId, int percent, const LocalPrice& local) {
  const auto product = TableDataMgr::GetTable<PaymentTable>()->GetData(productId);
  if (!product) return "";
  for (auto& row : TableDataMgr::GetTable<CurrencyBaseTable>()->GetAllData())
    if (int price = 0; row->standardprice() == product->price() && StrUtil::ReadInt(((*row).*local.price)(), price))
      return Format(local.format, int64_t(percent) * price / local.divisor);
  return "";
}

}  // namespace

// ---- texts ----

std::string UIUtil::XLAT(const std::string& key, bool isBold, bool isUpper) {
  HOTFIX(key, isBold, isUpper);
  if (key.empty()) return "";
  std::string text = LocalizationMgr::GetLanguage(key);
  // A key without a text is shown itself, so a caption is not left blank.
  if (text.empty()) text = key;
  if (isBold) text = GetBoldBBCodeString(text);
  return isUpper ? LanguageTag::ToUpper(text) : text;
}

std::string UIUtil::BeforeColon(const std::string& key) {
  HOTFIX(key);
  return std::string(StrUtil::Trim(XLAT(key)));
}

std::string UIUtil::GetBoldBBCodeString(const std::string& source) {
  HOTFIX(source);
  return Format("[b]{0}[/b]", source);
}

std::string UIUtil::IntToMax99String(int num, bool isBold) {
  HOTFIX(num, isBold);
  if (num < 1) return "";
  // 99 is written out; from 100 on it is 99 with a raised plus.
  const std::string text = num < 100 ? std::to_string(num) : "99[sup]+[-]";
  return isBold ? GetBoldBBCodeString(text) : text;
}

std::string UIUtil::GetAttrString(const std::string& attrName, int attrValue) {
  HOTFIX(attrName, attrValue);
  const auto row = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(attrName);
  if (!row) return "";
  const char* sign = attrValue > 0 ? "+" : "";
  // Percentages are stored in hundredths, so 1250 stands for 12.5 percent; dividing by a float
  // keeps the fraction. A negative number brings its own sign, and zero gets none.
  return row->ispercent() == 1 ? Format("{0}{1}%", sign, attrValue / 100.f) : Format("{0}{1}", sign, attrValue);
}

std::string UIUtil::GetDayIndexString(int i) {
  HOTFIX(i);
  // Days count from 1, so day 1 takes dayIndexKeys[0]; a number outside the list gives an empty
  // string.
  return i >= 1 && i <= int(std::size(dayIndexKeys)) ? XLAT(dayIndexKeys[i - 1]) : "";
}

std::string UIUtil::GetRestrictedString(const std::string& sourece, Label* lbl) {
  HOTFIX(sourece, lbl);
  if (!lbl) return "";
  constexpr int kRoomForDots = 18;
  // Wraps to a width that leaves room for the dots and keeps the first line. A text that would
  // just fit the full label but not the narrower width is therefore shortened too.
  std::string text = WrapText(sourece, lbl->Style(), lbl->Width() - kRoomForDots);
  if (const size_t end = text.find('\n'); end != std::string::npos) {
    text.resize(end);
    // The dots go where reading ends, which for right-to-left text is the front of the string.
    text = Engine::IsRightToLeft(text) ? "..." + text : text + "...";
  }
  lbl->SetText(text);
  return text;
}

int UIUtil::GetUtf8Len(std::string_view str) {
  HOTFIX(str);
  return int(str.size());
}
int UIUtil::GetUtf8Len(char32_t ch) {
  HOTFIX(ch);
  return ch < 0x80 ? 1 : ch < 0x800 ? 2 : ch < 0x10000 ? 3 : 4;
}
int UIUtil::GetUtf8FixLen(std::string_view str) {
  HOTFIX(str);
  const int units = Utf16Length(str);
  // Makes a Chinese character count 2 and a Latin letter 1. "ab中" has 5 bytes and 3 UTF-16 units:
  // 3 + (5 - 3) / 2 = 4.
  return units + (GetUtf8Len(str) - units) / 2;
}

int UIUtil::CalcStringGlyphWidth(const Label* label) {
  HOTFIX(label);
  return label && !label->Text().empty() ? int(MeasureText(label->Text(), label->Style()).x) : 0;
}

bool UIUtil::CheckNameValid(std::string_view name) {
  HOTFIX(name);
  const std::u16string units = ToUtf16(name);
  // Letters, digits and the listed range of Chinese characters pass; blanks and punctuation don't.
  // Characters beyond U+FFFF arrive as two surrogate units, which lie outside these ranges, and
  // are refused. An empty name passes, since all_of holds for nothing.
  return std::all_of(units.begin(), units.end(), [](char16_t c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || (c >= 0x4E00 && c <= 0x9FBB);
  });
}

std::string UIUtil::ToCoinSymbolGGLocalPrice(int productId, const std::string& value, const std::string& number) {
  HOTFIX(productId, value, number);
  std::string price;
  switch (Above::SDKMgr::Channel()) {
    case ChannelType::Google:
    case ChannelType::AppleStore:
    case ChannelType::Samsung:
      // An unreadable percentage leaves price empty here and so leads to the dollar amount,
      // whereas Percent in the other branches assumes 100.
      if (int percent = 0; StrUtil::ReadInt(number, percent))
        price = Above::Purchaser::GetGoogleLocalPrice(productId, percent);
      else
        Debuger::LogError("int.TryParse(number) error!productId:{0}, number:{1}", productId, number);
      break;
    case ChannelType::BluePay: {
      const int percent = Percent(number);
      const std::string country = UserDataMgr::Instance()->PhoneCountryId();
      // A country that isn't in the table leaves price empty, and the dollar amount is shown.
      for (auto& local : kCarrierPrices)
        if (country == local.country) price = PriceFor(productId, percent, local);
      break;
    }
    case ChannelType::CafeBazaar:
      // Returns directly, so a missing local price gives an empty string and not dollars. The
      // c_str() belongs to a temporary that lives until this statement ends; the LocalPrice must
      // not be kept beyond the call.
      return PriceFor(productId, Percent(number),
                      {"IR", (ShapeRightToLeft("ريال") + " {0}").c_str(), &CurrencyBasePB::ylprice, 100});
    default:
      break;
  }
  return price.empty() ? Format("$ {0}", value) : price;
}

// ---- looks ----

void UIUtil::SetBtnGray(const UITransform& uiTran, bool gray, bool isBoxcollider) {
  HOTFIX(uiTran, gray, isBoxcollider);
  BoxArea* area = uiTran ? uiTran.boxcollider() : nullptr;
  if (!area) return Debuger::LogError("params error");
  // One that was made while it was grey has dimmed itself as well.
  if (auto* button = uiTran.FindComponent<Button>(); button && !gray && !area->IsEnabled()) button->SetOn(true);
  // Must come after the button was looked at, because that check reads whether the area was still
  // off. With isBoxcollider a grey button can still be touched.
  area->SetEnabled(!gray || isBoxcollider);
  const Color tint = gray ? kBlack : kWhite;
  if (Sprite* sprite = uiTran.sprite()) sprite->SetColor(tint);
  SetUIColor<Sprite>(uiTran.gameObject(), tint);
  SetLabelEffect(uiTran.gameObject(), !gray);
}

void UIUtil::SetButtonGray(const UITransform& trans, bool gray) {
  HOTFIX(trans, gray);
  SetButtonGray(trans, gray, kGrey);
}

void UIUtil::SetButtonGray(const UITransform& trans, bool isGray, const Color& grayColor, bool isUseLabel) {
  HOTFIX(trans, isGray, grayColor, isUseLabel);
  if (!trans || !trans.boxcollider()) return Debuger::LogError("UITransform Not Find");
  SceneObject* node = trans.gameObject();
  SetUIButton(node, isGray, kWhite);  // the pictures themselves turn grey, once
  SetBoxCollider(node, !isGray);
  SetUIColor<Sprite>(node, isGray ? grayColor : kWhite);
  if (!isUseLabel) return;
  // Captions take the fixed grey, whatever grayColor was passed for the pictures.
  SetUIColor<Label>(node, isGray ? kGrey : kWhite);
  SetLabelEffect(node, !isGray);
}

void UIUtil::SetUIButton(SceneObject* obj, bool isGray, const Color& color) {
  HOTFIX(obj, isGray, color);
  for (Button* button : SwitchedOn<Button>(obj)) {
    // Set before the button is switched, so that the colour is already in place when it goes off.
    button->disabledColor = color;
    button->SetOn(!isGray);
  }
}

void UIUtil::SetBoxCollider(SceneObject* obj, bool isEnabled) {
  HOTFIX(obj, isEnabled);
  for (BoxArea* area : SwitchedOn<BoxArea>(obj)) area->SetEnabled(isEnabled);
}

void UIUtil::SetLabelEffect(SceneObject* obj, bool bOpen) {
  HOTFIX(obj, bOpen);
  for (Label* label : SwitchedOn<Label>(obj)) {
    // Skips labels already in the wanted state. A second greying thus finds the outline gone and
    // leaves the mark as it is.
    if (bOpen == label->Outlined()) continue;
    auto* hidden = label->Object()->GetOrAdd<HiddenOutline>();
    // No outline was taken from this label, so it gets none now: a caption that was plain before
    // greying stays plain after it.
    if (bOpen && !hidden->is) continue;
    hidden->is = !bOpen;
    label->SetOutline(bOpen, label->OutlineColor());
  }
}

void UIUtil::SetColor(SceneObject* target_obj, const Color& color_value) {
  HOTFIX(target_obj, color_value);
  if (!target_obj) return;
  for (Widget* widget : target_obj->GetAllBelow<Widget>(true)) widget->SetColor(color_value);
}

void UIUtil::SetToggleLabelGraySwitch(const UITransform& uiTran) {
  HOTFIX(uiTran);
  SceneObject* node = uiTran.gameObject();
  Toggle* toggle = node ? uiTran.toggle() : nullptr;
  Label* label = FirstSwitchedOn<Label>(node);
  if (!toggle || !label) return;
  // Collected once, so sprites added or switched on later aren't tinted. Held as Ref, because a
  // widget may be destroyed while the toggle lives on.
  std::vector<Ref<Widget>> tinted{label};
  for (Sprite* sprite : SwitchedOn<Sprite>(node)) tinted.push_back(sprite);
  toggle->onLook.Set({toggle, [toggle, tinted] {
                        for (auto& widget : tinted)
                          if (widget) widget->SetColor(toggle->Value() ? activeColor : deactiveColor);
                      }});
}

// ---- the tree ----

void UIUtil::ActivateAll(SceneObject* parent) {
  HOTFIX(parent);
  if (!parent) return;
  parent->SetActive(true);
  // Goes over a copy, since switching an object can run component code that changes the list of
  // children.
  for (SceneObject* child : std::vector(parent->Children())) ActivateAll(child);
}
void UIUtil::DeactivateAll(SceneObject* parent) {
  HOTFIX(parent);
  if (!parent) return;
  parent->SetActive(false);
  for (SceneObject* child : std::vector(parent->Children())) DeactivateAll(child);
}

std::string UIUtil::GetHierarchyFullPath(const SceneObject* trans) {
  HOTFIX(trans);
  return trans ? trans->FullPath() : "";
}

void UIUtil::SetParent(SceneObject* obj, SceneObject* parent) {
  HOTFIX(obj, parent);
  ComUtil::AttachIdentity(parent, obj);
}

void UIUtil::SetSpriteLabelCenter(SceneObject* root, SceneObject* numLabel) {
  HOTFIX(root, numLabel);
  const Label* label = numLabel ? numLabel->Get<Label>() : nullptr;
  if (!root || !label) return;
  // Shifts the root left by half the label's width and keeps its height: a label 60 wide gives x =
  // -30.
  root->SetLocalPosition({float(-label->Width() / 2), root->LocalPosition().y});
}

void UIUtil::ReleaseUIObj(SceneObject* node, bool nesting) {
  HOTFIX(node, nesting);
  if (!node) return Debuger::LogError("node is null");
  // A copy, walked from the back, because releasing a child can take it out of the node's own
  // list. The node itself stays.
  const auto children = node->Children();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    // With nesting, a child first gives back what it holds from the pool, while it is still in use
    // itself.
    if (auto* holder = nesting ? (*child)->Get<IPoolRelease>() : nullptr) holder->ReleaseToPool();
    ResourceMgr::Instance()->ReleaseObj(*child, PoolType::UI);
  }
}

void UIUtil::ReleaseUIObjNew(SceneObject* node) {
  HOTFIX(node);
  if (!node) return Debuger::LogError("UIUtil ReleaseUIObjNew() node is null");
  // Differs from ReleaseUIObj in that each child is detached before it goes straight to PoolMgr,
  // and nested holders aren't asked.
  const auto children = node->Children();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    (*child)->SetParent(nullptr, false);
    ObjectPool::PoolMgr::Instance()->ReleasePool(*child, PoolType::UI);
  }
}

}  // namespace KorvGame
