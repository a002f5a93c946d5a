#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/component.h"
#include "engine/control.h"
#include "engine/latest.h"

namespace portal {

// What a game's button shows of the game's data: what there is to download, how far it has come, how it ended, and
// after a long press the offer to remove it. It lies in the button; DownloadTile draws all of it:
//   DownloadTile { download: machine; AssetsContentManagerProgressComponent { id: machine } }
class AssetsContentManagerProgressComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // "ready", "remote" (to be downloaded), "loading", "done", "failed" or "locked".
  Q_PROPERTY(QString status READ Status NOTIFY changed)
  Q_PROPERTY(QString lockedMessage MEMBER m_lockedMessage NOTIFY changed)
  Q_PROPERTY(double size MEMBER m_size NOTIFY changed)          // megabytes; 0 if nobody knows
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)  // 0 to 1
  Q_PROPERTY(bool isNew MEMBER m_isNew NOTIFY changed)
  Q_PROPERTY(bool hasUpdate MEMBER m_hasUpdate NOTIFY changed)
  Q_PROPERTY(bool isRemovable MEMBER m_isRemovable NOTIFY changed)
  Q_PROPERTY(bool isConfirming MEMBER m_isConfirming NOTIFY changed)

 public:
  static constexpr double EndingDuration = 2;  // how long the end of a download is seen

  using Component::Component;

  void SetNew(bool isNew) { Set(m_isNew, isNew); }
  void SetLocked(const std::string& lockedMessage = {});
  void SetUnlocked();
  void SetUpdateAvailable(bool installed, bool hasUpdate);
  // Of a single bundle the portal tells the size itself.
  void SetSize(const std::vector<std::string>& bundleIds, double megabytes);

  void SetProgress(double percent);
  void SetSuccess() { End(Phase::Done); }
  void SetFailed() { End(Phase::Failed); }
  void Unload();  // shows no download any more

  // Asks the player on the button whether to download. After a yes the progress shows.
  void SetConfirmation(std::function<void(bool isConfirmed)> isConfirmed);

  // What the bin does that a long press brings up; without it there is none.
  void SetRemoveDataAction(std::function<void()> action);
  // While the bin is there, the button does nothing else.
  bool IsRemovable() const { return m_isRemovable; }
  void CancelRemoveData() { Set(m_isRemovable, false); }

  QString Status() const;
  // A download runs, or its failure still shows.
  bool IsBusy() const { return m_phase == Phase::Loading || m_phase == Phase::Failed; }

 protected:
  void Awake() override;
  // The control that all this lies in.
  engine::Control* Button() const;

 private:
  enum class Phase { None, Loading, Done, Failed };
  void End(Phase phase);
  engine::Routine UnloadLater();
  void OnHold();
  void OnConfirmed(bool isConfirmed);

  Phase m_phase = Phase::None;
  engine::Latest m_ending;
  std::function<void()> m_removeAction;
  std::function<void(bool)> m_confirmation;
  QString m_lockedMessage;
  double m_size = 0, m_progress = 0;
  bool m_isInstalled = true, m_isLocked = false;
  bool m_isNew = false, m_hasUpdate = false, m_isRemovable = false, m_isConfirming = false;
};

// The same where only a download's progress is told.
using ACMProgressComponent = AssetsContentManagerProgressComponent;

}  // namespace portal
