#pragma once
#include "engine/app.h"

namespace portal {

// Decides whether a game may open by itself when its download ends: only one that ran alone while the player did
// nothing else.
class DownloadsTracker : public engine::Service {
 public:
  // Since the lobby was last shown anew.
  bool OpenedNewWindow = false;
  bool GameOpened = false;

  void UpdateDownloads(bool startNew) {
    m_currentDownloads = startNew ? m_currentDownloads + 1 : std::max(0, m_currentDownloads - 1);
    if (m_currentDownloads > 1) m_isMultiDownload = true;
  }
  bool CanPlay() {
    if (m_currentDownloads > 0) return false;
    return !std::exchange(m_isMultiDownload, false) && !OpenedNewWindow && !GameOpened;
  }
  void ResetTracker() {
    OpenedNewWindow = GameOpened = false;
    m_currentDownloads = 0;
  }
  void PopUpReset() { OpenedNewWindow = false; }
  int GetDownloadAmount() const { return m_currentDownloads; }

 private:
  int m_currentDownloads = 0;
  bool m_isMultiDownload = false;
};

}  // namespace portal
