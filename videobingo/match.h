#pragma once
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/described.h"
#include "quillongames/api/videobingo/video_bingo.pb.h"
#include "rules/videobingo.h"

namespace videobingo {

namespace wire = quillongames::api::videobingo;

// What the player sees of a match. An answer comes whole, and is seen ball by ball; each tells then what it brings.
class Match {
 public:
  static constexpr size_t MostCards = 4, MostCells = 64, MostPlaces = 10;  // that can be shown
  static constexpr int64_t BigChance = 25;                                 // in bets of one card

  struct Shape {
    std::string name;
    int64_t pays = 0;           // times the bet
    int lines = 0;              // whole rows, if it is nothing else
    int rows = 0, columns = 0;  // of the card
    bool isBingo = false, isBonus = false;
    std::vector<int> cells;  // in the order in which a line runs through them
    FIELDS(name, pays, lines, rows, columns, isBingo, isBonus, cells)
    rules::videobingo::Cells Cells = 0;
    std::vector<std::vector<int>> Runs;  // lines through them; none for a whole card
  };

  // How things look now.
  struct CellLook {
    uint32_t n = 0;
    std::string look;  // "", "hit", "won"
    bool star = false;
    int64_t brings = 0;  // what its number would bring
    bool isBig = false, isBonus = false;
    FIELDS(n, look, star, brings, isBig, isBonus)
  };
  struct LineLook {
    std::vector<int> cells;
    std::string name;
    FIELDS(cells, name)
  };
  struct PrizeLook {
    Shape shape;
    int64_t sum = 0;
    FIELDS(shape, sum)
  };
  struct CardLook {
    int columns = 0;
    std::vector<CellLook> cells;
    std::vector<LineLook> lines;
    std::optional<PrizeLook> prize;
    int64_t won = 0;
    bool isOut = false, shines = false;
    FIELDS(columns, cells, lines, prize, won, isOut, shines)
  };
  struct Place {
    std::string look;  // "", "buy", "free", "ball", "missed", "shut"
    uint32_t number = 0;
    FIELDS(look, number)
  };
  struct Chance {
    Shape shape;
    int card = 0, lack = 0;
    uint32_t number = 0;
    int64_t brings = 0;
    FIELDS(shape, card, lack, number, brings)
  };
  struct Bar {
    bool isThere = false;  // a machine without one has no marked cells either
    int size = 10, filled = 0;
    int64_t prize = 0;
    FIELDS(isThere, size, filled, prize)
  };

  // What a ball brings, one after the other.
  struct Gain {
    enum class Is { Star, Wheel, Pattern, Records } What = Is::Star;
    size_t Card = 0;
    Shape Pattern;
    int64_t Chips = 0;
    std::vector<int64_t> Prizes;  // of a wheel or a picking game
    size_t Index = 0;             // where the wheel stops, or how many may be picked
  };

  // False if it can't be shown.
  bool Open(const wire::Machine& machine);
  bool Deal(const wire::Match& match);

  // A card that is out costs nothing and wins nothing. One always stays in.
  void Turn(size_t card);
  std::vector<uint32_t> CardsIn() const;

  void Begin(int64_t bet);  // on each card; clears what the last match has left
  void Take(const wire::PlayMatchResponse& told);
  // A past match with its own cards. False if they can't be shown.
  bool Repeat(const wire::SyncResponse& told);
  void Take(const wire::ExtraBallResponse& told, size_t place);
  void Take(const wire::CollectResponse& told);

  bool HasBall() const { return !m_waiting.empty(); }
  uint32_t NextBall() const { return m_waiting.front(); }
  void Release();
  std::optional<Gain> Next();
  // It was shown, and counts.
  void Count(const Gain& gain);
  void StopShining();
  // What the portal has told, once all of it was seen.
  void Settle();

  // Extra balls: places are where they lie; they are bought in their order, wherever that is.
  bool HasExtras() const { return m_taken > 0; }
  bool Offers() const { return m_taken < m_types.size() && !AreAllFull(); }
  wire::ExtraBallType NextType() const { return Offers() ? m_types[m_taken] : wire::EXTRA_BALL_TYPE_INVALID; }
  // Where a ball goes for a touch on this place; the last two open when only they are left. None if it is taken.
  std::optional<size_t> PlaceFor(std::optional<size_t> touched) const;
  std::vector<Place> Places(bool isOpen, bool isNextFree) const;

  std::vector<CardLook> Cards() const;
  const std::vector<uint32_t>& Balls() const { return m_balls; }
  const std::vector<Shape>& Shapes() const { return m_shapes; }
  const Bar& BonusBar() const { return m_bar; }
  int64_t Won() const { return m_won; }
  bool IsDrawn(uint32_t number) const { return m_drawn.contains(number); }
  // Whether the newest ball has brought a chance that the one before it had not.
  bool HasNewChance() const { return m_hasNewChance; }
  uint32_t NumberAt(size_t card, size_t cell) const;
  // The dearest pattern that lacks one number, with all that this number brings.
  std::optional<Chance> Best() const;
  std::optional<Chance> Bingo() const;
  // The number that a lucky ball should get.
  uint32_t BestNumber() const;
  bool IsOneForBonus() const;
  bool IsChanceBig() const;  // of some number
  // For help: the one cell that a card still needs for this pattern, for each card that needs no more. Where a larger
  // pattern also waits for that cell alone, only that one tells it.
  std::vector<int> Lacks(const Shape& shape) const;

 private:
  struct Card {
    std::vector<uint32_t> Numbers;
    rules::videobingo::Cells Marked = 0, Won = 0, Stars = 0;
    bool IsIn = true, Shines = false;
    int64_t Chips = 0, Told = 0;
    std::optional<PrizeLook> Prize;
  };
  struct Near {
    size_t Card, Cell, Shape;
    int64_t Chips;
  };
  template <class Response>
  void TakeTold(const Response& told);
  bool IsFull(const wire::Reward& reward) const;
  bool AreAllFull() const;
  std::optional<size_t> ShapeOf(const std::string& name) const;
  std::map<std::pair<size_t, size_t>, int64_t> Brought() const;  // by card and cell
  std::optional<Chance> Dearest(bool isBingo) const;
  std::optional<Gain> Give(const std::function<bool(const wire::Reward&)>& isDue);

  uint32_t m_rows = 0, m_columns = 0;
  std::vector<Shape> m_shapes;
  std::vector<Card> m_cards;
  int64_t m_bet = 0, m_won = 0, m_toldWon = 0;
  std::vector<uint32_t> m_balls;
  std::set<uint32_t> m_drawn;
  std::deque<uint32_t> m_waiting;
  std::map<uint32_t, std::vector<Near>> m_hot;
  std::vector<Near> m_near;
  std::vector<wire::Reward> m_rewards;  // not seen yet
  std::set<std::string> m_given;
  std::vector<wire::ExtraBallType> m_types;
  std::vector<Place> m_places;
  size_t m_taken = 0;
  Bar m_bar;
  bool m_isStarDue = false, m_isWheelDue = false, m_hasNewChance = false;
};

}  // namespace videobingo
