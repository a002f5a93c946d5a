#include "localportal/portal.h"
#include "quillongames/api/push/push.rpc.h"

namespace localportal {
namespace {

using quillongames::api::push::RegisterEndpointRequest;
using quillongames::api::push::RegisterEndpointResponse;

const Serves push([](Portal& portal) {
  portal.On<rpc::Push::RegisterEndpoint>(
      [](const Caller& who, const RegisterEndpointRequest& request) -> Answer<RegisterEndpointResponse> {
        if (!who.Token().starts_with("Bearer")) return Refusal{engine::Status::Unauthenticated, "no access token"};
        if (request.device_token().empty()) return Refusal{engine::Status::InvalidArgument, "no device token"};
        RegisterEndpointResponse response;
        response.mutable_endpoint()->set_id(request.platform_application_id() + "/" + request.bearer_id());
        response.mutable_endpoint()->set_bearer_id(request.bearer_id());
        response.mutable_endpoint()->set_platform_application_id(request.platform_application_id());
        return response;
      });
});

}  // namespace
}  // namespace localportal
