/*
 * Fills the tip for a tapped block, places it among the rows of the list and lets its item be
 * used. A boost whose kind is already running is blocked, and a countdown to the end of the
 * running one lifts the block again. After RefreshView the table must be laid out anew before
 * BottomY gives the right place.
 */
#include "player/bag/BagItemTips2.h"

#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/player/GlobalBuffMgr.h"
#include "player/bag/ItemUse.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/BlockView.h"

namespace KorvGame {

KORV_COMPONENT(BagItemTips2)

void BagItemTips2::OnInit() {
  HOTFIX(this);
  // Remembered once, because RefreshView moves the arrow and always reckons from this first place.
  if (Trans()["arrow"]) leftPos = Trans()["arrow"].transform()->LocalPosition();
  Trans()["di/useBtn"].SetOnClick({this, &BagItemTips2::UseBtnClick});
}

void BagItemTips2::Disabled() {
  HOTFIX(this);
  // Stopped when the tip is switched off, so the countdown doesn't go on writing to a hidden
  // label.
  timeInfo.Stop();
}

void BagItemTips2::RefreshView(const BlockView& block) {
  HOTFIX(this, block);
  constexpr float kColumn = 142;
  data = block.data;
  if (!data || !data->CfgData()) return;
  Object()->SetSiblingIndex(block.RowIndex());
  if (Trans()["arrow"])
    Trans()["arrow"].transform()->SetLocalPosition(leftPos + Vec3{kColumn * block.ColIndex(), 0, 0});
  Trans()["di/itemName"].SetText(ToBold(data->displayName()));
  Trans()["di/desc"].SetText(data->displayDescribe());
  const std::string action = ItemUse::ButtonText(*data->CfgData());
  Trans()["di/useBtn"].SetActiveSelf(!action.empty());
  Trans()["di/useBtn"].SetText(action);
  HandleBuffTimer();
}

float BagItemTips2::BottomY() {
  HOTFIX(this);
  const Widget* wrapWidget = Object()->Get<Widget>();
  return Object()->LocalPosition().y - (wrapWidget ? wrapWidget->Height() : 0);
}

void BagItemTips2::UseBtnClick() {
  HOTFIX(this);
  // The local copy keeps the item alive if its use refreshes the tip and replaces data.
  if (const auto item = data) ItemUse::ProcessByType(*item, ItemUse::From::Bag);
}

void BagItemTips2::HandleBuffTimer() {
  HOTFIX(this);
  // The tip is reused for other items, so the countdown of the one before must end first.
  timeInfo.Stop();
  const auto buff = ItemUse::IsBuffItem(*data->CfgData())
                        ? TableDataMgr::GetTable<BuffTable>()->GetDataByName(data->CfgData()->getbuff())
                        : nullptr;
  // A mutex type of 0 forbids nothing, so such a boost is never looked up among the running ones.
  const auto forbidding =
      buff && buff->mutextype() ? GlobalBuffMgr::Instance()->GetCurBuffByType(buff->mutextype()) : nullptr;
  Block(bool(forbidding));
  if (!forbidding) return;
  const auto show = [this](int left) {
    Trans()["di/coolDown"].SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Cool_Down_Time"),
                                                                       DataUtil::SecondsFormat(left, true)));
  };
  timeInfo.Start(forbidding->endTime, {this, show}, {this, [this] { Block(false); }});
}

void BagItemTips2::Block(bool isBlocked) {
  HOTFIX(this, isBlocked);
  Trans()["di/coolDown"].SetActiveSelf(isBlocked);
  UIUtil::SetBtnGray(Trans()["di/useBtn"], isBlocked);
}

}  // namespace KorvGame
