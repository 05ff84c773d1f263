#pragma once
// One building in words: its name, what it does, and the lines of its level. It knows nothing about buildings: whoever
// opens it fills a builder.

#include "model/city/BuildingVO.h"
#include "ui/WindowMediator.h"
#include "widgets/DetailRows.h"

namespace KorvGame {

class BuildingDetailBuilder {
 public:
  Vec3 Position;                                             // where the camera looks
  float Size = 1;                                            // and how much it takes in
  BuildOperationType detailType = BuildOperationType::Null;  // Remove or CancleUpgrade: what the second button does
  std::string TitleKey;                                      // language key
  std::string StrLevel;                                      // this and the next two in the player's language
  const std::string& StrTitle() const;
  const std::string& StrDesc() const;
  void SetStrTitle(const std::string& text);  // an empty text changes nothing
  void SetStrDesc(const std::string& text);
  void Add(const DetailData& data);  // a line without text is refused
  const std::vector<DetailData>& DetailDataLst() const;
  using CallbackFunc = Action;
  CallbackFunc BackCallbackFunc, MoreInfoCallbackFunc, RemoveCallbackFunc;

 private:
  std::string strTitle_, strDesc_;
  std::vector<DetailData> rows_;
};
using BuildingDetailBuilderPtr = std::shared_ptr<BuildingDetailBuilder>;

class BuildingDetailItem : public FindNoder {
 public:
  static constexpr std::string_view desc_lbl = "descLbl", desc_btn = "descBtn";
  void OnInit() override;
  void InitView(const DetailData& data);
};

class BuildingDetailWindow : public Mediated<UIFullScreen> {
 public:
  static constexpr std::string_view CloseButton = "Top/CloseButton", NameLabel = "Top/NameLabel",
                                    DetailLabel = "Desc/DetailSprite/DetailLabel", DescLabel = "Desc/DescLabel",
                                    LevelLabel = "Context/LevelSprite/LevelLabel",
                                    ContextGrid = "Context/ScrollView/ContextGrid",
                                    DetailItem = "Context/ScrollView/ContextGrid/DetailItem",
                                    ContainerGrid = "ContainerGrid", MoreInfoBtn = "ContainerGrid/MoreInfoButton",
                                    CancelBtn = "ContainerGrid/CancelButton",
                                    MoreInfoLabel = "ContainerGrid/MoreInfoButton/MoreInfoLabel",
                                    CancelLabel = "ContainerGrid/CancelButton/CancelLabel";
  static constexpr Notice<> REMOVE{"REMOVE"}, BACK{"BACK"}, MORE_INFO{"MORE_INFO"};
  BuildingDetailBuilderPtr Builder;

  void OnInit() override;
  void OnCloseBtnClick() override;
  void InitWindow();
};

class BuildingDetailMediator : public WindowMediator<BuildingDetailMediator, BuildingDetailWindow> {
 public:
  BuildingDetailMediator();

 private:
  void HandleShowCommonBuildingDetailWindow(const BuildingDetailBuilderPtr& builder);
  void OnBack();
  void OnMoreInfo();
  void OnRemoveBuilding();
  void OnPreClose() override;
};

}  // namespace KorvGame
