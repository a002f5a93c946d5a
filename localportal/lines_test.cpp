// The portal's doors, as somebody tries them who isn't the app.
#include <gmock/gmock.h>

#include <QtCore/QCoreApplication>
#include <QtCore/QDeadlineTimer>
#include <QtNetwork/QTcpSocket>
#include <QtWebSockets/QWebSocket>
#include <filesystem>

#include "localportal/accounts/accounts.h"
#include "localportal/bingo/hall.h"
#include "localportal/http.h"
#include "stage/town.h"

namespace localportal {
namespace {

struct LinesTest : testing::Test {
  static bool Soon(const std::function<bool()>& condition) {
    QDeadlineTimer latest(10'000);
    while (!condition() && !latest.hasExpired()) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    return condition();
  }
  std::unique_ptr<QTcpSocket> Connect() {
    auto line = std::make_unique<QTcpSocket>();
    line->connectToHost(QStringLiteral("127.0.0.1"), quint16(Town.Portal().Get<Http>().Port()));
    EXPECT_TRUE(Soon([&] { return line->state() == QAbstractSocket::ConnectedState; }));
    return line;
  }
  // What the web server says until it hangs up.
  std::string Ask(const std::string& method, const std::string& path, const std::string& body = {}) {
    const auto line = Connect();
    line->write(QByteArray::fromStdString(method + " " + path + " HTTP/1.1\r\nHost: here\r\nContent-Length: " +
                                          std::to_string(body.size()) + "\r\n\r\n" + body));
    EXPECT_TRUE(Soon([&] { return line->state() == QAbstractSocket::UnconnectedState; }));
    return line->readAll().toStdString();
  }
  std::unique_ptr<QWebSocket> Call() {
    auto line = std::make_unique<QWebSocket>();
    line->open(QUrl(QString::fromStdString(Town.Portal().Get<WebSockets>().Address() + BingoHall::Path)));
    EXPECT_TRUE(Soon([&] { return line->isValid(); }));
    Town.Loop().Step(0.01);
    return line;
  }

  stage::Town Town;
};

}  // namespace

TEST_F(LinesTest, TheWebServerTakesNoRequestOfAnySizeAndNoNumberOfLines) {
  EXPECT_EQ(Ask("PUT", "/nowhere", std::string(17 << 20, 'x')), "");
  EXPECT_TRUE(Town.Portal().Get<Http>().RequestsOf("/nowhere").empty());

  std::vector<std::unique_ptr<QTcpSocket>> idle;
  for (int line = 0; line < 120; ++line) idle.push_back(Connect());
  EXPECT_THAT(Ask("GET", "/nowhere"), testing::HasSubstr("404"));
  EXPECT_TRUE(Soon([&] { return idle.front()->state() == QAbstractSocket::UnconnectedState; }));
  EXPECT_EQ(idle.back()->state(), QAbstractSocket::ConnectedState);
}

TEST_F(LinesTest, EachReportIsKeptWhereThePortalHasAFolder) {
  const auto folder = std::filesystem::temp_directory_path() / ("reports-" + std::to_string(getpid()));
  Town.Restart(folder.string());
  for (const char* report : {R"({"summary":"one"})", R"({"summary":"two"})"})
    EXPECT_THAT(Ask("POST", "/reports/service", report), testing::HasSubstr("200"));
  const auto kept = std::filesystem::directory_iterator(folder / "support" / "reports");
  EXPECT_EQ(std::distance(begin(kept), end(kept)), 2);
  Town.Restart();
  std::filesystem::remove_all(folder);
}

TEST_F(LinesTest, BingoKeepsNobodyWhoDoesNotSignInOrIsSignedOutElsewhere) {
  auto& accounts = Town.Portal().Get<Accounts>();
  const auto marta = accounts.Create("marta", false);
  const auto stranger = Call(), talker = Call(), player = Call();
  player->sendTextMessage(QString::fromStdString(
      rules::bingo::ToFrame(rules::bingo::TakeSessionRequest{marta.IdText(), accounts.NewToken(marta.Id)})));
  auto& hall = Town.Portal().Get<BingoHall>();
  EXPECT_TRUE(Soon([&] { return hall.IsHere(marta.Id); }));
  talker->sendTextMessage(QString(100'000, QLatin1Char('x')));
  EXPECT_TRUE(Soon([&] { return !talker->isValid(); }));
  EXPECT_TRUE(stranger->isValid());

  Town.Loop().Step(16);
  EXPECT_TRUE(Soon([&] { return !stranger->isValid(); }));
  EXPECT_TRUE(player->isValid());
  accounts.SignOutEverywhere(marta.Id);
  EXPECT_TRUE(Soon([&] { return !player->isValid(); }));
}

TEST_F(LinesTest, WhoAsksBingoAndNeverReadsIsCutOff) {
  const auto asker = Call();
  auto& sockets = Town.Portal().Get<WebSockets>();
  ASSERT_EQ(sockets.Lines().size(), 1u);
  const SocketLine line = sockets.Lines().front();
  const std::string news(1 << 20, 'x');
  for (int told = 0; told < 40 && line.IsOpen(); ++told) line.Send(news);  // nobody reads meanwhile
  EXPECT_FALSE(line.IsOpen());
  EXPECT_TRUE(sockets.Lines().empty());

  const auto hasty = Call();
  for (int wish = 0; wish < 1'000; ++wish) hasty->sendTextMessage(QStringLiteral("{}"));
  EXPECT_TRUE(Soon([&] { return !hasty->isValid(); }));
}

}  // namespace localportal
