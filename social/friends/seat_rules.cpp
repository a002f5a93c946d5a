#include "social/friends/seat_rules.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "core/game_names.h"
#include "net/lower.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "tables/record/game_record.h"

namespace social {

using shell::operator""_text;

namespace {

constexpr const char *BetOfPreset = "game_metakey_selected_bet", *Chips = "chip-gold";

QVariantList RulesIn(const tables::GameRecord& game, const tables::group::Preset& preset) {
  QVariantList rules;
  const auto add = [&](const char* sign, const char* name, const std::string& text) {
    if (!text.empty())
      rules.append(QVariantMap{{QStringLiteral("sign"), QString::fromLatin1(sign)},
                               {QStringLiteral("name"), QString::fromLatin1(name)},
                               {QStringLiteral("text"), QString::fromStdString(text)}});
  };
  const auto chosen =
      game.Choose ? game.Choose(preset.match_options(), preset.group_options().capacity()) : std::nullopt;
  const auto option = [&](const char* id) {
    return chosen ? shell::MobileLocalization::GetOrText((*chosen)[id]) : std::string();
  };
  add("users", "RULE_PLAYERS"_text, option("players"));
  tables::RoomModel room;
  if (game.ReadRoom) game.ReadRoom(room, preset.match_options());
  const auto bet = preset.meta().find(BetOfPreset);
  if (const int64_t chips = bet == preset.meta().end() ? 0 : std::atoll(bet->second.c_str()); chips > 0)
    add(Chips, "RULE_BET"_text, shell::ToQuantityFormatString(chips));
  else if (room.ChipsAccess > 0)
    add(Chips, "SEAT_CHIPS"_text, shell::MobileLocalization::Get("SEAT_CHIPS_LEAST"_text, room.ChipsAccess));
  add("cards", "RULE_MODE"_text, option("mode"));
  add("flag-checkered", "RULE_GOAL"_text, option("points"));
  add("flag-checkered", "OPTION_ROUNDS"_text, option("rounds"));
  return rules;
}

}  // namespace

bool SeatRules::TellPrice(const QVariantList& rules) {
  return std::ranges::any_of(
      rules, [](const QVariant& rule) { return rule.toMap()[QStringLiteral("sign")] == QLatin1String(Chips); });
}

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
