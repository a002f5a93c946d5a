#include "bingo/place.h"

#include <utility>

namespace bingo {

using rules::bingo::ToFrame;

std::string Place::Next() {
  if (m_asked || (m_in == m_wanted && !m_isProbing)) return {};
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

void Place::Take(const rules::bingo::Joined& joined) {
  m_in = joined.id;
  m_isChosen = m_asked == Best;
  if (m_isChosen) m_suggested = joined.id;
  if (!std::exchange(m_isProbing, false) && m_asked == m_wanted) m_wanted = joined.id;
  m_asked.reset();
}

void Place::Take(const rules::bingo::Left& left) {
  if (left.id != m_in) return;
  m_before = std::exchange(m_in, {});
  m_asked.reset();
}

void Place::Take(const rules::bingo::Rejected&) {
  const auto refused = std::exchange(m_asked, std::nullopt);
  m_isProbing = false;
  if (!refused || refused != m_wanted) return;  // about something else, or there is a newer wish by now
  m_refused = m_wanted;
  m_wanted = refused == m_before || m_before.empty() ? Lobby : m_before;
  if (refused == m_wanted) m_wanted.clear();  // not even the lobby
}

}  // namespace bingo
