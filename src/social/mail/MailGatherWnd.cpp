// The report of troops that have gathered on a field.

#include "config/AttrID.h"
#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/social/MailMgr.h"
#include "protocol/MailRecords.pb.h"
#include "social/mail/MailGainParts.h"
#include "social/mail/MailSecondaryWindowBase.h"
#include "ui/AdpaterTitle.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"

namespace KorvGame {

// The lion that went along, and what it added. The report has a place for it, which is switched off.
class MailGatherLionInfo : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void DrawPart(const PB::Proto::PetInfo* info);
  // Writes the lion's bonuses into the labels weightUp and speedUp.
  void GetGatherAdd(const PB::Proto::PetInfo& info);
};
KORV_COMPONENT(MailGatherLionInfo)

void MailGatherLionInfo::DrawPart(const PB::Proto::PetInfo* info) {
  HOTFIX(this, info);
  // Without a lion the nodes keep what they show; nothing is hidden here.
  if (!info) return Debuger::Log("No lion went along");
  const auto row = TableDataMgr::GetTable<LionCharacterTable>()->GetData(info->character_cfg_id());
  if (!row) return;
  Trans()["icon"].SetSpriteName(row->icon());
  Trans()["name"].SetText(EscapeMarkup(info->name()));
  Trans()["lv"].SetText(Format("Lv:{0}", info->lv()));
  GetGatherAdd(*info);
}

void MailGatherLionInfo::GetGatherAdd(const PB::Proto::PetInfo& info) {
  HOTFIX(this, info);
  for (auto& attr : info.attrs()) {
    if (!TableDataMgr::GetTable<AttributeTable>()->GetData(attr.id())) continue;
    const bool isLoad = attr.id() == AttrID::WeightUp;
    // WeightUp goes to the load label, other attributes that the table knows to the speed label.
    // Each text replaces the one before, so of several for one label the last stays.
    Trans()[isLoad ? "weightUp" : "speedUp"].SetText(LocalizationMgr::ConcatLanguageText(
        UIUtil::XLAT(isLoad ? "Weight addition" : "Gather speed addition"), std::to_string(attr.value())));
  }
}

class MailGatherWnd : public MailSecondaryWindowBase {
 public:
  void ReFreshView(const MailBasePtr& vo) override;

 private:
  void OnPosLabClick() {
    HOTFIX(this);
    OnPosLabelEVent(posData);
  }

  // Kept for the click, which comes after ReFreshView has returned.
  PB::Proto::Position posData;
};
KORV_COMPONENT(MailGatherWnd)

void MailGatherWnd::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  ShowSender("tiao/from", *vo);
  // The sender is shown for any mail; what follows needs the resource report.
  if (!vo->mail()->content().has_resource_report()) return;
  const auto& report = vo->mail()->content().resource_report();
  Content("resInfo/posLabel").SetText(MailMgr::FormatPosString(report.pos()));
  // Position and link are set before the field is looked up, so they work even when the table has
  // no row for its cfg_id.
  posData = report.pos();
  Content("resInfo/posLabel").SetOnClick({this, &MailGatherWnd::OnPosLabClick});
  const auto field = TableDataMgr::GetTable<WorldTable>()->GetData(report.cfg_id());
  if (!field) return;

  // Joins the translated text of a key with its value, for the lines on duration and remainder
  // below.
  const auto line = [](const char* key, const std::string& value) {
    return LocalizationMgr::ConcatLanguageText(UIUtil::XLAT(key), value);
  };
  Content("resInfo/btb_res")
      .GetComponent<BTBAdapter>()
      ->SetTitle(Format("[b]Lv.{0} {1}[-]", field->lv(), UIUtil::XLAT(field->name())), false);
  Content("resInfo/buildIcon").SetSpriteName(field->icon());
  Content("resInfo/timeDuration")
      .SetText(line("CollectTips01", DataUtil::SecondsFormat(report.time(), /*isShowDay=*/true)));
  Content("resInfo/resRemain").SetText(line("CollectTips02", DataUtil::NumberFormatShort(report.remain_res(), "N1")));
  // A field with nothing left has no line for the remainder. The text is set either way, and this
  // decides whether it is seen.
  Content("resInfo/resRemain").SetActiveSelf(report.remain_res() != 0);

  auto* resources = Content("MailResGainPart").GetComponent<MailResGainPart>();
  auto* others = Content("MailPropGainPart").GetComponent<MailPropGainPart>();
  resources->SetTitle(UIUtil::XLAT("ResGain"));
  // Both parts get the whole reward and pick their own items from it. With a resource and two
  // props, this one draws one row and the other draws two; a part that finds nothing hides itself.
  resources->DrawPart(report.reward().items());
  others->SetTitle(UIUtil::XLAT("PropGain"));
  // firstNum stays at its default of 0, so no item here carries the first kill tag.
  others->DrawPart(report.reward().items());
  // Comes last because the parts have their final heights, or are hidden, only once both are
  // drawn.
  LayOut();
}

class MailGatherMediator : public MailSubMediatorBase<MailGatherMediator, MailGatherWnd> {
 public:
  // Ties the window to the notice that asks for it and to the prefab it is built from.
  MailGatherMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailGatherReport, "Prefabs/UI/Panel/MailSystem/MailGather Panel") {}
};
KORV_MEDIATOR(MailGatherMediator)

}  // namespace KorvGame
