#include "engine/packed.h"
#include "localportal/klavion/gifts.h"
#include "localportal/klavion/klavion.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "localportal/klavion/slots.h"
#include "localportal/klavion/web_slots.h"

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
  return {{"ResultCode", 0},
          {"AllowedLineBets", Slots::LineBets},
          {"XPFactor", 1},
          {"CurrentSystemVersion", "1"},
          {"SupportedLocales", locales}};
}

Json Done() { return {{"ResultCode", 0}}; }
Json Vip() { return {{"ResultCode", 0}, {"CurrentLevelOrdinal", 0}, {"NextLevelOrdinal", 1}}; }

// What the platform tells of its machines and of the player.
struct Welcome {
  SlotsLevels& Levels;
  WebSlots& Others;
  std::map<int64_t, std::string>& Locales;

  Json Lobby(const Account& who) const {
    const int64_t level = Levels.Of(who.Id).Number;
    Json games = Json::array(), small = Json::array();
    std::map<int, const SlotMachine*> inOrder;  // as they have come to the portal
    for (const auto& [_, machine] : SlotMachine::All()) inOrder[machine.GameId] = &machine;
    for (const auto& [_, known] : inOrder) {
      const auto& machine = *known;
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
    for (const auto& game : Others.Listed)
      games.push_back({{"ID", game.Id},
                       {"Name", game.Name},
                       {"IsOpen", true},
                       {"Ordinal", games.size() + 1},
                       {"GameId", game.GameId},
                       {"Type", 1},
                       {"KalambaMobileLaunchUrl", game.Address}});
    return {{"ResultCode", 0},
            {"Games", games},
            {"MiniGames", small},
            {"AllowedLineBets", Slots::LineBets},
            {"FeaturedGames",
             {{{"BrandGameId", games[0]["ID"]},
               {"SecondsRemaining", SecondsOfWeek - Database::Now() % SecondsOfWeek},
               {"DisplayTimer", true},
               {"Ordinal", 1},
               {"IsOpen", true}}}}};
  }

  Json UserInfo(const Account& who) const {
    const auto level = Levels.Of(who.Id);
    return {{"ResultCode", 0},
            {"ResultSubCode", 0},
            {"CurrentBalance", std::to_string(who.Chips)},
            {"CurrentXP", level.Experience},
            {"NextXP", level.Next},
            {"CurrentLevelXpRequirement", 0},
            {"SecondsRemainingToCollectTimerBonus", -1},  // there is none yet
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
  const Welcome tells{portal.Get<SlotsLevels>(), portal.Get<WebSlots>(), locales};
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
  on("/Account/GetBrandUserVIPInfo/", [](const Account&) { return Vip(); });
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
       told["UserVipInfo"] = Vip();
       told["ActiveGifts"] = portal.Get<SlotsGifts>().Tell(who);
       told["LobbyData"] = tells.Lobby(who);
       told["UserNotifications"] = {{"UserNotifications", Json::array()}};
       return told;
     });
  on("/UserNotifications/GetUserNotificationInfo/", [](const Account&) {
    Json told = Done();
    told["UserNotifications"] = Json::array();
    return told;
  });
  for (const char* path :
       {"/Account/CloseGame/", "/Account/UpdateClientLoadTime/", "/UserNotifications/ReportNotifications/"})
    on(path, [](const Account&) { return Done(); });
  // What nobody sells, gives or knows here.
  for (const char* path : {"/SlotServer/BuyFreeSpins/", "/SlotServer/BuyInGameFreeSpins/", "/SlotServer/PlayEventItem/",
                           "/Mobile/MobilePayments/UpdateBalance/", "/Coupon/GenerateCoupon/", "/Coupon/GetCouponData/",
                           "/Coupon/RedeemCoupon/", "/Incentives/ClaimBonus/", "/Incentives/ProcessDailyBonus/",
                           "/MobileSlots/login/MergeGuestAndFacebookAccounts"})
    on(path, [](const Account&) { return Klavion::Refuse(Klavion::NotPossible); });
});

}  // namespace
}  // namespace localportal
