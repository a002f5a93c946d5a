#include "localportal/tables/game.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <algorithm>

namespace localportal {

constexpr double SecondsIfAsleep = 10;

std::unique_ptr<google::protobuf::Message> Unpacked(const Any& any) {
  const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(
      any.type_url().substr(any.type_url().rfind('/') + 1));
  if (!type) return nullptr;
  std::unique_ptr<google::protobuf::Message> message(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
  return message->ParseFromString(any.value()) ? std::move(message) : nullptr;
}

void Effects::TellEach(const std::function<Any(int viewer)>& make) {
  if (m_isDropped) return;
  Effect effect;
  for (int viewer = Nobody; viewer < m_seats; ++viewer) {
    effect.Seen.push_back(make(viewer));
    if (Inspect && !effect.Seen.back().type_url().empty()) Inspect(viewer, effect.Seen.back());
  }
  List.push_back(std::move(effect));
}

void Effects::Pay(int seat, int64_t chips, std::function<Any(int64_t balance)> told) {
  Effect effect{Kind::Pay, seat};
  effect.Chips = chips;
  effect.Told = std::move(told);
  List.push_back(std::move(effect));
}

void Game::GatherFor(const Deal& deal) {
  m_deal = deal;
  m_turn = {};
  m_isWaiting = true;
  m_left.clear();
  Gather();
}

void Game::StartFor(const Deal& deal, Effects& effects) {
  m_deal = deal;
  m_chance = rules::Chance(deal.Seed);
  m_isWaiting = false;
  m_left.clear();
  m_lastTurns.clear();
  Start(effects);
}

void Game::Seat(int seat, const Sitter& who, Effects& effects) {
  m_deal.Seats.at(size_t(seat)) = who;
  if (m_isWaiting) Gather();
  Came(seat, effects);
}

void Game::Unseat(int seat, Effects& effects) {
  const Sitter who = m_deal.Seats.at(size_t(seat));
  if (m_isWaiting || IsOpen()) m_deal.Seats[size_t(seat)] = {};
  if (IsOpen()) std::erase(m_turn.MayMove, seat);
  if (!m_isWaiting && !IsOpen()) m_left.insert(seat);
  if (m_isWaiting) Gather();
  Left(seat, who, effects);
}

bool Game::MayBegin(const std::vector<bool>& areReady) const {
  return std::all_of(areReady.begin(), areReady.end(), [](bool isReady) { return isReady; });
}

Answer<std::string> Game::Play(int seat, const Any& move, Effects& effects) {
  const Turn turn = m_turn;
  const auto answer = Move(seat, move, effects);
  if (!answer.Refused()) Note(seat, turn, false);
  return answer;
}

void Game::LetTimeRunOut(int seat, Effects& effects) {
  Note(seat, m_turn, true);
  TimeRanOut(seat, effects);
}

// What comes first in a turn counts: what follows in a missed one is played for them. Apps say by themselves that their
// players are ready.
void Game::Note(int seat, const Turn& turn, bool isMissed) {
  if (turn.IsAside || !std::ranges::count(turn.Seats, seat)) return;
  if (auto& last = m_lastTurns[seat]; last.Number != turn.Number) last = {turn.Number, isMissed};
}

double Game::SecondsFor(int seat, double usual) const {
  const auto last = m_lastTurns.find(seat);
  return last != m_lastTurns.end() && last->second.IsMissed ? std::min(usual, SecondsIfAsleep) : usual;
}

void Game::Ask(int seat, double seconds, double least, double most) {
  m_turn = {{seat}, {}, seconds, least, most, ++m_turns, false};
}

void Game::AskAside(std::vector<int> seats, double seconds, double least, double most) {
  m_turn = {std::move(seats), {}, seconds, least, most, ++m_turns, false, true};
}

void Game::Allow(std::vector<int> seats, double seconds, double least, double most) {
  m_turn = {{}, std::move(seats), seconds, least, most, ++m_turns, false};
}

bool Game::HasDone(int seat) {
  std::erase(m_turn.Seats, seat);
  return m_turn.Seats.empty();
}

bool Game::IsInTurn(int seat) const { return std::ranges::count(m_turn.Seats, seat) > 0; }

int Game::SeatOf(const std::string& player) const {
  const auto found = std::ranges::find(m_deal.Seats, player, &Sitter::Player);
  return player.empty() || found == m_deal.Seats.end() ? Effects::Nobody : int(found - m_deal.Seats.begin());
}

std::vector<int> Game::TakenSeats() const {
  std::vector<int> seats;
  for (size_t seat = 0; seat < m_deal.Seats.size(); ++seat)
    if (!m_deal.Seats[seat].Player.empty()) seats.push_back(int(seat));
  return seats;
}

int Game::WinnerFor(int first, const std::function<int64_t(int side)>& standing) const {
  auto staying = TakenSeats();
  std::erase_if(staying, [this](int seat) { return HasLeft(seat); });
  if (staying.empty() || std::ranges::count(staying, first, [this](int seat) { return SideOf(seat); })) return first;
  return SideOf(*std::ranges::max_element(staying, {}, [&](int seat) { return standing(SideOf(seat)); }));
}

google::protobuf::Timestamp Game::StartedAt() const {
  google::protobuf::Timestamp time;
  time.set_seconds(m_deal.Began ? m_deal.Began : YearOne);
  return time;
}

}  // namespace localportal
