#pragma once
#include "engine/latest.h"
#include "quillongames/api/bazaar/bazaar.rpc.h"
#include "tables/service/wager.h"

namespace marketplace {

namespace wire = quillongames::api::bazaar;

// The save that pays for a basket. Its outcome may come when the player has long left the shop: the new face and the
// chips are taken over all the same.
class Saves : public engine::Service {
 public:
  Saves();

  // Without a doubt about the last one only: see ClearUp.
  engine::Answer<wire::SaveUserStateResponse> Ask(int64_t price, const wire::SaveUserStateRequest& request);
  int64_t Paid() const { return m_save->Stake(); }  // at the last one
  // It is under way, or its outcome isn't known.
  bool IsInDoubt() const { return m_save->IsInDoubt(); }
  // Finds out what has become of the last one: true if it was in doubt, and was made.
  engine::Routine ClearUp(engine::Reply<bool> wasMade);
  // Nobody waits for it any more.
  void Leave();

 private:
  using Save = tables::Wager<rpc::Bazaar::SetOwnerState>;
  engine::Routine Settle();
  void TakePicture(const wire::SaveUserStateResponse& saved) const;

  std::unique_ptr<Save> m_save = std::make_unique<Save>();
  engine::Latest m_settling;
  bool m_isAsking = false;
};

}  // namespace marketplace
