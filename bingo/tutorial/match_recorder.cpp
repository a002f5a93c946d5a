#include "bingo/tutorial/match_recorder.h"

#include <QtCore/QString>

#include "diagnostics/tools/game_console.h"
#include "engine/files.h"

namespace bingo {

using namespace rules::bingo;

MatchRecorder::MatchRecorder() {
  using diagnostics::GameConsole, diagnostics::GameConsoleErrors;
  const auto outcome = [](bool isDone) {
    return isDone ? GameConsoleErrors::Ok : GameConsoleErrors::ErrorWhileTryToExecuteCommand;
  };
  Get<GameConsole>().AddCommand(
      this, {.Command = "bingorecord",
             .HelpText = "Writes your next match in this bingo room into a file; it needs a card of yours",
             .ExecuteCommand = [=, this](const auto&) { return outcome(Record()); }});
  Get<GameConsole>().AddCommand(this, {.Command = "bingoplay",
                                       .HelpText = "bingoplay FILE: plays a written match again. Once more ends it",
                                       .ExecuteCommand =
                                           [=, this](const std::vector<std::string>& words) {
                                             if (words.size() > 2 || (words.size() < 2 && !IsPlaying()))
                                               return GameConsoleErrors::WrongNumberOfArguments;
                                             return outcome(Play(words.back()));
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});
  auto& bus = Get<BingoBus>();
  BingoClient::Scripts::Each([&]<class Told>() {
    bus.On<Told>(this, [this](const Told& told) {
      if (!m_isRecording) return;
      m_isWhole |= std::is_same_v<Told, Started>;
      Take(Told::Type, ToFrame(told));
      if constexpr (std::is_same_v<Told, Ended>) Write(told.id);
    });
  });
  bus.On<Joined>(this, [this](const auto&) { End(); });
  bus.On<Left>(this, [this](const auto&) { End(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { End(); });
}

// In another room, or without a line, the rest is missing.
void MatchRecorder::End() {
  m_isRecording = false;
  if (!IsPlaying()) return;
  m_playing.Stop();
  Get<BingoService>().Client.EndScript();
}

std::string MatchRecorder::Replaced(std::string frame, bool isForPlayer) {
  const auto& client = Get<BingoService>().Client;
  QString text = QString::fromStdString(frame);
  for (const auto& [name, id] :
       {std::pair("\"%USER_ID%\"", client.Account().User.ID), {"\"%CURRENT_ROOM%\"", client.Match().Room.id}}) {
    const QString here = QString::fromStdString('"' + id + '"'), anywhere = QString::fromLatin1(name);
    text.replace(isForPlayer ? anywhere : here, isForPlayer ? here : anywhere);
  }
  return text.toStdString();
}

// ---- Writes

bool MatchRecorder::Record() {
  const auto& place = Get<BingoService>().Client.Place();
  if (!place.IsThere() || place.In() == Place::Lobby || IsPlaying()) {
    qWarning("Go into a bingo room first");
    return false;
  }
  m_match = {};
  m_isRecording = true;
  m_isWhole = false;
  qInfo("Your next match here is being written: take a card");
  return true;
}

void MatchRecorder::Take(std::string_view type, std::string frame) {
  const double now = engine::Loop::Current().RealTime();
  if (m_match.listResponseTime.empty()) m_began = now;
  m_match.listResponseTime.push_back(
      {.type = std::string(type), .raw = Replaced(std::move(frame), false), .secondsDelay = now - m_began});
}

void MatchRecorder::Write(const std::string& match) {
  const auto told = std::exchange(m_match, {});
  if (!m_isWhole) return;  // it had begun before
  m_isRecording = false;
  const std::string file = "Match_" + match + ".json";
  if (Get<engine::Files>().Write(file, core::ToJson(told)))
    qInfo("bingoplay %s plays this match again", file.c_str());
  else
    qWarning("%s can't be written", file.c_str());
}

// ---- Plays

bool MatchRecorder::Play(const std::string& file) {
  if (IsPlaying()) {
    End();
    return true;
  }
  auto& client = Get<BingoService>().Client;
  const auto& place = client.Place();
  if (!place.IsThere() || place.In() == Place::Lobby || client.Match().HasStake() || client.IsScripted()) {
    qWarning("Go into a bingo room, without cards there");
    return false;
  }
  const bool isName = file.find_first_of("/\\") == std::string::npos;
  const auto text = isName ? Get<engine::Files>().Read(file) : engine::Result<std::string>();
  MatchResponseData match;
  if (!text || !core::FromJson(text.Data, match) || match.listResponseTime.empty()) {
    qWarning("There is no match in %s", file.c_str());
    return false;
  }
  m_isRecording = false;
  m_playing = PlayOn(std::move(match));
  return true;
}

engine::Routine MatchRecorder::PlayOn(MatchResponseData match) {
  auto& client = Get<BingoService>().Client;
  Reader<> reader;  // knows what a script may send, and nothing else
  BingoClient::Scripts::Each(
      [&]<class Told>() { reader.On<Told>([&client](const Told& told) { client.Play(told); }); });
  client.BeginScript();
  if (client.Match().IsRunning()) client.Play(Updated{.roomId = client.Match().Room.id});  // not that of the others
  double passed = 0;
  for (const auto& told : match.listResponseTime) {
    if (told.secondsDelay > passed)
      co_await engine::Seconds(told.secondsDelay - std::exchange(passed, told.secondsDelay));
    reader.Read(Replaced(told.raw, true));
  }
  client.EndScript();
}

}  // namespace bingo
