#pragma once
#include "net/network.h"
#include "portal/chips/true_balance.h"
#include "tables/frame/table_controller.h"
#include "tables/service/twice.h"

namespace tables {

// The screen of a table game: `class PokerController : public tables::TableOf<State>`, with its own Q_OBJECT. The frame
// holds the state, feeds it and asks it:
//
//   std::vector<SeatFacts> Seats() const;   me first, then clockwise; free seats too
//   TurnFacts Turn() const;
//   bool IsPlaying() const;                 from a match's start to its end: leaving costs the stake
//
// and, where the game has such a thing:
//
//   bool IsWaiting() const;                 for company; otherwise that is so whenever nothing is played
//   bool IsShowing() const;                 what a round has brought is still to be seen, though nothing is at stake
//   int64_t Pot() const;
//   std::vector<SideFacts> Sides() const;
//   Cue Shows(const Event&) const;          asked before the event is taken
//   int64_t Spent(const Event&) const;      chips that the event takes from me; less than 0 is won
//   using Turns = Messages<…>;              what starts the clock anew, though the same player stays in turn
//   using OfOthers = Messages<…>;           what comes at any time, and answers no move
//   using Record = MatchDescriptor;         is taken after a snapshot that does not tell what is played
//   void Keep(const State& before);         what was known and a snapshot leaves out
//   Aside<bool> IsPuzzled;                  an event told too little, or what cannot be: only a snapshot helps
template <class State, class Base = TableController>
class TableOf : public Base {
 public:
  explicit TableOf(QObject* parent = nullptr) : Base(parent) {
    m_game.Changed = [this] { this->Refresh(); };
    m_game.Showing = [this](const Any& event) { Show(event); };
  }
  ~TableOf() override { this->EndLife(); }

  const State& Now() const { return m_game.Now(); }
  const State& Shown() const { return m_game.Shown(); }

 protected:
  // Whether the player may do this: the line holds, the screen shows what is, nothing else is under way.
  //   May(&State::MayDraw)
  template <class Question>
  bool May(Question question) const {
    return this->IsInStep() && m_game.May(question);
  }

  // Asks the portal for a move, with the table's and the player's id filled in. It is under way until the next event or
  // snapshot; if it fails, `refused` may put things back. It can take the error: only a refusal tells of a broken rule.
  // A second's outage costs nobody their move. It is tried no longer: it might be another one by then.
  //   Wish<rpc::Rummy::Discard>(request);
  template <class Method, class Refused = void (*)()>
  void Wish(
      typename Method::Request request, Refused refused = [] {}) {
    m_game.Ask();
    this->Refresh();
    const auto answered = [this, refused](const engine::Result<typename Method::Response>& answer) {
      if (answer) return;
      m_game.Refuse();
      if constexpr (std::is_invocable_v<const Refused&, const std::string&>)
        refused(answer.Error);
      else
        refused();
      this->Refresh();
    };
    Call<Method>(std::move(request), answered, net::Retry::WithPause());
  }
  // The same without holding up the player, for example for one bet of many.
  template <class Method>
  void Call(typename Method::Request request,
            std::function<void(const engine::Result<typename Method::Response>&)> answered = {},
            const net::Retry& tries = net::Retry::AtOnce()) {
    request.set_group_id(this->TableId());
    if constexpr (requires { request.set_player_id(std::string()); }) request.set_player_id(this->Me());
    const engine::Reply<typename Method::Response> reply(
        this, [answered = std::move(answered)](const engine::Result<typename Method::Response>& answer) {
          if (!answer) Base::LogRefusal(Method::Path, answer.Error);
          if (answered) answered(answer);
        });
    this->template Get<net::Network>().template Call<Method>(request, net::Metadata::Sharded(this->TableId()),
                                                             this->template Get<portal::TrueBalance>().Heed(reply),
                                                             {.Tries = Tries(tries)});
  }
  // How often a call is tried that usually is so often.
  virtual net::Retry Tries(const net::Retry& usual) const { return usual; }

 private:
  using typename Base::TableFacts;

  void ResetState(const Any& match) final {
    const auto told = net::ConvertFromAny<typename State::Snapshot>(match).value_or(typename State::Snapshot());
    if constexpr (requires { this->FindVote(told.in_rematch_vote()); }) this->FindVote(told.in_rematch_vote());
    auto state = StateFrom<State>(this->Me(), told, SittingAt(this->template Get<GroupService>().currentGroup));
    if constexpr (requires { typename State::Record; })
      if (const auto record = net::ConvertFromAny<typename State::Record>(
              this->template Get<GroupService>().currentGroup.match_descriptor()))
        state.Take(*record);
    if constexpr (requires { state.Keep(m_game.Now()); }) state.Keep(m_game.Now());
    m_game.Reset(std::move(state));
  }
  void TakeEvent(const Any& event) final {
    State::Pushed::Read(event, [this](const auto& one) {
      if constexpr (requires { m_game.Now().Spent(one); }) {
        const int64_t chips = m_game.Now().Spent(one);
        if (chips > 0) this->Spend(chips), this->template Get<portal::Purse>().ReadIfToldBefore();
        if (chips < 0) this->Owe(-chips), this->PayOut();
      }
    });
    const TurnFacts before = m_game.Now().Turn();
    m_game.Take(event);
    bool isAnew = before != m_game.Now().Turn();
    if constexpr (requires { typename State::Turns; }) isAnew |= State::Turns::Read(event, [](const auto&) {});
    if (isAnew) this->StartClock(m_game.Now().Turn());
    if constexpr (requires { m_game.Now().IsPuzzled; })
      if (m_game.Now().IsPuzzled.Is && this->IsInStep()) this->Enter();
  }
  void Show(const Any& event) {
    if (m_game.IsLate()) return;
    State::Pushed::Read(event, [this](const auto& one) {
      if constexpr (requires { m_game.Shown().Shows(one); }) this->Play(m_game.Shown().Shows(one));
    });
  }
  bool IsBegun() const final { return m_game.Now().IsPlaying(); }
  TableFacts Facts() const final {
    const State& shown = m_game.Shown();
    TableFacts facts{shown.Seats(), shown.Turn(), shown.IsPlaying(), !shown.IsPlaying()};
    if constexpr (requires { shown.IsWaiting(); }) facts.IsWaiting = shown.IsWaiting();
    if constexpr (requires { shown.IsShowing(); }) facts.IsShowing = shown.IsShowing();
    if constexpr (requires { shown.Pot(); }) facts.Pot = shown.Pot();
    if constexpr (requires { shown.Sides(); }) facts.Sides = shown.Sides();
    return facts;
  }

 protected:
  Twice<State> m_game;
};

}  // namespace tables
