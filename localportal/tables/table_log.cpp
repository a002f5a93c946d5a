// What a table keeps, so that a match outlives the program: its record, each step, and the chips in the same
// transaction.
#include <QtCore/QDataStream>

#include "engine/guard.h"
#include "localportal/profile/avatars.h"
#include "localportal/tables/table_parts.h"
#include "localportal/tables/tables.h"
#include "rules/refusals.h"

namespace localportal {

using engine::Status;
using namespace parts;

namespace {

QDataStream& operator<<(QDataStream& out, const std::string& text) { return out << QByteArray::fromStdString(text); }
QDataStream& operator>>(QDataStream& in, std::string& text) {
  QByteArray bytes;
  in >> bytes;
  text = bytes.toStdString();
  return in;
}
QDataStream& operator<<(QDataStream& out, const Game::Sitter& who) {
  return out << who.Player << who.Name << qint64(who.Chips);
}
QDataStream& operator>>(QDataStream& in, Game::Sitter& who) {
  qint64 chips = 0;
  in >> who.Player >> who.Name >> chips;
  who.Chips = chips;
  return in;
}

void Check(const QDataStream& in) {
  if (in.status() != QDataStream::Ok) throw std::runtime_error("what was kept is cut short");
}

Game::Sitter SitterFrom(const std::string& kept) {
  Game::Sitter who;
  QDataStream in(QByteArray::fromStdString(kept));
  in >> who;
  Check(in);
  return who;
}

Game::Deal DealFrom(const std::string& kept, uint32_t capacity) {
  Game::Deal deal;
  QDataStream in(QByteArray::fromStdString(kept));
  std::string options;
  qint64 bet = 0, began = 0;
  quint64 seed = 0;
  quint32 seats = 0;
  in >> deal.MatchId >> bet >> options >> began >> seed >> deal.Before >> seats;
  Check(in);
  if (seats != capacity) throw std::runtime_error("the kept deal is for other seats");
  deal.Bet = bet;
  deal.Began = began;
  deal.Seed = seed;
  deal.Options.ParseFromString(options);
  deal.Seats.resize(seats);
  for (auto& seat : deal.Seats) in >> seat;
  for (auto& seat : deal.Seats) {
    bool rests = false;
    in >> rests;
    seat.IsReady = !rests;
  }
  Check(in);
  if (in.atEnd()) return deal;  // it began before games had pots
  qint64 pot = 0;
  in >> pot;
  Check(in);
  deal.Pot = pot;
  return deal;
}

}  // namespace

std::string parts::KeptSitter(const Game::Sitter& who) {
  QByteArray bytes;
  QDataStream out(&bytes, QIODevice::WriteOnly);
  out << who;
  return bytes.toStdString();
}

std::string parts::KeptDeal(const Game::Deal& deal) {
  QByteArray bytes;
  QDataStream out(&bytes, QIODevice::WriteOnly);
  out << deal.MatchId << qint64(deal.Bet) << deal.Options.SerializeAsString() << qint64(deal.Began)
      << quint64(deal.Seed) << deal.Before << quint32(deal.Seats.size());
  for (const auto& seat : deal.Seats) out << seat;
  for (const auto& seat : deal.Seats) out << !seat.IsReady;
  out << qint64(deal.Pot);
  return bytes.toStdString();
}

void parts::Blame(const std::exception& error) {
  if (dynamic_cast<const std::logic_error*>(&error)) engine::ReportFault("Table", error.what());
}

Answer<std::string> Table::Apply(const Step& step, Effects& effects) {
  switch (step.Deed) {
    case Deed::Move: {
      Any move;
      if (!move.ParseFromString(step.Data)) return Refusal{Status::InvalidArgument, "unreadable move"};
      return m_game->Play(step.Seat, move, effects);
    }
    case Deed::Late:
      m_game->LetTimeRunOut(step.Seat, effects);
      break;
    case Deed::Go:
      m_game->Go(effects);
      break;
    case Deed::Came:
      m_game->Seat(step.Seat, SitterFrom(step.Data), effects);
      break;
    case Deed::Left:
      m_game->Unseat(step.Seat, effects);
      break;
    case Deed::Conclude:
      m_game->Conclude(step.Seat, effects);
      break;
    case Deed::Owns:
      m_game->Owns(step.Seat, std::stoll(step.Data), Now(), effects);
      break;
  }
  return std::string();
}

// Applies a step and keeps it, if a match is running.
Answer<std::string> Table::Log(const Step& step, Effects& effects) {
  const auto answer = Apply(step, effects);
  if (answer.Refused()) effects.List.clear();
  if (answer.Refused() || m_stage != Stage::Playing) return answer;
  m_tables.m_database.Run(
      "INSERT INTO table_steps (of, number, deed, seat, data, call, seen) VALUES (?, ?, ?, ?, ?, ?, ?)",
      {Id(), int64_t(m_steps++), int64_t(step.Deed), int64_t(step.Seat), step.Data, step.Call, m_seen});
  return answer;
}

Answer<std::string> Table::Take(const Step& step) {
  Answer<std::string> answer = std::string();
  const auto take = [&](Effects& effects) { answer = Log(step, effects); };
  try {
    TellBalances();
    Together(take);
  } catch (const TooFewChips&) {
    answer = Refusal{Status::FailedPrecondition, rules::refusals::TooFewChipsToBet};
  } catch (const std::exception& error) {
    Blame(error);
    answer = Refusal{Status::Unavailable, error.what()};
    m_again = Again();
    return answer;
  }
  if (answer.Refused()) return answer;
  if (!step.Call.empty()) m_answers.emplace(std::pair(step.Seat, step.Call), answer.Given());
  Go();
  return answer;
}

void Table::TellBalances() {
  for (const auto& member : m_record.members()) {
    const int seat = int(member.position());
    const auto reckoned = m_game->Reckoned(seat);
    if (!reckoned || IsResident(member.player().id())) continue;  // residents get what they lack
    const auto account = m_tables.m_accounts.Find(std::atoll(member.player().id().c_str()));
    if (!account || account->Chips == *reckoned) continue;
    const Step step{Deed::Owns, seat, std::to_string(account->Chips)};
    const auto tell = [&](Effects& effects) { Log(step, effects); };
    Together(tell);
  }
}

// The log, the payments and the state change together or not at all; nobody hears of it before.
void Table::Together(const std::function<void(Effects&)>& work) {
  Effects effects(int(m_record.capacity()));
  if (m_tables.Inspect)
    effects.Inspect = [this](int viewer, const Any& seen) { m_tables.Inspect(*m_game, viewer, seen); };
  std::vector<int64_t> balances;
  int64_t pot = 0;
  const auto all = [&] {
    work(effects);
    Varies().Arrange(effects.List);
    for (auto& effect : effects.List) {
      if (effect.Kind == Effects::Kind::Feed) {
        m_tables.m_pots.Feed(GameId(), effect.Chips);
        effect.Chips = m_tables.m_pots.Read(GameId()).Chips;
      }
      if (effect.Kind == Effects::Kind::WinPot) {
        const int64_t winner = std::atoll(m_game->Dealt().Seats.at(size_t(effect.Seat)).Player.c_str());
        effect.Chips = m_tables.m_pots.Win(GameId(), winner);
        m_tables.m_leaderboards.Won(winner, GameId(), effect.Chips);
      }
      if (effect.Kind != Effects::Kind::Pay) continue;
      if (m_kind.Vote && effect.Chips > 0) effect.Chips = Varies().PrizeOf(effect.Chips, effect.Seat);
      const std::string player = m_game->Dealt().Seats.at(size_t(effect.Seat)).Player;
      const auto* member = Find(player);
      if (effect.Chips > 0 && (!member || member->ghost())) {
        balances.push_back(-1);
        continue;
      }
      if (effect.Chips > 0) effect.Own = std::clamp<int64_t>(m_tables.StakeOf(Id(), player), 0, effect.Chips);
      const auto balance = m_tables.m_accounts.Pay(std::atoll(player.c_str()), effect.Chips);
      if (!balance) throw TooFewChips(effect.Seat);
      m_tables.m_leaderboards.Won(std::atoll(player.c_str()), GameId(), effect.Chips - effect.Own);
      balances.push_back(*balance);
      pot -= effect.Chips;
      m_tables.m_database.Run(
          "INSERT INTO table_stakes (of, player, chips) VALUES (?, ?, ?) "
          "ON CONFLICT (of, player) DO UPDATE SET chips = chips + excluded.chips",
          {Id(), int64_t(std::atoll(player.c_str())), -effect.Chips});
    }
    if (pot) m_tables.m_database.Run("UPDATE tables SET pot = pot + ? WHERE id = ?", {pot, Id()});
    if (m_tables.FailAfter > 0 && --m_tables.FailAfter == 0) throw std::runtime_error("the disk is full");
  };
  try {
    m_tables.m_database.Together(all);
  } catch (...) {
    Restore();
    throw;
  }
  Deliver(effects, balances);
}

void Table::Deliver(const Effects& effects, const std::vector<int64_t>& balances) {
  auto balance = balances.begin();
  std::vector<std::string> sentAway, resting;
  for (const auto& effect : effects.List) {
    if (effect.Kind == Effects::Kind::Tell) {
      for (const auto& [player, _] : m_watchers)
        if (const Any& seen = effect.Seen.at(size_t(ViewerOf(player) + 1)); !seen.type_url().empty())
          Push(player, seen);
    } else if (effect.Kind == Effects::Kind::Pay) {
      if (effect.Told && *balance >= 0)
        Tell(m_kind.Vote ? Varies().Paid(effect.Told(*balance), effect.Chips) : effect.Told(*balance));
      if (effect.Chips > effect.Own) m_winners.insert(m_game->Dealt().Seats.at(size_t(effect.Seat)).Player);
      ++balance;
    } else if (effect.Kind == Effects::Kind::Feed || effect.Kind == Effects::Kind::WinPot) {
      if (!effect.OfPot) continue;
      for (const Any& event : effect.OfPot(effect.Chips)) Tell(event);
    } else {
      auto& list = effect.Kind == Effects::Kind::Unseat ? sentAway : resting;
      list.push_back(m_game->Dealt().Seats.at(size_t(effect.Seat)).Player);
    }
  }
  for (const auto& player : resting)
    if (auto* member = Find(player)) SetReady(*member, false);
  if (!resting.empty()) Keep();  // all have heard of it: what fails later must not take it back
  for (const auto& player : sentAway)
    Works([&] { Part(player); });  // the game sends away again whoever still sits there
}

// ---- What outlives the program

void Table::Keep() {
  m_tables.m_database.Run(
      "INSERT INTO tables (id, record, preset) VALUES (?, ?, ?) ON CONFLICT (id) DO UPDATE SET record = "
      "excluded.record",
      {Id(), m_record.SerializeAsString(), m_preset.Id});
}

// A call may be repeated when its match is over, and the next one runs.
void Table::KeepAnswers() {
  auto& database = m_tables.m_database;
  database.Run("DELETE FROM table_answers WHERE of = ?", {Id()});
  for (const auto& [from, answer] : m_answers)
    database.Run("INSERT INTO table_answers (of, seat, call, answer) VALUES (?, ?, ?, ?)",
                 {Id(), int64_t(from.first), from.second, answer});
}

void Table::Restore() {
  auto& database = m_tables.m_database;
  const auto row = database.Ask("SELECT record, match, deal, playing, legacy FROM tables WHERE id = ?", {Id()}).at(0);
  m_record.ParseFromString(row.Text(0));
  // Their pictures lie where this program serves them, no longer where the one before did.
  const auto renew = [this](group::Player& player) {
    if (const auto account = m_tables.m_accounts.Find(std::atoll(player.id().c_str())))
      player.set_avatar_url(AvatarOf(m_tables.m_portal, *account));
  };
  for (auto& player : *m_record.mutable_players()) renew(player);
  for (auto& member : *m_record.mutable_members()) renew(*member.mutable_player());
  m_match = int(row.Int(1));
  m_legacy = row.Text(4);
  m_steps = 0;
  m_answers.clear();
  m_former.clear();
  for (const auto& kept : database.Ask("SELECT seat, call, answer FROM table_answers WHERE of = ?", {Id()}))
    m_former.emplace(std::pair(int(kept.Int(0)), kept.Text(1)), kept.Text(2));
  if (row.Int(3) == 0) {
    if (m_stage == Stage::Voting) return;
    std::vector<std::string> ghosts;  // a vote that the program's end cut short
    for (const auto& member : m_record.members())
      if (member.ghost()) ghosts.push_back(member.player().id());
    for (const auto& player : ghosts) Forget(m_record, player);
    Gather();
    return;
  }
  m_stage = Stage::Playing;
  m_game = m_kind.Make();
  Effects dropped = Effects::Dropped(int(m_record.capacity()));
  m_game->StartFor(DealFrom(row.Text(2), m_record.capacity()), dropped);
  for (const auto& kept :
       database.Ask("SELECT deed, seat, data, call, seen FROM table_steps WHERE of = ? ORDER BY number", {Id()})) {
    const Step step{Deed(kept.Int(0)), int(kept.Int(1)), kept.Text(2), kept.Text(3)};
    const auto answer = Apply(step, dropped);
    if (answer.Refused()) throw std::logic_error("a kept move is refused: " + answer.Refused()->Text);
    if (!step.Call.empty()) m_answers.emplace(std::pair(step.Seat, step.Call), answer.Given());
    m_seen = kept.Int(4);
    ++m_steps;
  }
}

}  // namespace localportal
