/*
 * Asks the server for the two lists of activities and puts the answer into ActivityDataMgr, from
 * where the activity centre's window reads them.
 */
#include "model/events/ActivityCneterProxy.h"

#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"

namespace KorvGame {

KORV_PROXY(ActivityCneterProxy)

void ActivityCneterProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<ActivityListReq, ActivityListResp>({this, &ActivityCneterProxy::HandActivityListResp});
}

void ActivityCneterProxy::SendActivityListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::ActivityListReq());
}

void ActivityCneterProxy::HandActivityListResp(const PB::Proto::ActivityListResp& resp) {
  HOTFIX(this, resp);
  auto* store = ActivityDataMgr::Instance();
  store->SetStartActivitList({resp.start_activity_list().begin(), resp.start_activity_list().end()});
  store->SetNotStartActivityList({resp.quiet_activity_list().begin(), resp.quiet_activity_list().end()});
  // Both lists have to be set before this, as it sorts them in place. The notification comes after
  // it, so that listeners find them in order of priority.
  store->ActivityListSort();
  SendNotification(ActivityNotifyPublic::UPDATE_ACTIVITY_CENTER_WIN);
}

}  // namespace KorvGame
