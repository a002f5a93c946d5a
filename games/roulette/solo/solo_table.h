#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace roulette {

// The numbers that a chip covers, sorted.
using Numbers = std::vector<int>;
// Three places more than among others: the first numbers together with the zero.
const std::vector<Numbers>& SoloSpots();

// Alone against the wheel, for chips that stay on the device.
class SoloTable {
 public:
  static constexpr int64_t MostOnSpot = 200'000, MostInAll = 5'000'000;
  static constexpr int PatientSpins = 2;  // without a chip, before it asks whether anybody is there
  struct Chip {
    Numbers On;
    int64_t Value = 0;
  };
  struct Result {
    int64_t Won = 0, Net = 0;  // with and without what was staked
  };

  explicit SoloTable(int64_t chips = 0) : m_chips(chips) {}

  // False, and nothing changes, if the chips are too few or more than may lie there.
  bool Lay(const Numbers& on, int64_t value);
  bool TakeTop(const Numbers& on);
  void Clear();
  // Lays the last bet that was spun again, in place of all that lies. False if the chips are too few for it.
  bool Repeat();
  bool CanRepeat() const { return !m_last.empty(); }

  // No more bets: remembers them.
  void Close();
  Result Pay(int number);
  // The next round; an empty board.
  void Open() { m_stacks.clear(); }

  int64_t Chips() const { return m_chips; }  // in the hand
  int64_t Staked() const;
  // The chips on a place, the lowest first.
  std::vector<int64_t> On(const Numbers& on) const;
  bool IsEmpty() const { return m_stacks.empty(); }
  bool IsAnybodyThere() const { return m_idleSpins < PatientSpins; }
  void ComeBack() { m_idleSpins = 0; }

  static const std::vector<int64_t>& Values();
  // A high stack turns into fewer chips as soon as some of them make up a bigger one.
  static std::vector<int64_t> Exchanged(std::vector<int64_t> stack);

 private:
  std::map<Numbers, std::vector<int64_t>> m_stacks;
  std::vector<Chip> m_last;
  int64_t m_chips = 0;
  int m_idleSpins = 0;
};

}  // namespace roulette
