#include "bingo/bingo_client.h"

#include <algorithm>

#include "bingo/bingo_events.h"
#include "bingo/match/match_events.h"
#include "engine/loop.h"
#include "engine/websocket.h"
#include "rules/bingo_company_messages.h"
#include "rules/refusals.h"

namespace bingo {

constexpr double SignInPatience = 15, WayPatience = 10;
constexpr double InDoubt = 15;  // what was told so shortly before the line broke may not have arrived
constexpr double Look = 1;      // in so many seconds a room has told what the player has there

// From the opening to the end of one line. What comes late from a former one finds nobody.
class BingoClient::Line : public engine::Owner {
 public:
  Line(BingoClient& client, const Pass& pass) : m_client(client), m_pass(pass) {
    auto& bus = client.m_bus;
    bus.On<rules::bingo::UserLoginProfile>(this, [this](const auto&) { HasProfile(1); });
    bus.On<rules::bingo::GameLoginProfile>(this, [this](const auto&) { HasProfile(2); });
    bus.On<rules::bingo::BingoLoginProfile>(this, [this](const auto&) { HasProfile(4); });
    bus.On<rules::bingo::LoginResponse>(this, [this](const auto&) {
      IsReady = true;
      m_patience.Stop();
      m_client.m_bus.Send(OnBingoReady{});
    });
    bus.On<rules::bingo::Rejected>(this, [this](const rules::bingo::Rejected& told) {
      if (rules::refusals::Says(told.reason, rules::refusals::AlreadyConnected))
        m_client.Lost({OnBingoLost::Replaced, told.reason});
    });
    bus.On<rules::bingo::UserKicked>(this, [this](const rules::bingo::UserKicked& told) {
      m_client.Lost({OnBingoLost::Kicked, "kicked", told.banDuration});
    });
    bus.On<rules::bingo::ServerShuttingDownEnding>(this, [this](const auto& told) {
      m_client.Lost({OnBingoLost::Restarting, "the server restarts", told.shutdown_delay_s});
    });
    m_patience = Wait();
    Socket = engine::WebSocket::Open(pass.Address,
                                     {this,
                                      [this] {
                                        m_client.m_bus.Send(OnBingoOpened{});
                                        m_client.Ask(rules::bingo::TakeSessionRequest{m_pass.Player, m_pass.Token});
                                      },
                                      [this](const std::string& frame) { m_client.Heard(frame); },
                                      [this](int, const std::string& reason) {
                                        m_client.Lost({OnBingoLost::Broken, reason});
                                      }},
                                     {}, SignInPatience, pass.LongestSilence);
  }
  ~Line() { EndLife(); }

  engine::WebSocket Socket;
  bool IsReady = false;

 private:
  void HasProfile(int which) {
    if (IsReady || (m_profiles |= which) != 7) return;
    m_client.Ask(rules::bingo::LoginUserRequest{.partner = m_pass.Partner,
                                                .computerId = m_pass.Computer,
                                                .mobileDeviceId = m_pass.Device,
                                                .applicationID = m_pass.Application});
  }
  engine::Routine Wait() {
    co_await engine::RealSeconds(SignInPatience);
    m_client.Lost({OnBingoLost::Broken, "the server is silent"});
  }

  BingoClient& m_client;
  const Pass m_pass;
  engine::Latest m_patience;
  int m_profiles = 0;
};

BingoClient::BingoClient(BingoBus& bus) : m_bus(bus) {
  // What can be bought is asked for at the door, and after each match with cards of mine; at the door also what is
  // ordered still. An order that was ended as the line broke ends there.
  bus.On<rules::bingo::Joined>(this, [this](const rules::bingo::Joined& told) {
    if (told.id == Place::Lobby) return;
    if (told.id == m_orderEndedIn[m_player]) Ask(rules::bingo::AutomaticPurchaseEnd{});
    Ask(rules::bingo::AskAvailableForPurchase{});
    Ask(rules::bingo::AutomaticPurchaseStatus{told.id});
  });
  bus.On<rules::bingo::AutomaticPurchased>(this, [this](const auto&) {
    for (auto* room : {&m_orderRestsIn, &m_orderEndedIn[m_player]})
      if (*room == m_match.Room.id) room->clear();  // another room knows nothing of it
  });
  bus.On<rules::bingo::Ended>(this, [this](const auto&) {
    if (!m_match.Cards.empty()) Ask(rules::bingo::AskAvailableForPurchase{});
  });
  bus.Feed(this, m_place);
  bus.Feed(this, m_match);
  bus.Feed(this, m_account);
  bus.On<OnPointsGained>(this, [this](const auto& gain) { m_account.User.experience.points += gain.points; });
  bus.On<OnBingoReady>(this, [this](const auto&) {
    if (m_account.HasUntold) TellPreferences();
  });
  CountGems();
  // What is given or exchanged is added here; then the server tells how many there are.
  bus.On<rules::bingo::CardsGifted>(this, [this](const auto& gift) { m_match.Shop.FreeCards += gift.numCards; });
  bus.On<rules::bingo::CardExchanged>(this, [this](const rules::bingo::CardExchanged& told) {
    const auto& price = m_match.GemsForCard;
    auto& gems = m_account.Profile.gems;
    gems = {gems.blue - told.numCards * price.blue, gems.green - told.numCards * price.green,
            gems.red - told.numCards * price.red};
    m_match.Shop.FreeCards += told.numCards;
  });
  const auto in = [](double seconds) { return engine::Loop::Current().RealTime() + seconds; };
  bus.On<rules::bingo::NextMatchStatusUpdated>(
      this, [this, in](const auto& told) { m_matchAt = in(double(told.remainingTime)); });
  bus.On<rules::bingo::Joined>(this, [this, in](const rules::bingo::Joined& told) {
    m_matchAt = 0;
    m_freeCardsAt = told.cardBonus.collectable ? 0 : in(told.cardBonus.secondsToNextCardHourlyBonus);
  });
  bus.On<rules::bingo::CardHourlyBonusAccepted>(
      this, [this, in](const auto& told) { m_freeCardsAt = in(told.cardBonusNode.secondsToNextCardHourlyBonus); });
  bus.On<rules::bingo::CardHourlyBonusTimeRejected>(
      this, [this, in](const auto& told) { m_freeCardsAt = in(told.secondsToNextCardHourlyBonus); });
}

void BingoClient::CountGems() {
  m_bus.On<OnGemsGained>(this, [this](const OnGemsGained& gain) {
    if (m_hasAllGems) return;
    for (auto* gems : {&m_account.Profile.gems, &m_flown})
      (gain.color == "blue" ? gems->blue : gain.color == "green" ? gems->green : gems->red) += gain.count;
  });
  const auto begin = [this](const std::string& match) {
    if (std::exchange(m_gemsFrom, match) != match) m_flown = {};
    m_hasAllGems = m_match.Goal() == rules::bingo::Goal::None;
  };
  m_bus.On<rules::bingo::BingoLoginProfile>(this, [this](const auto&) { m_flown = {}; });
  m_bus.On<rules::bingo::Started>(this, [begin](const auto& match) { begin(match.id); });
  m_bus.On<rules::bingo::Updated>(this, [begin](const auto& match) { begin(match.matchId); });
  m_bus.On<rules::bingo::PrizeCalled>(this, [this](const auto&) {
    if (m_match.Goal() != rules::bingo::Goal::None || std::exchange(m_hasAllGems, true)) return;
    const auto all = m_isScripted ? rules::bingo::Gems{} : m_match.Gems();
    auto& gems = m_account.Profile.gems;
    gems = {gems.blue + all.blue - m_flown.blue, gems.green + all.green - m_flown.green,
            gems.red + all.red - m_flown.red};
    m_flown = {};
  });
}

BingoClient::~BingoClient() { EndLife(); }

void BingoClient::Enter(const Pass& pass) {
  Exit();
  const auto before = std::exchange(m_account, {});
  m_inDoubtUntil = 0;
  if (std::exchange(m_player, pass.Player) == pass.Player) {
    m_account.User.preferences = before.User.preferences;
    m_account.HasUntold = before.HasUntold;
  } else {
    m_orderRestsIn.clear();
  }
  m_line = std::make_unique<Line>(*this, pass);
}

void BingoClient::Exit() {
  if (std::exchange(m_isScripted, false)) m_bus.HearAll();
  if (HasOrder()) m_orderRestsIn = m_match.Room.id;
  m_line.reset();
  m_awaiting.Stop();
  m_looking.Stop();
  for (auto& [_, isUnderWay] : m_wishes) isUnderWay = false;
  m_place.Lose();
  m_match = {};
}

void BingoClient::BeginScript() {
  m_isScripted = true;
  m_unscripted = m_account;
  m_bus.Ignore<Scripts>();
}

// What has been missed is asked for.
void BingoClient::EndScript() {
  if (!std::exchange(m_isScripted, false)) return;
  m_bus.HearAll();
  m_account.User.experience = m_unscripted.User.experience;
  m_account.Profile = m_unscripted.Profile;
  m_flown = {};
  if (m_match.IsRunning()) Play(rules::bingo::Ended{});
  Ask(rules::bingo::AskAvailableForPurchase{});
  Ask(rules::bingo::UpdatedRequest{m_match.Room.id});
}

bool BingoClient::IsReady() const { return m_line && m_line->IsReady; }

void BingoClient::GoTo(const std::string& room) {
  m_place.Want(room);
  Move();
}

void BingoClient::GoToBest() {
  m_place.WantBest();
  Move();
}

void BingoClient::Probe() {
  m_place.Probe();
  Move();
}

bool BingoClient::HasOrder() const {
  return m_match.Shop.Running.Matches > 0 || IsAsking<rules::bingo::AutomaticPurchase>();
}

bool BingoClient::EndOrder() {
  if (HasOrder()) m_orderRestsIn = m_match.Room.id;
  if (m_orderRestsIn.empty()) return false;
  m_orderEndedIn[m_player] = std::exchange(m_orderRestsIn, {});
  if (!Ask(rules::bingo::AutomaticPurchaseEnd{})) return false;
  m_match.Shop.Running = {};
  m_bus.Send(OnBingoChanged{});
  return true;
}

void BingoClient::TakeForVip() {
  m_account.User.payment_segment = {true, true};
  m_bus.Send(OnBingoChanged{});
}

void BingoClient::EndExtraBalls() {
  if (!m_match.Extra) return;
  m_match.Extra.reset();
  m_bus.Send(OnBingoChanged{});
}

void BingoClient::Prefer(const rules::bingo::UserPreferences& preferences) {
  m_account.User.preferences = preferences;
  m_account.HasUntold = true;
  m_bus.Send(OnBingoChanged{});
}

bool BingoClient::TellPreferences() {
  const auto& like = m_account.User.preferences;
  const bool isTold = Ask(rules::bingo::SetUserPreferences{.sounds = like.sounds,
                                                           .voices = like.voices,
                                                           .infoRoom = like.infoRoom,
                                                           .extraBallOffer = like.showExtraBall,
                                                           .privateChat = like.privateChat,
                                                           .manualMarking = like.manualMarking});
  m_account.HasUntold &= !isTold;
  if (isTold) m_inDoubtUntil = engine::Loop::Current().RealTime() + InDoubt;
  return isTold;
}

double BingoClient::Until(double time) { return std::max(0.0, time - engine::Loop::Current().RealTime()); }

bool BingoClient::Send(const std::string& frame) { return m_line && m_line->Socket.Send(frame); }

void BingoClient::Heard(const std::string& frame) {
  if (!m_bus.Read(frame)) return;
  if (const int64_t price = m_match.CardPrice(); price > 0 && !m_match.Shop.Packs.empty())
    m_account.SetFreeCards(price, m_match.Shop.FreeCards);
  if (m_place.IsVisiting()) {
    if (m_match.HasStake())  // to leave would end what is ordered there
      m_place.EndVisit(true);
    else if (!m_looking.IsRunning())
      m_looking = LookAround();
  }
  GoOn();
}

void BingoClient::GoOn() {
  if (!m_place.IsAsking()) m_awaiting.Stop();
  Move();
  if (const auto refusal = m_place.TakeRefusal()) m_bus.Send(OnRoomRefused{refusal->Room, refusal->Reason});
  m_bus.Send(OnBingoChanged{});
}

void BingoClient::Lost(OnBingoLost end) {
  if (end.Why == OnBingoLost::Broken && Until(m_inDoubtUntil) > 0) m_account.HasUntold = true;
  end.IsInDoubt = std::ranges::any_of(m_wishes, [](const auto& wish) {
    return wish.second && wish.first != rules::bingo::SwapCards::Type;  // which only reads
  });
  end.WasScripted = m_isScripted;
  Exit();
  m_bus.Send(end);
}

void BingoClient::Move() {
  if (!IsReady()) return;
  const std::string next = m_place.Next();
  if (next.empty()) return;
  Send(next);
  m_awaiting = AwaitAnswer();
}

engine::Routine BingoClient::AwaitAnswer() {
  co_await engine::RealSeconds(WayPatience);
  m_place.GiveUp();
  GoOn();
}

engine::Routine BingoClient::LookAround() {
  co_await engine::RealSeconds(Look);
  m_place.EndVisit(false);
  GoOn();
}

}  // namespace bingo
