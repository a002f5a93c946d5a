#include "buraco/buraco_controller.h"

#include "tables/frame/table_sounds.h"
#include "tables/pieces/seat_places.h"

namespace buraco {

using tables::Look, tables::Place, tables::Spot;

namespace {

constexpr tables::Fan MyFan{.X = 944, .Room = 1210, .Bend = 0.7};
constexpr int MostInRow = 22;  // a longer hand lies in two rows
constexpr tables::Stock DeckPlace{.X = 1318, .Y = 352, .Width = 112};
constexpr tables::Heap ClosedPile{.X = 1318, .Y = 604, .Width = 112, .Askew = 6};
constexpr tables::OpenPile OpenedPile{.X = 1318, .Y = 604, .Width = 112, .Room = 350};
constexpr Place DeadHandsPlace{.X = 1480, .Y = 352, .Width = 96, .Angle = 90};
constexpr tables::Melds Cloth{.X = 320, .Y = 278, .Room = 860, .Height = 424, .Width = 118, .MostRows = 3, .Gap = 18};
constexpr double HandBegins = 730, BoardEnds = 1200;

uint32_t NumberOf(const rules::Card& card) { return uint32_t(card.Suit * 100 + card.Rank); }
rules::Card CardOf(uint32_t face) { return {int(face % 100), int(face / 100)}; }
std::string PictureOf(const rules::Card& card) {
  static constexpr const char* suits[] = {"", "heart", "club", "diamond", "spade"};
  static constexpr const char* figures[] = {"J", "Q", "K", "A"};
  if (card.Rank == rules::buraco::Joker) return "joker";
  return (card.Rank > 10 ? figures[card.Rank - 11] : std::to_string(card.Rank)) + "-" + suits[card.Suit];
}

Place InHand(int index, int of, bool isRaised) {
  if (of <= MostInRow) return MyFan.At(index, of, isRaised);
  static constexpr tables::Fan rows[] = {{.Y = 876, .Width = 144, .Bend = 0, .Raised = 26},
                                         {.Y = 970, .Width = 144, .Bend = 0, .Raised = 26}};
  const int first = (of + 1) / 2;
  return index < first ? rows[0].At(index, first, isRaised) : rows[1].At(index - first, of - first, isRaised);
}

}  // namespace

void BuracoController::Awake() {
  m_cards.Touched = [this](int item) { Touch(item); };
  m_cards.Dropped = [this](int item, QPointF at) { Drop(item, at); };
  On("BTN_Deck", [this] { Draw(); });
  On("BTN_Pile", [this] { Now().MayLay() ? Throw() : TakePile(); });
  On("BTN_Discard", [this] { Throw(); });
  On("BTN_Lay", [this] { Lay(); });
  On("BTN_Cloth", [this] { m_showsOurs ? Lay() : ShowBoard(true); });
  On("BTN_Boards", [this] { ShowBoard(!m_showsOurs); });
  On("BTN_Sort", [this] {
    Set(m_isBySuit, !m_isBySuit || !rules::buraco::HasSets(Now().Mode()));
    Sort();
    Shows();
  });
}

void BuracoController::Shows() {
  const State& shown = Shown();
  Hold(shown.Hand);
  const auto raised = Raised();
  Set(m_deck, shown.Deck);
  Set(m_deadHands, shown.DeadHands);
  Set(m_pile, int(shown.Pile.size()));
  Set(m_isClosed, rules::buraco::IsClosed(shown.Mode()));
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  Set(m_mayDraw, May([](const State& state) { return state.MayDraw(); }));
  Set(m_mayTakePile, m_mayDraw && shown.MayTakePile());
  Set(m_mayLay,
      !raised.empty() && May([&](const State& state) { return state.MayLay(); }) && shown.PlaceFor(raised).has_value());
  Set(m_mayThrow, raised.size() == 1 && May([](const State& state) { return state.MayThrow(); }));
  if (shown.MayPlay() && !m_wasMyTurn) m_showsOurs = true;
  m_wasMyTurn = shown.MayPlay();
  ShowCards();
  ShowBaskets();
  ShowGains();
  Advise();
}

// ---- My hand

// Cards that stay keep their place and stay raised.
void BuracoController::Hold(const rules::Cards& cards) {
  auto fresh = cards;
  std::erase_if(m_hand, [&](const Held& held) { return !rules::TakeOut(fresh, {held.Is}); });
  const auto taken = Shown().Remembers.Taken;
  for (const auto& card : fresh) m_hand.push_back({card});
  if (taken != m_taken && taken && !m_hand.empty() && rules::buraco::IsClosed(Shown().Mode()))
    m_hand.back().IsRaised = true;  // it has to fit a meld
  m_taken = taken;
  if (!fresh.empty()) Sort();
}
void BuracoController::Sort() {
  std::ranges::stable_sort(m_hand, [this](const Held& one, const Held& other) {
    return m_isBySuit ? std::pair(one.Is.Suit, one.Is.Rank) < std::pair(other.Is.Suit, other.Is.Rank)
                      : one.Is < other.Is;
  });
}
rules::Cards BuracoController::Raised() const {
  rules::Cards raised;
  for (const auto& held : m_hand)
    if (held.IsRaised) raised.push_back(held.Is);
  return raised;
}
void BuracoController::LowerAll() {
  for (auto& held : m_hand) held.IsRaised = false;
  Shows();
}

// ---- What is said

void BuracoController::Advise() {
  std::string line;
  if (m_mayDraw)
    line = m_mayTakePile ? "BURACO_DRAW_OR_TAKE" : "BURACO_DRAW_NOW";
  else if (May([](const State& state) { return state.MayLay(); }))
    line = "BURACO_LAY_OR_THROW";
  else if (Shown().MayPlay())
    return;  // something is under way
  if (line == m_advice) return;
  m_advice = line;
  if (m_hint) std::exchange(m_hint, std::nullopt)->Stop();
  Say(tables::Line{line});
}
engine::Routine BuracoController::Hint(const char* line) {
  Get<tables::GenericAudioManager>().Play("error");
  Say(tables::Line{line});
  co_await engine::Seconds(2.3);
  Say(tables::Line{m_advice});
}

// ---- Where the cards lie

void BuracoController::ShowBoard(bool ours) {
  if (m_showsOurs == ours) return;
  Set(m_showsOurs, ours);
  Shows();
}

void BuracoController::ShowCards() {
  const State& state = Shown();
  std::vector<Spot> spots;
  const auto around = state.Around();
  for (size_t seat = 0; seat < around.size() && around[seat] < state.SeatCount(); ++seat) {
    const auto& who = state.Places[size_t(around[seat])];
    if (who.Player != state.Me)
      for (int i = 0; i < who.Held; ++i) spots.push_back({0, HandOfFirstSeat + int(seat), i, who.Held});
  }
  for (size_t i = 0; i < m_hand.size(); ++i)
    spots.push_back({NumberOf(m_hand[i].Is), HandOfFirstSeat, int(i), int(m_hand.size())});
  // The last digit of a pile's number is the seat that its newest card came from.
  const int thrower = state.SeatAt(state.Remembers.Actor), pile = int(state.Pile.size());
  for (int i = m_isClosed ? std::max(0, pile - 1) : 0; i < pile; ++i)
    spots.push_back({NumberOf(state.Pile[size_t(i)]), Discards + thrower, i, pile});
  for (const bool ours : {true, false}) {
    const auto& melds = state.Melds[size_t(ours ? state.MySide() : 1 - state.MySide())];
    std::vector<int> sizes;
    size_t cards = 0;
    for (const auto& meld : melds) {
      sizes.push_back(int(meld.Lies.size()));
      cards += meld.Lies.size();
    }
    m_melds[size_t(!ours)] = Cloth.Lay(sizes);
    if (ours == m_showsOurs || IsFresh() || cards < m_seen[size_t(!ours)]) m_seen[size_t(!ours)] = cards;
    if (ours != m_showsOurs) Set(m_hasNews, cards != m_seen[size_t(!ours)]);
    for (size_t i = 0; i < melds.size(); ++i) {
      const auto by = state.Remembers.LaidBy.find(melds[i].Id);
      const int seat = by == state.Remembers.LaidBy.end() ? 0 : state.SeatAt(by->second);
      for (size_t k = 0; k < melds[i].Lies.size(); ++k)
        spots.push_back({NumberOf(melds[i].Lies[k]), (ours ? OurMelds : TheirMelds) + int(i) * 10 + seat, int(k),
                         int(melds[i].Lies.size())});
    }
  }
  m_cards.Show(spots, Deck, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
}

Look BuracoController::LookOf(const Spot& spot) const {
  const State& state = Shown();
  Look look{.Seconds = 0.3};
  if (spot.Face) look.Picture = PictureOf(CardOf(spot.Face));
  if (spot.Pile == Deck) {
    look.At = DeckPlace.At(0);
    look.IsGone = true;
  } else if (spot.Pile >= OurMelds) {
    const bool ours = spot.Pile < TheirMelds;
    const auto& meld = m_melds[size_t(!ours)][size_t((spot.Pile - (ours ? OurMelds : TheirMelds)) / 10)];
    look.At = meld.At(spot.Index, spot.Of);
    look.IsTouchable = true;
    if (ours != m_showsOurs) {  // behind the arrow
      look.At = {.X = BoardEnds - 10, .Y = 488, .Width = 40};
      look.IsGone = true;
    }
  } else if (spot.Pile >= Discards) {
    look.At = m_isClosed ? ClosedPile.At(spot.Index) : OpenedPile.At(spot.Index, spot.Of);
    look.IsTouchable = true;
  } else if (spot.Pile == HandOfFirstSeat && spot.Face) {
    const bool isRaised = m_hand[size_t(spot.Index)].IsRaised;
    look.At = InHand(spot.Index, spot.Of, isRaised);
    look.At.Level = 100 + spot.Index;
    look.IsLit = isRaised;
    look.IsTouchable = true;
  } else {
    look.At = tables::SeatPlaces::HandOf(spot.Pile - HandOfFirstSeat, state.SeatCount());
    look.IsGone = true;  // the seat shows their number
  }
  // Hands are dealt card by card.
  if (state.Is == State::Stage::Playing && state.InTurn.empty() && spot.Pile < Discards && spot.Pile != Deck)
    look.Delay = 0.08 * spot.Index;
  return look;
}

void BuracoController::ShowBaskets() {
  struct Sash {
    const char *Color, *Name;
  };
  static constexpr Sash sashes[] = {
      {}, {"blue", "BURACO_DIRTY"}, {"violet", "BURACO_CLEAN"}, {"red", "BURACO_ROYAL"}, {"gold", "BURACO_ACE_TO_ACE"}};
  const auto& melds = Shown().Melds[size_t(m_showsOurs ? Shown().MySide() : 1 - Shown().MySide())];
  QVariantList baskets;
  for (size_t i = 0; i < melds.size(); ++i) {
    const Sash& sash = sashes[int(melds[i].Is())];
    if (!sash.Color) continue;
    const auto& row = m_melds[size_t(!m_showsOurs)][i];
    const int size = int(melds[i].Lies.size());
    baskets.append(QVariantMap{{QStringLiteral("x"), row.X - row.Width / 2},
                               {QStringLiteral("y"), row.Y + row.Width * tables::CardShape / 2},
                               {QStringLiteral("width"), row.Length(size)},
                               {QStringLiteral("color"), QString::fromLatin1(sash.Color)},
                               {QStringLiteral("name"), QString::fromLatin1(sash.Name)},
                               {QStringLiteral("points"), melds[i].ForBasket()}});
  }
  Set(m_baskets, baskets);
}

// What a meld has brought rises from it to the score.
void BuracoController::ShowGains() {
  const State& state = Shown();
  std::map<std::string, int> worth;
  for (int side = 0; side < 2; ++side) {
    const auto& melds = state.Melds[size_t(side)];
    const bool ours = side == state.MySide();
    for (size_t i = 0; i < melds.size(); ++i) {
      const int points = worth[melds[i].Id] = melds[i].Points();
      const auto before = m_worth.find(melds[i].Id);
      const int more = points - (before == m_worth.end() ? 0 : before->second);
      if (more == 0 || IsFresh()) continue;
      const auto& row = m_melds[size_t(!ours)][i];
      m_gain = {
          {QStringLiteral("x"), ours == m_showsOurs ? row.X + row.Length(int(melds[i].Lies.size())) / 2 : BoardEnds},
          {QStringLiteral("y"), ours == m_showsOurs ? row.Y : 488},
          {QStringLiteral("points"), more},
          {QStringLiteral("ours"), ours}};
      Q_EMIT gained();
    }
  }
  m_worth = std::move(worth);
}

// ---- What the player does

void BuracoController::Touch(int item) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile >= TheirMelds) return ShowBoard(true);
  if (spot.Pile >= OurMelds) return Lay((spot.Pile - OurMelds) / 10);
  if (spot.Pile >= Discards) return Now().MayLay() ? Throw() : TakePile();
  if (spot.Pile != HandOfFirstSeat || size_t(spot.Index) >= m_hand.size()) return;
  if (IsTooEarly()) return;
  m_hand[size_t(spot.Index)].IsRaised ^= true;
  Shows();
}

void BuracoController::Drop(int item, QPointF at) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile >= Discards && spot.Pile < OurMelds) {
    if (at.y() > HandBegins) TakePile();
    return;
  }
  if (spot.Pile != HandOfFirstSeat || size_t(spot.Index) >= m_hand.size() || at.y() > HandBegins || IsTooEarly())
    return;
  m_hand[size_t(spot.Index)].IsRaised = true;
  Shows();
  if (at.x() > BoardEnds) return at.y() > 480 ? Throw() : void();
  const auto& melds = Shown().Melds[size_t(Shown().MySide())];
  for (size_t i = 0; i < melds.size() && m_showsOurs; ++i) {
    const auto& row = m_melds[0][i];
    const double left = row.X - row.Width / 2, height = row.Width * tables::CardShape;
    if (at.x() > left && at.x() < left + row.Length(int(melds[i].Lies.size())) && std::abs(at.y() - row.Y) < height / 2)
      return Lay(int(i));
  }
  Lay();
}

// Nobody handles cards before they have drawn.
bool BuracoController::IsTooEarly() {
  if (!May([](const State& state) { return state.MayDraw(); })) return false;
  m_hint = Hint("BURACO_DRAW_FIRST");
  LowerAll();
  return true;
}

void BuracoController::Draw() {
  if (May([](const State& state) { return state.MayDraw(); })) Wish<rpc::Buraco::Draw>({});
}

void BuracoController::TakePile() {
  if (!May([](const State& state) { return state.MayDraw(); })) return;
  if (Now().Pile.empty()) {
    m_hint = Hint("BURACO_DRAW_FIRST");
  } else if (!Now().MayTakePile()) {
    m_hint = Hint("BURACO_INFO_CANT_DRAW_POT");
  } else {
    DrawRequest request;
    request.set_pot(true);
    Wish<rpc::Buraco::Draw>(request);
  }
}

void BuracoController::Throw() {
  if (IsTooEarly() || !May([](const State& state) { return state.MayLay(); })) return;
  const auto raised = Raised();
  if (raised.size() != 1) {
    m_hint = Hint("BURACO_INFO_JUST_ONE_DISCARD");
    return LowerAll();
  }
  if (!Now().MayThrow()) {
    m_hint = Hint("BURACO_INFO_INVALID_CLOSE");
    return;
  }
  DiscardRequest request;
  rules::buraco::Write(raised[0], request.mutable_card());
  Wish<rpc::Buraco::Discard>(request);
}

// Onto the meld that was meant, or wherever the cards fit.
void BuracoController::Lay(int onto) {
  const auto raised = Raised();
  if (raised.empty() || IsTooEarly() || !May([](const State& state) { return state.MayLay(); })) return;
  const auto board = Now().Board();
  const auto place =
      onto >= 0 && board.Lay(raised, onto, Now().Hand.size()) ? std::optional(onto) : Now().PlaceFor(raised);
  if (!place) {
    const bool isForTheEnd = !board.MayTakeDeadHand && Now().Hand.size() < raised.size() + 2;
    m_hint = Hint(isForTheEnd ? "BURACO_INFO_INVALID_CLOSE" : "BURACO_INFO_INVALID_PLAY");
    return;
  }
  PlayRequest request;
  rules::buraco::WriteAll(raised, request.mutable_cards());
  if (*place >= 0) request.set_combination_id(board.Melds[size_t(*place)].Id);
  Wish<rpc::Buraco::Play>(request, [this] { m_hint = Hint("BURACO_INFO_INVALID_PLAY"); });
}

}  // namespace buraco
