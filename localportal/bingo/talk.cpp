/*
 * Carries the talk in bingo's rooms and keeps order there. Ordinary lines of players and residents
 * go through Say, which looks at bans and blocks before it passes them on. Moderators' messages
 * pass one check in ServeModerators and then change a ban, tell of it and, for a kick, send the
 * person away. Residents speak after the hall's events and from Live, which also watches for idle
 * players. Bans are in the database and outlast a restart; moderators and idle times are only in
 * memory.
 */
#include "localportal/bingo/talk.h"

#include <algorithm>

#include "localportal/people/residents.h"
#include "localportal/people/sayings.h"
#include "localportal/social/friendships.h"

namespace localportal {

using namespace rules::bingo;
using engine::RealSeconds;

namespace {

constexpr size_t LongestLine = 6000;  // in bytes: of 300 letters, each two can stand for a picture, which takes 40
constexpr const char* OwnModerator = "pili";
const BingoHall::Has<BingoTalk> bingoTalk;

// Text that isn't a number gives 0, which Say takes for the whole room, so a private line has its
// receiver checked before it gets there.
int64_t AccountOf(const std::string& id) { return std::atoll(id.c_str()); }

}  // namespace

BingoTalk::BingoTalk(Portal& portal, BingoHall& hall)
    : m_portal(portal), m_hall(hall), m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_bans (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " kind INTEGER NOT NULL, until INTEGER NOT NULL, PRIMARY KEY (account, kind))");

  hall.AtSignIn.Add(this, [this](const BingoHall::SignedIn& who) {
    if (const int left = LeftOf(Ban::Kick, who.Player); left > 0) {
      // Minutes are rounded up, so 61 seconds show as 2 and the last second as 1, not 0.
      m_hall.Tell(who.Player, UserKicked{(left + 59) / 60});
      return m_hall.SendAway(who.Player);
    }
    if (engine::Loop::Current().RealTime() < m_awayUntil) return m_hall.SendAway(who.Player);
    who.User.preferences.badWordsFilter = true;
    if (IsModerator(who.Player)) who.User.role = "COMMUNITY";
  });
  hall.AtFace.Add(this, [this](ChatUser& user) {
    const int64_t account = AccountOf(user.userID);
    auto& residents = m_portal.Get<Residents>();
    if (const auto* one = residents.Find(account)) {
      // The resident with this key becomes a moderator when its face is made, before the role is
      // set below.
      if (one->Key == OwnModerator) m_moderators.insert(account);
      // From 5 to 88, and the same each time for an account: for 10, 370 % 84 is 34, so the level
      // is 39.
      user.level = 5 + int(account * 37 % 84);
      user.privateChat = one->Has.Friendly < 0.3 ? "ACCEPT_FRIENDS" : "ACCEPT_ALL";
    } else {
      auto& players = m_portal.Get<BingoPlayers>();
      user.level = players.Level(account).level;
      user.privateChat = players.PreferencesOf(account).privateChat;
    }
    if (IsModerator(account)) user.role = "COMMUNITY";
    user.hidingTime = LeftOf(Ban::Hide, account);
    user.hide = user.hidingTime > 0;
  });

  hall.AtCome.Add(this, [this](int64_t player, const std::string& room) {
    // The idle clock starts on coming in, and a played match starts it again.
    m_heldCards[player] = engine::Loop::Current().RealTime();
    if (!IsHidden(player)) Speak(room, "hello");
  });
  hall.AtGo.Add(this, [this](int64_t player, const std::string&) { m_heldCards.erase(player); });
  hall.AtPlayed.Add(this, [this](int64_t player, const BingoPlayed&) {
    if (const auto held = m_heldCards.find(player); held != m_heldCards.end())
      held->second = engine::Loop::Current().RealTime();
  });
  hall.AtPrize.Add(this, [this](const BingoRoom& room, const PrizeCalled& told) {
    PrizeEventMessage prize{.matchID = m_hall.MatchId(room),
                            .topic = room.Is().Id,
                            .winners = {},
                            .playersPrizeInfo = told.playersPrizeInfo,
                            .type = told.prize.type,
                            .reward = told.prize.reward};
    for (const auto& winner : told.winners)
      prize.winners.push_back({.userID = winner.id, .nickname = winner.name, .connected = true});
    m_hall.TellRoom(room.Is().Id, prize);
    if (told.prize.type.find("BINGO") != std::string::npos && m_portal.Get<Residents>().Below(3) == 0)
      Speak(room.Is().Id, "lost");
  });

  hall.On<Publish>([this](int64_t player, const Publish& line) {
    const std::string room = m_hall.RoomOf(player);
    if (line.message.empty() || line.message.size() > LongestLine || !m_hall.Find(room)) return;
    if (Say(player, room, line.message)) Speak(room, "reply");
  });
  hall.On<SendPrivateMessage>([this](int64_t player, const SendPrivateMessage& line) {
    const int64_t to = AccountOf(line.to);
    const std::string room = m_hall.RoomOf(player);
    if (line.message.empty() || line.message.size() > LongestLine || !m_hall.PeopleIn(room).contains(to)) return;
    // For a person Find gives null, and Speak then ends at once, so only residents answer.
    if (Say(player, room, line.message, to)) Speak(m_portal.Get<Residents>().Find(to), room, "reply", player);
  });
  ServeModerators();
  Live();
}

bool BingoTalk::Say(int64_t speaker, const std::string& room, const std::string& words, int64_t onlyTo) {
  if (const int left = LeftOf(Ban::Quiet, speaker); left > 0) {
    m_hall.Tell(speaker, EventMessage{.id = NextId(),
                                      .message = "COMMAND_QUIET_REMAINING_USER",
                                      .topic = room,
                                      .from = std::to_string(speaker),
                                      .to = std::to_string(speaker),
                                      .commandValue = std::to_string(left),
                                      .localize = true});
    return false;
  }
  const EventMessage line{.id = NextId(),
                          .message = words,
                          .topic = room,
                          .from = std::to_string(speaker),
                          .to = onlyTo ? std::to_string(onlyTo) : std::string(),
                          .privated = onlyTo != 0};
  const bool isHidden = IsHidden(speaker);
  auto& friendships = m_portal.Get<Friendships>();
  // The speaker gets the line back in any case, so somebody hidden sees it as sent while nobody
  // else does. With a private line from 5 to 9, a reader 7 fails the onlyTo test. The result tells
  // of hiding only, not of blocks.
  for (const int64_t reader : m_hall.PlayersIn(room))
    if (reader == speaker || ((!onlyTo || reader == onlyTo) && !isHidden && !friendships.HasBlocked(reader, speaker)))
      m_hall.Tell(reader, line);
  return !isHidden;
}

int BingoTalk::LeftOf(Ban ban, int64_t who) {
  // Gives 0 for no row and for one whose time has passed: until 1000 leaves 60 at 940 and 0 at
  // 1010. Bans thus end without being deleted.
  const auto rows = m_database.Ask("SELECT until FROM bingo_bans WHERE account = ? AND kind = ?", {who, int64_t(ban)});
  return rows.empty() ? 0 : int(std::max<int64_t>(0, rows[0].Int(0) - Database::Now()));
}

void BingoTalk::Put(Ban ban, int64_t who, int seconds) {
  // A new ban of the same kind takes the old one's place and counts from now, even when it is
  // shorter.
  m_database.Run("INSERT OR REPLACE INTO bingo_bans VALUES (?, ?, ?)", {who, int64_t(ban), Database::Now() + seconds});
}

void BingoTalk::ServeModerators() {
  // The deed's own message names who it is for; who does it, the line tells.
  const auto serve = [this]<class Deed>(std::function<void(int64_t, int64_t, const Deed&)> act) {
    m_hall.On<Deed>([this, act](int64_t moderator, const Deed& deed) {
      const int64_t who = AccountOf(deed.userId);
      const bool isPerson = m_portal.Get<Accounts>().Find(who).has_value();
      // Checked here once for all deeds, so the acts below can rely on a moderator and an existing
      // account. An unknown account is answered with "nobody", whoever asks. The error is named by
      // what follows the last dot of the type; without a dot, npos + 1 is 0 and the whole name is
      // used.
      if (!IsModerator(moderator) || !isPerson)
        return m_hall.Tell(moderator, ChatError{std::string(Deed::Type.substr(Deed::Type.rfind('.') + 1)),
                                                isPerson ? "denied" : "nobody", "ERROR"});
      act(moderator, who, deed);
    });
  };
  constexpr int Longest = 30 * 24 * 3600;
  // Clamped in its own unit before it is multiplied, so the product stays within 30 days: for
  // minutes the limit is 2,592,000 / 60 = 43,200. Text without a number, 0 and less become 1. "90"
  // minutes give 5,400 seconds.
  const auto number = [](const std::string& text, int unit) {
    return int(std::clamp<int64_t>(std::atoll(text.c_str()), 1, Longest / unit)) * unit;
  };
  serve(std::function([this, number](int64_t moderator, int64_t who, const QuietUserChat& deed) {
    Quiet(moderator, who, number(deed.bannedSeconds, 1));
  }));
  serve(std::function([this, number](int64_t moderator, int64_t who, const SQuietUserChat& deed) {
    Quiet(moderator, who, number(deed.bannedSeconds, 1), true);
  }));
  serve(std::function([this, number](int64_t moderator, int64_t who, const KickUserChat& deed) {
    Kick(moderator, who, number(deed.bannedSeconds, 1));
  }));
  serve(std::function([this, number](int64_t moderator, int64_t who, const SKickUserChat& deed) {
    Kick(moderator, who, number(deed.bannedSeconds, 1), true);
  }));
  // Writes the same ban of the account as a plain kick; only the unit and the notice's name
  // differ.
  serve(std::function([this, number](int64_t moderator, int64_t who, const KickIpChat& deed) {
    Kick(moderator, who, number(deed.minutes, 60), false, "KICKIP");
  }));
  serve(std::function([this, number](int64_t moderator, int64_t who, const HideUserChat& deed) {
    Hide(moderator, who, number(deed.minutes, 60));
  }));
  // Goes to the room directly and not through Say, so quiet, hiding and blocks don't hold it up.
  // Its userId isn't used here, but serve has checked it.
  serve(std::function([this](int64_t moderator, int64_t, const Shout& deed) {
    const std::string room = m_hall.RoomOf(moderator);
    if (deed.message.empty() || deed.message.size() > LongestLine) return;
    m_hall.TellRoom(room, EventMessage{.id = NextId(),
                                       .message = deed.message,
                                       .topic = room,
                                       .from = std::to_string(moderator),
                                       .shoutMessage = true});
  }));
  serve(std::function([this](int64_t moderator, int64_t who, const UndoChat& deed) {
    Undo(moderator, who, deed.command, m_hall.RoomOf(moderator));
  }));
}

void BingoTalk::TellDeed(int64_t moderator, int64_t who, const std::string& deed, const std::string& value,
                         bool isSilent) {
  const std::string room = m_hall.RoomOf(moderator);
  for (const char* reader : {"_USER", "_MODERATOR", "_CHATBOX"}) {
    // Compared as text, since == on two char pointers would compare addresses.
    if (isSilent && reader == std::string_view("_CHATBOX")) continue;
    const EventMessage notice{.id = NextId(),
                              .message = "COMMAND_" + deed + reader,
                              .topic = room,
                              .from = std::to_string(moderator),
                              .to = std::to_string(who),
                              .commandValue = value,
                              .localize = true};
    m_hall.TellRoom(room, notice);
    // The room is the moderator's; whoever is concerned may be elsewhere and would miss the
    // notice.
    if (m_hall.RoomOf(who) != room) m_hall.Tell(who, notice);
  }
}

void BingoTalk::Quiet(int64_t moderator, int64_t who, int seconds, bool isSilent) {
  Put(Ban::Quiet, who, seconds);
  TellDeed(moderator, who, isSilent ? "SQUIET" : "QUIET", std::to_string(seconds), isSilent);
  // Kept by account, so that Undo can stop it before it tells of an end that came sooner.
  m_quiet[who] = EndQuiet(who, seconds);
}

engine::Routine BingoTalk::EndQuiet(int64_t who, int seconds) {
  // This routine only tells; the ban itself ends by its time in LeftOf, even if a restart has
  // taken the routine away.
  co_await RealSeconds(seconds);
  const std::string room = m_hall.RoomOf(who);
  if (room.empty()) co_return;
  m_hall.Tell(who, EventMessage{.id = NextId(),
                                .message = "COMMAND_QUIET_FINISHED_USER",
                                .topic = room,
                                .from = std::to_string(who),
                                .to = std::to_string(who),
                                .localize = true});
}

void BingoTalk::Kick(int64_t moderator, int64_t who, int seconds, bool isSilent, const char* how) {
  // The ban is written before the person is sent away, so coming straight back meets it at
  // sign-in. The deed is told before that too, while they can still hear it.
  Put(Ban::Kick, who, seconds);
  TellDeed(moderator, who, isSilent ? "SKICK" : how, std::to_string(seconds), isSilent);
  m_hall.Tell(who, UserKicked{(seconds + 59) / 60});
  m_hall.SendAway(who);
  if (m_portal.Get<Residents>().IsResident(who)) m_portal.Get<Residents>().Leave(who, m_hall.RoomOf(moderator));
}

void BingoTalk::Hide(int64_t moderator, int64_t who, int seconds) {
  Put(Ban::Hide, who, seconds);
  TellDeed(moderator, who, "HIDE", std::to_string(seconds), true);
  ShowPeople(m_hall.RoomOf(moderator));
}

void BingoTalk::Undo(int64_t moderator, int64_t who, const std::string& command, const std::string& room) {
  if (command == "shout") return m_hall.TellRoom(room, UndoShoutMessage{});
  // "shout" has been dealt with above, so an s at the start means squiet or skick.
  const bool isSilent = command.starts_with("s");
  // One ban serves quiet and squiet, and another kick, skick and kickip, which end up in the last
  // case.
  const auto kind = command.ends_with("quiet") ? Ban::Quiet : command == "hide" ? Ban::Hide : Ban::Kick;
  if (kind == Ban::Quiet) m_quiet[who].Stop();
  m_database.Run("DELETE FROM bingo_bans WHERE account = ? AND kind = ?", {who, int64_t(kind)});
  static const std::map<std::string, std::string> names = {{"quiet", "Quiet"}, {"squiet", "Squiet"}, {"kick", "Kick"},
                                                           {"skick", "Skick"}, {"kickip", "KickIP"}, {"hide", "Hide"}};
  const auto name = names.find(command);
  if (name != names.end()) TellDeed(moderator, who, "UNDO", name->second, isSilent);
  if (kind == Ban::Hide) ShowPeople(room);
}

// Anew, since somebody has become visible or is it no more.
void BingoTalk::ShowPeople(const std::string& room) {
  ConnectedUsers people;
  for (const int64_t one : m_hall.PeopleIn(room)) people.chatUsers.push_back(m_hall.ChatUserOf(one));
  people.total = int(people.chatUsers.size());
  m_hall.TellRoom(room, people);
}

void BingoTalk::ShutDown(int seconds) {
  // Set before anybody is sent away, so whoever signs in again at once is turned back.
  m_awayUntil = engine::Loop::Current().RealTime() + seconds;
  // The list is gathered whole first, so the rooms aren't walked through while SendAway empties
  // them.
  std::vector<int64_t> players = m_hall.PlayersIn(BingoHall::Lobby);
  for (const auto& room : m_hall.Rooms())
    for (const int64_t one : m_hall.PlayersIn(room->Is().Id)) players.push_back(one);
  for (const int64_t one : players) {
    m_hall.Tell(one, ServerShuttingDownStarted{});
    m_hall.Tell(one, ServerShuttingDownEnding{seconds});
    m_hall.SendAway(one);
  }
}

const Resident* BingoTalk::SomebodyIn(const std::string& room) {
  auto& residents = m_portal.Get<Residents>();
  std::vector<const Resident*> here;
  for (const int64_t one : m_hall.PeopleIn(room))
    if (const auto* resident = residents.Find(one)) here.push_back(resident);
  return here.empty() ? nullptr : here[residents.Below(here.size())];
}

// Residents talk only where somebody reads it.
engine::Routine BingoTalk::Speak(const Resident* speaker, std::string room, std::string occasion, int64_t to) {
  // Both strings are taken by value, because the routine goes on after the caller's own may be
  // gone.
  auto& residents = m_portal.Get<Residents>();
  if (!speaker || !residents.AreAwake()) co_return;
  const int64_t id = speaker->Id;
  co_await RealSeconds(residents.Thinks(*speaker) + 1);
  const auto readers = m_hall.PlayersIn(room);
  // Asked after the wait, in which the speaker, the readers or the one addressed may have left.
  if (readers.empty() || !m_hall.PeopleIn(room).contains(id) || (to && !std::ranges::count(readers, to))) co_return;
  // A line for the room is in the language of its first reader, a private one in that of its
  // receiver.
  const auto reader = m_portal.Get<Accounts>().Find(to ? to : readers.front());
  Say(id, room, m_portal.Get<Sayings>().One(occasion, reader ? reader->Language : "es"), to);
}

engine::Routine BingoTalk::Live() {
  while (true) {
    co_await RealSeconds(45);
    const double now = engine::Loop::Current().RealTime();
    // Goes over a copy, so entries of m_heldCards may change or vanish meanwhile.
    for (const auto& [player, since] : std::map(m_heldCards)) {
      auto* room = m_hall.Find(m_hall.RoomOf(player));
      if (!room || now - since < IdleSeconds) continue;
      // Starts the clock again whether or not a notice goes out, so an idle player is told once in
      // 15 minutes and not every 45 seconds. Whoever has cards in the room isn't told.
      m_heldCards[player] = now;
      if (!room->HasCardsOf(player)) m_hall.Tell(player, Inactivity{});
    }
    for (const auto& room : m_hall.Rooms())
      if (!m_hall.PlayersIn(room->Is().Id).empty()) Speak(room->Is().Id, "bingo");
  }
}

}  // namespace localportal
