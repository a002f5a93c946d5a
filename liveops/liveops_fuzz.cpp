// The records that a sign-in and the streams bring.
#include "fuzz/reader.h"
#include "liveops/bonuses.h"
#include "liveops/live_ops_manager.h"
#include "liveops/live_ops_service.h"
#include "net/any.h"
#include "net/groups.h"
#include "net/login_event.h"
#include "net/request_log.h"
#include "profile/user_session_data.h"
#include "quillongames/api/bazaar/bazaar.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/login/links.pb.h"
#include "quillongames/api/login/registration.pb.h"
#include "quillongames/api/payment/payment.pb.h"

namespace {

namespace group = quillongames::api::game::group;
namespace sign_in = quillongames::api::login;
namespace live = quillongames::api::liveops;
using google::protobuf::Any;

// All that a screen may ask about the content. Pictures are not fetched.
void ReadLiveOps(std::vector<live::Liveops> content) {
  for (auto& one : content)
    for (auto& entry : *one.mutable_ops())
      for (auto& operation : *entry.mutable_value()->mutable_operations())
        if (operation.has_show_popup()) operation.mutable_show_popup()->mutable_background()->clear_url();
  auto& service = Get<liveops::LiveOpsService>();
  service.SetLiveops(content);
  service.GetBonusData();
  service.GetProgressiveBonusData();
  service.GetSuperBonusData();
  service.GetTimerDailyBonusData();
  service.GetIAPPopUpInfo();
  service.GetRefreshOperationsDecisionPoints();
  service.GetWatchVideoToPlay(live::GAME_TYPE_SLOTS);
  service.GetCustomLobby(live::GAME_TYPE_SLOTS);
  service.GetBottomBar();
  service.GetLeaderboards();
  service.GetPresence();
  service.GetCarousel();
  service.GetGameCategories();
  service.GetFeaturedSlots();
  for (const auto& [point, _] : service.OperationsByDecisionPoint())
    if (const auto queue = Get<liveops::LiveOpsManager>().GetDecisionPoint(point))
      while (const auto next = queue->NextOperation()) next->Shown = true;
}

// As a sign-in brings records, and as a table's stream pushes them.
void ReadAny(const Any& any) {
  net::RequestLog::Describe(any);
  net::IsEventOfGroup(any, "1");
  sign_in::LoginResponse response;
  *response.add_data() = any;
  Get<profile::UserSessionData>().FillWithLoginData(net::ReadLogin(response, {}), response);
  ReadLiveOps(net::GetAnyField<live::Liveops>(response.data()));
}

const Reader pushed("any", [](const std::string& bytes) {
  Any any;
  if (any.ParseFromString(bytes)) ReadAny(any);
});

const Reader record("record", [](const std::string& bytes) {
  static const std::array known = {
      live::Liveops::descriptor(),
      group::SyncEvent::descriptor(),
      group::CreatedEvent::descriptor(),
      group::JoinedEvent::descriptor(),
      group::OptionsChangedEvent::descriptor(),
      group::Beacon::descriptor(),
      sign_in::UserLinks::descriptor(),
      sign_in::ResourcesForGuestUserConversions::descriptor(),
      quillongames::api::profile::User::descriptor(),
      quillongames::api::payment::PricePoints::descriptor(),
      quillongames::api::economy::Wallet::descriptor(),
      quillongames::api::bazaar::Avatar::descriptor(),
  };
  if (!bytes.empty()) ReadAny(RecordIn(bytes, known));
});

}  // namespace
