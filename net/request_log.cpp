#include "net/request_log.h"

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/text_format.h>

#include <QtCore/QLoggingCategory>

#include "net/lower.h"
#include "quillongames/api/session/session.pb.h"

namespace net {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::TextFormat;

const QLoggingCategory& Requests() {
  static const QLoggingCategory category("veltra.backend",
                                         qEnvironmentVariableIsSet("VELTRA_LOG") ? QtDebugMsg : QtInfoMsg);
  return category;
}

bool IsSecretName(const std::string& name) {
  std::string plain = Lower(name);
  std::erase(plain, '_');
  for (const char* part : {"password", "token", "secret", "email", "deviceid", "sessionid"})
    if (plain.find(part) != plain.npos) return true;
  return plain == "sid" || plain == "adid" || plain == "uaid";  // a session's, and two more of a device
}

// What is called just "id" is secret if it is a device's or a session's.
bool IsSecret(const FieldDescriptor& field) {
  const auto& owner = *field.containing_type();
  const bool isOfSecret =
      owner.name().ends_with("Device") || owner.file() == quillongames::api::session::Session::descriptor()->file();
  // A guest's name is half of the device's id, and signs in with the other half.
  const bool isGuestsName =
      field.name() == "old_username" || (field.name() == "username" && owner.name() == "LoginUserPassword");
  return (field.name() == "id" && isOfSecret) || isGuestsName || IsSecretName(field.name());
}

// The printer names each field before it writes its value.
class Masking : public TextFormat::FastFieldValuePrinter {
 public:
  void PrintFieldName(const Message& message, int index, int count, const google::protobuf::Reflection* reflection,
                      const FieldDescriptor* field, TextFormat::BaseTextGenerator* generator) const override {
    const bool isMapped = field->containing_type()->options().map_entry();
    m_isKey = isMapped && field->number() == 1;
    m_isMasked = IsSecret(*field) || (isMapped && !m_isKey && m_isSecretKey);  // there the key tells what the value is
    FastFieldValuePrinter::PrintFieldName(message, index, count, reflection, field, generator);
  }
  void PrintString(const std::string& value, TextFormat::BaseTextGenerator* generator) const override {
    if (m_isKey) m_isSecretKey = IsSecretName(value);
    FastFieldValuePrinter::PrintString(m_isMasked && !value.empty() ? "***" : value, generator);
  }
  void PrintBytes(const std::string& value, TextFormat::BaseTextGenerator* generator) const override {
    generator->PrintString("<" + std::to_string(value.size()) + " bytes>");
  }

 private:
  mutable bool m_isMasked = false, m_isKey = false, m_isSecretKey = false;
};

// "/quillongames.api.login.Login/Login" → "Login" and "Login"
std::pair<std::string, std::string> ServiceAndMethod(const std::string& path) {
  const size_t method = path.rfind('/');
  const size_t service = path.rfind('.', method);
  return {path.substr(service + 1, method - service - 1), path.substr(method + 1)};
}

void Write(const char* path, const std::string& before, const std::string& between, const std::string& after) {
  const auto [service, method] = ServiceAndMethod(path);
  qCDebug(Requests, "%s", (before + "[BE." + service + "]" + between + method + after).c_str());
}

}  // namespace

bool RequestLog::IsOn() { return Requests().isDebugEnabled(); }

int RequestLog::Request(const char* path, const Message& request) {
  static int last = 0;
  ++last;
  Write(path, "<color=teal>", " ", " Request #" + std::to_string(last) + ": </color>" + Describe(request));
  return last;
}

void RequestLog::Response(const char* path, int number, const Message& response) {
  Write(path, "<color=green>", " ", " Response #" + std::to_string(number) + ": (OK)</color> " + Describe(response));
}

void RequestLog::Failure(const char* path, int number, const std::string& error) {
  Write(path, "<color=green>", "</color>  <color=green>",
        " Response #" + std::to_string(number) + ": <color=red>(ERROR)</color></color> " + error);
}

void RequestLog::Event(const char* path, const Message& event) {
  const std::string service = ServiceAndMethod(path).first;
  qCDebug(Requests, "%s",
          ("<color=cyan>[BE." + service + "] " + event.GetDescriptor()->name() + " Event: </color>" + Describe(event))
              .c_str());
}

std::string RequestLog::Describe(const Message& message) {
  TextFormat::Printer printer;
  printer.SetSingleLineMode(true);
  printer.SetExpandAny(true);
  printer.SetUseUtf8StringEscaping(true);
  printer.SetDefaultFieldValuePrinter(new Masking);  // which the printer owns
  std::string text;
  printer.PrintToString(message, &text);
  if (text.ends_with(' ')) text.pop_back();
  return text;
}

}  // namespace net
