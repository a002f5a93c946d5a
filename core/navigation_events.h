#pragma once
#include <memory>

namespace quillongames::api::liveops {
class CustomLobby;
}

namespace core {

// On the UI bus, once every scene but the main one is gone: start up again.
struct OnRestartAppEvent {};

// The home lobby shows a custom lobby, or goes back from one.
struct OnCustomLobbyOpenedEvent {
  std::shared_ptr<const quillongames::api::liveops::CustomLobby> Lobby;
};
struct OnCustomLobbyClosedEvent {
  std::shared_ptr<const quillongames::api::liveops::CustomLobby> Lobby;
};

}  // namespace core
