#include "bingo/rooms/entrance.h"

#include "bingo/bingo_events.h"
#include "bingo/company/bingo_company.h"
#include "bingo/rooms/full_room_controller.h"
#include "core/navigation.h"
#include "shell/texts/text_table.h"
#include "tables/popups/in_game_popup_controller.h"

namespace bingo {

using shell::operator""_text;

void Entrance::Listen() {
  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::Rejected>(this, [this](const rules::bingo::Rejected& told) {
    const auto says = [&](const char* words) { return told.reason.find(words) != std::string::npos; };
    if (says("is full"))
      Get<core::INavigationService>().Open<FullRoomController>("FullRoomScene", {.Room = told.id});
    else if (says("User needs to"))
      Explain(Entry::OnlyVip);
  });
  bus.On<rules::bingo::Joined>(this, [this](const auto&) { LookBehind(); });
}

void Entrance::GoTo(const std::string& room, const std::string& source) {
  if (Get<BingoCompany>().TellClosing()) return;
  auto& service = Get<BingoService>();
  const Entry entry = service.MayEnter(room);
  if (entry == Entry::TooFewChips)
    return m_afterShop.Do(service.Rooms.Find(room)->priceCard, [this, room, source] { GoTo(room, source); });
  if (entry != Entry::Open) return Explain(entry);
  service.Client.GoTo(room);
  Get<BingoBus>().Send(OnRoomOpened{source});
}

void Entrance::GoToBest(const std::string& source) {
  auto& client = Get<BingoService>().Client;
  if (!client.Place().Suggested().empty()) return GoTo(client.Place().Suggested(), source);
  client.GoToBest();
  Get<BingoBus>().Send(OnRoomOpened{source});
}

void Entrance::Explain(Entry reason) {
  const char* text = reason == Entry::Closed         ? "BINGO_ROOM_CLOSED"_text
                     : reason == Entry::OnlySuperVip ? "BINGO_ONLY_SUPERVIP"_text
                                                     : "BINGO_ONLY_VIP"_text;
  Get<core::INavigationService>().Open<tables::InGamePopupController>(
      tables::InGamePopupController::SceneName,
      {.title = "HUD_ROOMS"_text, .description = text, .success = "ACCEPT"_text, .SuccessAction = {this, [] {}}});
}

// The server chose a room that is not for this player. Whoever names one may have spent their last chips there.
void Entrance::LookBehind() {
  auto& service = Get<BingoService>();
  const auto& place = service.Client.Place();
  if (!place.IsThere() || !place.IsChosen() || place.In() == Place::Lobby) return;
  const Entry entry = service.MayEnter(place.In());
  if (entry == Entry::Open) return;
  const std::string room = place.In();
  service.Client.GoTo(Place::Lobby);
  if (entry == Entry::TooFewChips)
    m_afterShop.Do(service.Rooms.Find(room)->priceCard, [this, room] { Get<BingoService>().Client.GoTo(room); });
  else
    Explain(entry);
}

}  // namespace bingo
