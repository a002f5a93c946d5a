#include "diagnostics/tools/game_console.h"

#include <QtCore/QStringList>
#include <stdexcept>

namespace diagnostics {
namespace {

QString Small(const std::string& text) { return QString::fromStdString(text).toLower(); }

}  // namespace

GameConsole::GameConsole() {
  for (const std::string name : {"text01", "text02"})
    AddCommand(this,
               {.Command = name, .HelpText = "This is a text command: " + name, .ExecuteCommand = [name](const auto&) {
                  qInfo("%s with success", name.c_str());
                  return GameConsoleErrors::Ok;
                }});
}

void GameConsole::AddCommand(engine::Owner* owner, GameConsoleCommand command) {
  std::erase_if(m_commands, [](const Entry& entry) { return entry.Life.Ended(); });
  const std::string key = Small(command.Command).toStdString();
  if (Find(key)) throw std::invalid_argument("There is a command called " + command.Command);
  m_commands.push_back({owner->LifeOf(), key, std::move(command)});
}

void GameConsole::RemoveCommand(const std::string& command) {
  std::erase_if(m_commands, [key = Small(command).toStdString()](const Entry& entry) { return entry.Key == key; });
}

std::vector<GameConsoleCommand> GameConsole::CommandsList() const {
  std::vector<GameConsoleCommand> commands;
  for (const auto& entry : m_commands)
    if (!entry.Life.Ended()) commands.push_back(entry.Command);
  return commands;
}

GameConsole::Outcome GameConsole::CheckCommand(const std::string& line) {
  std::vector<std::string> words;
  for (const auto& word : QString::fromStdString(line).split(u' ', Qt::SkipEmptyParts))
    words.push_back(word.toStdString());
  if (words.empty()) return Outcome::Unknown;
  words[0] = Small(words[0]).toStdString();  // the others may be ids, codes or files
  const auto* found = Find(words[0]);
  if (!found) {
    qWarning("Command not found %s", words[0].c_str());
    return Outcome::Unknown;
  }
  const auto command = found->Command;  // it may remove itself
  const auto error = command.ExecuteCommand(words);
  if (error != GameConsoleErrors::Ok)
    qWarning("%s: %s. %s", words[0].c_str(),
             error == GameConsoleErrors::WrongNumberOfArguments ? "wrong number of arguments" : "that can't be done",
             command.HelpText.c_str());
  return error == GameConsoleErrors::Ok && command.CloseConsoleAfterSuccessExecution ? Outcome::ExecutedAndCloses
                                                                                     : Outcome::Executed;
}

const GameConsole::Entry* GameConsole::Find(const std::string& key) const {
  const auto found = std::find_if(m_commands.begin(), m_commands.end(),
                                  [&](const Entry& entry) { return entry.Key == key && !entry.Life.Ended(); });
  return found == m_commands.end() ? nullptr : &*found;
}

}  // namespace diagnostics
