/*
 * Runs number formatting and localization on a stage. Speak sets the device's language and region
 * apart from the player's language, because short amounts depend on both; the stories on numbers
 * then compare tables of inputs with the exact text shown. The last story follows a language
 * change through its two ways of being told, a callback and an event on the UiBus, and is one
 * sequence in which each step builds on the state left by those before.
 */
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/device.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "stage/stage.h"

using shell::MobileLocalization;

namespace {

void Speak(stage::Stage& stage, const std::string& language, const std::string& region = "ES") {
  stage.Get<engine::Device>().Pretend([&](engine::DeviceFacts& device) {
    // The device speaks English only in the region US and Spanish elsewhere, whatever language the
    // player has chosen.
    device.Language = region == "US" ? "en" : "es";
    device.Region = region;
  });
  stage.Get<MobileLocalization>().SetLanguage(language);
}

}  // namespace

STORY(Numbers, FullAmountsReadAsTheLanguageWritesThem) {
  // Halves go away from zero on both sides, 2.5 to 3 and -2.5 to -3. A value that rounds to
  // nothing loses its minus, as -0.001 does with two decimals. The sum of 0.1f and 0.2f must not
  // show its binary remainder, and 1.5e20 is more than 64 bits can hold.
  const struct {
    const char* Language;
    shell::Decimal Number;
    int Decimals;
    const char* Text;
  } cases[] = {
      {"en", 1234567, 0, "1,234,567"},
      {"es", 1234567, 0, "1.234.567"},
      {"es", 1234, 0, "1.234"},  // QLocale writes 1234
      {"fr", 1234567, 0, "1\u202f234\u202f567"},
      {"pt", -1234, 0, "-1.234"},
      {"de", 12.5, 2, "12,50"},
      {"en", 2.5, 0, "3"},
      {"en", -2.5, 0, "-3"},
      {"en", 0.1f + 0.2f, 2, "0.30"},
      {"en", -0.001, 2, "0.00"},
      {"it", 9'223'372'036'854'775'807, 0, "9.223.372.036.854.775.807"},
      {"en", 1.5e20, 1, "150,000,000,000,000,000,000.0"},
  };
  for (const auto& [language, number, decimals, text] : cases) {
    Speak(stage, language);
    EXPECT_EQ(shell::ToQuantityFormatString(number, decimals), text);
  }
}

STORY(Numbers, AnAmountThatCameAsTextIsReadWithAnySeparators) {
  Speak(stage, "en");
  // Points, commas and spaces are all dropped as separators, so "12.50" is 1250 and not twelve and
  // a half. Twenty nines exceed 64 bits and count as no amount, like "abc".
  const std::pair<const char*, const char*> cases[] = {
      {"1.234.567", "1,234,567"},
      {"1 234 567", "1,234,567"},
      {"12.50", "1,250"},
      {"-1.234", "-1,234"},
      {"3,000,000,000", "3,000,000,000"},
      {"1\u202f234", "1,234"},
      {"abc", "0"},
      {"", "0"},
      {"99999999999999999999", "0"},
      {"+7", "7"},

  };
  for (const auto& [given, text] : cases) EXPECT_EQ(shell::ToQuantityFormatString(given, 0), text) << given;
  EXPECT_EQ(shell::ToQuantityFormatStringNonZero(12.0, 2), "12");
  EXPECT_EQ(shell::ToQuantityFormatStringNonZero(12.5, 2), "12.50");
}

STORY(Numbers, ShortAmountsNeverRoundUp) {
  // 1999 is 1.999K and is cut to 1.99K; 1,205,000 is cut to 1.20M and loses its last zero. Below a
  // thousand nothing is shortened and decimals are rounded, so 12.345 gives 12.35, and negative
  // amounts stay in full. Outside the US, B comes only with a million millions: 2,500,000,000 is
  // 2,500M, but 1,234,567,890,123 is 1.23B.
  const struct {
    const char* Language;
    const char* Region;
    shell::Decimal Number;
    const char* Text;
  } cases[] = {
      {"en", "US", 0, "0"},
      {"en", "US", 999, "999"},
      {"en", "US", 1000, "1K"},
      {"en", "US", 1999, "1.99K"},
      {"en", "US", 999'999, "999.99K"},
      {"en", "US", 1'205'000, "1.2M"},
      {"en", "US", 2'500'000'000, "2.5B"},
      {"en", "US", -5'000'000, "-5,000,000"},
      {"en", "US", 12.345, "12.35"},
      {"en", "ES", 2'500'000'000, "2,500M"},
      {"en", "ES", 999'999'999'999, "999,999.99M"},
      {"en", "ES", 1'234'567'890'123, "1.23B"},
      {"es", "ES", 1500, "1,5K"},
      {"es", "ES", 2'500'000'000, "2.500M"},
  };
  for (const auto& [language, region, number, text] : cases) {
    Speak(stage, language, region);
    EXPECT_EQ(shell::ToShortcutFormatString(number), text);
  }
  // The player's English would write 1.5K; the comma expected here can only come from the Spanish
  // device.
  Speak(stage, "en", "ES");
  EXPECT_EQ(shell::ToShortcutFormatString(1500, 2, false), "1,5K") << "without separators the device's language counts";
}

STORY(Numbers, ScoresNameTheirMillions) {
  Speak(stage, "en");
  const std::pair<int64_t, const char*> cases[] = {
      {99'999, "99,999"},         {250'000, "250,000"},           {1'000'000, "1.0 million"},
      {2'500'000, "2.5 million"}, {1'000'000'000, "1.0 billion"},
  };
  for (const auto& [score, text] : cases) EXPECT_EQ(shell::Beautifully(score), text);
  Speak(stage, "de");
  // 1.04 million has room for one decimal only, so the 4 is gone.
  EXPECT_EQ(shell::Beautifully(1'040'000), "1,0 Millionen");
  EXPECT_EQ(shell::Beautifully(1'000'000'000), "1,0 Milliarde");
}

STORY(Texts, FollowTheLanguageAndTellOfIt) {
  auto& texts = stage.Get<MobileLocalization>();
  EXPECT_EQ(texts.CurrentLanguage(), "es");
  EXPECT_EQ(MobileLocalization::Get("POPUP_ERROR_TITLE"), "¡Vaya!");
  EXPECT_EQ(MobileLocalization::Get("NO_SUCH_TEXT"), "");
  // Texts that are no keys, such as "JUGAR" or "Hoy: 2x1", come back as given, whereas
  // NO_SUCH_TEXT gives nothing rather than show a key to players.
  for (const auto& [given, shown] : {std::pair{"POPUP_ERROR_TITLE", "¡Vaya!"},
                                     {"NO_SUCH_TEXT", ""},
                                     {"", ""},
                                     {"JUGAR", "JUGAR"},
                                     {"Hoy: 2x1", "Hoy: 2x1"}})
    EXPECT_EQ(MobileLocalization::GetOrText(given), shown);

  struct : engine::Owner {
  } listener;
  // Both listeners write into one list, so that their order can be checked too.
  std::vector<std::string> told;
  texts.OnLanguageChange(&listener, [&] { told.push_back("callback " + texts.CurrentLanguage()); });
  stage.Get<core::UiBus>().On<shell::OnLanguageChanged>(&listener, [&](const auto&) { told.push_back("event"); });
  texts.SetLanguage("de");
  EXPECT_THAT(told, testing::ElementsAre("event")) << "before the localization is initialized";
  // In this raw string the two backslashes are JSON for one, so the table receives a backslash and
  // an n and has to make the line break itself.
  texts.ParseLocalizationData(R"({"entries": [
      {"key": "LATE", "texts": [{"lang": "it", "text": "Riga\\nnuova"}]},
      {"key": "POPUP_ERROR_TITLE", "texts": [{"lang": "it", "text": "Vecchio"}]}]})");
  texts.SetLanguage("it");
  // The callback missed the change to German and hears of it only after data has been handed in.
  // For Italian it comes before the event.
  EXPECT_THAT(told, testing::ElementsAre("event", "callback de", "callback it", "event"));
  EXPECT_EQ(MobileLocalization::Get("LATE"), "Riga\nnuova");
  // The packed Italian text stays; "Vecchio" would only have filled a gap.
  EXPECT_EQ(MobileLocalization::Get("POPUP_ERROR_TITLE"), "Ops!");

  texts.SetLanguage("IT");
  // The language is kept in the spelling in which it was set.
  EXPECT_EQ(texts.CurrentLanguage(), "IT");
  EXPECT_EQ(texts.CurrentLanguageIndex(), 2);
  EXPECT_EQ(texts.GetCurrentLanguageKlavionFormat(), "es-ES");

  // The report is announced before the call that causes it.
  stage.Expect("malformed");
  texts.ParseLocalizationData("no json");
}
