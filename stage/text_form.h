#pragma once
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <string>

namespace stage {

// A message as protobuf writes it: `From<Match>("turn: 'ana'")`.
template <class Message>
Message From(const std::string& text) {
  Message message;
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
  return message;
}

}  // namespace stage
