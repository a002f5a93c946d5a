#include "slots/machine/machine_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/key_fence.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "slots/bar/jackpots.h"
#include "slots/machine/events.h"
#include "slots/platform/account.h"
#include "slots/platform/locale_texts.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/travelling_chips_controller.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace slots {
namespace {

using engine::Answer, engine::Seconds, shell::operator""_text;

constexpr double SecondsOfNotice = 4, SecondsOfDust = 0.3, SecondsOfFlight = 2;
constexpr int WheelSymbolsThatCancel = 3;
constexpr double SecondsToSeeLeap = 0.4, SecondsOfDoubleTouch = 0.5;
constexpr const char *NoResult = "slots.spin_repsonse.null", *NoMatrix = "slots.spin_repsonse.result_matrix.null";

double Moment() { return engine::Loop::Current().PlayTime(); }

}  // namespace

void MachineController::Awake() {
  On(NameOf("SpinButton"), [this] { Touch(); });
  On(NameOf("BTN_Auto"), [this] { StartAuto(); });
  On(NameOf("BetButtonDown"), [this] { Bet(-1); });
  On(NameOf("BetButtonUp"), [this] { Bet(+1); });
  OnToggle(NameOf("BTN_Turbo"), [this](bool) { SwitchTurbo(); });
  On(NameOf("BTN_Paytable"), [this] { ShowPaytable(); });
  OnSelect(NameOf("Lines"), [this](int line) { HighlightLine(line); });
  // Screens over the machine: a button is 1, a cell or a chest its number.
  for (const char* button : {"BTN_Start", "BTN_Continue", "BTN_ClosePaytable"})
    On(NameOf(button), [this] { m_touched = 1; });
  OnSelect(NameOf("Choice"), [this](int choice) { m_touched = choice; });
  On(NameOf("Found"), [this] { m_sounds.Play(SoundEvent::BonusPick); });
  On(NameOf("Over"), [this] { m_sounds.Play(SoundEvent::BonusGameObjectOver); });
  const auto onWheel = [this](SoundEvent event) {
    if (m_isWheel) m_sounds.Play(event);
  };
  auto& bus = Get<SlotsBus>();
  bus.On<OnWheelSpinButtonClick>(this, [onWheel](const auto&) { onWheel(SoundEvent::WheelSpinButtonClick); });
  bus.On<OnWheelClick>(this, [onWheel](const auto&) { onWheel(SoundEvent::WheelClick); });
  bus.On<OnWheelPrizeShown>(this, [onWheel](const auto&) { onWheel(SoundEvent::WheelPrize); });
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) { Q_EMIT changed(); });
  Get<LocaleTexts>().OnChanged.Add(this, [this] {
    if (!m_missions.isEmpty()) ReadGoals();
  });

  m_player.PlaceOf = [this](const CellPlace& cell, int rows) { return PlaceOf(cell, rows); };
  m_player.PictureOf = [this](int symbol) { return PictureOf(symbol); };
  m_player.OnMiddle = [this](const SlotAnimation& animation, const CellPlace& cell) { TakeEffect(animation, cell); };
  m_player.Sounds = &m_sounds;
  m_player.Machine = QVariant::fromValue(this);
  AtEnd([this] {  // who leaves in the middle of a round may have a new level all the same
    if (m_isPlaying) Get<Account>().Refresh();
  });
}

void MachineController::Start() {
  if (m_opens >= 0)
    Open(m_opens, {this, [this](const engine::Result<engine::Nothing>& opened) { Set(m_isBroken, !opened); }});
}

// ---------------------------------------------------------------------------------------------- the bet panel

void MachineController::Touch() {
  const double now = Moment();
  if (!m_isOpen || m_isHidden || now < m_leaptAt + SecondsToSeeLeap) return;
  const bool isStop = IsAuto() || m_isTurning;
  if (!isStop && !m_isFree && now < m_stoppedAt + SecondsOfDoubleTouch) return;  // it would stake another spin
  if (isStop) m_stoppedAt = now;
  m_sounds.Play(SoundEvent::SpinButtonPressed);
  if (IsAuto()) return StopAuto();
  if (m_isTurning) return m_reels.StopAtOnce(now);
  if (m_isPlaying) return void(m_hurry = Hurry());  // on with it, and spin
  m_afterShop.Do(m_play.Stake(), [this] { Rounds(); });
}

// Who sees another screen may think again: the spin that they wished for is forgotten then.
engine::Routine MachineController::Hurry() {
  co_await engine::Until([this] { return !Get<engine::KeyFences>().LetPlay(*this); });
}

// What is too dear leads to the shop; afterwards the player decides anew.
void MachineController::StartAuto() {
  if (!m_isOpen || IsAuto() || m_isFree) return;
  if (m_guided) return m_isPlaying ? void() : Touch();  // a newcomer's spins come one by one
  if (!CanPay()) return m_afterShop.Do(m_play.Stake(), [] {});
  m_sounds.Play(SoundEvent::AutoButtonPressed);
  m_byItself.Switch(true);
  if (!m_isPlaying) Rounds();
}

void MachineController::TellAuto() {
  if (!m_isMini) Get<telemetry::SlotsActionTriggerer>().AutoSpinToggle();
  m_autoCount = IsAuto() ? 1 : 0;
  Q_EMIT changed();
}

void MachineController::Bet(int by) {
  if (!MayBet()) return;
  const int64_t bet = Now().LineBet;
  m_play.Bet(by);
  if ((Now().LineBet - bet) * by < 0) {  // who wanted less stakes the most now: they have to see it first
    ++m_leaps;
    m_leaptAt = Moment();
    Get<tables::GenericAudioManager>().Play("stake-leap");
  }
  const auto event = by > 0 ? SoundEvent::BetUpButtonPressed : SoundEvent::BetDownButtonPressed;
  m_sounds.Play(SoundsAt(m_look, m_sounds.Now, event).empty() ? SoundEvent::BetUpButtonPressed : event);
  const auto locked = [this] {
    return std::ranges::count_if(Now().Jackpots, [this](const auto& jackpot) { return jackpot.MinBet > m_stake; });
  };
  const auto before = locked();
  Show();
  if (const auto now = locked(); now != before) m_sounds.Play(now < before ? SoundEvent::Unlock : SoundEvent::Lock);
}

void MachineController::SwitchTurbo() {
  Set(m_isTurbo, !m_isTurbo);
  if (!m_isTurning) m_reels.SetTurbo(m_isTurbo);  // else from the next spin on
  UpdateMode();
}

bool MachineController::MayBet() const {
  return m_isOpen && !m_isPlaying && !m_isFree && !IsAuto() && !m_guided && !m_play.IsInDoubt();
}

// A touched number shows its line alone, without what was won.
void MachineController::HighlightLine(int line) {
  if (m_isPlaying || m_isFree || !m_isOpen) return;
  m_cycle.Stop();
  ClearWins();
  if (line > 0)
    m_shownLines = {line};
  else if (!m_wonLines.empty())
    m_cycle = CycleLines();
  Q_EMIT changed();
}

// ---------------------------------------------------------------------------------------------- a round

// Round after round: free spins follow by themselves, and so do automatic ones. The last one's lines are shown until
// the next touch, which ends this.
engine::Routine MachineController::Rounds() {
  m_isPlaying = true;
  do {
    HoldNews();
    m_hurry.Stop();
    co_await Spin();
    // A refused one may have told that a series has begun or ended elsewhere.
    const bool isOwed = Now().FreeSpins > 0;
    if (m_play.IsInDoubt() || (!m_isFine && isOwed == m_isFree)) break;
    if (isOwed && !m_isFree) {
      co_await EnterSeries(!m_isFine);
    } else if (!isOwed && m_isFree) {
      co_await LeaveSeries(m_isFine);
      co_await BeginLaterGift();
    }
    if (m_isMissionDone && !m_isFree) {
      co_await EndMission();
    }
    co_await LetNewsCome();
  } while (GoesOn());
  const bool isWished = m_hurry.IsRunning() && !IsAuto() && !m_guided;
  m_hurry.Stop();
  EndRounds();
  if (isWished && (m_play.IsInDoubt() || !CanPay())) Touch();  // asks for the lost one again, or goes to the shop
  if (m_isFine && !m_wonLines.empty()) m_cycle = CycleLines();
}

void MachineController::EndRounds() {
  m_round.reset();
  m_isPlaying = false;
  Show();
  if (!IsAuto()) return;
  m_byItself.Next(m_play.Stake(), [this] { Rounds(); });  // it was asked for meanwhile, or there are too few chips
}

bool MachineController::CanPay() const { return m_guided || Get<profile::UserSessionData>().Chips >= m_play.Stake(); }

bool MachineController::GoesOn() const {
  if (m_isHidden) return false;
  if (m_isFree) return Now().FreeSpins > 0;
  return (IsAuto() || (m_hurry.IsRunning() && !m_guided)) && CanPay();
}

engine::Routine MachineController::Spin() {
  m_isFine = false;
  m_cycle.Stop();
  ClearWins();
  m_wonLines.clear();
  m_won = m_wonLine = 0;
  if (IsAuto() && !m_isFree) ++m_autoCount;
  const int64_t stake = m_guided ? 0 : m_play.Stake();
  const bool isPaid = !m_guided && State::StakeOf(m_play.Next()) > 0;
  Get<portal::Purse>().Spend(stake);
  if (!m_isMini) {
    auto& tracked = Get<telemetry::SlotsActionTriggerer>();
    tracked.SetFreeSpins(!isPaid);
    tracked.SpinStart();
  }
  m_turning = Turn();
  Show();
  const auto outcome = co_await Answer<SpinSlot::Answer>([this](engine::Reply<SpinSlot::Answer> reply) {
    if (m_guided)
      m_guided->Tell(std::move(reply));
    else
      m_play.Spin(std::move(reply));
  });
  const auto result = outcome ? ResultOf(m_look, m_isFree, outcome.Data.ResultMatrix) : std::nullopt;
  if (!result) {
    co_await Recover(outcome ? NoMatrix : NoResult);
    co_return;
  }
  if (isPaid)
    Get<telemetry::TrackingService>().TrackEvent(
        telemetry::TrackingEvents::spend_virtual_currency,
        {{"description", "spin"}, {"total_value", std::to_string(stake)}, {"game_id", "SLOTS"}});
  m_result = *result;
  m_buildUps = outcome.Data.ReelsBuildupData;
  m_pendingJackpots = outcome.Data.JackpotsData;
  const auto held = HeldReels(m_look, m_buildUps);
  int locked = 0;
  for (const int reel : held) {
    m_sounds.Play(SoundEvent::ReelStop, {}, reel);
    m_sounds.Play(SoundEvent::ReelLock, {}, locked++);
  }
  m_reels.Hold(held);
  m_reels.StopOn(Moment(), m_result, AwaitedReels(m_look, m_result, m_buildUps));
  co_await *m_turning;
  m_isFine = true;
  co_await Present(outcome.Data);
}

// Until they have been stopped and rest. Who waits for the next frame keeps the screen awake, also in a long series
// that nobody touches.
engine::Routine MachineController::Turn() {
  m_isTurning = true;
  m_result.clear();
  m_sounds.Stop(SoundEvent::ReelStart, {}, {}, 0);
  m_sounds.Play(SoundEvent::ReelStart);
  m_reels.SetTurbo(m_isTurbo);
  if (!m_isFree) m_reels.Hold({});
  m_reels.Start(Moment());
  int builtUp = 0;
  do {
    co_await engine::NextFrame();
    for (const int reel : m_reels.Step(Moment())) Landed(reel);
    for (size_t begun = m_reels.Awaited().size(); begun > 0; --begun)
      m_sounds.Play(SoundEvent::BuildUp, {}, builtUp++ ? 1 : 0);
  } while (m_reels.IsMoving(Moment()));
  for (const int reel : m_reels.Step(Moment())) Landed(reel);
  if (builtUp) m_sounds.Stop(SoundEvent::BuildUp);
  m_sounds.Stop(SoundEvent::ReelStart);
  m_isTurning = false;
  Q_EMIT changed();
}

void MachineController::Landed(int reel) {
  m_sounds.Play(SoundEvent::ReelStopped, {}, reel);
  if (m_result.empty()) return;
  Animate(PlaysAtStop(m_look, m_result, m_buildUps, reel));
  if (m_look.dustParticles.empty()) return;
  QRectF place = PlaceOf({reel, int(m_result[size_t(reel)].size()) - 1});
  m_player.Show(m_look.dustParticles, place, {}, SecondsOfDust);
}

// Some of what symbols do makes the jackpots' counters take in what was collected.
void MachineController::Animate(const std::vector<CellPlay>& plays) {
  for (const auto& play : plays) {
    m_player.Play(play, m_result);
    if (play.Animation->updateJackpotCounters)
      m_counting = CountJackpots(play.Delay + play.Animation->updateJackpotDelay);
  }
}

engine::Routine MachineController::CountJackpots(double delay) {
  co_await Seconds(delay);
  ShowCountedJackpots();
}

// No outcome, or one that doesn't fit: the reels stop on what they showed.
engine::Routine MachineController::Recover(std::string why) {
  qWarning("[SlotMachine] Invalid spin slot response received from server: %s", why.c_str());
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(why, telemetry::TriggerType::Automatic);
  m_reels.StopOnBefore(Moment());
  co_await *m_turning;
  m_result = m_reels.Shown();
  StopAuto();
  if (!m_play.IsInDoubt()) {
    ShowChips();
    Show();
    shell::Toast(why == NoResult ? "SLOTS_REFUSED"_text : "SLOTS_UNSEEN"_text, false);
    co_return;
  }
  Show();  // the stake stays away until it is known
  if (m_isMini) shell::Toast("SLOTS_LOST"_text, false);
  co_await Notice("LOST", 0, SecondsOfNotice);
}

// One thing after another. What a machine adds to a round has its line here.
engine::Routine MachineController::Present(SpinSlot::Answer told) {
  const SpinSlot::Answer::Grid grid = told.SlotGrids.empty() ? SpinSlot::Answer::Grid() : told.SlotGrids.front();

  Animate(PlaysAtFullStop(m_look, m_result));
  co_await m_player.Idle();
  if (!m_counting.IsRunning()) ShowCountedJackpots();

  for (const auto& step : StepsOf(m_look, grid.ModifiedSymbols)) {
    co_await Spread(step);
  }
  for (const auto& block : grid.ExpandSymbolImages) {
    co_await Grow(block);
  }
  const auto& wheel = told.WheelOfFortuneResponse;
  const int cancels = m_look.ignoreWheelOnSymbol.empty() ? -1 : std::atoi(m_look.ignoreWheelOnSymbol.c_str());
  if (wheel && !m_look.ignoreWheel && CountOf(m_result, cancels) < WheelSymbolsThatCancel &&
      wheel->SelectedIndex >= 0 && size_t(wheel->SelectedIndex) < wheel->AvailableValues.size()) {
    co_await TurnWheel(*wheel, told.FreeSpinsWon);
  }

  m_won = told.TotalWinAmount;
  m_wonLine = 0;
  m_hasWon = m_won > 0;
  if (m_isFree) m_seriesWon += told.TotalWinAmount;
  const bool isGreat = told.IsBigWin || told.IsMegaWin;
  if (m_guided)
    m_guided->Pay(m_won);
  else
    ShowChips(m_won > 0 && !isGreat && !m_isMini);
  Q_EMIT changed();

  if (told.FreeSpinsWon && m_isFree && m_look.freeSpins && !m_look.freeSpins->increment.empty()) {
    m_sounds.Play(SoundEvent::FreeSpinsIncrement);
    co_await ShowScreen(m_look.freeSpins->increment, {{QStringLiteral("count"), told.FreeSpinsWon}}, 2);
  }
  Show();
  if (isGreat) {
    m_sounds.Play(told.IsMegaWin ? SoundEvent::MegaWin : SoundEvent::BigWin);
    co_await Celebrate({.Kind = told.IsMegaWin ? SlotsWin::Mega : SlotsWin::Big,
                        .Chips = told.TotalWinAmount,
                        .IsLight = !grid.ExpandSymbolImages.empty()});
  }
  if (told.IsBonusRoundWon && m_look.bonusGame) {
    co_await PlayPicks();
  }
  m_counting.Stop();
  ShowCountedJackpots();
  co_await ShowJackpots(told.JackpotsData);

  // Wins that lie on no line come before: their cells alone.
  const auto lines =
      std::ranges::stable_partition(told.LineWins, [](const auto& line) { return line.WinningType != 0; });
  const std::vector<SpinSlot::Answer::Line> apart(told.LineWins.begin(), lines.begin());
  told.LineWins.erase(told.LineWins.begin(), lines.begin());
  if (!apart.empty()) {
    co_await ShowWins(apart);
    ClearWins();
  }
  m_wonLines = told.LineWins;
  co_await ShowWins(told.LineWins);
  m_hasWon = false;
  if (!told.GlobalJackpots.empty()) Get<Jackpots>().TakeSome(told.GlobalJackpots);
  if (!m_guided) {
    co_await Learn(told);
  }
  if (!m_guided) TakeGoals(told.MissionData);

  TakeChanges(grid);
  HoldCells();
}

void MachineController::TakeChanges(const SpinSlot::Answer::Grid& told) {
  if (!told.SymbolsChanged.empty()) ChangeSymbols(told.SymbolsChanged);
  m_next = told.NextReelsChangedSymbols;
  if (!m_next.empty()) m_exchanged = m_next;
  if (!told.ReelsChangedSymbols.empty() && m_next.empty()) m_exchanged = told.ReelsChangedSymbols;
  std::vector<std::vector<int>> strips(told.NextSpinReelSetSymbols.begin(), told.NextSpinReelSetSymbols.end());
  if (strips.empty()) strips = m_reels.Strips();
  for (auto& strip : strips) strip = Exchanged(std::move(strip), m_exchanged);
  if (!Now().FreeSpins && !told.NextSpinReelSetSymbols.empty()) m_ownStrips = strips;
  m_reels.SetStrips(std::move(strips));
}

// ---------------------------------------------------------------------------------------------- what is shown

void MachineController::Show() {
  m_freeSpins = Now().FreeSpins;
  m_freeSpinsInAll = Now().FreeSpins + Now().FreeSpinsDone;
  const SpinSlot next = m_play.Next();
  if (!m_guided) m_stake = next.amount * next.lines;
  if (m_pendingJackpots.empty()) ShowCountedJackpots();
  Q_EMIT changed();
}

// An ordinary win flies to the balance, which counts it when the chips arrive.
void MachineController::ShowChips(bool areFlying) {
  portal::OnBalanceUpdated chips{.Balance = -m_play.TakeUnseen(), .IsDelta = true};
  if (!chips.Balance) return;
  if (areFlying) {
    if (auto* place = Item("SlotsWin")) Get<core::UiBus>().Send(tables::SetupChipsPosition{place});
    chips.AnimDuration = chips.AnimInitialDelay = SecondsOfFlight;
    chips.UseTravellingChips = true;
  }
  Get<core::UiBus>().Send(chips);
}

// Each with the colour of its plate. One that the platform doesn't tell of is not there.
void MachineController::ShowCountedJackpots() {
  m_pendingJackpots.clear();
  m_jackpots.clear();
  for (const auto& plate : m_look.jackpots) {
    const auto& told = Now().Jackpots;
    const auto jackpot = std::ranges::find(told, plate.name, &JackpotsDataEntry::JackpotName);
    if (jackpot == told.end()) continue;
    const double share = jackpot->JackpotRequiredcollectables > 0
                             ? double(jackpot->JackpotCurrentCount) / double(jackpot->JackpotRequiredcollectables)
                             : 0;
    m_jackpots.append(
        QVariantMap{{QStringLiteral("name"), QString::fromStdString(plate.name)},
                    {QStringLiteral("hue"), QString::fromStdString(plate.hue)},
                    {QStringLiteral("reward"),
                     jackpot->IsJackpotReleased ? qlonglong(0) : qlonglong(jackpot->JackpotCurrentReward)},
                    {QStringLiteral("share"), std::clamp(share, 0.0, 1.0)},
                    {QStringLiteral("least"), m_stake < jackpot->MinBet ? qlonglong(jackpot->MinBet) : qlonglong(0)}});
  }
  Q_EMIT changed();
}

void MachineController::UpdateMode() {
  m_sounds.Now.IsTurbo = m_isTurbo;
  m_sounds.Now.IsFree = m_isFree;
  m_sounds.Now.IsMini = m_isMini;
  m_sounds.Now.IsHidden = m_isHidden;
  m_sounds.Now.Mode = m_isBonus   ? SoundEventMode::Bonus
                      : m_isWheel ? SoundEventMode::Wheel
                      : m_isFree  ? SoundEventMode::FreeSpins
                      : m_isTurbo ? SoundEventMode::Turbo
                                  : SoundEventMode::Default;
  m_sounds.Music();
}

QString MachineController::PictureOf(int symbol) const {
  if (const auto changed = m_changedPictures.find(symbol); changed != m_changedPictures.end()) return changed->second;
  const auto* own = m_look.PictureOf(symbol);
  return own ? QString::fromStdString(*own) : QString();
}

// The window keeps its height: more rows are drawn smaller.
QRectF MachineController::PlaceOf(const CellPlace& cell, int rows) const {
  const double high = std::min(m_look.slotHeight, m_look.visibleHeight / std::max(1, m_look.MostRows(m_isFree)));
  const auto& lower =
      m_isFree && !m_look.reelOffsetYFreeSpins.empty() ? m_look.reelOffsetYFreeSpins : m_look.reelOffsetY;
  const double down = size_t(cell.Reel) < lower.size() ? -lower[size_t(cell.Reel)] / m_look.slotHeight * high : 0;
  return {(m_look.slotWidth + m_look.slotSeparation) * cell.Reel, cell.Row * high + down, m_look.slotWidth,
          high * rows};
}

void MachineController::SetHidden(bool isHidden) {
  m_isHidden = isHidden;
  UpdateMode();
  if (isHidden) {
    m_round.reset();
    return StopAuto();
  }
  if (m_isPlaying) HoldNews();
  if (m_isOpen && m_isFree && !m_isPlaying && Now().FreeSpins) Rounds();
}

void MachineController::SetSilent(bool isSilent) {
  m_isSilent = isSilent;
  m_sounds.Now.MayMiniSound = !isSilent;
}

void MachineController::Guide(GuidedSpins* spins) {
  m_guided = spins;
  if (m_guided) m_stake = GuidedSpins::Bet;
  Show();
}

}  // namespace slots
