#include "liveops/live_ops_service.h"

#include <algorithm>

#include "engine/device.h"
#include "net/any.h"
#include "net/logged.h"
#include "net/login_event.h"
#include "net/network.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "quillongames/api/liveops/liveops.rpc.h"

namespace liveops {

using engine::Reply;
using Operation = api::Operation;

namespace {

constexpr const char* OnOpenGame = "OnOpenGame";
constexpr const char* ServiceError = "LiveOpsService error: ";

const net::ReadsLogin reads([](const net::OnLoginEvent&, const quillongames::api::login::LoginResponse& response) {
  engine::App::Current().Get<LiveOpsService>().SetLiveops(net::GetAnyField<api::Liveops>(response.data()));
});

std::optional<DailyBonus> LastRoulette(const Operations& found) {
  if (found.empty()) return std::nullopt;
  return DailyBonus(PartOf(found.back(), found.back()->show_roulette()));
}

std::optional<ProgressiveDailyBonus> LastCalendar(const Operations& found) {
  if (found.empty()) return std::nullopt;
  return ProgressiveDailyBonus(PartOf(found.back(), found.back()->show_progressive_bonus()));
}

std::shared_ptr<const api::ShowDailyBonusTimer> LastTimer(const Operations& found) {
  if (found.empty()) return nullptr;
  return PartOf(found.back(), found.back()->show_daily_bonus_timer());
}

}  // namespace

void LiveOpsService::SetLiveops(const std::vector<api::Liveops>& results) {
  m_content = Content(results, m_countdowns);
  m_operations = m_content.Grouped();
  const auto lobby = GetMainLobby();
  m_videoAds = lobby && lobby->has_video_ads() ? PartOf(lobby, lobby->video_ads()) : nullptr;

  std::vector<std::string> pictures;
  for (const auto& operation : m_content.Of(Operation::kShowPopup, Content::Everywhere))
    pictures.push_back(operation->show_popup().background().url());
  m_pictures.Prepare(pictures);
  m_processed(m_operations);
}

void LiveOpsService::Renew(const std::string& decisionPoint, const api::Liveops& answer) {
  api::Operations operations;
  for (const auto& entry : answer.ops())
    if (entry.key() == decisionPoint) operations.MergeFrom(entry.value());
  m_content.Replace(decisionPoint, operations, m_countdowns);
  m_operations = m_content.Grouped();
}

Operations LiveOpsService::Keep(const api::Operations& operations) {
  Operations kept;
  for (const auto& operation : operations.operations()) kept.push_back(m_countdowns.Keep(operation));
  return kept;
}

api::RefreshRequest LiveOpsService::RequestFor(const google::protobuf::Descriptor& decisionPoint) {
  api::RefreshRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  const auto& facts = Get<engine::Device>().Facts();
  auto& environment = *request.mutable_environment();
  environment.set_device_id(Get<profile::ProfileService>().DeviceUniqueIdentifier());
  environment.set_client_id(facts.AppId);
  environment.set_version(facts.AppVersion);
  auto& point = *request.mutable_decision_point();
  const auto& fields = *point.GetDescriptor();
  for (int i = 0; i < fields.field_count(); ++i)
    if (fields.field(i)->message_type() == &decisionPoint)
      point.GetReflection()->MutableMessage(&point, fields.field(i));
  return request;
}

void LiveOpsService::SendRefreshRequest(const api::RefreshRequest& request, Reply<api::RefreshResponse> reply) {
  Get<net::Network>().Call<rpc::LiveOps::Refresh>(request, net::Metadata::Session(),
                                                  net::Logged(this, ServiceError, std::move(reply)),
                                                  {.Tries = net::Retry::WithPause()});
}

void LiveOpsService::SendCallbackRequest(api::CallbackRequest request, Reply<api::CallbackResponse> reply) {
  request.set_device_id(Get<profile::ProfileService>().DeviceUniqueIdentifier());
  Get<net::Network>().Call<rpc::LiveOps::Callback>(request, net::Metadata::Session(),
                                                   net::Logged(this, ServiceError, std::move(reply)),
                                                   net::ByHand("prize " + request.SerializeAsString()));
}

std::optional<DailyBonus> LiveOpsService::GetBonusData() const {
  return LastRoulette(m_content.Of(Operation::kShowRoulette, ON_LOGIN_DECISSION_POINT));
}

std::optional<ProgressiveDailyBonus> LiveOpsService::GetProgressiveBonusData() const {
  return LastCalendar(m_content.Of(Operation::kShowProgressiveBonus, "OnShowPDB"));
}

std::shared_ptr<const api::ShowDailyBonusTimer> LiveOpsService::GetTimerDailyBonusData() const {
  return LastTimer(m_content.Of(Operation::kShowDailyBonusTimer, ON_LOGIN_DECISSION_POINT));
}

std::optional<SuperDailyBonus> LiveOpsService::GetSuperBonusData() const {
  const auto found = m_content.Of(Operation::kShowSuperDailyBonus, "AfterDailyBonus");
  if (found.empty()) return std::nullopt;
  return SuperDailyBonus(PartOf(found.back(), found.back()->show_super_daily_bonus()));
}

// An answer counts if it has the decision point; then the bonus may stand anywhere in it.
Operations LiveOpsService::InAnswer(const api::Liveops& liveops, Content::Kind kind, const char* decisionPoint) {
  const Content content({liveops}, m_countdowns);
  return content.First(decisionPoint) ? content.Of(kind, Content::Everywhere) : Operations();
}

std::optional<DailyBonus> LiveOpsService::GetBonusData(const api::Liveops& liveops) {
  return LastRoulette(InAnswer(liveops, Operation::kShowRoulette, ON_LOGIN_DECISSION_POINT));
}

std::optional<ProgressiveDailyBonus> LiveOpsService::GetProgressiveBonusData(const api::Liveops& liveops) {
  return LastCalendar(InAnswer(liveops, Operation::kShowProgressiveBonus, "OnShowPDB"));
}

std::shared_ptr<const api::ShowDailyBonusTimer> LiveOpsService::GetTimerDailyBonusData(const api::Liveops& liveops) {
  return LastTimer(InAnswer(liveops, Operation::kShowDailyBonusTimer, ON_LOGIN_DECISSION_POINT));
}

std::shared_ptr<const api::ShowIAPPopup> LiveOpsService::GetIAPPopUpInfo() const {
  const auto found = m_content.Of(Operation::kShowIapPopup, Content::Everywhere);
  return found.empty() ? nullptr : PartOf(found.front(), found.front()->show_iap_popup());
}

bool LiveOpsService::CheckDecissionPoints(const std::string& decissionPoint) const {
  const auto* operations = m_content.First(decissionPoint);
  return operations && std::any_of(operations->begin(), operations->end(),
                                   [](const auto& operation) { return operation->has_show_app_rating_popup(); });
}

std::vector<api::DecisionPoint> LiveOpsService::GetRefreshOperationsDecisionPoints() const {
  std::vector<api::DecisionPoint> points;
  for (const auto& operation : m_content.Of(Operation::kRefresh, Content::Everywhere))
    if (operation->refresh().has_decision_point()) points.push_back(operation->refresh().decision_point());
  return points;
}

std::optional<api::WatchVideoToPlay> LiveOpsService::GetWatchVideoToPlay(api::GameType type) const {
  std::optional<api::WatchVideoToPlay> last;
  for (const auto& operation : m_content.Of(Operation::kWatchVideoToPlay, OnOpenGame))
    if (operation->watch_video_to_play().game_type() == type) last = operation->watch_video_to_play();
  return last;
}

void LiveOpsService::RefreshWatchVideoToPlay(api::GameType type, const api::WatchVideoToPlay& video) {
  for (const auto& operation : m_content.Of(Operation::kWatchVideoToPlay, OnOpenGame))
    if (operation->watch_video_to_play().game_type() == type) *operation->mutable_watch_video_to_play() = video;
}

void LiveOpsService::RefreshWatchVideoToPlay(const api::Operations& operations) {
  m_content.Replace(OnOpenGame, operations, m_countdowns);
}

void LiveOpsService::RefreshVideoAdPopup(const api::VideoAdsPopup& videoAds) {
  if (!GetMainLobby()) return;
  api::Operation operation;
  *operation.mutable_show_video_ad_popup()->mutable_video_ads() = videoAds;
  const auto kept = m_countdowns.Keep(std::move(operation));
  m_videoAds = PartOf(kept, kept->show_video_ad_popup().video_ads());
}

bool LiveOpsService::RefreshVideoAdPopup(const api::Liveops& answer) {
  bool hasLadder = false;
  for (const auto& point : answer.ops())
    for (const auto& operation : point.value().operations()) {
      if (!operation.has_show_video_ad_popup()) continue;
      RefreshVideoAdPopup(operation.show_video_ad_popup().video_ads());
      hasLadder = true;
    }
  return hasLadder;
}

}  // namespace liveops
