#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>

#include "quillongames/api/liveops/operation.pb.h"

namespace liveops {

namespace api = quillongames::api::liveops;

// The time until something can be had again. Whoever asks for the countdown of one timer shares it with the
// others. It goes on while the app is paused and while the device sleeps.
class Countdown {
 public:
  explicit Countdown(const api::RecurrentTimer& timer);

  int64_t SecondsLeft() const;
  bool IsOver() const { return SecondsLeft() == 0; }
  // After a use: the timer's whole time lies ahead again.
  void Restart() const;

 private:
  struct State {
    double End;
    double Frequency;
  };
  std::shared_ptr<State> m_state;
};

// Knows since when each timer in the live-ops content runs. A message tells only how much was left when it arrived.
class Countdowns {
 public:
  // Takes over an operation that has just arrived.
  std::shared_ptr<api::Operation> Keep(api::Operation operation);
  // Of a timer in a kept operation; any other starts now.
  Countdown Of(const api::RecurrentTimer& timer) const;

 private:
  using Running = std::unordered_map<const google::protobuf::Message*, Countdown>;
  std::shared_ptr<Running> m_running = std::make_shared<Running>();
};

}  // namespace liveops
