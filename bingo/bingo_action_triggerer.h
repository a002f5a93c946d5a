#pragma once
#include <string>

#include "engine/app.h"

namespace bingo {

// Takes down what players do at bingo: "game.bingo.room.open", "game.bingo.bet".
class BingoActionTriggerer : public engine::Service {
 public:
  BingoActionTriggerer();

 private:
  bool m_isManualPurchase = false;
  std::string m_lastManualPurchaseSource;
};

}  // namespace bingo
