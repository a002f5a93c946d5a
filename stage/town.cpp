#include "stage/town.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/transit.h"
#include "localportal/http.h"
#include "stage/complaints.h"
#include "stage/settle.h"

namespace stage {

Town::Town() {
  engine::Transit::Watch().Start(true);
  m_loop = std::make_unique<engine::Loop>(engine::Loop::Pace::Stepped);
  m_portal = std::make_unique<localportal::Portal>();
}

Town::~Town() {
  m_portal.reset();
  m_loop.reset();
  engine::Transit::Watch().Start(false);
  for (const auto& complaint : Complaints::Take()) ADD_FAILURE() << "complained: " << complaint;
}

void Town::Restart(const std::string& folder) {
  const int port = m_portal->Port(), webPort = m_portal->Get<localportal::Http>().Port();
  m_portal.reset();
  m_portal = std::make_unique<localportal::Portal>(localportal::PortalOptions{folder, port, webPort});
  Settle();
}

void Town::Settle() { stage::Settle(*m_loop); }

void Town::Jump(double least) {
  const double next = m_loop->NextDue();
  if (next < 0) ADD_FAILURE() << "Everybody waits for nothing";
  m_loop->Step(std::clamp(next - m_loop->RealTime(), least, 60.0));
  Settle();
}

void Town::Until(const std::function<bool()>& condition, double longest) {
  const double end = m_loop->RealTime() + longest;
  while (!condition()) {
    if (m_loop->RealTime() > end) {
      ADD_FAILURE() << "It never was so";
      return;
    }
    Jump();
  }
}

void Town::Run(double seconds) {
  const double end = m_loop->RealTime() + seconds;
  while (m_loop->RealTime() < end) Jump();
}

}  // namespace stage
