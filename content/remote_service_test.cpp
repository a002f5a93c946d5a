#include "content/remote_service.h"

#include <gmock/gmock.h>

#include <QtCore/QDateTime>

#include "content/end_points_configuration.h"
#include "core/storage/cache_file_service.h"
#include "engine/device.h"
#include "engine/web.h"
#include "localportal/http.h"
#include "stage/stage.h"

using namespace content;
using namespace stage::literals;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct RemoteFiles : stage::Story, engine::Owner {
  RemoteFiles() {
    Now = QDateTime::fromString(QStringLiteral("2030-05-10T12:00:00Z"), Qt::ISODate);
    stage.Loop().SetUtc(engine::Loop::Wall(std::chrono::seconds(Now.toSecsSinceEpoch())));
    Web().Serve("/tournaments/t.csv", "pos,id,name,chips\n1,u1,Ana,1.250.400\n2,u2,\"html, <b>error</b>\",9\n");
  }
  RemoteService& Service() { return stage.Get<RemoteService>(); }
  localportal::Http& Web() { return stage.Portal().Get<localportal::Http>(); }

  std::string Date(int hours, const char* format = "yyyy-MM-dd HH:mm:ss") const {
    return Now.addSecs(hours * 3600).toString(QString::fromLatin1(format)).toStdString();
  }
  static std::string Row(const std::string& start, const std::string& end, const std::string& active = "1",
                         const std::string& title = "TITLE") {
    return "1,x,1," + active + "," + start + "," + end + ",rummy,,,,,,,,t," + title + "\n";
  }
  std::vector<std::string> Titles(const std::string& rows) {
    Service().SaveActiveTournament(Header + rows);
    stage.Run(0.1_s);
    std::vector<std::string> titles;
    for (const auto& one : Service().ActiveTournaments()) titles.push_back(one.TitleKey);
    return titles;
  }
  const std::string Header = "a,b,c,d,e,f,g,h,i,j,k,l,m,n,o,p\n";
  QDateTime Now;
};

}  // namespace

TEST_F(RemoteFiles, AreKeptIfTheyAreWhatTheyShouldBe) {
  Service().SaveConfig("{\"whitelist\": [\"terror\"]}");
  EXPECT_EQ(Service().RemoteConfigurationData(), "{\"whitelist\": [\"terror\"]}") << "a name may hold any word";
  for (const char* bad : {"<html>Error</html>", "", "[]", "{\"whitelist\": ["}) Service().SaveConfig(bad);
  EXPECT_EQ(Service().RemoteConfigurationData(), "{\"whitelist\": [\"terror\"]}");
  Service().SaveConfig("{\"enabled_tests\": [{\"id\": \"A\", \"config\": {\"gameToShow\": \"2\"}}]}",
                       RemoteService::RemoteConfigType::ABTest);
  AbTests tests;
  ASSERT_TRUE(core::FromJson(Service().RemoteABTestsData(), tests));
  EXPECT_EQ(tests.enabled_tests.at(0).config.gameToShow, "2");
}

TEST_F(RemoteFiles, ATournamentIsOnFromItsStartToADayAfterItsEnd) {
  struct Case {
    const char* What;
    std::string Row;
    bool IsOn;
  };
  const Case cases[] = {
      {"running", Row(Date(-1), Date(1)), true},
      {"ended 23 hours ago", Row(Date(-99), Date(-23)), true},
      {"ended 25 hours ago", Row(Date(-99), Date(-25)), false},
      {"to come", Row(Date(1), Date(9)), false},
      {"not on phones", Row(Date(-1), Date(1), "0"), false},
      {"no number", Row(Date(-1), Date(1), "yes"), false},
      {"no end", Row(Date(-1), "soon"), false},
      {"without end", Row(Date(-1), "9999-12-31 23:59:59"), true},
      {"no start", Row("", Date(1)), true},
      {"started half an hour ago in another zone",
       Row(Now.addSecs(-1800).toOffsetFromUtc(7200).toString(Qt::ISODate).toStdString(), Date(1)), true},
      {"starts in half an hour in another zone",
       Row(Now.addSecs(1800).toOffsetFromUtc(-7200).toString(Qt::ISODate).toStdString(), Date(1)), false},
      {"as in the United States", Row(Date(-1, "M/d/yyyy H:mm"), Date(1, "M/d/yyyy H:mm:ss")), true},
  };
  for (const auto& [what, row, isOn] : cases) EXPECT_THAT(Titles(row), SizeIs(isOn ? 1 : 0)) << what;
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Language = "es", facts.Region = "ES"; });
  EXPECT_THAT(Titles(Row(Date(-1, "d/M/yyyy H:mm:ss"), Date(1, "d/M/yyyy H:mm:ss"))), SizeIs(1)) << "as in Spain";
}

TEST_F(RemoteFiles, TournamentsComeWithTheirRankingAndOnlyOnce) {
  const std::string row = Row(Date(-1), Date(1));
  EXPECT_FALSE(Service().HasActiveTournaments());
  EXPECT_THAT(Titles(row), ElementsAre("TITLE"));
  const auto& tournament = Service().ActiveTournaments().at(0);
  ASSERT_EQ(tournament.TotalPlayers(), 2);
  EXPECT_EQ(tournament.Ranking[0].chips, 1'250'400);
  EXPECT_EQ(tournament.Ranking[1].name, "html, <b>error</b>");
  EXPECT_FALSE(tournament.IsFinished());

  // The app starts anew and reads the list again.
  Service().SaveActiveTournament(Header + row);
  EXPECT_THAT(Titles(row), ElementsAre("TITLE"));
  EXPECT_THAT(Titles("<html>no list</html>"), IsEmpty());
  Service().SaveActiveTournament("<html>Error</html>");
  Web().Fail("/tournaments/t.csv", 403, 1, "a,b,c,d\n1,u,Eva,1\n");
  EXPECT_THAT(Titles(row), IsEmpty());
  Web().Serve("/tournaments/t.csv", "<html>,,,\nnothing\n\n</html>\n");
  EXPECT_THAT(Titles(row), IsEmpty());
}

TEST_F(RemoteFiles, TournamentsComeAsSoonAsThereIsALine) {
  Web().Stop();
  EXPECT_THAT(Titles(Row(Date(-1), Date(1))), IsEmpty());
  Web().Start();
  stage.Run(5_s);
  EXPECT_TRUE(Service().HasActiveTournaments());
}

TEST_F(RemoteFiles, TheNextWeeksTournamentsComeToAnOpenApp) {
  const auto& list = stage.Get<EndPointsConfiguration>().activeTournament;
  const auto readAtStart = [&] {
    std::string text;
    stage.Get<core::CacheFileService>().GetFile(list, core::CacheFileType::TournamentsConfig,
                                                {this, [&](const auto& file) { text = file.Data; }});
    stage.Run(0.1_s);
    return text;
  };
  const auto sunday = QDateTime::fromString(QStringLiteral("2030-05-12T23:59:00Z"), Qt::ISODate);
  stage.Loop().SetUtc(engine::Loop::Wall(std::chrono::seconds(sunday.toSecsSinceEpoch())));
  const std::string before = readAtStart();
  Service().ReadTournaments();
  stage.Run(59_s);
  const auto ends = [&] { return Service().ActiveTournaments().at(0).EndDate; };
  const auto end = ends();
  Web().Stop();  // the line is gone for the first minutes of the week
  stage.Run(200_s);
  EXPECT_EQ(ends(), end) << "what is known stays";
  Web().Start();
  stage.Run(60_s);
  EXPECT_EQ(ends(), end + std::chrono::days(7));
  EXPECT_NE(readAtStart(), before) << "a copy of last week's";
}

// What the app fetches at its start, as the portal has it.
TEST_F(RemoteFiles, OfThePortalAreWhole) {
  const auto& addresses = stage.Get<EndPointsConfiguration>();
  const auto read = [&](const std::string& url) {
    std::string body;
    stage.Get<engine::Web>().Get(url, {this, [&](const auto& answer) { body = answer.Data.Body; }});
    stage.Run(0.1_s);
    EXPECT_NE(body, "") << url;
    return body;
  };
  Service().SaveConfig(read(addresses.remoteManifest));
  EXPECT_NE(Service().RemoteConfigurationData(), "");
  Service().SaveABTestData(read(addresses.remoteABManifes));
  EXPECT_NE(Service().RemoteABTestsData(), "");
  Service().SaveActiveTournament(read(addresses.activeTournament));
  stage.Run(0.1_s);
  EXPECT_THAT(Service().ActiveTournaments(), SizeIs(2));
  for (const auto* url : {&addresses.forceUpdate, &addresses.backgroundMaxTime, &addresses.connectionURL}) read(*url);
}
