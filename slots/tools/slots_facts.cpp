#include "content/end_points_configuration.h"
#include "diagnostics/tools/facts.h"
#include "login/klavion/klavion_service.h"
#include "slots/machine/catalogue.h"

namespace slots {
namespace {

class SlotsFacts : public diagnostics::ISlotsFacts {
 public:
  engine::TextPairs Read() const override {
    const auto& platform = Get<login::KlavionService>();
    if (!platform.LoginResponse || !platform.AccountResponse) return {};
    return {{"PublicUserId", platform.AccountResponse->PublicId},
            {"PublicUserName", platform.AccountResponse->UserFirstName},
            {"KlvVersion", platform.LoginResponse->ServerVersion},
            {"KlvServer", Get<content::EndPointsConfiguration>().klavionProdURL},
            {"Machines of", Get<Catalogue>().Date()}};  // empty until a machine has been opened
  }
};
const engine::Provides<diagnostics::ISlotsFacts, SlotsFacts> providesFacts;

}  // namespace
}  // namespace slots
