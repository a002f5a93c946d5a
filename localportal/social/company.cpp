/*
 * Lets the residents act as company: they befriend newcomers, answer requests and letters, call
 * players to tables and talk in rooms. Part of this answers events hooked up in the constructor;
 * the rest comes from Live, a loop that looks at online players and joined channels every 30 to 90
 * seconds. Reactions mostly run as routines that wait a random while and then check again whether
 * they still fit. Begin runs at each waking, picks up what was left unanswered and starts the loop
 * once. What has been sent to a player is remembered, so that nobody is pestered.
 */
#include "localportal/social/company.h"

#include "localportal/liveops/content.h"
#include "localportal/people/sayings.h"
#include "localportal/social/companions.h"
#include "localportal/social/friendships.h"
#include "localportal/social/letters.h"
#include "localportal/social/presence.h"
#include "localportal/tables/hosts.h"
#include "localportal/tables/tables.h"
#include "rules/chat_channel.h"

namespace localportal {

using engine::RealSeconds;

namespace {
constexpr size_t MostRequests = 3;  // that wait for a player at a time
constexpr size_t FewInRoom = 3;     // fewer than these are no company
// Real seconds for each player: 20 minutes and 10 minutes.
constexpr double BetweenRequests = 1200, BetweenInvitations = 600;

// There they greet as they sit down, and have cards to look at.
bool IsTable(const std::string& channel) { return !rules::TableOfChannel(channel).empty(); }
}  // namespace

Company::Company(Portal& portal)
    : m_portal(portal),
      m_accounts(portal.Get<Accounts>()),
      m_residents(portal.Get<Residents>()),
      m_friendships(portal.Get<Friendships>()),
      m_letters(portal.Get<Letters>()),
      m_presence(portal.Get<Presence>()),
      m_companions(portal.Get<Companions>()),
      m_channels(portal.Get<Channels>()) {
  m_accounts.AtSignIn([this](const Account& who, Accounts::SignInData&) {
    if (!m_residents.AreAwake() || !m_friendships.IsNew(who.Id)) return;
    Welcome(who);
    // These two ask after 4 to 5 and after 15 to 20 minutes. Welcome passes them over, so that
    // their requests do not go to somebody who is already a friend.
    Greet(who.Id, "pili", m_residents.Between(240, 300));
    Greet(who.Id, "marco", m_residents.Between(900, 1200));
  });
  m_friendships.AtNews([this](const Friendships::News& news) {
    // Only requests to a resident need a decision; those that residents send to players come by
    // here too and are left to the player.
    if (news.What == Friendships::News::Kind::Asked && m_residents.IsResident(news.Other)) Decide(news.Other, news.By);
  });
  m_letters.AtArrival([this](int64_t from, int64_t to) {
    if (m_residents.IsResident(to)) Reply(to, from);
  });
  m_channels.AtJoin([this](int64_t player, const std::string& channel) { EnterRoom(player, channel); });
  m_channels.AtPost([this](const Channels::Message& line) { Heard(line); });
}

// Requests and letters that come while the residents sleep get no answer then, so each waking goes
// through them. Doing this twice does no harm: Decide and Reply check after their wait whether
// anything is still open.
void Company::Begin() {
  for (const auto& one : m_residents.All()) {
    for (const int64_t asker : m_friendships.WhoAsked(one.Id)) Decide(one.Id, asker);
    for (const int64_t writer : m_letters.SendersOfUnread(one.Id)) Reply(one.Id, writer);
  }
  // Live goes on through sleep and merely skips its rounds, so a second one would double
  // everything.
  if (!m_life) m_life = Live();
}

// ---- Friends and letters

// Friends from the start: one at a table with a free seat, one in a game without tables, one in the lobby, and one who
// is away.
void Company::Welcome(const Account& newcomer) {
  std::vector<const Resident*> chosen;
  // Makes the first fitting resident a friend and returns them, or null. The first pass takes
  // those who share the newcomer's language, the second the others. Those at a table and those
  // already chosen are passed over; the latter are compared by address, so this relies on All()
  // handing out the same objects each time.
  const auto befriend = [&](const std::function<bool(const Resident&)>& fits) -> const Resident* {
    for (const bool speaksAlike : {true, false})
      for (const auto& one : m_residents.All()) {
        const auto at = m_residents.WhereIs(one.Id);
        if ((one.Language == newcomer.Language) != speaksAlike || (at && !at->Table.empty()) || !fits(one) ||
            one.Key == "pili" || one.Key == "marco" || std::ranges::count(chosen, &one))
          continue;
        // Asked and accepted in one go, so the newcomer has the friend at once and has nothing to
        // answer.
        m_friendships.Ask(one.Id, newcomer.Id);
        m_friendships.Accept(newcomer.Id, one.Id);
        return chosen.emplace_back(&one);
      }
    return nullptr;
  };
  std::string game;
  const auto playsAlone = [&](const Resident& one) {
    for (const auto& name : one.Games)
      if (!GameKind::Named(name) && m_portal.Get<LiveOpsContent>().GameNamed(name)) game = name;
    return !game.empty();
  };
  if (const auto* one = befriend(playsAlone)) m_residents.Go(one->Id, {.Game = game, .Table = {}, .Room = {}});
  if (const auto* one = befriend([this](const Resident& who) { return m_companions.PlaysMatches(who); })) {
    // The table is opened now, so that the seat can be found before the call comes some 500 to 600
    // seconds later.
    m_companions.TableOf(*one);
    CallToTable(newcomer.Id, one->Id, m_residents.Between(500, 600));
  }
  if (const auto* one = befriend([](const auto&) { return true; })) m_residents.Go(one->Id, {});
  if (const auto* one = befriend([](const auto&) { return true; })) m_residents.GoOffline(one->Id);
}

engine::Routine Company::CallToTable(int64_t newcomer, int64_t resident, double seconds) {
  co_await RealSeconds(seconds);
  // Minutes have passed: the player may have left or found a table by themselves.
  if (m_residents.AreAwake() && m_presence.IsOnline(newcomer) && !m_companions.IsSeated(newcomer))
    CallOnce(*m_residents.Find(resident), newcomer);
}

// A player is called to the same table once, whether by CallToTable or InviteTo. The pair is noted
// only after OfferSeat succeeds, so a failed offer can be tried again, and a new table of the same
// resident may call anew.
bool Company::CallOnce(const Resident& who, int64_t player) {
  const auto* table = m_companions.TableOf(who);
  if (!table || m_called.contains({player, table->Id()}) || !m_companions.OfferSeat(who, player)) return false;
  m_called.emplace(player, table->Id());
  return true;
}

// The name is taken by value, because the routine goes on after the caller's temporary string is
// gone.
engine::Routine Company::Greet(int64_t newcomer, std::string resident, double seconds) {
  co_await RealSeconds(seconds);
  if (m_residents.AreAwake()) m_friendships.Ask(m_residents.Named(resident).Id, newcomer);
}

engine::Routine Company::Decide(int64_t resident, int64_t asker) {
  co_await RealSeconds(m_residents.Between(3, 10));
  const auto askers = m_friendships.WhoAsked(resident);
  if (!m_residents.AreAwake() || std::ranges::find(askers, asker) == askers.end()) co_return;  // settled otherwise
  // Whoever doesn't want to leaves it unanswered: nobody is told no.
  if (m_residents.Chance() < m_residents.Find(resident)->Has.Friendly) m_friendships.Accept(resident, asker);
}

engine::Routine Company::Reply(int64_t resident, int64_t writer) {
  co_await RealSeconds(m_residents.Between(10, 45));
  // Several letters in a row get one answer.
  if (m_residents.AreAwake() && m_letters.ReadFrom(resident, writer) && !m_residents.IsResident(writer))
    m_letters.Send(resident, writer, m_portal.Get<Sayings>().One("letter", LanguageOf(writer)));
}

std::string Company::LanguageOf(int64_t player) {
  const auto account = m_accounts.Find(player);
  return account ? account->Language : std::string();
}

// Now and then somebody does something by themselves.
engine::Routine Company::Live() {
  while (true) {
    co_await RealSeconds(m_residents.Between(30, 90));
    if (!m_residents.AreAwake()) continue;
    for (const int64_t player : m_presence.WhoIsOnline()) {
      m_companions.KeepOneWaiting(player);
      // Who plays wants to play: each of these comes seldom.
      const double now = engine::Loop::Current().RealTime();
      // Both times start at the moment a player is first seen here, so the first request is at
      // least 20 minutes away and the first invitation 10.
      auto& [asked, invited] = m_bothered.try_emplace(player, now, now).first->second;
      const double lot = m_residents.Chance();
      // One draw decides for both, so a round brings a request or an invitation, not the two
      // together. The time is set before the attempt: if nobody suitable is found, the wait starts
      // over all the same.
      if (lot < 0.2 && now > asked + BetweenRequests) {
        asked = now;
        AskSomebody(player);
      } else if (lot > 0.8 && now > invited + BetweenInvitations) {
        invited = now;
        InviteTo(player);
      }
    }
    for (const auto& channel : m_channels.Joined())
      if (const int64_t reader = IsTable(channel) ? 0 : ReaderIn(channel))
        if (const auto* who = Speaker(channel)) Say(who->Id, channel, "chat", reader, false);
  }
}

void Company::AskSomebody(int64_t player) {
  if (m_friendships.WhoAsked(player).size() >= MostRequests) return;
  const auto& all = m_residents.All();
  // A single resident is drawn, and if they don't fit nothing happens this time. That keeps
  // requests rarer than the interval alone would.
  const Resident& one = all[m_residents.Below(all.size())];
  if (m_residents.Chance() < one.Has.Friendly && m_presence.IsOnline(one.Id) &&
      !m_friendships.AreFriends(one.Id, player) && !m_friendships.HasRefused(player, one.Id) &&
      !m_friendships.KeepsAway(player, one.Id))
    m_friendships.Ask(one.Id, player);
}

// To a seat beside them.
void Company::InviteTo(int64_t player) {
  if (m_companions.IsSeated(player)) return;
  for (const int64_t id : m_friendships.FriendsOf(player)) {
    const auto* one = m_residents.Find(id);
    // Boldness is drawn for each friend before CallOnce, which may open a table. The first call
    // that goes out ends the search.
    if (one && m_residents.WhereIs(id) && m_residents.Chance() < one->Has.Bold && CallOnce(*one, player)) return;
  }
}

// ---- Chat

void Company::EnterRoom(int64_t player, const std::string& channel) {
  if (!m_residents.AreAwake() || IsTable(channel) || m_channels.IsPrivateRoom(channel)) return;
  // "rummy.ROOM_7" gives the game "rummy". With one resident there, two more are sent for; the
  // count is taken once at the start, so a round in which Next finds nobody is not made up for.
  if (const size_t room = channel.find(".ROOM_"); room != channel.npos)
    for (size_t here = m_channels.ResidentsIn(channel).size(); here < FewInRoom; ++here)
      if (const auto* one = m_residents.Next())
        m_residents.Go(one->Id, {.Game = channel.substr(0, room), .Table = {}, .Room = {}});
  if (const auto* who = Speaker(channel)) Say(who->Id, channel, "hello", player, false);
}

void Company::Heard(const Channels::Message& line) {
  const int64_t sender = std::atoll(line.text().sender().c_str());
  // Lines that Say posts come back here. Without this test the residents would answer each other
  // for ever.
  if (!m_residents.AreAwake() || m_residents.IsResident(sender)) return;
  if (const auto to = line.meta().find("targetPlayer"); to != line.meta().end()) {
    // Whoever is spoken to privately answers privately, without the draw on Chatty that Speaker
    // makes. If the line is for another player, no resident reacts.
    if (const auto* who = m_residents.Find(std::atoll(to->second.c_str())))
      Say(who->Id, line.channel_id(), "reply", sender, true);
  } else if (const auto* who = Speaker(line.channel_id())) {
    Say(who->Id, line.channel_id(), "reply", sender, false);
  }
}

// At a table it would seem to come from somebody there.
int64_t Company::ReaderIn(const std::string& channel) {
  // The first member who is neither a resident nor seated at a table; 0 if there is none.
  for (const auto& member : m_channels.MembersOf(channel)) {
    const int64_t player = std::atoll(member.id().c_str());
    if (!m_residents.IsResident(player) && !m_companions.IsSeated(player)) return player;
  }
  return 0;
}

const Resident* Company::Speaker(const std::string& channel) {
  const auto here = m_channels.ResidentsIn(channel);
  if (here.empty()) return nullptr;
  const auto* who = m_residents.Find(here[m_residents.Below(here.size())]);
  // Null also means that the one drawn doesn't feel like talking. No other is tried, so a fuller
  // room is not a louder one.
  return m_residents.Chance() < who->Has.Chatty ? who : nullptr;
}

engine::Routine Company::Say(int64_t resident, std::string channel, std::string occasion, int64_t to, bool isPrivate) {
  co_await RealSeconds(m_residents.Between(2, 6));
  // The resident may have gone elsewhere while "typing".
  if (!m_residents.AreAwake() || !m_channels.IsIn(resident, channel)) co_return;
  // A greeting or small talk is dropped if the player has sat down meanwhile, but whoever said
  // something still gets their reply.
  if (occasion != "reply" && m_companions.IsSeated(to)) co_return;
  Channels::Text text;
  // The saying is chosen in the language of the one it is meant for, even if the whole room reads
  // it.
  text.set_body(m_portal.Get<Sayings>().One(occasion, LanguageOf(to)));
  std::map<std::string, std::string> meta;
  if (isPrivate) meta["targetPlayer"] = std::to_string(to);
  m_channels.Post(*m_accounts.Find(resident), channel, text, std::move(meta));
}

namespace {

const Serves company([](Portal& portal) {
  // Runs at every waking, not just the first, so Begin has to bear being called again.
  portal.Get<Residents>().AtWake([&portal] { portal.Get<Company>().Begin(); });
});

}  // namespace
}  // namespace localportal
