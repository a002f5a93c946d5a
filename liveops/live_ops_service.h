#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/signal.h"
#include "liveops/bonuses.h"
#include "liveops/content.h"
#include "liveops/countdown.h"
#include "liveops/pictures.h"

namespace liveops {

using OnSendRefreshResponse = engine::Result<api::RefreshResponse>;
using OnSendCallbackResponse = engine::Result<api::CallbackResponse>;
using OperationsByName = std::map<std::string, Operations>;

// What a banner of the lobby does when it is pressed.
enum class ClickAction { None = 1, LoadSlots = 2, LoadBazaar = 3, LoadIAP = 4, LoadCustomerSupport = 5 };

struct CarouselData {
  std::string Title;  // a text key
  std::string Base;   // the picture's address
  double TimeLeft = 0;
  ClickAction Action = ClickAction::None;
};

// Keeps the live-ops content of the last sign-in and answers what the screens want to know of it; asks the backend
// for more, and reports what the player has claimed. What it hands out is shared: nobody changes it.
class LiveOpsService : public engine::Service {
 public:
  static constexpr const char* ON_LOGIN_DECISSION_POINT = "OnLogin";

  // Takes the content of a sign-in in the place of what there was.
  void SetLiveops(const std::vector<api::Liveops>& results);
  // Such content has arrived.
  void OnNewLiveopsProcessed(engine::Owner* owner, std::function<void(const OperationsByName&)> action) {
    m_processed.Add(owner, std::move(action));
  }
  const OperationsByName& OperationsByDecisionPoint() const { return m_operations; }
  // Puts what a refresh has brought for a decision point in the place of what there was.
  void Renew(const std::string& decisionPoint, const api::Liveops& answer);
  // Takes over operations that came otherwise, for example with a refresh.
  Operations Keep(const api::Operations& operations);

  // Asks for the current operations of a decision point: Refresh<api::OnLobby>({this, …}).
  template <class DecisionPoint>
  void Refresh(engine::Reply<api::RefreshResponse> reply) {
    SendRefreshRequest(RequestFor(*DecisionPoint::descriptor()), std::move(reply));
  }
  void SendRefreshRequest(const api::RefreshRequest& request, engine::Reply<api::RefreshResponse> reply);
  // Reports that the player has done what the backend gives something for. The request goes back as it came, with
  // the device's identifier.
  void SendCallbackRequest(api::CallbackRequest request, engine::Reply<api::CallbackResponse> reply = {});

  // The time left of a timer in the content, whenever it is asked for.
  Countdown CountdownOf(const api::RecurrentTimer& timer) const { return m_countdowns.Of(timer); }

  // A popup's background, if it has arrived; else it can be fetched.
  QImage GetCachedTexture(const std::string& url) const { return m_pictures.Cached(url); }
  void DownloadTexture(const std::string& url, engine::Reply<QImage> reply) {
    m_pictures.Download(url, std::move(reply));
  }

  // The bonuses that wait for the player; also those in the answer to a refresh.
  std::optional<DailyBonus> GetBonusData() const;
  std::optional<ProgressiveDailyBonus> GetProgressiveBonusData() const;
  std::optional<SuperDailyBonus> GetSuperBonusData() const;
  std::shared_ptr<const api::ShowDailyBonusTimer> GetTimerDailyBonusData() const;
  std::optional<DailyBonus> GetBonusData(const api::Liveops& liveops);
  std::optional<ProgressiveDailyBonus> GetProgressiveBonusData(const api::Liveops& liveops);
  std::shared_ptr<const api::ShowDailyBonusTimer> GetTimerDailyBonusData(const api::Liveops& liveops);

  // The shop with its hourly bonus.
  std::shared_ptr<const api::ShowIAPPopup> GetIAPPopUpInfo() const;

  // Whether the app may ask for a rating now.
  bool CheckDecissionPoints(const std::string& decissionPoint) const;
  std::vector<api::DecisionPoint> GetRefreshOperationsDecisionPoints() const;

  // A video that pays the stake of a table game.
  std::optional<api::WatchVideoToPlay> GetWatchVideoToPlay(api::GameType type) const;
  void RefreshWatchVideoToPlay(api::GameType type, const api::WatchVideoToPlay& video);
  void RefreshWatchVideoToPlay(const api::Operations& operations);

  // The home lobby and its parts.
  std::shared_ptr<const api::MainLobby> GetMainLobby() const;
  std::shared_ptr<const api::CustomLobby> GetCustomLobby(api::GameType type) const;
  std::vector<std::shared_ptr<const api::BottomBarElement>> GetBottomBar() const;  // without the hourly bonus
  std::shared_ptr<const api::ShowLeaderboard> GetLeaderboards() const;
  std::shared_ptr<const api::ShowFeature> GetPresence() const;
  std::vector<CarouselData> GetCarousel() const;
  std::vector<api::GameType> GetGameCategories() const;
  std::vector<int> GetMainLobbyGamesWithBadge(api::LobbyElementBadge badge) const;
  std::vector<int> GetFeaturedSlots() const { return GetMainLobbyGamesWithBadge(api::LOBBY_ELEMENT_BADGE_NONE); }
  std::vector<int> GetNewGames() const { return GetMainLobbyGamesWithBadge(api::LOBBY_ELEMENT_BADGE_NEW); }
  static ClickAction GetClickActionFromOperation(const api::Operation& operation);

  // The ladder of rewarded videos: ask for it here, not in the main lobby, which keeps the one of the sign-in.
  std::shared_ptr<const api::VideoAdsPopup> GetVideoAdPopup() const { return m_videoAds; }
  void RefreshVideoAdPopup(const api::VideoAdsPopup& videoAds);
  bool RefreshVideoAdPopup(const api::Liveops& answer);  // whether there is one in it

 private:
  static api::RefreshRequest RequestFor(const google::protobuf::Descriptor& decisionPoint);
  Operations InAnswer(const api::Liveops& liveops, Content::Kind kind, const char* decisionPoint);

  Countdowns m_countdowns;
  Content m_content;
  OperationsByName m_operations;
  std::shared_ptr<const api::VideoAdsPopup> m_videoAds;
  Pictures m_pictures;
  engine::Signal<const OperationsByName&> m_processed;
};

}  // namespace liveops
