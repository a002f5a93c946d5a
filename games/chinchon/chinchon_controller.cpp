#include "chinchon/chinchon_controller.h"

#include <algorithm>
#include <array>

#include "rules/cards_told.h"
#include "shell/for_qml.h"
#include "tables/pieces/card_faces.h"

namespace chinchon {

using tables::CardOf, tables::Look, tables::NumberOf, tables::Place, tables::Spot;

namespace {

constexpr tables::Fan MyFan{.X = 936, .Width = 176, .Room = 1170, .Bend = 0.9};
constexpr tables::Stock DeckPlace{.X = 680, .Y = 484, .Width = 156};
constexpr tables::Heap PilePlace{.X = 960, .Y = 484, .Width = 156, .Askew = 15};
constexpr Place CloseHere{.X = 1235, .Y = 490, .Width = 140};
constexpr tables::Melds Open{.X = 0, .Y = 366, .Room = 1040, .Height = 240, .Width = 152, .MostRows = 1, .Gap = 230};
constexpr double MiddleOfMelds = 960, BesideMeld = 62;
constexpr int MostEnds = 4;
constexpr int MyLevel = 100;
constexpr double MyHandBegins = 700;
constexpr size_t MostSeenOfPile = 4;

// Beside an open meld: touch it to add a card there.
struct MeldEnd {
  double x = 0, y = 0;
  int number = 0;
  FIELDS(x, y, number)
};

// The others hold small fans before their seats, which go round to the right. Whoever watches sees one in my place,
// too.
const tables::Backs& FanOf(int seat, int seats) {
  static constexpr tables::Backs right{.X = 1594, .Y = 474, .Angle = -90}, top{.X = 1182, .Y = 176, .Angle = 180},
      left{.X = 326, .Y = 474, .Angle = 90}, bottom{.X = 400, .Y = 952};
  if (seat == 0) return bottom;
  return seats == 2 ? top : seat == 1 ? right : seat == seats - 1 ? left : top;
}

bool IsNear(QPointF at, const Place& place, double room = 130) {
  return std::abs(at.x() - place.X) < room && std::abs(at.y() - place.Y) < 170;
}

}  // namespace

void ChinchonController::Awake() {
  m_cards.Touched = [this](int item) { Touch(item); };
  m_cards.Dropped = [this](int item, QPointF at) { Drop(item, at); };
  On("BTN_Deck", [this] { Draw(false); });
  On("BTN_Discard", [this] {
    if (m_chosen) Throw(*m_chosen);
  });
  On("BTN_Close", [this] {
    if (m_chosen) Close(*m_chosen);
  });
  for (int end = 0; end < MostEnds; ++end)
    On("BTN_Add_" + std::to_string(end), [this, end] {
      if (size_t(end / 2) < Shown().Melds.size()) Add(Shown().Melds[size_t(end / 2)]);
    });
  On("BTN_Sort", [this] {
    Set(m_isBySuit, !m_isBySuit);
    Shows();
  });
}

void ChinchonController::Shows() {
  const State& shown = Shown();
  const auto picture = [](const rules::Card& card) {
    return card ? QString::fromStdString(tables::SpanishPicture(card)) : QString();
  };
  Arrange();
  LayMelds();
  const bool mayThrow = May(&State::MayThrow);
  const auto closing = mayThrow ? shown.Closing() : rules::Card();
  Choose(closing);
  Set(m_deck, shown.Deck);
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  Set(m_hasPiles, shown.Is == State::Stage::Playing || (shown.Is == State::Stage::Closing && shown.Showing.empty()));
  Set(m_mayDraw, May(&State::MayDraw));
  Set(m_mayThrow, m_chosen && mayThrow);
  Set(m_mayClose, bool(closing));
  Set(m_closesNow, closing && shown.MayCloseWith(*m_chosen));
  Set(m_closesOut, closing && shown.OutWith(m_closesNow ? *m_chosen : closing).has_value());
  Set(m_closing, picture(closing));
  Set(m_drawn, picture(shown.Seen.Drawn));
  Set(m_isChinchon, shown.Seen.IsChinchon);
  ShowCards();
  Advise();
}

// Melds first, each with its ribbon, then the rest in order. While cards are dealt they lie as they come.
void ChinchonController::Arrange() {
  const State& state = Shown();
  m_hand.clear();
  if (state.IsBeingDealt()) {
    for (const auto& card : state.Hand) m_hand.push_back({card});
    return;
  }
  const auto arranged = rules::chinchon::Arrange(state.Hand, m_isBySuit, state.Pack);
  for (size_t meld = 0; meld < arranged.Melds.size(); ++meld)
    for (const auto& card : arranged.Melds[meld]) m_hand.push_back({card, int(meld)});
  for (const auto& card : arranged.Rest) m_hand.push_back({card});
}

// In the middle, with room for what is added at both ends.
void ChinchonController::LayMelds() {
  const State& state = Shown();
  std::vector<int> sizes;
  for (const auto& meld : state.Melds) sizes.push_back(int(meld.Lies.size()));
  m_melds = Open.Lay(sizes);
  m_ends.clear();
  if (m_melds.empty()) return;
  const double right = m_melds.back().X - m_melds.back().Width / 2 + m_melds.back().Length(sizes.back());
  for (size_t i = 0; i < m_melds.size(); ++i) {
    auto& meld = m_melds[i];
    meld.X += MiddleOfMelds - right / 2;
    if (!May([&](const State& now) { return i < now.Melds.size() && !now.Fitting(now.Melds[i]).empty(); })) continue;
    const double left = meld.X - meld.Width / 2;
    for (const double x : {left - BesideMeld, left + meld.Length(sizes[i]) + BesideMeld})
      m_ends.append(shell::ForQml(MeldEnd{x, meld.Y, int(i * 2) + (x > meld.X)}));
  }
}

// Where there is a choice, a card is always chosen: at first the one that serves best.
void ChinchonController::Choose(const rules::Card& closing) {
  const State& state = Shown();
  const auto fits = [&](const rules::Card& card) {
    return std::ranges::any_of(state.Melds, [&](const auto& meld) { return state.MayAdd(card, meld); });
  };
  if (m_chosen && std::ranges::count(state.Hand, *m_chosen) == 0) m_chosen.reset();
  if (closing) {
    m_isMyChoice &= m_chosen.has_value();
    if (!m_chosen) m_chosen = closing;
  } else if (!state.MayAdd()) {
    m_chosen.reset();
  } else if (!m_chosen || !fits(*m_chosen)) {
    m_chosen = *std::ranges::find_if(state.Hand, fits);
  }
}

void ChinchonController::Advise() {
  const State& state = Shown();
  tables::Line advice = m_advice;
  const auto closing = m_closesNow ? *m_chosen : state.Closing();
  const int left = m_mayClose ? state.LeftWithout(closing) : 0;
  if (m_closesOut)
    advice = {"CHINCHON_CLOSE_OUT", {std::to_string(*state.OutWith(closing)), std::to_string(state.Limit)}};
  else if (m_mayClose && left == 1)
    advice = {"CHINCHON_CLOSE_WITH_ONE"};
  else if (m_mayClose)
    advice = {"CHINCHON_CLOSE_NOW", {std::to_string(left)}};
  else if (m_mayDraw)
    advice = {"CHINCHON_DRAW_NOW"};
  else if (May(&State::MayThrow))
    advice = {"CHINCHON_THROW_NOW"};
  else if (state.MayAdd())
    advice = {"CHINCHON_ADD_NOW"};
  else if (state.Seen.IsPlayedForMe)
    advice = {"TABLE_AUTOPLAY"};
  else if (!state.MayPlay())
    advice = {};
  if (advice != std::exchange(m_advice, advice)) Say(advice);
}

void ChinchonController::ShowCards() {
  const State& state = Shown();
  const auto around = state.Around();
  const auto seatOf = [&](const rules::Card& card) {  // from which it came
    const auto by = state.Seen.By.find(card);
    for (size_t seat = 0; by != state.Seen.By.end() && seat < around.size(); ++seat)
      if (const auto found = state.Places.find(around[seat]); found != state.Places.end())
        if (found->second.Player == by->second) return int(seat);
    return 0;
  };
  std::vector<Spot> spots;
  for (size_t i = 0; i < m_hand.size(); ++i)
    spots.push_back({NumberOf(m_hand[i].Is), Hands, int(i), int(m_hand.size())});
  if (m_hasPiles) {
    const rules::Cards& pile = state.Seen.Pile;
    for (size_t i = pile.size() - std::min(pile.size(), MostSeenOfPile); i < pile.size(); ++i)
      spots.push_back(
          {NumberOf(pile[i]), Discards + seatOf(pile[i]), state.PileCount - int(pile.size() - i), state.PileCount});
    if (state.ClosedWith) spots.push_back({NumberOf(state.ClosedWith), ClosePile + seatOf(state.ClosedWith), 0, 1});
  }
  for (size_t i = 0; i < state.Melds.size(); ++i)
    for (size_t k = 0; k < state.Melds[i].Lies.size(); ++k) {
      const auto& card = state.Melds[i].Lies[k];
      spots.push_back(
          {NumberOf(card), FirstMeld + 10 * int(i) + seatOf(card), int(k), int(state.Melds[i].Lies.size())});
    }
  for (size_t seat = IsWatching() ? 0 : 1; seat < around.size(); ++seat) {
    const auto found = state.Places.find(around[seat]);
    if (found == state.Places.end() || found->second.Player == state.Me) continue;
    // What they took from the pile keeps its number, and so flies to them from there.
    std::vector<uint32_t> known;
    for (const auto& [card, player] : state.Seen.Taken)
      if (player == found->second.Player) known.push_back(NumberOf(card));
    const int held = found->second.Held;
    for (int i = 0; i < held; ++i)
      spots.push_back({size_t(i) < known.size() ? known[size_t(i)] : 0, Hands + int(seat), i, held});
  }
  m_cards.Show(spots, Deck, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
}

Look ChinchonController::LookOf(const Spot& spot) const {
  static constexpr std::array<const char*, 3> ribbons = {"gold", "violet", "green"};
  const State& state = Shown();
  Look look{.Seconds = 0.3};
  if (spot.Face) look.Picture = tables::SpanishPicture(CardOf(spot.Face));
  const int seat = spot.Pile % 10;
  if (spot.Pile == Deck) {
    look.At = DeckPlace.At(0);
    look.IsGone = true;
    if (!m_hasPiles) look.Seconds = 0.05;
  } else if (spot.Pile >= FirstMeld) {
    look.At = m_melds[size_t(MeldOf(spot.Pile))].At(spot.Index, spot.Of);
    look.IsTouchable = true;
  } else if (spot.Pile >= ClosePile) {
    look.Picture.clear();
    look.At = CloseHere;
  } else if (spot.Pile >= Discards) {
    look.At = PilePlace.At(spot.Index);
    look.IsTouchable = spot.Index == spot.Of - 1;
  } else if (seat > 0 || IsWatching()) {
    look.Picture.clear();
    look.At = FanOf(seat, state.SeatCount).At(spot.Index, spot.Of);
  } else {
    const auto& held = m_hand[size_t(spot.Index)];
    const bool isDealt = state.IsBeingDealt();
    look.At = MyFan.At(spot.Index, isDealt ? std::max(spot.Of, rules::chinchon::HandSize) : spot.Of);
    look.At.Level = MyLevel + spot.Index;
    look.IsLit = m_chosen == held.Is;
    // After a close the loose cards count; before it all do, in my turn.
    look.IsDimmed = state.Is == State::Stage::Closing ? held.Ribbon >= 0 : !isDealt && !state.MayPlay();
    look.IsTouchable = !isDealt;
    if (held.Ribbon >= 0) look.Ribbon = ribbons[size_t(held.Ribbon) % ribbons.size()];
  }
  return look;
}

// ---- What the player does

void ChinchonController::Touch(int item) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  const auto card = CardOf(spot.Face);
  if (spot.Pile >= FirstMeld) {
    Add(Shown().Melds[size_t(MeldOf(spot.Pile))]);
  } else if (spot.Pile >= Discards) {
    // A second touch doesn't mean a card that was chosen by itself.
    if (m_mayThrow && m_isMyChoice) return Throw(*m_chosen);
    Draw(true);
  } else if (spot.Pile == Hands) {
    // A tap throws; only while there is a choice does it choose.
    if (!m_mayClose && May(&State::MayThrow)) return Throw(card);
    if (!m_mayClose && !Shown().MayAdd()) return;
    m_chosen = card;
    m_isMyChoice = true;
    Shows();
  }
}

void ChinchonController::Drop(int item, QPointF at) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  const auto card = CardOf(spot.Face);
  if (spot.Pile >= Discards && spot.Pile < ClosePile) {
    if (at.y() > MyHandBegins) Draw(true);
  } else if (spot.Pile == Hands) {
    if (m_hasPiles && IsNear(at, CloseHere)) return Close(card);
    if (m_hasPiles && IsNear(at, PilePlace.At(0))) return Throw(card);
    for (size_t i = 0; i < m_melds.size(); ++i) {
      const int size = int(Shown().Melds[i].Lies.size());
      Place middle = m_melds[i].At(0, size);
      middle.X += (m_melds[i].Length(size) - middle.Width) / 2;
      if (IsNear(at, middle, m_melds[i].Length(size) / 2 + 2 * BesideMeld)) return Add(card, Shown().Melds[i]);
    }
  }
}

void ChinchonController::Draw(bool fromPile) {
  if (!May(&State::MayDraw)) return;
  if (fromPile)
    Wish<rpc::Chinchon::TakeFromDiscarded>({});
  else
    Wish<rpc::Chinchon::TakeFromDeck>({});
}
void ChinchonController::Throw(const rules::Card& card) {
  if (!May(&State::MayThrow)) return;
  DiscardRequest request;
  Put(card, request.mutable_card());
  m_chosen.reset();
  Wish<rpc::Chinchon::Discard>(request);
}
void ChinchonController::Close(const rules::Card& card) {
  if (!May(&State::MayClose)) return;
  CloseRoundRequest request;
  Put(card, request.mutable_card());
  m_chosen.reset();
  Wish<rpc::Chinchon::CloseRound>(request);
}
// The chosen card, or another that fits better.
void ChinchonController::Add(const State::Meld& meld) {
  const auto fitting = Shown().Fitting(meld);
  if (fitting.empty()) return;
  Add(m_chosen && std::ranges::count(fitting, *m_chosen) ? *m_chosen : fitting.front(), meld);
}
void ChinchonController::Add(const rules::Card& card, const State::Meld& meld) {
  if (!May(&State::MayTryToAdd)) return;
  DiscardCardToOtherPlaysRequest request;
  request.set_from_player_id(Me());
  request.set_to_player_id(Shown().Showing);
  request.set_play_id(meld.Id);
  Put(card, request.mutable_card());
  m_chosen.reset();
  Wish<rpc::Chinchon::DiscardCardToOtherPlays>(request);
}

}  // namespace chinchon
