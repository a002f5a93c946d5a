#pragma once
#include <optional>

#include "engine/app.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "liveops/live_ops_service.h"

namespace portal {

// What comes anew each day also comes while the app is open: the wheel, the paid one after it, the calendar and the
// ladder of videos. Watches their countdowns, and asks live-ops when one is over.
class DailyGifts : public engine::Service {
 public:
  DailyGifts();

  engine::Signal<> OnRenewed;
  // What could not be collected may still be there: asks until the portal has answered.
  void SeeWhatIsLeft() { m_isInDoubt = true; }

 private:
  engine::Routine Watch();
  engine::Routine Renew();
  // The one that is over first; none if nothing counts down.
  std::optional<liveops::Countdown> Next() const;
  template <class DecisionPoint>
  engine::Routine AskAfterCollecting();

  std::optional<liveops::Countdown> m_next;
  bool m_isInDoubt = false;
};

}  // namespace portal
