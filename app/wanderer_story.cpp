// A player who does whatever can be done, in any order, while the line fails and others come in.
#include <QtCore/QRegularExpression>
#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <functional>
#include <numeric>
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

constexpr int Games = 2, DeedsInAGame = 40;
constexpr double SecondsToGoHome = 300;  // through all that opens on the way
constexpr double SecondsAtRest = 8;      // then nothing more opens by itself
constexpr double SecondsToRemember = 20;
constexpr int64_t Plenty = 2'000'000;
// Parts of the names of controls that lead home, or through what opens on the way.
constexpr std::array WaysHome = {"Home",   "HOME",    "Close",   "Back",     "Leave",   "Success",
                                 "Accept", "Decline", "Collect", "Continue", "AsGuest", "Skip"};
constexpr std::array Beginnings = {"BTN_Play", "BTN_Autoplay", "BTN_START", "BTN_Act", "SpinButton"};

// Three ways; `--times 200` makes them 200. VELTRA_WAY is the number of one way, or a file with what it printed: its
// deeds begin with "> ", and some may be taken out.
std::string Wanted() { return qEnvironmentVariable("VELTRA_WAY").toStdString(); }

std::vector<std::string> WantedDeeds() {
  std::ifstream file(Wanted());
  std::vector<std::string> deeds;
  for (std::string line; std::getline(file, line);)
    if (line.starts_with("> ")) deeds.push_back(line.substr(2));
  return deeds;
}

std::vector<int> Ways() {
  if (const auto deeds = WantedDeeds(); !deeds.empty()) return {std::stoi(deeds.front().substr(4))};  // "way 7"
  if (!Wanted().empty()) return {std::stoi(Wanted())};
  std::vector<int> ways(size_t(stage::Endurance::Times(3)));
  std::iota(ways.begin(), ways.end(), 0);
  return ways;
}

struct Wanderer : stage::Story, testing::WithParamInterface<int> {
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
    const auto known = std::ranges::find(m_deeds, deed.substr(0, space), &Deed::Name);
    ASSERT_NE(known, m_deeds.end()) << "there is no such deed";
    known->Do(deed.substr(std::min(space + 1, deed.size())));
  }
  std::string Draw() {
    if (m_isLineBad && Roll(4) == 0) return "good-line";
    size_t lot = Roll(200);
    for (const auto& deed : m_deeds) {
      if (lot < deed.Lots) return deed.Name;
      lot -= deed.Lots;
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
    MendLine();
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
  struct Deed {
    std::string Name;
    size_t Lots;  // of 200; most are touches
    std::function<void(const std::string& which)> Do;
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
    if (stage.IsOpen("QuestionScene") || stage.IsOpen("InGameInvitePopupScene")) m_toldAt = now;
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
    return lobby && lobby->IsAtHome() && stage.Find("BTN_SETTINGS") &&
           stage.Get<shell::SceneManagement>().OpenModulesCount() == 0;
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

  const std::vector<Deed> m_deeds = {
      {"way", 0, [](const auto&) {}},
      {"open", 0, [this](const auto& game) { stage.Get<engine::System>().TellLink(portal::LinkToGame(game)); }},
      {"wait", 0, [this](const auto& time) { Watch(std::stod(time) / 1000); }},
      {"touch", 0, [this](const auto& name) { Touch(name, [&](const auto& control) { stage.Click(control); }); }},
      {"twice", 0, [this](const auto& name) { Touch(name, [&](const auto& control) { stage.DoubleClick(control); }); }},
      {"home", 0, [this](const auto&) { GoHome(); }},
      {"back", 4, [this](const auto&) { stage.Press(Qt::Key_Escape); }},
      {"sleep", 2, [this](const auto&) { Sleep(60); }},
      {"sleep-over-midnight", 1, [this](const auto&) { SleepOverMidnight(); }},
      {"restart", 2, [this](const auto&) { Enter(); }},
      {"sign-out", 1, [this](const auto&) { SignOut(); }},
      {"invitation", 2, [this](const auto&) { Invite(); }},
      {"play-elsewhere", 1, [this](const auto&) { PlayElsewhere(); }},
      {"lose-answer", 6, [this](const auto&) { Line().LoseAnswer({}); }},
      {"cut", 2, [this](const auto&) { stage.Portal().CutStreams(); }},
      {"slow-line", 2, [this](const auto&) { SlowLine(); }},
      {"no-line", 2, [this](const auto&) { LoseLine(); }},
      {"good-line", 0, [this](const auto&) { MendLine(); }}};
  std::set<std::string> m_atHome;  // what can be touched there
  bool m_isLineBad = false;
  struct Seat {
    std::string Player, Table;
    int Match = 0;
  } m_seat;
  double m_toldAt = -1000;
};

}  // namespace

TEST_P(Wanderer, MeetsNoDeadEnd) {
  Do("way " + std::to_string(GetParam()));
  m_dice.seed(unsigned(GetParam()));
  stage.Portal().Get<localportal::Residents>().Wake();
  Enter();
  ASSERT_TRUE(stage.RunUntil([&] { return Account().has_value(); }));
  const auto chips = stage.Portal().Get<localportal::Accounts>().Pay(Account()->Id, Plenty);
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = *chips});
  GoHome();

  const auto wanted = WantedDeeds();
  for (auto deed = wanted.begin(); deed != wanted.end() && !HasFailure(); ++deed) Do(*deed);
  if (!wanted.empty()) return;

  for (int game = 0; game < Games && !HasFailure(); ++game) {
    Do("open " + Place());
    Do("wait 4000");
    for (int i = 0; i < DeedsInAGame && !HasFailure(); ++i) {
      Do(Draw());
      Do("wait " + std::to_string(200 * (1 + Roll(20))));
    }
    if (!HasFailure()) Do("home");
  }
}

INSTANTIATE_TEST_SUITE_P(, Wanderer, testing::ValuesIn(Ways()), testing::PrintToStringParamName());
