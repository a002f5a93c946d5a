#include "bingo/sound/bingo_sounds.h"

#include <algorithm>

#include "bingo/bingo_events.h"
#include "bingo/match/match_events.h"
#include "shell/sound/music.h"
#include "tables/frame/table_sounds.h"

namespace bingo {

constexpr int PeopleForStart = 3;   // fewer begin without a word
constexpr double BetweenDraws = 2;  // seconds

BingoSounds::BingoSounds() {
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Look(); });
  bus.On<rules::bingo::Left>(this, [this](const auto&) { m_calls.Clear(); });

  bus.On<OnGameStarted>(this, [this](const auto&) {
    m_isPlaying = true;
    ShowMusic();
  });
  bus.On<OnGameEnded>(this, [this](const auto&) {
    m_isPlaying = false;
    Get<shell::Music>().Tighten(false);
    ShowMusic();
  });
  bus.On<OnCardTensionShown>(this, [this](const auto&) { Get<shell::Music>().Tighten(true); });
  bus.On<OnCardTensionHidden>(this, [this](const auto&) { Get<shell::Music>().Tighten(false); });

  bus.On<OnBallShown>(this, [this](const OnBallShown& ball) {
    Play("ball-roll");
    // After the app has slept, many balls come at once: only the last is worth hearing.
    if (ball.isSpoken && HasVoice()) m_calls.SayAtOnce("bingo-" + std::to_string(ball.number));
  });
  bus.On<OnNumberMarked>(this, [this](const OnNumberMarked& mark) { Play(mark.hasTreasure ? "chime" : "stamp"); });
  bus.On<OnRoomsDrawn>(this, [this](const auto&) { Play("pass", BetweenDraws); });
  bus.On<OnGemsGained>(this, [this](const auto&) { Play("chime"); });
  bus.On<OnWin>(this, [this](const OnWin& win) {
    const bool isBingo = win.prize == "BINGO", isSuper = win.prize == "SUPER_BINGO";
    m_calls.Clear();  // no number is as good as this
    if (!win.isMine)
      Play("prize");
    else if (IsOn())
      Get<shell::Music>().Jingle(isSuper ? "jingle-superbingo" : isBingo ? "jingle-bingo" : "jingle-win");
    Say(isSuper ? "bingo-super" : isBingo ? "bingo-bingo" : win.prize == "LINE" ? "bingo-line" : "bingo-lines");
    if (win.isMine && (isBingo || isSuper)) Say("bingo-congratulations");
  });
  bus.On<OnExtraBallShaken>(this, [this](const auto&) { Play("drum-roll"); });
  bus.On<OnExtraBallOpened>(this, [this](const OnExtraBallOpened& ball) {
    if (ball.isWon && IsOn()) Get<shell::Music>().Jingle("jingle-bingo");
  });
  Remind();
}

bool BingoSounds::IsOn() { return engine::App::Current().Get<BingoService>().Client.Account().User.preferences.sounds; }

bool BingoSounds::HasVoice() const { return IsOn() && Get<BingoService>().Client.Account().User.preferences.voices; }

void BingoSounds::Say(const std::string& words, double after) {
  if (HasVoice()) m_calls.Say(words, after);
}

void BingoSounds::Play(const std::string& sound, double between) {
  const double now = engine::Loop::Current().RealTime();
  if (!IsOn() || now < m_playedAt[sound] + between) return;
  m_playedAt[sound] = now;
  Get<tables::GenericAudioManager>().Play(sound);
}

void BingoSounds::ShowMusic() {
  auto& music = Get<shell::Music>();
  if (!IsOn())
    music.Stop();
  else if (m_isPlaying)
    music.Play(this, "music-bingo", "music-bingo-tense");
  else
    music.Play(this, "music-bingo-lobby");
}

// Who comes into a room is asked for cards, and welcomed before that if it is the first one.
void BingoSounds::Greet() {
  const auto& client = Get<BingoService>().Client;
  const auto& place = client.Place();
  const std::string room = place.IsThere() && place.In() != Place::Lobby ? place.In() : std::string();
  if (std::exchange(m_room, room) == room || room.empty() || !client.Match().Cards.empty()) return;
  const bool isFirst = !std::exchange(m_hasWelcomed, true);
  if (isFirst) Say("bingo-welcome");
  if (client.Match().Shop.Bought == 0) Say("bingo-buy", isFirst ? 2 : 0);
}

void BingoSounds::Look() {
  const auto& client = Get<BingoService>().Client;
  if (client.Account().User.ID.empty()) return;
  if (!IsOn()) m_calls.Clear();
  ShowMusic();
  Greet();
  const int bought = client.Match().Shop.Bought, level = client.Account().User.experience.level;
  if (bought > std::exchange(m_bought, bought)) Play("flip");
  if (const int before = std::exchange(m_level, level); before > 0 && level > before && IsOn())
    Get<shell::Music>().Jingle("jingle-level");
}

// Eleven seconds before the match there is still time for cards, and two before it begins.
engine::Routine BingoSounds::Remind() {
  double before = 0;
  while (true) {
    co_await engine::RealSeconds(0.25);
    const auto& client = Get<BingoService>().Client;
    const auto& match = client.Match();
    const double left = client.Place().IsThere() && !match.IsRunning() ? client.UntilMatch() : 0;
    const auto passes = [before, left](double second) { return before > second && left <= second && left > 0; };
    const int most = match.Room.config.CardMax;
    if (passes(11) && (most <= 0 || match.Shop.Bought < most)) Say("bingo-last");
    if (passes(2) && match.Shop.Bought > 0 &&
        std::max(int(match.People.size()), match.Room.totalUsers) >= PeopleForStart)
      Say("bingo-start");
    before = left;
  }
}

}  // namespace bingo
