#pragma once

#include <memory>

#include "engine/Delegate.h"
#include "util/Hotfix.h"

namespace KorvGame {

// Stands for the one load (or any other late answer) that is still wanted. As the owner of a callback it keeps that
// from running after a newer load has begun, after Cancel, and after its holder has gone:
//
//   ResourceMgr::Instance()->LoadAsync(path, {ticket_.Renew(), [this](AssetResource& asset) { ... }});
class LoadTicket {
 public:
  const Bindable* Renew() {
    HOTFIX(this);
    current_ = std::make_unique<Bindable>();
    return current_.get();
  }
  // For several loads that are called off together.
  const Bindable* Current() {
    HOTFIX(this);
    return current_ ? current_.get() : Renew();
  }
  void Cancel() {
    HOTFIX(this);
    current_.reset();
  }

 private:
  std::unique_ptr<Bindable> current_;
};

}  // namespace KorvGame
