#include "localportal/klavion/picks.h"

#include <algorithm>

#include "localportal/klavion/klavion.h"

namespace localportal {
namespace {

using Json = Klavion::Json;
using Form = Klavion::Form;
using Pick = rules::slots::PickingGame::Pick;

Json TellGame(const Picks::Game& game) {
  const auto& boxes = game.Boxes;
  Json levels = Json::array();
  for (int level = 1; level <= int(boxes.Boxes.size()); ++level) {
    const auto opened = std::ranges::count(boxes.Opened, level, &Pick::Level);
    levels.push_back({{"Ordinal", level},
                      {"PossibleSelections", boxes.Boxes[size_t(level - 1)].size()},
                      {"AllowedSelections", boxes.Each - opened}});
  }
  return {{"ResultCode", 0}, {"BonusGameId", game.Id}, {"LevelsInfo", levels}};
}

// How things stood after the pick with this number, whenever it is told.
Json TellPick(const Picks::Game& game, size_t number, int64_t chips) {
  const auto& boxes = game.Boxes;
  const Pick pick = boxes.Opened[number];
  const int left = boxes.Each - 1 - int(number) % boxes.Each;
  const bool isLastLevel = pick.Level == int(boxes.Boxes.size());
  int64_t total = 0;
  for (size_t i = 0; i <= number; ++i) total += boxes.Worth(boxes.Opened[i]);
  Json seen = Json::array();
  for (int box = 1; box <= int(boxes.Boxes[size_t(pick.Level - 1)].size()); ++box) {
    const auto opened = std::ranges::find(boxes.Opened, Pick{pick.Level, box}) - boxes.Opened.begin();
    if (!left || opened <= int64_t(number))
      seen.push_back({{"Ordinal", box}, {"SelectionType", 1}, {"SelectionValue", boxes.Worth({pick.Level, box})}});
  }
  return {{"ResultCode", 0},
          {"SelectionWinType", 1},
          {"SelectionWinValue", boxes.Worth(pick)},
          {"TotalWinValue", total},
          {"LineBetAmount", game.LineBet},
          {"AmountAddedToBalance", !left && isLastLevel ? total * game.LineBet : 0},
          {"IsGameCompleted", !left && isLastLevel},
          {"MoveToNextLevel", !left && !isLastLevel},
          {"LevelPossibleSelections", seen},
          {"RemainingSelections", left},
          {"UpdatedBalance", chips}};
}

Json OpenBox(Picks& picks, Accounts& accounts, const Account& who, const Form& form) {
  auto game = picks.WithId(who, form.Number("activeBonusGameId"));
  if (!game) return Klavion::Refuse(Klavion::NotPossible);
  auto& boxes = game->Boxes;
  const Pick pick{int32_t(form.Number("levelOrdinal")), int32_t(form.Number("selectionOrdinal"))};
  if (const auto known = std::ranges::find(boxes.Opened, pick); known != boxes.Opened.end())
    return TellPick(*game, size_t(known - boxes.Opened.begin()), who.Chips);
  // Whoever comes back begins on the first level again: it is over, and the next one follows.
  if (pick.Level >= 1 && pick.Level < boxes.Level()) {
    Json answer = TellPick(*game, size_t(pick.Level * boxes.Each - 1), who.Chips);
    answer["SelectionWinValue"] = 0;
    return answer;
  }
  if (!boxes.CanOpen(pick)) return Klavion::Refuse(Klavion::NotPossible);
  boxes.Opened.push_back(pick);
  picks.Keep(*game);
  const Json answer = TellPick(*game, boxes.Opened.size() - 1, 0);
  const auto chips = accounts.Pay(who.Id, answer["AmountAddedToBalance"]);
  return TellPick(*game, boxes.Opened.size() - 1, *chips);
}

const Serves bonusGames([](Portal& portal) {
  auto& picks = portal.Get<Picks>();
  auto& accounts = portal.Get<Accounts>();
  portal.Get<Klavion>().On("/BonusGame/StartBonusGame/", [&picks](const Account& who, const Form& form) {
    const auto* machine = SlotMachine::Listed(int(form.Number("slotMachineId")));
    if (!machine) return Klavion::Refuse(Klavion::NotPossible);
    const auto game = picks.Oldest(who, *machine);
    return game ? TellGame(*game) : Klavion::Refuse(Klavion::NotPossible);
  });
  portal.Get<Klavion>().On(
      "/BonusGame/ProcessBonusLevelSelection/",
      [&picks, &accounts](const Account& who, const Form& form) { return OpenBox(picks, accounts, who, form); });
});

std::optional<Picks::Game> GameIn(const std::vector<Database::Row>& rows) {
  if (rows.empty()) return std::nullopt;
  Picks::Game game{rows[0].Int(0), rows[0].Int(1), {}};
  rules::FromJson(rows[0].Text(2), game.Boxes);
  return game;
}

}  // namespace

Picks::Picks(Portal& portal) : m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS slots_picks (id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER, machine INTEGER, "
      "line_bet INTEGER, boxes TEXT, is_over INTEGER)");
}

void Picks::Add(const Account& who, const SlotMachine& machine, int64_t lineBet, rules::Chance& chance) {
  m_database.Run("DELETE FROM slots_picks WHERE account = ? AND is_over", {who.Id});
  m_database.Run(
      "INSERT INTO slots_picks (account, machine, line_bet, boxes, is_over) VALUES (?, ?, ?, ?, 0)",
      {who.Id, int64_t(machine.Id), lineBet, rules::ToJson(rules::slots::PickingGame::Deal(machine.Rules, chance))});
}

std::optional<Picks::Game> Picks::Oldest(const Account& who, const SlotMachine& machine) {
  return GameIn(m_database.Ask(
      "SELECT id, line_bet, boxes FROM slots_picks WHERE account = ? AND machine = ? AND NOT is_over ORDER BY id",
      {who.Id, int64_t(machine.Id)}));
}

std::optional<Picks::Game> Picks::WithId(const Account& who, int64_t id) {
  return GameIn(
      m_database.Ask("SELECT id, line_bet, boxes FROM slots_picks WHERE account = ? AND id = ?", {who.Id, id}));
}

void Picks::Keep(const Game& game) {
  m_database.Run("UPDATE slots_picks SET boxes = ?, is_over = ? WHERE id = ?",
                 {rules::ToJson(game.Boxes), int64_t(game.Boxes.IsOver()), game.Id});
}

}  // namespace localportal
