#include "net/groups.h"

#include "net/any.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/group/group.rpc.h"

namespace net {

using namespace quillongames::api::game::group;

namespace {

template <class Event>
bool NamesAnother(const google::protobuf::Any& any, const std::string& groupId) {
  const auto event = ConvertFromAny<Event>(any);
  if (!event) return false;
  if constexpr (requires { event->group_id(); })
    return event->group_id() != groupId;
  else
    return event->group().id() != groupId;
}

template <class... Events>
bool AnyNamesAnother(const google::protobuf::Any& any, const std::string& groupId) {
  return (NamesAnother<Events>(any, groupId) || ...);
}

bool IsGhost(const Group& group, const std::string& userId) {
  const auto& members = group.members();
  return std::any_of(members.begin(), members.end(),
                     [&](const Member& member) { return member.player().id() == userId && member.ghost(); });
}

}  // namespace

bool IsEventOfGroup(const google::protobuf::Any& event, const std::string& groupId) {
  return !AnyNamesAnother<SyncEvent, TerminatedEvent, CreatedEvent, JoinedEvent, ReadiedEvent, OptionsChangedEvent,
                          GhostinessChangedEvent, BecameConcludableEvent, ConcludedEvent, LeftEvent, Beacon>(event,
                                                                                                             groupId);
}

void IsGroupTerminated(const std::string& groupId, engine::Reply<bool> reply) {
  auto& app = engine::App::Current();
  LocateRequest request;
  request.set_group_id(groupId);
  app.Get<Network>().Call<rpc::Grouping::Locate>(
      request, Metadata::Sharded(groupId), {&app.Get<Network>(), [reply](const engine::Result<LocateResponse>& answer) {
                                              const auto& userId =
                                                  engine::App::Current().Get<SessionService>().UserId();
                                              reply.Succeed(!answer || IsGhost(answer.Data.group(), userId));
                                            }});
}

}  // namespace net
