// Tute: win tricks, and declare king and horse after one. The most points win a round, or four kings at once.
#include "localportal/tables/tute.h"

#include <optional>

#include "localportal/tables/tricks.h"
#include "quillongames/api/game/tute/tute.rpc.h"

namespace localportal::tute {
namespace {

using namespace rules::tute;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;
using WireCard = quillongames::api::game::gambling::cards::Card;
using WireSuit = quillongames::api::game::gambling::cards::CardSuit;

constexpr double TurnSeconds = 20, SecondsToReady = 15;
constexpr double SecondsToDealTwo = 4, SecondsToDeal = 6.5, SecondsOfTrick = 3;  // as long as they take to see

struct Wire {
  using Match = wire::Match;
  using Options = wire::Options;
  using MatchDescriptor = wire::MatchDescriptor;
  using MatchStartedEvent = wire::MatchStartedEvent;
  using MatchEndedEvent = wire::MatchEndedEvent;
  using PlayerJoinedEvent = wire::PlayerJoinedEvent;
  using PlayerLeftEvent = wire::PlayerLeftEvent;
  using AFKEvent = wire::AFKEvent;
  using CashChargedEvent = wire::CashChargedEvent;
  using CashPaidEvent = wire::CashPaidEvent;
  using CardDealtEvent = wire::CardDealtEvent;
  using TurnChangedEvent = wire::TurnChangedEvent;
  using PlayerReadiedForNextRoundEvent = wire::PlayerReadiedForNextRoundEvent;
};

class TuteGame : public TrickGame<TuteGame, Wire> {
 public:
  using Moves =
      Calls<rpc::Tute::Play, rpc::Tute::DeclareAnnouncement, rpc::Tute::ChangeTrumpCard, rpc::Tute::ReadyForNextRound>;
  using Vote = VoteBy<rpc::Tute::SubmitRematchVote, wire::NextMatchVoteStartedEvent, wire::PlayerVotedForRematchEvent,
                      wire::NextMatchVoteFinishedEvent>;

  static TableFor<wire::Options> Means(const rules::Choice& choice) {
    wire::Options options;
    options.set_team_size(uint32_t(SeatsOf(ModeOf(choice))));
    *options.mutable_turn_time() = For(TurnSeconds);
    options.set_bet(choice.Bet);
    options.set_compete_for_chips(true);
    options.set_mode(wire::Mode(int(ModeOf(choice))));
    options.set_match_rounds(uint32_t(RoundsOf(choice)));
    *options.mutable_between_tricks_offset() = For(SecondsOfTrick);
    *options.mutable_between_rounds_offset() = For(SecondsToReady);
    return {SeatsOf(ModeOf(choice)), options};
  }
  static bool IsInPairs(const wire::Options& options, int) { return options.mode() == wire::MODE_2_VS_2; }

  Answer<wire::PlayResponse> Do(int seat, const wire::PlayRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    const Card card = CardFrom(request.card());
    if (!std::ranges::count(PlayableFor(seat), card))
      return Refusal{engine::Status::InvalidArgument, "this card may not be played now"};
    rules::TakeOut(Hand(seat), {card});
    m_trick.push_back({seat, card});
    m_mayDeclare = m_mayChange = false;
    wire::PlayPerformedEvent event;
    event.set_player_id(PlayerAt(seat));
    Put(card, event.mutable_card());
    event.set_value(uint32_t(Worth(card)));
    event.set_hand_remaining_size(uint32_t(Hand(seat).size()));
    effects.Tell(event);
    if (m_trick.size() < m_hands.size())
      BeginTurn(After(seat), effects);
    else
      EndTrick(effects);
    return wire::PlayResponse();
  }
  Answer<wire::DeclareAnnouncementResponse> Do(int seat, const wire::DeclareAnnouncementRequest& request,
                                               Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    const auto& asked = request.announcement();
    const auto allowed = AllowedFor(seat);
    if (std::ranges::none_of(allowed, [&](const auto& one) {
          return one.kind() == asked.kind() &&
                 (one.kind() == wire::ANNOUNCEMENT_KIND_TUTE || one.suit() == asked.suit());
        }))
      return Refusal{engine::Status::InvalidArgument, "you cannot declare this now"};
    m_mayDeclare = false;
    const bool isTute = asked.kind() == wire::ANNOUNCEMENT_KIND_TUTE;
    auto event = About<wire::AnnouncementDeclaredEvent>(seat);
    *event.mutable_announcement() = asked;
    const Cards cards = isTute ? TuteIn(Hand(seat)) : Cards{{Horse, int(asked.suit())}, {King, int(asked.suit())}};
    Put(cards, event.mutable_cards());
    m_known.insert(m_known.end(), cards.begin(), cards.end());
    if (!isTute) {
      m_sung.push_back(asked.suit());
      m_made[size_t(SideOf(seat))].Declared += SongWorth(asked.suit(), m_trump);
    }
    effects.Tell(event);
    if (isTute) EndRound(SideOf(seat), &asked, effects);
    return wire::DeclareAnnouncementResponse();
  }
  Answer<wire::ChangeTrumpCardResponse> Do(int seat, const wire::ChangeTrumpCardRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    const Card card = ChangeFor(m_upturned);
    if (!MayChange(seat) || CardFrom(request.card()) != card)
      return Refusal{engine::Status::InvalidArgument, "you cannot change the trump card now"};
    auto event = About<wire::TrumpCardChangedEvent>(seat);
    Put(m_upturned, event.mutable_from());
    Put(card, event.mutable_to());
    rules::TakeOut(Hand(seat), {card});
    Hand(seat).push_back(m_upturned);
    m_known.push_back(std::exchange(m_upturned, card));
    effects.Tell(event);
    TellChoices(seat, effects);
    return wire::ChangeTrumpCardResponse();
  }
  Answer<wire::ReadyForNextRoundResponse> Do(int seat, const wire::ReadyForNextRoundRequest&, Effects& effects) {
    if (TakeReady(seat, effects)) DealHands(effects);
    return wire::ReadyForNextRoundResponse();
  }
  void Go(Effects& effects) override { BeginTurn(m_first, effects); }

  wire::Match Seen(int viewer, const Moment& moment) const {
    wire::Match match;
    FillFrame(match, moment);
    *match.mutable_options() = Chosen();
    for (int seat = 0; seat < int(m_hands.size()); ++seat) {  // free ones too: the place in the list is the position
      auto& player = *match.add_players();
      player.set_id(PlayerAt(seat));
      player.set_has_left(HasLeft(seat));
      player.set_hand_cards(int64_t(Hand(seat).size()));
      if (seat == viewer) Put(Hand(seat), player.mutable_hand());
      if (!PlayerAt(seat).empty()) (*match.mutable_rounds_won())[PlayerAt(seat)] = TotalOf(SideOf(seat));
    }
    if (m_stage == Stage::Waiting) return match;
    match.mutable_turn()->set_player(PlayerAt(m_inTurn));  // in pauses too, with less than no time
    *match.mutable_turn()->mutable_remaining() =
        m_stage == Stage::Playing ? TurnOf(m_inTurn, moment.Left).duration() : For(-1);
    auto& dealer = *match.mutable_dealer();
    dealer.set_player(PlayerAt(m_dealer));
    dealer.set_deal_completed(true);
    Put(m_upturned, dealer.mutable_trump());
    dealer.set_trump_suit(WireSuit(m_trump));
    for (size_t i = 0; i < m_stock.size(); ++i) dealer.mutable_deck()->add_cards();
    FillRound(viewer, *match.mutable_round());
    return match;
  }
  std::vector<Any> AfterSnapshot(int viewer, const Moment& moment) const override {
    std::vector<Any> more;
    if (m_stage == Stage::Playing) {
      more.push_back(Packed(TurnOf(m_inTurn, moment.Left)));
      if (viewer == m_inTurn)
        for (auto& choice : ChoicesOf(viewer)) more.push_back(std::move(choice));
    }
    if ((m_stage == Stage::Between || m_stage == Stage::Over) && m_lastRound) more.push_back(Packed(*m_lastRound));
    TellAfter(more);
    return more;
  }
  uint32_t TotalOf(int side) const { return m_roundsWon.empty() ? 0 : uint32_t(m_roundsWon[size_t(side)]); }

  std::vector<WireCard> Hidden(int viewer) const {
    std::vector<WireCard> hidden;
    if (m_stage == Stage::Waiting || m_stage == Stage::Between || m_stage == Stage::Over) return hidden;
    Cards seen = m_known;
    seen.push_back(m_upturned);
    AddHidden(m_stock, seen, hidden);
    for (const int seat : TakenSeats())
      if (seat != viewer) AddHidden(Hand(seat), seen, hidden);
    return hidden;
  }

  static Any Think(const wire::Match& seen, int seat, Mind& mind) { return NextCall(seen, seat, mind); }

 private:
  struct Made {
    int Tricks = 0, Declared = 0, Prize = 0;
    int Points() const { return Tricks + Declared + Prize; }
  };
  Mode Playing() const { return Mode(int(Chosen().mode())); }

  void Gather() override {
    Clear();
    m_roundsWon.assign(size_t(Sides()), 0);
    m_lastRound.reset();
  }
  void Start(Effects& effects) override {
    Gather();
    TellStart(effects);
    m_dealer = m_chance.OneOf(TakenSeats());
    DealHands(effects);
  }

  void DealHands(Effects& effects) {
    m_stage = Stage::Dealing;
    m_dealer = After(m_dealer);
    m_first = m_inTurn = After(m_dealer);
    m_stock = Deck(Playing());
    m_chance.Shuffle(m_stock);
    for (auto& hand : m_hands) hand.clear();
    m_trick.clear();
    m_made.assign(size_t(Sides()), {});
    m_known.clear();
    m_sung.clear();
    m_mayDeclare = m_mayChange = m_isTrumpDrawn = false;
    m_lastRound.reset();

    auto started = About<wire::RoundStartedEvent>();
    started.set_starter_player(PlayerAt(m_first));
    effects.Tell(started);
    const int cards = HandSize(Playing()) * int(m_hands.size());
    for (int i = 0, seat = m_first; i < cards; ++i, seat = After(seat)) {
      m_upturned = TakeTop(m_stock);  // with more than two, the dealer's last card
      GiveCard(seat, m_upturned, effects);
    }
    if (Playing() == Mode::OneVsOne) {  // it lies under the stock
      m_upturned = m_stock.front();
      m_stock.erase(m_stock.begin());
    }
    m_trump = m_upturned.Suit;
    auto chosen = About<wire::TrumpChosenEvent>();
    Put(m_upturned, chosen.mutable_card());
    effects.Tell(chosen);
    this->Pause(Playing() == Mode::OneVsOne ? SecondsToDealTwo : SecondsToDeal);
  }

  // ---- A turn

  Cards PlayableFor(int seat) const { return Playable(Hand(seat), CardsOf(m_trick), m_trump, !m_stock.empty()); }
  // Who has won a trick may declare once before the next.
  std::vector<wire::Announcement> AllowedFor(int seat) const {
    std::vector<wire::Announcement> allowed;
    if (!m_mayDeclare) return allowed;
    for (const int suit : SongsIn(Hand(seat))) {
      if (std::ranges::count(m_sung, suit)) continue;
      wire::Announcement one;
      one.set_kind(suit == m_trump ? wire::ANNOUNCEMENT_KIND_FORTY : wire::ANNOUNCEMENT_KIND_TWENTY);
      one.set_suit(WireSuit(suit));
      allowed.push_back(one);
    }
    if (!TuteIn(Hand(seat)).empty()) {
      wire::Announcement tute;
      tute.set_kind(wire::ANNOUNCEMENT_KIND_TUTE);
      allowed.push_back(tute);
    }
    return allowed;
  }
  bool MayChange(int seat) const {
    return m_mayChange && !m_stock.empty() && std::ranges::count(Hand(seat), ChangeFor(m_upturned)) > 0;
  }
  // What only the player in turn is told.
  std::vector<Any> ChoicesOf(int seat) const {
    std::vector<Any> choices;
    auto playable = About<wire::PlayableCardsEvent>(seat);
    Put(PlayableFor(seat), playable.mutable_playable_cards());
    choices.push_back(Packed(playable));
    if (const auto allowed = AllowedFor(seat); !allowed.empty()) {
      auto event = About<wire::AllowedAnnouncementsOnTrickEvent>(seat);
      for (const auto& one : allowed) *event.add_announcements() = one;
      choices.push_back(Packed(event));
    }
    if (MayChange(seat)) {
      auto event = About<wire::TrumpCardChangeAllowedOnTrickEvent>(seat);
      Put(ChangeFor(m_upturned), event.mutable_allowed_card());
      choices.push_back(Packed(event));
    }
    return choices;
  }
  void TellChoices(int seat, Effects& effects) {
    for (const auto& choice : ChoicesOf(seat))
      effects.TellEach([&](int viewer) { return viewer == seat ? choice : Any(); });
  }
  void BeginTurn(int seat, Effects& effects) {
    m_stage = Stage::Playing;
    m_inTurn = seat;
    const double seconds = SecondsFor(seat, TurnSeconds);
    effects.Tell(TurnOf(seat, seconds));
    TellChoices(seat, effects);
    Ask(seat, seconds, 1, ThoughtOver(PlayableFor(seat).size()));
  }

  // ---- The end of a trick, and of a round

  void EndTrick(Effects& effects) {
    m_stage = Stage::Resting;
    const Cards cards = CardsOf(m_trick);
    m_first = m_trick[With(m_trump).BestOf(cards)].Seat;
    auto& made = m_made[size_t(SideOf(m_first))];
    auto event = About<wire::TrickEndedEvent>();
    event.set_winner(PlayerAt(m_first));
    int points = 0;
    for (const auto& card : cards) {
      points += Worth(card);
      Put(card, event.add_cards());
    }
    made.Tricks += points;
    const bool isLast = Hand(m_first).empty();
    if (isLast) made.Prize = LastTrick;
    event.set_points(uint32_t(points + (isLast ? LastTrick : 0)));
    for (int side = 0; side < Sides(); ++side)
      (*event.mutable_total_player_points())[NameOf(side)] = uint32_t(m_made[size_t(side)].Points());
    effects.Tell(event);
    m_trick.clear();
    m_mayDeclare = m_mayChange = true;
    if (isLast) return EndRound(BestSide(), nullptr, effects);
    if (Playing() == Mode::OneVsOne)
      for (const int seat : {m_first, After(m_first)}) DrawFor(seat, effects);
    this->Pause(SecondsOfTrick);
  }
  // The upturned card is drawn last.
  void DrawFor(int seat, Effects& effects) {
    if (!m_stock.empty()) {
      GiveCard(seat, TakeTop(m_stock), effects);
    } else if (!m_isTrumpDrawn) {
      m_isTrumpDrawn = true;
      GiveCard(seat, m_upturned, effects);
    }
  }
  // If some are level, the last trick decides.
  int BestSide() const {
    int best = SideOf(m_first);
    for (int side = 0; side < Sides(); ++side)
      if (m_made[size_t(side)].Points() > m_made[size_t(best)].Points()) best = side;
    return best;
  }
  void EndRound(int winner, const wire::Announcement* tute, Effects& effects) {
    m_stage = Stage::Between;
    ++m_roundsWon[size_t(winner)];
    auto event = About<wire::RoundEndedEvent>();
    event.set_winner(NameOf(winner));
    if (tute) *event.mutable_winner_announcement() = *tute;
    for (int side = 0; side < Sides(); ++side) {
      const auto& made = m_made[size_t(side)];
      auto& summary = (*event.mutable_summaries())[NameOf(side)];
      summary.set_trick_points(uint32_t(made.Tricks));
      summary.set_declaration_points(uint32_t(made.Declared));
      summary.set_prize_points(uint32_t(made.Prize));
      summary.set_round_points(uint32_t(made.Points()));
      summary.set_total_rounds_won(TotalOf(side));
    }
    m_lastRound = event;
    effects.Tell(event);
    if (m_roundsWon[size_t(winner)] >= int(Chosen().match_rounds())) return EndMatch(winner, effects);
    AskAside(TakenSeats(), SecondsToReady, 2, 5);
  }

  void FillRound(int viewer, wire::Match::Round& round) const {
    if (m_stage == Stage::Playing && viewer == m_inTurn)
      for (const auto& one : AllowedFor(viewer)) *round.add_next_trick_allowed_announcements() = one;
    *round.mutable_started_at() = StartedAt();
    *round.mutable_ended_at() = NotYet();
    if (m_lastRound) round.mutable_ended_at()->set_seconds(m_deal.Began + 1);
    round.set_starter(PlayerAt(After(m_dealer)));
    auto& summary = *round.mutable_summary();
    for (const int seat : TakenSeats()) {
      const auto& made = m_made[size_t(SideOf(seat))];
      (*summary.mutable_trick_points())[PlayerAt(seat)] = uint32_t(made.Tricks);
      (*summary.mutable_declaration_points())[PlayerAt(seat)] = uint32_t(made.Declared);
      (*summary.mutable_prize_points())[PlayerAt(seat)] = uint32_t(made.Prize);
      (*summary.mutable_total_points())[PlayerAt(seat)] = uint32_t(made.Points());
    }
    for (const auto& play : m_trick) {
      auto& one = *round.mutable_current_trick()->add_player_tricks();
      Put(play.Is, one.mutable_card());
      one.set_player(PlayerAt(play.Seat));
      one.set_points(uint32_t(Worth(play.Is)));
    }
  }

  Cards m_stock;  // without the upturned card
  Card m_upturned;
  int m_dealer = 0, m_first = 0, m_inTurn = 0, m_trump = 0;
  bool m_isTrumpDrawn = false;
  bool m_mayDeclare = false, m_mayChange = false;  // the player in turn has won the trick before
  std::vector<int> m_sung;                         // suits
  Cards m_known;                                   // in somebody's hand, but all have seen them
  std::vector<Made> m_made;                        // by side
  std::vector<int> m_roundsWon;                    // by side
  std::optional<wire::RoundEndedEvent> m_lastRound;
};

const Hosts<TuteGame> tables("tute", Offered());

}  // namespace
}  // namespace localportal::tute
