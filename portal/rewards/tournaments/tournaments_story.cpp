#include <gmock/gmock.h>

#include <QtCore/QDateTime>

#include "localportal/http.h"
#include "portal/rewards/tournaments/tournaments_controller.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;

namespace {

// A tournament of the local portal that ends in so many seconds.
std::string Row(stage::Stage& stage, const char* id, const char* games, const char* title, int64_t endsIn) {
  const auto now = std::chrono::floor<std::chrono::seconds>(stage.Loop().Utc().time_since_epoch()).count();
  const auto end = QDateTime::fromSecsSinceEpoch(now + endsIn, Qt::UTC).toString(QStringLiteral("yyyy-MM-dd HH:mm:ss"));
  return std::string(id) + ",,1,1,2020-01-01," + end.toStdString() + ",\"" + games + "\",,,,,,,," + id + "," + title +
         "\n";
}

void Announce(stage::Stage& stage, const std::string& rows) {
  stage.Portal().Get<localportal::Http>().Serve("/tournaments.csv", "a,b,c,d,e,f,g,h,i,j,k,l,m,n,o,p\n" + rows);
}

}  // namespace

STORY(Tournaments, ShowWhoLeadsAndHowLongItGoesOn) {
  stage::SignIn(stage);
  Announce(stage, Row(stage, "rummy", "rummy", "TOURNAMENT_TITLE_RUMMY", 86'400 + 2 * 3600 + 3 * 60 + 5) +
                      Row(stage, "casino", "roulette,slots", "TOURNAMENT_TITLE_CASINO", -7200));
  stage.Open<TournamentsController>();
  stage.Run(1_s);
  stage.Shot("rummy");
  EXPECT_TRUE(stage.Shows("01d. 02h:03m:0"));
  const auto ranking = [&] {
    return stage.Scenes().FindComponent<TournamentsController>()->property("ranking").toList();
  };
  const auto rummy = ranking();
  EXPECT_TRUE(std::ranges::any_of(rummy, [](const auto& one) { return one.toMap()[QStringLiteral("isMe")].toBool(); }));
  stage.Click("TAB_TOURNAMENT_TITLE_CASINO");
  stage.Run(1_s);
  stage.Shot("casino");
  EXPECT_NE(ranking(), rummy) << "other games have other winners";
  EXPECT_TRUE(stage.Shows("EL TORNEO HA TERMINADO"));
  EXPECT_TRUE(stage.Shows("Copa del casino (terminado)"));
}

STORY(Tournaments, ShowAlsoOneThatIsNewerThanTheApp) {
  stage::SignIn(stage);
  Announce(stage, Row(stage, "rummy", "rummy", "TOURNAMENT_TITLE_OF_NEXT_YEAR", 3600));
  stage.Open<TournamentsController>();
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("TIEMPO RESTANTE"));
}

STORY(Tournaments, HaveNoTabsWhenThereIsOnlyOne) {
  stage::SignIn(stage);
  Announce(stage, "");
  stage.Open<TournamentsController>();
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Ahora no hay ningún torneo."));
  stage.Click("BTN_BackButton");
  stage.Run(0.5_s);

  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  Announce(stage, Row(stage, "rummy", "rummy", "TOURNAMENT_TITLE_RUMMY", 3));
  stage.Open<TournamentsController>();
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("TAB_TOURNAMENT_TITLE_RUMMY"));
  EXPECT_TRUE(stage.Shows("00h:00m:0"));
  stage.Run(3_s);
  EXPECT_TRUE(stage.Shows("DAS TURNIER IST VORBEI"));
}
