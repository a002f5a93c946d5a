#include <sstream>

#include "bingo/match.h"
#include "bingo/place.h"
#include "fuzz/reader.h"

namespace {

// What the bingo server tells, a message a line.
const Reader bingoServer("bingo", [](const std::string& bytes) {
  bingo::Match match;
  bingo::Place place;
  rules::bingo::Reader<> reader;
  reader.Feed(match);
  reader.Feed(place);
  std::istringstream frames(bytes);
  for (std::string frame; std::getline(frames, frame); place.Next()) reader.Read(frame);
  const rules::bingo::Calls calls(match.Balls);
  for (const auto& card : match.Cards) calls.Missing(card.numbers, match.Goal(), int(match.Balls.size()));
});

}  // namespace
