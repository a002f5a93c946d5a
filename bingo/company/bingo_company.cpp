#include "bingo/company/bingo_company.h"

#include <algorithm>

#include "bingo/bingo_events.h"
#include "bingo/company/bingo_album_controller.h"
#include "bingo/company/bingo_news_controller.h"
#include "bingo/company/bingo_offer_controller.h"
#include "bingo/company/choose_people_controller.h"
#include "bingo/company/gem_exchange_controller.h"
#include "bingo/company/hourly_cards_controller.h"
#include "bingo/match/match_events.h"
#include "bingo/names.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/doors/analytics.h"
#include "engine/key_fence.h"
#include "portal/hud/neighbours.h"
#include "rules/refusals.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/texts/strings.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/chat/chat_controller.h"
#include "tables/chat/chat_place.h"
#include "telemetry/tracking/tracking_service.h"

namespace bingo {

using shell::ForQml;
using shell::operator""_text;
using rules::bingo::Gems;

namespace {

constexpr const char* StakedKey = "StakedBingoPoker";  // on an open hand; no message tells it

void TrackHourlyCards(const rules::bingo::CardBonus& bonus) {
  auto& app = engine::App::Current();
  const std::string cards = std::to_string(bonus.numCards), price = std::to_string(bonus.cardPrice);
  app.Get<engine::EngineAnalytics>().CustomEvent("hourly_bonus", {{"numCards", cards}, {"cardPrice", price}});
  app.Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_access_coin_store,
                                                   {{cards, price}});
}

}  // namespace

// ---- What is known

BingoCompany::BingoCompany() {
  Get<BingoService>();  // takes each message first
  auto& bus = Get<BingoBus>();
  bus.Feed(this, Users);
  bus.Feed(this, News);
  bus.Feed(this, Albums);
  // An open hand and play chips are their player's own, whoever else has played here since.
  bus.On<rules::bingo::UserLoginProfile>(this, [this](const auto& told) {
    if (std::exchange(m_player, told.profile.ID) != told.profile.ID)
      Games = {.Slot = {.Pot = Games.Slot.Pot},
               .Poker = {.Pot = Games.Poker.Pot, .Staked = Get<core::PlayerPrefService>().GetInt(StakedKey)}};
  });
  bus.Feed(this, Games);
  const auto keep = [this](const auto&) { KeepStake(); };
  bus.On<rules::bingo::UserLoginProfile>(this, keep);  // the hand may have ended unheard of
  bus.On<rules::bingo::MiniGamesPokerDealResponse>(this, keep);
  bus.On<rules::bingo::MiniGamesPokerDrawResponse>(this, keep);
  bus.On<rules::bingo::Joined>(this, [this](const auto& told) { HourlyCards = told.cardBonus; });
  bus.On<rules::bingo::CardHourlyBonusAccepted>(this, [this](const auto& told) { HourlyCards = told.cardBonusNode; });
  bus.On<rules::bingo::ServerShuttingDownStarted>(this, [this](const auto&) { m_isClosing = true; });
  bus.On<OnBingoOpened>(this, [this](const auto&) { m_isClosing = false; });
  bus.On<OnBingoChanged>(this, [this](const auto&) { Furnish(); });
  Get<core::UiBus>().On<shell::OnLanguageChanged>(this, [this, &bus](const auto&) {
    Furnish();
    bus.Send(OnCompanyChanged{});
  });
  m_feed = std::make_shared<BingoFeed>(Users);
}

void BingoCompany::KeepStake() {
  auto& kept = Get<core::PlayerPrefService>();
  if (const int64_t paid = Games.Poker.Paid(); kept.GetInt(StakedKey) != paid) kept.SetInt(StakedKey, paid);
}

bool BingoCompany::IsRoom() const {
  const auto& place = Get<BingoService>().Client.Place();
  return place.IsThere() && place.In() != Place::Lobby;
}

int BingoCompany::CardsForGems() const {
  constexpr int MAX_PURCHABLE_CARDS = 50;
  const auto& client = Get<BingoService>().Client;
  const Gems &has = client.Account().Profile.gems, &needs = client.Match().GemsForCard;
  int cards = needs.blue + needs.green + needs.red > 0 ? MAX_PURCHABLE_CARDS : 0;
  for (const int Gems::*color : {&Gems::blue, &Gems::green, &Gems::red})
    if (needs.*color > 0) cards = std::min(cards, has.*color / needs.*color);
  return std::max(0, cards);
}

std::string BingoCompany::NameOf(const std::string& user) const {
  if (const auto* here = Users.Find(user)) return shell::PlayerName(user, here->nickname);
  const auto& friends = Get<BingoService>().Client.Account().Friends;
  if (const auto one = std::ranges::find(friends, user, &rules::bingo::Friend::UserID); one != friends.end())
    return shell::PlayerName(one->Name);
  const auto told = std::ranges::find(News.All, user, [](const auto& news) { return NewsList::UserOf(news); });
  return told == News.All.end() ? std::string() : shell::PlayerName(told->userName);
}

bool BingoCompany::CanThank(const std::string& giver, int64_t price) const {
  const auto* user = Users.Find(giver);
  return user && user->connected && price == Get<BingoService>().Client.Match().CardPrice();
}

bool BingoCompany::TellClosing() const {
  if (m_isClosing) shell::Toast("SERVER_DOWN_SOON"_text, false);
  return m_isClosing;
}

void BingoCompany::Begin() {
  m_isOpen = true;
  Furnish();
}

void BingoCompany::End() {
  m_isOpen = false;
  Furnish();
}

// The room's tabs in the chat's drawer
void BingoCompany::Furnish() {
  using Ids = tables::SocialPanelChatTabIds;
  const auto& match = Get<BingoService>().Client.Match();
  const std::string room = m_isOpen && IsRoom() ? match.Room.id : std::string();
  const std::string title = shell::MobileLocalization::GetOr("ROOM_" + room, match.Room.name);
  const bool isSameRoom = std::exchange(m_room, room) == room, isSameTitle = std::exchange(m_title, title) == title;
  if (isSameRoom && (isSameTitle || room.empty())) return;
  auto& place = Get<tables::ChatPlace>();
  if (room.empty()) return place.Bring({});
  place.Bring({{Ids::ROOM_CHAT, title, m_feed},
               {Ids::PRIVATE_CHAT, {}, m_feed},
               {Ids::PLAYERS, {}, m_feed, "qrc:/rooms/bingo/company/BingoPlayers.qml"}});
}

// ---- What is seen of it

void BingoCompanion::Awake() {
  auto& company = Get<BingoCompany>();
  auto& navigation = Get<core::INavigationService>();
  On("BTN_BingoChat", [] { engine::App::Current().Get<core::UiBus>().Send(portal::OnChatStateNeedsChange{}); });
  const auto showPlayers = [this] {
    if (Get<BingoCompany>().IsRoom()) return Get<tables::ChatPlace>().Open(tables::SocialPanelChatTabIds::PLAYERS);
    shell::Toast("BINGO_PLAYERS_IN_ROOMS"_text, false);
  };
  On("BTN_Players", showPlayers);
  On("BTN_News", [&navigation] { navigation.Open<BingoNewsController>({}); });
  On("BTN_Albums", [&navigation] { navigation.Open<BingoAlbumController>({}); });
  On("BTN_Gems", [this] {
    if (!Get<BingoCompany>().IsRoom()) return shell::Toast("BINGO_GEMS_IN_ROOMS"_text, false);
    Get<core::INavigationService>().Open<GemExchangeController>({});
  });
  On("BTN_GiveCards",
     [&navigation] { navigation.Open<ChoosePeopleController>({.For = ChoosePeopleController::GiveCards}); });
  On("BTN_AskForCards",
     [&navigation] { navigation.Open<ChoosePeopleController>({.For = ChoosePeopleController::AskForCards}); });
  On("BTN_Offer", [&navigation] { navigation.Open<BingoOfferController>({}); });
  On("BTN_SmallGames", [this] { OpenSmallGames(!m_hasSmallGames); });
  OnSelect("TAB_SmallGame", [this](int game) { Set(m_smallGame, game); });
  On("BTN_CloseSmallGames", [this] {
    if (!tables::ChatController::GoesIn()) OpenSmallGames(false);  // the back key means the chat first
  });
  On("BTN_Banner", [this] {
    if (!m_shown) return;
    const Banner touched = *std::exchange(m_shown, std::nullopt);
    m_showing = ShowBanners();
    Read(touched.Reports);
    if (touched.Open) touched.Open();
  });

  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<OnBingoTutorialLeadsOn>(this, [this](const auto&) { OpenSmallGames(false); });
  bus.On<OnGameStarted>(this, [this](const auto&) { m_isPlaying = true; });
  bus.On<OnGameEnded>(this, [this](const auto&) { m_isPlaying = false; });
  bus.On<OnCompanyChanged>(this, [this](const auto&) {
    TellPrizes();  // perhaps they have been read
    Show();
  });
  bus.On<rules::bingo::Joined>(this, [this](const auto&) { AskForNews(); });
  bus.On<OnBingoLost>(this, [this](const OnBingoLost& end) {
    if (end.Why == OnBingoLost::Replaced)
      Get<engine::EngineAnalytics>().CustomEvent("already-connected",
                                                 {{"userID", Get<BingoService>().Client.Account().User.ID}});
    OpenSmallGames(false);
    m_showing.Stop();
    m_banners.clear();
    m_shown.reset();
    Set(m_banner, QVariantMap());
  });
  bus.On<rules::bingo::UserLoginProfile>(
      this, [this](const rules::bingo::UserLoginProfile& told) { m_level = told.profile.experience.level; });
  company.Feed()->OnLine.Add(this, [this](const auto&, const auto&) { Show(); });
  company.Feed()->OnChanged.Add(this, [this] { Show(); });
  Get<core::UiBus>().On<portal::OnSocialPanelChatStateChange>(this, [this](const auto& chat) {
    Set(m_isChatOut, chat.ChatVisible);
    Show();
  });
  HearGifts();
  HearAnswers();
  bus.On<rules::bingo::ListOfNotifications>(this, [this](const auto&) { TellPrizes(); });
  bus.On<rules::bingo::NewNotification>(this, [this](const auto&) { TellPrizes(); });
  company.Begin();
  Show();
}

void BingoCompanion::Destroyed() { Get<BingoCompany>().End(); }

// The list comes once; what is new is told.
void BingoCompanion::AskForNews() {
  auto& client = Get<BingoService>().Client;
  if (!Get<BingoCompany>().News.All.empty() || client.IsScripted()) return;
  client.Ask(rules::bingo::GetListNotifications{});
  client.Ask(rules::bingo::GetCollectables{});
}

// What the player's cards have won while they were elsewhere, all together, before whatever else waits.
void BingoCompanion::TellPrizes() {
  std::erase_if(m_banners, [](const Banner& one) { return !one.Reports.empty(); });
  std::vector<std::string> reports;
  int64_t chips = 0;
  for (const auto& news : Get<BingoCompany>().News.All) {
    const bool isBeingShown = m_shown && std::ranges::count(m_shown->Reports, news.notificationID);
    if (news.notificationType != "PRIZE_REPORT" || news.isRead || isBeingShown) continue;
    reports.push_back(news.notificationID);
    chips += NewsList::ChipsOf(news);
  }
  if (chips <= 0) return Read(reports);
  m_banners.push_front(
      {.kind = "prize",
       .title = "PRIZE_REPORT_TITLE"_text,
       .values = {shell::ToQuantityFormatString(chips)},
       .Reports = reports,
       .Open = [] { engine::App::Current().Get<core::INavigationService>().Open<BingoNewsController>({}); }});
  if (!m_showing.IsRunning()) m_showing = ShowBanners();
}

void BingoCompanion::Read(const std::vector<std::string>& reports) {
  if (reports.empty()) return;
  Get<BingoCompany>().News.Read(reports);
  Get<BingoService>().Client.Ask(rules::bingo::MarkNotificationAsRead{reports});
  Show();
}

void BingoCompanion::OpenSmallGames(bool areOpen) {
  areOpen ? void(m_calm.emplace()) : m_calm.reset();
  Set(m_hasSmallGames, areOpen);
}

void BingoCompanion::HearGifts() {
  auto& bus = Get<BingoBus>();
  const auto announce = [this](const char* title, const BingoGiftController::Arguments& gift) {
    Announce({.kind = "gift", .title = title, .values = {gift.Name}, .Open = [this, gift] { OpenGift(gift); }});
  };
  bus.On<rules::bingo::CardsGifted>(this, [announce](const rules::bingo::CardsGifted& gift) {
    const std::string name = engine::App::Current().Get<BingoCompany>().NameOf(gift.userID);
    announce(name.empty()    ? "BINGO_A_GIFT"_text
             : gift.isThanks ? "X_THANKS_YOU_FOR_THE_GIFT"_text
                             : "YOU_HAVE_A_GIFT_FROM_X"_text,
             {.User = gift.userID, .Name = name, .Cards = gift.numCards, .IsThanks = gift.isThanks});
  });
  bus.On<rules::bingo::ReceiveCollectable>(this, [announce](const rules::bingo::ReceiveCollectable& gift) {
    const bool isLevels = gift.userFromID.empty();
    const std::string name = engine::App::Current().Get<BingoCompany>().NameOf(gift.userFromID);
    announce(isLevels       ? "LEVEL_PRESENT"_text
             : name.empty() ? "BINGO_A_GIFT"_text
                            : "YOU_HAVE_A_GIFT_FROM_X"_text,
             {.User = gift.userFromID,
              .Name = name,
              .Thing = gift.collectableID,
              .Is = isLevels ? BingoGiftController::LevelGift : BingoGiftController::Gift});
  });
  bus.On<rules::bingo::BadgeAchieved>(this, [this](const rules::bingo::BadgeAchieved& told) {
    Announce({.kind = "badge", .title = "BADGE_UNLOCKED"_text, .values = {}, .badge = told.badgeID, .Open = {}});
  });
}

// The first gift of a new level tells of that, too.
void BingoCompanion::OpenGift(const BingoGiftController::Arguments& gift) {
  const int level = Get<BingoService>().Client.Account().User.experience.level;
  auto told = gift;
  if (told.Is == BingoGiftController::LevelGift && std::exchange(m_level, level) < level) {
    told.Is = BingoGiftController::LevelUp;
    told.Level = level;
  }
  Get<core::INavigationService>().Open<BingoGiftController>(told);
}

void BingoCompanion::HearAnswers() {
  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::GiftCardsSuccess>(this, [](const rules::bingo::GiftCardsSuccess& told) {
    if (told.isThanks && told.undeliveredUsers == 0) return shell::Toast("BINGO_THANKS_ARRIVED"_text, true);
    if (told.isThanks) return shell::Toast("BINGO_THANKS_LOST"_text, false);
    if (told.undeliveredUsers == 0) return shell::Toast("YOUR_GIFT_WAS_SUCCESSFULLY_DELIVERED"_text, true);
    if (told.deliveredUsers == 0) return shell::Toast("YOUR_GIFT_COULD_NOT_BE_DELIVERED"_text, false);
    shell::Toast("YOUR_GIFT_WAS_SEMI_SUCCESSFULLY_DELIVERED"_text, true, told.deliveredUsers, told.undeliveredUsers,
                 told.deliveredUsers + told.undeliveredUsers);
  });
  bus.On<rules::bingo::GiftCardsRejected>(this, [](const rules::bingo::GiftCardsRejected& told) {
    if (!rules::refusals::Says(told.reason, rules::refusals::TooFewChipsAtBingo))
      return shell::Toast("YOUR_GIFT_COULD_NOT_BE_DELIVERED"_text, false);
    engine::App::Current().Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  });
  bus.On<rules::bingo::ExchangeCollectableSuccess>(
      this, [](const auto&) { shell::Toast("YOUR_GIFT_WAS_SUCCESSFULLY_DELIVERED"_text, true); });
  bus.On<rules::bingo::ExchangeCollectableRejected>(
      this, [this](const rules::bingo::ExchangeCollectableRejected& told) {
        if (told.id != told.ReceiverHasMost) return shell::Toast("YOUR_GIFT_COULD_NOT_BE_DELIVERED"_text, false);
        const std::string name = Get<BingoCompany>().NameOf(told.userId);
        shell::Toast("POPUP_GIFT_NOT_DELIVERED"_text, false, name.empty() ? "?" : name,
                     shell::MobileLocalization::Get("COLLECTABLE_" + std::to_string(told.collectableId)));
      });
  bus.On<rules::bingo::CardHourlyBonusAccepted>(this, [](const auto& told) { TrackHourlyCards(told.cardBonusNode); });
  bus.On<OnGemsGained>(this, [this](const auto&) { Show(); });
  // Whoever has held no card for long is led out of the room.
  bus.On<rules::bingo::Inactivity>(this, [this](const auto&) {
    Get<BingoService>().Client.GoTo(Place::Lobby);
    shell::Ask({.title = "POPUP_INFO"_text,
                .description = "CHAT_USER_INACTIVE"_text,
                .success = "ACCEPT"_text,
                .SuccessAction = {this, [] {}}});
  });
}

// ---- What is shown

void BingoCompanion::Show() {
  const auto& company = Get<BingoCompany>();
  const auto& feed = *company.Feed();
  const auto& room = Get<BingoService>().Client.Match().Room;
  m_isInRoom = company.IsRoom();
  m_chatTitle = ForQml(shell::MobileLocalization::GetOr("ROOM_" + room.id, room.name));
  m_unreadLines = feed.With({}).Unread + feed.UnreadPrivate();
  m_chatLine.clear();
  if (const auto& lines = feed.With({}).Lines; !lines.empty()) {
    const auto& last = lines.back();
    m_chatLine = {{QStringLiteral("key"), ForQml(last.News.key)},
                  {QStringLiteral("values"), ForQml(last.News.values)},
                  {QStringLiteral("isMine"), last.chatMessageType == tables::ChatMessageType::Sent},
                  {QStringLiteral("name"), ForQml(last.userName)},
                  {QStringLiteral("text"), ForQml(shell::GetPlainText(last.messageText))}};
  }
  m_unreadNews = company.News.Unread();
  m_fullAlbums =
      int(std::ranges::count_if(company.Albums.All, [&](const auto& one) { return company.Albums.IsFull(one); }));
  m_cardsForGems = company.CardsForGems();
  if (!m_isInRoom) OpenSmallGames(false);
  Q_EMIT changed();
}

void BingoCompanion::Announce(Banner banner) {
  m_banners.push_back(std::move(banner));
  if (!m_showing.IsRunning()) m_showing = ShowBanners();
}

// In a room, one after another: each comes in, waits and fades. None lies over cards that play, or below an extra ball
// or a window, which may also come in the middle. What was won elsewhere is told at once, wherever the player is.
engine::Routine BingoCompanion::ShowBanners() {
  Set(m_banner, QVariantMap());  // the one before was touched
  while (!m_banners.empty()) {
    co_await engine::When([this] {
      if (m_banners.empty()) return true;  // read elsewhere
      const auto& client = Get<BingoService>().Client;
      const bool isReady = m_isInRoom || (client.Place().IsThere() && m_banners.front().kind == "prize");
      return isReady && !m_isCovered && !m_isPlaying && !client.Match().Extra && Get<engine::KeyFences>().LetSee(*this);
    });
    if (m_banners.empty()) break;
    m_shown = m_banners.front();
    m_banners.pop_front();
    Set(m_banner, ForQml(*m_shown));
    constexpr double Step = 0.1;
    double left = 0.5 + AUTOCLOSE_TIME;
    for (; left > 0 && !m_isPlaying; left -= Get<engine::KeyFences>().LetSee(*this) ? Step : 0)
      co_await engine::Seconds(Step);
    Set(m_banner, QVariantMap());
    if (left > 0) {  // it comes again after the match
      m_banners.push_front(*std::exchange(m_shown, std::nullopt));
      continue;
    }
    Read(m_shown->Reports);
    co_await engine::Seconds(0.5);
    m_shown.reset();
  }
}

}  // namespace bingo
