/*
 * Fills tables with resource rows and turns slider moves into whole amounts. A filling hides the
 * rows already there, shows or copies the ones needed through ShowRow, puts them in the order of
 * the resources and lays the table out. In a slider row, a move of the handle or a press on a
 * button ends in Choose, which stores the amount, moves the handle to match it and calls the row's
 * delegate. The list hands that delegate to its rows while filling, so it has to be set on the
 * list before InitData.
 */
#include "alliance/market/ResourceLists.h"

#include <algorithm>

#include "config/AttrID.h"
#include "model/alliance/TradeDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(SliderResAssistItem)
KORV_COMPONENT(OwnResourcesScrollWindow)
KORV_COMPONENT(ReceiverGetsScrollWindow)
KORV_COMPONENT(ResourcesScrollWindow)

// ---- rows ----

void SliderResAssistItem::OnInit() {
  HOTFIX(this);
  Trans()["SliderContainer/DecreaseBtn"].SetOnClick({this, [this] { Step(-1); }});
  Trans()["SliderContainer/IncreaseBtn"].SetOnClick({this, [this] { Step(1); }});
  Trans()["SliderContainer/Slider"].SetSliderOnChange({this, &SliderResAssistItem::OnSliderValueChange});
  Trans()["DisableMask/Label"].SetText(UIUtil::XLAT("TradeLimit_Warn"));
}

// Starts the row at 0 without calling cbValueChanged, so the owner must set its own record to 0 as
// well. A resource that isn't accepted gets MaxQuantity 0, which makes Choose ignore both the
// slider and the buttons.
void SliderResAssistItem::SetInfo(const std::string& icon, int stock, const std::string& type, bool isAccepted) {
  HOTFIX(this, icon, stock, type, isAccepted);
  if (Slider* slider = Trans()["SliderContainer/Slider"].slider()) slider->SetSilently(0);
  quantity = 0;
  MaxQuantity = isAccepted ? UserDataMgr::Instance()->GetHeroAttr(AttrID::TransportVol) : 0;
  mResLimit = std::max(stock, 0);
  resType = type;
  Trans()["Num/lb"].SetText(DataUtil::NumberFormatShort(MaxQuantity));
  Trans()["Icon"].SetSpriteName(icon);
  Trans()["DisableMask"].SetActiveSelf(!isAccepted);
}

int SliderResAssistItem::GetSelectedQuantity() const {
  HOTFIX(this);
  return quantity;
}

// Asked again at each choice rather than stored, so a changed answer of TradeDataMgr counts at
// once. The stock is the other bound.
int SliderResAssistItem::TopLimit() const {
  HOTFIX(this);
  return std::min(TradeDataMgr::Instance()->GetTopLimit(resType), mResLimit);
}

void SliderResAssistItem::OnSliderValueChange() {
  HOTFIX(this);
  const float share = std::clamp(Trans()["SliderContainer/Slider"].sliderValue(), 0.f, 1.f);
  // The slider spans MaxQuantity, not the stock. With MaxQuantity 50000 and the handle at 0.5,
  // 25000 is asked; if TopLimit is 12000, Choose gets 12000 and moves the handle back to 0.24.
  const int64_t asked = int64_t(share * float(MaxQuantity));
  if (asked != quantity) Choose(std::min<int64_t>(asked, TopLimit()));  // at its start the slider reports no change
}

void SliderResAssistItem::Step(int direction) {
  HOTFIX(this, direction);
  // One press is a hundredth of MaxQuantity, cut to a whole number: 500 for 50000, but 0 for 50. A
  // step up from 12000 with a limit of 12300 gives 12300; a step down from 300 gives -200, which
  // Choose raises to 0.
  const int64_t amount = quantity + direction * int64_t(float(MaxQuantity) * pace);
  Choose(direction > 0 ? std::min<int64_t>(amount, TopLimit()) : amount);
}

void SliderResAssistItem::Choose(int64_t amount) {
  HOTFIX(this, amount);
  // Also keeps the division below from having 0 under it.
  if (MaxQuantity <= 0) return;
  quantity = int(std::max<int64_t>(amount, 0));
  if (Slider* slider = Trans()["SliderContainer/Slider"].slider())
    slider->SetSilently(float(quantity) / float(MaxQuantity));
  Trans()["Num/lb"].SetText(DataUtil::NumberFormatShort(quantity));
  // Comes last, so that whoever is called finds quantity already at its new value.
  cbValueChanged(resType, quantity);
}

// ---- lists ----

void ResourceRows::DisableAllItems() {
  // Rows are hidden, not destroyed: ShowRow finds them again by name, and those of resources that
  // are gone stay hidden.
  HOTFIX(this);
  if (const SceneObject* table = Trans()["table"].gameObject())
    for (SceneObject* row : table->Children()) row->SetActive(false);
}

void ResourceRows::Repostion() {
  HOTFIX(this);
  Nodes::LayOut(Trans()["table"]);
}

bool ResourceRows::UpperExists(const std::string& name) {
  HOTFIX(this, name);
  return Trans()["table"] && Trans()["table"].gameObject()->Find(name);
}

// More than a lookup: it makes the row if there is none and shows it in either case. The name is
// the key, so asking twice for one name gives the same row. Null means that the table or the
// pattern is missing.
SceneObject* ResourceRows::ShowRow(const char* pattern, const std::string& name) {
  HOTFIX(this, pattern, name);
  SceneObject* table = Trans()["table"].gameObject();
  if (!table || !Trans()[pattern]) return nullptr;
  SceneObject* row = table->Find(name);
  if (!row) {
    row = Trans()[pattern].gameObject()->Copy(table);
    row->SetName(name);
    ComUtil::AttachIdentity(table, row);
  }
  row->SetActive(true);
  return row;
}

bool ResourceRows::ReadAcceptance(const char* asker, const std::string& resType, const AcceptedResources& accepted,
                                  bool& isAccepted) {
  HOTFIX(asker, resType, accepted, isAccepted);
  int item = 0;
  const bool isNumber = StrUtil::ReadInt(resType, item);
  // An empty list is a valid answer, with nothing accepted; a null one is a failure. isAccepted is
  // written only on success, so callers set it to false first.
  if (!accepted)
    Debuger::LogError("{0} InitData receiverAcceptResTypes is null!", asker);
  else if (!isNumber)
    Debuger::LogError("{0} InitData failed to parse resType:{1} to int32", asker, resType);
  else
    isAccepted = std::ranges::count(*accepted, item) > 0;
  return accepted && isNumber;
}

ResAssistItem* OwnResourcesScrollWindow::GetItem(const std::string& name) {
  HOTFIX(this, name);
  return ComUtil::GetSafeComponent<ResAssistItem>(ShowRow("ResAssistItem", name));
}

void OwnResourcesScrollWindow::InitData(const std::vector<ResourceAssistVO>& resources) {
  HOTFIX(this, resources);
  // Without resources the rows of the last filling stay as they are, since this comes before the
  // hiding.
  if (resources.empty()) return;
  DisableAllItems();
  int place = 0;
  for (auto& resource : resources)
    if (ResAssistItem* row = GetItem(resource.resType)) {
      // Rows used again still stand in their old order, so each is moved to its new place. A row
      // that couldn't be made takes up no place.
      row->Object()->SetSiblingIndex(place++);
      row->InitInfo(resource.icon, resource.ownQuantity);
    }
  Repostion();
}

void OwnResourcesScrollWindow::OnItemValueChanged(const std::string& resType, int quantity) {
  HOTFIX(this, resType, quantity);
}

int ReceiverGetsScrollWindow::AfterTax(int quantity, float tax) {
  HOTFIX(quantity, tax);
  // The clamp is done in double because a float can't hold INT32_MAX exactly, and the fraction is
  // dropped: 999 at a tax of 0.25 gives 749.25, so 749. A tax above 1 gives 0.
  return int(std::clamp(double((1 - tax) * float(quantity)), 0.0, double(INT32_MAX)));
}

void ReceiverGetsScrollWindow::InitData(const std::vector<ResourceAssistVO>& resources, float tax,
                                        const AcceptedResources& receiverAcceptResTypes) {
  HOTFIX(this, resources, tax, receiverAcceptResTypes);
  if (resources.empty()) return;
  DisableAllItems();
  int place = 0;
  for (auto& resource : resources) {
    bool isAccepted = false;
    if (!ReadAcceptance("ReceiverGetsScrollWindow", resource.resType, receiverAcceptResTypes, isAccepted)) return;
    // What the receiver refuses is left out here, while the slider list shows it under its mask.
    if (!isAccepted) continue;
    ResAssistItem* row = GetItem(resource.resType);
    if (!row)
      return Debuger::LogError("ReceiverGetsScrollWindow InitData GetItem:{0} returned null!", resource.resType);
    row->Object()->SetSiblingIndex(place++);
    row->InitInfo(resource.icon, AfterTax(resource.ownQuantity, tax));
  }
  Repostion();
}

void ReceiverGetsScrollWindow::SetResNum(const std::string& resType, int num) {
  HOTFIX(this, resType, num);
  // GetItem also shows the row, so this is meant for resources that the receiver accepts.
  ResAssistItem* row = GetItem(resType);
  if (!row) return Debuger::LogError("OwnResourcesScrollWindow SetResNum failed to get resType:{0}", resType);
  row->UpdateNum(num);
}

SliderResAssistItem* ResourcesScrollWindow::GetItem(const std::string& name) {
  HOTFIX(this, name);
  return ComUtil::GetSafeComponent<SliderResAssistItem>(ShowRow("SliderResAssistItem", name));
}

void ResourcesScrollWindow::InitData(const std::vector<ResourceAssistVO>& resources,
                                     const AcceptedResources& receiverAcceptResTypes) {
  HOTFIX(this, resources, receiverAcceptResTypes);
  if (resources.empty()) return;
  DisableAllItems();
  int place = 0;
  for (auto& resource : resources) {
    bool isAccepted = false;
    if (!ReadAcceptance("ResourcesScrollWindow", resource.resType, receiverAcceptResTypes, isAccepted)) return;
    SliderResAssistItem* row = GetItem(resource.resType);
    if (!row) continue;
    row->Object()->SetSiblingIndex(place++);
    row->cbValueChanged = cbResValueChanged;
    row->SetInfo(resource.icon, resource.ownQuantity, resource.resType, isAccepted);
  }
  Repostion();
}

}  // namespace KorvGame
