#pragma once
#include <map>
#include <string>

#include "net/network.h"
#include "net/session_service.h"

namespace net {

// For words that the player sends again by hand if they seem not to have gone. While it is open whether they arrived,
// the same words to the same place are a repetition, which the backend knows, and arrive once. Others are a new call,
// and so are the same ones some time later: an "ok" may be meant once more.
class ByHand : public engine::Service {
 public:
  static constexpr double SecondsInDoubt = 300;

  ByHand() {
    Get<SessionService>().OnOtherPlayer.Add(this, [this] { m_doubts.clear(); });
  }

  template <class Method>
  void Send(const std::string& place, const std::string& words, const typename Method::Request& request,
            Metadata metadata, engine::Reply<typename Method::Response> reply, CallOptions options = {}) {
    const std::string talk = Method::Path + (' ' + place);
    const auto last = m_doubts.extract(talk);
    const auto now = [] { return engine::Loop::Current().RealTime(); };
    const bool isAgain = last && last.mapped().Words == words && now() < last.mapped().Until;
    options.Id = isAgain ? last.mapped().Id : NewCallId();
    const auto answered = [=, this, id = options.Id](const engine::Result<typename Method::Response>& answer) {
      if (!answer && answer.MayHaveHappened) m_doubts[talk] = {words, id, now() + SecondsInDoubt};
      reply(answer);
    };
    Get<Network>().Call<Method>(request, std::move(metadata), {this, answered}, options);
  }

 private:
  struct Doubt {
    std::string Words, Id;
    double Until;
  };
  std::map<std::string, Doubt> m_doubts;  // by call and place
};

}  // namespace net
