#include "tables/popups/loss.h"

#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"

namespace tables {

using shell::operator""_text;

Loss LossOfFriend(const std::string& name) {
  return {.Title = "LOBBY_REMOVE_FRIEND"_text,
          .Question = shell::MobileLocalization::Get("FRIEND_REMOVE_CONFIRM"_text, shell::PlayerName(name)),
          .Keep = "FRIEND_KEEP"_text,
          .Lose = "FRIEND_LOSE"_text};
}

void AskBefore(const Loss& loss, engine::Owner* owner, std::function<void()> lose, std::function<void()> keep) {
  shell::Ask({.title = loss.Title,
              .description = loss.Question,
              .decline = loss.Lose,
              .success = loss.Keep,
              .DeclineAction = {owner, std::move(lose)},
              .SuccessAction = {owner, keep},
              .BackgroundCloseAction = {owner, keep}});
}

}  // namespace tables
