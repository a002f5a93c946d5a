// Lets LLVM's libFuzzer look for inputs on which the reader named by VELTRA_READER fails.
#include <QtGui/QGuiApplication>
#include <cstdio>
#include <filesystem>

#include "engine/app.h"
#include "engine/loop.h"
#include "fuzz/reader.h"

// Runs before there is anything to count with.
#define UNCOUNTED __attribute__((no_sanitize_coverage))

namespace {

constexpr size_t Places = 1 << 16;
uint8_t visits[Places];

// Whatever the app reports as a fault is a finding.
void Hear(QtMsgType type, const QMessageLogContext&, const QString& text) {
  if (type != QtCriticalMsg && type != QtFatalMsg) return;
  std::fprintf(stderr, "%s\n", qPrintable(text));
  std::abort();
}

}  // namespace

extern "C" {

UNCOUNTED const char* __asan_default_options() { return "detect_leaks=0:detect_odr_violation=0"; }
void __sanitizer_cov_8bit_counters_init(uint8_t* start, uint8_t* stop);

// What GCC calls wherever the program goes. libFuzzer's own of that name only refuses GCC.
UNCOUNTED void __sanitizer_cov_trace_pc() {
  const auto place = reinterpret_cast<uintptr_t>(__builtin_return_address(0));
  ++visits[(place ^ place >> 16) % Places];
}
void __sanitizer_cov_trace_cmpf(float, float) {}
void __sanitizer_cov_trace_cmpd(double, double) {}

int LLVMFuzzerInitialize(int* count, char*** arguments) {
  __sanitizer_cov_8bit_counters_init(visits, visits + Places);
  qputenv("QT_QPA_PLATFORM", "offscreen");
  new QGuiApplication(*count, *arguments);  // these three live as long as the process
  qInstallMessageHandler(Hear);
  new engine::Loop(engine::Loop::Pace::Stepped);
  engine::AppOptions options;
  options.DataFolder = std::filesystem::temp_directory_path() / ("veltra-fuzz-" + std::to_string(getpid()));
  options.Sandbox = std::make_shared<engine::Sandbox>();
  std::filesystem::create_directories(options.DataFolder);
  new engine::App(std::move(options));
  return 0;
}

int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const auto& read = Reader::All().at(qEnvironmentVariable("VELTRA_READER").toStdString());
  read({reinterpret_cast<const char*>(data), size});
  engine::Loop::Current().RunPosted();
  return 0;
}

}  // extern "C"
