#pragma once
// Rows and nodes that have a template of their own. UIUtil::ReleaseUIObj(parent) gives them back.
// The last child of the parent, at its origin; none when the template or the parent is missing.

#include <string>

#include "assets/ResourceMgr.h"
#include "util/ComUtil.h"

namespace KorvGame {

template <class Part>
Part* TakeFromPool(const std::string& path, SceneObject* parent) {
  SceneObject* object = parent ? ResourceMgr::Instance()->LoadObject(path, PoolType::UI) : nullptr;
  ComUtil::AttachIdentity(parent, object);
  return ComUtil::GetSafeComponent<Part>(object);
}

}  // namespace KorvGame
