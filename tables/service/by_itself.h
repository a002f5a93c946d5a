#pragma once
#include <functional>

#include "engine/component.h"
#include "engine/latest.h"

namespace tables {

// On the UI bus: the player wishes to leave the game that is open, and may be asked about it first.
struct OnWishToLeave {};

// A game that stakes by itself, once the player has switched that on. For all of them one rule holds: nothing is staked
// unless the player sees the game and hasn't asked to go. Behind another screen, or a sheet of its own, it waits. It
// ends with the wish to leave, also if they stay after all; when nobody sees the app any more; and when the chips don't
// suffice. Only the player switches it on again.
class ByItself : public engine::Piece {
 public:
  // `switched` is told of each change, whoever made it.
  ByItself(const engine::Component& game, std::function<void()> switched);
  ~ByItself() { EndLife(); }

  bool IsOn() const { return m_isOn; }
  void Switch(bool isOn);

  // Each stake that no touch asks for comes this way: it is played once nothing hides the game, if this is still on
  // then. What is too dear leads to the shop, and chips from there begin nothing. 0: the game looks after that itself.
  engine::Routine Next(int64_t stake, std::function<void()> play, std::function<void()> tooDear = {});
  // News come between two rounds; this ends when the player sees the game again.
  engine::Routine Seen();

 private:
  engine::Routine Go(int64_t stake, std::function<void()> play, std::function<void()> tooDear);

  const engine::Component& m_game;
  const std::function<void()> m_switched;
  engine::Latest m_next;
  bool m_isOn = false;
};

}  // namespace tables
