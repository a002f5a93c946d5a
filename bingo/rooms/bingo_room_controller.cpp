#include "bingo/rooms/bingo_room_controller.h"

#include <algorithm>
#include <cmath>

#include "bingo/bingo_events.h"
#include "bingo/company/bingo_company.h"
#include "bingo/company/hourly_cards_controller.h"
#include "bingo/match/match_events.h"
#include "bingo/names.h"
#include "bingo/settings/bingo_settings_controller.h"
#include "bingo/shop/card_order_controller.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/key_fence.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/toolkit/player/player_name.h"

namespace bingo {

using shell::operator""_text;

constexpr double SecondsOfMenu = 5, SecondsOfGain = 3, SecondsOfFirstGem = 10;
constexpr const char* FirstGemKey = "BingoFirstGem";  // the player has been told what gems are for

void BingoRoomController::Awake() {
  On("BTN_HourlyCards", [this] {
    if (m_freePrice > 0) return shell::Toast("TO_COLLECT_YOUR_CARDS"_text, false, m_freePrice);
    Get<core::INavigationService>().Open<HourlyCardsController>({});
  });
  On("BTN_Order", [this] { Get<core::INavigationService>().Open<CardOrderController>({}); });
  On("BTN_BingoSettings", [this] {
    Set(m_isMenuOpen, false);
    Get<core::INavigationService>().Open<BingoSettingsController>({});
  });
  On("BTN_More", [this] {
    Set(m_isMenuOpen, !m_isMenuOpen);
    m_folding = Fold();
  });
  On("BTN_BesideMore", [this] { Set(m_isMenuOpen, false); });
  for (const char* way : {"BTN_News", "BTN_Albums", "BTN_Gems", "BTN_GiveCards", "BTN_AskForCards", "BTN_Offer",
                          "BTN_SmallGames", "BTN_Rooms"})
    On(way, [this] { Set(m_isMenuOpen, false); });

  On("BTN_Gems", [this] { Set(m_hasFirstGem, false); });

  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::Joined>(this, [this](const auto&) {
    m_break = 0;
    Set(m_isMenuOpen, false);
  });
  bus.On<rules::bingo::NextMatchStatusUpdated>(
      this, [this](const auto& told) { m_break = std::max(m_break, double(told.remainingTime)); });
  bus.On<OnPointsGained>(this, [this](const OnPointsGained& star) { m_showingGain = ShowGain(star.points); });
  bus.On<OnGemsGained>(this, [this](const auto&) {
    Show();
    auto& told = Get<core::PlayerPrefService>();
    if (!told.IsComplete() || told.GetBool(FirstGemKey) || Get<BingoService>().Client.IsScripted()) return;
    if (m_isBarSeen && !m_tellingOfGems.IsRunning()) m_tellingOfGems = TellOfGems();
  });
  bus.On<rules::bingo::CardHourlyBonusPriceRejected>(
      this, [this](const rules::bingo::CardHourlyBonusPriceRejected& told) {
        shell::Toast("TO_COLLECT_YOUR_CARDS"_text, false, told.priceRequiredRoom);
      });
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  Tick();
}

engine::Routine BingoRoomController::Tick() {
  while (true) {
    ShowTime();
    co_await engine::RealSeconds(0.25);
  }
}

// What else there is covers my cards: there it goes by itself after a while in which nobody points at it, and no popup
// lies over it.
engine::Routine BingoRoomController::Fold() {
  constexpr double Step = 0.25;
  for (double left = SecondsOfMenu; left > 0 && m_isMenuOpen;) {
    co_await engine::Seconds(Step);
    const Match& match = Get<BingoService>().Client.Match();
    const bool isPlaying = match.IsRunning() && !match.Cards.empty();
    if (isPlaying && !m_isMenuPointed && Get<engine::KeyFences>().LetSee(*this)) left -= Step;
  }
  Set(m_isMenuOpen, false);
}

engine::Routine BingoRoomController::ShowGain(int points) {
  m_gained += points;
  Show();
  co_await engine::Seconds(SecondsOfGain);
  Set(m_gained, 0);
}

// Whoever covers it before its time is over hears of it again with another gem.
engine::Routine BingoRoomController::TellOfGems() {
  Set(m_hasFirstGem, true);
  const double end = engine::Loop::Current().RealTime() + SecondsOfFirstGem;
  co_await engine::When([this, end] { return !m_isBarSeen || engine::Loop::Current().RealTime() >= end; },
                        engine::Phase::Routines, end);
  if (m_isBarSeen) Get<core::PlayerPrefService>().SetBool(FirstGemKey, true);
  Set(m_hasFirstGem, false);
}

void BingoRoomController::Show() {
  const auto& client = Get<BingoService>().Client;
  const Match& match = client.Match();
  if (!client.Place().IsThere() || client.Place().In() == Place::Lobby) return;  // keeps its look on the way out
  const auto& room = match.Room;
  const std::string title = "ROOM_" + room.id;
  m_kind = QString::fromStdString(room.config.Scheme);
  m_title = shell::MobileLocalization::Get(title).empty() ? QString() : QString::fromStdString(title);
  m_name = QString::fromStdString(room.config.Name.empty() ? room.name : room.config.Name);
  m_picture =
      QString::fromStdString(RoomPictureOf(room.config.Scheme, m_name.toStdString(), room.config.BackGroundImageID));
  m_players = match.Players();
  m_cards = match.IsRunning() && !match.Cards.empty() ? int(match.Cards.size()) : match.Shop.Bought;
  m_isCalling = match.IsRunning();
  m_orderedCards = match.Shop.Running.Cards;
  m_orderedMatches = match.Shop.Running.Matches;
  m_isCollecting = client.IsAsking<rules::bingo::CardHourlyBonusRequest>();

  const Account& account = client.Account();
  const auto& gems = account.Profile.gems;
  m_gems = gems.blue + gems.green + gems.red;
  m_isTaught = client.IsScripted();
  if (m_level > 0 && account.User.experience.level > m_level) {
    if (!m_rising.IsRunning()) m_rising = RiseALevel();
  } else if (!m_rising.IsRunning()) {
    ShowLevel();
  }
  ShowPeople();
  ShowTime();
  Q_EMIT changed();
}

void BingoRoomController::ShowLevel() {
  const Account& account = Get<BingoService>().Client.Account();
  m_level = account.User.experience.level;
  m_progress = account.Progress();
  m_gifts = account.User.experience.numRewards;
}

// The bar runs to its end, and begins anew.
engine::Routine BingoRoomController::RiseALevel() {
  Set(m_progress, 1.0);
  co_await engine::Seconds(0.6);
  Set(m_slides, false);
  Set(m_progress, 0.0);
  Set(m_slides, true);
  ShowLevel();
  Q_EMIT changed();
}

void BingoRoomController::ShowPeople() {
  const auto& service = Get<BingoService>();
  const auto& account = service.Client.Account();
  m_me = shell::ForQml(Face{account.User.ID, shell::PlayerName(account.User.ID, account.User.alias),
                            PictureOf(account.User.avatars, account.User.ID, "bust")});
  m_faces.clear();
  int shown = 0;
  // Where none of those is left that one can meet, others fill the row who only play here.
  const auto& places = service.People.Places;
  auto other = service.Client.Match().People.begin();
  const auto end = service.Client.Match().People.end();
  const auto isShown = [&](const rules::bingo::Player& who) {
    return who.id == account.User.ID || std::ranges::count(places, who.id, &rules::bingo::ChatUser::userID) > 0;
  };
  for (size_t i = 0; i < Faces; ++i) {
    Face face;
    if (i < places.size() && !places[i].userID.empty()) {
      const auto& who = places[i];
      face = {who.userID, shell::PlayerName(who.nickname), PictureOf(who.avatar, who.userID, "bust"),
              std::ranges::count(account.Friends, who.userID, &rules::bingo::Friend::UserID) > 0, true};
    } else if (other = std::find_if_not(other, end, isShown); other != end) {
      face = {other->id, shell::PlayerName(other->name), PictureOf(other->avatar, other->id, "bust")};
      ++other;
    }
    shown += !face.name.empty();
    m_faces.append(shell::ForQml(face));
  }
  m_others = std::max(0, m_players - 1 - shown);
}

void BingoRoomController::ShowTime() {
  const auto& client = Get<BingoService>().Client;
  const double left = client.UntilMatch(), free = client.UntilFreeCards();
  const bool isOpenEnded = client.IsScripted() && left <= 0;  // a lesson waits for the player
  Set(m_seconds, m_break > 0 && !client.Match().IsRunning() && !isOpenEnded ? int(std::ceil(left)) : -1);
  Set(m_share, m_break > 0 ? std::round(left / m_break * 200) / 200 : 1.0);
  const auto& hourly = Get<BingoCompany>().HourlyCards;
  const bool isHere = hourly.collectable || hourly.cardPrice >= client.Match().CardPrice();
  Set(m_freePrice, free <= 0 && !isHere ? qlonglong(hourly.cardPrice) : 0);
  Set(m_isFreeReady, free <= 0 && isHere);
  const int seconds = int(std::ceil(free));
  const auto two = [](int number) { return QStringLiteral("%1").arg(number, 2, 10, QLatin1Char('0')); };
  const QString clock = two(seconds / 60 % 60) + QLatin1Char(':') + two(seconds % 60);
  Set(m_freeIn, seconds >= 3600 ? two(seconds / 3600 % 24) + QLatin1Char(':') + clock : clock);
}

}  // namespace bingo
