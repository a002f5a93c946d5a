#pragma once
#include <memory>
#include <string>

#include "net/carrier.h"

namespace grpc {
class Channel;
class ChannelCredentials;
}  // namespace grpc

namespace net {

struct Line {
  std::string Target;  // host:port
  bool IsSecure = false;
  std::string RootCertificates;      // PEM; empty trusts the system's
  int KeepAliveMilliseconds = 3000;  // 0 sends no pings
  int LongestPauseMilliseconds = 0;  // between attempts to connect; 0 leaves it to gRPC
};

// One gRPC channel. Calls go by their path, so that no service needs generated stubs.
class GrpcCarrier : public Carrier {
 public:
  explicit GrpcCarrier(const Line& line);
  ~GrpcCarrier() override;

  std::shared_ptr<Running> Call(Sending sending, Answered answered) override;
  std::shared_ptr<Running> Watch(Sending sending, Receiver receiver) override;

  // For those who follow the line's state.
  const std::shared_ptr<grpc::Channel>& Channel() const { return m_channel; }

 private:
  std::shared_ptr<grpc::Channel> m_channel;
};

}  // namespace net
