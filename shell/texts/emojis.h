#pragma once
#include <array>

namespace shell {

// An emoji that chats offer: its picture in art/, and the character that stands for it in a text.
struct Emoji {
  const char* Name;
  char32_t Letter;
};

// On its way a chat names each by its place in this list: add new ones at the end.
inline constexpr std::array<Emoji, 20> Emojis{
    {{"laugh", 0x1F602}, {"love", 0x1F60D},      {"cool", 0x1F60E},   {"wink", 0x1F609},   {"kiss", 0x1F618},
     {"think", 0x1F914}, {"surprised", 0x1F62E}, {"crying", 0x1F62D}, {"angry", 0x1F621},  {"sleepy", 0x1F634},
     {"thumb", 0x1F44D}, {"clap", 0x1F44F},      {"pray", 0x1F64F},   {"muscle", 0x1F4AA}, {"wave", 0x1F44B},
     {"heart", 0x2764},  {"fire", 0x1F525},      {"clover", 0x1F340}, {"party", 0x1F389},  {"cake", 0x1F382}}};

}  // namespace shell
