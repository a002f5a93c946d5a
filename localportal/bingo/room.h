#pragma once
#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/latest.h"
#include "localportal/bingo/players.h"
#include "localportal/bingo/settled.h"

namespace localportal {

class BingoHall;

// What a match has been for somebody who held cards in it.
struct BingoPlayed {
  struct Prize {
    rules::bingo::Goal For = rules::bingo::Goal::None;
    int64_t Chips = 0;  // theirs
    bool IsSuper = false, IsShared = false;
    FIELDS(For, Chips, IsSuper, IsShared)
  };

  std::string Room, Match;
  std::vector<rules::bingo::Card> Cards;
  std::vector<int> Balls;
  int Called = 0;
  std::vector<Prize> Won;
  FIELDS(Room, Match, Cards, Balls, Called, Won)

  bool HasWon(rules::bingo::Goal goal) const { return std::ranges::count(Won, goal, &Prize::For) > 0; }
};

// A room that plays one match after the other, whoever is there. Cards for the next match are sold all the time.
class BingoRoom : public engine::Owner {
 public:
  struct Kind {
    std::string Id, Name, Scheme;
    int64_t Price;
    std::string Picture = {};  // if it looks other than its kind
  };
  // What a player in the room may ask.
  using Hears = rules::bingo::Messages<
      rules::bingo::PurchasePack, rules::bingo::PurchaseCard, rules::bingo::PurchaseFreeCard, rules::bingo::SwapCards,
      rules::bingo::AskAvailableForPurchase, rules::bingo::AutomaticPurchase, rules::bingo::AutomaticPurchaseStatus,
      rules::bingo::CardHourlyBonusRequest, rules::bingo::ExtraBallRequest, rules::bingo::UpdatedRequest>;

  BingoRoom(Portal& portal, BingoHall& hall, Kind kind);
  ~BingoRoom() { EndLife(); }

  const Kind& Is() const { return m_kind; }
  // A card is worth as much in gems as it costs in chips.
  static rules::bingo::Gems GemsForCard(int64_t price);
  int Played() const { return m_played; }
  bool IsPlaying() const { return !m_match.Wins.empty(); }
  const std::set<int64_t>& Present() const { return m_present; }
  int Heads() const { return int(m_present.size() + m_company.size() + m_regulars.size()); }
  bool HasCardsOf(int64_t player) const;  // in the running match, for the next, or ordered
  const rules::bingo::Jackpot& Jackpot() const { return m_match.Jackpot; }
  // Points that the cards in the running match have brought so far.
  int PointsOf(int64_t player) const;

  void Come(int64_t player);
  void Go(int64_t player);     // perhaps only the line is lost
  void Leave(int64_t player);  // by their own wish
  // Whoever has left is elsewhere now: what they had ordered here ends.
  void Forget(int64_t player);
  // Somebody here has just learnt how to play, and would like cards for the next match. One in which no player has
  // cards ends for that. Once for each, and once for each match: the others want to play, too.
  void WaitForPupil(int64_t player);
  // What somebody is told who comes now. Those who are here already must know the same.
  std::vector<std::string> Welcome(int64_t player);

  void Take(int64_t player, const rules::bingo::PurchasePack& wish);
  void Take(int64_t player, const rules::bingo::PurchaseCard& wish);
  void Take(int64_t player, const rules::bingo::PurchaseFreeCard& wish);
  void Take(int64_t player, const rules::bingo::SwapCards&);
  void Take(int64_t player, const rules::bingo::AskAvailableForPurchase&);
  void Take(int64_t player, const rules::bingo::AutomaticPurchase& wish);
  void Take(int64_t player, const rules::bingo::AutomaticPurchaseStatus&);
  void Take(int64_t player, const rules::bingo::CardHourlyBonusRequest&);
  void Take(int64_t player, const rules::bingo::ExtraBallRequest& wish);
  void Take(int64_t player, const rules::bingo::UpdatedRequest&);

  std::vector<int> NextBalls;  // a test may say in which order they come; then also the extra balls

 private:
  // Cards for each of so many matches to come. While the player's line is lost the order rests, but not for ever.
  struct Order {
    int Cards = 0, Matches = 0, Missed = 0;
    bool IsLeft = false;
  };
  struct ExtraOffer {
    ExtraBallTerms Terms;
    std::vector<int> Left;  // in the order in which they will be drawn
    int Drawn = 0;
  };

  engine::Routine Live();
  void BeginIn(double seconds);
  void Invite();
  void KeepCompany();
  // The room's company buys its cards little by little, so that this part of it has some.
  void SellToCompany(double part);
  // What is won in the next match, by the cards sold so far: it only grows.
  void RaisePrizes();
  void Begin();
  // From here on the match counts, even if the portal ends before it does. False if it has to be tried again.
  bool SetAside();
  void Call();
  bool Give(const BingoWin& win);
  void OfferExtraBalls();
  void End();

  // Sells these cards for the next match. Else it tells why not; none if it may be tried again.
  std::optional<std::string> Sell(int64_t player, const std::vector<rules::bingo::Card*>& cards, bool isFree = false);
  void Answer(int64_t player, const std::string& wish, const std::optional<std::string>& refusal);
  // So many that nobody has bought yet; none if there are not so many.
  std::vector<rules::bingo::Card*> Unsold(int64_t player, int count);
  // Buys what the player has ordered for the next match, if they are here.
  void Fill(int64_t player, bool isLastChance = false);
  rules::bingo::CardBonus BonusFor(int64_t player);
  rules::bingo::AutomaticPurchased OrderOf(int64_t player, bool isNew) const;

  std::vector<rules::bingo::Card>& OfferTo(int64_t player);
  rules::bingo::AvailableForPurchaseUpdated ShopFor(int64_t player);
  rules::bingo::PrizeBoardUpdated BoardFor(int64_t player) const;
  rules::bingo::OpponentsUpdated People() const;
  rules::bingo::Player Told(int64_t player) const;
  template <class Make>
  void TellAll(Make make);

  Portal& m_portal;
  BingoHall& m_hall;
  BingoBank& m_bank;
  BingoPlayers& m_players;
  const Kind m_kind;
  rules::Chance m_chance;
  std::set<int64_t> m_present, m_awaitedPupils;
  std::vector<rules::bingo::Player> m_regulars, m_company;  // nameless ones, and residents
  std::map<std::string, int> m_companyCards;                // for the next match
  int m_played = 0, m_lastCard = 0;
  double m_nextAt = 0, m_notBefore = 0;
  bool m_hasWaited = false;  // since the last match began

  std::map<int64_t, std::vector<rules::bingo::Card>> m_offers;  // for the next match
  std::map<int64_t, Order> m_orders;
  std::map<int64_t, int> m_filled;  // cards for the next match that orders have bought, also cancelled ones
  std::map<int64_t, std::vector<rules::bingo::Card>> m_cards;  // in the running one, whoever is still here
  std::vector<int> m_balls;                                    // all ninety
  SettledBingo m_match;
  size_t m_called = 0, m_given = 0;
  std::map<int64_t, ExtraOffer> m_extra;
  engine::Latest m_living;
  rules::bingo::PrizeBoardUpdated m_board;  // of the last match until the next
};

}  // namespace localportal
