#include "marketplace/shop.h"

#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/loop.h"
#include "net/network.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace marketplace {
namespace {

constexpr const char* CatalogueVersion = "2";

void TellShopAction(const char* action) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      action, telemetry::TriggerType::Automatic);
}

template <class Method>
engine::Answer<typename Method::Response> AskBazaar(const typename Method::Request& request) {
  return engine::Answer<typename Method::Response>([request](engine::Reply<typename Method::Response> reply) {
    engine::App::Current().Get<net::Network>().Call<Method>(request, net::Metadata::Session(), std::move(reply),
                                                            {.Tries = net::Retry::WithPause()});
  });
}

}  // namespace

int64_t Shop::Now() {
  return std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

engine::Answer<bool> Shop::ClearUp() { return engine::Ask(m_saves, &Saves::ClearUp); }

engine::Routine Shop::Open(engine::Reply<Opened> isOpen) {
  const auto wasSaved = co_await ClearUp();
  if (!wasSaved) co_return isOpen.Fail(wasSaved);
  auto& timing = Get<telemetry::ElapsedTimeTrackingService>();
  timing.StartElapsedTime("bazaar.user_provider.init");
  const bool isBoy = Get<profile::UserSessionData>().Gender == profile::UserGender::Male;
  timing.FinishElapsedTime("bazaar.user_provider.init");
  wire::GetCatalogRequest wanted;
  wanted.set_version(CatalogueVersion);
  wanted.set_gender(isBoy ? wire::GENDER_BOY : wire::GENDER_GIRL);
  timing.StartElapsedTime("bazaar.get_catalog");
  const auto catalogue = co_await AskBazaar<rpc::Bazaar::GetCatalog>(wanted);
  timing.FinishElapsedTime("bazaar.get_catalog");
  if (!catalogue) {
    TellShopAction("bazaar.catalog.init.error");
    co_return isOpen.Fail(catalogue);
  }
  wire::User me;
  me.set_user_id(Get<net::SessionService>().UserId());
  const auto state = co_await AskBazaar<rpc::Bazaar::GetOwnerState>(me);
  if (!state) {
    qWarning("GetOwnerState GRPC Error: %s", state.Error.c_str());
    TellShopAction("bazaar.user.init.error");
    co_return isOpen.Fail(state);
  }
  m_catalogue = std::make_shared<const Catalogue>(catalogue.Data);
  auto dressed = std::make_unique<Dressing>(m_catalogue, state.Data);
  Opened how = wasSaved.Data ? Opened::WithTheSave : Opened::Anew;
  if (std::exchange(m_isRefused, false)) {
    dressed->ChooseLike(*m_me);
    if (dressed->Price(Now()).Total == Paid())
      dressed->UndoAll();
    else
      how = Opened::AtOtherPrices;
  }
  m_me = std::move(dressed);
  isOpen.Succeed(how);
}

engine::Routine Shop::Save(rules::outfit::Bill shown, engine::Reply<engine::Nothing> saved) {
  Dressing bought = *m_me;
  if (const auto last = co_await ClearUp(); !last) {
    co_return saved.Fail(last);
  } else if (last.Data) {  // and this basket may be another
    const auto anew = co_await engine::Ask(*this, &Shop::Open);
    co_return anew ? saved.Succeed({}) : saved.Fail(anew);
  }
  wire::SaveUserStateRequest request;
  request.mutable_user_id()->set_user_id(Get<net::SessionService>().UserId());
  request.set_order_price(uint64_t(shown.Total));
  for (const auto& picture : rules::outfit::Drawn(bought.Tried())) {
    auto& layer = *request.add_layers();
    layer.set_id(picture.Name);
    layer.set_color(picture.Colour);
  }
  if (!shown.Costumes.empty()) request.set_costume_offer_id(shown.Costumes.front());
  TellShopAction("bazaar.request.avatar_update");
  const auto outcome = co_await m_saves.Ask(shown.Total, request);
  if (!outcome) {
    qWarning("GetUserState GRPC Error: %s", outcome.Error.c_str());
    TellShopAction("bazaar.response.avatar_failed");
    m_isRefused = !IsInDoubt() && !IsTooDear(outcome.Error);
    co_return saved.Fail(outcome);
  }
  bought.Save();
  *m_me = std::move(bought);
  saved.Succeed({});
}

}  // namespace marketplace
