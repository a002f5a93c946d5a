#include "net/link_accounts_service.h"

#include "engine/device.h"
#include "net/introduction.h"
#include "net/login_service.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/login/errors.pb.h"
#include "quillongames/api/login/links.rpc.h"

namespace net {

using namespace quillongames::api::login;

namespace {

// A link and its undoing say in the same way whose account and which company's it is.
template <class Method>
void Send(typename Method::Request request, engine::Reply<typename Method::Response> reply) {
  auto& app = engine::App::Current();
  request.set_user_id(app.Get<SessionService>().UserId());
  const auto company = std::to_string(request.third_party_link_case());
  app.Get<Network>().Call<Method>(request, Metadata::Session(), std::move(reply), ByHand("link " + company));
}

}  // namespace

bool AlreadyLinked(const OnLinked& outcome) {
  return outcome.Error.find(ErrorCode_Name(ERROR_CODE_THIRD_PARTY_ACCOUNT_ALREADY_LINKED)) != std::string::npos;
}

void LinkAccountsService::Link(LinkToThirdPartyRequest request, LoginRequest proof, Linked reply) {
  Send<rpc::Links::LinkToThirdParty>(
      std::move(request), {this, [this, proof = std::move(proof), reply](const OnLinked& answer) {
                             if (!AlreadyLinked(answer)) return reply(answer);
                             // To whom? An earlier call may have linked it, and only its answer got lost.
                             Get<LoginService>().AskWhose(
                                 proof, {this, [this, answer, reply](const engine::Result<std::string>& owner) {
                                           const bool isOurs = owner && owner.Data == Get<SessionService>().UserId();
                                           isOurs ? reply.Succeed({}) : reply(answer);
                                         }});
                           }});
}

void LinkAccountsService::LinkToFacebook(const std::string& token, Linked reply) {
  LinkToThirdPartyRequest request;
  request.mutable_facebook_link()->set_token(token);
  LoginRequest proof;
  proof.mutable_login_facebook()->set_token(token);
  Link(std::move(request), std::move(proof), std::move(reply));
}

void LinkAccountsService::LinkToGoogle(const std::string& token, Linked reply) {
  LinkToThirdPartyRequest request;
  request.mutable_google_link()->set_token(token);
  request.mutable_google_link()->set_platform(ThisPlatform());
  request.mutable_google_link()->set_client_id(Get<engine::Device>().Facts().AppId);
  LoginRequest proof;
  proof.mutable_login_google()->set_token(token);
  Link(std::move(request), std::move(proof), std::move(reply));
}

void LinkAccountsService::LinkToApple(const std::string& appleId, const std::string& token, Linked reply) {
  LinkToThirdPartyRequest request;
  request.mutable_apple_link()->set_token(token);
  request.mutable_apple_link()->set_id(appleId);
  LoginRequest proof;
  proof.mutable_login_apple()->set_token(token);
  proof.mutable_login_apple()->set_apple_user_id(appleId);
  Link(std::move(request), std::move(proof), std::move(reply));
}

void LinkAccountsService::UnLinkToFacebook(Unlinked reply) {
  UnlinkToThirdPartyRequest request;
  request.mutable_facebook_link();
  Send<rpc::Links::UnlinkToThirdParty>(std::move(request), std::move(reply));
}

void LinkAccountsService::UnLinkToGoogle(Unlinked reply) {
  UnlinkToThirdPartyRequest request;
  request.mutable_google_link();
  Send<rpc::Links::UnlinkToThirdParty>(std::move(request), std::move(reply));
}

void LinkAccountsService::UnLinkToApple(Unlinked reply) {
  UnlinkToThirdPartyRequest request;
  request.mutable_apple_link();
  Send<rpc::Links::UnlinkToThirdParty>(std::move(request), std::move(reply));
}

}  // namespace net
