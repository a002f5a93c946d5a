#pragma once
#include <bitset>
#include <optional>

#include "core/described.h"
#include "quillongames/api/game/jokerpoker/jokerpoker.pb.h"
#include "rules/drawpoker.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace tables {

// Draw poker against the house as its player knows it, at joker poker and at mini poker.
struct DrawPoker {
  using Card = quillongames::api::jokerpoker::Card;
  using Snapshot = quillongames::api::jokerpoker::MatchSnapshot;
  using CreatedEvent = quillongames::api::jokerpoker::MatchCreatedEvent;
  using StartedEvent = quillongames::api::jokerpoker::MatchStartedEvent;
  using DealtEvent = quillongames::api::jokerpoker::UserPlayedEvent;
  using DrawnEvent = quillongames::api::jokerpoker::UserEndedPlayEvent;
  using EndedEvent = quillongames::api::jokerpoker::MatchEndedEvent;
  using ChargedEvent = quillongames::api::jokerpoker::PlayerCashChargedEvent;
  using PaidEvent = quillongames::api::jokerpoker::PlayerCashPaidEvent;
  using PotEvent = quillongames::api::jokerpoker::GoldenCardUpdatedEvent;
  using PotWonEvent = quillongames::api::jokerpoker::GoldenCardWonEvent;
  using PotGivenEvent = quillongames::api::jokerpoker::GoldenCardGivenEvent;
  using Record = quillongames::api::jokerpoker::MatchOptions;
  using Pushed = Messages<CreatedEvent, StartedEvent, DealtEvent, DrawnEvent, EndedEvent, ChargedEvent, PaidEvent,
                          PotEvent, PotWonEvent, PotGivenEvent>;
  using OfOthers = Messages<PotEvent, PotGivenEvent>;

  using Marks = std::bitset<5>;
  struct Hand {
    std::vector<std::string> Faces;  // as PlayingCard shows them: "K-heart", "joker", "golden"
    Marks Held, Prized;
    rules::drawpoker::Prize Is = rules::drawpoker::Prize::None;
    bool operator==(const Hand&) const = default;

    explicit operator bool() const { return !Faces.empty(); }
    bool IsGolden() const;
  };
  // How a round has ended: my hand, then the others. Whoever comes later may not be told.
  struct Result {
    std::vector<Hand> Hands;
    int64_t Won = 0;
    bool operator==(const Result& other) const {
      return Hands.empty() || other.Hands.empty() || (Hands == other.Hands && Won == other.Won);
    }
    // What each hand has its part in.
    int64_t PartOf(size_t hand) const;
    bool IsGolden() const { return !Hands.empty() && Hands.front().IsGolden(); }
    // What these hands have won may be told after them.
    bool IsPaid() const;
  };

  DrawPoker() = default;
  DrawPoker(std::string me, const Snapshot& match);

  void Take(const CreatedEvent&) {}
  void Take(const StartedEvent& event);
  void Take(const DealtEvent& event);
  void Take(const DrawnEvent& event);
  void Take(const EndedEvent&) {}
  void Take(const ChargedEvent&) {}
  void Take(const PaidEvent& event) { TakePrize(event); }
  void Take(const PotEvent& event);
  void Take(const PotWonEvent& event) { TakePrize(event); }
  void Take(const PotGivenEvent&) {}
  void Take(const Record& options);
  bool operator==(const DrawPoker&) const = default;

  // Until all cards lie open.
  double Motion(const DealtEvent&) const { return 0.65; }
  double Motion(const DrawnEvent& event) const { return event.secondary_hands().empty() ? 0.65 : 1.25; }

  bool MayPlay() const { return true; }
  bool MayDeal() const { return !Dealt; }
  bool MayDraw() const { return bool(Dealt); }
  // The cards at these places, as the portal wants them back.
  std::vector<Card> Holding(Marks held) const;

  // For the frame.
  std::vector<SeatFacts> Seats() const { return {{.Player = Me, .HasWallet = true}}; }
  TurnFacts Turn() const { return {}; }
  bool IsPlaying() const { return bool(Dealt); }
  bool IsWaiting() const { return false; }
  int64_t Spent(const ChargedEvent& event) const { return IsMine(event.player_id()) ? int64_t(event.amount()) : 0; }
  bool IsMine(const std::string& player) const { return player.empty() || player == Me; }

  std::string Me;
  Hand Dealt;  // until the others are exchanged
  Result Last;
  std::vector<int64_t> Bets{rules::drawpoker::Bets.begin(), rules::drawpoker::Bets.end()};  // on one hand
  std::vector<int> Counts{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};                                   // of hands
  Aside<int> Count;     // of hands that are dealt; 0: not told
  Aside<int64_t> Paid;  // for the hands that are told next
  Aside<int64_t> Pot;
  Aside<bool> IsHot;  // the pot can be won
  Aside<std::vector<Card>> Told;

 private:
  void Read(const Snapshot& match);
  // The golden card's pot is told as a payment, too, each before or after the card.
  template <class Event>
  void TakePrize(const Event& event) {
    if (IsMine(event.player_id())) (Last.IsPaid() ? Paid.Is : Last.Won) = int64_t(event.amount());
  }
};

// A hand as FiveCards shows it.
struct HandLook {
  std::vector<std::string> cards;
  std::vector<int> held;
  std::optional<std::vector<int>> prized;
  std::string prize, hue;  // a text key, and the scroll's colour
  int64_t sum = 0;
  FIELDS(cards, held, prized, prize, hue, sum)
};
// So many of them, mine first. What I hold lies open in the others, too; what I don't is turned down while it
// `isExchanged`. Before the deal, and beside the golden card, all lie face down.
std::vector<HandLook> LooksOf(const DrawPoker& seen, DrawPoker::Marks held, size_t count, bool isExchanged);
// A text key: "MINI_POKER_FLUSH"; empty for none.
const char* NameOf(rules::drawpoker::Prize prize);
// Cards that win it, as PlayingCard shows them; no others beside them.
std::vector<std::string> ExampleOf(rules::drawpoker::Prize prize);

}  // namespace tables
