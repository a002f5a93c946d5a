#include "login/linking/account_linking.h"

#include <algorithm>
#include <stdexcept>

#include "core/event_bus.h"
#include "login/patience.h"
#include "login/providers/provider_identity.h"
#include "net/link_accounts_service.h"
#include "profile/user_session_data.h"
#include "rules/refusals.h"
#include "shell/notices/toast.h"
#include "shell/portal_events.h"
#include "shell/screen_events.h"
#include "shell/texts/mobile_localization.h"

namespace login {

using engine::Answer, engine::Identity;
using net::LinkAccountsService;
using profile::UserLinkPlatforms, profile::UserSessionData;
using quillongames::api::login::LinkToThirdPartyResponse, quillongames::api::login::UnlinkToThirdPartyResponse;
using shell::operator""_text;

struct AccountLinking::Company {
  const char* Name;
  UserLinkPlatforms Platform;
  void (*Identify)(ProviderIdentity&, ProviderIdentity::Reply);
  void (*Link)(LinkAccountsService&, const Identity&, LinkAccountsService::Linked);
  void (LinkAccountsService::*UnLink)(LinkAccountsService::Unlinked);
  const char *Success, *NoIdentity, *AlreadyLinked, *Refused, *Unlinked, *NotUnlinked;
};

const AccountLinking::Company& AccountLinking::Named(const std::string& name) {
  static const Company Companies[] = {
      {UserSessionData::LOGINTYPE_FB, UserLinkPlatforms::Facebook,
       [](auto& identity, auto reply) { identity.AskFacebook({"public_profile", "email"}, std::move(reply)); },
       [](auto& links, const auto& person, auto reply) { links.LinkToFacebook(person.Token, std::move(reply)); },
       &LinkAccountsService::UnLinkToFacebook, "CONNECT_FB_SUCCESS"_text, "CONNECT_FB_FAILED"_text,
       "CONNECT_FB_ALREADY_LINKED_FAILED"_text, "FACEBOOK_CONNECTION_ERROR"_text, "UNCONNECT_FB_SUCCESS"_text,
       "UNCONNECT_FB_FAILED"_text},
      {UserSessionData::LOGINTYPE_GO, UserLinkPlatforms::Google,
       [](auto& identity, auto reply) { identity.AskGoogle(std::move(reply)); },
       [](auto& links, const auto& person, auto reply) { links.LinkToGoogle(person.Token, std::move(reply)); },
       &LinkAccountsService::UnLinkToGoogle, "CONNECT_GO_SUCCESS"_text, "CONNECT_GO_FAILED"_text,
       "CONNECT_GO_ALREADY_LINKED_FAILED"_text, "GOOGLE_CONNECTION_ERROR"_text, "UNCONNECT_GO_SUCCESS"_text,
       "UNCONNECT_GO_FAILED"_text},
      {UserSessionData::LOGINTYPE_AP, UserLinkPlatforms::Apple,
       [](auto& identity, auto reply) { identity.AskApple(std::move(reply)); },
       [](auto& links, const auto& person, auto reply) {
         links.LinkToApple(person.UserId, person.Token, std::move(reply));
       },
       &LinkAccountsService::UnLinkToApple, "CONNECT_AP_SUCCESS"_text, "CONNECT_AP_FAILED"_text,
       "CONNECT_AP_ALREADY_LINKED_FAILED"_text, "APPLE_CONNECTION_ERROR"_text, "UNCONNECT_AP_SUCCESS"_text,
       "UNCONNECT_AP_FAILED"_text},
  };
  const auto* found = std::find_if(std::begin(Companies), std::end(Companies),
                                   [&](const Company& company) { return name == company.Name; });
  if (found == std::end(Companies)) throw std::invalid_argument("There is no sign-in with " + name);
  return *found;
}

bool AccountLinking::IsLinkAvailable(const std::string& company) const {
  if (company == UserSessionData::LOGINTYPE_AP && !Get<engine::AppleDoor>().IsSupported()) return false;
  return !Get<UserSessionData>().UserLinks.contains(Named(company).Platform);
}

engine::Routine AccountLinking::LinkThirdParty(std::string name, Reply reply) {
  const Company& company = Named(name);
  Begin();
  Get<core::UiBus>().Send(shell::LinkStarted());
  const auto person =
      co_await Answer<Identity>([&](const auto& answer) { company.Identify(Get<ProviderIdentity>(), answer); });
  const char* said = company.NoIdentity;
  bool isLinked = false;
  if (person) {
    const auto linked = co_await Answer<LinkToThirdPartyResponse>([&](const auto& answer) {
      company.Link(Get<LinkAccountsService>(), person.Data, Get<Patience>().Limit(answer));
    });
    isLinked = linked.Ok;
    const bool isAnother = rules::refusals::Says(linked.Error, rules::refusals::AnotherIsLinked);
    said = isLinked                     ? company.Success
           : isAnother                  ? "ANOTHER_ACCOUNT_LINKED"_text
           : net::AlreadyLinked(linked) ? company.AlreadyLinked
                                        : shell::WhyNot(linked, company.Refused);
    if (isLinked || isAnother)
      Get<UserSessionData>().UserLinks.emplace(company.Platform, isLinked ? person.Data.UserId : "");
  } else {
    qWarning("An account at %s could not be linked: %s", name.c_str(), person.Error.c_str());
  }
  Get<core::UiBus>().Send(shell::LinkCompleted());
  End(company, said, isLinked, reply);
}

engine::Routine AccountLinking::UnLinkThirdParty(std::string name, Reply reply) {
  const Company& company = Named(name);
  Begin();
  const auto unlinked = co_await Answer<UnlinkToThirdPartyResponse>(
      [&](const auto& answer) { (Get<LinkAccountsService>().*company.UnLink)(Get<Patience>().Limit(answer)); });
  // Another device was quicker, or the answer to an earlier touch got lost.
  const bool isGone = unlinked || unlinked.Code == engine::Status::NotFound;
  if (isGone) Get<UserSessionData>().UserLinks.erase(company.Platform);
  const bool isLast = rules::refusals::Says(unlinked.Error, rules::refusals::LastWayIn);
  End(company,
      isGone   ? company.Unlinked
      : isLast ? "LAST_WAY_IN"_text
               : shell::WhyNot(unlinked, company.NotUnlinked),
      isGone, reply);
}

void AccountLinking::Begin() {
  Get<core::UiBus>().Send(shell::BlockingScreenEvents::OnShowBlockScreen{.screenStatus = true});
}

void AccountLinking::End(const Company& company, const std::string& textKey, bool isDone, const Reply& reply) {
  Get<core::UiBus>().Send(shell::BlockingScreenEvents::OnShowBlockScreen{});
  shell::Toast(textKey, isDone, company.Name);
  isDone ? reply.Succeed({}) : reply.Fail(engine::Status::Unknown, textKey);
}

}  // namespace login
