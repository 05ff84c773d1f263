/*
 * Keeps one badge for each module name and shows a number on it. CreateOrRefreshDot loads the
 * badge and enters it in the map, and the refresh event then changes its number through OnRecvMsg.
 * A badge that is destroyed takes itself out of the map through DeleteDot, which finds it by its
 * key.
 */
#include "ui/DotMgr.h"

#include "assets/ResourceMgr.h"
#include "core/GlobalEventMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

constexpr std::string_view DotNum = "dotNum";

KORV_COMPONENT(DotCmp)

void DotCmp::OnInit() {
  HOTFIX(this);
  Trans().Init({std::string(DotNum)});
}

DotCmp* DotCmp::SetNoticeNum(int num) {
  HOTFIX(this, num);
  // A number of 0 or less hides the badge but leaves it registered, so a later event can show it
  // again.
  Object()->SetActive(num > 0);
  Trans()[DotNum].SetText(UIUtil::IntToMax99String(num, true));
  return this;
}

DotCmp* DotCmp::SetKey(const std::string& module) {
  HOTFIX(this, module);
  ModuleKey = module;
  return this;
}

void DotCmp::Destroyed() {
  HOTFIX(this);
  // A badge that never got a key is not in the map, so there is nothing to take out.
  if (!ModuleKey.empty()) DotMgr::Instance()->DeleteDot(this);
}

void DotMgr::Init() {
  HOTFIX(this);
  // Windows may be open while the connection is made anew: their badges stay, and are listened for once.
  auto* events = GlobalEventMgr::Instance();
  events->RemoveListener(DotSystemRefreshNotice, {this, &DotMgr::OnRecvMsg});
  events->AddListener(DotSystemRefreshNotice, {this, &DotMgr::OnRecvMsg});
}

void DotMgr::OnRecvMsg(const std::string& module, int num) {
  HOTFIX(this, module, num);
  // A number for a module without a badge is dropped, not kept. A badge made later starts with the
  // number its creator passes.
  if (auto it = _dotCmps.find(module); it != _dotCmps.end() && it->second) it->second->SetNoticeNum(num);
}

DotCmp* DotMgr::CreateOrRefreshDot(SceneObject* parent, const std::string& module, int num) {
  HOTFIX(this, parent, module, num);
  // A module that has a live badge keeps it where it is: only the number is refreshed, and the
  // given parent is not used.
  if (auto it = _dotCmps.find(module); it != _dotCmps.end() && it->second) return it->second->SetNoticeNum(num);
  SceneObject* badge = ResourceMgr::Instance()->LoadObject(DotCmp::BadgeAssetPath, PoolType::UI);
  if (!badge) return nullptr;
  // At the top right corner of what the parent shows, which the badge itself is no part of.
  const Bounds bounds = WidgetBounds(parent);
  ComUtil::AttachIdentity(parent, badge);
  badge->SetLocalPosition({bounds.max.x, bounds.max.y, 0});
  auto* cmp = badge->Get<DotCmp>()->SetKey(module)->SetNoticeNum(num);
  _dotCmps[module] = cmp;
  return cmp;
}

void DotMgr::DeleteDot(DotCmp* cmp) {
  HOTFIX(this, cmp);
  auto it = _dotCmps.find(cmp->ModuleKey);
  // The key may belong to a newer badge by now. Comparing the object keeps an old one from
  // removing its successor's entry.
  if (it == _dotCmps.end() || !it->second.SameAs(cmp))
    return Debuger::LogError("[dot system] [on Delete]-- key not find -->{0}", cmp->ModuleKey);
  _dotCmps.erase(it);
  if (cmp->Object()) ResourceMgr::Instance()->ReleaseObj(cmp->Object(), PoolType::UI);
}

}  // namespace KorvGame
