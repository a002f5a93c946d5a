// Messages as peers send them, in examples/*.txt: `message | bytes in hex | text format`.
#include <gtest/gtest.h>

#include <google/protobuf/descriptor.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/message_differencer.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <string>

using namespace google::protobuf;

namespace {

// `message | hex | text`, without the blanks around them.
std::array<std::string, 3> Parts(const std::string& line) {
  std::array<std::string, 3> parts;
  std::istringstream in(line);
  std::getline(in >> std::ws, parts[0], '|');
  std::getline(in >> std::ws, parts[1], '|');
  std::getline(in >> std::ws, parts[2]);
  for (auto& part : parts) part.erase(part.find_last_not_of(" \r") + 1);
  return parts;
}

std::string ToHex(const std::string& bytes) {
  static const char digits[] = "0123456789abcdef";
  std::string hex;
  for (const unsigned char byte : bytes) hex.append({digits[byte >> 4], digits[byte & 15]});
  return hex;
}

std::string FromHex(const std::string& hex) {
  std::string bytes;
  for (size_t i = 0; i + 1 < hex.size(); i += 2)
    bytes.push_back(char(std::strtol(hex.substr(i, 2).c_str(), nullptr, 16)));
  return bytes;
}

// Keeps the first error and passes over warnings: a deprecated field may well stand in an example.
struct TextErrors : io::ErrorCollector {
  void AddError(int, int column, const std::string& message) override {
    if (First.empty()) First = "the text cannot be read at its column " + std::to_string(column + 1) + ": " + message;
  }
  std::string First;
};

// What is wrong with an example; empty if nothing is.
std::string Fault(const std::string& line) {
  const auto [name, bytes, text] = Parts(line);
  const auto* type = DescriptorPool::generated_pool()->FindMessageTypeByName(name);
  if (!type) return "no message is called " + name;
  const auto* prototype = MessageFactory::generated_factory()->GetPrototype(type);
  const std::unique_ptr<Message> read(prototype->New()), expected(prototype->New());
  if (!read->ParseFromString(FromHex(bytes))) return "the bytes cannot be decoded";
  TextErrors errors;
  TextFormat::Parser parser;
  parser.RecordErrorsTo(&errors);
  if (!parser.ParseFromString(text, expected.get())) return errors.First;

  if (const auto written = ToHex(read->SerializeAsString()); written != bytes) return "encoded again: " + written;
  read->DiscardUnknownFields();
  if (!util::MessageDifferencer::Equals(*read, *expected)) return "decoded: " + read->ShortDebugString();
  return {};
}

}  // namespace

TEST(Protocol, SpeaksAsItsPeersDo) {
  int count = 0;
  for (const auto& entry : std::filesystem::directory_iterator(PROTO_EXAMPLES)) {
    std::ifstream file(entry.path());
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
      if (line.empty() || line[0] == '#') continue;
      ++count;
      const auto fault = Fault(line);
      if (!fault.empty()) ADD_FAILURE_AT(entry.path().c_str(), number) << fault << "\n  in " << line;
    }
  }
  EXPECT_GT(count, 0);
}
