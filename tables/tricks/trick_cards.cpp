#include "tables/tricks/trick_cards.h"

#include <algorithm>

#include "tables/frame/table_sounds.h"
#include "tables/pieces/seat_places.h"

namespace tables {
namespace {

constexpr Fan TrickHand{.X = 936, .Width = 176, .Room = 1216};
constexpr QRectF Cloth(300, 262, 1320, 508);  // between the faces and my hand
constexpr double DealingSeconds = 0.25;       // in which all cards of a deal have arrived
constexpr double OpeningDelay = 1.0 / 30;     // from one card of my hand to the next
constexpr Row Presented{.X = 0, .Y = 500, .Width = 208, .Room = 980, .Step = 1.08};  // from the middle of the cloth
constexpr double PresentedSeconds = 2;                                               // with the way there

// The small fans of the others, before their seats. Whoever watches sees one in my place, too.
Place BacksOf(int seat, int seats, int index, int of) {
  constexpr Backs left{.X = 326, .Y = 474, .Angle = 90}, top{.X = 1182, .Y = 176, .Angle = 180},
      right{.X = 1594, .Y = 474, .Angle = -90}, bottom{.X = 400, .Y = 952};
  const Backs& fan = seat == 0 ? bottom : seats == 2 || (seats == 4 && seat == 2) ? top : seat == 1 ? left : right;
  return fan.At(index, of);
}

// Three sit as four do, without the one at the right.
int PlacesFor(int seats) { return seats == 3 ? 4 : seats; }

// Beyond the table's edge, each card turned in its own way.
Place OffTable(int seat, int seats, uint32_t face) {
  static constexpr double X[] = {960, -260, 960, 2180}, Y[] = {1240, 500, -260, 500};
  const size_t side = seats == 2 && seat == 1 ? 2 : size_t(seat % 4);
  return {.X = X[side], .Y = Y[side], .Angle = double(face * 97 % 360) - 180, .Level = 20};
}

}  // namespace

TrickCards::TrickCards(Style style) : m_style(std::move(style)) {
  m_pieces.Touched = [this](int item) { Touch(item); };
  m_pieces.Dropped = [this](int item, QPointF at) { Drop(item, at); };
}

QStringList TrickCards::PicturesOf(const rules::Cards& cards) const {
  QStringList pictures;
  for (const auto& card : cards) pictures.append(PictureOf(card));
  return pictures;
}

void TrickCards::Show(const TrickState& state, rules::Cards hand, std::vector<Beside> beside, bool isFresh) {
  const bool isCleared = state.Held.empty();  // a new round: the cards lie in the deck again
  if (hand.size() > m_hand.size()) m_dealtAt = engine::Loop::Current().RealTime();
  if (std::exchange(m_wasHandClosed, IsHandClosed) && !IsHandClosed) m_openedAt = engine::Loop::Current().RealTime();
  if (state.Last.Is != m_state.Last.Is && !state.Last.Is.empty() && !isFresh) {
    for (const auto& play : state.Last.Is) m_won.emplace_back(play.Is, state.SeatOf(state.LastWinner.Is));
    m_resting = Collect();
  }
  if (isFresh || isCleared) {
    m_won.clear();
    m_presented.clear();
    m_resting.Stop();
    m_isResting = false;
  }
  if (isFresh || !state.MayPlay()) m_laid.reset();
  if (m_laid || state.Lying.size() > m_state.Lying.size()) m_presented.clear();  // they would hide the card
  m_state = state;
  m_hand = std::move(hand);
  m_beside = std::move(beside);
  const auto isGone = [this](const auto& card) { return card && !std::ranges::count(m_hand, *card); };
  if (isGone(m_chosen)) m_chosen.reset();
  if (isGone(m_laid)) m_laid.reset();
  if (IsLastCard() && !m_laid && m_state.MayPlay(m_hand.front())) m_chosen = m_hand.front();
  rules::Cards held = m_hand;
  if (m_laid) rules::TakeOut(held, {*m_laid});
  if (m_presenter == 0) rules::TakeOut(held, m_presented);

  std::vector<Spot> spots;
  const auto around = m_state.Around();
  const bool isWatched = m_state.SeatOf(m_state.Me) < 0;
  for (size_t seat = isWatched ? 0 : 1; seat < around.size(); ++seat) {
    const auto player = m_state.Players.find(around[seat]);
    if (player == m_state.Players.end()) continue;
    const auto found = m_state.Held.find(player->second);
    const int count = found == m_state.Held.end() ? 0 : found->second;
    int index = 0;
    for (const auto& [card, holder] : m_state.Known.Is)
      if (holder == player->second && index < count && !std::ranges::count(m_presented, card))
        spots.push_back({NumberOf(card), Hand + int(seat), index++, count});
    const int shown = m_presenter == int(seat) ? int(m_presented.size()) : 0;
    while (index < count - shown) spots.push_back({0, Hand + int(seat), index++, count});
  }
  for (size_t i = 0; i < m_presented.size(); ++i)
    spots.push_back({NumberOf(m_presented[i]), Middle + m_presenter, int(i), int(m_presented.size())});
  for (size_t i = 0; i < held.size(); ++i) spots.push_back({NumberOf(held[i]), Hand, int(i), int(held.size())});
  for (size_t i = 0; i < m_state.Lying.size(); ++i)
    if (const int seat = m_state.SeatOf(m_state.Lying[i].Player); seat >= 0)
      spots.push_back({NumberOf(m_state.Lying[i].Is), Trick + seat, int(i), int(around.size())});
  if (m_laid) spots.push_back({NumberOf(*m_laid), Trick, int(m_state.Lying.size()), int(around.size())});
  for (const auto& [card, seat] : m_won)
    spots.push_back({NumberOf(card), Won + std::max(0, seat), 0, int(around.size())});
  for (size_t i = 0; i < m_beside.size(); ++i)
    spots.push_back({NumberOf(m_beside[i].Is), Aside + m_beside[i].Seat, int(i), int(m_beside.size())});
  m_pieces.Show(spots, Deck, isFresh || isCleared, [this](const Spot& spot) { return LookOf(spot); });
  Update();
}

Look TrickCards::LookOf(const Spot& spot) const {
  const int seats = PlacesFor(m_state.SeatCount);
  const auto card = CardOf(spot.Face);
  Look look{.At = m_style.Deck, .IsGone = true, .Seconds = m_style.Play};
  if (spot.Face) look.Picture = m_style.PictureOf(card);
  const bool isDealt = engine::Loop::Current().RealTime() < m_dealtAt + DealingSeconds;
  if (isDealt && spot.Pile < Trick) {
    look.Delay = m_style.DealAfter;
    look.Seconds = m_style.Deal;
  }
  if (spot.Pile >= Middle) {
    look.At = Presented.At(spot.Index, spot.Of);
    look.At.X += 960 - (Presented.Length(spot.Of) - Presented.Width) / 2;
    look.At.Level = 60 + spot.Index;
    look.IsGone = false;
    look.Seconds = 0.5;
  } else if (spot.Pile >= Aside) {
    look = m_beside[size_t(spot.Index)].Looks;
    look.Picture = m_style.PictureOf(card);
  } else if (spot.Pile >= Won) {
    look.At = SeatPlaces::HandOf(spot.Pile - Won, seats);
    // The one that has won lies on top of the trick while all look at it.
    const auto isWinner = [&](const auto& play) {
      return play.Is == card && m_state.SeatOf(play.Player) == spot.Pile - Won;
    };
    look.At.Level = std::ranges::any_of(m_state.Last.Is, isWinner) ? 21 : 20;
    if (m_style.SpinsOff) look.At = OffTable(spot.Pile - Won, seats, spot.Face);
    look.Delay = m_style.Rest;
    look.Seconds = m_style.Sweep;
  } else if (spot.Pile >= Trick) {
    look.At = Cross{}.At(spot.Pile - Trick, seats);
    look.At.Level = 20 + spot.Index;
    look.IsGone = false;
  } else if (spot.Pile > Hand || (spot.Pile == Hand && m_hand.empty())) {
    look.Picture.clear();
    look.At = SeatPlaces::HandOf(spot.Pile - Hand, seats);
    if (m_style.ShowsBacks) look.At = BacksOf(spot.Pile - Hand, seats, spot.Index, spot.Of);
    look.IsGone = !m_style.ShowsBacks;
  } else if (spot.Pile == Hand) {
    const bool isChosen = m_chosen == card;
    look.At = TrickHand.At(spot.Index, spot.Of, isChosen);
    look.At.Level = 100 + spot.Index;
    look.IsGone = false;
    look.IsLit = isChosen;
    look.IsDimmed = !IsHandClosed && (m_laid || !m_state.MayPlay(card));
    look.IsTouchable = !IsHandClosed;
    if (!isDealt) look.Seconds = 0.2;
    if (IsHandClosed) look.Picture.clear();
    if (engine::Loop::Current().RealTime() < m_openedAt + DealingSeconds) look.Delay = spot.Index * OpeningDelay;
  }
  return look;
}

void TrickCards::Update() {
  m_worths.clear();
  for (const auto& play : m_isResting ? m_state.Last.Is : m_state.Lying) {
    const int seat = m_state.SeatOf(play.Player);
    if (seat < 0 || play.Worth == 0) continue;
    const Place at = Cross{}.At(seat, PlacesFor(m_state.SeatCount));
    m_worths.append(QVariantMap{{QStringLiteral("x"), at.X},
                                {QStringLiteral("y"), at.Y + at.Width * CardShape / 2},
                                {QStringLiteral("worth"), play.Worth}});
  }
  m_last.clear();
  for (const auto& play : m_state.Last.Is) m_last.append(PictureOf(play.Is));
  m_isAsked = !m_laid && MayPlay && std::ranges::any_of(m_hand, MayPlay);
  m_mayPlay = m_chosen && MayPlay && MayPlay(*m_chosen);
  Q_EMIT changed();
}

engine::Routine TrickCards::Collect() {
  m_isResting = true;
  co_await engine::Seconds(m_style.Rest);
  m_isResting = false;
  Update();
  Get<GenericAudioManager>().Play("gather");
}

engine::Routine TrickCards::Present(rules::Cards cards, int seat) {
  const int number = ++m_presentations;
  m_presented = std::move(cards);
  m_presenter = seat;
  ShowAgain();
  co_await engine::Seconds(PresentedSeconds);
  if (number != m_presentations || m_presented.empty()) co_return;
  m_presented.clear();
  ShowAgain();
}

// ---- What the player does

void TrickCards::Touch(int item) {
  if (m_pieces.IsDouble()) return;
  const Spot spot = m_pieces.Spots()[size_t(item)];
  const auto card = CardOf(spot.Face);
  if (spot.Pile >= Aside && spot.Pile < Middle && TouchedBeside) return TouchedBeside(card);
  if (spot.Pile != Hand) return;
  if (m_state.MayPlay() && !m_state.MayPlay(card)) {
    if (Refused) Refused(card);
    return;
  }
  if ((m_style.PlaysAtOnce || IsLastCard()) && MayPlay(card)) return Play(card);
  if (m_style.PlaysAtOnce) return;
  m_chosen = m_chosen == card ? std::nullopt : std::optional(card);
  ShowAgain();
}

void TrickCards::Drop(int item, QPointF at) {
  const Spot spot = m_pieces.Spots()[size_t(item)];
  const auto card = CardOf(spot.Face);
  if (spot.Pile != Hand || !Cloth.contains(at)) return;
  if (MayPlay(card)) return Play(card);
  if (m_state.MayPlay() && Refused) Refused(card);
}

void TrickCards::PlayChosen() {
  if (m_chosen && MayPlay(*m_chosen)) Play(*m_chosen);
}

void TrickCards::Play(const rules::Card& card) {
  m_chosen.reset();
  m_laid = card;
  Played(card);  // which shows it
}

void TrickCards::TakeBack() { m_laid.reset(); }

}  // namespace tables
