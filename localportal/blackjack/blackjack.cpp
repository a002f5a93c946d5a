#include "localportal/blackjack/blackjack.h"

#include <algorithm>

#include "localportal/accounts/once.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"
#include "rules/refusals.h"

namespace localportal {
namespace {

namespace wire = quillongames::api::blackjack;
using rules::blackjack::Move, rules::blackjack::Result, rules::blackjack::Round, rules::blackjack::TotalsOf;

constexpr uint64_t Bets[] = {50, 100, 200, 500, 1'000, 2'000, 5'000, 10'000, 20'000, 50'000, 100'000};

const Refusal TooFewChips{engine::Status::FailedPrecondition, rules::refusals::TooFewChips};
const Refusal NotInThisHand{engine::Status::FailedPrecondition, "not now"};

constexpr std::pair<Move, const char*> Actions[] = {{Move::Hit, "HIT"},
                                                    {Move::Stand, "STAND"},
                                                    {Move::Double, "DOUBLE"},
                                                    {Move::Split, "SPLIT"},
                                                    {Move::Surrender, "SURRENDER"},
                                                    {Move::Insure, "PAY_INSURANCE"},
                                                    {Move::Refuse, "REJECT_INSURANCE"}};

const char* NameOf(Result result) {
  constexpr const char* names[] = {"playing", "win", "push", "lose", "surrendered"};
  return names[size_t(result)];
}

template <class Values>
void Fill(Values& to, const std::vector<rules::blackjack::Card>& cards) {
  const auto totals = TotalsOf(cards);
  to.set_primary(uint32_t(totals.Least));
  to.set_secondary(uint32_t(totals.Best));
  if constexpr (requires { to.set_best(0); }) to.set_best(uint32_t(totals.Best));
}

void Lay(wire::Hand& to, const std::vector<rules::blackjack::Card>& cards) {
  for (const auto& card : cards) {
    auto& one = *to.add_cards();
    one.set_rank(uint32_t(card.Rank));
    one.set_suit(uint32_t(card.Suit));
    one.set_visible(true);
    Fill(*one.mutable_values(), {card});
  }
  Fill(*to.mutable_values(), cards);
}

Move MoveForAbsent(const Round& round) {
  if (round.May(Move::Refuse)) return Move::Refuse;
  const bool draws = rules::blackjack::IsCardHarmless(TotalsOf(round.Mine()[round.InPlay()].Cards));
  return draws && round.May(Move::Hit) ? Move::Hit : Move::Stand;
}

template <class Method>
void OnMove(Portal& portal, Move move) {
  auto& hands = portal.Get<Blackjack>();
  OnChips<Method>(portal, [&hands, move](const Account& who, const auto& request) {
    return hands.Do(who, request.match_id(), move);
  });
}

const Serves blackjack([](Portal& portal) {
  auto& hands = portal.Get<Blackjack>();
  OnOwn<rpc::BlackJack::GetSettings>(
      portal, [](const Account&, const wire::Empty&) -> Answer<wire::Configuration> { return Blackjack::Rules(); });
  OnChips<rpc::BlackJack::Start>(portal, [&hands](const Account& who, const wire::StartRequest& request) {
    return hands.Start(who, request.initial_bet());
  });
  OnMove<rpc::BlackJack::Hit>(portal, Move::Hit);
  OnMove<rpc::BlackJack::Stand>(portal, Move::Stand);
  OnMove<rpc::BlackJack::Double>(portal, Move::Double);
  OnMove<rpc::BlackJack::Split>(portal, Move::Split);
  OnMove<rpc::BlackJack::Surrender>(portal, Move::Surrender);
  OnMove<rpc::BlackJack::PayInsurance>(portal, Move::Insure);
  OnMove<rpc::BlackJack::RejectInsurance>(portal, Move::Refuse);
  OnSignedIn<rpc::BlackJack::Snapshot>(
      portal, [&hands](const Account& who, const wire::SnapshotRequest&) -> Answer<wire::GameSnapshot> {
        return hands.Newest(who);
      });
  OnSignedIn<rpc::BlackJack::FSM>(portal, [&hands](const Account& who, const wire::FSMRequest& request) {
    return hands.States(who, request.match_id());
  });
});

}  // namespace

Blackjack::Blackjack(Portal& portal) : m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()) {
  Seeds = rules::Chance(portal.Entropy());
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS blackjack (account INTEGER PRIMARY KEY, id INTEGER, bet INTEGER, seed INTEGER, "
      "moves TEXT)");
  for (const auto& row : m_database.Ask("SELECT account FROM blackjack")) m_waits[row.Int(0)] = Wait(row.Int(0));
}

wire::Configuration Blackjack::Rules() {
  wire::Configuration rules;
  rules.set_shoe_decks(rules::blackjack::Decks);
  for (const uint64_t bet : Bets) rules.add_available_bets(bet);
  rules.set_ace_split_allowed(true);
  rules.set_double_after_split_allowed(true);
  rules.mutable_blackjack_odds()->set_payoff(3);
  rules.mutable_blackjack_odds()->set_stake(2);
  rules.mutable_insurance_odds()->set_payoff(2);
  rules.mutable_insurance_odds()->set_stake(1);
  return rules;
}

Answer<wire::GameSnapshot> Blackjack::Start(const Account& who, uint64_t bet) {
  if (std::ranges::find(Bets, bet) == std::end(Bets)) return Refusal{engine::Status::InvalidArgument, "no such bet"};
  EndLeftBehind(who);
  if (!m_accounts.Pay(who.Id, -int64_t(bet))) return TooFewChips;
  const auto last = Of(who);
  const Kept hand{last ? last->Number + 1 : 1, int64_t(bet), Seeds.Next(), ""};
  Keep(who, hand);
  return Tell(who, hand);
}

void Blackjack::EndLeftBehind(const Account& who) {
  auto hand = Of(who);
  if (!hand || hand->Round().IsOver()) return;
  for (auto round = hand->Round(); !round.IsOver();) {
    const Move move = MoveForAbsent(round);
    round.Do(move);
    hand->Moves += char(move);
  }
  Keep(who, *hand);
}

engine::Routine Blackjack::Wait(int64_t account) {
  co_await engine::RealSeconds(SecondsToComeBack);
  if (const auto who = m_accounts.Find(account)) m_database.Together([&] { EndLeftBehind(*who); });
}

Answer<wire::GameSnapshot> Blackjack::Do(const Account& who, const std::string& match, Move move) {
  auto hand = Of(who);
  if (!hand || Tell(who, *hand).table().match_id() != match) return NotInThisHand;
  auto round = hand->Round();
  if (round.IsOver()) return Tell(who, *hand);  // it may not have waited for them
  if (!round.May(move)) return NotInThisHand;
  const int64_t before = round.Staked(hand->Bet);
  round.Do(move);
  if (!m_accounts.Pay(who.Id, before - round.Staked(hand->Bet))) return TooFewChips;
  hand->Moves += char(move);
  Keep(who, *hand);
  return Tell(who, *hand);
}

wire::GameSnapshot Blackjack::Newest(const Account& who) {
  const auto hand = Of(who);
  return hand ? Tell(who, *hand) : wire::GameSnapshot();
}

Answer<wire::FSMResponse> Blackjack::States(const Account& who, const std::string& match) {
  const auto now = Newest(who);
  if (!now.has_table() || now.table().match_id() != match) return NotInThisHand;
  wire::FSMResponse states;
  states.set_game(now.table().state().id());
  for (const auto& hand : now.table().player_hands()) states.add_player_hands(hand.state().id());
  states.set_dealer_hand(now.table().dealer_hand().state().id());
  return states;
}

int64_t Blackjack::StakedBy(const Account& who) {
  const auto hand = Of(who);
  if (!hand) return 0;
  const auto round = hand->Round();
  return round.IsOver() ? 0 : round.Staked(hand->Bet);
}

std::optional<Blackjack::Kept> Blackjack::Of(const Account& who) {
  const auto rows = m_database.Ask("SELECT id, bet, seed, moves FROM blackjack WHERE account = ?", {who.Id});
  if (rows.empty()) return std::nullopt;
  return Kept{rows[0].Int(0), rows[0].Int(1), uint64_t(rows[0].Int(2)), rows[0].Text(3)};
}

// And pays what it brings, once it is over.
void Blackjack::Keep(const Account& who, const Kept& hand) {
  m_database.Run("REPLACE INTO blackjack VALUES (?, ?, ?, ?, ?)",
                 {who.Id, hand.Number, hand.Bet, int64_t(hand.Seed), hand.Moves});
  const auto round = hand.Round();
  if (!round.IsOver()) {
    m_waits[who.Id] = Wait(who.Id);
    return;
  }
  int64_t pays = 0;
  for (size_t mine = 0; mine < round.Mine().size(); ++mine) pays += round.Pays(mine, hand.Bet);
  if (pays) m_accounts.Pay(who.Id, pays);
}

wire::GameSnapshot Blackjack::Tell(const Account& who, const Kept& kept) {
  const Round round = kept.Round();
  wire::GameSnapshot told;
  auto& table = *told.mutable_table();
  table.set_match_id(who.IdText() + "-" + std::to_string(kept.Number));
  table.set_player_id(who.IdText());
  table.set_shoe_size(rules::blackjack::Decks * 52);
  table.set_paid(round.IsOver());
  table.mutable_state()->set_final(round.IsOver());
  table.mutable_state()->set_choice(!round.IsOver());
  table.mutable_state()->set_id(round.IsOver() ? "end" : round.May(Move::Refuse) ? "insurance" : "player");
  for (size_t i = 0; i < round.Mine().size(); ++i) {
    const auto& hand = round.Mine()[i];
    auto& mine = *table.add_player_hands();
    mine.set_id("player-hand-" + std::to_string(i + 1));
    mine.mutable_state()->set_id(NameOf(hand.Ends));
    mine.mutable_state()->set_final(hand.Ends != Result::Open);
    mine.set_split(hand.IsSplit);
    mine.set_blackjack(hand.IsBlackjack());
    mine.set_bet(uint64_t(hand.IsDoubled ? 2 * kept.Bet : kept.Bet));
    if (i == 0 && round.IsInsured()) mine.set_insurance(uint64_t(Round::Insurance(kept.Bet)));
    if (round.IsOver()) mine.set_payoff(uint64_t(round.Pays(i, kept.Bet)));
    Lay(mine, hand.Cards);
    if (i == round.InPlay() && !round.IsOver()) table.set_active_hand_id(mine.id());
  }
  auto& house = *table.mutable_dealer_hand();
  house.set_id("dealer-hand");
  house.mutable_state()->set_id(round.IsOver() ? "end" : "waiting");
  house.mutable_state()->set_final(round.IsOver());
  auto cards = round.House();
  if (!round.IsOver()) cards.resize(1);
  Lay(house, cards);
  if (!round.IsOver()) house.add_cards();  // face down
  for (const auto& [move, name] : Actions)
    if (round.May(move)) told.add_actions()->set_id(name);
  if (round.IsOver()) told.add_actions()->set_id("START");
  return told;
}

}  // namespace localportal
