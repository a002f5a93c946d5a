#include "bingo/company/chat_commands.h"

#include <charconv>
#include <sstream>

#include "shell/texts/text_table.h"

namespace bingo {

using namespace rules::bingo;
using shell::operator""_text;

ChatCommandsService::Outcome ChatCommandsService::ProcessChatCommand(const std::string& line, const Place& place) {
  std::istringstream typed(line);
  std::vector<std::string> words;
  for (std::string word; typed >> word;) words.push_back(word);
  if (words.empty() || !words[0].starts_with("/")) return {};
  const std::string command = words[0].substr(1);
  const auto refuse = [](const char* key, std::vector<std::string> values = {}) {
    return Outcome{true, {}, {key, std::move(values)}};
  };
  // Names may have blanks in them, too.
  const auto joined = [&](size_t end) {
    std::string text = words[1];
    for (size_t i = 2; i < end; ++i) text += " " + words[i];
    return text;
  };

  if (command == "shout") {
    if (words.size() < 2) return refuse("CHAT_INFO_NO_PARAMETERS"_text, {"2"});
    return {true, Shout{place.Me, place.Room, joined(words.size())}, {}};
  }
  if (command.starts_with("undo")) {
    const std::string undone = command.substr(4);
    static constexpr const char* Known[] = {"quiet", "squiet", "kick", "skick", "kickip", "hide", "shout"};
    if (!std::ranges::count(Known, undone)) return refuse("COMMAND_SYNTAX_ERROR"_text);
    const bool isShout = undone == "shout";
    if (!isShout && words.size() < 2) return refuse("CHAT_INFO_NO_PARAMETERS"_text, {"2"});
    const std::string who = isShout ? place.Me : place.IdOf(joined(words.size()));
    if (who.empty()) return refuse("CHAT_INFO_NO_USERID"_text);
    if (place.Room.empty()) return {true, {}, {}};
    return {true, UndoChat{who, undone, place.Room, " ", place.Me},
            isShout ? tables::Line{"COMMAND_UNDO_SHOUT_MODERATOR"_text, {}} : tables::Line{}};
  }

  static constexpr const char* Timed[] = {"quiet", "squiet", "kick", "skick", "kickip", "hide"};
  if (!std::ranges::count(Timed, command)) return refuse("COMMAND_SYNTAX_ERROR"_text);
  if (words.size() < 3) return refuse("CHAT_INFO_NO_PARAMETERS"_text, {"3"});
  const std::string who = place.IdOf(joined(words.size() - 1));
  if (who.empty() && words.size() > 3) return refuse("CHAT_INFO_NO_PARAMETERS"_text, {"3"});
  if (who.empty()) return refuse("CHAT_INFO_NO_USERID"_text);
  const std::string& time = words.back();
  int number = 0;
  const auto read = std::from_chars(time.data(), time.data() + time.size(), number);
  if (read.ec != std::errc() || read.ptr != time.data() + time.size()) return refuse("COMMAND_SYNTAX_ERROR"_text);
  if (number <= 0) return refuse("COMMAND_ERROR_POSITIVE"_text);
  if (command == "quiet") return {true, QuietUserChat{who, time, place.Me}, {}};
  if (command == "squiet") return {true, SQuietUserChat{who, time, place.Me}, {}};
  if (command == "kick") return {true, KickUserChat{who, time, place.Me}, {}};
  if (command == "skick") return {true, SKickUserChat{who, time, place.Me}, {}};
  if (command == "kickip") return {true, KickIpChat{who, place.Me, time}, {}};
  return {true, HideUserChat{who, time, place.Room, place.Me}, {}};
}

}  // namespace bingo
