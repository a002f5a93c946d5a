#include "engine/packed.h"
#include "localportal/klavion/daily_bonus.h"
#include "localportal/klavion/gifts.h"
#include "localportal/klavion/global_jackpots.h"
#include "localportal/klavion/klavion.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "localportal/klavion/missions.h"
#include "localportal/klavion/notices.h"
#include "localportal/klavion/slots.h"
#include "localportal/klavion/timer.h"
#include "localportal/klavion/web_slots.h"
#include "localportal/store/payments.h"

namespace localportal {
namespace {

using Json = Klavion::Json;

constexpr int64_t SecondsOfWeek = 7 * 24 * 3600;

// The texts of machines, by GameId; -1 is for all. A player reads them in their language.
Json Texts(const std::string& locale) {
  static const Json all = Json::parse(engine::Packed::Read("klavion/texts.json").Data);
  const std::string language = locale.substr(0, 2);
  Json told = Json::array();
  for (const auto& [machine, texts] : all.items())
    for (const auto& [key, text] : texts.items())
      told.push_back({{"TextId", key},
                      {"MachineId", std::stoi(machine)},
                      {"Text", text.contains(language) ? text[language] : text["es"]}});
  return {{"ResultCode", 0}, {"Strings", told}};
}

Json Configuration() {
  Json locales = Json::array();
  for (const auto& [name, code] :
       {std::pair("English", "en-US"), std::pair("Español", "es-ES"), std::pair("Italiano", "it-IT"),
        std::pair("Français", "fr-FR"), std::pair("Português", "pt-PT"), std::pair("Deutsch", "de-DE")})
    locales.push_back({{"LocaleName", name}, {"ISOCode", code}});
  Json stars = Json::array();
  for (const auto& star : SlotsLevels::AllStars)
    stars.push_back({{"LevelName", std::to_string(stars.size() + 1)},
                     {"LevelOrdinal", stars.size() + 1},
                     {"LevelMultiplier", star.Multiplier}});
  return {{"ResultCode", 0},
          {"AllowedLineBets", Slots::LineBets},
          {"XPFactor", 1},
          {"CurrentSystemVersion", "1"},
          {"SupportedLocales", locales},
          {"VIPLevels", stars}};
}

Json Done() { return {{"ResultCode", 0}}; }

// What the platform tells of its machines and of the player.
struct Welcome {
  SlotsLevels& Levels;
  SlotsTimer& Timer;
  SlotsDailyBonus& Daily;
  SlotsMissions& Missions;
  GlobalJackpots& Jackpots;
  SlotsNotices& Notices;
  WebSlots& Others;
  Payments& Sales;
  std::map<int64_t, std::string>& Locales;

  Json Stars(const Account& who) const {
    const auto stars = Levels.StarsOf(who.Id);
    return {{"ResultCode", 0},
            {"CurrentLevelOrdinal", stars.Number},
            {"NextLevelOrdinal", stars.Number + (stars.Next > 0)},
            {"NextLevelRequiredLP", stars.Next},
            {"CurrentLoyaltyPoints", stars.Points}};
  }
  Json News() const {
    Json news = Json::array();
    for (const auto& notice : Notices.Listed) {
      news.push_back({{"Name", notice.Name}, {"BackgroundURL", notice.Picture}, {"MinutesToShow", -1}});
      news.back().update(notice.More);
    }
    return {{"ResultCode", 0}, {"UserNotifications", news}};
  }

  // Null if there is none.
  Json ChestOf(const Account& who) const {
    const auto& chest = Notices.PersonalJackpot;
    if (!chest) return nullptr;
    const auto pack = Sales.Find(chest->Pack);
    return {{"PersonalJackpotAmount", pack && Sales.HasBoughtToday(who.Id, *pack) ? 0 : chest->Chips},
            {"MaxAmount", chest->Most},
            {"JackpotPaymentItemData", {{"PaymentCode", chest->Pack}}}};
  }

  Json Lobby(const Account& who) const {
    const int64_t level = Levels.Of(who.Id).Number;
    Json games = Json::array(), small = Json::array();
    std::vector<int> open;
    std::map<int, const SlotMachine*> inOrder;  // as they have come to the portal
    for (const auto& [_, machine] : SlotMachine::All()) inOrder[machine.GameId] = &machine;
    for (const auto& [_, known] : inOrder) {
      const auto& machine = *known;
      if (level >= machine.OpenOnLevel) open.push_back(machine.Id);
      games.push_back({{"ID", machine.Id},
                       {"Name", machine.Name},
                       {"IsOpen", level >= machine.OpenOnLevel},
                       {"Ordinal", games.size() + 1},
                       {"OpenOnLevel", machine.OpenOnLevel},
                       {"GameId", machine.GameId},
                       {"AvailableForFSGifts", true},
                       {"Type", 1}});
      small.push_back(
          {{{"Name", machine.Name}, {"GameId", machine.GameId}, {"Id", machine.Id}, {"Ordinal", small.size() + 1}}});
    }
    for (const auto* machine : SlotsMissions::Machines())
      games.push_back({{"ID", machine->IdInMissions()},
                       {"Name", machine->Name},
                       {"IsOpen", true},
                       {"Ordinal", games.size() + 1},
                       {"GameId", machine->GameId},
                       {"Type", 1}});
    for (const auto& game : Others.Listed) {
      if (!game.Only.empty() && game.Only != who.Username) continue;
      games.push_back({{"ID", game.Id},
                       {"Name", game.Name},
                       {"IsOpen", true},
                       {"Ordinal", games.size() + 1},
                       {"GameId", game.GameId},
                       {"Type", 1},
                       {"KalambaMobileLaunchUrl", game.Address}});
    }
    return {{"ResultCode", 0},
            {"Games", games},
            {"MiniGames", small},
            {"EventSets", {Missions.Tell(who)}},
            {"GlobalJackpots", Jackpots.Tell(who)},
            {"PersonalJackpot", ChestOf(who)},
            {"SecondsBetweenJackpotUpdate", 10},
            {"IsGiftsEnabled", true},
            {"IsTimerBonusEnabled", true},
            {"IsLeaderBoardEnabled", true},
            {"AllowedLineBets", Slots::LineBets},
            {"FeaturedGames",
             {{{"BrandGameId", open[size_t(Database::Now() / SecondsOfWeek) % open.size()]},  // another each week
               {"SecondsRemaining", SecondsOfWeek - Database::Now() % SecondsOfWeek},
               {"DisplayTimer", true},
               {"Ordinal", 1},
               {"IsOpen", true}}}}};
  }

  Json UserInfo(const Account& who) const {
    const auto level = Levels.Of(who.Id);
    const Json chest = ChestOf(who);
    return {{"ResultCode", 0},
            {"ResultSubCode", 0},
            {"CurrentBalance", double(who.Chips)},
            {"CurrentXP", level.Experience},
            {"NextXP", level.Next},
            {"CurrentLevelXpRequirement", 0},
            {"CurrentPersonalJackpotAmount", chest.is_null() ? Json(0) : chest["PersonalJackpotAmount"]},
            {"NextLevelUpBonusAmount", SlotsLevels::BonusOf(level.Number + 1)},
            {"SecondsRemainingToCollectTimerBonus", Timer.SecondsLeft(who.Id)},
            {"DailyBonusData", Daily.Tell(who.Id)},
            {"TimerBonusAmount", Levels.TimerBonusOf(who.Id)},
            {"vipInfo", {{"CurrentLevelOrdinal", Levels.StarsOf(who.Id).Number}}},
            {"CurrentLevelName", std::to_string(level.Number)},
            {"UserFirstName", who.Username},
            {"PublicId", who.IdText()},
            {"PublicUserId", who.IdText()},
            {"MaxLineBetAmount", Slots::LineBets.back()},
            {"CurrentLocale", LocaleOf(who)}};
  }

  std::string LocaleOf(const Account& who) const {
    const auto chosen = Locales.find(who.Id);
    return chosen == Locales.end() ? who.Language + "-" : chosen->second;
  }
};

// As long as the portal runs.
struct ChosenLocales {
  explicit ChosenLocales(Portal&) {}
  std::map<int64_t, std::string> ByAccount;
};

const Serves welcome([](Portal& portal) {
  auto& platform = portal.Get<Klavion>();
  auto& locales = portal.Get<ChosenLocales>().ByAccount;
  const Welcome tells{portal.Get<SlotsLevels>(),   portal.Get<SlotsTimer>(),     portal.Get<SlotsDailyBonus>(),
                      portal.Get<SlotsMissions>(), portal.Get<GlobalJackpots>(), portal.Get<SlotsNotices>(),
                      portal.Get<WebSlots>(),      portal.Get<Payments>(),       locales};
  const auto on = [&platform](const std::string& path, auto answer) {
    platform.On(path, [answer](const Account& who, const Klavion::Form& form) -> Json {
      if constexpr (std::invocable<decltype(answer), const Account&>)
        return answer(who);
      else
        return answer(who, form);
    });
  };
  on("/SlotServer/GetLobby/", [tells](const Account& who) { return tells.Lobby(who); });
  on("/Account/GetBrandUserInfo/", [tells](const Account& who) { return tells.UserInfo(who); });
  on("/Account/GetBrandUserVIPInfo/", [tells](const Account& who) { return tells.Stars(who); });
  on("/Config/GetConfiguration/", [](const Account&) { return Configuration(); });
  on("/Localization/GetLocaleTexts/", [tells](const Account& who) { return Texts(tells.LocaleOf(who)); });
  on("/Account/ChangeBrandUserLocale/", [&locales](const Account& who, const Klavion::Form& form) {
    locales[who.Id] = form["locale"];
    return Done();
  });
  on("/SlotServer/GetBrandUserLoginInformation/",
     [&portal, &locales, tells](const Account& who, const Klavion::Form& form) {
       locales[who.Id] = form["locale"];
       Json told = Done();
       told["Configresult"] = Configuration();
       told["resultLocales"] = Texts(form["locale"]);
       told["UserInfo"] = tells.UserInfo(who);
       told["UserVipInfo"] = tells.Stars(who);
       told["ActiveGifts"] = portal.Get<SlotsGifts>().Tell(who);
       told["LobbyData"] = tells.Lobby(who);
       told["JackpotResponse"] = {{"jackpots", tells.Jackpots.Tell(who)}};
       told["UserNotifications"] = tells.News();
       return told;
     });
  on("/UserNotifications/GetUserNotificationInfo/", [tells](const Account&) { return tells.News(); });
  for (const char* path :
       {"/Account/CloseGame/", "/Account/UpdateClientLoadTime/", "/UserNotifications/ReportNotifications/"})
    on(path, [](const Account&) { return Done(); });
  // What nobody sells, gives or knows here.
  for (const char* path : {"/SlotServer/BuyFreeSpins/", "/SlotServer/BuyInGameFreeSpins/",
                           "/Mobile/MobilePayments/UpdateBalance/", "/Coupon/GenerateCoupon/", "/Coupon/GetCouponData/",
                           "/Incentives/ClaimBonus/", "/MobileSlots/login/MergeGuestAndFacebookAccounts"})
    on(path, [](const Account&) { return Klavion::Refuse(Klavion::NotPossible); });
});

}  // namespace
}  // namespace localportal
