#include "widgets/Tabs.h"

#include "ui/UIUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame::Tabs {

void Bind(const UITransform& tab, const std::string& key, Action tapped, CaptionStyle style) {
  HOTFIX(tab, key, tapped, style);
  Caption(tab, key, style);
  UIUtil::SetToggleLabelGraySwitch(tab);
  Nodes::OnEveryTap(tab, std::move(tapped));  // the toggle follows every tap, and so must the page
}

void Select(const UITransform& tab) {
  HOTFIX(tab);
  if (Toggle* toggle = tab.toggle()) toggle->SetValue(true);
}

}  // namespace KorvGame::Tabs
