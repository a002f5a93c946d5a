#include "localportal/people/residents.h"

#include <google/protobuf/util/time_util.h>

#include <QtCore/QDir>
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/loop.h"
#include "engine/packed.h"
#include "localportal/accounts/accounts.h"
#include "localportal/profile/places.h"
#include "localportal/profile/profiles.h"
#include "localportal/tables/hosts.h"

namespace localportal {
namespace {

using Json = nlohmann::ordered_json;

constexpr uint64_t FirstThrow = 20240613;
constexpr int64_t LeastPurse = 10'000;  // whoever has run out gets this much beyond what is due

// A place's number, from its name.
template <class Names>
auto NumberNamed(const Names& names, const std::string& name) {
  const auto found = std::find_if(names.begin(), names.end(), [&](const auto& one) { return one.second == name; });
  if (found == names.end()) throw std::runtime_error("residents.json: there is no " + name);
  return found->first;
}

// The numbers by which players name their favourites: as the app's own list of games has them.
std::map<std::string, int32_t> FavouriteNumbers() {
  std::map<std::string, int32_t> numbers;
  const QDir games(QStringLiteral(":/favourites/games"));
  for (const auto& name : games.entryList({QStringLiteral("*.json")}, QDir::Files)) {
    QFile file(games.filePath(name));
    if (!file.open(QIODevice::ReadOnly)) continue;
    const std::string title = Json::parse(file.readAll().toStdString()).at("title");
    if (title.starts_with("GAME_"))
      numbers[name.section(u'.', 0, 0).section(u'-', 0, 0).toStdString()] = std::stoi(title.substr(sizeof "GAME_" - 1));
  }
  return numbers;
}

quillongames::api::profile::SaveProfileRequest ProfileOf(Portal& portal, const Json& told) {
  quillongames::api::profile::SaveProfileRequest profile;
  const std::string home = told.at("home");
  const size_t province = home.find('/') + 1, city = home.rfind('/') + 1;
  auto& places = portal.Get<Places>();
  profile.set_country_id(home.substr(0, province - 1));
  profile.set_province_id(
      NumberNamed(places.Provinces(profile.country_id()), home.substr(province, city - province - 1)));
  profile.set_city_id(NumberNamed(places.Cities(profile.country_id(), profile.province_id()), home.substr(city)));
  google::protobuf::util::TimeUtil::FromString(told.at("born").get<std::string>() + "T00:00:00Z",
                                               profile.mutable_birth_date());
  profile.set_description(told.at("about"));
  static const auto numbers = FavouriteNumbers();
  for (const std::string game : told.at("games"))
    if (const auto number = numbers.find(game); number != numbers.end()) profile.add_games_id(number->second);
  profile.add_searching("SEARCHING_GAMES");
  if (told.at("friendly") > 0.7) profile.add_searching("SEARCHING_FRIENDS");
  if (told.at("chatty") > 0.7) profile.add_searching("SEARCHING_CHAT");
  auto* language = profile.add_languages();
  language->set_id(told.at("language"));
  language->set_level(quillongames::api::profile::LANG_LEVEL_NATIVE);
  return profile;
}

// Nobody loses their name to a resident.
std::string FreeName(Accounts& accounts, const std::string& name) {
  std::string free = name;
  for (int number = 2; accounts.Named(free); ++number) free = name + "_" + std::to_string(number);
  return free;
}

}  // namespace

Residents::Residents(Portal& portal) : m_portal(portal), m_dice(FirstThrow) {
  if (!portal.Options().Folder.empty()) m_dice.seed(uint64_t(engine::Loop::Current().Utc().time_since_epoch().count()));
  auto& accounts = portal.Get<Accounts>();  // its tables come first
  auto& database = portal.Get<Database>();
  database.Run(
      "CREATE TABLE IF NOT EXISTS residents ("
      "key TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "given INTEGER NOT NULL)");  // chips from the house
  accounts.AtTooFewChips([this](int64_t account, int64_t missing) { return Fill(account, missing); });
  if (!database.Ask("SELECT 1 FROM residents LIMIT 1").empty()) MoveIn();
}

void Residents::MoveIn() {
  auto& accounts = m_portal.Get<Accounts>();
  auto& database = m_portal.Get<Database>();
  const auto file = engine::Packed::ReadJson("people/residents.json");
  if (!file) throw std::runtime_error("residents.json: " + file.Error);
  const bool isFirstTime = database.Ask("SELECT 1 FROM residents LIMIT 1").empty();
  database.Together([&] {
    for (const auto& [key, told] : file.Data.items()) {
      const auto known = database.Ask("SELECT account FROM residents WHERE key = ?", {key});
      Resident one;
      one.Key = key;
      one.Id = known.empty() ? MakeAccount(key, told) : known.front().Int(0);
      one.Username = accounts.Find(one.Id)->Username;
      one.Language = told.at("language");
      told.at("games").get_to(one.Games);
      one.Facebook = told.value("facebook", "");
      one.Has = {told.at("quick"), told.at("chatty"), told.at("bold"), told.at("friendly"), told.at("skill")};
      m_all.push_back(std::move(one));
    }
    // They have played together for long: whoever is friendly is liked by more of them.
    for (const auto& one : isFirstTime ? m_all : std::vector<Resident>())
      for (const auto& other : m_all)
        if (one.Id != other.Id && double((one.Id * 7 + other.Id * 13) % 29) < other.Has.Friendly * 26)
          m_portal.Get<Profiles>().Vote(one.Id, other.Id, quillongames::api::profile::VOTE_POSITIVE);
  });
}

const std::vector<Resident>& Residents::All() {
  if (m_all.empty()) MoveIn();
  return m_all;
}

int64_t Residents::MakeAccount(const std::string& key, const Json& told) {
  auto& accounts = m_portal.Get<Accounts>();
  const Account account = accounts.Create(FreeName(accounts, told.at("name")), false);
  accounts.SetGender(account.Id, told.at("gender"));
  accounts.SetLanguage(account.Id, told.at("language"));
  accounts.Pay(account.Id, told.at("chips").get<int64_t>() - account.Chips);
  m_portal.Get<Profiles>().Save(account, ProfileOf(m_portal, told));
  m_portal.Get<Database>().Run("INSERT INTO residents (key, account, given) VALUES (?, ?, ?)",
                               {key, account.Id, told.at("chips").get<int64_t>()});
  return account.Id;
}

bool Residents::Fill(int64_t account, int64_t missing) {
  if (!IsResident(account)) return false;
  const int64_t chips = missing + LeastPurse;
  m_portal.Get<Accounts>().Pay(account, chips);
  m_portal.Get<Database>().Run("UPDATE residents SET given = given + ? WHERE account = ?", {chips, account});
  return true;
}

int64_t Residents::FromTheHouse() const {
  return m_portal.Get<Database>().Ask("SELECT SUM(given) FROM residents").at(0).Int(0);
}

const Resident* Residents::Find(int64_t account) const {
  const auto found = std::find_if(m_all.begin(), m_all.end(), [&](const auto& one) { return one.Id == account; });
  return found == m_all.end() ? nullptr : &*found;
}

const Resident& Residents::Named(const std::string& key) {
  const auto found = std::find_if(All().begin(), All().end(), [&](const auto& one) { return one.Key == key; });
  if (found == All().end()) throw std::invalid_argument("no resident is called " + key);
  return *found;
}

const Resident* Residents::Next(const std::function<bool(const Resident&)>& fits) {
  if (!m_areAwake) return nullptr;
  for (const bool isHere : {true, false}) {
    std::vector<const Resident*> free;
    for (const auto& one : m_all) {
      const auto at = WhereIs(one.Id);
      if (at.has_value() == isHere && (!at || at->Table.empty()) && (!fits || fits(one))) free.push_back(&one);
    }
    if (!free.empty()) return free[Below(free.size())];
  }
  return nullptr;
}

std::optional<Place> Residents::WhereIs(int64_t account) const {
  const auto found = m_places.find(account);
  return found == m_places.end() ? std::nullopt : std::optional(found->second);
}

bool Residents::Go(int64_t account, Place place) {
  const auto at = WhereIs(account);
  if (at && !at->Table.empty() && at->Table != place.Table) return false;
  Move(account, std::move(place));
  return true;
}

void Residents::Leave(int64_t account, const std::string& table) {
  if (const auto at = WhereIs(account); at && at->Table == table) Move(account, Place());
}

void Residents::GoOffline(int64_t account) { Move(account, std::nullopt); }

void Residents::Move(int64_t account, std::optional<Place> to) {
  const auto* who = Find(account);
  if (!who || WhereIs(account) == to) return;
  if (to)
    m_places[account] = std::move(*to);
  else
    m_places.erase(account);
  for (const auto& told : m_atMove) told(*who);
}

void Residents::Wake() {
  if (std::exchange(m_areAwake, true)) return;
  for (const auto& one : All())
    if (!WhereIs(one.Id) && Chance() < Sociable) Wander(one);
  m_life = Live();
  for (const auto& begin : m_atWake) begin();
}

void Residents::Rest() {
  m_areAwake = false;
  m_life.Stop();
}

void Residents::AtWake(std::function<void()> begin) {
  if (m_areAwake) begin();
  m_atWake.push_back(std::move(begin));
}

// They come and go; who sits at a table stays there until the game is over.
engine::Routine Residents::Live() {
  while (true) {
    co_await engine::RealSeconds(Between(1, 4));
    const Resident& one = m_all[Below(m_all.size())];
    if (const auto at = WhereIs(one.Id); at && !at->Table.empty()) continue;
    if (Chance() < Sociable)
      Wander(one);
    else
      GoOffline(one.Id);
  }
}

// Into the lobby, or to play by themselves at something they like.
void Residents::Wander(const Resident& who) {
  Place to;
  const std::string& game = who.Games[Below(who.Games.size())];
  if (!GameKind::Named(game) && Chance() < 0.6) to.Game = game;  // a game with tables is played at one
  Move(who.Id, std::move(to));
}

}  // namespace localportal
