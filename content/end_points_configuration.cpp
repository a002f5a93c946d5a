/*
 * Fills the address fields from the packed JSON at construction, passes each through
 * core::OwnAddress and looks them up by field name.
 */
#include "content/end_points_configuration.h"

#include "core/configuration/settings.h"
#include "engine/guard.h"
#include "engine/packed.h"

namespace content {

EndPointsConfiguration::EndPointsConfiguration() {
  const auto packed = engine::Packed::Read("Configs/EndPointsConfiguration.json");
  // Unreadable JSON is reported, and construction goes on with whatever the fields hold.
  if (!core::FromJson(packed.Data, *this))
    engine::ReportFault("EndPointsConfiguration", "The packed configuration is unreadable");
  // Comes before the slots setting, which therefore stays as given.
  core::described::EachField(*this,
                             [](std::string_view, std::string& address) { address = core::OwnAddress(address); });
  // Testers try the machines of another platform than the packed one.
  if (const auto slots = engine::App::Current().Setting("slots"); !slots.empty()) klavionProdURL = slots;
}

// Compares exactly, case included, and hands out a copy.
std::string EndPointsConfiguration::Named(std::string_view name) const {
  std::string found;
  core::described::EachField(*this, [&](std::string_view field, const std::string& address) {
    if (field == name) found = address;
  });
  return found;
}

}  // namespace content
