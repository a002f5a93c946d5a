#pragma once
#include <memory>
#include <string>

#include "net/carrier.h"

namespace grpc {
class Channel;
}  // namespace grpc

namespace net {

struct Line {
  std::string Target;  // host:port
  bool IsSecure = false;
  std::string RootCertificates;      // PEM; empty trusts the system's
  int LongestPauseMilliseconds = 0;  // between attempts to connect; 0 leaves it to gRPC
};

// One gRPC channel. Calls go by their path, so that no service needs generated stubs.
class GrpcCarrier : public Carrier {
 public:
  explicit GrpcCarrier(Line line);
  ~GrpcCarrier() override;

  std::shared_ptr<Running> Call(Sending sending, Answered answered) override;
  std::shared_ptr<Running> Watch(Sending sending, Receiver receiver) override;

  bool IsReady() const override;
  void Connect() override;

 private:
  const Line m_line;
  std::shared_ptr<grpc::Channel> m_channel;
};

}  // namespace net
