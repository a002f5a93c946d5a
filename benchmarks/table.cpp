#include "table.h"

#include <algorithm>
#include <cstdio>
#include <map>

namespace {

class Collector : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context&) override { return true; }
  void ReportRuns(const std::vector<Run>& runs) override {
    for (const auto& run : runs) {
      if (run.run_type != Run::RT_Iteration) continue;
      if (run.error_occurred) {
        std::fprintf(stderr, "%s: %s\n", run.benchmark_name().c_str(), run.error_message.c_str());
        continue;
      }
      const auto told = run.counters.find("told");
      m_values[run.run_name.function_name].push_back(
          told != run.counters.end() ? double(told->second) : run.real_accumulated_time / double(run.iterations));
    }
  }
  double Median(const std::string& name) {
    auto& values = m_values[name];
    if (values.empty()) return 0;
    const auto middle = values.begin() + long(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
  }

 private:
  std::map<std::string, std::vector<double>> m_values;
};

void Register(const std::string& name, const Row& row, const Row::Measurement& measurement) {
  auto* one = benchmark::RegisterBenchmark(name.c_str(), measurement);
  one->Iterations(row.Times)->Repetitions(row.Runs)->UseRealTime();
}

std::string Shown(double value, bool isMemory) {
  char text[32];
  if (isMemory)
    std::snprintf(text, sizeof text, "%.1f MB", value / 1e6);
  else if (value >= 1)
    std::snprintf(text, sizeof text, "%.2f s", value);
  else if (value >= 1e-3)
    std::snprintf(text, sizeof text, "%.1f ms", value * 1e3);
  else if (value >= 1e-6)
    std::snprintf(text, sizeof text, "%.1f us", value * 1e6);
  else
    std::snprintf(text, sizeof text, "%.0f ns", value * 1e9);
  return text;
}

}  // namespace

int Measure(const std::vector<Row>& rows, const std::string& filter) {
  const auto isWanted = [&](const Row& row) { return row.What.find(filter) != row.What.npos; };
  for (const auto& row : rows) {
    if (!isWanted(row)) continue;
    Register(row.What + " (ours)", row, row.Ours);
    Register(row.What + " (theirs)", row, row.Theirs);
  }
  Collector collector;
  int shortfalls = 0;
  std::printf("%-62s %10s   %-44s %10s %7s\n", "what", "Veltra", "compared with", "", "ratio");
  for (const auto& row : rows) {
    if (!isWanted(row)) continue;
    // Its two sides only, whose runs are shuffled.
    std::string exactly;
    for (const char letter : row.What) exactly += std::isalnum(letter) ? letter : '.';
    benchmark::RunSpecifiedBenchmarks(&collector, "^" + exactly + " .(ours|theirs)");
    const double ours = collector.Median(row.What + " (ours)"), theirs = collector.Median(row.What + " (theirs)");
    const double ratio = theirs > 0 ? ours / theirs : 0;
    const bool isReached = ratio > 0 && ratio <= row.Limit;
    shortfalls += !isReached;
    std::printf("%-62s %10s   %-44s %10s %6.2fx  %s %.2fx\n", row.What.c_str(), Shown(ours, row.IsMemory).c_str(),
                row.With.c_str(), Shown(theirs, row.IsMemory).c_str(), ratio, isReached ? "within" : "ABOVE ",
                row.Limit);
    std::fflush(stdout);
  }
  return shortfalls;
}
