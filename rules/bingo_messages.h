#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "rules/bingo_records.h"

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
    m_known[std::string(Told::Type)].push_back([take = std::move(take)](With... with, const Json* data) {
      if (!data && !std::is_empty_v<Told>) return;  // what has nothing to say may come without data
      Told message;
      if (data) described::ReadAny(*data, message);
      take(with..., message);
    });
  }
  // Lets a state without callbacks of its own take all that it knows.
  template <class State>
  void Feed(State& state) {
    State::Hears::Each([&]<class Told>() { On<Told>([&state](const Told& message) { state.Take(message); }); });
  }

  // These types pass by unread until all are heard again.
  template <class... Told>
  void Ignore(Messages<Told...>) {
    (m_unheard.insert(Told::Type), ...);
  }
  void HearAll() { m_unheard.clear(); }

  // False if the text is no message at all.
  bool Read(std::string_view text, With... with) const {
    return described::Parsed(text, [&](const Json& frame) {
      std::string type;
      const Json* given = described::IsObject(frame) ? described::MemberIn(frame, "type") : nullptr;
      const Json* data = given ? described::MemberIn(frame, "data") : nullptr;
      if (!given || !described::Read(*given, type)) return false;
      if (m_unheard.contains(type)) return true;
      if (const auto known = m_known.find(type); known != m_known.end())
        for (const auto& take : known->second) take(with..., data);
      return true;
    });
  }

 private:
  std::map<std::string, std::vector<std::function<void(With..., const Json*)>>, std::less<>> m_known;
  std::set<std::string_view> m_unheard;
};

// Signing in

struct TakeSessionRequest {
  std::string clientUUID, id;
  MESSAGE("com.quillongames.protocol.sessions.TakeSessionRequest")
  FIELDS(clientUUID, id)
  SECRETS(id)
};
struct TakeSessionResponse {
  std::string id;
  MESSAGE("com.quillongames.protocol.sessions.TakeSessionResponse")
  FIELDS(id)
};
struct UserLoginProfile {
  UserAccount profile;
  MESSAGE("com.quillongames.protocol.gameapi.login.UserLoginProfile")
  FIELDS(profile)
};
struct GameLoginProfile {
  GameProfile profile;
  MESSAGE("com.quillongames.games.bingo.protocol.profile.GameLoginProfile")
  FIELDS(profile)
};
struct BingoLoginProfile {
  BingoProfile profile;
  MESSAGE("com.quillongames.games.bingo.protocol.profile.BingoLoginProfile")
  FIELDS(profile)
};
struct LoginUserRequest {
  std::string clientTypeId = "Android", partner, computerId, mobileDeviceId;
  int applicationID = 0;
  bool newProtocol = true;
  MESSAGE("com.quillongames.protocol.suite.platform.protocol.client.VeltraJuegosLoginUserRequest")
  FIELDS(clientTypeId, partner, computerId, mobileDeviceId, applicationID, newProtocol)
  SECRETS(mobileDeviceId)
};
struct LoginResponse {
  MESSAGE("com.quillongames.protocol.gameapi.login.LoginResponse")
  FIELDS()
};
struct Rejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.Rejected")
  FIELDS(id, reason)
};

// The account

struct MoneyUpdateRequest {
  MESSAGE("com.quillongames.protocol.suite.platform.protocol.client.MoneyUpdateRequest")
  FIELDS()
};
struct MoneyUpdate {
  std::string type = "chips";
  int64_t totalReward = 0;  // the balance
  MESSAGE("com.quillongames.protocol.suite.api.protocol.server.MoneyUpdate")
  FIELDS(type, totalReward)
};
struct LevelProgressionUpgrade {
  LevelProgression experience;
  MESSAGE("com.quillongames.games.bingo.protocol.experience.LevelProgressionUpgrade")
  FIELDS(experience)
};
struct SetShowTutorial {
  bool showTutorial = false;
  MESSAGE("com.quillongames.protocol.user.SetShowTutorial")
  FIELDS(showTutorial)
};
struct ShowTutorialSuccess {
  std::string userID;
  bool showTutorial = false;
  MESSAGE("com.quillongames.protocol.user.ShowTutorialSuccess")
  FIELDS(userID, showTutorial)
};
struct SetUserPreferences {
  bool sounds = false, voices = false, infoRoom = false, extraBallOffer = false;
  std::string privateChat;
  bool manualMarking = false;
  MESSAGE("com.quillongames.protocol.user.SetUserPreferencesRequest")
  FIELDS(sounds, voices, infoRoom, extraBallOffer, privateChat, manualMarking)
};
struct GetFriends {
  MESSAGE("com.quillongames.games.bingo.protocol.user.GetFriends")
  FIELDS()
};
struct Friends {
  std::vector<Friend> friends, blackList;
  MESSAGE("com.quillongames.games.bingo.protocol.user.Friends")
  FIELDS(friends, blackList)
};
struct AddFriends {
  std::string userID;
  MESSAGE("com.quillongames.protocol.user.AddFriends")
  FIELDS(userID)
};
struct AddFriendsResponse {
  std::string userID;
  bool success = false;
  MESSAGE("com.quillongames.protocol.user.AddFriendsResponse")
  FIELDS(userID, success)
};
struct AddBlackList {
  std::string userID;
  MESSAGE("com.quillongames.protocol.user.AddBlackList")
  FIELDS(userID)
};
struct AddBlackListResponse {
  std::string userID;
  bool success = false;
  MESSAGE("com.quillongames.protocol.user.AddBlackListResponse")
  FIELDS(userID, success)
};
struct RemoveFriend {  // or whoever is on the black list
  std::string userID;
  MESSAGE("com.quillongames.protocol.user.RemoveFriend")
  FIELDS(userID)
};
struct RemoveFriendResponse {
  std::string userID;
  bool success = false;
  MESSAGE("com.quillongames.protocol.user.RemoveFriendResponse")
  FIELDS(userID, success)
};
struct AlterReputation {
  std::string userIDTo, vote;  // "1" or "-1"
  MESSAGE("com.quillongames.protocol.user.AlterReputation")
  FIELDS(userIDTo, vote)
};

// Rooms

struct GetRooms {
  MESSAGE("com.quillongames.games.bingo.protocol.room.GetRooms")
  FIELDS()
};
struct Rooms {
  struct List {
    std::vector<ListedRoom> roomsList;
    std::string base_url;
    FIELDS(roomsList, base_url)
  };
  List rooms;
  int totalPlayers = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Rooms")
  FIELDS(rooms, totalPlayers)
};
struct AskAllConnectedUsers {
  MESSAGE("com.quillongames.games.bingo.protocol.room.AskAllConnectedUsers")
  FIELDS()
};
struct AllConnectedUsers {
  std::map<std::string, int> usersByRoom;
  int totalUsersConnected = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.room.AllConnectedUsers")
  FIELDS(usersByRoom, totalUsersConnected)
};
struct GetFriendsByRoom {
  MESSAGE("com.quillongames.games.bingo.protocol.user.GetFriendsByRoom")
  FIELDS()
};
struct FriendsByRoom {
  std::map<std::string, std::vector<std::string>> friendsByRoom;
  MESSAGE("com.quillongames.games.bingo.protocol.user.FriendsByRoom")
  FIELDS(friendsByRoom)
};
struct Join {
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Join")
  FIELDS(id)
};
struct QuickJoin {
  std::string mode = "NORMAL";  // or "TURBO"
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
  CardBonus cardBonus;
  Gems gemsPriceForCard;
  MESSAGE("com.quillongames.games.bingo.protocol.room.Joined")
  FIELDS(id, room, cardBonus, gemsPriceForCard)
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

// Who comes and goes

struct AskConnectedUsers {
  std::string id;  // of the room
  MESSAGE("com.quillongames.protocol.gameapi.chat.AskConnectedUsers")
  FIELDS(id)
};
struct ConnectedUsers {
  int total = 0;
  std::vector<ChatUser> chatUsers;
  MESSAGE("com.quillongames.protocol.gameapi.chat.ConnectedUsers")
  FIELDS(total, chatUsers)
};
struct ConnectedUser {
  ChatUser user;
  MESSAGE("com.quillongames.protocol.gameapi.chat.ConnectedUser")
  FIELDS(user)
};
struct DisconnectedUser {
  std::string userID;
  MESSAGE("com.quillongames.protocol.gameapi.chat.DisconnectedUser")
  FIELDS(userID)
};

// Buying cards. From a wish to one of its Answers, its button waits.

struct AvailableForPurchaseUpdated;
struct CardPurchased;
struct AutomaticPurchased;
struct PurchaseRejected;
// Whoever has bought cards is told what else there is, and perhaps which cards they are.
using PurchaseAnswers = Messages<CardPurchased, AvailableForPurchaseUpdated, PurchaseRejected>;
struct PurchasePack {
  using Answers = PurchaseAnswers;
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchasePack")
  FIELDS(id)
};
struct PurchaseCard {
  using Answers = PurchaseAnswers;
  std::vector<int> ids;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchaseCard")
  FIELDS(ids)
};
struct PurchaseFreeCard {
  using Answers = PurchaseAnswers;
  std::string roomID;
  int totalCards = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchaseFreeCard")
  FIELDS(roomID, totalCards)
};
// Asks for other cards to choose from.
struct SwapCards {
  using Answers = Messages<AvailableForPurchaseUpdated, PurchaseRejected>;
  MESSAGE("com.quillongames.games.bingo.protocol.room.SwapCardsRequest")
  FIELDS()
};
struct AskAvailableForPurchase {
  MESSAGE("com.quillongames.games.bingo.protocol.room.AvailableForPurchaseUpdateRequest")
  FIELDS()
};
// Orders so many cards for each of so many matches to come.
struct AutomaticPurchase {
  using Answers = Messages<AutomaticPurchased, PurchaseRejected>;
  int maxAmountOfCards = 0, maxAmountOfMatches = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.card.AutomaticPurchase")
  FIELDS(maxAmountOfCards, maxAmountOfMatches)
};
// The same message: no more cards. Nobody need answer it.
struct AutomaticPurchaseEnd {
  int maxAmountOfCards = 0, maxAmountOfMatches = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.card.AutomaticPurchase")
  FIELDS(maxAmountOfCards, maxAmountOfMatches)
};
struct AutomaticPurchaseStatus {
  std::string roomID;
  MESSAGE("com.quillongames.games.bingo.protocol.card.AutomaticPurchaseStatus")
  FIELDS(roomID)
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
  struct Automatic {
    int maxAmountOfCards = 0, maxAmountOfMatches = 0;
    int64_t cardPrice = 0;
    FIELDS(maxAmountOfCards, maxAmountOfMatches, cardPrice)
  };
  Quick quickPurchase;
  Choice chooseCards;
  Automatic automaticPurchase;
  int purchasedCardsAmount = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.card.AvailableForPurchaseUpdated")
  FIELDS(quickPurchase, chooseCards, automaticPurchase, purchasedCardsAmount)
};
// The running order
struct AutomaticPurchased {
  int maxCards = 0, pendingMatches = 0;
  bool status = false;  // only told, not changed just now
  MESSAGE("com.quillongames.games.bingo.protocol.card.AutomaticPurchased")
  FIELDS(maxCards, pendingMatches, status)
};
struct UpdateFreeCards {
  struct Status {
    int total = 0;
    int64_t price = 0;  // of the rooms where they play
    FIELDS(total, price)
  };
  Status freeCardsStatus;
  MESSAGE("com.quillongames.games.bingo.protocol.card.UpdateFreeCards")
  FIELDS(freeCardsStatus)
};

// Free cards each hour

struct CardHourlyBonusAccepted;
struct CardHourlyBonusPriceRejected;
struct CardHourlyBonusTimeRejected;
struct CardHourlyBonusRequest {
  using Answers = Messages<CardHourlyBonusAccepted, CardHourlyBonusPriceRejected, CardHourlyBonusTimeRejected>;
  MESSAGE("com.quillongames.protocol.gameapi.game.bonus.CardHourlyBonusRequest")
  FIELDS()
};
struct CardHourlyBonusAccepted {
  CardBonus cardBonusNode;
  MESSAGE("com.quillongames.protocol.gameapi.game.bonus.CardHourlyBonusAccepted")
  FIELDS(cardBonusNode)
};
struct CardHourlyBonusPriceRejected {
  int64_t priceRequiredRoom = 0;
  MESSAGE("com.quillongames.protocol.gameapi.game.bonus.CardHourlyBonusPriceRejected")
  FIELDS(priceRequiredRoom)
};
struct CardHourlyBonusTimeRejected {
  int secondsToNextCardHourlyBonus = 0;
  MESSAGE("com.quillongames.protocol.gameapi.game.bonus.CardHourlyBonusTimeRejected")
  FIELDS(secondsToNextCardHourlyBonus)
};

// The match

struct NextMatchStatusUpdated {
  int64_t remainingTime = 0;  // seconds
  MESSAGE("com.quillongames.games.bingo.protocol.match.NextMatchStatusUpdated")
  FIELDS(remainingTime)
};
struct Started {
  std::string id;  // of the match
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
  std::string id;  // of the room
  Prize prize;
  std::vector<PrizePlayer> winners;
  std::vector<PrizeReward> playersPrizeInfo;  // one for each winner
  MESSAGE("com.quillongames.games.bingo.protocol.match.PrizeCalled")
  FIELDS(id, prize, winners, playersPrizeInfo)
};
struct Ended {
  std::string id;  // of the match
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

// Asks what an Updated tells, and all else of the room.
struct UpdatedRequest {
  std::string roomID;
  MESSAGE("com.quillongames.games.bingo.protocol.match.UpdatedRequest")
  FIELDS(roomID)
};

// Extra balls after the bingo, for a card that lacks one number

struct ExtraBallOffer {
  std::string matchID;
  int indexCardId = 0;
  int64_t extraBallPrice = 0, extraBallReward = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.match.ExtraBallOffer")
  FIELDS(matchID, indexCardId, extraBallPrice, extraBallReward)
};
struct ExtraBallResponse;
struct ExtraBallRejected;
struct ExtraBallTimeout;
struct ExtraBallRequest {
  using Answers = Messages<ExtraBallResponse, ExtraBallRejected, ExtraBallTimeout>;
  std::string roomID;
  bool play = true;
  MESSAGE("com.quillongames.games.bingo.extraBall.ExtraBallRequest")
  FIELDS(roomID, play)
};
// The same message: no more balls. Nobody answers it.
struct ExtraBallRefusal {
  std::string roomID;
  bool play = false;
  MESSAGE("com.quillongames.games.bingo.extraBall.ExtraBallRequest")
  FIELDS(roomID, play)
};
struct ExtraBallResponse {
  std::string roomID;
  int ballNumber = 0;
  bool hasPrize = false;
  int64_t prize = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.match.ExtraBallResponse")
  FIELDS(roomID, ballNumber, hasPrize, prize)
};
struct ExtraBallRejected {
  std::string roomID, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.match.ExtraBallRejected")
  FIELDS(roomID, reason)
};
struct ExtraBallTimeout {
  std::string roomID;
  MESSAGE("com.quillongames.games.bingo.protocol.match.ExtraBallTimeout")
  FIELDS(roomID)
};

}  // namespace rules::bingo
