#pragma once
// A list of pieces whose rows fold out: the player's own to wear, or those that can be forged.

#include "model/player/EquipDataMgr.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// One row.
class EquipLoopItem : public LoopItem {
 public:
  enum class ViewType { EquipView = 0, ForgeView = 1 };
  enum class FolderState { Open = 0, Close = 1 };

  Delegate<void(const std::string& name)> OnFolderLower;
  ViewType viewType = ViewType::EquipView;
  FolderState folderState = FolderState::Close;

  void OnInit() override;
  void Settings(Fields& fields) override;
  void UpdateInfo(const UpperInfo& info, int serId, int cfg_id);
  FolderState UpdateFolderState();  // to the other one

 protected:
  void FolderLoopItem();

 private:
  void UpdateGroupView(int groupId);
  void ShowHint(const char* key);  // of what stands in the way; none: nothing does
  void DisableWearBtn();
  void EnableWearBtn();
  void EnableViewBtn();
  void EnableBuildBtn();
  void WearItemReq();
  void ViewItemrDependency();
  void _onpress(bool state);

  int ser_id = -1;  // in the forge, the configuration's
  int group_id = 0;
};

// What a row folds out: its attributes.
class EquipLoopItemLower : public EquipLoopItem {
 public:
  void OnInit() override;
  void UpdateInfo(const std::string& desc, const std::string& number);
};

// The list. Rows are named after their configuration, and keep their fold when the list is filled anew.
class EquipScrollWindow : public UIBase {
 public:
  void OnInit() override;
  void Enabled() override;
  void InitEquipNum(const EquipDataMgr::Equips& equips, EquipPartID equipPart, bool resetScrView);
  void Repostion(bool resetScrView);

 private:
  static constexpr std::string_view upperPrefix = "upper_", lowerPrefix = "lower_";

  static std::string GetUpperNameByID(int id);
  static std::string GetUpperName(const std::string& equipName);
  static std::string GetLowerName(const std::string& equipName);
  static std::string GetIdByName(const std::string& equipName);  // of a row or its fold
  EquipLoopItem* GetEquipUpper(const std::string& upperName);    // made when it is missing
  void SetEquipInfo(const EquipDataMgr::Equips& equips);
  void DisableAllUppers();
  void OnFolderLowerHappen(const std::string& upperLowerName);
  EquipLoopItem::FolderState UpdateItemFolderState(EquipLoopItem& row);  // to the other one
  SceneObject* GetEquipLower(EquipLoopItem& row);                        // none before it was first opened
  void OpenItemLower(EquipLoopItem& row);                                // unless it is open
  bool TryRestoreLower(EquipLoopItem& row);
  void DetachLower(EquipLoopItem& row);
  void AttachLower(EquipLoopItem& row);

  bool initialized = false;  // the first row has been folded out once
};

}  // namespace KorvGame
