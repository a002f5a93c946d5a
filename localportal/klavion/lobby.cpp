#include "localportal/klavion/klavion.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "localportal/klavion/slots.h"

namespace localportal {
namespace {

using Json = Klavion::Json;

// What the platform tells of its machines and of the player.
struct Welcome {
  SlotsLevels& Levels;

  Json Lobby(const Account& who) const {
    const int64_t level = Levels.Of(who.Id).Number;
    Json games = Json::array(), small = Json::array();
    for (const auto& [id, machine] : SlotMachine::All()) {
      games.push_back({{"ID", id},
                       {"Name", machine.Name},
                       {"IsOpen", level >= machine.OpenOnLevel},
                       {"Ordinal", games.size() + 1},
                       {"OpenOnLevel", machine.OpenOnLevel},
                       {"GameId", machine.GameId},
                       {"AvailableForFSGifts", true},
                       {"Type", 1}});
      small.push_back(
          {{{"Name", machine.Name}, {"GameId", machine.GameId}, {"Id", id}, {"Ordinal", small.size() + 1}}});
    }
    return {{"ResultCode", 0},
            {"Games", games},
            {"MiniGames", small},
            {"AllowedLineBets", Slots::LineBets},
            {"FeaturedGames", {{{"BrandGameId", games[0]["ID"]}, {"Ordinal", 1}, {"IsOpen", true}}}}};
  }

  Json UserInfo(const Account& who) const {
    const auto level = Levels.Of(who.Id);
    return {{"ResultCode", 0},
            {"ResultSubCode", 0},
            {"CurrentBalance", std::to_string(who.Chips)},
            {"CurrentXP", level.Experience},
            {"NextXP", level.Next},
            {"CurrentLevelXpRequirement", 0},
            {"CurrentLevelName", std::to_string(level.Number)},
            {"UserFirstName", who.Username},
            {"PublicId", who.IdText()},
            {"PublicUserId", who.IdText()},
            {"CurrentLocale", "es-ES"}};
  }
};

const Serves welcome([](Portal& portal) {
  auto& platform = portal.Get<Klavion>();
  const Welcome tells{portal.Get<SlotsLevels>()};
  platform.On("/SlotServer/GetLobby/", [tells](const Account& who, const auto&) { return tells.Lobby(who); });
  platform.On("/Account/GetBrandUserInfo/", [tells](const Account& who, const auto&) { return tells.UserInfo(who); });
});

}  // namespace
}  // namespace localportal
