/*
 * Turns the state into the properties that QML reads, and clicks into requests to the portal.
 * Awake connects cards and buttons; Shows then works out every property from the shown state. The
 * permissions are set first, because the trump card's light, the offers and the spoken advice
 * depend on them. Handlers for declaring and exchanging ask the state once more at the click, and
 * they don't edit it themselves.
 */
#include "tute/tute_controller.h"

#include <algorithm>

#include "shell/sound/music.h"
#include "tables/pieces/card_faces.h"

namespace tute {
namespace {

constexpr tables::Place StockHere{.X = 352, .Y = 484, .Width = 134};
constexpr tables::Place TrumpHere{.X = 534, .Y = 496, .Width = 134, .Level = 10};

// Clubs, golds, cups, swords, each from the ace to the king.
rules::Cards Arranged(rules::Cards hand) {
  // Comparing pairs puts the suit first: every card of suit 2 comes before the ace of suit 3.
  std::ranges::sort(hand, {}, [](const rules::Card& card) { return std::pair(card.Suit, card.Rank); });
  return hand;
}

}  // namespace

TuteController::TuteController(QObject* parent)
    : MatchOf(parent),
      m_trick({.PictureOf = tables::SpanishPicture,
               .Deck = StockHere,
               .DealAfter = 0,
               .Deal = 0.7,
               .Play = 0.5,
               .Rest = 1.25,
               .Sweep = 2.25,
               .PlaysAtOnce = true,
               .ShowsBacks = true,
               .SpinsOff = true}) {}

void TuteController::Awake() {
  Get<shell::Music>().Play(this, "music-lounge");
  m_trick.MayPlay = [this](const rules::Card& card) {
    return May([&](const State& state) { return state.MayPlay(card); });
  };
  m_trick.Played = [this](const rules::Card& card) {
    PlayRequest request;
    Put(card, request.mutable_card());
    Say(tables::Line{});
    Wish<rpc::Tute::Play>(request, [this] { m_trick.TakeBack(); });
  };
  m_trick.Refused = [this](const rules::Card&) { Say(tables::Line{"TRICKS_FOLLOW"}); };
  // The touched card is the upturned one, but the request carries my own card that goes in its
  // place.
  m_trick.TouchedBeside = [this](const rules::Card&) {
    if (!May(&State::MayChangeTrump)) return;
    ChangeTrumpCardRequest request;
    Put(Now().Changing, request.mutable_card());
    Wish<rpc::Tute::ChangeTrumpCard>(request);
  };
  // Takes the value of m_mayDeclare, so the choice stays closed when there is nothing to declare.
  On("BTN_Declare", [this] { Set(m_isDeclaring, m_mayDeclare); });
  On("BTN_NotDeclare", [this] { Set(m_isDeclaring, false); });
  // The suit is captured by value, as the handler outlives the loop. MayDeclare is asked before
  // at(), which would throw for a suit that isn't offered.
  for (int suit = 1; suit <= 4; ++suit)
    On("BTN_Sing_" + std::to_string(suit), [this, suit] {
      if (May([&](const State& state) { return state.MayDeclare(suit); })) Declare(Now().Offered.Songs.at(suit), suit);
    });
  On("BTN_Tute", [this] {
    if (May(&State::MayDeclareTute)) Declare(ANNOUNCEMENT_KIND_TUTE, 0);
  });
}

void TuteController::Declare(AnnouncementKind kind, int suit) {
  Set(m_isDeclaring, false);
  DeclareAnnouncementRequest request;
  request.mutable_announcement()->set_kind(kind);
  request.mutable_announcement()->set_suit(spanish::CardSuit(suit));
  Wish<rpc::Tute::DeclareAnnouncement>(request);
}

void TuteController::Shows() {
  const State& shown = Shown();
  Set(m_hasTable, shown.IsPlaying() || shown.Is == State::Stage::Ended);
  Set(m_twoPlay, shown.Playing == rules::tute::Mode::OneVsOne);
  Set(m_stock, shown.Stock);
  Set(m_points, m_hasTable && !shown.InPairs && shown.SeatOf(Me()) == 0 ? int(shown.TotalOf(Me())) : -1);
  Set(m_trump, shown.IsTrumpChosen() ? tables::SpanishPicture(shown.Upturned) : "");
  Set(m_isTrumpGone, shown.IsTrumpChosen() && !shown.IsTrumpLying());
  Set(m_trumpSuit, shown.Trump);
  Set(m_mayChangeTrump, May(&State::MayChangeTrump));
  ShowOffers();

  // Until somebody has exchanged, Changer names nobody and SeatOf may be negative; max then takes
  // seat 0.
  std::vector<tables::TrickCards::Beside> beside;
  if (shown.IsTrumpLying())
    beside.push_back({shown.Upturned,
                      {.At = TrumpHere, .IsLit = m_mayChangeTrump, .IsTouchable = m_mayChangeTrump, .Seconds = 0.4},
                      std::max(0, shown.SeatOf(shown.Changer.Is))});
  // Until trump is chosen the cards stay in the order they were dealt; after that they are sorted.
  m_trick.IsHandClosed = m_hasTable && !shown.IsTrumpChosen();
  m_trick.Show(shown, m_trick.IsHandClosed ? shown.Hand : Arranged(shown.Hand), beside, IsFresh());
  ShowCall();
  Advise();
}

// Closes an open choice as soon as the right to declare is gone. The list always gets four
// entries, so suit s is at index s - 1: a twenty in cups alone gives 0, 0, 20, 0.
void TuteController::ShowOffers() {
  const State& shown = Shown();
  Set(m_mayDeclare, May([](const State& state) { return state.MayDeclare(); }));
  Set(m_mayTute, m_mayDeclare && shown.Offered.HasTute);
  if (!m_mayDeclare) Set(m_isDeclaring, false);
  m_offers.clear();
  for (int suit = 1; suit <= 4; ++suit) {
    const bool isOffered = m_mayDeclare && shown.MayDeclare(suit);
    m_offers.append(!isOffered ? 0 : shown.Offered.Songs.at(suit) == ANNOUNCEMENT_KIND_FORTY ? 40 : 20);
  }
}

// Each declaration once: its cards come to the middle, and a tute fills the screen.
void TuteController::ShowCall() {
  const auto& call = Shown().Called.Is;
  // The exchange comes first so that the number is remembered even when nothing is shown; a call
  // found in a fresh snapshot isn't played later. A new round sets the number back to 0, so its
  // first call differs again.
  if (call.Number == std::exchange(m_calls, call.Number) || call.Number == 0 || IsFresh()) return;
  if (const int seat = Shown().SeatOf(call.Player); seat >= 0) m_trick.Present(call.Of, seat);
  if (call.IsTute) Set(m_tutes, m_tutes + 1);
}

// The first that applies wins: exchanging, then declaring, then playing. A line is said only when
// it changes, so repeated updates don't say it again.
void TuteController::Advise() {
  const std::string advice = m_mayChangeTrump                                          ? "TUTE_CHANGE_NOW"
                             : m_mayDeclare                                            ? "TUTE_DECLARE_NOW"
                             : May([](const State& state) { return state.MayPlay(); }) ? "TRICKS_PLAY_NOW"
                                                                                       : "";
  if (advice != std::exchange(m_advice, advice)) Say(tables::Line{advice});
}

}  // namespace tute
