#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/described.h"

namespace tables {

// What a game's state tells the frame around it. All of it is plain: texts are keys, pictures are names in art/,
// players are their ids. Names, faces and who is away the frame knows by itself.

enum class Side { None, Ally, Rival };

struct SeatFacts {
  std::string Player;     // none: the seat is free
  uint32_t Position = 0;  // as the portal counts, for invitations
  tables::Side Side = Side::None;
  std::string Color;              // of pawns, "#F04A5E"; goes before the side's
  std::optional<int64_t> Points;  // below the name: "38 / 100"
  int64_t Of = 0;
  std::string PointsPicture = "star";
  bool HasWallet = false;  // the chips of my account instead: I play with all of them
  int64_t Won = 0;         // chips, just now
  int Held = -1;           // the number on a card beside the face
  std::string HeldPicture = "card-plain";
  std::string Mark;  // a picture on a disc: the trump's suit, the dealer
  std::string Deed;  // what they did last, on a badge: "POKER_CALL"
  std::string DeedColor;
  bool IsAsleep = false;  // the portal moves for them
  bool HasLeft = false;   // the match: the portal plays on there
  bool IsOut = false;     // plays no more in this match
  bool operator==(const SeatFacts&) const = default;
};

// The positions of all seats, clockwise from mine, or from the first if I only watch.
template <class Seat>
std::vector<int> SeatsAround(const std::map<int, Seat>& places, const std::string& me, int count) {
  int first = 0;
  for (const auto& [position, seat] : places)
    if (seat.Player == me) first = position;
  std::vector<int> around;
  for (int i = 0; i < count; ++i) around.push_back((first + i) % count);
  return around;
}

// Who may move, and for how long. Several can be in turn at once.
struct TurnFacts {
  std::vector<std::string> Players;
  double Seconds = 0;    // 0: there is no clock
  bool MayPass = false;  // nothing is lost by letting it go by: time to bet
  bool operator==(const TurnFacts&) const = default;
};

// The score of a pair, on a board of its own.
struct SideFacts {
  std::vector<std::string> Players;  // ours comes first
  int64_t Points = 0, Of = 0;
  int64_t Rounds = 0, OfRounds = 0;  // won, where points count for one round only
  bool operator==(const SideFacts&) const = default;
};

// Text with its values: {0}, {1} …
struct Line {
  std::string key;
  std::vector<std::string> values = {};
  std::string Player = {};  // whose name goes before them
  bool operator==(const Line&) const = default;
  FIELDS(key, values)
};

// How an event is heard and read, at the moment at which its motion begins.
struct Cue {
  struct Bubble {
    std::string Player;
    Line Says;
  };
  std::string Sound;                 // a clip's name: "flip"
  std::string Call;                  // one that is spoken, after those that are still heard
  std::vector<Bubble> Bubbles;       // over seats
  Line Notice;                       // in the middle of the table
  std::vector<std::string> Shining;  // who has won something: their seats flash
};

// Between two rounds, and after the last one: what stands in the score table.
struct ScoreFacts {
  struct Column {
    std::vector<std::string> Players;  // one or a pair
    std::vector<std::string> Values;   // one for each row, ready to show; the last is the total
    std::vector<std::string> Left;     // pictures of what was left in their hands
    bool IsBest = false, IsOut = false;
    bool operator==(const Column&) const = default;
  };
  Line Title;
  std::vector<std::string> Rows;  // text keys
  std::vector<Column> Columns;
  double After = 1.5;                  // seconds in which the table's last picture is still seen
  double Seconds = 7;                  // then it goes on by itself
  std::optional<int64_t> ReturnPrice;  // I am out, and may buy my way back
  bool operator==(const ScoreFacts&) const = default;
};

// How a match ended for the player.
struct EndFacts {
  std::vector<std::string> Winners;  // one or a pair
  int64_t Prize = 0;                 // what each of them gets
  std::vector<SideFacts> Result;     // the last score, if there is one to tell: ours first
  bool IsInRounds = false;           // that the sides have won; else it is in points
  Line Rule;                         // why, if not the most points have won
  double After = 1.5;                // seconds, as above, if no score table comes first
  bool operator==(const EndFacts&) const = default;
};

}  // namespace tables
