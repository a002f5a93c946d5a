// Lets LLVM's libFuzzer look for inputs on which the reader named by VELTRA_READER fails.
#include <QtGui/QGuiApplication>
#include <cstdio>
#include <filesystem>

#include "engine/app.h"
#include "engine/loop.h"
#include "fuzz/reader.h"

namespace {

// Whatever the app reports as a fault is a finding.
void Hear(QtMsgType type, const QMessageLogContext&, const QString& text) {
  if (type != QtCriticalMsg && type != QtFatalMsg) return;
  std::fprintf(stderr, "%s\n", qPrintable(text));
  std::abort();
}

}  // namespace

extern "C" {

const char* __asan_default_options() { return "detect_leaks=0:detect_odr_violation=0"; }

int LLVMFuzzerInitialize(int* count, char*** arguments) {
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
