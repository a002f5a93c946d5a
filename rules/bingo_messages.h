#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "rules/described.h"

// What the bingo server and its players tell each other, as JSON: {"type":"…","data":{…}}. A message is a plain struct;
// one line names its type on the wire, and its fields are called as they are there.
#define MESSAGE(type) static constexpr std::string_view Type = type;

namespace rules::bingo {

template <class T>
concept Message = Described<T> && requires {
  T::Type;
};

// What a state takes, in its own Take for each.
template <class... Each_>
struct Messages {
  template <class Visit>
  static void Each(Visit visit) {
    (visit.template operator()<Each_>(), ...);
  }
};

template <Message Told>
std::string ToFrame(const Told& message) {
  return described::Written([&](Json& frame) {
    described::MakeObject(frame);
    described::Write(described::Member(frame, "type"), Told::Type);
    described::WriteAny(described::Member(frame, "data"), message, described::For::Record);
  });
}

// Hands each message to whoever asked for its type. What nobody asked for passes by unread.
template <class... With>
class Reader {
 public:
  template <Message Told>
  void On(std::function<void(With..., const Told&)> take) {
    m_known[std::string(Told::Type)].push_back([take = std::move(take)](With... with, const Json& data) {
      Told message;
      described::ReadAny(data, message);
      take(with..., message);
    });
  }
  // Lets a state without callbacks of its own take all that it knows.
  template <class State>
  void Feed(State& state) {
    State::Hears::Each([&]<class Told>() { On<Told>([&state](const Told& message) { state.Take(message); }); });
  }

  // False if the text is no message at all.
  bool Read(std::string_view text, With... with) const {
    return described::Parsed(text, [&](const Json& frame) {
      std::string type;
      const Json* given = described::IsObject(frame) ? described::MemberIn(frame, "type") : nullptr;
      const Json* data = given ? described::MemberIn(frame, "data") : nullptr;
      if (!given || !described::Read(*given, type)) return false;
      if (const auto known = m_known.find(type); data && known != m_known.end())
        for (const auto& take : known->second) take(with..., *data);
      return true;
    });
  }

 private:
  std::map<std::string, std::vector<std::function<void(With..., const Json&)>>, std::less<>> m_known;
};

// Records that several messages hold

struct Card {
  int id = 0;
  int64_t price = 0;
  std::vector<int> numbers;  // 3 rows of 9 cells; 0 is a blank
  bool purchased = false;
  FIELDS(id, price, numbers, purchased)
};
struct Prize {
  std::string type;  // "LINE", "DOUBLE_LINES", "BINGO" or "SUPER_BINGO"
  int64_t reward = 0;
  FIELDS(type, reward)
};
struct Jackpot {
  int64_t Pot = 0;
  int Ball = 0;
  FIELDS(Pot, Ball)
};
struct Player {
  std::string id, name;
  int level = 0;
  int64_t chips = 0;
  FIELDS(id, name, level, chips)
};
struct RoomConfiguration {
  int MaxPurchaseCards = 0;
  std::string Scheme;
  int64_t CardPrice = 0;
  FIELDS(MaxPurchaseCards, Scheme, CardPrice)
};
struct Room {
  std::string id, name;
  RoomConfiguration config;
  FIELDS(id, name, config)
};

// Signing in

struct TakeSessionRequest {
  std::string clientUUID, id;
  MESSAGE("com.quillongames.protocol.sessions.TakeSessionRequest")
  FIELDS(clientUUID, id)
  SECRETS(id)
};
struct UserLoginProfile {
  struct Economy {
    std::string currency;
    int64_t balance = 0;
    FIELDS(currency, balance)
  };
  struct User {
    std::string ID, alias;
    Economy economy;
    FIELDS(ID, alias, economy)
  };
  User profile;
  MESSAGE("com.quillongames.protocol.gameapi.login.UserLoginProfile")
  FIELDS(profile)
};
struct GameLoginProfile {
  MESSAGE("com.quillongames.games.bingo.protocol.profile.GameLoginProfile")
  FIELDS()
};
struct BingoLoginProfile {
  MESSAGE("com.quillongames.games.bingo.protocol.profile.BingoLoginProfile")
  FIELDS()
};
struct LoginUserRequest {
  std::string clientTypeId = "Android", mobileDeviceId;
  bool newProtocol = true;
  MESSAGE("com.quillongames.protocol.suite.platform.protocol.client.VeltraJuegosLoginUserRequest")
  FIELDS(clientTypeId, mobileDeviceId, newProtocol)
  SECRETS(mobileDeviceId)
};
struct LoginResponse {
  MESSAGE("com.quillongames.protocol.gameapi.login.LoginResponse")
  FIELDS()
};
struct MoneyUpdate {
  std::string type = "chips";
  int64_t totalReward = 0;  // the balance
  MESSAGE("com.quillongames.protocol.suite.api.protocol.server.MoneyUpdate")
  FIELDS(type, totalReward)
};
struct Rejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.Rejected")
  FIELDS(id, reason)
};

// Rooms

struct Join {
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Join")
  FIELDS(id)
};
struct QuickJoin {
  std::string mode = "NORMAL";
  MESSAGE("com.quillongames.games.bingo.protocol.room.QuickJoin")
  FIELDS(mode)
};
struct Leave {
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Leave")
  FIELDS(id)
};
struct Joined {
  std::string id;
  Room room;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Joined")
  FIELDS(id, room)
};
struct Left {
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Leaved")
  FIELDS(id)
};
struct OpponentsUpdated {
  std::vector<Player> opponents;
  MESSAGE("com.quillongames.games.bingo.protocol.room.OpponentsUpdated")
  FIELDS(opponents)
};

// Buying cards

struct CardPurchased;
struct PurchaseRejected;
struct PurchasePack {
  using Answers = Messages<CardPurchased, PurchaseRejected>;  // until one comes, the wish is under way
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchasePack")
  FIELDS(id)
};
struct PurchaseRejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchaseRejected")
  FIELDS(id, reason)
};
struct CardPurchased {
  std::vector<int> id;
  MESSAGE("com.quillongames.games.bingo.protocol.card.CardPurchased")
  FIELDS(id)
};
struct AvailableForPurchaseUpdated {
  struct Pack {
    std::string id;
    int amount = 0;
    int64_t price = 0;  // of one card
    bool available = false;
    FIELDS(id, amount, price, available)
  };
  struct Quick {
    int freeCardAmount = 0;
    std::vector<Pack> options;
    FIELDS(freeCardAmount, options)
  };
  struct Choice {
    std::vector<Card> options;
    FIELDS(options)
  };
  Quick quickPurchase;
  Choice chooseCards;
  int purchasedCardsAmount = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.card.AvailableForPurchaseUpdated")
  FIELDS(quickPurchase, chooseCards, purchasedCardsAmount)
};

// The match

struct NextMatchStatusUpdated {
  int64_t remainingTime = 0;  // seconds
  MESSAGE("com.quillongames.games.bingo.protocol.match.NextMatchStatusUpdated")
  FIELDS(remainingTime)
};
struct Started {
  std::string id;
  std::vector<Card> cards;
  MESSAGE("com.quillongames.games.bingo.protocol.match.Started")
  FIELDS(id, cards)
};
struct PrizeBoardUpdated {
  std::string id;  // of the room
  std::vector<Prize> prizes;
  Jackpot jackpot;
  int numberOfPlayers = 0;
  bool playing = false;
  MESSAGE("com.quillongames.games.bingo.protocol.match.PrizeBoardUpdated")
  FIELDS(id, prizes, jackpot, numberOfPlayers, playing)
};
struct NumberCalled {
  int position = 0, number = 0;
  std::string roomID;
  MESSAGE("com.quillongames.games.bingo.protocol.match.NumberCalled")
  FIELDS(position, number, roomID)
};
struct PrizeCalled {
  struct Share {
    int64_t reward = 0;
    int winningCards = 0;
    FIELDS(reward, winningCards)
  };
  std::string id;  // of the room
  Prize prize;
  std::vector<Player> winners;
  std::vector<Share> playersPrizeInfo;
  MESSAGE("com.quillongames.games.bingo.protocol.match.PrizeCalled")
  FIELDS(id, prize, winners, playersPrizeInfo)
};
struct Ended {
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.match.Ended")
  FIELDS(id)
};
// The running match, for whoever comes into it.
struct Updated {
  struct Winner {
    std::string userID, name;
    Prize prize;
    FIELDS(userID, name, prize)
  };
  std::string roomId, matchId;
  std::vector<Card> cards;
  std::vector<int> calledNumbers;
  std::vector<Winner> currentWinners;
  MESSAGE("com.quillongames.games.bingo.protocol.match.Updated")
  FIELDS(roomId, matchId, cards, calledNumbers, currentWinners)
};

}  // namespace rules::bingo
