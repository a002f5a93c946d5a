#pragma once
#include <string>

#include "engine/app.h"

namespace core {

// The language in which the backend speaks to the player: the chosen one, or else the device's. Two letters.
// The content services provide it.
class ILanguageProviderService : public engine::Service {
 public:
  virtual std::string GetLanguage() const = 0;
};

}  // namespace core
