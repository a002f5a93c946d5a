#pragma once
#include "engine/component.h"

namespace slots {

struct GlobalJackpot;
// What a jackpot is called: the platform names its kind somewhere in its name.
std::string TextKeyOf(const GlobalJackpot& jackpot);

struct SlotsWinner {
  std::string Name, Jackpot;  // the jackpot's text key
  int64_t Chips = 0;
};

// Somebody has won a jackpot: a plate below the top bar for a moment, over whatever the player does. It takes no touch.
class SlotsWinnerController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QString jackpot MEMBER m_jackpot NOTIFY changed)
  Q_PROPERTY(qlonglong chips MEMBER m_chips NOTIFY changed)
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)

 public:
  static constexpr double SecondsShown = 3, SecondsOfFade = 0.25;

  using Arguments = SlotsWinner;
  explicit SlotsWinnerController(QObject* parent = nullptr) : Component(parent) {}
  ~SlotsWinnerController() override { EndLife(); }
  void Given(const SlotsWinner& winner);

 private:
  void Awake() override { Stay(); }
  engine::Routine Stay();

  QString m_name, m_jackpot;
  qlonglong m_chips = 0;
  bool m_isShown = false;
};

}  // namespace slots
