#pragma once
#include <memory>
#include <optional>
#include <string>

#include "content/content_game_config.h"
#include "core/described.h"
#include "core/game_names.h"
#include "engine/app.h"
#include "quillongames/api/liveops/operation.pb.h"

// What games are called, for players and for machines.
namespace portal {

namespace liveops_api = quillongames::api::liveops;

using core::TypeName;
using core::TypeNamed;

// The whole text as a number.
std::optional<int> NumberIn(const std::string& text);

// The operation that opens a game.
std::shared_ptr<const liveops_api::Operation> OperationToOpen(liveops_api::GameType type,
                                                              const std::string& internalId);

// Whether it is no single slot machine, but the place where the player chooses one.
bool ListsMachines(const liveops_api::Game& game);

// How the lobby shows a kind of game.
struct ShortcutContainer {
  std::string gameType, gameTitle;
  std::string gamePicture, gameVFX;  // the second only where there is room
  std::string hue;
};

// The looks of the lobby's tiles, packed with each game.
class LobbyShortcutsVisualConfig : public engine::Service {
 public:
  LobbyShortcutsVisualConfig();
  // An empty one for a kind that it does not list.
  const ShortcutContainer& GetShortcut(liveops_api::GameType type) const;

 private:
  std::vector<ShortcutContainer> m_shortcuts;
};

// In the player's language. A slot machine has a name of its own.
std::string NameOf(const liveops_api::Game& game);

}  // namespace portal
