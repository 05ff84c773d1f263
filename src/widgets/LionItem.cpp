/*
 * Draws a lion's card and its single bonuses from protocol records, with icons and attribute names
 * taken from config tables. InitTrans comes before RefreshView, as DetailItem does it. RefreshView
 * also stores the owner's id and whether details are allowed, which the button's handler reads
 * later.
 */
#include "widgets/LionItem.h"

#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "model/military/SoldierDataMgr.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LionAttrType.h"
#include "model/player/LionNotifyPublic.h"
#include "protocol/Records.pb.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_COMPONENT(LionItem)
KORV_COMPONENT(LionAttrItem)

void LionItem::InitTrans() {
  HOTFIX(this);
  InitBase();
}

void LionItem::InitEvent() {
  HOTFIX(this);
  Trans()["detailBtn"].SetOnClick({this, &LionItem::OnDetailBtn});
}

void LionItem::RefreshView(int id, const PB::Proto::PetInfo& pet, bool enableDetailBtn) {
  HOTFIX(this, id, pet, enableDetailBtn);
  mID = id;
  _enableDetailBtn = enableDetailBtn;
  Trans()["detailBtn"].SetActiveSelf(enableDetailBtn);
  // The name is escaped so that brackets in it aren't read as colour markup. The level is joined
  // on afterwards, as in (Grade:12) with the word translated.
  Trans()["nameLbl"].SetText(LocalizationMgr::ConcatLanguageText(
      EscapeMarkup(pet.name()),
      LocalizationMgr::ConcatLanguageText("({0}:{1})", UIUtil::XLAT("Grade"), std::to_string(pet.lv()))));
  Trans()["descLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("LionPower"), std::to_string(pet.power())));
  // An unknown character is logged and keeps the sprite shown before, while name and power are
  // already the new ones.
  if (const auto character = TableDataMgr::GetTable<LionCharacterTable>()->GetData(pet.character_cfg_id()))
    Trans()["lionSpr"].SetSpriteName(character->icon());
  else
    Debuger::LogError("LionItem RefreshLionSpr() No Find Data! {0}", pet.character_cfg_id());
}

void LionItem::OnDetailBtn() {
  HOTFIX(this);
  // False until the first RefreshView, so a tap before that doesn't ask for the details of id 0.
  if (_enableDetailBtn)
    AppFacade::Instance()->SendNotification(LionNotifyPublic::ShowLionAttrWnd, mID,
                                            SoldierDataMgr::Instance()->CurLionAttrType);
}

void LionAttrItem::Init(const PB::Proto::AttrItem& item) {
  HOTFIX(this, item);
  InitBase();
  // Despite its name, item.name() is an index into the attribute table; the row's own name is the
  // language key. Without a row the label keeps its old text.
  const auto row = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(item.name());
  if (!row) return Debuger::LogError("LionAttrItem attrPB data No Find {0}", item.name());
  Trans().Root().SetText(Format("{0} + {1}", UIUtil::XLAT(row->name()), item.value()));
}

}  // namespace KorvGame
