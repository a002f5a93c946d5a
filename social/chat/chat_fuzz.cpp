// Reads what the chat platform answers and pushes.
#include "friends/chat_service.h"
#include "fuzz/reader.h"
#include "net/network.h"
#include "shell/texts/strings.h"
#include "social/chat/social_panel_chat_channel.h"

namespace {

constexpr const char* ChannelId = "rummy:t1";

// Whatever is asked, these bytes are the answer.
struct Parrot : net::Carrier {
  explicit Parrot(std::string bytes) : Says(std::move(bytes)) {}
  std::shared_ptr<Running> Call(Sending, Answered answered) override {
    answered(engine::Result<Bytes>::Success(Says));
    return nullptr;
  }
  std::shared_ptr<Running> Watch(Sending, Receiver) override { return nullptr; }
  bool IsReady() const override { return true; }
  void Connect() override {}

  const std::string Says;
};

const Reader chat("chat", [](const std::string& bytes) {
  auto& app = engine::App::Current();
  for (const auto backend : {net::Backend::Main, net::Backend::Chat})
    app.Get<net::Network>().Connect(backend, std::make_unique<Parrot>(bytes));
  const auto feed = std::make_shared<social::SocialPanelChatChannel>(ChannelId, "Lisboa");
  friends::channel::ConnectResponse pushed;
  if (!pushed.ParseFromString(bytes) || !pushed.has_message()) return;
  pushed.mutable_message()->set_channel_id(ChannelId);
  app.Get<core::F7nBus>().Send(friends::OnMessage{{pushed.message()}});
  for (const auto& line : feed->With({}).Lines) shell::GetPlainText(line.messageText);
});

}  // namespace
