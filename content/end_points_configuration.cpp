#include "content/end_points_configuration.h"

#include "engine/guard.h"
#include "engine/packed.h"

namespace content {
namespace {

// "https://files.veltra.example/a/b" with "http://127.0.0.1:7311" becomes "http://127.0.0.1:7311/a/b".
void MoveTo(const std::string& server, std::string& address) {
  const size_t scheme = address.find("://");
  if (scheme == address.npos) return;
  address.replace(0, std::min(address.find('/', scheme + 3), address.size()), server);
}

}  // namespace

EndPointsConfiguration::EndPointsConfiguration() {
  const auto packed = engine::Packed::Read("Configs/EndPointsConfiguration.json");
  if (!core::FromJson(packed.Data, *this))
    engine::ReportFault("EndPointsConfiguration", "The packed configuration is unreadable");
  if (const auto server = engine::App::Current().Setting("web"); !server.empty())
    core::described::EachField(*this, [&](std::string_view, std::string& address) { MoveTo(server, address); });
  // Testers try the machines of another platform than the packed one.
  if (const auto slots = engine::App::Current().Setting("slots"); !slots.empty()) klavionProdURL = slots;
}

std::string EndPointsConfiguration::Named(std::string_view name) const {
  std::string found;
  core::described::EachField(*this, [&](std::string_view field, const std::string& address) {
    if (field == name) found = address;
  });
  return found;
}

}  // namespace content
