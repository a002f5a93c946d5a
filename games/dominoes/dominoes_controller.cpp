#include "dominoes/dominoes_controller.h"

#include <cmath>

namespace dominoes {

using rules::dominoes::Tile;
using tables::Look, tables::Place, tables::Spot;

namespace {

constexpr Chain Cloth;
constexpr double HandWidth = 116, HandStep = 138, HandRoom = 1240, HandX = 935, HandY = 906;
constexpr double NearAnEnd = 190;
constexpr std::array<Place, 3> Rivals = {Place{.X = 250, .Y = 430, .Width = 50},
                                         Place{.X = 1060, .Y = 110, .Width = 50},
                                         Place{.X = 1670, .Y = 430, .Width = 50}};

uint32_t NumberOf(const Tile& tile) {
  return uint32_t(1 + std::min(tile.First, tile.Second) * 7 + std::max(tile.First, tile.Second));
}
Tile TileOf(uint32_t number) { return {int(number - 1) / 7, int(number - 1) % 7}; }
std::string PictureOf(const Tile& tile) { return std::to_string(tile.First) + "-" + std::to_string(tile.Second); }

}  // namespace

void DominoesController::Awake() {
  m_tiles.Touched = [this](int item) {
    const Tile tile = TileOf(m_tiles.Spots()[size_t(item)].Face);
    const auto moves = MovesWith(tile);
    m_chosen = m_chosen == tile || moves.empty() ? std::nullopt : std::optional(tile);
    if (moves.size() == 1) return Play(moves.front());
    Shows();
  };
  m_tiles.Dropped = [this](int item, QPointF at) {
    for (const auto& move : MovesWith(TileOf(m_tiles.Spots()[size_t(item)].Face))) {
      const Place place = PlaceOf(move);
      if (std::hypot(at.x() - place.X, at.y() - place.Y) < NearAnEnd) return Play(move);
    }
  };
  On("BTN_Sort", [this] {
    m_isSorted = !m_isSorted;
    Shows();
  });
  On("BTN_Stock", [this] { Set(m_isStockOpen, !m_isStockOpen); });
  On("BTN_CloseStock", [this] { Set(m_isStockOpen, false); });
}

void DominoesController::Shows() {
  const State& shown = Shown();
  m_hand = shown.Hand;
  if (m_isSorted)
    std::ranges::sort(m_hand, [](const Tile& one, const Tile& other) {
      return std::pair(one.Pips(), one.First) < std::pair(other.Pips(), other.First);
    });
  if (m_chosen && MovesWith(*m_chosen).empty()) m_chosen.reset();
  Set(m_handSize, int(m_hand.size()));
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  const bool mayTake = May([](const State& state) { return state.MayTake(); });
  if (mayTake != m_mayTake) Set(m_isStockOpen, mayTake);  // it opens by itself when it is needed
  Set(m_mayTake, mayTake);
  QVariantList stock;
  for (const int position : shown.Stock) stock.append(position);
  Set(m_stock, stock);
  ShowTiles();
  Advise();
}

void DominoesController::Advise() {
  const char* line = nullptr;
  if (m_chosen)
    line = "DOMINOES_BOTH_ENDS";
  else if (m_mayTake)
    line = "DOMINOES_TAKE_NOW";
  else if (May([](const State& state) { return !state.Fitting().empty(); }))
    line = "DOMINOES_PLAY_NOW";
  if (line || !Shown().MayPlay()) Say(tables::Line{line ? line : ""});
}

std::vector<Laying> DominoesController::MovesWith(const Tile& tile) const {
  std::vector<Laying> moves;
  if (!May([](const State& state) { return state.MayPlay(); })) return moves;
  for (const auto& move : Now().Fitting())
    if (move.Lies.Is(tile)) moves.push_back(move);
  return moves;
}

Place DominoesController::PlaceOf(const Laying& move) const {
  auto chain = Shown().Chain;
  chain.insert(move.IsRight ? chain.end() : chain.begin(), move.Lies);
  const auto places = Cloth.Lay(chain, Shown().First.Is + (move.IsRight ? 0 : 1));
  return move.IsRight ? places.back() : places.front();
}

void DominoesController::ShowTiles() {
  const State& state = Shown();
  m_chain = Cloth.Lay(state.Chain, state.First.Is);
  std::vector<Spot> spots;
  for (size_t i = 0; i < state.Chain.size(); ++i)
    spots.push_back({NumberOf(state.Chain[i]), OnTable, int(i), int(state.Chain.size())});
  for (size_t i = 0; i < m_hand.size(); ++i)
    spots.push_back({NumberOf(m_hand[i]), HandOfFirstSeat, int(i), int(m_hand.size())});
  const auto seats = state.Seats();
  for (size_t seat = 1; seat < seats.size(); ++seat)
    for (int i = 0; i < seats[seat].Held; ++i) spots.push_back({0, HandOfFirstSeat + int(seat), i, seats[seat].Held});
  m_tiles.Show(spots, Gone, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });

  m_offered.clear();
  QVariantList fits;
  if (m_chosen)
    for (const auto& move : MovesWith(*m_chosen)) {
      const Place place = PlaceOf(move);
      m_offered.push_back(move);
      fits.append(QVariantMap{{QStringLiteral("x"), place.X},
                              {QStringLiteral("y"), place.Y},
                              {QStringLiteral("angle"), place.Angle},
                              {QStringLiteral("width"), place.Width}});
    }
  Set(m_fits, fits);
}

Look DominoesController::LookOf(const Spot& spot) const {
  Look look{.Seconds = 0.2};
  if (spot.Pile == OnTable) {
    look.Picture = PictureOf(Shown().Chain[size_t(spot.Index)]);
    look.At = m_chain[size_t(spot.Index)];
  } else if (spot.Pile == HandOfFirstSeat && spot.Face) {
    const Tile tile = m_hand[size_t(spot.Index)];
    const double step = std::min(HandStep, HandRoom / std::max(1, spot.Of));
    const bool isChosen = m_chosen == TileOf(spot.Face);
    look.Picture = PictureOf(tile);
    look.At = {HandX + (spot.Index - (spot.Of - 1) / 2.0) * step, HandY - (isChosen ? 36 : 0),
               HandWidth * std::min(1.0, step / HandStep), 0, 100 + spot.Index};
    look.IsLit = isChosen;
    look.IsTouchable = true;
    look.IsDimmed = May([](const State& state) { return state.MayPlay(); }) && MovesWith(tile).empty();
    if (Shown().Chain.empty() && Shown().InTurn.empty()) look.Delay = 0.05 * spot.Index;
  } else {
    const size_t seat = size_t(std::max(0, spot.Pile - HandOfFirstSeat));
    look.At = spot.Pile == Gone                          ? Place{.X = 130, .Y = 640, .Width = 50}
              : Shown().Seats().size() == 2 || seat == 0 ? Rivals[1]
                                                         : Rivals[std::min(seat - 1, Rivals.size() - 1)];
    look.IsGone = true;
  }
  return look;
}

void DominoesController::Play(const Laying& move) {
  m_chosen.reset();
  PlayRequest request;
  auto& wish = *request.mutable_move();
  wish.mutable_tile()->set_first(uint32_t(move.Lies.First));
  wish.mutable_tile()->set_second(uint32_t(move.Lies.Second));
  wish.set_side(move.IsRight ? Board::SIDE_RIGHT : Board::SIDE_LEFT);
  Wish<rpc::Dominoes::Play>(request);
}

void DominoesController::playAt(int fit) {
  if (fit >= 0 && size_t(fit) < m_offered.size()) Play(Laying(m_offered[size_t(fit)]));
}

void DominoesController::take(int position) {
  if (!May([](const State& state) { return state.MayTake(); })) return;
  TakeRequest request;
  request.set_position(uint32_t(position));
  Wish<rpc::Dominoes::Take>(request);
}

}  // namespace dominoes
