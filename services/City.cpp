#include "services/City.h"

namespace KorvGame::Services {

City::City() {
  auto& castle = buildings[1];
  castle.set_id(1);
  castle.set_config_id(1001);
  castle.set_build_position(1);
}

}  // namespace KorvGame::Services
