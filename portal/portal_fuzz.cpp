#include "fuzz/reader.h"
#include "portal/lobby/the_lobby_provider.h"
#include "portal/startup/force_update_step.h"

namespace {

const Reader forceUpdate("force-update", [](const std::string& bytes) {
  portal::ForceUpdate update;
  if (core::FromJson(bytes, update) && update.HaveCorrectData()) update.IsMetBy("1.2.3");
  ReadRecord<portal::ForceUpdate>(bytes);
});

const Reader lobbyConfiguration("lobby-configuration", ReadRecord<portal::TheLobbyProvider::RemoteConfiguration>);

}  // namespace
