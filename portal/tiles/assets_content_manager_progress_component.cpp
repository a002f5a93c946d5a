#include "portal/tiles/assets_content_manager_progress_component.h"

#include "content/assets_content_manager.h"
#include "engine/pointer.h"
#include "engine/system.h"
#include "shell/sound/sound_service.h"

namespace portal {

void AssetsContentManagerProgressComponent::Awake() {
  const auto* button = Button();
  if (!button) return;
  const auto name = button->objectName().toStdString();
  On(name + "_Hold", [this] { OnHold(); });
  On(name + "_Remove", [this] {
    CancelRemoveData();
    m_removeAction();
  });
  On(name + "_Accept", [this] { OnConfirmed(true); });
  On(name + "_Close", [this] { OnConfirmed(false); });
  // A touch anywhere else takes the bin away.
  Get<engine::Pointer>().OnPress(this, [this, button](QPointF at) {
    if (!m_isRemovable) return;
    const auto* touched = engine::Pointer::ItemAt(at);
    if (touched != button && !button->isAncestorOf(touched)) CancelRemoveData();
  });
}

engine::Control* AssetsContentManagerProgressComponent::Button() const {
  for (auto* around = Holder(); around; around = around->parentItem())
    if (auto* control = qobject_cast<engine::Control*>(around)) return control;
  return nullptr;
}

QString AssetsContentManagerProgressComponent::Status() const {
  if (m_isLocked) return QStringLiteral("locked");
  switch (m_phase) {
    case Phase::Loading:
      return QStringLiteral("loading");
    case Phase::Done:
      return QStringLiteral("done");
    case Phase::Failed:
      return QStringLiteral("failed");
    case Phase::None:
      break;
  }
  return m_isInstalled && !m_hasUpdate ? QStringLiteral("ready") : QStringLiteral("remote");
}

void AssetsContentManagerProgressComponent::SetLocked(const std::string& lockedMessage) {
  CancelRemoveData();
  m_isLocked = true;
  m_lockedMessage = QString::fromStdString(lockedMessage);
  Q_EMIT changed();
}

void AssetsContentManagerProgressComponent::SetUnlocked() {
  m_lockedMessage.clear();
  Set(m_isLocked, false);
}

void AssetsContentManagerProgressComponent::SetUpdateAvailable(bool installed, bool hasUpdate) {
  CancelRemoveData();
  m_isInstalled = installed;
  m_hasUpdate = hasUpdate;
  Q_EMIT changed();
}

void AssetsContentManagerProgressComponent::SetSize(const std::vector<std::string>& bundleIds, double megabytes) {
  Set(m_size, megabytes);
  if (bundleIds.size() != 1) return;
  Get<content::AssetsContentManager>().GetFileSize(bundleIds.front(), content::AssetSizeFormat::Mb,
                                                   {this, [this](const engine::Result<int64_t>& size) {
                                                      if (size) Set(m_size, double(size.Data));
                                                    }});
}

void AssetsContentManagerProgressComponent::SetProgress(double percent) {
  m_ending.Stop();
  CancelRemoveData();
  m_phase = Phase::Loading;
  m_progress = percent / 100;
  Q_EMIT changed();
}

void AssetsContentManagerProgressComponent::End(Phase phase) {
  m_ending.Stop();
  Set(m_phase, phase);
  m_ending = UnloadLater();
}

engine::Routine AssetsContentManagerProgressComponent::UnloadLater() {
  co_await engine::Seconds(EndingDuration);
  Unload();
}

void AssetsContentManagerProgressComponent::Unload() { Set(m_phase, Phase::None); }

void AssetsContentManagerProgressComponent::SetConfirmation(std::function<void(bool)> isConfirmed) {
  m_confirmation = std::move(isConfirmed);
  Set(m_isConfirming, true);
}

void AssetsContentManagerProgressComponent::OnConfirmed(bool isConfirmed) {
  Set(m_isConfirming, false);
  if (isConfirmed) SetProgress(0);
  if (const auto answer = std::exchange(m_confirmation, {})) answer(isConfirmed);
}

void AssetsContentManagerProgressComponent::SetRemoveDataAction(std::function<void()> action) {
  m_removeAction = std::move(action);
  CancelRemoveData();
}

void AssetsContentManagerProgressComponent::OnHold() {
  if (!m_removeAction || m_isRemovable || Status() != u"ready") return;
  Get<engine::System>().Vibrate();
  Get<shell::SoundService>().Play(shell::ClipType::BUTTON_DISABLED);
  Set(m_isRemovable, true);
}

}  // namespace portal
