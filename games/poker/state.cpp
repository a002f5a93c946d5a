/*
 * Keeps one player's picture of a poker table and works out from it what that player may do and
 * what the frame draws. The constructor reads a snapshot and the Take methods apply events on top:
 * a started hand replaces nearly the whole state, bets and cards change single seats, and an ended
 * hand is copied into Over before the seats are cleared. The questions are const and compute their
 * sums and prices afresh from Places, Board, Collected and Actions. The cost of a bet and the
 * sound of a hand's end depend on the state before the event, so ask for them before Take.
 */
#include "poker/state.h"

#include <algorithm>

namespace poker {
namespace {

// With a turn time of 30 seconds, 21 count as left.
constexpr double LeftOfTurn = 0.7;  // so much, where a snapshot doesn't say it

struct Badge {
  const char *Text, *Color;
};
// The order decides: a fold hides an all-in, and an all-in hides the last bet, call, raise or
// check. Other deeds, such as showing a hand, give empty strings, not null pointers.
Badge BadgeOf(const State::Seat& seat) {
  if (seat.HasFolded) return {"POKER_DEED_FOLD", "#B7C3E6"};
  if (seat.IsAllIn) return {"POKER_ALL_IN", "#FF9D9D"};
  switch (seat.Last) {
    case PLAYER_ACTION_BET:
      return {"POKER_DEED_BET", "#7FE8A6"};
    case PLAYER_ACTION_CALL:
      return {"POKER_DEED_CALL", "#9CCBFF"};
    case PLAYER_ACTION_RAISE:
      return {"POKER_DEED_RAISE", "#FFD35C"};
    case PLAYER_ACTION_CHECK:
      return {"POKER_DEED_CHECK", "#D9E4FF"};
    default:
      return {"", ""};
  }
}

}  // namespace

State::State(std::string me, const MatchSnapshot& match)
    : Me(std::move(me)),
      BigBlind(int64_t(match.settings().big_blind_amount())),
      IsRunning(!match.player_in_turn().empty()),
      Board(CardsIn(match.community_cards(), OnBoard)),
      Seconds{LeftOfTurn * double(match.settings().turn_time())} {
  for (const auto& pot : match.pots()) Collected.push_back(int64_t(pot.amount()));
  for (const auto& chair : match.chairs()) {
    // Disabled chairs get no entry in Places, so a lookup by chair may find nothing.
    if (!chair.enabled()) continue;
    const auto& player = chair.player();
    Seat seat{.Player = player.id(),
              .Cash = int64_t(player.cash()),
              .Bet = int64_t(chair.bet().amount()),
              .Last = player.last_action(),
              .IsIn = player.starter(),
              .HasFolded = player.folded(),
              .IsAllIn = player.all_in(),
              .Hand = CardsIn(player.hand().cards(), InHand)};
    // Whoever is still in, but whose cards aren't known, gets two backs. Known cards lie face up
    // instead, and a folded or hidden hand has no backs.
    const bool holds = seat.IsIn && !seat.HasFolded && seat.Last != PLAYER_ACTION_HIDE_HAND && seat.Hand.empty();
    seat.Backs.Is = holds ? 2 : 0;
    Places[chair.id()] = seat;
    if (chair.dealer()) Dealer = chair.id();
    if (!Me.empty() && player.id() == Me) MyChair.Is = chair.id();
    // If no actions are listed for the one in turn, InTurn stays empty, although IsRunning is
    // already true.
    if (player.id() != match.player_in_turn() || player.allowed_actions().empty()) continue;
    InTurn = player.id();
    Actions = {player.allowed_actions().begin(), player.allowed_actions().end()};
  }
}

// An empty name matches no seat, not even a free one, so Mine() is null for an onlooker without a
// name. The pointer leads into Places and must not outlive its entry.
const State::Seat* State::SeatOf(const std::string& player) const {
  for (const auto& [_, seat] : Places)
    if (!player.empty() && seat.Player == player) return &seat;
  return nullptr;
}

void State::EndTurn() {
  InTurn.clear();
  Actions.clear();
}

void State::Take(const MatchStartedEvent& event) {
  State next(Me, event.match());
  // Rests has to be saved before the assignment below, which overwrites everything. Over is
  // emptied by it, so the finished hand disappears here.
  next.Rests = std::move(Rests);
  if (next.MyChair.Is < 0) next.MyChair = MyChair;
  *this = std::move(next);
  IsRunning = true;  // nobody may be in turn yet
  // Who is dealt in comes from active() here, replacing the starter() that the constructor read.
  for (const auto& chair : event.match().chairs())
    if (const auto seat = Places.find(chair.id()); seat != Places.end()) seat->second.IsIn = chair.player().active();
  // The constructor may have given two backs already, but the dealt cards are counted up one by
  // one from none.
  for (auto& [_, seat] : Places) seat.Backs.Is = 0;
  // Compared with an empty state, everybody who is in counts as newly dealt in and is woken.
  Wake({});
}
// Only events tell who rests: in a snapshot, whoever is just coming in isn't ready, either.
void State::Keep(const State& before) {
  Rests = before.Rests;
  Wake(before);
}
// Nobody tells of those who rested before I came, nor of those who never get ready.
void State::Doubt() {
  // try_emplace leaves known answers alone: whoever has said they are ready isn't turned into a
  // resting player.
  for (const auto& [_, seat] : Places)
    if (IsIdle() && !seat.Player.empty() && seat.Player != Me) Rests.Is.try_emplace(seat.Player, true);
}
// Whoever is dealt in doesn't rest, though nobody may have told so. They may from the next hand on.
void State::Wake(const State& before) {
  for (const auto& [_, seat] : Places) {
    const auto* was = before.SeatOf(seat.Player);
    // Only a change from not being in to being in wakes a player. Somebody who chose to rest
    // during a hand they already played in keeps that choice.
    if (IsRunning && seat.IsIn && !seat.HasFolded && !(was && was->IsIn)) Rests.Is.erase(seat.Player);
  }
}
void State::Take(const PlayerSeatedEvent& event) {
  // A repeated message must not reset a seat, which would lose its cards and deeds.
  if (Find(event.player().id())) return;
  auto& seat = Places[int(event.chair())];
  // The bet of whoever sat here before stays on the cloth, so that Pots() and Highest() don't drop
  // in the middle of a round. IsIn is false: a newcomer waits for the next hand.
  seat = {.Player = event.player().id(), .Cash = int64_t(event.player().cash()), .Bet = seat.Bet};
  if (seat.Player == Me) MyChair.Is = int(event.chair());
}
void State::Take(const PlayerLeftEvent& event) { Free(event.player().id()); }
void State::Free(const std::string& player) {
  auto* seat = Find(player);
  if (!seat || player == Me) return;  // the table stays as I saw it, below the message
  *seat = {.Bet = seat->Bet};
  if (InTurn == player) EndTurn();
  Rests.Is.erase(player);
}
void State::Take(const PlayerBankRefilledEvent& event) {
  if (auto* seat = Find(event.player().id())) seat->Cash += int64_t(event.amount());
}
void State::Take(const CheckEvent& event) {
  // The turn ends even if the player has no seat here, so this comes before the lookup.
  EndTurn();
  auto* seat = Find(event.player().id());
  if (!seat) return;
  seat->IsAllIn = event.player().all_in();
  seat->Last = PLAYER_ACTION_CHECK;
}
void State::Take(const FoldEvent& event) {
  EndTurn();
  auto* seat = Find(event.player().id());
  if (!seat) return;
  seat->HasFolded = true;
  seat->Last = PLAYER_ACTION_FOLD;
  seat->Backs.Is = 0;
}
// A card without a rank is face down and adds a back, up to two. A Hand never exceeds InHand,
// since CardsIn caps it wherever it is filled, so the unsigned subtraction can't wrap around.
void State::Take(const PlayerCardDealtEvent& event) {
  auto* seat = Find(event.player().id());
  if (!seat) return;
  if (!event.card().rank())
    seat->Backs.Is = std::min(seat->Backs.Is + 1, int(InHand));
  else
    for (const auto& card : CardsIn(std::vector{event.card()}, InHand - seat->Hand.size())) seat->Hand.push_back(card);
}
void State::Take(const BetRoundEndedEvent& event) {
  EndTurn();
  // The message brings all pots, so they replace the old ones. The bets have to go at the same
  // time, or Pots() would count those chips twice.
  Collected.clear();
  for (const auto& pot : event.pots()) Collected.push_back(int64_t(pot.amount()));
  for (auto& [_, seat] : Places) seat.Bet = 0;
}
void State::Take(const FlopStartedEvent& event) {
  if (event.cards_size() < 3) return;
  BeginStreet({event.cards(0), event.cards(1), event.cards(2)});
}
void State::BeginStreet(const std::vector<Card>& cards) {
  // Takes no more than the room left on the board: with three cards lying there, two at most.
  // Those who folded keep their last deed, the others start the street without one.
  for (const auto& card : CardsIn(cards, OnBoard - Board.size())) Board.push_back(card);
  for (auto& [_, seat] : Places)
    if (!seat.HasFolded) seat.Last = 0;
}
void State::Take(const HandShownEvent& event) {
  if (InTurn == event.player_id()) EndTurn();
  auto* seat = Find(event.player_id());
  if (!seat) return;
  seat->Hand = CardsIn(event.cards(), InHand);
  seat->Backs.Is = 0;
  seat->Last = PLAYER_ACTION_SHOW_HAND;
}
void State::Take(const HandHiddenEvent& event) {
  if (InTurn == event.player_id()) EndTurn();
  auto* seat = Find(event.player_id());
  if (!seat) return;
  seat->Backs.Is = 0;
  seat->Last = PLAYER_ACTION_HIDE_HAND;
}
void State::Take(const MatchEndedEvent& event) {
  EndTurn();
  // The copy must be made first, as the lines below change the cash and wipe the seats, board and
  // pots it preserves.
  Over.Is = Result{Places, Board, Collected, event, {}};
  // The prize is booked in full at once, while Seats() holds back what isn't paid out yet. With
  // 100 in cash and a prize of 60, Cash is 160, but 100 is shown until the payment.
  for (const auto& prize : event.prizes())
    for (const auto& [player, _] : prize.players())
      if (auto* seat = Find(player)) seat->Cash += int64_t(prize.amount());
  for (auto& [_, seat] : Places) seat = {.Player = seat.Player, .Cash = seat.Cash};
  Board.clear();
  Collected.clear();
  Dealer = -1;
  IsRunning = false;
}
void State::Take(const PlayerCashPaidEvent& event) {
  if (!Over.Is) return;
  // Each message settles the first prize still open for this player. Whoever wins pots 0 and 1
  // needs two messages, and a third changes nothing.
  const auto& prizes = Over.Is->Ended.prizes();
  for (int pot = 0; pot < prizes.size(); ++pot)
    if (prizes[pot].players().contains(event.player().id()) && !Over.Is->IsPaid(pot, event.player().id()))
      return Over.Is->Paid.push_back({pot, event.player().id()});
}
bool State::Result::IsPaid(int pot, const std::string& player) const {
  return std::ranges::any_of(Paid, [&](const Payment& one) { return one.Pot == pot && one.Player == player; });
}
// For those of whom the portal tells nothing.
void State::Result::PayRest() {
  for (int pot = 0; pot < Ended.prizes_size(); ++pot)
    for (const auto& [player, _] : Ended.prizes(pot).players())
      if (!IsPaid(pot, player)) Paid.push_back({pot, player});
}
// The amount counts in full for each winner of a pot, just as it was booked when the hand ended.
int64_t State::Result::DueTo(const std::string& player) const {
  int64_t due = 0;
  for (int pot = 0; pot < Ended.prizes_size(); ++pot)
    if (Ended.prizes(pot).players().contains(player) && !IsPaid(pot, player))
      due += int64_t(Ended.prizes(pot).amount());
  return due;
}
void State::Take(const PlayerInTurnChangedEvent& event) {
  InTurn = event.player().id();
  Actions = {event.actions().begin(), event.actions().end()};
  // Chips spent elsewhere are missing here, too.
  if (auto* seat = Find(InTurn); seat && event.player().cash() > 0) seat->Cash = int64_t(event.player().cash());
  const bool isShowdown = std::ranges::count(Actions, int(PLAYER_ACTION_SHOW_HAND)) > 0;
  // Whoever plays has two cards, also if nobody has told of them.
  if (IsFirstRound())
    for (auto& [_, seat] : Places)
      if (seat.IsIn && !seat.HasFolded && seat.Player != Me && seat.Hand.empty()) seat.Backs.Is = int(InHand);
  // At a showdown the clock is capped: of 20 seconds only 3 are shown, while a duration of 2 stays
  // 2.
  Seconds.Is = isShowdown ? std::min<double>(SecondsToShow, event.duration()) : event.duration();
}

// ---- What I may do

bool State::May(PlayerAction action) const { return MayPlay() && std::ranges::count(Actions, int(action)) > 0; }
// If the big blind is 20 and its poster had only 12 left, a call in the first round still goes up
// to 20.
int64_t State::Highest() const {
  int64_t highest = IsFirstRound() ? BigBlind : 0;  // also if who posts it has less
  for (const auto& [_, seat] : Places) highest = std::max(highest, seat.Bet);
  return highest;
}
int64_t State::Price() const { return Mine() ? std::min(Mine()->Cash, Highest() - Mine()->Bet) : 0; }
int64_t State::LeastBet() const { return std::min(MostBet(), Highest() + BigBlind); }
int64_t State::MostBet() const { return Mine() ? Mine()->Cash + Mine()->Bet : 0; }
bool State::CanOthersBet() const {
  return std::ranges::any_of(Places, [this](const auto& one) {
    const Seat& seat = one.second;
    return seat.Player != Me && seat.IsIn && !seat.HasFolded && seat.Cash > 0;
  });
}
bool State::MayRaise() const {
  return (May(PLAYER_ACTION_BET) || May(PLAYER_ACTION_RAISE)) && Highest() < MostBet() && CanOthersBet();
}
bool State::MayChooseAhead() const {
  // IsPlaying() comes first because it makes sure that Mine() isn't null.
  if (!IsPlaying() || MayPlay() || Mine()->IsAllIn || Mine()->Hand.size() < InHand) return false;
  if (InTurn.empty()) return Board.size() < OnBoard && CanOthersBet();  // bets are gathered, cards come
  return !std::ranges::count(Actions, int(PLAYER_ACTION_SHOW_HAND));
}
int64_t State::SumOfPots() const {
  int64_t pots = 0;
  for (const int64_t pot : Collected) pots += pot;
  return pots;
}
int64_t State::Pots() const {
  int64_t pots = SumOfPots();
  for (const auto& [_, seat] : Places) pots += seat.Bet;
  return pots;
}

// ---- For the frame

std::vector<int> State::Around() const {
  std::vector<int> chairs;
  for (const auto& [chair, _] : Places) chairs.push_back(chair);
  if (const auto mine = std::ranges::find(chairs, MyChair.Is); mine != chairs.end())
    std::rotate(chairs.begin(), mine, chairs.end());
  chairs.resize(std::min(chairs.size(), size_t(rules::poker::Seats)));
  return chairs;
}

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  for (const int chair : Around()) {
    const auto& seat = Places.at(chair);
    tables::SeatFacts facts{.Position = uint32_t(chair)};
    if (!seat.Player.empty()) {
      facts.Player = seat.Player;
      facts.Points = seat.Cash - (Over.Is ? Over.Is->DueTo(seat.Player) : 0);
      facts.PointsPicture = "chip-gold";
      if (chair == Dealer) facts.Mark = "dealer";
      facts.Deed = BadgeOf(seat).Text;
      facts.DeedColor = BadgeOf(seat).Color;
      facts.IsOut = IsRunning && (!seat.IsIn || seat.HasFolded);
      facts.IsAsleep = Rests.Is.contains(seat.Player) && Rests.Is.at(seat.Player);
    }
    seats.push_back(facts);
  }
  return seats;
}

tables::TurnFacts State::Turn() const {
  return InTurn.empty() ? tables::TurnFacts() : tables::TurnFacts{{InTurn}, Seconds.Is};
}

bool State::IsWaiting() const {
  return !IsRunning && !Over.Is &&
         std::ranges::count_if(Places, [](const auto& one) { return !one.second.Player.empty(); }) < 2;
}

bool State::IsIdle() const { return !IsRunning && !Over.Is && Mine() && !DoIRest() && !IsWaiting(); }

// Names somebody only if all the others are known to rest; one player of whom nothing is known is
// enough for an empty answer. Among several, the one on the highest chair is named.
std::string State::Resting() const {
  if (!IsIdle()) return {};
  std::string resting;
  for (const auto& [_, seat] : Places) {
    if (seat.Player.empty() || seat.Player == Me) continue;
    if (!Rests.Is.contains(seat.Player) || !Rests.Is.at(seat.Player)) return {};
    resting = seat.Player;
  }
  return resting;
}

int64_t State::Spent(const MatchStartedEvent& event) const {
  for (const auto& chair : event.match().chairs())
    if (!Me.empty() && chair.player().id() == Me) return int64_t(chair.bet().amount());
  return 0;
}
// Winnings are negative spending: a payout of 60 gives -60.
int64_t State::Spent(const MatchEndedEvent& event) const {
  int64_t won = 0;
  for (const auto& prize : event.prizes())
    if (prize.players().contains(Me)) won += int64_t(prize.to_pay());
  return -won;
}

tables::Cue State::Shows(const TurnTimeoutEvent& event) const {
  if (event.player().id() != Me) return {};
  return {.Notice = {"POKER_AUTOPLAY"}};
}
tables::Cue State::Shows(const MatchEndedEvent& event) const {
  tables::Cue cue;
  bool haveWon = false;
  for (int prize = 0; prize < event.prizes_size(); ++prize)
    for (const auto& [player, _] : event.prizes(prize).players()) {
      // Chips that merely come back make nobody a winner: neither the shine nor the winning sound
      // counts them.
      if (IsUncalled(event, prize)) continue;
      haveWon |= player == Me;
      cue.Shining.push_back(player);
    }
  // AmIn() must still see the hand: once Take has cleared the seats, a loser would hear "collect"
  // instead of "lose".
  cue.Sound = haveWon ? "win" : AmIn() ? "lose" : "collect";
  return cue;
}

}  // namespace poker
