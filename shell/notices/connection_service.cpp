#include "shell/notices/connection_service.h"

#include "content/end_points_configuration.h"
#include "engine/web.h"

namespace shell {

void ConnectionService::CheckConnection(engine::Owner* owner, std::function<void(bool)> result) {
  Get<engine::Web>().Head(
      Get<content::EndPointsConfiguration>().connectionURL,
      {owner, [result = std::move(result)](const auto& answer) { result(answer.Data.WasReached()); }});
}

}  // namespace shell
