// Jogo do bicho: bets for twenty seconds, five draws, prizes, and the next match. All tables have one jackpot.
#include "rules/jogodobicho.h"

#include <algorithm>

#include "localportal/accounts/pots.h"
#include "localportal/tables/hosts.h"
#include "quillongames/api/game/jogodobicho/jogodobicho.rpc.h"
#include "rules/jogodobicho_bets.h"
#include "rules/refusals.h"

namespace localportal::jogodobicho {
namespace {

namespace wire = quillongames::api::game::jogodobicho;
using namespace rules::jogodobicho;
using engine::Status;

constexpr double BetSeconds = 20, FirstDrawSeconds = 4, DrawSeconds = 3, CountSeconds = 1, ResultSeconds = 5,
                 ReadySeconds = 5;
constexpr double MatchSeconds =
    BetSeconds + FirstDrawSeconds + (Places - 1) * DrawSeconds + CountSeconds + ResultSeconds + ReadySeconds;
constexpr size_t MostBets = 50;
constexpr int Seats = 15;

class BichoGame : public GameOf<BichoGame, wire::MatchSnapshot, wire::MatchSettings> {
 public:
  using Moves = Calls<rpc::JogodobichoMatch::Bet>;
  using Look = rpc::JogodobichoMatch::Snapshot;

  static TableFor<wire::MatchSettings> Means(const rules::Choice& choice) {
    const auto stakes = StakesOf(choice);
    wire::MatchSettings settings;
    settings.set_max_players(Seats);
    *settings.mutable_bet_time() = For(BetSeconds);
    *settings.mutable_ready_wait() = For(ReadySeconds);
    *settings.mutable_result_showing_time() = For(ResultSeconds);
    *settings.mutable_first_draw_wait() = For(FirstDrawSeconds);
    *settings.mutable_between_draw_wait() = For(DrawSeconds);
    *settings.mutable_total_match_duration() = For(MatchSeconds);
    *settings.mutable_time_before_idle() = For(600);
    settings.set_bet_minimum(uint32_t(stakes.front()));
    settings.set_bet_limit(uint32_t(stakes.back()));
    settings.set_minimal_pot_value(uint32_t(Pots::Least));
    settings.set_maximum_bets_per_user_match(MostBets);
    for (const int64_t stake : stakes) settings.add_possible_bets(uint64_t(stake));
    return {Seats, settings};
  }
  static std::vector<std::string> Rooms() { return {"casuals", "beginners", "friends", "veterans", "millionaires"}; }
  static uint32_t LeastBetIn(const std::string& room) { return rules::jogodobicho::LeastBetIn(room); }
  static std::vector<Any> PotChanged(const std::string&, const std::string&, int64_t, int64_t now) {
    wire::JackpotUpdatedEvent event;
    event.set_amount(uint64_t(now));
    event.set_is_active(now >= Pots::Least);
    return {Packed(event)};
  }
  bool IsOpen() const override { return true; }
  bool NeedsPresence() const override { return true; }
  bool MayGetUp(int seat) const override {
    const auto mine = m_bets.find(seat);
    return m_stage >= Stage::Showing || mine == m_bets.end() || mine->second.empty();
  }
  bool MayBegin(const std::vector<bool>&) const override { return !TakenSeats().empty(); }

  Answer<wire::BetResponse> Do(int seat, const wire::BetRequest& request, Effects& effects) {
    auto& mine = m_bets[seat];
    const std::string& id = request.has_animal() ? request.animal().id() : request.advanced().id();
    if (std::ranges::count(mine, id, &Placed::Id)) return wire::BetResponse();  // the same bet once more
    if (m_stage != Stage::Betting) return Refusal{Status::FailedPrecondition, rules::refusals::BettingIsOver};
    const Placed bet{id, BetIn(request), int64_t(request.amount())};
    const auto settings = Chosen();
    if (!IsBet(bet.Is) || !std::ranges::count(settings.possible_bets(), request.amount()))
      return Refusal{Status::InvalidArgument, "no such bet"};
    if (mine.size() >= MostBets) return Refusal{Status::ResourceExhausted, "too many bets"};
    mine.push_back(bet);
    m_cash[seat] = std::max<int64_t>(0, m_cash[seat] - bet.Stake);

    effects.Pay(seat, -bet.Stake, [charged = ChargedFor(seat, bet)](int64_t) { return Packed(charged); });
    effects.TellOnly(seat, PlacedBy(seat, bet));
    if (bet.Is.Digits) effects.Feed(bet.Stake, [](int64_t now) { return PotChanged({}, {}, 0, now); });
    return wire::BetResponse();
  }

  static std::vector<wire::PlayerAction> ActionsIn(const wire::MatchSnapshot& seen, const std::string&) {
    if (!seen.is_betting_time()) return {};
    return {wire::PLAYER_ACTION_BET};
  }

  void Go(Effects& effects) override {
    switch (m_stage) {
      case Stage::Waiting:
        return;
      case Stage::Betting:
        m_stage = Stage::Drawing;
        effects.Tell(wire::BettingTimeWasOverEvent());
        return Pause(FirstDrawSeconds);
      case Stage::Drawing:
        return Draw(effects);
      case Stage::Counting:
        return CountPrizes(effects);
      case Stage::Showing: {
        m_stage = Stage::Over;
        auto ended = About<wire::MatchEndedEvent>();
        *ended.mutable_duration() = For(MatchSeconds - ReadySeconds);
        effects.Tell(ended);
        return Pause(ReadySeconds);
      }
      case Stage::Over:
        return End();
    }
  }

  std::optional<int64_t> Reckoned(int seat) const override {
    const auto cash = m_cash.find(seat);
    return cash == m_cash.end() ? std::nullopt : std::optional(cash->second);
  }
  void Owns(int seat, int64_t chips, const Moment&, Effects&) override { m_cash[seat] = chips; }

  void Came(int seat, Effects& effects) override {
    Bring(seat);
    auto event = About<wire::PlayerJoinedEvent>();
    *event.mutable_player() = PlayerOf(seat);
    effects.Tell(event);
  }
  void Left(int seat, const Sitter& who, Effects& effects) override {
    m_bets.erase(seat);
    m_cash.erase(seat);
    auto event = About<wire::PlayerLeftEvent>();
    event.mutable_player()->set_id(who.Player);
    effects.Tell(event);
  }

  wire::MatchSnapshot Seen(int, const Moment& moment) const {
    wire::MatchSnapshot match;
    match.set_id(m_deal.MatchId);
    match.mutable_pot()->set_amount(uint64_t(m_deal.Pot));
    match.mutable_pot()->set_is_active(m_deal.Pot >= Pots::Least);
    for (const int seat : TakenSeats()) *match.add_players() = PlayerOf(seat);
    *match.mutable_match_settings() = Chosen();
    match.set_is_betting_time(m_stage == Stage::Betting);
    // Always to the end of the next time for bets.
    *match.mutable_betting_time_left() = For(moment.Left + SecondsAfterThis());
    *match.mutable_seconds_next_match_will_start_in() =
        For(moment.Left + SecondsAfterThis() + (m_stage == Stage::Betting ? MatchSeconds : 0) - BetSeconds);
    return match;
  }
  std::vector<Any> AfterSnapshot(int viewer, const Moment&) const override {
    std::vector<Any> more;
    for (size_t place = Places; place-- > 0;)
      if (m_draws[place]) more.push_back(Packed(Drawn(place)));
    const auto mine = m_bets.find(viewer);
    if (mine == m_bets.end()) return more;
    for (const auto& bet : mine->second) {
      more.push_back(Packed(ChargedFor(viewer, bet)));  // a bet itself does not tell its stake
      more.push_back(Packed(PlacedBy(viewer, bet)));
    }
    if (m_stage >= Stage::Showing) more.push_back(Packed(ResultsOf(mine->second)));
    return more;
  }
  wire::MatchDescriptor Descriptor() const {
    auto descriptor = Announced<wire::MatchDescriptor>();
    for (const int seat : TakenSeats()) descriptor.add_participants(PlayerAt(seat));
    return descriptor;
  }

  // One animal mostly, sometimes more, sometimes a number.
  static Any Think(const wire::MatchSnapshot& seen, int, Mind& mind) {
    if (!seen.is_betting_time() || mind.Below(10) < 4) return {};
    const auto& stakes = seen.match_settings().possible_bets();
    wire::BetRequest request;
    request.set_amount(stakes[mind.Below(mind.Bold > 0.7 ? stakes.size() - 1 : stakes.size() / 2 + 1)]);
    const int whim = mind.Below(10);
    Bet bet;
    if (whim < 8)
      for (int i = whim < 5 ? 1 : whim - 3; i > 0; --i) bet.Animals.push_back(1 + mind.Below(Animals));
    else
      bet = {{}, 2 + mind.Below(3), mind.Below(100)};
    PutInto(request, bet, std::to_string(mind.Next()));
    return Packed(request);
  }

 private:
  enum class Stage { Waiting, Betting, Drawing, Counting, Showing, Over };
  struct Placed {
    std::string Id;
    Bet Is;
    int64_t Stake = 0;
  };

  void Bring(int seat) { m_cash[seat] = std::max<int64_t>(0, m_deal.Seats[size_t(seat)].Chips); }  // none is a debt
  void Gather() override {
    m_stage = Stage::Waiting;
    m_cash.clear();
    for (const int seat : TakenSeats()) Bring(seat);
  }
  void Start(Effects& effects) override {
    Gather();
    m_stage = Stage::Betting;
    auto created = About<wire::MatchCreatedEvent>();
    effects.Tell(created);
    wire::MatchStartedEvent started;
    *started.mutable_match() = Seen(Effects::Nobody, {.Left = BetSeconds});
    effects.Tell(started);
    Allow(TakenSeats(), BetSeconds, 0.5, 6);
  }

  // The last place comes first, and the first one, which pays most, last.
  void Draw(Effects& effects) {
    const size_t place = MissingIn(m_draws) - 1;
    m_draws[place] = m_chance.Below(10'000);  // nobody can know it before
    effects.Tell(Drawn(place));
    if (place == 0) m_stage = Stage::Counting;
    Pause(place == 0 ? CountSeconds : DrawSeconds);
  }

  void CountPrizes(Effects& effects) {
    m_stage = Stage::Showing;
    std::vector<std::pair<int64_t, int>> winners;
    std::optional<int> lucky;
    for (const auto& [seat, bets] : m_bets) {
      effects.TellOnly(seat, ResultsOf(bets));
      int64_t won = 0;
      for (const auto& bet : bets) won += PrizeOf(bet.Is, bet.Stake, m_draws);
      if (won > 0) {
        winners.emplace_back(-won, seat);
        PayOut(seat, won, effects);
      }
      if (!lucky && std::ranges::any_of(bets, [this](const Placed& bet) { return GetsJackpot(bet); })) lucky = seat;
    }
    if (lucky)
      effects.WinPot(*lucky, [paid = PaidTo(*lucky, 0)](int64_t chips) mutable {
        paid.mutable_player()->set_cash(paid.player().cash() + uint64_t(chips));
        paid.set_amount(uint64_t(chips));
        wire::JackpotWonEvent event;
        *event.mutable_player() = paid.player();
        event.set_amount(uint64_t(chips));
        return std::vector{Packed(paid), Packed(event)};
      });
    std::ranges::sort(winners);
    wire::MatchLeaderBoardEvent board;
    for (const auto& [won, seat] : winners) {
      auto& winner = *board.add_top_winners();
      winner.set_player_id(PlayerAt(seat));
      winner.set_amount(uint64_t(-won));
      winner.set_winning_position(board.top_winners_size());
    }
    effects.Tell(board);
    Pause(ResultSeconds);
  }
  void PayOut(int seat, int64_t chips, Effects& effects) {
    m_cash[seat] += chips;
    effects.Pay(seat, chips, [paid = PaidTo(seat, chips)](int64_t) { return Packed(paid); });
  }
  // A hundredth of each stake goes into the jackpot, and one number in a hundred has the ending. So it gives back what
  // it took in if the ending wins it with a chance of stake / jackpot.
  bool GetsJackpot(const Placed& bet) {
    return m_deal.Pot >= Pots::Least && WinsJackpot(bet.Is, m_draws) &&
           m_chance.Next() % uint64_t(m_deal.Pot) < uint64_t(bet.Stake);
  }

  // ---- What is told of it

  wire::Player PlayerOf(int seat) const {
    wire::Player player;
    player.set_id(PlayerAt(seat));
    const auto cash = m_cash.find(seat);
    player.set_cash(cash == m_cash.end() ? 0 : uint64_t(cash->second));
    player.set_ready(true);
    player.set_active(true);
    return player;
  }
  wire::PlayerCashChargedEvent ChargedFor(int seat, const Placed& bet) const {
    auto charged = About<wire::PlayerCashChargedEvent>();
    *charged.mutable_player() = PlayerOf(seat);
    charged.set_amount(uint64_t(bet.Stake));
    return charged;
  }
  wire::PlayerCashPaidEvent PaidTo(int seat, int64_t chips) const {
    auto paid = About<wire::PlayerCashPaidEvent>();
    *paid.mutable_player() = PlayerOf(seat);
    paid.set_amount(uint64_t(chips));
    return paid;
  }
  wire::PlacedBetEvent PlacedBy(int seat, const Placed& bet) const {
    wire::PlacedBetEvent event;
    *event.mutable_player() = PlayerOf(seat);
    PutInto(event, bet.Is, bet.Id);
    return event;
  }
  wire::BetsResultsEvent ResultsOf(const std::vector<Placed>& bets) const {
    wire::BetsResultsEvent results;
    for (const auto& bet : bets) {
      auto& result = *results.add_results();
      PutInto(result, bet.Is, bet.Id);
      result.set_amount(uint64_t(PrizeOf(bet.Is, bet.Stake, m_draws)));
    }
    return results;
  }
  wire::DrawResultEvent Drawn(size_t place) const {
    wire::DrawResultEvent event;
    event.set_value(*m_draws[place]);
    event.set_position(int32_t(place) + 1);
    return event;
  }

  // From the end of this stage to the next end of betting.
  double SecondsAfterThis() const {
    const auto missing = double(MissingIn(m_draws));
    switch (m_stage) {
      case Stage::Waiting:
        return BetSeconds;
      case Stage::Betting:
        return 0;
      case Stage::Drawing:
        return (missing - 1) * DrawSeconds + CountSeconds + ResultSeconds + ReadySeconds + BetSeconds;
      case Stage::Counting:
        return ResultSeconds + ReadySeconds + BetSeconds;
      case Stage::Showing:
        return ReadySeconds + BetSeconds;
      case Stage::Over:
        return BetSeconds;
    }
    return 0;
  }

  Stage m_stage = Stage::Waiting;
  std::map<int, std::vector<Placed>> m_bets;
  std::map<int, int64_t> m_cash;  // what they have
  Draws m_draws;
};

const Hosts<BichoGame> tables("jogodobicho", Offered());

}  // namespace
}  // namespace localportal::jogodobicho
