#include "jogodobicho/state.h"

#include <algorithm>

#include "rules/jogodobicho_bets.h"

namespace jogodobicho {

// Where a room names none.
constexpr std::array<int64_t, 14> UsualStakes = {10,    25,     100,    250,     500,     1'000,   2'500,
                                                 5'000, 10'000, 50'000, 100'000, 250'000, 500'000, 1'000'000};
constexpr size_t ShownWinners = 3, Visible = 8;

template <class Event>
const std::string& IdIn(const Event& event) {
  return event.has_animal() ? event.animal().id() : event.advanced().id();
}

State::State(std::string me, const MatchSnapshot& match) : Me(std::move(me)) { Read(match); }
void State::Keep(const State& before) {
  Own = before.Own;
  if (!Match.empty() && Match == before.Match) Bets = before.Bets;
}

void State::Read(const MatchSnapshot& match) {
  Match = match.id();
  std::vector<std::string> gone;
  for (const auto& [player, _] : Cash)
    if (std::ranges::none_of(match.players(), [&](const Player& one) { return one.id() == player; }))
      gone.push_back(player);
  for (const auto& player : gone) Unseat(player);
  for (const auto& player : match.players()) Seat(player);
  IsBetting = match.is_betting_time();
  Jackpot = int64_t(match.pot().amount());
  IsHot = match.pot().is_active();
  Settings.Is = match.match_settings();
  Seconds.Is = double(match.betting_time_left().seconds()) + match.betting_time_left().nanos() / 1e9;
  if (Seconds.Is > 0) return;
  // Without it, from when the next match starts.
  const auto& settings = match.match_settings();
  const double next = double(match.seconds_next_match_will_start_in().seconds());
  const double bets = double(settings.bet_time().seconds() + settings.ready_wait().seconds());
  const double draws = double(settings.total_match_duration().seconds()) - bets;
  IsBetting = next > draws;
  Seconds.Is = IsBetting ? next - draws : next + bets;
}

void State::Seat(const Player& player) {
  if (player.id().empty()) return;
  const bool isNew = !Cash.contains(player.id());
  Cash[player.id()] = player.id() == Me ? 0 : int64_t(player.cash());
  if (!isNew) return;
  auto& slots = Slots.Is;
  const auto free = std::ranges::find(slots, std::string());
  if (free == slots.end())
    slots.push_back(player.id());
  else
    *free = player.id();
}

// What is left need not be told.
void State::Change(const Player& player, int64_t by) {
  const auto known = Cash.find(player.id());
  if (player.cash() > 0 || known == Cash.end())
    Seat(player);
  else if (player.id() != Me)
    known->second = std::max<int64_t>(0, known->second + by);
}

void State::Unseat(const std::string& player) {
  Cash.erase(player);
  std::ranges::replace(Slots.Is, player, std::string());
  if (player == Me) Bets.clear();
}

void State::Take(const MatchCreatedEvent& event) {
  Match = event.match_id();
  IsBetting = true;
  Draws = {};
  Bets.clear();
  Won.Is.clear();
  IsCounted.Is = false;
}

void State::Take(const PlayerCashChargedEvent& event) {
  Change(event.player(), -int64_t(event.amount()));
  if (IsMine(event.player())) Charged.Is = int64_t(event.amount());
}

void State::Take(const PlacedBetEvent& event) {
  const std::string& id = IdIn(event);
  const auto own = Own.Is->find(id);
  const bool isOwn = own != Own.Is->end();
  if (event.player().id() != Me && !(event.player().id().empty() && isOwn)) return;
  const int64_t charged = std::exchange(Charged.Is, 0);
  Bets[id] = {rules::jogodobicho::BetIn(event), charged || !isOwn ? charged : own->second.Stake};
}

void State::Take(const DrawResultEvent& event) {
  if (event.position() < 1 || event.position() > int(Draws.size()) || event.value() < 0 || event.value() > 9999) return;
  Draws[size_t(event.position()) - 1] = event.value();
}

void State::Take(const BetsResultsEvent& event) {
  IsCounted.Is = true;
  for (const auto& result : event.results()) {
    const std::string& id = IdIn(result);
    if (const auto own = Own.Is->find(id); own != Own.Is->end()) Bets.insert(*own);  // its own event may have got lost
    auto found = Bets.find(id);
    if (id.empty()) {  // then by what it says
      const auto is = rules::jogodobicho::BetIn(result);
      found = std::ranges::find_if(Bets, [&](const auto& bet) { return bet.second.Is == is; });
    }
    if (found != Bets.end()) found->second.Prize = std::max(found->second.Prize, int64_t(result.amount()));
  }
}

void State::Take(const JackpotUpdatedEvent& event) {
  Jackpot = int64_t(event.amount());
  IsHot = event.is_active();
}

void State::Take(const MatchLeaderBoardEvent& event) {
  Won.Is.clear();
  for (const auto& winner : event.top_winners()) Won.Is.emplace_back(winner.player_id(), int64_t(winner.amount()));
}

State::Times State::TimesOf() const {
  const auto& is = Settings.Is;
  const bool isTold = is.has_first_draw_wait() && is.has_between_draw_wait() && is.has_bet_time() &&
                      is.has_ready_wait() && is.has_total_match_duration() && is.has_time_before_idle();
  if (!isTold) return {};
  return {double(is.bet_time().seconds()), double(is.ready_wait().seconds()),
          double(is.total_match_duration().seconds())};
}
std::vector<int64_t> State::Stakes() const {
  const auto& is = Settings.Is;
  std::vector<int64_t> stakes(is.possible_bets().begin(), is.possible_bets().end());
  if (stakes.empty()) stakes.assign(UsualStakes.begin(), UsualStakes.end());
  std::erase_if(stakes, [&](int64_t stake) { return stake < is.bet_minimum(); });
  if (is.bet_limit() > 0) std::erase_if(stakes, [&](int64_t stake) { return stake > is.bet_limit(); });
  return stakes;
}

int64_t State::PrizeInAll() const {
  int64_t sum = 0;
  for (const auto& [_, bet] : Bets) sum += bet.Prize;
  return sum;
}

// Those who have won and cannot be seen change places with those on top, until the match is over.
std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats(1);
  const auto wonBy = [this](const std::string& player) {
    const auto found = std::ranges::find(Won.Is, player, &std::pair<std::string, int64_t>::first);
    return found == Won.Is.end() ? 0 : found->second;
  };
  seats[0] = {.Player = Cash.contains(Me) ? Me : std::string(),
              .PointsPicture = "chip-gold",
              .HasWallet = true,
              .Won = wonBy(Me)};
  for (size_t slot = 0; slot < Slots.Is.size(); ++slot) {
    const auto& player = Slots.Is[slot];
    if (player == Me) seats[0].Position = uint32_t(slot);
    if (player == Me || player.empty()) continue;
    seats.push_back({.Player = player,
                     .Position = uint32_t(slot),
                     .Points = Cash.at(player),
                     .PointsPicture = "chip-gold",
                     .Won = wonBy(player)});
  }
  size_t top = 1, shown = 0;
  for (const auto& [winner, _] : Won.Is) {
    const auto at = std::ranges::find(seats, winner, &tables::SeatFacts::Player);
    if (winner == Me || at == seats.end() || ++shown > ShownWinners) continue;
    while (top < seats.size() && seats[top].Won > 0) ++top;
    if (size_t(at - seats.begin()) > Visible && top < Visible) std::swap(*at, seats[top]);
  }
  return seats;
}

}  // namespace jogodobicho
