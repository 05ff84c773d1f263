/*
 * Sends the requests about talents and skills and turns the replies into changes of
 * LordTalentDataCenter and notices for the windows. OnRegister ties the replies and pushes to
 * their handlers. Learning, resetting and unlocking end in a new request for the whole list, so
 * the pages are rebuilt from the server's answer; activating just changes the active page. The use
 * of a skill is broadcast, and a harvest is also shown to the player.
 */
#include "model/player/LordTalentProxy.h"

#include "camera/GameCameraMgr.h"
#include "config/BuildType.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/player/LordTalentDataCenter.h"
#include "net/NetSocketMgr.h"
#include "protocol/Talent.pb.h"
#include "scenes/SceneMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_PROXY(LordTalentProxy)

void LordTalentProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  BaseProxy::OnRegister();
  AddMapping<TalentListReq, TalentListResp>({this, &LordTalentProxy::HandleTalentListResp});
  AddMapping<TalentStudyReq, TalentStudyResp>({this, &LordTalentProxy::HandleTalentStudyResp});
  AddMapping<TalentResetReq, TalentResetResp>({this, &LordTalentProxy::HandleTalentResetResp});
  AddMapping<TalentActivateReq, TalentActivateResp>({this, &LordTalentProxy::HandleTalentActivateResp});
  AddMapping<TalentUnlockGroupReq, TalentUnlockGroupResp>({this, &LordTalentProxy::HandleTalentUnlockGroupResp});
  AddPushListen<TalentTechPush>({this, &LordTalentProxy::HandleTalentTechPush});
  AddMapping<EnableActiveSkillLstReq, EnableActiveSkillLstResp>(
      {this, &LordTalentProxy::HandleEnableActiveSkillLstResp});
  AddMapping<UserActiveSkillReq, UserActiveSkillResp>({this, &LordTalentProxy::HandleUserActiveSkillResp});
  AddPushListen<SkillFinishPush>({this, &LordTalentProxy::HandleSkillFinishPush});
}

void LordTalentProxy::SendQueryTalentListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::TalentListReq());
}

// The talent goes to the page that is looked at, which needn't be the active one: with page 1
// active and page 2 looked at, this learns on page 2.
void LordTalentProxy::SendTalentStudyReq(int id, int level) {
  HOTFIX(this, id, level);
  PB::Proto::TalentStudyReq req;
  req.set_group_id(LordTalentDataCenter::Instance()->curGroupID);
  req.set_tech_id(id);
  req.set_level(level);
  SendRequest(req);
}

void LordTalentProxy::SendTalentResetReq() {
  HOTFIX(this);
  PB::Proto::TalentResetReq req;
  req.set_group_id(LordTalentDataCenter::Instance()->curGroupID);
  SendRequest(req);
}

void LordTalentProxy::SendTalentActivateReq() {
  HOTFIX(this);
  PB::Proto::TalentActivateReq req;
  req.set_group_id(LordTalentDataCenter::Instance()->curGroupID);
  SendRequest(req);
}

void LordTalentProxy::SendTalentUnlockGroupReq(int id) {
  HOTFIX(this, id);
  PB::Proto::TalentUnlockGroupReq req;
  req.set_group_id(id);
  SendRequest(req);
}

void LordTalentProxy::SendEnableActiveSkillLstReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::EnableActiveSkillLstReq());
}

void LordTalentProxy::SendUserActiveSkillReq(int id) {
  HOTFIX(this, id);
  // Remembered before sending, since HandleUserActiveSkillResp needs the id to name the skill in
  // its broadcast and to recognise the harvest.
  useSkillID = id;
  PB::Proto::UserActiveSkillReq req;
  req.set_skill_id(id);
  SendRequest(req);
}

void LordTalentProxy::HandleTalentListResp(const PB::Proto::TalentListResp& resp) {
  HOTFIX(this, resp);
  if (resp.active_group_id() == 0) return;
  // Set first, because UpdateTalentListData copies it to curGroupID while that is 0; the other way
  // round, the first list would leave curGroupID at 0.
  LordTalentDataCenter::Instance()->activeGroupID = resp.active_group_id();
  LordTalentDataCenter::Instance()->UpdateTalentListData(resp.tree_list());
  SendNotification(NotifyPublic::UPDATE_LORD_TALENT_SERVER_DATA);
}

void LordTalentProxy::HandleTalentStudyResp(const PB::Proto::TalentStudyResp& resp) {
  HOTFIX(this, resp);
  if (resp.level() == 0) return;
  auto* talents = LordTalentDataCenter::Instance();
  talents->studyTalentID = resp.tech_id();
  talents->studyTalentLevel = resp.level();
  // The store is changed before the notice, so that listeners read the new level and points at
  // once. The list asked for afterwards brings the tree sums up to date, which this step leaves
  // alone.
  talents->UpdateTalentDicDataByID(resp);
  SendNotification(NotifyPublic::STUDY_LORD_TALENT_RESULT);
  SendQueryTalentListReq();
}

void LordTalentProxy::HandleTalentResetResp(const PB::Proto::TalentResetResp& resp) {
  HOTFIX(this, resp);
  SendQueryTalentListReq();
}

// No new list is needed: only activeGroupID moves, while the pages and curGroupID stay as they
// are.
void LordTalentProxy::HandleTalentActivateResp(const PB::Proto::TalentActivateResp& resp) {
  HOTFIX(this, resp);
  LordTalentDataCenter::Instance()->activeGroupID = resp.group_id();
  SendNotification(NotifyPublic::ACTIVE_LORD_TALENT_RESP);
}

void LordTalentProxy::HandleTalentUnlockGroupResp(const PB::Proto::TalentUnlockGroupResp& resp) {
  HOTFIX(this, resp);
  SendQueryTalentListReq();
}

// The list that follows every change tells the same.
void LordTalentProxy::HandleTalentTechPush(const PB::Proto::TalentTechPush& push) {
  HOTFIX(this, push);
}

void LordTalentProxy::HandleEnableActiveSkillLstResp(const PB::Proto::EnableActiveSkillLstResp& resp) {
  HOTFIX(this, resp);
  LordTalentDataCenter::Instance()->UpdateActiveSkillData(resp);
  SendNotification(NotifyPublic::UPDATE_INITIATIVE_SKILL_LIST_INFO);
}

void LordTalentProxy::HandleUserActiveSkillResp(const PB::Proto::UserActiveSkillResp& resp) {
  HOTFIX(this, resp);
  const int skill = Net::Answered(&PB::Proto::UserActiveSkillReq::skill_id, useSkillID);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDTAE_INITIATIVE_SKILL_TIME_INFO, skill, resp);
  if (skill == LordTalentDataCenter::HarvestAllSkill && resp.has_resource_lst()) ShowHarvest(resp.resource_lst());
}

void LordTalentProxy::HandleSkillFinishPush(const PB::Proto::SkillFinishPush& push) {
  HOTFIX(this, push);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::HANDLE_SKILL_FINISH_PUSH, push.skill_info());
}

// Joins all items into one line, such as "Food+500 Wood+300 ", for a toast. In the city it also
// closes the skill window, moves the camera and starts the effect on the fields. The delays set
// the order on screen: the effect at 0.8, the toast at 1.2.
void LordTalentProxy::ShowHarvest(const PB::Proto::Reward& harvest) {
  HOTFIX(this, harvest);
  std::string text;
  for (const auto& item : harvest.items()) {
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id());
    // An item without a row ends the whole display, toast included, since nothing has been
    // scheduled yet.
    if (!row) return Debuger::LogError("data is null");
    text +=
        LocalizationMgr::ConcatLanguageText("{0}+{1}", UIUtil::XLAT(row->name()), std::to_string(item.count())) + " ";
  }
  // text is captured by copy because this method has returned by the time the toast appears.
  TimeDataMgr::Instance()->DelayedExecute(1.2f, [text] { UIMgr::Instance()->Toast(text); });
  if (SceneMgr::Instance()->CurrSceneType() != SceneType::City) return;

  SendNotification(NotifyPublic::CLOSE_INITIATIVE_SKILL_WINDOW);
  // Gathered now and copied into the delayed call. Gold mines are left out, so neither the camera
  // nor the effect gets one.
  std::vector<CityEntityVOPtr> fields;
  for (CityEntity* building : CityMgr::GetAllResEntity())
    if (const auto vo = building->EntityVO(); CityMgr::IsResField(vo->Type) && vo->Type != BuildType::GoldMine)
      fields.push_back(vo);
  // front() needs at least one field. With none the camera stays, yet the notice below still goes
  // out, with an empty list.
  if (!fields.empty()) GameCameraMgr::Instance()->MoveToBuilding(fields.front()->Position, true);
  TimeDataMgr::Instance()->DelayedExecute(
      0.8f, {this, [this, fields] { SendNotification(NotifyPublic::HARVEST_ALL_RES_EFFECT, fields); }});
}

}  // namespace KorvGame
