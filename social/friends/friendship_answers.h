#pragma once
#include <functional>
#include <string>

#include "social/people/names.h"

namespace social {

// The player's answers to those who want to be friends. A failure is told, and the request still stands.
void AcceptFriendship(const std::string& userId);
void DeclineFriendship(const std::string& userId);
// Asks somebody by their name, or by their id; the player hears what came of it. `done` is told whether the request
// went out.
void AskForFriendship(const std::string& name, const std::string& userId = {},
                      std::function<void(bool isSent)> done = {});
// Somebody is a friend no longer; the player hears it.
void EndFriendship(const std::string& name, const std::string& userId);
// What the player hears of a request that did not go out: a text's key.
template <class Response>
const char* WhyNotAsked(const engine::Result<Response>& answer) {
  if (answer.Error.find("already friends") != std::string::npos) return "ALREADY_FRIEND"_text;
  return shell::WhyNot(answer,
                       answer.Code == engine::Status::NotFound ? "FRIEND_UNKNOWN"_text : "FRIEND_SENT_ERROR"_text);
}

}  // namespace social
