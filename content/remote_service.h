#pragma once
#include <memory>
#include <string>
#include <vector>

#include "content/tournaments_model.h"
#include "core/described.h"
#include "engine/app.h"
#include "engine/routine.h"

namespace content {

// The A/B tests as they arrive.
struct AbTestConfig {
  std::string gameToShow;  // the place of the shortcut that stays, from 0
  std::string text;        // a text key
  FIELDS(gameToShow, text)
};
struct EnabledTest {
  std::string id;  // "SELECT_FIRST_GAME"
  AbTestConfig config;
  FIELDS(id, config)
};
struct AbTests {
  std::vector<EnabledTest> enabled_tests;
  FIELDS(enabled_tests)
};

// On the UI bus: the ranking of a tournament that is on has arrived, perhaps long after the start.
struct OnTournamentArrived {};

// Keeps the remote files that the start-up has fetched, for the screens that read them. What is no such file changes
// nothing, and is answered with false.
class RemoteService : public engine::Service {
 public:
  enum class RemoteConfigType { General = 0, ABTest = 1, Tournament = 2 };
  static constexpr int HOURS_SHOWING_FINISHED_TORUNAMENT = 24;

  bool SaveConfig(const std::string& data, RemoteConfigType type);
  bool SaveConfig(const std::string& data);  // which games are shown to whom
  bool SaveABTestData(const std::string& data);
  // A list of tournaments, in the place of the one before. Fetches the ranking of each that is on now.
  bool SaveActiveTournament(const std::string& data);

  const std::string& RemoteConfigurationData() const { return m_remoteConfigData; }
  const std::string& RemoteABTestsData() const { return m_ABTestsData; }
  // In the order in which their rankings arrived.
  const std::vector<TournamentsModel>& ActiveTournaments() const { return m_activeTournament; }
  bool HasActiveTournaments() const { return !m_activeTournament.empty(); }

 private:
  // A new one drops what the old one still asks for.
  struct Index : engine::Owner {
    engine::Routine FetchRanking(RemoteService* to, TournamentsModel tournament, std::string address);
  };

  std::string m_remoteConfigData, m_ABTestsData;
  std::vector<TournamentsModel> m_activeTournament;
  std::unique_ptr<Index> m_index;
};

}  // namespace content
