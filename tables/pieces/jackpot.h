#pragma once
#include <functional>
#include <string>

#include "core/described.h"
#include "engine/app.h"
#include "engine/latest.h"

namespace tables {

// What players see of a pot: its sum, who had the last one, and for a moment whoever has just won it. JackpotSign.qml
// shows it:
//   m_jackpot.Read("minislot");   … Set(m_pot, shell::ForQml(m_jackpot.Now())) whenever it has changed
class Jackpot : public engine::Piece {
 public:
  struct Seen {
    int64_t amount = 0;
    bool isHot = false;                      // it can be won
    std::string winner, lastWinner, avatar;  // of the last one: their id, name and picture, or nobody
    std::string news;                        // who has just won it, or nobody
    bool isMine = false;                     // … since it was me
    FIELDS(amount, isHot, winner, lastWinner, avatar, news, isMine)
  };

  explicit Jackpot(std::function<void()> changed) : m_changed(std::move(changed)) {}
  ~Jackpot() { EndLife(); }

  const Seen& Now() const { return m_seen; }

  // Asks for this one now, and again and again until it is told to stop.
  void Read(const std::string& id);
  void Stop() { m_reading.Stop(); }
  // What a table tells of it.
  void Take(int64_t amount, bool isHot);
  void TellWinner(const std::string& player);  // whose id may not be known

 private:
  engine::Routine KeepReading(std::string id);
  engine::Routine ShowLast(std::string player);
  engine::Routine ShowNews(std::string player);

  const std::function<void()> m_changed;
  Seen m_seen;
  engine::Latest m_reading, m_naming, m_telling;
};

}  // namespace tables
