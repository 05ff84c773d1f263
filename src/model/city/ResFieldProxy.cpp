/*
 * Counts the output of resource buildings along on the client between the server's messages, and
 * sends harvests and boosts. CreateResFieldData joins a building's attributes with a constant that
 * says which of them mean speed and capacity, and takes the start time from ResFieldMgr. ResInc
 * then lets each stored amount grow and tells when one is worth harvesting. A harvest's answer
 * sets the amounts back and restarts the times. The boost methods look up the item that belongs to
 * a kind of building in another constant.
 */
#include "model/city/ResFieldProxy.h"

#include <charconv>

#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "model/city/CityEntityMgr.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/ResFieldMgr.h"
#include "model/player/BuffBase.h"
#include "protocol/Items.pb.h"
#include "protocol/ResField.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/Helper.h"
#include "util/BaseUtil.h"
#include "util/Parse.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_PROXY(ResFieldProxy)

using namespace PB::Proto;

namespace {

// The kinds that UpdateResFieldData looks through; a building of another kind gets in only through
// AddModifyResInfo.
constexpr BuildType kKinds[] = {BuildType::Farm, BuildType::Sawmill, BuildType::IronMine, BuildType::SilverMine,
                                BuildType::GoldMine};

// Names have moved on by one since the mines were renamed.
constexpr std::pair<BuildType, const char*> kBasicSpeeds[] = {{BuildType::Farm, AttrNameConst::FoodSpeed},
                                                              {BuildType::Sawmill, AttrNameConst::WoodSpeed},
                                                              {BuildType::IronMine, AttrNameConst::StoneSpeed},
                                                              {BuildType::SilverMine, AttrNameConst::IronSpeed},
                                                              {BuildType::GoldMine, AttrNameConst::GoldSpeed}};

// Hands over the entries of a constant such as "19,1102041|20,1102042" until one is taken. False for a constant that is
// missing or can't be read, up to there.
template <class F>
bool EachEntry(const char* name, size_t fields, F take) {
  const std::string text = Helper::GetArgsText(name);
  if (text.empty()) {
    Debuger::LogError("{0} is missing", name);
    return false;
  }
  for (auto& entry : BaseUtil::ToArray(text, "|")) {
    const auto parts = BaseUtil::ToArray(entry, ",");
    std::vector<int> numbers(fields);
    // Too few parts make an entry unreadable, while extra ones are ignored. With two fields,
    // "19,1102041" becomes 19 and 1102041.
    bool isGood = parts.size() >= fields;
    for (size_t i = 0; isGood && i < fields; ++i) isGood = StrUtil::ReadInt(parts[i], numbers[i]);
    if (!isGood) {
      Debuger::LogError("{0} can't be read: {1}", name, entry);
      return false;
    }
    // Being stopped early counts as success, so the result tells only whether the text was good as
    // far as it was read.
    if (take(numbers)) return true;
  }
  return true;
}

}  // namespace

void ResFieldProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<CollectResourceReq, CollectResourceResp>({this, &ResFieldProxy::HandleResGainResp});
  AddMapping<UseItemOfGetBuffReq, UseItemOfGetBuffResp>({this, &ResFieldProxy::HandleUseBuffResp});
}

// ---- counting along ----

void ResFieldProxy::ParseArgs() {
  HOTFIX(this);
  const std::string text = Helper::GetArgsText("res_field_notify_threshold");
  // A value that can't be used leaves the former threshold in place. NaN has to be kept out
  // because no comparison with it is true, and no harvest would ever be announced.
  if (const auto threshold = Parse<float>(text); threshold && std::isfinite(*threshold))
    ResFieldNotifyThreshold = *threshold;
  else
    Debuger::LogError("res_field_notify_threshold can't be read: {0}", text);
}

bool ResFieldProxy::ParseAttr() {
  HOTFIX(this);
  // The four numbers are the kind of building, the item it produces, and the attributes for its
  // speed and its capacity. Returning false asks for the next entry, so the whole constant is
  // read.
  return EachEntry("resbuild_produce_items", 4, [this](const std::vector<int>& n) {
    mAttrDic.Set(n[0], {.ProduceResItemID = n[1], .SpeedAttrID = n[2], .MaxAttrID = n[3]});
    return false;
  });
}

const OrderedMap<int, ResFieldTypeAttr>& ResFieldProxy::AttrDic() {
  HOTFIX(this);
  // Read on first use; as long as nothing could be stored, each call tries again.
  if (mAttrDic.Empty()) ParseAttr();
  return mAttrDic;
}

ResFieldProxy::DataPtr ResFieldProxy::CreateResFieldData(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  const int id = vo.ServerID();
  // Logs the reason and gives the null that the caller returns, so each refusal below fits on one
  // line.
  const auto Fail = [id](const char* why) {
    Debuger::LogError("ResFieldProxy CreateResFieldData() id {0}: {1}", id, why);
    return nullptr;
  };
  if (!vo.WorkTimeInfo) return nullptr;
  // No work time, a total of 0 or no attributes are ordinary states and end without an error,
  // unlike the failures that go through Fail.
  if (vo.WorkTimeInfo->TotalTime() == 0) {
    Debuger::Log("ResFieldProxy UpdateResFieldData() id {0} totalTime is 0", id);
    return nullptr;
  }
  if (vo.WorkTimeInfo->TotalTime() < 0) return Fail("its time is below 0");
  if (mAttrDic.Empty() && !ParseAttr()) return nullptr;
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(vo.ConfigID());
  if (!level) return Fail("no such level");
  const ResFieldTypeAttr* kind = mAttrDic.Find(level->buildtype());
  if (!kind) return Fail("this kind produces nothing");
  if (vo.Attributes.empty()) {
    Debuger::Log("ResFieldProxy CreateResFieldData() attr is null! Building State is normal!");
    return nullptr;
  }

  auto data = std::make_shared<ResFieldData>();
  bool hasSpeed = false;
  for (const AttrKV& attr : vo.Attributes) {
    if (attr.id() == kind->MaxAttrID) {
      // ResInc divides by the capacity, so 0 must never get into a stored record.
      if (attr.value() <= 0) return Fail("it can hold nothing");
      data->Max = attr.value();
    } else if (attr.id() == kind->SpeedAttrID) {
      data->Speed = attr.value();
      hasSpeed = true;
    }
  }
  // Values of 0 and below were refused above, so a 0 here means that no attribute gave the
  // capacity.
  if (data->Max == 0) return Fail("nobody said what it can hold");
  if (!hasSpeed) return Fail("nobody said how fast it is");

  data->ID = id;
  data->positionID = vo.PositionID;
  data->ProduceResID = kind->ProduceResItemID;
  data->ProducePopulationVol = GetCurResFieldDispatchedTopLimit(*level);
  data->CurPopulation = ServerDataMgr::Instance()->GetResFieldPopulationByID(id);
  // The attribute counts by the hour and ResInc by the second: 7200 becomes 2.
  data->RealSpeed = data->Speed / 3600;
  auto* starts = ResFieldMgr::Instance();
  // After 600 seconds at 2 a second this gives 1200. It isn't held to the capacity here; the next
  // ResInc does that.
  if (starts->ContainsData(vo)) data->CurProduction = starts->GetLastInterval(id) * data->RealSpeed;
  return data;
}

void ResFieldProxy::UpdateResFieldData() {
  HOTFIX(this);
  // Starts from nothing, so buildings that are gone or locked drop out.
  dataDic.Clear();
  for (BuildType kind : kKinds)
    for (const CityEntity* field : std::vector(CityMgr::GetEntityMulti(kind)))
      if (const CityEntityVOPtr vo = field->EntityVO(); vo && !vo->IsLocked) AddModifyResInfo(*vo);
}

void ResFieldProxy::AddModifyResInfo(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  // If no data can be made, an entry from before stays as it is.
  if (DataPtr data = CreateResFieldData(vo)) dataDic.Set(vo.ServerID(), data);
}

void ResFieldProxy::RemoveResInfo(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  dataDic.Remove(vo.ServerID());
}

void ResFieldProxy::ResInc(int second) {
  HOTFIX(this, second);
  // The copy lets listeners add or remove buildings during the loop. It shares the data with
  // dataDic, so the growth reaches the stored records.
  for (auto& [id, data] : OrderedMap(dataDic)) {
    // With a capacity of 1000, an amount of 995 and 2 a second, five seconds would make 1005, and
    // 1000 is kept.
    data->CurProduction = std::min(data->CurProduction + second * data->RealSpeed, data->Max);
    // The second test holds back amounts below one whole unit, which a small capacity could
    // otherwise announce: 0.5 of 5 is already a tenth. The notice is repeated with each call while
    // both tests hold.
    if (data->CurProduction / data->Max >= ResFieldNotifyThreshold && data->CurProduction >= 1)
      SendNotification(NotifyPublic::NOTIFY_RES_FIELD_HARVEST, data->positionID);
  }
}

ResFieldProxy::DataPtr ResFieldProxy::GetResFieldData(int serverID) const {
  HOTFIX(this, serverID);
  return dataDic.Get(serverID);
}

int ResFieldProxy::GetCurResFieldDispatchedTopLimit(const BuildLvPB& buildLvData) const {
  HOTFIX(this, buildLvData);
  return buildLvData.produceworkervol();
}

int ResFieldProxy::GetBasicProduceSpeed(const BuildLvPB& lvdata) const {
  HOTFIX(this, lvdata);
  // Takes the speed that the level's own row gives, not the building's present attributes. Both an
  // unknown kind and a row without that attribute give -1, but only the first is logged.
  const auto* speed = std::ranges::find(kBasicSpeeds, BuildType(lvdata.buildtype()), [](auto& s) { return s.first; });
  if (speed == std::end(kBasicSpeeds)) {
    Debuger::LogError("ResFieldProxy GetBasicProduceSpeed() buildType is not ResField! {0}", lvdata.buildtype());
    return -1;
  }
  for (auto& attribute : lvdata.addattribute().attributes())
    if (attribute.name() == speed->second) return attribute.value();
  return -1;
}

// ---- harvests ----

void ResFieldProxy::SendResGainReq(const std::vector<int>& idLst) {
  HOTFIX(this, idLst);
  CollectResourceReq request;
  request.mutable_ids()->Assign(idLst.begin(), idLst.end());
  SendRequest(request);
}

void ResFieldProxy::HandleResGainResp(const CollectResourceResp& resp) {
  HOTFIX(this, resp);
  // An answer that names no building changes nothing and tells nobody.
  if (resp.ids().empty()) return;
  const std::vector<int> ids(resp.ids().begin(), resp.ids().end());
  // The notice goes out last, so that its listeners find the amounts at zero and the new start
  // times in place.
  CleanHarvestList(ids);
  ResFieldMgr::Instance()->UpdateDataAsNow(ids);
  SendNotification(NotifyPublic::RES_FIELD_HARVEST_OVER, ids);
}

void ResFieldProxy::CleanHarvestList(const std::vector<int>& IDLst) {
  HOTFIX(this, IDLst);
  for (int id : IDLst) {
    const DataPtr data = GetResFieldData(id);
    // Buildings that aren't being counted are passed over, and their build record isn't touched
    // either.
    if (!data) continue;
    data->CurProduction = 0;
    const CityEntity* field = CityMgr::GetEntityBySID(id);
    if (!field || !field->EntityVO()) continue;
    const auto info = ServerDataMgr::Instance()->GetBuildInfo(field->EntityVO()->PositionID);
    // The check comes first because mutable_working_progress would otherwise create a progress for
    // a building that has none.
    if (info && info->has_working_progress()) info->mutable_working_progress()->set_pass_time(0);
  }
}

// ---- boosts ----

int ResFieldProxy::GetResBuffItemIDByBuildType(int resBuildType) {
  HOTFIX(this, resBuildType);
  int item = -1;
  // Reading stops at the first entry of the wanted kind. With "19,1102041|20,1102042", kind 20
  // passes over the first entry and gives 1102042.
  const bool isGood = EachEntry("resbuild_upspeed_items", 2, [&](const std::vector<int>& n) {
    if (n[0] == resBuildType) item = n[1];
    return item != -1;
  });
  // A constant that couldn't be read has already been logged by EachEntry, so only a kind without
  // an entry is reported here.
  if (isGood && item == -1)
    Debuger::LogError("ResFieldProxy GetResBuffItemIDByBuildType() No Find Matched BuildType and ItemID, buildType {0}",
                      resBuildType);
  return item;
}

int ResFieldProxy::GetResBuffItemCountByBuildType(int resBuildType) {
  HOTFIX(this, resBuildType);
  const int item = GetResBuffItemIDByBuildType(resBuildType);
  if (item == -1) {
    Debuger::LogError("ResFieldProxy GetResBuffItemCountByBuildType() No Find Correct itemID");
    return -1;
  }
  ServerDataMgr::ItemPtr held;
  ServerDataMgr::Instance()->GetItemInfo(item, held);
  // An item that the player's data doesn't hold gives -1, not 0, so callers have to treat a
  // negative count as none.
  if (held) return held->count();
  Debuger::LogError("ResFieldProxy GetResBuffItemCountByBuildType() itemsField is null! {0}", item);
  return -1;
}

void ResFieldProxy::SendUseBuffReq() {
  HOTFIX(this);
  // The building's kind and number come from this proxy and not from the caller, so both have to
  // be right before this is called. Without a matching item nothing is sent.
  const int item = GetResBuffItemIDByBuildType(int(ResBuildType()));
  if (item == -1) return Debuger::LogError("ResFieldProxy SendUseBuffReq() no find matched ResBuildType!");
  UseItemOfGetBuffReq request;
  request.set_item_id(item);
  request.set_object_type(int(BuffObjectType::Entity));
  request.set_object_id(BuildID());
  SendRequest(request);
}

// The boost itself comes as a push.
void ResFieldProxy::HandleUseBuffResp(const UseItemOfGetBuffResp& resp) {
  HOTFIX(this, resp);
}

}  // namespace KorvGame
