/*
 * Serves the video bingo calls and stores matches as their inputs, not as their results. An answer
 * about a played match is made by replaying it: Find reads the row, Telling draws the balls again
 * from the seeds, and Fill or Collect writes down what came out. Chips move in Play and Extra,
 * which take the stake or the price, store the player's choice, replay, and let Settle pay the new
 * winnings and save the bar. A match has to be dealt and then played before extra balls,
 * collecting or syncing are accepted.
 */
#include "localportal/videobingo/videobingo.h"

#include <algorithm>
#include <bit>
#include <numeric>

#include "localportal/accounts/once.h"
#include "localportal/liveops/tutorials.h"
#include "quillongames/api/videobingo/video_bingo.rpc.h"
#include "rules/refusals.h"

namespace localportal {

namespace wire = quillongames::api::videobingo;
using videobingo::BonusBar, videobingo::Patterns, videobingo::Round;

namespace {

// What may be staked on one card. A request names the sum over its cards, which Play divides
// before it looks here.
constexpr uint64_t Bets[] = {5, 10, 20, 50, 100, 200, 500, 1'000, 2'000, 5'000, 10'000, 20'000, 50'000};
constexpr int64_t Remembered = 50;  // matches of each player

const Refusal TooFewChips{engine::Status::FailedPrecondition, rules::refusals::TooFewChips};
const Refusal NoSuchMatch{engine::Status::NotFound, "no such match"};
const Refusal NotNow{engine::Status::FailedPrecondition, "not now"};

// The handlers hold the machine by reference, so it has to live as long as they can be called.
const Serves machine([](Portal& portal) {
  auto& machine = portal.Get<VideoBingo>();
  OnChips<rpc::VideoBingo::GetMachines>(
      portal, [&machine](const Account& who, const wire::GetMachinesRequest&) -> Answer<wire::GetMachinesResponse> {
        wire::GetMachinesResponse response;
        *response.add_machines() = machine.Machine(who);
        return response;
      });
  OnChips<rpc::VideoBingo::GetMatch>(
      portal, [&machine](const Account& who, const wire::GetMatchRequest& asked) -> Answer<wire::GetMatchResponse> {
        if (asked.machine_id() != VideoBingo::MachineId) return Refusal{engine::Status::NotFound, "no such machine"};
        wire::GetMatchResponse response;
        *response.mutable_match() = machine.Deal(who, asked.parent_match_id());
        return response;
      });
  OnChips<rpc::VideoBingo::PlayMatch>(
      portal, [&machine](const Account& who, const wire::PlayMatchRequest& asked) { return machine.Play(who, asked); });
  // Passes 0 as the number, which means the drum. Extra refuses that for a new lucky ball, which
  // has to come through WildBall.
  OnChips<rpc::VideoBingo::ExtraBall>(portal, [&machine](const Account& who, const wire::ExtraBallRequest& asked) {
    return machine.Extra(who, asked.match_id(), asked.position(), 0);
  });
  OnChips<rpc::VideoBingo::WildBall>(
      portal, [&machine](const Account& who, const wire::WildBallRequest& asked) -> Answer<wire::ExtraBallResponse> {
        // A 0 would be read as a ball from the drum further down, so it is turned away here.
        if (!asked.ball()) return Refusal{engine::Status::InvalidArgument, "no number"};
        return machine.Extra(who, asked.match_id(), asked.position(), asked.ball());
      });
  OnChips<rpc::VideoBingo::Collect>(portal, [&machine](const Account& who, const wire::CollectRequest& asked) {
    return machine.Collect(who, asked.match_id());
  });
  OnChips<rpc::VideoBingo::Sync>(portal, [&machine](const Account& who, const wire::SyncRequest& asked) {
    return machine.Sync(who, asked.match_id());
  });
  // Someone already taught gets a tutorial without steps; anyone else gets a freshly dealt lesson
  // match packed as its only step.
  portal.Get<Tutorials>().Teach("videobingo", {.Begin =
                                                   [&machine](const Account& who) {
                                                     quillongames::api::game::tutorial::Tutorial tutorial;
                                                     if (machine.IsTaught(who)) return tutorial;
                                                     wire::GetMatchResponse first;
                                                     *first.mutable_match() = machine.DealFirst(who);
                                                     tutorial.add_steps()->PackFrom(first);
                                                     return tutorial;
                                                   },
                                               .End = [&machine](const Account& who) { machine.SetTaught(who); }});
});

// As a match id looks everywhere: 26 letters and digits.
std::string NewId(rules::Chance& chance) {
  // The alphabet has 32 signs, the digits and the letters without I, L, O and U, so Below(32)
  // reaches all of them.
  std::string id;
  while (id.size() < 26) id += "0123456789ABCDEFGHJKMNPQRSTVWXYZ"[chance.Below(32)];
  return id;
}

// Ten free extra balls, of which the third fills the bonus pattern; and no card comes near a bingo.
bool IsForNewcomers(uint64_t cards, uint64_t draw) {
  Round round(cards, draw);
  for (int ball = 0; ball < videobingo::Balls + videobingo::ExtraBalls; ++ball) {
    bool isBonus = false, isBingo = false;
    for (const auto& filled : round.Draw()) isBonus |= Patterns()[filled.Pattern].IsBonus;
    // Balls count from 0, so the third extra ball is number 32. The comparison works both ways: a
    // bonus at any other ball rejects the seeds, and so does none at this one.
    if (isBonus != (ball == videobingo::Balls + 2)) return false;
    // Bingo is told by its address as the last entry of Patterns(), so it has to stay last there.
    // Looking for a card one cell short after each ball also rules out a full one, since a card is
    // one short before it is full.
    round.ForEachNear([&](int, int, size_t pattern) { isBingo |= &Patterns()[pattern] == &Patterns().back(); });
    if (isBingo) return false;
  }
  return true;
}

}  // namespace

// One row of the videobingo table: all that is needed to replay a match. The results are not in
// it.
struct VideoBingo::Kept {
  std::string Id;
  uint64_t Cards = 0, Draw = 0;
  bool IsFirst = false;
  int64_t Bet = 0;  // on each card; 0 until it is played
  unsigned Selected = videobingo::AllCards;
  // The length is the number of extra balls taken, and the index is the ball's position. A chosen
  // 7 is stored as '7' and a chosen 12 as '<', which is '0' + 12; the highest, 60, still fits in a
  // plain character.
  std::string Taken;  // a sign for each extra ball: '0', or so many after it as the number that the player chose
  bool IsOver = false;
  // The bar as it was before the first ball of this match. A replay starts from it, so later
  // matches don't change what this one tells.
  BonusBar Bar;  // with this stake in it
};

// Draws a match from its first ball on, and remembers what an answer has to tell.
struct VideoBingo::Telling {
  // Keeps a reference to the match, which has to outlive this object. The rewards of all thirty
  // balls pile up and Told stays 0, so the first settlement pays everything won so far.
  explicit Telling(const Kept& kept) : Of(kept), Drum(kept.Cards, kept.Draw, kept.Selected), Bar(kept.Bar) {
    for (int ball = 0; ball < videobingo::Balls; ++ball) {
      Next();
      Balls.push_back(uint32_t(Drum.Newest()));
    }
    // The lesson offers extra balls whatever its seeds would say.
    Offers = kept.IsFirst ? Round::Offer::Paid : Drum.Offers();
  }
  // The extra ball that stands there; what came before it was told.
  void Extra(size_t position) {
    for (size_t i = 0; i <= position; ++i) {
      Rewards.Clear();
      Hot.clear();
      Told = Won;
      Next(Of.Taken[i] - '0');
      ++Extras;
    }
  }

  // Only the first ball can differ by offer. The last line takes for granted that something was
  // offered: with None it would say lucky, so callers look at Offers first.
  wire::ExtraBallType TypeOf(size_t position) const {
    if (Of.IsFirst && position < 3) return wire::EXTRA_BALL_TYPE_FREE;  // a newcomer's gift; the last brings the bonus
    if (position || Offers == Round::Offer::Paid) return wire::EXTRA_BALL_TYPE_NORMAL;
    return Offers == Round::Offer::FirstFree ? wire::EXTRA_BALL_TYPE_FREE : wire::EXTRA_BALL_TYPE_LUCKY;
  }
  // The price of the ball after those drawn so far, as Extras is also the next position. It is 0
  // when nothing is offered, when all ten are taken, or when the next one is free or lucky.
  int64_t Price() const {
    const bool isPaid = Offers != Round::Offer::None && Extras < videobingo::ExtraBalls &&
                        TypeOf(Extras) == wire::EXTRA_BALL_TYPE_NORMAL;
    return isPaid ? Drum.Price(Of.Bet) : 0;
  }

  // Serves responses of two shapes. One that has a list of balls gets the balls and the types of
  // all ten extra balls; another gets just the newest ball. The choice is made at compile time by
  // whether add_balls exists.
  template <class Response>
  Response Fill(uint64_t balance) const {
    Response response;
    *response.mutable_rewards() = Rewards;
    const auto isBar = [](const wire::Reward& reward) { return reward.has_bar_status(); };
    // Before any extra ball the player has to learn where the bar stands, so its status is added
    // unless a hit has already reported it.
    if (!Extras && std::ranges::none_of(Rewards, isBar)) *response.add_rewards() = BarNow();
    auto& marked = *response.add_rewards();
    marked.set_id("bar-pivot");
    marked.mutable_bar_pivot()->set_card_index(uint32_t(Drum.Marked().Card));
    marked.mutable_bar_pivot()->set_cell_index(uint32_t(Drum.Marked().Cell));
    for (int card = 0; card < videobingo::Cards; ++card) {
      // CardOf marks every card as enabled, as fits a match not yet played; the next line puts the
      // real choice in its place.
      auto& told = *response.add_cards() = CardOf(Drum, card);
      told.set_enabled(Of.Selected >> card & 1);
      told.set_won(uint64_t(WonBy[size_t(card)]));
    }
    response.set_won(uint64_t(Won));
    for (const auto& [ball, cells] : Hot) (*response.mutable_hot_cells())[ball] = cells;
    response.set_next_ball_price(uint64_t(Price()));
    response.set_wallet_balance(balance);
    if constexpr (requires { response.add_balls(0); }) {
      for (const uint32_t ball : Balls) response.add_balls(ball);
      for (size_t i = 0; i < videobingo::ExtraBalls && Offers != Round::Offer::None; ++i)
        response.add_extra_balls(TypeOf(i));
    } else {
      response.set_ball(uint32_t(Drum.Newest()));
    }
    return response;
  }
  // Needs only the numbers on the cards, so Keep can use it for a match that has no stake yet.
  static wire::Card CardOf(const Round& round, int card) {
    wire::Card told;
    told.set_rows(videobingo::Rows);
    told.set_columns(videobingo::Columns);
    told.set_enabled(true);
    for (int cell = 0; cell < videobingo::CellsOfCard; ++cell)
      told.add_cells()->set_number(uint32_t(round.NumberAt(card, cell)));
    return told;
  }

  const Kept& Of;
  Round Drum;
  BonusBar Bar;
  Round::Offer Offers = Round::Offer::None;
  std::vector<uint32_t> Balls;
  size_t Extras = 0;
  int64_t Won = 0, Told = 0;

 private:
  // The ball is drawn first, since both the rewards and the near misses are read from the marks it
  // leaves. With a number of 0 the drum decides.
  void Next(int number = 0) {
    for (const auto& [card, index] : Drum.Draw(number)) Reward(card, Patterns()[index]);
    // Indexing makes an entry even when nothing is near, so every ball told has one, if perhaps an
    // empty one.
    auto& hot = Hot[uint32_t(Drum.Newest())];
    Drum.ForEachNear([&](int card, int cell, size_t pattern) {
      auto& near = *hot.add_cells();
      near.set_ball(uint32_t(Drum.NumberAt(card, cell)));
      near.set_card_index(uint32_t(card));
      near.set_cell_index(uint32_t(cell));
      near.set_pattern_name(Patterns()[pattern].Name);
      near.set_amount(uint64_t(Patterns()[pattern].Pays * Of.Bet));
    });
    // A number comes once in a match, so a match moves the bar by one step at most.
    if (Drum.HitsBar()) HitBar();
  }
  // The line itself counts for the card and for the match, but the picking game only for the
  // match. With a bet of 5, a bonus adds 100 to both; if three picks bring 10, 2 and 25, Won grows
  // by another 185 and WonBy does not.
  void Reward(int card, const videobingo::Pattern& pattern) {
    const std::string name = "-" + std::to_string(card) + "-" + pattern.Name;
    const int64_t pays = pattern.Pays * Of.Bet;
    auto& reward = *Rewards.Add();
    // Both rewards of a bonus end in the same card and pattern, as in "pattern-match-2-Bonus" and
    // "multi-collect-2-Bonus", which ties the game to the line that opened it.
    reward.set_id("pattern-match" + name);
    reward.mutable_pattern_match()->set_card_index(uint32_t(card));
    reward.mutable_pattern_match()->set_pattern_name(pattern.Name);
    reward.mutable_pattern_match()->set_amount(uint64_t(pays));
    WonBy[size_t(card)] += pays;
    Won += pays;
    if (!pattern.IsBonus) return;
    const auto records = Drum.RecordsOf(card);
    auto& bonus = *Rewards.Add();
    bonus.set_id("multi-collect" + name);
    bonus.mutable_multi_collect_bonus()->set_num_picks(uint32_t(records.Picks));
    for (const int prize : records.Prizes)
      bonus.mutable_multi_collect_bonus()->add_collectables(uint64_t(prize * Of.Bet));
    Won += Of.Bet * std::accumulate(records.Prizes.begin(), records.Prizes.begin() + records.Picks, int64_t(0));
  }
  wire::Reward BarNow() const {
    wire::Reward reward;
    reward.set_id("bar-status-" + std::to_string(Bar.Filled));
    reward.mutable_bar_status()->set_bar_size(BonusBar::Size);
    reward.mutable_bar_status()->set_bar_filled(uint32_t(Bar.Filled));
    reward.mutable_bar_status()->set_accumulated_prize(uint64_t(Bar.Chips()));
    return reward;
  }
  // The status is added before the bar is emptied, so the player sees it full. The wheel pays
  // quarters of what lies in the bar: with 1,000 chips in it, a stop of 2 wins 500 and a stop of
  // 12 wins 3,000. Resetting comes last, and Settle then saves the empty bar.
  void HitBar() {
    const bool isFull = Bar.Hit();
    *Rewards.Add() = BarNow();
    if (!isFull) return;
    auto& wheel = *Rewards.Add();
    wheel.set_id("roulette");
    for (size_t stop = 0; stop < BonusBar::Quarters.size(); ++stop)
      wheel.mutable_roulette_bonus()->add_elements(uint64_t(Bar.Wins(stop)));
    wheel.mutable_roulette_bonus()->set_selected_index(uint32_t(Drum.WheelStop()));
    Won += Bar.Wins(Drum.WheelStop());
    Bar = {};
  }

  google::protobuf::RepeatedPtrField<wire::Reward> Rewards;
  std::map<uint32_t, wire::HotCellSet> Hot;  // by ball
  std::array<int64_t, videobingo::Cards> WonBy = {};
};

VideoBingo::VideoBingo(Portal& portal) : m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()) {
  Seeds = rules::Chance(portal.Entropy());
  // The seeds are unsigned but stored as signed integers; Keep and Find cast them there and back
  // without losing a bit. The growing number gives the order in which old matches are dropped.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS videobingo (number INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER, id TEXT "
      "UNIQUE, "
      "cards INTEGER, draw INTEGER, first INTEGER, bet INTEGER, selected INTEGER, taken TEXT, over INTEGER, "
      "filled INTEGER, bar INTEGER)");
  // One bar for each account, with the id of the match that last changed it. Extra compares that
  // id before it lets a match go on.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS videobingo_bars (account INTEGER PRIMARY KEY, filled INTEGER, bar INTEGER, "
      "match TEXT)");
  m_database.Run("CREATE TABLE IF NOT EXISTS videobingo_taught (account INTEGER PRIMARY KEY)");
}

bool VideoBingo::IsTaught(const Account& who) {
  return !m_database.Ask("SELECT 1 FROM videobingo_taught WHERE account = ?", {who.Id}).empty();
}
void VideoBingo::SetTaught(const Account& who) {
  // Both the first stake on a lesson and the end of the tutorial come here, so a second call must
  // do no harm.
  m_database.Run("INSERT OR IGNORE INTO videobingo_taught VALUES (?)", {who.Id});
}

wire::Machine VideoBingo::Machine(const Account& who) {
  wire::Machine machine;
  machine.set_id(MachineId);
  machine.set_name("Saturday Night");
  machine.set_extra_balls_len(videobingo::ExtraBalls);
  machine.set_balls(videobingo::Balls);
  machine.set_cards(videobingo::Cards);
  machine.set_cards_rows(videobingo::Rows);
  machine.set_cards_columns(videobingo::Columns);
  for (const uint64_t bet : Bets) machine.add_allowed_bet_amounts(bet);
  for (const auto& pattern : Patterns()) {
    auto& told = *machine.add_patterns();
    // A pattern with no full line in it, such as V, is told as not linear.
    const uint32_t lines = rules::videobingo::LinesIn(pattern.Cells, videobingo::Rows, videobingo::Columns);
    told.set_name(pattern.Name);
    told.set_pay(uint64_t(pattern.Pays));
    told.set_bonus(pattern.IsBonus);
    told.set_linear(lines > 0);
    told.set_lines_number(lines);
    for (const auto& [from, to] : pattern.Segments) {
      auto& segment = *told.add_segments();
      segment.mutable_from()->set_row(from.Row);
      segment.mutable_from()->set_column(from.Column);
      segment.mutable_to()->set_row(to.Row);
      segment.mutable_to()->set_column(to.Column);
    }
  }
  const auto bar = BarOf(who).first;
  machine.set_progressive(true);
  machine.mutable_progressive_status()->set_bar_size(BonusBar::Size);
  machine.mutable_progressive_status()->set_bar_filled(uint32_t(bar.Filled));
  machine.mutable_progressive_status()->set_accumulated_prize(uint64_t(bar.Chips()));
  return machine;
}

wire::Match VideoBingo::Deal(const Account& who, const std::string& parent) {
  // Find looks only among this player's matches, so an empty, dropped or foreign id simply leads
  // to new cards. The draw seed is new in either case.
  const auto last = Find(who, parent);
  const uint64_t cards = last ? last->Cards : Seeds.Next();
  return Keep(who, cards, Seeds.Next(), false);
}

wire::Match VideoBingo::DealFirst(const Account& who) {
  // The search runs once, at the first call, and starts from a fixed seed, so every newcomer gets
  // the same cards and balls.
  static const auto seeds = [] {
    rules::Chance chance(1);
    std::pair<uint64_t, uint64_t> found;
    // Braces fix the order in which the two seeds are drawn, from left to right.
    do found = {chance.Next(), chance.Next()};
    while (!IsForNewcomers(found.first, found.second));
    return found;
  }();
  return Keep(who, seeds.first, seeds.second, true);
}

// Stores a match with a bet of 0, which marks it as not yet played. The answer holds only the id
// and the cards and tells nothing of the draw.
wire::Match VideoBingo::Keep(const Account& who, uint64_t cards, uint64_t draw, bool isFirst) {
  wire::Match match;
  match.set_id(NewId(Seeds));
  const Round round(cards, draw);
  for (int card = 0; card < videobingo::Cards; ++card) *match.add_cards() = Telling::CardOf(round, card);
  m_database.Run(
      "INSERT INTO videobingo (account, id, cards, draw, first, bet, selected, taken, over, filled, bar) "
      "VALUES (?, ?, ?, ?, ?, 0, 0, '', 0, 0, 0)",
      {who.Id, match.id(), int64_t(cards), int64_t(draw), int64_t(isFirst)});
  // The inner query finds the 51st newest match, and it goes with all older ones. With fifty or
  // fewer it yields NULL, the comparison is not true for any row, and nothing is deleted.
  m_database.Run(
      "DELETE FROM videobingo WHERE account = ?1 AND number <= "
      "(SELECT number FROM videobingo WHERE account = ?1 ORDER BY number DESC LIMIT 1 OFFSET ?2)",
      {who.Id, Remembered});
  return match;
}

std::optional<VideoBingo::Kept> VideoBingo::Find(const Account& who, const std::string& match) {
  // The numbers passed to row.Int and row.Text below follow the order of these columns, so change
  // both together.
  const auto rows = m_database.Ask(
      "SELECT cards, draw, first, bet, selected, taken, over, filled, bar FROM videobingo WHERE id = ? AND account = ?",
      {match, who.Id});
  if (rows.empty()) return std::nullopt;
  const auto& row = rows[0];
  return Kept{.Id = match,
              .Cards = uint64_t(row.Int(0)),
              .Draw = uint64_t(row.Int(1)),
              .IsFirst = row.Int(2) != 0,
              .Bet = row.Int(3),
              .Selected = unsigned(row.Int(4)),
              .Taken = row.Text(5),
              .IsOver = row.Int(6) != 0,
              .Bar = {.Filled = int(row.Int(7)), .Hundredths = row.Int(8)}};
}

std::pair<BonusBar, std::string> VideoBingo::BarOf(const Account& who) {
  const auto rows = m_database.Ask("SELECT filled, bar, match FROM videobingo_bars WHERE account = ?", {who.Id});
  // Who has not played yet has an empty bar that belongs to no match.
  if (rows.empty()) return {};
  return {{.Filled = int(rows[0].Int(0)), .Hundredths = rows[0].Int(1)}, rows[0].Text(2)};
}

// Call it once for each new stake or ball, not for a repeated answer, because it pays again each
// time. After Play the difference is all that thirty balls won; after Extra it is what the newest
// ball won.
uint64_t VideoBingo::Settle(const Account& who, const Telling& told) {
  m_database.Run("REPLACE INTO videobingo_bars VALUES (?, ?, ?, ?)",
                 {who.Id, int64_t(told.Bar.Filled), told.Bar.Hundredths, told.Of.Id});
  return uint64_t(m_accounts.Pay(who.Id, told.Won - told.Told).value_or(0));
}

// A lesson can be staked once, and above the lowest bet only up to a tenth of the player's chips:
// with 10,000 chips, 800 on four cards passes and 2,000 is refused.
Answer<wire::PlayMatchResponse> VideoBingo::Play(const Account& who, const wire::PlayMatchRequest& request) {
  auto match = Find(who, request.match_id());
  if (!match) return NoSuchMatch;
  // A match already played is told again before the request is looked at, so neither a retry nor a
  // different stake can charge twice.
  if (match->Bet) return Telling(*match).Fill<wire::PlayMatchResponse>(Balance(who));

  match->Selected = 0;
  // Cards out of range set no bit and repeated ones set the same bit, so the count of bits falls
  // short of the size of the list and the check below refuses both. For {0, 0, 1, 2} it is 3
  // against 4.
  for (const uint32_t card : request.selected_cards())
    if (card < videobingo::Cards) match->Selected |= 1u << card;
  const auto cards = uint64_t(std::popcount(match->Selected));
  // The test for no cards comes first, as it guards the division.
  const bool isWhole = cards && cards == uint64_t(request.selected_cards_size()) && request.bet_amount() % cards == 0;
  if (!isWhole || std::ranges::find(Bets, request.bet_amount() / cards) == std::end(Bets))
    return Refusal{engine::Status::InvalidArgument, "no such bet"};
  const int64_t stake = int64_t(request.bet_amount());
  // The lesson always wins: once, and no fortune.
  if (match->IsFirst && (IsTaught(who) || (stake / int64_t(cards) > int64_t(Bets[0]) && stake > who.Chips / 10)))
    return NotNow;
  // Nothing has been written yet, so a player who can't pay leaves the match as it was dealt.
  if (!m_accounts.Pay(who.Id, -stake)) return TooFewChips;
  match->Bet = stake / int64_t(cards);
  // The copy takes its share of the stake, 140 hundredths for 20 chips, and is stored with the
  // match as the start of each replay. The player's own bar changes only in Settle.
  match->Bar = BarOf(who).first;
  match->Bar.Take(stake);
  m_database.Run("UPDATE videobingo SET bet = ?, selected = ?, filled = ?, bar = ? WHERE id = ?",
                 {match->Bet, int64_t(match->Selected), int64_t(match->Bar.Filled), match->Bar.Hundredths, match->Id});
  // Marks the lesson as used at the stake, not at the end, so another lesson match dealt earlier
  // can't be played as well.
  if (match->IsFirst) SetTaught(who);
  const Telling told(*match);
  return told.Fill<wire::PlayMatchResponse>(Settle(who, told));
}

// New balls have to be taken in order, and only in the match that the bar names: an older match
// would save its own old copy of the bar over the newer one.
Answer<wire::ExtraBallResponse> VideoBingo::Extra(const Account& who, const std::string& id, uint32_t position,
                                                  uint32_t number) {
  auto match = Find(who, id);
  if (!match) return NoSuchMatch;
  if (!match->Bet) return NotNow;
  Telling told(*match);
  // This ball was taken before, so it is told again for nothing, whatever number comes with the
  // request and even when the match is over.
  if (position < match->Taken.size()) {
    told.Extra(position);
    return told.Fill<wire::ExtraBallResponse>(Balance(who));
  }
  // What lies in the bar belongs to the newest match.
  if (match->IsOver || told.Offers == Round::Offer::None || position != match->Taken.size() ||
      position >= videobingo::ExtraBalls || BarOf(who).second != id)
    return NotNow;
  // Brings the replay to just before the new ball, the state on which its price and the numbers
  // still in the drum depend.
  if (position) told.Extra(position - 1);
  const bool isChosen = told.TypeOf(position) == wire::EXTRA_BALL_TYPE_LUCKY;
  // A lucky ball needs a number and the others must come without one. The range is tested before
  // IsDrawn, which uses the number as an index.
  if (isChosen != (number > 0) || number > videobingo::Numbers || (number && told.Drum.IsDrawn(int(number))))
    return Refusal{engine::Status::InvalidArgument, "no such ball"};
  if (!m_accounts.Pay(who.Id, -told.Price())) return TooFewChips;
  match->Taken += char('0' + number);
  m_database.Run("UPDATE videobingo SET taken = ? WHERE id = ?", {match->Taken, id});
  // A new replay, since the old one has already drawn the earlier extra balls and Extra starts
  // from the first.
  Telling now(*match);
  now.Extra(position);
  return now.Fill<wire::ExtraBallResponse>(Settle(who, now));
}

// Closes the match to new balls. It pays nothing, because each win was paid when its ball was
// told; the sum in the response is for show.
Answer<wire::CollectResponse> VideoBingo::Collect(const Account& who, const std::string& id) {
  const auto match = Find(who, id);
  if (!match) return NoSuchMatch;
  if (!match->Bet) return NotNow;
  if (!match->IsOver) m_database.Run("UPDATE videobingo SET over = 1 WHERE id = ?", {id});
  Telling told(*match);
  if (!match->Taken.empty()) told.Extra(match->Taken.size() - 1);
  wire::CollectResponse response;
  response.set_won(uint64_t(told.Won));
  response.set_wallet_balance(Balance(who));
  // Shows the balls that the drum would have given for the places not taken, and none if no extra
  // balls were offered.
  if (told.Offers != Round::Offer::None)
    for (const int ball : told.Drum.Rest(videobingo::ExtraBalls - int(told.Extras)))
      response.add_remaining_extra_balls(uint32_t(ball));
  return response;
}

Answer<wire::SyncResponse> VideoBingo::Sync(const Account& who, const std::string& id) {
  const auto match = Find(who, id);
  if (!match) return NoSuchMatch;
  if (!match->Bet) return NotNow;
  // Tells the match as it stood after the thirty balls, with today's balance. An extra ball taken
  // since can be asked for by its position through Extra.
  return Telling(*match).Fill<wire::SyncResponse>(Balance(who));
}

// Reads the stored chips anew, as who may be a copy from before a payment. The account has to
// exist.
uint64_t VideoBingo::Balance(const Account& who) { return uint64_t(m_accounts.Find(who.Id)->Chips); }

}  // namespace localportal
