#include "social/friends/seat_rules.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "core/game_names.h"
#include "net/lower.h"
#include "tables/frame/rules_told.h"
#include "tables/lobby/entrance.h"
#include "tables/record/game_record.h"

namespace social {

namespace {

QVariantList RulesIn(const tables::GameRecord& game, const tables::group::Preset& preset) {
  const auto chosen =
      game.Choose ? game.Choose(preset.match_options(), preset.group_options().capacity()) : std::nullopt;
  tables::RoomModel room;
  if (game.ReadRoom) game.ReadRoom(room, preset.match_options());
  const auto bet = preset.meta().find(tables::Entrance::METAKEY_SELECTED_BET);
  return tables::TellRules(chosen.value_or(rules::Choice()),
                           bet == preset.meta().end() ? 0 : std::atoll(bet->second.c_str()), int64_t(room.ChipsAccess));
}

}  // namespace

void SeatRules::Read(const Invitation& invitation, engine::Reply<QVariantList> reply) {
  const auto* game = tables::GameRecord::Find(core::TypeNamed(invitation.GameId));
  if (!game) return reply.Succeed({});
  GetPresetFromId(invitation.GamePresetId, game->Id,
                  {this, [game, reply](const engine::Result<tables::group::Preset>& preset) {
                     reply.Succeed(preset ? RulesIn(*game, preset.Data) : QVariantList());
                   }});
}

void SeatRules::GetPresetFromId(const std::string& presetId, const std::string& gameId,
                                engine::Reply<tables::group::Preset> reply) {
  const auto choose = [presetId, reply](const engine::Result<tables::group::PresetsResponse>& answer) {
    if (!answer) {
      qWarning("[FriendsActivityUtils] GetPresetFromId failed, error: %s", answer.Error.c_str());
      return reply.Fail(answer.Code, answer.Error);
    }
    const auto& presets = answer.Data.presets();
    const auto found = std::ranges::find_if(presets, [&](const auto& one) { return one.id() == presetId; });
    if (found == presets.end()) return reply.Fail(engine::Status::NotFound, "There is no preset " + presetId);
    reply.Succeed(*found);
  };
  Get<tables::GroupService>().Presets(net::Lower(gameId), {this, choose});
}

}  // namespace social
