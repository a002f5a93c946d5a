#pragma once
#include "tables/pieces/draw_poker.h"

namespace tables {

// A hand of draw poker on the screen: which cards its player holds, and how they turn.
class DrawHand {
 public:
  using Request = quillongames::api::jokerpoker::EndPlayRequest;
  // So many cards turn now, in my hand and beside it.
  struct Flips {
    int Mine = 0, Others = 0;
  };

  DrawPoker::Marks Held;
  bool IsTurning = false;   // cards turn one after the other
  bool IsCleared = false;   // what isn't held is turned down: others are on their way
  bool IsPrizeDue = false;  // it is shown when all cards lie open

  // After a snapshot. What the player has chosen holds as long as the cards are the same.
  void Reset(const DrawPoker& fresh);
  // The player has asked for other cards, and is refused.
  void Clear() { IsCleared = IsTurning = true; }
  void Refuse() { IsCleared = IsTurning = false; }
  // What is shown next …
  void Begin(const Any& event);
  // … and is shown now.
  Flips Show(const DrawPoker& shown);

  int ToExchange() const { return int(Held.size() - Held.count()); }
  Request Exchange(const DrawPoker& now) const;
  std::vector<HandLook> Looks(const DrawPoker& shown, size_t count) const;

 private:
  std::vector<std::string> m_faces;  // of the cards that the player chooses from
  bool m_isNewDeal = false;
};

}  // namespace tables
