/*
 * Runs the rummy table between the state of the match, the hand as the player has arranged it and
 * the pieces on the screen. Shows brings a change to the screen: it gives the hand its cards, sets
 * what the buttons may do, lays out the cards and picks the line of advice. Taps and drags come in
 * as item numbers, are looked up in the spots laid out, and either change the hand alone or become
 * a wish to the portal. A refused move is told for a moment in place of the advice.
 */
#include "rummy/rummy_controller.h"

#include <algorithm>
#include <array>

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "rules/cards_told.h"
#include "shell/texts/text_table.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/card_faces.h"

namespace rummy {

using shell::operator""_text;
using tables::CardOf, tables::Look, tables::NumberOf, tables::Place, tables::Spot;

namespace {

constexpr tables::Fan MyFan;
constexpr tables::Stock DeckPlace{.X = 870, .Y = 474};
constexpr tables::Heap PilePlace{.X = 1050, .Y = 470};
// Melds lie on both sides of the deck, each on the side where it was laid down.
constexpr std::array<tables::Melds, 2> Sides = {
    tables::Melds{.X = 300, .Y = 268, .Room = 470, .Height = 500},
    tables::Melds{.X = 1150, .Y = 268, .Room = 470, .Height = 500, .IsFromRight = true}};
// Where the cards of others come from and go to, clockwise from the seat that is mine unless I only watch.
constexpr std::array<Place, 4> Seats = {Place{.X = 300, .Y = 940, .Width = 62}, Place{.X = 250, .Y = 430, .Width = 62},
                                        Place{.X = 1060, .Y = 110, .Width = 62},
                                        Place{.X = 1670, .Y = 430, .Width = 62}};
constexpr double SecondsOfAdvice = 2.7;
constexpr QRectF OnCloth(300, 262, 1320, 438);
constexpr double DropRoom = 130;  // so near to the pile's or a meld's middle a card is dropped onto it

std::string PictureOf(uint32_t face) {
  return tables::FrenchPicture(CardOf(face), {"club", "diamond", "spade", "heart"});
}

}  // namespace

void RummyController::Awake() {
  m_cards.Touched = [this](int item) { Touch(item); };
  m_cards.Picked = [this](int item) { return Pick(item); };
  m_cards.Dropped = [this](int item, QPointF at) { Drop(item, at); };
  On("BTN_Deck", [this] { Draw(false); });
  On("BTN_Discard", [this] { Discard(); });
  On("BTN_Lay", [this] { Lay(); });
  On("BTN_Sort", [this] {
    m_hand.Sort(!m_hand.IsBySuit());
    Shows();
  });
}

// The match may put a player out whose seat at the table is still there.
void RummyController::HearOfMatch(const tables::Any& event) {
  // The base sees each event first. The conversion yields nothing for other kinds of event, and
  // the leaving of others is left to the base.
  MatchOf::HearOfMatch(event);
  const auto left = net::ConvertFromAny<PlayerLeftEvent>(event);
  if (left && left->player_id() == Me()) LoseSeat("TABLE_SEAT_LOST"_text);
}

void RummyController::Shows() {
  const State& shown = Shown();
  // The hand must have its cards before anything else is worked out: raised cards that have gone
  // drop out here, and the buttons and the advice depend on how many are left.
  m_hand.Hold(shown.Hand, shown.Melds());
  const auto raised = m_hand.Raised();
  Set(m_deck, shown.Deck);
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  Set(m_mayDraw, May(&State::MayDraw));
  Set(m_mayDiscard, raised.size() == 1 && May(&State::MayDiscard));
  // Any cards can be raised, so the button also asks whether they make a play; a drag or a tap on
  // a meld sends them even if they do not.
  Set(m_mayLay, May(&State::MayLay) && shown.PlayWith(raised).has_value());
  Set(m_isBySuit, m_hand.IsBySuit());
  Set(m_isRummy, shown.LastRound && shown.LastRound->IsRummy);
  ShowCards();
  Advise();
}

// One line tells what to do next.
void RummyController::Advise() {
  // While a passing message stands, a Shows in between must not overwrite it; AdviseLater calls
  // again when its time is over.
  if (m_telling) return;
  const State& state = Shown();
  // Asked before whose turn it is, so the line stays while the others play.
  if (state.Left.Is.IsPlayedForMe)
    Say(tables::Line{"TABLE_AUTOPLAY"});
  else if (!state.IsMyTurn())
    Say(tables::Line{});
  else if (May(&State::IsMyTurn))
    Say(tables::Line{!state.HasDrawn()            ? "RUMMY_DRAW_NOW"
                     : m_hand.Raised().size() > 1 ? "RUMMY_ONLY_ONE"
                                                  : "RUMMY_DISCARD_NOW"});
}

// ---- Where the cards lie

void RummyController::ShowCards() {
  const State& state = Shown();
  std::vector<Spot> spots;
  const auto put = [&](int pile, const auto& cards) {
    for (size_t i = 0; i < cards.size(); ++i) spots.push_back({NumberOf(cards[i]), pile, int(i), int(cards.size())});
  };
  const auto around = state.Around();
  for (size_t seat = 0; seat < around.size(); ++seat) {
    const auto found = state.Places.find(around[seat]);
    if (found == state.Places.end()) continue;
    const int pile = HandOfFirstSeat + int(seat);
    // Others' cards are known by number only and get face 0. Mine are put below from the hand,
    // with faces and in the order it shows.
    if (found->second.Player != state.Me)
      for (int i = 0; i < found->second.Held; ++i) spots.push_back({0, pile, i, found->second.Held});
  }
  std::vector<rules::Card> mine;
  for (const auto& card : m_hand.Shown()) mine.push_back(card.Is);
  put(HandOfFirstSeat, mine);
  put(Discards, state.Pile);
  // LookOf reads m_melds, so the rows are worked out before the cards are shown. Melds with an
  // even index lie left, odd ones right: the second row on the right is meld 1 * 2 + 1 = 3.
  m_melds.assign(state.Board.size(), {});
  for (size_t side = 0; side < Sides.size(); ++side) {
    std::vector<int> sizes;
    for (size_t i = side; i < state.Board.size(); i += 2) sizes.push_back(int(state.Board[i].Lies.size()));
    const auto rows = Sides[side].Lay(sizes);
    for (size_t i = 0; i < rows.size(); ++i) m_melds[i * 2 + side] = rows[i];
  }
  for (size_t i = 0; i < state.Board.size(); ++i) put(FirstMeld + int(i), state.Board[i].Lies);
  for (int i = 0; i < state.Deck; ++i) spots.push_back({0, Deck, i, state.Deck});
  m_cards.Show(spots, Deck, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
}

Look RummyController::LookOf(const Spot& spot) const {
  static constexpr const char* ribbons[] = {"blue", "red", "green"};
  Look look;
  if (spot.Face) look.Picture = PictureOf(spot.Face);
  if (spot.Pile == Deck) {
    look.At = DeckPlace.At(0);
    look.IsGone = true;
  } else if (spot.Pile == Discards) {
    look.At = PilePlace.At(spot.Index);
    look.IsTouchable = spot.Index == spot.Of - 1;
    look.Seconds = 0.25;
  } else if (spot.Pile >= FirstMeld) {
    look.At = m_melds[size_t(spot.Pile - FirstMeld)].At(spot.Index, spot.Of);
    look.IsTouchable = true;
    look.Seconds = 0.3;
  } else if (spot.Pile == HandOfFirstSeat && spot.Face) {
    const auto& card = m_hand.Shown()[size_t(spot.Index)];
    look.At = MyFan.At(spot.Index, spot.Of, card.IsRaised);
    look.At.Level = 100 + spot.Index;
    look.IsLit = card.IsRaised || card.IsNew;
    look.IsTouchable = true;
    if (card.Ribbon >= 0) look.Ribbon = ribbons[card.Ribbon];
    look.Seconds = 0.25;
  } else {
    const size_t seat = size_t(spot.Pile - HandOfFirstSeat);
    // With two at the table the other one, seat 1, gets place 2 and sits opposite; without the
    // doubling they would sit at the left. The bound keeps the index inside the four places.
    look.At = Seats[std::min(Shown().SeatCount == 2 ? seat * 2 : seat, Seats.size() - 1)];
    look.IsGone = true;  // the seat shows their number
    look.Seconds = 0.25;
  }
  // Hands are dealt card by card.
  if (Shown().Is == State::Stage::Playing && Shown().InTurn.empty() && spot.Pile >= HandOfFirstSeat &&
      spot.Pile < FirstMeld && Shown().Board.empty())
    look.Delay = 0.05 * spot.Index;
  return look;
}

// ---- What the player does

void RummyController::Touch(int item) {
  const Spot& spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile == HandOfFirstSeat) {
    // The second half of a double touch is passed over; it would take back some or all of what the
    // first raised.
    if (m_cards.IsDouble()) return;
    m_hand.Tap(CardOf(spot.Face));
    return Shows();
  }
  // One raised card is taken for a discard. With none or several the touch means drawing, so cards
  // chosen early do not bar the pile.
  if (spot.Pile == Discards) return m_hand.Raised().size() == 1 ? Discard() : Draw(true);
  if (spot.Pile >= FirstMeld) Lay(&Shown().Board[size_t(spot.Pile - FirstMeld)]);
}

// A card of mine comes with all that are chosen, and chooses its meld.
bool RummyController::Pick(int item) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile == Discards) return May(&State::MayDraw);
  if (spot.Pile != HandOfFirstSeat || !May(&State::IsMyTurn)) return false;
  // Raise and not Tap: a card that is up already must keep its companions when it is dragged.
  m_hand.Raise(CardOf(spot.Face));
  Shows();
  return true;
}

void RummyController::Drop(int item, QPointF at) {
  const Spot& spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile == Discards) {  // the pile's card was pulled into the hand
    // The cloth ends at 262 + 438 = 700, so a drop below it is meant for the hand.
    if (at.y() > 700) Draw(true);
    return;
  }
  if (spot.Pile != HandOfFirstSeat) return;
  const auto isNear = [&](const Place& place, double room) {
    return std::abs(at.x() - place.X) < room && std::abs(at.y() - place.Y) < DropRoom;
  };
  if (isNear(PilePlace.At(0), DropRoom)) {
    Discard();
  } else if (OnCloth.contains(at)) {
    const State::Meld* onto = nullptr;
    for (size_t i = 0; i < m_melds.size(); ++i) {
      const int size = int(Shown().Board[i].Lies.size());
      Place middle = m_melds[i].At(0, size);
      // From the first card's middle to the meld's: with a length of 200 and cards 62 wide it
      // moves by 69, and drops within 200 / 2 + 20 = 120 to either side count.
      middle.X += (m_melds[i].Length(size) - middle.Width) / 2;
      if (isNear(middle, m_melds[i].Length(size) / 2 + 20)) onto = &Shown().Board[i];
    }
    Lay(onto);
  }
  Shows();
}

void RummyController::Draw(bool fromPile) {
  if (!May(&State::MayDraw)) return;
  if (fromPile)
    Wish<rpc::Rummy::DrawFromPile>({});
  else
    Wish<rpc::Rummy::DrawFromDeck>({});
}

void RummyController::Discard() {
  const auto raised = m_hand.Raised();
  if (raised.size() != 1) return;
  // Asked before MayDiscard: a player who has yet to draw gets the popup, while one whose turn it
  // is not gets no answer.
  if (May(&State::MayDraw)) return AskToDraw();
  if (!May(&State::MayDiscard)) return;
  DiscardRequest request;
  Put(raised[0], request.mutable_card());
  // Whether the card is from the pile is settled when the wish goes out, since the state may have
  // moved on when the answer comes.
  Wish<rpc::Rummy::Discard>(request, [this, isFromPile = raised[0] == Now().FromPile](const std::string& error) {
    if (WasRefused(error) && isFromPile) Tell("RUMMY_NOT_BACK");
  });
}

// Onto the meld that was meant, or wherever the cards fit. What nobody knows the portal judges.
void RummyController::Lay(const State::Meld* onto) {
  const auto raised = m_hand.Raised();
  if (raised.empty()) return;
  if (May(&State::MayDraw)) return AskToDraw();
  if (!May(&State::MayLay)) return;
  PlayRequest request;
  *request.mutable_play() = Now().PlayWith(raised, onto).value_or(State::PlayOf(raised, onto));
  Wish<rpc::Rummy::Play>(request, [this](const std::string& error) {
    if (WasRefused(error)) Tell("RUMMY_FITS_NOT");
  });
}

void RummyController::AskToDraw() {
  auto& navigation = Get<core::INavigationService>();
  if (navigation.SceneExists(core::SceneUtils::PopUpDraw)) return;
  navigation.LoadScene(core::SceneUtils::PopUpDraw);
  Get<tables::GenericAudioManager>().Play("notice");
  Tell("");  // the popup says it in its place
}

void RummyController::Tell(const char* text) {
  if (!Now().MayPlay()) return;  // the turn was over before the answer came
  // An earlier wait would otherwise end in the middle of this message and replace it.
  if (m_telling) m_telling->Stop();
  Say(tables::Line{text});
  m_telling = AdviseLater();
}

engine::Routine RummyController::AdviseLater() {
  co_await engine::Seconds(SecondsOfAdvice);
  // Has to come before Advise, which does nothing as long as m_telling is set.
  m_telling.reset();
  Advise();
}

}  // namespace rummy
