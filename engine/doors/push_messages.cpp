#include "engine/doors/push_messages.h"

namespace engine {
namespace {
const Provides<PushMessages, PlayPushMessages> pushMessages;
}

void PlayPushMessages::GetToken(Reply<std::string> reply) {
  Record("GetToken");
  reply(Token);
}

}  // namespace engine
