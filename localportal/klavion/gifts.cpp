#include "localportal/klavion/gifts.h"

#include <algorithm>

#include "localportal/klavion/machines.h"
#include "localportal/people/residents.h"
#include "localportal/profile/avatars.h"

namespace localportal {
namespace {

using Json = Klavion::Json;
using Form = Klavion::Form;

constexpr int64_t KeptFor = 7 * 24 * 3600;
constexpr int NotTaken = 0, GiftIsOver = -1;  // where a gift is, unless at a machine

constexpr int64_t GivenChips = 1'000, GivenSpins = 5, SecondsOfDay = 24 * 3600;
constexpr double Friendly = 0.5;  // who returns gifts

Json GiftsTold(Portal& portal, const std::vector<SlotsGifts::Gift>& gifts, SlotsGifts::Kind kind,
               const std::vector<std::string>& hadOne) {
  Json told = Json::array();
  for (const auto& gift : gifts) {
    const auto* sender = portal.Get<Residents>().Find(gift.Sender);
    if (gift.Is != kind || !sender) continue;
    told.push_back({{"ActiveGiftId", gift.Id},
                    {"Value", kind == SlotsGifts::FreeSpins ? Json{{"FreeSpinsAmount", gift.Amount}}.dump()
                                                            : std::to_string(gift.Amount)},
                    {"GiftType", int(kind)},
                    {"MinutesToExpire", std::max<int64_t>(1, (gift.Until - Database::Now()) / 60)},
                    {"SenderFirstName", sender->Username},
                    {"SenderSocialNetworkId", std::atoll(sender->Facebook.c_str())},
                    {"SenderPicUrl", AvatarOf(portal, *portal.Get<Accounts>().Find(sender->Id))},
                    {"IsGiftBackAllowed", !std::ranges::count(hadOne, sender->Facebook)}});
  }
  return told;
}

const Serves slotsGifts([](Portal& portal) {
  auto& gifts = portal.Get<SlotsGifts>();
  auto& accounts = portal.Get<Accounts>();
  auto& platform = portal.Get<Klavion>();
  platform.On("/Gift/GetActiveGifts", [&](const Account& who, const Form&) { return gifts.Tell(who); });
  platform.On("/Gift/CollectGifts/", [&](const Account& who, const Form& form) -> Json {
    Json collected = Json::array(), expired = Json::array();
    int64_t chips = 0;
    for (const auto& [name, id] : form.Fields) {
      if (name != "collectedGiftIds") continue;
      const auto gift = gifts.Take(who, std::atoll(id.c_str()), SlotsGifts::Chips, GiftIsOver);
      (gift ? collected : expired).push_back(std::atoll(id.c_str()));
      if (gift) chips += gift->Amount;
    }
    return {{"ResultCode", 0},
            {"CollectedGiftIds", collected},
            {"expiredGiftIds", expired},
            {"UpdatedBalance", *accounts.Pay(who.Id, chips)}};
  });
  platform.On("/Gift/CollectFreeSpinsGift/", [&](const Account& who, const Form& form) -> Json {
    const auto wish = rules::ReadJson(form["Metadata"]);
    const int machine = wish.is_object() && wish.contains("BrandGameId") && wish["BrandGameId"].is_number_integer()
                            ? wish["BrandGameId"].get<int>()
                            : 0;
    const bool isThere = SlotMachine::All().contains(machine);
    const auto gift = isThere ? gifts.Take(who, form.Number("Giftid"), SlotsGifts::FreeSpins, machine) : std::nullopt;
    if (!gift) return Klavion::Refuse(Klavion::NotPossible);
    return {{"ResultCode", 0}, {"CollectedGiftIds", {gift->Id}}, {"UpdatedBalance", who.Chips}};
  });
});

}  // namespace

SlotsGifts::SlotsGifts(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_gift_senders (gift INTEGER PRIMARY KEY, sender INTEGER)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS slots_gifts_sent (account INTEGER, friend TEXT, day INTEGER, "
      "PRIMARY KEY (account, friend))");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS slots_gifts (id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER, kind INTEGER, "
      "amount INTEGER, until INTEGER, place INTEGER)");
}

void SlotsGifts::Give(const Account& who, Kind kind, int64_t amount, int64_t sender) {
  m_database.Run("INSERT INTO slots_gifts (account, kind, amount, until, place) VALUES (?, ?, ?, ?, ?)",
                 {who.Id, int64_t(kind), amount, Database::Now() + KeptFor, int64_t(NotTaken)});
  m_database.Run("INSERT INTO slots_gift_senders VALUES (?, ?)", {m_database.LastId(), sender});
}

// Only what everybody sees: chips are taken in a list that only those have who come from a social network.
void SlotsGifts::Welcome(const Account& who) {
  if (!m_database.Ask("SELECT 1 FROM slots_gifts WHERE account = ? LIMIT 1", {who.Id}).empty()) return;
  const auto& residents = m_portal.Get<Residents>().All();
  const auto isFriend = [](const Resident& one) { return !one.Facebook.empty(); };
  Give(who, FreeSpins, GivenSpins, std::ranges::find_if(residents, isFriend)->Id);
}

std::vector<std::string> SlotsGifts::SentToday(const Account& who) {
  std::vector<std::string> friends;
  for (const auto& row : m_database.Ask("SELECT friend FROM slots_gifts_sent WHERE account = ? AND day = ?",
                                        {who.Id, Database::Now() / SecondsOfDay}))
    friends.push_back(row.Text(0));
  return friends;
}

std::vector<std::string> SlotsGifts::Send(const Account& who, Kind kind, const std::vector<std::string>& friends) {
  std::vector<std::string> gifted;
  const auto hadOne = SentToday(who);
  const auto& residents = m_portal.Get<Residents>().All();
  for (const auto& id : friends) {
    const auto one = std::ranges::find(residents, id, &Resident::Facebook);
    if (id.empty() || one == residents.end() || std::ranges::count(hadOne, id) || std::ranges::count(gifted, id))
      continue;
    m_database.Run("REPLACE INTO slots_gifts_sent VALUES (?, ?, ?)", {who.Id, id, Database::Now() / SecondsOfDay});
    gifted.push_back(id);
    if (one->Has.Friendly > Friendly) Return(who, kind, one->Id);
  }
  return gifted;
}

// As soon as they have seen it.
engine::Routine SlotsGifts::Return(Account to, Kind kind, int64_t from) {
  auto& residents = m_portal.Get<Residents>();
  co_await engine::RealSeconds(residents.Between(20, 90));
  Give(to, kind, kind == Chips ? GivenChips : GivenSpins, from);
}

std::vector<SlotsGifts::Gift> SlotsGifts::Waiting(const Account& who) {
  Welcome(who);
  return Ask("account = ? AND place = ? AND until > ?", {who.Id, int64_t(NotTaken), Database::Now()});
}

Json SlotsGifts::Tell(const Account& who) {
  const auto waiting = Waiting(who);
  const auto hadOne = SentToday(who);
  return {{"ResultCode", 0},
          {"ActiveGifts", GiftsTold(m_portal, waiting, Chips, hadOne)},
          {"FreeSpinsGifts", GiftsTold(m_portal, waiting, FreeSpins, hadOne)}};
}

std::optional<SlotsGifts::Gift> SlotsGifts::Take(const Account& who, int64_t id, Kind kind, int machine) {
  for (const Gift& gift : Waiting(who)) {
    if (gift.Id != id || gift.Is != kind) continue;
    m_database.Run("UPDATE slots_gifts SET place = ? WHERE id = ?", {int64_t(machine), id});
    return gift;
  }
  return std::nullopt;
}

std::optional<SlotsGifts::Gift> SlotsGifts::At(const Account& who, int machine) {
  const auto gifts = Ask("account = ? AND place = ?", {who.Id, int64_t(machine)});
  return gifts.empty() ? std::nullopt : std::optional(gifts.front());
}

void SlotsGifts::End(const Gift& gift) {
  m_database.Run("UPDATE slots_gifts SET place = ? WHERE id = ?", {int64_t(GiftIsOver), gift.Id});
}

std::vector<SlotsGifts::Gift> SlotsGifts::Ask(const std::string& condition,
                                              const std::vector<Database::Value>& values) {
  std::vector<Gift> gifts;
  for (const auto& row : m_database.Ask(
           "SELECT id, kind, amount, until, sender FROM slots_gifts LEFT JOIN slots_gift_senders ON gift = id WHERE " +
               condition + " ORDER BY id",
           values))
    gifts.push_back({row.Int(0), Kind(row.Int(1)), row.Int(2), row.Int(3), row.Has(4) ? row.Int(4) : 0});
  return gifts;
}

}  // namespace localportal
