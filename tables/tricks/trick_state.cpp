#include "tables/tricks/trick_state.h"

#include <algorithm>

namespace tables {

bool TrickState::MayPlay(const rules::Card& card) const {
  return MayPlay() && std::ranges::count(Playable ? *Playable : Hand, card) > 0;
}

std::string TrickState::SideOf(const std::string& player) const {
  if (!InPairs) return player;
  const auto team = Teams.find(player);
  return team == Teams.end() ? std::string() : team->second;
}

std::string TrickState::SideNamed(const std::string& name) const {
  const bool isTeam = std::ranges::any_of(Teams, [&](const auto& one) { return one.second == name; });
  return isTeam ? name : SideOf(name);
}

std::vector<std::string> TrickState::PlayersOf(const std::string& side) const {
  std::vector<std::string> players;
  for (const auto& [_, player] : Players)
    if (SideOf(player) == side) players.push_back(player);
  std::ranges::stable_partition(players, [this](const std::string& player) { return player == Me; });
  return players;
}

std::vector<std::string> TrickState::SidesAround() const {
  std::vector<std::string> sides;
  for (const int position : Around())
    if (const auto player = Players.find(position); player != Players.end())
      if (const auto side = SideOf(player->second); !std::ranges::count(sides, side)) sides.push_back(side);
  return sides;
}

int64_t TrickState::TotalOf(const std::string& side) const {
  const auto total = Totals.find(side);
  return total == Totals.end() ? 0 : total->second;
}

std::vector<int> TrickState::Around() const {
  auto order = rules::tricks::Order(SeatCount, InPairs);
  if (!IsClockwise) std::ranges::reverse(order);
  const auto mine = std::ranges::find_if(order, [this](int position) {
    const auto found = Players.find(position);
    return found != Players.end() && found->second == Me;
  });
  // Who only watches sits where the first one does.
  std::rotate(order.begin(), mine == order.end() ? std::ranges::find(order, 0) : mine, order.end());
  return order;
}

int TrickState::SeatOf(const std::string& player) const {
  const auto around = Around();
  for (size_t seat = 0; seat < around.size(); ++seat)
    if (const auto found = Players.find(around[seat]); found != Players.end() && found->second == player)
      return int(seat);
  return -1;
}

std::vector<SeatFacts> TrickState::Seats() const {
  std::vector<SeatFacts> seats;
  const auto around = Around();
  for (const int position : around) {
    SeatFacts facts{.Position = uint32_t(position)};
    if (InPairs) facts.Side = position / 2 == around.front() / 2 ? Side::Ally : Side::Rival;
    if (const auto player = Players.find(position); player != Players.end()) facts.Player = player->second;
    facts.HasLeft = Gone.contains(facts.Player);
    seats.push_back(facts);
  }
  return seats;
}

std::vector<SideFacts> TrickState::Sides() const {
  std::vector<SideFacts> sides;
  if (InPairs && Is != Stage::Waiting)
    for (const auto& side : SidesAround()) sides.push_back({PlayersOf(side), TotalOf(side), Target});
  return sides;
}

TurnFacts TrickState::Turn() const {
  if (Is != Stage::Playing || InTurn.empty()) return {};
  return {{InTurn}, Seconds.Is};
}

std::optional<EndFacts> TrickState::End() const {
  if (Is != Stage::Ended || Winner.empty()) return std::nullopt;
  const auto winners = PlayersOf(Winner);
  EndFacts facts{.Winners = winners,
                 .Prize = Paid.PrizeOf(winners, Me, Chips / int64_t(std::max<size_t>(1, winners.size())))};
  if (const auto sides = SidesAround(); sides.size() == 2)
    for (const auto& side : sides) facts.Result.push_back({PlayersOf(side), TotalOf(side)});
  return facts;
}

// ---- What happens

void TrickState::Sit(int position, const std::string& player) {
  if (Is == Stage::Waiting && position >= 0 && position < SeatCount) Players[position] = player;
}
// Whoever leaves a running match keeps the seat: the portal plays on there.
void TrickState::Leave(const std::string& player) {
  if (Is != Stage::Waiting)
    Gone.insert(player);
  else
    std::erase_if(Players, [&](const auto& one) { return one.second == player; });
}

void TrickState::ClearRound() {
  Is = Stage::Playing;
  Held.clear();
  InTurn.clear();
  Hand.clear();
  Playable.reset();
  Lying.clear();
  Last = {};
  LastWinner = {};
  Known = {};
}

void TrickState::TakeCard(const std::string& player, const std::optional<rules::Card>& card) {
  ++Held[player];
  if (player == Me && card) Hand.push_back(*card);
}

void TrickState::Lay(const Play& play) {
  Lying.push_back(play);
  --Held[play.Player];
  Known.Is.erase(play.Is);
  InTurn.clear();
  if (play.Player != Me) return;
  rules::TakeOut(Hand, {play.Is});
  Playable.reset();
}

void TrickState::EndTrick(const std::string& winner) {
  Last = {std::exchange(Lying, {})};
  LastWinner = {winner};
}

void TrickState::EndWithBestOf(const std::map<std::string, int64_t>& results) {
  const auto best = std::ranges::max_element(results, {}, [](const auto& one) { return one.second; });
  EndMatch(best == results.end() ? std::string() : best->first);
}
void TrickState::EndMatch(const std::string& winner) {
  Is = Stage::Ended;
  InTurn.clear();
  Winner = winner;
}

}  // namespace tables
