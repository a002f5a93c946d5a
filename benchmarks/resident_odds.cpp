// How simple players fare at tables with the portal's residents.
#include <algorithm>
#include <cmath>

#include "localportal/tables/lone_match.h"
#include "odds.h"
#include "quillongames/api/game/belote/belote.pb.h"
#include "quillongames/api/game/buraco/buraco.pb.h"
#include "quillongames/api/game/chinchon/chinchon.pb.h"
#include "quillongames/api/game/dominoes/dominoes.pb.h"
#include "quillongames/api/game/parcheesi/parcheesi.pb.h"
#include "quillongames/api/game/poker/poker.pb.h"
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "quillongames/api/game/tute/tute.pb.h"
#include "rules/belote.h"
#include "rules/buraco.h"
#include "rules/cards_told.h"
#include "rules/chinchon.h"
#include "rules/parcheesi.h"
#include "rules/poker.h"
#include "rules/rummy.h"
#include "rules/tute.h"

namespace {

using namespace localportal;
using namespace quillongames::api::game;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom, rules::Put;

// Each game has two players: one who only knows the rules and follows hints, and one who thinks.
constexpr bool Beginner = false, Sensible = true;

using Player = std::function<Any(const Game& game, const Any& seen, int seat, Mind& mind)>;

// Does what a resident would, but for one kind of move, which `change` makes another.
template <class Match, class Request>
Player UsualBut(void (*change)(const Match&, int seat, Request&, Mind&)) {
  return [change](const Game& game, const Any& seen, int seat, Mind& mind) {
    const Any usual = game.Choose(seat, seen, mind);
    Match match;
    Request request;
    if (!usual.UnpackTo(&request) || !seen.UnpackTo(&match)) return usual;
    change(match, seat, request, mind);
    return Packed(request);
  };
}

struct Trick {
  Cards Lies, Hand, May;  // what has been played, my cards, and those that I may play
  rules::tricks::Ranking Ranks;
  bool IsLast = false, IsPartners = false, HasStock = false;
};
template <class Match, class Hand>
Trick TrickOf(const Match& seen, const Hand& hand, const rules::tricks::Ranking& ranks) {
  Trick trick{.Hand = CardsFrom(hand), .Ranks = ranks};
  for (const auto& play : seen.round().current_trick().player_tricks()) trick.Lies.push_back(CardFrom(play.card()));
  trick.IsLast = int(trick.Lies.size()) + 1 == seen.players_size();
  return trick;
}
// Beginners take each trick that they can, as cheaply as possible. Who thinks leads what nobody can beat, and leaves a
// trick to those who could still take it, or to a partner.
template <bool thinks>
Card Choose(const Trick& trick, const std::function<int(const Card&)>& worth, Mind& mind) {
  if (trick.Lies.empty() && !thinks) return mind.OneOf(trick.May);
  return *std::ranges::min_element(trick.May, {}, [&](const Card& card) {
    const auto& ranks = trick.Ranks;
    if (thinks && trick.IsPartners) return ranks.IsTrump(card) ? 0 : -worth(card);
    const bool isSure = !trick.HasStock && std::ranges::none_of(ranks.Plain, [&](int rank) {
      const Card other{rank, card.Suit};
      return ranks.StrengthOf(other) > ranks.StrengthOf(card) && !std::ranges::count(trick.Hand, other);
    });
    const bool wins = trick.Lies.empty() || ranks.Beats(card, trick.Lies[ranks.BestOf(trick.Lies)]);
    const int gain = wins && (isSure || trick.IsLast || !thinks) ? 100 : 0;
    return 100 * (worth(card) + (ranks.IsTrump(card) ? 10 : 0) - gain) + ranks.StrengthOf(card);
  });
}
template <bool thinks>
void PlayBelote(const belote::MatchView& seen, int, belote::PlayRequest& play, Mind& mind) {
  const int trump = seen.dealer().trump_suit();
  const auto& me = *std::ranges::find(seen.players(), seen.turn(), &belote::MatchView::Player::id);
  Trick trick = TrickOf(seen, me.hand(), rules::belote::With(trump));
  trick.May = CardsFrom(seen.playable_cards().at(seen.turn()).cards());
  trick.IsPartners =
      trick.Lies.size() > 1 && seen.players_size() == 4 && trick.Ranks.BestOf(trick.Lies) == trick.Lies.size() - 2;
  const auto worth = [trump](const Card& card) { return rules::belote::Worth(card, trump); };
  Put(Choose<thinks>(trick, worth, mind), play.mutable_card());
}
template <bool thinks>
void PlayTute(const tute::Match& seen, int seat, tute::PlayRequest& play, Mind& mind) {
  using namespace rules::tute;
  const int trump = seen.dealer().trump_suit();
  Trick trick = TrickOf(seen, seen.players(seat).hand(), With(trump));
  trick.HasStock = !seen.dealer().deck().cards().empty();
  trick.May = Playable(trick.Hand, trick.Lies, trump, trick.HasStock);
  const auto worth = [songs = SongsIn(trick.Hand)](const Card& card) {  // king and horse stay together
    return Worth(card) + (thinks && card.Rank >= Horse && std::ranges::count(songs, card.Suit) ? 12 : 0);
  };
  Put(Choose<thinks>(trick, worth, mind), play.mutable_card());
}

// The dearest of these. Who thinks keeps what could become a meld with another card of the hand.
template <bool thinks>
Card Dearest(const Cards& of, const Cards& hand, int (*worth)(const Card&)) {
  return *std::ranges::max_element(of, {}, [&](const Card& card) {
    const auto isNear = [&](const Card& other) {
      const bool isNext = other.Suit == card.Suit && std::abs(other.Rank - card.Rank) < 3;
      return other != card && (isNext || other.Rank == card.Rank);
    };
    return worth(card) - (thinks ? 6 * int(std::ranges::count_if(hand, isNear)) : 0);
  });
}
template <bool thinks>
void ThrowAtChinchon(const chinchon::Match& seen, int seat, chinchon::DiscardRequest& discard, Mind&) {
  const Cards hand = CardsFrom(seen.players(seat).cards()), loose = rules::chinchon::Loose(hand);
  Put(Dearest<thinks>(loose.empty() ? hand : loose, hand, rules::chinchon::Worth), discard.mutable_card());
}
template <bool thinks>
void ThrowAtRummy(const rummy::Match& seen, int seat, rummy::DiscardRequest& discard, Mind&) {
  const Cards hand = CardsFrom(seen.round().players().at(seen.positions().at(uint32_t(seat))).hand());
  Put(Dearest<thinks>(hand, hand, rules::rummy::Worth), discard.mutable_card());
}

// Beginners take every other pile, lay what is pointed out first, and throw what has the fewest neighbours.
Any BeginBuraco(const Game& game, const Any& any, int seat, Mind& mind) {
  const Any usual = game.Choose(seat, any, mind);
  buraco::Match seen;
  any.UnpackTo(&seen);
  if (buraco::DrawRequest draw; usual.UnpackTo(&draw)) {
    draw.set_pot(mind.Below(2) == 0);
    return Packed(draw);
  }
  if (seen.turn().empty()) return usual;
  if (!seen.plays().empty()) {
    buraco::PlayRequest play;
    *play.mutable_cards() = seen.plays(0).play();
    play.set_combination_id(seen.plays(0).combination().id());
    return Packed(play);
  }
  const auto& team = seen.round().teams(game.SideOf(seat));
  const Cards hand = rules::buraco::ReadAll(team.hands().at(seen.turn()).cards());
  buraco::DiscardRequest discard;
  rules::buraco::Write(
      *std::ranges::min_element(hand, {},
                                [&](const Card& card) {
                                  return std::ranges::count_if(hand, [&](const Card& other) {
                                    return rules::buraco::IsWild(card) ||
                                           (other.Suit == card.Suit && std::abs(other.Rank - card.Rank) < 3);
                                  });
                                }),
      discard.mutable_card());
  return Packed(discard);
}
// Who thinks leaves nothing but a single card. Who is greedy doesn't even leave that.
template <int least>
void TakeAtBuraco(const buraco::Match& seen, int, buraco::DrawRequest& draw, Mind&) {
  draw.set_pot(seen.round().pot_size() >= least);
}

// Beginners lay the first tile that fits. Who thinks lays heavy ones, and ends that others can hardly serve.
template <bool thinks>
void LayAtDominoes(const dominoes::Match& seen, int, dominoes::PlayRequest& play, Mind&) {
  const auto& round = seen.round();
  *play.mutable_move() = *std::ranges::max_element(round.in_turn_activity().moves(), {}, [&](const auto& move) {
    const auto first = move.tile().first(), second = move.tile().second();
    const auto open = move.side() == dominoes::Board::SIDE_LEFT ? first : second;
    const auto serves = [open](const auto& tile) { return tile.first() == open || tile.second() == open; };
    const auto served = std::ranges::count_if(round.hands().at(round.in_turn()).tiles(), serves) +
                        std::ranges::count_if(round.board().tiles(), serves);
    return thinks ? int(first + second) + 4 * int((first == second) + served) : 0;
  });
}

// Beginners run with the front pawn. Who thinks wins steps, and doesn't stop in front of rivals.
template <bool thinks>
void RunAtParcheesi(const parcheesi::Match& seen, int, parcheesi::MoveRequest& run, Mind&) {
  using namespace rules::parcheesi;
  Board board{.Mode = Mode(int(seen.options().mode()))};
  for (const auto& cell : seen.table().board().cells())
    for (const auto& pawn : cell.pawns()) board.At.at(pawn.index()) = int(cell.position().number());
  const auto worthOf = [&](int cell, Color color) {
    const double steps = IsNest(cell) ? 0 : 20 + double(std::ranges::find(PathOf(color), cell) - PathOf(color).begin());
    double danger = 0;
    for (int back = 1; cell <= Ring && !IsSafe(cell) && back <= 12; ++back)
      for (const int rival : board.On(OnRing(cell - back)))
        if (board.AreRivals(color, OwnerOf(rival))) danger += back <= 6 ? 0.45 : 0.12;
    return thinks ? steps * (1 - danger) : steps * steps;
  };
  const auto gain = [&](const parcheesi::Action& action) {
    const auto& movement = action.move_pawn_kind().movement();
    const int pawn = int(movement.translation().pawn_index()), to = int(movement.translation().to().number());
    return worthOf(to, OwnerOf(pawn)) - worthOf(board.At.at(size_t(pawn)), OwnerOf(pawn)) + 1e4 * movement.reward();
  };
  if (run.has_move_pawn())  // not what must be opened, or was earned
    *run.mutable_move_pawn() = std::ranges::max_element(seen.table().allowed_actions(), {}, gain)->move_pawn_kind();
}

// What a player at poker goes by. A hand looks as good as 0 to 3: a top pair is 2, two pairs are 3; a pair that lies on
// the board is nobody's own.
struct AtPoker {
  int Looks = 0, Rivals = 0;
  int64_t Blind = 0, Price = 0, Pot = 0;
  size_t OnBoard = 0;
  bool IsLast = false;  // to bet in each round
};
int Looks(const Cards& hole, const Cards& board, bool isLast) {
  using namespace rules::poker;
  const auto [low, high] = std::minmax(hole[0].Rank, hole[1].Rank);
  const int points = low + high + (low == high ? 10 : 0) + (isLast ? 2 : 0);
  if (board.empty()) return (points >= 18) + (points >= 23) + (points >= 30);
  Cards all = board;
  all.insert(all.end(), hole.begin(), hole.end());
  const Rank mine = StrengthOf(all).Is, common = StrengthOf(board).Is;
  if (mine >= common) return 0;
  if (mine < Rank::TwoPairs || (mine == Rank::TwoPairs && common > Rank::Pair)) return 3;
  const int top = std::ranges::max(board, {}, &Card::Rank).Rank;
  return low == top || high == top || (low == high && low > top) ? 2 : 1;
}
// They raise by so much, or do one of these.
constexpr int64_t Folds = -1, Stays = 0;
// Beginners call with any pair.
int64_t BeginAtPoker(const AtPoker& now) {
  if (now.Looks == 3) return now.Pot / 2;
  return now.Looks > 0 && now.Price <= now.Pot / 2 ? Stays : Folds;
}
// Who thinks bets a top pair, and now and then that there is one, and pays as much as the cards are worth.
int64_t ThinkAtPoker(const AtPoker& now) {
  if (now.Price <= (now.OnBoard == 0 ? now.Blind : 0)) {
    if (now.Looks >= 2) return now.Pot * 2 / 3;
    if (now.Price > 0) return now.Looks > 0 ? Stays : Folds;
    return now.IsLast && now.Rivals == 1 && now.OnBoard < 5 ? now.Pot / 2 : Stays;
  }
  if (now.Looks == 3) return now.Price > now.Pot / 3 ? Stays : now.Pot;
  return double(now.Price) <= double(now.Pot) * (now.Looks == 2 ? 0.4 : now.Looks == 1 ? 0.25 : 0) ? Stays : Folds;
}
// The strongest rule of thumb among fifty: raise each hand, and bet the pot on each flop.
int64_t StealAtPoker(const AtPoker& now) {
  if (now.OnBoard == 0 && now.Price <= now.Blind) return 8 * now.Blind;
  if (now.Price == 0 && (now.OnBoard == 3 || now.Looks >= 2)) return now.Pot;
  return now.Looks >= (now.OnBoard == 0 ? 3 : 2) ? Stays : Folds;
}
Player PlaysPoker(int64_t (*choose)(const AtPoker&)) {
  return [choose](const Game& game, const Any& any, int seat, Mind& mind) {
    poker::MatchSnapshot seen;
    any.UnpackTo(&seen);
    const auto& me = seen.chairs(seat).player();
    const auto may = [&](poker::PlayerAction action) { return std::ranges::count(me.allowed_actions(), action) > 0; };
    if (may(poker::PLAYER_ACTION_SHOW_HAND)) return game.Choose(seat, any, mind);
    AtPoker now{.Blind = int64_t(seen.settings().big_blind_amount()), .OnBoard = size_t(seen.community_cards_size())};
    for (const auto& one : seen.pots()) now.Pot += int64_t(one.amount());
    for (const auto& chair : seen.chairs()) {
      now.Pot += int64_t(chair.bet().amount());
      now.Price = std::max(now.Price, int64_t(chair.bet().amount()) - int64_t(seen.chairs(seat).bet().amount()));
      now.Rivals += chair.id() != seat && !chair.player().folded();
    }
    now.IsLast = true;
    for (int next = seat; !seen.chairs(next).dealer();) {
      next = (next + 1) % seen.chairs_size();
      now.IsLast &= seen.chairs(next).player().folded();
    }
    now.Looks = Looks(CardsFrom(me.hand().cards()), CardsFrom(seen.community_cards()), now.IsLast);
    const int64_t by = choose(now);
    poker::BetRequest bet;
    poker::RaiseRequest more;
    bet.set_amount(uint64_t(std::min(std::max(by, now.Blind), int64_t(me.cash()) - now.Price)));
    more.set_increment(bet.amount());
    if (by > 0 && may(poker::PLAYER_ACTION_BET)) return Packed(bet);
    if (by > 0 && may(poker::PLAYER_ACTION_RAISE)) return Packed(more);
    if (may(poker::PLAYER_ACTION_CHECK)) return Packed(poker::CheckRequest());
    return by == Folds ? Packed(poker::FoldRequest()) : Packed(poker::CallRequest());
  };
}

// The same cards on each seat, so that luck counts less. At poker the big blinds count that were won.
auto Plays(const std::string& game, const Preset& preset, const Player& player) {
  return [=](rules::Chance& chance) {
    const uint64_t seed = chance.Next();
    Chips chips{double(preset.Seats)};
    for (int mine = 0; mine < preset.Seats; ++mine) {
      LoneMatch match(game, preset, seed);
      Mind me(seed), residents(seed);
      residents.Skill = residents.Between(0.45, 0.95);
      residents.Bold = residents.Between(0.3, 0.9);
      double won = 0;
      const auto count = [&] {
        for (const auto& told : match.Told)
          if (told.Kind == Effects::Kind::Pay && told.Seat == mine) won += double(told.Chips);
      };
      const auto move = [&](Effects& effects) {  // what may not be done is left to a resident
        const Any seen = match.Is->Snapshot(mine, {});
        if (match.Is->Play(mine, player(*match.Is, seen, mine, me), effects).Refused())
          match.Is->Play(mine, match.Is->Choose(mine, seen, me), effects);
      };
      for (count(); !match.IsOver(); count()) match.Asked() == mine ? match.Do(move) : match.GoOn(residents);
      chips.Back += game == "poker" ? won / double(rules::poker::RoomOf(preset.Chosen).BigBlind) : won > 0;
    }
    return chips;
  };
}

}  // namespace

std::vector<Odds> OddsAgainstResidents() {
  const std::tuple<const char*, Player, Player> all[] = {
      {"belote", UsualBut(PlayBelote<Beginner>), UsualBut(PlayBelote<Sensible>)},
      {"tute", UsualBut(PlayTute<Beginner>), UsualBut(PlayTute<Sensible>)},
      {"chinchon", UsualBut(ThrowAtChinchon<Beginner>), UsualBut(ThrowAtChinchon<Sensible>)},
      {"rummy", UsualBut(ThrowAtRummy<Beginner>), UsualBut(ThrowAtRummy<Sensible>)},
      {"buraco", BeginBuraco, UsualBut(TakeAtBuraco<2>)},
      {"dominoes", UsualBut(LayAtDominoes<Beginner>), UsualBut(LayAtDominoes<Sensible>)},
      {"parcheesi", UsualBut(RunAtParcheesi<Beginner>), UsualBut(RunAtParcheesi<Sensible>)}};
  std::vector<Odds> rows;
  const auto add = [&](const std::string& game, const std::string& what, const Preset& preset, const Player& beginner,
                       const Player& sensible) {
    const int seats = preset.Seats;
    const LoneMatch one(game, preset, 0);
    const bool arePairs = one.Is->SideOf(0) == one.Is->SideOf(1);
    const double fair = arePairs ? 0.5 : 1.0 / seats;
    const std::string company = seats == 2 ? ", two" : arePairs ? ", pairs" : ", four";
    rows.push_back({what + company,
                    {Plays(game, preset, beginner), 16 / seats, 30 * fair, 120 * fair},
                    {Plays(game, preset, sensible), 16 / seats, 90 * fair, 120 * fair}});
  };
  for (const auto& [game, beginner, sensible] : all)
    for (const int seats : {2, 4})
      add(game, game, *std::ranges::find(GameKind::Named(game)->Presets(), seats, &Preset::Seats), beginner, sensible);
  const auto& buraco = GameKind::Named("buraco")->Presets();
  const auto isClosed = [](const Preset& one) {
    return one.Seats == 2 && rules::buraco::ModeOf(one.Chosen) == rules::buraco::Mode::Closed;
  };
  add("buraco", "buraco, closed", *std::ranges::find_if(buraco, isClosed), BeginBuraco, UsualBut(TakeAtBuraco<2>));
  // Whoever never draws from the deck always has more cards: residents can only hurry, or never end the match.
  rows.push_back(
      {"buraco, two: takes every pile", {Plays("buraco", buraco.front(), UsualBut(TakeAtBuraco<1>)), 8, 0, 85}, {}});
  Preset poker = GameKind::Named("poker")->Presets().front();
  const auto plays = [&poker](int64_t (*choose)(const AtPoker&), double least, double most) {
    return Way{Plays("poker", poker, PlaysPoker(choose)), 360 / poker.Seats, least, most};
  };
  for (const auto& [seats, company] : {std::pair(5, "five"), {3, "three"}, {2, "two"}}) {
    poker.Seats = seats;
    rows.push_back({std::string("poker, ") + company + ": big blinds in 100 hands", plays(BeginAtPoker, -40, 0),
                    plays(ThinkAtPoker, -25, 25)});
  }
  rows.push_back({"poker, two: who raises each hand", plays(StealAtPoker, -25, 25), {}});
  return rows;
}
