#pragma once
#include <string>

#include "engine/app.h"
#include "net/session_service.h"

namespace friends {

inline const std::string& OwnId() { return engine::App::Current().Get<net::SessionService>().UserId(); }

// A request of the signed-in player's, about another player if one is named. Each protocol has its own words for the
// two.
template <class Request>
Request Own(const std::string& otherId = {}) {
  Request request;
  if constexpr (requires { request.set_user_id(OwnId()); }) request.set_user_id(OwnId());
  if constexpr (requires { request.set_player_id(OwnId()); }) request.set_player_id(OwnId());
  if constexpr (requires { request.set_me(OwnId()); }) request.set_me(OwnId());
  if constexpr (requires { request.set_friend_user_id(otherId); }) request.set_friend_user_id(otherId);
  if constexpr (requires { request.set_friend_username(otherId); }) request.set_friend_username(otherId);
  if constexpr (requires { request.set_friend_id(otherId); }) request.set_friend_id(otherId);
  if constexpr (requires { request.set_other(otherId); }) request.set_other(otherId);
  return request;
}

}  // namespace friends
