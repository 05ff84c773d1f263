#pragma once
// One badge a module name, without sums: the alliance's windows. A feature tells a number with the event
// DotSystemRefreshNotice.

#include <map>
#include <string>

#include "core/Notice.h"
#include "ui/UIBase.h"
#include "util/Singleton.h"

namespace KorvGame {

class DotCmp : public FindNoder {
 public:
  static constexpr const char* BadgeAssetPath = "Prefabs/UI/Common/dotBg";

  std::string ModuleKey;

  void OnInit() override;
  DotCmp* SetNoticeNum(int num);
  DotCmp* SetKey(const std::string& module);
  void Destroyed() override;
};

class DotMgr : public Singleton<DotMgr> {
 public:
  // The module and its number.
  static constexpr Notice<std::string, int> DotSystemRefreshNotice{"DotSystemRefreshNotice"};

  void Init();  // at every connection to the game server
  void OnRecvMsg(const std::string& module, int num);
  DotCmp* CreateOrRefreshDot(SceneObject* parent, const std::string& module, int num);
  void DeleteDot(DotCmp* cmp);

 private:
  std::map<std::string, Ref<DotCmp>> _dotCmps;
};

}  // namespace KorvGame
