// What lies over a machine for a while: free spins with what is chosen for them, the picking game, the paytable.
#include <algorithm>

#include "engine/ask.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "slots/machine/machine_controller.h"
#include "slots/platform/gifts.h"

namespace slots {
namespace {

using engine::Seconds, shell::operator""_text;

constexpr double SecondsOfFade = 0.25, SecondsOfPanel = 0.6, SecondsToSeeAll = 1.5;
constexpr double SecondsOfAutomatic = 4;                       // until automatic play goes on by itself
constexpr double SecondsToRead = 0.25, SecondsOfLevel = 0.75;  // what a chest holds, and what a whole level held

}  // namespace

// Over the whole machine, until the player answers or the time is up.
engine::Routine MachineController::ShowScreen(std::string prefab, QVariantMap properties, double seconds) {
  m_hurry.Stop();
  m_touched = 0;
  const QPointer<QQuickItem> screen = m_player.Show(prefab, {0, 0, 1920, 1080}, properties);
  if (!screen) co_return;
  const double end = engine::Loop::Current().PlayTime() + seconds;
  co_await engine::Until([&] { return m_touched || (seconds > 0 && engine::Loop::Current().PlayTime() >= end); });
  if (!screen) co_return;
  screen->setProperty("leaving", true);
  co_await Seconds(SecondsOfFade);
  if (screen) screen->deleteLater();
}

// A picking game or free spins that were left behind, or spins that were given.
engine::Routine MachineController::Resume() {
  m_isPlaying = true;
  HoldNews();
  if (m_look.bonusGame && Now().HasPicks) co_await PlayPicks();
  if (!Now().FreeSpins) co_return EndRounds();
  co_await EnterSeries(true);
  Rounds();
}

engine::Routine MachineController::EnterSeries(bool isResumed) {
  const SeriesScreens screens = m_look.freeSpins.value_or(SeriesScreens{.hideWon = true, .hideNotification = true});
  const int count = Now().FreeSpins;
  const qlonglong stake = Now().SeriesBet * Now().Lines;
  m_before = m_result;
  m_seriesWon = Now().SeriesWon;
  m_sounds.Stop(SoundEvent::SlotAnimation);
  m_sounds.Play(SoundEvent::FreeSpinsWon);

  const QString found = m_next.empty() ? QString() : PictureOf(m_next.front().newSymbol);
  const QString hidden = m_next.empty() ? QString() : PictureOf(m_next.front().oldSymbol);
  if (!isResumed && !screens.hideWon && !screens.won.empty()) {
    if (!m_look.delayFreeSpinsTransition) Set(m_isOpenedInSeries, true);
    const int symbol = std::atoi(screens.symbolInGrid.c_str());
    int reel = 0;  // of the first block of those that make way
    while (symbol && reel < m_look.reelCount - 3 && BlockWidth(m_result, symbol, reel) != 3) ++reel;
    if (symbol && BlockWidth(m_result, symbol, reel) != 3) reel = 0;
    m_isBonus = true;
    UpdateMode();
    co_await ShowScreen(screens.won,
                        {{QStringLiteral("count"), count},
                         {QStringLiteral("found"), found},
                         {QStringLiteral("hidden"), PictureOf(symbol)},
                         {QStringLiteral("reel"), reel},
                         {QStringLiteral("isAutomatic"), IsAuto()}},
                        screens.symbolInGrid.empty() ? screens.wonDuration : 0);
    m_isBonus = false;
  }

  Set(m_isPanelAway, true);
  ClearWins();
  co_await Seconds(SecondsOfPanel);
  m_isOpenedInSeries = m_isFree = true;
  m_rows = m_look.MostRows(true);
  m_reels.SetFree(true);
  m_reels.ShowFresh(uint64_t(Now().Chips) + uint64_t(count));
  m_result = m_reels.Shown();
  Show();
  UpdateMode();
  if (!isResumed) m_sounds.Play(SoundEvent::FreeSpinsIntroEffect);
  if (!screens.hideNotification && !screens.notification.empty()) {
    co_await ShowScreen(screens.notification,
                        {{QStringLiteral("count"), count},
                         {QStringLiteral("stake"), stake},
                         {QStringLiteral("found"), isResumed ? found : QString()},
                         {QStringLiteral("hidden"), hidden},
                         {QStringLiteral("isResumed"), Now().FreeSpinsDone > 0}},
                        IsAuto() ? SecondsOfAutomatic : 0);
  }
  if (!isResumed) m_sounds.Play(SoundEvent::FreeSpinsIntro);
  Set(m_isPanelAway, false);
  co_await Seconds(SecondsOfPanel);
}

// The sum, the picture from before, and the bet panel again. Who played the rest elsewhere has seen the sum there.
engine::Routine MachineController::LeaveSeries(bool isPlayedOut) {
  m_sounds.Play(SoundEvent::FreeSpinsOutro);
  if (isPlayedOut) {
    co_await ShowScreen(
        "sum", {{QStringLiteral("count"), Now().FreeSpinsDone}, {QStringLiteral("won"), qlonglong(Now().SeriesWon)}},
        IsAuto() ? SecondsOfAutomatic : 0);
  }
  Set(m_isPanelAway, true);
  ClearWins();
  co_await Seconds(SecondsOfPanel);
  m_wonLines.clear();
  m_isFree = m_isOpenedInSeries = false;
  m_won = Now().SeriesWon;
  m_wonLine = 0;
  m_heldCells.clear();
  m_held.clear();
  m_reels.Hold({});
  m_player.StopAll(true);
  m_changedPictures.clear();
  m_reels.SetPictures({});
  m_exchanged.clear();
  m_next.clear();
  m_rows = m_look.MostRows(false);
  m_reels.SetFree(false);
  m_reels.SetStrips(m_ownStrips);
  if (int(m_before.size()) == m_look.reelCount && !m_before.front().empty() &&
      int(m_before.front().size()) == m_look.RowsOf(0, false))
    m_reels.Show(m_before);
  else
    m_reels.ShowFresh(uint64_t(Now().Chips));
  m_result = m_reels.Shown();
  Show();
  UpdateMode();
  Set(m_isPanelAway, false);
  co_await Seconds(SecondsOfPanel);
  m_hurry.Stop();  // who hurried the last free spin has asked for no paid one
}

// A gift of free spins that was taken here while others were left begins after them.
engine::Routine MachineController::BeginLaterGift() {
  if (m_isMini || !Get<Gifts>().FreeSpinsGift()) co_return;
  const auto told = co_await engine::Ask(m_play, &Play::Read, Now().Id);
  if (!told || !told.Data.PlayDummySpin) co_return;
  co_await TakeGift(told.Data.DummySpinBetAmountIndex);
  if (!Now().FreeSpins) co_return;
  co_await EnterSeries(true);
}

// Cells that stay for the rest of the series.
void MachineController::HoldCells() {
  if (!m_isFree) return;
  int number = 0;
  for (const auto& cell : CellsToHold(m_look, m_result)) {
    if (!m_heldCells.insert(cell).second) continue;
    const int symbol = m_result[size_t(cell.Reel)][size_t(cell.Row)];
    const auto worth = std::ranges::find(m_look.worths, std::to_string(symbol), &std::pair<std::string, double>::first);
    const qlonglong stake = Now().SeriesBet * Now().Lines;
    m_held.append(
        QVariantMap{{QStringLiteral("place"), PlaceOf(cell)},
                    {QStringLiteral("picture"), PictureOf(symbol)},
                    {QStringLiteral("worth"),
                     worth == m_look.worths.end() ? qlonglong(0) : qlonglong(worth->second * double(stake))}});
    m_sounds.Play(SoundEvent::SlotLock, {}, number++);
  }
  Q_EMIT changed();
}

// Symbols that look like wilds from now on.
void MachineController::ChangeSymbols(const std::vector<SymbolsChangedEntry>& changes) {
  for (const auto& change : changes) {
    const auto wild = std::ranges::find(m_look.wildTransforms, std::to_string(change.oldSymbol),
                                        &std::pair<std::string, std::string>::first);
    if (wild == m_look.wildTransforms.end())
      qWarning("[SlotMachine] Unable to change symbol %d to %d", change.oldSymbol, change.newSymbol);
    else
      m_changedPictures[change.oldSymbol] = QString::fromStdString(wild->second);
  }
  m_reels.SetPictures(m_changedPictures);
  m_sounds.Play(SoundEvent::SymbolTransformed);
}

// Until it is open, or the platform knows of none. What the line loses is asked for again.
engine::Routine MachineController::OpenPicks() {
  for (;;) {
    const auto opened = co_await engine::Ask(m_play, &Play::OpenPicks);
    if (opened) co_return;
    if (!Now().HasPicks) co_return shell::Toast("SLOTS_NO_PICKS"_text, false);
    co_await ShowScreen(m_look.bonusGame->notification, {{QStringLiteral("isLost"), true}});
  }
}

// A box opens it, another closes it with the prize.
engine::Routine MachineController::PlayPicks() {
  const BonusGameScreens game = *m_look.bonusGame;
  m_sounds.Play(SoundEvent::BonusGameIntro);
  co_await ShowScreen(game.notification, {}, game.hideIn);
  m_sounds.Play(SoundEvent::BonusGameButtonPressed);
  m_isBonus = true;
  UpdateMode();
  co_await OpenPicks();

  const Picks& picks = m_play.Picking();
  const auto isOpen = [&] { return Now().HasPicks && !picks.Chests.empty(); };
  const QPointer<QQuickItem> screen = isOpen() ? m_player.Show(game.game, {0, 0, 1920, 1080}) : nullptr;
  std::optional<int64_t> won;
  const auto show = [&](int touched, bool isLost) {
    if (!screen) return;
    const int64_t times = game.showFullWinValue ? picks.LineBet : 1;
    auto chests = picks.Chests;
    for (auto& chest : chests)
      if (chest.Value > 0) chest.Value *= times;
    screen->setProperty("chests", shell::ForQml(chests));
    screen->setProperty("touched", touched);
    screen->setProperty("isLost", isLost);
    screen->setProperty("level", picks.Level);
    screen->setProperty("levels", std::max(picks.Level, int(picks.Levels.size())));
    screen->setProperty("picksLeft", picks.Left);
    screen->setProperty("won", qlonglong(picks.Won * times));
  };
  // The player may be quicker than the pauses.
  const auto isTouched = [this] { return m_touched != 0; };
  m_touched = 0;
  while (screen && isOpen()) {
    show(0, false);
    co_await engine::Until([&] { return picks.MayOpen(m_touched); });
    const int chest = std::exchange(m_touched, 0);
    show(chest, false);
    m_sounds.Play(SoundEvent::BonusGameObjectSelected, {}, picks.Level);
    auto told = co_await engine::Ask(m_play, &Play::Pick, chest);
    if (!told) {
      show(0, true);
      co_await Seconds(SecondsToSeeAll);
      if (Platform::IsInDoubt(told.Code)) continue;
      co_await OpenPicks();  // it may stand otherwise than it is shown
      continue;
    }
    m_sounds.Play(SoundEvent::BonusGameObjectFlip, {}, picks.Level);
    show(0, false);
    const bool isOver = told.Data.IsGameCompleted;
    if (isOver) won = told.Data.AmountAddedToBalance;
    const bool isNext = told.Data.MoveToNextLevel && !isOver;
    co_await Seconds(isOver ? SecondsToSeeAll : isNext ? SecondsOfLevel : SecondsToRead);
    const double end = engine::Loop::Current().PlayTime() + (isOver   ? game.autoSkipToEndGame
                                                             : isNext ? game.autoSkipToNextLevel
                                                                      : game.autoSkipToNextSelection);
    co_await engine::Until([&] { return isTouched() || engine::Loop::Current().PlayTime() >= end; });
    if (!isNext) continue;
    m_play.NextLevel();
    m_touched = 0;
  }
  if (won) {
    m_sounds.Play(SoundEvent::BonusGameFinishDialog);
    m_won += *won;
    if (m_isFree) m_seriesWon += *won;
    co_await ShowScreen(game.notification, {{QStringLiteral("won"), qlonglong(*won)}});
    m_sounds.Play(SoundEvent::BonusGameButtonPressed);
    m_sounds.Stop(SoundEvent::BonusGameFinishDialog);
  }
  if (screen) screen->deleteLater();
  m_isBonus = false;
  UpdateMode();
  ShowChips();
  Show();
}

engine::Routine MachineController::ShowPaytable() {
  if (!m_isOpen || m_isPlaying || m_hasPaytable || m_look.paytable.empty()) co_return;
  m_sounds.Play(SoundEvent::PaytableButtonPressed);
  Set(m_hasPaytable, true);
  co_await ShowScreen(m_look.paytable, {});
  Set(m_hasPaytable, false);
}

}  // namespace slots
