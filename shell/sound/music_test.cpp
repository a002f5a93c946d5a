#include "shell/sound/music.h"

#include <algorithm>

#include "shell/sound/sound_service.h"
#include "stage/stage.h"

using namespace stage::literals;
using shell::Music;

namespace {

struct MusicTest : stage::Story {
  bool Plays(const std::string& name) {
    return std::ranges::count(stage.Get<engine::Sound>().Playing(), "qrc:/sounds/" + name + ".wav") > 0;
  }
  struct Game : engine::Owner {
    ~Game() { EndLife(); }
  };
};

}  // namespace

TEST_F(MusicTest, GoesOverToTheNextPieceAndEndsWithItsOwner) {
  auto& music = stage.Get<Music>();
  Game lobby;
  std::optional<Game> machine(std::in_place);
  music.Play(&lobby, "carousel");
  stage.Run(1_s);
  EXPECT_EQ(music.Loudness(), Music::Volume);
  music.Play(&*machine, "music-fair");
  stage.Run(0.1_s);
  EXPECT_TRUE(Plays("carousel"));
  EXPECT_LT(music.Loudness(), Music::Volume);
  stage.Run(0.2_s);
  EXPECT_FALSE(Plays("carousel"));
  EXPECT_TRUE(Plays("music-fair"));
  EXPECT_EQ(music.Loudness(), Music::Volume);
  machine.reset();
  stage.Run(0.2_s);
  EXPECT_LT(music.Loudness(), Music::Volume);
  stage.Run(0.5_s);
  EXPECT_FALSE(Plays("music-fair"));
}

TEST_F(MusicTest, SinksUnderAJingleAndTheNextPieceWaitsForItsEnd) {
  auto& music = stage.Get<Music>();
  Game game;
  music.Play(&game, "music-bingo");
  stage.Run(1_s);
  const auto jingle = music.Jingle("jingle-bingo");
  stage.Run(0.2_s);
  EXPECT_EQ(music.Loudness(), Music::UnderJingle);
  music.Play(&game, "music-bingo-lobby");
  stage.Run(0.5_s);
  EXPECT_TRUE(Plays("music-bingo"));
  stage.RunUntil([&] { return !jingle.IsPlaying(); });
  stage.Run(2_s);
  EXPECT_FALSE(Plays("music-bingo"));
  EXPECT_TRUE(Plays("music-bingo-lobby"));
  EXPECT_EQ(music.Loudness(), Music::Volume);
}

TEST_F(MusicTest, IsSilentWhileSoundIsOff) {
  auto& music = stage.Get<Music>();
  auto& sound = stage.Get<shell::SoundService>();
  Game game;
  sound.SetEnabled(false);
  music.Play(&game, "music-bingo", "music-bingo-tense");
  stage.Run(1_s);
  EXPECT_FALSE(Plays("music-bingo"));
  sound.SetEnabled(true);
  EXPECT_TRUE(Plays("music-bingo"));
  EXPECT_TRUE(Plays("music-bingo-tense"));
}
