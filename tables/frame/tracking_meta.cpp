#include "tables/frame/tracking_meta.h"

#include "tables/service/group_service.h"

namespace tables {

std::string ActionOf(const std::string& what) {
  return "game." + engine::App::Current().Get<GroupService>().currentGroup.game_id() + "." + what;
}

}  // namespace tables
