// What comes of a spin, on the screen: what symbols do, wins and their lines, the wheel, jackpots and levels.
#include <algorithm>
#include <cmath>

#include "core/navigation.h"
#include "shell/notices/toast.h"
#include "shell/texts/numbers.h"
#include "shell/texts/text_table.h"
#include "slots/machine/machine_controller.h"
#include "slots/missions/slots_mission_done_controller.h"
#include "slots/platform/account.h"
#include "slots/wins/rating.h"
#include "slots/wins/slots_level_up_controller.h"
#include "slots/wins/slots_wheel_controller.h"

namespace slots {
namespace {

using engine::Seconds, shell::operator""_text;

constexpr double SecondsOfLine = 1.2, SecondsOfPrize = 3.4;

}  // namespace

// Copies of a wild slide from it to the cells that it changes.
engine::Routine MachineController::Spread(Modifications step) {
  if (!m_look.autoExpand) {  // it does something at its place, and they have changed
    for (const auto& each : step) {
      const CellPlace wild{each.WildSymbolColumn, each.WildSymbolRow};
      for (const auto& animation : m_look.AnimationsOf(each.WildSymbolOrdinal))
        if ((each.WildSymbolColumn < each.ModifiedSymbolColumn && animation.modifyRight) ||
            (each.WildSymbolColumn > each.ModifiedSymbolColumn && animation.modifyLeft))
          m_player.Play({wild, &animation}, m_result);
    }
    co_await m_player.Idle();
  }
  std::vector<QPointer<QQuickItem>> copies;
  int number = 0;
  for (const auto& each : step) {
    const CellPlace from{each.WildSymbolColumn, each.WildSymbolRow},
        to{each.ModifiedSymbolColumn, each.ModifiedSymbolRow};
    if (!Has(m_result, to) || !m_look.PictureOf(each.ModifiedSymbolOrdinal)) {
      qWarning("[SlotMachine] Invalid modified symbol %d, %d", to.Reel, to.Row);
      continue;
    }
    m_sounds.Play(m_look.autoExpand ? SoundEvent::ExpandSymbol : SoundEvent::SymbolModifiedByWild,
                  std::to_string(each.WildSymbolOrdinal), number++);
    if (!m_look.autoExpand) continue;
    copies.push_back(m_player.Show("frame", PlaceOf(from),
                                   {{QStringLiteral("pictures"), QStringList{PictureOf(each.ModifiedSymbolOrdinal)}},
                                    {QStringLiteral("slideTo"), PlaceOf(to).topLeft()},
                                    {QStringLiteral("slideSeconds"), m_look.autoExpandDuration}}));
  }
  if (!copies.empty() && !m_look.dontAutoExpandOnTop)  // the wild stays before those that leave it
    copies.push_back(
        m_player.Show("frame", PlaceOf({step.front().WildSymbolColumn, step.front().WildSymbolRow}),
                      {{QStringLiteral("pictures"), QStringList{PictureOf(step.front().WildSymbolOrdinal)}}}));
  if (!copies.empty()) co_await Seconds(m_look.autoExpandDuration);
  std::set<int> reels;
  for (const auto& each : step) {
    const CellPlace to{each.ModifiedSymbolColumn, each.ModifiedSymbolRow};
    if (!Has(m_result, to)) continue;
    m_result[size_t(to.Reel)][size_t(to.Row)] = each.ModifiedSymbolOrdinal;
    m_reels.Change(to, each.ModifiedSymbolOrdinal);
    reels.insert(to.Reel);
  }
  for (const auto& copy : copies)
    if (copy) copy->deleteLater();
  for (const int reel : reels) {
    const auto& column = m_result[size_t(reel)];
    if (std::ranges::all_of(column, [&](int symbol) { return symbol == column.front(); })) m_reels.Fill(reel, true);
  }
}

// A block of cells alike grows into one symbol, stays, and shrinks.
engine::Routine MachineController::Grow(SpinSlot::Answer::Expansion block) {
  const auto& animations = m_look.AnimationsOf(block.symbol);
  const auto found = std::ranges::find_if(animations, &SlotAnimation::expandBlock);
  if (!MayGrow(m_result, block) || found == animations.end()) {
    qWarning("[SlotMachine] Invalid expand symbol configuration");
    co_return;
  }
  co_await Seconds(found->expandDelay);
  const QRectF first = PlaceOf({block.column, block.row}),
               last = PlaceOf({block.column + block.width - 1, block.row}, block.height);
  m_sounds.Play(SoundEvent::ExpandSymbol, std::to_string(block.symbol));
  m_player.Show(found->prefab.empty() ? "block" : found->prefab, first.united(last),
                {{QStringLiteral("picture"), PictureOf(block.symbol)},
                 {QStringLiteral("zoom"), found->expandZoomDuration > 0 ? found->expandZoomDuration : 0.1}},
                found->duration);
  co_await Seconds(found->duration);
}

engine::Routine MachineController::TurnWheel(SpinSlot::Answer::Wheel wheel, int freeSpins) {
  const bool bringsSpins = !wheel.WheelPrize && freeSpins > 0;
  const auto prizes = PrizesOn(wheel, freeSpins);
  m_isWheel = true;
  UpdateMode();
  m_sounds.Play(SoundEvent::WheelStart);
  co_await core::ShowOver<SlotsWheelController>(
      {.Prizes = prizes,
       .Winner = wheel.SelectedIndex,
       .Note = bringsSpins ? "SLOTS_WHEEL_SPINS"_text : "SLOTS_WHEEL_BET"_text,
       .World = PictureAround("MachineWorld", 1),
       .Host = PictureAround("MachineHost", 0),
       .AreSpins = bringsSpins});
  m_isWheel = false;
  UpdateMode();
}

engine::Routine MachineController::ShowJackpots(std::vector<JackpotsDataEntry> told) {
  for (const auto& jackpot : told) {
    if (!jackpot.IsJackpotReleased) continue;
    m_sounds.Play(SoundEvent::JackpotWin, jackpot.JackpotName);
    co_await Celebrate({.Kind = SlotsWin::Jackpot, .Chips = jackpot.JackpotCurrentReward, .Name = jackpot.JackpotName});
    m_sounds.Stop(SoundEvent::JackpotWin);
  }
}

// Over a small machine it stays small. Then the player may be asked for a rating.
engine::Routine MachineController::Celebrate(SlotsWin win) {
  if (m_isMini) {
    const char* const kinds[] = {"BIG", "MEGA", "JACKPOT"};
    co_await Notice(kinds[win.Kind], win.Chips, SecondsOfPrize, win.Name);
    co_return;
  }
  win.Stake = m_stake;
  win.Host = PictureAround("MachineHost", 0);
  Set(m_isHostAway, true);
  co_await core::ShowOver<SlotsWinController>(std::move(win));
  Set(m_isHostAway, false);
  AskForRating(this, [this] { StopAuto(); });
}

// What the player has learnt. A new level has paid already; collected, it shows.
engine::Routine MachineController::Learn(SpinSlot::Answer told) {
  SlotsLevelUp level = SlotsLevelUp::Of(told);
  Get<Account>().Take(told);
  if (!told.IsNewLevelReached) co_return;
  level.IsAutomatic = IsAuto();
  co_await core::ShowOver<SlotsLevelUpController>(std::move(level));
}

// A small machine that nobody sees may have free spins that wait for days.
void MachineController::HoldNews() {
  if (!m_isHidden) m_round.emplace();
}

// What came by itself while a round was played is shown between two of them.
engine::Routine MachineController::LetNewsCome() {
  m_round.reset();
  co_await m_byItself.Seen();
}

// Once all are reached, later spins tell of none. Before that, none means that the mission has ended.
void MachineController::TakeGoals(const std::vector<MissionProgress>& goals) {
  if (goals.empty()) {
    if (m_missions.isEmpty() || m_isMissionDone) return;
    StopAuto();
    m_play.PlayFor({});
    ShowGoals({});
    shell::Toast("SLOTS_MISSION_OVER"_text, false);
    Get<Account>().RefreshLobby();
  }
  if (goals.empty() || goals.front().TextTitle.empty()) return;
  ShowGoals(goals);
  m_isMissionDone =
      !m_isMini && std::ranges::all_of(goals, [](const auto& goal) { return goal.Value >= goal.GoalValue; });
}

// Free spins come first: from here the player leaves the machine.
engine::Routine MachineController::EndMission() {
  m_isMissionDone = false;
  StopAuto();
  co_await core::ShowOver<SlotsMissionDoneController>(
      {.Machine = m_machineName, .Picture = ThumbnailOf(m_gameId, "OldStyle")});
}

// "[0] spins": the goal stands for the number.
void MachineController::ShowGoals(const std::vector<MissionProgress>& goals) {
  m_missions.clear();
  for (const auto& goal : goals) {
    if (goal.GoalValue <= 0) continue;
    const QString number = QString::fromStdString(shell::ToQuantityFormatString(std::llround(goal.GoalValue)));
    m_missions.append(QVariantMap{
        {QStringLiteral("text"), QString::fromStdString(goal.TextTitle).replace(QStringLiteral("[0]"), number)},
        {QStringLiteral("value"), std::clamp(goal.Value / goal.GoalValue, 0.0, 1.0)}});
  }
  Q_EMIT changed();
}

// In the player's new language.
void MachineController::ReadGoals() {
  Get<Platform>().Ask(GetSlotMachineInfo{.id = Now().Id, .EventItemId = Now().Mission},
                      {this, [this](const engine::Result<GetSlotMachineInfo::Answer>& told) {
                         if (told && !told.Data.MissionData.empty()) ShowGoals(told.Data.MissionData);
                       }});
}

// The address of one of the pictures that a template around the reels shows.
std::string MachineController::PictureAround(const char* type, int number) const {
  for (const auto& image : m_look.images)
    if (image.type == BackgroundType::Prefab && Look::TypeOf(image.file) == type && number < int(image.pictures.size()))
      return m_art.toStdString() + image.pictures[size_t(number)] + ".png";
  return {};
}

// All lines together, once.
engine::Routine MachineController::ShowWins(std::vector<SpinSlot::Answer::Line> lines) {
  if (lines.empty()) {
    co_await Seconds(IsAuto() || m_isFree ? m_look.speedConfiguration.delayBetweenAutoSpins / (m_isTurbo ? 2 : 1) : 0);
    co_return;
  }
  std::set<int> symbols;
  for (const auto& line : lines)
    for (const auto& cell : line.WinningSymbolsIndices)
      if (Has(m_result, {cell.Reel, cell.Row})) symbols.insert(m_result[size_t(cell.Reel)][size_t(cell.Row)]);
  for (const int symbol : symbols) m_sounds.Play(SoundEvent::SymbolInWinningLines, std::to_string(symbol));
  m_sounds.Play(SoundEvent::Win);
  const double seconds = PlayLines(lines, true);
  co_await Pause(std::max(seconds, m_look.speedConfiguration.delayBetweenAutoSpins) / (m_isTurbo ? 2 : 1));
}

// Line after line until the next touch.
engine::Routine MachineController::CycleLines() {
  for (size_t at = 0;; at = (at + 1) % m_wonLines.size()) {
    if (m_wonLines.size() == 1 && !m_shownLines.empty() && m_wonLine) co_return;  // it stands there already
    ClearWins();
    const double seconds = PlayLines({m_wonLines[at]}, false);
    co_await Seconds(std::max(SecondsOfLine, seconds));
  }
}

double MachineController::PlayLines(const std::vector<SpinSlot::Answer::Line>& lines, bool isAll) {
  std::set<CellPlace> cells;
  m_shownLines.clear();
  int64_t won = 0;
  for (const auto& line : lines) {
    for (const auto& cell : line.WinningSymbolsIndices)
      if (const CellPlace place{cell.Reel, cell.Row}; Has(m_result, place)) cells.insert(place);
    if (m_look.winningLines && line.LineID > 0 && line.LineID <= m_lines.size()) m_shownLines.append(line.LineID);
    won += line.WinAmount;
  }
  cells = WithOtherHalves(m_look, m_result, std::move(cells));

  const int number = lines.size() == 1 ? lines.front().LineID : 0;
  double longest = 0;
  std::set<CellPlace> done;
  for (const auto& cell : cells) {
    if (done.contains(cell)) continue;
    int rows = 1;  // one symbol may lie over several cells
    const auto& column = m_result[size_t(cell.Reel)];
    while (cells.contains({cell.Reel, cell.Row + rows}) &&
           m_look.AreHalves(column[size_t(cell.Row + rows - 1)], column[size_t(cell.Row + rows)]))
      done.insert({cell.Reel, cell.Row + rows++});
    for (const auto& animation : m_look.AnimationsOf(column[size_t(cell.Row)])) {
      if (!animation.IsOfWin()) continue;
      m_player.Play({cell, &animation, 0, isAll}, m_result, rows, number);
      longest = std::max(longest, animation.duration);
    }
  }
  m_isDim = m_look.slotAnimationDarkness;
  if (!isAll || lines.size() == 1) {
    m_wonLine = number;
    m_won = won;
  }
  m_amount = won;
  // It lies on the middle reels, in the row where it covers least of the win.
  const auto winsIn = [&](int row) {
    return std::ranges::count_if(cells, [&](const CellPlace& cell) {
      return cell.Row == row && cell.Reel > 0 && cell.Reel < m_look.reelCount - 1;
    });
  };
  m_amountRow = 0;
  for (const int row : {m_rows - 1, m_rows / 2})
    if (winsIn(row) < winsIn(m_amountRow)) m_amountRow = row;
  Q_EMIT changed();
  return longest;
}

void MachineController::ClearWins() {
  m_player.StopAll();
  m_shownLines.clear();
  m_amount = 0;
  m_isDim = false;
  Q_EMIT changed();
}

// At the middle of an animation: what it sends to the counters.
void MachineController::TakeEffect(const SlotAnimation& animation, const CellPlace& cell) {
  const auto send = [&](const std::string& prefab, const std::string& jackpot) {
    m_sounds.Play(SoundEvent::FX, prefab);
    m_player.Show(prefab, PlaceOf(cell),
                  {{QStringLiteral("picture"), PictureOf(m_result[size_t(cell.Reel)][size_t(cell.Row)])},
                   {QStringLiteral("jackpot"), QString::fromStdString(jackpot)}},
                  1);
  };
  if (!animation.afterFX.empty()) send(animation.afterFX, {});
  if (animation.updateJackpotCounters && !m_pendingJackpots.empty())
    m_counting = CountJackpots(animation.updateJackpotDelay);
  for (const auto& [criterion, effect] : animation.optionalFX) {
    constexpr std::string_view Unlocked = "JackpotUnlocked:";
    if (!criterion.starts_with(Unlocked)) continue;
    const std::string name = criterion.substr(Unlocked.size());
    const auto& jackpots = Now().Jackpots;
    const auto found = std::ranges::find(jackpots, name, &JackpotsDataEntry::JackpotName);
    if (found != jackpots.end() && m_stake >= found->MinBet) send(effect, name);
  }
}

engine::Routine MachineController::Notice(std::string what, int64_t number, double seconds, std::string name) {
  m_noticed = number;
  m_noticedName = QString::fromStdString(name);
  Set(m_notice, what);
  co_await Pause(seconds);
  Set(m_notice, "");
}

// A touch ends it.
engine::Routine MachineController::Pause(double seconds) {
  const double end = engine::Loop::Current().PlayTime() + seconds;
  while (engine::Loop::Current().PlayTime() < end && !m_hurry.IsRunning()) co_await engine::NextFrame();
}

}  // namespace slots
