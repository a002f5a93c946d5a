/*
 * Plays the slot and the draw poker over the hall's messages. Each account has one row in
 * bingo_small_games with its free spins and deals, a gift that waits, and the hand between deal
 * and draw. Spins and deals have their stake checked by MayPay; then chips, pot and row change
 * inside one Trade, whose failure is told as a refusal. A draw needs a deal before it, and finds
 * the cards in the row. Balances and pots are told later by two routines.
 */
#include "localportal/bingo/small_games.h"

#include <algorithm>

#include "localportal/people/residents.h"
#include "rules/drawpoker.h"

namespace localportal {

using namespace rules::bingo;
using engine::RealSeconds;

namespace {

const BingoHall::Has<BingoSmallGames> smallGames;
// Each can be divided by three, so no chip is lost when the draw splits a bet: 30 gives 10 to each
// hand.
const std::vector<int64_t> bets = {30, 60, 150, 300, 600, 1'500, 3'000};  // three hands share them
constexpr int64_t Hands = 3;

// Indexed by the number of a play's Is, so the order here must follow that enum.
constexpr const char* Plays[] = {
    "NONE",       "PAIR",           "TWO_PAIR",       "THREE_OF_A_KIND",  "STRAIGHT",       "FLUSH",
    "FULL_HOUSE", "FOUR_OF_A_KIND", "STRAIGHT_FLUSH", "WILD_ROYAL_FLUSH", "FIVE_OF_A_KIND", "ROYAL_FLUSH"};

// "14-1 1-0 …"
std::string Written(const rules::Cards& cards) {
  // The space after the last card matters, since Read moves from one space to the next. In "14-1
  // 1-0 " it starts at 0, then at 5, and the last space takes it to 9, the length. Without it,
  // find would give npos, npos + 1 is 0, and the loop would never end.
  std::string text;
  for (const auto& card : cards) text += std::to_string(card.Rank) + "-" + std::to_string(card.Suit) + " ";
  return text;
}
rules::Cards Read(const std::string& text) {
  rules::Cards cards;
  for (size_t at = 0; at < text.size(); at = text.find(' ', at) + 1)
    cards.push_back({std::atoi(text.c_str() + at), std::atoi(text.c_str() + text.find('-', at) + 1)});
  return cards;
}

std::vector<int> PlacesOf(const rules::drawpoker::Marks& marks) {
  std::vector<int> places;
  for (size_t i = 0; i < marks.size(); ++i)
    if (marks[i]) places.push_back(int(i));
  return places;
}

}  // namespace

BingoSmallGames::BingoSmallGames(Portal& portal, BingoHall& hall)
    : m_portal(portal),
      m_hall(hall),
      m_database(portal.Get<Database>()),
      m_pots(portal.Get<Pots>()),
      m_chance(portal.Entropy()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_small_games (account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,"
      " spins INTEGER NOT NULL, deals INTEGER NOT NULL, gift INTEGER NOT NULL DEFAULT 0, receiver INTEGER NOT NULL "
      "DEFAULT 0, hand TEXT NOT NULL DEFAULT '', bet INTEGER NOT NULL DEFAULT 0, paid INTEGER NOT NULL DEFAULT 0)");
  hall.AtSignIn.Add(this, [this](const BingoHall::SignedIn& who) {
    who.User.mini_games = {{FreeSpins(who.Player), bets}, {FreeDeals(who.Player), bets}};
    who.Game.game_params.push_back({.name = "minigame_1_jackpot_amount", .value = m_pots.Read(SlotPot).Chips});
    who.Game.game_params.push_back({.name = "minigame_3_jackpot_amount", .value = m_pots.Read(PokerPot).Chips});
  });
  hall.On<Spin>([this](int64_t player, const auto& wish) { Take(player, wish); });
  hall.On<Deal>([this](int64_t player, const auto& wish) { Take(player, wish); });
  hall.On<Draw>([this](int64_t player, const auto& wish) { Take(player, wish); });
  hall.On<GiveFreeSpins>([this](int64_t player, const GiveFreeSpins& gift) {
    // The gift counter serves as the gift's number, so a late message about an earlier gift does
    // nothing.
    if (std::to_string(Of(player).Int(2)) == gift.pendingGiftID) PassOn(player);
  });
  // Whoever wins the bingo plays a hand on the house.
  hall.AtPlayed.Add(this, [this](int64_t player, const BingoPlayed& played) {
    if (!played.HasWon(Goal::Bingo)) return;
    Of(player);
    m_database.Run("UPDATE bingo_small_games SET deals = deals + 1 WHERE account = ?", {player});
    m_hall.Tell(player, FreeDealGift{1});
  });
  // What residents were about to give back when the portal ended
  m_database.Run("UPDATE bingo_small_games SET spins = spins + 1, receiver = 0 WHERE receiver < 0");
  TellPots();
}

Database::Row BingoSmallGames::Of(int64_t player) {
  // Creates the row on first use and leaves an existing one alone. Callers read the columns by
  // number in the order of the SELECT, from 0 for spins to 6 for paid, so that order must stay.
  m_database.Run("INSERT OR IGNORE INTO bingo_small_games (account, spins, deals) VALUES (?, ?, ?)",
                 {player, int64_t(FirstSpins), int64_t(FirstDeals)});
  return m_database
      .Ask("SELECT spins, deals, gift, receiver, hand, bet, paid FROM bingo_small_games WHERE account = ?", {player})
      .at(0);
}

bool BingoSmallGames::MayPay(int64_t player, int64_t bet, int64_t free) {
  // A bet of 0 asks for a free turn. Any other must stand in the list, which also keeps out
  // negative sums.
  if (bet == 0) return free > 0;
  const auto account = m_portal.Get<Accounts>().Find(player);
  return std::ranges::count(bets, bet) && account && account->Chips >= bet;
}

// ---- The slot

void BingoSmallGames::Take(int64_t player, const Spin& wish) {
  while (Of(player).Int(3) != 0) PassOn(player);
  // The row has room for one gift, so an earlier one is settled first. A gift for resident 8 takes
  // two rounds: PassOn turns 8 into -8, then sees the minus and gives the spin back at once. That
  // can raise the free spins, so the row is read only now.
  const auto row = Of(player);
  MiniGamesResponse told{.freeSpins = int(row.Int(0))};
  if (!MayPay(player, wish.bet, row.Int(0))) return m_hall.Tell(player, told);

  const int64_t bet = wish.bet ? wish.bet : FreeBet;
  const bool isJackpot = !NextSpin && Pots::IsWonBy(wish.bet, m_pots.Read(SlotPot).Chips, m_chance);
  SmallSlot::Figures figures = {7, 7, 7};
  if (!isJackpot)
    for (int& one : figures) one = 1 + m_chance.Below(7);
  if (NextSpin) figures = *std::exchange(NextSpin, std::nullopt);
  const auto outcome = SmallSlot::OutcomeOf(figures);
  // The jackpot takes the place of what the reels would have brought: the stake comes back with it.
  const int64_t won = isJackpot ? wish.bet : outcome.Is == SmallSlot::Chips ? bet * outcome.Times : 0;
  int64_t jackpot = 0, receiver = 0;
  if (outcome.Is == SmallSlot::FreeSpin) receiver = Neighbour(player);
  try {
    // A positive sum costs the player, a negative one pays: a stake of 60 with Times 5 gives 60 -
    // 300 = -240. With a jackpot the sum is 0, and Win tells what the pot brought. Win goes before
    // Feed, so the winner's own stake enters the pot after it was won.
    m_hall.Bank().Trade(player, wish.bet - won, [&] {
      if (isJackpot) jackpot = m_pots.Win(SlotPot, player);
      m_pots.Feed(SlotPot, wish.bet);
      m_database.Run(
          "UPDATE bingo_small_games SET spins = spins - ?2, gift = gift + (?3 > 0), receiver = ?3 WHERE account = ?1",
          {player, int64_t(wish.bet == 0), receiver});
    });
  } catch (const std::exception&) {
    // Here told still holds the old count of free spins and no figures, the same answer as for a
    // bet that can't be paid.
    return m_hall.Tell(player, told);
  }
  for (const int one : figures) told.spin.emplace_back(1, SmallSlot::Letters[size_t(one - 1)]);
  if (isJackpot)
    told.prize = {"jackpot", jackpot, true};
  else if (outcome.Is == SmallSlot::Chips)
    told.prize = {"range" + std::to_string(outcome.Times), won};
  else if (outcome.Is == SmallSlot::Experience)
    told.prize = {"experience", Points};
  else if (outcome.Is == SmallSlot::FreeSpin)
    told.prize = {"freeSpins", outcome.Times};
  const auto now = Of(player);
  told.freeSpins = int(now.Int(0));
  if (receiver) {
    told.personToGift = std::to_string(receiver);
    told.giftID = std::to_string(now.Int(2));
  }
  m_hall.Tell(player, told);
  const bool hasPoints = outcome.Is == SmallSlot::Experience;
  if (hasPoints) m_portal.Get<BingoPlayers>().Earn({{player, {.Points = Points}}});
  TellPrize(player, hasPoints);
}

// Anybody who is here; whoever is alone keeps it.
int64_t BingoSmallGames::Neighbour(int64_t player) {
  const auto here = m_hall.PeopleIn(m_hall.RoomOf(player));
  std::vector<int64_t> others;
  for (const int64_t one : here)
    if (one != player) others.push_back(one);
  return others.empty() ? player : m_chance.OneOf(others);
}

void BingoSmallGames::PassOn(int64_t player) {
  // Above 0 it names who is to get the spin, below 0 a resident who is about to return it. The
  // sign is turned before the wait begins, so a quick next spin or a restart finds it.
  const int64_t receiver = Of(player).Int(3);
  if (receiver < 0) return GiveSpin(-receiver, player);  // there is no time to wait for it
  if (receiver == 0) return;
  if (!m_portal.Get<Residents>().IsResident(receiver)) return GiveSpin(player, receiver);
  m_database.Run("UPDATE bingo_small_games SET receiver = -receiver WHERE account = ?", {player});
  Return(receiver, player);
}

// Residents give back what they get. Until then the player's row names them with a minus.
engine::Routine BingoSmallGames::Return(int64_t resident, int64_t player) {
  co_await RealSeconds(m_portal.Get<Residents>().Between(4, 12));
  // Looked at again after the wait: if the next spin has already fetched the gift, the receiver is
  // 0 and no second spin is added.
  if (Of(player).Int(3) == -resident) GiveSpin(resident, player);
}

void BingoSmallGames::GiveSpin(int64_t from, int64_t to) {
  // The gift stands in the row of the person who spun: GiveSpin(5, 9) between two people clears
  // row 5, and so does GiveSpin(8, 5) from resident 8.
  const int64_t player = m_portal.Get<Residents>().IsResident(from) ? to : from;  // whose spin has brought it
  Of(to);
  m_database.Together([&] {
    m_database.Run("UPDATE bingo_small_games SET receiver = 0 WHERE account = ?", {player});
    m_database.Run("UPDATE bingo_small_games SET spins = spins + 1 WHERE account = ?", {to});
  });
  m_hall.Tell(to, FreeSpinsGift{1, m_hall.Portrait(from).name});
}

// ---- The poker

void BingoSmallGames::Take(int64_t player, const Deal& wish) {
  const auto row = Of(player);
  rules::Cards hand = Read(row.Text(4));
  // Who has lost the line before the draw goes on with the same cards.
  if (hand.empty()) {
    if (!MayPay(player, wish.bet, row.Int(1))) return m_hall.Tell(player, MiniGamesPokerDealResponse{});
    hand = rules::drawpoker::Deal(m_chance);
    try {
      m_hall.Bank().Trade(player, wish.bet, [&] {
        m_pots.Feed(PokerPot, wish.bet);
        // Prizes are counted from bet, while paid is what was really staked. A free deal writes
        // FreeBet, 0 and one deal less; a bet of 60 writes 60 twice and leaves the deals. The
        // cards are saved with the payment, so a paid hand is there to go on with.
        m_database.Run("UPDATE bingo_small_games SET hand = ?, bet = ?, paid = ?, deals = deals - ? WHERE account = ?",
                       {Written(hand), wish.bet ? wish.bet : FreeBet, wish.bet, int64_t(wish.bet == 0), player});
      });
    } catch (const std::exception&) {
      return m_hall.Tell(player, MiniGamesPokerDealResponse{});
    }
  }
  MiniGamesPokerDealResponse told{.awardedCardsPositions = PlacesOf(rules::drawpoker::Hints(hand)),
                                  .playValue = Plays[size_t(rules::drawpoker::PlayOf(hand).Is)]};
  for (const auto& card : hand) {
    const auto words = WordsOf(card);
    told.cardsValues.push_back(words.Value);
    told.cardsSuits.push_back(words.Suit);
  }
  m_hall.Tell(player, told);
  if (const auto account = m_portal.Get<Accounts>().Find(player))
    m_hall.Tell(player, MoneyUpdate{.totalReward = account->Chips});
}

void BingoSmallGames::Take(int64_t player, const Draw& wish) {
  const auto row = Of(player);
  const rules::Cards dealt = Read(row.Text(4));
  MiniGamesPokerDrawResponse told;
  const auto refuse = [&](const char* reason) {
    // Replaces the whole answer, so the hands drawn so far aren't shown when the trade fails.
    told = {.drawError = reason};
    m_hall.Tell(player, told);
  };
  // A finished draw empties the hand, so the same cards can't be paid twice.
  if (dealt.empty()) return refuse("no cards have been dealt");
  rules::drawpoker::Marks held;
  for (const int place : wish.drawCards)
    if (place >= 0 && place < int(held.size())) held.set(size_t(place));

  // Taken from the row, not from the message: a bet of 150 gives 50 a hand, and a play that pays 2
  // then brings 100.
  const int64_t share = row.Int(5) / Hands;
  for (int i = 0; i < Hands; ++i) {
    const auto hand = rules::drawpoker::Exchange(dealt, held, m_chance);
    const auto play = rules::drawpoker::PlayOf(hand);
    std::array<CardWords, 5> words;
    std::ranges::transform(hand, words.begin(), WordsOf);
    told.gameCardsValues.push_back({words[0].Value, words[1].Value, words[2].Value, words[3].Value, words[4].Value});
    told.gameCardsSuits.push_back({words[0].Suit, words[1].Suit, words[2].Suit, words[3].Suit, words[4].Suit});
    told.playValues.emplace_back(Plays[size_t(play.Is)]);
    told.gameAwardedCardsPositions.push_back({PlacesOf(play.Counts)});
    told.totalPrize += share * rules::drawpoker::Pays(play.Is);
  }
  told.jackpot = Pots::IsWonBy(row.Int(6), m_pots.Read(PokerPot).Chips, m_chance);
  int64_t jackpot = 0;
  try {
    // The sum leaves the jackpot out, since its size is known only once Win has run; the answer
    // adds it afterwards.
    m_hall.Bank().Trade(player, -told.totalPrize, [&] {
      if (told.jackpot) jackpot = m_pots.Win(PokerPot, player);
      m_database.Run("UPDATE bingo_small_games SET hand = '' WHERE account = ?", {player});
    });
  } catch (const std::exception&) {
    // After a failure the row keeps the cards, which FreeDeals counts as one deal, and the next
    // Deal shows them again without payment.
    refuse("try again");
    return m_hall.Tell(player, FreeDealGift{1});  // for the same cards
  }
  told.totalPrize += jackpot;
  m_hall.Tell(player, told);
  TellPrize(player, false);
}

// ---- What all are told

engine::Routine BingoSmallGames::TellPrize(int64_t player, bool hasPoints) {
  co_await RealSeconds(2.5);
  // Looked up after the wait, so the balance is the newest, and an account that has gone ends the
  // routine.
  const auto account = m_portal.Get<Accounts>().Find(player);
  if (!account) co_return;
  m_hall.Tell(player, MoneyUpdate{.totalReward = account->Chips});
  if (hasPoints) m_hall.Tell(player, LevelProgressionUpgrade{m_hall.LevelOf(player)});
}

engine::Routine BingoSmallGames::TellPots() {
  const auto told = [this](const char* name) {
    const int64_t chips = m_pots.Read(name).Chips;
    return SmallJackpot{chips, chips >= Pots::Least};
  };
  while (true) {
    co_await RealSeconds(5);
    // Slot and poker take the first and third places, as in the sign-in parameters; the second
    // stays empty.
    const MiniGameStatusUpdate status{told(SlotPot), {}, told(PokerPot)};
    for (const auto& room : m_hall.Rooms()) m_hall.TellRoom(room->Is().Id, status);
  }
}

}  // namespace localportal
