#include "bingo/company/choose_people_controller.h"

#include <algorithm>
#include <map>
#include <set>

#include "bingo/company/bingo_company.h"
#include "bingo/names.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/toolkit/player/player_name.h"

namespace bingo {

using shell::operator""_text;

void ChoosePeopleController::Awake() {
  m_purpose = m_given.For;
  const auto& client = Get<BingoService>().Client;
  m_price = client.Match().CardPrice();
  if (m_given.Thing) m_picture = shell::ForQml(Get<BingoCompany>().Albums.PictureOf(m_given.Thing));
  OnSelect("BTN_Person", m_all, [this](const Person& touched) {
    Tick([&](const Person& one) {
      if (one.id == touched.id) return !one.isTicked;
      return one.isTicked && m_given.For != GiveThing;  // there is only one
    });
  });
  OnToggle("TGL_All", [this](bool isOn) { Tick([isOn](const Person&) { return isOn; }); });
  OnToggle("TGL_Friends", [this](bool isOn) { Tick([isOn](const Person& one) { return isOn && one.isFriend; }); });
  OnSelect("SLD_Cards", [this](int count) {
    m_cards = std::clamp(count, 1, m_most);
    Show();
  });
  On("BTN_Gift", [this] {
    if (m_ticked > 0) m_afterShop.Do(m_purpose == GiveCards ? m_total : 0, [this] { Finish(); });
  });
  On("BTN_Close", [this] { Unload(); });
  auto& bus = Get<BingoBus>();
  const auto gather = [this](const auto&) { Gather(); };
  bus.On<rules::bingo::ConnectedUsers>(this, gather);
  bus.On<rules::bingo::ConnectedUser>(this, gather);
  bus.On<rules::bingo::DisconnectedUser>(this, gather);
  bus.On<rules::bingo::Left>(this, [this](const auto&) { Unload(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  Gather();
}

// Who comes and goes changes the list, and nobody's tick.
void ChoosePeopleController::Gather() {
  std::map<std::string, bool> ticked{{m_given.Chosen, true}};
  for (const auto& one : m_all.All()) ticked[one.id] = one.isTicked;
  const auto& account = Get<BingoService>().Client.Account();
  std::set<std::string> friends, listed{account.User.ID};
  for (const auto& one : account.Friends) friends.insert(one.UserID);
  std::vector<Person> all;
  const QCollator alphabet;
  const auto add = [&](const std::string& id, const std::string& nickname, const std::string& url) {
    if (!listed.insert(id).second) return;
    const std::string name = shell::PlayerName(nickname);
    all.push_back({id, name, url, ticked[id], friends.contains(id), alphabet.sortKey(QString::fromStdString(name))});
  };
  for (const auto& [id, user] : Get<BingoCompany>().Users.Known)
    if (user.connected && !user.hide) add(id, user.nickname, PictureOf(user.avatar, id, "bust"));
  if (m_given.For == AskForCards)
    for (const auto& one : account.Friends)
      add(one.UserID, one.Name, PictureOf({.avatar_url = account.User.avatars.avatar_url}, one.UserID, "bust"));
  std::ranges::stable_sort(all, [](const Person& one, const Person& other) { return one.place < other.place; });
  m_all.Show(std::move(all));
  Show();
}

void ChoosePeopleController::Show() {
  const auto& all = m_all.All();
  m_people.UpdateRows(int(all.size() + 1) / 2, [&all](int row) -> QVariant {
    const auto first = all.begin() + 2 * row;
    return shell::ForQml(std::vector(first, std::min(first + 2, all.end())));
  });
  m_ticked = int(std::ranges::count(all, true, &Person::isTicked));
  m_friends = int(std::ranges::count(all, true, &Person::isFriend));
  m_total = m_price * m_cards * m_ticked;
  m_hasAll = m_ticked > 0 && m_ticked == int(all.size());
  m_hasFriends = m_ticked > 0 && std::ranges::all_of(all, [](const auto& one) { return one.isTicked == one.isFriend; });
  Q_EMIT changed();
}

void ChoosePeopleController::Tick(const std::function<bool(const Person&)>& isTicked) {
  auto all = m_all.All();
  for (auto& one : all) one.isTicked = isTicked(one);
  m_all.Show(std::move(all));
  Show();
}

void ChoosePeopleController::Finish() {
  auto& client = Get<BingoService>().Client;
  std::vector<std::string> ids;
  for (const auto& one : m_all.All())
    if (one.isTicked) ids.push_back(one.id);
  if (ids.empty()) return;
  const bool isOut =
      m_given.For == GiveCards
          ? client.Ask(rules::bingo::GiftCardsToPlayers{client.Match().Room.id, m_cards, false, ids})
      : m_given.For == GiveThing
          ? client.Ask(rules::bingo::ExchangeCollectable{client.Account().User.ID, ids.front(), m_given.Thing})
          : client.Ask(rules::bingo::AskCards{ids});
  if (!isOut) return shell::Toast("BINGO_NOT_DONE"_text, false);  // the one before it has no answer yet
  if (m_given.For == AskForCards) shell::Toast("BINGO_ASKED_FOR_CARDS"_text, true);
  Unload();
}

}  // namespace bingo
