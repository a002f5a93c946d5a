#pragma once
#include <map>
#include <memory>

#include "tables/frame/facts.h"
#include "tables/service/roster.h"

namespace tables {

// A game's plain state for those who know no game: the proofs, and whatever all tables share.
class AnyState {
 public:
  virtual ~AnyState() = default;
  virtual void Take(const Any& pushed) = 0;
  virtual bool MayPlay() const = 0;  // whether the table waits for me
  // Asks all that a table's frame wants to know when this comes.
  virtual void AskAll(const Any& pushed) const = 0;
  // Whether a table's frame would show the same.
  virtual bool LooksLike(const AnyState& other) const = 0;
  virtual std::optional<EndFacts> End() const = 0;
  virtual bool operator==(const AnyState& other) const = 0;
};

// A game introduces its state: `const Plays<State> plays("rummy");` in the room of the game. The state takes a
// `State::Snapshot` and each of `State::Pushed`.
struct States {
  using Make =
      std::function<std::unique_ptr<AnyState>(const std::string& me, const Any& match, const Sitting& sitting)>;
  static std::map<std::string, Make>& All();
  // The messages that each reads: first its snapshot, then what is pushed.
  using Names = std::vector<std::string> (*)();
  static std::map<std::string, Names>& Messages();
};
template <class State, class Match = typename State::Snapshot>
struct Plays {
  explicit Plays(const char* id) {
    States::All()[id] = [](const std::string& me, const Any& any, const Sitting& sitting) -> std::unique_ptr<AnyState> {
      return std::make_unique<One>(StateFrom<State>(me, net::ConvertFromAny<Match>(any).value_or(Match()), sitting));
    };
    States::Messages()[id] = [] {
      auto messages = State::Pushed::Names();
      messages.insert(messages.begin(), Match::descriptor()->full_name());
      return messages;
    };
  }

 private:
  struct One : AnyState {
    explicit One(State state) : Is(std::move(state)) {}
    void Take(const Any& pushed) override {
      State::Pushed::Read(pushed, [this](const auto& event) { Is.Take(event); });
    }
    bool MayPlay() const override { return Is.MayPlay(); }
    void AskAll(const Any& pushed) const override {
      State::Pushed::Read(pushed, [this](const auto& event) {
        if constexpr (requires { Is.Spent(event); }) Is.Spent(event);
        if constexpr (requires { Is.Motion(event); }) Is.Motion(event);
        if constexpr (requires { Is.Shows(event); }) Is.Shows(event);
      });
      if constexpr (requires { Is.Seats(); }) Is.Seats();
      if constexpr (requires { Is.Turn(); }) Is.Turn();
      if constexpr (requires { Is.Sides(); }) Is.Sides();
      if constexpr (requires { Is.Scores(); }) Is.Scores();
      if constexpr (requires { Is.End(); }) Is.End();
    }
    bool LooksLike(const AnyState& other) const override {
      const State& that = static_cast<const One&>(other).Is;
      const auto isSame = [&](const auto& ask) {
        if constexpr (requires { ask(Is); })
          return ask(Is) == ask(that);
        else
          return true;
      };
      return isSame([](const auto& state) -> decltype(state.MayPlay()) { return state.MayPlay(); }) &&
             isSame([](const auto& state) -> decltype(state.Seats()) { return state.Seats(); }) &&
             isSame([](const auto& state) -> decltype(state.Turn().Players) { return state.Turn().Players; }) &&
             isSame([](const auto& state) -> decltype(state.Sides()) { return state.Sides(); }) &&
             isSame([](const auto& state) -> decltype(state.Scores()) { return state.Scores(); });
    }
    std::optional<EndFacts> End() const override {
      if constexpr (requires { Is.End(); }) return Is.End();
      return {};
    }
    bool operator==(const AnyState& other) const override { return Is == static_cast<const One&>(other).Is; }
    State Is;
  };
};

}  // namespace tables
