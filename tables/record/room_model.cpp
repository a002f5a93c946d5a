#include "tables/record/room_model.h"

#include <algorithm>
#include <map>

#include "net/any.h"
#include "quillongames/api/game/buraco/buraco.pb.h"
#include "quillongames/api/game/poker/poker.pb.h"
#include "quillongames/api/game/roulette/roulette.pb.h"

namespace tables {

namespace {

constexpr uint32_t RouletteChairs = 9;

}  // namespace

RoomModel RoomOf(const quillongames::api::game::Setting& setting) {
  return {.Id = setting.setting_id(),
          .Name = setting.name(),
          .Description = setting.description(),
          .Picture = setting.image_url(),
          .Players = setting.group_size()};
}

// ---- Filters

RoomFilters::RoomFilters(std::vector<RoomFilter> filters)
    : m_filters(std::move(filters)), m_isOn(m_filters.size(), false) {
  for (size_t i = 0; i < m_filters.size(); ++i)
    if (m_filters[i].IsOneOf && (i == 0 || m_filters[i - 1].Group != m_filters[i].Group)) m_isOn[i] = true;
}

void RoomFilters::Toggle(size_t filter) {
  if (!m_filters[filter].IsOneOf) {
    m_isOn[filter] = !m_isOn[filter];
    return;
  }
  for (size_t i = 0; i < m_filters.size(); ++i)
    if (m_filters[i].Group == m_filters[filter].Group) m_isOn[i] = i == filter;
}

bool RoomFilters::Passes(const RoomModel& room) const {
  if (room.ChipsAccess < m_leastAccess) return false;
  struct Group {
    int Filters = 0, On = 0;
    bool Passes = false;  // one of those that are on
  };
  std::map<int, Group> groups;
  for (size_t i = 0; i < m_filters.size(); ++i) {
    auto& group = groups[m_filters[i].Group];
    ++group.Filters;
    if (!m_isOn[i]) continue;
    ++group.On;
    group.Passes |= m_filters[i].Passes(room);
  }
  // Whoever wants both nine and five chairs doesn't care for their number.
  return std::ranges::all_of(groups, [](const auto& one) {
    const auto& group = one.second;
    return group.Passes || group.On == 0 || (group.Filters > 1 && group.On == group.Filters);
  });
}

std::vector<RoomModel> RoomFilters::Apply(const std::vector<RoomModel>& rooms) const {
  std::vector<RoomModel> shown;
  std::copy_if(rooms.begin(), rooms.end(), std::back_inserter(shown),
               [this](const auto& room) { return Passes(room); });
  std::ranges::stable_sort(shown, {}, &RoomModel::BigBlind);
  // Without filters there is no button for the order either: then each room keeps its place.
  if (m_filters.empty() || shown.empty() || shown.back().BigBlind) return shown;
  std::stable_sort(shown.begin(), shown.end(), [this](const auto& one, const auto& other) {
    return m_isAscending ? one.Players < other.Players : one.Players > other.Players;
  });
  return shown;
}

// ---- Games

void ReadRouletteRoom(RoomModel& room, const google::protobuf::Any&) { room.Chairs = RouletteChairs; }

void ReadBuracoRoom(RoomModel& room, const google::protobuf::Any& configuration) {
  const auto options = net::ConvertFromAny<quillongames::api::game::buraco::Options>(configuration);
  if (!options) return;
  room.ChipsAccess = options->bet();
  room.Mode = int(options->mode());
  room.TeamSize = int(options->team_size());
  room.Chairs = 2 * options->team_size();
}

void ReadPokerRoom(RoomModel& room, const google::protobuf::Any& configuration) {
  const auto options = net::ConvertFromAny<quillongames::api::game::poker::MatchSettings>(configuration);
  if (!options) return;
  room.ChipsAccess = options->access_amount();
  room.Chairs = options->max_players();
  room.BigBlind = options->big_blind_amount();
  room.BetLimit = options->bet_limit();
  room.IsPrivate = options->private_();
}

std::vector<RoomFilter> BuracoRoomFilters() {
  const auto hasTeams = [](int size) { return [size](const RoomModel& room) { return room.TeamSize == size; }; };
  const auto isPlayed = [](int mode) { return [mode](const RoomModel& room) { return room.Mode == mode; }; };
  return {{"lock-simple", "FILTER_PRIVATE", [](const RoomModel& room) { return room.IsPrivate; }, 0},
          {"user", "FILTER_SINGLE", hasTeams(1), 1},
          {"users", "FILTER_PAIRS", hasTeams(2), 1},
          {"", "FILTER_OPEN", isPlayed(1), 2, true},
          {"", "FILTER_OPEN_DIRTY", isPlayed(3), 2, true},
          {"", "FILTER_CLOSED", isPlayed(4), 2, true},
          {"", "FILTER_NTCR", isPlayed(5), 2, true},
          {"", "FILTER_CLOSED_DIRTY", isPlayed(6), 2, true}};
}

std::vector<RoomFilter> PokerRoomFilters() {
  const auto hasChairs = [](uint32_t chairs) {
    return [chairs](const RoomModel& room) { return room.Chairs == chairs; };
  };
  return {{"lock-simple", "FILTER_PRIVATE", [](const RoomModel& room) { return room.IsPrivate; }, 0},
          {"users-three", "FILTER_NINE", hasChairs(9), 1},
          {"users", "FILTER_FIVE", hasChairs(5), 1}};
}

}  // namespace tables
