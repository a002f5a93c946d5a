#pragma once
#include <memory>
#include <string>

#include "bingo/bingo_bus.h"
#include "bingo/match.h"
#include "bingo/place.h"

namespace bingo {

// On bingo's bus: the player is signed in, and may go to a room.
struct OnBingoReady {};
// … the line has ended, and not by the player's wish.
struct OnBingoLost {
  enum Cause { Broken, Replaced } Why = Broken;  // replaced by another device: to come back would drive that one out
  std::string Reason;
  FIELDS(Why, Reason)
};
// … after each message, when all states have taken it: for whoever only shows what is.
struct OnBingoChanged {};

// A player at the bingo server: one line, and what is known through it. It knows no App, so a test can have many.
class BingoClient : public engine::Owner {
 public:
  struct Pass {
    std::string Address, Player, Token, Device;
    double LongestSilence = 10;
  };

  explicit BingoClient(BingoBus& bus);
  ~BingoClient();

  // Opens a line and signs in; a former line is forgotten first.
  void Enter(const Pass& pass);
  void Exit();
  bool IsReady() const;

  const bingo::Place& Place() const { return m_place; }
  const bingo::Match& Match() const { return m_match; }
  int64_t Balance() const { return m_balance; }

  void GoTo(const std::string& room);
  void GoToBest();
  // False if there is no line, or the same kind of wish is still under way: then this one is gone.
  template <rules::bingo::Message Wish>
  bool Ask(const Wish& wish) {
    if (IsAsking<Wish>() || !Send(rules::bingo::ToFrame(wish))) return false;
    if constexpr (requires { typename Wish::Answers; }) {
      if (m_wishes.emplace(Wish::Type, true).second)
        Wish::Answers::Each([this]<class Answer>() {
          m_bus.On<Answer>(this, [this](const Answer&) { m_wishes[Wish::Type] = false; });
        });
      m_wishes[Wish::Type] = true;
    }
    return true;
  }
  // From the wish to any of its answers, or to the line's end: the button waits so long.
  template <rules::bingo::Message Wish>
  bool IsAsking() const {
    const auto found = m_wishes.find(Wish::Type);
    return found != m_wishes.end() && found->second;
  }

 private:
  class Line;
  bool Send(const std::string& frame);
  void Heard(const std::string& frame);
  void Lost(OnBingoLost end);
  void Move();

  BingoBus& m_bus;
  bingo::Place m_place;
  bingo::Match m_match;
  int64_t m_balance = 0;
  std::map<std::string_view, bool> m_wishes;  // by type: whether it is under way
  std::unique_ptr<Line> m_line;
};

}  // namespace bingo
