#pragma once
#include <google/protobuf/text_format.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "content/content_game_config.h"
#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/device.h"
#include "engine/packed.h"
#include "localportal/http.h"
#include "localportal/liveops/content.h"
#include "portal/events.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/shortcut_component.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/lobby/the_lobby_director.h"
#include "stage/stage.h"

namespace portal {

// A player who starts the whole app on a new device. Live-ops offers the lobby and nothing that opens by itself.
struct LobbyStory : stage::Story {
  LobbyStory() { Offer({"1-lobby"}); }

  // What live-ops has, by the files of the local portal, and an operation for whoever sees the lobby.
  void Offer(const std::vector<std::string>& files, const std::string& operation = {}) {
    std::vector<liveops_api::Liveops> content(files.size() + 1);
    for (size_t i = 0; i < files.size(); ++i)
      google::protobuf::TextFormat::ParseFromString(engine::Packed::Read("liveops/" + files[i] + ".textproto").Data,
                                                    &content[i]);
    if (!operation.empty())
      google::protobuf::TextFormat::ParseFromString("ops { key: 'OnLobby' value { operations { " + operation + " } } }",
                                                    &content.back());
    stage.Portal().Get<localportal::LiveOpsContent>().Set(std::move(content));
  }
  // Starts the app, with a link if there is one, and waits until the lobby has come to rest.
  void Enter(const std::string& link = {}, const std::string& language = "es") {
    stage.Device().Settings["web"] = Web.Address();
    stage.Device().Arguments = {link};
    stage.Restart();
    AtRestart();
    stage.Get<engine::Device>().Pretend([&](auto& facts) { facts.Language = language; });
    stage.Scenes().Window().show();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([] { return TheLobbyDirector::Instance() != nullptr; });
    stage.Run({1.2});
  }

  // Follows a link to a table game, into its lobby.
  void EnterLobbyOf(const std::string& game, const std::string& language = "es") {
    Enter(LinkToGame(game), language);
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
    stage.Run({1});
  }

  // Follows a link to a game that has no lobby of its own, and waits until its cover is gone.
  template <class Controller>
  Controller& EnterGame(const std::string& game, const std::string& language = "es") {
    const std::string link = LinkToGame(game);
    const std::string file = "content/packed/games/" + game + ".json";
    if (link == game) throw std::runtime_error(file + " is missing or unreadable, or GameType lacks its gameType");
    Enter(link, language);
    Controller* controller = nullptr;
    const bool isOpen = stage.RunUntil(
        [&] {
          controller = stage.Scenes().FindComponent<Controller>();
          return controller && controller->property("isOpen").toBool();
        },
        {30});
    if (!isOpen)
      throw std::runtime_error(controller ? game + " has not called TellReady"
                                          : "The scene_name of " + file + " has not opened");
    stage.Run({1});
    return *controller;
  }

  // The app is new, and nothing has begun yet.
  virtual void AtRestart() {}

  static TheLobbyController& TheLobby() { return *TheLobbyController::Instance(); }
  std::vector<ShortcutComponent*> Tiles() {
    return engine::Scenes::AllIn<ShortcutComponent>(stage.Scenes().Named(core::SceneUtils::LobbyScene));
  }
  // A tile's control, by the end of its picture's address.
  std::string Tile(const std::string& picture) {
    for (auto* tile : Tiles())
      if (auto name = tile->Data().Name.toStdString(); name.ends_with(picture)) return name;
    return "no tile with " + picture;
  }
  std::string BingoTile() { return Tile("CategoryBig_Bingo.png"); }
  std::string OthersTile() { return Tile("CategoryBig_Others_{LANG}.png"); }

  // Gives a game a scene, as if it were built.
  content::ContentGame& Build(const std::string& internalId, std::vector<std::string> bundles = {}) {
    for (const auto& game : stage.Get<content::ContentGameConfig>().games) {
      if (game->internalId != internalId) continue;
      game->scene_name = "ProbeScene";
      game->bundles = std::move(bundles);
      return *game;
    }
    throw std::runtime_error("There is no game " + internalId);
  }
  bool IsGameOpen() { return stage.IsOpen("ProbeScene"); }
  template <class Event>
  void Send(const Event& event) {
    stage.Get<core::UiBus>().Send(event);
  }
  // Its scene must have been built.
  void OpenBingo() {
    stage.Click(BingoTile());
    stage.RunUntil([this] { return IsGameOpen(); });
    Send(OnGameReady{GameIds::Bingo});
  }

  localportal::Http& Web = stage.Portal().Get<localportal::Http>();
};

}  // namespace portal
