#pragma once
#include <random>
#include <string>

namespace stage {

// Spoils messages as broken servers and lines do: random bytes, an end too soon, bits that flip, megabytes too much.
class Garbler {
 public:
  explicit Garbler(unsigned seed) : m_dice(seed) {}

  std::string operator()(std::string bytes) {
    switch (Roll(5)) {
      case 0:
        bytes.assign(Roll(200), 0);
        for (char& byte : bytes) byte = char(Roll(256));
        return bytes;
      case 1:
        bytes.resize(bytes.empty() ? 0 : Roll(bytes.size()));
        return bytes;
      case 2:
        return bytes + std::string(Roll(4'000'000), char(Roll(256)));
      default:  // most of these can still be read, and say something else
        for (size_t i = 0; !bytes.empty() && i <= bytes.size() / 50; ++i)
          bytes[Roll(bytes.size())] ^= char(1 << Roll(8));
        return bytes;
    }
  }
  size_t Roll(size_t sides) { return std::uniform_int_distribution<size_t>(0, sides - 1)(m_dice); }

 private:
  std::mt19937 m_dice;
};

}  // namespace stage
