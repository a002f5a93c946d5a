// Draw poker against the house, as joker poker and as mini poker. A round is a match, and the next one begins at once;
// it waits until the player deals.
#include "localportal/accounts/pots.h"
#include "localportal/tables/hosts.h"
#include "quillongames/api/game/jokerpoker/jokerpoker.rpc.h"
#include "rules/drawpoker.h"

namespace localportal::drawpoker {
namespace {

namespace wire = quillongames::api::jokerpoker;
using namespace rules::drawpoker;
using engine::Status;
using rules::Cards;

constexpr double SecondsToWait = 3600;  // for a player who may have gone; then the portal exchanges their cards

wire::PlayType Told(Prize prize) {
  using namespace quillongames::api::jokerpoker;
  static constexpr std::array types = {PLAY_TYPE_NONE,           PLAY_TYPE_HIGH_PAIR,
                                       PLAY_TYPE_TWO_PAIRS,      PLAY_TYPE_THREE_OF_A_KIND,
                                       PLAY_TYPE_STRAIGHT,       PLAY_TYPE_FLUSH,
                                       PLAY_TYPE_FULL_HOUSE,     PLAY_TYPE_POKER,
                                       PLAY_TYPE_STRAIGHT_FLUSH, PLAY_TYPE_ROYAL_FLUSH_JOKER,
                                       PLAY_TYPE_REPOKER,        PLAY_TYPE_ROYAL_STRAIGHT_FLUSH};
  return types[size_t(prize)];
}

wire::Card Told(const rules::Card& card, size_t position) {
  static constexpr std::array suits = {"", "♣", "♠", "♥", "♦"};
  wire::Card told;
  told.set_rank(uint32_t(card.Rank));
  told.set_suit(suits[size_t(card.Suit)]);
  told.set_position_on_hand(uint32_t(position));
  told.set_is_visible(true);
  return told;
}

wire::Hand Told(const Cards& cards, Marks held) {
  const Play play = PlayOf(cards);
  wire::Hand hand;
  hand.set_play_type(Told(play.Is));
  for (size_t i = 0; i < cards.size(); ++i) {
    auto& card = *hand.add_cards() = Told(cards[i], i);
    card.set_is_held(held[i]);
    card.set_is_win_card(play.Counts[i]);
  }
  return hand;
}

template <class Guise>
class DrawPoker : public GameOf<DrawPoker<Guise>, wire::MatchSnapshot, wire::MatchOptions> {
  using Base = GameOf<DrawPoker<Guise>, wire::MatchSnapshot, wire::MatchOptions>;
  using Base::m_deal, Base::m_chance;
  using typename Base::Moment;

 public:
  using Moves = Calls<typename Guise::Play, typename Guise::EndPlay>;
  using Charged = wire::PlayerCashChargedEvent;
  using Paid = wire::PlayerCashPaidEvent;
  static constexpr bool IsMiniGame = Guise::IsMiniGame;

  static TableFor<wire::MatchOptions> Means(const rules::Choice&) {
    wire::MatchOptions options;
    options.mutable_possible_bets()->Add(Bets.begin(), Bets.end());
    for (uint32_t hands = Guise::LeastHands; hands <= Guise::MostHands; ++hands) options.add_possible_hands(hands);
    return {1, options};
  }
  static std::string PresetName(const rules::Choice&) { return "alone"; }
  static std::vector<Any> PotChanged(const std::string& match, const std::string& winner, int64_t won, int64_t now) {
    wire::GoldenCardGivenEvent event;
    event.set_match_id(match);
    event.set_winner_id(winner);
    event.set_amount(uint64_t(won));
    if (winner.empty()) return {Packed(Pot(now))};
    return {Packed(event), Packed(Pot(now))};
  }
  bool IsOpen() const override { return true; }
  bool MayBegin(const std::vector<bool>&) const override { return !this->TakenSeats().empty(); }

  Answer<wire::PlayResponse> Do(int seat, const wire::PlayRequest& request, Effects& effects) {
    if (m_stage != Stage::Waiting) return NotNow("cards are dealt already, or not yet");
    const uint32_t hands = request.number_of_hands();
    const uint64_t bet = hands ? request.bet() / hands : 0;
    if (hands < Guise::LeastHands || hands > Guise::MostHands || bet * hands != request.bet() ||
        !std::ranges::count(Bets, int64_t(bet)))
      return Refusal{Status::InvalidArgument, "no such stake"};
    m_bet = int64_t(bet);
    m_hands = int(hands);
    m_dealt = Deal(m_chance);
    m_stage = Stage::Dealt;
    const int64_t stake = m_bet * m_hands;
    this->Pay(seat, -stake, effects);
    effects.Feed(stake);
    auto event = this->template About<wire::UserPlayedEvent>(seat);
    if (Pots::IsWonBy(stake, m_deal.Pot, m_chance)) {
      *event.mutable_primary_hand() = Told(m_dealt, {});
      auto& golden = *event.mutable_primary_hand()->mutable_cards(m_chance.Below(int(m_dealt.size())));
      golden.set_is_gold(true);
      this->Pay(seat, stake, effects);  // nothing is played for it
      effects.WinPot(seat, [event, player = this->PlayerAt(seat)](int64_t chips) {
        const auto& match = event.match_id();
        return std::vector{Packed(Won<wire::GoldenCardWonEvent>(match, player, chips)),
                           Packed(Won<wire::PlayerCashPaidEvent>(match, player, chips)), Packed(event),
                           Packed(Ended(match, chips))};
      });
      m_legacy.clear();
      this->End();
      return wire::PlayResponse();
    }
    *event.mutable_primary_hand() = Told(m_dealt, Hints(m_dealt));
    effects.Tell(event);
    this->Allow({seat}, SecondsToWait);
    return wire::PlayResponse();
  }

  Answer<wire::EndPlayResponse> Do(int seat, const wire::EndPlayRequest& request, Effects& effects) {
    if (m_stage != Stage::Dealt) return NotNow("no cards are dealt");
    Marks held;
    for (const auto& card : request.cards_to_hold()) {
      const size_t at = card.position_on_hand();
      if (at >= m_dealt.size() || int(card.rank()) != m_dealt[at].Rank || card.suit() != Told(m_dealt[at], at).suit())
        return Refusal{Status::InvalidArgument, "you do not have this card"};
      held.set(at);
    }
    Exchange(seat, held, effects);
    return wire::EndPlayResponse();
  }

  // The player has gone, or fallen asleep.
  void Go(Effects& effects) override {
    if (m_stage == Stage::Dealt) return Exchange(0, Hints(m_dealt), effects);
    wire::PlayerKickedEvent event;
    event.set_player_id(this->PlayerAt(0));
    event.set_reason(wire::KICK_REASON_AFK);
    effects.Tell(event);
    effects.Unseat(0);
    this->Allow({0}, SecondsToWait);
  }
  void Left(int, const Game::Sitter&, Effects&) override {
    if (m_stage != Stage::Gathering) this->End();
  }

  wire::MatchSnapshot Seen(int, const Moment&) const {
    wire::MatchSnapshot match;
    if (m_stage == Stage::Dealt) {
      match.set_last_action(wire::PLAYER_ACTION_PLAY);
      match.set_number_of_hands(uint32_t(m_hands));
      *match.mutable_primary_hand() = Told(m_dealt, Hints(m_dealt));
    } else if (!match.ParseFromString(m_deal.Before) || m_deal.Before.empty()) {
      match.set_last_action(wire::PLAYER_ACTION_PENDING_TO_PLAY);
    }
    match.set_id(m_deal.MatchId);
    match.mutable_player()->set_id(this->PlayerAt(0));
    match.mutable_player()->set_cash(
        uint64_t(std::max<int64_t>(0, m_deal.Seats[0].Chips - (m_stage == Stage::Dealt ? m_bet * m_hands : 0))));
    *match.mutable_match_options() = this->Chosen();
    return match;
  }
  std::string Legacy() const override { return m_legacy; }
  wire::MatchOptions Descriptor() const { return this->Chosen(); }

  // What would come for the cards that are not held.
  std::vector<wire::Card> Hidden(int) const {
    std::vector<wire::Card> hidden;
    if (m_stage != Stage::Dealt) return hidden;
    rules::Chance chance = m_chance;
    const Marks held = Hints(m_dealt);
    const Cards next = rules::drawpoker::Exchange(m_dealt, held, chance);
    for (size_t i = 0; i < next.size(); ++i)
      if (!held[i]) hidden.push_back(Told(next[i], i));
    return hidden;
  }

  static Any Think(const wire::MatchSnapshot& seen, int, Mind& mind) {
    if (seen.last_action() == wire::PLAYER_ACTION_PLAY) {
      wire::EndPlayRequest request;
      for (const auto& card : seen.primary_hand().cards())
        if (card.is_held() != mind.Errs()) *request.add_cards_to_hold() = card;
      return Packed(request);
    }
    wire::PlayRequest request;
    const auto& options = seen.match_options();
    request.set_number_of_hands(options.possible_hands(mind.Below(options.possible_hands_size())));
    request.set_bet(options.possible_bets(mind.Below(std::min(6, options.possible_bets_size()))) *
                    request.number_of_hands());
    return Packed(request);
  }

 private:
  enum class Stage { Gathering, Waiting, Dealt };

  void Gather() override { m_stage = Stage::Gathering; }
  void Start(Effects& effects) override {
    m_stage = Stage::Waiting;
    m_legacy = m_deal.Before;
    effects.Tell(this->template About<wire::MatchCreatedEvent>());
    wire::MatchStartedEvent event;
    *event.mutable_match() = Seen(0, {});
    effects.Tell(event);
    effects.Tell(Pot(m_deal.Pot));
    this->Allow(this->TakenSeats(), SecondsToWait);
  }
  void Exchange(int seat, Marks held, Effects& effects) {
    auto event = this->template About<wire::UserEndedPlayEvent>(seat);
    int64_t won = 0;
    for (int hand = 0; hand < m_hands; ++hand) {
      const Cards cards = rules::drawpoker::Exchange(m_dealt, held, m_chance);
      won += m_bet * Pays(PlayOf(cards).Is);
      *(hand ? event.add_secondary_hands() : event.mutable_primary_hand()) = Told(cards, held);
    }
    m_stage = Stage::Gathering;
    this->Pay(seat, won, effects);
    effects.Tell(event);
    effects.Tell(Ended(m_deal.MatchId, won));

    wire::MatchSnapshot last;
    last.set_last_action(wire::PLAYER_ACTION_END_PLAY);
    last.set_number_of_hands(uint32_t(m_hands));
    *last.mutable_primary_hand() = event.primary_hand();
    *last.mutable_secondary_hands() = event.secondary_hands();
    last.set_total_won(uint64_t(won));
    m_legacy = last.SerializeAsString();
    this->End();
  }

  template <class Event>
  static Event Won(const std::string& match, const std::string& player, int64_t chips) {
    Event event;
    event.set_match_id(match);
    event.set_player_id(player);
    event.set_amount(uint64_t(chips));
    return event;
  }
  static wire::MatchEndedEvent Ended(const std::string& match, int64_t won) {
    wire::MatchEndedEvent event;
    event.set_match_id(match);
    event.set_total_win(uint64_t(won));
    return event;
  }
  static wire::GoldenCardUpdatedEvent Pot(int64_t chips) {
    wire::GoldenCardUpdatedEvent event;
    event.set_amount(uint64_t(chips));
    event.set_is_active(chips >= Pots::Least);
    return event;
  }

  Stage m_stage = Stage::Gathering;
  int64_t m_bet = 0;  // on each hand
  int m_hands = 0;
  Cards m_dealt;
  std::string m_legacy;  // how the last round ended, as a snapshot
};

struct JokerPoker {
  using Play = rpc::JokerPoker::Play;
  using EndPlay = rpc::JokerPoker::EndPlay;
  static constexpr uint32_t LeastHands = 1, MostHands = 10;
  static constexpr bool IsMiniGame = false;
};
struct MiniPoker {
  using Play = rpc::MiniPoker::Play;
  using EndPlay = rpc::MiniPoker::EndPlay;
  static constexpr uint32_t LeastHands = 3, MostHands = 3;
  static constexpr bool IsMiniGame = true;
};

const rules::Offer offer;
const Hosts<DrawPoker<JokerPoker>> jokerPoker("jokerpoker", offer);
const Hosts<DrawPoker<MiniPoker>> miniPoker("minipoker", offer);

}  // namespace
}  // namespace localportal::drawpoker
