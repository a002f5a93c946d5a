#include <gmock/gmock.h>

#include <QtCore/QDateTime>

#include "content/remote_service.h"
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
  stage.Get<content::RemoteService>().SaveActiveTournament("a,b,c,d,e,f,g,h,i,j,k,l,m,n,o,p\n" + rows);
  stage.Run(0.1_s);
}

}  // namespace

STORY(Tournaments, ShowWhoLeadsAndHowLongItGoesOn) {
  stage::SignIn(stage);
  Announce(stage, Row(stage, "rummy", "rummy", "TOURNAMENT_TITLE_RUMMY", 86'400 + 2 * 3600 + 3 * 60 + 5) +
                      Row(stage, "casino", "roulette,slots", "TOURNAMENT_TITLE_CASINO", -7200));
  stage.Open<TournamentsController>();
  stage.Run(1_s);
  stage.Shot("rummy");
  stage.Click("TAB_TOURNAMENT_TITLE_CASINO");
  stage.Run(1_s);
  stage.Shot("casino");
}
