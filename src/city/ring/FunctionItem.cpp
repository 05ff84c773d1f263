#include "city/ring/FunctionItem.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/ResFieldProxy.h"
#include "model/player/BuffMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIShaderSprite.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_COMPONENT(FunctionItem)

namespace {}

void FunctionItem::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &FunctionItem::OnItemClick});
}

void FunctionItem::OnItemClick() {
  HOTFIX(this);
  AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_FUNCTION_SELECT, button.message());
}

void FunctionItem::Disabled() {
  HOTFIX(this);
  CloseTimer();
  RemoveDispatchTimer();
}

void FunctionItem::InitView(const WorldButtonPB& row, const CityEntityVOPtr& vo) {
  HOTFIX(this, row, vo);
  CloseTimer();
  RemoveDispatchTimer();
  button = row;
  curProgress = 0;
  if (!vo) return Debuger::LogError("FunctionItem InitView() entityVO is null!");
  Trans()[IconSprite].SetSpriteName(row.icon());
  const bool isResField = CityMgr::IsResField(vo->Type);
  if (isResField && row.id() == kBoost)
    UpdateGainBtnView(row, *vo);
  else if (isResField && row.id() == kWorkers)
    UpdateDispatchBtnView(row, *vo);
  else
    normalIcon(row);
}

void FunctionItem::normalIcon(const WorldButtonPB& row) {
  HOTFIX(this, row);
  Trans()[ContainerBuff].SetActiveSelf(false);
  Trans()[IconName].SetActiveSelf(true);
  Trans()[IconName].SetText(UIUtil::XLAT(row.name(), /*isBold=*/true));
  SetGrey(false);
}

// Two lines in place of the name; the upper one only when it tells of an item.
void FunctionItem::ShowBuff(bool isItem, bool isGrey) {
  HOTFIX(this, isItem, isGrey);
  Trans()[ContainerBuff].SetActiveSelf(true);
  Trans()[LabelBuffItem].SetActiveSelf(isItem);
  Trans()[LabelBuffDesc].SetActiveSelf(true);
  Trans()[IconName].SetActiveSelf(false);
  SetGrey(isGrey);
}

void FunctionItem::SetGrey(bool isGrey) {
  HOTFIX(this, isGrey);
  if (UIShaderSprite* icon = Trans()[IconSprite].shaderSprite()) icon->SetShader(isGrey ? UIUtil::GRAY_SHADER : "");
}

// ---- boosts ----

void FunctionItem::UpdateGainBtnView(const WorldButtonPB& row, const CityEntityVO& vo) {
  HOTFIX(this, row, vo);
  const int id = vo.ServerID();
  if (const int count = EntityBuffMgr::Instance()->EntityBuffNumByID(id)) {
    ShowBuff(/*isItem=*/false, /*isGrey=*/true);
    if (count > 1) return Debuger::LogError("FunctionItem InitView() buff num more than 1!");
    const auto buff = EntityBuffMgr::Instance()->GetBuffByEntityServerID(id);
    if (!buff) return Debuger::LogError("FunctionItem InitView() buff is null! {0}", id);
    return timerID.Start(Whole(int64_t(TimeDataMgr::Instance()->ServerTime()) + buff->remainTime),
                         {this, &FunctionItem::TimerCallback});
  }
  ShowBuff(/*isItem=*/true, /*isGrey=*/false);
  const int itemID = ResFieldProxy::Instance()->GetResBuffItemIDByBuildType(int(vo.Type));
  if (itemID == -1) return Debuger::LogError("FunctionItem InitView() No Find Correct itemID");
  ServerDataMgr::ItemPtr owned;
  ServerDataMgr::Instance()->GetItemInfo(itemID, owned);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(itemID);
  if (!owned || !item) return Debuger::LogError("FunctionItem InitView() itemsField is null! itemsID : {0}", itemID);
  Trans()[LabelBuffItem].SetText(
      LocalizationMgr::ConcatLanguageText("[B]{0}:{1}[-]", UIUtil::XLAT("Own"), std::to_string(owned->count())));
  Trans()[LabelBuffDesc].SetText(UIUtil::XLAT(item->name(), /*isBold=*/true));
}

void FunctionItem::TimerCallback(int left) {
  HOTFIX(this, left);
  curProgress = left;
  UpdateResFieldBuffTimeLabel();
}

void FunctionItem::UpdateResFieldBuffTimeLabel() {
  HOTFIX(this);
  Trans()[LabelBuffDesc].SetText(StrUtil::FormatSafe("[B]{0}\n{1}[-]", UIUtil::XLAT("TimeRemaining"),
                                                     DataUtil::SecondsFormat(curProgress, /*isShowDay=*/true)));
}

void FunctionItem::CloseTimer() {
  HOTFIX(this);
  timerID.Stop();
}

// ---- workers on their way ----

void FunctionItem::UpdateDispatchBtnView(const WorldButtonPB& row, const CityEntityVO& vo) {
  HOTFIX(this, row, vo);
  timeInfo.SetTime(ServerDataMgr::Instance()->GetResFieldProgressByID(vo.ServerID()));
  TimeDataMgr::Instance()->GetProgress(&timeInfo);
  if (timeInfo.IsTimeEnd()) return normalIcon(row);
  ShowBuff(/*isItem=*/false, /*isGrey=*/true);
  AddDispatchTimer();
}

void FunctionItem::OnDispatchTimer(int left) {
  HOTFIX(this, left);
  Trans()[LabelBuffDesc].SetText(UIUtil::GetBoldBBCodeString(DataUtil::SecondsFormat(left, /*isShowDay=*/true)));
}

void FunctionItem::AddDispatchTimer() {
  HOTFIX(this);
  dispatch_.Start(Whole(int64_t(timeInfo.StartTime()) + timeInfo.TotalTime()), {this, &FunctionItem::OnDispatchTimer},
                  {this, [this] { normalIcon(button); }});
}

void FunctionItem::RemoveDispatchTimer() {
  HOTFIX(this);
  dispatch_.Stop();
}

}  // namespace KorvGame
