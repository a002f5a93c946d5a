#pragma once
#include <functional>
#include <string>

#include "engine/component.h"

namespace core {

// The base of the ways to sign in without a screen. The start-up's sign-in asks them one after the other.
class AutoLoginStartupElement : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of automatic sign-ins")

 public:
  enum class AutoLoginResult {
    None = 0,  // not the way this account signs in
    Success = 1,
    Error = 2,
    Crytical = 3,
    ResetPassword = 4
  };
  struct Ended {
    AutoLoginResult Result = AutoLoginResult::None;
    std::string Error;
  };
  using Component::Component;

  // Answers once with how it ended.
  virtual void Initialize(engine::Reply<Ended> callback) = 0;
};

}  // namespace core
