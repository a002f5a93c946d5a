#include "chinchon/chinchon_controller.h"

#include <array>

namespace chinchon {

using tables::Look, tables::Place, tables::Spot;

namespace {

constexpr tables::Fan MyFan{.X = 944, .Width = 176, .Room = 1216, .Bend = 0.9};
constexpr tables::Stock DeckPlace{.X = 680, .Y = 484, .Width = 156};
constexpr tables::Heap PilePlace{.X = 960, .Y = 484, .Width = 156, .Askew = 15};
constexpr Place CloseHere{.X = 1235, .Y = 490, .Width = 140};
constexpr tables::Melds Open{.X = 420, .Y = 330, .Room = 1080, .Height = 300, .Width = 150, .MostRows = 1, .Gap = 70};
constexpr std::array<Place, 3> Rivals = {Place{.X = 250, .Y = 430, .Width = 62},
                                         Place{.X = 1060, .Y = 110, .Width = 62},
                                         Place{.X = 1670, .Y = 430, .Width = 62}};

uint32_t NumberOf(const rules::Card& card) { return uint32_t(card.Suit * 100 + card.Rank); }
rules::Card CardOf(uint32_t face) { return {int(face % 100), int(face / 100)}; }
std::string PictureOf(const rules::Card& card) {
  static constexpr const char* suits[] = {"", "baton", "coin", "cup", "sword"};
  return std::to_string(card.Rank) + "-" + suits[card.Suit];
}
template <class Message>
void Write(Message* message, const rules::Card& card) {
  message->set_rank(decltype(message->rank())(card.Rank));
  message->set_suit(decltype(message->suit())(card.Suit));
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
    if (m_chosen) return Close(*m_chosen);
    for (const auto& held : m_hand)
      if (Now().MayCloseWith(held.Is)) return Close(held.Is);
  });
  On("BTN_Sort", [this] {
    Set(m_isBySuit, !m_isBySuit);
    Shows();
  });
}

void ChinchonController::Shows() {
  const State& shown = Shown();
  Arrange();
  if (m_chosen && std::ranges::count(shown.Hand, *m_chosen) == 0) m_chosen.reset();
  Set(m_deck, shown.Deck);
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  Set(m_isClosing, shown.Is == State::Stage::Closing);
  Set(m_mayDraw, May([](const State& state) { return state.MayDraw(); }));
  Set(m_mayThrow, m_chosen && May([](const State& state) { return state.MayThrow(); }));
  Set(m_mayClose, May([](const State& state) {
        return std::ranges::any_of(state.Hand, [&](const auto& card) { return state.MayCloseWith(card); });
      }));
  Set(m_closesNow, m_chosen && May([this](const State& state) { return state.MayCloseWith(*m_chosen); }));
  ShowCards();
  Advise();
}

// Melds first, each with its ribbon, then the rest in order.
void ChinchonController::Arrange() {
  auto rest = Shown().Hand;
  std::ranges::sort(rest, [this](const rules::Card& one, const rules::Card& other) {
    return m_isBySuit ? std::pair(one.Suit, one.Rank) < std::pair(other.Suit, other.Rank) : one < other;
  });
  m_hand.clear();
  int ribbon = 0;
  for (const auto& meld : rules::chinchon::BestSplit(rest)) {
    for (const auto& card : rules::chinchon::Laid(meld)) m_hand.push_back({card, ribbon});
    rules::TakeOut(rest, meld);
    ++ribbon;
  }
  for (const auto& card : rest) m_hand.push_back({card});
}

void ChinchonController::Advise() {
  const char* line = nullptr;
  const State& state = Shown();
  if (m_mayClose)
    line = "CHINCHON_CLOSE_NOW";
  else if (m_mayDraw)
    line = "CHINCHON_DRAW_NOW";
  else if (May([](const State& now) { return now.MayThrow(); }))
    line = "CHINCHON_THROW_NOW";
  else if (state.Is == State::Stage::Closing && std::ranges::any_of(state.Hand, [&](const auto& card) {
             return std::ranges::any_of(state.Melds, [&](const auto& meld) { return state.MayAdd(card, meld); });
           }))
    line = "CHINCHON_ADD_NOW";
  if (line || !state.MayPlay()) Say(tables::Line{line ? line : ""});
}

void ChinchonController::ShowCards() {
  const State& state = Shown();
  std::vector<Spot> spots;
  const auto around = state.Around();
  for (size_t seat = 0; seat < around.size(); ++seat) {
    const auto found = state.Places.find(around[seat]);
    if (found == state.Places.end() || found->second.Player == state.Me) continue;
    for (int i = 0; i < found->second.Held; ++i)
      spots.push_back({0, HandOfFirstSeat + int(seat), i, found->second.Held});
  }
  for (size_t i = 0; i < m_hand.size(); ++i)
    spots.push_back({NumberOf(m_hand[i].Is), HandOfFirstSeat, int(i), int(m_hand.size())});
  if (state.Is != State::Stage::Closing || state.Melds.empty()) {
    // Only the top of the pile is known; those below it show their backs' place.
    if (state.PileCount > 0) spots.push_back({NumberOf(state.PileTop), Discards, state.PileCount - 1, state.PileCount});
    if (state.ClosedWith) spots.push_back({NumberOf(state.ClosedWith), ClosePile, 0, 1});
  }
  std::vector<int> sizes;
  for (const auto& meld : state.Melds) sizes.push_back(int(meld.Lies.size()));
  m_melds = Open.Lay(sizes);
  for (size_t i = 0; i < state.Melds.size(); ++i)
    for (size_t k = 0; k < state.Melds[i].Lies.size(); ++k)
      spots.push_back({NumberOf(state.Melds[i].Lies[k]), FirstMeld + int(i), int(k), int(state.Melds[i].Lies.size())});
  m_cards.Show(spots, Deck, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
}

Look ChinchonController::LookOf(const Spot& spot) const {
  static constexpr std::array<const char*, 3> ribbons = {"gold", "violet", "green"};
  const State& state = Shown();
  Look look{.Seconds = 0.3};
  if (spot.Face) look.Picture = PictureOf(CardOf(spot.Face));
  if (spot.Pile == Deck) {
    look.At = DeckPlace.At(0);
    look.IsGone = true;
  } else if (spot.Pile == Discards) {
    look.At = PilePlace.At(spot.Index);
    look.IsTouchable = true;
  } else if (spot.Pile == ClosePile) {
    look.Picture.clear();
    look.At = CloseHere;
  } else if (spot.Pile >= FirstMeld) {
    look.At = m_melds[size_t(spot.Pile - FirstMeld)].At(spot.Index, spot.Of);
    look.IsTouchable = true;
  } else if (spot.Pile == HandOfFirstSeat && spot.Face) {
    const auto& held = m_hand[size_t(spot.Index)];
    const bool isChosen = m_chosen == held.Is;
    look.At = MyFan.At(spot.Index, spot.Of, isChosen);
    look.At.Level = 100 + spot.Index;
    look.IsLit = isChosen || (m_mayClose && state.MayCloseWith(held.Is));
    look.IsTouchable = true;
    if (held.Ribbon >= 0) look.Ribbon = ribbons[size_t(held.Ribbon) % ribbons.size()];
  } else {
    const size_t seat = size_t(std::max(0, spot.Pile - HandOfFirstSeat));
    look.At = state.SeatCount == 2 || seat == 0 ? Rivals[1] : Rivals[std::min(seat - 1, Rivals.size() - 1)];
    look.IsGone = true;
  }
  return look;
}

// ---- What the player does

void ChinchonController::Touch(int item) {
  const Spot& spot = m_cards.Spots()[size_t(item)];
  const auto card = CardOf(spot.Face);
  if (spot.Pile == Discards) return m_chosen && m_mayThrow ? Throw(*m_chosen) : Draw(true);
  if (spot.Pile >= FirstMeld) {
    if (m_chosen) Add(*m_chosen, Shown().Melds[size_t(spot.Pile - FirstMeld)]);
    return;
  }
  if (spot.Pile != HandOfFirstSeat) return;
  // A tap throws; only while there is a choice does it choose.
  if (!m_mayClose && May([](const State& state) { return state.MayThrow(); })) return Throw(card);
  m_chosen = m_chosen == card ? std::nullopt : std::optional(card);
  Shows();
}

void ChinchonController::Drop(int item, QPointF at) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  const auto card = CardOf(spot.Face);
  if (spot.Pile == Discards) {
    if (at.y() > 700) Draw(true);
  } else if (spot.Pile == HandOfFirstSeat) {
    if (IsNear(at, CloseHere)) return Close(card);
    if (IsNear(at, PilePlace.At(0)) && !m_isClosing) return Throw(card);
    for (size_t i = 0; i < m_melds.size(); ++i) {
      const int size = int(Shown().Melds[i].Lies.size());
      Place middle = m_melds[i].At(0, size);
      middle.X += (m_melds[i].Length(size) - middle.Width) / 2;
      if (IsNear(at, middle, m_melds[i].Length(size) / 2 + 30)) return Add(card, Shown().Melds[i]);
    }
  }
}

void ChinchonController::Draw(bool fromPile) {
  if (!May([](const State& state) { return state.MayDraw(); })) return;
  if (fromPile)
    Wish<rpc::Chinchon::TakeFromDiscarded>({});
  else
    Wish<rpc::Chinchon::TakeFromDeck>({});
}
void ChinchonController::Throw(const rules::Card& card) {
  if (!May([](const State& state) { return state.MayThrow(); })) return;
  DiscardRequest request;
  Write(request.mutable_card(), card);
  m_chosen.reset();
  Wish<rpc::Chinchon::Discard>(request);
}
void ChinchonController::Close(const rules::Card& card) {
  if (!May([&](const State& state) { return state.MayCloseWith(card); })) return;
  CloseRoundRequest request;
  Write(request.mutable_card(), card);
  m_chosen.reset();
  Wish<rpc::Chinchon::CloseRound>(request);
}
void ChinchonController::Add(const rules::Card& card, const State::Meld& meld) {
  if (!May([&](const State& state) { return state.MayAdd(card, meld); })) return;
  DiscardCardToOtherPlaysRequest request;
  request.set_from_player_id(Me());
  request.set_to_player_id(Shown().Closer);
  request.set_play_id(meld.Id);
  Write(request.mutable_card(), card);
  m_chosen.reset();
  Wish<rpc::Chinchon::DiscardCardToOtherPlays>(request);
}

}  // namespace chinchon
