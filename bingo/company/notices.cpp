#include "bingo/company/notices.h"

#include <cstdlib>
#include <map>
#include <set>

#include "shell/texts/mobile_localization.h"

namespace bingo {

using shell::operator""_text;

std::string Duration(int seconds) {
  return seconds > 59 ? std::to_string(seconds / 60) + " min" : std::to_string(seconds) + " s";
}

std::string KickedText(int minutes) {
  return shell::MobileLocalization::Get(
      minutes > 1 ? "COMMAND_KICK_USER_PLURAL"_text : "COMMAND_KICK_USER_SINGULAR"_text, minutes);
}

std::optional<tables::Line> NoticeFor(const rules::bingo::EventMessage& told, const std::string& me,
                                      const std::function<std::string(const std::string& id)>& nameOf) {
  const auto says = [&](const char* part) { return told.message.find(part) != std::string::npos; };
  const bool isMine = told.from == me, isAboutMe = told.to == me;
  const char* reader = says("_CHATBOX") ? "_CHATBOX" : says("_MODERATOR") ? "_MODERATOR" : says("_USER") ? "_USER" : "";
  if (told.message == "COMMAND_HIDE_USER" || (reader == std::string_view("_USER") && !isAboutMe) ||
      (reader == std::string_view("_MODERATOR") && !isMine) ||
      (reader == std::string_view("_CHATBOX") && (isMine || isAboutMe)))
    return std::nullopt;

  // What the silent forms do reads the same, but nobody else hears of it; and so does being kept out by one's address.
  static const std::map<std::string, std::string, std::less<>> deeds = {
      {"QUIET", "QUIET"},    {"SQUIET", "QUIET"},    {"KICK", "KICK"},        {"SKICK", "KICK"},
      {"KICKIP", "KICK"},    {"HIDE", "HIDE"},       {"Quiet", "UNDO_QUIET"}, {"Squiet", "UNDO_QUIET"},
      {"Kick", "UNDO_KICK"}, {"Skick", "UNDO_KICK"}, {"KickIP", "UNDO_KICK"}, {"Hide", "UNDO_HIDE"}};
  static const std::map<std::string, const char*, std::less<>> texts = {
      {"QUIET_USER", "COMMAND_QUIET_USER"_text},
      {"QUIET_MODERATOR", "COMMAND_QUIET_MODERATOR"_text},
      {"QUIET_CHATBOX", "COMMAND_QUIET_CHATBOX"_text},
      {"KICK_USER", "COMMAND_KICK_USER"_text},
      {"KICK_MODERATOR", "COMMAND_KICK_MODERATOR"_text},
      {"KICK_CHATBOX", "COMMAND_KICK_CHATBOX"_text},
      {"HIDE_MODERATOR", "COMMAND_HIDE_MODERATOR"_text},
      {"UNDO_QUIET_USER", "COMMAND_UNDO_QUIET_USER"_text},
      {"UNDO_QUIET_MODERATOR", "COMMAND_UNDO_QUIET_MODERATOR"_text},
      {"UNDO_QUIET_CHATBOX", "COMMAND_UNDO_QUIET_CHATBOX"_text},
      {"UNDO_KICK_MODERATOR", "COMMAND_UNDO_KICK_MODERATOR"_text},
      {"UNDO_KICK_CHATBOX", "COMMAND_UNDO_KICK_CHATBOX"_text},
      {"UNDO_HIDE_MODERATOR", "COMMAND_UNDO_HIDE_MODERATOR"_text}};

  const int seconds = std::atoi(told.commandValue.c_str());
  if (says("QUIET_FINISHED")) return tables::Line{"COMMAND_QUIET_FINISHED_USER"_text, {}};
  if (says("QUIET_REMAINING")) return tables::Line{"COMMAND_QUIET_REMAINING_USER"_text, {Duration(seconds)}};
  constexpr std::string_view Begins = "COMMAND_";
  std::string deed = told.message.substr(told.message.starts_with(Begins) ? Begins.size() : 0);
  deed = says("UNDO") ? told.commandValue : deed.substr(0, deed.find('_'));
  static const std::set<std::string> silent = {"SQUIET", "SKICK", "Squiet", "Skick"};
  if (reader == std::string_view("_CHATBOX") && silent.contains(deed)) return std::nullopt;
  const auto known = deeds.find(deed);
  const auto text = known == deeds.end() ? texts.end() : texts.find(known->second + reader);
  if (text == texts.end()) return std::nullopt;
  const std::string who = nameOf(told.to);
  if (says("UNDO")) return tables::Line{text->second, {who}};
  if (reader == std::string_view("_USER")) return tables::Line{text->second, {Duration(seconds)}};
  return tables::Line{text->second, {who, Duration(seconds)}};
}

}  // namespace bingo
