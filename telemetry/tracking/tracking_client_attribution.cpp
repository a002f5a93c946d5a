/*
 * Sends events to the attribution SDK and handles the notices that come back. The constructor
 * subscribes before Init starts the SDK, so that no early notice is missed. Each notice is logged,
 * but only two kinds do more: conversion data may set the player's paid type and save a deep link,
 * and an app opening may save a link. The two failures end at the log.
 */
#include "telemetry/tracking/tracking_client_attribution.h"

#include <QtCore/QDebug>
#include <nlohmann/json.hpp>
#include <optional>

#include "core/configuration/ferronide_core.h"
#include "core/described.h"
#include "engine/device.h"
#include "engine/doors/attribution.h"
#include "profile/user_session_data.h"
#include "telemetry/deeplinks/deep_link_manager.h"

namespace telemetry {
namespace {

using Moment = engine::Attribution::Moment;

// A member's text, also of a number or a truth value; empty if there is none or the JSON is damaged.
std::string MemberOf(const std::string& json, const char* name) {
  const auto object = core::ReadJson(json);
  if (!object.is_object() || !object.contains(name)) return {};
  const auto& member = object[name];
  return member.is_string() ? member.get<std::string>() : member.dump();
}

// Takes names, in this exact spelling, and numbers: a JSON 1 comes out of MemberOf as "1" and
// means NonOrganic. An unknown or missing status gives no value, which is not the same as the type
// None.
std::optional<profile::UserPaidType> PaidTypeOf(const std::string& status) {
  using enum profile::UserPaidType;
  if (status == "None" || status == "0") return None;
  if (status == "NonOrganic" || status == "1") return NonOrganic;
  if (status == "Organic" || status == "2") return Organic;
  return std::nullopt;
}

const char* TagOf(Moment moment) {
  switch (moment) {
    case Moment::ConversionData:
      return "didReceiveConversionData";
    case Moment::ConversionFailed:
      return "didReceiveConversionDataWithError";
    case Moment::AppOpen:
      return "onAppOpenAttribution";
    default:
      return "onAppOpenAttributionFailure";
  }
}

}  // namespace

TrackingClientAttribution::TrackingClientAttribution() {
  Get<engine::Attribution>().OnNotice(this, [this](Moment moment, const std::string& text) {
    Get<engine::Attribution>().WriteLog(TagOf(moment), WithoutToken(text));
    if (moment == Moment::ConversionData) ConversionDataReceived(text);
    if (moment == Moment::AppOpen) TrySaveDeepLink(text, AttributionDeepLinkType::AppOpenAttribution);
  });
}

void TrackingClientAttribution::Init() {
  const auto& packed = Get<core::FerronideCore>().GetConfiguration();
  const bool isApple = Get<engine::Device>().Facts().Platform == "iOS";
  qInfo("[TrackingClientAttribution] Init");
  Get<engine::Attribution>().SetDebug(true);
  Get<engine::Attribution>().Start(
      engine::App::Current().Setting("attribution-key",
                                     isApple ? packed.attributionIOSKey : packed.attributionAndroidKey),
      isApple ? packed.bundleId : std::string());
}

// Writes one log line per parameter, so an event without parameters is sent but not logged. Only
// the log hides the address; SendEvent gets the parameters unchanged.
void TrackingClientAttribution::TrackEvent(const std::string& name, const TextPairs& parameters) {
  for (const auto& [key, value] : parameters)  // testers and support read the log: the player's address isn't for them
    qInfo("[TrackingClientAttribution] TrackEvent: %s, %s=%s", name.c_str(), key.c_str(),
          key == "email" ? "…" : value.c_str());
  Get<engine::Attribution>().SendEvent(name, parameters);
}

void TrackingClientAttribution::ConversionDataReceived(const std::string& json) {
  TrySaveDeepLink(json, AttributionDeepLinkType::ConversionData);
  // An unrecognised status leaves the session's earlier value as it is.
  if (const auto paidType = PaidTypeOf(MemberOf(json, AF_STATUS)))
    Get<profile::UserSessionData>().UserPaidType = *paidType;
}

void TrackingClientAttribution::TrySaveDeepLink(const std::string& json, AttributionDeepLinkType type) {
  if (json.empty()) return;
  qWarning("[TrackingClientAttribution] TrySaveDeepLink: %s", WithoutToken(json).c_str());
  // Empty if the JSON has no such member; the DeepLink is then still made, from the whole JSON and
  // the empty link.
  const std::string link = MemberOf(json, DeepLink::DEEP_LINK_VALUE);
  // An install's data come again at each start; only the first time do they bring the player somewhere.
  const bool isNews =
      type == AttributionDeepLinkType::AppOpenAttribution || MemberOf(json, DeepLink::KEY_IS_FIRST_LAUNCH) == "true";
  // A JSON true and the string "true" both count as a first launch, as MemberOf turns either into
  // the same text.
  if (isNews) Get<DeepLinkManager>().SaveDeepLink(DeepLink(json, link));
}

}  // namespace telemetry
