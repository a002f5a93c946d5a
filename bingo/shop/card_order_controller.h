#pragma once
#include "bingo/bingo_service.h"
#include "shell/module_controller.h"

namespace bingo {

// Orders so many cards for each of so many matches to come; the running order can be changed or cancelled.
class CardOrderController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString kind MEMBER m_kind NOTIFY changed)
  Q_PROPERTY(int cards MEMBER m_cards NOTIFY changed)
  Q_PROPERTY(int mostCards MEMBER m_mostCards NOTIFY changed)
  Q_PROPERTY(int matches MEMBER m_matches NOTIFY changed)
  Q_PROPERTY(int mostMatches MEMBER m_mostMatches NOTIFY changed)
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)
  Q_PROPERTY(bool isRunning MEMBER m_isRunning NOTIFY changed)
  Q_PROPERTY(bool isOther MEMBER m_isOther NOTIFY changed)  // than the running order
  Q_PROPERTY(bool isAsking MEMBER m_isAsking NOTIFY changed)

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  void Awake() override;
  void Show();
  void Choose(int& what, int most, int value);
  void Order();

  QString m_kind;
  int m_cards = 1, m_mostCards = 1, m_matches = 1, m_mostMatches = 1;
  qlonglong m_price = 0;
  bool m_isRunning = false, m_isOther = true, m_isAsking = false;
  bool m_isOwed = false;  // the word that the order is taken
};

}  // namespace bingo
