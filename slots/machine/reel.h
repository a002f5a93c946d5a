#pragma once
#include <cstdint>
#include <vector>

namespace slots {

struct ReelSpeed {
  double Gathering = 0.2;  // seconds until it has its speed
  double Cells = 18;       // a second
};

// A reel is an endless tape that runs down behind a window: its strip, again and again. Where it stands at any moment
// follows from when it started and when it was told to stop. The result lies on the tape just where it comes to rest,
// so nothing is exchanged in view, and a strip may be as short as it likes.
class Reel {
 public:
  Reel(std::vector<int> strip, int rows) : m_strip(std::move(strip)), m_rows(rows) {}

  void Start(double now, const ReelSpeed& speed);
  // Begins to slow down at that moment, or when it has gathered speed, over about so many seconds; it runs a little too
  // far and comes back. What it was told before counts no longer, unless it is slowing down already.
  void Stop(double at, double seconds, std::vector<int> result);

  // Shows these at once, at rest. Another number of them makes another window.
  void Show(std::vector<int> symbols);
  // One cell of those that are seen.
  void Change(int row, int symbol);
  // What comes by from the next spin on.
  void SetStrip(std::vector<int> strip) { m_strip = std::move(strip); }

  // How far it has run, in cells: at 7.25, cell 7 has sunk by a quarter below the window's lowest place.
  double PlaceAt(double now) const;
  int SymbolOn(int64_t cell) const;
  std::vector<int> ShownAt(double now) const;  // from the top
  double RestsAt() const { return m_rests; }   // far away while nobody has told it to stop
  double LandsAt() const { return m_lands; }   // the moment that is heard: it has run too far
  bool IsFast(double now) const { return now > m_start && now < m_slows; }
  int Rows() const { return m_rows; }
  const std::vector<int>& Before() const { return m_before.Symbols; }  // what it showed when it started

 private:
  struct Patch {
    int64_t From = 0;
    std::vector<int> Symbols;  // from the top
  };
  double Running(double now) const;

  std::vector<int> m_strip;
  int m_rows;
  double m_start = 0, m_gathered = 0, m_slows = 0, m_lands = 0, m_rests = 0, m_speed = 0;
  double m_from = 0;
  Patch m_before, m_result;
};

}  // namespace slots
