#include "localportal/accounts/accounts.h"

#include <fstream>
#include <sstream>

#include "stage/stage.h"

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
    EXPECT_EQ(accounts.Pay(id, -1), std::nullopt);
    EXPECT_EQ(accounts.Pay(id, 42), 42);
  }
  Portal portal({folder});
  auto& accounts = portal.Get<Accounts>();
  const auto marta = accounts.Of(Caller{{}, {{"authorization", token}}});
  ASSERT_TRUE(marta);
  EXPECT_EQ(marta->Id, id);
  EXPECT_EQ(marta->Chips, 42);
  EXPECT_TRUE(accounts.IsPassword(id, "a-secret-word"));
  EXPECT_FALSE(accounts.IsPassword(id, "a-secret-world"));
  EXPECT_FALSE(accounts.Of(Caller{{}, {{"authorization", "' OR 1 = 1 --"}}}));

  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    std::stringstream bytes;
    bytes << std::ifstream(file.path(), std::ios::binary).rdbuf();
    for (const auto& secret : {std::string("a-secret-word"), token})
      EXPECT_EQ(bytes.str().find(secret), std::string::npos) << file.path();
  }
}
