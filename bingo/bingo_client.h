#pragma once
#include <memory>
#include <string>

#include "bingo/account.h"
#include "bingo/bingo_bus.h"
#include "bingo/match.h"
#include "bingo/place.h"
#include "engine/latest.h"

namespace bingo {

// On bingo's bus: a line is open, and the player signs in.
struct OnBingoOpened {};
// … the player is signed in, and may go to a room.
struct OnBingoReady {};
// … the line has ended, and not by the player's wish.
struct OnBingoLost {
  // Replaced by another device: to come back would drive that one out. Kicked and restarting say for how long.
  enum Cause { Broken, Replaced, Kicked, Restarting } Why = Broken;
  std::string Reason;
  int Duration = 0;          // minutes, or seconds until the server is back
  bool IsInDoubt = false;    // a wish had no answer yet: it may have counted
  bool WasScripted = false;  // a script played in place of the server's match
  FIELDS(Why, Reason, Duration, IsInDoubt, WasScripted)
};
// … the room that the player wanted is refused.
struct OnRoomRefused {
  std::string Room, Reason;
  FIELDS(Room, Reason)
};
// … after each message, when all states have taken it: for whoever only shows what is.
struct OnBingoChanged {};

// A player at the bingo server: one line, and what is known through it. It knows no App, so a test can have many.
class BingoClient : public engine::Owner {
 public:
  struct Pass {
    std::string Address, Player, Token, Device;
    double LongestSilence = 10;
    std::string Partner = {}, Computer = {};
    int Application = 0;
  };

  explicit BingoClient(BingoBus& bus);
  ~BingoClient();

  // Opens a line and signs in; a former line is forgotten first, and what was known through it.
  void Enter(const Pass& pass);
  void Exit();
  bool IsReady() const;

  const bingo::Place& Place() const { return m_place; }
  const bingo::Match& Match() const { return m_match; }
  const bingo::Account& Account() const { return m_account; }
  // Seconds to the next match and to the next free cards; 0 if it is time, or nobody knows.
  double UntilMatch() const { return Until(m_matchAt); }
  double UntilFreeCards() const { return Until(m_freeCardsAt); }

  void GoTo(const std::string& room);
  void GoToBest();
  // Only asks which room is best: Place().Suggested() tells it.
  void Probe();
  // No more cards are ordered; if the line is dead, from the next visit to the room on. False if there is no order or
  // no line, or the order has no answer yet.
  bool EndOrder();
  // The player has bought chips: a VIP from now on, though the server tells a rank only at the sign-in. Whether the
  // largest pack was among them it says at the super VIPs' door.
  void TakeForVip();
  // The player has refused the extra balls, or seen the last one.
  void EndExtraBalls();
  // How the player likes it. The server learns it with TellPreferences, which is false if there is no line; then it
  // does at the next sign-in.
  void Prefer(const rules::bingo::UserPreferences& preferences);
  bool TellPreferences();
  // False if there is no line, the same kind of wish is still under way, or cards are wanted between two rooms, where
  // the next one would sell them at its price: then this one is gone.
  template <rules::bingo::Message Wish>
  bool Ask(const Wish& wish) {
    if (m_isScripted && IsAnsweredBy<Wish>(Scripts())) {
      constexpr bool isPlayed = std::is_same_v<Wish, rules::bingo::PurchasePack>;
      if constexpr (isPlayed) m_bus.Send(wish);
      return isPlayed;
    }
    const bool buysCards = IsAnsweredBy<Wish>(rules::bingo::Messages<rules::bingo::PurchaseRejected>());
    if ((buysCards && !m_place.IsThere()) || IsAsking<Wish>() || !Send(rules::bingo::ToFrame(wish))) return false;
    if constexpr (requires { typename Wish::Answers; }) {
      if (m_wishes.emplace(Wish::Type, true).second)
        Wish::Answers::Each([this]<class Answer>() {
          m_bus.On<Answer>(this, [this](const Answer&) { m_wishes[Wish::Type] = false; });
        });
      m_wishes[Wish::Type] = true;
    }
    return true;
  }
  // From the wish to any of its answers, or to the line's end: the button waits so long.
  template <rules::bingo::Message Wish>
  bool IsAsking() const {
    const auto found = m_wishes.find(Wish::Type);
    return found != m_wishes.end() && found->second;
  }

  // A script plays a match in place of the server's, over the same bus, with these messages. Packs of cards are then
  // bought there, and what else only the unheard messages would answer can't be asked. What it has brought is gone with
  // it.
  using Scripts = rules::bingo::Messages<
      rules::bingo::AvailableForPurchaseUpdated, rules::bingo::CardPurchased, rules::bingo::AutomaticPurchased,
      rules::bingo::UpdateFreeCards, rules::bingo::PurchaseRejected, rules::bingo::OpponentsUpdated,
      rules::bingo::PrizeBoardUpdated, rules::bingo::NextMatchStatusUpdated, rules::bingo::Started,
      rules::bingo::Updated, rules::bingo::NumberCalled, rules::bingo::PrizeCalled, rules::bingo::Ended,
      rules::bingo::ExtraBallOffer, rules::bingo::LevelProgressionUpgrade>;
  void BeginScript();
  void EndScript();
  bool IsScripted() const { return m_isScripted; }
  template <rules::bingo::Message Told>
  void Play(const Told& told) {
    m_bus.Send(told);
    m_bus.Send(OnBingoChanged{});
  }

 private:
  class Line;
  template <class Wish, class... Told>
  static bool IsAnsweredBy(rules::bingo::Messages<Told...>) {
    bool isAnswered = false;
    if constexpr (requires { typename Wish::Answers; })
      Wish::Answers::Each([&]<class Answer>() { isAnswered |= (std::is_same_v<Answer, Told> || ...); });
    return isAnswered;
  }
  bool HasOrder() const;  // here, perhaps without an answer
  bool Send(const std::string& frame);
  void Heard(const std::string& frame);
  void Lost(OnBingoLost end);
  void GoOn();
  // Gems are counted as they fly. With the bingo the server adds what all cards have brought, whether seen or not.
  void CountGems();
  void Move();
  engine::Routine AwaitAnswer();
  engine::Routine LookAround();
  static double Until(double time);

  BingoBus& m_bus;
  bingo::Place m_place;
  bingo::Match m_match;
  bingo::Account m_account;
  std::string m_player;
  double m_matchAt = 0, m_freeCardsAt = 0;
  double m_inDoubtUntil = 0;   // the preferences may not have arrived
  rules::bingo::Gems m_flown;  // counted, though the server has not yet added them
  std::string m_gemsFrom;      // the match that brings them
  bool m_hasAllGems = false;
  // Rooms: where an order waits for the player's return, and where each player has ended one that the server may not
  // have heard of.
  std::string m_orderRestsIn;
  std::map<std::string, std::string> m_orderEndedIn;
  std::map<std::string_view, bool> m_wishes;  // by type: whether it is under way
  std::unique_ptr<Line> m_line;
  engine::Latest m_awaiting, m_looking;
  bool m_isScripted = false;
  bingo::Account m_unscripted;  // the player before the script
};

}  // namespace bingo
