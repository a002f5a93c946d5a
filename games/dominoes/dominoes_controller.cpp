#include "dominoes/dominoes_controller.h"

#include <QtCore/QRandomGenerator>
#include <cmath>

#include "core/storage/player_pref_service.h"
#include "shell/for_qml.h"
#include "shell/sound/sound_service.h"
#include "tables/frame/table_sounds.h"

namespace dominoes {

using rules::dominoes::LaidTo;
using tables::Look, tables::Place, tables::Spot;

namespace {

constexpr Cloth AmongFour;
constexpr Cloth AmongTwo{.Width = 1480};  // nobody sits at the sides
constexpr double NearAnEnd = 1.5;         // tiles' sizes from the middle of a free place
constexpr int ScrolledAtOnce = 4;
constexpr const char* BeganKey = "DominoesBegan";  // table/round/tile
constexpr double Flight = 0.2;
constexpr std::array<Place, 3> Rivals = {Place{.X = 250, .Y = 430, .Width = 50},
                                         Place{.X = 1060, .Y = 110, .Width = 50},
                                         Place{.X = 1670, .Y = 430, .Width = 50}};
constexpr Place StockButton{.X = 148, .Y = 688, .Width = 50};
constexpr Place FirstInStock{.X = 112, .Y = 372, .Width = 72};  // when it is open
constexpr double StockColumn = 88, StockRow = 160;
constexpr int StockColumns = 5;

// The rack's ground.
struct Base {
  double x = 0, width = 0;
  bool hasMoreLeft = false, hasMoreRight = false;
  FIELDS(x, width, hasMoreLeft, hasMoreRight)
};
// Where the chosen tile can lie.
struct Fit {
  double x = 0, y = 0, angle = 0, width = 0;
  bool isNear = false;
  FIELDS(x, y, angle, width, isNear)
};
struct StockTile {
  int position = 0;
  double x = 0, y = 0;
  bool isThere = false;
  FIELDS(position, x, y, isThere)
};

uint32_t NumberOf(const rules::dominoes::Tile& tile) {
  return uint32_t(1 + std::min(tile.First, tile.Second) * 7 + std::max(tile.First, tile.Second));
}
rules::dominoes::Tile TileOf(uint32_t number) { return {int(number - 1) / 7, int(number - 1) % 7}; }

// A tile's picture has its smaller half above: the other way round it is turned, so that it turns as it flies.
Place Turned(Place place, const rules::dominoes::Tile& lies) {
  if (lies.First > lies.Second) place.Angle += place.Angle > 0 ? -180 : 180;
  return place;
}

}  // namespace

void DominoesController::Awake() {
  const auto tileOf = [this](int item) { return TileOf(m_tiles.Spots()[size_t(item)].Face); };
  m_tiles.Touched = [this, tileOf](int item) { Touch(tileOf(item)); };
  m_tiles.Dragged = [this, tileOf](int item, QPointF at) { Drag(tileOf(item), at); };
  m_tiles.Dropped = [this, tileOf](int item, QPointF at) { Drop(tileOf(item), at); };
  m_game.Showing = [this, shows = m_game.Showing](const tables::Any& event) {
    shows(event);
    if (!m_game.IsLate()) Hear(event);
  };
  // A tile on the table tells that there is sound.
  const auto knock = [this](bool isOn) {
    if (isOn) Get<tables::GenericAudioManager>().Play("domino-play1", true);
  };
  knock(Get<shell::SoundService>().Enabled());
  Get<shell::SoundService>().OnSoundChangedCallback(this, knock);
  On("BTN_Sort", [this] {
    m_rack.Sort();
    Shows();
  });
  On("BTN_RackLeft", [this] { scroll(-ScrolledAtOnce); });
  On("BTN_RackRight", [this] { scroll(ScrolledAtOnce); });
  const auto open = [this](bool isOpen) {
    return [this, isOpen] {
      Set(m_isStockOpen, isOpen && Shown().Is == State::Stage::Playing);
      ShowTiles();
    };
  };
  On("BTN_Stock", open(true));
  On("BTN_CloseStock", open(false));
  On("BTN_Take", [this] {  // all are face down: any is as good as another
    if (!Now().Offered.Positions.empty()) take(*Now().Offered.Positions.begin());
  });
}

void DominoesController::Shows() {
  const State& shown = Shown();
  Set(m_hasTable, shown.IsPlaying() || shown.LastRound.has_value());
  const auto hasMoves = [&](const std::optional<Tile>& tile) { return tile && !shown.MovesWith(*tile).empty(); };
  if (!hasMoves(m_chosen)) m_chosen.reset();
  if (!hasMoves(m_dragged)) m_dragged.reset(), m_near.reset();
  if (m_sent && (IsFresh() || !hasMoves(m_sent->Lies))) m_sent.reset();
  ShowHand();
  ShowStock();
  ShowTiles();
  Advise();
}

// What an event brings about beside its picture.
void DominoesController::Hear(const tables::Any& any) {
  State::Pushed::Read(any, [this](const auto& event) {
    using Event = std::decay_t<decltype(event)>;
    const auto isTaking = [](const auto& one) { return one.activity().action() == Player::ACTION_TAKE_TILE; };
    if constexpr (std::is_same_v<Event, RoundStartedEvent>) Say(tables::Line{});
    if constexpr (std::is_same_v<Event, TurnGivenEvent>)
      if (isTaking(event)) m_calls.Say("domino-taking");
    if constexpr (std::is_same_v<Event, TilePlayedEvent>)
      if (event.player_id() != Me()) HearLanding(PlayedSound(event));
    if constexpr (std::is_same_v<Event, TileTakenEvent>) {
      if (event.player_id() != Me() || isTaking(event)) m_calls.Say("domino-taking");
      // The stock is empty, and still nothing fits.
      if (event.player_id() == Me() && event.activity().action() == Player::ACTION_PASS_TURN && !Shown().IsLate.Is)
        Call<rpc::Dominoes::Pass>({});
    }
    if constexpr (std::is_same_v<Event, RoundEnded>) m_calls.Say("domino-closed", 0.5);
    if constexpr (std::is_same_v<Event, MatchEndedEvent>) m_calls.Clear();
  });
}

engine::Routine DominoesController::HearLanding(std::string sound) {
  co_await engine::Seconds(Flight);
  Get<tables::GenericAudioManager>().Play(sound);
}

// ---- What the player does

void DominoesController::Touch(const Tile& tile) {
  const auto moves = May(&State::MayPlay) ? Now().MovesWith(tile) : std::vector<Laying>();
  if (moves.empty()) return;
  if (moves.size() == 1 || Now().HasEqualEnds())
    return Play(moves[size_t(QRandomGenerator::global()->bounded(int(moves.size())))]);
  m_chosen = tile;
  Shows();
}

void DominoesController::Drag(const Tile& tile, QPointF at) {
  const auto near = MoveAt(tile, at);
  if (m_dragged == tile && near == m_near) return;
  m_dragged = tile;
  m_chosen.reset();
  m_near = near;
  Shows();
}

void DominoesController::Drop(const Tile& tile, QPointF at) {
  const auto move = MoveAt(tile, at);
  m_dragged.reset();
  m_near.reset();
  if (move && May(&State::MayPlay)) return Play(*move, true);
  Shows();
}

void DominoesController::playAt(int fit) {
  if (fit < 0 || size_t(fit) >= m_offered.size() || !May(&State::MayPlay)) return;
  Play(Laying(m_offered[size_t(fit)]));
}

// Until the portal tells of it, a tile that was dropped waits where it will lie, any other one in my hand.
void DominoesController::Play(const Laying& move, bool isDropped) {
  m_chosen.reset();
  m_sent = move;
  m_isDropped = isDropped;
  PlayRequest request;
  *request.mutable_move() = Now().AsOffered(move);
  Wish<rpc::Dominoes::Play>(request, [this] { m_sent.reset(); });
}

void DominoesController::take(int position) {
  if (!May([&](const State& state) { return state.MayTake() && state.Offered.Positions.contains(position); })) return;
  TakeRequest request;
  request.set_position(uint32_t(position));
  Wish<rpc::Dominoes::Take>(request);
}

void DominoesController::scroll(int by) {
  m_rack.Scroll(by);
  Shows();
}

// ---- What is seen

void DominoesController::ShowHand() {
  const State& shown = Shown();
  m_rack.Hold(shown.Hand);
  // At least one of those that I may play is in sight.
  const auto fitting = shown.Fitting();
  const auto isSeen = [this](const Laying& move) { return m_rack.IsSeen(m_rack.IndexOf(move.Lies)); };
  if (!std::exchange(m_wasMyTurn, shown.MayPlay()) && !fitting.empty() && std::ranges::none_of(fitting, isSeen))
    m_rack.See(fitting.front().Lies);
  Set(m_base, shell::ForQml(Base{m_rack.Middle(), m_rack.Width(), m_rack.HasMoreLeft(), m_rack.HasMoreRight()}));
}

void DominoesController::ShowStock() {
  const State& shown = Shown();
  const auto isKnown = [this](int position) { return std::ranges::find(m_places, position) != m_places.end(); };
  if (!std::ranges::all_of(shown.Stock, isKnown)) m_places.assign(shown.Stock.begin(), shown.Stock.end());
  std::vector<StockTile> stock;
  for (const int position : m_places) {
    const Place place = PlaceInStock(position);
    stock.push_back({position, place.X, place.Y, shown.Stock.contains(position)});
  }
  Set(m_stock, shell::ForQml(stock));
  Set(m_stockLeft, int(shown.Stock.size()));
  // Between two rounds the scores have the table.
  if ((m_mustTake && !shown.MayTake()) || shown.Stock.empty() || shown.Is != State::Stage::Playing)
    Set(m_isStockOpen, false);
  Set(m_mustTake, shown.MayTake());
  Set(m_mayTake, May(&State::MayTake));
}

Place DominoesController::PlaceInStock(int position) const {
  const int index = int(std::ranges::find(m_places, position) - m_places.begin());
  Place place = FirstInStock;
  place.X += index % StockColumns * StockColumn;
  place.Y += index / StockColumns * StockRow;
  return place;
}

size_t DominoesController::BeginningOf(const rules::dominoes::Tiles& chain) {
  if (chain.empty()) {
    m_began.reset();
    return 0;
  }
  auto& preferences = Get<core::PlayerPrefService>();
  const std::string round = TableId() + "/" + std::to_string(Shown().RoundNumber) + "/";
  if (const std::string kept = m_began ? std::string() : preferences.GetString(BeganKey); kept.starts_with(round))
    m_began = TileOf(uint32_t(std::atoi(kept.c_str() + round.size())));
  const auto began = std::ranges::find_if(chain, [this](const Tile& tile) { return m_began && tile.Is(*m_began); });
  if (began != chain.end()) return size_t(began - chain.begin());
  const size_t first = chain.size() / 2;  // who comes later can only guess
  m_began = chain[first];
  preferences.SetString(BeganKey, round + std::to_string(NumberOf(*m_began)));
  return first;
}

void DominoesController::ShowTiles() {
  const State& state = Shown();
  const auto seats = state.Seats();
  m_chain = Chain(state.Chain, BeginningOf(state.Chain), IsForTwo() ? AmongTwo : AmongFour);
  std::vector<Spot> spots;
  for (size_t i = 0; i < state.Chain.size(); ++i)
    spots.push_back({NumberOf(state.Chain[i]), OnTable, int(i), int(state.Chain.size())});
  const auto& mine = m_rack.Tiles();
  for (size_t i = 0; i < mine.size(); ++i)
    spots.push_back({NumberOf(mine[i]), HandOfFirstSeat, int(i), int(mine.size())});
  for (size_t seat = 1; seat < seats.size(); ++seat)
    for (int i = 0; i < seats[seat].Held; ++i) spots.push_back({0, HandOfFirstSeat + int(seat), i, seats[seat].Held});
  for (const int position : state.Stock) spots.push_back({0, Stock, position, int(state.Stock.size())});
  m_tiles.Show(spots, Stock, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
  ShowFits();
}

void DominoesController::ShowFits() {
  m_offered.clear();
  if (m_sent)
    m_offered = {*m_sent};
  else if (const auto tile = m_dragged ? m_dragged : m_chosen)
    m_offered = Shown().MovesWith(*tile);
  if (Shown().Chain.empty() && m_offered.size() > 1) m_offered.resize(1);
  std::vector<Fit> fits;
  for (const auto& move : m_offered) {
    const Place place = PlaceOf(move);
    fits.push_back({place.X, place.Y, place.Angle, place.Width, move == m_near || move == m_sent});
  }
  Set(m_fits, shell::ForQml(fits));
}

Place DominoesController::PlaceOf(const Laying& move) const {
  const Tile lies = LaidTo(Shown().Chain, move.Lies, move.IsRight);
  return Turned(m_chain.Next(lies, move.IsRight), lies);
}

std::optional<Laying> DominoesController::MoveAt(const Tile& tile, QPointF at) const {
  std::optional<Laying> nearest;
  double least = 0;
  for (const auto& move : Shown().MovesWith(tile)) {
    const Place place = PlaceOf(move);
    const bool isUpright = std::fmod(place.Angle, 180) == 0;
    const double x = std::abs(at.x() - place.X), y = std::abs(at.y() - place.Y);
    if (x > NearAnEnd * place.Width * (isUpright ? 1 : 2) || y > NearAnEnd * place.Width * (isUpright ? 2 : 1))
      continue;
    if (nearest && std::hypot(x, y) >= least) continue;
    nearest = move;
    least = std::hypot(x, y);
  }
  return nearest;
}

Look DominoesController::LookInHand(int index) const {
  const Tile& tile = m_rack.Tiles()[size_t(index)];
  const bool isSent = m_sent && m_sent->Lies.Is(tile), isChosen = isSent || m_chosen == tile;
  const bool isPlayable = !Shown().MovesWith(tile).empty();
  Look look;
  look.At = Turned(m_rack.At(index, isChosen), tile);
  if (isSent && m_isDropped) look.At = PlaceOf(*m_sent);
  if (m_dragged == tile && m_near) {  // it turns as it will lie
    const Place place = PlaceOf(*m_near);
    look.At.Angle = place.Angle;
    look.At.Width = place.Width;
  }
  look.IsLit = isChosen || (m_dragged == tile && m_near);
  look.IsDimmed = !isPlayable;
  look.IsTouchable = isPlayable && May(&State::MayPlay);
  look.IsGone = !m_rack.IsSeen(index);
  return look;
}

Look DominoesController::LookOf(const Spot& spot) const {
  Look look;
  if (spot.Pile == OnTable) {
    look.At = Turned(m_chain.Places()[size_t(spot.Index)], Shown().Chain[size_t(spot.Index)]);
  } else if (spot.Pile == HandOfFirstSeat && spot.Face) {
    look = LookInHand(spot.Index);
    if (Shown().Chain.empty() && Shown().InTurn.empty()) look.Delay = 0.05 * spot.Index;
  } else if (spot.Pile == Stock) {
    look.At = m_isStockOpen ? PlaceInStock(spot.Index) : StockButton;
    look.IsGone = true;  // the panel shows it
  } else {
    const size_t seat = size_t(std::max(0, spot.Pile - HandOfFirstSeat));
    look.At = IsForTwo() || seat == 0 ? Rivals[1] : Rivals[std::min(seat - 1, Rivals.size() - 1)];
    look.IsGone = true;
  }
  if (spot.Face) {
    const Tile tile = TileOf(spot.Face);
    look.Picture = std::to_string(tile.First) + "-" + std::to_string(tile.Second);
  }
  look.Seconds = spot.Pile == Stock ? 0 : Flight;
  return look;
}

// One line tells what to do next. What else was said stands until then.
void DominoesController::Advise() {
  const State& state = Shown();
  std::string advice;
  if (state.MayTake())
    advice = "DOMINOES_TAKE_NOW";
  else if (m_chosen)
    advice = "DOMINOES_BOTH_ENDS";
  else if (!state.Fitting().empty())
    advice = "DOMINOES_PLAY_NOW";
  if (advice != std::exchange(m_advice, advice)) Say(tables::Line{advice});
}

}  // namespace dominoes
