#pragma once
// A title, a description and a table, for whoever has much to tell: a building's values at every level, say.
//
//   auto info = std::make_shared<MoreInfoBuilder>();
//   info->StrTitle = ...;
//   info->Add(header), info->Add(row), ...
//   SendNotification(NotifyPublic::SHOW_COMMON_MORE_INFO_WIN, info);

#include <memory>
#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "ui/UIBase.h"

namespace KorvGame {

struct MoreInfoItem {
  std::vector<std::string> ListString;  // the row's name or level, then its values
  bool BSelected = false;               // the player's own level
  void Add(const std::string& str) {
    HOTFIX(this, str);
    ListString.push_back(str);
  }
};

// All texts are shown as they are.
class MoreInfoBuilder {
 public:
  using CallbackFunc = Action;

  std::string StrTitle = "title", StrChildTitle = "childtitle", StrDesc = "desc";
  std::vector<MoreInfoItem> ListMoreInfoItem;  // the first one is the header
  bool IsFixed = false;                        // the camera stays where it is
  int positionID = 0;                          // the building's plot, for the way back to its details
  CallbackFunc CloseCallbackFunc;
  void Add(const MoreInfoItem& item) {
    HOTFIX(this, item);
    ListMoreInfoItem.push_back(item);
  }
};

class MoreInfoWindow : public UIFullScreen {
 public:
  static constexpr Notice<bool> PreClose{"PreClose"};  // whether the camera leaves the building
  static constexpr Notice<> BackBtnClick{"BackBtnClick"};

  static constexpr std::string_view closeBtn = "top/closeBtn";
  static constexpr std::string_view backBtn = "top/backBtn";
  static constexpr std::string_view nameLbl = "top/nameLbl";
  static constexpr std::string_view childTitleLbl = "bgSpr/childTitleLbl";
  static constexpr std::string_view descLbl = "bgSpr/descLbl";
  static constexpr std::string_view table = "scrollview/table";
  static constexpr std::string_view scrollview = "scrollview";

  const std::shared_ptr<MoreInfoBuilder>& Builder() const {
    HOTFIX(this);
    return _builder;
  }
  void SetBuilder(std::shared_ptr<MoreInfoBuilder> builder) {
    HOTFIX(this, builder);
    _builder = std::move(builder);
  }
  void InitWindow();  // shows what the builder holds

  void OnInit() override;
  void OnPreClose() override;
  void OnBackBtnClick() override;
  void OnCloseBtnClick() override;

 private:
  void OnBaseLoaded(AssetResource& asset);
  void OnChildLoaded(AssetResource& asset);
  void Fill();
  void InitRow(const MoreInfoItem& item, bool isFirst, bool isLast);
  SceneObject* Take(SceneObject* asset, SceneObject* parent);
  void ReleaseRows();

  std::shared_ptr<MoreInfoBuilder> _builder;
  bool _isClose = true;
  bool _isBaseLoaded = false, _isChildLoaded = false;
  Ref<SceneObject> _baseObj, _childObj;
  std::vector<Ref<SceneObject>> _objs;  // rows and cells on loan from their pools
};

}  // namespace KorvGame
