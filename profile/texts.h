#pragma once
#include <string>

#include "engine/app.h"

namespace profile {

// The app's texts, for the rooms that have no screens. The room that keeps the texts provides it.
class ITexts : public engine::Service {
 public:
  // The text of a key in the player's language; empty if there is none.
  virtual std::string Text(const std::string& key) const = 0;
  // Two letters, in lower case.
  virtual std::string Language() const = 0;
};

}  // namespace profile
