#include "portal/lobby/the_lobby_provider.h"

#include <QtCore/QDebug>
#include <QtCore/QString>
#include <algorithm>

#include "content/end_points_configuration.h"
#include "content/remote_service.h"
#include "liveops/live_ops_service.h"
#include "login/klavion/klavion_service.h"
#include "net/session_service.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/neighbours.h"

namespace portal {

using liveops_api::CustomLobby;
using liveops_api::LobbyElement;

namespace {

// {0} and {1} in a packed address.
std::string Filled(std::string pattern, const std::string& first, const std::string& second) {
  for (const auto& [tag, value] : {std::pair("{0}", &first), std::pair("{1}", &second)})
    for (size_t at = 0; (at = pattern.find(tag, at)) != pattern.npos; at += value->size())
      pattern.replace(at, 3, *value);
  return pattern;
}

liveops_api::LobbyElementBadge BadgeOf(const login::SlotsGame& machine) {
  if (machine.IsNew) return liveops_api::LOBBY_ELEMENT_BADGE_NEW;
  if (machine.Featured) return liveops_api::LOBBY_ELEMENT_BADGE_FEATURED_BIG;
  return machine.IsOpen ? liveops_api::LOBBY_ELEMENT_BADGE_NONE : liveops_api::LOBBY_ELEMENT_BADGE_LOCKED;
}

bool Lists(const std::vector<TheLobbyProvider::WhitelistGame>& games, const liveops_api::Game& game) {
  return std::any_of(games.begin(), games.end(), [&](const auto& one) {
    return one.game_type == TypeName(game.game_type()) && one.internal_id == game.internal_id();
  });
}

}  // namespace

std::shared_ptr<const liveops_api::MainLobby> TheLobbyProvider::GetMainLobby() const {
  return Get<liveops::LiveOpsService>().GetMainLobby();
}

std::vector<LobbyElement> TheLobbyProvider::GetKlavionShortcuts() const {
  const auto& answer = Get<login::KlavionService>().LobbyResponse;
  if (!answer) return {};
  auto machines = answer->Games;
  std::stable_sort(machines.begin(), machines.end(),
                   [](const auto& one, const auto& other) { return one.Ordinal < other.Ordinal; });
  std::vector<LobbyElement> shortcuts;
  for (const auto& machine : machines) {
    const std::string id = std::to_string(machine.GameId);
    auto& shortcut = shortcuts.emplace_back();
    shortcut.set_badge(BadgeOf(machine));
    shortcut.set_small_asset_url(
        Filled(Get<content::EndPointsConfiguration>().slotThumbnailRegular, machine.Featured ? "Big" : "Small", id));
    *shortcut.mutable_op() = *OperationToOpen(liveops_api::GAME_TYPE_SLOTS, id);
  }
  return shortcuts;
}

void TheLobbyProvider::ApplyRemoteDisabledGames(CustomLobby& lobby) const {
  const auto& text = Get<content::RemoteService>().RemoteConfigurationData();
  if (text.empty()) return;
  RemoteConfiguration configuration;
  if (!core::FromJson(text, configuration)) {
    qCritical("TheLobbyProvider: could not parse remote configuration. (%s)", "it is no JSON");
    return;
  }
  const auto name = QString::fromStdString(Get<net::SessionService>().Username()).toLower().toStdString();
  const auto& testers = configuration.whitelist;
  const bool isTester = std::find(testers.begin(), testers.end(), name) != testers.end();
  const auto* tables = Find<ITableGames>();
  for (auto& element : *lobby.mutable_set()) {
    const auto game = element.op().open_game().game();
    if (!element.op().has_open_game() ||
        !Lists(isTester ? configuration.enabled_games : configuration.disabled_games, game))
      continue;
    if (!isTester && tables && tables->KeepsSeat(game.game_type())) continue;
    element.set_badge(isTester ? liveops_api::LOBBY_ELEMENT_BADGE_ALPHA : liveops_api::LOBBY_ELEMENT_BADGE_COMING_SOON);
    if (!isTester) {
      if (!element.has_game()) *element.mutable_game() = game;  // still gives it its name and picture
      element.clear_op();
    }
    qInfo("TheLobbyProvider: %s game type %s (%s due to remote configuration.", isTester ? "enabling" : "disabling",
          TypeName(game.game_type()).c_str(), game.internal_id().c_str());
  }
}

bool TheLobbyProvider::IsClosed(const liveops_api::Game& game) const {
  CustomLobby lobby;
  *lobby.add_set()->mutable_op()->mutable_open_game()->mutable_game() = game;
  ApplyRemoteDisabledGames(lobby);
  return !lobby.set(0).has_op();
}

void TheLobbyProvider::ApplyLockedGames(CustomLobby& lobby) const {
  const auto& answer = Get<login::KlavionService>().LobbyResponse;
  if (!answer) return;
  const auto shortcuts = GetKlavionShortcuts();
  for (auto& element : *lobby.mutable_set()) {
    if (element.game().game_type() != liveops_api::GAME_TYPE_SLOTS) continue;
    const auto id = NumberIn(element.game().internal_id());
    for (const auto& machine : answer->Games)
      if (id == machine.ID)
        for (const auto& shortcut : shortcuts)
          if (shortcut.op().open_game().game().internal_id() == std::to_string(machine.GameId)) element = shortcut;
  }
}

}  // namespace portal
