#pragma once
#include "localportal/accounts/accounts.h"

namespace localportal {

// For calls that take or pay chips. All that such a call changes is changed together with its answer, or nothing is; a
// refusal changes nothing. A call that the client repeats, since no answer came, changes nothing either and gets the
// first answer: also after the portal has begun anew.
class Once {
 public:
  explicit Once(Portal& portal);

  struct Served {
    std::string Answer;
    bool IsRefusal = false;
  };
  // `call` is the id that the client gives to its call and to each repetition, of 64 characters at most. None if
  // nothing could be written: the client may try again. Only a player's latest answers are kept; of those about one
  // thing, such as a slot machine, the last one stays however many others follow.
  std::optional<std::string> Answer(const Account& who, const std::string& call, const std::function<Served()>& serve,
                                    const std::string& about = {});

  // For tests: the change so many from now cannot be written, as when the disk is full. Hears of each call that was
  // served, and not only answered again: whether it has changed anything.
  int FailAfter = 0;
  std::function<void(const std::string& call, bool hasChanged)> WhenServed;

 private:
  Database& m_database;
};

// Answers a signed-in player's call so, and refuses whoever speaks for somebody else. What the handler uses is made
// before, since a refusal would take its tables back:
//   auto& hands = portal.Get<Hands>();
//   OnChips<rpc::BlackJack::Start>(portal, [&hands](const Account& who, const StartRequest& request) { … });
template <class Response>
Answer<Response> AnswerOnce(Portal& portal, const Caller& caller,
                            const std::function<Answer<Response>(const Account&)>& handler) {
  const auto who = portal.Get<Accounts>().Of(caller);
  if (!who) return Refusal{engine::Status::Unauthenticated, "sign in first"};
  std::optional<Refusal> refusal;
  const auto answered = portal.Get<Once>().Answer(*who, caller.CallId(), [&] {
    const auto answer = handler(*who);
    refusal = answer.Refused();
    return refusal ? Once::Served{{}, true} : Once::Served{answer.Given().SerializeAsString()};
  });
  if (!answered) return Refusal{engine::Status::Unavailable, "try again"};
  if (refusal) return *refusal;
  Response response;
  response.ParseFromString(*answered);
  return response;
}
template <class Method>
void OnChips(
    Portal& portal,
    std::function<Answer<typename Method::Response>(const Account&, const typename Method::Request&)> handler) {
  using Response = typename Method::Response;
  portal.On<Method>(
      [&portal, handler = std::move(handler)](const Caller& caller, const typename Method::Request& request) {
        return AnswerOnce<Response>(portal, caller, [&](const Account& who) -> Answer<Response> {
          if (const auto refusal = NotFrom(who, request)) return *refusal;
          return handler(who, request);
        });
      });
}

}  // namespace localportal
