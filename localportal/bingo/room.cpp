#include "localportal/bingo/room.h"

#include <algorithm>
#include <numeric>
#include <random>

#include "localportal/bingo/hall.h"
#include "localportal/people/residents.h"

namespace localportal {

using namespace rules::bingo;

constexpr int MostCards = 24;
constexpr double PrizeRest = 3;

BingoRoom::BingoRoom(Portal& portal, BingoHall& hall, Kind kind)
    : m_portal(portal), m_hall(hall), m_kind(std::move(kind)), m_chance(std::random_device()()) {
  Live();
}

engine::Routine BingoRoom::Live() {
  const double tempo = m_kind.Scheme == "turbo" ? 0.8 : 1.5, pause = m_kind.Scheme == "express" ? 7 : 13;
  while (true) {
    Invite();
    m_nextAt = engine::Loop::Current().RealTime() + pause;
    TellAll([&](int64_t) { return NextMatchStatusUpdated{int64_t(pause)}; });
    co_await engine::RealSeconds(pause);
    Begin();
    while (m_given < m_wins.size()) {
      co_await engine::RealSeconds(tempo);
      Call();
      if (int(m_called) < m_wins[m_given].Ball) continue;
      while (!Give(m_wins[m_given])) co_await engine::RealSeconds(1);
      co_await engine::RealSeconds(PrizeRest);
    }
    End();
  }
}

void BingoRoom::Invite() {
  m_regulars.clear();
  for (int i = m_hall.LeastRegulars + m_chance.Below(m_hall.LeastRegulars + 1); i > 0; --i)
    m_regulars.push_back({.id = "regular" + std::to_string(i), .name = "Player " + std::to_string(i)});
  TellAll([this](int64_t) { return People(); });
}

// Residents are few, and tables need them too: some come when a player does, and go with the last one.
void BingoRoom::KeepCompany() {
  auto& residents = m_portal.Get<Residents>();
  while (!m_present.empty() && m_company.size() < 3) {
    const auto* one = residents.Next();
    if (!one || !residents.Go(one->Id, {.Game = "bingo", .Table = m_kind.Id, .Room = m_kind.Name})) break;
    m_company.push_back({.id = one->IdText(), .name = one->Username});
  }
  if (!m_present.empty()) return;
  for (const auto& one : m_company) residents.Leave(std::atoll(one.id.c_str()), m_kind.Id);
  m_company.clear();
}

void BingoRoom::Begin() {
  m_cards.clear();
  for (auto& [player, offer] : m_offers) {
    std::erase_if(offer, [](const Card& card) { return !card.purchased; });
    if (!offer.empty()) m_cards[player] = std::move(offer);
  }
  m_offers.clear();

  std::vector<Ticket> tickets;
  for (const auto& [player, cards] : m_cards)
    for (const auto& card : cards) tickets.push_back({Told(player), player, &card.numbers});
  for (const auto* company : {&m_regulars, &m_company})
    for (const auto& one : *company)
      for (int i = m_chance.Below(12); i >= 0; --i)
        tickets.push_back({one, 0, &m_hall.AnyStrip(m_chance)[size_t(i % 6)]});
  m_takings = int64_t(tickets.size()) * m_kind.Price;

  m_balls.resize(90);
  std::iota(m_balls.begin(), m_balls.end(), 1);
  m_chance.Shuffle(m_balls);
  m_called = m_given = 0;
  m_wins.clear();
  const Calls calls(m_balls);
  int ball = 0;
  for (const Goal goal : {Goal::Line, Goal::DoubleLine, Goal::Bingo}) {
    std::vector<int> at;
    for (const auto& ticket : tickets) at.push_back(calls.Completes(*ticket.Numbers, goal));
    ball = std::max(ball + 1, *std::min_element(at.begin(), at.end()));  // one prize a ball
    Win win{goal, ball, {}};
    for (size_t i = 0; i < tickets.size(); ++i)
      if (at[i] <= ball) win.Tickets.push_back(tickets[i]);
    m_wins.push_back(std::move(win));
  }

  m_board = {.id = m_kind.Id, .numberOfPlayers = int(m_regulars.size() + m_company.size() + m_cards.size())};
  for (const auto& win : m_wins) m_board.prizes.push_back({NameOf(win.For), Reward(win.For)});

  const std::string match = m_hall.MatchId(*this);
  for (const auto& [player, cards] : m_cards)
    if (m_present.count(player)) m_hall.Tell(player, Started{match, cards});
  TellAll([this](int64_t player) { return BoardFor(player); });
  TellAll([this](int64_t player) { return ShopFor(player); });
}

void BingoRoom::Call() {
  const NumberCalled ball{int(m_called) + 1, m_balls[m_called], m_kind.Id};
  ++m_called;
  TellAll([&](int64_t) { return ball; });
}

bool BingoRoom::Give(const Win& win) {
  const int64_t each = Reward(win.For) / int64_t(win.Tickets.size());
  PrizeCalled told{.id = m_kind.Id, .prize = {NameOf(win.For), Reward(win.For)}};
  std::map<int64_t, int64_t> prizes;
  for (const auto& ticket : win.Tickets) {
    if (told.winners.empty() || told.winners.back().id != ticket.Who.id) {
      told.winners.push_back(ticket.Who);
      told.playersPrizeInfo.emplace_back();
    }
    auto& share = told.playersPrizeInfo.back();
    share.reward += each;
    ++share.winningCards;
    if (ticket.Account) prizes[ticket.Account] += each;
  }
  std::map<int64_t, int64_t> balances;
  try {
    balances = m_hall.Bank().Pay(prizes, win.For == Goal::Bingo ? m_hall.MatchId(*this) : std::string());
  } catch (const std::exception&) {
    return false;  // nobody has been paid or told
  }
  ++m_given;
  TellAll([&](int64_t) { return told; });
  for (const auto& [player, balance] : balances) m_hall.Tell(player, MoneyUpdate{.totalReward = balance});
  return true;
}

void BingoRoom::End() {
  const Ended ended{m_hall.MatchId(*this)};
  ++m_played;
  m_called = m_given = 0;
  m_cards.clear();
  m_wins.clear();
  TellAll([&](int64_t) { return ended; });
}

void BingoRoom::Come(int64_t player) {
  m_present.insert(player);
  KeepCompany();
  for (const auto& frame : Welcome(player)) m_hall.Send(player, frame);
  TellAll([this](int64_t) { return People(); });
}

void BingoRoom::Go(int64_t player) {
  if (!m_present.erase(player)) return;
  KeepCompany();
  TellAll([this](int64_t) { return People(); });
}

bool BingoRoom::HasCardsOf(int64_t player) const {
  const auto offer = m_offers.find(player);
  return m_cards.contains(player) || (offer != m_offers.end() && std::ranges::any_of(offer->second, &Card::purchased));
}

std::vector<std::string> BingoRoom::Welcome(int64_t player) {
  std::vector<std::string> frames{
      ToFrame(Joined{m_kind.Id, {m_kind.Id, m_kind.Name, {MostCards, m_kind.Scheme, m_kind.Price}}}),
      ToFrame(ShopFor(player)), ToFrame(People()), ToFrame(BoardFor(player))};
  if (m_wins.empty()) {
    const double left = m_nextAt - engine::Loop::Current().RealTime();
    frames.push_back(ToFrame(NextMatchStatusUpdated{int64_t(left + 0.5)}));
    return frames;
  }
  Updated now{.roomId = m_kind.Id, .matchId = m_hall.MatchId(*this)};
  if (const auto mine = m_cards.find(player); mine != m_cards.end()) now.cards = mine->second;
  now.calledNumbers.assign(m_balls.begin(), m_balls.begin() + long(m_called));
  for (size_t i = 0; i < m_given; ++i) {
    std::string last;
    for (const auto& ticket : m_wins[i].Tickets)
      if (std::exchange(last, ticket.Who.id) != ticket.Who.id)
        now.currentWinners.push_back({ticket.Who.id, ticket.Who.name, {NameOf(m_wins[i].For), Reward(m_wins[i].For)}});
  }
  frames.push_back(ToFrame(now));
  return frames;
}

void BingoRoom::Buy(int64_t player, const std::string& pack) {
  auto& offer = OfferTo(player);
  std::vector<Card*> free;
  for (auto& card : offer)
    if (!card.purchased) free.push_back(&card);
  const size_t wanted = size_t(std::max(1, std::atoi(pack.c_str())));
  if (wanted > free.size()) return m_hall.Tell(player, PurchaseRejected{pack, "MAX_PURCHASED_CARD_EXCEED"});
  free.resize(wanted);
  std::optional<int64_t> balance;
  try {
    balance = m_hall.Bank().Stake(player, m_hall.NextMatchId(*this), int64_t(wanted) * m_kind.Price);
  } catch (const std::exception&) {
    return m_hall.Tell(player, PurchaseRejected{pack, "try again"});
  }
  if (!balance) return m_hall.Tell(player, PurchaseRejected{pack, "User needs to buy chips"});
  CardPurchased bought;
  for (auto* card : free) {
    card->purchased = true;
    bought.id.push_back(card->id);
  }
  m_hall.Tell(player, bought);
  m_hall.Tell(player, ShopFor(player));
  m_hall.Tell(player, MoneyUpdate{.totalReward = *balance});
}

std::vector<Card>& BingoRoom::OfferTo(int64_t player) {
  auto& offer = m_offers[player];
  while (int(offer.size()) < MostCards)
    for (const auto& numbers : m_hall.AnyStrip(m_chance))
      offer.push_back({int(offer.size()) + 1, m_kind.Price, numbers, false});
  return offer;
}

AvailableForPurchaseUpdated BingoRoom::ShopFor(int64_t player) {
  AvailableForPurchaseUpdated shop;
  shop.chooseCards.options = OfferTo(player);
  shop.purchasedCardsAmount = int(std::ranges::count_if(shop.chooseCards.options, &Card::purchased));
  for (const int amount : {1, 2, 4, 6, 12, 24})
    shop.quickPurchase.options.push_back(
        {std::to_string(amount), amount, m_kind.Price, amount + shop.purchasedCardsAmount <= MostCards});
  return shop;
}

PrizeBoardUpdated BingoRoom::BoardFor(int64_t player) const {
  PrizeBoardUpdated board = m_board;
  board.playing = m_cards.count(player) > 0;
  return board;
}

OpponentsUpdated BingoRoom::People() const {
  OpponentsUpdated people;
  for (const int64_t player : m_present) people.opponents.push_back(Told(player));
  for (const auto* company : {&m_company, &m_regulars})
    people.opponents.insert(people.opponents.end(), company->begin(), company->end());
  return people;
}

Player BingoRoom::Told(int64_t player) const {
  const auto account = m_portal.Get<Accounts>().Find(player);
  return {.id = std::to_string(player), .name = account ? account->Username : std::string()};
}

int64_t BingoRoom::Reward(Goal goal) const {
  return m_takings * (goal == Goal::Line ? 8 : goal == Goal::DoubleLine ? 20 : 52) / 100;
}

template <class Make>
void BingoRoom::TellAll(Make make) {
  for (const int64_t player : std::set(m_present)) m_hall.Tell(player, make(player));
}

}  // namespace localportal
