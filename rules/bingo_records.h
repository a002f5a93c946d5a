#pragma once
#include <string>
#include <vector>

#include "rules/described.h"

// What bingo's messages tell of: cards and what lies on them, prizes, players, rooms, accounts.
namespace rules::bingo {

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

}  // namespace rules::bingo
