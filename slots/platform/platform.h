#pragma once
#include <functional>
#include <optional>
#include <set>
#include <string>

#include "core/described.h"
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "engine/web.h"
#include "portal/chips/true_balance.h"
#include "slots/platform/session.h"

namespace slots {

// The one way to the slots' own platform, which takes forms and answers in JSON:
//   Get<Platform>().Ask(SpinSlot{…}, {this, [this](const engine::Result<SpinSlot::Answer>& answer) { … }});
// It signs the player in when that is needed, and repeats a call that was refused, since that may pass, or whose answer
// did not come: the platform knows a repetition and serves it once. When somebody else signs in, nothing is repeated
// any more: they would pay for it.
class Platform : public engine::Service {
 public:
  Platform();

  // A wish of the player's. Asked for again under the same id it is still the same wish, however much later.
  using Wish = std::string;
  static Wish NewWish();

  template <class Call>
  void Ask(const Call& call, engine::Reply<typename Call::Answer> reply, Wish wish = NewWish()) {
    Send({Call::Path, [call](const Session& who) { return call.Fields(who); }, IsGet<Call>, std::move(wish)},
         {this, [reply = Get<portal::TrueBalance>().Heed(std::move(reply))](const engine::Result<std::string>& answer) {
            typename Call::Answer data;
            if (!answer) return reply.Fail(answer);
            if (!core::FromJson(answer.Data, data)) return reply.Fail(engine::Status::DataLoss, "it is no JSON object");
            reply.Succeed(std::move(data));
          }});
  }

  // The same, to wait for: `const auto told = co_await Get<Platform>().Ask(GetLobby{});`
  template <class Call>
  [[nodiscard]] engine::Answer<typename Call::Answer> Ask(Call call) {
    return engine::Answer<typename Call::Answer>(
        [this, call = std::move(call)](engine::Reply<typename Call::Answer> reply) { Ask(call, std::move(reply)); });
  }

  // The same for what changes the player's chips alone: the new balance is shown at once.
  template <class Call>
  void Collect(const Call& call, engine::Reply<typename Call::Answer> reply, Wish wish = NewWish()) {
    Ask(call,
        {this,
         [this, reply = std::move(reply)](const engine::Result<typename Call::Answer>& answer) {
           if (answer) ShowChips(BalanceIn(answer.Data));
           reply(answer);
         }},
        std::move(wish));
  }

  // Signed in, and all is known that Account tells; or the platform can't be reached.
  engine::Routine Ready();

  // Whether a failure leaves open what has become of the call: only asking for the same wish again tells.
  static bool IsInDoubt(engine::Status failure);

 private:
  struct Form {
    std::string Path;
    std::function<engine::WebPairs(const Session&)> Fields;  // the session may change between two attempts
    bool IsGet = false;
    std::string Wish;
  };
  template <class Call>
  static constexpr bool IsGet = requires {
    Call::IsGet;
  };
  template <class Answer>
  static int64_t BalanceIn(const Answer& answer) {
    if constexpr (requires { answer.UpdatedBalance; })
      return answer.UpdatedBalance;
    else if constexpr (requires { answer.Balance; })
      return answer.Balance;
    else
      return answer.CurrentBalance;
  }
  static void ShowChips(int64_t chips);

  engine::Routine Send(Form form, engine::Reply<std::string> reply);
  engine::Routine SignedIn();
  engine::Routine SignIn();
  engine::Routine Enter();
  Session Who();

  std::optional<engine::Routine> m_signingIn, m_entering;  // for all who wait for them
  std::string m_greeted;                                   // the session that has been told all
  int m_players = 0;                                       // that have signed in, one after the other
  std::set<Wish> m_unanswered;                             // tried, and perhaps served
};

}  // namespace slots
