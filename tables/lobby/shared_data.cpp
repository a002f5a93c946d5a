#include "tables/lobby/shared_data.h"

#include <algorithm>

#include "net/session_service.h"
#include "portal/lobby/neighbours.h"

namespace tables {

SharedData::SharedData() {
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    Choices.clear();
    ReturnNowhere();
  });
}

const GameRecord* SharedData::Game() const {
  return GameRecord::Find(Get<portal::GameHandover>().OpenedGameData.game_type());
}

std::string SharedData::GameID() const {
  const auto* game = Game();
  return game ? game->Id : std::string();
}

const quillongames::api::game::group::Preset* SharedData::GetPresetFromId(const std::string& id) const {
  const auto found =
      std::find_if(gamePresets.begin(), gamePresets.end(), [&](const auto& preset) { return preset.id() == id; });
  return found == gamePresets.end() ? nullptr : &*found;
}

}  // namespace tables
