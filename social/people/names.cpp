#include "social/people/names.h"

#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

std::string NameOfRoom(const std::string& id, const std::string& name, std::optional<bool> isPrivate) {
  for (const auto& room : {QString::fromStdString(id), QString::fromStdString(name)}) {
    auto known = shell::MobileLocalization::Get("ROOM_" + room.toUpper().toStdString());
    if (!isPrivate.value_or(room != room.toLower()) && !known.empty()) return known;
  }
  return name;
}

std::string PictureOf(std::string address, std::string_view size) {
  constexpr std::string_view Place = "{size}";
  if (const size_t at = address.find(Place); at != address.npos) address.replace(at, Place.size(), size);
  return address;
}

QVariantMap FaceOf(const friends::Person& person) {
  return {{QStringLiteral("id"), QString::fromStdString(person.UserId)},
          {QStringLiteral("name"), QString::fromStdString(shell::PlayerName(person.UserId, person.Username))},
          {QStringLiteral("avatar"), QString::fromStdString(person.PictureUrl)}};
}

void Tell(const char* key, bool isGood, const std::string& name) { shell::Toast(key, isGood, shell::PlayerName(name)); }

void TrackDeed(const std::string& action) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      action, telemetry::TriggerType::User);
}

}  // namespace social
