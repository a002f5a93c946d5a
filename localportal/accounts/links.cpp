// Accounts elsewhere that a signed-in player adds to the account here.
#include <algorithm>

#include "localportal/accounts/sign_in.h"
#include "quillongames/api/login/links.rpc.h"
#include "rules/refusals.h"

namespace localportal {
namespace {

using namespace quillongames::api::login;
using engine::Status;

// Both requests name the provider in the same way.
template <class Request>
std::pair<std::string, std::string> ProviderAndToken(const Request& request) {
  switch (request.third_party_link_case()) {
    case Request::kFacebookLink:
      return {"facebook", request.facebook_link().token()};
    case Request::kGoogleLink:
      return {"google", request.google_link().token()};
    case Request::kAppleLink:
      return {"apple", request.apple_link().token()};
    default:
      return {};
  }
}

const Serves links([](Portal& portal) {
  OnSignedIn<rpc::Links::LinkToThirdParty>(
      portal,
      [&portal](const Account& who, const LinkToThirdPartyRequest& request) -> Answer<LinkToThirdPartyResponse> {
        const auto [provider, token] = ProviderAndToken(request);
        if (request.user_id() != who.IdText()) return Refusal{Status::PermissionDenied, "not your account"};
        if (provider.empty()) return Refuse(ERROR_CODE_INVALID_PROVIDER);
        if (token.empty()) return Refuse(ERROR_CODE_INVALID_TOKEN);
        auto& accounts = portal.Get<Accounts>();
        if (accounts.Proven(provider, token)) return Refuse(ERROR_CODE_THIRD_PARTY_ACCOUNT_ALREADY_LINKED);
        // Another device may have linked one that this app doesn't know of yet.
        if (std::ranges::count(accounts.ProofsOf(who.Id), provider))
          return Refusal{Status::FailedPrecondition, rules::refusals::AnotherIsLinked};
        accounts.AddProof(who.Id, provider, token);
        return LinkToThirdPartyResponse();
      });
  OnSignedIn<rpc::Links::UnlinkToThirdParty>(
      portal,
      [&portal](const Account& who, const UnlinkToThirdPartyRequest& request) -> Answer<UnlinkToThirdPartyResponse> {
        const std::string provider = ProviderAndToken(request).first;
        if (request.user_id() != who.IdText()) return Refusal{Status::PermissionDenied, "not your account"};
        if (provider.empty()) return Refuse(ERROR_CODE_INVALID_PROVIDER);
        auto& accounts = portal.Get<Accounts>();
        const auto proofs = accounts.ProofsOf(who.Id);
        if (!std::ranges::count(proofs, provider)) return Refusal{Status::NotFound, "no such link"};
        if (proofs.size() == 1 && accounts.PasswordHash(who.Id).empty())
          return Refusal{Status::FailedPrecondition, rules::refusals::LastWayIn};
        accounts.RemoveProof(who.Id, provider);
        return UnlinkToThirdPartyResponse();
      });
});

}  // namespace
}  // namespace localportal
