#pragma once
#include <set>
#include <utility>

#include "engine/latest.h"
#include "slots/bar/slots_offer.h"
#include "slots/platform/gift_calls.h"
#include "slots/platform/platform.h"

namespace slots {

// The player is at the slots: in the lobby, at a machine, or on another company's page. As long as the scene lives, the
// portal's bar knows jackpots, and what its buttons open.
class Visit : public engine::Service {
 public:
  Visit();
  void Begin(const engine::Owner* scene);
  // As soon as a machine stands: the bonus of the day, and once for each player what else the platform has to tell. Who
  // leaves before the end sees the rest at the next one.
  void ShowNotices(const engine::Owner* scene) { m_telling = Tell(scene); }

 private:
  void Open(const std::string& button);
  void Sell(const SlotsOffer& offer);
  SlotsOffer OfferIn(const UserNotification& notice) const;
  void TakeOffer(const std::vector<UserNotification>& notices);
  void TellOffer();
  engine::Routine Tell(const engine::Owner* scene, SlotsOffer offer);
  engine::Routine Tell(const engine::Owner* scene);

  engine::Owner::Life m_scene;
  bool m_isHeard = false;
  SlotsOffer m_offer;  // for the bar's button
  engine::Latest m_telling;
  std::string m_noticed;                                 // who has been told all notices
  std::set<std::pair<std::string, std::string>> m_seen;  // by whom, and which picture or offer
};

// The bonus that a timer gives. Whoever asked and got no answer asks for the same one again.
class TimerBonus : public engine::Service {
 public:
  TimerBonus();
  void Collect(engine::Reply<CollectTimerBonus::Answer> reply);

 private:
  engine::Routine Ask(engine::Reply<CollectTimerBonus::Answer> reply);

  engine::Latest m_collecting;
  std::optional<Platform::Wish> m_wish;
  bool m_isAsking = false;
};

}  // namespace slots
