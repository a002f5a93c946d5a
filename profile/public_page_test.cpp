#include "profile/public_page.h"

#include "localportal/http.h"
#include "stage/stage.h"

using namespace stage::literals;

STORY(PublicPage, IsReadByThePlayersName) {
  auto& http = stage.Portal().Get<localportal::Http>();
  http.Serve("/de/player/Ana & Co/1",
             "<a href='/player/Ana%20%26%20Co%2F1/reputation/'><strong class='rep-pos'>+12</strong></a>"
             "<div class='globoB gris'><p>Hallo!</p></div>");
  stage.Device().Settings["public-page-de"] = http.Address() + "/de/";
  stage.Restart();
  struct Reader : engine::Owner {
  } reader;
  int finished = 0;
  auto& page = stage.Get<profile::PublicPage>();
  const auto read = [&](const std::string& name) {
    page.LoadFakeData(
        &reader, [&] { ++finished; }, name, "de");
    stage.RunUntil([&, before = finished] { return finished > before; });
    return page.Reputation() + page.Description();
  };
  EXPECT_EQ(read("Ana & Co/1"), "+12Hallo!");
  EXPECT_EQ(read("nobody"), "");
  EXPECT_EQ(finished, 2);
}
