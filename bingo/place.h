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

  struct Refusal {
    std::string Room, Reason;
  };

  void Want(std::string room) {
    m_wanted = std::move(room);
    m_isProbing = m_isVisiting = false;
  }
  // Wants whichever room the portal finds best.
  void WantBest() { Want(Best); }
  // Only asks which that is, unless the player wants somewhere by now. The portal answers by letting them in: they look
  // around, and EndVisit says whether they stay.
  void Probe() { m_isProbing = m_wanted == Lobby; }
  bool IsVisiting() const { return m_isVisiting; }
  void EndVisit(bool stays);

  const std::string& In() const { return m_in; }
  const std::string& Wanted() const { return m_wanted; }
  // In a room, and on no way to another.
  bool IsThere() const { return !m_in.empty() && m_in == m_wanted && !m_asked && !m_isProbing; }
  // Whether the portal chose the room, and not the player.
  bool IsChosen() const { return m_isChosen; }
  bool IsAsking() const { return m_asked.has_value(); }
  const std::string& Suggested() const { return m_suggested; }
  // The wanted room that was refused just now, once.
  std::optional<Refusal> TakeRefusal() { return std::exchange(m_refusal, std::nullopt); }

  // The next message for the portal; empty if there is none, or the last has no answer yet.
  std::string Next();

  void Take(const rules::bingo::Joined& joined);
  void Take(const rules::bingo::Left& left);
  // Other wishes are refused in the same words: only what concerns the way is taken.
  void Take(const rules::bingo::Rejected& told);
  // The last message stays without an answer.
  void GiveUp() { Refuse("no answer"); }
  // The line has ended. Whoever comes back begins in the lobby.
  void Lose() { *this = {}; }

 private:
  static constexpr const char* Best = "NORMAL";  // as the portal calls this wish

  void Refuse(const std::string& reason);

  std::string m_in, m_wanted = Lobby, m_before, m_suggested;
  std::optional<std::string> m_asked;  // what the message under way is about
  std::optional<Refusal> m_refusal;
  bool m_isProbing = false, m_isVisiting = false, m_isChosen = false;
};

}  // namespace bingo
