// All about one kind of soldier, and the way to dismiss some.

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TrainDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/EnumName.h"
#include "util/GameExtensions.h"

namespace KorvGame {

// Shows the level, power, attributes, skills and picture of one soldier kind, with the number
// owned. SHOW_SOLDIER_DETAIL brings the data to the mediator, which opens the popup if needed and
// fills it whole. A later soldier push renews only the owned number. Popup and mediator each keep
// the config id: the popup for its dismiss button, the mediator for counting again on a push.
class SoldierSkillItem : public UIBase {
 public:
  void InitView(const SoldierSkill& skill) {
    HOTFIX(this, skill);
    Trans()["Icon"].SetSpriteName(skill.Icon);
    Trans()["Name"].SetText(UIUtil::XLAT(skill.Name));
    Trans()["Desc"].SetText(UIUtil::XLAT(skill.Desc));
  }
};
KORV_COMPONENT(SoldierSkillItem)

class SoldierDetailPopup : public UIPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["Info/Own/DismissBtn"].SetOnClick({this, &SoldierDetailPopup::OnDismissBtnClick});
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Listeners are told first, while the skill rows still exist; only then are the rows released.
    Broadcast(PreClose);
    _skillList.Release();
  }

  void InitView(const SoldierVO& vo) {
    HOTFIX(this, vo);
    const SoldierBase& soldier = vo.BaseData;
    _soldierID = soldier.ConfigID;
    Trans()["Title"].SetText(UIUtil::XLAT(soldier.Name, true));
    Trans()["Info/Level"].SetText(Str(soldier.Level));
    Trans()["Info/Power/Label"].SetText(Str(soldier.Power));
    InitAttribute(vo.Attribute);
    // SoldierDesc is a pair of text keys: its key gives the heading and its value the body.
    Trans()["Desc/Title"].SetText(UIUtil::XLAT(soldier.SoldierDesc.key(), true));
    Trans()["Desc/Label"].SetText(UIUtil::XLAT(soldier.SoldierDesc.value()));
    Trans()["Skill/Title"].SetText(UIUtil::XLAT("Skill", true));
    InitSkill(vo.SkillList);
    UpdateOwn(vo.OwnNum);
    InitPicture(soldier);
  }

  // Apart from InitView, the mediator calls this on a push, so it must not rely on the rest of the
  // soldier's data.
  void UpdateOwn(int num) {
    HOTFIX(this, num);
    const UITransform &own = Trans()["Info/Own"], &dismiss = Trans()["Info/Own/DismissBtn"];
    own.SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Own"), ToTS(num)));
    dismiss.SetActiveSelf(num > 0);
    // The button is moved to the end of the text, so the width has to be read after SetText. A
    // label 120 wide puts it at x 120, y 2.
    if (dismiss && own.label()) dismiss.gameObject()->SetLocalPosition({float(own.label()->Width()), 2, 0});
  }

 private:
  void InitAttribute(const SoldierAttribute& a) {
    HOTFIX(this, a);
    // Node and text key are passed separately because they can differ: the Range line takes its
    // name from AttackRange.
    const auto show = [this](const char* node, const char* key, const std::string& value) {
      const UITransform line = Trans()["Info/Attribute"][node];
      line.SetText(UIUtil::XLAT(key) + ":");
      line["Value"].SetText(value);
    };
    show("Attack", "Attack", Str(a.Attack));
    show("Defense", "Defense", Str(a.Defense));
    show("Health", "Health", Str(a.Health));
    show("Speed", "Speed", Str(a.Speed));
    show("Load", "Load", Str(a.Load));
    show("Range", "AttackRange", Str(a.Range));
    // Upkeep is a rate, so 12 reads as 12/h.
    show("UpKeep", "UpKeep", Format("{0}/h", a.UpKeep));
  }
  void InitSkill(const std::vector<SoldierSkill>& list) {
    HOTFIX(this, list);
    _skillList.Fill(Trans()["Skill/Grid/Item"], Trans()["Skill/Grid"], list,
                    [](SoldierSkillItem& row, auto& skill) { row.InitView(skill); });
  }
  void InitPicture(const SoldierBase& soldier) {
    HOTFIX(this, soldier);
    Sprite* picture = Trans()["Info/Soldier"].sprite();
    if (!picture) return;
    // The type name serves as both folder and atlas, as in UI/Atlas/Soldier/Infantry/Infantry. The
    // atlas is set before the sprite name, and the natural size is taken only once the picture is
    // chosen.
    picture->SetAtlas(Format("UI/Atlas/Soldier/{0}/{0}", EnumName(soldier.Type)));
    picture->SetSpriteName(soldier.Picture);
    picture->NaturalSize();
    Vec3 place = picture->Object()->LocalPosition();
    // Only the height depends on the type, 160 for traps and 135 for the rest; x and z stay as
    // they were.
    place.y = soldier.Type == SoldierType::Trap ? 160 : 135;
    picture->Object()->SetLocalPosition(place);
    picture->Object()->SetLocalScale({0.4f, 0.4f, 0.4f});
  }
  void OnDismissBtnClick() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SOLDIER_DISMISS, _soldierID);
  }

  PoolRows<SoldierSkillItem> _skillList;
  int _soldierID = 0;
};
KORV_COMPONENT(SoldierDetailPopup)

class SoldierDetailMediator : public WindowMediator<SoldierDetailMediator, SoldierDetailPopup> {
 public:
  SoldierDetailMediator() {
    On(NotifyPublic::SHOW_SOLDIER_DETAIL, &SoldierDetailMediator::HandleShowSoldierDetail);
    On(NotifyPublic::PUSH_NOTIFICATION_SOLDIER, &SoldierDetailMediator::HandleSoldierPush);
  }

 private:
  void HandleShowSoldierDetail(const SoldierVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo) return;
    OpenOnce(GameDefine::UIPathDefine::SoldierDetailPanel, UIMgr::Layer::UI);
    _soldierID = vo->BaseData.ConfigID;
    // This also runs when the popup was already open, so asking for another soldier refills it.
    if (View()) View()->InitView(*vo);
  }
  void HandleSoldierPush() {
    HOTFIX(this);
    // The flag is false here but true in the dismiss popup, so the two may show different counts.
    if (View()) View()->UpdateOwn(TrainDataMgr::Instance()->GetSoldierTotalNum(_soldierID, false));
  }

  int _soldierID = 0;
};
KORV_MEDIATOR(SoldierDetailMediator)

}  // namespace KorvGame
