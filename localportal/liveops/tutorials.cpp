#include "localportal/liveops/tutorials.h"

#include "quillongames/api/game/tutorial/tutorial.rpc.h"

namespace localportal {

using namespace quillongames::api::game::tutorial;

const Tutorials::Script& Tutorials::Of(const std::string& gameId) const {
  static const Script nothing;
  const auto found = m_scripts.find(gameId);
  return found == m_scripts.end() ? nothing : found->second;
}

static const Serves tutorials([](Portal& portal) {
  auto& scripts = portal.Get<Tutorials>();
  OnOwn<rpc::GameTutorialService::Start>(portal, [&scripts](const Account& who, const StartRequest& request) {
    StartResponse response;
    const auto& script = scripts.Of(request.game_id());
    *response.mutable_tutorial() = script.Begin ? script.Begin(who) : Tutorial();
    return response;
  });
  OnOwn<rpc::GameTutorialService::Finish>(portal, [&scripts](const Account& who, const FinishRequest& request) {
    const auto& script = scripts.Of(request.game_id());
    if (script.End) script.End(who);
    return FinishResponse();
  });
});

}  // namespace localportal
