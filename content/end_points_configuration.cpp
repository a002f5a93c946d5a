#include "content/end_points_configuration.h"

#include "engine/packed.h"

namespace content {
namespace {

constexpr std::string_view Portal = "portal:";

std::string WebServer() {
  const auto& app = engine::App::Current();
  if (auto web = app.Setting("web"); !web.empty()) return web;
  const std::string portal = app.Setting("portal");
  const size_t colon = portal.rfind(':');
  if (colon == portal.npos) return "https://" + portal;
  return "http://" + portal.substr(0, colon + 1) + std::to_string(std::atoi(portal.c_str() + colon + 1) + 1);
}

}  // namespace

EndPointsConfiguration::EndPointsConfiguration() {
  const auto text = engine::Packed::Read("Configs/EndPointsConfiguration.json");
  if (!core::FromJson(text.Data, *this)) engine::ReportFault("EndPointsConfiguration", "the packed file is unreadable");
  core::described::EachField(*this, [web = WebServer()](std::string_view, std::string& address) {
    if (address.starts_with(Portal)) address.replace(0, Portal.size(), web);
  });
}

}  // namespace content
