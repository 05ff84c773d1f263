#pragma once
// What every window needs: texts in the player's language, grey buttons, badges and prices, and the way back to the
// pools. "Below a node" means on it and on its active descendants.

#include <string>
#include <string_view>
#include <vector>

#include "ui/UITransform.h"
#include "util/Hotfix.h"

namespace KorvGame {

// A pooled part that holds pooled parts of its own, and gives them back first.
class IPoolRelease {
 public:
  virtual ~IPoolRelease() = default;
  virtual void ReleaseToPool() = 0;
};

class UIUtil {
 public:
  static constexpr Color activeColor{1, 1, 1, 1};                   // of a toggle's label and pictures
  static constexpr Color deactiveColor{0.5f, 0.5f, 0.5f, 1};        // the same while it is off
  static constexpr const char* GRAY_SHADER = "Sprites/DirectGray";  // for shader sprites
  static constexpr const char* GRAY_SHADER_SCROLLVIEW = "Hidden/Sprites/Gray";
  static constexpr const char* dayIndexKeys[] = {"FirstDay", "NextDay",  "ThirdDay",  "FourthDay",
                                                 "FifthDay", "SixthDay", "SeventhDay"};

  // ---- texts ----

  // The text of a language key, or the key itself when there is none.
  static std::string XLAT(const std::string& key, bool isBold = false, bool isUpper = false);
  static std::string BeforeColon(const std::string& key);  // without the blank at its end that numbers are joined to
  static std::string GetBoldBBCodeString(const std::string& source);
  static std::string IntToMax99String(int num, bool isBold = false);  // for badges: nothing below 1, at most 99+
  static std::string GetAttrString(const std::string& attrName, int attrValue);  // +12.5% or +300
  static std::string GetDayIndexString(int i);                                   // "first day" to "seventh day"
  // Cut to the label's first line, with "..." for the rest. The label shows it.
  static std::string GetRestrictedString(const std::string& sourece, Label* lbl);
  static int GetUtf8Len(std::string_view str);
  static int GetUtf8Len(char32_t ch);
  static int GetUtf8FixLen(std::string_view str);  // how wide it looks: Latin letters count 1, Chinese ones 2
  static int CalcStringGlyphWidth(const Label* label);
  static bool CheckNameValid(std::string_view name);  // Latin letters, digits and Chinese characters only

  // What a product of the payment table costs, in the way its channel shows it. The value is its price in dollars, the
  // number the percentage that is asked for.
  static std::string ToCoinSymbolGGLocalPrice(int productId, const std::string& value, const std::string& number);

  // ---- looks ----

  // Dark, and deaf to touches unless it keeps its touch area.
  static void SetBtnGray(const UITransform& uiTran, bool gray, bool isBoxcollider = false);
  // Grey and without touches.
  static void SetButtonGray(const UITransform& trans, bool gray);
  static void SetButtonGray(const UITransform& trans, bool isGray, const Color& grayColor, bool isUseLabel = true);
  static void SetUIButton(SceneObject* obj, bool isGray, const Color& color);
  static void SetBoxCollider(SceneObject* obj, bool isEnabled);
  static void SetLabelEffect(SceneObject* obj, bool bOpen);
  template <class T>
  static void SetUIColor(SceneObject* obj, const Color& color) {
    HOTFIX(obj, color);
    for (T* widget : SwitchedOn<T>(obj)) widget->SetColor(color);
  }
  static void SetColor(SceneObject* target_obj, const Color& color_value);  // of inactive nodes as well
  // From now on a toggle's label and pictures are grey while it is off.
  static void SetToggleLabelGraySwitch(const UITransform& uiTran);

  // ---- the tree ----

  // The node's own components twice: once by themselves, once with all below it.
  template <class T>
  static std::vector<T*> GetAllComponents(SceneObject* trans) {
    HOTFIX(trans);
    std::vector<T*> all;
    if (!trans) return all;
    for (Component* own : trans->Components())
      if (auto* found = dynamic_cast<T*>(own)) all.push_back(found);
    for (T* found : trans->GetAllBelow<T>(true)) all.push_back(found);
    return all;
  }
  static void ActivateAll(SceneObject* parent);
  static void DeactivateAll(SceneObject* parent);
  static std::string GetHierarchyFullPath(const SceneObject* trans);
  static void SetParent(SceneObject* obj, SceneObject* parent);  // at its origin, unturned, scale 1
  // Moves a picture and its number sideways, so that both together stand in the middle.
  static void SetSpriteLabelCenter(SceneObject* root, SceneObject* numLabel);
  // Gives all children back to the interface's pool; nesting: what these hold of their own first.
  static void ReleaseUIObj(SceneObject* node, bool nesting = false);
  static void ReleaseUIObjNew(SceneObject* node);
};

}  // namespace KorvGame
