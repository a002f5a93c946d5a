#pragma once
#include <array>

namespace shell {

// An emoji that chats offer: its picture in art/, and the character that stands for it in a text.
struct Emoji {
  const char* Name;
  char32_t Letter;
};

// On its way a chat names each by its place in this list: add new ones at the end.
inline constexpr std::array<Emoji, 40> Emojis{
    {{"laugh", 0x1F602},     {"love", 0x1F60D},         {"cool", 0x1F60E},       {"wink", 0x1F609},
     {"kiss", 0x1F618},      {"think", 0x1F914},        {"surprised", 0x1F62E},  {"crying", 0x1F62D},
     {"angry", 0x1F621},     {"sleepy", 0x1F634},       {"thumb", 0x1F44D},      {"clap", 0x1F44F},
     {"pray", 0x1F64F},      {"muscle", 0x1F4AA},       {"wave", 0x1F44B},       {"heart", 0x2764},
     {"fire", 0x1F525},      {"clover", 0x1F340},       {"party", 0x1F389},      {"cake", 0x1F382},
     {"smile", 0x1F642},     {"grin", 0x1F603},         {"frown", 0x1F641},      {"neutral", 0x1F610},
     {"upset", 0x1F616},     {"astonished", 0x1F632},   {"pleading", 0x1F97A},   {"sad", 0x1F622},
     {"cheeky", 0x1F61C},    {"devil", 0x1F608},        {"thumb-down", 0x1F44E}, {"sick", 0x1F922},
     {"star", 0x2B50},       {"broken-heart", 0x1F494}, {"lips", 0x1F48B},       {"coffee", 0x2615},
     {"forbidden", 0x1F6AB}, {"rose", 0x1F339},         {"snail", 0x1F40C},      {"alarm", 0x23F0}}};

}  // namespace shell
