// The mini slot. A spin is a match, and the next one begins at once; it waits until the player spins.
#include "rules/minislot.h"

#include "localportal/accounts/pots.h"
#include "localportal/tables/hosts.h"
#include "quillongames/api/game/minislot/minislot.rpc.h"

namespace localportal::minislot {
namespace {

namespace wire = quillongames::api::minislot;
using namespace rules::minislot;
using engine::Status;

constexpr const char* JackpotId = "minislot";
constexpr double SecondsToWait = 3600;

wire::Combination Told(const Figures& figures) {
  wire::Combination combination;
  combination.set_figure_one(wire::Figure(figures[0]));
  combination.set_figure_two(wire::Figure(figures[1]));
  combination.set_figure_three(wire::Figure(figures[2]));
  return combination;
}

class MiniSlot : public GameOf<MiniSlot, wire::Match, wire::Match> {
 public:
  using Moves = Calls<rpc::Minislot::Spin>;
  using Charged = wire::PlayerCashChargedEvent;
  using Paid = wire::PlayerCashPaidEvent;
  static constexpr bool IsMiniGame = true;

  static TableFor<wire::Match> Means(const rules::Choice&) { return {1, {}}; }
  static std::string PresetName(const rules::Choice&) { return "alone"; }
  static std::vector<Any> PotChanged(const std::string& match, const std::string& winner, int64_t won, int64_t now) {
    auto event = About<wire::JackpotGivenEvent>(match, won);
    event.set_winner_payer_id(winner);
    if (winner.empty()) return {Packed(Pot(match, now))};
    return {Packed(event), Packed(Pot(match, now))};
  }
  bool IsOpen() const override { return true; }
  bool MayBegin(const std::vector<bool>&) const override { return !TakenSeats().empty(); }

  Answer<wire::SpinResponse> Do(int seat, const wire::SpinRequest& request, Effects& effects) {
    if (!m_maySpin) return NotNow("wait for the next spin");
    const auto bet = int64_t(request.bet());
    if (!std::ranges::count(Bets, bet)) return Refusal{Status::InvalidArgument, "no such stake"};
    m_maySpin = false;
    auto started = Game::About<wire::MatchStartedEvent>(seat);
    started.set_bet(request.bet());
    effects.Tell(started);
    Pay(seat, -bet, effects);
    effects.Feed(bet);

    const Figures figures = Spin(m_chance);
    wire::SpinResponse response;
    response.set_prize(uint64_t(Pays(figures, bet)));
    *response.mutable_combination() = Told(figures);
    Pay(seat, int64_t(response.prize()), effects);
    if (Pots::IsWonBy(bet, m_deal.Pot, m_chance))
      effects.WinPot(seat, [match = m_deal.MatchId, player = PlayerAt(seat)](int64_t chips) {
        auto event = About<wire::JackpotWonEvent>(match, chips);
        event.set_player_id(player);
        return std::vector{Packed(event)};
      });

    wire::MatchEndedEvent ended;
    ended.set_id(m_deal.MatchId);
    ended.set_player_id(PlayerAt(seat));
    ended.set_bet(request.bet());
    ended.set_prize_amount(response.prize());
    for (const int figure : figures) ended.set_combination(ended.combination() + char('0' + figure));
    effects.Tell(ended);

    m_last.set_player_id(PlayerAt(seat));
    m_last.set_bet(request.bet());
    m_last.set_prize_amount(response.prize());
    *m_last.mutable_combination() = response.combination();
    End();
    return response;
  }

  // Nobody has played for an hour.
  void Go(Effects& effects) override {
    effects.Unseat(0);
    Allow({0}, SecondsToWait);
  }
  void Left(int, const Sitter&, Effects&) override {
    if (std::exchange(m_maySpin, false)) End();
  }

  wire::Match Seen(int, const Moment&) const {
    wire::Match match = m_last;
    match.set_id(m_deal.MatchId);
    match.set_jackpot_amount(uint64_t(m_deal.Pot));
    *match.mutable_started_at() = StartedAt();
    return match;
  }
  std::string Legacy() const override { return m_last.SerializeAsString(); }
  wire::Match Descriptor() const { return Seen(0, {}); }

  static Any Think(const wire::Match&, int, Mind& mind) {
    wire::SpinRequest request;
    request.set_bet(uint64_t(Bets[size_t(mind.Below(4))]));
    return Packed(request);
  }

 private:
  void Gather() override {
    m_maySpin = false;
    m_last.ParseFromString(m_deal.Before);
  }
  void Start(Effects& effects) override {
    m_last.ParseFromString(m_deal.Before);
    m_maySpin = true;
    effects.Tell(Game::About<wire::MatchCreatedEvent>());
    effects.Tell(Pot(m_deal.MatchId, m_deal.Pot));
    Allow(TakenSeats(), SecondsToWait);
  }

  template <class Event>
  static Event About(const std::string& match, int64_t chips) {
    Event event;
    event.set_match_id(match);
    event.set_jackpot_id(JackpotId);
    event.set_amount(uint64_t(chips));
    return event;
  }
  static wire::JackpotUpdatedEvent Pot(const std::string& match, int64_t chips) {
    auto event = About<wire::JackpotUpdatedEvent>(match, chips);
    event.set_active(chips >= Pots::Least);
    return event;
  }

  bool m_maySpin = false;
  wire::Match m_last;  // how the last spin ended
};

const rules::Offer offer;
const Hosts<MiniSlot> miniSlot("minislot", offer);

}  // namespace
}  // namespace localportal::minislot
