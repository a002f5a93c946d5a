#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "rules/bingo_company_messages.h"
#include "rules/small_games.h"

namespace bingo {

// What the small games beside the match offer the player.
struct SmallGames {
  using Hears = rules::bingo::Messages<rules::bingo::UserLoginProfile, rules::bingo::GameLoginProfile,
                                       rules::bingo::MiniGameStatusUpdate, rules::bingo::MiniGamesResponse,
                                       rules::bingo::FreeSpinsGift, rules::bingo::MiniGamesPokerDealResponse,
                                       rules::bingo::MiniGamesPokerDrawResponse, rules::bingo::FreeDealGift>;
  struct Game {
    std::vector<int64_t> Bets;
    int Free = 0;           // plays that cost nothing
    std::string From = {};  // who gave the last one
    rules::bingo::SmallJackpot Pot = {};
    int64_t Staked = 0;  // at the play under way; 0: it is free
    int64_t Begun = 0;   // was staked at one that a lost line has cut off: the next free play brings it back

    // What the next one costs, if the player has chosen this bet.
    int64_t CostOf(int64_t bet) const { return Free > 0 ? 0 : bet; }
    // … and what its prizes count from.
    int64_t WorthOf(int64_t bet) const { return Free == 0 ? bet : Begun > 0 ? Begun : rules::bingo::FreeBet; }
    // … and what was paid for the one that is under way, or was cut off.
    int64_t Paid() const { return Begun > 0 ? Begun : Staked; }
    void Played() {
      if (Staked > 0) return;
      Free = std::max(0, Free - 1);
      Staked = std::exchange(Begun, 0);
    }
  };
  Game Slot, Poker;
  std::optional<rules::bingo::MiniGamesPokerDealResponse> Dealt;  // some of these cards may still be exchanged
  // The small bingo is for these. Nobody else knows of them.
  int64_t PlayChips = 50'000;
  int FreeCards = 21;

  void Take(const rules::bingo::UserLoginProfile& told) {
    const auto& games = told.profile.mini_games;
    // Cards that wait for their exchange are told as one more free deal.
    const bool isBack = games.poker.free_deal > Poker.Free - int(Poker.Begun > 0);
    Slot = {games.slots.betOptions, games.slots.spins, {}, Slot.Pot};
    Poker = {games.poker.betOptions, games.poker.free_deal, {}, Poker.Pot, 0, isBack ? Poker.Paid() : 0};
    Dealt.reset();
  }
  void Take(const rules::bingo::GameLoginProfile& told) {
    Slot.Pot.jackpot = told.profile.FindParam("minigame_1_jackpot_amount");
    Poker.Pot.jackpot = told.profile.FindParam("minigame_3_jackpot_amount");
  }
  void Take(const rules::bingo::MiniGameStatusUpdate& told) {
    Slot.Pot = told.slotsStatus;
    Poker.Pot = told.pokerStatus;
  }
  void Take(const rules::bingo::MiniGamesResponse& told) {
    if (!told.spin.empty()) Slot.Played();
  }
  void Take(const rules::bingo::MiniGamesPokerDealResponse& told) {
    if (told.cardsValues.empty()) {
      Poker.Staked = 0;
      return;
    }
    Poker.Played();
    Dealt = told;
  }
  void Take(const rules::bingo::MiniGamesPokerDrawResponse&) {
    Dealt.reset();
    Poker.Staked = 0;
  }
  void Take(const rules::bingo::FreeSpinsGift& gift) {
    Slot.Free += gift.freeSpins;
    Slot.From = gift.fromUserName;
  }
  void Take(const rules::bingo::FreeDealGift& gift) { Poker.Free += gift.freeDeal; }
};

}  // namespace bingo
