// What anybody's lion gives to the troops that it goes with.

#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LionAttrType.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LionProxy.h"
#include "net/NetSocketMgr.h"
#include "player/PlayerWindow.h"
#include "protocol/Lion.pb.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

class LionAttrWindow : public Mediated<UIPopup> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["bgSpr/titleLbl"].SetText(UIUtil::XLAT("Lion Attribute"));
    Trans()["bgSpr/skillAttrLab"].SetText(UIUtil::XLAT("SkillAttribute"));
  }
  void RefreshView(const PB::Proto::LionAttrResp& resp, LionAttrType group) {
    HOTFIX(this, resp, group);
    // An id of 0 stands for no lion, and the view is left as it is.
    if (resp.character_id() == 0) return;
    // An unknown character leaves its label unchanged, but the bonuses below are still filled in.
    if (const auto character = TableDataMgr::GetTable<LionCharacterTable>()->GetData(resp.character_id()))
      Trans()["bgSpr/characterLab"].SetText(
          LocalizationMgr::ConcatLanguageText("{0} : {1}", UIUtil::XLAT("Character"), UIUtil::XLAT(character->name())));

    // Collects one line per bonus. Those without a table row and the two power entries are passed
    // over.
    std::string ofCharacter;
    for (const auto& bonus : resp.common_attrs())
      if (const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(bonus.id());
          row && row->index() != "Power" && row->index() != "LionPower")
        ofCharacter += Line(*row, bonus.value()) + "\n";
    Trans()["bgSpr/characterDi/charcterAttrLab"].SetText(ofCharacter);

    std::vector<std::string> ofSkills;
    // Unlike the list above, this one keeps only rows whose type equals the number of the
    // requested group.
    for (const auto& bonus : resp.battle_attrs())
      if (const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(bonus.id());
          row && row->type() == int(group))
        ofSkills.push_back(Line(*row, bonus.value()));
    // The heading and the list behind it go together, so an empty group leaves no bare title.
    for (const char* part : {"bgSpr/skillAttrLab", "bgSpr/scrollViewBg"})
      Trans()[part].SetActiveSelf(!ofSkills.empty());
    constexpr int kToSkills = 300;
    // With no skill lines the plate is set to a height of 300.
    if (Widget* plate = Trans()["bgSpr"].widget(); plate && ofSkills.empty()) plate->SetHeight(kToSkills);
    const UITransform& view = Trans()["bgSpr/scrollViewBg/scrollView"];
    lines.Fill(view["attrLabel"], view["grid"], ofSkills,
               [](Label& label, const std::string& text) { label.SetText(text); });
    Nodes::ShowFromStart(view["grid"], view);
  }

 private:
  // Puts the translated name before the amount, and colours the amount alone.
  static std::string Line(const AttributePB& row, int value) {
    HOTFIX(row, value);
    return LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT(row.name()),
                                               ToColor(UIUtil::GetAttrString(row.index(), value), "30d78b"));
  }

  PoolRows<Label> lines;
};
KORV_COMPONENT(LionAttrWindow)

// The window opens with the reply.
class LionAttrMediator : public WindowMediator<LionAttrMediator, LionAttrWindow> {
 public:
  LionAttrMediator() {
    On(LionNotifyPublic::ShowLionAttrWnd, &LionAttrMediator::SendLionAttrReq);
    On(LionNotifyPublic::LionAttrArrived, &LionAttrMediator::OnResp);
  }

 private:
  void SendLionAttrReq(int playerId, LionAttrType group) {
    HOTFIX(this, playerId, group);
    // While the window is open a new request is dropped, so curShowType cannot change under the
    // view.
    if (View()) return;
    // Remembered between request and reply, because RefreshView needs the group and OnResp is
    // given the reply alone.
    curShowType = group;
    LionProxy::Instance()->SendLionAttrReq(playerId);
  }
  void OnResp(const PB::Proto::LionAttrResp& resp) {
    HOTFIX(this, resp);
    // A reply is also dropped while a request is still open, so the window waits for the later
    // answer.
    if (View() || Net::IsOpen<PB::Proto::LionAttrReq>()) return;  // another lion's were asked for meanwhile
    // Tested before opening, so a reply without a lion brings a message and no empty window.
    if (resp.character_id() == 0) return ToastOfKey("Invalid_req");
    if (OpenOnce(GameDefine::UIPathDefine::MapLionAttrPanel, UIMgr::Layer::UI)) View()->RefreshView(resp, curShowType);
  }

  // The group of the last request that was sent, read when its reply opens the window.
  LionAttrType curShowType = LionAttrType::Battle;
};
KORV_MEDIATOR(LionAttrMediator)

}  // namespace KorvGame
