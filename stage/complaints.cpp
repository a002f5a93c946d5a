#include "stage/complaints.h"

#include <cstdio>
#include <deque>
#include <mutex>

namespace stage {
namespace {

std::mutex mutex;  // gRPC's and Qt's threads log too
std::vector<std::string> complaints;
std::vector<std::string> expected;
std::deque<std::string> lastWords;
constexpr size_t WordsKept = 12;

bool IsComplaint(QtMsgType type, const QMessageLogContext& context) {
  if (type == QtCriticalMsg || type == QtFatalMsg) return true;
  return type == QtWarningMsg && context.file && QByteArrayView(context.file).contains(".qml");
}

void Hear(QtMsgType type, const QMessageLogContext& context, const QString& text) {
  static const bool isLoud = qEnvironmentVariableIsSet("VELTRA_LOG");
  const std::string line = text.toStdString();
  std::lock_guard lock(mutex);
  if (IsComplaint(type, context)) {
    const auto known = std::find_if(expected.begin(), expected.end(),
                                    [&](const auto& part) { return line.find(part) != std::string::npos; });
    if (known != expected.end())
      expected.erase(known);
    else
      complaints.push_back(context.file ? std::string(context.file) + ":" + std::to_string(context.line) + " " + line
                                        : line);
  } else if (!isLoud) {
    lastWords.push_back(line);
    if (lastWords.size() > WordsKept) lastWords.pop_front();
    return;
  }
  std::fprintf(stderr, "%s\n", line.c_str());
}

}  // namespace

void Complaints::Listen() { qInstallMessageHandler(Hear); }

std::vector<std::string> Complaints::Take() {
  std::lock_guard lock(mutex);
  for (const auto& part : std::exchange(expected, {})) complaints.push_back("Expected, but never heard: " + part);
  return std::exchange(complaints, {});
}

std::vector<std::string> Complaints::LastWords() {
  std::lock_guard lock(mutex);
  const auto words = std::exchange(lastWords, {});
  return {words.begin(), words.end()};
}

void Complaints::Expect(const std::string& part) {
  std::lock_guard lock(mutex);
  expected.push_back(part);
}

}  // namespace stage
