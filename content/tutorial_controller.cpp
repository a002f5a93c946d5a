#include "content/tutorial_controller.h"

#include "profile/user_session_data.h"

namespace content {
namespace {

const engine::Provides<telemetry::ITutorialGate, TutorialController> provides;

}  // namespace

bool TutorialController::HasToShowTutorialPaidUsers() const {
  return Get<profile::UserSessionData>().UserPaidType != profile::UserPaidType::Organic;
}

}  // namespace content
