#include "telemetry/push/push_service.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "engine/doors/push_messages.h"
#include "net/login_event.h"
#include "net/network.h"
#include "quillongames/api/push/push.rpc.h"

namespace telemetry {

using quillongames::api::push::RegisterEndpointRequest;
using quillongames::api::push::RegisterEndpointResponse;

void PushService::SendTransferTokenRequest(const RegisterEndpointRequest& request,
                                           engine::Reply<RegisterEndpointResponse> reply) {
  Get<net::Network>().Call<rpc::Push::RegisterEndpoint>(
      request, net::Metadata::Bearer(engine::App::Current().Setting("push-access-token")), std::move(reply),
      {net::Backend::Push, net::Retry::WithPause()});
}

PushNotificationsListener::PushNotificationsListener() {
  Get<core::F7nBus>().On<net::OnLoginEvent>(this,
                                            [this](const net::OnLoginEvent& login) { TransferToken(login.UserId); });
}

void PushNotificationsListener::TransferToken(const std::string& userId) {
  if (engine::App::Current().Setting("push-access-token").empty()) return;  // the push backend would refuse
  Get<engine::PushMessages>().GetToken({this, [this, userId](const engine::Result<std::string>& token) {
                                          if (!token)
                                            qWarning("[PushNotificationListener] TransferToken: %s",
                                                     token.Error.c_str());
                                          else if (!token.Data.empty())
                                            Register(userId, token.Data);
                                        }});
}

void PushNotificationsListener::Register(const std::string& userId, const std::string& token) {
  qInfo("[PushNotificationListener] TransferToken: the device has a token");
  RegisterEndpointRequest request;
  request.set_bearer_id(userId);
  request.set_platform_application_id("gcm#pro-ferronide-veltrajuegos");
  request.set_device_token(token);
  Get<PushService>().SendTransferTokenRequest(
      request, {this, [](const OnRegisterEndpointResponse& answer) {
                  if (answer)
                    qInfo("[PushNotificationListener] OnTransferTokenCallback: SEND TOKEN OK");
                  else
                    qWarning("[PushNotificationListener] OnTransferTokenCallback: error=%s", answer.Error.c_str());
                }});
}

}  // namespace telemetry
