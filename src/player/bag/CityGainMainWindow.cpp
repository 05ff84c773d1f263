// The kinds of boost that the city can have, and how long those that run still last.

#include "config/BuffType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/city/RingButtons.h"
#include "model/military/TroopsInfo.h"
#include "model/player/GlobalBuffMgr.h"
#include "player/PlayerWindow.h"
#include "player/bag/BoostBar.h"
#include "ui/Countdown.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopDataHolder.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

// One entry of the list.
struct CityGainVO : LoopDataBase {
  // Shares the table's own row. An entry is made only for a row that was found, so InitView reads
  // it without a null check.
  std::shared_ptr<const CityGainPB> cfgTable;
};

// Its row.
class CityGainLoopItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["seeBtn"].SetText(UIUtil::XLAT("Check"));
    Trans()["seeBtn"].SetOnClick({this, &CityGainLoopItem::OnItemClick});
  }
  void InitView(int index) override;

 private:
  void OnItemClick() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_CITY_GAIN_USEPROP, buffType);
  }

  // Set by InitView and sent by a click, so the next window opens on the kind this row shows at
  // that moment.
  BuffType buffType = BuffType::None;
  BoostBar bar;
  Countdown coolDown;  // until a truce is allowed again
};
KORV_COMPONENT(CityGainLoopItem)

class CityGainMainWindow : public PlayerPage {
 public:
  void OnInit() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "citygain");
  }
  LoopTool* List() {
    HOTFIX(this);
    return Trans()["scrollViewBg/scrollView/loopTool"].loopTool();
  }
};
KORV_COMPONENT(CityGainMainWindow)

class CityGainMainMediator : public WindowMediator<CityGainMainMediator, CityGainMainWindow> {
 public:
  CityGainMainMediator() {
    On(CityNotifyPublic::WB_CHENG_SHI_ZENG_YI, &CityGainMainMediator::HandleShowCityGain);
    On(NotifyPublic::GLOBAL_BUFF_CHANGE, &CityGainMainMediator::HandleGlobalBuffChange);
  }

  // Position in this list is the row index of the LoopTool, which is how InitView gets from an
  // index to its entry.
  LoopDataHolder<CityGainVO> Ldh;

 private:
  void HandleShowCityGain() {
    HOTFIX(this);
    // The entries are built only while the list is empty, so a second opening reuses them instead
    // of adding each kind twice.
    if (Ldh.GetData().empty())
      for (const auto& row : TableDataMgr::GetTable<CityGainTable>()->GetAllData())
        if (row->isview()) Ldh.GetData().emplace_back(std::make_shared<CityGainVO>())->cfgTable = row;
    if (OpenOnce(GameDefine::UIPathDefine::CityGainPanel, UIMgr::Layer::UI) && View()->List())
      View()->List()->Init(int(Ldh.GetData().size()));
  }
  void HandleGlobalBuffChange(int id) {
    HOTFIX(this, id);
    // The set of kinds doesn't depend on what runs, so the existing rows are refilled in place
    // with the index they already have.
    if (id == -1 || !View() || !View()->List()) return;
    for (auto* row : View()->List()->GetItemList<CityGainLoopItem>())
      if (row) row->InitView(row->Index());
  }
};
KORV_MEDIATOR(CityGainMainMediator)

void CityGainLoopItem::InitView(int index) {
  HOTFIX(this, index);
  // A row can be filled again, for instance when a boost changes, so both outcomes below set the
  // label, the button and the countdown.
  const auto vo = CityGainMainMediator::Instance()->Ldh.GetDataByIndex(index);
  if (!vo) return Debuger::LogError("CityGainLoopItem has no entry {0}", index);
  buffType = BuffType(vo->cfgTable->id());
  const auto buff = GlobalBuffMgr::Instance()->GetGlobalBuffByType(buffType);
  // Only the war shield has an opposing kind. For the rest this stays null, and isForbidden below
  // comes out false.
  const auto debuff = buffType == BuffType::WarShield
                          ? GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::Anti_WarShield)
                          : nullptr;
  // Both at once is logged but not fatal: the running boost wins, since isForbidden needs the
  // boost to be absent.
  if (buff && debuff)
    for (const auto& one : {buff, debuff})
      Debuger::LogError("A truce and its ban run together: {0} from {1} to {2}, {3}", one->id, one->beginTime,
                        one->endTime, one->cfgTable->name());
  Trans()["icon"].SetSpriteName(vo->cfgTable->icon());
  Trans()["mainText"].SetText(UIUtil::XLAT(vo->cfgTable->name()));
  // A null boost is a valid argument: it hides the bar and stops its countdown.
  bar.Show(Trans()["progress"], buff.get());

  const bool isForbidden = debuff && !buff;
  Trans()["coolDown"].SetActiveSelf(isForbidden);
  UIUtil::SetBtnGray(Trans()["seeBtn"], isForbidden);
  // Without this stop, a countdown from an earlier fill would go on writing to the label.
  if (!isForbidden) return coolDown.Stop();
  const auto show = [this](int left) {
    Trans()["coolDown"].SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Cool_Down_Time"),
                                                                    DataUtil::SecondsFormat(left, true)));
  };
  // Counts towards the end of the ban, not of a boost, as no boost runs in this branch.
  coolDown.Start(debuff->endTime, {this, show}, {this, [this] { Trans()["coolDown"].SetActiveSelf(false); }});
}

}  // namespace KorvGame
