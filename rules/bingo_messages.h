#pragma once
#include <functional>
#include <map>
#include <set>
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
      if (const auto known = m_known.find(type); data && known != m_known.end())
        for (const auto& take : known->second) take(with..., *data);
      return true;
    });
  }

 private:
  std::map<std::string, std::vector<std::function<void(With..., const Json&)>>, std::less<>> m_known;
  std::set<std::string_view> m_unheard;
};

// Records that several messages hold

struct Star {
  int ball = 0, points = 0;  // the number that hides it, and what it brings
  FIELDS(ball, points)
};
struct HiddenGems {
  int ball = 0;
  std::vector<int> gems;  // how many blue, green and red ones
  FIELDS(ball, gems)
};
struct Card {
  int id = 0;
  int64_t price = 0;
  std::vector<int> numbers;  // 3 rows of 9 cells; 0 is a blank
  bool purchased = false;
  std::vector<Star> stars;
  std::vector<HiddenGems> gems;
  FIELDS(id, price, numbers, purchased, stars, gems)
};
struct Prize {
  std::string type;  // "LINE", "DOUBLE_LINES", "BINGO" or "SUPER_BINGO"
  int64_t reward = 0;
  int points = 0;
  FIELDS(type, reward, points)
};
struct Jackpot {
  int64_t Pot = 0;
  int Ball = 0;  // a bingo within so many balls also wins the pot
  FIELDS(Pot, Ball)
};
struct Avatar {
  std::vector<std::string> sizes;
  std::string base_url, asset_id, avatar_url, hash;
  FIELDS(sizes, base_url, asset_id, avatar_url, hash)
};
// Somebody in the room
struct Player {
  std::string id, name;
  bool hide = false;
  int level = 0;
  int64_t chips = 0;
  std::string state;
  bool connected = true;
  Avatar avatar;
  FIELDS(id, name, hide, level, chips, state, connected, avatar)
};
// Who has won a prize
struct PrizePlayer {
  std::string id, name, avatar, avatarUrl, hash;
  FIELDS(id, name, avatar, avatarUrl, hash)
};
// What one winner gets, and on how many cards
struct PrizeReward {
  int64_t reward = 0;
  int winningCards = 0;
  FIELDS(reward, winningCards)
};
// Somebody as the chat knows them
struct ChatUser {
  std::string userID, nickname;
  Avatar avatar;
  int level = 0;
  int64_t chips = 0;
  std::string state;
  bool connected = false, hide = false;
  int hidingTime = 0;
  std::string role;
  int reputation = 0;
  std::string privateChat;
  FIELDS(userID, nickname, avatar, level, chips, state, connected, hide, hidingTime, role, reputation, privateChat)
};
struct Gems {
  int blue = 0, green = 0, red = 0;
  FIELDS(blue, green, red)
};
// The free cards that can be had each hour
struct CardBonus {
  int64_t cardPrice = 0;  // of the rooms where they play
  int numCards = 0, secondsToNextCardHourlyBonus = 0;
  bool collectable = false;
  FIELDS(cardPrice, numCards, secondsToNextCardHourlyBonus, collectable)
};
struct RoomConfiguration {
  int ID = 0;
  std::string Name, Description;
  int MaxPlayers = 0, MinPlayers = 0;
  bool Maintenance = false;
  std::string Language;
  int CardMin = 0, CardMax = 0;
  std::string BackGroundImageID;
  int MaxPurchaseCards = 0;
  std::string Type, Scheme;
  int64_t CardPrice = 0;
  FIELDS(ID, Name, Description, MaxPlayers, MinPlayers, Maintenance, Language, CardMin, CardMax, BackGroundImageID,
         MaxPurchaseCards, Type, Scheme, CardPrice)
};
// The room where the player is
struct Room {
  std::string id, name;
  int totalUsers = 0;
  Jackpot jackpot;
  RoomConfiguration config;
  std::string roomState;
  bool closed = false;
  FIELDS(id, name, totalUsers, jackpot, config, roomState, closed)
};
// A room in the list of all
struct ListedRoom {
  std::string id;
  bool maintenance = false;
  std::string name;
  int64_t jackPotReward = 0, priceCard = 0;
  int maxUsers = 0, totalUsers = 0;
  std::string image, scheme;  // "normal", "express", "turbo", "vip" or "supervip"
  int friends = 0;
  FIELDS(id, maintenance, name, jackPotReward, priceCard, maxUsers, totalUsers, image, scheme, friends)
};

// The player

struct LevelProgression {
  int level = 0;
  int points = 0, min_points_by_level = 0, max_points_by_level = 0;
  int loops = 0, numRewards = 0;
  FIELDS(level, points, min_points_by_level, max_points_by_level, loops, numRewards)
};
struct UserPreferences {
  bool sounds = false, voices = false, badWordsFilter = false, infoRoom = false;
  bool showExtraBall = false, manualMarking = false;
  std::string privateChat;  // "ACCEPT_ALL", "ACCEPT_FRIENDS", "ASK" or "NEVER"
  FIELDS(sounds, voices, badWordsFilter, infoRoom, showExtraBall, manualMarking, privateChat)
};
struct Friend {
  std::string UserID, Name;
  FIELDS(UserID, Name)
};
// What the small games offer at sign-in
struct MiniGamesModel {
  struct SlotsModel {
    int spins = 0;  // free ones
    std::vector<int64_t> betOptions;
    FIELDS(spins, betOptions)
  };
  struct PokerModel {
    int free_deal = 0;
    std::vector<int64_t> betOptions;
    FIELDS(free_deal, betOptions)
  };
  SlotsModel slots;
  PokerModel poker;
  FIELDS(slots, poker)
};
struct UserAccount {
  struct Economy {
    std::string currency;
    int64_t balance = -1;  // not told yet
    FIELDS(currency, balance)
  };
  struct PaymentSegment {
    bool gold = false, supervip = false;
    FIELDS(gold, supervip)
  };
  int64_t mjID = 0;  // at the portal
  std::string ID, alias, role;
  int reputation = 0;
  bool isClubMember = false;
  Economy economy;
  LevelProgression experience;
  UserPreferences preferences;
  Avatar avatars;
  PaymentSegment payment_segment;
  MiniGamesModel mini_games;
  FIELDS(mjID, ID, alias, role, reputation, isClubMember, economy, experience, preferences, avatars, payment_segment,
         mini_games)
};
struct BingoProfile {
  struct FreeCards {
    int64_t price = 0;  // of the rooms where they play
    int total = 0;
    FIELDS(price, total)
  };
  struct Preferences {
    bool showExtraBall = false, manualMarking = false;
    FIELDS(showExtraBall, manualMarking)
  };
  std::vector<FreeCards> availableFreeCards;
  Gems gems;
  bool showTutorial = false;
  std::vector<ListedRoom> initialRooms;
  Preferences preferences;
  FIELDS(availableFreeCards, gems, showTutorial, initialRooms, preferences)
};

// An album of things to collect
struct Collectable {
  int id = 0;
  int64_t price = 0;
  std::string name;
  int image = 0, level = 0;
  FIELDS(id, price, name, image, level)
};
struct CollectableCategory {
  int id = 0;
  std::string type;
  int64_t reward = 0;  // for a full one
  std::string name;
  int max = 0;  // of each thing that can be bought
  int num = 0;  // its place among the albums, from 1 on
  std::vector<Collectable> collectablesList;
  FIELDS(id, type, reward, name, max, num, collectablesList)
};
// What the game is like for everybody
struct GameProfile {
  struct GameParam {
    std::string name, description;
    int64_t value = 0;
    FIELDS(name, description, value)
  };
  std::vector<rules::bingo::CollectableCategory> CollectableCategory;
  std::string Collections_base_url, Gift_url;
  std::vector<GameParam> game_params;
  FIELDS(CollectableCategory, Collections_base_url, Gift_url, game_params)

  // 0 if it is not told.
  int64_t FindParam(std::string_view name) const {
    for (const auto& param : game_params)
      if (param.name == name) return param.value;
    return 0;
  }
};

// Signing in

struct TakeSessionRequest {
  std::string clientUUID, id;
  MESSAGE("com.quillongames.protocol.sessions.TakeSessionRequest")
  FIELDS(clientUUID, id)
  SECRETS(id)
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
struct PurchasePack {
  using Answers = Messages<CardPurchased, PurchaseRejected>;
  std::string id;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchasePack")
  FIELDS(id)
};
struct PurchaseCard {
  using Answers = Messages<CardPurchased, PurchaseRejected>;
  std::vector<int> ids;
  MESSAGE("com.quillongames.games.bingo.protocol.card.PurchaseCard")
  FIELDS(ids)
};
struct PurchaseFreeCard {
  using Answers = Messages<CardPurchased, PurchaseRejected>;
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
// Orders so many cards for each of so many matches to come; none and none cancel the order.
struct AutomaticPurchase {
  using Answers = Messages<AutomaticPurchased, PurchaseRejected>;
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
