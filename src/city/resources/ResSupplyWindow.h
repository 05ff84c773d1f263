/*
 * Declares a full screen window, the rows of its list, and a popup with explanations, along with
 * the node paths they use. They keep hardly any state of their own: a row holds its item and the
 * window one caption, while the current tab lives in ResSupplyDataMgr. The window's notices are
 * meant for its mediator, and a row's purchase click travels through the global events.
 */
#pragma once
// The four resources: how much there is, how much of it is safe, and what brings more.

#include "model/city/ResSupplyDataMgr.h"
#include "ui/LoopTool.h"

namespace KorvGame {

class BlockView;

class ResSupplyItem : public LoopItem {
 public:
  static constexpr std::string_view BlockItem = "BlockItem", NameLabel = "Content/NameLabel",
                                    DescLabel = "Content/DescLabel", UseButton = "UseButton",
                                    UseLabel = "UseButton/UseLabel", BuyButton = "BuyButton",
                                    BuyLabel = "BuyButton/BuyLabel";
  // An event of GlobalEventMgr.
  static constexpr Notice<ResSupplyItemVOPtr> ResSupplyBuyClick{"ResSupplyBuyClick"};

  void OnInit() override;
  // Expects an index that starts at 1.
  void InitView(int index) override;

 private:
  void OnUse();
  void OnBuy();
  // Replaced on each InitView, and null if the index has no item; OnUse then does nothing.
  ResSupplyItemVOPtr vo;
};

class ResSupplyWindow : public Mediated<UIFullScreen> {
 public:
  static constexpr std::string_view NameLabel = "Top/NameLabel", BackButton = "Top/BackButton",
                                    CloseButton = "Top/CloseButton", Icon = "Info/Icon", ResNameLabel = "Info/ResName",
                                    ResNumLabel = "Info/ResNum", UnsafetyResNum = "Info/UnsafetyResNum",
                                    boxProtectLbl = "Info/boxProtectLbl", ResLoopTool = "ScrollView/LoopTool",
                                    OpenLabel = "OpenLabel", HelpBtn = "Info/helpBtn";
  static constexpr std::string_view FoodTab = "Toggle/FoodTab", FoodLabel = "Toggle/FoodTab/FoodLabel",
                                    WoodTab = "Toggle/WoodTab", WoodLabel = "Toggle/WoodTab/WoodLabel",
                                    IronTab = "Toggle/IronTab", IronLabel = "Toggle/IronTab/IronLabel",
                                    SilverTab = "Toggle/SilverTab", SilverLabel = "Toggle/SilverTab/SilverLabel";

  static constexpr Notice<> CloseButtonClick{"CloseButtonClick"}, ResExplain{"ResExplain"};
  static constexpr Notice<int> SwitchTab{"SwitchTab"};  // ItemSubType

  void OnInit() override;
  void OnCloseBtnClick() override;
  // Draws the icon, the name and the amount, then calls UpdateUnProtectedView, so a full redraw
  // needs no separate call for it.
  void InitBaseItemView(const ResSupplyVO& vo);
  // Can also be called by itself when just the unprotected amount is new. It reads the values from
  // the managers.
  void UpdateUnProtectedView();
  // The count matters only for an unlocked tab. Which tab is drawn comes from ResSupplyDataMgr, so
  // that has to be set first.
  void InitItemView(int count);

 private:
  // Reports a toggle that went on and ignores one that went off.
  void OnTab(int type);
  // Caption for the amount, translated once in OnInit and reused on each redraw.
  std::string _resQuantity;
};

// What is safe, and why.
class ResourceExplainPanelWnd : public Mediated<UIPopup> {
 public:
  static constexpr std::string_view titleLbl = "bg/titleLbl", ScrollView = "bg/Scroll View",
                                    Table = "bg/Scroll View/Table",
                                    protectResNumLbl = "bg/Scroll View/Table/protectResNumLbl",
                                    protectResLbl = "bg/Scroll View/Table/protectResLbl",
                                    boxProtectResNumLbl = "bg/Scroll View/Table/boxProtectResNumLbl",
                                    boxProtectResLbl = "bg/Scroll View/Table/boxProtectResLbl",
                                    unProtectResNumLbl = "bg/Scroll View/Table/unProtectResNumLbl",
                                    unprotectResLbl = "bg/Scroll View/Table/unprotectResLbl";
  void OnShow() override;
};

}  // namespace KorvGame
