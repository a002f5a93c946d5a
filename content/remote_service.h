#pragma once
#include <string>
#include <vector>

#include "content/tournaments_model.h"
#include "core/described.h"
#include "engine/app.h"
#include "engine/latest.h"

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

// On the UI bus: the tournaments that are on have arrived, with their rankings; perhaps long after the start.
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
  // A list of tournaments. Fetches the ranking of each that is on now; what is known stays until then.
  bool SaveActiveTournament(const std::string& data);
  // Fetches the list anew. By itself this happens when a tournament begins or ends.
  void ReadTournaments() { m_reading = ReadTournaments(0); }

  const std::string& RemoteConfigurationData() const { return m_remoteConfigData; }
  const std::string& RemoteABTestsData() const { return m_ABTestsData; }
  const std::vector<TournamentsModel>& ActiveTournaments() const { return m_activeTournament; }
  bool HasActiveTournaments() const { return !m_activeTournament.empty(); }

 private:
  engine::Routine ReadTournaments(double later);
  engine::Routine ReadRankings(std::vector<std::pair<std::string, TournamentsModel>> tournaments);

  std::string m_remoteConfigData, m_ABTestsData;
  std::vector<TournamentsModel> m_activeTournament;
  engine::Latest m_reading, m_rankings;
};

}  // namespace content
