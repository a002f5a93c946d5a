// Roulette: betting, the wheel, the payment, and at once the next round. Whoever comes meanwhile waits for it.
#include "rules/roulette.h"

#include <cmath>
#include <numeric>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/roulette/roulette.rpc.h"
#include "rules/roulette_bets.h"

namespace localportal::roulette {
namespace {

namespace wire = quillongames::api::game::roulette;
using namespace rules::roulette;
using engine::Status;

constexpr double WheelSeconds = 8, PaidSeconds = 7;

using Stakes = std::map<int, int64_t>;  // by spot

int64_t SumOf(const Stakes& stakes) {
  return std::accumulate(stakes.begin(), stakes.end(), int64_t(0),
                         [](int64_t sum, const auto& stake) { return sum + stake.second; });
}

wire::Bet Told(int spot, int64_t stake) {
  auto bet = BetOn<wire::Bet>(spot);
  bet.set_amount(uint64_t(stake));
  return bet;
}

class RouletteGame : public GameOf<RouletteGame, wire::SyncView, wire::Settings> {
 public:
  using Moves = Calls<rpc::Roulette::Bet, rpc::Roulette::Delete, rpc::Roulette::DeleteAll>;

  static TableFor<wire::Settings> Means(const rules::Choice& choice) {
    wire::Settings settings;
    settings.set_round_time(uint64_t(SecondsOf(choice)));
    settings.set_wheeling_time(uint64_t(WheelSeconds));
    return {9, settings};
  }
  static GameKind::Card Room(const rules::Choice& choice) {
    return {"ROUL_ROOM_" + choice["time"], std::to_string(SecondsOf(choice)) + " seconds"};
  }
  bool IsOpen() const override { return true; }
  bool NeedsPresence() const override { return true; }
  bool MayGetUp(int seat) const override {
    const auto mine = m_stakes.find(seat);
    return m_stage == Stage::Paid || mine == m_stakes.end() || mine->second.empty();
  }
  bool MayBegin(const std::vector<bool>&) const override { return !TakenSeats().empty(); }

  Answer<wire::BetResponse> Do(int seat, const wire::BetRequest& request, Effects& effects) {
    if (IsTooLate(request)) return TooLate();
    const int64_t stake = request.bet_amount();
    Stakes mine = m_stakes[seat];
    wire::PlayerBetEvent event;
    event.set_player_id(PlayerAt(seat));
    for (const auto& bet : request.bet()) {
      const int spot = SpotOf(bet);
      if (spot < 0 || stake <= 0) return Refusal{Status::InvalidArgument, "no chips can lie so"};
      if ((mine[spot] += stake) > MostOnSpot) return TooMuch();
      *event.add_bet() = Told(spot, stake);
    }
    const int64_t sum = SumOf(mine) - SumOf(m_stakes[seat]);
    if (sum == 0) return Refusal{Status::InvalidArgument, "a bet on nothing"};
    if (SumOf(mine) > MostInAll) return TooMuch();
    m_stakes[seat] = std::move(mine);
    m_isIn.insert(seat);
    event.set_bet_amount(int32_t(sum));
    effects.Pay(seat, -sum, [event](int64_t) { return Packed(event); });
    return wire::BetResponse();
  }

  Answer<wire::DeleteResponse> Do(int seat, const wire::DeleteRequest& request, Effects& effects) {
    if (IsTooLate(request)) return TooLate();
    const int64_t chips = request.bet_amount();
    Stakes mine = m_stakes[seat];
    std::vector<int> spots;
    for (const auto& bet : request.bet()) {
      spots.push_back(SpotOf(bet));
      const auto stake = mine.find(spots.back());
      if (chips <= 0 || stake == mine.end() || stake->second < chips)
        return Refusal{Status::InvalidArgument, "so much does not lie there"};
      if ((stake->second -= chips) == 0) mine.erase(stake);
    }
    m_stakes[seat] = std::move(mine);
    for (const int spot : spots) {
      wire::PlayerDeletedBetEvent event;
      event.set_player_id(PlayerAt(seat));
      event.set_bet_amount(int32_t(chips));
      *event.add_bet() = BetOn<wire::Bet>(spot);
      effects.Pay(seat, chips, [event](int64_t) { return Packed(event); });
    }
    return wire::DeleteResponse();
  }

  Answer<wire::DeleteAllResponse> Do(int seat, const wire::DeleteAllRequest& request, Effects& effects) {
    if (IsTooLate(request)) return TooLate();
    const int64_t sum = SumOf(std::exchange(m_stakes[seat], {}));
    if (sum == 0) return wire::DeleteAllResponse();
    wire::PlayerDeletedAllBetEvent event;
    event.set_player_id(PlayerAt(seat));
    event.set_bet_amount(int32_t(sum));
    effects.Pay(seat, sum, [event](int64_t) { return Packed(event); });
    return wire::DeleteAllResponse();
  }

  void Go(Effects& effects) override {
    if (m_stage == Stage::Betting) {
      m_stage = Stage::Wheeling;
      m_number = m_chance.Below(Pockets);  // nobody can know it before
      effects.Tell(Wheeled(WheelSeconds));
      Pause(WheelSeconds);
    } else if (m_stage == Stage::Wheeling) {
      m_stage = Stage::Paid;
      for (const auto& [seat, stakes] : m_stakes) {
        int64_t won = 0;
        for (const auto& [spot, stake] : stakes) won += Returned(spot, stake, m_number);
        if (won == 0) continue;
        effects.Pay(seat, won);
        auto& win = *m_won.add_player_win();
        win.set_player_id(PlayerAt(seat));
        win.set_bet_amount(int32_t(won));
      }
      effects.Tell(m_won);
      Pause(PaidSeconds);
    } else {
      End();
    }
  }
  // What they have staked stays in the house.
  void Left(int seat, const Sitter&, Effects&) override {
    m_stakes.erase(seat);
    m_isIn.erase(seat);
  }

  wire::SyncView Seen(int, const Moment& moment) const {
    static constexpr std::array phases = {"Waiting", "Betting", "Wheeling", "Paid"};
    wire::SyncView view;
    view.set_phase(phases[size_t(m_stage)]);
    view.set_next_phase_time(uint64_t(moment.Left * 1000));
    for (const int seat : TakenSeats()) view.add_players(PlayerAt(seat));
    for (const int seat : m_isIn) (*view.mutable_player_bets_amount())[PlayerAt(seat)] = 0;
    for (const auto& [seat, stakes] : m_stakes) {
      if (stakes.empty()) continue;
      (*view.mutable_player_bets_amount())[PlayerAt(seat)] = int32_t(SumOf(stakes));
      auto& bets = (*view.mutable_player_bets())[PlayerAt(seat)];
      for (const auto& [spot, stake] : stakes) *bets.add_player_bets() = Told(spot, stake);
    }
    return view;
  }
  std::vector<Any> AfterSnapshot(int, const Moment& moment) const override {
    std::vector<Any> more;
    if (m_stage == Stage::Wheeling) more.push_back(Packed(Wheeled(moment.Left)));
    if (m_stage == Stage::Paid) more = {Packed(Wheeled(0)), Packed(m_won)};
    return more;
  }
  wire::Settings Descriptor() const { return Chosen(); }

  // A few chips, mostly where all put them.
  static Any Think(const wire::SyncView& seen, int, Mind& mind) {
    if (seen.phase() != "Betting" || mind.Below(10) < 3) return {};
    if (mind.Below(40) == 0) return Packed(wire::DeleteAllRequest());
    wire::BetRequest request;
    request.set_bet_amount(int32_t(Chips[size_t(mind.Below(mind.Bold > 0.7 ? 7 : 5))]));
    const int whim = mind.Below(10);
    if (whim == 0)
      for (const int number : Neighbours(mind.Below(Pockets))) *request.add_bet() = BetOn<wire::Bet>(number);
    else
      *request.add_bet() = BetOn<wire::Bet>(whim < 5 ? mind.Below(Pockets) : mind.Below(int(Spots().size())));
    return Packed(request);
  }

 private:
  enum class Stage { Waiting, Betting, Wheeling, Paid };

  // An outage may bring what was meant for the round before. Not every client names it.
  template <class Request>
  bool IsTooLate(const Request& request) const {
    return m_stage != Stage::Betting || (!request.match_id().empty() && request.match_id() != m_deal.MatchId);
  }
  static Refusal TooLate() { return {Status::FailedPrecondition, "no more bets"}; }
  static Refusal TooMuch() { return {Status::ResourceExhausted, "more than may lie there"}; }

  void Gather() override { m_stage = Stage::Waiting; }
  void Start(Effects& effects) override {
    m_stage = Stage::Betting;
    for (const int seat : TakenSeats()) m_isIn.insert(seat);
    auto event = About<wire::MatchCreatedEvent>();
    event.set_betting_window_time(Chosen().round_time());
    effects.Tell(event);
    Allow(TakenSeats(), double(Chosen().round_time()), 0.5, 5);
  }
  wire::MatchWheeledEvent Wheeled(double seconds) const {
    auto event = About<wire::MatchWheeledEvent>();
    event.set_wheeling(true);
    event.set_wheeling_window_time(uint64_t(std::ceil(seconds)));
    event.set_wheel_result(m_number);
    return event;
  }

  Stage m_stage = Stage::Waiting;
  std::set<int> m_isIn;  // the seats that were taken when betting began
  std::map<int, Stakes> m_stakes;
  int m_number = 0;
  wire::PlayerWonBetEvent m_won;
};

const Hosts<RouletteGame> tables("roulette", Offered());

}  // namespace
}  // namespace localportal::roulette
