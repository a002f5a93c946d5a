#pragma once
#include <QtCore/QVariantMap>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "engine/app.h"
#include "engine/latest.h"
#include "tables/frame/facts.h"

namespace tables {

// The bubbles over the seats: for a moment each shows what the game lets somebody say, their chat or their emoji.
class Bubbles : public engine::Piece {
 public:
  explicit Bubbles(std::function<void()> changed) : m_changed(std::move(changed)) {}
  ~Bubbles() { EndLife(); }

  void Say(const std::string& player, const Line& says) { Hang(player, {.Says = says}); }
  // From the table's chat, each line once. What somebody writes goes on in their open bubble.
  void TakeChat(const std::string& sender, const std::string& text, const std::string& id);
  // The player wants to see no more emoji of theirs, or again.
  void ToggleMute(const std::string& player) { m_isMuted[player] = !m_isMuted[player]; }
  void Clear();

  // Adds isMuted, line, chat and feels to what TableSeat.qml reads.
  void ShowAt(QVariantMap& seat, const std::string& player) const;

 private:
  struct Speech {
    Line Says;
    std::string Chat, Emoji;
    engine::Latest Ending;
  };
  void Hang(const std::string& player, Speech speech);
  engine::Routine End(std::string player);
  bool IsMuted(const std::string& player) const { return m_isMuted.contains(player) && m_isMuted.at(player); }

  std::function<void()> m_changed;
  std::map<std::string, Speech> m_speeches;
  std::map<std::string, bool> m_isMuted;
  std::set<std::string> m_heard;  // lines of the chat, by id
};

}  // namespace tables
