#pragma once
// The loading screen. Everybody drives it through LoadingMgr; it is made when it is first shown, and stays.

#include <string>

#include "ui/UIBase.h"
#include "util/Singleton.h"

namespace KorvGame {

class Loading : public UIBase {
 public:
  static constexpr const char* LoadingBar = "LoadingBar";
  static constexpr const char* LoadingBarLabel = "LoadingBar/Label";
  static constexpr const char* LoadingText = "LoadingText";
  static constexpr const char* LoadingTextLabel = "LoadingText/Label";

  Action LoadingComplate;  // once, when the bar is full
  Action LoadingUpdate;    // every frame while the screen is shown

  void OnInit() override;
  void InitView(int totalNum, bool isShowText);
  void SetProgress(float progress);  // 0 to 1; at 1 the screen goes
  void SetBarStep(int currNum);      // that many steps more
  void SetLoadingText(const std::string& text);
  void Updated() override;

 private:
  float BarProgress() const;
  void Complete();

  bool _isPlayMusic = false;
  int _totalNum = 1, _currNum = 0;
  int views_ = 0;            // how often it was shown anew
  bool isComplete_ = false;  // since it was, the bar has been full
};

class LoadingMgr : public Singleton<LoadingMgr> {
 public:
  LoadingMgr();

  Loading* View();  // made when there is none; none when its template is missing
  void InitView(int totalNum, bool isShowText);

  // These do nothing before the first InitView.
  void SetProgress(float progress);
  void SetProgress(float progress, const std::string& text);
  void SetBarStep(int currNum);
  void SetBarStep(int currNum, const std::string& text);
  void SetLoadingText(const std::string& text);
  void SetUIState(bool isShow);

 private:
  Ref<Loading> _view;
};

}  // namespace KorvGame
