#include "bingo/rooms/entrance.h"

#include "bingo/bingo_events.h"
#include "bingo/company/bingo_company.h"
#include "bingo/rooms/full_room_controller.h"
#include "core/navigation.h"
#include "rules/refusals.h"
#include "shell/popup/question.h"
#include "shell/texts/text_table.h"

namespace bingo {

using shell::operator""_text;

void Entrance::Listen() {
  auto& bus = Get<BingoBus>();
  bus.On<OnRoomRefused>(this, [this](const OnRoomRefused& told) {
    using namespace rules::refusals;
    if (Says(told.Reason, RoomIsFull))
      Get<core::INavigationService>().Open<FullRoomController>({.Room = told.Room});
    else if (Says(told.Reason, OnlyForVips)) {
      const auto* room = Get<BingoService>().Rooms.Find(told.Room);
      Explain(room && room->scheme == "supervip" ? Entry::OnlySuperVip : Entry::OnlyVip);
    }
  });
  bus.On<rules::bingo::Joined>(this, [this](const auto&) { LookBehind(); });
}

void Entrance::GoTo(const std::string& room, const std::string& source) {
  const auto enter = [this, room, source] {
    Get<BingoService>().Client.GoTo(room);
    Get<BingoBus>().Send(OnRoomOpened{source});
  };
  auto& service = Get<BingoService>();
  if (service.Client.Place().IsThere() && service.Client.Place().In() == room) return enter();  // nothing is in the way
  if (Get<BingoCompany>().TellClosing()) return;
  const Entry entry = service.MayEnter(room);
  if (entry != Entry::Open && entry != Entry::TooFewChips) return Explain(entry);
  // The portal may know of chips that bingo's server has not told yet.
  entry == Entry::Open ? enter() : m_afterShop.Do(service.Rooms.Find(room)->priceCard, enter);
}

void Entrance::GoToBest(const std::string& source) {
  auto& client = Get<BingoService>().Client;
  if (Get<BingoCompany>().TellClosing()) return;
  if (!client.Place().Suggested().empty()) return GoTo(client.Place().Suggested(), source);
  client.GoToBest();
  Get<BingoBus>().Send(OnRoomOpened{source});
}

void Entrance::Explain(Entry reason) {
  const char* text = reason == Entry::Closed         ? "BINGO_ROOM_CLOSED"_text
                     : reason == Entry::OnlySuperVip ? "BINGO_ONLY_SUPERVIP"_text
                                                     : "BINGO_ONLY_VIP"_text;
  shell::Ask(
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
