/*
 * Fills an open window with made-up content, chosen by the window's name. FillWithSample finds the
 * window through UIMgr and hands it to the function listed for it; some of these stand here, the
 * others come from the included samples. The window must have been opened before.
 */
#include "app/Samples.h"

#include <map>

#include "events/TaskSamples.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "player/BagSamples.h"
#include "protocol/UnionTypes.h"
#include "ui/LoopTool.h"
#include "ui/UIMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {
namespace {

using namespace Samples;

// With the deputies of the list of members that was last shown.
void FillTitles(UIBase& window) {
  auto* members = UnionMemberDataCenter::Instance();
  const auto deputies = members->GetRgunionMmeber(UnionRGrade::R4);
  // Stored under their ids before Init, so that they are already there when the rows are set up.
  // Without deputies the list gets a length of 0.
  for (auto& deputy : deputies) members->AddDictionary(deputy->id(), deputy);
  window.Trans()["bgTex/scrollView/loopTool"].GetComponent<LoopTool>()->Init(deputies.size());
}

// Its class has no operation that takes an alliance.
void FillInvitation(UIBase& window) {
  window.Trans()["tiao/from"].SetText("Aldric");
  UITransform& content = window.Trans()["scrollViewBg/scrollView/content"];
  // The first pair is spelled out to give the list its type, so the others can be plain braces.
  // The paths start at the content, not at the window.
  for (auto [label, text] : {std::pair("MainContent", "There is a place for you at our fire."),
                             {"AllianceNode/AllianceInfo/allianceName", "(IWF)Iron Wolves"},
                             {"AllianceNode/AllianceInfo/fight", "Power: 1,250,000"},
                             {"AllianceNode/Leader/nameBg/name", "Aldric"},
                             {"AllianceNode/Leader/memberBg/menberLab", "Members: 12/50"}})
    content[label].SetText(text);
  // Comes last, when the content has all its texts.
  Nodes::ShowFromStart(content, window.Trans()["scrollViewBg/scrollView"]);
}

}  // namespace

bool FillWithSample(const std::string& window) {
  static const std::map<std::string, void (*)(UIBase&)> samples{{"BagRewardItem Popup", FillReward},
                                                                {"BagItemTips", FillItem},
                                                                {"DailyTask Panel", FillChores},
                                                                {"UnionSpecialGrade Panel", FillTitles},
                                                                {"MailAllianceInvite Panel", FillInvitation}};
  UIBase* open = UIMgr::Instance()->Find(window);
  // Must come before at(), which throws for a name that isn't in the map.
  if (!open || !samples.contains(window)) return false;
  samples.at(window)(*open);
  return true;
}

}  // namespace KorvGame
