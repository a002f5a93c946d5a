// How a machine comes onto the screen: its files, its pictures, what was left behind there.
#include <algorithm>

#include "content/asset_bundle_manager.h"
#include "engine/ask.h"
#include "engine/bundles.h"
#include "login/klavion/klavion_service.h"
#include "shell/for_qml.h"
#include "slots/machine/catalogue.h"
#include "slots/machine/machine_controller.h"
#include "slots/platform/account.h"
#include "slots/platform/current_tracking.h"
#include "slots/platform/gifts.h"
#include "slots/platform/slots_floor.h"

namespace slots {
namespace {

using Opening = engine::Result<engine::Nothing>;

Opening NotOpened(const std::string& why) { return Opening::Failure(engine::Status::NotFound, why); }

}  // namespace

// The platform plays a machine under another number than the one that opens it. Small ones have a list of their own.
std::optional<login::SlotsGame> MachineController::Listed(int gameId) const {
  if (!m_isMini) {
    const auto* game = Get<login::KlavionService>().GameWith(gameId);
    return game ? std::optional(*game) : std::nullopt;
  }
  for (const auto& row : Get<Account>().Lobby().MiniGames)
    for (const auto& machine : row)
      if (machine.GameId == gameId) return login::SlotsGame{.ID = machine.Id, .Name = machine.Name, .GameId = gameId};
  return std::nullopt;
}

// Its look lies under its name.
engine::Routine MachineController::Open(int gameId, engine::Reply<engine::Nothing> reply) {
  co_await Get<Platform>().Ready();
  Set(m_loaded, 0.2);
  const auto step = m_isMini ? std::nullopt : Get<SlotsFloor>().TakeStep();  // of the missions
  auto game = Listed(gameId);
  if (step) {
    const auto& games = Get<Account>().Lobby().Games;
    const auto found = std::ranges::find(games, std::atoi(step->Response.c_str()), &login::SlotsGame::ID);
    game = found == games.end() ? std::nullopt : std::optional(*found);
  }
  if (!game) co_return reply(NotOpened("the platform has no machine " + std::to_string(gameId)));

  m_gameId = gameId;
  m_machineName = game->Name;
  if (step) m_play.PlayFor(step->EventItemId);
  m_play.Allow(Get<Account>().Configuration().AllowedLineBets);
  const int32_t id = game->ID;
  const auto told = co_await engine::Ask(m_play, &Play::Read, id);
  if (!told) co_return reply(NotOpened(told.Error));
  const CurrentTracking::Stage configuring("load.machine.configuration");
  auto& catalogue = Get<Catalogue>();
  co_await catalogue.Read();
  const std::string name = catalogue.NameOf(told.Data.SlotMachineName.empty() ? game->Name : told.Data.SlotMachineName);
  const auto built = Build(told.Data, catalogue.TextOf(name));
  if (!built) co_return reply(built);
  if (m_look.bonusGame)  // one may have been left behind; only this tells
    co_await engine::Ask(m_play, &Play::OpenPicks);
  Set(m_loaded, KnownAt);
  Set(m_loaded, 0.6);

  AtEnd([bundle = m_look.assetBundle] {  // also if the player doesn't wait for them
    Get<content::AssetBundleManager>().UnloadAssetBundle(bundle);
  });
  const CurrentTracking::Stage fetching("download.instantiate.assetbundle." + m_look.assetBundle);
  const auto pictures = Get<content::AssetBundleManager>().LoadAssetBundle(m_look.assetBundle);
  co_await pictures;
  if (!pictures.Error().empty()) co_return reply(NotOpened(pictures.Error()));
  const auto bundle = Get<engine::Bundles>().Find(m_look.assetBundle);
  for (const auto& picture : m_look.Pictures()) {
    if (!bundle.Has(picture + ".png")) co_return reply(NotOpened("Unable to load sprite \"" + picture + "\""));
    const bool isAround = std::ranges::any_of(m_look.images, [&](const Look::Background& image) {
      return image.file == picture || std::ranges::find(image.pictures, picture) != image.pictures.end();
    });
    if (!isAround) m_pictures.append(QString::fromStdString(picture));
  }
  const std::string any = bundle.Url(*m_look.Pictures().begin() + ".png");
  m_art = QString::fromStdString(any.substr(0, any.rfind('/') + 1));
  Set(m_loaded, 0.8);

  if (!told.Data.SymbolsChanged.empty()) ChangeSymbols(told.Data.SymbolsChanged);
  if (told.Data.PlayDummySpin) {
    co_await TakeGift(told.Data.DummySpinBetAmountIndex);
  }
  m_views = m_reels.Views();
  m_shape = ShapeOf();
  m_lines = LinesOf(told.Data);
  m_rows = m_look.MostRows(false);
  m_result = m_reels.Shown();
  m_isOpen = true;
  ShowGoals(told.Data.MissionData);
  Q_EMIT opened();
  Show();
  UpdateMode();
  m_sounds.Play(SoundEvent::Intro);
  Set(m_loaded, 1);
  reply.Succeed({});
  if ((m_look.bonusGame && Now().HasPicks) || Now().FreeSpins) Resume();  // what was left behind goes on
}

// Given free spins begin with a spin that nobody sees. It tells how many there are, and what is different in them.
engine::Routine MachineController::TakeGift(int betIndex) {
  const auto& allowed = Now().Bets;
  const int64_t bet = allowed[size_t(std::clamp(betIndex, 0, int(allowed.size()) - 1))];
  const int64_t gift = Get<Gifts>().FreeSpinsGift();
  const auto given = co_await engine::Ask(m_play, &Play::TakeGift, gift, bet);
  if (given && !given.Data.SlotGrids.empty()) TakeChanges(given.Data.SlotGrids.front());
}

Opening MachineController::Build(const GetSlotMachineInfo::Answer& told, const std::string& text) {
  auto look = Look::Read(text);
  if (!look) return Opening::Failure(look.Code, look.Error);
  m_look = std::move(look.Data);
  std::vector<std::vector<int>> strips(told.ReelSymbols.begin(), told.ReelSymbols.end());
  if (strips.empty()) strips = m_look.AnyStrips();
  if (int(strips.size()) != m_look.reelCount) return NotOpened("Bad reel count for startup symbols matrix");
  if (std::ranges::any_of(strips, &std::vector<int>::empty)) return NotOpened("A reel has no symbols");
  m_sounds.Of = m_player.Of = &m_look;
  m_ownStrips = strips;
  m_reels.Begin(m_look, std::move(strips));
  return Opening::Success({});
}

// Rows of each line, reel by reel. One that leaves the reels isn't shown.
QVariantList MachineController::LinesOf(const GetSlotMachineInfo::Answer& told) const {
  QVariantList lines;
  for (int number = 1; number <= int(told.PayLines.size()); ++number) {
    const auto line = std::ranges::find(told.PayLines, number, &GetSlotMachineInfo::Answer::Line::Ordinal);
    QVariantList rows;
    for (int column = 1; line != told.PayLines.end() && column <= m_look.reelCount; ++column) {
      const auto cell = std::ranges::find(line->Coordinates, column, &GetSlotMachineInfo::Answer::Cell::Column);
      if (cell != line->Coordinates.end()) rows.append(cell->Row - 1);
    }
    lines.append(QVariant(rows));
  }
  return lines;
}

// The look for QML: symbols by their pictures, templates by their types.
QVariantMap MachineController::ShapeOf() const {
  const auto pictureOf = [this](const std::string& symbol) { return PictureOf(std::atoi(symbol.c_str())); };
  QVariantList images, pays;
  for (const auto& image : m_look.images) {
    if (m_isMini ? image.hideInMini : image.onlyInMini) continue;
    auto shown = shell::ForQml(image);
    shown[QStringLiteral("type")] =
        image.type == BackgroundType::Prefab ? QString::fromStdString(Look::TypeOf(image.file)) : QString();
    images.append(shown);
  }
  for (const auto& pay : m_look.pays) {
    auto shown = shell::ForQml(pay);
    shown[QStringLiteral("symbol")] = pictureOf(pay.symbol);
    pays.append(shown);
  }
  QStringList parts;
  for (const auto& halves : m_look.compositeSymbols)
    for (const auto& half : halves) parts.append(pictureOf(half));

  auto look = shell::ForQml(m_look);
  look.insert(shell::ForQml(m_look.colors));
  look[QStringLiteral("images")] = images;
  look[QStringLiteral("pays")] = pays;
  look[QStringLiteral("parts")] = parts;  // of symbols over several cells
  look[QStringLiteral("scatter")] = pictureOf(m_look.scatter);
  look[QStringLiteral("awaitedBy")] =
      m_look.buildUpFX.empty() ? QString() : QString::fromStdString(Look::TypeOf(m_look.buildUpFX.front().second));
  return look;
}

}  // namespace slots
