#include "portal/chips/true_balance.h"

#include <algorithm>
#include <array>

#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "engine/system.h"
#include "net/network.h"
#include "net/session_service.h"
#include "portal/lobby/the_lobby_controller.h"
#include "profile/user_session_data.h"
#include "profile/wallet.h"
#include "quillongames/api/economy/economy.rpc.h"
#include "shell/notices/toast.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"

namespace portal {

using shell::operator""_text;
using quillongames::api::economy::GetWalletRequest, quillongames::api::economy::Wallet;

namespace {
constexpr double SecondsBetweenWallets = 5;
constexpr double SecondsOfRounds = 300, SecondsBetweenLooks = 20;
constexpr std::array ShowPrizes = {core::SceneUtils::RewardScene, core::SceneUtils::RouletteScene};
}  // namespace

TrueBalance::TrueBalance() {
  Get<engine::System>().OnFocus(this, [this](bool hasFocus) {
    if (hasFocus) Check();
  });
}

void TrueBalance::Claim(const liveops::api::CallbackRequest& request, int64_t chips) {
  Get<liveops::LiveOpsService>().SendCallbackRequest(
      request, {this, [this, chips](const liveops::OnSendCallbackResponse& answer) {
                  if (!answer && chips > 0) TakeBack(chips, answer);
                }});
}

engine::Routine TrueBalance::TakeBack(int64_t chips, liveops::OnSendCallbackResponse answer) {
  co_await engine::When([] {
    const auto& scenes = engine::App::Current().Get<engine::Scenes>();
    return std::ranges::none_of(ShowPrizes,
                                [&](const char* scene) { return scenes.IsLoaded(scene) || scenes.IsLoading(scene); });
  });
  Set(Get<profile::UserSessionData>().Chips - chips);
  shell::Toast(shell::WhyNot(answer, "PRIZE_NOT_PAID"_text), false);
  Check();
}

void TrueBalance::LeaveOut(int64_t chips) { Set(std::max<int64_t>(0, Get<profile::UserSessionData>().Chips - chips)); }

void TrueBalance::Check() {
  if (!m_asking.IsRunning()) m_asking = Ask();
}

void TrueBalance::CheckAnywhere() {
  const auto* lobby = TheLobbyController::Instance();
  lobby && lobby->CurrentGame() ? m_purse.Read() : Check();
}

engine::Routine TrueBalance::CheckForMinutes() {
  const double end = engine::Loop::Current().RealTime() + SecondsOfRounds;
  while (engine::Loop::Current().RealTime() < end) {
    if (!m_purse.IsPlaying()) Check();
    co_await engine::RealSeconds(SecondsBetweenLooks);
  }
}

// Anywhere else a prize may be on its way from the screen to the bar, or chips lie on a table.
bool TrueBalance::IsAtRest() {
  const auto* lobby = TheLobbyController::Instance();
  return lobby && !lobby->CurrentGame() && engine::App::Current().Get<shell::SceneManagement>().OpenModulesCount() == 0;
}

engine::Routine TrueBalance::Ask() {
  const auto& session = Get<profile::UserSessionData>();
  for (;;) {
    co_await engine::When(IsAtRest);
    GetWalletRequest request;
    request.set_user_id(std::strtoull(Get<net::SessionService>().UserId().c_str(), nullptr, 10));
    const int64_t before = session.Chips;
    const engine::Result<Wallet> wallet = co_await engine::Answer<Wallet>([&](const auto& reply) {
      Get<net::Network>().Call<rpc::Economy::GetWallet>(request, net::Metadata::Session(), reply);
    });
    if (wallet && IsAtRest() && session.Chips == before) {
      m_purse.TakeWhole();
      Set(profile::ChipsIn(wallet.Data));
      co_return;
    }
    if (!wallet && !wallet.MayHaveHappened) co_return;  // this backend doesn't tell
    co_await engine::RealSeconds(SecondsBetweenWallets);
  }
}

void TrueBalance::Set(int64_t chips) {
  if (std::exchange(Get<profile::UserSessionData>().Chips, chips) != chips) OnCorrected();
}

}  // namespace portal
