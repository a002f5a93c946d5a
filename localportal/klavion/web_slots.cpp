#include "localportal/klavion/web_slots.h"

#include <QtCore/QUuid>
#include <algorithm>

#include "localportal/klavion/klavion.h"
#include "localportal/klavion/levels.h"

namespace localportal {
namespace {

HttpAnswer Written(const Klavion::Json& json) { return {.Body = json.dump(), .Type = "application/json"}; }

// These calls name no session: the portal's own proves the player once, then the company's token does.
const Serves webSlots([](Portal& portal) {
  auto& web = portal.Get<Http>();
  auto& slots = portal.Get<WebSlots>();
  auto& accounts = portal.Get<Accounts>();
  auto& levels = portal.Get<SlotsLevels>();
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
  web.On("/kalamba/GetUserLevelInformation/", [&slots, &levels, &accounts](const HttpRequest& request) {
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
                    {"CurrentBalance", accounts.Find(who)->Chips},
                    {"NewLevelTimerBonusAmount", levels.TimerBonusOf(who)},
                    {"NextLevelUpBonusAmount", SlotsLevels::BonusOf(level.Number + 1)}});
  });
});

}  // namespace

void WebSlots::Stake(int64_t account, int64_t chips) {
  auto& levels = m_portal.Get<SlotsLevels>();
  const int64_t before = levels.Of(account).Number;
  m_portal.Get<Accounts>().Pay(account, SlotsLevels::BonusesFrom(before, levels.Add(account, chips).Number));
}

}  // namespace localportal
