// What a player has.
#include "localportal/accounts/accounts.h"
#include "quillongames/api/economy/economy.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api::economy;

const Serves wallet([](Portal& portal) {
  OnSignedIn<rpc::Economy::GetWallet>(portal,
                                      [](const Account& who, const GetWalletRequest& request) -> Answer<Wallet> {
                                        // Another player's id is refused, not quietly answered
                                        // with the caller's own wallet.
                                        if (request.user_id() != uint64_t(who.Id))
                                          return Refusal{engine::Status::PermissionDenied, "not your wallet"};
                                        return WalletOf(who);
                                      });
});

}  // namespace

Wallet WalletOf(const Account& who) {
  Wallet wallet;
  // The amount is as old as the Account passed in, since nothing is read again here: after a
  // payment, look the account up afresh before calling this.
  auto* chips = wallet.add_resources();
  chips->set_type("chips");
  chips->set_amount(who.Chips);
  return wallet;
}

}  // namespace localportal
