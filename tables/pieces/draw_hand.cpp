#include "tables/pieces/draw_hand.h"

namespace tables {

void DrawHand::Reset(const DrawPoker& fresh) {
  IsTurning = IsCleared = IsPrizeDue = m_isNewDeal = false;
  if (fresh.Dealt.Faces != m_faces) Held = fresh.Dealt.Held;
  m_faces = fresh.Dealt.Faces;
}

void DrawHand::Begin(const Any& event) {
  m_isNewDeal = net::IsFieldOfType<DrawPoker::DealtEvent>(event);
  IsPrizeDue |= net::IsFieldOfType<DrawPoker::DrawnEvent>(event);
  IsTurning |= m_isNewDeal || IsPrizeDue;
}

DrawHand::Flips DrawHand::Show(const DrawPoker& shown) {
  if (std::exchange(m_isNewDeal, false)) {
    IsCleared = false;
    Held = shown.Dealt.Held;
    m_faces = shown.Dealt.Faces;
    IsPrizeDue = !shown.Dealt;  // the golden card: there is nothing to exchange
    return {int(Held.size()), int(Held.any())};
  }
  if (IsPrizeDue && std::exchange(IsCleared, false)) return {ToExchange(), int(shown.Last.Hands.size()) - 1};
  return {};
}

DrawHand::Request DrawHand::Exchange(const DrawPoker& now) const {
  Request request;
  for (const auto& card : now.Holding(Held)) *request.add_cards_to_hold() = card;
  return request;
}

std::vector<HandLook> DrawHand::Looks(const DrawPoker& shown, size_t count) const {
  return LooksOf(IsCleared && !shown.Dealt ? DrawPoker() : shown, Held, count, IsCleared);
}

}  // namespace tables
