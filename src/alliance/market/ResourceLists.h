#pragma once
// The three lists of the window that sends resources: what the player has, how much he chooses, and what arrives. Each
// has one row for a resource, named after its item, which it uses again at every filling.

#include <memory>
#include <vector>

#include "model/city/ResSupplyDataMgr.h"
#include "ui/LoopTool.h"
#include "widgets/ResAssistItem.h"

namespace KorvGame {

using AcceptedResources = std::shared_ptr<const std::vector<int>>;
using ResValueChanged = Delegate<void(const std::string& resType, int quantity)>;

// Chooses how much of one resource. Its right end is the whole caravan.
class SliderResAssistItem : public LoopItem {
 public:
  ResValueChanged cbValueChanged;

  void OnInit() override;
  void SetInfo(const std::string& icon, int stock, const std::string& type, bool isAccepted);
  int GetSelectedQuantity() const;

 private:
  void OnSliderValueChange();
  void Step(int direction);
  int TopLimit() const;
  void Choose(int64_t amount);

  static constexpr float pace = 0.01f;
  int MaxQuantity = 99999, mResLimit = 0, quantity = 0;
  std::string resType = "n/a";
};

// What the lists have in common: the node "table", and beside it the row to copy.
class ResourceRows : public UIBase {
 public:
  void DisableAllItems();
  void Repostion();
  bool UpperExists(const std::string& name);

 protected:
  SceneObject* ShowRow(const char* pattern, const std::string& name);
  // Whether the receiver takes it. False, and a log line, when that can't be told.
  static bool ReadAcceptance(const char* asker, const std::string& resType, const AcceptedResources& accepted,
                             bool& isAccepted);
};

class OwnResourcesScrollWindow : public ResourceRows {
 public:
  void InitData(const std::vector<ResourceAssistVO>& resources);
  ResAssistItem* GetItem(const std::string& name);
  void OnItemValueChanged(const std::string& resType, int quantity);  // the stock doesn't follow the sliders
};

class ReceiverGetsScrollWindow : public OwnResourcesScrollWindow {
 public:
  void InitData(const std::vector<ResourceAssistVO>& resources, float tax,
                const AcceptedResources& receiverAcceptResTypes);
  void SetResNum(const std::string& resType, int num);
  static int AfterTax(int quantity, float tax);  // in single precision
};

class ResourcesScrollWindow : public ResourceRows {
 public:
  ResValueChanged cbResValueChanged;

  void InitData(const std::vector<ResourceAssistVO>& resources, const AcceptedResources& receiverAcceptResTypes);
  SliderResAssistItem* GetItem(const std::string& name);
};

}  // namespace KorvGame
