#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "iam/api/banning/v1/banning.pb.h"
#include "quillongames/api/social/bans/bans.pb.h"

namespace profile {

using ChatBan = quillongames::api::social::bans::Ban;
using ModerationBan = iam::api::banning::v1::Ban;

// A user's bans from the portal's own chats. Asked for once, at the first question, and kept; after a failure
// the next question asks again.
class ChatBans : public engine::Piece {
 public:
  using Reply = engine::Reply<std::optional<ChatBan>>;

  void Ask(const std::string& userId, ChatBan::Scope scope, Reply reply);
  // Forgets them; whoever still waits is told that it was cancelled.
  void Clear();

 private:
  struct Question {
    ChatBan::Scope Scope;
    Reply Asked;
  };
  void Fetch(const std::string& userId);
  std::optional<ChatBan> First(ChatBan::Scope scope) const;

  std::optional<std::vector<ChatBan>> m_bans;
  std::vector<Question> m_questions;
  int m_fetches = 0;
};

// What the chat platform forbids the user, and until when.
class ModerationBans {
 public:
  void Add(ModerationBan ban);
  void Remove(const ModerationBan& ban);
  void Clear() { m_bans.clear(); }

  // The one that lasts longest of those that hold now, for this game or for the whole portal. The kinds are
  // "chat", "mute" and "game".
  std::optional<ModerationBan> Active(const std::string& gameName, const std::string& kind) const;

 private:
  std::map<std::string, ModerationBan> m_bans;
};

}  // namespace profile
