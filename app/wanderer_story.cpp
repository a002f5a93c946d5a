// A player who does whatever can be done, in any order, while the line fails and others come in.
#include <QtCore/QRegularExpression>
#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <functional>
#include <optional>
#include <random>
#include <set>

#include "core/scene_utils.h"
#include "engine/system.h"
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "localportal/social/companions.h"
#include "localportal/social/friendships.h"
#include "localportal/tables/tables.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/the_lobby_controller.h"
#include "profile/user_session_data.h"
#include "shell/scene_management.h"
#include "stage/complaints.h"
#include "stage/endurance.h"

using namespace stage::literals;

namespace {

constexpr int DeedsInAStretch = 40;
constexpr double SecondsToGoHome = 300;  // through all that opens on the way
constexpr double SecondsAtRest = 8;      // then nothing more opens by itself
constexpr double SecondsToRemember = 20;
constexpr int64_t Plenty = 2'000'000;
// Parts of the names of controls that lead home, or through what opens on the way.
constexpr std::array WaysHome = {"Home",   "HOME",    "Close",   "Back",     "Leave",   "Success",
                                 "Accept", "Decline", "Collect", "Continue", "AsGuest", "Skip"};
constexpr std::array Beginnings = {"BTN_Play", "BTN_Autoplay", "BTN_START", "BTN_Act", "SpinButton"};

// Each deed is printed. VELTRA_WAY is a number for another way, or a file with deeds to repeat, one a line: those of a
// way that failed, without the "> " before them. Waits are in milliseconds.
struct Wanderer : stage::Story {
  void Enter() {
    stage.Restart();
    stage.Scenes().Window().show();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.Run(5_s);
  }

  void Do(const std::string& deed, const char* mark = "> ") {
    std::printf("%s%s\n", mark, deed.c_str());
    std::fflush(stdout);  // also if it is the last one
    const size_t space = std::min(deed.find(' '), deed.size());
    const std::string what = deed.substr(0, space), which = deed.substr(std::min(space + 1, deed.size()));
    if (what == "wait") return Watch(std::stod(which) / 1000);
    if (what == "touch") return Touch(which, [&](const auto& control) { stage.Click(control); });
    if (what == "twice") return Touch(which, [&](const auto& control) { stage.DoubleClick(control); });
    if (what == "open") return stage.Get<engine::System>().TellLink(portal::LinkToGame(which));
    if (what == "home") return GoHome();
    const auto trouble = std::ranges::find(m_troubles, what, &Trouble::Name);
    ASSERT_NE(trouble, m_troubles.end()) << "there is no such deed";
    trouble->Happen();
  }
  std::string Draw() {
    if (m_isLineBad && Roll(4) == 0) return "good-line";
    size_t lot = Roll(200);
    for (const auto& trouble : m_troubles) {
      if (lot < trouble.Lots) return trouble.Name;
      lot -= trouble.Lots;
    }
    auto controls = Controls();
    if (Roll(6) > 0) {  // rather what belongs to a game than what is there at home, too
      auto own = controls;
      std::erase_if(own, [&](const auto& name) { return m_atHome.contains(name); });
      if (!own.empty()) controls = own;
    }
    if (controls.empty()) return "back";
    if (Roll(4) == 0)
      for (const char* begins : Beginnings)
        if (controls.contains(begins)) controls = {begins};
    return (Roll(8) == 0 ? "twice " : "touch ") + *std::next(controls.begin(), long(Roll(controls.size())));
  }
  std::string Place() {
    auto names = portal::NamesOfGames();
    names.push_back("games");
    return names[Roll(names.size())];
  }
  size_t Roll(size_t end) { return m_dice() % end; }

  // The bar shows what the account holds once all is at rest.
  void GoHome() {
    Do("good-line", "  ");
    std::mt19937 dice;
    const auto now = [&] { return stage.Loop().RealTime(); };
    const double end = now() + SecondsToGoHome;
    for (double since = now(); now() < since + SecondsAtRest && !HasFailure(); Watch(1)) {
      if (IsHome()) continue;
      const auto controls = Controls();
      ASSERT_LT(now(), end) << "no way home; there is " << testing::PrintToString(controls);
      std::vector<std::string> ways = {"back"};
      for (const bool isAny : {false, true})
        for (const auto& control : controls)
          if ((isAny && ways.size() == 1) ||
              std::ranges::any_of(WaysHome, [&](const char* part) { return control.find(part) != control.npos; }))
            ways.push_back("touch " + control);
      Do(ways[dice() % ways.size()], "  ");
      since = now() + 1;
    }
    if (HasFailure()) return;
    m_atHome = Controls();
    ASSERT_TRUE(Account());
    EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, Account()->Chips);
  }

  std::optional<localportal::Account> Account() {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  }

  std::mt19937 m_dice;

 private:
  struct Trouble {
    const char* Name;
    size_t Lots;  // of 200
    std::function<void()> Happen;
  };

  // Tiles are called by the address of their picture, whose port is another one each time.
  std::set<std::string> Controls() {
    std::set<std::string> names;
    for (const auto& name : stage.Touchable()) names.insert(name.substr(name.rfind('/') + 1));
    return names;
  }
  void Touch(const std::string& name, const std::function<void(const std::string&)>& touch) {
    const auto controls = stage.Touchable();
    const auto control = std::ranges::find_if(controls, [&](const auto& one) { return one.ends_with(name); });
    try {
      if (control != controls.end()) touch(*control);
    } catch (const std::runtime_error&) {  // it went at that very moment
    }
  }

  void Watch(double seconds) {
    for (const double end = stage.Loop().RealTime() + seconds; stage.Loop().RealTime() < end && !HasFailure();) {
      stage.Run(0.25_s);
      if (stage.Get<engine::System>().QuitCode()) Enter();
      HoldTexts(stage.Scenes().Window().contentItem());
      HoldSeat();
      for (const auto& complaint : stage::Complaints::Take()) ADD_FAILURE() << "The app complained: " << complaint;
    }
  }
  // Words where there should be words.
  void HoldTexts(QQuickItem* item) {
    static const QRegularExpression raw(
        QStringLiteral("\\b[A-Z][A-Z0-9]+(_[A-Z0-9]+)+\\b|%\\d|\\{\\d\\}|\\b(nan|NaN|inf|undefined)\\b"));
    if (!item->isVisible() || item->opacity() == 0) return;
    const QString text = item->property("text").toString();
    EXPECT_FALSE(raw.match(text).hasMatch()) << text.toStdString();
    for (auto* child : item->childItems()) HoldTexts(child);
  }
  // Nobody loses the seat of a running match unasked and untold.
  void HoldSeat() {
    const double now = stage.Loop().RealTime();
    if (stage.IsOpen("InGamePopupScene") || stage.IsOpen("InGameInvitePopupScene")) m_toldAt = now;
    auto& tables = stage.Portal().Get<localportal::Tables>();
    const auto me = stage.Get<net::SessionService>().UserId();
    const auto isInMatch = [](const localportal::Table* table) {
      return table && table->At() == localportal::Table::Stage::Playing;
    };
    const auto* before = tables.Find(m_seat.Table);
    if (me == m_seat.Player && isInMatch(before) && before->Matches() == m_seat.Match && before->SeatOf(me) < 0)
      EXPECT_LT(now, m_toldAt + SecondsToRemember) << "the seat at " << before->GameId() << " went without a word";
    const auto* table = tables.Of(me);
    m_seat = isInMatch(table) ? Seat{me, table->Id(), table->Matches()} : Seat();
  }

  bool IsHome() {
    const auto* lobby = portal::TheLobbyController::Instance();
    return lobby && lobby->IsAtHome() && stage.Get<shell::SceneManagement>().OpenModulesCount() == 0;
  }

  void Sleep(double seconds) {
    auto& system = stage.Get<engine::System>();
    system.TellFocus(false);
    system.TellPause(true);
    stage.Portal().CutStreams();
    stage.Run({seconds});
    system.TellPause(false);
    system.TellFocus(true);
  }
  void SleepOverMidnight() {
    auto& loop = stage.Loop();
    loop.SetUtc(std::chrono::ceil<std::chrono::days>(loop.Utc()) - std::chrono::seconds(30));
    Sleep(60);
  }
  // Another device of the same account plays while this one lies aside.
  void PlayElsewhere() {
    if (Account()) stage.Portal().Get<localportal::Accounts>().Pay(Account()->Id, -500);
    Sleep(1);
  }
  void Invite() {
    if (!Account()) return;
    const auto& host = stage.Portal().Get<localportal::Residents>().Named("carmen");
    auto& friends = stage.Portal().Get<localportal::Friendships>();
    if (!friends.AreFriends(Account()->Id, host.Id)) {
      friends.Ask(host.Id, Account()->Id);
      friends.Accept(Account()->Id, host.Id);
    }
    stage.Portal().Get<localportal::Companions>().OfferSeat(host, Account()->Id);
  }
  void SignOut() {
    if (auto* lobby = portal::TheLobbyController::Instance()) lobby->Logout(false);
  }
  void LoseLine() {
    m_isLineBad = true;
    Line().Fail({}, engine::Status::Unavailable, 1'000'000);
    stage.Portal().CutStreams();
  }
  void SlowLine() {
    m_isLineBad = true;
    Line().Delay({}, 3);
  }
  void MendLine() {
    m_isLineBad = false;
    Line().Clear();
  }
  localportal::Switches& Line() { return stage.Portal().Switches(); }

  const std::vector<Trouble> m_troubles = {{"back", 4, [this] { stage.Press(Qt::Key_Escape); }},
                                           {"sleep", 2, [this] { Sleep(60); }},
                                           {"sleep-over-midnight", 1, [this] { SleepOverMidnight(); }},
                                           {"restart", 2, [this] { Enter(); }},
                                           {"sign-out", 1, [this] { SignOut(); }},
                                           {"invitation", 2, [this] { Invite(); }},
                                           {"play-elsewhere", 1, [this] { PlayElsewhere(); }},
                                           {"lose-answer", 6, [this] { Line().LoseAnswer({}); }},
                                           {"cut", 2, [this] { stage.Portal().CutStreams(); }},
                                           {"slow-line", 2, [this] { SlowLine(); }},
                                           {"no-line", 2, [this] { LoseLine(); }},
                                           {"good-line", 0, [this] { MendLine(); }}};
  std::set<std::string> m_atHome;  // what can be touched there
  bool m_isLineBad = false;
  struct Seat {
    std::string Player, Table;
    int Match = 0;
  } m_seat;
  double m_toldAt = -1000;
};

}  // namespace

TEST_F(Wanderer, MeetsNoDeadEnd) {
  const std::string way = qEnvironmentVariable("VELTRA_WAY").toStdString();
  m_dice.seed(unsigned(std::atoi(way.c_str())));
  stage.Portal().Get<localportal::Residents>().Wake();
  Enter();
  ASSERT_TRUE(stage.RunUntil([&] { return Account().has_value(); }));
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = *accounts.Pay(Account()->Id, Plenty)});

  Do("home");
  if (std::ifstream deeds(way); deeds.is_open()) {
    for (std::string deed; std::getline(deeds, deed) && !HasFailure();) Do(deed);
    return;
  }
  for (int stretch = 0; stretch < stage::Endurance::Times(2) && !HasFailure(); ++stretch) {
    Do("open " + Place());
    Do("wait 4000");
    for (int i = 0; i < DeedsInAStretch && !HasFailure(); ++i) {
      Do(Draw());
      Do("wait " + std::to_string(200 * (1 + Roll(20))));
    }
    if (!HasFailure()) Do("home");
  }
}
