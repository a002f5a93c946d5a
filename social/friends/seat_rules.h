#pragma once
#include <QtCore/QVariant>

#include "engine/routine.h"
#include "friends/presence_session.h"
#include "tables/service/group_service.h"

namespace social {

// What is played at the seat that a friend keeps free: {sign, name, text} for players, bet, mode and goal, ready to be
// shown. Only what is known is there.
class SeatRules : public engine::Service {
 public:
  using Invitation = friends::FriendsActivityInvitationModel;
  void Read(const Invitation& invitation, engine::Reply<QVariantList> reply);
  // Whether whoever has read them knows what the seat costs.
  static bool TellPrice(const QVariantList& rules);
  // None if the game has no such preset, or it could not be asked for.
  void GetPresetFromId(const std::string& presetId, const std::string& gameId,
                       engine::Reply<tables::group::Preset> reply);
};

}  // namespace social
