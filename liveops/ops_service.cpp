#include "liveops/ops_service.h"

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
         qInfo("[OPSService] Received stream message: %s", info.ShortDebugString().c_str());
       },
       [](engine::Status, const std::string& error) {
         if (!error.empty()) qWarning("[OPSService] The server's information ends: %s", error.c_str());
       }});
}

void OPSService::StopStreams() { m_stream.Stop(); }

}  // namespace liveops
