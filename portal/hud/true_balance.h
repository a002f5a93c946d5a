#pragma once
#include <cstdint>
#include <optional>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/signal.h"

namespace portal {

// Sees to it that the player's chips are those of the account. Screens add a prize at once; another window or device
// may win or spend meanwhile.
class TrueBalance : public engine::Service {
 public:
  TrueBalance();

  // A prize was shown, and the portal has not paid it, as far as is known.
  void TakeBack(int64_t chips);
  // Asks the portal as soon as the lobby is at rest and there is a line.
  void Check();

  engine::Signal<> OnCorrected;

 private:
  engine::Routine Ask();
  static bool IsAtRest();
  void Set(int64_t chips);

  engine::Latest m_asking;
};

}  // namespace portal
