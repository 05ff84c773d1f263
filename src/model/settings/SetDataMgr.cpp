#include "model/settings/SetDataMgr.h"

#include "model/city/FromAbove.h"
#include "login/FromAbove.h"
#include "protocol/Records.pb.h"

namespace KorvGame {

KORV_FILLS(SetDataMgr, Init)
KORV_FILLS(SetDataMgr, systemSetInfo)
KORV_FILLS(SetDataMgr, GuideNum)

void SetDataMgr::Init(const SystemSetInfo& record) {
  HOTFIX(this, record);
  systemSetInfo_ = std::make_shared<SystemSetInfo>(record);
}

std::shared_ptr<PB::Proto::SystemSetInfo> SetDataMgr::systemSetInfo() const {
  HOTFIX(this);
  return systemSetInfo_;
}

int SetDataMgr::GuideNum() const {
  HOTFIX(this);
  return systemSetInfo_ ? systemSetInfo_->guide_num() : 0;
}

}  // namespace KorvGame
