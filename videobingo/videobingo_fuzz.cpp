#include "fuzz/reader.h"
#include "videobingo/look.h"
#include "videobingo/match.h"

namespace {

const Reader look("videobingo-look", ReadRecord<videobingo::Look>);

// What the portal tells of a machine and its matches: a byte for the kind, two for the length, and the message.
// Whatever was taken can be shown.
const Reader match("videobingo", [](const std::string& bytes) {
  namespace wire = quillongames::api::videobingo;
  videobingo::Match seen;
  bool isOpen = false, isDealt = false;
  const auto read = []<class Message>(Message message, const std::string& content) {
    message.ParsePartialFromString(content);
    return message;
  };
  for (size_t at = 0; at + 3 <= bytes.size();) {
    const int kind = uint8_t(bytes[at]) % 6;
    const size_t length = uint8_t(bytes[at + 1]) * 256u + uint8_t(bytes[at + 2]);
    const std::string content = bytes.substr(at + 3, length);
    at += 3 + length;
    if (kind == 0) {
      isOpen = seen.Open(read(wire::Machine(), content));
      isDealt = false;
    } else if (kind == 1 && isOpen) {
      isDealt |= seen.Deal(read(wire::Match(), content));
    } else if (isDealt) {
      if (kind == 2) seen.Begin(int64_t(length));
      if (kind == 3) seen.Take(read(wire::PlayMatchResponse(), content));
      if (kind == 4)
        if (const auto place = seen.Offers() ? seen.PlaceFor(length) : std::nullopt)
          seen.Take(read(wire::ExtraBallResponse(), content), *place);
      if (kind == 5) seen.Take(read(wire::CollectResponse(), content));
      while (seen.HasBall()) {
        seen.Release();
        while (const auto gain = seen.Next()) seen.Count(*gain);
      }
      seen.Cards();
      seen.Places(true, true);
      seen.Best();
      seen.Bingo();
      seen.BestNumber();
      seen.IsChanceBig();
      for (const auto& shape : seen.Shapes()) seen.Lacks(shape);
      seen.Settle();
    }
  }
});

}  // namespace
