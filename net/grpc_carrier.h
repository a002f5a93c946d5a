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
  std::string RootCertificates;  // PEM; empty trusts the system's
  // Between attempts to connect. Calls fail meanwhile, and gRPC's own two minutes outlast any player's patience.
  int LongestPauseMilliseconds = 3000;
  // How long the other side may leave a ping unanswered before the line counts as dead.
  int LongestSilenceMilliseconds = 10000;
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
  void TellState();

  const Line m_line;
  std::shared_ptr<grpc::Channel> m_channel;
  int m_toldState = -1;
};

}  // namespace net
