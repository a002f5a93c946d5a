#pragma once
#include <gtest/gtest.h>

#include "bingo/bingo_client.h"
#include "bingo/company/albums.h"
#include "bingo/company/news_list.h"
#include "bingo/company/room_users.h"
#include "bingo/small/small_games.h"
#include "localportal/bingo/albums.h"
#include "localportal/bingo/small_games.h"

namespace bingo {

// For proofs: what a player without a screen does besides playing. They talk, give, ask, thank, collect, trade, and
// play something small; and what they know of all that must be what the portal has written down.
class Mingling : public engine::Owner {
 public:
  Mingling(BingoBus& bus, BingoClient& client, rules::Chance& chance) : m_client(client), m_chance(chance) {
    bus.Feed(this, m_users);
    bus.Feed(this, m_news);
    bus.Feed(this, m_albums);
    bus.Feed(this, m_games);
    bus.On<rules::bingo::UserLoginProfile>(this, [this](const auto&) {
      m_isTold = false;
      m_due.reset();
    });
    bus.On<rules::bingo::Joined>(this, [this](const auto&) {
      if (m_isTold) return;
      m_client.Ask(rules::bingo::GetListNotifications{});
      m_client.Ask(rules::bingo::GetCollectables{});
    });
    bus.On<rules::bingo::Collectables>(this, [this](const auto&) { m_isTold = true; });
    bus.On<rules::bingo::MiniGamesResponse>(this, [this](const rules::bingo::MiniGamesResponse& told) {
      m_playedAt = Now();
      if (!told.giftID.empty() && m_chance.Below(2))
        m_client.Ask(rules::bingo::GiveFreeSpins{told.personToGift, told.giftID});
    });
    bus.On<rules::bingo::MiniGamesPokerDrawResponse>(this, [this](const auto&) { m_playedAt = Now(); });
    // Whoever is told of cards has them.
    bus.On<rules::bingo::CardsGifted>(this, [this](const auto&) { Expect(); });
    bus.On<rules::bingo::CardExchanged>(this, [this](const auto&) { Expect(); });
    bus.On<rules::bingo::UpdateFreeCards>(this, [this](const rules::bingo::UpdateFreeCards& told) {
      if (const auto due = std::exchange(m_due, std::nullopt)) EXPECT_EQ(told.freeCardsStatus.total, *due);
    });
  }
  ~Mingling() { EndLife(); }

  // What a small game has won is told when its reels stand.
  bool HasAllChips() const { return Now() - m_playedAt > 3; }

  void DoSomething() {
    using namespace rules::bingo;
    const std::string me = m_client.Account().User.ID, room = m_client.Match().Room.id;
    std::vector<std::string> others;
    for (const auto& [id, user] : m_users.Known)
      if (id != me && user.connected) others.push_back(id);
    const std::string other = others.empty() ? "4711" : m_chance.OneOf(others);
    const auto thing = [this] { return m_chance.Below(5) ? 10 + 10 * m_chance.Below(3) + m_chance.Below(7) : 99; };
    ++Deeds;
    switch (m_chance.Below(14)) {
      case 0:
        return void(m_client.Ask(Publish{"", room, me, "¡Hola! :D"}));
      case 1:
        return void(m_client.Ask(SendPrivateMessage{"", other, "Psst!"}));
      case 2:
        return void(m_client.Ask(GiftCardsToPlayers{room, 1 + m_chance.Below(3), false, others}));
      case 3:
        return void(m_client.Ask(AskCards{{other}}));
      case 4:
        for (const auto& news : m_news.All)
          if (!news.isThanked && news.notificationType == "GIFT_CARDS")
            return void(m_client.Ask(GiftCardsToPlayers{room, 1, true, {news.userID}}));
        return;
      case 5:
        for (const auto& news : m_news.All)
          if (news.notificationType.ends_with("ASK_CARDS")) return void(m_client.Ask(ReplyAskCards{news.userID}));
        return;
      case 6:
        if (const auto read = m_news.Read(); !read.empty()) m_client.Ask(MarkNotificationAsRead{read});
        return;
      case 7:
        return void(m_client.Ask(BuyCollectable{me, thing()}));
      case 8:
        return void(m_client.Ask(ExchangeCollectable{me, other, thing()}));
      case 9:
        if (const int album = 1 + m_chance.Below(4); m_client.Ask(AlbumPrize{album})) m_albums.Trading = album;
        return;
      case 10:
        return void(m_client.Ask(ExchangeCardByGems{room, 1 + m_chance.Below(3)}));
      case 11:
        if (m_client.IsAsking<Spin>()) return;
        m_games.Slot.Staked = m_games.Slot.CostOf(m_games.Slot.Bets.at(size_t(m_chance.Below(3))));
        return void(m_client.Ask(Spin{m_games.Slot.Staked}));
      default:
        if (m_client.IsAsking<Deal>()) return;
        if (m_games.Dealt) return void(m_client.Ask(Draw{m_games.Dealt->awardedCardsPositions}));
        m_games.Poker.Staked = m_games.Poker.CostOf(m_games.Poker.Bets.at(size_t(m_chance.Below(3))));
        return void(m_client.Ask(Deal{.bet = m_games.Poker.Staked}));
    }
  }

  // Only while nothing is on its way.
  void Compare(localportal::BingoHall& hall, int64_t player) {
    auto& games = hall.With<localportal::BingoSmallGames>();
    EXPECT_EQ(m_games.Slot.Free, games.FreeSpins(player));
    EXPECT_EQ(m_games.Poker.Free + (m_games.Dealt ? 1 : 0), games.FreeDeals(player));
    EXPECT_EQ(rules::ToJson(m_client.Account().Profile.gems), rules::ToJson(hall.Players().GemsOf(player)));
    if (!m_isTold) return;
    for (const auto& album : m_albums.All)
      for (const auto& thing : album.collectablesList)
        EXPECT_EQ(m_albums.Count(thing.id), hall.With<localportal::BingoAlbums>().CountOf(player, thing.id));
    const auto kept = hall.With<localportal::BingoNews>().All(player);
    for (size_t i = 0; i < std::min<size_t>(m_news.All.size(), 20); ++i) {
      EXPECT_EQ(m_news.All[i].notificationID, kept.at(i).notificationID);
      EXPECT_EQ(m_news.All[i].isRead, kept.at(i).isRead);
    }
  }
  // A button that waits for ever would be dead.
  bool IsWaiting() const {
    using namespace rules::bingo;
    return IsAskingAny<PurchasePack, PurchaseCard, PurchaseFreeCard, SwapCards, AutomaticPurchase, GiftCardsToPlayers,
                       BuyCollectable, ExchangeCollectable, AlbumPrize, ExchangeCardByGems, Spin, Deal, Draw>();
  }

  int Deeds = 0;

 private:
  template <class... Wishes>
  bool IsAskingAny() const {
    return (m_client.IsAsking<Wishes>() || ...);
  }
  static double Now() { return engine::Loop::Current().RealTime(); }
  void Expect() { m_due = m_client.Match().Shop.FreeCards; }

  BingoClient& m_client;
  rules::Chance& m_chance;
  RoomUsers m_users;
  NewsList m_news;
  Albums m_albums;
  SmallGames m_games;
  std::optional<int> m_due;
  double m_playedAt = -10;
  bool m_isTold = false;
};

}  // namespace bingo
