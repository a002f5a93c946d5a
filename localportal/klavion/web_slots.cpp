#include "localportal/klavion/web_slots.h"

#include <QtCore/QFile>
#include <QtCore/QUuid>
#include <algorithm>
#include <array>
#include <random>

#include "localportal/klavion/klavion.h"
#include "localportal/klavion/levels.h"
#include "rules/chance.h"

namespace localportal {
namespace {

constexpr const char* TestersPage = "/slots/testers.html";

// The company's side of the testers' game: three of a kind pay 24 stakes.
Klavion::Json SpinForTesters(Accounts& accounts, int64_t who, int64_t stake) {
  if (stake <= 0 || !accounts.Pay(who, -stake)) return Klavion::Refuse(Klavion::TooFewChips);
  rules::Chance chance(std::random_device{}());
  const std::array<int, 3> reels = {chance.Below(5), chance.Below(5), chance.Below(5)};
  const int64_t won = reels[0] == reels[1] && reels[1] == reels[2] ? 24 * stake : 0;
  return {{"ResultCode", 0}, {"reels", reels}, {"won", won}, {"balance", *accounts.Pay(who, won)}};
}

HttpAnswer Written(const Klavion::Json& json) { return {.Body = json.dump(), .Type = "application/json"}; }

// These calls name no session: the portal's own proves the player once, then the company's token does.
const Serves webSlots([](Portal& portal) {
  auto& web = portal.Get<Http>();
  auto& slots = portal.Get<WebSlots>();
  auto& accounts = portal.Get<Accounts>();
  auto& levels = portal.Get<SlotsLevels>();
  auto& once = portal.Get<Once>();
  web.On("/Kalamba/GetKalambaUserToken/", [&slots, &accounts](const HttpRequest& request) {
    const Klavion::Form form{request.Form()};
    const auto who = accounts.Of({.Path = {}, .Metadata = {{"authorization", form["userToken"]}}});
    const bool isListed = std::ranges::count(slots.Listed, form.Number("BrandGameID"), &WebSlots::Game::Id);
    if (!who || !isListed) return Written(Klavion::Refuse(Klavion::NotPossible));
    const auto token = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
    slots.Tokens[token] = who->Id;
    return Written({{"ResultCode", 0}, {"Token", token}, {"BUID", who->Id}});
  });
  web.On("/kalamba/Balance", [&slots, &accounts](const HttpRequest& request) {
    const auto whose = slots.Tokens.find(Klavion::Form{request.Query}["token"]);
    if (whose == slots.Tokens.end()) return Written(Klavion::Refuse(Klavion::NotPossible));
    return Written({{"ResultCode", 0}, {"balance", accounts.Find(whose->second)->Chips}});
  });
  web.On("/kalamba/Spin", [&slots, &accounts, &once](const HttpRequest& request) {
    const Klavion::Form form{request.Form()};
    const auto whose = slots.Tokens.find(form["token"]);
    if (whose == slots.Tokens.end()) return Written(Klavion::Refuse(Klavion::NotPossible));
    const auto said = once.Answer(*accounts.Find(whose->second), form["spin"], [&] {
      const auto told = SpinForTesters(accounts, whose->second, form.Number("stake"));
      if (told["ResultCode"] == 0) slots.Stake(whose->second, form.Number("stake"));
      return Once::Served{told.dump(), told["ResultCode"] != 0};
    });
    return said ? HttpAnswer{.Body = *said, .Type = "application/json"} : HttpAnswer{.Status = 503};
  });
  QFile page(QStringLiteral(":/packed/klavion/testers.html"));
  if (page.open(QIODevice::ReadOnly)) web.Serve(TestersPage, page.readAll().toStdString(), "text/html; charset=utf-8");
  web.On("/kalamba/GetUserLevelInformation/", [&slots, &levels](const HttpRequest& request) {
    const int64_t who = Klavion::Form{request.Form()}.Number("buid");
    const bool plays = std::ranges::any_of(slots.Tokens, [who](const auto& token) { return token.second == who; });
    if (!plays) return Written(Klavion::Refuse(Klavion::NotPossible));
    const auto level = levels.Of(who);
    const int64_t known = std::max<int64_t>(1, Klavion::Form{request.Form()}.Number("CurrentLevel"));
    return Written({{"ResultCode", 0},
                    {"NewLevelName", std::to_string(level.Number)},
                    {"NewLevelReachedBonusAmount", SlotsLevels::BonusesFrom(known, level.Number)},
                    {"CurrentXP", level.Experience},
                    {"NewLevelNextLevelRequiredXP", level.Next},
                    {"NewLevelTimerBonusAmount", levels.TimerBonusOf(who)},
                    {"NextLevelUpBonusAmount", SlotsLevels::BonusOf(level.Number + 1)}});
  });
});

}  // namespace

WebSlots::WebSlots(Portal& portal)
    : Listed{{990, 990, "Testers' Web Slot",
              portal.Get<Http>().Address() + TestersPage + "?gameCode=testers&token={0}&demo={1}&lang={2}", "tester"}},
      m_portal(portal) {}

void WebSlots::Stake(int64_t account, int64_t chips) {
  auto& levels = m_portal.Get<SlotsLevels>();
  const int64_t before = levels.Of(account).Number;
  m_portal.Get<Accounts>().Pay(account, SlotsLevels::BonusesFrom(before, levels.Add(account, chips).Number));
}

}  // namespace localportal
