#include "slots/lobby/slots_lobby_controller.h"

#include <algorithm>

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/navigation_events.h"
#include "engine/key_fence.h"
#include "engine/system.h"
#include "portal/events.h"
#include "portal/lobby/game_loader_and_opener.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/text_table.h"
#include "slots/gifts/slots_gifts_controller.h"
#include "slots/lobby/lobby_sounds.h"
#include "slots/missions/slots_missions_controller.h"
#include "slots/platform/account.h"
#include "slots/platform/gifts.h"
#include "slots/platform/slots_floor.h"

namespace slots {
namespace {

using content::AssetsContentManager;
using shell::operator""_text;

constexpr double SecondsToSeeIt = 1;

struct TileData {
  std::string name, title, picture, logo, status;
  int32_t level = 0;
  int64_t size = 0;
  double progress = 0;
  bool isFeatured = false, isRemovable = false;
  int64_t secondsLeft = 0;
  FIELDS(name, title, picture, logo, status, level, size, progress, isFeatured, isRemovable, secondsLeft)
};

struct GivenSpins {  // a gift's value
  int32_t FreeSpinsAmount = 0;
  FIELDS(FreeSpinsAmount)
};

void TellPlayer(const char* title, const char* text) {
  shell::Ask({.title = title, .description = text, .success = "ACCEPT"_text});
}

}  // namespace

void SlotsLobbyController::Awake() {
  On("BTN_NextMachines", [this] { Turn(+1); });
  On("BTN_PreviousMachines", [this] { Turn(-1); });
  On("BTN_Later", [this] {
    m_gift = 0;
    m_giftSpins = 0;
    Show();
  });
  On("BTN_Gifts", [this] {
    Get<core::INavigationService>().Open<SlotsGiftsController>(
        {.ChooseMachine = {this, [this](int64_t gift) { ChooseForGift(gift); }}});
  });
  Get<Account>().OnChanged.Add(this, [this] {
    if (m_isShown) Read();
  });
}

void SlotsLobbyController::Choose(engine::Reply<int> chosen) {
  m_chosen = std::move(chosen);
  Open();
}

engine::Routine SlotsLobbyController::Open() {
  const bool isBack = !Get<Account>().Lobby().Games.empty();
  co_await Get<Platform>().Ready();
  if (Get<Account>().Lobby().Games.empty()) {
    m_chosen.Fail(engine::Status::Unavailable, "the platform tells no machines");
    co_return;
  }
  const auto wantedMap = Get<SlotsFloor>().TakeMapWish();
  const auto& gifts = Get<Gifts>().Active().FreeSpinsGifts;
  if (!wantedMap && !gifts.empty()) ChooseForGift(gifts.front().ActiveGiftId);
  m_isShown = true;
  Read();
  m_counting = CountDown();
  ShowBar();
  if (isBack) Get<Account>().Refresh();  // a spin that was left without a line may have won
  if (wantedMap) ShowMissions(*wantedMap);
}

void SlotsLobbyController::ChooseForGift(int64_t id) {
  const auto& gifts = Get<Gifts>().Active().FreeSpinsGifts;
  const auto gift = std::ranges::find(gifts, id, &Gift::ActiveGiftId);
  GivenSpins spins;
  if (gift == gifts.end() || !core::FromJson(gift->Value, spins) || spins.FreeSpinsAmount <= 0) return;
  m_gift = id;
  m_giftSpins = spins.FreeSpinsAmount;
  m_giftFrom = QString::fromStdString(gift->SenderFirstName);
  if (m_isShown) Show();
}

void SlotsLobbyController::ShowMissions(int32_t map) {
  if (!std::ranges::count(Get<Account>().Lobby().EventSets, map, &EventSet::EventSetId)) return;
  Get<core::INavigationService>().Open<SlotsMissionsController>(
      {.EventSetId = map, .PlayMachine = {this, [this](int64_t step) { PlayStep(step); }}});
}

// The machine of a step is listed by itself. What it needs on the device is fetched first.
void SlotsLobbyController::PlayStep(int64_t id) {
  const auto& lobby = Get<Account>().Lobby();
  for (const auto& set : lobby.EventSets) {
    const auto step = std::ranges::find(set.EventItems, id, &EventSet::Item::EventItemId);
    if (step == set.EventItems.end()) continue;
    const auto game = std::ranges::find(lobby.Games, std::atoi(step->Response.c_str()), &login::SlotsGame::ID);
    if (game == lobby.Games.end()) return TellPlayer("POPUP_ERROR_TITLE"_text, "ERROR_LOAD_BUNDLE"_text);
    if (m_closed.contains(game->GameId)) return shell::Toast("SLOTS_SOON"_text, false);
    const std::string bundle = BundleOf(*game);
    if (!bundle.empty() && !Get<AssetsContentManager>().IsFileAvailable(bundle)) {
      m_step = *step;
      m_stepMachine = game->Name;
      return Download(*game);
    }
    Get<SlotsFloor>().PlayFor(*step, set.EventSetId);
    return Enter(login::SlotsGame(*game));
  }
}

// The portal's, with the way home and the player's level at the machines.
void SlotsLobbyController::ShowBar() {
  auto& bus = Get<core::UiBus>();
  const auto lobby = std::make_shared<portal::liveops_api::CustomLobby>();
  lobby->set_game_type(portal::liveops_api::GAME_TYPE_SLOTS);
  bus.Send(core::OnCustomLobbyOpenedEvent{lobby});
  bus.Send(portal::OnGameReady{portal::GameIds::Slots});
  bus.Send(portal::OnHideHUD{.hide = false});
  AtEnd([lobby] {
    auto& bus = Get<core::UiBus>();
    bus.Send(core::OnCustomLobbyClosedEvent{lobby});
    bus.Send(portal::OnGameExited{portal::GameIds::Slots});
  });
}

engine::Routine SlotsLobbyController::CountDown() {
  for (;;) {
    co_await engine::Seconds(60);
    Show();
  }
}

void SlotsLobbyController::Read() {
  m_closed = ClosedMachines();
  for (const auto& game : Get<Account>().Lobby().Games) {
    const std::string bundle = BundleOf(game);
    if (bundle.empty() || m_sizes.contains(game.ID) || Get<AssetsContentManager>().IsFileAvailable(bundle)) continue;
    m_sizes[game.ID] = 0;
    Get<AssetsContentManager>().GetFileSize(bundle, content::AssetSizeFormat::Mb,
                                            {this, [this, id = game.ID](const engine::Result<int64_t>& size) {
                                               if (size) m_sizes[id] = size.Data;
                                               Show();
                                             }});
  }
  Show();
}

// Others are played on the pages of another company, or come with the app.
std::string SlotsLobbyController::BundleOf(const login::SlotsGame& game) {
  const bool isWeb = !game.KalambaMobileLaunchUrl.empty() || !game.KalambaLaunchUrl.empty();
  return isWeb ? std::string() : engine::App::Current().Get<content::GameUtils>().MachineBundle(game.Name);
}

void SlotsLobbyController::Show() {
  m_entries = LobbyEntries(Get<Account>().Lobby(), m_gift != 0, m_closed);
  m_pages = int((m_entries.size() + EntriesPerPage - 1) / EntriesPerPage);
  m_page = std::min(m_page, m_pages - 1);
  std::vector<TileData> tiles;
  for (size_t i = 0; i < m_entries.size(); ++i) {
    const auto& [kind, game] = m_entries[i];
    TileData tile{.name = "TILE_" + std::to_string(i), .title = game.Name, .status = "ready"};
    if (kind != LobbyEntry::Mission && game.GameId) tile.picture = ThumbnailOf(game.GameId, "NewStyle");
    tile.isFeatured = game.Featured;
    tile.secondsLeft = std::max<int64_t>(0, int64_t(game.FeaturedTimer - Get<Account>().SecondsSinceLobby()));
    if (kind == LobbyEntry::Mission) {
      const auto& sets = Get<Account>().Lobby().EventSets;
      const auto set = std::ranges::find(sets, game.GameId, &EventSet::EventSetId);
      tile.picture = set->ImageBG;
      tile.logo = set->ImageLogo;
    }
    const std::string bundle = kind == LobbyEntry::Machine ? BundleOf(game) : std::string();
    if (kind == LobbyEntry::Soon) {
      tile.status = "soon";
    } else if (!game.IsOpen && !game.Featured) {
      tile.status = "locked";
      tile.level = game.OpenOnLevel;
    } else if (const auto download =
                   m_downloads.find(kind == LobbyEntry::Mission && m_step ? m_stepMachine : game.Name);
               download != m_downloads.end()) {
      tile.status = "loading";
      tile.progress = download->second / 100;
    } else if (!bundle.empty() && !Get<AssetsContentManager>().IsFileAvailable(bundle)) {
      tile.status = "remote";
      tile.size = m_sizes[game.ID];
    } else {
      tile.isRemovable = !bundle.empty();
    }
    tiles.push_back(std::move(tile));
  }
  m_tiles = shell::ForQml(tiles);
  for (; m_heard < m_entries.size(); ++m_heard) {
    const std::string tile = "TILE_" + std::to_string(m_heard);
    On(tile, [this, i = m_heard] {
      if (i < m_entries.size()) Touch(LobbyEntry(m_entries[i]));
    });
    On(tile + "_Hold", [this, i = m_heard] {
      if (i < m_entries.size()) AskToRemove(BundleOf(m_entries[i].Game));
    });
  }
  Q_EMIT changed();
}

void SlotsLobbyController::Turn(int pages) {
  const int page = std::clamp(m_page + pages, 0, m_pages - 1);
  if (page == m_page) return;
  Get<LobbySounds>().Play("1_Slide");
  Set(m_page, page);
}

void SlotsLobbyController::Touch(const LobbyEntry& entry) {
  const auto& game = entry.Game;
  if (!m_isShown || m_isTaking) return;  // another one is on its way
  if (entry.Kind == LobbyEntry::Soon || !(game.IsOpen || game.Featured)) return;
  Get<LobbySounds>().Play("8_Hover");
  if (entry.Kind == LobbyEntry::Mission) return ShowMissions(game.GameId);
  const std::string bundle = BundleOf(game);
  if (!bundle.empty() && !Get<AssetsContentManager>().IsFileAvailable(bundle)) return Download(game);
  m_gift ? TakeGift(game) : Enter(game);
}

// The player taps again to enter: they may want another one first.
void SlotsLobbyController::Download(const login::SlotsGame& game) {
  if (!m_downloads.try_emplace(game.Name, 0).second) return;
  Get<shell::SoundService>().Play(shell::ClipType::DOWNLOAD_START);
  Show();
  const auto onHandler = [this, name = game.Name](const content::AssetsContentManagerHandler& handler) {
    if (handler.Notification == content::HandlerNotification::Progress) m_downloads[name] = handler.P;
    if (handler.Notification == content::HandlerNotification::Completed) {
      m_downloads.erase(name);
      Get<shell::SoundService>().Play(shell::ClipType::DOWNLOAD_FINISHED);
      if (m_step && m_stepMachine == name) PlayLater();
    }
    Show();
  };
  const auto onError = [this, name = game.Name](content::AssetsContentError error) {
    m_downloads.erase(name);
    m_step.reset();
    Show();
    error == content::AssetsContentError::NotEnoughSpace ? portal::GameLoaderAndOpener::TellNoSpace()
                                                         : portal::GameLoaderAndOpener::TellFailed();
  };
  Get<AssetsContentManager>().GetAsync({BundleOf(game)}, {this, onHandler, onError});
}

// The player sees first that it has come. Whoever has opened something else meanwhile stays there.
engine::Routine SlotsLobbyController::PlayLater() {
  co_await engine::Seconds(SecondsToSeeIt);
  const auto step = std::exchange(m_step, std::nullopt);
  if (step && Get<engine::KeyFences>().LetSee(*this)) PlayStep(step->EventItemId);
}

void SlotsLobbyController::AskToRemove(const std::string& bundle) {
  Get<engine::System>().Vibrate();
  shell::Ask({.title = "REMOVE_DATA_TITLE",
              .description = "REMOVE_DATA_DESC",
              .decline = "NO",
              .success = "YES",
              .prefersDecline = true,
              .SuccessAction = {this, [this, bundle] {
                                  Get<AssetsContentManager>().Del(bundle);
                                  Get<shell::SoundService>().Play(shell::ClipType::DELETE);
                                  Read();
                                }}});
}

void SlotsLobbyController::TakeGift(const login::SlotsGame& game) {
  m_isTaking = true;
  m_step.reset();  // its machine may still be on its way
  Get<Gifts>().CollectFreeSpins(m_gift, game.ID, {this, [this](const engine::Result<int32_t>& machine) {
                                                    m_isTaking = false;
                                                    const auto& games = Get<Account>().Lobby().Games;
                                                    const auto game =
                                                        std::ranges::find(games, machine.Data, &login::SlotsGame::ID);
                                                    if (machine && game != games.end())
                                                      return Enter(login::SlotsGame(*game));
                                                    if (Platform::IsInDoubt(machine.Code))
                                                      return shell::Toast("SLOTS_GIFT_LOST"_text, false);
                                                    m_gift = 0;
                                                    m_giftSpins = 0;
                                                    Show();
                                                    TellPlayer("POPUP_ERROR_TITLE"_text, "SLOTS_GIFT_GONE"_text);
                                                  }});
}

void SlotsLobbyController::Enter(const login::SlotsGame& game) {
  m_counting.Stop();
  m_step.reset();  // its machine may still be on its way
  Set(m_isShown, false);
  std::exchange(m_chosen, {}).Succeed(game.GameId);
}

}  // namespace slots
