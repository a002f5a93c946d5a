#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/loop.h"

namespace shell {

// The records that a list shows. It changes while a finger is on its way to one of them, or lies there already; such a
// touch means whoever stood there before, so it counts only for who still does. Whoever moves to where somebody was
// touched waits longer: an impatient finger touches that place again.
//   shell::Listed<Table> m_tables{&Table::Id};  // by what one is known
//   OnSelect("BTN_Join", m_tables, [this](const Table& table) { … });
template <class Record>
class Listed {
 public:
  using KeyOf = std::function<std::string(const Record&)>;
  explicit Listed(KeyOf keyOf) : m_keyOf(std::move(keyOf)) {}

  void Show(std::vector<Record> records) {
    m_records = std::move(records);
    Follow();
  }
  const std::vector<Record>& All() const { return m_records; }

  // Null if the touch was meant for another one, or there is none.
  const Record* Meant(int row, double held = 0) const {
    constexpr double SecondsToAim = 0.4, SecondsOfImpatience = 0.8;
    const auto at = size_t(row);
    if (at >= m_places.size() || at >= m_records.size()) return nullptr;
    const Place& place = m_places[at];
    const double rest = place.FollowsTouched ? SecondsOfImpatience : SecondsToAim;
    place.IsTouched = Now() - place.Since >= rest + held;
    return place.IsTouched ? &m_records[at] : nullptr;
  }

 protected:
  std::vector<Record>& Records() { return m_records; }
  // To be called after each change.
  void Follow() {
    m_places.resize(m_records.size());
    for (size_t row = 0; row < m_records.size(); ++row)
      if (auto key = m_keyOf(m_records[row]); m_places[row].Since < 0 || key != m_places[row].Key)
        m_places[row] = {std::move(key), Now(), m_places[row].IsTouched};
  }

 private:
  static double Now() { return engine::Loop::Current().RealTime(); }

  struct Place {
    std::string Key;
    double Since = -1;
    bool FollowsTouched = false;
    mutable bool IsTouched = false;
  };
  KeyOf m_keyOf;
  std::vector<Record> m_records;
  std::vector<Place> m_places;
};

}  // namespace shell
