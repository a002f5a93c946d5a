#pragma once
#include <functional>
#include <string>
#include <variant>

#include "rules/bingo_company_messages.h"
#include "tables/frame/facts.h"

namespace bingo {

// What moderators type to keep order: "/quiet Ann 60". A command that can't be carried out only tells its moderator
// why.
class ChatCommandsService {
 public:
  struct Place {
    std::string Me, Room;
    std::function<std::string(const std::string& name)> IdOf;  // empty: nobody is called so
  };
  using Message = std::variant<std::monostate, rules::bingo::QuietUserChat, rules::bingo::SQuietUserChat,
                               rules::bingo::KickUserChat, rules::bingo::SKickUserChat, rules::bingo::KickIpChat,
                               rules::bingo::Shout, rules::bingo::HideUserChat, rules::bingo::UndoChat>;
  struct Outcome {
    bool IsCommand = false;
    Message ToSend = {};
    tables::Line Says = {};  // to the moderator only
  };
  static Outcome ProcessChatCommand(const std::string& line, const Place& place);
};

}  // namespace bingo
