/*
 * Small independent helpers that put translated text, portraits, figures and ranking cups on
 * nodes. The two picture loaders look their source up first and leave the node as it was when it
 * isn't found.
 */
#include "widgets/Captions.h"

#include "assets/ResourceMgr.h"
#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

void Caption(const UITransform& label, const std::string& key, CaptionStyle style) {
  HOTFIX(label, key, style);
  // Plain passes false and false, Bold true and false, BoldCapitals true and true.
  label.SetText(UIUtil::XLAT(key, style != CaptionStyle::Plain, style == CaptionStyle::BoldCapitals));
}

void SetCaptions(UITransContainer& nodes, std::initializer_list<std::pair<std::string_view, const char*>> keysByPath,
                 CaptionStyle style) {
  HOTFIX(nodes, keysByPath, style);
  for (auto [path, key] : keysByPath) Caption(nodes[path], key, style);
}

void ShowPortrait(const UITransform& sprite, int icon, const char* missingLog) {
  HOTFIX(sprite, icon, missingLog);
  // In a reused row the previous portrait stays when the icon is unknown; the error is logged only
  // if the caller gave a text for it, which receives the icon number.
  if (const auto row = TableDataMgr::GetTable<PlayerImageTable>()->GetData(icon))
    sprite.SetSpriteName(row->icon());
  else if (missingLog)
    Debuger::LogError(missingLog, icon);
}

void ShowFigure(const UITransform& view, const std::string& path) {
  HOTFIX(view, path);
  const auto figure = ResourceMgr::Instance()->Load<Texture>(path);
  if (!figure) return Debuger::LogError("UpdateHeroTex {0} texture is null!", path);
  if (TextureView* shown = view.texture()) shown->SetTexture(figure);
}

bool ShowCup(const UITransform& cup, int place) {
  HOTFIX(cup, place);
  // Place 2 gives TY_JiangBei02; 0 or 4 hides the cup and returns false.
  const bool hasCup = place >= 1 && place <= 3;
  cup.SetActiveSelf(hasCup);
  if (hasCup) cup.SetSpriteName(Format("TY_JiangBei0{0}", place));
  return hasCup;
}

}  // namespace KorvGame
