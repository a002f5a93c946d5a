#include "telemetry/logging/log_message.h"

#include <gmock/gmock.h>

#include "stage/stage.h"

namespace telemetry {
namespace {

STORY(LogMessage, NamesItsCodeAndItsParameters) {
  LogMessage message("no chips");
  EXPECT_THAT(message.MessageWithParameters(),
              testing::MatchesRegex(R"(\[.+\] \[log_message_test\.cpp\(line: [0-9]+\)\] no chips)"));
  message.SetParameters("a", "1");
  message.SetParameters("b", "2");
  EXPECT_EQ(message.MessageWithParameters(), message.Message() + "  || Parameters: a:1, b:2");
}

}  // namespace
}  // namespace telemetry
