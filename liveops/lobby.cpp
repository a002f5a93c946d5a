// What the live-ops content says of the home lobby.
#include <charconv>

#include "liveops/live_ops_service.h"

namespace liveops {
namespace {

constexpr const char* HourlyBonus = "HOURLY_BONUS";  // the free chips, which have a button of their own

std::optional<int> Number(const std::string& text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

}  // namespace

std::shared_ptr<const api::MainLobby> LiveOpsService::GetMainLobby() const {
  std::shared_ptr<const api::MainLobby> last;
  for (const auto& operation : m_content.Of(api::Operation::kShowLobby, Content::Everywhere))
    if (operation->show_lobby().has_main_lobby()) last = PartOf(operation, operation->show_lobby().main_lobby());
  return last;
}

std::shared_ptr<const api::CustomLobby> LiveOpsService::GetCustomLobby(api::GameType type) const {
  const auto lobby = GetMainLobby();
  if (!lobby) return nullptr;
  for (const auto& element : lobby->elements()) {
    const auto& shown = element.op().show_lobby();
    if (shown.has_custom_lobby() && shown.custom_lobby().game_type() == type)
      return PartOf(lobby, shown.custom_lobby());
  }
  return nullptr;
}

std::vector<std::shared_ptr<const api::BottomBarElement>> LiveOpsService::GetBottomBar() const {
  std::vector<std::shared_ptr<const api::BottomBarElement>> bar;
  if (const auto lobby = GetMainLobby())
    for (const auto& element : lobby->bottom_bar().bottom_bar_element())
      if (element.title_key() != HourlyBonus) bar.push_back(PartOf(lobby, element));
  return bar;
}

std::shared_ptr<const api::ShowLeaderboard> LiveOpsService::GetLeaderboards() const {
  for (const auto& element : GetBottomBar())
    if (element->operation().has_show_leaderboard()) return PartOf(element, element->operation().show_leaderboard());
  return nullptr;
}

std::shared_ptr<const api::ShowFeature> LiveOpsService::GetPresence() const {
  const auto lobby = GetMainLobby();
  return lobby && lobby->has_presence() ? PartOf(lobby, lobby->presence()) : nullptr;
}

std::vector<CarouselData> LiveOpsService::GetCarousel() const {
  std::vector<CarouselData> carousel;
  if (const auto lobby = GetMainLobby())
    for (const auto& banner : lobby->carousel().banners())
      carousel.push_back({banner.title_key(), banner.img_url(), double(banner.seconds_left()),
                          GetClickActionFromOperation(banner.operation())});
  return carousel;
}

ClickAction LiveOpsService::GetClickActionFromOperation(const api::Operation& operation) {
  return operation.has_open_url_link() ? ClickAction::LoadCustomerSupport : ClickAction::None;
}

std::vector<api::GameType> LiveOpsService::GetGameCategories() const {
  std::vector<api::GameType> types;
  if (const auto lobby = GetMainLobby())
    for (const auto& category : lobby->game_categories().game_categories()) types.push_back(category.game_type());
  return types;
}

std::vector<int> LiveOpsService::GetMainLobbyGamesWithBadge(api::LobbyElementBadge badge) const {
  std::vector<int> games;
  if (const auto lobby = GetMainLobby())
    for (const auto& element : lobby->elements())
      if (element.badge() == badge && element.op().has_open_game())
        if (const auto id = Number(element.op().open_game().game().internal_id())) games.push_back(*id);
  return games;
}

}  // namespace liveops
