/*
 * Fills a full-screen window with a title, a description and a table of pooled rows. InitWindow
 * loads the row and cell prefabs, and Fill waits for both before it builds one row per item and
 * one cell per value. The builder must be set before the loads finish. All borrowed objects are
 * listed in _objs until ReleaseRows gives them back, before each new filling and on closing.
 */
#include "ui/MoreInfoWindow.h"

#include "assets/PoolMgr.h"
#include "ui/ConstColor.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

using ObjectPool::PoolMgr;

constexpr const char* kBasePath = "Prefabs/UI/Common/itemMoreInfo";
constexpr const char* kChildPath = "Prefabs/UI/Common/itemMoreInfoChild";
constexpr const char* kChildName = "ItemMoreInfoChild";

// The values share what is left beside the row's name.
constexpr int kValuesAt = 240, kValuesWidth = 495, kBetweenValues = 10;
constexpr int kAboveText = 20, kAroundText = 24;
constexpr int kBottomLineAt = 320;

// Changes the height only; a line that the prefab lacks is passed over.
void MoveTo(const UITransform& line, float y) {
  if (!line) return;
  const Vec3 at = line.transform()->LocalPosition();
  line.transform()->SetLocalPosition({at.x, y, at.z});
}

}  // namespace

KORV_COMPONENT(MoreInfoWindow)

void MoreInfoWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar(backBtn, closeBtn);
}

void MoreInfoWindow::OnBackBtnClick() {
  HOTFIX(this);
  // Set before the base call, as OnPreClose reports it. The broadcast also comes first, while the
  // mediator still has the view and its builder.
  _isClose = false;
  Broadcast(BackBtnClick);
  UIFullScreen::OnBackBtnClick();
}

void MoreInfoWindow::OnCloseBtnClick() {
  HOTFIX(this);
  _isClose = true;
  UIFullScreen::OnCloseBtnClick();
}

void MoreInfoWindow::OnPreClose() {
  HOTFIX(this);
  ReleaseRows();
  // A fixed camera stays, whichever button was pressed.
  if (_builder && _builder->IsFixed) _isClose = false;
  Broadcast(PreClose, _isClose);
}

// ---- the table ----

void MoreInfoWindow::InitWindow() {
  HOTFIX(this);
  _isBaseLoaded = _isChildLoaded = false;
  ResourceMgr::Instance()->LoadAsync(kBasePath, {this, &MoreInfoWindow::OnBaseLoaded});
  ResourceMgr::Instance()->LoadAsync(kChildPath, {this, &MoreInfoWindow::OnChildLoaded});
}

void MoreInfoWindow::OnBaseLoaded(AssetResource& asset) {
  HOTFIX(this, asset);
  _baseObj = asset.resObj.As<SceneObject>();
  if (!_baseObj) return Debuger::LogError("MoreInfoWindow Base ResLoad Error Path=>" + asset.path);
  _isBaseLoaded = true;
  Fill();
}

void MoreInfoWindow::OnChildLoaded(AssetResource& asset) {
  HOTFIX(this, asset);
  _childObj = asset.resObj.As<SceneObject>();
  if (!_childObj) return Debuger::LogError("MoreInfoWindow Child ResLoad Error Path=>" + asset.path);
  _isChildLoaded = true;
  Fill();
}

void MoreInfoWindow::Fill() {
  HOTFIX(this);
  // Both load callbacks end up here, in either order; the first one finds the other flag unset and
  // leaves.
  if (!_isBaseLoaded || !_isChildLoaded || !_builder) return;
  // Cleared so that each InitWindow fills the table once.
  _isBaseLoaded = _isChildLoaded = false;
  Trans()[nameLbl].SetText(_builder->StrTitle);
  Trans()[childTitleLbl].SetText(_builder->StrChildTitle);
  Trans()[descLbl].SetText(_builder->StrDesc);

  ReleaseRows();
  const auto& items = _builder->ListMoreInfoItem;
  // Compared by address, so equal items aren't confused; a single item is both first and last.
  for (const MoreInfoItem& item : items) InitRow(item, &item == &items.front(), &item == &items.back());

  // Values have heights of their own, which the rows have taken over already.
  if (Table* rows = Trans()[table].table()) {
    rows->leaveOut = kChildName;
    rows->Reposition();
  }
  if (ScrollView* view = Trans()[scrollview].scrollView()) view->ResetPosition();
  ComUtil::AlignBoxCollider(Trans()[table].transform(), kChildName);
}

SceneObject* MoreInfoWindow::Take(SceneObject* asset, SceneObject* parent) {
  HOTFIX(this, asset, parent);
  SceneObject* object = PoolMgr::Instance()->InitPool(asset, PoolType::UI);
  ComUtil::AttachIdentity(parent, object);
  // ReleaseRows put the content to sleep, so a reused object has to be woken.
  if (SceneObject* content = object->Child(0)) content->SetActive(true);
  _objs.push_back(object);
  return object;
}

void MoreInfoWindow::InitRow(const MoreInfoItem& item, bool isFirst, bool isLast) {
  HOTFIX(this, item, isFirst, isLast);
  // The header's colour wins over that of a selected item.
  const Color color = isFirst ? ConstColor::LightYellow : item.BSelected ? ConstColor::LightGreen : Color();
  SceneObject* row = Take(_baseObj.Get(), Trans()[table].transform());
  const UITransform container = UITransform(row)["container"];
  const auto write = [&color](const UITransform& label, const std::string& text) {
    label.SetText(text);
    label.SetColor(color);
  };
  const UITransform name = container["LabelLv"];
  write(name, item.ListString.empty() ? "" : item.ListString[0]);

  // Three values get 165 each: cells at 240, 405 and 570, with labels 155 wide. The cast comes
  // before the subtraction, so an empty list gives -1 and no cells.
  const int values = int(item.ListString.size()) - 1, width = values > 0 ? kValuesWidth / values : 0;
  int height = name.label() ? name.label()->Height() : 0;
  std::vector<UITransform> lines{container["SpriteLeft"], container["SpriteRight"]};
  for (int j = 0; j < values; ++j) {
    SceneObject* cell = Take(_childObj.Get(), row);
    // Fill passes this name to the table and to AlignBoxCollider; they must agree.
    cell->SetName(kChildName);
    cell->SetLocalPosition({float(kValuesAt + j * width), -kAboveText});
    const UITransform label = UITransform(cell)["container/LabelDesc"];
    if (Label* l = label.label()) {
      // The width comes before the text, because the height read below depends on where the text
      // wraps.
      l->SetWidth(width - kBetweenValues);
      write(label, item.ListString[j + 1]);
      height = std::max(height, l->Height());
    }
    lines.push_back(UITransform(cell)["container/SpriteLine"]);
  }

  // Waits for the tallest cell, so that all vertical lines are equally long: a height of 60 gives
  // 84.
  for (const UITransform& line : lines)
    if (Sprite* s = line.sprite()) s->SetHeight(height + kAroundText);
  MoveTo(container["SpriteTop"], 0);
  MoveTo(lines[0], -1);
  MoveTo(lines[1], -1);
  const UITransform bottom = container["SpriteBottom"];
  // Set for every row, since a pooled one may have been the last before.
  bottom.SetActiveSelf(isLast);
  if (!isLast || !bottom) return;
  // At a height of 60 this is -85, which is where lines of 84 starting at -1 end.
  bottom.transform()->SetLocalPosition(
      {kBottomLineAt, -height - kAroundText - 1.f, bottom.transform()->LocalPosition().z});
}

// May run repeatedly: _objs is emptied at once, and assets not loaded yet are skipped.
void MoreInfoWindow::ReleaseRows() {
  HOTFIX(this);
  for (const Ref<SceneObject>& object : std::exchange(_objs, {}))
    if (SceneObject* content = object ? object->Child(0) : nullptr) content->SetActive(false);
  for (const Ref<SceneObject>& asset : {_childObj, _baseObj})  // cells lie in rows
    if (asset) PoolMgr::Instance()->ReleasePool(asset->InstanceId(), PoolType::UI);
}

}  // namespace KorvGame
