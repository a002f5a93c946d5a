#pragma once
#include <unistd.h>

#include <filesystem>

#include "bingo/bingo_client.h"
#include "localportal/bingo/hall.h"
#include "stage/endurance.h"
#include "stage/town.h"

namespace bingo {

// Players without screens at a portal of their own, for proofs and tests.
class BingoTown : public testing::Test {
 protected:
  // With so few others that the visitors win now and then.
  localportal::BingoHall& Hall() {
    auto& hall = m_town.Portal().Get<localportal::BingoHall>();
    hall.LeastRegulars = 2;
    hall.IsTerse = true;
    hall.FirstSuperBall = 70;
    return hall;
  }
  BingoClient::Pass NewPass() {
    auto& accounts = m_town.Portal().Get<localportal::Accounts>();
    const int64_t player = accounts.Create({}, false).Id;
    return {m_town.Portal().Get<localportal::WebSockets>().Address() + localportal::BingoHall::Path,
            std::to_string(player), accounts.NewToken(player), "device"};
  }
  void Enter(BingoClient& client, const BingoClient::Pass& pass) {
    client.Enter(pass);
    m_town.Settle();  // or the first jump would pass its whole patience
    m_town.Until([&] { return client.Place().IsThere(); });
  }
  ~BingoTown() override { std::filesystem::remove_all(m_folder); }

  const std::string m_folder = std::filesystem::temp_directory_path() / ("bingo-" + std::to_string(getpid()));
  rules::Chance m_chance{stage::Endurance::Seed()};
  stage::Town m_town;
};

}  // namespace bingo
