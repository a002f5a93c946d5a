#include "roulette/state.h"

#include <algorithm>
#include <numeric>

#include "rules/roulette_bets.h"

namespace roulette {

namespace {
constexpr std::array Hues = {"#2F8BEF", "#F04A5E", "#9A5BEA", "#27B872"};
constexpr std::array Chips = {"blue", "red", "violet", "green"};  // the same, as pictures call them
}  // namespace

int64_t SumOf(const Stakes& stakes) {
  return std::accumulate(stakes.begin(), stakes.end(), int64_t(0),
                         [](int64_t sum, const auto& stake) { return sum + stake.second; });
}

State::State(std::string me, const SyncView& table) : Me(std::move(me)) {
  // No other phase has a name that holds everywhere. Here, whoever comes back after a round is told once more who won.
  if (table.phase() == "Betting") Is = Stage::Betting;
  IsPaid.Is = table.phase() == "Paid";
  Seconds.Is = double(table.next_phase_time()) / 1000;
  for (const auto& player : table.players()) Seat(player);
  for (const auto& [player, _] : table.player_bets_amount()) Seat(player);
  for (const auto& [player, bets] : table.player_bets())
    for (const auto& bet : bets.player_bets())
      if (const int spot = rules::roulette::SpotOf(bet); spot >= 0 && bet.amount() > 0)
        Bets[player][spot] += int64_t(bet.amount());
  IsIn = table.player_bets_amount().contains(Me);
}

void State::Seat(const std::string& player) {
  if (player.empty() || !Players.insert(player).second) return;
  auto& slots = Slots.Is;
  const auto free = std::ranges::find(slots, std::string());
  if (free == slots.end())
    slots.push_back(player);
  else
    *free = player;
}

void State::Take(const LeftEvent& event) {
  Players.erase(event.player_id());
  Bets.erase(event.player_id());
  std::ranges::replace(Slots.Is, event.player_id(), std::string());
  if (event.player_id() == Me) IsIn = false;
}

void State::Take(const MatchCreatedEvent& event) {
  Is = Stage::Betting;
  Seconds.Is = double(event.betting_window_time());
  IsIn = Players.contains(Me);
  Number = -1;
  Bets.clear();
  Won.clear();
  IsPaid.Is = false;
  ++Round.Is;
}

void State::Change(const std::string& player, const Stakes& by) {
  auto& stakes = Bets[player];
  for (const auto& [spot, chips] : by)
    if ((stakes[spot] += chips) <= 0) stakes.erase(spot);  // never more than their own
  if (stakes.empty()) Bets.erase(player);
  if (player == Me) Echoes.Is.push_back(by);
}

void State::Take(const PlayerBetEvent& event) {
  Stakes laid;
  for (const auto& bet : event.bet())
    if (const int spot = rules::roulette::SpotOf(bet); spot >= 0) laid[spot] += int64_t(bet.amount());
  Change(event.player_id(), laid);
  IsIn |= event.player_id() == Me;
}

void State::Take(const PlayerDeletedBetEvent& event) {
  Stakes taken;
  for (const auto& bet : event.bet())
    if (const int spot = rules::roulette::SpotOf(bet); spot >= 0) taken[spot] -= event.bet_amount();
  Change(event.player_id(), taken);
}

void State::Take(const PlayerDeletedAllBetEvent& event) {
  Stakes taken;
  for (const auto& [spot, chips] : StakesOf(event.player_id())) taken[spot] = -chips;
  Change(event.player_id(), taken);
}

void State::Take(const MatchWheeledEvent& event) {
  if (event.wheel_result() < 0 || event.wheel_result() >= rules::roulette::Pockets) return;
  Is = Stage::Wheeling;
  Seconds.Is = double(event.wheeling_window_time());
  Number = event.wheel_result();
}

void State::Take(const PlayerWonBetEvent& event) {
  IsPaid.Is = true;
  Won.clear();
  for (const auto& win : event.player_win()) Won[win.player_id()] = win.bet_amount();
}

int64_t State::Spent(const PlayerWonBetEvent& event) const {
  if (IsPaid.Is) return 0;  // it is told once more, after a snapshot
  const auto mine = std::ranges::find(event.player_win(), Me, &PlayerWin::player_id);
  return mine == event.player_win().end() ? 0 : -mine->bet_amount();
}

Stakes State::StakesOf(const std::string& player) const { return Bets.contains(player) ? Bets.at(player) : Stakes(); }

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats(1);
  seats[0] = {.Player = Players.contains(Me) ? Me : std::string(),
              .PointsPicture = "chip-gold",
              .HasWallet = true,
              .Won = WonBy(Me)};
  for (size_t slot = 0; slot < Slots.Is.size(); ++slot) {
    const auto& player = Slots.Is[slot];
    if (player == Me) seats[0].Position = uint32_t(slot);
    if (player == Me || player.empty()) continue;
    const int64_t stake = SumOf(StakesOf(player));
    seats.push_back({.Player = player,
                     .Position = uint32_t(slot),
                     .Color = Hues[slot % Hues.size()],
                     .Points = stake > 0 ? std::optional(stake) : std::nullopt,
                     .PointsPicture = "blank-" + ChipOf(player),  // as they lie on the board
                     .Won = WonBy(player)});
  }
  return seats;
}

std::string State::ChipOf(const std::string& player) const {
  const auto slot = size_t(std::ranges::find(Slots.Is, player) - Slots.Is.begin());
  return player == Me ? "gold" : Chips[slot % Chips.size()];
}

tables::TurnFacts State::Turn() const {
  return MayPlay() ? tables::TurnFacts{{Me}, Seconds.Is, true} : tables::TurnFacts();
}

}  // namespace roulette
