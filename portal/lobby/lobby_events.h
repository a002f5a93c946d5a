#pragma once
#include <memory>
#include <string>

#include "content/content_game_config.h"
#include "core/described.h"
#include "core/lobby_events.h"
#include "core/navigation_events.h"
#include "shell/callback.h"
#include "shell/screen_events.h"

// On the UI bus: what the home lobby does, and what it is told.
namespace portal {

namespace liveops_api = quillongames::api::liveops;

using core::OnCustomLobbyClosedEvent;
using core::OnCustomLobbyOpenedEvent;
using core::OnLobbyInitialized;
using shell::OnGenderPopUpClosed;

// A game is about to load, before anything of it is seen. A request that was refused sends nothing.
struct OnGameOpened {
  liveops_api::Game Game;
  std::shared_ptr<const content::ContentGame> ContentGame;
};
// The player is on the way back to the lobby.
struct OnGameClosed {
  liveops_api::Game Game;
  std::shared_ptr<const content::ContentGame> ContentGame;
};
// The player wants to go elsewhere: the open game asks whether to leave, and answers.
struct OnGamePendingActionsExit {
  shell::Callback<bool> confirmExit;
  bool comesBack = false;  // the app only begins anew: most games go on then
};

struct OnGameDownloaded {
  std::shared_ptr<const content::ContentGame> content;
};
struct OnGameDeleted {
  std::shared_ptr<const content::ContentGame> content;
};

struct RegisterForNotifications {};
struct OnInboxMessagesRead {
  int messagesRead = 0;
  FIELDS(messagesRead)
};
struct OnChangeTableRequested {
  std::string groupId;
  FIELDS(groupId)
};

// Where a tile, a button or a category hands the operation that it stands for when it is tapped.
using OnShortcutOperation = shell::Callback<const liveops_api::Operation&>;

}  // namespace portal
