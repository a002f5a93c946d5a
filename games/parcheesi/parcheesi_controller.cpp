#include "parcheesi/parcheesi_controller.h"

#include <QtCore/QRandomGenerator>
#include <cmath>

#include "core/logger.h"
#include "shell/for_qml.h"
#include "shell/sound/sound_service.h"
#include "tables/frame/table_sounds.h"

namespace parcheesi {

using namespace rules::parcheesi;
using tables::Line, tables::Look, tables::Spot;

namespace {

constexpr double BoardX = 476, BoardY = 56;                           // where it begins on the screen
constexpr double PawnWidth = 50, WidthInGoal = 40, WidthInPair = 38;  // of its figure
constexpr double PawnShape = 1.7, FootAbove = 0.36;                   // its height, and its foot above that, in widths
constexpr double SecondsToHint = 5, SecondsForSecondDie = 0.5, SecondsOfBanner = 2.2, SecondsOfMark = 1.5;
constexpr double HeadAbove = 1.9;  // how far it reaches above its foot, in widths, also while it waits to be chosen
constexpr double Rise = 80;
constexpr int InFront = 1000;  // of all that cannot be chosen

void Hear(const std::string& sound) { engine::App::Current().Get<tables::GenericAudioManager>().Play(sound); }

// A line of this game in the client's log. Its colour tells the kind: black for wishes, yellow for what is not done.
void Info(const std::string& title, const char* color, const std::string& message) {
  engine::App::Current().Get<core::LoggerService>().Log("<color=" + std::string(color) + "><b>" + title +
                                                        "</b></color>: " + message);
}

QVariantMap PointOf(QPointF point) { return {{QStringLiteral("x"), point.x()}, {QStringLiteral("y"), point.y()}}; }

QVariantMap CellOf(const Layout::Field& field) {
  const QRectF& area = field.Lit;
  return {{QStringLiteral("x"), area.x()},
          {QStringLiteral("y"), area.y()},
          {QStringLiteral("width"), area.width()},
          {QStringLiteral("height"), area.height()}};
}

}  // namespace

void ParcheesiController::Awake() {
  m_game.Rested = [this] { Refresh(); };
  Get<shell::SoundService>().OnSoundChangedCallback(this, [](bool isOn) {
    if (isOn) Hear("open");
  });
  Hear("open");
  m_pawns.Touched = [this](int item) { Touch(int(m_pawns.Spots()[size_t(item)].Face)); };
  m_pawns.Dragged = [this](int item, QPointF at) {
    const int pawn = int(m_pawns.Spots()[size_t(item)].Face);
    if (m_chosen != pawn && MayMove() && !Now().OffersOf(pawn).empty()) Choose(pawn);
    const int under = m_chosen == pawn ? TargetAt(at) : 0;
    if (std::exchange(m_under, under) != under) Refresh();
  };
  m_pawns.Dropped = [this](int item, QPointF at) { Drop(int(m_pawns.Spots()[size_t(item)].Face), at); };
  for (size_t die = 0; die < 2; ++die) On("DIE_" + std::to_string(die), [this, die] { PressDie(die); });
}

// Nothing is called into a victory.
void ParcheesiController::CallOut(const char* call) {
  if (Shown().Is != State::Stage::Ended) m_calls.Say(call);
}

void ParcheesiController::Shows() {
  const State& shown = Shown();
  if (shown.Is == State::Stage::Ended) m_calls.Clear();
  if (const int nearest = int(shown.Nearest()); nearest != m_nearest) {
    m_nearest = nearest;
    m_layout = Layout(Color(nearest));
  }
  if (IsFresh()) {
    for (auto* routine : {&m_moving, &m_pressing, &m_marking}) routine->Stop();
    m_passing = {};
    m_marked = 0;
    m_pressed.clear();
    m_settled = {-1, -1};
  }
  if (m_chosen && (!MayMove() || Now().OffersOf(m_chosen).empty())) {
    m_chosen = 0;
    m_settled = {-1, -1};  // it may have been chosen by itself
  }
  if (!m_chosen) m_pressed.clear();
  if (std::exchange(m_seenMoves, shown.Last.Moves) != shown.Last.Moves && !IsFresh() && shown.Last.Pawn) Move();
  ShowDice();
  ShowTargets();
  ShowPawns();
  if (!Now().MayPlay()) StopHints();
  if (m_isAdvised && !Now().MayMove()) {
    m_isAdvised = false;
    Say(Line{});
  }
  if (!Now().MayPlay()) m_warnings.clear();
  if (!m_game.IsMoving() && !IsFresh()) Settle();
}

// ---- Pawns

QPointF ParcheesiController::FootOf(int pawn) const {
  const int cell = m_passing.Pawn == pawn ? m_passing.Cell : Shown().Board.At[size_t(pawn)];
  auto there = Shown().Board.On(cell);
  std::erase_if(there, [&](int other) { return other != pawn && other == m_passing.Pawn; });
  if (m_passing.Pawn == pawn && !std::ranges::count(there, pawn)) there.push_back(pawn);  // past whoever stands there
  const auto index = std::ranges::find(there, pawn) - there.begin();
  return m_layout.FootAt(cell, int(index), int(there.size()));
}

void ParcheesiController::ShowPawns() {
  std::vector<Spot> spots;
  for (int pawn = 1; pawn <= rules::parcheesi::Pawns; ++pawn)
    if (Shown().Board.At[size_t(pawn)]) spots.push_back({uint32_t(pawn), 1, pawn, rules::parcheesi::Pawns});
  m_pawns.Show(spots, 0, IsFresh(), [this](const Spot& spot) { return LookOf(spot); });
}

// What a pawn looks like, beyond its colour: see ParcheesiPawn.qml.
const char* ParcheesiController::MarkOf(int pawn) const {
  if (m_marked == pawn) return m_mark;
  if (m_chosen == pawn) return "chosen";
  if (m_chosen)
    for (const auto& offer : Now().OffersOf(m_chosen))
      if (offer.Captures() && offer.To() == Shown().Board.At[size_t(pawn)] &&
          Shown().AreRivals(OwnerOf(pawn), OwnerOf(m_chosen)))
        return "threatened";
  return "";
}

Look ParcheesiController::LookOf(const Spot& spot) const {
  const int pawn = int(spot.Face);
  if (!pawn) return {.At = {.X = BoardX, .Y = BoardY}, .IsGone = true, .Seconds = 0};
  const State& state = Shown();
  const int cell = state.Board.At[size_t(pawn)];
  const bool isPassing = m_passing.Pawn == pawn;
  const bool isPair = state.Board.On(cell).size() > 1;
  const QPointF foot = FootOf(pawn);
  const double room = (BoardY + foot.y()) / HeadAbove;  // below the screen's edge
  const double size = std::min(room, isPassing      ? PawnWidth
                                     : IsGoal(cell) ? WidthInGoal
                                     : isPair       ? WidthInPair
                                                    : PawnWidth);
  Look look{.Picture = std::string("pawn-") + HueOf(OwnerOf(pawn)),
            .At = {BoardX + foot.x(), BoardY + foot.y() + (FootAbove - PawnShape / 2) * size, size, 0, int(foot.y())},
            .Seconds = isPassing ? SecondsOfCell : 0.2};
  look.Ribbon = MarkOf(pawn);
  const bool canMove = MayMove() && !Now().OffersOf(pawn).empty();
  look.IsLit = canMove && !m_chosen;
  if (look.IsLit) look.At.Level += InFront;
  const bool isMine = !IsWatching() && OwnerOf(pawn) == state.PlayedBy(state.Mine());
  look.IsTouchable = isMine && !IsGoal(cell);
  if (isPassing && m_passing.Does != Passing::Phase::Runs) {
    look.IsGone = true;
    look.At.Y -= m_passing.Does == Passing::Phase::Rises ? Rise : Rise / 2;
    look.Seconds = m_passing.Does == Passing::Phase::Rises ? SecondsOfCapture / 2 - 0.05 : 0;
  } else if (m_marked == pawn && m_mark == std::string("returned")) {
    look.Seconds = SecondsOfCapture / 2 - 0.05;
  }
  return look;
}

void ParcheesiController::Move() {
  m_moving.Stop();
  const auto& last = Shown().Last;
  if (last.IsSentHome) {
    TellCapture();
    m_moving = GoHome(last.Way.front());
  } else {
    m_moving = Run(last.Way);
  }
}

engine::Routine ParcheesiController::Run(std::vector<int> way) {
  const int pawn = Shown().Last.Pawn;
  m_passing = {.Pawn = pawn, .Cell = way.front()};
  for (size_t i = 1; i < way.size(); ++i) {
    m_passing.Cell = way[i];
    if (i + 1 == way.size()) m_passing = {};
    ShowPawns();
    co_await engine::Seconds(SecondsOfCell);
  }
  Arrive(pawn);
}

void ParcheesiController::Arrive(int pawn) {
  const State& state = Shown();
  const int cell = state.Board.At[size_t(pawn)];
  const Color owner = OwnerOf(pawn);
  const std::string speaker = state.InTurn == state.Mine() ? state.PlayerOf(state.InTurn) : state.PlayerOf(owner);
  if (state.Is != State::Stage::Ended)
    Hear("parcheesi-step-" + std::to_string(QRandomGenerator::global()->bounded(1, 4)));
  if (state.Board.IsBlocked(cell)) {
    CallOut("parcheesi-bridge");
    Say(speaker, {"PARCHEESI_BRIDGE"});
  }
  if (!IsGoal(cell) || Now().End()) return;
  if (state.InTurn != state.Mine()) CallOut("parcheesi-goal");  // I hear so when I may go on for it
  Say(speaker, {"PARCHEESI_GOAL_ARRIVED"});
  if (state.PlayedBy(owner) == owner) return;
  // From now on they move their partner's.
  const std::string partner = state.PlayerOf(state.PlayedBy(owner));
  QVariantMap banner{{QStringLiteral("left"), FaceOf(state.PlayerOf(owner))}};
  const auto nameOf = [this](const std::string& player) { return FaceOf(player)[QStringLiteral("name")]; };
  banner[QStringLiteral("key")] = owner == state.Mine()                     ? "PARCHEESI_GOAL_TEAMS_LOCAL"
                                  : state.AreRivals(owner, state.Nearest()) ? "PARCHEESI_GOAL_TEAMS_ENEMY"
                                                                            : "PARCHEESI_GOAL_TEAMS_ALLY";
  banner[QStringLiteral("values")] = QVariantList{nameOf(state.PlayerOf(owner)), nameOf(partner)};
  m_telling = ShowBanner(std::move(banner));
}

// It rises and fades, and comes down over its nest.
engine::Routine ParcheesiController::GoHome(int cell) {
  const int pawn = Shown().Last.Pawn;
  m_passing = {pawn, cell, Passing::Phase::Rises};
  ShowPawns();
  co_await engine::Seconds(SecondsOfCapture / 2);
  m_passing = {pawn, Shown().Board.At[size_t(pawn)], Passing::Phase::Waits};
  ShowPawns();
  co_await engine::NextFrame();
  m_passing = {};
  m_marking = MarkFor(pawn, "returned", SecondsOfCapture / 2 + SecondsOfMark);
}

void ParcheesiController::TellCapture() {
  const State& state = Shown();
  const auto& last = state.Last;
  const std::string victim = state.PlayerOf(OwnerOf(last.Pawn));
  QVariantMap banner{{QStringLiteral("right"), FaceOf(victim)}};
  if (last.Captor == Color::None) {
    banner[QStringLiteral("key")] = "PARCHEESI_TRIPLE_DOUBLE";
  } else {
    banner[QStringLiteral("left")] = FaceOf(state.PlayerOf(last.Captor));
    banner[QStringLiteral("key")] = "PARCHEESI_PAWN_CAPTURED";
  }
  if (last.Captor == Color::None)
    Hear("remove");
  else if (state.InTurn != state.Mine() || Now().Offers.empty())
    CallOut("parcheesi-capture");
  m_telling = ShowBanner(std::move(banner));
}

engine::Routine ParcheesiController::ShowBanner(QVariantMap banner) {
  m_telling.Stop();
  Set(m_banner, banner);
  co_await engine::Seconds(SecondsOfBanner);
  Set(m_banner, QVariantMap());
}

engine::Routine ParcheesiController::MarkFor(int pawn, const char* mark, double seconds) {
  m_marking.Stop();
  m_marked = pawn;
  m_mark = mark;
  ShowPawns();
  co_await engine::Seconds(seconds);
  m_marked = 0;
  ShowPawns();
}

// ---- Dice

void ParcheesiController::ShowDice() {
  const State& shown = Shown();
  QVariantList dice;
  const auto seats = shown.Seats();
  int seat = -1;
  if (shown.IsPlaying() && shown.InTurn != Color::None && !shown.Dice.empty()) {
    for (size_t i = 0; i < seats.size(); ++i)
      if (seats[i].Player == shown.PlayerOf(shown.InTurn)) seat = int(i);
    for (const auto& die : shown.Dice)
      dice.append(QVariantMap{{QStringLiteral("value"), die.Value},
                              {QStringLiteral("isUsed"), die.IsUsed || std::ranges::count(m_pressed, die.Index) > 0},
                              {QStringLiteral("canPress"), CanPress(die.Index)}});
  }
  Set(m_dice, dice);
  Set(m_diceSeat, seat);
  if (std::exchange(m_rolls, shown.Last.Rolls) < shown.Last.Rolls && !IsFresh() && !dice.empty()) Hear("dice");
}

// The chosen pawn can go with it, alone or after the one that was just pressed.
bool ParcheesiController::CanPress(const std::string& die) const {
  if (std::ranges::count(m_pressed, die)) return false;
  auto dice = m_pressed;
  dice.push_back(die);
  return m_chosen && Now().OfferWith(m_chosen, dice);
}

// A die plays by itself at once if no second may follow it; else in a moment.
void ParcheesiController::PressDie(size_t die) {
  const auto& dice = Now().Dice;
  if (!MayMove() || die >= dice.size() || dice[die].IsUsed || !CanPress(dice[die].Index)) return;
  Hear("click");
  StopHints();
  m_pressed.push_back(dice[die].Index);
  if (!CanPressAny()) return PlayWith(m_pressed);
  m_pressing = WaitForSecondDie();
  Refresh();
}

bool ParcheesiController::CanPressAny() const {
  return std::ranges::any_of(Now().Dice, [this](const auto& die) { return !die.IsUsed && CanPress(die.Index); });
}

engine::Routine ParcheesiController::WaitForSecondDie() {
  co_await engine::Seconds(SecondsForSecondDie);
  PlayWith(m_pressed);
}

void ParcheesiController::PlayWith(const std::vector<std::string>& dice) {
  if (const auto* offer = Now().OfferWith(m_chosen, dice)) return Play(offer);
  Hear("error");
  m_pressed.clear();
  m_hinting = Hint();
  Refresh();
}

// ---- Where the chosen pawn can go

// The middle of what says how to get there. One die fills half of a cell: the half that hides less of the pawns.
QPointF ParcheesiController::SignOf(const QRectF& cell, bool isPair) const {
  const QPointF middle = cell.center();
  if (isPair || cell.width() == cell.height()) return middle;
  const bool isUpright = cell.height() > cell.width();
  const auto hidden = [this](QPointF at) {
    double sum = 0;
    for (int pawn = 1; pawn <= rules::parcheesi::Pawns; ++pawn) {
      const QPointF foot = FootOf(pawn);
      const QRectF common = QRectF(foot.x() - 16, foot.y() - 67, 32, 67) & QRectF(at.x() - 20, at.y() - 20, 40, 40);
      if (Shown().Board.At[size_t(pawn)]) sum += common.width() * common.height();
    }
    return sum;
  };
  const QPointF aside = isUpright ? QPointF(0, cell.height() / 4) : QPointF(cell.width() / 4, 0);
  return hidden(middle - aside) <= hidden(middle + aside) ? middle - aside : middle + aside;
}

void ParcheesiController::ShowTargets() {
  m_ways.clear();
  m_chosenCell.clear();
  if (m_chosen) {
    if (const int cell = Shown().Board.At[size_t(m_chosen)]; !IsNest(cell)) m_chosenCell = CellOf(m_layout.At(cell));
    std::vector<int> cells;
    for (const auto& offer : Now().OffersOf(m_chosen))
      if (!std::ranges::count(cells, offer.To())) cells.push_back(offer.To());
    for (const int cell : cells) {
      const QRectF& area = m_layout.At(cell).Lit;
      Target target{cell, area.x(), area.y(), area.width(), area.height(), cell == m_under};
      const auto* offer = Now().OfferTo(m_chosen, cell);
      if (offer->IsReward())
        target.steps = offer->Steps();
      else
        for (const auto& index : offer->With())
          for (const auto& die : Now().Dice)
            if (die.Index == index) target.dice.push_back(die.Value);
      const QPointF sign = SignOf(area, target.dice.size() > 1);
      target.signX = sign.x();
      target.signY = sign.y();
      m_ways.push_back(target);
    }
  }
  Set(m_targets, shell::ForQml(m_ways));
}

int ParcheesiController::TargetAt(QPointF point, double beside) const {
  point -= QPointF(BoardX, BoardY);
  int closest = 0;
  double least = 0;
  for (const Target& target : m_ways) {
    const QRectF cell(target.x, target.y, target.width, target.height);
    const double distance = std::hypot(point.x() - cell.center().x(), point.y() - cell.center().y());
    if (!cell.adjusted(-beside, -beside, beside, beside).contains(point) || (closest && distance >= least)) continue;
    closest = target.cell;
    least = distance;
  }
  return closest;
}

// ---- Touches

bool ParcheesiController::MayMove() const { return !IsWatching() && !m_game.IsMoving() && May(&State::MayMove); }

void ParcheesiController::touchBoard(double x, double y) {
  const int cell = TargetAt({x, y});
  if (cell && MayMove()) Play(Now().OfferTo(m_chosen, cell));
}

void ParcheesiController::Touch(int pawn) {
  // Its head may cover the cell that is meant; but a second touch of a hasty finger chooses nothing more.
  const bool canMove = MayMove() && !Now().OffersOf(pawn).empty();
  if (!canMove || pawn == m_chosen)
    if (const int cell = TargetAt(m_pawns.Finger(), 0); cell && engine::Loop::Current().RealTime() > m_chosenAt + 0.5)
      return Play(Now().OfferTo(m_chosen, cell));
  if (canMove && Now().HasOneMove()) return Play(Now().OfferTo(pawn, Now().Offers.front().To()));
  if (canMove)
    Choose(pawn);
  else
    Refuse(pawn);
}

void ParcheesiController::Drop(int pawn, QPointF at) {
  m_under = 0;
  if (m_chosen != pawn) return Refuse(pawn);
  if (const int cell = TargetAt(at)) return Play(Now().OfferTo(pawn, cell));
  m_chosen = 0;
  m_hinting = Hint();
  Refresh();
}

void ParcheesiController::Choose(int pawn) {
  Hear("click");
  if (m_chosen != pawn) m_chosenAt = engine::Loop::Current().RealTime();
  m_chosen = pawn;
  m_pressed.clear();
  m_pressing.Stop();
  StopHints();
  m_warnings.clear();
  m_hinting = Hint();
  Advise();
  Refresh();
}

// It cannot move, and says so.
void ParcheesiController::Refuse(int pawn) {
  if (IsWatching() || Shown().InTurn != Shown().Mine() || m_game.IsMoving()) return;
  Hear("error");
  Say(Me(), {"PARCHEESI_BLOCKED_PAWN"});
  Info("GameController", "yellow",
       "pawn " + std::to_string(pawn) + " cannot leave cell " + std::to_string(Shown().Board.At[size_t(pawn)]));
  m_marking = MarkFor(pawn, "shaken", 0.35);
}

void ParcheesiController::Play(const Offer* offer) {
  if (!offer || !MayMove()) return;
  Info("BackendConnection Move", "black", offer->Is.ShortDebugString());
  wire::MoveRequest request;
  if (offer->Is.has_move_pawn_kind()) *request.mutable_move_pawn() = offer->Is.move_pawn_kind();
  if (offer->Is.has_open_blockade_kind()) *request.mutable_open_blockade() = offer->Is.open_blockade_kind();
  if (offer->Is.has_reward_pawn_kind()) *request.mutable_reward_pawn() = offer->Is.reward_pawn_kind();
  m_chosen = 0;
  m_pressed.clear();
  m_pressing.Stop();
  StopHints();
  Say(Line{});
  Wish<rpc::Parcheesi::Move>(request, [this] {
    Info("GameController", "yellow", "ManualReconnect");
    Enter();
  });
}

// ---- What must be done

void ParcheesiController::Settle() {
  const State& now = Now();
  const std::pair offered(now.Last.Moves, now.Last.Rolls);
  if (!IsInStep() || now.Offers.empty() || m_settled == offered) return;
  m_settled = offered;
  m_warnings.clear();
  if (May(&State::MustRoll) && !IsWatching()) return Wish<rpc::Parcheesi::Roll>({}, [this] { Enter(); });
  SayWhatMustBe();
  if (!MayMove()) return;
  std::vector<int> pawns;
  for (const auto& offer : now.Offers)
    if (!std::ranges::count(pawns, offer.Pawn)) pawns.push_back(offer.Pawn);
  if (pawns.size() == 1) return Choose(pawns.front());
  m_hinting = Hint();
  Advise();
  Refresh();
}

void ParcheesiController::SayWhatMustBe() {
  const State& now = Now();
  const std::string player = now.PlayerOf(now.InTurn);
  const auto warn = [&](QPointF at) {
    if (now.InTurn == now.Mine()) m_warnings.append(PointOf(at));
  };
  if (now.MustAll([](const Offer& offer) { return offer.IsExit(); })) {
    CallOut("parcheesi-out");
    Say(player, {"PARCHEESI_PAWN_OUT"});
    warn(m_layout.NestOf(OwnerOf(now.Offers.front().Pawn)) - QPointF(0, 110));
  } else if (now.MustAll([](const Offer& offer) { return offer.IsOpening(); })) {
    CallOut("parcheesi-open");
    Say(player, {"PARCHEESI_OPEN_BLOCKADE"});
    std::vector<int> cells;
    for (const auto& offer : now.Offers)
      if (!std::ranges::count(cells, offer.From())) cells.push_back(offer.From());
    for (const int cell : cells) {
      const QPointF middle = m_layout.At(cell).Middle;
      warn(middle + QPointF(0, middle.y() < 150 ? 70 : -104));
    }
  } else if (now.InTurn == now.Mine() && now.MustAll([](const Offer& offer) { return offer.IsReward(); })) {
    CallOut(now.Offers.front().Steps() == ForGoal ? "parcheesi-goal" : "parcheesi-capture");
  }
}

void ParcheesiController::Advise() {
  m_isAdvised = true;
  GoOnSaying();
  const State& now = Now();
  if (now.MustAll([](const Offer& offer) { return offer.IsReward(); }))
    Say(Line{"PARCHEESI_CHOOSE_REWARD", {std::to_string(now.Offers.front().Steps())}});
  else
    Say(Line{!m_chosen                 ? "PARCHEESI_CHOOSE_PAWN"
             : now.TurnsBack(m_chosen) ? "PARCHEESI_TURNS_BACK"
             : CanPressAny()           ? "PARCHEESI_CHOOSE_CELL_OR_DIE"
                                       : "PARCHEESI_CHOOSE_CELL"});
}

// For whoever hesitates: what can be touched.
engine::Routine ParcheesiController::Hint() {
  StopHints();
  co_await engine::Seconds(SecondsToHint);
  if (!MayMove()) co_return;
  if (m_chosen) {
    m_pointsAtDice = CanPressAny();
    if (!m_pointsAtDice)
      for (const auto& target : m_ways)
        m_pointers.append(PointOf({target.x + target.width / 2, target.y + target.height - 8}));
  } else {
    for (int pawn = 1; pawn <= rules::parcheesi::Pawns; ++pawn)
      if (!Now().OffersOf(pawn).empty()) m_pointers.append(PointOf(FootOf(pawn)));
  }
  Q_EMIT changed();
}

void ParcheesiController::StopHints() {
  m_hinting.Stop();
  m_pointers.clear();
  m_pointsAtDice = false;
}

}  // namespace parcheesi
