#include "localportal/tables/hosts.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <algorithm>

#include "localportal/tables/tables.h"
#include "rules/noted.h"

namespace localportal {

std::map<std::string, GameKind>& GameKind::All() {
  static std::map<std::string, GameKind> kinds;  // filled before main
  return kinds;
}

const GameKind* GameKind::Named(const std::string& id) {
  const auto found = All().find(id);
  return found == All().end() ? nullptr : &found->second;
}

const std::vector<Preset>& GameKind::Presets() const {
  if (!m_presets.empty()) return m_presets;
  for (const auto& choice : Offer->All()) {
    Preset preset{Id + ":", choice};
    auto table = Means(choice);
    preset.Seats = table.Seats;
    preset.Access = std::max(int64_t(choice.Bet), table.Access);
    preset.Options = std::move(table.Has);
    std::string name;
    for (const auto& option : Offer->Options) {
      name += (name.empty() ? "" : "-") + choice[option.Id];
      preset.Meta["game_metakey_" + option.Id] = rules::Notes::Of(Id, option.Id, choice[option.Id]);
    }
    if (choice.Bet) {
      name += (name.empty() ? "" : "-") + std::to_string(choice.Bet);
      preset.Meta["game_metakey_bet"] = Offer->RangeOf(choice.Bet);
    }
    preset.Meta["game_metakey_selected_bet"] = std::to_string(choice.Bet);
    std::ranges::replace(name, ' ', '_');
    preset.Id += PresetName ? PresetName(choice) : name;
    preset.Meta["room_id"] = preset.Id;
    m_presets.push_back(std::move(preset));
  }
  return m_presets;
}

const Preset* GameKind::Find(const std::string& preset) const {
  const auto found = std::ranges::find(Presets(), preset, &Preset::Id);
  return found == Presets().end() ? nullptr : &*found;
}

Any AsCall(const Any& move, const std::string& table, const std::string& player) {
  const auto request = Unpacked(move);
  const auto* type = request->GetDescriptor();
  const auto* fields = request->GetReflection();
  fields->SetString(request.get(), type->FindFieldByName("group_id"), table);
  const auto* caller = type->FindFieldByName("player_id");
  fields->SetString(request.get(), caller ? caller : type->FindFieldByName("from_player_id"), player);
  return Packed(*request);
}

Answer<std::string> MoveAt(Portal& portal, const Caller& who, const std::string& table, const std::string& player,
                           const Any& move) {
  const auto at = CalledTable(portal, who, table, player);
  return at.Refused() ? Answer<std::string>(*at.Refused()) : at.Given()->Do(player, move, who.CallId());
}

Answer<Any> SeenAt(Portal& portal, const Caller& who, const std::string& table, const std::string& player) {
  const auto at = CalledTable(portal, who, table, player);
  return at.Refused() ? Answer<Any>(*at.Refused()) : at.Given()->Snapshot(player);
}

Answer<std::string> VoteAt(Portal& portal, const Caller& who, const std::string& table, const std::string& player,
                           bool accepts) {
  const auto at = CalledTable(portal, who, table, player);
  return at.Refused() ? Answer<std::string>(*at.Refused()) : at.Given()->Vote(player, accepts);
}

}  // namespace localportal
