#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/loop.h"
#include "localportal/portal.h"

namespace stage {

// The local portal and any number of peers, without an App. Time passes only here, and goes from one moment at which
// somebody waits for something to the next.
class Town {
 public:
  Town();
  ~Town();

  engine::Loop& Loop() { return *m_loop; }
  localportal::Portal& Portal() { return *m_portal; }
  // The portal ends and begins again; without a folder it has forgotten everything.
  void Restart(const std::string& folder = {});

  // Lets everything that was sent arrive.
  void Settle();
  // Fails the test if nobody waits for anything. Where little happens, `least` spares the small steps.
  void Jump(double least = 1e-4);
  // Jumps until it is so; fails the test if it is not within so many seconds.
  void Until(const std::function<bool()>& condition, double longest = 60);
  void Run(double seconds);

  // For the next peer.
  std::string NewDevice() { return "device-" + std::to_string(++m_devices) + "-0123456789abcdef0123456789abcdef"; }

 private:
  std::unique_ptr<engine::Loop> m_loop;
  std::unique_ptr<localportal::Portal> m_portal;
  int m_devices = 0;
};

}  // namespace stage
