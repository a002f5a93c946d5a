#pragma once
#include <QtCore/QVariant>

#include "engine/routine.h"
#include "friends/presence_session.h"
#include "tables/service/group_service.h"

namespace social {

// What is played at the seat that a friend keeps free, as tables::TellRules says it.
class SeatRules : public engine::Service {
 public:
  using Invitation = friends::FriendsActivityInvitationModel;
  void Read(const Invitation& invitation, engine::Reply<QVariantList> reply);
  // None if the game has no such preset, or it could not be asked for.
  void GetPresetFromId(const std::string& presetId, const std::string& gameId,
                       engine::Reply<tables::group::Preset> reply);
};

}  // namespace social
