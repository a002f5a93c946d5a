#include "localportal/bingo/room.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "localportal/bingo/hall.h"
#include "localportal/bingo/regulars.h"
#include "localportal/people/residents.h"
#include "rules/refusals.h"

namespace localportal {

using namespace rules::bingo;

constexpr int MostCards = 24, MostMatches = 200, MostExtraBalls = 3;
constexpr double PrizeRest = 3;  // seconds after a prize
constexpr double ToBuy = 10;     // whoever has been busy with something else would like cards again
// The next match waits at least so long for whoever thinks about their first extra ball, sees one that they bought and
// thinks about the next, or sees the last.
constexpr double FirstExtraBall = 9 + ToBuy, NextExtraBall = 7 + ToBuy, LastExtraBall = 6 + ToBuy;
constexpr double AfterLesson = 10 + ToBuy;  // its last words are read
constexpr int StarPoints = 10, MostMissed = 5;
const std::vector<std::vector<int>> Hidden{{1, 0, 0}, {1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 1, 0}, {0, 0, 1}};

BingoRoom::BingoRoom(Portal& portal, BingoHall& hall, Kind kind)
    : m_portal(portal),
      m_hall(hall),
      m_bank(portal.Get<BingoBank>()),
      m_players(portal.Get<BingoPlayers>()),
      m_kind(std::move(kind)),
      m_chance(portal.Entropy()) {
  m_match.Jackpot = m_bank.Jackpot(m_kind.Id, 60 * m_kind.Price);  // as if ten matches had been played
  m_living = Live();
}

Gems BingoRoom::GemsForCard(int64_t price) {
  const int times = int(std::max<int64_t>(1, price / 50));
  return {3 * times, 2 * times, times};
}

engine::Routine BingoRoom::Live() {
  const double tempo = m_kind.Scheme == "turbo" ? 0.8 : 1.5, usual = m_kind.Scheme == "express" ? 7 : 13;
  while (true) {
    Invite();
    const double pause = m_extra.empty() ? usual : std::max(usual, FirstExtraBall);
    BeginIn(pause);
    for (const double part : {0.55, 0.7, 0.85, 1.0}) {
      SellToCompany(part);
      co_await engine::RealSeconds(pause / 4);
    }
    for (double left; (left = m_nextAt - engine::Loop::Current().RealTime()) > 0;) co_await engine::RealSeconds(left);
    Begin();
    while (!SetAside()) co_await engine::RealSeconds(1);
    while (m_given < m_match.Wins.size()) {
      co_await engine::RealSeconds(tempo);
      Call();
      if (int(m_called) < m_match.Wins[m_given].Ball) continue;
      while (!Give(m_match.Wins[m_given])) co_await engine::RealSeconds(1);
      if (m_given == m_match.Wins.size()) OfferExtraBalls();
      co_await engine::RealSeconds(PrizeRest);
    }
    End();
  }
}

void BingoRoom::BeginIn(double seconds) {
  const double now = engine::Loop::Current().RealTime();
  seconds = std::max(seconds, std::ceil(m_notBefore - now));
  m_nextAt = now + seconds;
  TellAll([&](int64_t) { return NextMatchStatusUpdated{int64_t(seconds)}; });
}

void BingoRoom::WaitForPupil(int64_t player) {
  if (m_hasWaited || !m_awaitedPupils.insert(player).second) return;
  m_notBefore = engine::Loop::Current().RealTime() + AfterLesson;
  if (IsPlaying() && m_cards.empty()) {
    m_match.Next = m_match.Jackpot;  // nobody has won it
    m_bank.SetJackpot(m_kind.Id, m_match.Next);
    End();
    m_living = Live();
  } else if (!IsPlaying() && m_nextAt < m_notBefore) {
    BeginIn(AfterLesson);
  } else {
    return;
  }
  m_hasWaited = true;
}

void BingoRoom::Invite() {
  m_regulars = BingoRegulars::Some(m_portal, m_hall.LeastRegulars + m_chance.Below(m_hall.LeastRegulars + 1), m_chance);
  TellAll([this](int64_t) { return People(); });
}

// Residents are few, and tables need them too: some come when a player does, and go with the last one.
void BingoRoom::KeepCompany() {
  auto& residents = m_portal.Get<Residents>();
  while (!m_present.empty() && m_company.size() < 3) {
    const auto* one = residents.Next();
    if (!one || !residents.Go(one->Id, {.Game = "bingo", .Table = m_kind.Id, .Room = m_kind.Id})) break;
    m_company.push_back(m_hall.Portrait(one->Id));
  }
  if (!m_present.empty()) return;
  for (const auto& one : m_company) {
    residents.Leave(std::atoll(one.id.c_str()), m_kind.Id);
    m_companyCards.erase(one.id);  // nobody is there to see that the prizes shrink
  }
  m_company.clear();
}

void BingoRoom::SellToCompany(double part) {
  for (const auto* company : {&m_regulars, &m_company})
    for (size_t i = 0; i < size_t(std::ceil(double(company->size()) * part)); ++i)
      m_companyCards.try_emplace((*company)[i].id, 1 + m_chance.Below(12));
  RaisePrizes();
}

void BingoRoom::RaisePrizes() {
  if (IsPlaying()) return;  // the board shows what is played for now
  int cards = 0, players = 0;
  const auto count = [&](int bought) {
    cards += bought;
    players += bought > 0;
  };
  for (const auto& [_, bought] : m_companyCards) count(bought);
  for (const auto& [_, offer] : m_offers) count(int(std::ranges::count_if(offer, &Card::purchased)));
  m_board = {.id = m_kind.Id,
             .prizes = PrizesOf(cards * m_kind.Price),
             .jackpot = m_match.Jackpot,
             .numberOfPlayers = players};
  TellAll([this](int64_t player) { return BoardFor(player); });
}

void BingoRoom::Begin() {
  m_hasWaited = false;
  for (const auto& [player, _] : std::map(m_orders)) Fill(player, true);
  SellToCompany(1);
  for (const auto& [player, _] : m_extra) m_hall.Tell(player, ExtraBallTimeout{m_kind.Id});
  m_extra.clear();
  m_cards.clear();
  for (auto& [player, offer] : m_offers) {
    std::erase_if(offer, [](const Card& card) { return !card.purchased; });
    if (!offer.empty()) m_cards[player] = std::move(offer);
  }
  m_offers.clear();
  m_filled.clear();
  for (auto& [player, order] : m_orders) {
    if (m_cards.contains(player)) --order.Matches;
    order.Missed = m_present.contains(player) ? 0 : order.Missed + 1;
  }
  std::erase_if(m_orders,
                [](const auto& order) { return order.second.Matches == 0 || order.second.Missed > MostMissed; });

  std::vector<BingoTicket> tickets;
  for (const auto& [player, cards] : m_cards)
    for (const auto& card : cards) tickets.push_back({Told(player), player, &card.numbers});
  for (const auto* company : {&m_regulars, &m_company})
    for (const auto& one : *company)
      for (int i = m_companyCards[one.id]; i > 0; --i)
        tickets.push_back({one, 0, &m_hall.AnyStrip(m_chance)[size_t(i % 6)]});
  m_companyCards.clear();

  m_balls = NextBalls;
  if (m_balls.empty()) {
    m_balls.resize(90);
    std::iota(m_balls.begin(), m_balls.end(), 1);
    m_chance.Shuffle(m_balls);
  }
  m_called = m_given = 0;
  auto jackpot = m_match.Jackpot;
  jackpot.Ball = std::max(jackpot.Ball, m_hall.FirstSuperBall);
  m_match = Settle(tickets, m_balls, int64_t(tickets.size()) * m_kind.Price, jackpot, m_hall.FirstSuperBall);
  m_board = {.id = m_kind.Id,
             .prizes = m_match.Prizes,
             .jackpot = m_match.Jackpot,
             .numberOfPlayers = int(m_regulars.size() + m_company.size() + m_cards.size())};

  const std::string match = m_hall.MatchId(*this);
  for (const auto& [player, cards] : m_cards)
    if (m_present.count(player)) m_hall.Tell(player, Started{match, cards});
  TellAll([this](int64_t player) { return BoardFor(player); });
  TellAll([this](int64_t player) { return ShopFor(player); });
}

bool BingoRoom::SetAside() {
  const std::string match = m_hall.MatchId(*this);
  std::map<int64_t, int64_t> prizes;
  std::map<int64_t, BingoHarvest> harvests;
  std::map<int64_t, BingoPlayed> played;
  for (const auto& [player, cards] : m_cards) {
    const int called = m_match.Wins.back().Ball;
    harvests[player] = HarvestOf(cards, m_balls, size_t(called));
    played[player] = {m_kind.Id, match, cards, m_balls, called, {}};
  }
  for (const auto& win : m_match.Wins)
    for (const auto& [player, _] : m_cards) {
      const auto mine = std::ranges::count(win.Tickets, player, &BingoTicket::Account);
      if (mine == 0) continue;
      prizes[player] += mine * win.Each();
      played[player].Won.push_back(
          {win.For, mine * win.Each(), win.Prize.type == "SUPER_BINGO", mine < std::ssize(win.Tickets)});
    }
  try {
    m_bank.SetAside(match, prizes, [&] {
      m_players.Expect(match, harvests);
      m_hall.Expect(played);
      m_bank.SetJackpot(m_kind.Id, m_match.Next);
    });
  } catch (const std::exception&) {
    return false;
  }
  return true;
}

void BingoRoom::Call() {
  const NumberCalled ball{int(m_called) + 1, m_balls[m_called], m_kind.Id};
  ++m_called;
  TellAll([&](int64_t) { return ball; });
}

bool BingoRoom::Give(const BingoWin& win) {
  PrizeCalled told{.id = m_kind.Id, .prize = win.Prize};
  std::map<int64_t, int64_t> prizes;
  for (const auto& ticket : win.Tickets) {
    if (told.winners.empty() || told.winners.back().id != ticket.Who.id) {
      const auto& face = ticket.Who.avatar;
      told.winners.push_back({ticket.Who.id, ticket.Who.name, face.asset_id, face.avatar_url, face.hash});
      told.playersPrizeInfo.emplace_back();
    }
    auto& share = told.playersPrizeInfo.back();
    share.reward += win.Each();
    ++share.winningCards;
    if (ticket.Account) prizes[ticket.Account] += win.Each();
  }
  std::map<int64_t, int64_t> balances;
  const std::string match = m_hall.MatchId(*this);
  try {
    balances = m_bank.PayPrizes(match, prizes, [&] {
      if (win.For == Goal::Bingo) m_players.EarnExpected(match);
    });
  } catch (const std::exception&) {
    return false;  // nobody has been paid or told
  }
  ++m_given;
  TellAll([&](int64_t) { return told; });
  m_hall.AtPrize(*this, told);
  if (win.For == Goal::Bingo)
    for (const auto& [player, _] : m_cards)
      if (!m_present.contains(player)) m_hall.TellProfile(player);  // elsewhere nobody sees the gems on their cards
  for (const auto& [player, balance] : balances) m_hall.Tell(player, MoneyUpdate{.totalReward = balance});
  return true;
}

void BingoRoom::OfferExtraBalls() {
  m_board.jackpot = m_match.Next;
  TellAll([this](int64_t player) { return BoardFor(player); });
  for (const auto& [player, cards] : m_cards) {
    if (!m_present.contains(player) || !m_players.WantsExtraBalls(player)) continue;
    const auto terms = OfferExtraBall(cards, m_balls, int(m_called), m_match.Prizes.back().reward);
    if (!terms) continue;
    auto& offer = m_extra[player] = {*terms, {m_balls.begin() + long(m_called), m_balls.end()}};
    if (NextBalls.empty()) m_chance.Shuffle(offer.Left);
    m_hall.Tell(player, ExtraBallOffer{m_hall.MatchId(*this), terms->Card, terms->Price, terms->Reward});
  }
}

void BingoRoom::End() {
  try {
    m_hall.TellExpected(m_hall.MatchId(*this));
  } catch (const std::exception&) {  // it is told when the portal begins again
  }
  const Ended ended{m_hall.MatchId(*this)};
  const auto played = std::exchange(m_cards, {});
  ++m_played;
  m_called = m_given = 0;
  m_match = {.Jackpot = m_match.Next};
  TellAll([&](int64_t) { return ended; });
  for (const auto& [player, _] : played) m_hall.Tell(player, LevelProgressionUpgrade{m_hall.LevelOf(player)});
  for (const auto& [player, _] : std::map(m_orders)) Fill(player);
}

void BingoRoom::Come(int64_t player) {
  m_present.insert(player);
  if (const auto order = m_orders.find(player); order != m_orders.end()) order->second.IsLeft = false;
  KeepCompany();
  auto frames = Welcome(player);
  if (m_hall.IsTerse) std::erase(frames, ToFrame(OrderOf(player, false)));  // the app asks
  for (const auto& frame : frames) m_hall.Send(player, frame);
  TellAll([this](int64_t) { return People(); });
}

void BingoRoom::Go(int64_t player) {
  if (!m_present.erase(player)) return;
  m_extra.erase(player);
  KeepCompany();
  TellAll([this](int64_t) { return People(); });
}

void BingoRoom::Leave(int64_t player) {
  if (const auto order = m_orders.find(player); order != m_orders.end()) order->second.IsLeft = true;
  Go(player);
}

void BingoRoom::Forget(int64_t player) {
  if (const auto order = m_orders.find(player); order != m_orders.end() && order->second.IsLeft) m_orders.erase(order);
}

bool BingoRoom::HasCardsOf(int64_t player) const {
  const auto offer = m_offers.find(player);
  const auto order = m_orders.find(player);
  return m_cards.contains(player) || (order != m_orders.end() && !order->second.IsLeft) ||
         (offer != m_offers.end() && std::ranges::any_of(offer->second, &Card::purchased));
}

int BingoRoom::PointsOf(int64_t player) const {
  const auto cards = m_cards.find(player);
  const bool isCounted = m_given == m_match.Wins.size();  // with the bingo
  return cards == m_cards.end() || isCounted ? 0 : HarvestOf(cards->second, m_balls, m_called).Points;
}

std::vector<std::string> BingoRoom::Welcome(int64_t player) {
  const RoomConfiguration config{.ID = std::atoi(m_kind.Id.c_str()),
                                 .Name = m_kind.Name,
                                 .MaxPlayers = BingoHall::MostPlayers,
                                 .CardMin = 1,
                                 .CardMax = MostCards,
                                 .BackGroundImageID = m_kind.Picture,
                                 .MaxPurchaseCards = MostCards,
                                 .Scheme = m_kind.Scheme,
                                 .CardPrice = m_kind.Price};
  std::vector<std::string> frames{ToFrame(Joined{.id = m_kind.Id,
                                                 .room = {.id = m_kind.Id,
                                                          .name = m_kind.Name,
                                                          .totalUsers = Heads(),
                                                          .jackpot = m_match.Jackpot,
                                                          .config = m_hall.IsTerse ? RoomConfiguration{} : config},
                                                 .cardBonus = BonusFor(player),
                                                 .gemsPriceForCard = GemsForCard(m_kind.Price)}),
                                  ToFrame(ShopFor(player)), ToFrame(People()), ToFrame(BoardFor(player))};
  if (m_orders.contains(player)) frames.push_back(ToFrame(OrderOf(player, false)));
  if (!IsPlaying()) {
    const double left = m_nextAt - engine::Loop::Current().RealTime();
    frames.push_back(ToFrame(NextMatchStatusUpdated{int64_t(left + 0.5)}));
    return frames;
  }
  Updated now{.roomId = m_kind.Id, .matchId = m_hall.MatchId(*this)};
  if (const auto mine = m_cards.find(player); mine != m_cards.end()) now.cards = mine->second;
  now.calledNumbers.assign(m_balls.begin(), m_balls.begin() + long(m_called));
  for (size_t i = 0; i < m_given; ++i) {
    std::string last;
    const auto& win = m_match.Wins[i];
    for (const auto& ticket : win.Tickets)
      if (std::exchange(last, ticket.Who.id) != ticket.Who.id)
        now.currentWinners.push_back({ticket.Who.id, ticket.Who.name, win.Prize});
  }
  frames.push_back(ToFrame(now));
  return frames;
}

std::optional<std::string> BingoRoom::Sell(int64_t player, const std::vector<Card*>& cards, bool isFree) {
  if (cards.empty()) return rules::refusals::TooManyCards;
  const std::string match = m_hall.NextMatchId(*this);
  std::optional<int64_t> balance;
  try {
    if (isFree && !m_bank.StakeFreeCards(player, match, m_kind.Price, int(cards.size())))
      return rules::refusals::TooManyCards;
    if (!isFree) balance = m_bank.Stake(player, match, int64_t(cards.size()) * m_kind.Price);
  } catch (const std::exception&) {
    return std::string();
  }
  if (!isFree && !balance) return rules::refusals::TooFewChipsAtBingo;
  CardPurchased bought;
  for (auto* card : cards) {
    card->purchased = true;
    bought.id.push_back(card->id);
  }
  if (!m_hall.IsTerse || m_chance.Below(2)) m_hall.Tell(player, bought);
  m_hall.Tell(player, ShopFor(player));
  if (balance) m_hall.Tell(player, MoneyUpdate{.totalReward = *balance});
  RaisePrizes();
  return std::nullopt;
}

void BingoRoom::Answer(int64_t player, const std::string& wish, const std::optional<std::string>& refusal) {
  if (refusal) m_hall.Tell(player, PurchaseRejected{wish, refusal->empty() ? "try again" : *refusal});
}

std::vector<Card*> BingoRoom::Unsold(int64_t player, int count) {
  std::vector<Card*> cards;
  for (auto& card : OfferTo(player))
    if (!card.purchased && int(cards.size()) < count) cards.push_back(&card);
  if (int(cards.size()) < count) cards.clear();
  return cards;
}

void BingoRoom::Take(int64_t player, const PurchasePack& wish) {
  // As many as it says, or none: what is left may have changed since the player saw it.
  Answer(player, wish.id, Sell(player, Unsold(player, std::max(0, std::atoi(wish.id.c_str())))));
}

void BingoRoom::Take(int64_t player, const PurchaseCard& wish) {
  std::vector<Card*> cards;
  for (auto& card : OfferTo(player))
    if (!card.purchased && std::ranges::count(wish.ids, card.id)) cards.push_back(&card);
  // Some of them are sold or were swapped, or the match has begun.
  if (cards.empty() || cards.size() != wish.ids.size()) return Answer(player, {}, "other cards are on offer by now");
  Answer(player, {}, Sell(player, cards));
}

void BingoRoom::Take(int64_t player, const PurchaseFreeCard& wish) {
  const int bought = ShopFor(player).purchasedCardsAmount;
  const int free = m_bank.FreeCards(player, m_kind.Price);
  if (free <= 0) return Answer(player, {}, "there are no free cards");
  const int count = std::min({wish.totalCards, free, MostCards - bought});
  Answer(player, {}, Sell(player, Unsold(player, std::max(count, 0)), true));
}

void BingoRoom::Take(int64_t player, const SwapCards&) {
  std::erase_if(OfferTo(player), [](const Card& card) { return !card.purchased; });
  m_hall.Tell(player, ShopFor(player));
}

void BingoRoom::Take(int64_t player, const AskAvailableForPurchase&) { m_hall.Tell(player, ShopFor(player)); }

void BingoRoom::Take(int64_t player, const AutomaticPurchase& wish) {
  if (wish.maxAmountOfCards <= 0 || wish.maxAmountOfMatches <= 0) {
    m_orders.erase(player);
    if (!m_hall.IsTerse) m_hall.Tell(player, OrderOf(player, true));
    return;
  }
  Order& order = m_orders[player];
  order.Cards = std::min(wish.maxAmountOfCards, MostCards);
  order.Matches = std::min(wish.maxAmountOfMatches, MostMatches);
  m_hall.Tell(player, OrderOf(player, false));
  Fill(player);  // ends it if the first cards can't be paid
  if (m_orders.contains(player)) m_hall.Tell(player, OrderOf(player, true));
}

// Whoever asks has come back, and sees the cards that their order brings.
void BingoRoom::Take(int64_t player, const AutomaticPurchaseStatus&) {
  Fill(player);
  m_hall.Tell(player, OrderOf(player, false));
}

AutomaticPurchased BingoRoom::OrderOf(int64_t player, bool isNew) const {
  const auto order = m_orders.find(player);
  return order == m_orders.end() ? AutomaticPurchased{0, 0, !isNew}
                                 : AutomaticPurchased{order->second.Cards, order->second.Matches, !isNew};
}

void BingoRoom::Fill(int64_t player, bool isLastChance) {
  const auto found = m_orders.find(player);
  if (found == m_orders.end() || !m_present.contains(player)) return;
  // What the player has bought themselves may leave less room.
  const int room = int(std::ranges::count(OfferTo(player), false, &Card::purchased));
  const int count = std::min(found->second.Cards - m_filled[player], room);
  if (count <= 0) return;
  const auto refusal = Sell(player, Unsold(player, count));
  if (!refusal) {
    m_filled[player] += count;
  } else if (!refusal->empty()) {
    m_orders.erase(found);
    Answer(player, "automatic", refusal);
    m_hall.Tell(player, OrderOf(player, true));
  } else if (isLastChance) {
    Answer(player, "automatic", refusal);  // the order goes on with the match after this one
  }
}

// Dear rooms only tell of them.
CardBonus BingoRoom::BonusFor(int64_t player) {
  CardBonus bonus = m_players.Bonus(player, std::min(m_kind.Price, BingoPlayers::DearestFreeCard));
  bonus.collectable &= bonus.cardPrice == m_kind.Price;
  return bonus;
}

void BingoRoom::Take(int64_t player, const CardHourlyBonusRequest&) {
  if (m_kind.Price > BingoPlayers::DearestFreeCard)
    return m_hall.Tell(player, CardHourlyBonusPriceRejected{BingoPlayers::DearestFreeCard});
  const bool isCollected = m_players.Collect(player, m_kind.Price);
  const CardBonus bonus = BonusFor(player);
  if (!isCollected) return m_hall.Tell(player, CardHourlyBonusTimeRejected{bonus.secondsToNextCardHourlyBonus});
  m_hall.Tell(player, CardHourlyBonusAccepted{bonus});
  m_hall.Tell(player, ShopFor(player));  // the client has added them itself, and now hears how many there are
}

void BingoRoom::Take(int64_t player, const ExtraBallRequest& wish) {
  const auto found = m_extra.find(player);
  if (!wish.play) {
    if (found != m_extra.end()) m_extra.erase(found);
    return;
  }
  const auto refuse = [&](const char* reason) {
    m_extra.erase(player);
    m_hall.Tell(player, ExtraBallRejected{m_kind.Id, reason});
  };
  if (found == m_extra.end() || IsPlaying()) return refuse("too late");
  ExtraOffer& offer = found->second;
  const int ball = offer.Left.at(size_t(offer.Drawn));
  const int64_t prize = ball == offer.Terms.Missing ? offer.Terms.Reward : 0;
  std::optional<int64_t> balance;
  try {
    balance = m_bank.PlayExtraBall(player, offer.Terms.Price, prize);
  } catch (const std::exception&) {
    return refuse("try again");
  }
  if (!balance) return refuse(rules::refusals::TooFewChipsAtBingo);
  const bool isLast = prize > 0 || ++offer.Drawn == MostExtraBalls;
  if (isLast) m_extra.erase(found);
  m_hall.Tell(player, ExtraBallResponse{m_kind.Id, ball, prize > 0, prize});
  const double rest = isLast ? LastExtraBall : NextExtraBall;
  if (m_nextAt - engine::Loop::Current().RealTime() < rest) BeginIn(rest);
  m_hall.Tell(player, MoneyUpdate{.totalReward = *balance});
}

void BingoRoom::Take(int64_t player, const UpdatedRequest&) {
  const auto frames = Welcome(player);
  for (size_t i = 1; i < frames.size(); ++i) m_hall.Send(player, frames[i]);  // all but that they have come
}

std::vector<Card>& BingoRoom::OfferTo(int64_t player) {
  auto& offer = m_offers[player];
  while (int(offer.size()) < MostCards)
    for (const auto& numbers : m_hall.AnyStrip(m_chance)) {
      if (int(offer.size()) == MostCards) break;
      std::vector<int> hides = numbers;
      std::erase(hides, 0);
      m_chance.Shuffle(hides);
      Card card{.id = ++m_lastCard, .price = m_kind.Price, .numbers = numbers, .stars = {{hides[0], StarPoints}}};
      if (card.id % 2 == 0) card.gems = {{hides[1], m_chance.OneOf(Hidden)}};
      offer.push_back(std::move(card));
    }
  return offer;
}

AvailableForPurchaseUpdated BingoRoom::ShopFor(int64_t player) {
  AvailableForPurchaseUpdated shop;
  shop.chooseCards.options = OfferTo(player);
  shop.purchasedCardsAmount = int(std::ranges::count_if(shop.chooseCards.options, &Card::purchased));
  shop.quickPurchase.freeCardAmount = m_bank.FreeCards(player, m_kind.Price);
  const int left = MostCards - shop.purchasedCardsAmount;
  for (const int amount : {1, 2, 4, 6, 12})
    shop.quickPurchase.options.push_back({std::to_string(amount), amount, m_kind.Price, amount <= left});
  shop.quickPurchase.options.push_back({std::to_string(left), left, m_kind.Price, left > 0});
  shop.automaticPurchase = {MostCards, MostMatches, m_kind.Price};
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

Player BingoRoom::Told(int64_t player) const { return m_hall.Portrait(player); }

template <class Make>
void BingoRoom::TellAll(Make make) {
  for (const int64_t player : std::set(m_present)) m_hall.Tell(player, make(player));
}

}  // namespace localportal
