#pragma once
#include <map>
#include <string>

#include "chat/api/channel/v1/channel.rpc.h"
#include "core/event_bus.h"
#include "net/watched_stream.h"

namespace friends {

namespace channel = chat::api::channel::v1;

using OnJoinResponse = engine::Result<google::protobuf::Empty>;
using OnLeaveResponse = engine::Result<google::protobuf::Empty>;
using OnParticipantsResponse = engine::Result<channel::ParticipantsResponse>;
using OnSendResponse = engine::Result<channel::PostResponse>;
using OnMessagesResponse = engine::Result<channel::MessagesResponse>;

// On the "f7n" bus: what happens in the channels that the player has joined, and to the connection.
struct OnMessage : core::GrpcEvent<channel::Message> {};
struct OnConnectionState : core::GrpcEvent<channel::ConnectionState> {};

// A name as the platform takes it: "Red Fox!" is "Red-Fox" there.
std::string GetRegexName(const std::string& name);

// A line of chat.
struct ChatLine {
  std::string Body;
  std::string To = {};          // the only player who may read it; empty for all
  std::string CustomType = {};  // "admin", "mute", "spectator", "spectatorJoined" or nothing
};

// The chat platform's channels. A room's is named "rummy.ROOM_7", a table's "rummy:01HX…". One connection carries them
// all; it opens with the first Join, comes back by itself, and ends with the player's session. Its outages are told on
// the "f7n" bus, as the stream "Chat".
class ChatService : public engine::Service {
 public:
  ChatService();

  void Join(const std::string& channelId, engine::Reply<google::protobuf::Empty> reply = {});
  void Leave(const std::string& channelId, engine::Reply<google::protobuf::Empty> reply = {});
  void Participants(const std::string& channelId, engine::Reply<channel::ParticipantsResponse> reply);
  // It shows in the channel when the platform sends it back.
  void Send(const std::string& channelId, const ChatLine& line, engine::Reply<channel::PostResponse> reply = {});
  // What was said last, the oldest first.
  void Messages(const std::string& channelId, engine::Reply<channel::MessagesResponse> reply);

  // For whoever wants to know sooner whether the platform is there.
  void Connect();
  bool IsConnected() const { return m_stream.IsOpen(); }
  void StopStreams();

 private:
  void Process(const channel::ConnectResponse& pushed);
  void KeepLinks(const channel::ConnectionState& state);

  std::string m_connectionId;
  std::map<std::string, bool> m_joined;  // the channels, and whether the platform has said that the player is there
  net::WatchedStream<rpc::Channel::Connect> m_stream{
      {.To = net::Backend::Chat, .LostAfter = 0, .Polls = 0, .Tell = net::SendsAllFor("Chat")}};
};

}  // namespace friends
