#include "localportal/klavion/gifts.h"

#include "localportal/klavion/machines.h"
#include "localportal/people/residents.h"

namespace localportal {
namespace {

using Json = Klavion::Json;
using Form = Klavion::Form;

constexpr int64_t KeptFor = 7 * 24 * 3600;
constexpr int NotTaken = 0, GiftIsOver = -1;  // where a gift is, unless at a machine

Json GiftsTold(const std::vector<SlotsGifts::Gift>& gifts, SlotsGifts::Kind kind, const Resident& sender) {
  Json told = Json::array();
  for (const auto& gift : gifts)
    if (gift.Is == kind)
      told.push_back({{"ActiveGiftId", gift.Id},
                      {"Value", kind == SlotsGifts::FreeSpins ? Json{{"FreeSpinsAmount", gift.Amount}}.dump()
                                                              : std::to_string(gift.Amount)},
                      {"GiftType", int(kind)},
                      {"MinutesToExpire", std::max<int64_t>(1, (gift.Until - Database::Now()) / 60)},
                      {"SenderFirstName", sender.Username}});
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
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS slots_gifts (id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER, kind INTEGER, "
      "amount INTEGER, until INTEGER, place INTEGER)");
}

void SlotsGifts::Give(const Account& who, Kind kind, int64_t amount) {
  m_database.Run("INSERT INTO slots_gifts (account, kind, amount, until, place) VALUES (?, ?, ?, ?, ?)",
                 {who.Id, int64_t(kind), amount, Database::Now() + KeptFor, int64_t(NotTaken)});
}

void SlotsGifts::Welcome(const Account& who) {
  if (!m_database.Ask("SELECT 1 FROM slots_gifts WHERE account = ? LIMIT 1", {who.Id}).empty()) return;
  Give(who, Chips, 1'000);
  Give(who, FreeSpins, 5);
}

std::vector<SlotsGifts::Gift> SlotsGifts::Waiting(const Account& who) {
  Welcome(who);
  return Ask("account = ? AND place = ? AND until > ?", {who.Id, int64_t(NotTaken), Database::Now()});
}

Json SlotsGifts::Tell(const Account& who) {
  const auto waiting = Waiting(who);
  const auto& sender = m_portal.Get<Residents>().All().front();
  return {{"ResultCode", 0},
          {"ActiveGifts", GiftsTold(waiting, Chips, sender)},
          {"FreeSpinsGifts", GiftsTold(waiting, FreeSpins, sender)}};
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
  for (const auto& row :
       m_database.Ask("SELECT id, kind, amount, until FROM slots_gifts WHERE " + condition + " ORDER BY id", values))
    gifts.push_back({row.Int(0), Kind(row.Int(1)), row.Int(2), row.Int(3)});
  return gifts;
}

}  // namespace localportal
