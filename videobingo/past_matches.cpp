// What testers ask the machine for in the console: a match that is over, seen once more or collected.
#include <QtCore/QRegularExpression>

#include "diagnostics/tools/game_console.h"
#include "engine/ask.h"
#include "portal/chips/purse.h"
#include "shell/popup/news.h"
#include "videobingo/video_bingo_controller.h"

namespace videobingo {

using diagnostics::GameConsole, diagnostics::GameConsoleCommand, diagnostics::GameConsoleErrors;

namespace {

constexpr double SecondsOfResult = 3;

// Each once, in its order.
QStringList IdsIn(const std::vector<std::string>& words) {
  static const QRegularExpression id(QStringLiteral("^[0-9A-Z]{26}$"), QRegularExpression::CaseInsensitiveOption);
  QStringList ids;
  for (const auto& word : words) ids.append(QString::fromStdString(word));
  ids = ids.filter(id);
  ids.removeDuplicates();
  return ids;
}

}  // namespace

void VideoBingoController::AddCommands() {
  const auto add = [this](GameConsoleCommand command) {
    auto& console = Get<GameConsole>();
    console.RemoveCommand(command.Command);  // of a machine that is still closing
    console.AddCommand(this, std::move(command));
  };
  add({.Command = "replay",
       .HelpText = "Shows a past match at the machine, between two others: replay ID",
       .ExecuteCommand =
           [this](const auto& words) {
             if (words.size() != 2) return GameConsoleErrors::WrongNumberOfArguments;
             if (!CanChange() || !m_lesson.isEmpty()) return GameConsoleErrors::ErrorWhileTryToExecuteCommand;
             Replay(words[1]);
             return GameConsoleErrors::Ok;
           },
       .CloseConsoleAfterSuccessExecution = true});
  add({.Command = "collect",
       .HelpText = "Collects past matches: collect ID …",
       .ExecuteCommand = [this](const auto& words) {
         CollectPast(words);
         return GameConsoleErrors::Ok;
       }});
}

// Only seen: nothing is staked or paid, and then all lies there as before.
engine::Routine VideoBingoController::Replay(std::string match) {
  const shell::News::Pause calm;
  Enter("busy");
  const auto told = co_await engine::Ask(m_play, &Play::AskPast, match);
  const Match dealt = m_state;
  const int ball = m_ball;
  if (told && m_state.Repeat(told.Data)) {
    m_isPaidOut = false;
    Enter("drawing");
    while (m_state.HasBall()) co_await Release();
    m_state.Settle();
    Show();
    co_await Pause(SecondsOfResult);
  } else {
    qWarning("replay: there is nothing to be seen of %s", match.c_str());
  }
  m_state = dealt;
  m_ball = ball;
  m_isPaidOut = true;
  m_won = 0;
  Enter("ready");
  GoOn();
}

// One after the other, and never the one on the machine: it would lose its extra balls.
engine::Routine VideoBingoController::CollectPast(std::vector<std::string> words) {
  const auto matches = IdsIn(words);
  int64_t total = 0;
  for (qsizetype sent = 0; sent < matches.size(); ++sent) {
    const std::string match = matches[sent].toStdString();
    if (QString::compare(matches[sent], m_matchId, Qt::CaseInsensitive) == 0) {
      qWarning("Failed: %s is being played", match.c_str());
      continue;
    }
    const auto told = co_await engine::Ask(m_play, &Play::CollectPast, match);
    if (told) {
      total += int64_t(told.Data.won());
      qInfo("Success: %s %lld", match.c_str(), (long long)told.Data.won());
    } else {
      qWarning("Failed: %s %s", match.c_str(), told.Error.c_str());
    }
  }
  qInfo("Progress: %lld / %lld, Total Collected: %lld", (long long)matches.size(), (long long)matches.size(),
        (long long)total);
  // A match that is being played ends with the account's whole balance.
  if (!m_isInMatch) Get<portal::Purse>().Read();
}

}  // namespace videobingo
