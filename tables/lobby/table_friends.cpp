#include "tables/frame/table_friends.h"
#include "shell/toolkit/player/player_name.h"

#include "friends/presence_session.h"
#include "portal/lobby/game_names.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/group_service.h"

namespace tables {
namespace {

class TableFriends : public ITableFriends {
 public:
  std::vector<OnlineFriend> Online() const override {
    std::vector<OnlineFriend> online;
    for (const auto& one : Get<friends::PresenceSession>().GetOnlineFriends()) {
      if (one.UserAvailability.status() == friends::presence::Availability::STATUS_BUSY) continue;
      const auto& activity = one.UserActivity;
      auto& guest = online.emplace_back(OnlineFriend{one.UserId, shell::PlayerName(one.Username), one.PictureUrl});
      if (!one.IsInGame()) continue;
      liveops_api::Game game;
      game.set_game_type(core::TypeNamed(activity.application_name()));
      game.set_internal_id(activity.application_id());
      guest.Playing = portal::NameOf(game);
      guest.GroupId = activity.group_id();
    }
    return online;
  }

  void InvitePlayerToTable(const std::string& userId, int position, bool isAlly,
                           engine::Reply<engine::Nothing> reply) override {
    const auto& shared = Get<SharedData>();
    friends::OfferedSeat seat{.GameId = shared.GameID(),
                              .GroupId = Get<GroupService>().currentGroupId,
                              .PresetId = shared.PresetId,
                              .GroupPosition = position,
                              .TeamAlly = isAlly};
    if (const auto room = shared.RoomToReturnTo()) {
      seat.RoomName = room->name();
      seat.RoomId = room->id();
      seat.RoomPrivate = room->private_();
    }
    Get<friends::PresenceSession>().InvitePlayerToTable(userId, seat, std::move(reply));
  }
};

const engine::Provides<ITableFriends, TableFriends> providesFriends;

}  // namespace
}  // namespace tables
