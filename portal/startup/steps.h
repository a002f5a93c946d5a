#pragma once
#include "core/startup/startup_element.h"
#include "engine/routine.h"

// Start-up steps that need the portal's texts, popups and statistics.
namespace portal {

// The language that the player has chosen, or else the device's.
class Language_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override;
};

// Texts that came after the rooms' own. From here on, whoever asked hears when the language changes.
class LocalizationLoader_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString mobileLocalizationJson MEMBER m_mobileLocalizationJson NOTIFY changed)  // a packed file

 public:
  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override;

 private:
  QString m_mobileLocalizationJson;
};

// Counts the app's starts, and tells the statistics of players who come back after a day, a week, two and a month.
class UpdateClientSessions_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override { UpdateClientSessions(std::move(run)); }

 private:
  engine::Routine UpdateClientSessions(core::StartupRun run);
  void SendRetentionEvents();
};

}  // namespace portal
