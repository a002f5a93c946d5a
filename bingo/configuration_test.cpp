#include "bingo/configuration.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(BingoConfiguration, NamesTheServerOfItsFlavour) {
  const auto urlOf = [](const std::string& engine, const std::string& flavour) {
    Configuration configuration;
    EXPECT_TRUE(configuration.Read(R"(/* of
      two lines */ {"zentrel_sdk": {"gsconfig": {"prod_url": "a", /* "pre_url": "x", */ "pre_url": "b", "devel_url": "c"},
      "engine": ")" + engine + R"(", "flavour": ")" +
                                   flavour + R"("}})"));
    return configuration.Url();
  };
  EXPECT_EQ(urlOf("gameserver", "prod"), "a");
  EXPECT_EQ(urlOf("gameserver", "dev"), "c");
  EXPECT_EQ(urlOf("gameserver", "pre"), "b");
  EXPECT_EQ(urlOf("gameserver", "PROD"), "b");
  EXPECT_EQ(urlOf("http", "prod"), "");
  EXPECT_FALSE(Configuration().Read("/* nothing but this */"));
}

}  // namespace bingo
