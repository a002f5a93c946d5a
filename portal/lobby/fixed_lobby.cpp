#include "portal/lobby/fixed_lobby.h"

#include <algorithm>

#include "core/configuration/settings.h"
#include "core/scene_utils.h"
#include "engine/guard.h"
#include "engine/packed.h"
#include "portal/lobby/game_launcher.h"
#include "portal/lobby/game_names.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"

namespace portal {

using liveops_api::LobbyElement;
using shell::MobileLocalization;

namespace {

constexpr const char* BingoPicture = "/veltrajuegos/Thumbnails/Categories/CategoryBig_Bingo.png";
constexpr const char* OthersPicture = "/veltrajuegos/Thumbnails/Categories/CategoryBig_Others_{LANG}.png";
constexpr const char* BingoId = "Ballomar";
const std::string OtherPictures = "/veltrajuegos/Thumbnails/Others/Small/";

liveops_api::GameType TypeOf(const std::string& name) {
  auto type = liveops_api::GAME_TYPE_INVALID;
  liveops_api::GameType_Parse(name, &type);
  return type;
}

// None if the app has no such game. Behind one tile for all slot machines the player chooses.
std::shared_ptr<const content::ContentGame> GameHere(liveops_api::GameType type) {
  std::shared_ptr<const content::ContentGame> first;
  for (const auto& game : engine::App::Current().Get<content::ContentGameConfig>().games) {
    if (game->gameType != type || !GameLauncher::IsBuilt(*game)) continue;
    if (ListsMachines(OperationToOpen(type, game->internalId)->open_game().game())) return game;
    if (!first) first = game;
  }
  return first;
}

bool IsInvitation(const liveops_api::Operation& operation) {
  return operation.show_popup().background().url() == core::SceneUtils::AlternateLiveOpsPopupScene;
}

}  // namespace

FixedLobby::FixedLobby() {
  if (!core::FromJson(engine::Packed::Read("OthersLobby.json").Data, m_others))
    engine::ReportFault("OthersLobby", "It is unreadable");
  // Table games that it doesn't name stand behind the others.
  for (const auto& game : Get<content::ContentGameConfig>().games) {
    OtherGame other;
    other.gameType = liveops_api::GameType_Name(game->gameType);
    if (game->scene_name != core::SceneUtils::LobbiesScene ||
        std::ranges::any_of(m_others.games, [&](const auto& one) { return one.gameType == other.gameType; }))
      continue;
    other.picture = OtherPictures + game->internalId + ".png";
    other.name = Get<LobbyShortcutsVisualConfig>().GetShortcut(game->gameType).gameTitle;
    m_others.games.push_back(other);
  }
}

std::string FixedLobby::AddressOf(const std::string& picture) const {
  return Get<profile::UserSessionData>().AssetsUrl + picture;
}

std::vector<LobbyElement> FixedLobby::MainShortcuts() const {
  LobbyElement bingo;
  bingo.set_large_asset_url(AddressOf(BingoPicture));
  bingo.set_badge(liveops_api::LOBBY_ELEMENT_BADGE_NONE);
  *bingo.mutable_op() = *OperationToOpen(liveops_api::GAME_TYPE_BINGO, BingoId);
  *bingo.mutable_game() = bingo.op().open_game().game();

  LobbyElement others;
  others.set_large_asset_url(AddressOf(OthersPicture));
  others.set_badge(liveops_api::LOBBY_ELEMENT_BADGE_NONE);
  *others.mutable_op()->mutable_show_lobby()->mutable_custom_lobby() = Others();
  return {bingo, others};
}

liveops_api::CustomLobby FixedLobby::Others() const {
  liveops_api::CustomLobby lobby;
  lobby.set_game_type(liveops_api::GAME_TYPE_OTHERS);
  for (const auto& game : m_others.games) {
    auto& element = *lobby.add_set();
    (game.isLarge ? element.set_large_asset_url(AddressOf(game.picture))
                  : element.set_small_asset_url(AddressOf(game.picture)));
    element.set_badge(liveops_api::LOBBY_ELEMENT_BADGE_NONE);
    if (game.isLarge) {
      element.mutable_game()->set_game_type(TypeOf(game.gameType));
      element.mutable_game()->set_internal_id(game.internalId);
    }
    const auto here = GameHere(TypeOf(game.gameType));
    *element.mutable_op() = here ? *OperationToOpen(here->gameType, here->internalId) : Invitation(game);
  }
  return lobby;
}

liveops_api::Operation FixedLobby::Invitation(const OtherGame& game) const {
  liveops_api::Operation operation;
  auto& popup = *operation.mutable_show_popup();
  popup.set_title("VELTRAJUEGOS");
  popup.set_content(MobileLocalization::Get("PLAY_ON_VELTRA", MobileLocalization::GetOrText(game.name)));
  popup.mutable_background()->set_url(core::SceneUtils::AlternateLiveOpsPopupScene);
  auto& button = *popup.add_buttons();
  button.set_text("GO_VELTRA");
  button.mutable_operation()->mutable_open_url_link()->set_url(core::OwnAddress(m_others.storePage));
  return operation;
}

bool FixedLobby::Translate(liveops_api::CustomLobby& lobby) const {
  bool hasInvitations = false;
  for (auto& element : *lobby.mutable_set()) {
    if (!IsInvitation(element.op())) continue;
    const auto type = GameOf(element);
    for (const auto& game : m_others.games)
      if (TypeOf(game.gameType) == type) *element.mutable_op() = Invitation(game);
    hasInvitations = true;
  }
  return hasInvitations;
}

liveops_api::GameType FixedLobby::GameOf(const LobbyElement& element) const {
  if (element.op().has_open_game()) return element.op().open_game().game().game_type();
  if (element.has_game()) return element.game().game_type();
  if (element.op().show_lobby().has_custom_lobby()) return element.op().show_lobby().custom_lobby().game_type();
  for (const auto& game : m_others.games)
    if (element.small_asset_url().ends_with(game.picture)) return TypeOf(game.gameType);
  return liveops_api::GAME_TYPE_INVALID;
}

}  // namespace portal
