#include "util/Singleton.h"

#include <memory>
#include <vector>

namespace KorvGame {

void Retire(Bindable* manager) {
  static std::vector<std::unique_ptr<Bindable>> retired;
  retired.emplace_back(manager);
}

}  // namespace KorvGame
