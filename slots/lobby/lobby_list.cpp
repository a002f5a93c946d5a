#include "slots/lobby/lobby_list.h"

#include <algorithm>

#include "portal/lobby/the_lobby_provider.h"

namespace slots {
namespace {

constexpr int32_t Hidden = 3;  // a type of machine

// Machines on which a mission is played stand in its map.
bool IsInMission(const GetLobby::Answer& lobby, const login::SlotsGame& game) {
  return std::ranges::any_of(lobby.EventSets, [&](const EventSet& set) {
    return std::ranges::count(set.EventItems, std::to_string(game.ID), &EventSet::Item::Response) > 0;
  });
}

LobbyEntry MissionOf(const EventSet& set) {
  LobbyEntry entry{LobbyEntry::Mission, {}};
  entry.Game.ID = -1;
  entry.Game.GameId = set.EventSetId;
  entry.Game.Name = set.Name;
  entry.Game.IsMission = entry.Game.IsOpen = entry.Game.Featured = true;
  entry.Game.FeaturedTimer = set.MinutesToExpire * 60;
  return entry;
}

}  // namespace

std::vector<LobbyEntry> LobbyEntries(const GetLobby::Answer& lobby, bool isForGift, const std::set<int>& closed) {
  std::vector<LobbyEntry> entries;
  if (!isForGift)
    for (const auto& set : lobby.EventSets)
      if (!set.IsEventCompleted && set.MinutesToExpire > 0) entries.push_back(MissionOf(set));
  for (const auto& game : lobby.Games)
    if (game.Type != Hidden && !IsInMission(lobby, game) && (!isForGift || game.AvailableForFSGifts))
      entries.push_back({closed.contains(game.GameId) ? LobbyEntry::Soon : LobbyEntry::Machine, game});
  while (entries.empty() || entries.size() % EntriesPerPage) entries.push_back({LobbyEntry::Soon, {}});
  return entries;
}

std::set<int> ClosedMachines() {
  const auto& provider = engine::App::Current().Get<portal::TheLobbyProvider>();
  const auto machines = provider.GetKlavionShortcuts();
  portal::liveops_api::CustomLobby shown;
  shown.mutable_set()->Assign(machines.begin(), machines.end());
  provider.ApplyRemoteDisabledGames(shown);
  std::set<int> closed;
  for (int i = 0; i < shown.set_size(); ++i)
    if (!shown.set(i).has_op())
      closed.insert(std::atoi(machines[size_t(i)].op().open_game().game().internal_id().c_str()));
  return closed;
}

}  // namespace slots
