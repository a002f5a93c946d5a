#include "friends/chat_service.h"

#include <QtCore/QRegularExpression>
#include <QtCore/QUuid>
#include <algorithm>

#include "core/lobby_events.h"
#include "friends/own_request.h"
#include "net/send.h"
#include "profile/user_session_data.h"

namespace friends {

using engine::Reply;
using google::protobuf::Empty;

namespace {

// Pauses between the tries, in seconds. What the platform refuses to say is not said again.
constexpr double JOIN_DELAY[] = {1, 1, 2, 3, 5, 0}, PARTICIPANTS_DELAY[] = {1, 1, 2, 3, 5, 0},
                 UPDATE_FEED_DELAY[] = {2, 2, 4, 6, 10, 0};

template <class Method>
void AskChannel(ChatService& service, const char* failure, typename Method::Request request,
                const std::string& channelId, Reply<typename Method::Response> reply,
                net::Retry tries = net::Retry::Growing()) {
  request.set_channel_id(channelId);
  net::Send<Method>(&service, failure, request, net::Metadata::Session(), std::move(reply),
                    {.To = net::Backend::Chat, .Tries = tries});
}

}  // namespace

std::string GetRegexName(const std::string& name) {
  constexpr qsizetype Longest = 50;
  static const QRegularExpression foreign(QStringLiteral("[^\\w\\.@'-]+"),
                                          QRegularExpression::UseUnicodePropertiesOption);
  return QString::fromStdString(name)
      .replace(QLatin1Char(' '), QLatin1Char('-'))
      .remove(foreign)
      .left(Longest)
      .toStdString();
}

ChatService::ChatService() {
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) { StopStreams(); });
}

void ChatService::Connect() {
  if (m_stream.IsWanted()) return;
  m_joined.clear();
  m_connectionId = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
  m_stream.Watch(
      [this] {
        channel::ConnectRequest request;
        request.set_connection_id(m_connectionId);
        request.set_owner_id(OwnId());
        return decltype(m_stream)::Call{request};
      },
      [this](const auto& pushed) { Process(pushed); });
}

void ChatService::StopStreams() { m_stream.Stop(); }

void ChatService::Process(const channel::ConnectResponse& pushed) {
  auto& bus = Get<core::F7nBus>();
  if (pushed.has_state()) {
    KeepLinks(pushed.state());
    bus.Send(OnConnectionState{{pushed.state()}});
  } else if (pushed.has_message()) {
    bus.Send(OnMessage{{pushed.message()}});
  }
}

// After a short outage the platform still knows where the player was; after a long one it has to be told again.
void ChatService::KeepLinks(const channel::ConnectionState& state) {
  const auto tell = [this](const std::string& channelId, bool isLinked) {
    if (const auto joined = m_joined.find(channelId); joined != m_joined.end()) joined->second = isLinked;
  };
  if (state.has_channel_link() && state.channel_link().error().empty()) tell(state.channel_link().channel_id(), true);
  if (state.has_channel_unlink()) tell(state.channel_unlink().channel_id(), false);
  if (!state.has_beacon()) return;
  const auto& known = state.beacon().linked_channels();
  for (auto& [channelId, isLinked] : m_joined) {
    const bool isKnown = std::ranges::find(known, channelId) != known.end();
    if (isLinked && !isKnown) Join(channelId);
    isLinked |= isKnown;  // a Join may overtake the connection
  }
  for (const auto& channelId : known)
    if (!m_joined.contains(channelId)) Leave(channelId);  // that they left, it didn't hear
}

void ChatService::Join(const std::string& channelId, Reply<Empty> reply) {
  Connect();
  m_joined.try_emplace(channelId);
  const auto& name = Get<net::SessionService>().Username();
  channel::JoinRequest request;
  request.set_connection_id(m_connectionId);
  auto& member = *request.mutable_member();
  member.set_id(OwnId());
  member.set_name(GetRegexName(name));
  member.set_nick(name);
  member.set_avatar_url(Get<profile::UserSessionData>().UserAvatar);
  (*member.mutable_meta())["raw_nick"] = name;
  AskChannel<rpc::Channel::Join>(*this, "[ChatService] Error Join: ", request, channelId, std::move(reply),
                                 {JOIN_DELAY, true});
}

void ChatService::Leave(const std::string& channelId, Reply<Empty> reply) {
  m_joined.erase(channelId);
  channel::LeaveRequest request;
  request.set_connection_id(m_connectionId);
  request.set_member_id(OwnId());
  AskChannel<rpc::Channel::Leave>(*this, "[ChatService] Error Leave: ", request, channelId, std::move(reply));
}

void ChatService::Participants(const std::string& channelId, Reply<channel::ParticipantsResponse> reply) {
  AskChannel<rpc::Channel::Participants>(*this, "[ChatService] Error Participants: ", {}, channelId, std::move(reply),
                                         {PARTICIPANTS_DELAY, true});
}

void ChatService::Send(const std::string& channelId, const ChatLine& line, Reply<channel::PostResponse> reply) {
  channel::PostRequest request;
  auto& message = *request.mutable_message();
  message.set_sender(OwnId());
  message.set_body(line.Body);
  message.set_custom_type(line.CustomType);
  (*request.mutable_meta())["nick"] = Get<net::SessionService>().Username();
  if (!line.To.empty()) (*request.mutable_meta())["targetPlayer"] = line.To;
  request.set_channel_id(channelId);
  // The body once more: the request holds a map, whose order varies.
  auto options = net::ByHand("line in " + channelId + ' ' + line.To + ' ' + line.Body, line.Body);
  options.To = net::Backend::Chat;
  net::Send<rpc::Channel::Post>(this, "[ChatService] Error Post: ", request, net::Metadata::Session(), std::move(reply),
                                options);
}

void ChatService::Messages(const std::string& channelId, Reply<channel::MessagesResponse> reply) {
  AskChannel<rpc::Channel::Messages>(*this, "[ChatService] Error Messages: ", {}, channelId, std::move(reply),
                                     {UPDATE_FEED_DELAY, true});
}

}  // namespace friends
