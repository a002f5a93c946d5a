// Prints the tables of ./bench --odds.
#include "odds.h"

#include <array>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <thread>

namespace {

// Each batch has chance of its own, so that the figures are the same on any number of cores.
double BackOf100(const Way& way) {
  std::array<Chips, 64> batches;
  std::atomic<size_t> next = 0;
  const auto play = [&] {
    for (size_t at = next++; at < batches.size(); at = next++) {
      rules::Chance chance(at);
      for (int round = 0; round < way.Rounds; ++round) {
        const Chips chips = way.Round(chance);
        batches[at].Staked += chips.Staked;
        batches[at].Back += chips.Back;
      }
    }
  };
  std::vector<std::jthread> threads(std::thread::hardware_concurrency());
  for (auto& thread : threads) thread = std::jthread(play);
  threads.clear();  // waits for them
  Chips all;
  for (const auto& [staked, back] : batches) all = {all.Staked + staked, all.Back + back};
  return std::round(100 * all.Back / all.Staked);
}

// Returns how many figures lie outside.
int Print(const char* title, const std::vector<Odds>& rows, const std::string& filter) {
  int outside = 0;
  std::printf("%s\n", title);
  for (const auto& row : rows) {
    if (row.What.find(filter) == row.What.npos) continue;
    std::printf("%-40s", row.What.c_str());
    for (const Way* way : {&row.Simple, &row.Best}) {
      if (!way->Round) continue;
      const double back = BackOf100(*way);
      const bool isWithin = back >= way->Least && back <= way->Most;
      outside += !isWithin;
      std::printf("%5.0f  %s %4g to %-7g", back, isWithin ? "within " : "OUTSIDE", way->Least, way->Most);
      std::fflush(stdout);
    }
    std::printf("\n");
  }
  return outside;
}

}  // namespace

int main(int argc, char** argv) {
  const std::string filter = argc > 1 ? argv[1] : "";
  int outside = Print("against the house: back of 100 chips      gold button                 best known way",
                      OddsAgainstTheHouse(), filter);
  outside += Print("\nagainst residents: won of 100 matches     beginner                    sensible player",
                   OddsAgainstResidents(), filter);
  return outside == 0 ? 0 : 1;
}
