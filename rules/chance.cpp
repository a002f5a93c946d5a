#include "rules/chance.h"

namespace rules {

uint64_t Chance::Next() {  // SplitMix64
  uint64_t z = (m_state += 0x9E3779B97F4A7C15u);
  z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
  z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
  return z ^ (z >> 31);
}

int Chance::Below(int end) {
  const uint64_t fair = UINT64_MAX - UINT64_MAX % uint64_t(end);
  uint64_t next = Next();
  while (next >= fair) next = Next();
  return int(next % uint64_t(end));
}

double Chance::Between(double least, double most) { return least + (most - least) * double(Next() >> 11) * 0x1p-53; }

}  // namespace rules
