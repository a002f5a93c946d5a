#pragma once
#include <functional>
#include <string>

#include "engine/app.h"

namespace profile {

// What the portal's public web site tells of a player. For screens that have nothing better to show: the profile
// service knows more.
class PublicPage : public engine::Service {
 public:
  // Reads the player's page, one for each language, and then calls back, whatever came of it.
  void LoadFakeData(engine::Owner* owner, std::function<void()> isFinished, const std::string& username,
                    const std::string& locale);
  // What was read last; empty if nothing was found.
  std::string Reputation() const;
  std::string Description() const;

  // The site of a language; the first one for any that has none.
  static int GetLocaleIdx(const std::string& locale);
};

}  // namespace profile
