#include "buraco/buraco_controller.h"

#include "shell/for_qml.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/card_faces.h"
#include "tables/pieces/seat_places.h"

namespace buraco {

using shell::operator""_text;
using tables::CardOf, tables::Look, tables::NumberOf, tables::Place, tables::Spot;

namespace {

constexpr tables::Fan MyFan{.X = 944, .Y = 945, .Room = 1210, .Bend = 0.5};
constexpr size_t MostInRow = 22;  // a longer hand lies in two rows
constexpr Place DeckPlace{.X = 1318, .Y = 352, .Width = 112};
constexpr tables::Heap ClosedPile{.X = 1318, .Y = 604, .Width = 112, .Askew = 6};
constexpr tables::OpenPile OpenedPile{.X = 1318, .Y = 604, .Width = 112, .Room = 350, .Height = 262};
constexpr Place DeadHandPlace{.X = 1479, .Y = 317, .Width = 96, .Angle = 90};
constexpr double DeadHandHeight = 104;
constexpr tables::Melds Cloth{.X = 320, .Y = 278, .Room = 824, .Height = 424, .Width = 118, .MostRows = 3, .Gap = 18};
constexpr Place BehindArrow{.X = 1190, .Y = 488, .Width = 40};  // the board that is not seen
constexpr double HandBegins = 730;
// Where a card can be let go.
constexpr QRectF OnCloth(300, 262, 900, HandBegins - 262), OnClosedPile(1200, 480, 236, HandBegins - 480),
    OnOpenPile(1200, 480, 430, HandBegins - 480);
constexpr double SecondsToFly = 0.5, SecondsToSlide = 0.3, SecondsToScore = 0.9, SecondsOfDoubleTouch = 0.5;

// Of a meld that is a basket.
struct Basket {
  double x = 0, y = 0, width = 0;
  std::string color, name;
  int points = 0;
  FIELDS(x, y, width, color, name, points)
};
struct Gain {
  double x = 0, y = 0;
  int points = 0;
  bool ours = false;
  FIELDS(x, y, points, ours)
};

std::string PictureOf(const rules::Card& card) {
  if (card.Rank == rules::buraco::Joker) return "joker";
  return tables::FrenchPicture(card, {"heart", "club", "diamond", "spade"});
}

Place InHand(int index, int of, bool isRaised) {
  if (size_t(of) <= MostInRow) return MyFan.At(index, of, isRaised);
  static constexpr tables::Fan rows[] = {{.X = 944, .Y = 892, .Width = 144, .Room = 1216, .Bend = 0, .Raised = 26},
                                         {.X = 944, .Y = 978, .Width = 144, .Room = 1216, .Bend = 0, .Raised = 26}};
  const int first = (of + 1) / 2;
  return index < first ? rows[0].At(index, first, isRaised) : rows[1].At(index - first, of - first, isRaised);
}

const char* RulesOf(rules::buraco::Mode mode) {
  switch (mode) {
    case rules::buraco::Mode::Open:
      return "BURACO_OPEN_RULES"_text;
    case rules::buraco::Mode::OpenDirty:
      return "BURACO_OPEN_DIRTY_RULES"_text;
    case rules::buraco::Mode::Closed:
      return "BURACO_CLOSE_RULES"_text;
    case rules::buraco::Mode::DirtyClosed:
      return "BURACO_CLOSE_DIRTY_RULES"_text;
    default:
      return "BURACO_STCL_RULES"_text;
  }
}

}  // namespace

void BuracoController::Awake() {
  m_cards.Touched = [this](int item) { Touch(item); };
  m_cards.Dropped = [this](int item, QPointF at) { Drop(item, at); };
  On("BTN_Deck", [this] { Draw(); });
  On("BTN_Pile", [this] { TouchPile(); });
  On("BTN_Discard", [this] { Throw(); });
  On("BTN_Lay", [this] { Lay(); });
  On("BTN_Cloth", [this] { tapBoard({}); });
  On("BTN_Boards", [this] { LookAt(!m_showsOurs); });
  On("BTN_Mode", [this] { Set(m_tellsMode, !m_tellsMode); });
  On("BTN_CloseMode", [this] { Set(m_tellsMode, false); });
  On("BTN_Sort", [this] {
    m_isBySuit = !m_sortsByRankNext;
    Sort();
    Shows();
  });
}

void BuracoController::Shows() {
  const State& shown = Shown();
  Hold(shown.Hand);
  const auto raised = Raised();
  Set(m_mode, QString::fromLatin1(rules::buraco::NameOf(shown.Mode())));
  Set(m_modeRules, QString::fromLatin1(RulesOf(shown.Mode())));
  Set(m_goal, int(shown.Rules.points()));
  Set(m_deck, shown.Deck);
  Set(m_deadHands, shown.DeadHands);
  Set(m_pile, int(shown.Pile.size()));
  Set(m_sortsByRankNext, m_isBySuit && rules::buraco::HasSets(shown.Mode()));
  Set(m_isClosed, rules::buraco::IsClosed(shown.Mode()));
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  Set(m_mayDraw, May(&State::MayDraw));
  Set(m_mayTakePile, m_mayDraw && shown.MayTakePile());
  Set(m_mayLay,
      !raised.empty() && May([&](const State& state) { return state.MayLay(); }) && shown.PlayWith(raised).has_value());
  Set(m_hasChosen, !raised.empty() && May(&State::MayLay));
  Set(m_mayThrow, m_hasChosen && raised.size() == 1);
  Set(m_hasToLay, m_taken.has_value());
  FollowMelds();
  ShowCards();
  ShowBaskets();
  ShowGains();
  Advise();
}

// ---- My hand

// Cards that stay keep their place and stay raised. Of two alike, the raised one has gone. In a great hand the places
// of those that I lay stay free until my turn ends, so that I find the others where they were.
void BuracoController::Hold(const rules::Cards& cards) {
  auto fresh = cards;
  for (const bool isRaised : {false, true})
    for (auto& held : m_hand)
      if (!held.IsGone && held.IsRaised == isRaised) held.IsGone = !rules::TakeOut(fresh, {held.Is});
  for (auto& held : m_hand) held.IsRaised &= !held.IsGone;
  const auto taken = rules::buraco::IsClosed(Shown().Mode()) ? Shown().Remembers.Taken : std::nullopt;
  for (const auto& card : fresh) m_hand.push_back({card});
  if (!fresh.empty()) m_cardsCame = engine::Loop::Current().RealTime();
  if (taken != m_taken) m_isTakenRaised = taken && !m_hand.empty();
  if (taken != m_taken && m_isTakenRaised) m_hand.back().IsRaised = true;  // it has to fit a meld
  m_taken = taken;
  if (!fresh.empty() || !Shown().MayPlay() || m_hand.size() <= MostInRow) Sort();
}
void BuracoController::Sort() {
  std::erase_if(m_hand, [](const Held& held) { return held.IsGone; });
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
  else if (May(&State::MayLay))
    line = "BURACO_LAY_OR_THROW";
  else if (Shown().MayPlay())
    return;  // something is under way
  const bool isDealing = Shown().Is == State::Stage::Playing && Shown().InTurn.empty();
  if (line == m_advice && !isDealing) return;
  m_advice = line;
  m_hint.Stop();
  Say(tables::Line{line});
}
const char* BuracoController::WhatIsMissing() const {
  return rules::buraco::NeedsCleanBasket(Shown().Mode()) ? "BURACO_INFO_NEEDS_CLEAN"_text
                                                         : "BURACO_INFO_INVALID_CLOSE"_text;
}
engine::Routine BuracoController::Hint(const char* line) {
  if (!Now().MayPlay()) co_return;  // the turn was over before the answer came
  Get<tables::GenericAudioManager>().Play("error");
  Say(tables::Line{line});
  co_await engine::Seconds(2.3);
  Say(tables::Line{m_advice});
}

// ---- Where the cards lie

void BuracoController::LookAt(bool ours) {
  if (m_showsOurs == ours) return;
  m_hasLooked = true;
  Set(m_showsOurs, ours);
  Shows();
}

// My turn begins at our board. In the others' turns new melds come into sight, unless I look for myself.
void BuracoController::FollowMelds() {
  const State& shown = Shown();
  const bool isAnew = std::exchange(m_inTurn, shown.InTurn) != shown.InTurn;
  if (isAnew) m_hasLooked = false;
  if (shown.MayPlay()) {
    m_showsOurs |= isAnew;
  } else if (!m_hasLooked && !IsFresh()) {
    for (const bool ours : {true, false})
      if (CardsLaid(ours) > m_seen[size_t(!ours)]) m_showsOurs = ours;
  }
}

void BuracoController::ShowCards() {
  const State& state = Shown();
  std::vector<Spot> spots;
  const auto put = [&](int pile, int of, int from = -1) {
    for (int i = 0; i < of; ++i) spots.push_back({0, pile, i, of, from});
  };
  if (state.Is != State::Stage::Waiting) {
    put(Deck, state.Deck);
    for (int hand = 0; hand < state.DeadHands; ++hand) put(DeadHand + hand * 10, rules::buraco::HandSize);
  }
  using Source = State::Memory::Source;
  const Source source = state.Remembers.DrawnFrom;
  const int from = source == Source::Pile       ? int(Discards)
                   : source == Source::DeadHand ? DeadHand + state.DeadHands * 10
                                                : int(Deck);
  const auto around = state.Around();
  for (size_t seat = 0; seat < around.size() && around[seat] < state.SeatCount(); ++seat) {
    const auto& who = state.Places[size_t(around[seat])];
    if (who.Player != state.Me) put(HandOfFirstSeat + int(seat), who.Held, from);
  }
  for (size_t i = 0; i < m_hand.size(); ++i)
    if (!m_hand[i].IsGone) spots.push_back({NumberOf(m_hand[i].Is), HandOfFirstSeat, int(i), int(m_hand.size()), from});
  const int thrower = HandOfFirstSeat + state.SeatAt(state.Remembers.Actor), pile = int(state.Pile.size());
  for (int i = 0; i < pile; ++i) spots.push_back({NumberOf(state.Pile[size_t(i)]), Discards, i, pile, thrower});
  for (const bool ours : {true, false}) PutMelds(ours, spots);
  m_cards.Show(spots, Deck, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
}

const std::vector<Meld>& BuracoController::MeldsOf(bool ours) const {
  return Shown().Melds[size_t(ours ? Shown().MySide() : 1 - Shown().MySide())];
}
size_t BuracoController::CardsLaid(bool ours) const {
  size_t cards = 0;
  for (const auto& meld : MeldsOf(ours)) cards += meld.Lies.size();
  return cards;
}

void BuracoController::PutMelds(bool ours, std::vector<Spot>& spots) {
  const State& state = Shown();
  const auto& melds = MeldsOf(ours);
  const size_t cards = CardsLaid(ours);
  std::vector<int> sizes;
  for (const auto& meld : melds) sizes.push_back(int(meld.Lies.size()));
  m_melds[size_t(!ours)] = Cloth.Lay(sizes);
  auto& seen = m_seen[size_t(!ours)];
  if (ours == m_showsOurs || IsFresh() || cards < seen) seen = cards;
  if (ours != m_showsOurs) Set(m_hasNews, cards != seen);
  for (size_t i = 0; i < melds.size(); ++i) {
    const auto by = state.Remembers.LaidBy.find(melds[i].Id);
    const int from = by == state.Remembers.LaidBy.end() ? -1 : HandOfFirstSeat + state.SeatAt(by->second);
    for (size_t k = 0; k < melds[i].Lies.size(); ++k)
      spots.push_back({NumberOf(melds[i].Lies[k]), (ours ? OurMelds : TheirMelds) + int(i) * 10, int(k),
                       int(melds[i].Lies.size()), from});
  }
}

Look BuracoController::LookOf(const Spot& spot) const {
  const State& state = Shown();
  Look look{.Seconds = spot.Comes < 0 ? SecondsToSlide : SecondsToFly};
  if (spot.Face) look.Picture = PictureOf(CardOf(spot.Face));
  if (spot.Pile == Deck) {
    look.At = DeckPlace;
    look.IsGone = true;
  } else if (spot.Pile >= OurMelds) {
    const bool ours = spot.Pile < TheirMelds;
    const auto& meld = m_melds[size_t(!ours)][size_t((spot.Pile - (ours ? OurMelds : TheirMelds)) / 10)];
    look.At = ours == m_showsOurs ? meld.At(spot.Index, spot.Of) : BehindArrow;
    look.IsGone = ours != m_showsOurs;
    look.Delay = 0.05 * std::max(0, spot.Comes);
  } else if (spot.Pile >= DeadHand) {
    look.At = DeadHandPlace;
    look.At.Y += (spot.Pile - DeadHand) / 10 * DeadHandHeight;
    look.IsGone = true;  // a card beside it tells their number
  } else if (spot.Pile == Discards) {
    look.At = m_isClosed ? ClosedPile.At(spot.Index) : OpenedPile.At(spot.Index, spot.Of);
    look.IsGone = m_isClosed && spot.Index < spot.Of - 2;  // the last but one still lies under the card that comes
    look.IsTouchable = !look.IsGone;
  } else {
    const bool isMine = spot.Pile == HandOfFirstSeat && spot.Face;
    // Hands are dealt card by card, and a pile is taken up in the same way.
    const bool isPile = state.Remembers.DrawnFrom == State::Memory::Source::Pile;
    look.Delay = (isMine && isPile ? 0.05 : 0.1) * std::max(0, spot.Comes);
    if (isMine) {
      const bool isRaised = m_hand[size_t(spot.Index)].IsRaised;
      look.At = InHand(spot.Index, spot.Of, isRaised);
      look.At.Level = 100 + spot.Index;
      look.IsLit = isRaised;
      look.IsTouchable = true;
    } else {
      const int seat = spot.Pile - HandOfFirstSeat;
      look.At = tables::SeatPlaces::HandOf(seat, state.SeatCount());
      look.At.Angle = look.At.X < 960 ? -18 : 18;
      look.IsGone = true;  // the seat shows their number
    }
  }
  return look;
}

// Which of our melds lies there.
std::string BuracoController::MeldAt(QPointF at) const {
  const auto& melds = Shown().Melds[size_t(Shown().MySide())];
  for (size_t i = 0; i < std::min(melds.size(), m_melds[0].size()) && m_showsOurs; ++i) {
    const auto& row = m_melds[0][i];
    const double left = row.X - row.Width / 2, height = row.Width * tables::CardShape;
    if (at.x() > left && at.x() < left + row.Length(int(melds[i].Lies.size())) && std::abs(at.y() - row.Y) < height / 2)
      return melds[i].Id;
  }
  return {};
}

void BuracoController::ShowBaskets() {
  struct Sash {
    const char *Color, *Name;
  };
  static const std::map<int, Sash> sashes = {{Combination::STATE_DIRTY_BASKET, {"blue", "BURACO_DIRTY"}},
                                             {Combination::STATE_CLEAN_BASKET, {"violet", "BURACO_CLEAN"}},
                                             {Combination::STATE_ROYAL_BASKET, {"red", "BURACO_ROYAL"}},
                                             {Combination::STATE_ACE_TO_ACE_BASKET, {"gold", "BURACO_ACE_TO_ACE"}},
                                             {Combination::STATE_TWO_TO_TWO_BASKET, {"violet", "BURACO_CLEAN"}}};
  const auto& melds = MeldsOf(m_showsOurs);
  std::vector<Basket> baskets(melds.size());
  for (size_t i = 0; i < melds.size(); ++i) {
    const auto counts = Shown().Counts(melds[i]);
    const auto sash = sashes.find(counts.Is);
    if (sash == sashes.end()) continue;
    const auto& row = m_melds[size_t(!m_showsOurs)][i];
    const int size = int(melds[i].Lies.size());
    baskets[i] = {row.X - row.Width / 2, row.Y + row.Width * tables::CardShape / 2,
                  row.Length(size),      sash->second.Color,
                  sash->second.Name,     counts.Points};
  }
  Set(m_baskets, shell::ForQml(baskets));
}

// What a meld has brought rises from it to the score, which changes when it arrives.
void BuracoController::ShowGains() {
  const State& state = Shown();
  const auto onBoards = OnBoards();
  std::map<std::string, int> worth;
  for (int side = 0; side < 2; ++side) {
    const auto& melds = state.Melds[size_t(side)];
    const bool ours = side == state.MySide();
    for (size_t i = 0; i < melds.size(); ++i) {
      const int points = worth[melds[i].Id] = state.Counts(melds[i]).Points;
      const auto before = m_worth.find(melds[i].Id);
      const int more = points - (before == m_worth.end() ? 0 : before->second);
      if (more == 0 || IsFresh()) continue;
      const auto& row = m_melds[size_t(!ours)][i];
      const bool isSeen = ours == m_showsOurs;
      const double middle = row.X + (row.Length(int(melds[i].Lies.size())) - row.Width) / 2;
      m_gain = shell::ForQml(isSeen ? Gain{middle, row.Y, more, ours} : Gain{BehindArrow.X, BehindArrow.Y, more, ours});
      m_counted = m_onBoards;  // an earlier one has been seen
      m_counting = Count();
      Q_EMIT gained();
    }
  }
  if (IsFresh() || worth.empty()) m_counted = onBoards;
  m_worth = std::move(worth);
  m_onBoards = onBoards;
}
engine::Routine BuracoController::Count() {
  Get<tables::GenericAudioManager>().Play("buraco-points");
  co_await engine::Seconds(SecondsToScore);
  m_counted = m_onBoards;
  Refresh();
}
std::array<int, 2> BuracoController::OnBoards() const {
  const State& state = Shown();
  return {state.OnBoard(state.MySide()), state.OnBoard(1 - state.MySide())};
}
int64_t BuracoController::Scored(size_t side, int64_t points) const {
  if (Shown().Is != State::Stage::Playing || IsFresh()) return points;
  return points - OnBoards()[side] + m_counted[side];
}

// ---- What the player does

void BuracoController::Touch(int item) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile == Discards) return TouchPile();
  if (spot.Pile != HandOfFirstSeat || size_t(spot.Index) >= m_hand.size() || m_cards.IsDouble()) return;
  if (IsTooEarly()) return;
  m_isTakenRaised = false;
  m_hand[size_t(spot.Index)].IsRaised ^= true;
  Shows();
}

void BuracoController::tapBoard(QPointF at) {
  if (!m_showsOurs) return LookAt(true);
  Lay(MeldAt(at));
}

void BuracoController::Drop(int item, QPointF at) {
  const Spot spot = m_cards.Spots()[size_t(item)];
  if (spot.Pile == Discards) {
    if (at.y() > HandBegins) TakePile();
    return;
  }
  if (spot.Pile != HandOfFirstSeat || size_t(spot.Index) >= m_hand.size() || at.y() > HandBegins || IsTooEarly())
    return;
  const bool isThrown = (m_isClosed ? OnClosedPile : OnOpenPile).contains(at);
  if (!isThrown && !OnCloth.contains(at)) return;
  m_isTakenRaised = false;
  m_hand[size_t(spot.Index)].IsRaised = true;
  Shows();
  isThrown ? Throw() : tapBoard(at);
}

// Nobody handles cards before they have drawn.
bool BuracoController::IsTooEarly() {
  if (!May(&State::MayDraw)) return false;
  m_hint = Hint("BURACO_DRAW_FIRST");
  LowerAll();
  return true;
}

// The second half of a double touch throws nothing, and no touch what was raised by itself.
void BuracoController::TouchPile() {
  if (!Now().MayLay()) return TakePile();
  const bool isNew = engine::Loop::Current().RealTime() < m_cardsCame + SecondsOfDoubleTouch;
  if (!isNew && !m_isTakenRaised) Throw();
}

void BuracoController::Draw() {
  if (May(&State::MayDraw)) Wish<rpc::Buraco::Draw>({});
}

void BuracoController::TakePile() {
  if (!May(&State::MayDraw)) return;
  if (Now().Pile.empty()) {
    m_hint = Hint("BURACO_DRAW_FIRST");
  } else {
    DrawRequest request;
    request.set_pot(true);
    Wish<rpc::Buraco::Draw>(request, [this](const std::string& error) {
      if (WasRefused(error)) m_hint = Hint("BURACO_INFO_CANT_DRAW_POT");
    });
  }
}

void BuracoController::Throw() {
  if (IsTooEarly() || !May(&State::MayLay)) return;
  const auto raised = Raised();
  if (raised.size() != 1) {
    m_hint = Hint("BURACO_INFO_JUST_ONE_DISCARD");
    return LowerAll();
  }
  DiscardRequest request;
  *request.mutable_card() = Now().AsSent(raised[0]);
  Wish<rpc::Buraco::Discard>(request, [this](const std::string& error) {
    if (WasRefused(error)) m_hint = Hint(WhatIsMissing());
  });
}

// Onto the meld that was meant, or wherever the cards fit. What nobody knows the portal judges.
void BuracoController::Lay(const std::string& onto) {
  const auto raised = Raised();
  if (raised.empty() || IsTooEarly() || !May(&State::MayLay)) return;
  const auto play = Now().PlayWith(raised, onto);
  if (!play && Now().HasTakenDeadHand() && Now().Hand.size() < raised.size() + 2) {
    m_hint = Hint(WhatIsMissing());
    return;
  }
  PlayRequest request;
  if (play) {
    *request.mutable_cards() = play->play();
    request.set_combination_id(play->combination().id());
  } else {
    for (const auto& card : raised) *request.add_cards() = Now().AsSent(card);
  }
  Wish<rpc::Buraco::Play>(request, [this](const std::string& error) {
    if (WasRefused(error)) m_hint = Hint("BURACO_INFO_INVALID_PLAY");
  });
}

}  // namespace buraco
