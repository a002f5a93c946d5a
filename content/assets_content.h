#pragma once
#include <string_view>

namespace content {

// The games by the content that each needs on the device. The numbers are stored and logged.
enum class AssetsContentGame {
  Slots = 0,
  Bingo = 1,
  Bazaar = 2,
  BlackJack = 3,
  Offers = 4,
  Lobby = 5,
  None = 6,
  VideoBingos = 7,
  PokerTexasHoldem = 8,
  Roulette = 9,
  Buraco = 10,
  Dominoes = 11,
  JogoDoBicho = 12,
  Belote = 13,
  Rummy = 14,
  JokerPoker = 15,
  Parcheesi = 16,
  Tute = 17,
  Chinchon = 18,
};
// As it is spelled above.
std::string_view NameOf(AssetsContentGame game);
// None for a name that is none of them.
AssetsContentGame ContentNamed(std::string_view name);

enum class AssetsContentError { NotEnoughSpace = 0, ConnectionRefused = 1, Error = 2, Ok = 3 };
enum class AssetSizeFormat { Kb = 0, Mb = 1, Gb = 2 };
enum class HandlerNotification { Started = 0, TotalSize = 1, Progress = 2, Completed = 3, Error = 4 };

// How far a download has come.
struct AssetsContentManagerHandler {
  double P = 0;  // percent
  HandlerNotification Notification = HandlerNotification::Started;
};

}  // namespace content
