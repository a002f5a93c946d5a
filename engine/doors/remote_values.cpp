#include "engine/doors/remote_values.h"

#include "engine/web.h"

namespace engine {
namespace {
const Provides<RemoteValues, PlayRemoteValues> remoteValues;
}

void PlayRemoteValues::SelectEnvironment(const std::string& id) { Record("SelectEnvironment " + id); }
void PlayRemoteValues::SetUser(const std::string& userId) { Record("SetUser " + userId); }

void PlayRemoteValues::Fetch(Reply<Answer> reply) {
  Record("Fetch");
  const std::string address = App::Current().Setting("remote-values");
  if (address.empty()) return reply(Given);
  Get<Web>().Get(address, {this, [reply](const Result<WebAnswer>& file) {
                             if (file)
                               reply.Succeed({file.Data.Body, "Remote"});
                             else
                               reply.Fail(file.Code, file.Error);
                           }});
}

}  // namespace engine
