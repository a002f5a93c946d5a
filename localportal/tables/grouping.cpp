// The tables on the wire: to find one, to sit down, to watch, to leave.
#include "localportal/social/presence.h"
#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "quillongames/api/game/settings.rpc.h"
#include "rules/refusals.h"

namespace localportal {
namespace {

using engine::Status;

// Every call about a table names it.
template <class Method>
void OnTable(
    Portal& portal,
    std::function<Answer<typename Method::Response>(Table&, const Account&, const typename Method::Request&)> handler) {
  portal.On<Method>([&portal, handler](const Caller& who,
                                       const typename Method::Request& request) -> Answer<typename Method::Response> {
    const auto table = CalledTable(portal, who, request.group_id(), request.player_id());
    if (table.Refused()) return *table.Refused();
    return handler(*table.Given(), *portal.Get<Accounts>().Of(who), request);
  });
}
// The same for those that only who sits there may make.
template <class Method>
void OnOwnTable(
    Portal& portal,
    std::function<Answer<typename Method::Response>(Table&, const std::string& player, const typename Method::Request&)>
        handler) {
  OnTable<Method>(portal,
                  [handler](Table& table, const Account& who,
                            const typename Method::Request& request) -> Answer<typename Method::Response> {
                    if (table.SeatOf(who.IdText()) == Effects::Nobody)
                      return Refusal{Status::PermissionDenied, "you do not sit here"};
                    return handler(table, who.IdText(), request);
                  });
}

template <class Response>
Response WithGroups(const std::vector<Table*>& tables) {
  Response response;
  for (const auto* table : tables) *response.add_groups() = table->Record();
  return response;
}

std::map<std::string, std::string> MetaOf(const google::protobuf::Map<std::string, std::string>& meta) {
  return {meta.begin(), meta.end()};
}

const Serves grouping([](Portal& portal) {
  auto& tables = portal.Get<Tables>();
  portal.Get<Presence>().AtInvitation([&tables](const Resident& who, const Presence::Invitation& invitation) {
    const auto seat = invitation.meta().find("GroupPosition");
    return tables.SitDown(
        who.Id, invitation.group_id(),
        seat == invitation.meta().end() ? std::nullopt : std::optional(uint32_t(std::atoi(seat->second.c_str()))));
  });
  portal.Get<Presence>().AtInvite([&tables](int64_t sender, int64_t receiver, const Presence::Invitation& invitation) {
    if (auto* table = tables.Find(invitation.group_id()); table && table->Admits(sender)) table->Admit(receiver);
  });
  OnSignedIn<rpc::Grouping::Presets>(portal, [](const Account&, const group::PresetsRequest& request) {
    group::PresetsResponse response;
    if (const auto* kind = GameKind::Named(request.game_id()))
      for (const auto& preset : kind->Presets()) {
        auto& told = *response.add_presets();
        told.set_id(preset.Id);
        told.set_name(preset.Id.substr(preset.Id.find(':') + 1));
        told.mutable_group_options()->set_capacity(uint32_t(preset.Seats));
        *told.mutable_match_options() = preset.Options;
        told.mutable_meta()->insert(preset.Meta.begin(), preset.Meta.end());
      }
    return response;
  });
  OnSignedIn<rpc::Grouping::Create>(
      portal, [&portal](const Account& who, const group::CreateRequest& request) -> Answer<group::CreateResponse> {
        if (!request.player_id().empty() && request.player_id() != who.IdText())
          return Refusal{Status::PermissionDenied, "that is not you"};
        group::GroupOptions options;
        options.set_private_(request.options().private_());
        options.set_language(request.options().language());
        auto meta = MetaOf(request.meta());
        meta.erase("@room_id");  // a table comes into a room by AppendGroup, which looks whether there is one
        auto& all = portal.Get<Tables>();
        if (!all.Open(request.group_id(), request.game_id(), meta, options, who.Id))
          return Refusal{Status::InvalidArgument, "there are no such tables"};
        return group::CreateResponse();
      });
  OnTable<rpc::Grouping::Join>(portal, [](Table& table, const Account& who, const group::JoinRequest& request) {
    return table.Join(who, request.position(), request.strict());
  });
  portal.OnWatch<rpc::Grouping::Watch>(
      [&portal](const Caller& who, const group::WatchRequest& request, PushTo<group::WatchResponse> line) {
        const auto account = portal.Get<Accounts>().Of(who);
        if (!account) return line.End(Status::Unauthenticated, "sign in first");
        auto* table = portal.Get<Tables>().Find(request.group_id());
        if (!table) return line.End(Status::Aborted, "no such table");
        if (!table->Admits(account->Id)) return line.End(Status::PermissionDenied, "this table is private");
        table->Watch(account->IdText(), who.CallId(), line);
      });
  OnTable<rpc::Grouping::Sync>(
      portal, [](Table& table, const Account& who, const group::SyncRequest& request) -> Answer<group::SyncResponse> {
        table.Sync(who.IdText(), request.request_id());
        group::SyncResponse response;
        response.set_request_id(request.request_id());
        return response;
      });
  OnOwnTable<rpc::Grouping::Ready>(portal, [](Table& table, const std::string& player, const group::ReadyRequest&) {
    table.Ready(player);
    group::ReadyResponse response;
    *response.mutable_group() = table.Record();
    return response;
  });
  OnOwnTable<rpc::Grouping::NotReady>(portal,
                                      [](Table& table, const std::string& player, const group::NotReadyRequest&) {
                                        table.Ready(player, false);
                                        return group::NotReadyResponse();
                                      });
  OnTable<rpc::Grouping::Leave>(
      portal, [](Table& table, const Account& who, const group::LeaveRequest&) -> Answer<group::LeaveResponse> {
        if (!table.Leave(who.IdText())) return Refusal{Status::Unavailable, "the seat could not be given up"};
        return group::LeaveResponse();
      });
  portal.On<rpc::Grouping::Conclude>(
      [&portal](const Caller& who, const group::ConcludeRequest& request) -> Answer<group::ConcludeResponse> {
        const auto table = CalledTable(portal, who, request.group_id(), request.player_id());
        if (table.Refused()) return *table.Refused();
        const auto answer = table.Given()->Conclude(portal.Get<Accounts>().Of(who)->IdText(), who.CallId());
        if (answer.Refused()) return *answer.Refused();
        return group::ConcludeResponse();
      });
  OnOwnTable<rpc::Grouping::ChangeMeta>(
      portal,
      [](Table& table, const std::string&,
         const group::ChangeMetaRequest& request) -> Answer<group::ChangeMetaResponse> {
        const bool replaces = request.strategy() == group::ChangeMetaRequest::STRATEGY_REPLACE;
        if (!table.ChangeMeta(MetaOf(request.meta()), replaces))
          return Refusal{Status::ResourceExhausted, "the table's record is full"};
        return group::ChangeMetaResponse();
      });
  OnOwnTable<rpc::Grouping::ChangeOptions>(
      portal,
      [](Table& table, const std::string&,
         const group::ChangeOptionsRequest& request) -> Answer<group::ChangeOptionsResponse> {
        if (std::ranges::any_of(request.options(), &group::ChangeOptionsRequest::Option::private_))
          return Refusal{Status::PermissionDenied, "others may be on their way to it"};
        group::ChangeOptionsResponse response;
        *response.mutable_options() = table.ChangeOptions(request);
        return response;
      });
  OnSignedIn<rpc::Grouping::Locate>(
      portal, [&portal](const Account&, const group::LocateRequest& request) -> Answer<group::LocateResponse> {
        const auto* table = portal.Get<Tables>().Find(request.group_id());
        if (!table) return Refusal{Status::NotFound, rules::refusals::NoSuchTable};
        group::LocateResponse response;
        *response.mutable_group() = table->Record();
        return response;
      });
  OnSignedIn<rpc::Grouping::List>(portal, [&portal](const Account& who, const group::ListRequest& request) {
    return WithGroups<group::ListResponse>(
        portal.Get<Tables>().Search(request.game_id(), MetaOf(request.meta()), who.Id));
  });
});

using quillongames::api::game::ListGroupsRequest;
using quillongames::api::game::ListGroupsResponse;
using quillongames::api::game::MatchmakingRequest;
using quillongames::api::game::MatchmakingResponse;
using quillongames::api::game::SettingsRequest;
using quillongames::api::game::SettingsResponse;

const Serves lobby([](Portal& portal) {
  OnSignedIn<rpc::Lobby::ListGroups>(portal, [&portal](const Account& who, const ListGroupsRequest& request) {
    return WithGroups<ListGroupsResponse>(
        portal.Get<Tables>().Search(request.game_id(), MetaOf(request.meta()), who.Id));
  });
  OnSignedIn<rpc::Lobby::Matchmaking>(
      portal, [&portal](const Account& who, const MatchmakingRequest& request) -> Answer<MatchmakingResponse> {
        const Table* fullest = nullptr;
        for (const auto* table : portal.Get<Tables>().Search(request.game_id(), MetaOf(request.meta()), who.Id))
          if (table->Has().Chosen.Bet <= who.Chips && (!fullest || table->FreeSeats() < fullest->FreeSeats()))
            fullest = table;
        if (!fullest) return Refusal{Status::NotFound, "no table has a free seat"};
        MatchmakingResponse response;
        *response.mutable_group() = fullest->Record();
        return response;
      });
  OnSignedIn<rpc::Settings::Settings>(portal, [&portal](const Account&, const SettingsRequest& request) {
    SettingsResponse response;
    if (const auto* kind = GameKind::Named(request.game_id()))
      for (const auto& preset : kind->Presets()) {
        auto& setting = *response.add_settings();
        setting.set_setting_id(preset.Id);
        const auto card =
            kind->Room ? kind->Room(preset.Chosen) : GameKind::Card{preset.Id.substr(preset.Id.find(':') + 1), {}};
        setting.set_name(card.Name);
        setting.set_description(card.Description);
        setting.set_group_size(kind->Room ? portal.Get<Tables>().PlayersAt(request.game_id(), preset) : preset.Seats);
        setting.set_allow_spectators(true);
        *setting.mutable_configuration() = preset.Options;
      }
    return response;
  });
});

}  // namespace
}  // namespace localportal
