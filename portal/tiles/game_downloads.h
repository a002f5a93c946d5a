#pragma once
#include <map>
#include <memory>
#include <optional>

#include "engine/signal.h"
#include "portal/lobby/game_loader_and_opener.h"

namespace portal {

// The games that are on their way to the device because the player tapped their tile. A download belongs to its game:
// it goes on when the tile is gone, and every tile of the game shows it.
class GameDownloads : public engine::Service {
 public:
  using Game = std::shared_ptr<const content::ContentGame>;
  struct Notice {
    Game Of;
    content::HandlerNotification What;
    bool CanPlay = false;  // it has come, and may open by itself
  };

  // Does nothing if the game is on its way already.
  void Start(const Game& game);
  // Percent; none if the game isn't on its way.
  std::optional<double> ProgressOf(const Game& game) const;
  // Takes the game's data off the device; what it shares with others stays.
  void Remove(const Game& game);

  engine::Signal<const Notice&> OnNotice;

 private:
  void OnDownloadHandler(const Game& game, const content::AssetsContentManagerHandler& handler);
  void OnDownloadCompleted(const Game& game);
  void OnDownloadError(const Game& game);

  GameLoaderAndOpener m_loader;
  std::map<Game, double> m_downloads;
};

}  // namespace portal
