#include "bingo/place.h"
#include "rules/refusals.h"

#include <utility>

namespace bingo {

using rules::bingo::ToFrame;

std::string Place::Next() {
  if (m_asked || m_isVisiting || (m_in == m_wanted && !m_isProbing)) return {};
  if (!m_in.empty()) {
    m_asked = m_in;
    return ToFrame(rules::bingo::Leave{m_in});
  }
  if (m_isProbing || m_wanted == Best) {
    m_asked = Best;
    return ToFrame(rules::bingo::QuickJoin{Best});
  }
  if (m_wanted.empty()) return {};
  m_asked = m_wanted;
  return ToFrame(rules::bingo::Join{m_wanted});
}

void Place::EndVisit(bool stays) {
  if (std::exchange(m_isVisiting, false) && stays) m_wanted = m_in;
}

void Place::Take(const rules::bingo::Joined& joined) {
  m_in = joined.id;
  m_isChosen = m_asked == Best;
  if (m_isChosen) m_suggested = joined.id;
  if (std::exchange(m_isProbing, false))
    m_isVisiting = m_isChosen;
  else if (m_asked == m_wanted)
    m_wanted = joined.id;
  m_asked.reset();
}

void Place::Take(const rules::bingo::Left& left) {
  if (left.id != m_in) return;
  m_before = std::exchange(m_in, {});
  m_isVisiting = false;
  m_asked.reset();
}

void Place::Take(const rules::bingo::Rejected& told) {
  using namespace rules::refusals;
  const bool isQuick = m_asked == Best && told.id.find("quickJoin") != std::string::npos;
  if (told.id == m_asked || isQuick || Says(told.reason, RoomIsFull, OnlyForVips)) Refuse(told.reason);
}

void Place::Refuse(const std::string& reason) {
  if (!m_asked) return;
  const std::string refused = *std::exchange(m_asked, std::nullopt);
  if (!m_in.empty()) return m_in.clear();  // who can't leave is not there
  const bool wasProbing = std::exchange(m_isProbing, false);
  if (wasProbing || refused != m_wanted) return;  // nobody waits for it, or there is a newer wish by now
  m_refusal = {refused, reason};
  m_wanted = refused == m_before || m_before.empty() ? Lobby : m_before;
  if (refused == m_wanted) m_wanted.clear();  // not even the lobby
}

}  // namespace bingo
