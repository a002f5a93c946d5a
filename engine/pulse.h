#pragma once
#include <utility>

namespace engine {

// Whether the other side of a line still lives. It is asked at equal distances, and any word of it is an answer.
class Pulse {
 public:
  explicit Pulse(double distance = 1) : m_distance(distance) {}

  void Hear() { m_isAnswered = true; }
  // Before each question, with the seconds since the last one. False if two in a row have stayed without an answer.
  bool Beats(double seconds) {
    // Whoever stood still could hear nothing: that is no silence of the other side.
    const bool stoodStill = seconds > 2 * m_distance;
    m_unanswered = std::exchange(m_isAnswered, false) || stoodStill ? 0 : m_unanswered + 1;
    return m_unanswered < 2;
  }

 private:
  double m_distance;
  bool m_isAnswered = true;
  int m_unanswered = 0;
};

}  // namespace engine
