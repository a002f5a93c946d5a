#pragma once
#include <string_view>

// Why a portal says no. The reason stands somewhere in the refusal's text.
namespace rules::refusals {

// At the tables.
inline constexpr const char *NoSuchTable = "code(305)", *TooLate = "code(307)", *SeatIsTaken = "code(311)",
                            *MatchIsOver = "code(313)", *AlreadyConcluded = "code(40013)",
                            *BettingIsOver = "code(300104)", *MatchHasBegun = "code(400103)",
                            *TableIsFull = "code(400105)", *TooFewChipsToBet = "code(400106)",
                            *TooFewChipsToSit = "code(400115)", *RoundHasBegun = "code(400117)";
// Ends a table's stream though the table goes on: the player has opened it on another device.
inline constexpr const char* OpenedElsewhere = "the table was opened elsewhere";
// An account elsewhere cannot be linked: the player has linked another one of that company.
inline constexpr const char* AnotherIsLinked = "another account of that company is linked";
// The only account elsewhere that opens an account without a password cannot be taken off it.
inline constexpr const char* LastWayIn = "nothing else opens this account";
// In games against the house.
inline constexpr const char* TooFewChips = "economy transaction error";
// At bingo.
inline constexpr const char *TooFewChipsAtBingo = "ECONOMY_FUNDS_EXCEPTION",
                            *TooManyCards = "MAX_PURCHASED_CARD_EXCEED", *OnlyForVips = "User needs to",
                            *RoomIsFull = "is full", *AlreadyConnected = "Already connected";
// In the avatar shop.
inline constexpr const char* TooFewChipsForClothes = "error no enough funds";

template <class... Reasons>
bool Says(std::string_view refusal, Reasons... reasons) {
  return ((refusal.find(reasons) != refusal.npos) || ...);
}

}  // namespace rules::refusals
