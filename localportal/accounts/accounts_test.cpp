/*
 * Checks what becomes of the players when a portal ends and another one opens the same folder, and
 * when the disk is full, the clock is wrong or the database cannot be used. Where a story needs
 * two portals, the first is destroyed before the second begins, so that the second knows only what
 * was written to disk. The last story uses the stage's own portal and searches its database for
 * what must not lie there in plain form.
 */
#include "localportal/accounts/accounts.h"

#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "engine/device.h"
#include "localportal/accounts/passwords.h"
#include "localportal/liveops/bonuses.h"
#include "net/session_service.h"
#include "stage/full_disk.h"
#include "stage/sign_in.h"

using localportal::Accounts;
using localportal::Caller;
using localportal::Portal;

STORY(Players, OutliveThePortalAndAreKeptWithoutTheirSecrets) {
  const std::filesystem::path folder = stage.Device().DataFolder / "portal";
  std::string token;
  int64_t id = 0;
  {
    Portal portal({folder});
    auto& accounts = portal.Get<Accounts>();
    const auto marta = accounts.Create("marta", false);
    id = marta.Id;
    accounts.SetPassword(id, "a-secret-word");
    token = accounts.NewToken(id);
    EXPECT_EQ(accounts.Pay(id, -marta.Chips), 0);
    // A balance of 0 is allowed, but one below is not. The refused payment must change nothing, so
    // the 42 chips that follow make 42 and not 41.
    EXPECT_EQ(accounts.Pay(id, -1), std::nullopt);
    EXPECT_EQ(accounts.Pay(id, 42), 42);
  }
  Portal portal({folder});
  auto& accounts = portal.Get<Accounts>();
  const auto marta = accounts.Of(Caller{{}, {{"authorization", token}}});
  ASSERT_TRUE(marta);
  EXPECT_EQ(marta->Id, id);
  EXPECT_EQ(marta->Chips, 42);
  EXPECT_TRUE(localportal::Passwords::Matches("a-secret-word", accounts.PasswordHash(id)));
  EXPECT_FALSE(localportal::Passwords::Matches("a-secret-world", accounts.PasswordHash(id)));
  // The token is digested and passed as a value, so SQL in it is never run and matches no row.
  EXPECT_FALSE(accounts.Of(Caller{{}, {{"authorization", "' OR 1 = 1 --"}}}));

  // Looks through every file in the folder, not just the database, since what is written may also
  // lie in files beside it.
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    std::stringstream bytes;
    bytes << std::ifstream(file.path(), std::ios::binary).rdbuf();
    for (const auto& secret : {std::string("a-secret-word"), token})
      EXPECT_EQ(bytes.str().find(secret), std::string::npos) << file.path();
  }
}

STORY(Players, KeepWhatTheyDoAfterAFullDisk) {
  const std::string folder = (stage.Device().DataFolder / "portal").string();
  int64_t id = 0;
  {
    Portal portal({folder});
    auto& accounts = portal.Get<Accounts>();
    id = accounts.Create("marta", false).Id;
    const auto pay = [&](int64_t chips) {
      portal.Get<localportal::Database>().Together([&] { accounts.Pay(id, chips); });
    };
    {
      stage::FullDisk full;
      // The failed payment must neither count nor stand in the way of the next one.
      EXPECT_THROW(pay(5), std::runtime_error);
    }
    pay(42);
  }
  Portal portal({folder});
  // 10'000 to begin with and the 42; with 10'047 the failed payment would have been kept.
  EXPECT_EQ(portal.Get<Accounts>().Find(id)->Chips, 10'042);
}

STORY(Players, AreNotLockedOutByThePortalsRestartOrAWrongClock) {
  const std::string folder = (stage.Device().DataFolder / "portal").string();
  localportal::Bonuses::Grant grant;
  grant.mutable_resource()->set_type("chips");
  grant.mutable_resource()->set_amount(500);
  int64_t id = 0;
  {
    Portal portal({folder});
    id = portal.Get<Accounts>().Create("marta", false).Id;
    portal.Get<localportal::Bonuses>().Sign(grant, id, "wheel");
    stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::days(9));
  }
  Portal portal({folder});
  auto& bonuses = portal.Get<localportal::Bonuses>();
  // Nine days after the signing the grant is no longer paid, yet the bonus counts as claimed.
  EXPECT_FALSE(bonuses.Claim(*portal.Get<Accounts>().Find(id), grant));
  EXPECT_EQ(bonuses.Of(id, "wheel").Claimed, 1);
  stage.Loop().SetUtc(stage.Loop().Utc() - std::chrono::days(9));
  // With the clock set right the count is 0 again, so neither the wrong time nor the refused claim
  // has left a lasting mark.
  EXPECT_EQ(bonuses.Of(id, "wheel").Claimed, 0);
}

STORY(Players, WhoseFileIsDamagedCanBeHelped) {
  const std::filesystem::path folder = stage.Device().DataFolder / "portal";
  // No portal has run here yet, so the test has to make the folder before it can put a file in it.
  std::filesystem::create_directories(folder);
  std::ofstream(folder / "players.db") << std::string(5000, '?');
  try {
    Portal portal({folder.string()});
    // Reached only if the portal accepts the damaged file. The message expected below has to name
    // the file and say what to do with it.
    FAIL() << "It cannot know its players";
  } catch (const std::exception& problem) {
    EXPECT_THAT(problem.what(), testing::AllOf(testing::HasSubstr("players.db"), testing::HasSubstr("move it away")));
  }
}

STORY(Players, OfANewerPortalAreLeftAlone) {
  const std::string folder = (stage.Device().DataFolder / "portal").string();
  // This portal lives only until the end of the statement, so the database is closed before the
  // next one opens it.
  Portal({folder}).Get<localportal::Database>().Run("PRAGMA user_version = 1000");
  try {
    Portal portal({folder});
    FAIL() << "It cannot know what has changed";
  } catch (const std::exception& problem) {
    EXPECT_THAT(problem.what(), testing::HasSubstr("newer"));
  }
}

STORY(Players, AreNotOpenedByWhatLiesInTheDatabase) {
  stage::SignIn(stage);
  auto& database = stage.Portal().Get<localportal::Database>();
  std::string kept;
  // The line breaks between the rows keep a match from arising out of the end of one value and the
  // start of the next.
  for (const auto& row : database.Ask("SELECT id FROM sessions UNION ALL SELECT value FROM session_attributes"))
    kept += row.Text(0) + "\n";
  EXPECT_EQ(kept.find(stage.Get<net::SessionService>().SessionID()), kept.npos);
  EXPECT_EQ(kept.find(stage.Get<engine::Device>().Id()), kept.npos);
}
