#pragma once
#include <string>

namespace quillongames::api::liveops {
enum GameType : int;
}

namespace shell {

// The advice that a game gives while it loads. A tip is nothing but a text: TIP_SLOTS_1, TIP_VIDEO_BINGO_2 …, by
// the game type's name in the protocol.
struct LoadingTipData {
  // Empty if there is none for this type.
  static std::string GetRandomTip(quillongames::api::liveops::GameType type);
};

}  // namespace shell
