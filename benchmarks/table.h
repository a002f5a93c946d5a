#pragma once
#include <benchmark/benchmark.h>

#include <functional>
#include <string>
#include <vector>

// One line of the table: two measurements that run in turns, so that a busy machine slows both, and what the ratio of
// their medians may be.
struct Row {
  using Measurement = std::function<void(benchmark::State&)>;

  std::string What, With;
  double Limit = 1;
  Measurement Ours, Theirs;
  int Runs = 1;       // of each side
  int64_t Times = 1;  // in each run; what is shown is for one
  bool IsMemory = false;
};

// A measurement of something else than its own time tells it here: bytes, or seconds.
inline void Tell(benchmark::State& state, double value) { state.counters["told"] = value; }

// Measures the rows with the filter in their name and prints the table. Returns how many figures fall short.
int Measure(const std::vector<Row>& rows, const std::string& filter);

// The rows of one subject each.
std::vector<Row> CallRows();
std::vector<Row> BusRows();
std::vector<Row> ListRows();
std::vector<Row> ProcessRows();
