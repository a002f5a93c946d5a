#pragma once
#include <functional>
#include <string>

#include "engine/owner.h"

namespace tables {

// Something that would be lost. Texts are keys; the question may be a text.
struct Loss {
  std::string Title, Question;
  std::string Keep, Lose;  // the verbs on the buttons
};
Loss LossOfFriend(const std::string& name);
// Asks before it is. To keep it is gold, and what a touch beside the question means.
void AskBefore(
    const Loss& loss, engine::Owner* owner, std::function<void()> lose, std::function<void()> keep = [] {});

}  // namespace tables
