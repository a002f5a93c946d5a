#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "rules/chance.h"
#include "rules/described.h"

namespace rules::slots {

using Grid = std::vector<std::vector<int>>;  // symbols by reel, from the top

// A series of free spins, kept from one to the next.
struct Series {
  int64_t Left = 0;
  int64_t LineBet = 0, Won = 0;  // whoever pays keeps them here
  int64_t Played = 0;
  int32_t Becomes = 0;                     // what the changing symbol shows instead
  std::vector<std::vector<int32_t>> Held;  // the pearl that holds a cell, by reel and row; 0 where none does
  FIELDS(Left, LineBet, Won, Played, Becomes, Held)

  bool IsFull(size_t reel) const;  // of held pearls: it turns no longer
};

// What a spin has brought, in bets of one line: whoever pays it knows how much that was.
struct Outcome {
  struct Line {
    int Number = 0;  // from 1
    int Length = 0;  // cells alike, from the left
    int Pays = 0;
  };
  struct Copy {  // a wild that spreads: its cell, and the row of another one on its reel
    int Reel = 0, From = 0, To = 0;
  };
  struct Block {  // reels from the left that show one symbol in all their cells
    int Symbol = 0, Width = 0, Height = 0;
  };
  Grid Shown;  // as the reels stop
  std::vector<Copy> Copies;
  std::vector<Line> Lines;
  std::vector<Block> Blocks;
  int Scatters = 0, FreeSpins = 0;
  bool IsBonusWon = false;  // so many bonus symbols: the prize wheel turns, or the picking game opens
  std::vector<int> Wheel;   // its slices, in whole stakes
  int Slice = -1;           // where it stops; none if it does not turn
  int Collected = 0;        // symbols for the jackpots
  int PearlsPay = 0;        // at the end of a series
  int64_t Pays = 0;         // all of it together
};

// A slot machine. All of it is data: a new one needs no code.
struct Machine {
  struct Layout {
    Grid Reels;             // their strips, which go round
    std::vector<int> Rows;  // cells seen of each
  };
  struct Pearl {
    int Symbol = 0, Pays = 0, Often = 1;
  };
  struct Jackpot {
    std::string Name;
    int64_t FromBet = 0;  // the least whole stake that feeds it
    int Collectables = 0;
  };
  Layout Paid, Free;
  int Wild = 0, Scatter = 0, Bonus = 0;      // symbols; 0 if there is no such
  bool Spreads = false;                      // a wild fills its reel
  Grid Lines;                                // the row on each reel, from 0
  std::map<int, std::vector<int>> LinePays;  // by symbol, for 1, 2, 3 … alike
  std::map<int, int> CountsAs;               // parts of something tall, and what they are worth
  std::vector<int> FreeSpins;                // for 1, 2, 3 … scatters anywhere,
  int MoreFreeSpins = 0;                     // and by chance up to so many more

  int BonusFrom = 0;       // so many bonus symbols anywhere open the wheel, or the picking game
  std::vector<int> Wheel;  // its slices pay so many times the whole stake
  struct {
    int Slice = -1, Pays = 0, OneIn = 1;
  } Golden;           // one in so many wheels has this slice instead
  Grid Picks;         // the picking game: for each level what lies in its boxes, in bets of one line
  int PicksEach = 0;  // boxes that may be opened on a level

  // In free spins only:
  int Changing = 0;            // a symbol that becomes one of these for the whole series
  std::vector<int> ChangesTo;  //
  int TurnsWild = 0;           // another one that counts as wild
  bool Grows = false;          // blocks of one symbol are told
  std::vector<Pearl> Pearls;   // hold their cells to the end, and pay then

  int Collects = 0;  // the symbol that jackpots wait for, in paid spins
  std::vector<Jackpot> Jackpots;

  // A free one if there are any left.
  Outcome Spin(Chance& chance, Series& series) const;
  Outcome Spin(Chance& chance) const;
  Series Begin(int64_t freeSpins, Chance& chance) const;
  const Layout& LayoutFor(const Series& series) const { return series.Left ? Free : Paid; }
  // What a symbol is worth on a line.
  int Meaning(int symbol, bool isFree) const;

 private:
  void Hold(Outcome& outcome, Series& series, Chance& chance) const;
  Outcome::Line WinOn(const Grid& seen, size_t line) const;
};

}  // namespace rules::slots
