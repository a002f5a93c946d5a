#pragma once
#include <QtCore/QString>
#include <optional>
#include <string>

#include "engine/component.h"
#include "engine/latest.h"

namespace shell {

// A word about what went wrong, which goes by itself. ErrorBanner shows it; put both in a screen that needs them.
class ErrorMessageManager : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(int fadeDuration READ FadeDuration CONSTANT)  // milliseconds

 public:
  using Component::Component;

  // A message takes the place of one that is still there.
  void ShowErrorMessage(const std::string& text);
  static constexpr int FadeDuration() { return 300; }

 private:
  engine::Routine Play();

  QString m_text;
  bool m_isShown = false;
  engine::Latest m_playing;
};

}  // namespace shell
