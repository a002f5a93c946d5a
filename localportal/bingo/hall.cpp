#include "localportal/bingo/hall.h"

#include <algorithm>

namespace localportal {

using namespace rules::bingo;

BingoHall::BingoHall(Portal& portal) : m_portal(portal), m_bank(portal.Get<BingoBank>()) {
  rules::Chance printer(90);
  for (int i = 0; i < 200; ++i) m_strips.push_back(Strip(printer));
  for (const BingoRoom::Kind& kind : {BingoRoom::Kind{"201", "Fuente", "normal", 50},
                                      {"202", "Plaza", "normal", 100},
                                      {"203", "Tren", "express", 100},
                                      {"204", "Rayo", "turbo", 200}})
    m_rooms.push_back(std::make_unique<BingoRoom>(portal, *this, kind));

  m_reader.On<TakeSessionRequest>([this](Guest& who, const auto& request) { SignIn(who, request); });
  m_reader.On<LoginUserRequest>([this](Guest& who, const auto&) {
    Tell(who.Player, LoginResponse{});
    Tell(who.Player, MoneyUpdate{.totalReward = m_portal.Get<Accounts>().Find(who.Player)->Chips});
  });
  m_reader.On<Join>([this](Guest& who, const Join& request) { Enter(who, request.id); });
  // Whoever comes back goes first where their cards play.
  m_reader.On<QuickJoin>([this](Guest& who, const QuickJoin&) {
    const auto room = std::ranges::find_if(m_rooms, [&](const auto& one) { return one->HasCardsOf(who.Player); });
    Enter(who, (room == m_rooms.end() ? m_rooms.front() : *room)->Is().Id);
  });
  m_reader.On<Leave>([this](Guest& who, const Leave& request) {
    if (who.Room != request.id) return Tell(who.Player, Rejected{request.id, "you are not there"});
    if (auto* room = Find(std::exchange(who.Room, {}))) room->Go(who.Player);
    Tell(who.Player, Left{request.id});
  });
  m_reader.On<PurchasePack>([this](Guest& who, const PurchasePack& request) {
    if (auto* room = Find(who.Room)) room->Buy(who.Player, request.id);
  });
}

BingoRoom* BingoHall::Find(const std::string& room) {
  const auto found = std::ranges::find(m_rooms, room, [](const auto& one) { return one->Is().Id; });
  return found == m_rooms.end() ? nullptr : found->get();
}

BingoHall::Guest* BingoHall::Of(int64_t player) {
  const auto found = std::ranges::find(m_guests, player, [](const auto& guest) { return guest->Player; });
  return found == m_guests.end() ? nullptr : found->get();
}

void BingoHall::Heard(const SocketLine& line, const std::string& frame) {
  auto found = std::ranges::find(m_guests, line, [](const auto& guest) { return guest->Line; });
  if (found == m_guests.end()) {
    m_guests.push_back(std::make_shared<Guest>(line));
    found = m_guests.end() - 1;
  }
  const auto guest = *found;  // stays until the answer is finished, even if the line breaks under it
  m_reader.Read(frame, *guest);
}

void BingoHall::Gone(const SocketLine& line) {
  const auto found = std::ranges::find(m_guests, line, [](const auto& guest) { return guest->Line; });
  if (found == m_guests.end()) return;
  const auto guest = std::move(*found);
  m_guests.erase(found);
  if (auto* room = Find(guest->Room)) room->Go(guest->Player);
}

void BingoHall::SignIn(Guest& guest, const TakeSessionRequest& request) {
  const auto account = m_portal.Get<Accounts>().Of({Path, {{"authorization", request.id}}});
  if (!account || account->IdText() != request.clientUUID) return guest.Line.Close(1008, "sign in first");
  if (Guest* older = Of(account->Id); older && older != &guest) {
    const SocketLine line = older->Line;
    line.Send(ToFrame(Rejected{{}, "Already connected"}));
    Gone(line);
    line.Close();
  }
  guest.Player = account->Id;
  Tell(guest.Player, UserLoginProfile{{account->IdText(), account->Username, {"chips", account->Chips}}});
  Tell(guest.Player, GameLoginProfile{});
  Tell(guest.Player, BingoLoginProfile{});
}

void BingoHall::Enter(Guest& guest, const std::string& id) {
  const int64_t player = guest.Player;
  auto* room = Find(id);
  if (!guest.Room.empty() || (!room && id != Lobby)) return Tell(player, Rejected{id, "not from here"});
  if (room && FullRooms > 0 && FullRooms-- > 0) return Tell(player, Rejected{id, "the room is full"});
  guest.Room = id;
  if (room)
    room->Come(player);
  else
    Tell(player, Joined{id, {id, "Lobby", {}}});
}

void BingoHall::Send(int64_t player, const std::string& frame) {
  const Guest* guest = Of(player);
  if (!guest) return;
  const SocketLine line = guest->Line;  // the guest goes with it
  if (CutBefore > 0 && --CutBefore == 0)
    line.Cut();
  else
    line.Send(frame);
}

std::string BingoHall::NextMatchId(const BingoRoom& room) const {
  return NameOf(room, room.Played() + (room.IsPlaying() ? 1 : 0));
}

const Serves bingo([](Portal& portal) {
  portal.Get<BingoBank>();  // gives back what is owed, before anybody looks at their chips
  portal.Get<WebSockets>().On(
      BingoHall::Path,
      {.OnText = [&portal](SocketLine line, const std::string& text) { portal.Get<BingoHall>().Heard(line, text); },
       .OnClose =
           [&portal, life = portal.LifeOf()](SocketLine line) {
             if (!life.Ended()) portal.Get<BingoHall>().Gone(line);
           }});
});

}  // namespace localportal
