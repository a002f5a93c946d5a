#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/app.h"

namespace diagnostics {

enum class GameConsoleErrors { Ok, WrongNumberOfArguments, ErrorWhileTryToExecuteCommand };

struct GameConsoleCommand {
  std::string Command;  // its name, in any letter case
  std::string HelpText;
  // Gets the words that were written, its own name first.
  std::function<GameConsoleErrors(const std::vector<std::string>& arguments)> ExecuteCommand;
  bool CloseConsoleAfterSuccessExecution = false;
};

// The commands of the console in the app, which testers open. Each tool brings its own, for as long as it is there:
//   Get<GameConsole>().AddCommand(this, {.Command = "spy", .HelpText = "…", .ExecuteCommand = …});
class GameConsole : public engine::Service {
 public:
  enum class Outcome { Unknown, Executed, ExecutedAndCloses };

  GameConsole();

  // Throws if there is one of this name.
  void AddCommand(engine::Owner* owner, GameConsoleCommand command);
  void RemoveCommand(const std::string& command);
  // In the order in which they came.
  std::vector<GameConsoleCommand> CommandsList() const;
  // Runs what was written: a name and its arguments, parted by blanks.
  Outcome CheckCommand(const std::string& line);

 private:
  struct Entry {
    Owner::Life Life;
    std::string Key;  // the name in small letters
    GameConsoleCommand Command;
  };
  const Entry* Find(const std::string& key) const;

  std::vector<Entry> m_commands;
};

}  // namespace diagnostics
