/*
 * Plays back an answer that arrives whole as a match that unfolds ball by ball. Open, Deal and
 * Begin set up the patterns, the cards and a clean state, in that order; the Take methods then
 * queue balls, rewards and hot cells without showing them. Each Release marks one ball, after
 * which Next hands out one due gain per call until it has none, and Count adds a shown gain to the
 * sums. Settle replaces the running sums by the told ones. Cards and patterns are bit masks over
 * the same cell indexes, so a pattern is full when no bit of it is missing from the marks.
 */
#include "videobingo/match.h"

#include <algorithm>
#include <bit>

namespace videobingo {

namespace shapes = rules::videobingo;

namespace {

// Counted back from the number of offered balls, not from the number of places.
constexpr size_t LastPlaces = 2;

// The cells of a run in the order from one end to the other.
std::vector<int> Walk(const wire::Segment& segment, uint32_t rows, uint32_t columns) {
  const shapes::Place from{segment.from().row(), segment.from().column()},
      to{segment.to().row(), segment.to().column()};
  auto cells = shapes::Between(from, to, rows, columns);
  std::vector<int> walk;
  // Clearing the lowest set bit each time yields the indexes in rising order: a mask of binary
  // 1010 gives 1, then 3.
  for (; cells; cells &= cells - 1) walk.push_back(std::countr_zero(cells));
  // The mask has lost the direction of the segment. Joining runs in Open needs the true first and
  // last cell, so it is restored here.
  const bool isBackwards = from.Row > to.Row || (from.Row == to.Row && from.Column > to.Column);
  if (isBackwards) std::ranges::reverse(walk);
  return walk;
}

}  // namespace

bool Match::Open(const wire::Machine& machine) {
  m_rows = machine.cards_rows();
  m_columns = machine.cards_columns();
  // At most 8 by 8 cells keeps every cell index within a 64-bit mask, and at least one cell keeps
  // the shift in AreAllFull below 64.
  if (!m_rows || !m_columns || m_rows > 8 || m_columns > 8 || machine.allowed_bet_amounts().empty()) return false;
  m_shapes.clear();
  for (const auto& pattern : machine.patterns()) {
    Shape shape{.name = pattern.name(),
                .pays = int64_t(pattern.pay()),
                .rows = int(m_rows),
                .columns = int(m_columns),
                .isBonus = pattern.bonus()};
    for (const auto& segment : pattern.segments()) {
      const auto walk = Walk(segment, m_rows, m_columns);
      if (walk.empty()) continue;
      // A segment that starts where the last one ended continues the same line, and the shared
      // cell is skipped: 0 1 2 and 2 5 become 0 1 2 5. Only the latest run is compared, so the
      // order of the segments matters.
      if (!shape.Runs.empty() && shape.Runs.back().back() == walk.front())
        shape.Runs.back().insert(shape.Runs.back().end(), walk.begin() + 1, walk.end());
      else
        shape.Runs.push_back(walk);
      // Cells where segments cross are listed once, at their first visit; the mask tells which are
      // already in.
      for (const int cell : walk)
        if (!(shape.Cells >> cell & 1)) shape.cells.push_back(cell), shape.Cells |= shapes::Cells(1) << cell;
    }
    // A pattern without cells would count as full on any card, since nothing of it could be
    // missing.
    if (!shape.Cells) continue;
    shape.lines = int(shapes::LinesIn(shape.Cells, m_rows, m_columns));
    shape.isBingo = shape.lines == int(m_rows);
    if (shape.isBingo) shape.Runs.clear();
    m_shapes.push_back(shape);
  }
  m_bar = {};
  if (machine.progressive()) {
    const auto& bar = machine.progressive_status();
    // A size of at least 1 keeps an empty bar from passing the test for a full one in Next.
    m_bar = {true, std::max(1, int(bar.bar_size())), int(bar.bar_filled()), int64_t(bar.accumulated_prize())};
  }
  m_places.resize(std::min<size_t>(machine.extra_balls_len(), MostPlaces));
  return !m_shapes.empty();
}

// Everything is checked on a local list first, so a refusal leaves the present cards as they were.
bool Match::Deal(const wire::Match& match) {
  const size_t cells = size_t(m_rows) * m_columns;
  if (match.cards().empty() || size_t(match.cards_size()) > MostCards) return false;
  std::vector<Card> cards;
  for (const auto& told : match.cards()) {
    if (size_t(told.cells_size()) != cells) return false;
    Card card;
    for (const auto& cell : told.cells()) card.Numbers.push_back(cell.number());
    // Being in or out belongs to the position, not to the numbers: a new card takes it over from
    // the one it replaces, and a further card starts in.
    card.IsIn = cards.size() >= m_cards.size() || m_cards[cards.size()].IsIn;
    cards.push_back(std::move(card));
  }
  // The same cards stay as they lie, with all that was won on them.
  if (std::ranges::equal(cards, m_cards, {}, &Card::Numbers, &Card::Numbers)) return true;
  m_cards = std::move(cards);
  // Marks, hot cells and rewards refer to cards by index, so none may outlive the cards they were
  // told for.
  Begin(m_bet);
  return true;
}

void Match::Turn(size_t card) {
  // Only taking out the last card that is in is refused; a card that is out can always come back.
  if (card >= m_cards.size() || (m_cards[card].IsIn && CardsIn().size() == 1)) return;
  m_cards[card].IsIn = !m_cards[card].IsIn;
}

std::vector<uint32_t> Match::CardsIn() const {
  std::vector<uint32_t> in;
  for (size_t card = 0; card < m_cards.size(); ++card)
    if (m_cards[card].IsIn) in.push_back(uint32_t(card));
  return in;
}

void Match::Begin(int64_t bet) {
  m_bet = bet;
  m_won = m_toldWon = 0;
  // Rebuilding the card from these two fields resets all others to their defaults, including any
  // that are added later.
  for (auto& card : m_cards) card = {.Numbers = std::move(card.Numbers), .IsIn = card.IsIn};
  // The places are emptied but keep their count, which comes from Open or Take. The bonus bar is
  // left alone here and carries over to the next match.
  for (auto& place : m_places) place = {};
  m_balls.clear();
  m_drawn.clear();
  m_waiting.clear();
  m_hot.clear();
  m_near.clear();
  m_rewards.clear();
  m_given.clear();
  m_types.clear();
  m_taken = 0;
  m_isStarDue = m_isWheelDue = m_hasNewChance = false;
}

// Finds the first pattern of that name. Patterns that Open dropped give none, just like unknown
// names.
std::optional<size_t> Match::ShapeOf(const std::string& name) const {
  const auto shape = std::ranges::find(m_shapes, name, &Shape::name);
  return shape == m_shapes.end() ? std::nullopt : std::optional(size_t(shape - m_shapes.begin()));
}

// Filters what both kinds of answer share. Card indexes, cell indexes and pattern names are
// checked here, because Release, Give and Cards later use them unchecked.
template <class Response>
void Match::TakeTold(const Response& told) {
  for (const auto& reward : told.rewards()) {
    if (reward.payload_case() == wire::Reward::PAYLOAD_NOT_SET) continue;  // one of a kind that isn't known here
    // Without a bar no stars are set, so no star can become due either.
    if (!m_bar.isThere && (reward.has_bar_pivot() || reward.has_bar_status())) continue;
    if (reward.has_bar_pivot()) {
      const auto& at = reward.bar_pivot();
      if (at.card_index() < m_cards.size() && at.cell_index() < m_cards[at.card_index()].Numbers.size())
        m_cards[at.card_index()].Stars |= shapes::Cells(1) << at.cell_index();
      continue;
    }
    // An id counts once per match, whether its reward is still waiting or was already given.
    const bool isKnown = m_given.contains(reward.id()) ||
                         std::ranges::any_of(m_rewards, [&](const auto& one) { return one.id() == reward.id(); });
    if (isKnown || (reward.has_pattern_match() && (reward.pattern_match().card_index() >= m_cards.size() ||
                                                   !ShapeOf(reward.pattern_match().pattern_name()))))
      continue;
    // The prize changes at once, while the filled part waits in the reward until its star is
    // shown.
    if (reward.has_bar_status()) m_bar.prize = int64_t(reward.bar_status().accumulated_prize());
    m_rewards.push_back(reward);
  }
  // The list told last for a ball replaces an earlier one; it isn't added to it.
  for (const auto& [ball, hot] : told.hot_cells()) {
    auto& near = m_hot[ball];
    near.clear();
    for (const auto& cell : hot.cells())
      if (const auto shape = ShapeOf(cell.pattern_name());
          shape && cell.card_index() < m_cards.size() && m_cards[cell.card_index()].IsIn &&
          cell.cell_index() < m_cards[cell.card_index()].Numbers.size())
        near.push_back({cell.card_index(), cell.cell_index(), *shape, int64_t(cell.amount())});
  }
  // Only noted for now: Settle applies these sums, so that the cards don't give away wins ahead of
  // their balls.
  for (size_t card = 0; card < std::min(m_cards.size(), size_t(told.cards_size())); ++card)
    m_cards[card].Told = int64_t(told.cards(int(card)).won());
  m_toldWon = int64_t(told.won());
}

void Match::Take(const wire::PlayMatchResponse& told) {
  TakeTold(told);
  m_waiting.assign(told.balls().begin(), told.balls().end());
  // What is offered counts, not what the machine is said to have.
  if (size_t(told.extra_balls_size()) > m_places.size())
    m_places.resize(std::min<size_t>(size_t(told.extra_balls_size()), MostPlaces));
  // The types are appended, so Begin must have emptied them. Stopping at the number of places
  // ensures that each offered ball has somewhere to lie.
  for (const int type : told.extra_balls())
    if (m_types.size() < m_places.size()) m_types.push_back(wire::ExtraBallType(type));
}

bool Match::Repeat(const wire::SyncResponse& told) {
  wire::Match match;
  *match.mutable_cards() = told.cards();
  // Deal leaves equal cards untouched, marks included, which is why Begin must still follow below.
  if (!Deal(match)) return false;
  const bool areIn = std::ranges::none_of(told.cards(), &wire::Card::enabled);  // then nobody has said which
  for (size_t card = 0; card < m_cards.size(); ++card) m_cards[card].IsIn = areIn || told.cards(int(card)).enabled();
  Begin(m_bet);
  wire::PlayMatchResponse played;  // the same fields
  // Going through the serialized form carries over the fields by their numbers, so the two
  // messages must keep these in step.
  played.ParseFromString(told.SerializeAsString());
  // This comes after the cards were set in or out, since hot cells of a card that is out are
  // dropped on taking.
  Take(played);
  return true;
}

// The ball only joins the queue and still needs a Release. A place out of range loses its picture,
// not the ball.
void Match::Take(const wire::ExtraBallResponse& told, size_t place) {
  TakeTold(told);
  m_waiting.push_back(told.ball());
  ++m_taken;
  if (place < m_places.size()) m_places[place] = {"ball", told.ball()};
}

void Match::Take(const wire::CollectResponse& told) {
  m_won = m_toldWon = int64_t(told.won());
  m_near.clear();
  auto ball = told.remaining_extra_balls().begin();
  // The balls not bought fill the free places from the front. Once the types are cleared below,
  // nothing is offered any more, and a second call fills no places.
  if (!m_types.empty())
    for (auto& place : m_places)
      if (place.look.empty() && ball != told.remaining_extra_balls().end()) place = {"missed", *ball++};
  m_types.clear();
}

// Needs a waiting ball, so ask HasBall first. Call Next until it gives none before the next
// Release, or gains will appear with a later ball.
void Match::Release() {
  const uint32_t ball = m_waiting.front();
  m_waiting.pop_front();
  // Once an extra ball has been taken, released balls count as drawn but no longer join the
  // regular ones.
  if (!m_taken) m_balls.push_back(ball);
  m_drawn.insert(ball);
  for (auto& card : m_cards) {
    if (!card.IsIn) continue;
    for (size_t cell = 0; cell < card.Numbers.size(); ++cell) {
      if (card.Numbers[cell] != ball) continue;
      card.Marked |= shapes::Cells(1) << cell;
      m_isStarDue |= card.Stars >> cell & 1;
    }
    // With cells 0011 and marks 0111 nothing is missing, so the cells turn to won. This follows
    // from the marks alone and doesn't wait for a reward.
    for (const auto& shape : m_shapes)
      if (!(shape.Cells & ~card.Marked)) card.Won |= shape.Cells;
  }
  // The hot cells of a ball describe all chances after it. A ball without any therefore ends the
  // chances that stood before.
  const auto near = m_hot.find(ball);
  const auto before = std::exchange(m_near, near == m_hot.end() ? std::vector<Near>() : near->second);
  // Only card and cell are compared: another pattern waiting for the same cell is no new chance.
  m_hasNewChance = std::ranges::any_of(m_near, [&](const Near& one) {
    return std::ranges::none_of(before, [&](const Near& old) { return old.Card == one.Card && old.Cell == one.Cell; });
  });
}

bool Match::IsFull(const wire::Reward& reward) const {
  const auto& match = reward.pattern_match();
  return !(m_shapes[*ShapeOf(match.pattern_name())].Cells & ~m_cards[match.card_index()].Marked);
}

// Takes the first match in the order of arrival. The id moves to the given ones, which keeps
// repeats out and unlocks bonus games in Next.
std::optional<Match::Gain> Match::Give(const std::function<bool(const wire::Reward&)>& isDue) {
  const auto found = std::ranges::find_if(m_rewards, isDue);
  if (found == m_rewards.end()) return std::nullopt;
  // A copy, because erasing makes the iterator invalid.
  const auto reward = *found;
  m_rewards.erase(found);
  m_given.insert(reward.id());
  Gain gain;
  if (reward.has_pattern_match()) {
    gain.What = Gain::Is::Pattern;
    gain.Card = reward.pattern_match().card_index();
    gain.Pattern = m_shapes[*ShapeOf(reward.pattern_match().pattern_name())];
    gain.Chips = int64_t(reward.pattern_match().amount());
  } else if (reward.has_multi_collect_bonus()) {
    const auto& bonus = reward.multi_collect_bonus();
    gain.What = Gain::Is::Records;
    gain.Prizes.assign(bonus.collectables().begin(), bonus.collectables().end());
    // No number of picks means that all prizes are won. With 3 picks out of 5, 10, 20 and 40 the
    // first three count, which makes 35.
    gain.Index = bonus.num_picks() ? std::min<size_t>(bonus.num_picks(), gain.Prizes.size()) : gain.Prizes.size();
    for (size_t i = 0; i < gain.Index; ++i) gain.Chips += gain.Prizes[i];
  } else if (reward.has_roulette_bonus()) {
    const auto& wheel = reward.roulette_bonus();
    gain.What = Gain::Is::Wheel;
    gain.Prizes.assign(wheel.elements().begin(), wheel.elements().end());
    gain.Index = wheel.selected_index();
    // An index beyond the prizes brings no chips, but is passed on as told.
    if (gain.Index < gain.Prizes.size()) gain.Chips = gain.Prizes[gain.Index];
  } else {
    // A gain from here keeps its default kind, a star, and has no chips. A size of zero leaves the
    // known one in force.
    if (reward.bar_status().bar_size() > 0) m_bar.size = int(reward.bar_status().bar_size());
    m_bar.filled = int(reward.bar_status().bar_filled());
  }
  return gain;
}

// Gives at most one gain per call, in a fixed order: star, wheel, full patterns, unlocked bonus
// games, then leftovers.
std::optional<Match::Gain> Match::Next() {
  if (std::exchange(m_isStarDue, false)) {
    m_isWheelDue = true;
    // Several bar states may be waiting. All are applied, but only the last is shown, as it holds
    // the newest count.
    std::optional<Gain> star;
    while (const auto status = Give([](const auto& one) { return one.has_bar_status(); })) star = status;
    if (star) return star;
  }
  // Stays due over several calls until no wheel is left. Only then is a full bar emptied, so it
  // still looks full while the wheel is shown.
  if (m_isWheelDue) {
    if (const auto wheel = Give([](const auto& one) { return one.has_roulette_bonus(); })) return wheel;
    m_isWheelDue = false;
    if (m_bar.filled >= m_bar.size) m_bar.filled = 0, m_bar.prize = 0;
  }
  if (const auto full = Give([this](const auto& one) { return one.has_pattern_match() && IsFull(one); })) return full;
  // A bonus game follows its pattern: their ids differ only in how they begin.
  constexpr std::string_view game = "multi-collect-", pattern = "pattern-match-";
  const auto isUnlocked = [&](const wire::Reward& one) {
    if (!one.has_multi_collect_bonus() || !one.id().starts_with(game)) return false;
    // The game "multi-collect-7a" is unlocked by a given id that begins with "pattern-match-7a",
    // whatever follows.
    const std::string begin = std::string(pattern) + one.id().substr(game.size());
    return std::ranges::any_of(m_given, [&](const auto& id) { return id.starts_with(begin); });
  };
  if (const auto bonus = Give(isUnlocked)) return bonus;
  // Whatever has been told is seen with the last ball at the latest.
  return HasBall() ? std::nullopt : Give([](const auto& one) { return !one.has_bar_status(); });
}

void Match::Count(const Gain& gain) {
  m_won += gain.Chips;
  // Wheels and bonus games add to the total but belong to no single card.
  if (gain.What != Gain::Is::Pattern) return;
  auto& card = m_cards[gain.Card];
  card.Chips += gain.Chips;
  card.Prize = {gain.Pattern, gain.Chips};
  card.Shines = true;
}

void Match::StopShining() {
  for (auto& card : m_cards) card.Shines = false;
}

void Match::Settle() {
  // Giving without showing still updates the bar, so it ends at the last told state.
  while (Give([](const auto& one) { return one.has_bar_status(); })) {
  }
  m_won = m_toldWon;
  for (auto& card : m_cards)
    if (card.Told) card.Chips = card.Told;  // else what was seen to be won
}

bool Match::AreAllFull() const {
  // Keeps one low bit per cell: 3 rows of 5 shift by 49 and leave 15 ones. Cards that are out
  // don't hold up the result.
  const auto all = ~shapes::Cells(0) >> (64 - m_rows * m_columns);
  return std::ranges::all_of(m_cards, [&](const Card& card) { return !card.IsIn || card.Marked == all; });
}

std::optional<size_t> Match::PlaceFor(std::optional<size_t> touched) const {
  const auto isFree = [this](size_t place) { return m_places[place].look.empty(); };
  const size_t left = m_types.size() - m_taken;
  if (touched && (*touched >= m_places.size() || !isFree(*touched))) return std::nullopt;
  // With 10 balls offered and none taken, places 0 to 7 can be chosen freely, while a touch on 8
  // or 9 falls through to the first free place.
  if (touched && (*touched + LastPlaces < m_types.size() || left <= LastPlaces)) return touched;
  for (size_t place = 0; place < m_places.size(); ++place)
    if (isFree(place)) return place;
  return std::nullopt;
}

std::vector<Match::Place> Match::Places(bool isOpen, bool isNextFree) const {
  auto places = m_places;
  if (!isOpen || !Offers()) return places;
  const size_t left = m_types.size() - m_taken;
  size_t next = m_taken;  // those that are free lie in front
  for (size_t i = 0; i < std::min(places.size(), m_types.size()); ++i) {
    if (!places[i].look.empty()) continue;
    // Free places are matched with the balls still to come in buying order. The argument concerns
    // only the very next ball; later ones are free by their type alone.
    const bool isFree =
        (next == m_taken && isNextFree) || (next < m_types.size() && m_types[next] == wire::EXTRA_BALL_TYPE_FREE);
    ++next;
    places[i].look = i + LastPlaces >= m_types.size() && left > LastPlaces ? "shut" : isFree ? "free" : "buy";
  }
  return places;
}

// Several patterns can wait for one cell, and their sums add up: 30 and 100 make 130.
std::map<std::pair<size_t, size_t>, int64_t> Match::Brought() const {
  std::map<std::pair<size_t, size_t>, int64_t> brought;
  for (const auto& near : m_near) brought[{near.Card, near.Cell}] += near.Chips;
  return brought;
}

std::vector<Match::CardLook> Match::Cards() const {
  std::vector<CardLook> looks;
  for (const auto& card : m_cards) {
    CardLook look{
        .columns = int(m_columns), .prize = card.Prize, .won = card.Chips, .isOut = !card.IsIn, .shines = card.Shines};
    for (size_t cell = 0; cell < card.Numbers.size(); ++cell)
      look.cells.push_back({.n = card.Numbers[cell],
                            .look = card.Won >> cell & 1      ? "won"
                                    : card.Marked >> cell & 1 ? "hit"
                                                              : "",
                            .star = bool(card.Stars >> cell & 1)});
    looks.push_back(std::move(look));
  }
  for (const auto& [at, chips] : Brought()) {
    auto& cell = looks[at.first].cells[at.second];
    cell.brings = chips;
    // Without a bet the limit would be zero and every chance would look big. With a bet of 10 it
    // takes 250.
    cell.isBig = m_bet > 0 && chips >= BigChance * m_bet;
  }
  for (const auto& near : m_near) {
    const auto& shape = m_shapes[near.Shape];
    auto& card = looks[near.Card];
    card.cells[near.Cell].isBonus |= shape.isBonus;
    for (const auto& run : shape.Runs) card.lines.push_back({run, shape.name});
  }
  return looks;
}

uint32_t Match::NumberAt(size_t card, size_t cell) const {
  return card < m_cards.size() && cell < m_cards[card].Numbers.size() ? m_cards[card].Numbers[cell] : 0;
}

// Chooses by what a single pattern pays, the first of equals, yet reports the sum of all patterns
// waiting for that cell.
std::optional<Match::Chance> Match::Dearest(bool isBingo) const {
  const Near* best = nullptr;
  for (const auto& near : m_near)
    if ((!isBingo || m_shapes[near.Shape].isBingo) && (!best || near.Chips > best->Chips)) best = &near;
  if (!best) return std::nullopt;
  return Chance{m_shapes[best->Shape], int(best->Card), int(best->Cell), NumberAt(best->Card, best->Cell),
                Brought().at({best->Card, best->Cell})};
}
std::optional<Match::Chance> Match::Best() const { return Dearest(false); }
std::optional<Match::Chance> Match::Bingo() const { return Dearest(true); }

uint32_t Match::BestNumber() const {
  auto near = m_near;
  // Sorting by card fixes the order in which numbers first appear below, and that order decides
  // ties.
  std::ranges::stable_sort(near, {}, &Near::Card);
  std::vector<std::pair<uint32_t, int64_t>> brought;  // by all cards; of two alike the last is the best
  for (const auto& one : near) {
    const uint32_t number = NumberAt(one.Card, one.Cell);
    const auto known = std::ranges::find(brought, number, &std::pair<uint32_t, int64_t>::first);
    if (known == brought.end())
      brought.emplace_back(number, one.Chips);
    else
      known->second += one.Chips;
  }
  // The stable sort keeps equal sums in that order, so the last one is the number that appeared
  // latest.
  std::ranges::stable_sort(brought, {}, &std::pair<uint32_t, int64_t>::second);
  if (!brought.empty()) return brought.back().first;
  std::vector<uint32_t> left;
  for (const auto& card : m_cards)
    for (const uint32_t number : card.Numbers)
      if (!IsDrawn(number)) left.push_back(number);
  // Without any chance an undrawn number is picked by the last regular ball, so the same state
  // gives the same answer: ball 7 with 5 left picks index 2. Zero means that all are drawn.
  return left.empty() ? 0 : left[m_balls.empty() ? 0 : m_balls.back() % left.size()];
}

bool Match::IsOneForBonus() const {
  return std::ranges::any_of(m_near, [this](const Near& near) { return m_shapes[near.Shape].isBonus; });
}

bool Match::IsChanceBig() const {
  return std::ranges::any_of(Brought(), [this](const auto& one) { return one.second >= BigChance * m_bet; });
}

std::vector<int> Match::Lacks(const Shape& shape) const {
  std::vector<int> cells;
  for (const auto& card : m_cards) {
    const int cell = card.IsIn ? shapes::LastOf(shape.Cells, card.Marked) : -1;
    // A larger pattern holds all cells of this one. If it also lacks just one, that must be the
    // same cell, and the smaller pattern keeps quiet.
    const bool isPart = std::ranges::any_of(m_shapes, [&](const Shape& other) {
      return other.name != shape.name && !(shape.Cells & ~other.Cells) && shapes::LastOf(other.Cells, card.Marked) >= 0;
    });
    if (cell >= 0 && !isPart && std::ranges::find(cells, cell) == cells.end()) cells.push_back(cell);
  }
  return cells;
}

}  // namespace videobingo
