#include "belote/belote_controller.h"

#include <algorithm>

#include "tables/pieces/card_faces.h"

namespace belote {
namespace {

constexpr tables::Place ProposedHere{.X = 960, .Y = 480, .Width = 200, .Level = 30};

std::string PictureOf(const rules::Card& card) {
  return tables::FrenchPicture(card, {"club", "diamond", "heart", "spade"});
}

// Trumps first, then black and red in turn.
rules::Cards Arranged(rules::Cards hand, int trump) {
  std::vector<int> suits = {CARD_SUIT_SPADES, CARD_SUIT_HEARTS, CARD_SUIT_CLUBS, CARD_SUIT_DIAMONDS};
  if (const auto found = std::ranges::find(suits, trump); found != suits.end())
    std::rotate(suits.begin(), found, suits.end());
  rules::tricks::Sort(hand, rules::belote::With(trump), suits);
  return hand;
}

}  // namespace

BeloteController::BeloteController(QObject* parent) : MatchOf(parent), m_trick({.PictureOf = PictureOf}) {}

void BeloteController::Awake() {
  m_trick.MayPlay = [this](const rules::Card& card) {
    return May([&](const State& state) { return state.MayPlayCard(card); });
  };
  m_trick.Played = [this](const rules::Card& card) { PlayCard(card); };
  m_trick.Refused = [this](const rules::Card&) {
    if (Now().Trump) Say(tables::Line{"TRICKS_FOLLOW"});
  };
  connect(&m_trick, &tables::TrickCards::changed, this, [this] { Advise(); });
  On("BTN_Cloth", [this] { m_trick.PlayChosen(); });
  On("BTN_Play", [this] { m_trick.PlayChosen(); });
  On("BTN_Take", [this] { Answer<rpc::Belote::AcceptTrump>(); });
  On("BTN_Pass", [this] { Answer<rpc::Belote::DeclineTrump>(); });
  for (int suit = 1; suit <= 4; ++suit)
    On("BTN_Suit_" + std::to_string(suit), [this, suit] {
      if (!May([&](const State& state) { return state.MayName(suit); })) return;
      DecideTrumpBySuitRequest request;
      request.set_trump_suit(CardSuit(suit));
      Answer<rpc::Belote::DecideTrumpBySuit>(request);
    });
}

void BeloteController::Shows() {
  const State& shown = Shown();
  Set(m_hasTable, shown.IsPlaying() || shown.Is == State::Stage::Ended);
  Set(m_isDealing, shown.IsDealing());
  Set(m_declared, m_trick.PicturesOf(shown.Declared.Of));
  Set(m_called, shown.Called.Is == DECLARATION_BELOTE ? 1 : shown.Called.Is == DECLARATION_REBELOTE ? 2 : 0);
  ShowQuestion();
  if (shown.TrickSeconds.Is > 0) m_trick.LieFor(0.7 * shown.TrickSeconds.Is);

  std::vector<tables::TrickCards::Beside> beside;
  if (shown.Proposed && !shown.Trump) beside.push_back({shown.Proposed, {.At = ProposedHere, .Seconds = 0.3}});
  m_trick.Show(shown, Arranged(shown.Hand, shown.Trump ? shown.Trump : shown.Proposed.Suit), beside, IsFresh());
  Advise();
}

void BeloteController::ShowQuestion() {
  const State& shown = Shown();
  const bool isAsked = May(&State::MayChoose);
  m_barred.clear();
  for (int suit = 1; suit <= 4; ++suit) m_barred.append(!shown.MayName(suit));
  Set(m_proposed, shown.Proposed ? PictureOf(shown.Proposed) : "");
  Set(m_question, !isAsked ? 0 : shown.IsSecondPass() ? 2 : 1);
}

// Until a card is chosen: it would lie below the words.
void BeloteController::Advise() {
  const bool mayPlay = May([](const State& state) { return state.Trump && state.MayPlay(); });
  const Turn turn = !mayPlay ? Turn::Others : m_trick.MayPlayChosen() ? Turn::Chosen : Turn::Mine;
  if (turn != std::exchange(m_turn, turn)) Say(tables::Line{turn == Turn::Mine ? "TRICKS_PLAY_NOW" : ""});
}

template <class Method>
void BeloteController::Answer(typename Method::Request request) {
  if (May(&State::MayChoose)) Wish<Method>(std::move(request));
}

void BeloteController::PlayCard(const rules::Card& card) {
  Say(tables::Line{});
  PlayRequest request;
  *request.mutable_card() = Now().AsSent(card);
  Wish<rpc::Belote::Play>(request, [this] { m_trick.TakeBack(); });
}

}  // namespace belote
