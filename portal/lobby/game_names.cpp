#include "portal/lobby/game_names.h"

#include <QtCore/QDir>
#include <algorithm>
#include <charconv>

#include "engine/packed.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace portal {

using liveops_api::GameType;

std::optional<int> NumberIn(const std::string& text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

std::shared_ptr<const liveops_api::Operation> OperationToOpen(GameType type, const std::string& internalId) {
  auto operation = std::make_shared<liveops_api::Operation>();
  auto& game = *operation->mutable_open_game()->mutable_game();
  game.set_game_type(type);
  game.set_internal_id(internalId);
  return operation;
}

bool ListsMachines(const liveops_api::Game& game) {
  return game.game_type() == liveops_api::GAME_TYPE_SLOTS && game.internal_id() == "-1";
}

namespace {

struct PackedLook {
  std::string gameType, title, icon, effect, hue;
  FIELDS(gameType, title, icon, effect, hue)
};

}  // namespace

LobbyShortcutsVisualConfig::LobbyShortcutsVisualConfig() {
  for (const auto& file : QDir(QStringLiteral(":/packed/games")).entryList({QStringLiteral("*.json")}, QDir::Files)) {
    PackedLook look;
    if (core::FromJson(engine::Packed::Read("games/" + file.toStdString()).Data, look))
      m_shortcuts.push_back({look.gameType, look.title, look.icon, look.effect, look.hue});
  }
}

const ShortcutContainer& LobbyShortcutsVisualConfig::GetShortcut(GameType type) const {
  static const ShortcutContainer none;
  const auto found = std::find_if(m_shortcuts.begin(), m_shortcuts.end(), [&](const auto& shortcut) {
    return shortcut.gameType == liveops_api::GameType_Name(type);
  });
  return found == m_shortcuts.end() ? none : *found;
}

std::string NameOf(const liveops_api::Game& game) {
  auto& app = engine::App::Current();
  if (game.game_type() == liveops_api::GAME_TYPE_SLOTS)
    for (const auto& machine : app.Get<telemetry::SlotsActionTriggerer>().Games())
      if (NumberIn(game.internal_id()) == machine.GameId) return machine.Name;
  return shell::MobileLocalization::GetOrText(
      app.Get<LobbyShortcutsVisualConfig>().GetShortcut(game.game_type()).gameTitle);
}

}  // namespace portal
