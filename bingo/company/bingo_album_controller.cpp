#include "bingo/company/bingo_album_controller.h"

#include <algorithm>

#include "bingo/company/bingo_company.h"
#include "bingo/company/bingo_gift_controller.h"
#include "bingo/company/choose_people_controller.h"
#include "core/navigation.h"
#include "engine/doors/analytics.h"
#include "rules/refusals.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"

namespace bingo {

using shell::operator""_text;

namespace {

constexpr double SecondsBetweenThings = 0.8;

struct AlbumOnShelf {
  int id = 0;
  std::string picture;
  int count = 0, of = 0;
  bool isFull = false;
  FIELDS(id, picture, count, of, isFull)
};
struct ThingInAlbum {
  int id = 0;
  std::string picture;
  int count = 0;
  int64_t price = 0;
  bool canBuy = false;
  FIELDS(id, picture, count, price, canBuy)
};

}  // namespace

void BingoAlbumController::Awake() {
  const auto& albums = Get<BingoCompany>().Albums;
  if (const auto* album = albums.AlbumOf(m_given.Thing)) m_current = int(album - albums.All.data());
  OnSelect("BTN_AlbumPage", [this](int album) { Turn(album); });
  OnSelect("BTN_BuyThing", [this](int index) { Buy(index); });
  OnSelect("BTN_GiveThing", [this](int index) { Give(index); });
  On("BTN_Trade", [this] { Trade(); });
  On("BTN_Close", [this] { Unload(); });
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  bus.On<rules::bingo::AlbumPrizeSuccess>(this, [this](const auto&) {
    Get<core::INavigationService>().Open<BingoGiftController>(
        {.Is = BingoGiftController::AlbumPrize, .Chips = Get<BingoCompany>().Albums.Reward});
  });
  // What was given lies in an album that is closed by now.
  bus.On<rules::bingo::ExchangeCollectableSuccess>(this, [this](const rules::bingo::ExchangeCollectableSuccess& told) {
    const auto& albums = Get<BingoCompany>().Albums;
    if (const auto* album = albums.AlbumOf(told.id); !album || album != &albums.All[size_t(m_current)])
      Track("spend-collectable", "collectableID", told.id);
  });
  const auto refuse = [](const std::string& reason) {
    if (rules::refusals::Says(reason, rules::refusals::TooFewChipsAtBingo))
      engine::App::Current().Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
    else
      shell::Toast("BINGO_NOT_DONE"_text, false);
  };
  bus.On<rules::bingo::AlbumPrizeRejected>(this, [refuse](const auto& told) { refuse(told.reason); });
  bus.On<rules::bingo::BuyCollectableRejected>(this, [refuse](const auto& told) { refuse(told.reason); });
  Get<BingoService>().Client.Ask(rules::bingo::GetCollectables{});
  Track("open-collectables");
  Show();
}

void BingoAlbumController::Track(const char* event, const char* name, int value) {
  engine::TextPairs values{{"userID", Get<BingoService>().Client.Account().User.ID}};
  if (name) values.emplace_back(name, std::to_string(value));
  Get<engine::EngineAnalytics>().CustomEvent(event, values);
}

void BingoAlbumController::Show() {
  const auto& company = Get<BingoCompany>();
  const auto& client = Get<BingoService>().Client;
  const auto& albums = company.Albums;
  std::vector<AlbumOnShelf> shelf;
  for (const auto& album : albums.All)
    shelf.push_back({album.id, albums.PictureOf(album.collectablesList.empty() ? 0 : album.collectablesList[0].id),
                     albums.CollectedIn(album), int(album.collectablesList.size()), albums.IsFull(album)});
  m_albums = shell::ForQml(shelf);
  m_isTrading = client.IsAsking<rules::bingo::AlbumPrize>();
  m_canGive = company.IsRoom();
  m_things.clear();
  if (size_t(m_current) < albums.All.size()) {
    const auto& open = albums.All[size_t(m_current)];
    std::vector<ThingInAlbum> things;
    for (const auto& thing : open.collectablesList)
      things.push_back({thing.id, albums.PictureOf(thing.id), albums.Count(thing.id), thing.price,
                        albums.Count(thing.id) < open.max});
    m_things = shell::ForQml(things);
    m_reward = open.reward;
    m_isFull = albums.IsFull(open);
  }
  Q_EMIT changed();
}

void BingoAlbumController::Turn(int album) {
  m_current = album;
  Track("open-collectables-page", "page", album);
  Show();
}

int BingoAlbumController::ThingAt(int index) const {
  return m_things.value(index).toMap().value(QStringLiteral("id")).toInt();
}

void BingoAlbumController::Buy(int index) {
  const int thing = ThingAt(index);
  const int64_t price = m_things.value(index).toMap().value(QStringLiteral("price")).toLongLong();
  if (!thing) return;
  m_afterShop.Do(price, [this, thing] {
    auto& client = Get<BingoService>().Client;
    if (!client.Ask(rules::bingo::BuyCollectable{client.Account().User.ID, thing})) return;
    Track("buy-collectable", "collectableID", thing);
    Set(m_buying, thing);
    m_restingButton = RestButton();
  });
}

// Impatient people press again when the thing is bought already.
engine::Routine BingoAlbumController::RestButton() {
  co_await engine::Seconds(SecondsBetweenThings);
  co_await engine::When([this] { return !Get<BingoService>().Client.IsAsking<rules::bingo::BuyCollectable>(); });
  Set(m_buying, 0);
}

void BingoAlbumController::Give(int index) {
  if (!m_canGive) return shell::Toast("BINGO_PLAYERS_IN_ROOMS"_text, false);
  const int thing = ThingAt(index);
  Get<core::INavigationService>().Open<ChoosePeopleController>(
      {.For = ChoosePeopleController::GiveThing, .Thing = thing});
  Track("give-collectable", "collectableID", thing);
}

void BingoAlbumController::Trade() {
  auto& albums = Get<BingoCompany>().Albums;
  if (!m_isFull || size_t(m_current) >= albums.All.size()) return;
  const int album = albums.All[size_t(m_current)].id;
  if (!Get<BingoService>().Client.Ask(rules::bingo::AlbumPrize{album})) return;
  albums.Trading = album;
  Track("collectables-exchange", "collectableType", album);
  Show();
}

}  // namespace bingo
