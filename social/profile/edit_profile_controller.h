#pragma once
#include <QtCore/QVariant>
#include <map>
#include <optional>

#include "engine/latest.h"
#include "profile/user_profile.h"
#include "shell/module_controller.h"

namespace social {

// The player's own profile, to be changed. What the form doesn't offer, or has not got yet, stays as it is stored.
class EditProfileController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isReady MEMBER m_isReady NOTIFY changed)
  Q_PROPERTY(bool isSaving MEMBER m_isSaving NOTIFY changed)
  Q_PROPERTY(QString userId MEMBER m_userId NOTIFY changed)
  Q_PROPERTY(QString face MEMBER m_face NOTIFY changed)
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(bool isGuest MEMBER m_isGuest NOTIFY changed)  // who has no name as a player yet
  Q_PROPERTY(QString about MEMBER m_about NOTIFY changed)
  Q_PROPERTY(int longestAbout MEMBER m_longestAbout NOTIFY changed)
  // Each list has the words to choose from, and which one is chosen; the first is none.
  Q_PROPERTY(QStringList days MEMBER m_days NOTIFY changed)
  Q_PROPERTY(QStringList months MEMBER m_months NOTIFY changed)
  Q_PROPERTY(QStringList years MEMBER m_years NOTIFY changed)
  Q_PROPERTY(int day MEMBER m_day NOTIFY changed)
  Q_PROPERTY(int month MEMBER m_month NOTIFY changed)
  Q_PROPERTY(int year MEMBER m_year NOTIFY changed)
  Q_PROPERTY(bool isBirthdayWanted MEMBER m_isBirthdayWanted NOTIFY changed)  // what is missing in it is marked
  Q_PROPERTY(QStringList countries READ Countries NOTIFY changed)
  Q_PROPERTY(QStringList provinces READ Provinces NOTIFY changed)
  Q_PROPERTY(QStringList cities READ Cities NOTIFY changed)
  Q_PROPERTY(int country READ Country NOTIFY changed)
  Q_PROPERTY(int province READ Province NOTIFY changed)
  Q_PROPERTY(int city READ City NOTIFY changed)
  Q_PROPERTY(QVariantList favourites MEMBER m_favouriteTiles NOTIFY changed)  // {picture, hue, name}
  Q_PROPERTY(QVariantList games MEMBER m_gameTiles NOTIFY changed)      // to choose from for a place: the same, and id
  Q_PROPERTY(int place MEMBER m_place NOTIFY changed)                   // that is being chosen; below 0: none
  Q_PROPERTY(QVariantList interests MEMBER m_interests NOTIFY changed)  // {key, isOn}

 public:
  static constexpr double INTERACTABLE_DELAY = 1;
  static constexpr size_t MostFavourites = 5;
  static constexpr int MostCharacters = 200;

  using ModuleController::ModuleController;

  // A list of places: the ids in the order of their names, after the one that stands for none.
  struct Places {
    QStringList Names;
    std::vector<std::string> Ids;
    void Fill(const std::string& none, const std::map<std::string, std::string>& names);  // by id
    int IndexOf(const std::string& id) const;
  };
  // Names of countries by their keys, in a language.
  static std::map<std::string, std::string> GetCurrentCountries(const std::string& language);

 private:
  QStringList Countries() const { return m_countryList.Names; }
  QStringList Provinces() const { return m_provinceList.Names; }
  QStringList Cities() const { return m_cityList.Names; }
  int Country() const { return m_countryList.IndexOf(m_profile.CountryId); }
  int Province() const { return m_provinceList.IndexOf(std::to_string(m_profile.Province_Id)); }
  int City() const { return m_cityList.IndexOf(std::to_string(m_profile.City_Id)); }

  void Awake() override;
  void Destroyed() override;
  void ListenToPlaces();
  void ListenToFavourites();
  engine::Routine SetData();
  void FillBirthday();
  void FillDays();
  // Some of it is chosen, and not all.
  bool IsBirthdayOpen() const { return m_isBirthdayChosen && !(m_day && m_month && m_year); }
  std::optional<std::chrono::sys_seconds> CurrentDate() const;
  engine::Routine ReadPlaces(bool withProvinces);
  void ShowFavourites();
  profile::api::SaveProfileRequest Form() const;  // as it would be saved
  engine::Routine SaveData();
  void AskToLeave();

  profile::UserProfile m_profile;
  Places m_countryList, m_provinceList, m_cityList;
  engine::Latest m_readingPlaces;
  bool m_isReady = false, m_isSaving = false, m_isBirthdayChosen = false, m_isBirthdayWanted = false, m_isGuest = false;
  QString m_userId, m_face, m_name, m_about;
  int m_longestAbout = MostCharacters;
  QStringList m_days, m_months, m_years;
  int m_day = 0, m_month = 0, m_year = 0, m_place = -1;
  std::map<int, QVariantMap> m_offeredGames;  // by the number that profiles name them by
  std::vector<int32_t> m_favourites;
  std::vector<int32_t> m_otherFavourites;  // not offered here, or more than there are places
  std::string m_stored;                    // the form before anything was changed
  QVariantList m_favouriteTiles, m_gameTiles, m_interests;
};

}  // namespace social
