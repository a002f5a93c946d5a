#include "engine/doors/requests.h"

#include <utility>

namespace engine {
namespace {
const Provides<RequestDialogDoor, PlayRequestDialog> requests;
}  // namespace

void PlayRequestDialog::Ask(const std::string& message, const std::vector<std::string>& recipients,
                            Reply<Nothing> reply) {
  std::string asked = "Ask " + message;
  for (const auto& id : recipients) asked += " " + id;
  Record(asked);
  const Status answer = std::exchange(NextAnswer, Status::Ok);
  answer == Status::Ok ? reply.Succeed({}) : reply.Fail(answer, std::string(NameOf(answer)));
}

}  // namespace engine
