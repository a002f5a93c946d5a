#pragma once
#include <string>

#include "engine/web.h"
#include "net/carrier.h"

namespace net {

// Where no native line can be opened, as in a browser: each call is a POST of gRPC-Web. The page itself carries
// server streams there, so a Watch ends at once.
class GrpcWebCarrier : public Carrier {
 public:
  // For example "https://portal.example.org"; a port belongs to it.
  explicit GrpcWebCarrier(std::string address) : m_address(std::move(address)) {}

  std::shared_ptr<Running> Call(Sending sending, Answered answered) override;
  std::shared_ptr<Running> Watch(Sending sending, Receiver receiver) override;
  bool IsReady() const override { return true; }
  void Connect() override {}

  // A message as it travels: one byte that says what follows, its length in four, big end first, and itself.
  static Bytes Frame(const Bytes& message);
  // The message in the answer's first frame, or the trailers' text if it failed.
  static engine::Result<Bytes> Read(const engine::WebAnswer& answer);

 private:
  const std::string m_address;
};

}  // namespace net
