#pragma once
#include <string>

#include "engine/component.h"
#include "shell/neighbours.h"

namespace portal {

// A notice at the screen's upper edge, over whatever is open: how something ended that the player had asked for. It
// goes by itself, and stays while the app starts anew.
class ToastsController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
  Q_PROPERTY(bool isPositive MEMBER m_isPositive NOTIFY changed)
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(bool isBelowBar MEMBER m_isBelowBar NOTIFY changed)  // the balance stays readable

 public:
  static constexpr double SecondsShown = 3.5, SecondsToGo = 0.4;

  using Component::Component;
  struct Arguments {
    std::string Text;
    bool IsPositive = true;
  };
  void Given(const Arguments& toast);

 private:
  void Start() override { Show(); }
  engine::Routine Show();

  QString m_text;
  bool m_isPositive = true, m_isShown = false, m_isBelowBar = false;
};

// One at a time; another that is asked for meanwhile is dropped.
class Toasts : public shell::IToasts {
 public:
  void ShowToast(const std::string& text, bool isPositive) override;
};

}  // namespace portal
