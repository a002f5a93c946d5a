#pragma once
#include <google/protobuf/message.h>

#include <string>

namespace net {

// Writes down what goes to the backends and what comes back, when somebody wants to read it:
// QT_LOGGING_RULES="veltra.backend.debug=true". Paths are "/package.Service/Method".
class RequestLog {
 public:
  static bool IsOn();

  // Gives the call a number, by which its response is found.
  static int Request(const char* path, const google::protobuf::Message& request);
  static void Response(const char* path, int number, const google::protobuf::Message& response);
  static void Failure(const char* path, int number, const std::string& error);
  static void Event(const char* path, const google::protobuf::Message& event);

  // The message on one line, without whatever opens an account: passwords, tokens, ids of sessions and devices, mail
  // addresses.
  static std::string Describe(const google::protobuf::Message& message);
};

}  // namespace net
