#pragma once
#include "rules/bingo_messages.h"

// What the bingo server and its players tell each other around the match: talk, gifts, news, albums, badges, gems and
// the small games.
namespace rules::bingo {

// The chat. Lines come back to who has written them, too.

struct Publish {
  std::string id, topic;  // the room's name, and its id
  std::string from, message;
  MESSAGE("com.quillongames.protocol.gameapi.chat.Publish")
  FIELDS(id, topic, from, message)
};
struct SendPrivateMessage {
  std::string id, to, message;
  MESSAGE("com.quillongames.protocol.gameapi.chat.SendMessage")
  FIELDS(id, to, message)
};
struct Subscribed {
  std::string id;  // of the room
  MESSAGE("com.quillongames.protocol.gameapi.chat.Subscribed")
  FIELDS(id)
};
struct EventMessage {
  std::string id, message;
  std::string topic;  // the room's id
  std::string from, to, commandValue;
  bool privated = false, genericMessage = false, shoutMessage = false;
  bool localize = false;  // the message is a text's key: what a moderator has done
  MESSAGE("com.quillongames.protocol.gameapi.chat.EventMessage")
  FIELDS(id, message, topic, from, to, commandValue, privated, genericMessage, shoutMessage, localize)
};
struct PrizeEventMessage {
  std::string matchID, topic;
  std::vector<ChatUser> winners;
  std::vector<PrizeReward> playersPrizeInfo;  // one for each winner
  std::string type;
  int64_t reward = 0;
  MESSAGE("com.quillongames.protocol.gameapi.chat.PrizeEventMessage")
  FIELDS(matchID, topic, winners, playersPrizeInfo, type, reward)
};
struct ChatError {
  std::string command, description, type;
  MESSAGE("com.morlisk.gameapi.chat.ChatError")
  FIELDS(command, description, type)
};
struct UserKicked {
  int banDuration = 0;  // minutes
  MESSAGE("com.quillongames.protocol.gameapi.chat.UserKicked")
  FIELDS(banDuration)
};

// What moderators do. Numbers travel as text.
struct QuietUserChat {
  std::string userId, bannedSeconds, moderator;
  MESSAGE("com.quillongames.protocol.gameapi.chat.QuietUserChat")
  FIELDS(userId, bannedSeconds, moderator)
};
struct SQuietUserChat {  // without a word to the others
  std::string userId, bannedSeconds, moderator;
  MESSAGE("com.quillongames.protocol.gameapi.chat.SQuietUserChat")
  FIELDS(userId, bannedSeconds, moderator)
};
struct KickUserChat {
  std::string userId, bannedSeconds, moderator;
  MESSAGE("com.quillongames.protocol.gameapi.chat.KickUserChat")
  FIELDS(userId, bannedSeconds, moderator)
};
struct SKickUserChat {
  std::string userId, bannedSeconds, moderator;
  MESSAGE("com.quillongames.protocol.gameapi.chat.SKickUserChat")
  FIELDS(userId, bannedSeconds, moderator)
};
struct KickIpChat {
  std::string userId, moderator, minutes;
  MESSAGE("com.quillongames.protocol.gameapi.chat.kickIpChat")
  FIELDS(userId, moderator, minutes)
};
struct Shout {
  std::string userId, roomId, message;
  MESSAGE("com.quillongames.protocol.gameapi.chat.ShoutMessage")
  FIELDS(userId, roomId, message)
};
struct HideUserChat {
  std::string userId, minutes, roomId, moderator;
  MESSAGE("com.quillongames.protocol.gameapi.chat.HideUserChat")
  FIELDS(userId, minutes, roomId, moderator)
};
struct UndoChat {
  std::string userId;
  std::string command;  // "quiet", "squiet", "kick", "skick", "kickip", "hide" or "shout"
  std::string roomId, shoutMessage, moderator;
  MESSAGE("com.quillongames.protocol.gameapi.chat.UndoChat")
  FIELDS(userId, command, roomId, shoutMessage, moderator)
};
struct UndoShoutMessage {
  MESSAGE("com.quillongames.protocol.gameapi.chat.UndoShoutMessage")
  FIELDS()
};

// The server goes: first that it will, then when.
struct ServerShuttingDownStarted {
  MESSAGE("com.quillongames.games.bingo.protocol.server.ServerShuttingDownStarted")
  FIELDS()
};
struct ServerShuttingDownEnding {
  int shutdown_delay_s = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.server.ServerShuttingDownEnding")
  FIELDS(shutdown_delay_s)
};
// The player has held no card for long, and is led out of the room.
struct Inactivity {
  MESSAGE("com.quillongames.games.bingo.protocol.room.Inactivity")
  FIELDS()
};

// Cards for others

struct AskCards {
  std::vector<std::string> players;
  MESSAGE("com.quillongames.games.bingo.protocol.card.askCards")
  FIELDS(players)
};
struct GiftCardsSuccess {
  std::string id, reason;
  int deliveredUsers = 0, undeliveredUsers = 0;
  bool isThanks = false;
  MESSAGE("com.quillongames.games.bingo.protocol.card.GiftCardsSuccess")
  FIELDS(id, reason, deliveredUsers, undeliveredUsers, isThanks)
};
struct GiftCardsRejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.card.GiftCardsRejected")
  FIELDS(id, reason)
};
struct GiftCardsToPlayers {
  using Answers = Messages<GiftCardsSuccess, GiftCardsRejected>;
  std::string roomID;
  int totalCards = 0;  // for each
  bool isThanks = false;
  std::vector<std::string> players;
  MESSAGE("com.quillongames.games.bingo.protocol.card.GiftCardsToPlayers")
  FIELDS(roomID, totalCards, isThanks, players)
};
// One card for somebody who has asked.
struct ReplyAskCards {
  std::string userTo;
  MESSAGE("com.quillongames.games.bingo.protocol.card.replyAskCards")
  FIELDS(userTo)
};
struct CardsGifted {
  int numCards = 0;
  std::string userID;  // the giver
  bool isThanks = false;
  MESSAGE("com.quillongames.games.bingo.protocol.card.CardsGifted")
  FIELDS(numCards, userID, isThanks)
};

// News, which stay with the account

struct NotificationModel {
  std::string notificationID, collectionID, giftID, badgeID;
  std::string userName, userID;  // of the other one
  std::string notificationType;  // "GIFT_CARDS", "HOURLY_BONUS", "GIFT_COLLECTABLE", "GIFT_LEVEL", "BADGES", …
  bool isRead = false, wasUserThanking = false, isThanked = false;
  int cards = 0;
  int64_t cardPrice = 0;
  std::string badgePoints, userFrom;
  std::string superBingoPrize, bingoPrize, doubleLinePrize, linePrize;
  std::string roomID, matchID;
  Avatar avatar;
  FIELDS(notificationID, collectionID, giftID, badgeID, userName, userID, notificationType, isRead, wasUserThanking,
         isThanked, cards, cardPrice, badgePoints, userFrom, superBingoPrize, bingoPrize, doubleLinePrize, linePrize,
         roomID, matchID, avatar)
};
struct GetListNotifications {
  MESSAGE("com.quillongames.core.notification.protocol.GetListNotificationsRequest")
  FIELDS()
};
struct ListOfNotifications {
  std::vector<NotificationModel> notificationList;
  MESSAGE("com.quillongames.core.notification.protocol.GetListNotificationsResponse")
  FIELDS(notificationList)
};
struct MarkNotificationAsRead {
  std::vector<std::string> notificationIds;
  MESSAGE("com.quillongames.core.notification.protocol.MarkNotificationAsRead")
  FIELDS(notificationIds)
};
struct NewNotification {
  NotificationModel notification;
  MESSAGE("com.quillongames.core.notification.protocol.NewNotification")
  FIELDS(notification)
};

// Albums of collectables

struct UserCollectable {
  int id = 0, collectable_id = 0;
  std::string user_id;
  int total = 0;  // how many the user has
  FIELDS(id, collectable_id, user_id, total)
};
struct GetCollectables {
  MESSAGE("com.quillongames.games.bingo.protocol.user.GetCollectables")
  FIELDS()
};
struct Collectables {
  std::vector<UserCollectable> collectables;
  MESSAGE("com.quillongames.games.bingo.protocol.user.Collectables")
  FIELDS(collectables)
};
struct AlbumPrizeSuccess {
  MESSAGE("com.quillongames.games.bingo.protocol.gift.AlbumPrizeSuccess")
  FIELDS()
};
struct AlbumPrizeRejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.gift.AlbumPrizeRejected")
  FIELDS(id, reason)
};
struct AlbumPrize {
  using Answers = Messages<AlbumPrizeSuccess, AlbumPrizeRejected>;
  int albumID = 0;
  MESSAGE("com.quillongames.protocol.socialbelongs.AlbumPrize")
  FIELDS(albumID)
};
struct BuyCollectableSuccess {
  int id = 0;
  std::string status;
  MESSAGE("com.quillongames.games.bingo.protocol.gift.BuyCollectableSuccess")
  FIELDS(id, status)
};
struct BuyCollectableRejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.gift.BuyCollectableRejected")
  FIELDS(id, reason)
};
struct BuyCollectable {
  using Answers = Messages<BuyCollectableSuccess, BuyCollectableRejected>;
  std::string userID;
  int collectableId = 0;
  MESSAGE("com.quillongames.protocol.socialbelongs.BuyCollectable")
  FIELDS(userID, collectableId)
};
struct ExchangeCollectableSuccess {
  int id = 0;
  std::string status;
  MESSAGE("com.quillongames.games.bingo.protocol.gift.ExchangeCollectableSuccess")
  FIELDS(id, status)
};
struct ExchangeCollectableRejected {
  static constexpr int ReceiverHasMost = 10;
  int id = 0;
  std::string status, userId;
  int collectableId = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.gift.ExchangeCollectableRejected")
  FIELDS(id, status, userId, collectableId)
};
// Gives one away.
struct ExchangeCollectable {
  using Answers = Messages<ExchangeCollectableSuccess, ExchangeCollectableRejected>;
  std::string userFrom, userTo;
  int collectableID = 0;
  MESSAGE("com.quillongames.protocol.socialbelongs.ExchangeCollectable")
  FIELDS(userFrom, userTo, collectableID)
};
struct ReceiveCollectable {
  std::string userFromID;  // empty: the level's gift
  int collectableID = 0, albumID = 0;
  std::string type;
  MESSAGE("com.quillongames.games.bingo.protocol.gift.ReceiveCollectable")
  FIELDS(userFromID, collectableID, albumID, type)
};

struct BadgeAchieved {
  std::string name;
  int badgeID = 0, imageID = 0, points = 0;
  MESSAGE("com.quillongames.games.bingo.badge.BadgeAchieved")
  FIELDS(name, badgeID, imageID, points)
};
struct BadgeUpdated {
  std::string name;
  int badgeID = 0, imageID = 0, currentValue = 0, maximumValue = 0;
  MESSAGE("com.quillongames.games.bingo.badge.BadgeUpdated")
  FIELDS(name, badgeID, imageID, currentValue, maximumValue)
};

// Gems for cards

struct CardExchanged {
  int numCards = 0;
  std::string userId;
  MESSAGE("com.quillongames.games.bingo.protocol.card.CardExchanged")
  FIELDS(numCards, userId)
};
struct CardExchangeRejected {
  std::string id, reason;
  MESSAGE("com.quillongames.games.bingo.protocol.card.CardExchangeRejected")
  FIELDS(id, reason)
};
struct ExchangeCardByGems {
  using Answers = Messages<CardExchanged, CardExchangeRejected>;
  std::string roomID;
  int amount = 0;
  MESSAGE("com.quillongames.games.bingo.protocol.card.ExchangeCardByGems")
  FIELDS(roomID, amount)
};

// The small games beside the match. A bet of 0 plays one that is free.

struct SmallJackpot {
  int64_t jackpot = 0;
  bool hotJackpot = false;
  FIELDS(jackpot, hotJackpot)
};
struct MiniGameStatusUpdate {
  SmallJackpot slotsStatus, bingoStatus, pokerStatus;
  MESSAGE("com.quillongames.games.minigames.protocol.MiniGameStatusUpdate")
  FIELDS(slotsStatus, bingoStatus, pokerStatus)
};
struct MiniGamesResponse {  // a spin's end; without figures it was refused
  struct PrizeData {
    std::string rangeName;  // "jackpot", "experience", "freeSpins", or one with "range": chips
    int64_t prize = 0;
    bool isJackpot = false;
    FIELDS(rangeName, prize, isJackpot)
  };
  int gameID = 0, freeSpins = 0;
  std::vector<std::string> spin;  // a letter for each reel
  PrizeData prize;
  std::string personToGift, giftID, type;
  MESSAGE("com.quillongames.games.minigames.protocol.MiniGamesResponse")
  FIELDS(gameID, freeSpins, spin, prize, personToGift, giftID, type)
};
struct Spin {
  using Answers = Messages<MiniGamesResponse, Rejected>;
  int64_t bet = 0;
  MESSAGE("com.quillongames.games.minigames.miniSlots.protocol.Spin")
  FIELDS(bet)
};
struct GiveFreeSpins {
  std::string destinationUserID, pendingGiftID;
  MESSAGE("com.quillongames.games.minigames.miniSlots.protocol.Gift")
  FIELDS(destinationUserID, pendingGiftID)
};
struct FreeSpinsGift {
  int freeSpins = 0;
  std::string fromUserName;
  MESSAGE("com.quillongames.games.minigames.miniSlots.protocol.FreeSpinsGift")
  FIELDS(freeSpins, fromUserName)
};

struct MiniGamesPokerDealResponse {  // without cards it was refused
  std::vector<std::string> cardsSuits, cardsValues;
  std::vector<int> awardedCardsPositions;  // which to keep, as the server would
  std::string playValue;
  bool jackpot = false;
  int64_t jackpotPrize = 0;
  MESSAGE("com.quillongames.games.minigames.protocol.MiniGamesPokerDealResponse")
  FIELDS(cardsSuits, cardsValues, awardedCardsPositions, playValue, jackpot, jackpotPrize)
};
struct MiniGamesPokerDrawResponse {
  struct Suits {
    std::string card1Suit, card2Suit, card3Suit, card4Suit, card5Suit;
    std::vector<std::string> AsList() const { return {card1Suit, card2Suit, card3Suit, card4Suit, card5Suit}; }
    FIELDS(card1Suit, card2Suit, card3Suit, card4Suit, card5Suit)
  };
  struct Values {
    std::string card1Value, card2Value, card3Value, card4Value, card5Value;
    std::vector<std::string> AsList() const { return {card1Value, card2Value, card3Value, card4Value, card5Value}; }
    FIELDS(card1Value, card2Value, card3Value, card4Value, card5Value)
  };
  struct Awarded {
    std::vector<int> awardedCardsPositionList;
    FIELDS(awardedCardsPositionList)
  };
  int64_t totalPrize = 0;
  std::vector<Suits> gameCardsSuits;
  std::vector<Values> gameCardsValues;
  std::vector<std::string> playValues;  // "NONE" wins nothing
  std::vector<Awarded> gameAwardedCardsPositions;
  bool jackpot = false;
  std::string drawError;
  MESSAGE("com.quillongames.games.minigames.protocol.MiniGamesPokerDrawResponse")
  FIELDS(totalPrize, gameCardsSuits, gameCardsValues, playValues, gameAwardedCardsPositions, jackpot, drawError)
};
struct Deal {
  using Answers = Messages<MiniGamesPokerDealResponse, Rejected>;
  int hand = 3;
  int64_t bet = 0;
  MESSAGE("com.quillongames.games.minigames.miniVideoPoker.protocol.Deal")
  FIELDS(hand, bet)
};
struct Draw {
  using Answers = Messages<MiniGamesPokerDrawResponse, Rejected>;
  std::vector<int> drawCards;  // the positions that are kept
  MESSAGE("com.quillongames.games.minigames.miniVideoPoker.protocol.Draw")
  FIELDS(drawCards)
};
struct FreeDealGift {
  int freeDeal = 0;
  MESSAGE("com.quillongames.games.minigames.miniVideoPoker.protocol.FreeDealGift")
  FIELDS(freeDeal)
};

}  // namespace rules::bingo
