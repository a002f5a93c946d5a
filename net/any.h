#pragma once
#include <google/protobuf/any.pb.h>

#include <optional>
#include <vector>

// Typed records that travel in protobuf's Any: the data of a sign-in, and what streams push.
namespace net {

using google::protobuf::Any;

// Whether the record names exactly this type, in whatever letter case.
bool IsFieldOfType(const Any& field, const google::protobuf::Descriptor& type);

void LogUnreadable(const Any& field);

template <class Message>
bool IsFieldOfType(const Any& field) {
  return IsFieldOfType(field, *Message::descriptor());
}

// None if it is of another type, or cannot be read, which is logged.
template <class Message>
std::optional<Message> ConvertFromAny(const Any& field) {
  if (!IsFieldOfType<Message>(field)) return std::nullopt;
  Message message;
  if (message.ParseFromString(field.value())) return message;
  LogUnreadable(field);
  return std::nullopt;
}

// All records of a type, in their order.
template <class Message, class List>
std::vector<Message> GetAnyField(const List& fields) {
  std::vector<Message> found;
  for (const Any& field : fields)
    if (auto message = ConvertFromAny<Message>(field)) found.push_back(*std::move(message));
  return found;
}

// The last record of a type; an empty one if there is none.
template <class Message, class List>
Message GetField(const List& fields) {
  auto found = GetAnyField<Message>(fields);
  return found.empty() ? Message() : std::move(found.back());
}

}  // namespace net
