// How a machine comes onto the screen: its files, its pictures, what was left behind there.
#include <algorithm>

#include "content/asset_bundle_manager.h"
#include "engine/bundles.h"
#include "login/klavion/klavion_service.h"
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

QVariantList ListOf(const std::vector<std::string>& texts) {
  QVariantList list;
  for (const auto& text : texts) list.append(QString::fromStdString(text));
  return list;
}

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
  const auto told = co_await engine::Answer<GetSlotMachineInfo::Answer>(
      [&](engine::Reply<GetSlotMachineInfo::Answer> answered) { m_play.Read(id, std::move(answered)); });
  Set(m_loaded, KnownAt);
  if (!told) co_return reply(NotOpened(told.Error));
  const CurrentTracking::Stage configuring("load.machine.configuration");
  auto& catalogue = Get<Catalogue>();
  const auto reading = catalogue.Read();
  co_await reading;
  const std::string name = catalogue.NameOf(told.Data.SlotMachineName.empty() ? game->Name : told.Data.SlotMachineName);
  const auto built = Build(told.Data, catalogue.TextOf(name));
  if (!built) co_return reply(built);
  Set(m_loaded, 0.6);

  AtEnd([bundle = m_look.assetBundle] {  // also if the player doesn't wait for them
    if (engine::App::IsRunning()) engine::App::Current().Get<content::AssetBundleManager>().UnloadAssetBundle(bundle);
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
    const auto taking = TakeGift(told.Data.DummySpinBetAmountIndex);
    co_await taking;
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
  if (Now().FreeSpins) Resume();  // what was left behind goes on
}

// Given free spins begin with a spin that nobody sees. It tells how many there are, and what is different in them.
engine::Routine MachineController::TakeGift(int betIndex) {
  const auto& allowed = Now().Bets;
  const int64_t bet = allowed[size_t(std::clamp(betIndex, 0, int(allowed.size()) - 1))];
  const int64_t gift = Get<Gifts>().FreeSpinsGift();
  const auto given = co_await engine::Answer<SpinSlot::Answer>(
      [&](engine::Reply<SpinSlot::Answer> answered) { m_play.TakeGift(gift, bet, std::move(answered)); });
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

// What QML needs of the look.
QVariantMap MachineController::ShapeOf() const {
  QVariantList images, columns, pays;
  for (const auto& image : m_look.images) {
    if (m_isMini ? image.hideInMini : image.onlyInMini) continue;
    images.append(QVariantMap{
        {QStringLiteral("type"),
         image.type == BackgroundType::Prefab ? QString::fromStdString(Look::TypeOf(image.file)) : QString()},
        {QStringLiteral("file"), QString::fromStdString(image.file)},
        {QStringLiteral("pictures"), ListOf(image.pictures)},
        {QStringLiteral("filling"), int(image.imageType)},
        {QStringLiteral("x"), image.x},
        {QStringLiteral("y"), image.y},
        {QStringLiteral("scale"), image.scale},
        {QStringLiteral("onTop"), image.onTop},
        {QStringLiteral("background"), image.background},
        {QStringLiteral("sizeToFit"), image.sizeToFit}});
  }
  for (const auto& column : m_look.lineButtonsOrder)
    columns.append(QVariant(QVariantList(column.begin(), column.end())));
  for (const auto& pay : m_look.pays)
    pays.append(QVariantMap{{QStringLiteral("picture"), PictureOf(std::atoi(pay.symbol.c_str()))},
                            {QStringLiteral("pays"), QVariantList(pay.pays.begin(), pay.pays.end())},
                            {QStringLiteral("name"), QString::fromStdString(pay.name)},
                            {QStringLiteral("words"), QString::fromStdString(pay.words)}});
  QStringList parts;
  for (const auto& halves : m_look.compositeSymbols)
    for (const auto& half : halves) parts.append(PictureOf(std::atoi(half.c_str())));
  const auto& colors = m_look.colors;
  return {
      {QStringLiteral("columns"), m_look.reelCount},
      {QStringLiteral("width"), m_look.slotWidth},
      {QStringLiteral("gap"), m_look.slotSeparation},
      {QStringLiteral("slotHeight"), m_look.slotHeight},
      {QStringLiteral("height"), m_look.visibleHeight},
      {QStringLiteral("scale"), m_look.visibleScale},
      {QStringLiteral("offsetX"), m_look.offsetX},
      {QStringLiteral("offsetY"), m_look.offsetY},
      {QStringLiteral("strip"), ListOf(colors.strip)},
      {QStringLiteral("freeStrip"), ListOf(colors.freeStrip)},
      {QStringLiteral("bar"), ListOf(colors.bar)},
      {QStringLiteral("freeBar"), ListOf(colors.freeBar)},
      {QStringLiteral("light"), QString::fromStdString(colors.light)},
      {QStringLiteral("ink"), QString::fromStdString(colors.ink)},
      {QStringLiteral("images"), images},
      {QStringLiteral("numbers"), columns},
      {QStringLiteral("awaitedBy"),
       m_look.buildUpFX.empty() ? QString() : QString::fromStdString(Look::TypeOf(m_look.buildUpFX.front().second))},
      {QStringLiteral("closed"), QString::fromStdString(m_look.bonusGame ? m_look.bonusGame->closed : "")},
      {QStringLiteral("opened"), QString::fromStdString(m_look.bonusGame ? m_look.bonusGame->opened : "")},
      {QStringLiteral("parts"), parts},
      {QStringLiteral("sign"), QString::fromStdString(m_look.sign)},
      {QStringLiteral("scatter"), PictureOf(std::atoi(m_look.scatter.c_str()))},
      {QStringLiteral("pays"), pays}};
}

}  // namespace slots
