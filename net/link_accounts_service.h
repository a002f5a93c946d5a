#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/login/links.pb.h"
#include "quillongames/api/login/login.pb.h"

namespace net {

using OnLinked = engine::Result<quillongames::api::login::LinkToThirdPartyResponse>;

// Whether a link was refused because that account elsewhere belongs to another player already.
bool AlreadyLinked(const OnLinked& outcome);

// Adds accounts of other companies to the signed-in player's, and takes them off.
class LinkAccountsService : public engine::Service {
 public:
  using Linked = engine::Reply<quillongames::api::login::LinkToThirdPartyResponse>;
  using Unlinked = engine::Reply<quillongames::api::login::UnlinkToThirdPartyResponse>;

  void LinkToFacebook(const std::string& token, Linked reply);
  void LinkToGoogle(const std::string& token, Linked reply);
  void LinkToApple(const std::string& appleId, const std::string& token, Linked reply);

  void UnLinkToFacebook(Unlinked reply);
  void UnLinkToGoogle(Unlinked reply);
  void UnLinkToApple(Unlinked reply);

 private:
  // The proof signs in at the portal with the same account elsewhere.
  void Link(quillongames::api::login::LinkToThirdPartyRequest request, quillongames::api::login::LoginRequest proof,
            Linked reply);
};

}  // namespace net
