#include "liveops/ops_service.h"

#include <google/protobuf/util/json_util.h>

#include "quillongames/api/ops/ops.rpc.h"

namespace liveops {

using namespace quillongames::api::ops;

void OPSService::ServerInfo() {
  StopStreams();
  ServerInfoRequest request;
  request.mutable_interval()->set_seconds(INTERVAL_REQUEST);
  m_stream = Get<net::Network>().Watch<rpc::Ops::ServerInfo>(
      request, net::Metadata::Session(),
      {this,
       [](const ServerInfoResponse& info) {
         std::string text;
         if (google::protobuf::util::MessageToJsonString(info, &text).ok())
           qInfo("[OPSService] Received stream message: %s", text.c_str());
       },
       [](engine::Status, const std::string& error) {
         if (!error.empty()) qWarning("[OPSService] The server's information ends: %s", error.c_str());
       }});
}

void OPSService::StopStreams() { m_stream.Stop(); }

}  // namespace liveops
