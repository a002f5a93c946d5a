#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/sign_in.h"
#include "engine/latest.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace portal {

// How a guest has become a player of another company's.
enum class TypeConnect { ConvertGuest = 0, Login = 1 };  // the guest's own account, or one that was there already

// Turns the guest into a player who signs in with an account elsewhere, and keeps everything. Somebody who plays here
// with that account already may go on as that player instead. The player is told how it went, and the app starts anew.
class GuestConversion : public engine::Service {
 public:
  GuestConversion();

  engine::Routine Start(std::string loginType, engine::Reply<TypeConnect> reply);
  // The same with a name and a password: opens the form.
  engine::Routine SignUp();

  // For the statistics.
  static std::string TrackEventName(const std::string& loginType);

 private:
  // Afterwards the app starts anew. A game that nobody comes back to asks first.
  engine::Routine AskGame(engine::Reply<bool> mayGo);
  engine::Routine Identify(bool byFacebook, engine::Reply<engine::Identity> reply);
  engine::Routine Convert(bool byFacebook, engine::Identity person, engine::Reply<TypeConnect> reply);
  // There is such a player already: asks whether to leave the guest for them.
  engine::Routine GoOnAs(std::string company, engine::Identity person, engine::Reply<TypeConnect> reply);
  // As the guest, who alone can give up the seat there; and only once it is sure that the other player can come.
  engine::Routine LeaveGame(bool byFacebook, engine::Identity person, engine::Reply<engine::Nothing> reply);
  void Remember(const std::string& loginType, const engine::Identity& person);
  // After an answer that nobody has waited for: whoever did ends the session at once, and this with it.
  engine::Routine BeginAnew();

  engine::Latest m_late;
};

}  // namespace portal
