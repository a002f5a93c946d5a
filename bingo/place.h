#pragma once
#include <optional>
#include <string>

#include "rules/bingo_messages.h"

namespace bingo {

// Which room the player is in, and which they want. After each change somebody sends what Next says: leave, then join.
// A newer wish replaces the older; a refusal leads back to where the player was, else to the lobby.
class Place {
 public:
  using Hears = rules::bingo::Messages<rules::bingo::Joined, rules::bingo::Left, rules::bingo::Rejected>;
  static constexpr const char* Lobby = "137";

  void Want(std::string room) { m_wanted = std::move(room); }
  // Wants whichever room the portal finds best.
  void WantBest() { m_wanted = Best; }
  // Only asks which that is.
  void Probe() { m_isProbing = true; }

  const std::string& In() const { return m_in; }
  const std::string& Wanted() const { return m_wanted; }
  // In a room, and on no way to another.
  bool IsThere() const { return !m_in.empty() && m_in == m_wanted && !m_asked; }
  // Whether the portal chose the room, and not the player.
  bool IsChosen() const { return m_isChosen; }
  bool IsAsking() const { return m_asked.has_value(); }
  const std::string& Suggested() const { return m_suggested; }
  // The room that was wanted last and refused.
  const std::string& Refused() const { return m_refused; }

  // The next message for the portal; empty if there is none, or the last has no answer yet.
  std::string Next();

  void Take(const rules::bingo::Joined& joined);
  void Take(const rules::bingo::Left& left);
  void Take(const rules::bingo::Rejected& refusal);
  // The line has ended. Whoever comes back begins in the lobby.
  void Lose() { *this = {}; }

 private:
  static constexpr const char* Best = "NORMAL";  // as the portal calls this wish

  std::string m_in, m_wanted = Lobby, m_before, m_suggested, m_refused;
  std::optional<std::string> m_asked;  // what the message under way is about
  bool m_isProbing = false, m_isChosen = false;
};

}  // namespace bingo
