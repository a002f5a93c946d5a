#include "localportal/bingo/gifts.h"

#include <algorithm>

#include "localportal/bingo/badges.h"
#include "localportal/bingo/talk.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "rules/refusals.h"

namespace localportal {

using namespace rules::bingo;
using engine::RealSeconds;

namespace {

constexpr int MostGiven = 24, MostExchanged = 50;
constexpr int64_t BetweenRequests = 3600;
const BingoHall::Has<BingoGifts> bingoGifts;

}  // namespace

BingoGifts::BingoGifts(Portal& portal, BingoHall& hall)
    : m_portal(portal), m_hall(hall), m_news(hall.With<BingoNews>()) {
  hall.On<GiftCardsToPlayers>([this](int64_t player, const auto& gift) { Take(player, gift); });
  hall.On<AskCards>([this](int64_t player, const auto& wish) { Take(player, wish); });
  hall.On<ReplyAskCards>([this](int64_t player, const auto& reply) { Take(player, reply); });
  hall.On<ExchangeCardByGems>([this](int64_t player, const auto& wish) { Take(player, wish); });
  Live();
}

int64_t BingoGifts::PriceFor(int64_t player) {
  const auto* room = m_hall.Find(m_hall.RoomOf(player));
  return room ? room->Is().Price : 0;
}

void BingoGifts::Give(int64_t player, int64_t price, int count) {
  m_hall.Bank().GiveFreeCards(player, price, count);
  m_hall.Tell(player, UpdateFreeCards{{m_hall.Bank().FreeCards(player, price), price}});
}

// The app adds the cards itself, so their true number comes after this.
void BingoGifts::Announce(int64_t from, int64_t to, int64_t price, int count, bool isThanks) {
  if (PriceFor(to) == price) m_hall.Tell(to, CardsGifted{count, std::to_string(from), isThanks});
  m_hall.Tell(to, UpdateFreeCards{{m_hall.Bank().FreeCards(to, price), price}});
  auto news = m_news.About(from, "GIFT_CARDS");
  news.wasUserThanking = news.isThanked = isThanks;  // nobody says thanks for thanks
  news.cards = count;
  news.cardPrice = price;
  m_news.Add(to, news);
}

void BingoGifts::Take(int64_t player, const GiftCardsToPlayers& gift) {
  const std::string room = m_hall.RoomOf(player);
  const int64_t price = PriceFor(player);
  const auto here = m_hall.PeopleIn(room);
  std::set<int64_t> receivers;
  for (const auto& id : gift.players)
    if (const int64_t one = std::atoll(id.c_str()); one != player && here.contains(one)) receivers.insert(one);
  const int away = int(gift.players.size()) - int(receivers.size());
  const auto refuse = [&](const char* reason) { m_hall.Tell(player, GiftCardsRejected{gift.roomID, reason}); };
  if (price == 0 || receivers.empty()) return refuse("nobody is here");

  // A thank-you is one card, which the house pays.
  if (gift.isThanks) {
    const int64_t giver = *receivers.begin();
    const auto due = m_news.Answer(player, giver, {"GIFT_CARDS", "REPLY_ASK_CARDS"});
    if (due && !m_portal.Get<Residents>().IsResident(giver)) Hand(player, giver, OnTheHouse(due->cardPrice), 1, true);
    return m_hall.Tell(
        player,
        GiftCardsSuccess{.id = gift.roomID, .deliveredUsers = !!due, .undeliveredUsers = !due, .isThanks = true});
  }
  const int cards = std::clamp(gift.totalCards, 1, MostGiven);
  std::optional<int64_t> balance;
  try {
    balance = m_hall.Bank().Trade(player, price * cards * int64_t(receivers.size()), [&] {
      for (const int64_t one : receivers) m_hall.Bank().GiveFreeCards(one, price, cards);
    });
  } catch (const std::exception&) {
    return refuse("try again");
  }
  if (!balance) return refuse(rules::refusals::TooFewChipsAtBingo);
  m_hall.Tell(player,
              GiftCardsSuccess{.id = gift.roomID, .deliveredUsers = int(receivers.size()), .undeliveredUsers = away});
  m_hall.Tell(player, MoneyUpdate{.totalReward = *balance});
  for (const int64_t one : receivers) {
    Announce(player, one, price, cards, false);
    if (m_portal.Get<Residents>().IsResident(one)) Thank(one, player, OnTheHouse(price));
  }
  m_hall.With<BingoBadges>().Achieve(player, BingoBadges::MakingNowBetter);
}

void BingoGifts::Take(int64_t player, const AskCards& wish) {
  const int64_t price = OnTheHouse(PriceFor(player));
  for (const auto& id : std::set(wish.players.begin(), wish.players.end())) {
    const int64_t other = std::atoll(id.c_str());
    if (other == player || !m_portal.Get<Accounts>().Find(other)) continue;
    if (m_portal.Get<Residents>().IsResident(other)) {
      Reply(other, player, price);
      continue;
    }
    if (m_portal.Get<Friendships>().KeepsAway(other, player)) continue;
    if (m_news.HasHeard(other, player, "ASK_CARDS", BetweenRequests)) continue;
    auto news = m_news.About(player, "ASK_CARDS");
    news.cardPrice = price;
    m_news.Add(other, news);
  }
}

// One card that the house pays, once for each request, and once for each reply.
void BingoGifts::Take(int64_t player, const ReplyAskCards& reply) {
  const int64_t other = std::atoll(reply.userTo.c_str());
  if (!m_portal.Get<Accounts>().Find(other) || m_portal.Get<Residents>().IsResident(other)) {
    m_news.Answer(player, other, {"ASK_CARDS", "REPLY_ASK_CARDS"});
    return m_hall.Tell(player, GiftCardsSuccess{.deliveredUsers = 1});
  }
  const auto answered = m_news.Answer(player, other, {"ASK_CARDS", "REPLY_ASK_CARDS"});
  if (!answered) return m_hall.Tell(player, GiftCardsRejected{reply.userTo, "nobody has asked"});
  const int64_t price = OnTheHouse(answered->cardPrice);
  if (answered->notificationType == "REPLY_ASK_CARDS") {
    Hand(player, other, price, 1, true);
  } else {
    if (PriceFor(other) == price) m_hall.Tell(other, CardsGifted{1, std::to_string(player), false});
    Give(other, price, 1);
    auto news = m_news.About(player, "REPLY_ASK_CARDS");
    news.cards = 1;
    news.cardPrice = price;
    m_news.Add(other, news);
  }
  m_hall.Tell(player, GiftCardsSuccess{.deliveredUsers = 1});
}

void BingoGifts::Take(int64_t player, const ExchangeCardByGems& wish) {
  const auto refuse = [&](const char* reason) { m_hall.Tell(player, CardExchangeRejected{wish.roomID, reason}); };
  const int64_t price = PriceFor(player);
  if (price == 0 || wish.amount < 1 || wish.amount > MostExchanged) return refuse("not here");
  const Gems one = BingoRoom::GemsForCard(price);
  bool hasGems = false;
  try {
    m_hall.Bank().Trade(player, 0, [&] {
      hasGems = m_portal.Get<BingoPlayers>().SpendGems(
          player, {one.blue * wish.amount, one.green * wish.amount, one.red * wish.amount});
      if (hasGems) m_hall.Bank().GiveFreeCards(player, price, wish.amount);
    });
  } catch (const std::exception&) {
    return refuse("try again");
  }
  if (!hasGems) return refuse("too few gems");
  m_hall.Tell(player, CardExchanged{wish.amount, std::to_string(player)});
  m_hall.Tell(player, UpdateFreeCards{{m_hall.Bank().FreeCards(player, price), price}});
}

engine::Routine BingoGifts::Thank(int64_t resident, int64_t player, int64_t price) {
  auto& residents = m_portal.Get<Residents>();
  if (!residents.AreAwake() || m_hall.With<BingoTalk>().IsHidden(player)) co_return;
  co_await RealSeconds(residents.Between(4, 9));
  if (!m_hall.RoomOf(player).empty()) Hand(resident, player, price, 1, true);
}

// Every other one gives a card.
engine::Routine BingoGifts::Reply(int64_t resident, int64_t player, int64_t price) {
  auto& residents = m_portal.Get<Residents>();
  if (!residents.AreAwake() || m_hall.With<BingoTalk>().IsHidden(player) || residents.Below(2) == 0) co_return;
  co_await RealSeconds(residents.Between(3, 12));
  // The last reply may have come while this one has waited.
  if (m_hall.RoomOf(player).empty() || m_news.HasHeard(player, resident, "REPLY_ASK_CARDS", BetweenRequests)) co_return;
  if (PriceFor(player) == price) m_hall.Tell(player, CardsGifted{1, std::to_string(resident), false});
  Give(player, price, 1);
  auto news = m_news.About(resident, "REPLY_ASK_CARDS");
  news.cards = 1;
  news.cardPrice = price;
  m_news.Add(player, news);
}

// Now and then a resident gives cards to a player in their room, or asks for one.
engine::Routine BingoGifts::Live() {
  auto& residents = m_portal.Get<Residents>();
  while (true) {
    co_await RealSeconds(240);
    if (!residents.AreAwake()) continue;
    for (const auto& room : m_hall.Rooms()) {
      auto players = m_hall.PlayersIn(room->Is().Id);
      std::erase_if(players, [this](int64_t one) { return m_hall.With<BingoTalk>().IsHidden(one); });
      std::vector<int64_t> company;
      for (const int64_t one : m_hall.PeopleIn(room->Is().Id))
        if (residents.IsResident(one)) company.push_back(one);
      if (players.empty() || company.empty()) continue;
      const int64_t player = players[residents.Below(players.size())], one = company[residents.Below(company.size())];
      if (residents.Below(2) == 0) {
        Hand(one, player, OnTheHouse(room->Is().Price), 1 + int(residents.Below(3)), false);
      } else if (!m_news.HasHeard(player, one, "ASK_CARDS", BetweenRequests)) {
        auto news = m_news.About(one, "ASK_CARDS");
        news.cardPrice = OnTheHouse(room->Is().Price);
        m_news.Add(player, news);
      }
    }
  }
}

}  // namespace localportal
