#include "portal/chips/purse.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "engine/ask.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "portal/chips/spent_chips.h"
#include "portal/chips/true_balance.h"
#include "portal/lobby/the_lobby_controller.h"
#include "profile/profile_service.h"
#include "profile/user_session_data.h"
#include "profile/wallet.h"

namespace portal {
namespace {

constexpr double SecondsBetweenReads = 5;
constexpr int MostReads = 60;
constexpr double LatestNews = 5;  // seconds by which an event may come behind the balance

// Before there is a screen that listens: whoever hears of chips finds them changed.
const net::ReadsLogin keepsChips([](const auto&, const auto&) { engine::App::Current().Get<Purse>(); });

}  // namespace

Purse::Purse() {
  Get<core::UiBus>().On<OnBalanceUpdated>(this, [this](const OnBalanceUpdated& told) {
    Keep(told);
    if (!told.IsDelta && !m_isTelling) TakeWhole();
  });
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) { m_reading.Stop(); });
}

void Purse::Keep(const OnBalanceUpdated& told) {
  auto& chips = Get<profile::UserSessionData>().Chips;
  const int64_t before = chips;
  chips = told.IsDelta ? before - told.Balance : told.Balance;
  if (told.IsDelta || chips < before) Get<SpentChips>().Add(before - chips);
}

void Purse::TakeWhole() {
  m_toldWhole = engine::Loop::Current().RealTime();
  for (const auto& share : m_shares) {
    share->Chips = 0;
    share->IsUnsure = m_calls > 0 || share->IsInRound;
  }
}

Purse::Share::Share() : m_debt(std::make_shared<Debt>()) {
  auto& shares = engine::App::Current().Get<Purse>().m_shares;
  std::erase_if(shares, [](const auto& share) { return share.use_count() == 1; });
  shares.push_back(m_debt);
}

void Purse::Share::PayOut(engine::Reply<engine::Nothing> isSeen, float seconds) {
  auto& purse = engine::App::Current().Get<Purse>();
  // A balance that was read holds it already. If none could be, what is owed counts, and others are tried for.
  const auto show = [&purse, seconds, debt = m_debt, isSeen = std::move(isSeen)](bool isKnown) {
    if (!isKnown) purse.m_reading = purse.ReadInTime();
    if (const int64_t chips = std::exchange(debt->Chips, 0))
      purse.Get<core::UiBus>().Send(OnBalanceUpdated{.Balance = -chips, .IsDelta = true, .AnimDuration = seconds});
    isSeen.Succeed({});
  };
  m_debt->IsUnsure ? purse.Read({&purse, [show](const auto& read) { show(read.Ok); }}) : show(true);
}

bool Purse::IsPlaying() const {
  return m_calls > 0 ||
         std::ranges::any_of(m_shares, [](const auto& share) { return share.use_count() > 1 && share->Chips != 0; });
}

void Purse::Spend(int64_t stake) {
  if (stake != 0) Get<core::UiBus>().Send(OnBalanceUpdated{.Balance = stake, .IsDelta = true});
}

void Purse::Add(int64_t prize) { Tell({.Balance = Get<profile::UserSessionData>().Chips + prize}); }

void Purse::Hear(OnBalanceUpdated told) {
  for (const auto& share : m_shares)
    if (share.use_count() > 1) told.Balance -= share->Chips;
  if (told.Balance != Get<profile::UserSessionData>().Chips) Tell(told);
}

void Purse::Tell(const OnBalanceUpdated& told) {
  m_isTelling = true;
  Get<core::UiBus>().Send(told);
  m_isTelling = false;
}

void Purse::Read(engine::Reply<engine::Nothing> isRead) {
  profile::api::GetProfileRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  const int64_t before = Get<profile::UserSessionData>().Chips;
  Get<profile::ProfileService>().GetProfile(
      request, {this, [this, isRead, before](const engine::Result<profile::UserProfile>& answer) {
                  if (!answer || !answer.Data.UserWallet) return isRead.Fail(answer);
                  // What was paid or won meanwhile may be missing there.
                  if (Get<profile::UserSessionData>().Chips != before) return Read(isRead);
                  Get<core::UiBus>().Send(OnBalanceUpdated{.Balance = profile::ChipsIn(*answer.Data.UserWallet)});
                  isRead.Succeed({});
                }});
}

void Purse::ReadIfToldBefore() {
  if (engine::Loop::Current().RealTime() < m_toldWhole + LatestNews) Read();
}

// At home, prizes may be on their way to the bar.
engine::Routine Purse::ReadInTime() {
  engine::Result<engine::Nothing> read;
  for (int tries = 0; tries < MostReads && !read; ++tries) {
    co_await engine::RealSeconds(SecondsBetweenReads);
    if (const auto* lobby = TheLobbyController::Instance(); lobby && !lobby->CurrentGame())
      co_return Get<TrueBalance>().Check();
    read = co_await engine::Ask(*this, &Purse::Read);
  }
}

}  // namespace portal
