#pragma once
#include <optional>

#include "engine/app.h"
#include "engine/latest.h"
#include "friends/events.h"

namespace friends {

// What the player's friends see of the player: whether they are here, and what they play. Whatever happens in between,
// the last of it is told in the end.
class OwnPresence : public engine::Piece {
 public:
  static constexpr double ACTIVITY_UPDATE_COOLDOWN_DURATION = 11;
  static constexpr const char* NO_GAME_ACTIVITY_KEY = "VELTRAJUEGOS";

  OwnPresence() { PlayNothing("GroupId"); }

  // Tells everything anew: the portal is listening, and may have forgotten.
  void Begin();
  // Nobody can be told until the next Begin.
  void Lose();
  bool IsTold() const { return m_isListening; }

  // The player has turned to something else, and friends see them offline; or is back.
  void SetAway(bool isAway);

  // Friends of an invisible player see them offline. Kept with the account.
  bool InvisibleMode() const;
  void SetInvisibleMode(bool isInvisible);

  // In a game, and at a table if there is one; without a game, in the portal.
  void Play(const quillongames::api::liveops::Game& game, const std::string& groupId, const std::string& roomName);
  void PlayNothing(const std::string& groupId = NO_GAME_ACTIVITY_KEY);
  bool IsInGame() const { return m_activity.application_id() != NO_GAME_ACTIVITY_KEY; }
  // At once, since whoever follows would find nobody. What Play has said last still holds.
  void Clear();
  const presence::Activity& Activity() const { return m_activity; }

 private:
  void Say();
  void SayAvailability(bool isOnline);
  engine::Routine SayIn(double seconds);
  void Take(presence::Activity activity);

  presence::Activity m_activity;
  bool m_isActivityNew = true;
  double m_activityToldAt = -ACTIVITY_UPDATE_COOLDOWN_DURATION;
  std::optional<bool> m_toldOnline;
  bool m_isListening = false, m_isAsking = false, m_isAway = false;
  int m_begun = 0;
  double m_pause = 1;
  engine::Latest m_waiting;
};

}  // namespace friends
