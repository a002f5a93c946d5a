// What holds at every table, whatever is played there. Players without screens play each game that stands on both sides
// of the wire, jumping from one deadline to the next, while lines are cut, answers get lost and people leave:
//
//   mirror   what the events have made of a state equals a fresh snapshot
//   money    chips neither appear nor vanish
//   secrets  nobody is sent a card that they may not see
//   ends     every match ends, and nobody is left waiting
//
// All four are looked at all the time; the tests differ in what goes wrong. `./test --times 1000 Proofs` plays a
// thousand. Half of the tables vary what messages leave open (localportal/tables/freedom.h): everybody must still see
// the same, know their turn and what they have won.
#include <filesystem>

#include "stage/endurance.h"
#include "stage/highest_card.h"
#include "table_peer.h"

namespace proofs {
namespace {

// The state of the tests' own game.
struct HighestState {
  using Snapshot = stage::rummy::Match;
  using Pushed =
      tables::Messages<stage::rummy::MatchStartedEvent, stage::rummy::RoundStartedEvent, stage::rummy::HandDealtEvent,
                       stage::rummy::TurnChangedEvent, stage::rummy::DiscardedEvent, stage::rummy::RoundEndedEvent,
                       stage::rummy::PlayerReadiedForNextRoundEvent, stage::rummy::MatchEndedEvent,
                       stage::rummy::NextMatchVoteStartedEvent>;
  std::string Me, InTurn;
  std::map<std::string, uint32_t> Points;
  std::vector<std::pair<int, int>> Hand;
  int Pile = 0;
  bool IsRoundOver = false, IsOver = false, IsVoting = false, IsReady = false;
  bool operator==(const HighestState& other) const {
    return InTurn == other.InTurn && Points == other.Points && Hand == other.Hand && Pile == other.Pile &&
           IsRoundOver == other.IsRoundOver && IsOver == other.IsOver && IsVoting == other.IsVoting;
  }

  HighestState(std::string me, const Snapshot& match)
      : Me(std::move(me)),
        InTurn(match.playing()),
        Points(match.points().begin(), match.points().end()),
        Pile(match.round().discard_pile_size()),
        IsRoundOver(match.round().ended()),
        IsOver(match.ended()),
        IsVoting(match.in_rematch_vote()) {
    if (const auto mine = match.round().players().find(Me); mine != match.round().players().end())
      SetHand(mine->second.hand());
  }
  template <class Cards>
  void SetHand(const Cards& cards) {
    Hand.clear();
    for (const auto& card : cards) Hand.emplace_back(card.rank(), card.suit());
  }
  bool MayPlay() const { return !IsOver && (InTurn == Me || (IsRoundOver && !IsReady)); }

  void Take(const stage::rummy::MatchStartedEvent&) { *this = HighestState(Me, {}); }
  void Take(const stage::rummy::RoundStartedEvent&) {
    Pile = 0;
    IsRoundOver = IsReady = false;
  }
  void Take(const stage::rummy::HandDealtEvent& event) { SetHand(event.cards()); }
  void Take(const stage::rummy::TurnChangedEvent& event) { InTurn = event.player_id(); }
  void Take(const stage::rummy::DiscardedEvent& event) {
    Pile = int(event.discard_pile_size());
    std::erase(Hand, std::pair<int, int>(event.card().rank(), event.card().suit()));
  }
  void Take(const stage::rummy::RoundEndedEvent& event) {
    InTurn.clear();
    Points = {event.match_points().begin(), event.match_points().end()};
    IsRoundOver = true;
  }
  void Take(const stage::rummy::PlayerReadiedForNextRoundEvent& event) { IsReady |= event.player_id() == Me; }
  void Take(const stage::rummy::MatchEndedEvent&) { IsOver = true; }
  void Take(const stage::rummy::NextMatchVoteStartedEvent&) { IsVoting = true; }
};
const tables::Plays<HighestState> highest("highest");

// Whether a message holds one of these, however deep. Face-down cards are empty messages.
bool Holds(const google::protobuf::Message& message, const std::vector<Any>& hidden) {
  const std::string bytes = message.SerializeAsString();
  if (bytes.empty()) return false;
  for (const auto& one : hidden)
    if (one.value() == bytes && one.type_url().ends_with(message.GetDescriptor()->full_name())) return true;
  const auto* fields = message.GetReflection();
  std::vector<const google::protobuf::FieldDescriptor*> set;
  fields->ListFields(message, &set);
  for (const auto* field : set) {
    if (field->cpp_type() != google::protobuf::FieldDescriptor::CPPTYPE_MESSAGE) continue;
    if (!field->is_repeated()) {
      if (Holds(fields->GetMessage(message, field), hidden)) return true;
      continue;
    }
    for (int i = 0; i < fields->FieldSize(message, field); ++i)
      if (Holds(fields->GetRepeatedMessage(message, field, i), hidden)) return true;
  }
  return false;
}

class Proofs : public testing::TestWithParam<std::string> {
 protected:
  Proofs() : m_chance(stage::Endurance::Seed()) {
    m_folder = std::filesystem::temp_directory_path() / ("proofs-" + std::to_string(getpid()));
    std::filesystem::remove_all(m_folder);
  }
  ~Proofs() override { std::filesystem::remove_all(m_folder); }

  localportal::Tables& Tables() { return m_town.Portal().Get<localportal::Tables>(); }

  void Prepare() {
    m_town.Portal().Switches().Vary(m_varies);
    auto& tables = Tables();
    tables.Seeds = rules::Chance(m_chance.Next());
    tables.Whims = rules::Chance(m_chance.Next());
    tables.Inspect = [this](const localportal::Game& game, int viewer, const Any& seen) { Look(game, viewer, seen); };
    m_town.Portal().Get<localportal::Residents>().Wake();
  }

  // Whatever messages leave open, a player knows their turn and what they have won.
  void Ask(const localportal::Table& at, const TablePeer& peer) {
    const std::string after = " after " + peer.LastHeard();
    if (at.IsInTurn(peer.Id()) && !peer.State().MayPlay()) {
      localportal::Mind mind(1);
      const auto move = at.Choose(peer.Id(), mind);
      if (move && !move->type_url().ends_with("ReadyForNextRoundRequest"))
        Fault("Turn", "is in turn and cannot play" + after);
    }
    if (const auto end = peer.State().End();
        end && peer.Paid() && std::ranges::count(end->Winners, peer.Id()) && end->Prize != peer.Paid())
      Fault("Prize", "is paid " + std::to_string(peer.Paid()) + ", not " + std::to_string(end->Prize) + after);
  }
  void Fault(const char* what, const std::string& words) {
    if (m_faults[what]++ == 0)
      ADD_FAILURE() << what << ": " << words << "\nVaried: " << localportal::Freedom(m_varies).Named();
  }

  void Look(const localportal::Game& game, int viewer, const Any& seen) {
    const auto hidden = game.HiddenFrom(viewer);
    if (hidden.empty()) return;
    const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(
        seen.type_url().substr(seen.type_url().rfind('/') + 1));
    const std::unique_ptr<google::protobuf::Message> message(
        google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
    message->ParseFromString(seen.value());
    ++m_looked;
    if (Holds(*message, hidden))
      ADD_FAILURE() << "Seat " << viewer << " is told a secret: " << message->ShortDebugString();
  }

  // Without VELTRA_TIMES only matches to the first goal that the game offers, which is the shortest.
  bool IsShort(const localportal::Preset& preset) const {
    if (std::getenv("VELTRA_TIMES")) return true;
    return std::ranges::all_of(localportal::GameKind::Named(GetParam())->Offer->Options, [&](const auto& option) {
      const auto place = std::ranges::find(option.Names, preset.Chosen[option.Id]) - option.Names.begin();
      return option.Id == "players" || option.Id == "mode" || place == 0 || preset.Chosen[option.Id].empty();
    });
  }

  // `people` sit at each table, and residents on the other seats.
  void Play(int people, const Troubles& troubles) {
    const auto start = std::chrono::steady_clock::now();
    auto& loop = m_town.Loop();
    if (troubles.Restart) m_town.Restart(m_folder);
    Prepare();
    const auto& presets = localportal::GameKind::Named(GetParam())->Presets();
    const int matches = stage::Endurance::Times(5);
    int played = 0, mirrors = 0, byApp = 0, tables = 0, steps = 0;
    double since = 0;
    int64_t chips = 0;
    std::string table;

    // On a busy machine, or where a match is long, `./test` is content with fewer.
    const auto isLate = [&] {
      return played > 0 && !std::getenv("VELTRA_TIMES") &&
             std::chrono::steady_clock::now() - start > std::chrono::seconds(8);
    };
    while (played < matches && !isLate() && !HasFailure()) {
      // A table for those who have none
      if (!Tables().Find(table) || std::ranges::all_of(m_peers, [](const auto& peer) { return peer->IsLost(); })) {
        std::vector<const localportal::Preset*> fitting;
        for (const auto& preset : presets)
          if (preset.Seats >= std::min(people, presets.back().Seats) && preset.Chosen.Bet <= 1000 && IsShort(preset))
            fitting.push_back(&preset);
        const auto* preset = m_chance.OneOf(fitting);
        group::GroupOptions options;
        options.set_private_(preset->Seats <= people);
        table = "table" + std::to_string(++tables);
        m_varies = std::getenv("VELTRA_VARY") || m_chance.Below(2) ? m_chance.Next() : 0;
        m_town.Portal().Switches().Vary(m_varies);
        Tables().Open(table, GetParam(), preset->Meta, options);
        m_peers.clear();
        m_town.Portal().Switches().Clear();  // whoever signs in later brings chips along
        for (int i = 0; i < std::min(people, preset->Seats); ++i) AddPeer(table, troubles);
        m_town.Settle();
        chips = Tables().Chips();
        since = loop.RealTime();
      }
      // Somebody else for whoever has left
      for (auto& peer : m_peers)
        if (peer->IsLost() && Tables().Find(table) && Tables().Find(table)->IsGathering() &&
            Tables().Find(table)->FreeSeats() > 0) {
          m_town.Portal().Switches().Clear();
          chips -= Tables().Chips();
          peer.reset();  // there is one app at a time
          peer = std::make_unique<TablePeer>(m_town, m_chance, troubles, troubles.WithApp && &peer == &m_peers.front());
          m_town.Settle();
          chips += Tables().Chips();
          peer->SitDown(table);
          m_town.Settle();
        }

      // What goes wrong
      const auto happens = [this](int often) { return m_chance.Below(1000) < often; };
      auto& somebody = *m_chance.OneOf(m_peers);
      if (happens(troubles.Cut)) {
        if (m_chance.Below(2))
          somebody.LoseLine(happens(troubles.Away) ? m_chance.Between(30, 120) : m_chance.Between(0.1, 12));
        else
          Tables().Find(table)->CutLineOf(somebody.Id());
      }
      if (happens(troubles.AllAway))
        for (const auto& peer : m_peers) peer->LoseLine(m_chance.Between(60, m_chance.Below(5) ? 300 : 8000));
      if (happens(troubles.Lost)) {
        auto& switches = m_town.Portal().Switches();
        m_chance.Below(2) ? switches.LoseAnswer("") : switches.Fail("", engine::Status::Unavailable);
      }
      if (happens(troubles.Full)) Tables().FailAfter = 1 + m_chance.Below(5);
      if (happens(troubles.Leave)) somebody.Leave();
      if (happens(troubles.Restart)) {
        m_before += Tables().Played;
        m_town.Restart(m_folder);
        Prepare();
      }

      // To the next moment at which anything can happen
      const bool isAnybodyThere = std::ranges::any_of(m_peers, [](const auto& peer) { return peer->IsInStep(); });
      m_town.Jump(isAnybodyThere ? 1e-4 : 10);
      ++steps;

      const auto* at = Tables().Find(table);
      if (std::ranges::any_of(m_peers, [](const auto& peer) { return peer->HasNews(); }) || steps % 50 == 0)
        EXPECT_EQ(Tables().Chips(), chips);
      if (at)
        for (const auto& peer : m_peers) {
          if (!peer->IsInStep() || !peer->TakeNews()) continue;
          const auto told = [&](const Any& message) { return at->Told(message, peer->Id()); };
          const auto& make = tables::States::All().at(GetParam());
          const auto seating = tables::SittingAt(at->Record());
          const auto fresh = make(peer->Id(), told(at->Snapshot(peer->Id())), seating);
          const auto usual = make(peer->Id(), at->Snapshot(peer->Id()), seating);
          for (const auto& more : at->AfterSnapshot(peer->Id())) {
            if (!at->Varies().IsSpared(more)) fresh->Take(told(more));
            usual->Take(more);
          }
          const bool hasOtherNumbers = at->Varies().Has(localportal::Freedom::Of::Numbers);
          if (!(hasOtherNumbers ? fresh->LooksLike(*usual) : *fresh == *usual))
            Fault("Look", "looks otherwise after " + peer->LastHeard() + ": " +
                              told(at->Snapshot(peer->Id())).ShortDebugString());
          if (!peer->HasSeenSomebodyGo() && !(peer->State() == *fresh))
            Fault("Mirror", "after " + peer->LastHeard() + " the events have made another state than this snapshot: " +
                                told(at->Snapshot(peer->Id())).ShortDebugString());
          Ask(*at, *peer);
          EXPECT_TRUE(peer->Roster() == tables::Roster(at->Record())) << "after " << peer->LastHeard();
          ++mirrors;
          byApp += troubles.WithApp && peer == m_peers.front();
        }
      if (const int now = m_before + Tables().Played; now != played) {
        played = now;
        since = loop.RealTime();
      }
      ASSERT_LT(loop.RealTime() - since, 40000) << "This match never ends: " << Standing(Tables().Find(table));
    }
    EXPECT_EQ(byApp > 0, troubles.WithApp);
    std::printf(
        "%s: %d matches at %d tables, %d steps, %d mirrors, %d looked for secrets, %d timed out, %d stood still, %.1f "
        "s\n",
        GetParam().c_str(), played, tables, steps, mirrors, m_looked, Tables().TimedOut, Tables().StoodStill,
        std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  std::string Standing(const localportal::Table* at) const {
    std::string text = at ? at->Record().ShortDebugString() : "the table is gone";
    for (const auto& peer : m_peers) text += "; " + peer->Standing();
    return text;
  }
  void AddPeer(const std::string& table, const Troubles& troubles) {
    m_peers.push_back(std::make_unique<TablePeer>(m_town, m_chance, troubles, troubles.WithApp && m_peers.empty()));
    m_peers.back()->SitDown(table);
  }

  rules::Chance m_chance;
  std::string m_folder;
  stage::Town m_town;
  std::vector<std::unique_ptr<TablePeer>> m_peers;
  std::map<std::string, int> m_faults;
  uint64_t m_varies = 0;
  int m_looked = 0, m_before = 0;
};

TEST_P(Proofs, Mirror) { Play(4, {.Cut = 60, .Away = 100, .Late = 30, .WithApp = true}); }
TEST_P(Proofs, Money) { Play(3, {.Cut = 20, .Lost = 60, .Late = 20, .Full = 20, .Restart = 10}); }
TEST_P(Proofs, Secrets) { Play(1, {.Cut = 40, .Lost = 20, .Late = 50}); }
TEST_P(Proofs, Ends) { Play(3, {.Cut = 30, .Away = 300, .AllAway = 15, .Lost = 20, .Late = 50, .Leave = 10}); }

std::vector<std::string> Games() {
  std::vector<std::string> games;
  for (const auto& [game, _] : tables::States::All())
    if (localportal::GameKind::Named(game)) games.push_back(game);
  return games;
}
INSTANTIATE_TEST_SUITE_P(Tables, Proofs, testing::ValuesIn(Games()), [](const auto& game) { return game.param; });

}  // namespace
}  // namespace proofs
