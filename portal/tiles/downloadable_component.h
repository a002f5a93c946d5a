#pragma once
#include <memory>

#include "engine/signal.h"
#include "portal/tiles/assets_content_manager_progress_component.h"
#include "portal/tiles/game_downloads.h"

namespace portal {

// A tile that stands for a live-ops operation. One that opens a game knows whether the game is on the device: a tap
// downloads what is missing, or hands on.
class DownloadableComponent : public AssetsContentManagerProgressComponent {
  Q_OBJECT
  QML_ANONYMOUS

 public:
  enum class ButtonState { INVALID = 0, DOWNLOADABLE = 1, PLAYABLE = 2, LOCKED = 3 };
  static constexpr int64_t MINIMUM_DISK_SPACE_MB = 200;

  using AssetsContentManagerProgressComponent::AssetsContentManagerProgressComponent;

  void SetOperation(std::shared_ptr<const liveops_api::Operation> operation);
  void SetLocked(bool isLocked);
  ButtonState State() const { return m_state; }

  // The player taps the tile.
  void OnClick();
  // What the tile stands for is wanted now, and is here.
  engine::Signal<> OnButtonClicked;

 protected:
  void Awake() override;

 private:
  void SetButtonState();
  void SetDownloadState();
  void DownloadGame();
  void OnNotice(const GameDownloads::Notice& notice);
  engine::Routine PlayLater();
  void RemoveDownload();

  std::shared_ptr<const liveops_api::Operation> m_operation;
  GameDownloads::Game m_contentGame;  // none if the tile leads elsewhere
  ButtonState m_state = ButtonState::INVALID;
  bool m_isExternallyLocked = false;
  bool m_isOurs = false;  // the download was begun here
  uint64_t m_clickedInFrame = 0;
};

}  // namespace portal
