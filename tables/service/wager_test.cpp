#include "tables/service/wager.h"

#include "localportal/accounts/accounts.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;

// The stake goes from the account once, and from the chips on the screen as well, however often it is asked for.
STORY(Wager, CountsOnceWhateverTheLineDoes) {
  struct : engine::Owner {
    int64_t Spent = 0;
  } bar;
  const std::string me = stage::SignIn(stage).UserId;
  stage.Get<core::UiBus>().On<portal::OnBalanceUpdated>(&bar, [&](const auto& change) { bar.Spent += change.Balance; });
  const auto chips = [&] { return stage.Portal().Get<localportal::Accounts>().WithId(me)->Chips; };
  const int64_t before = chips();
  tables::Wager<rpc::BlackJack::Start> wager;
  const auto stake = [&](int64_t stake) {
    std::optional<engine::Result<quillongames::api::blackjack::GameSnapshot>> outcome;
    quillongames::api::blackjack::StartRequest request;
    request.set_initial_bet(uint64_t(stake));
    wager.Ask(stake, request, {&bar, [&](const auto& told) { outcome = told; }});
    stage.RunUntil([&] { return outcome.has_value(); });
    return outcome->Ok;
  };

  stage.Portal().Switches().LoseAnswer(rpc::BlackJack::Start::Path, 100);
  EXPECT_FALSE(stake(100));
  EXPECT_TRUE(wager.IsInDoubt());
  stage.Portal().Switches().Clear();
  EXPECT_TRUE(stake(700)) << "asks for the first one again";
  EXPECT_EQ(wager.Stake(), 100);
  EXPECT_EQ(bar.Spent, 100);
  EXPECT_LE(before - chips(), 100);

  EXPECT_FALSE(stake(before * 2)) << "more than there is";
  EXPECT_FALSE(wager.IsInDoubt());
  EXPECT_EQ(bar.Spent, 100);
}
