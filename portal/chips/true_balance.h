#pragma once
#include <cstdint>
#include <optional>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/reply.h"
#include "engine/signal.h"
#include "liveops/live_ops_service.h"
#include "portal/chips/purse.h"

namespace portal {

// Sees to it that the player's chips are those of the account. Screens add a prize at once; another window or device
// may win or spend meanwhile.
class TrueBalance : public engine::Service {
 public:
  TrueBalance();

  // Asks live-ops for chips that the player's screen adds by itself, and takes them back if they aren't paid.
  void Claim(const liveops::api::CallbackRequest& request, int64_t chips);
  // A prize was shown, or still is, and the portal has not paid it, as far as this answer tells.
  engine::Routine TakeBack(int64_t chips, liveops::OnSendCallbackResponse answer);
  // Takes chips out of the bar that a screen is about to show, and to add.
  void LeaveOut(int64_t chips);
  // Asks the portal as soon as the lobby is at rest and there is a line.
  void Check();
  // The same in a game, at once.
  void CheckAnywhere();
  // A round that the player has left goes on, and may pay for minutes: looks again and again.
  void Follow() { m_following = CheckForMinutes(); }

  // For the answer of a call that moves chips: if nobody waits for it any more, since the player has left the game, the
  // lobby shows what has become of them.
  template <class T>
  engine::Reply<T> Heed(engine::Reply<T> reply) {
    m_purse.Begin();
    return {this, [this, reply = std::move(reply)](const engine::Result<T>& answer) {
              m_purse.End();
              if (reply.IsGivenUp()) Check();
              reply(answer);
            }};
  }

  engine::Signal<> OnCorrected;

 private:
  engine::Routine Ask();
  engine::Routine CheckForMinutes();
  static bool IsAtRest();
  void Set(int64_t chips);

  Purse& m_purse = Get<Purse>();
  engine::Latest m_asking, m_following;
};

}  // namespace portal
