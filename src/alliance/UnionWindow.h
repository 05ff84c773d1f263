#pragma once
// What the alliance's windows have in common.

#include "core/GameDefine.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopDataHolder.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Captions.h"

namespace KorvGame {

void ShowLordDetail(int playerId);  // his own window, or the one for others
std::string UnionFullName(const std::string& shortName, const std::string& name);  // "(ABC)Oaks", escaped
// Puts a cleaned text back. One that is unchanged keeps its cursor.
void Retype(const UITransform& input, const std::string& text);
std::string TypedIn(const UITransform& input);

class UnionFullScreen : public Mediated<UIFullScreen> {
 protected:
  void InitTitleBar(const std::string& top, const std::string& titleKey);  // its title, back and close
};

// The controller of a long list, whose rows find their records through its Instance. Rows count from 1.
template <class TMediator, class TView, class Vo>
class UnionListMediator : public WindowMediator<TMediator, TView> {
 public:
  using List = typename LoopDataHolder<Vo>::List;
  LoopDataHolder<Vo> Ldh;

  void SetData(const List& list) {
    HOTFIX(this, list);
    Ldh.SetData(list);
  }
  List& GetData() {
    HOTFIX(this);
    return Ldh.GetData();
  }
  std::shared_ptr<Vo> GetDataByIndex(int index) const {
    HOTFIX(this, index);
    return Ldh.GetDataByIndex(index);
  }
  void Clear() {
    HOTFIX(this);
    Ldh.Clear();
  }
  void SetSelected(int index, bool isSelected) {
    HOTFIX(this, index, isSelected);
    Ldh.SetSelected(index, isSelected);
  }
  void SetSelected(bool select) {
    HOTFIX(this, select);
    Ldh.SetSelected(select);
  }
  int RowCount() {
    HOTFIX(this);
    return int(GetData().size());
  }
};

// A player's text in a label, with a button that switches to its translation and back.
class UnionTranslation {
 public:
  void Show(const UITransform& label, const std::string& text);  // forgets the translation of the one before
  void Switch(Action shown = {});

 private:
  void Draw();

  UITransform label_;
  std::string toTranslate, translateResult;
  bool isAsked_ = false, beTranslateInit = false, showTranslate = false;
  LoadTicket ticket_;
};

}  // namespace KorvGame
