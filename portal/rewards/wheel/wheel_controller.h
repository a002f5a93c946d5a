#pragma once
#include <QtCore/QStringList>
#include <cstdint>
#include <vector>

#include "engine/sound.h"
#include "engine/tween.h"
#include "shell/module_controller.h"
#include "shell/sound/sound_service.h"

namespace portal {

// The base of the screens with a prize wheel. What it stops on has been decided before it turns.
class WheelController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of screens with a prize wheel")
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString subtitle MEMBER m_subtitle NOTIFY changed)
  Q_PROPERTY(QStringList prizes MEMBER m_prizes NOTIFY changed)  // as the slices show them
  Q_PROPERTY(int best MEMBER m_best NOTIFY changed)
  Q_PROPERTY(qreal turn MEMBER m_turn NOTIFY changed)  // of the wheel: degrees, clockwise
  Q_PROPERTY(bool canSpin MEMBER m_canSpin NOTIFY changed)
  Q_PROPERTY(bool isSpinning MEMBER m_isSpinning NOTIFY changed)
  Q_PROPERTY(int won MEMBER m_won NOTIFY changed)  // the slice; -1 until the wheel stands
  Q_PROPERTY(QString prize MEMBER m_prize NOTIFY changed)
  Q_PROPERTY(bool canCollect MEMBER m_canCollect NOTIFY changed)
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)  // chips are on their way
  Q_PROPERTY(bool canSkip MEMBER m_canSkip NOTIFY changed)

 public:
  static constexpr double ROULETTE_DURATION = 3;
  static constexpr int ROULETTE_SPINS = 2;  // full turns, before the rest of the way
  static constexpr double COLLECT_DELAY = 4;

  // Where the wheel ends, counted against the clock.
  static double TargetAngle(int slots, int winner, int spins = ROULETTE_SPINS) {
    return 360.0 / slots * winner - 360.0 * spins;
  }

 Q_SIGNALS:
  void pegPassed();

 protected:
  // How it turns and sounds, where that is not as usual.
  struct Manner {
    double Seconds = ROULETTE_DURATION;
    int Spins = ROULETTE_SPINS;
    shell::ClipType SpinClip = shell::ClipType::ROULETTE_SPIN, WonClip = shell::ClipType::CONGRATS;
  };
  void SetManner(const Manner& manner) { m_manner = manner; }

  // The prizes of the slices, clockwise from the pointer. False if the winner is none of them.
  bool SetWheel(const std::vector<int64_t>& numbers, int winner);
  int64_t WonNumber() const { return m_numbers.at(size_t(m_winner)); }

  // Of a key, or ready to be shown.
  static QString TextOf(const std::string& keyOrText);

  void Spin();
  void FinishSpin();
  virtual void Stopped() = 0;
  bool HasWon() const { return m_won >= 0; }

  void PourChips();
  void StopSound() { m_source.Stop(); }

  QString m_title, m_subtitle, m_prize;
  QStringList m_prizes;
  bool m_canSpin = true, m_isSpinning = false, m_canCollect = false, m_isCollecting = false, m_canSkip = false;

 private:
  void TurnTo(double part);
  void Stop();

  Manner m_manner;
  std::vector<int64_t> m_numbers;
  int m_winner = -1;
  int m_best = -1;
  qreal m_turn = 0;
  int m_pegs = 0;
  int m_won = -1;
  engine::Motion m_motion;
  engine::Voice m_source;
};

}  // namespace portal
