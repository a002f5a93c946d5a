// Whoever sits at a table in the proofs and plays by what their state tells: it knows no game.
#pragma once
#include "quillongames/api/game/rummy/rummy.pb.h"
#include <gtest/gtest.h>

#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "stage/peer.h"
#include "stage/town.h"
#include "tables/service/plays.h"
#include "tables/service/roster.h"

namespace proofs {

namespace group = quillongames::api::game::group;
using engine::RealSeconds;
using localportal::Any;

// How often something goes wrong, in a thousand.
struct Troubles {
  int Cut = 0;      // steps at which a line is cut
  int Away = 0;     // … for minutes
  int AllAway = 0;  // steps at which everybody goes, perhaps for hours
  int Lost = 0;     // steps at which a call or its answer gets lost
  int Late = 0;     // turns that somebody lets pass
  int Leave = 0;    // steps at which somebody leaves for good
  int Full = 0;     // steps after which the disk is full once
  int Restart = 0;  // steps at which the portal ends and begins again
};

class TablePeer : public engine::Owner {
 public:
  TablePeer(stage::Town& town, rules::Chance& chance, const Troubles& troubles)
      : m_town(town), m_chance(chance), m_troubles(troubles) {
    m_peer = std::make_unique<stage::Peer>(town.Portal().Address(), town.NewDevice(), [this] {
      m_gate.SetPlayer(Id());
      m_isSignedIn = true;
      if (!m_table.empty()) Watch();
    });
    m_gate.Synced = [this](const group::SyncEvent& event) { Synced(event); };
    m_gate.Heard = [this](const Any& event) { Heard(event); };
  }
  ~TablePeer() { EndLife(); }

  void SitDown(const std::string& table) {
    m_table = table;
    m_isLost = m_sits = false;
    if (m_isSignedIn) Watch();
  }
  const std::string& Id() const { return m_peer->Id(); }
  // The table has ended, or goes on without this player.
  bool IsLost() const { return m_isLost; }
  // Whether the player has heard all that there is.
  bool IsInStep() const { return m_isWatching && m_gate.IsOpen() && !m_isLost && m_state; }
  const tables::AnyState& State() const { return *m_state; }
  const tables::Roster& Roster() const { return m_roster; }
  std::string Heard() const { return m_last; }
  bool HasNews() const { return m_hasNews; }
  bool TakeNews() { return std::exchange(m_hasNews, false); }

  void LoseLine(double seconds) {
    if (!m_isWatching) return;
    m_peer->Cut();
    ComeBackAfter(seconds);
  }
  void Leave() {
    m_peer->Call<rpc::Grouping::Leave>(About<group::LeaveRequest>());
    End();
  }

 private:
  localportal::Table* Table() const { return m_town.Portal().Get<localportal::Tables>().Find(m_table); }
  const localportal::GameKind& Kind() const { return *localportal::GameKind::Named(Table()->GameId()); }

  template <class Request>
  Request About() const {
    Request request;
    request.set_group_id(m_table);
    request.set_player_id(Id());
    return request;
  }

  void Watch() {
    m_isWatching = true;
    m_peer->Watch<rpc::Grouping::Watch>(
        About<group::WatchRequest>(), [this](const group::WatchResponse& pushed) { m_gate.Take(pushed); },
        [this](engine::Status status) {
          if (status == engine::Status::Aborted)
            End();
          else
            ComeBackAfter(m_chance.Between(0.1, 3));
        });
    if (!m_sits) {
      m_peer->Call<rpc::Grouping::Join>(About<group::JoinRequest>(), [this](const auto& answer) {
        if (answer)
          m_sits = true;
        else if (answer.Code != engine::Status::Unavailable)
          End();
      });
    }
    Sync();
  }
  void Sync() {
    if (m_asking) std::exchange(m_asking, std::nullopt)->Stop();
    m_asking = Ask();
  }
  engine::Routine Ask() {
    while (!m_isLost) {
      auto request = About<group::SyncRequest>();
      request.set_request_id(m_gate.Await());
      m_peer->Call<rpc::Grouping::Sync>(request, {}, 1);
      co_await RealSeconds(5);
    }
  }
  void ComeBackAfter(double seconds) {
    m_isWatching = false;
    m_gate.Shut();
    if (m_asking) std::exchange(m_asking, std::nullopt)->Stop();
    if (m_away) std::exchange(m_away, std::nullopt)->Stop();
    m_away = ComeBack(seconds);
  }
  engine::Routine ComeBack(double seconds) {
    co_await RealSeconds(seconds);
    if (!m_isLost) Watch();
  }
  void End() {
    m_isLost = true;
    m_isWatching = false;
    m_peer->Cut();
    m_gate.Shut();
  }

  void Synced(const group::SyncEvent& event) {
    if (m_asking) std::exchange(m_asking, std::nullopt)->Stop();
    m_state = tables::States::All().at(event.group().game_id())(Id(), event.match());
    m_roster = tables::Roster(event.group());
    m_last = "a snapshot";
    m_hasNews = true;
    if (m_sits && !m_roster.Find(Id())) return End();  // too long away
    if (m_roster.Record.concludable()) Conclude();
    m_peer->Call<rpc::Grouping::Ready>(About<group::ReadyRequest>());
    Act();
  }
  void Heard(const Any& event) {
    m_hasNews = true;
    m_last = event.type_url().substr(event.type_url().rfind('.') + 1);
    m_state->Take(event);
    tables::Roster::Pushed::Read(event, [this](const auto& one) { m_roster.Take(one); });
    if (event.Is<group::BecameConcludableEvent>()) Conclude();
    if (const auto left = net::ConvertFromAny<group::LeftEvent>(event); left && left->player_id() == Id()) return End();
    if (m_last == "NextMatchVoteStartedEvent") Vote();
    if (m_last == "NextMatchVoteFinishedEvent") return Sync();
    Act();
  }
  engine::Routine Conclude() {
    co_await RealSeconds(8);
    if (m_roster.Record.concludable()) m_peer->Call<rpc::Grouping::Conclude>(About<group::ConcludeRequest>());
  }
  engine::Routine Vote() {
    co_await RealSeconds(m_chance.Between(1, 15));
    if (Table() && m_chance.Below(10) > 0)
      Send(Kind().Vote->Path, localportal::AsCall(Kind().Vote->Call(true), m_table, Id()));
  }

  void Act() {
    if (IsInStep() && m_state->MayPlay() && !m_isActing) Think();
  }
  engine::Routine Think() {
    m_isActing = true;
    co_await RealSeconds(m_chance.Below(1000) < m_troubles.Late ? 40 : m_chance.Between(0.2, 4));
    std::optional<Any> move;
    if (IsInStep() && m_state->MayPlay() && Table()) {
      localportal::Mind mind(m_chance.Next());
      move = Table()->Choose(Id(), mind);
    }
    if (!move) {
      m_isActing = false;
      co_return;
    }
    const std::string name = move->type_url().substr(move->type_url().rfind('/') + 1);
    Send(Kind().Paths.at(name), *move, [this] {
      m_isActing = false;
      Act();
    });
  }
  void Send(const char* path, const Any& request, std::function<void()> answered = {}) {
    m_peer->Call(path, request.value(), [answered](const engine::Result<std::string>&) {
      if (answered) answered();
    });
  }

  stage::Town& m_town;
  rules::Chance& m_chance;
  const Troubles& m_troubles;
  std::unique_ptr<stage::Peer> m_peer;
  std::string m_table, m_last;
  tables::Gate m_gate;
  std::unique_ptr<tables::AnyState> m_state;
  tables::Roster m_roster;
  std::optional<engine::Routine> m_asking, m_away;
  bool m_isSignedIn = false, m_sits = false, m_isWatching = false, m_isActing = false, m_isLost = false, m_hasNews = false;
};

}  // namespace proofs
