// Whoever sits at a table in the proofs and plays by what their state tells: it knows no game.
#pragma once
#include <gtest/gtest.h>
#include "engine/latest.h"
#include "quillongames/api/game/rummy/rummy.pb.h"

#include <filesystem>

#include "engine/app.h"
#include "localportal/tables/tables.h"
#include "net/login_service.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "rules/refusals.h"
#include "stage/peer.h"
#include "stage/town.h"
#include "tables/service/group_service.h"
#include "tables/service/plays.h"

namespace proofs {

namespace group = quillongames::api::game::group;
using engine::RealSeconds;
using localportal::Any;

// How often something goes wrong, in a thousand.
struct Troubles {
  int Cut = 0;           // steps at which a line is cut
  int Away = 0;          // … for minutes
  int AllAway = 0;       // steps at which everybody goes, perhaps for hours
  int Lost = 0;          // steps at which a call or its answer gets lost
  int Late = 0;          // turns that somebody lets pass
  int Leave = 0;         // steps at which somebody leaves for good
  int Full = 0;          // steps after which the disk is full once
  int Restart = 0;       // steps at which the portal ends and begins again
  bool WithApp = false;  // the first at the table hears with the client's own service
};

// How a player hears of the table: one stream, and snapshots that open it.
class Ears : public engine::Owner {
 public:
  std::function<void(const group::Group& table, const Any& match)> Synced;
  std::function<void(const Any&)> Heard;
  std::function<void()> Ended;

  virtual ~Ears() = default;
  virtual void Listen(const std::string& table, const std::string& player) = 0;
  virtual void Sync() = 0;
  virtual void Stop() = 0;
  // As when a phone has no network for a while.
  virtual void Lose(double seconds) = 0;
  // Whether what was heard is all that there is.
  virtual bool AreOpen() const = 0;
};

class PeerEars : public Ears {
 public:
  PeerEars(stage::Peer& peer, rules::Chance& chance) : m_peer(peer), m_chance(chance) {
    m_gate.Synced = [this](const group::SyncEvent& event) {
      StopAsking();
      Synced(event.group(), event.match());
    };
    m_gate.Heard = [this](const Any& event) { Heard(event); };
  }
  ~PeerEars() override { EndLife(); }

  void Listen(const std::string& table, const std::string& player) override {
    m_table = table;
    m_player = player;
    m_gate.SetPlayer(player);
    m_isListening = true;
    group::WatchRequest request;
    request.set_group_id(table);
    request.set_player_id(player);
    m_peer.Watch<rpc::Grouping::Watch>(
        request, [this](const group::WatchResponse& pushed) { m_gate.Take(pushed); },
        [this](engine::Status status) {
          if (status == engine::Status::Aborted)
            Ended();
          else
            ComeBackAfter(m_chance.Between(0.1, 3));
        });
    Sync();
  }
  void Sync() override {
    StopAsking();
    m_asking = Ask();
  }
  void Stop() override {
    m_isListening = false;
    m_peer.Cut();
    m_gate.Shut();
    StopAsking();
    m_away.Stop();
  }
  void Lose(double seconds) override {
    if (!m_isListening) return;
    m_peer.Cut();
    ComeBackAfter(seconds);
  }
  bool AreOpen() const override { return m_isListening && m_gate.IsOpen(); }

 private:
  void StopAsking() { m_asking.Stop(); }
  engine::Routine Ask() {
    while (true) {
      group::SyncRequest request;
      request.set_request_id(m_gate.Await());
      request.set_group_id(m_table);
      request.set_player_id(m_player);
      m_peer.Call<rpc::Grouping::Sync>(request, {}, 1);
      co_await RealSeconds(5);
    }
  }
  void ComeBackAfter(double seconds) {
    Stop();
    m_away = ComeBack(seconds);
  }
  engine::Routine ComeBack(double seconds) {
    co_await RealSeconds(seconds);
    Listen(m_table, m_player);
  }

  stage::Peer& m_peer;
  rules::Chance& m_chance;
  std::string m_table, m_player;
  tables::Gate m_gate;
  engine::Latest m_asking, m_away;
  bool m_isListening = false;
};

// The client's own service. There is one app in a process, so one at each table hears with it.
class AppEars : public Ears {
 public:
  AppEars(stage::Town& town, const std::string& device)
      : m_folder(std::filesystem::temp_directory_path() / ("ears-" + std::to_string(getpid()))) {
    std::filesystem::create_directories(m_folder);
    m_app = std::make_unique<engine::App>(
        engine::AppOptions{.DataFolder = m_folder,
                           .Settings = {{"portal", town.Portal().Address()}, {"reconnect-ms", "1"}},
                           .Sandbox = std::make_shared<engine::Sandbox>()});
    m_app->Get<net::LoginService>().LoginGuest(device, {this, [this](const net::OnLogin& answer) {
                                                          m_isSignedIn = answer.Ok;
                                                          if (!m_table.empty()) Listen(m_table, {});
                                                        }});
    Service().Heard = [this](const Any& event) {
      if (!m_isAsking) Heard(event);
    };
    auto& bus = m_app->Get<core::F7nBus>();
    bus.On<tables::OnReconnectedEvent>(this, [this](const auto&) { Sync(); });
    bus.On<tables::OnGroupTerminatedEvent>(this, [this](const auto&) { Ended(); });
  }
  ~AppEars() override {
    EndLife();
    m_app.reset();
    std::filesystem::remove_all(m_folder);
  }

  void Listen(const std::string& table, const std::string&) override {
    m_table = table;
    if (!m_isSignedIn) return;
    Service().Watch(table, {this, [this](const engine::Result<engine::Nothing>& answer) {
                              if (answer)
                                Sync();
                              else
                                Again();
                            }});
  }
  void Sync() override {
    m_isAsking = true;
    Service().Sync({this, [this](const engine::Result<tables::SyncData>& answer) {
                      if (answer.Code == engine::Status::Cancelled) return;
                      m_isAsking = false;
                      if (answer)
                        Synced(answer.Data.Group, answer.Data.Match);
                      else
                        Again();
                    }});
  }
  void Stop() override { Service().StopStreams(); }
  void Lose(double) override {}
  bool AreOpen() const override { return !m_isAsking && m_isSignedIn && Service().IsInStep(); }

 private:
  tables::GroupService& Service() const { return m_app->Get<tables::GroupService>(); }
  engine::Routine Again() {
    co_await RealSeconds(1);
    Listen(m_table, {});
  }

  const std::filesystem::path m_folder;
  std::unique_ptr<engine::App> m_app;
  std::string m_table;
  bool m_isSignedIn = false, m_isAsking = false;
};

class TablePeer : public engine::Owner {
 public:
  TablePeer(stage::Town& town, rules::Chance& chance, const Troubles& troubles, bool hearsWithApp)
      : m_town(town), m_chance(chance), m_troubles(troubles) {
    const std::string device = town.NewDevice();
    m_peer = std::make_unique<stage::Peer>(town.Portal().Address(), device, [this] {
      if (!m_table.empty()) SitDown(m_table);
    });
    if (hearsWithApp) {
      town.Settle();  // the account is there, and the app has the same
      m_ears = std::make_unique<AppEars>(town, device);
    } else {
      m_ears = std::make_unique<PeerEars>(*m_peer, chance);
    }
    m_ears->Synced = [this](const group::Group& table, const Any& match) { Synced(table, match); };
    m_ears->Heard = [this](const Any& event) { Heard(event); };
    m_ears->Ended = [this] { End(); };
  }
  ~TablePeer() { EndLife(); }

  void SitDown(const std::string& table) {
    m_table = table;
    if (Id().empty()) return;
    if (auto* at = m_town.Portal().Get<localportal::Tables>().Find(table)) at->Admit(std::stoll(Id()));
    m_ears->Listen(table, Id());
    Join();
  }
  const std::string& Id() const { return m_peer->Id(); }
  // The table has ended, or goes on without this player.
  bool IsLost() const { return m_isLost; }
  // Whether the player has heard all that there is.
  bool IsInStep() const { return !m_isLost && m_state && m_ears->AreOpen(); }
  const tables::AnyState& State() const { return *m_state; }
  const tables::Roster& Roster() const { return m_roster; }
  const std::string& LastHeard() const { return m_last; }
  bool HasNews() const { return m_hasNews; }
  std::string Standing() const {
    return Id() + " sits " + std::to_string(m_sits) + " acts " + std::to_string(m_isActing) + " lost " +
           std::to_string(m_isLost) + " open " + std::to_string(m_ears->AreOpen()) + " last " + m_last + " may " +
           std::to_string(m_state && m_state->MayPlay()) + " was answered " + m_answered;
  }
  int64_t Paid() const { return m_paid; }  // in this match
  // Somebody has left since the match ended: they are still seen, though no snapshot knows their seat.
  bool HasSeenSomebodyGo() const { return m_hasSeenSomebodyGo; }
  bool TakeNews() { return std::exchange(m_hasNews, false); }

  void LoseLine(double seconds) {
    if (!m_isLost) m_ears->Lose(seconds);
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
  engine::Routine Join() {
    while (!m_sits && !m_isLost) {
      m_peer->Call<rpc::Grouping::Join>(About<group::JoinRequest>(), [this](const auto& answer) {
        m_sits |= answer.Ok;
        if (!answer && answer.Code != engine::Status::Unavailable) End();
      });
      co_await RealSeconds(5);
    }
  }
  void End() {
    m_isLost = true;
    m_ears->Stop();
  }

  void Synced(const group::Group& table, const Any& match) {
    m_state = tables::States::All().at(table.game_id())(Id(), match, tables::SittingAt(table));
    m_roster = tables::Roster(table);
    m_last = "a snapshot";
    m_paid = 0;
    m_hasNews = true;
    m_hasSeenSomebodyGo = false;
    if (m_sits && !m_roster.Find(Id())) return End();  // too long away
    if (m_roster.Record.concludable()) Conclude();
    m_peer->Call<rpc::Grouping::Ready>(About<group::ReadyRequest>());
    Act();
  }
  void Heard(const Any& event) {
    m_hasNews = true;
    m_last = event.type_url().substr(event.type_url().rfind('.') + 1);
    m_hasSeenSomebodyGo |= event.Is<group::LeftEvent>() && m_state->End();
    m_state->Take(event);
    Count(event);
    tables::Roster::Pushed::Read(event, [this](const auto& one) { m_roster.Take(one); });
    if (event.Is<group::BecameConcludableEvent>()) Conclude();
    if (const auto left = net::ConvertFromAny<group::LeftEvent>(event); left && left->player_id() == Id()) return End();
    if (m_last == "NextMatchVoteStartedEvent") Vote();
    if (m_last == "NextMatchVoteFinishedEvent") return m_ears->Sync();
    Act();
  }
  void Count(const Any& event) {
    if (m_last == "MatchStartedEvent" || m_last == "RoundStartedEvent") m_paid = 0;
    if (!m_last.ends_with("CashPaidEvent")) return;
    const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(
        event.type_url().substr(event.type_url().rfind('/') + 1));
    const std::unique_ptr<google::protobuf::Message> paid(
        google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
    paid->ParseFromString(event.value());
    const auto* is = paid->GetReflection();
    const auto* to = type->FindFieldByName("player_id");
    if (!to) to = type->FindFieldByName("player");
    const auto* amount = type->FindFieldByName("amount");
    if (to->cpp_type() == to->CPPTYPE_STRING && amount->cpp_type() == amount->CPPTYPE_UINT64 &&
        is->GetString(*paid, to) == Id())
      m_paid = int64_t(is->GetUInt64(*paid, amount));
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
    Send(Kind().Paths.at(name), Table()->Told(*move, Id()), [this](const engine::Result<std::string>& answer) {
      m_isActing = false;
      m_answered = answer.Error;
      if (rules::refusals::Says(answer.Error, rules::refusals::TooFewChipsToBet))
        return Leave();  // somebody else brings new ones
      Act();
    });
  }
  void Send(
      const char* path, const Any& request,
      std::function<void(const engine::Result<std::string>&)> answered = [](const auto&) {}) {
    m_peer->Call(path, request.value(), std::move(answered));
  }

  stage::Town& m_town;
  rules::Chance& m_chance;
  const Troubles& m_troubles;
  std::unique_ptr<stage::Peer> m_peer;
  std::unique_ptr<Ears> m_ears;
  std::string m_table, m_last, m_answered;
  std::unique_ptr<tables::AnyState> m_state;
  tables::Roster m_roster;
  int64_t m_paid = 0;
  bool m_sits = false, m_isActing = false, m_isLost = false, m_hasNews = false, m_hasSeenSomebodyGo = false;
};

}  // namespace proofs
