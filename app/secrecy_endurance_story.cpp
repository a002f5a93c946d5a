// Nothing that opens an account is ever written down: not in the log, not in a file, not in a crash report.
#include <google/protobuf/any.pb.h>
#include <google/protobuf/descriptor.pb.h>

#include <QtCore/QLoggingCategory>
#include <algorithm>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

#include "core/log_uploader.h"
#include "core/logger.h"
#include "engine/console.h"
#include "engine/doors/crash_reports.h"
#include "engine/doors/push_messages.h"
#include "engine/doors/sign_in.h"
#include "localportal/tracking/logs.h"
#include "net/session_service.h"
#include "social/settings/account_life.h"

using namespace stage::literals;
using google::protobuf::FieldDescriptor, google::protobuf::Message;

namespace {

// Letters and digits only, all small: a guest's name and password are such pieces of the device's id.
std::string Plain(const std::string& text) {
  std::string plain;
  for (const unsigned char letter : text)
    if (std::isalnum(letter)) plain += char(std::tolower(letter));
  return plain;
}

// The secrets that reached the portal, whatever way they took, each with the places where it stood.
class SecretsSeen {
 public:
  explicit SecretsSeen(localportal::Portal& portal) {
    for (const auto& arrival : portal.Arrivals()) {
      for (const auto& [name, value] : arrival.Who.Metadata) Take(name, value);
      ReadMessage(arrival);
    }
    for (const auto& request : portal.Get<localportal::Http>().Requests()) {
      for (const auto* pairs : {&request.Query, &request.Headers})
        for (const auto& [name, value] : *pairs) Take(name, value);
      for (const auto& [name, value] : request.Form()) Take(name, value);
      ReadJson("", nlohmann::json::parse(request.Body, nullptr, false));
    }
  }
  const std::map<std::string, std::string>& All() const { return m_places; }
  bool Has(const std::string& place) const {
    return std::any_of(m_places.begin(), m_places.end(),
                       [&](const auto& seen) { return seen.second.find(place) != std::string::npos; });
  }

 private:
  static constexpr size_t Shortest = 8;  // anything shorter could stand in a log by chance

  void Take(const std::string& place, std::string value) {
    const std::string name = Plain(place);
    const bool isSecret =
        std::ranges::any_of(std::initializer_list<const char*>{"password", "token", "secret", "authorization", "cookie",
                                                               "sessionid", "deviceid", "deviceadid", "deviceuaid"},
                            [&](const char* part) { return name.find(part) != std::string::npos; });
    if (value.starts_with("Bearer ")) value.erase(0, 7);
    if (value = Plain(value); isSecret && value.size() >= Shortest) {
      if (auto& places = m_places[value]; places.find(place) == places.npos) places += place + " ";
    }
  }
  void ReadMessage(const localportal::Arrival& arrival) {
    std::string name = arrival.Who.Path.substr(1);
    std::replace(name.begin(), name.end(), '/', '.');
    const auto* method = google::protobuf::DescriptorPool::generated_pool()->FindMethodByName(name);
    ASSERT_TRUE(method) << name;
    Read(method->input_type(), arrival.Message);
  }
  void Read(const google::protobuf::Descriptor* type, const std::string& bytes) {
    std::unique_ptr<Message> message(google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
    if (message->ParseFromString(bytes)) Read(*message);
  }
  void Read(const Message& message) {
    if (const auto* any = dynamic_cast<const google::protobuf::Any*>(&message)) {
      const std::string& url = any->type_url();
      const auto* type =
          google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(url.substr(url.rfind('/') + 1));
      if (type) Read(type, any->value());
      return;
    }
    const auto* reflection = message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    reflection->ListFields(message, &fields);
    // In a map the key tells what the value is.
    const bool isEntry = message.GetDescriptor()->options().map_entry();
    for (const auto* field : fields) {
      std::string place = field->containing_type()->name() + "." + field->name();
      if (isEntry && field->number() == 2 && fields.front()->type() == FieldDescriptor::TYPE_STRING)
        place = reflection->GetString(message, fields.front());
      const int count = field->is_repeated() ? reflection->FieldSize(message, field) : 1;
      for (int i = 0; i < count; ++i) {
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE)
          Read(field->is_repeated() ? reflection->GetRepeatedMessage(message, field, i)
                                    : reflection->GetMessage(message, field));
        else if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING)
          Take(place, field->is_repeated() ? reflection->GetRepeatedString(message, field, i)
                                           : reflection->GetString(message, field));
      }
    }
  }
  void ReadJson(const std::string& name, const nlohmann::json& json) {
    if (json.is_string()) Take(name, json.get<std::string>());
    if (json.is_structured())
      for (const auto& [key, value] : json.items()) ReadJson(json.is_array() ? name : key, value);
  }

  std::map<std::string, std::string> m_places;
};

struct Secrecy : social::AccountLife, engine::Owner {
  void SetUp() override {
    stage.Device().Settings["push-access-token"] = "01ARZ3NDEKTSV4RRFFQ69G5FAV";
    QLoggingCategory::setFilterRules(QStringLiteral("veltra.*.debug=true"));
    engine::Console::Listen(this, [this](const auto& line) { Write("the console", line.Text); });
  }
  void TearDown() override {
    QLoggingCategory::setFilterRules({});
    AccountLife::TearDown();
  }
  void AtRestart() override {
    stage.Get<engine::PlayPushMessages>().Token = engine::Result<std::string>::Success("address-of-this-device");
    auto& logger = stage.Get<core::LoggerService>();
    logger.Init();
    for (auto* signal :
         {&logger.OnLog, &logger.OnEvent, &logger.OnRequest, &logger.OnResponse, &logger.OnWarning, &logger.OnError})
      signal->Add(this, [this](const core::LogModel& entry) { Write("the log's viewer", entry.ToJson()); });
  }
  void Write(const std::string& where, const std::string& text) { m_written.push_back({where, text}); }
  void ReadCrashReports() {
    for (const auto& call : stage.Get<engine::PlayCrashReports>().Calls()) Write("a crash report", call);
  }
  // What support gets to read.
  void ReadArchives() {
    for (const auto& [archive, bytes] : stage.Portal().Get<localportal::SupportDesk>().Kept())
      for (const auto& [name, text] : localportal::SupportDesk::Unpack(bytes)) Write(archive + ": " + name, text);
  }
  void ReadFiles() {
    for (const auto& file : std::filesystem::recursive_directory_iterator(stage.Device().DataFolder)) {
      if (!file.is_regular_file()) continue;
      std::ifstream stream(file.path(), std::ios::binary);
      Write(file.path().filename(), {std::istreambuf_iterator<char>(stream), {}});
    }
  }
  void ExpectNoneWritten(const SecretsSeen& secrets) {
    for (const auto& [where, text] : m_written) {
      const std::string plain = Plain(text);
      for (const auto& [secret, place] : secrets.All())
        EXPECT_EQ(plain.find(secret), plain.npos) << where << " shows " << place << ":\n" << text.substr(0, 2000);
    }
  }
  size_t LinesWith(const char* part) {
    return std::ranges::count_if(m_written,
                                 [&](const auto& line) { return line.second.find(part) != std::string::npos; });
  }

 private:
  std::vector<std::pair<std::string, std::string>> m_written;
};

}  // namespace

TEST_F(Secrecy, EnduranceOfAWholeAccountLeavesNoSecretBehind) {
  Enter();
  GoTo("BTN_SETTINGS");
  RegisterGuest("ana2024", "Secreto1", "ana@example.com");
  SignOut();
  AskForLetter("ana@example.com");
  ReadCrashReports();
  FollowLetter();
  ChoosePassword("Nuevo1clave");
  GoTo("BTN_SETTINGS");
  GoTo("BTN_LinkFB");
  GoTo("BTN_Close");
  SignOut();
  GoTo("BTN_AlreadyRegistered");
  stage.Type("INP_Username", "ana2024");
  stage.Type("INP_Password", "Nuevo1clave");
  stage.Click("BTN_LoginVeltra");
  WaitForLobby();
  bool isSent = false;
  stage.Get<core::ILogUploader>().SendLog("It doesn't turn", {this, [&](const auto& sent) { isSent = sent.Ok; }});
  stage.RunUntil([&] { return isSent; });
  stage.Settle();
  ReadArchives();
  ReadCrashReports();
  ReadFiles();

  const SecretsSeen secrets(stage.Portal());
  for (const char* place :
       {"LoginDevice.id", "LoginUserPassword.password", "new_password", "ResetPasswordRequest.token",
        "FacebookLink.token", "device_token", "authorization", "x-session-id"})
    EXPECT_TRUE(secrets.Has(place)) << place << " never reached the portal";
  EXPECT_GT(LinesWith("[BE.Login] Login Request"), 3u) << "Neither console nor archive tells what happened";
  ExpectNoneWritten(secrets);
}
