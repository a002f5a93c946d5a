#include "bingo/bingo_client.h"

#include "engine/latest.h"
#include "engine/websocket.h"

namespace bingo {

constexpr double SignInPatience = 15;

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
      if (told.reason.find("Already connected") != std::string::npos)
        m_client.Lost({OnBingoLost::Replaced, told.reason});
    });
    m_patience = Wait();
    Socket = engine::WebSocket::Open(pass.Address,
                                     {this,
                                      [this] {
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
    m_client.Ask(rules::bingo::LoginUserRequest{.mobileDeviceId = m_pass.Device});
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
  bus.Feed(this, m_place);
  bus.Feed(this, m_match);
  bus.On<rules::bingo::UserLoginProfile>(this, [this](const auto& told) { m_balance = told.profile.economy.balance; });
  bus.On<rules::bingo::MoneyUpdate>(this, [this](const auto& told) { m_balance = told.totalReward; });
}

BingoClient::~BingoClient() { EndLife(); }

void BingoClient::Enter(const Pass& pass) {
  Exit();
  m_line = std::make_unique<Line>(*this, pass);
}

void BingoClient::Exit() {
  m_line.reset();
  for (auto& [_, isUnderWay] : m_wishes) isUnderWay = false;
  m_place.Lose();
  m_match = {};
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

bool BingoClient::Send(const std::string& frame) { return m_line && m_line->Socket.Send(frame); }

void BingoClient::Heard(const std::string& frame) {
  if (!m_bus.Read(frame)) return;
  Move();
  m_bus.Send(OnBingoChanged{});
}

void BingoClient::Lost(OnBingoLost end) {
  Exit();
  m_bus.Send(end);
}

void BingoClient::Move() {
  if (!IsReady()) return;
  if (const std::string next = m_place.Next(); !next.empty()) Send(next);
}

}  // namespace bingo
