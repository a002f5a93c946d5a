// Gives the chat's drawer the channels of the chat platform.
#include "social/chat/social_panel_chat_channel.h"
#include "tables/chat/chat_place.h"

namespace social {
namespace {

// Its tables talk on their own streams.
constexpr const char* WithoutChannels = "roulette";

class ChatChannels : public tables::IChatChannels {
 public:
  std::shared_ptr<tables::ChatFeed> OfTable(const std::string& game, const std::string& table) override {
    if (game == WithoutChannels) return nullptr;
    return std::make_shared<SocialPanelChatChannel>(game + ":" + table, std::string());
  }
  std::shared_ptr<tables::ChatFeed> OfRoom(const std::string& game, const std::string& room,
                                           const std::string& name) override {
    if (game == WithoutChannels) return nullptr;
    return std::make_shared<SocialPanelChatChannel>(game + ".ROOM_" + room, name);
  }
  std::string PlayersPage() const override { return "qrc:/rooms/social/chat/ChatPlayers.qml"; }
};

const engine::Provides<tables::IChatChannels, ChatChannels> provides;

}  // namespace
}  // namespace social
