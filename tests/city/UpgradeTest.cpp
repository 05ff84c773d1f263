// Building and upgrading, from the tapped plot to the frame on the wire.

#include "CityTest.h"
#include "city/CityNotifyPublic.h"
#include "city/ConstructWindow.h"
#include "city/UpgradeMediator.h"
#include "city/UpgradeWindow.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"

namespace KorvGame {
namespace {

class UpgradeTest : public CityTest {
 protected:
  static void Hold(std::initializer_list<std::pair<int, int>> items) {
    Received<PB::Proto::ItemsField> changes;
    for (auto& [id, count] : items) {
      auto* item = changes.Add();
      item->set_item_id(id);
      item->set_count(count);
    }
    ServerDataMgr::Instance()->RegulateItemInfoDic(changes);
  }
  static void SetConstant(const char* name, const char* value) {
    auto* table = TableDataMgr::GetTable<ArgsTable>();
    PB::Table::ArgsData changed;
    for (const auto& row : table->GetAllData()) {
      auto* copy = changed.add_argspb();
      *copy = *row;
      if (copy->name() == name) copy->set_value(value);
    }
    ASSERT_TRUE(table->Decode(changed.SerializePartialAsString()));
  }
  static void SetAttributes(std::initializer_list<std::pair<int, int>> attributes) {
    Received<AttrKV> list;
    for (auto& [id, value] : attributes) {
      AttrKV* one = list.Add();
      one->set_id(id);
      one->set_value(value);
    }
    ServerDataMgr::Instance()->UpdateHeroAttrDic(list);
  }
};

TEST_F(UpgradeTest, TimeAndPriceFollowTheWorkers) {
  SetConstant("build_time_reduce", "0.9");
  SetAttributes({{AttrID::BuildFreeTime, 300}});
  UpgradeVO vo;
  vo.BuildValue = 90000;
  vo.BuildValueAssist = 2;
  vo.WorkerBuildSpeed = 100;
  vo.IsReduce = true;
  const auto price = vo.PriceWith(3);
  EXPECT_EQ(price.OriginalTime, 600);
  EXPECT_EQ(price.BuildTime, 540);
  EXPECT_GT(price.OriginalGold, price.Gold);  // 240 of the 540 seconds are paid
  EXPECT_EQ(vo.PriceWith(6).BuildTime, 270);
  EXPECT_EQ(vo.PriceWith(6).Gold, 0);  // free
  EXPECT_EQ(vo.PriceWith(0).BuildTime, 0);
  vo.NeedGold = 2.5e9f;  // more than a number holds
  EXPECT_GE(vo.PriceWith(3).Gold, 0);
}

TEST_F(UpgradeTest, AFarmIsChosenAndBuilt) {
  Hold({{ItemBaseType::Food, 100000}, {ItemBaseType::Wood, 100000}, {ItemBaseType::IdlePeople, 5}});
  SetAttributes({{AttrID::BuildSpeed, 100}});
  Send(NotifyPublic::SHOW_BUILD_CONSTRUCT, 301, BuildType::Farm);
  Do("advance 1");
  ASSERT_TRUE(ConstructMediator::Instance()->View());
  SceneObject* look = CityMgr::GetArea(301)->Object();
  ASSERT_TRUE(look);
  Do("click \"BuildConstruct Panel/ConstructButton\"");
  Do("wait window \"BuildUpgrade Panel\" 2");

  // Back and forth: the same choice waits there.
  Do("click \"BuildUpgrade Panel/Top/BackButton\"");
  Do("wait window \"BuildConstruct Panel\" 2");
  Do("click \"BuildConstruct Panel/ConstructButton\"");
  Do("wait window \"BuildUpgrade Panel\" 2");

  const size_t before = services().Requests().size();
  Do("click \"BuildUpgrade Panel/ConfirmButton\"");
  Do("advance 0.5");
  const auto requests = services().Requests();
  EXPECT_EQ(std::count(requests.begin() + long(before), requests.end(), int(PB::Proto::BuildHouseReq::ID)), 1);
}

TEST_F(UpgradeTest, WithoutWorkersThereIsNothingToConfirm) {
  Hold({{ItemBaseType::Food, 100000}, {ItemBaseType::Wood, 100000}});
  SetAttributes({{AttrID::BuildSpeed, 100}});
  Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("wait window \"BuildUpgrade Panel\" 2");
  UpgradeWindow* window = UpgradeMediator::Instance()->View();
  const int idle = UserDataMgr::Instance()->IdlePeople();
  EXPECT_EQ(window->Trans()[UpgradeWindow::UnEnough].activeSelf(), idle == 0);
  if (idle == 0) EXPECT_FALSE(window->Trans()[UpgradeWindow::ConfirmButton].boxcollider()->IsEnabled());

  // Workers come home while the window is open.
  Hold({{ItemBaseType::IdlePeople, 30}, {ItemBaseType::Gold, 10}});
  Send(NotifyPublic::QUERY_HERO_ATTR);
  Do("advance 0.1");
  EXPECT_FALSE(window->Trans()[UpgradeWindow::UnEnough].activeSelf());
}

}  // namespace
}  // namespace KorvGame
