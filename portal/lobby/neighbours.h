#pragma once
#include <memory>
#include <string>

#include "core/described.h"
#include "engine/app.h"
#include "friends/events.h"
#include "quillongames/api/liveops/operation.pb.h"
#include "shell/callback.h"

// What the home lobby has to do with rooms that come later. It and those rooms see one another here only.
namespace portal {

namespace liveops_api = quillongames::api::liveops;
using OpenGamePtr = std::shared_ptr<const liveops_api::OpenGame>;

// On the UI bus: a friend's invitation leads to their table, step by step.
struct OnCheckGameInstalled {
  OpenGamePtr game;
  shell::Callback<bool, float> onResponse;  // whether it is on the device, and its size in megabytes
};
struct OnCheckGameLocked {
  liveops_api::GameType gameType = liveops_api::GAME_TYPE_INVALID;
  std::string internalId;
  shell::Callback<bool> continueJoiningCallback;  // whether the player may go there
};
struct OnCheckPendingActionsToJoinGame {
  shell::Callback<bool> continueJoiningCallback;
  bool comesBack = false;  // see OnGamePendingActionsExit
};
struct OnChangeGameRequested {
  OpenGamePtr changeToGame;
  std::string groupId;
  shell::Callback<float> OnProgressChanged;  // percent
  shell::Callback<> OnGameLoadFinished;      // it is on the device
};
struct OnEnterTableRequested {
  std::string gameId, groupId;
  shell::Callback<> CurrentFriendActivityCleaned;
  FIELDS(gameId, groupId)
};
// A guest wants to do something that takes an account.
struct RegisterUser {};

// On the UI bus: a slot machine has opened for the player.
struct OnMachineUnlocked {
  std::string id;
  liveops_api::GameType type = liveops_api::GAME_TYPE_INVALID;
  FIELDS(id, type)
};

using friends::OnPresenceGameClosed;
using friends::OnPresenceGameOpened;

// The lobby that the table games share.
class ITableGames : public engine::Service {
 public:
  virtual bool Has(liveops_api::GameType type) const = 0;        // the game is built
  virtual bool KeepsSeat(liveops_api::GameType type) const = 0;  // a match may go on there without the player
  virtual bool IsInLobby() const = 0;                            // it is on the screen
  virtual const std::string& CurrentGroupId() const = 0;         // the table that the player is at
  virtual void JoinTableDirectly(const std::string& groupId) = 0;
};

// Whether the top bar's offer has led the player to buy; then it asks for a rating by itself.
class ShopVisit : public engine::Service {
 public:
  bool IsFromOfferButton = false;
};

// What the home lobby hands to the game that it opens.
class GameHandover : public engine::Service {
 public:
  liveops_api::Game OpenedGameData;                   // of a table game
  std::string LoadingMachineName, LoadingBundleName;  // of a video bingo
  std::string MachineThumbnailUrl;                    // of the slot machine that was tapped last
  bool PendingJoinToFriendsRoom = false;              // bingo goes to the friend's room
};

}  // namespace portal
