#include "videobingo/video_bingo_controller.h"

#include <algorithm>

#include "content/asset_bundle_manager.h"
#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/awake.h"
#include "engine/key_fence.h"
#include "liveops/tutorial_service.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/loading/loading_tip_data.h"
#include "shell/notices/toast.h"
#include "shell/popup/news.h"
#include "shell/sound/music.h"
#include "shell/texts/text_table.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/travelling_chips_controller.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "videobingo/sounds.h"
#include "videobingo/video_bingo_records_controller.h"
#include "videobingo/video_bingo_wheel_controller.h"

namespace videobingo {

using engine::Seconds, engine::When;
using shell::operator""_text;

namespace {

constexpr const char* TutorialGame = "videobingo";
constexpr const char* TutorialMachine = "SaturdayNight";
constexpr uint32_t TutorialBalls = 3;  // the last one brings the bonus game
constexpr float PayOutSeconds = 0.5f;

void Hear(Heard what, int times = 0) {
  engine::App::Current().Get<tables::GenericAudioManager>().Play(ClipOf(what, times));
}

}  // namespace

void VideoBingoController::Begin() {
  m_tip = QString::fromStdString(shell::LoadingTipData::GetRandomTip(portal::liveops_api::GAME_TYPE_VIDEO_BINGO));
  On("BTN_Play", [this] {
    if (HasLanded()) PressPlay();
  });
  On("BTN_Less", [this] { StepBet(-1); });
  On("BTN_More", [this] { StepBet(1); });
  OnSelect("DPN_Bet", [this](int index) {  // the list begins with the highest
    if (!CanChange()) return;
    Hear(Heard::Click);
    ChooseBet(int(m_bets.size()) - 1 - index);
    m_state.Begin(m_bet);
    Show();
  });
  On("BTN_Swap", [this] { Swap(); });
  On("BTN_Help", [this] {
    Hear(Heard::Click);
    Set(m_hasHelp, true);
  });
  On("BTN_Close", [this] { Set(m_hasHelp, false); });
  On("TGL_Turbo", [this] {
    Hear(Heard::Click);
    Set(m_isTurbo, !m_isTurbo);
  });
  On("TGL_Auto", [this] {
    if (!HasLanded()) return;
    Hear(Heard::Click);
    m_byItself.Switch(!IsAutomatic());
    if (IsAutomatic()) PressPlay();
  });
  On("BTN_Extra", [this] { Buy({}); });
  On("BTN_Best", [this] { Choose(m_state.BestNumber()); });
  On("BTN_Finish", [this] { Want({Wish::Is::Collect}); });
  On("BTN_Show", [this] { Want({Wish::Is::Show}); });
  On("BTN_Drum", [this] { IsAt("reveal") ? Want({Wish::Is::Show}) : Buy({}); });
  for (size_t place = 0; place < Match::MostPlaces; ++place)
    On("BTN_Place" + std::to_string(place), [this, place] { Buy(place); });
  for (size_t card = 0; card < Match::MostCards; ++card) {
    On("BTN_Turn" + std::to_string(card), [this, card] {
      if (!CanChange()) return;
      Hear(Heard::Turn);
      m_state.Turn(card);
      Show();
    });
    for (size_t cell = 0; cell < Match::MostCells; ++cell)
      On("BTN_Cell" + std::to_string(card) + "_" + std::to_string(cell),
         [this, card, cell] { Choose(m_state.NumberAt(card, cell)); });
  }
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) { Q_EMIT changed(); });
  AddCommands();
  Load();
}

engine::Routine VideoBingoController::Load() {
  const auto broken = [this] { CloseGame("ERROR_LOAD_BUNDLE"_text, "POPUP_ERROR_TITLE"_text); };
  ShowLoaded(0.2);
  const auto text =
      Get<content::AssetBundleManager>().LoadAssetAsync(Get<portal::GameHandover>().LoadingBundleName, "machine.json");
  co_await text;
  if (!core::FromJson(text.GetAsset<std::string>(), m_look)) co_return broken();
  ShowLoaded(0.4);
  const auto told = co_await engine::Ask(m_play, &Play::AskMachines);
  if (!told) co_return broken();
  const auto& machines = told.Data.machines();
  const auto machine = std::ranges::find(machines, m_look.id, &wire::Machine::id);
  if (machine == machines.end() || !m_state.Open(*machine)) co_return broken();
  ShowLoaded(0.7);
  CheckPatterns(*machine);
  liveops::tutorial::StartRequest lesson;
  lesson.set_game_id(TutorialGame);
  lesson.set_player_id(Get<net::SessionService>().UserId());
  bool isFirst = false;
  if (m_look.id == TutorialMachine) {
    const auto begun = co_await engine::Ask(&liveops::TutorialService::Start, lesson);
    wire::GetMatchResponse first;
    isFirst = begun && !begun.Data.tutorial().steps().empty() && begun.Data.tutorial().steps(0).UnpackTo(&first) &&
              m_state.Deal(first.match());
    if (isFirst) {
      m_play.TakeDealt(first.match());
      TakeMatch(first.match());
    }
  }
  if (!isFirst) {
    const auto dealt = co_await m_play.Deal(m_look.id, true);
    if (!dealt || !m_state.Deal(dealt.Data.match())) co_return broken();
    TakeMatch(dealt.Data.match());
  }

  for (const uint64_t bet : machine->allowed_bet_amounts()) m_bets.append(qlonglong(bet));
  m_betIndex = int(machine->default_bet_index());
  if (isFirst || m_betIndex <= 0 || m_betIndex >= m_bets.size()) {  // the nearest to a share of the player's chips
    const double wanted = m_look.shareOfChips * double(Chips()) / double(m_state.CardsIn().size());
    const auto distance = [&](const QVariant& bet) { return std::abs(bet.toDouble() - wanted); };
    m_betIndex = int(std::ranges::min_element(m_bets, {}, distance) - m_bets.begin());
  }
  m_bet = FirstStake(Bets(), m_bets[m_betIndex].toLongLong());
  m_betIndex = int(m_bets.indexOf(m_bet));
  m_ballsInAll = int(machine->balls());
  m_shapes = shell::ForQml(m_state.Shapes());
  for (const auto& [name, color] : m_look.colors)
    m_colors.insert(QString::fromStdString(name), QString::fromStdString(color));
  m_steps = m_look.revealSteps;
  Enter("ready");
  TellReady(portal::GameIds::VideoBingoMachine);
  ShowBar(true);
  Get<shell::Music>().Play(this, "music-disco");
  if (isFirst) Teach();
}

// The machine's record and the portal's patterns are written apart.
void VideoBingoController::CheckPatterns(const wire::Machine& machine) const {
  const auto tell = [&](const char* before, const std::string& after, const std::vector<std::string>& names) {
    if (names.empty()) return;
    std::string all;
    for (const auto& name : names) all += (all.empty() ? "" : ", ") + name;
    qWarning("[VideobingoMachineController] %s %s%s: %s", before, machine.name().c_str(), after.c_str(), all.c_str());
  };
  std::vector<std::string> unknown, colorless;
  for (const auto& [name, _] : m_look.colors)
    if (std::ranges::none_of(machine.patterns(), [&](const auto& one) { return one.name() == name; }))
      unknown.push_back(name);
  for (const auto& pattern : machine.patterns())
    if (!m_look.colors.contains(pattern.name())) colorless.push_back(pattern.name());
  tell("Some of the config patterns are not present in the machine", "", unknown);
  tell("Some of machine", " patterns are not present in our config", colorless);
}

// A newcomer's first match brings all that is to be known. What is lit waits until it can be touched.
engine::Routine VideoBingoController::Teach() {
  Set(m_lesson, "play");
  co_await When([this] { return IsAt("drawing"); });
  Set(m_lesson, "extra");
  co_await When([this] { return m_play.Extras() >= TutorialBalls || !m_isInMatch; });
  Set(m_lesson, "collect");
  co_await When([this] { return !m_isInMatch; });
  Set(m_lesson, "help");
  co_await When([this] { return m_hasHelp; });
  Set(m_lesson, "close");
  co_await When([this] { return !m_hasHelp; });
  Set(m_lesson, "");
  liveops::tutorial::FinishRequest end;
  end.set_game_id(TutorialGame);
  end.set_player_id(Get<net::SessionService>().UserId());
  Get<liveops::TutorialService>().Finish(end);
}

const char* VideoBingoController::ReasonToStay() const { return m_isInMatch ? "VIDEOBINGO_LEAVE"_text : nullptr; }

int64_t VideoBingoController::Chips() const { return Get<profile::UserSessionData>().Chips; }

void VideoBingoController::TakeMatch(const wire::Match& match) {
  m_lastMatch = std::exchange(m_matchId, QString::fromStdString(match.id()));
  qInfo("Video bingo deals the match %s", match.id().c_str());
}

void VideoBingoController::ChooseBet(int index) {
  if (!CanChange() || index < 0 || index >= m_bets.size()) return;
  m_betIndex = index;
  Set(m_bet, m_bets[index].toLongLong());
}

std::vector<int64_t> VideoBingoController::Bets() const {
  std::vector<int64_t> bets;
  for (const auto& bet : m_bets) bets.push_back(bet.toLongLong());
  return bets;
}

int64_t VideoBingoController::ChipsForACard() const {
  return Chips() / std::max<int64_t>(1, int64_t(m_state.CardsIn().size()));
}

void VideoBingoController::StepBet(int by) {
  if (!CanChange()) return;
  const auto bets = Bets();
  const int64_t bet = NextStake(bets, m_bet, by, ChipsForACard(), ClipOf(Heard::Click));
  ChooseBet(int(std::ranges::find(bets, bet) - bets.begin()));
}

engine::Routine VideoBingoController::Swap() {
  if (!CanChange()) co_return;
  Hear(Heard::Turn);
  Enter("busy");
  const auto dealt = co_await m_play.Deal(m_look.id, true);
  if (dealt && m_state.Deal(dealt.Data.match()))
    TakeMatch(dealt.Data.match());
  else
    TellFailure(dealt);
  Enter("ready");
}

template <class T>
void VideoBingoController::TellFailure(const engine::Result<T>& answer) {
  m_byItself.Switch(false);
  const bool isTooDear = Play::IsTooDear(answer);
  if (isTooDear) Get<portal::Purse>().Read();
  shell::Toast(isTooDear ? "VIDEOBINGO_TOO_DEAR"_text : "VIDEOBINGO_NO_ANSWER"_text, false);
}

// What is too dear leads to the shop; afterwards the player decides anew.
void VideoBingoController::PressPlay() {
  if (m_phase != QStringLiteral("ready")) return;
  if (CanPay()) {
    PlayMatch();
    return;
  }
  m_byItself.Switch(false);
  Afford(Stake(), [] {});
}

void VideoBingoController::TellBet(const telemetry::AutoPlay::Bet& bet) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource("game.videobingo.bet", bet.Source, bet.Type);
}

void VideoBingoController::Want(const Wish& wish) {
  const bool isDue = wish.What == Wish::Is::Show     ? IsAt("reveal")
                     : wish.What == Wish::Is::Number ? IsAt("lucky")
                     : wish.What == Wish::Is::Buy    ? IsAt("offer")
                                                     : IsAt("offer") || IsAt("lucky");
  if (isDue && !m_wish) m_wish = wish;
}

void VideoBingoController::Buy(std::optional<size_t> place) {
  if (m_phase != QStringLiteral("offer")) return;
  if (Chips() < m_price && !m_play.IsBallInDoubt()) return Afford(m_price, [] {});
  Want({Wish::Is::Buy, place});
}

void VideoBingoController::Choose(uint32_t number) {
  if (!number || m_state.IsDrawn(number)) return;
  if (IsAt("lucky") && Chips() < m_price) return Afford(m_price, [] {});
  Want({.What = Wish::Is::Number, .Number = number});
}

engine::Routine VideoBingoController::PlayMatch() {
  const shell::News::Pause calm;
  Enter("busy");
  m_isInMatch = true;
  m_isPaidOut = false;
  TellBet(m_autoPlay.NextBet("BTN_Play", "BTN_AutoPlay"));
  if (!m_hasPlayed) ShowBar(false);
  m_hasPlayed = true;
  // The next visit begins with all cards in.
  KeepStake(std::max<int64_t>(1, Stake() / m_cards.size()));
  if (!m_play.HasMatch()) {  // the last one ended without an answer
    const auto dealt = co_await m_play.Deal(m_look.id, false);
    if (!dealt || !m_state.Deal(dealt.Data.match())) {
      TellFailure(dealt);
      m_isInMatch = false;
      co_return Enter("ready");
    }
    TakeMatch(dealt.Data.match());
  }
  m_state.Begin(m_bet);
  m_ball = 0;
  Get<shell::Music>().Play(this, "music-disco");
  Show();
  const auto told = co_await m_play.Start(m_bet, m_state.CardsIn());
  if (!told) {
    TellFailure(told);
    m_isInMatch = false;
    co_return Enter("ready");
  }
  m_state.Take(told.Data);
  Enter("drawing");
  while (m_state.HasBall()) co_await Release();
  m_state.Settle();
  Show();
  if (m_state.Offers()) co_await SellBalls();
  co_await Collect();
  Enter("ready");
  GoOn();
}

void VideoBingoController::GoOn() {
  m_byItself.Next(Stake(), [this] { PressPlay(); });
}

// The question whether to leave holds nothing up: it goes by itself when the match ends.
bool VideoBingoController::IsSeen() const { return IsAskingToLeave() || Get<engine::KeyFences>().LetPlay(*this); }

// As fast as ever, though nobody touches the screen.
engine::Routine VideoBingoController::Pause(double seconds) {
  const engine::Awake awake;
  co_await Seconds(seconds);
}

// The next ball falls, and all that it brings is shown.
engine::Routine VideoBingoController::Release() {
  co_await When([this] { return IsSeen(); });
  const auto marked = [this] {
    int count = 0;
    for (const auto& card : m_state.Cards())
      count += int(std::ranges::count_if(card.cells, [](const auto& cell) { return !cell.look.empty(); }));
    return count;
  };
  const int before = marked();
  m_ball = int(m_state.NextBall());
  m_state.Release();
  Hear(Heard::Ball);
  if (const int now = marked(); now > before) Hear(Heard::Marked, now / 4);
  if (m_state.HasNewChance()) Hear(Heard::Chance);
  Show();
  while (const auto gain = m_state.Next()) co_await ShowGain(*gain);
  co_await Pause(m_isTurbo ? m_look.turboSeconds : m_look.ballSeconds);
}

engine::Routine VideoBingoController::ShowGain(Match::Gain gain) {
  using Is = Match::Gain::Is;
  if (gain.What == Is::Star) {
    const bool isFull = m_state.BonusBar().filled >= m_state.BonusBar().size;
    Hear(isFull ? Heard::BarIsFull : Heard::Star);
    Show();
    co_await Pause(isFull ? 2 : m_isTurbo ? 0.3 : 0.8);
  } else if (gain.What == Is::Pattern) {
    co_await Pause(m_isTurbo ? 0.1 : m_look.prizeDelay);
    m_state.Count(gain);
    if (gain.Pattern.isBingo)
      Celebrate(gain.Chips);
    else if (gain.Pattern.pays >= Match::BigChance)
      Get<shell::Music>().Jingle("jingle-big");
    else
      Get<shell::Music>().Jingle(ClipOf(Heard::Prize));
    Show();
    co_await Pause(m_isTurbo ? m_look.prizeSeconds / 3 : m_look.prizeSeconds);
    m_state.StopShining();
  } else {
    // Nothing covers a full card or the question whether to leave.
    co_await When([this] { return m_bingo == 0 && !IsAskingToLeave() && !IsLeaving(); });
    auto& music = Get<shell::Music>();
    music.Jingle("jingle-bonus");
    co_await (gain.What == Is::Wheel
                  ? core::ShowOver<VideoBingoWheelController>(
                        {.Prizes = gain.Prizes, .Index = gain.Index, .Bar = m_state.BonusBar().prize})
                  : core::ShowOver<VideoBingoRecordsController>({.Prizes = gain.Prizes,
                                                                 .Picks = gain.Index,
                                                                 .AreDragged = m_look.areRecordsDragged,
                                                                 .IsFirst = !m_lesson.isEmpty()}));
    music.Play(this, m_state.Offers() && m_state.HasExtras() ? "music-disco-balls" : "music-disco");
    m_state.Count(gain);
  }
  Show();
}

// Beside all else: its sum counts for half a second, and it fades in one.
engine::Routine VideoBingoController::Celebrate(int64_t chips) {
  Get<shell::Music>().Jingle("jingle-bingo");
  Set(m_bingo, chips);
  co_await Seconds(3);
  Set(m_bingo, 0);
}

engine::Routine VideoBingoController::SellBalls() {
  m_byItself.Switch(false);
  m_isSelling = true;
  Get<shell::Music>().Play(this, "music-disco-balls");
  while (m_state.Offers()) {
    m_isLucky = m_state.NextType() == wire::EXTRA_BALL_TYPE_LUCKY;
    m_shutter = !m_isLucky && m_state.IsChanceBig() ? 1 : 0;
    m_price = m_state.NextType() == wire::EXTRA_BALL_TYPE_FREE ? 0 : m_play.Price();
    m_news = m_state.Bingo() ? QStringLiteral("bingo") : m_state.IsOneForBonus() ? QStringLiteral("bonus") : QString();
    if (m_isLucky) Hear(Heard::Lucky);
    m_ball = 0;
    m_wish.reset();
    Wish wish;
    if (!m_isLucky || m_look.areLuckyBallsWild) {
      Enter("offer");
      if (m_look.buysByItself) Buy({});
      co_await engine::Until([this] { return m_wish.has_value(); });
      wish = *std::exchange(m_wish, std::nullopt);
      // What has become of the last ball must be known first.
      if (wish.What == Wish::Is::Collect && !m_play.IsBallInDoubt()) break;
    }
    const auto place = m_state.PlaceFor(wish.Place);
    if (!place) continue;
    if (m_isLucky && !m_play.IsBallInDoubt()) {
      Hear(Heard::Choose);
      Enter("lucky");
      co_await engine::Until([this] { return m_wish.has_value(); });
      wish = *std::exchange(m_wish, std::nullopt);
      if (wish.What == Wish::Is::Collect) break;
    }
    const bool isSlow = m_news == QStringLiteral("bingo") && !m_isLucky && m_steps > 0;
    Enter("busy");
    TellBet({"BTN_ExtraBall", telemetry::TriggerType::User});
    Hear(Heard::Bought, int(m_play.Extras()));
    const auto told = co_await m_play.Extra(m_price, wish.Number);
    if (!told) {
      TellFailure(told);
      continue;
    }
    if (isSlow)
      co_await Reveal(told.Data.ball());
    else if (m_shutter)
      co_await Uncover(told.Data.ball());
    m_isLucky = false;
    m_shutter = 0;
    m_news.clear();
    m_state.Take(told.Data, *place);
    Enter("drawing");
    co_await Release();
    m_state.Settle();
  }
  m_isLucky = false;
  m_shutter = 0;
  m_news.clear();
  m_price = 0;
  m_isSelling = false;
}

// A big chance: the shutter opens by itself.
engine::Routine VideoBingoController::Uncover(uint32_t ball) {
  m_ball = int(ball);
  for (m_shutter = 2; m_shutter <= 3; ++m_shutter) {
    Hear(Heard::Step);
    Show();
    co_await Seconds(m_isTurbo ? m_look.revealSeconds / 2 : m_look.revealSeconds);
  }
}

// One number is missing for a bingo: each step waits for a touch.
engine::Routine VideoBingoController::Reveal(uint32_t ball) {
  m_ball = int(ball);
  m_isRevealed = true;
  for (m_step = 0; m_step < m_steps;) {
    m_wish.reset();
    Enter("reveal");
    co_await engine::Until([this] { return m_wish.has_value(); });
    Hear(++m_step < m_steps ? Heard::Step : Heard::Shown);
    Enter("busy");
    co_await Seconds(m_look.revealSeconds);
  }
  co_await Seconds(1);
  m_isRevealed = false;
  m_step = 0;
}

engine::Routine VideoBingoController::Collect() {
  Enter("busy");
  // Chips that are being collected there would count twice.
  co_await When([this] { return IsSeen(); });
  const auto told = co_await m_play.Collect();
  if (told) m_state.Take(told.Data);
  m_isInMatch = false;
  Show();
  const int64_t won = m_state.Won();
  Get<core::UiBus>().Send(tables::SetupChipsPosition{Item("TXT_Win")});
  if (told)
    Get<portal::Purse>().Hear(
        {.Balance = int64_t(told.Data.wallet_balance()), .AnimDuration = PayOutSeconds, .UseTravellingChips = won > 0});
  else
    co_await engine::Ask(&portal::Purse::Read);
  if (won > 0) Hear(Heard::Collected);
  m_isPaidOut = true;
  Set(m_won, 0);
  const auto next = co_await m_play.Deal(m_look.id, false);
  if (next && m_state.Deal(next.Data.match())) TakeMatch(next.Data.match());
  Get<shell::Music>().Play(this, "music-disco");
  if (won > 0 || IsAutomatic()) co_await Seconds(m_isTurbo ? 0.5 : 1);
}

void VideoBingoController::Enter(const char* phase) {
  m_phase = QString::fromLatin1(phase);
  Show();
}

void VideoBingoController::Show() {
  m_cards = shell::ForQml(m_state.Cards());
  m_balls = shell::ForQml(m_state.Balls());
  m_places = shell::ForQml(m_state.Places(IsAt("offer"), m_price == 0));
  m_bar = shell::ForQml(m_state.BonusBar());
  const auto best = IsAt("drawing") ? std::nullopt : m_state.Best();
  m_chance = best ? QVariant(shell::ForQml(*best)) : QVariant();
  m_lacks.clear();
  for (const auto& shape : m_state.Shapes()) m_lacks.append(QVariant(shell::ForQml(m_state.Lacks(shape))));
  m_cardsIn = int(m_state.CardsIn().size());
  if (!m_isPaidOut) m_won = m_state.Won();
  Q_EMIT changed();
}

}  // namespace videobingo
