#pragma once
#include <QtCore/QVariant>

#include "bingo/bingo_service.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "portal/lobby/hubs/summons.h"

namespace bingo {

// After the bingo, for a card that lacks one number: up to three more balls, each with a few seconds to think about it.
class ExtraBallController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isFree MEMBER m_isFree)  // nothing else is shown over the match
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(QVariantList numbers MEMBER m_numbers NOTIFY changed)  // of the card
  Q_PROPERTY(int marks MEMBER m_marks NOTIFY changed)
  Q_PROPERTY(int wanted MEMBER m_wanted NOTIFY changed)
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)
  Q_PROPERTY(bool canPay MEMBER m_canPay NOTIFY changed)
  Q_PROPERTY(qlonglong reward MEMBER m_reward NOTIFY changed)
  Q_PROPERTY(QVariantList balls MEMBER m_balls NOTIFY changed)  // those that lie open
  Q_PROPERTY(int ballsLeft MEMBER m_ballsLeft NOTIFY changed)   // one of them comes next
  Q_PROPERTY(int current MEMBER m_current NOTIFY changed)
  Q_PROPERTY(QString state MEMBER m_state NOTIFY changed)  // "ask", "wait", "shake", "missed", "lost" or "won"
  Q_PROPERTY(double left MEMBER m_left NOTIFY changed)     // seconds to decide
  Q_PROPERTY(double share MEMBER m_share NOTIFY changed)   // of them
  Q_PROPERTY(int untilMatch MEMBER m_untilMatch NOTIFY changed)

 public:
  static constexpr int Most = 3;

  explicit ExtraBallController(QObject* parent = nullptr) : Component(parent) {}
  ~ExtraBallController() override { EndLife(); }

 private:
  void Awake() override;
  const std::optional<ExtraBalls>& Now() const { return Get<BingoService>().Client.Match().Extra; }
  engine::Routine Offer();
  void Refuse();
  void Explain(const std::string& refusal);
  void Close();

  engine::Latest m_flow;
  portal::Summons m_summons{*this};
  bool m_isBought = false;

  bool m_isFree = true, m_isOpen = false, m_canPay = true;
  QVariantList m_numbers, m_balls;
  int m_marks = 0, m_wanted = 0, m_ballsLeft = 0, m_current = 0, m_untilMatch = 0;
  qlonglong m_price = 0, m_reward = 0;
  QString m_state;
  double m_left = 0, m_share = 1;
};

}  // namespace bingo
