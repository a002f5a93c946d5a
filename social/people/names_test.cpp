#include "social/people/names.h"

#include <gtest/gtest.h>

TEST(Names, StandInTitlesWithCapitals) {
  for (const auto& [name, title] :
       {std::pair("blue river", "Blue River"), std::pair("RIVER", "RIVER"), std::pair("marco_77", "Marco_77"),
        std::pair("élodie d'arc", "Élodie D'arc"), std::pair("McQueen III", "Mcqueen III"), std::pair("", "")})
    EXPECT_EQ(social::TitleCase(name), title);
}
