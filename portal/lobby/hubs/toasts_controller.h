#pragma once
#include <functional>
#include <string>

#include "engine/component.h"
#include "engine/latest.h"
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
  // One that tells how far something is: a picture and a bar. At its end the player can claim what there is for it.
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)  // 0 to 1
  Q_PROPERTY(bool canClaim MEMBER m_canClaim NOTIFY changed)
  Q_PROPERTY(bool isCall MEMBER m_isCall NOTIFY changed)
  Q_PROPERTY(bool isBelowBar MEMBER m_isBelowBar NOTIFY changed)  // the balance stays readable

 public:
  static constexpr double SecondsShown = 3.5, SecondsToGo = 0.4;
  static constexpr double SecondsOfCall = 0.8;  // it is told again and again, for as long as it holds

  using Component::Component;
  struct Arguments {
    std::string Text;
    bool IsPositive = true;
    std::string Picture;  // empty: there is no bar
    double Progress = 0;
    std::function<void()> Claimed;
    bool IsCall = false;  // its button, if there is one, leads back to a game: see Summons
  };
  // In the place of whatever is shown.
  static void ShowInstead(const Arguments& toast);
  void Given(const Arguments& toast);
  bool IsCall() const { return m_isCall; }

 private:
  void Awake() override;
  void Start() override { m_showing = Show(); }
  engine::Routine Show();
  engine::Routine Go();

  QString m_text, m_picture;
  double m_progress = 0;
  bool m_isPositive = true, m_isShown = false, m_isBelowBar = false, m_canClaim = false, m_isCall = false;
  std::function<void()> m_claimed;
  engine::Latest m_showing;
};

// One at a time; another that is asked for meanwhile is dropped. Only a call makes room for it, and comes again.
class Toasts : public shell::IToasts {
 public:
  void ShowToast(const std::string& text, bool isPositive) override;
};

}  // namespace portal
