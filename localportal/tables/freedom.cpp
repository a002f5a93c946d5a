#include "localportal/tables/freedom.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/message.h>
#include <google/protobuf/reflection.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <sstream>

namespace localportal {

namespace {

using google::protobuf::Message;
using google::protobuf::Reflection;
using google::protobuf::Timestamp;
using Field = google::protobuf::FieldDescriptor;

// ---- What only one game leaves open: its fields, from its package on

using Fields = std::vector<std::string>;
// Whoever is meant where nobody is named is the one who hears it.
const Fields mine = {"tute.CashChargedEvent.player_id"};
// The id says all that the event has to tell of a player.
const Fields idsOnly = {"jogodobicho.PlayerCashChargedEvent.player", "jogodobicho.PlayerKickedEvent.player",
                        "poker.PlayerKickedEvent.player"};
// Lists of players, or of sides, in which no place means anything.
const Fields players = {"buraco.Match.team_one",  "buraco.Match.team_two",  "buraco.Round.teams",
                        "chinchon.Match.players", "dominoes.Match.players", "dominoes.Round.players"};
// What only the portal understands.
const Fields marks = {"dominoes.Tile.rank"};
// The rest tells it as well.
const Fields spare = {"rummy.Round.started", "rummy.Round.prepared", "belote.RoundSummarizedEvent.winner",
                      "tute.Summary.total_rounds_won"};
// A joker's rank is any number, which comes back.
const Fields jokers = {"buraco.Card.rank"};
// Events that need not come if this is empty.
const Fields news = {"roulette.PlayerWonBetEvent.player_win"};
// Results by player, which may go by team in a match in pairs.
const Fields byPlayer = {"tute.Match.rounds_won"};
// Boards whose first field lists their places.
const Fields boards = {"parcheesi.Table.board"};
// They begin at 0 or at 1.
const Fields rounds = {"belote.MatchView.Dealer.TrumpElection.round", "chinchon.Match.rounds"};
struct Numbering {
  Fields Where;
  uint32_t From = 0, Count = 0;  // 0: only where it begins may differ
};
const std::vector<Numbering> numberings = {
    {{"parcheesi.Pawn.index", "parcheesi.Translation.pawn_index", "parcheesi.PawnCapturedEvent.captor_index"}, 1, 16},
    {{"dominoes.Player.position"}, 0, 0}};

// ---- What all games leave open, by the names that they share

// Without their packages.
const std::vector<std::pair<std::string, std::string>> mayChange = {
    {"TurnChangedEvent", "PlayableCardsEvent"},
    {"TurnChangedEvent", "AllowedAnnouncementsOnTrickEvent"},
    {"TurnChangedEvent", "TrumpCardChangeAllowedOnTrickEvent"},
    {"AvailableSuitsForTrumpShown", "TurnChangedEvent"}};
const Fields toldBySnapshots = {"TurnChangedEvent",
                                "TurnGivenEvent",
                                "PlayerInTurnChangedEvent",
                                "ExtraTimeGivenEvent",
                                "AllowedAnnouncementsOnTrickEvent",
                                "NextMatchVoteStartedEvent"};

bool Holds(const Fields& fields, const Field& field) {
  return std::ranges::any_of(fields,
                             [&](const std::string& one) { return field.full_name().ends_with("game." + one); });
}
std::string TypeOf(const Any& any) { return any.type_url().substr(any.type_url().rfind('.') + 1); }
std::string TypeOf(const Effects::Effect& effect) {
  for (const auto& seen : effect.Seen)
    if (!seen.type_url().empty()) return TypeOf(seen);
  return {};
}
// The id, or that of the player's message; from a list, the one at this place.
std::string PlayerIn(const Message& message, const Field& field, int place = 0) {
  const auto* is = message.GetReflection();
  if (field.cpp_type() == Field::CPPTYPE_STRING)
    return field.is_repeated() ? is->GetRepeatedString(message, &field, place) : is->GetString(message, &field);
  const auto& player =
      field.is_repeated() ? is->GetRepeatedMessage(message, &field, place) : is->GetMessage(message, &field);
  return player.GetReflection()->GetString(player, player.GetDescriptor()->FindFieldByName("id"));
}

}  // namespace

const std::vector<std::pair<Freedom::Of, const char*>>& Freedom::All() {
  static const std::vector<std::pair<Of, const char*>> all = {
      {Of::MatchId, "MatchId"},         {Of::Balance, "Balance"},       {Of::Names, "Names"},
      {Of::Details, "Details"},         {Of::Deprecated, "Deprecated"}, {Of::EmptyCards, "EmptyCards"},
      {Of::NotYet, "NotYet"},           {Of::FreeSeats, "FreeSeats"},   {Of::Order, "Order"},
      {Of::Numbers, "Numbers"},         {Of::Marks, "Marks"},           {Of::Silence, "Silence"},
      {Of::OffersFirst, "OffersFirst"}, {Of::RoundsEnd, "RoundsEnd"},   {Of::Closing, "Closing"},
      {Of::OnlyOnce, "OnlyOnce"},       {Of::Share, "Share"},           {Of::Sides, "Sides"}};
  return all;
}

Freedom::Freedom(uint64_t seed) : m_by(seed) {
  const char* only = std::getenv("VELTRA_VARY");
  if (!seed) return;
  rules::Chance chance(seed);
  m_seed = chance.Next();
  std::istringstream asked(only ? only : "");
  std::set<std::string> names;
  for (std::string name; std::getline(asked, name, ',');) names.insert(name);
  for (const auto& [one, name] : All())
    if (only ? names.contains(name) : chance.Below(2) > 0) m_taken.insert(one);
}

std::string Freedom::Named() const {
  std::string named;
  for (const auto& [one, name] : All())
    if (Has(one)) named += (named.empty() ? "" : ",") + std::string(name);
  return named;
}

Any Freedom::Told(const Any& message, const std::string& viewer) const {
  return m_taken.empty() ? message : Changed(message, viewer, false);
}
Any Freedom::Heard(const Any& request) const { return m_taken.empty() ? request : Changed(request, {}, true); }

Any Freedom::Changed(const Any& any, const std::string& viewer, bool isBack) const {
  const auto message = Unpacked(any);
  if (!message) return any;
  if (Has(Of::Silence))
    for (int i = 0; i < message->GetDescriptor()->field_count(); ++i)
      if (const auto* field = message->GetDescriptor()->field(i);
          Holds(news, *field) && message->GetReflection()->FieldSize(*message, field) == 0)
        return {};
  Change(*message, viewer, isBack);
  Any changed;
  changed.PackFrom(*message);
  return changed;
}

void Freedom::Change(Message& message, const std::string& viewer, bool isBack) const {
  if (auto* any = dynamic_cast<Any*>(&message)) {
    *any = Changed(*any, viewer, isBack);
    return;
  }
  const auto* is = message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const Field& field = *message.GetDescriptor()->field(i);
    if (Has(Of::Numbers)) Renumber(message, field, isBack);
    if (Has(Of::Sides) && !isBack) SwapSides(message, field);
    if (Has(Of::Sides) && !isBack && Holds(byPlayer, field)) NameByTeam(message, field);
    if (Has(Of::NotYet) && !isBack && Holds(boards, field) && !is->HasField(message, &field)) {
      auto& board = *is->MutableMessage(&message, &field);
      board.GetReflection()->AddMessage(&board, board.GetDescriptor()->field(0));
    }
    if (Has(Of::Marks) && Holds(marks, field)) is->SetUInt32(&message, &field, isBack ? 0 : uint32_t(m_seed % 90) + 10);
    if (Has(Of::Marks) && Holds(jokers, field)) {
      const std::string suit = is->GetString(message, message.GetDescriptor()->FindFieldByName("suit"));
      if (suit == "red" || suit == "black") is->SetUInt32(&message, &field, isBack ? 0 : uint32_t(m_seed % 90) + 10);
    }
    if (Has(Of::Share) && field.name() == "chips_per_winner")
      is->SetUInt64(&message, &field, uint64_t(PrizeOf(int64_t(is->GetUInt64(message, &field)), 0)));
    if (isBack && field.cpp_type() != Field::CPPTYPE_MESSAGE) continue;
    if (!isBack && Has(Of::NotYet)) Date(message, field);
    if (field.is_repeated()) {
      if (!isBack) List(message, field);
      if (field.cpp_type() == Field::CPPTYPE_MESSAGE)
        for (int one = 0; one < is->FieldSize(message, &field); ++one)
          Change(*is->MutableRepeatedMessage(&message, &field, one), viewer, isBack);
    } else if (!is->HasField(message, &field)) {
      continue;
    } else if (!isBack && IsLeftOut(message, field, viewer)) {
      is->ClearField(&message, &field);
    } else if (field.cpp_type() == Field::CPPTYPE_MESSAGE) {
      Change(*is->MutableMessage(&message, &field), viewer, isBack);
    }
  }
}

bool Freedom::IsLeftOut(const Message& message, const Field& field, const std::string& viewer) const {
  const auto* is = message.GetReflection();
  const std::string& name = field.name();
  if (Has(Of::Deprecated) && field.options().deprecated()) return true;
  if (Has(Of::MatchId) && name == "match_id") return !field.containing_type()->name().ends_with("Request");
  if (Has(Of::Balance) && name == "balance") return true;
  if (Has(Of::Names) && Holds(spare, field)) return true;
  if (Has(Of::Names) && Holds(mine, field)) return PlayerIn(message, field) == viewer;
  if (field.cpp_type() != Field::CPPTYPE_MESSAGE) return false;
  if (Has(Of::Details) && Holds(idsOnly, field)) {
    auto& player = const_cast<Message&>(is->GetMessage(message, &field));
    const auto* all = player.GetReflection();
    for (int i = 0; i < player.GetDescriptor()->field_count(); ++i)
      if (const auto* one = player.GetDescriptor()->field(i); one->name() != "id") all->ClearField(&player, one);
  }
  return Has(Of::EmptyCards) && field.message_type()->name() == "Card" &&
         is->GetMessage(message, &field).ByteSizeLong() == 0;
}

void Freedom::Renumber(Message& message, const Field& field, bool isBack) const {
  const auto* is = message.GetReflection();
  if (field.is_repeated()) return;
  if (field.cpp_type() == Field::CPPTYPE_ENUM && field.enum_type()->name() == "Team") {  // one and two, three and four
    if (const int side = is->GetEnumValue(message, &field)) is->SetEnumValue(&message, &field, ((side - 1) ^ 1) + 1);
    return;
  }
  if (Holds(rounds, field) && !isBack) {
    if (field.cpp_type() == Field::CPPTYPE_INT32)
      is->SetInt32(&message, &field, std::max(0, is->GetInt32(message, &field) - 1));
    else
      is->SetUInt32(&message, &field, std::max(1u, is->GetUInt32(message, &field)) - 1);
  }
  if (field.cpp_type() != Field::CPPTYPE_UINT32) return;
  for (const auto& one : numberings) {
    if (!Holds(one.Where, field)) continue;
    const uint32_t number = is->GetUInt32(message, &field), begins = uint32_t(m_seed % 2);
    std::vector<uint32_t> order(std::max(one.Count, 1u));
    for (uint32_t i = 0; i < order.size(); ++i) order[i] = i;
    rules::Chance(m_seed).Shuffle(order);
    uint32_t changed = number;
    if (one.Count == 0)
      changed = isBack ? number - 1 : number + 1;
    else if (isBack)
      changed = uint32_t(std::ranges::find(order, number - begins) - order.begin()) + one.From;
    else
      changed = order.at(number - one.From) + begins;
    is->SetUInt32(&message, &field, changed);
  }
}

// "points_one" and "points_two", "team_1_score" and "team_2_score".
void Freedom::SwapSides(Message& message, const Field& field) const {
  for (const auto& [one, two] : {std::pair<std::string, std::string>{"_one", "_two"}, {"_1_", "_2_"}}) {
    const size_t at = field.name().find(one);
    if (at == std::string::npos) continue;
    const auto* twin = message.GetDescriptor()->FindFieldByName(std::string(field.name()).replace(at, one.size(), two));
    if (!twin || twin->cpp_type() != field.cpp_type()) continue;
    const auto* is = message.GetReflection();
    if (field.is_repeated() && field.cpp_type() == Field::CPPTYPE_STRING) {
      is->GetMutableRepeatedFieldRef<std::string>(&message, &field)
          .Swap(is->GetMutableRepeatedFieldRef<std::string>(&message, twin));
    } else if (field.cpp_type() == Field::CPPTYPE_INT32) {
      const int first = is->GetInt32(message, &field);
      is->SetInt32(&message, &field, is->GetInt32(message, twin));
      is->SetInt32(&message, twin, first);
    }
  }
}

void Freedom::NameByTeam(Message& message, const Field& field) const {
  const auto* is = message.GetReflection();
  const auto* teams = message.GetDescriptor()->FindFieldByName("teams");
  for (int entry = 0; entry < is->FieldSize(message, &field); ++entry) {
    auto& result = *is->MutableRepeatedMessage(&message, &field, entry);
    const auto* key = result.GetDescriptor()->map_key();
    const std::string player = result.GetReflection()->GetString(result, key);
    for (int at = 0; at < is->FieldSize(message, teams); ++at) {
      const auto& team = is->GetRepeatedMessage(message, teams, at);
      const auto* players = team.GetDescriptor()->FindFieldByName("players");
      for (int one = 0; one < team.GetReflection()->FieldSize(team, players); ++one)
        if (team.GetReflection()->GetRepeatedString(team, players, one) == player)
          result.GetReflection()->SetString(&result, key, PlayerIn(team, *team.GetDescriptor()->FindFieldByName("id")));
    }
  }
}

void Freedom::List(Message& message, const Field& field) const {
  if (!Holds(players, field)) return;
  const auto* is = message.GetReflection();
  const auto idAt = [&](int place) { return PlayerIn(message, field, place); };
  int size = is->FieldSize(message, &field);
  if (Has(Of::FreeSeats)) {
    int kept = 0;
    for (int place = 0; place < size; ++place)
      if (!idAt(place).empty()) is->SwapElements(&message, &field, kept++, place);
    for (; size > kept; --size) is->RemoveLast(&message, &field);
  }
  if (!Has(Of::Order)) return;
  const auto rank = [&](int place) { return std::hash<std::string>()(idAt(place) + std::to_string(m_seed)); };
  for (int end = size; end > 1; --end)
    for (int place = 1; place < end; ++place)
      if (rank(place) < rank(place - 1)) is->SwapElements(&message, &field, place, place - 1);
}

void Freedom::Date(Message& message, const Field& field) const {
  const bool isDate = !field.is_repeated() && field.cpp_type() == Field::CPPTYPE_MESSAGE &&
                      field.message_type() == Timestamp::descriptor() && field.name().ends_with("ed_at");
  if (!isDate) return;
  const auto* is = message.GetReflection();
  if (static_cast<const Timestamp&>(is->GetMessage(message, &field)).seconds() > 0) return;
  is->ClearField(&message, &field);
  if (m_seed % 3 == 0) return;
  static_cast<Timestamp*>(is->MutableMessage(&message, &field))->set_seconds(m_seed % 3 == 1 ? 0 : YearOne);
}

void Freedom::Arrange(std::vector<Effects::Effect>& told) const {
  if (!Has(Of::OffersFirst) && !Has(Of::RoundsEnd)) return;
  const auto mayChangePlaces = [this](const std::string& one, const std::string& next) {
    if (Has(Of::OffersFirst) && std::ranges::count(mayChange, std::pair(one, next))) return true;
    return Has(Of::RoundsEnd) && one == "RoundSummarizedEvent" && next == "RoundEndedEvent";
  };
  for (size_t i = 1; i < told.size(); ++i)
    for (size_t at = i; at > 0 && mayChangePlaces(TypeOf(told[at - 1]), TypeOf(told[at])); --at)
      std::swap(told[at - 1], told[at]);
}

bool Freedom::IsSpared(const Any& afterSnapshot) const {
  return Has(Of::OnlyOnce) && std::ranges::count(toldBySnapshots, TypeOf(afterSnapshot));
}

Any Freedom::Paid(const Any& event, int64_t chips) const {
  if (!Has(Of::Share) || chips <= 0) return event;
  const auto message = Unpacked(event);
  const auto* amount = message->GetDescriptor()->FindFieldByName("amount");
  const auto* is = message->GetReflection();
  if (amount->cpp_type() == Field::CPPTYPE_UINT64)
    is->SetUInt64(message.get(), amount, uint64_t(chips));
  else if (amount->cpp_type() == Field::CPPTYPE_INT64)
    is->SetInt64(message.get(), amount, chips);
  Any paid;
  paid.PackFrom(*message);
  return paid;
}

}  // namespace localportal
