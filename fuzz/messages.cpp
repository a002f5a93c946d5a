// Readers of the backends' messages and of downloaded bundles.
#include <array>
#include <fstream>

#include "engine/bundle_index.h"
#include "engine/bundles.h"
#include "friends/presence_friend_service.h"
#include "friends/presence_session.h"
#include "fuzz/reader.h"
#include "iam/api/banning/v1/events.pb.h"
#include "liveops/live_ops_manager.h"
#include "net/any.h"
#include "net/groups.h"
#include "net/grpc_web_carrier.h"
#include "net/request_log.h"
#include "profile/user_session_data.h"
#include "quillongames/api/bazaar/bazaar.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/login/links.pb.h"
#include "quillongames/api/login/registration.pb.h"
#include "quillongames/api/payment/payment.pb.h"
#include "tables/service/plays.h"
#include "tables/service/raises.h"

namespace {

namespace group = quillongames::api::game::group;
namespace sign_in = quillongames::api::login;
namespace live = quillongames::api::liveops;
using google::protobuf::Any;

template <class Service>
Service& Get() {
  return engine::App::Current().Get<Service>();
}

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

// The first byte names one of the records that the app knows, the rest is its content.
template <size_t Count>
Any RecordIn(const std::string& bytes, const std::array<const google::protobuf::Descriptor*, Count>& known) {
  Any any;
  if (bytes.empty()) return any;
  any.set_type_url("type.googleapis.com/" + known[uint8_t(bytes[0]) % known.size()]->full_name());
  any.set_value(bytes.substr(1));
  return any;
}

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

// What friends do, as the presence stream pushes it.
const Reader presence("presence", [](const std::string& bytes) {
  static const std::array known = {
      friends::presence::Snapshot::descriptor(),
      friends::presence::FriendChangedEvent::descriptor(),
      friends::presence::InvitedToPlayEvent::descriptor(),
      friends::presence::FriendshipMadeEvent::descriptor(),
      iam::api::banning::v1::BanCreatedEvent::descriptor(),
  };
  auto& session = Get<friends::PresenceSession>();
  Get<friends::PresenceFriendService>().ProcessEvent(RecordIn(bytes, known));
  session.GetFriends();
  session.GetInvitations();
});

// What a table's stream pushes to the state of a game. The first byte names the game, the next tells the length of my
// id, which follows. Then comes one message after the other: a byte for its name, two for its length, and its content.
const Reader table("table", [](const std::string& bytes) {
  size_t at = 0;
  const auto byte = [&] { return at < bytes.size() ? uint8_t(bytes[at++]) : uint8_t(0); };
  const auto text = [&](size_t length) {
    const std::string part = bytes.substr(std::min(at, bytes.size()), length);
    at += part.size();
    return part;
  };
  const auto& games = tables::States::Messages();
  const auto& [game, names] = *std::next(games.begin(), byte() % int(games.size()));
  const auto messages = names();
  const std::string me = text(byte());
  std::unique_ptr<tables::AnyState> state;
  while (at < bytes.size()) {
    Any any;
    any.set_type_url("type.googleapis.com/" + messages[byte() % messages.size()]);
    const size_t length = byte() * 256u;
    any.set_value(text(length + byte()));
    tables::Routes::Follow(any);
    if (!state) state = tables::States::All().at(game)(me, any, {{0, me}});
    state->AskAll(any);
    state->Take(any);
    state->AskAll(any);
    state->MayPlay();
  }
});

const Reader grpcWeb("grpc-web", [](const std::string& bytes) { net::GrpcWebCarrier::Read({200, bytes, {}}); });

// A container that passes for whole must not lead Qt astray.
const Reader bundle("bundle", [](const std::string& bytes) {
  if (!engine::ReadBundleIndex(QByteArrayView(bytes.data(), qsizetype(bytes.size())))) return;
  { std::ofstream(engine::App::Current().Options().DataFolder / "bundle", std::ios::binary) << bytes; }
  const auto opened = Get<engine::Bundles>().Open("bundle", "bundle");
  if (!opened) return;
  for (const auto& path : opened.Data.List()) opened.Data.Read(path);
});

}  // namespace
