/*
 * Keeps the player's marks in step with the server and sends the map to a place that a window
 * names. MapMarkProxy sends the requests, and its handlers alter MapMarkDataCenter once the answer
 * has come, so asking alone changes nothing here. MapMarkMgr gathers the ticked marks for a
 * delete. Prepend keeps the newest mark in front, and DeleteMark counts on that order.
 */
#include "model/map/MapMarkMgr.h"

#include "login/FromAbove.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "scenes/FromAbove.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

using PB::Proto::Position;

// ---- what is known ----

void MapMarkDataCenter::Init() {
  HOTFIX(this);
  dataList.clear();
  bInit = true;
}

void MapMarkDataCenter::ClearData() {
  HOTFIX(this);
  dataList.clear();
  // An empty list can mean no marks or no answer yet; netInit tells the two apart.
  netInit = false;
}

// This is the live list: it must not be walked while marks are added or deleted. The overload
// below returns a list of its own, though its items are shared with this one.
const MapMarkDataCenter::List& MapMarkDataCenter::GetDataList() const {
  HOTFIX(this);
  return dataList;
}

std::optional<MapMarkDataCenter::List> MapMarkDataCenter::GetDataList(int type) const {
  HOTFIX(this, type);
  // None, which is 4, gives nullopt and not the empty list of a tab without marks.
  if (type < int(MapMarkTab::All) || type > int(MapMarkTab::Enemy)) return std::nullopt;
  List list = dataList;
  if (type != int(MapMarkTab::All)) std::erase_if(list, [type](auto& mark) { return mark->Info.type() != type; });
  return list;
}

void MapMarkDataCenter::Prepend(const PB::Proto::MapLabel& mark) {
  HOTFIX(this, mark);
  (*dataList.insert(dataList.begin(), std::make_shared<MapMarkItemVO>()))->Info = mark;
}

void MapMarkDataCenter::NetMarkListInit(const PB::Proto::FetchMarkResp& resp) {
  HOTFIX(this, resp);
  dataList.clear();
  // Prepending turns the order round: A, B, C from the server become C, B, A, so the last sent
  // counts as the newest.
  for (auto& mark : resp.marks()) Prepend(mark);
  netInit = true;
}

bool MapMarkDataCenter::AddNewMark(const PB::Proto::MarkLocationResp& resp) {
  HOTFIX(this, resp);
  // Goes by the server's count and not by the size of dataList: 100 still passes, while 101 leaves
  // the list as it was and the player without a toast.
  if (resp.total() > MaxCollectionNum) {
    Debuger::LogError("The server counts {0} marks; no more than {1} are kept", resp.total(), MaxCollectionNum);
    return false;
  }
  Prepend(resp.mark());
  return true;
}

void MapMarkDataCenter::DeleteMark(const PB::Proto::DeleteMarkResp& resp) {
  HOTFIX(this, resp);
  for (auto& tile : resp.ids()) {
    // Marks are told apart by tile alone. Of two on one tile the newer goes, and naming the tile
    // twice takes both; a tile without a mark is passed over.
    const auto newest = std::ranges::find_if(dataList, [&](auto& mark) {
      return mark->Info.position().x() == tile.x() && mark->Info.position().y() == tile.y();
    });
    if (newest != dataList.end()) dataList.erase(newest);
  }
}

void MapMarkDataCenter::PrintTest() const {
  HOTFIX(this);
  for (int tab = int(MapMarkTab::All); tab <= int(MapMarkTab::Enemy); ++tab) {
    // The range of the loop rules out nullopt. The local keeps the list alive, which a loop
    // straight over the temporary's content need not do.
    const List marks = *GetDataList(tab);
    for (auto& mark : marks) Debuger::Log("Marks {0}: {1}, type {2}", tab, mark->Info.name(), mark->Info.type());
  }
}

// ---- what is shown ----

KORV_FILLS(MapMarkMgr, Init)

void MapMarkMgr::Init() {
  HOTFIX(this);
  MapMarkDataCenter::Instance()->Init();
}

void MapMarkMgr::DeleteSelectedMails() {
  HOTFIX(this);
  std::vector<Position> ticked;
  for (auto& mark : GetData())
    if (mark->IsSelected) ticked.push_back(mark->Info.position());
  MapMarkProxy::Instance()->SendDeleteMarkReq(ticked);
}

void MapMarkMgr::OnPosLabelEVent(const Position* posData) {
  HOTFIX(this, posData);
  posData ? OnPosLabelEVent(*posData) : Debuger::Log("posData is null");
}

void MapMarkMgr::OnPosLabelEVent(const Position& posData) {
  HOTFIX(this, posData);
  Above::MapScenceController::QuitLookAtMarchRoot();
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          PlaceOnMap(posData.x(), posData.y(), /*isTapped=*/true));
}

// ---- the server ----

KORV_PROXY(MapMarkProxy)
KORV_FILLS(MapMarkProxy, SendFetchMarkReq)

void MapMarkProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<DeleteMarkReq, DeleteMarkResp>({this, &MapMarkProxy::HandleDeleteMarkResp});
  AddMapping<FetchMarkReq, FetchMarkResp>({this, &MapMarkProxy::HandleFetchMarkResp});
  AddMapping<MarkLocationReq, MarkLocationResp>({this, &MapMarkProxy::HandleMarkLocationResp});
}

void MapMarkProxy::SendFetchMarkReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::FetchMarkReq());
}

void MapMarkProxy::SendMarkLocationReq(const PB::Proto::MapLabel& info) {
  HOTFIX(this, info);
  PB::Proto::MarkLocationReq request;
  *request.mutable_mark() = info;
  SendRequest(request);
}

void MapMarkProxy::SendMarkLocationReq(const std::string& name, int type, float x, float y) {
  HOTFIX(this, name, type, x, y);
  PB::Proto::MapLabel mark;
  mark.set_name(name);
  mark.set_type(type);
  *mark.mutable_position() = PositionOfTile({x, y});
  SendMarkLocationReq(mark);
}

void MapMarkProxy::SendDeleteMarkReq(const std::vector<Position>& poses) {
  HOTFIX(this, poses);
  PB::Proto::DeleteMarkReq request;
  request.mutable_ids()->Add(poses.begin(), poses.end());
  SendRequest(request);
}

void MapMarkProxy::SendDeleteMarkReq(const std::vector<Vec2>& tiles) {
  HOTFIX(this, tiles);
  std::vector<Position> poses;
  // Converts as SendMarkLocationReq does, so a tile gives the same position in both; DeleteMark
  // later compares x and y exactly.
  for (Vec2 tile : tiles) poses.push_back(PositionOfTile(tile));
  SendDeleteMarkReq(poses);
}

void MapMarkProxy::HandleFetchMarkResp(const PB::Proto::FetchMarkResp& resp) {
  HOTFIX(this, resp);
  MapMarkDataCenter::Instance()->NetMarkListInit(resp);
}

void MapMarkProxy::HandleMarkLocationResp(const PB::Proto::MarkLocationResp& resp) {
  HOTFIX(this, resp);
  if (resp.has_mark() && MapMarkDataCenter::Instance()->AddNewMark(resp)) ToastOfKey("Mark_Success");
}

void MapMarkProxy::HandleDeleteMarkResp(const PB::Proto::DeleteMarkResp& resp) {
  HOTFIX(this, resp);
  // Comes before the notification, so a window that rereads the list on it finds the marks gone.
  MapMarkDataCenter::Instance()->DeleteMark(resp);
  SendNotification(MapMarkPublic::RefreshMapMarkMainView);
}

}  // namespace KorvGame
