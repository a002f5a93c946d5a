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
    if (std::exchange(m_isAnswered, false)) {
      m_unanswered = 0;
      m_isForgiven = false;
    } else if (seconds > 2 * m_distance && !m_isForgiven) {
      m_isForgiven = true;  // whoever stood still has not heard the answer yet; it comes before the next question
    } else {
      ++m_unanswered;
    }
    return m_unanswered < 2;
  }

 private:
  double m_distance;
  bool m_isAnswered = true, m_isForgiven = false;
  int m_unanswered = 0;
};

}  // namespace engine
