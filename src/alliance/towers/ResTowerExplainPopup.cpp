/*
 * Fills the popup that explains a tower's three states and how long it must be held. The state
 * texts are written first, then a two-column sheet is drawn from rows that HoldingTimes parses out
 * of a configurable rule. The table is laid out last, after the sheet has taken its size.
 */
#include "alliance/towers/ResTowerExplainPopup.h"

#include "alliance/towers/ResTowerWindows.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "ui/Helper.h"
#include "ui/SheetView.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(ResTowerExplainPopup)

void ResTowerExplainPopup::SetResTowerExplain() {
  HOTFIX(this);
  // One state is a coloured heading from the key and a body from the same key with "_Desc" added,
  // so a new state needs both texts.
  const auto describe = [this](std::string_view node, const std::string& key, const char* color) {
    Trans()[node].SetText(ToColor(UIUtil::XLAT(key), color) + "\n" + ToColor(UIUtil::XLAT(key + "_Desc"), "b5b5b5"));
  };
  Trans()[Title].SetText(UIUtil::XLAT("Button11", true, true));
  describe(Pro, "Restower_Portect_State", "4cd25f");
  describe(Fight, "Restower_Fight_State", "d25555");
  describe(Allot, "Restower_Blessing_State", "fba846");
  Trans()[rule].SetText(ToColor(UIUtil::XLAT("Restower_Fight_Rule_Title"), "b5b5b5"));
  if (auto* sheet = Trans()[SheetView].GetComponent<KorvGame::SheetView>()) {
    sheet->DrawSheet(HoldingTimes());
    GameExtensions::UpdateWrapWidget(sheet->Object()->Parent()->Get<Widget>());
  }
  Nodes::ShowFromStart(Trans()[Table], Trans()["Bg/Content/ScrollView"]);
}

// The constant is "hours,minutes|..."; the sheet has room for seven of them.
std::vector<std::vector<std::string>> ResTowerExplainPopup::HoldingTimes() {
  HOTFIX();
  constexpr size_t kLastRow = 8;
  const std::string rule = Helper::GetArgsText("Restower_Fight_Rule_Show", "2,80|2,60|3,50|4,40|5,30|6,20|7,10");
  std::vector<std::vector<std::string>> rows{
      {UIUtil::XLAT("Restower_Fight_Duration"), UIUtil::XLAT("Restower_Occupation_Time")}};
  for (const TextArray& fields : BaseUtil::ToTable(rule, "|", ",")) {
    int hours = 0, minutes = 0;
    // A pair that isn't exactly two whole numbers is left out: "4,x" gives no row, and the pairs
    // after it are still read.
    if (fields.size() != 2 || !StrUtil::ReadInt(fields[0], hours) || !StrUtil::ReadInt(fields[1], minutes)) continue;
    // A size of 1 means that only the headings are there, so the first valid pair gets the opening
    // text even if a bad one stood before it. In the default rule that is "2,80", with 2 hours and
    // 80 minutes.
    const char* duration = rows.size() == 1 ? "Restower_Fight_Duration_First" : "Restower_Fight_Duration_Middle";
    rows.push_back({StrUtil::FormatSafe(UIUtil::XLAT(duration), hours),
                    StrUtil::FormatSafe(UIUtil::XLAT("Restower_Occupation_Time_Txt"), minutes)});
  }
  // Eight is the headings plus seven pairs. Shorter rules are padded with blank rows and longer
  // ones cut, so the closing row is always the ninth. Three pairs give four filled rows and four
  // blank ones.
  rows.resize(kLastRow, {"", ""});
  rows.push_back({UIUtil::XLAT("Restower_Fight_Duration_End"), UIUtil::XLAT("Restower_Occupation_Last")});
  return rows;
}

}  // namespace KorvGame
