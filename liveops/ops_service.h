#pragma once
#include "engine/app.h"
#include "net/network.h"

namespace liveops {

// Watches what the backend says of itself: its time, version, commit and host. Each message goes into the log.
class OPSService : public engine::Service {
 public:
  static constexpr int INTERVAL_REQUEST = 2;  // seconds from one message to the next

  // Opens the stream, in the place of one that is open.
  void ServerInfo();
  void StopStreams();
  bool IsOpen() const { return m_stream.IsOpen(); }

 private:
  net::Stream m_stream;
};

}  // namespace liveops
