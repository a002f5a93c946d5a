#pragma once
#include "engine/reply.h"
#include "engine/routine.h"
#include "login/klavion/klavion_service.h"

namespace login {

// Signs the player, who is signed in to the portal, in to the slots' platform too, and reads what the slots' tiles and
// the bars show before a slot game opens. KlavionService keeps the answers; one that fails leaves the last good one.
class MobileDirectorLoginKlavionController : public engine::Service {
 public:
  // A failure's text is the key of what to tell the player.
  engine::Routine LoginKlavion(engine::Reply<engine::Nothing> reply);

 private:
  template <class Response>
  void Ask(const KlavionRequest& request, std::optional<Response>& latest, const engine::Reply<Response>& reply);
};

}  // namespace login
