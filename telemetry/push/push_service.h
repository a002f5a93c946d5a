#pragma once
#include <quillongames/api/push/push.pb.h>

#include "engine/app.h"
#include "engine/reply.h"

namespace telemetry {

using OnRegisterEndpointResponse = engine::Result<quillongames::api::push::RegisterEndpointResponse>;

// Tells the push backend how to reach this device. That backend knows the app by a token of its own, a setting,
// and nobody's session.
class PushService : public engine::Service {
 public:
  void SendTransferTokenRequest(const quillongames::api::push::RegisterEndpointRequest& request,
                                engine::Reply<quillongames::api::push::RegisterEndpointResponse> reply);
};

// Registers the device for a player's notifications at each sign-in, when it is known whose they are. Never logs the
// device's token: whoever has it can write to the player.
class PushNotificationsListener : public engine::Service {
 public:
  PushNotificationsListener();

 private:
  void TransferToken(const std::string& userId);
  void Register(const std::string& userId, const std::string& token);
};

}  // namespace telemetry
