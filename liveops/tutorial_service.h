#pragma once
#include <map>
#include <string>
#include <utility>

#include "engine/app.h"
#include "engine/reply.h"
#include "net/network.h"
#include "quillongames/api/game/tutorial/tutorial.pb.h"

namespace liveops {

namespace tutorial = quillongames::api::game::tutorial;

// Tells the backend that a player begins or ends the tutorial of a game, one call at a time for each.
class TutorialService : public engine::Service {
 public:
  // Answers with the steps. Fails at once while another call is on its way.
  void Start(const tutorial::StartRequest& request, engine::Reply<tutorial::StartResponse> reply);
  // Also while one starts. Where what the player has won depends on it alone, it is worth longer tries.
  void Finish(const tutorial::FinishRequest& request, engine::Reply<tutorial::FinishResponse> reply = {},
              const net::Retry& tries = net::Retry::AtOnce());

 private:
  enum class Status { None, Starting, Finishing };
  std::map<std::pair<std::string, std::string>, Status> m_status;  // by player and game
};

}  // namespace liveops
