#include "tables/service/group_service.h"

#include "core/configuration/remote_config_service.h"
#include "net/session_service.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "tables/service/raises.h"

namespace tables {

using engine::Nothing;
using engine::Reply;
using engine::Result;

namespace {

const Raises<OnCreatedEvent, OnJoinedEvent, OnLeftEvent, OnReadiedEvent, OnOptionsChangedEvent,
             OnGhostinessChangedEvent, OnBecameConcludableEvent, OnConcludedEvent, OnChatMessageReceived>
    events;

template <class Event>
void Send(const Event& event) {
  engine::App::Current().Get<core::F7nBus>().Send(event);
}

template <class Response>
Result<Nothing> WithoutData(const Result<Response>& answer) {
  return answer ? Result<Nothing>::Success({}) : Result<Nothing>::Failure(answer);
}

}  // namespace

GroupService::GroupService()
    : m_table({.Heard = [this](const Any& event) { TakePushed(event); },
               .Asking = [](int attempt) { Send(OnAttemptingSyncEvent{attempt}); },
               .Stream = {.Lost = net::Sends(OnConnectionLostEvent()),
                          .Reconnecting = net::Sends(OnReconnectingEvent()),
                          .Reconnected = net::Sends(OnReconnectedEvent()),
                          .Terminated = [this] {
                            Send(OnGroupTerminatedEvent{m_table.IsOpenElsewhere(), m_table.IsOver()});
                          }}}) {
  Get<core::F7nBus>().On<core::OnRemoteConfigFetched>(this, [this](const auto&) { ReadTimeoutIntervals(); });
  ReadTimeoutIntervals();
}

void GroupService::ReadTimeoutIntervals() {
  const auto told =
      Get<core::RemoteConfigService>().GetConfig(SYNC_TIMEOUT_INTERVALS_CONFIG_KEY, SyncTimeoutIntervalsConfig());
  if (told.enabled) SetTimeoutIntervals(told.intervals);
}

void GroupService::SetTimeoutIntervals(std::vector<double> seconds) {
  std::erase_if(seconds, [](double wait) { return !(wait > 0); });  // a table would be given up before it can answer
  if (!seconds.empty()) m_table.Waits = std::move(seconds);
}

// ---- Calls

template <class Method>
void GroupService::Call(typename Method::Request request, Reply<typename Method::Response> reply,
                        net::CallOptions options) {
  if (request.group_id().empty()) request.set_group_id(currentGroupId);
  if constexpr (requires { request.player_id(); })
    if (request.player_id().empty()) request.set_player_id(Get<net::SessionService>().UserId());
  Get<net::Network>().Call<Method>(request, net::Metadata::Sharded(request.group_id()), std::move(reply), options);
}

template <class Method>
void GroupService::Tell(typename Method::Request request, Reply<Nothing> reply, net::CallOptions options) {
  Call<Method>(std::move(request),
               {this, [reply = std::move(reply)](const auto& answer) { reply(WithoutData(answer)); }}, options);
}

void GroupService::Create(group::CreateRequest request, Reply<group::CreateResponse> reply) {
  const std::string table = m_wanted = request.group_id();
  Call<rpc::Grouping::Create>(std::move(request), {this, [this, table, reply = std::move(reply)](const auto& answer) {
                                                     if (answer && m_wanted == table) currentGroupId = table;
                                                     reply(answer);
                                                   }});
}

void GroupService::Join(group::JoinRequest request, Reply<group::JoinResponse> reply) {
  const std::string table = m_wanted = request.group_id();
  Call<rpc::Grouping::Join>(std::move(request), {this, [this, table, reply = std::move(reply)](const auto& answer) {
                                                   const bool isHere = answer && m_wanted == table;
                                                   if (isHere) SetGroup(answer.Data.group());
                                                   reply(answer);
                                                   if (isHere) TellChange();
                                                 }});
}

void GroupService::Leave(group::LeaveRequest request, Reply<group::LeaveResponse> reply) {
  const std::string table = request.group_id().empty() ? currentGroupId : request.group_id();
  if (m_wanted == table) m_wanted.clear();
  request.set_group_id(table);
  m_leaving.insert(table);
  const auto left = [this, table, reply = std::move(reply)](const auto& answer) {
    m_leaving.extract(table);
    const bool wasHere = answer && currentGroupId == table;
    if (wasHere) currentGroupId.clear();
    reply(answer);
    if (wasHere) Send(OnClientDisconnectedFromGroupEvent());
  };
  Call<rpc::Grouping::Leave>(std::move(request), {this, left}, {.Tries = net::Retry::WithPause()});
}

void GroupService::Ready(Reply<Nothing> reply) {
  const std::string table = currentGroupId;
  const auto ready = [this, table, changes = m_changes, reply = std::move(reply)](const auto& answer) {
    const bool isHere = answer && currentGroupId == table;
    // The record is older than the events that came before it.
    if (isHere && answer.Data.has_group() && changes == m_changes) SetGroup(answer.Data.group());
    reply(WithoutData(answer));
    if (!isHere) return;
    IsGroupTerminated = false;
    TellChange();
    Send(OnClientConnectedWithGroupEvent{table});
  };
  Call<rpc::Grouping::Ready>({}, {this, ready});
}
void GroupService::NotReady(Reply<Nothing> reply) { Tell<rpc::Grouping::NotReady>({}, std::move(reply)); }

void GroupService::Conclude(const std::string& groupId, Reply<Nothing> reply) {
  group::ConcludeRequest request;
  request.set_group_id(groupId);
  Tell<rpc::Grouping::Conclude>(std::move(request), std::move(reply), {.Tries = net::Retry::WithPause()});
}

void GroupService::ChangeOptions(group::ChangeOptionsRequest request, Reply<group::ChangeOptionsResponse> reply) {
  Call<rpc::Grouping::ChangeOptions>(std::move(request), std::move(reply));
}
void GroupService::ChangeMeta(group::ChangeMetaRequest request, Reply<group::ChangeMetaResponse> reply) {
  Call<rpc::Grouping::ChangeMeta>(std::move(request), std::move(reply));
}

void GroupService::Presets(const std::string& gameId, Reply<group::PresetsResponse> reply) {
  group::PresetsRequest request;
  request.set_player_id(Get<net::SessionService>().UserId());
  request.set_game_id(gameId);
  Get<net::Network>().Call<rpc::Grouping::Presets>(request, net::Metadata::RandomlySharded(), std::move(reply));
}

void GroupService::Locate(const std::string& groupId, Reply<group::LocateResponse> reply) {
  group::LocateRequest request;
  request.set_group_id(groupId);
  Call<rpc::Grouping::Locate>(std::move(request), std::move(reply));
}

void GroupService::LocateCurrent(const std::string& groupId, Reply<group::LocateResponse> reply,
                                 net::CallOptions options) {
  group::LocateRequest request;
  request.set_group_id(groupId);
  m_wanted = groupId;
  const auto located = [this, groupId, reply = std::move(reply)](const Result<group::LocateResponse>& answer) {
    if (answer && m_wanted == groupId) SetGroup(answer.Data.group());
    reply(answer);
    if (answer) Send(OnGroupDataChangedEvent{answer.Data.group()});
  };
  Call<rpc::Grouping::Locate>(std::move(request), {this, located}, options);
}

void GroupService::SendMessage(chat::SendMessageRequest request, Reply<chat::SendMessageResponse> reply) {
  if (request.group_id().empty()) request.set_group_id(currentGroupId);
  const auto options =
      net::ByHand("line at " + request.group_id() + ' ' + request.user().id() + ' ' + request.content());
  Get<net::Network>().Call<rpc::GroupChat::SendMessage>(request, net::Metadata::Sharded(request.group_id()),
                                                        std::move(reply), options);
}

void GroupService::Say(const std::string& content, Reply<chat::SendMessageResponse> reply) {
  chat::SendMessageRequest request;
  request.set_content(content);
  request.set_sender(Get<net::SessionService>().UserId());
  request.mutable_group();
  SendMessage(std::move(request), std::move(reply));
}

void GroupService::Take(const std::string& groupId) { m_wanted = currentGroupId = groupId; }

// ---- The stream

void GroupService::Watch(const std::string& groupId, Reply<Nothing> reply) {
  const bool isAnother = m_table.Id() != groupId;
  m_table.Watch(groupId, Get<net::SessionService>().UserId(), std::move(reply));
  if (isAnother) Send(OnClientDisconnectedFromGroupEvent());
}

void GroupService::Sync(Reply<SyncData> reply) {
  m_table.Sync({this, [this, reply = std::move(reply)](const Result<SyncData>& answer) {
                  if (answer && answer.Data.Group.id() == currentGroupId) m_roster.Record = answer.Data.Group;
                  reply(answer);
                }});
}

void GroupService::TakePushed(const Any& event) {
  if (net::IsFieldOfType<group::TerminatedEvent>(event)) {
    IsGroupTerminated = true;
    if (Heard) Heard(event);
    Send(OnTerminatedEvent{{net::ConvertFromAny<group::TerminatedEvent>(event).value_or(group::TerminatedEvent())}});
    return Send(OnClientDisconnectedFromGroupEvent());
  }
  // Who leaves stays in the record until all have heard of it: the chat still looks up their name.
  const auto left = net::ConvertFromAny<group::LeftEvent>(event);
  const bool isHeld = currentGroup.id() == m_table.Id();
  bool hasJoined = false;
  if (!left && isHeld)
    Roster::Pushed::Read(event, [&](const auto& one) {
      m_roster.Take(one);
      hasJoined = std::is_same_v<decltype(one), const group::JoinedEvent&>;
    });
  ++m_changes;
  if (Heard) Heard(event);
  if (hasJoined) TellChange();
  Routes::Follow(event);
  if (!left) return;
  if (isHeld && m_roster.Remove(left->player_id())) TellChange();
  if (left->player_id() == Get<net::SessionService>().UserId()) Send(OnClientDisconnectedFromGroupEvent());
}

void GroupService::SetGroup(const group::Group& record) {
  m_roster.Record = record;
  currentGroupId = record.id();
  IsGroupTerminated = false;
}

void GroupService::TellChange() { Send(OnGroupDataChangedEvent{currentGroup}); }

}  // namespace tables
