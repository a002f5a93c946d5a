#include "social/profile/edit_profile_controller.h"

#include <QtCore/QCollator>
#include <QtCore/QDate>
#include <algorithm>

#include "content/csv_reader.h"
#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/packed.h"
#include "net/session_service.h"
#include "portal/lobby/game_names.h"
#include "profile/on_profile_updated.h"
#include "profile/profile_service.h"
#include "profile/user_session_data.h"
#include "shell/popup/question.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "social/people/names.h"
#include "social/profile/album_controller.h"
#include "tables/popups/loss.h"

namespace social {

using profile::ProfileService;
using shell::MobileLocalization;

namespace {

constexpr int YoungestAge = 15, OldestAge = 135;
const QString NoBirthday = QStringLiteral("–");
constexpr const char* RemovedByPortal = "BANEADA%";
constexpr const char* StillRemoved = "%DESCRIPCIONBANEADA%";

constexpr std::string_view NumberedGame = "GAME_";
constexpr std::array Interests = {"SEARCHING_GAMES"_text, "SEARCHING_FRIENDS"_text, "SEARCHING_CHAT"_text,
                                  "SEARCHING_PARTNER"_text};

// The games that have a number, by which profiles name them; each as its tile in the lobby shows it.
std::map<int, QVariantMap> FavouriteGames() {
  std::map<int, QVariantMap> games;
  const auto& looks = engine::App::Current().Get<portal::LobbyShortcutsVisualConfig>();
  for (int type = 0; type <= portal::liveops_api::GameType_MAX; ++type) {
    const auto& shortcut = looks.GetShortcut(portal::liveops_api::GameType(type));
    if (!shortcut.gameTitle.starts_with(NumberedGame)) continue;
    if (const auto number = portal::NumberIn(shortcut.gameTitle.substr(NumberedGame.size())))
      games[*number] = {{QStringLiteral("id"), *number},
                        {QStringLiteral("name"), QString::fromStdString(MobileLocalization::Get(shortcut.gameTitle))},
                        {QStringLiteral("picture"), QString::fromStdString(shortcut.gamePicture)},
                        {QStringLiteral("hue"), QString::fromStdString(shortcut.hue)}};
  }
  return games;
}

}  // namespace

// ---- Lists of places

std::map<std::string, std::string> EditProfileController::GetCurrentCountries(const std::string& language) {
  std::map<std::string, std::string> countries;
  const auto table = content::CSVReader::SplitCsvGrid(engine::Packed::Read("MobileLocalizationCountries.csv").Data);
  for (size_t column = 2; column < table.Columns(); ++column) {
    if (table.Text(column, 0) != language) continue;
    for (size_t row = 1; row < table.Rows(); ++row)
      if (const auto key = table.Text(0, row); !key.empty()) countries[key] = table.Text(column, row);
  }
  if (countries.empty()) qWarning("EditProfileController cannot get countries to: %s", language.c_str());
  return countries;
}

void EditProfileController::Places::Fill(const std::string& none, const std::map<std::string, std::string>& names) {
  std::vector<std::pair<QString, std::string>> sorted;
  for (const auto& [id, name] : names) sorted.emplace_back(QString::fromStdString(name), id);
  QCollator byLanguage(engine::App::Current().Get<MobileLocalization>().Locale());
  std::ranges::sort(sorted, [&](const auto& one, const auto& other) {
    const int order = byLanguage.compare(one.first, other.first);
    return order ? order < 0 : one.second < other.second;
  });
  Names = {QString::fromStdString(none)};
  Ids = {{}};
  for (const auto& [name, id] : sorted) {
    Names += name;
    Ids.push_back(id);
  }
}

int EditProfileController::Places::IndexOf(const std::string& id) const {
  const auto found = std::ranges::find(Ids, id);
  return found == Ids.end() || Ids.empty() ? 0 : int(found - Ids.begin());
}

// ---- The form

void EditProfileController::Awake() {
  TrackDeed("feature.profile.edit.open");
  for (const char* way : {"BTN_ClosePopup", "BTN_Background"}) On(way, [this] { AskToLeave(); });
  OnText("FLD_Name", [this](const std::string& name) { m_name = QString::fromStdString(name); });
  OnText("FLD_About", [this](const std::string& text) { m_about = QString::fromStdString(text); });
  OnSelect("TGL_Interest", [this](int index) {
    auto interest = m_interests.value(index).toMap();
    interest[QStringLiteral("isOn")] = !interest[QStringLiteral("isOn")].toBool();
    m_interests[index] = interest;
    Q_EMIT changed();
  });
  const auto onDate = [this](const char* list, int EditProfileController::*part) {
    OnSelect(list, [this, part](int index) {
      if (index == 0) {  // no day, no month or no year is no birthday
        m_profile.BirthDate.reset();
        m_day = m_month = m_year = 0;
      }
      m_isBirthdayChosen = index > 0;
      m_isBirthdayWanted = false;
      this->*part = index;
      FillDays();
    });
  };
  onDate("DRP_Day", &EditProfileController::m_day);
  onDate("DRP_Month", &EditProfileController::m_month);
  onDate("DRP_Year", &EditProfileController::m_year);
  ListenToPlaces();
  ListenToFavourites();
  const auto showFace = [this](const auto&) { Set(m_face, Get<profile::UserSessionData>().UserAvatar); };
  Get<core::UiBus>().On<profile::OnProfileUpdated>(this, showFace);
  showFace(profile::OnProfileUpdated());
  const auto& session = Get<net::SessionService>();
  m_userId = QString::fromStdString(session.UserId());
  m_isGuest = session.IsGuest();
  engine::Scenes::FindIn<AlbumController>(InScene())->ShowUserAlbums(session.UserId(), session.Username());
  On("BTN_SaveProfile", [this] {
    if (!m_isReady || m_isSaving) return;
    if (!IsBirthdayOpen()) {
      SaveData();
      return;
    }
    Set(m_isBirthdayWanted, true);
    Tell("PROFILE_BIRTHDAY_OPEN"_text, false);
  });
  m_offeredGames = FavouriteGames();
  SetTouchable(false);
  SetData();
}

void EditProfileController::Destroyed() { TrackDeed("feature.profile.edit.close"); }

engine::Routine EditProfileController::SetData() {
  profile::api::GetProfileRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  const auto read = co_await engine::Ask(&ProfileService::GetProfile, request);
  if (!read) {  // an empty form, once saved, would wipe the profile
    Tell("ERROR_OTHER"_text, false);
    co_return Unload();
  }
  m_profile = read.Data;
  m_name = QString::fromStdString(m_profile.Name);
  const bool isRemoved = m_profile.Description.find(RemovedByPortal) != std::string::npos;
  const QString about =
      QString::fromStdString(isRemoved ? MobileLocalization::Get("REMOVED_DESCRIPTION") : m_profile.Description);
  Set(m_longestAbout, std::max(MostCharacters, int(about.size())));  // first: nothing is cut that others may read
  m_about = about;
  FillBirthday();
  m_countryList.Fill(MobileLocalization::Get("SELECT_COUNTRY"),
                     GetCurrentCountries(Get<MobileLocalization>().CurrentLanguage()));
  for (const int32_t game : m_profile.GameIds) {
    const bool isShown = m_offeredGames.contains(game) && m_favourites.size() < MostFavourites;
    (isShown ? m_favourites : m_otherFavourites).push_back(game);
  }
  ShowFavourites();
  for (const char* key : Interests)
    m_interests.append(QVariantMap{{QStringLiteral("key"), QString::fromLatin1(key)},
                                   {QStringLiteral("isOn"), std::ranges::count(m_profile.Searching, key) > 0}});
  m_readingPlaces = ReadPlaces(true);
  Q_EMIT changed();
  co_await engine::Seconds(INTERACTABLE_DELAY);
  SetTouchable(true);
  m_stored = Form().SerializeAsString();
  Set(m_isReady, true);
}

// Each list begins with none.
void EditProfileController::FillBirthday() {
  m_months = m_years = {NoBirthday};
  const QLocale locale = Get<MobileLocalization>().Locale();
  for (int month = 1; month <= 12; ++month) {
    const QString name = locale.standaloneMonthName(month, QLocale::LongFormat);
    m_months += name.left(1).toUpper() + name.mid(1);
  }
  const auto today = std::chrono::floor<std::chrono::days>(engine::Loop::Current().Utc());
  const int latest =
      int(std::chrono::year_month_day(std::chrono::sys_days(today.time_since_epoch())).year()) - YoungestAge;
  for (int year = latest; year >= latest + YoungestAge - OldestAge; --year) m_years += QString::number(year);
  const std::chrono::year_month_day born{
      std::chrono::floor<std::chrono::days>(m_profile.BirthDate.value_or(std::chrono::sys_seconds()))};
  if (m_profile.BirthDate && int(born.year()) > 1) {
    m_day = int(unsigned(born.day()));
    m_month = int(unsigned(born.month()));
    m_year = std::max(0, int(m_years.indexOf(QString::number(int(born.year())))));
  }
  FillDays();
}

// Those of the chosen month. Whoever had chosen the 31st and turns to April gets its last one.
void EditProfileController::FillDays() {
  const std::chrono::year year(m_year == 0 ? 2000 : m_years[m_year].toInt());
  const auto last = year / std::chrono::month(unsigned(std::max(1, m_month))) / std::chrono::last;
  m_days = {NoBirthday};
  for (int day = 1; day <= int(unsigned(last.day())); ++day) m_days += QString::number(day);
  m_day = std::min(m_day, int(m_days.size()) - 1);
  Q_EMIT changed();
}

// The stored one stays until the player has chosen the whole of another.
std::optional<std::chrono::sys_seconds> EditProfileController::CurrentDate() const {
  if (!m_isBirthdayChosen || IsBirthdayOpen()) return m_profile.BirthDate;
  return std::chrono::sys_days(std::chrono::year(m_years[m_year].toInt()) / m_month / m_day);
}

// ---- Where the player lives

void EditProfileController::ListenToPlaces() {
  OnSelect("DRP_Country", [this](int index) {
    if (size_t(index) >= m_countryList.Ids.size()) return;
    m_profile.CountryId = m_countryList.Ids[size_t(index)];
    m_profile.Province_Id = 0;
    m_profile.City_Id = 0;
    m_readingPlaces.Stop();  // only the last choice counts
    m_readingPlaces = ReadPlaces(true);
  });
  OnSelect("DRP_Province", [this](int index) {
    if (size_t(index) >= m_provinceList.Ids.size()) return;
    m_profile.Province_Id = uint32_t(std::atoll(m_provinceList.Ids[size_t(index)].c_str()));
    m_profile.City_Id = 0;
    m_readingPlaces.Stop();
    m_readingPlaces = ReadPlaces(false);
  });
  OnSelect("DRP_City", [this](int index) {
    if (size_t(index) >= m_cityList.Ids.size()) return;
    m_profile.City_Id = std::atoi(m_cityList.Ids[size_t(index)].c_str());
    Q_EMIT changed();
  });
}

engine::Routine EditProfileController::ReadPlaces(bool withProvinces) {
  const auto namesIn = [](const auto& places) {
    std::map<std::string, std::string> names;
    for (const auto& [id, name] : places) names[std::to_string(id)] = name;
    return names;
  };
  m_cityList.Fill(MobileLocalization::Get("SELECT_CITY"), {});
  if (withProvinces) {
    m_provinceList.Fill(MobileLocalization::Get("SELECT_STATE"), {});
    Q_EMIT changed();
    if (m_profile.CountryId.empty()) co_return;
    profile::api::GetProvincesRequest request;
    request.set_country_id(m_profile.CountryId);
    const auto answer = co_await engine::Ask(&ProfileService::GetProvinces, request);
    m_provinceList.Fill(MobileLocalization::Get("SELECT_STATE"), namesIn(answer.Data.provinces()));
  }
  Q_EMIT changed();
  if (m_profile.Province_Id == 0) co_return;
  profile::api::GetCitiesRequest request;
  request.set_country_id(m_profile.CountryId);
  request.set_province_id(m_profile.Province_Id);
  const auto answer = co_await engine::Ask(&ProfileService::GetCities, request);
  m_cityList.Fill(MobileLocalization::Get("SELECT_CITY"), namesIn(answer.Data.cities()));
  Q_EMIT changed();
}

// ---- Favourite games

void EditProfileController::ListenToFavourites() {
  OnSelect("BTN_Favourite", [this](int place) {
    m_place = place;
    m_gameTiles.clear();
    for (const auto& [game, tile] : m_offeredGames) {
      const auto chosen = std::ranges::find(m_favourites, game);
      if (chosen == m_favourites.end() || chosen - m_favourites.begin() == place) m_gameTiles.append(tile);
    }
    Q_EMIT changed();
  });
  OnSelect("BTN_ChooseGame", [this](int index) {
    const int game = m_gameTiles.value(index).toMap()[QStringLiteral("id")].toInt();
    if (game && size_t(m_place) < m_favourites.size())
      m_favourites[size_t(m_place)] = game;
    else if (game)
      m_favourites.push_back(game);
    m_place = -1;
    ShowFavourites();
  });
  On("BTN_ClearGame", [this] {  // this place, and those after it
    if (m_place >= 0 && size_t(m_place) < m_favourites.size()) m_favourites.resize(size_t(m_place));
    m_place = -1;
    ShowFavourites();
  });
  On("BTN_CloseGames", [this] { Set(m_place, -1); });
}

void EditProfileController::ShowFavourites() {
  m_favouriteTiles.clear();
  for (const int game : m_favourites) m_favouriteTiles.append(m_offeredGames.at(game));
  if (m_favourites.size() < MostFavourites) m_favouriteTiles.append(QVariantMap());  // the next one
  Q_EMIT changed();
}

// ---- The end

profile::api::SaveProfileRequest EditProfileController::Form() const {
  profile::api::SaveProfileRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_name(m_name.toStdString());
  if (const auto born = CurrentDate()) request.mutable_birth_date()->set_seconds(born->time_since_epoch().count());
  request.set_country_id(m_profile.CountryId);
  request.set_province_id(m_profile.Province_Id);
  request.set_city_id(m_profile.City_Id);
  const std::string about = m_about.toStdString();
  request.set_description(about == MobileLocalization::Get("REMOVED_DESCRIPTION") ? StillRemoved : about);
  for (const int32_t game : m_favourites) request.add_games_id(game);
  for (const int32_t game : m_otherFavourites)
    if (!std::ranges::count(m_favourites, game)) request.add_games_id(game);
  for (const auto& interest : m_interests)
    if (interest.toMap()[QStringLiteral("isOn")].toBool())
      request.add_searching(interest.toMap()[QStringLiteral("key")].toString().toStdString());
  for (const auto& key : m_profile.Searching)
    if (!std::ranges::count(Interests, key)) request.add_searching(key);
  return request;
}

engine::Routine EditProfileController::SaveData() {
  Set(m_isSaving, true);
  SetTouchable(false);
  const auto request = Form();
  const auto saved = co_await engine::Ask(&ProfileService::SaveProfile, request);
  Set(m_isSaving, false);
  SetTouchable(true);
  const char* why = saved ? "SUCCESS_DESC"_text : shell::WhyNot(saved, "CONNECTION_LOST_DESC"_text);
  shell::QuestionModel news{.title = "INFO", .description = why, .success = "ACCEPT"};
  if (saved) news.SuccessAction = {this, [this] { Unload(); }};
  shell::Ask(std::move(news));
}

void EditProfileController::AskToLeave() {
  if (IsClosing() || m_isSaving) return;
  if (!m_isReady || (!IsBirthdayOpen() && Form().SerializeAsString() == m_stored)) return Unload();
  tables::AskBefore({.Title = "PROFILE_EDIT_TITLE"_text,
                     .Question = "EXIT_CONFIRMATION"_text,
                     .Keep = "PROFILE_KEEP_EDITING"_text,
                     .Lose = "PROFILE_DROP_CHANGES"_text},
                    this, [this] { Unload(); });
}

}  // namespace social
