#include <gmock/gmock.h>

#include <QtCore/QFile>

#include "bingo/match/match_events.h"
#include "bingo/sound/bingo_sounds.h"
#include "engine/sound.h"
#include "stage/stage.h"

using namespace stage::literals;
using testing::IsSupersetOf;
using testing::UnorderedElementsAre;

// Each event is heard as the clips that belong to it, and there are such clips.
STORY(BingoSounds, TellWhatHappens) {
  auto& bus = stage.Get<bingo::BingoBus>();
  auto& client = stage.Get<bingo::BingoService>().Client;
  const bingo::BingoSounds sounds;
  rules::bingo::UserLoginProfile me;
  me.profile.ID = "1";
  me.profile.preferences.sounds = me.profile.preferences.voices = true;
  bus.Send(me);
  const auto heardAfter = [&](const std::function<void()>& act) {
    const auto& played = stage.Get<engine::Sound>().Played();
    const size_t before = played.size();
    act();
    stage.Run(8_s);  // calls follow one another
    std::vector<std::string> clips;
    for (size_t i = before; i < played.size(); ++i) {
      EXPECT_TRUE(QFile::exists(QString::fromStdString(played[i].substr(3)))) << played[i];
      std::string clip = played[i].substr(std::string("qrc:/sounds/").size());
      clip.resize(clip.size() - std::string(".wav").size());
      if (clip.size() > 3 && clip[clip.size() - 3] == '-') clip.resize(clip.size() - 3);  // the language
      clips.push_back(clip);
    }
    return clips;
  };
  const auto heard = [&](const auto& event) { return heardAfter([&] { bus.Send(event); }); };
  const auto heardIn = [&](const std::string& room) {
    client.GoTo(room);
    return heardAfter([&] { client.Play(rules::bingo::Joined{.id = room, .room = {.id = room}}); });
  };
  heard(bingo::OnBingoChanged{});  // music
  EXPECT_THAT(heardIn("201"), UnorderedElementsAre("bingo-welcome", "bingo-buy"));
  EXPECT_THAT(heardIn(bingo::Place::Lobby), UnorderedElementsAre());
  EXPECT_THAT(heardIn("202"), UnorderedElementsAre("bingo-buy"));
  EXPECT_THAT(heard(bingo::OnBallShown{7, true}), UnorderedElementsAre("ball-roll", "bingo-7"));
  EXPECT_THAT(heard(bingo::OnBallShown{7, false}), UnorderedElementsAre("ball-roll"));
  EXPECT_THAT(heard(bingo::OnNumberMarked{7, false}), UnorderedElementsAre("stamp"));
  EXPECT_THAT(heard(bingo::OnNumberMarked{7, true}), UnorderedElementsAre("chime"));
  EXPECT_THAT(heard(bingo::OnGemsGained{"blue", 1}), UnorderedElementsAre("chime"));
  EXPECT_THAT(heard(bingo::OnWin{"LINE", false}), UnorderedElementsAre("prize", "bingo-line"));
  EXPECT_THAT(heard(bingo::OnWin{"DOUBLE_LINES", true}), UnorderedElementsAre("jingle-win", "bingo-lines"));
  EXPECT_THAT(heard(bingo::OnWin{"SUPER_BINGO", true}),
              UnorderedElementsAre("jingle-superbingo", "bingo-super", "bingo-congratulations"));
  EXPECT_THAT(heard(bingo::OnExtraBallShaken{}), UnorderedElementsAre("drum-roll"));
  EXPECT_THAT(heard(bingo::OnExtraBallOpened{7, true}), UnorderedElementsAre("jingle-bingo"));
  EXPECT_THAT(heard(bingo::OnGameStarted{}), IsSupersetOf({"music-bingo", "music-bingo-tense"}));

  me.profile.preferences.sounds = false;
  bus.Send(me);
  EXPECT_TRUE(heard(bingo::OnWin{"BINGO", true}).empty()) << "the player wants none of it";
}
