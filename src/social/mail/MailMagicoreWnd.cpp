// What an investment in the alliance's magic mine has brought.

#include "config/ItemTables.h"
#include "config/ScoutTables.h"
#include "config/TableDataMgr.h"
#include "model/social/ForeignText.h"
#include "protocol/MailRecords.pb.h"
#include "social/mail/MailGainParts.h"
#include "social/mail/MailSecondaryWindowBase.h"
#include "ui/UIUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Draws one row for each resource in the report, then the text that the mail's configuration
// names, and lays the page out last. The mail is kept in _curVo because CreateItems and GetContent
// take no arguments and read it from there.
class MailMagicoreWnd : public MailSecondaryWindowBase {
 public:
  void ReFreshView(const MailBasePtr& vo) override;

 private:
  void InitHead();
  void CreateItems();
  std::string GetContent() const;

  MailBasePtr _curVo;
};
KORV_COMPONENT(MailMagicoreWnd)

void MailMagicoreWnd::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  // The column headings don't depend on the report, so they are set even if it turns out to be
  // absent.
  InitHead();
  ShowSender("tiao/from", *vo);
  // Has to come before CreateItems and GetContent, which both go through this pointer.
  _curVo = vo;
  // Without a report the rows, the text and the layout are all left out, and just the header of
  // the window is filled.
  if (!vo->mail()->content().has_magicore_report()) return Debuger::LogError("MailMagicoreWnd magicore_report null");
  CreateItems();
  Content("MainContent").SetText(GetContent());
  LayOut();
}

void MailMagicoreWnd::InitHead() {
  HOTFIX(this);
  Content("MailRss/head/rssLbl").SetText(UIUtil::XLAT("ResourceType"));
  Content("MailRss/head/investLbl").SetText(UIUtil::XLAT("InvestAmount"));
  Content("MailRss/head/robbedLbl").SetText(UIUtil::XLAT("RobbedAmount"));
  Content("MailRss/head/profitLbl").SetText(UIUtil::XLAT("Profit"));
}

void MailMagicoreWnd::CreateItems() {
  HOTFIX(this);
  const auto& profits = _curVo->mail()->content().magicore_report().items();
  for (int i = 0; i < profits.size(); ++i) {
    const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(profits[i].rss_id());
    // A resource that the item table doesn't know gets no row. The index still moves on, so a
    // background follows the place in the report: if entry 1 is skipped, entries 0 and 2 keep the
    // backgrounds of 0 and 2.
    if (!item) continue;
    const UITransform row = MailPart::AddRow(Content("MailRss/item"), Content("MailRss/grid"));
    row.SetSpriteName(MailPart::RowBackground(i));
    row["iconSpr"].SetSpriteName(item->icon());
    row["resLbl"].SetText(UIUtil::XLAT(item->name()));
    row["investLbl"].SetText(std::to_string(profits[i].base_amt()));
    row["robbedLbl"].SetText(std::to_string(profits[i].robbed_amt()));
    row["profitLbl"].SetText(std::to_string(profits[i].total_amt()));
  }
  // Runs once all rows are in the grid. The page as a whole is laid out afterwards by ReFreshView.
  Nodes::LayOut(Content("MailRss/grid"));
}

std::string MailMagicoreWnd::GetContent() const {
  HOTFIX(this);
  // A mail without a configuration gets an empty text.
  return _curVo->Cfg ? ForeignText::OfKey(_curVo->Cfg->info()) : "";
}

class MailMagicoreMed : public MailSubMediatorBase<MailMagicoreMed, MailMagicoreWnd> {
 public:
  MailMagicoreMed()
      : MailSubMediatorBase(MailNotifyPublic::ShowMagicoreEarningWnd, "Prefabs/UI/Panel/MailSystem/MailMagicOre Panel",
                            Second::IsIgnored) {}
};
KORV_MEDIATOR(MailMagicoreMed)

}  // namespace KorvGame
