#include "minigames/slot_controller.h"

#include <algorithm>

#include "profile/user_session_data.h"
#include "quillongames/api/game/minislot/minislot.rpc.h"
#include "rules/minislot.h"
#include "shell/for_qml.h"
#include "shell/sound/music.h"
#include "shell/sound/sound_service.h"

namespace minigames {

// They may still turn when the panel closes.
MinigameSlotController::~MinigameSlotController() {
  EndLife();
  m_rolling.Stop();
}

namespace {

constexpr double FirstLands = 1.5, OthersLand = 0.5, AfterLast = 0.3;
constexpr double SecondsOfWin = 2.5, SecondsOfJackpot = 5, BetweenSpins = 1;
constexpr int64_t MediumWin = 2, BigWin = 30;  // more times the stake than that
constexpr std::optional<MiniSlot::Figures> JackpotFigures = MiniSlot::Figures{7, 7, 7};

}  // namespace

void MinigameSlotController::Awake() {
  On("BTN_MiniSpin", [this] { Press(); });
  On("BTN_MiniLever", [this] { Press(); });
  On("BTN_MiniAuto", [this] {
    Play("click");
    m_byItself.Switch(!IsAutomatic());
  });
  Get<Panel>().OnChanged.Add(this, [this] {
    if (!Get<Panel>().IsShown()) m_byItself.Switch(false);
  });
  MinigameController::Awake();
  m_jackpot.Read("minislot");
}

void MinigameSlotController::Reset(const Any& match) {
  m_state = MiniSlot(OwnTable::Me(), net::ConvertFromAny<Match>(match).value_or(Match()));
  OfferBets({rules::minislot::Bets.begin(), rules::minislot::Bets.end()});
  if (!m_id.empty()) m_stake = int64_t(m_asked.bet());
  m_jackpot.Take(m_state.Pot.Is, m_state.Pot.Is > 0);
  if (m_state.Last.Is && !m_isSpinning) Stand(*m_state.Last.Is);
}

void MinigameSlotController::Hear(const Any& event) {
  MiniSlot::Pushed::Read(event, [this](const auto& told) {
    using Event = std::decay_t<decltype(told)>;
    m_state.Take(told);
    if constexpr (std::is_same_v<Event, JackpotUpdatedEvent>) m_jackpot.Take(int64_t(told.amount()), told.active());
    if constexpr (std::is_same_v<Event, JackpotGivenEvent>)
      if (told.winner_payer_id() != m_state.Me) m_jackpot.TellWinner(told.winner_payer_id());
    // It may come before the spin's answer, or after it.
    if constexpr (std::is_same_v<Event, JackpotWonEvent>)
      if (told.player_id() == m_state.Me) {
        m_jackpotWon += int64_t(told.amount());
        m_purse.Owe(int64_t(told.amount()));
        if (!m_isSpinning) ShowPrize(0);
      }
  });
}

void MinigameSlotController::Shows() {
  m_mayAct = m_table.IsInStep() && !m_isSpinning && !(IsAutomatic() && m_spin.IsRunning());
  if (m_table.Is() != OwnTable::Stage::Open) m_byItself.Switch(false);  // the player may be looking elsewhere by then
  std::vector<PayRow> rows;
  for (const auto& line : rules::minislot::PayLines) {
    auto& row = rows.emplace_back(PayRow{.sum = m_stake * line.Hundredths / 100});
    for (const int figure : {line.Figure, line.Or})
      for (int i = 0; figure && i < line.Count; ++i) row.figures.push_back(figure - 1);
  }
  m_pays = shell::ForQml(rows);
}

void MinigameSlotController::Stand(const MiniSlot::Figures& figures) {
  for (size_t reel = 0; reel < figures.size(); ++reel) m_shown[qsizetype(reel)] = figures[reel] - 1;
}

void MinigameSlotController::Press() {
  if (m_mayAct && m_stake > 0) Begin();
}

void MinigameSlotController::Begin() {
  const auto maySpin = [this] { return m_table.IsInStep() && !m_isSpinning; };
  if (IsInDoubt() && maySpin()) return void(m_spin = Spin());  // it may be paid already
  // Nobody wants it to go on by itself as soon as there are chips again.
  if (Get<profile::UserSessionData>().Chips < m_stake || !maySpin()) m_byItself.Switch(false);
  Refresh();
  AfterShop([this, maySpin] {
    if (maySpin()) m_spin = Spin();
  });
}

// One whose answer was lost is asked for again until its outcome is known.
engine::Routine MinigameSlotController::Spin() {
  const bool isAgain = IsInDoubt();
  if (!isAgain) {
    m_asked.set_bet(uint64_t(m_stake));
    m_id = net::NewCallId();
  }
  m_showing.Stop();
  m_win = 0;
  m_isJackpot = false;
  m_lit.clear();
  m_hasPays = false;
  m_isSpinning = true;
  m_landed = 0;
  Play("lever");
  Play("reel-start");
  if (Get<shell::SoundService>().Enabled())
    m_rolling = Get<engine::Sound>().Play("qrc:/sounds/reels.wav", {.Volume = 0.3, .Loop = true});
  Refresh();
  const double begin = engine::Loop::Current().PlayTime();
  const auto ask = [this](engine::Reply<SpinResponse> reply) {
    Wish<rpc::Minislot::Spin>(m_asked, std::move(reply), {.Tries = net::Retry::WithPause(), .Id = m_id});
  };
  const auto answer = co_await engine::Answer<SpinResponse>(ask);
  if (answer || !answer.MayHaveHappened) m_id.clear();
  const int64_t prize = int64_t(answer.Data.prize());
  if (answer) {
    if (isAgain) {
      Get<portal::Purse>().Read();  // it may hold all that since the doubt, or not
    } else {
      Get<portal::Purse>().Spend(int64_t(m_asked.bet()));
      m_purse.Owe(prize);
    }
    co_await engine::Seconds(std::max(0.0, begin + FirstLands - engine::Loop::Current().PlayTime()));
    const auto figures = m_jackpotWon ? JackpotFigures : FiguresIn(answer.Data.combination());
    if (figures) {
      Stand(*figures);
      for (m_landed = 1;; ++m_landed) {
        Play("reel-stop" + std::to_string(m_landed));
        Refresh();
        if (m_landed == 3) break;
        co_await engine::Seconds(OthersLand);
      }
    }
    m_landed = 3;  // without figures they stand where they are
    m_rolling.Stop();
    co_await engine::Seconds(AfterLast);
  } else {
    m_rolling.Stop();
    m_landed = 3;
    m_byItself.Switch(false);
    Doubt();
  }
  m_isSpinning = false;
  prize || m_jackpotWon ? ShowPrize(prize) : m_purse.PayOut();
  Refresh();
  if (!IsAutomatic()) co_return;
  co_await engine::When([this] { return !m_showing.IsRunning(); });
  co_await engine::Seconds(BetweenSpins);
  co_await m_byItself.Next(
      m_stake, [this] { Begin(); }, [this] { AfterShop([] {}); });
}

void MinigameSlotController::ShowPrize(int64_t prize) {
  const int64_t jackpot = std::exchange(m_jackpotWon, 0);
  m_purse.PayOut();
  m_isJackpot = jackpot > 0;
  if (m_isJackpot) Stand(*JackpotFigures);
  m_lit.clear();
  for (qsizetype reel = 0; reel < m_shown.size(); ++reel)
    if (m_shown.count(m_shown[reel]) > 1) m_lit.append(int(reel));
  if (m_isJackpot) {
    m_jackpot.TellWinner(OwnTable::Me());
    Get<shell::Music>().Jingle("jingle-jackpot");
  } else {
    PlayWin(prize / std::max<int64_t>(1, m_stake), MediumWin, BigWin);
  }
  m_showing = ShowWin(prize + jackpot, m_isJackpot ? SecondsOfJackpot : SecondsOfWin);
}

}  // namespace minigames
