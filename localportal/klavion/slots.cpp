#include "localportal/klavion/slots.h"

#include <algorithm>

#include "localportal/klavion/gifts.h"
#include "localportal/klavion/global_jackpots.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/missions.h"
#include "localportal/klavion/picks.h"
#include "localportal/klavion/told.h"

namespace localportal {
namespace {

using Json = Klavion::Json;
using Form = Klavion::Form;

constexpr int Paid = 1, Free = 2, Gift = 3;           // kinds of spins
constexpr int64_t BigWinFrom = 10, MegaWinFrom = 25;  // whole stakes
constexpr int GiftBet = 2;                            // that gifts are played at

// Stake and win go in one transaction with all that the spin has changed.
struct Reels {
  Accounts& Players;
  Slots& Kept;
  SlotsLevels& Levels;
  Picks& Games;
  SlotsGifts& Gifts;
  SlotsMissions& Missions;
  GlobalJackpots& ForAll;

  bool IsOpen(const SlotMachine& machine, const Account& who) {
    return Levels.Of(who.Id).Number >= machine.OpenOnLevel;
  }

  Json Describe(const SlotMachine& machine, const Account& who, const Form& form) {
    const auto& rules = machine.Rules;
    const auto series = Kept.SeriesOf(who.Id, machine.Id);
    const auto bet = Kept.BetOf(who.Id, machine.Id);
    return {{"ResultCode", 0},
            {"CurrentBalance", who.Chips},
            {"GameId", machine.GameId},
            {"SlotMachineName", machine.Name},
            {"MaxPaylines", rules.Lines.size()},
            {"DefaultBetAmountIndex", std::ranges::find(Slots::LineBets, bet.Line) - Slots::LineBets.begin()},
            {"WindOrdinal", rules.Wild},
            {"ScatterOrdinal", rules.Scatter},
            {"BonusOrdinal", rules.Bonus},
            {"JackpotOrdinal", rules.Collects},
            {"PayLines", told::Lines(rules)},
            {"ReelSymbols", told::Strips(rules, series)},
            {"SymbolsChanged", told::SymbolsChanged(rules, series)},
            {"JackpotsData", told::Jackpots(rules, Kept.JackpotsOf(who.Id, machine.Id))},
            {"FreeSpinsRemaining", series.Left},
            {"FreeSpinsPlayed", series.Left ? series.Played : 0},
            {"FreeSpinsRemainingTotalWinAmount", series.Won},
            {"FreeSpinsRemainingBetLines", rules.Lines.size()},
            {"FreeSpinsRemainingBetAmount", series.LineBet},
            {"PlayDummySpin", !series.Left && Gifts.At(who, machine.Id)},
            {"DummySpinBetAmountIndex", GiftBet},
            {"MissionData", Missions.Goals(who, machine, form.Number("EventItemId"))}};
  }

  // Begins a series that was given. It costs nothing, and its reels are seen by nobody.
  Json BeginGift(const SlotMachine& machine, const Account& who) {
    const auto gift = Gifts.At(who, machine.Id);
    if (!gift || Kept.SeriesOf(who.Id, machine.Id).Left) return Klavion::Refuse(Klavion::NotPossible);
    const auto& rules = machine.Rules;
    auto series = rules.Begin(gift->Amount, Kept.Seeds);
    series.LineBet = Slots::LineBets[GiftBet];
    Gifts.End(*gift);
    Kept.Keep(who.Id, machine.Id, series);
    rules::slots::Outcome outcome;
    outcome.Shown = rules.Spin(Kept.Seeds).Shown;
    return {{"ResultCode", 0},
            {"ResultMatrix", told::Matrix(outcome.Shown)},
            {"LineWins", Json::array()},
            {"SlotGrids", {told::SlotGrid(rules, outcome, {}, series)}},
            {"FreeSpinsWon", gift->Amount},
            {"TotalWinAmount", 0},
            {"CurrentBalance", who.Chips}};
  }

  Json Spin(const SlotMachine& machine, const Account& who, const Form& form) {
    const auto& rules = machine.Rules;
    const int64_t kind = form.Number("spinType"), lines = int64_t(rules.Lines.size());
    if (kind == Gift) return BeginGift(machine, who);
    const auto before = Kept.SeriesOf(who.Id, machine.Id);
    const int64_t lineBet = kind == Free ? before.LineBet : form.Number("amount");
    const bool isOffered = std::ranges::count(Slots::LineBets, lineBet) && form.Number("lines") == lines;
    // Free spins come first: else a series won at a high bet could be made longer at a low one.
    if (kind != (before.Left ? Free : Paid) || !isOffered) return Klavion::Refuse(Klavion::NotPossible);

    const int64_t whole = lineBet * lines, stake = kind == Free ? 0 : whole;
    if (stake && !Players.Pay(who.Id, -stake)) return Klavion::Refuse(Klavion::TooFewChips);
    auto series = before;
    const auto outcome = rules.Spin(Kept.Seeds, series);
    const int64_t won = outcome.Pays * lineBet;
    if (kind == Paid) {
      series.LineBet = lineBet;
      Kept.Keep(who.Id, machine.Id, Slots::Bet{lineBet});
    }
    if (outcome.IsBonusWon && !rules.Picks.empty()) Games.Add(who, machine, lineBet, Kept.Seeds);

    Json answer{{"ResultCode", 0},
                {"ResultMatrix", told::Matrix(outcome.Shown)},
                {"LineWins", told::LineWins(rules, outcome, lineBet)},
                {"ReelsBuildupData", told::BuildUps(rules, outcome, before)},
                {"SlotGrids", {told::SlotGrid(rules, outcome, before, series)}},
                {"FreeSpinsWon", outcome.FreeSpins},
                {"IsBonusRoundWon", Games.AreOpen(who, machine)},
                {"Is4InRow", std::ranges::count(outcome.Lines, 4, &rules::slots::Outcome::Line::Length) > 0},
                {"Is5InRow", std::ranges::count(outcome.Lines, 5, &rules::slots::Outcome::Line::Length) > 0},
                {"IsBigWin", won >= BigWinFrom * whole && won < MegaWinFrom * whole},
                {"IsMegaWin", won >= MegaWinFrom * whole}};
    if (outcome.Slice >= 0) answer["WheelOfFortuneResponse"] = told::Wheel(outcome, whole);
    const int64_t released = stake ? PlayForJackpots(machine, who, stake, outcome.Collected, answer) : 0;
    answer["TotalWinAmount"] = won + released;
    series.Won += won + released;  // also what the spin wins that begins it
    if (before.Left || series.Left) Kept.Keep(who.Id, machine.Id, series);
    answer["MissionData"] = Missions.Count(who, machine, form.Number("EventItemId"), won + released);
    const int64_t forAll = stake ? ForAll.Play(who, stake, answer) : 0;
    answer["CurrentBalance"] = *Players.Pay(who.Id, won + released + forAll);
    Learn(who, stake, answer);
    return answer;
  }

  int64_t PlayForJackpots(const SlotMachine& machine, const Account& who, int64_t stake, int collected, Json& answer) {
    if (machine.Rules.Jackpots.empty()) return 0;
    auto jackpots = Kept.JackpotsOf(who.Id, machine.Id);
    const auto paid = jackpots.Play(machine.Rules, stake, collected);
    Kept.Keep(who.Id, machine.Id, jackpots);
    answer["JackpotsData"] = told::Jackpots(machine.Rules, jackpots, collected, paid);
    int64_t released = 0;
    for (const int64_t one : paid) released += one;
    return released;
  }

  void Learn(const Account& who, int64_t stake, Json& answer) {
    const int stars = Levels.StarsOf(who.Id).Number;
    const auto before = Levels.Of(who.Id), now = stake ? Levels.Add(who.Id, stake) : before;
    answer["CurrentXP"] = now.Experience;
    if (const int reached = Levels.StarsOf(who.Id).Number; reached > stars) {
      answer["IsNewVIPLevelReached"] = true;
      answer["NewVIPLevelOrdinal"] = reached;
      answer["NewLevelTimerBonusAmount"] = Levels.TimerBonusOf(who.Id);
    }
    if (now.Number == before.Number) return;
    answer["IsNewLevelReached"] = true;
    answer["NewLevelName"] = std::to_string(now.Number);
    answer["NewLevelNextLevelRequiredXP"] = now.Next;
    answer["NewLevelMaxBet"] = Slots::LineBets.back();
    const int64_t bonus = SlotsLevels::BonusesFrom(before.Number, now.Number);  // seen when it is collected
    Players.Pay(who.Id, bonus);
    answer["NewLevelReachedBonusAmount"] = bonus;
    answer["NextLevelUpBonusAmount"] = SlotsLevels::BonusOf(now.Number + 1);
    answer["NewLevelTimerBonusAmount"] = Levels.TimerBonusOf(who.Id);
    for (const auto& [id, machine] : SlotMachine::All())
      if (machine.OpenOnLevel > before.Number && machine.OpenOnLevel <= now.Number)
        answer["GamesOpenedId"] = machine.GameId;
  }
};

const Serves spins([](Portal& portal) {
  const auto reels = std::make_shared<Reels>(
      Reels{portal.Get<Accounts>(), portal.Get<Slots>(), portal.Get<SlotsLevels>(), portal.Get<Picks>(),
            portal.Get<SlotsGifts>(), portal.Get<SlotsMissions>(), portal.Get<GlobalJackpots>()});
  const auto onMachine = [&portal, reels](const std::string& path, auto answer) {
    portal.Get<Klavion>().On(path, [reels, answer](const Account& who, const Form& form) {
      const auto* machine = SlotMachine::Listed(int(form.Number("id")));
      if (!machine || !reels->IsOpen(*machine, who)) return Klavion::Refuse(Klavion::NotPossible);
      return answer(*machine, who, form);
    });
  };
  onMachine("/SlotServer/GetSlotMachineInfo/",
            [reels](const SlotMachine& machine, const Account& who, const Form& form) {
              return reels->Describe(machine, who, form);
            });
  onMachine("/SlotServer/SpinSlot/", [reels](const SlotMachine& machine, const Account& who, const Form& form) {
    return reels->Spin(machine, who, form);
  });
});

}  // namespace

Slots::Slots(Portal& portal) : m_database(portal.Get<Database>()) {
  Seeds = rules::Chance(portal.Entropy());
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS slots_kept (account INTEGER, machine INTEGER, what TEXT, state TEXT, "
      "PRIMARY KEY (account, machine, what))");
}

Slots::Series Slots::SeriesOf(int64_t account, int machine) {
  Series series;
  rules::FromJson(Read(account, machine, "series"), series);
  return series;
}

Slots::Jackpots Slots::JackpotsOf(int64_t account, int machine) {
  const auto fresh = Jackpots::Of(SlotMachine::All().at(machine).Rules);
  auto jackpots = fresh;
  rules::FromJson(Read(account, machine, "jackpots"), jackpots);
  return jackpots.Pots.size() == fresh.Pots.size() ? jackpots : fresh;
}

Slots::Bet Slots::BetOf(int64_t account, int machine) {
  Bet bet;
  rules::FromJson(Read(account, machine, "bet"), bet);
  return bet;
}

std::string Slots::Read(int64_t account, int machine, const std::string& what) {
  const auto rows = m_database.Ask("SELECT state FROM slots_kept WHERE account = ? AND machine = ? AND what = ?",
                                   {account, int64_t(machine), what});
  return rows.empty() ? "{}" : rows.front().Text(0);
}

void Slots::Write(int64_t account, int machine, const std::string& what, const std::string& state) {
  m_database.Run("REPLACE INTO slots_kept VALUES (?, ?, ?, ?)", {account, int64_t(machine), what, state});
}

}  // namespace localportal
