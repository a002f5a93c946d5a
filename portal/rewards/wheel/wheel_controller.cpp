#include "portal/rewards/wheel/wheel_controller.h"

#include <algorithm>
#include <cmath>

#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"

namespace portal {
namespace {

constexpr const char* PegClip = "qrc:/sounds/peg.wav";
constexpr const char* PourClip = "qrc:/sounds/pour.wav";

// Pushed by hand: quickly under way, then ever slower, with the last peg a close thing.
double Way(double time) { return 1 - std::pow(1 - std::pow(time, 1.4), 2.6); }

}  // namespace

bool WheelController::SetWheel(const std::vector<int64_t>& numbers, int winner) {
  if (winner < 0 || size_t(winner) >= numbers.size()) return false;
  m_numbers = numbers;
  m_winner = winner;
  m_best = int(std::max_element(numbers.begin(), numbers.end()) - numbers.begin());
  return true;
}

QString WheelController::TextOf(const std::string& keyOrText) {
  using shell::MobileLocalization;
  const auto text = MobileLocalization::Get(keyOrText);  // "Welcome" is one, too
  return QString::fromStdString(text.empty() ? MobileLocalization::GetOrText(keyOrText) : text);
}

void WheelController::Spin() {
  if (m_isSpinning || m_won >= 0) return;
  m_prize = QString::fromStdString(shell::ToQuantityFormatString(WonNumber()));
  m_canSpin = false;
  Set(m_isSpinning, true);
  Get<shell::SoundService>().Play(m_source, m_manner.SpinClip);
  const engine::Tween turning(
      m_manner.Seconds, [this](double time) { TurnTo(Way(time)); }, engine::Ease::Linear);
  m_motion = engine::Tween(turning).OnComplete([this] { Stop(); }).Start(this);
}

void WheelController::FinishSpin() {
  StopSound();
  m_motion.Finish();
}

void WheelController::Stop() {
  m_isSpinning = false;
  Set(m_won, m_winner);
  Get<shell::SoundService>().Play(m_manner.WonClip);
  Stopped();
}

void WheelController::TurnTo(double part) {
  const int slots = int(m_numbers.size());
  const double turn = -TargetAngle(slots, m_winner, m_manner.Spins) * part;
  const int pegs = int(std::floor(turn * slots / 360 + 0.5));  // one between any two slices
  if (std::exchange(m_pegs, pegs) != pegs && part < 1) {
    Get<engine::Sound>().Play(PegClip, {.Volume = 0.5});
    Q_EMIT pegPassed();
  }
  Set(m_turn, turn);
}

void WheelController::PourChips() {
  m_canCollect = false;
  Set(m_isCollecting, true);
  m_source = Get<engine::Sound>().Play(PourClip);
}

}  // namespace portal
