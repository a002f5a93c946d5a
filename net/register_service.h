#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "net/login_event.h"
#include "quillongames/api/login/registration.pb.h"

namespace net {

// The guest has become a regular player, under the same user id. On the UI bus.
struct OnConvertGuestEvent {
  bool Result = false;
  std::string Error;
  FIELDS(Result, Error)
};

// Makes new accounts, and regular players out of guests. A registration signs the player in like any other sign-in;
// a conversion goes on with the running session. A failure's text names its cause.
class RegisterService : public engine::Service {
 public:
  void Register(const std::string& username, const std::string& password, const std::string& email, bool gdpr,
                engine::Reply<OnLoginEvent> reply);

  // The guest proves who it is by its current name and password: see GetGuestCredentials.
  struct Guest {
    std::string UserName, Password;
  };
  using Converted = engine::Reply<OnConvertGuestEvent>;
  void ConvertGuest(const Guest& guest, const std::string& newUsername, const std::string& newPassword,
                    const std::string& email, Converted reply);
  void ConvertGuestFacebook(const Guest& guest, const std::string& userName, const std::string& facebookToken,
                            const std::string& facebookId, Converted reply);
  void ConvertGuestGoogle(const Guest& guest, const std::string& userName, const std::string& token,
                          const std::string& googleId, Converted reply);
  void ConvertGuestApple(const Guest& guest, const std::string& userName, const std::string& appleToken,
                         const std::string& appleId, Converted reply);

 private:
  // The name and password that the session has afterwards; an empty one stays. `person` tells who it is to be at each
  // try, which a company's token doesn't.
  void Convert(const Guest& guest, quillongames::api::login::ConvertGuestRequest request, std::string username,
               std::string password, const std::string& person, Converted reply);
};

}  // namespace net
