#include "localportal/klavion/klavion.h"

#include <QtCore/QUuid>
#include <nlohmann/json.hpp>

#include "localportal/http.h"

namespace localportal {
namespace {

using Json = nlohmann::ordered_json;

std::string Field(const HttpRequest& request, const std::string& name) {
  for (const auto& [key, value] : request.Form())
    if (key == name) return value;
  return {};
}

HttpAnswer Say(const Json& answer) { return {.Body = answer.dump(), .Type = "application/json"}; }

Json Lobby() {
  const auto game = [](int id, int gameId, const char* name, int level) {
    return Json{{"ID", id},         {"Name", name}, {"IsOpen", level == 0}, {"Ordinal", id}, {"OpenOnLevel", level},
                {"GameId", gameId}, {"Type", 1}};
  };
  return {{"ResultCode", 0},
          {"Games", {game(1, 13, "Golden Orchard", 0), game(2, 21, "Night Market", 0), game(3, 34, "Sea Lantern", 5)}},
          {"FeaturedGames", {{{"BrandGameId", 1}, {"Ordinal", 1}, {"IsOpen", true}}}}};
}

Json BrandUserInfo(const Account& who) {
  return {{"ResultCode", 0},         {"ResultSubCode", 0},       {"CurrentBalance", std::to_string(who.Chips)},
          {"CurrentXP", 40.0},       {"NextXP", 100.0},          {"CurrentLevelXpRequirement", 0.0},
          {"CurrentLevelName", "1"}, {"PublicId", who.IdText()}, {"CurrentLocale", "es-ES"}};
}

const Serves klavion([](Portal& portal) {
  auto& http = portal.Get<Http>();
  http.On("/Account/LoginWithUserPassword/", [&portal](const HttpRequest& request) {
    const auto session = portal.Get<Klavion>().SignIn(Field(request, "token"));
    if (!session) return Say({{"ResultCode", 0}, {"InvalidJwtToken", 1}});
    return Say({{"ResultCode", 0}, {"SessionId", *session}});
  });
  const auto onSession = [&](const std::string& path, std::function<Json(const Account&)> answer) {
    http.On(path, [&portal, answer](const HttpRequest& request) {
      const auto who = portal.Get<Klavion>().Of(Field(request, "sessionid"));
      return Say(who ? answer(*who) : Json{{"ResultCode", 1}});
    });
  };
  onSession("/SlotServer/GetLobby/", [](const Account&) { return Lobby(); });
  onSession("/Account/GetBrandUserInfo/", BrandUserInfo);
});

}  // namespace

std::optional<std::string> Klavion::SignIn(const std::string& portalToken) {
  const auto who = m_accounts.Of({.Path = {}, .Metadata = {{"authorization", portalToken}}});
  if (!who) return std::nullopt;
  const auto session = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
  m_sessions[session] = who->Id;
  return session;
}

std::optional<Account> Klavion::Of(const std::string& sessionId) {
  const auto session = m_sessions.find(sessionId);
  return session == m_sessions.end() ? std::nullopt : m_accounts.Find(session->second);
}

}  // namespace localportal
