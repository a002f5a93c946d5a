#include "localportal/klavion/machines.h"

#include <QtCore/QDir>
#include <algorithm>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/packed.h"

namespace localportal {

SlotMachine SlotMachine::Read(const std::string& text) {
  const auto json = nlohmann::ordered_json::parse(text);
  const auto& symbols = json.at("Symbols");
  const auto symbol = [&](const std::string& name) { return symbols.at(name).get<int>(); };
  SlotMachine machine{json.at("ID"), json.at("GameId"), json.at("Name"), json.value("OpenOnLevel", 0), {}};
  auto& rules = machine.Rules;
  rules.Rows = json.at("Rows");
  if (json.contains("Wild")) rules.Wild = symbol(json["Wild"]);
  if (json.contains("Scatter")) rules.Scatter = symbol(json["Scatter"]);
  if (json.contains("Bonus")) rules.Bonus = symbol(json["Bonus"]);
  for (const std::string strip : json.at("Reels")) {
    std::istringstream names(strip);
    auto& reel = rules.Reels.emplace_back();
    for (std::string name; names >> name;) reel.push_back(symbol(name));
    if (int(reel.size()) < rules.Rows) throw std::invalid_argument("A reel shows more cells than it has");
  }
  for (const std::string rows : json.at("Lines")) {
    auto& line = rules.Lines.emplace_back();
    for (const char row : rows) line.push_back(row - '0');
    if (line.size() != rules.Reels.size() || std::ranges::any_of(line, [&](int row) { return row >= rules.Rows; }))
      throw std::invalid_argument("A line leaves the reels");
  }
  for (const auto& [name, pays] : json.at("Pays").items()) rules.LinePays[symbol(name)] = pays.get<std::vector<int>>();
  rules.FreeSpins = json.value("FreeSpins", std::vector<int>());
  rules.BonusFrom = json.value("BonusFrom", 0);
  rules.Wheel = json.value("Wheel", std::vector<int>());
  return machine;
}

const std::map<int, SlotMachine>& SlotMachine::All() {
  static const auto all = [] {
    std::map<int, SlotMachine> machines;
    for (const QString& file : QDir(QStringLiteral(":/packed/machines")).entryList(QDir::Files)) {
      auto machine = Read(engine::Packed::Read("machines/" + file.toStdString()).Data);
      machines.emplace(machine.Id, std::move(machine));
    }
    return machines;
  }();
  return all;
}

}  // namespace localportal
