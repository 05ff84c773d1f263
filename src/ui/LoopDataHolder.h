#pragma once
// The records behind a long list, with what the player has marked among them.

#include <memory>
#include <optional>
#include <vector>

#include "util/ClassName.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame {

struct LoopDataBase {
  virtual ~LoopDataBase() = default;
  bool IsSelected = false;
};

// Indices begin at 1, as in the list.
template <class T>
class LoopDataHolder {
 public:
  using List = std::vector<std::shared_ptr<T>>;

  void SetData(const List* list) {  // none keeps what is held
    HOTFIX(this, list);
    if (list) datalist = *list;
  }
  void SetData(const List& list) {
    HOTFIX(this, list);
    SetData(&list);
  }
  List& GetData() {
    HOTFIX(this);
    return datalist;
  }
  std::shared_ptr<T> GetDataByIndex(int index) const {
    HOTFIX(this, index);
    if (index >= 1 && index <= int(datalist.size())) return datalist[index - 1];
    Debuger::Log(ClassName<T>() + "--data list --index out of control---total->" + std::to_string(datalist.size()) +
                 "   index->" + std::to_string(index));
    return nullptr;
  }
  void Clear() {
    HOTFIX(this);
    datalist.clear();
  }

  void SetSelected(int index, bool isSelected) {
    HOTFIX(this, index, isSelected);
    if (const auto row = GetDataByIndex(index)) row->IsSelected = isSelected;
  }
  void SetSelected(bool select) {
    HOTFIX(this, select);
    for (const auto& row : datalist) row->IsSelected = select;
  }
  std::optional<List> GetSelected() const {  // none when there are no records at all
    HOTFIX(this);
    if (datalist.empty()) return std::nullopt;
    List selected;
    for (const auto& row : datalist)
      if (row->IsSelected) selected.push_back(row);
    return selected;
  }

 protected:
  List datalist;
};

}  // namespace KorvGame
