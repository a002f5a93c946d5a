#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/packed.h"
#include "social/profile/edit_profile_controller.h"
#include "stage/stage.h"

// The app and the portal have lists of their own: where one has a country that the other lacks, players can't live
// there.
STORY(Countries, AreTheSameToTheAppAndThePortal) {
  const auto places = engine::Packed::ReadJson("profile/places.json").Data;
  for (const char* language : {"en", "es", "it", "fr", "pt", "de"}) {
    std::map<std::string, std::string> known;
    for (const auto& [id, country] : places.items()) known[id] = country.at("names").at(language);
    EXPECT_EQ(social::EditProfileController::GetCurrentCountries(language), known) << language;
  }
}
