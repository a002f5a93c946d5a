#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/described.h"
#include "engine/result.h"
#include "slots/machine/config.h"

// An enum whose values stand in machines' files as words.
#define WORDS(Enum, ...)           \
  enum class Enum { __VA_ARGS__ }; \
  constexpr std::string_view Words(Enum) { return #__VA_ARGS__; }

namespace slots {

// A moment that can be heard.
WORDS(SoundEvent, BackgroundMusic, BackgroundMusicTransition, Win, SymbolWin, FX, Symbol, ReelStop, ReelStopped,
      BuildUp, Lock, Unlock, ReelStart, Intro, FreeSpinsIntro, FreeSpinsIntroEffect, FreeSpinsOutro, FreeSpinsWon,
      FreeSpinsIncrement, JackpotWin, WheelStart, WheelPrize, WheelClick, WheelSpinButtonClick, WheelMusic, MegaWin,
      BigWin, ExpandSymbol, FullScreenAnimation, SlotAnimation, FullStopAnimation, ReelStopAnimation,
      PaytableButtonPressed, SpinButtonPressed, BetUpButtonPressed, BetDownButtonPressed, AutoButtonPressed,
      SymbolTransformed, SymbolModifiedByWild, BonusPick, BonusIntro, ReelLock, SlotLock, SymbolInWinningLines,
      BonusGameIntro, BonusGameButtonPressed, BonusGameObjectOver, BonusGameObjectSelected, BonusGameObjectFlip,
      BonusGameFinishDialog, SymbolOnLineAnimation)
// How the machine is being played, which music and sounds follow.
WORDS(SoundEventMode, Default, Turbo, FreeSpins, Wheel, Intro, Bonus, Any)

// What lies around the reels: a template or a picture, and how that fills its place.
WORDS(BackgroundType, Prefab, Sprite)
WORDS(ImageType, Simple, Sliced, Tiled, Filled)
constexpr bool AnyCase(BackgroundType) { return true; }
constexpr bool AnyCase(ImageType) { return true; }

// What a symbol does in its cell: when it has stopped, wins, grows, turns others into its like, or stays. A list of
// them belongs to each symbol, and each such moment plays those that are meant for it.
struct SlotAnimation {
  // What is seen: pictures one after the other, a template, or the symbol itself.
  std::string mask;  // "cat-{0}" for cat-1, cat-2 …
  int first = 0, last = 0;
  double fps = 0;
  bool loop = false, overlay = false;  // the symbol stays seen below
  int repeats = 0;
  double alpha = 1;
  std::string prefab;  // see Templates
  double x = 0, y = 0, scale = 0;
  bool slotBorder = false;  // a frame in the colour of its line
  double duration = 0;      // seconds; 0 until it is stopped
  int frames = 0;
  bool backgroundMode = false;

  // When it plays.
  bool playAfterReelStops = false, playAfterFullStop = false;
  double delay = 0, delayBetweenInstances = 0;
  int playOnlyIfChanceOf = 0;
  bool scatter = false, bonus = false;
  int maxScatter = 0, replayPreviousScatter = 0, maxBonus = 0, replayPreviousBonus = 0;
  int requires_ = 0, requiresRow = -1;
  bool fullscreen = false;
  bool modifyLeft = false, modifyRight = false;
  bool expandBlock = false;
  double expandDelay = 0, expandZoomDuration = 0;
  bool reelLock = false, slotLock = false;

  // What it sets off: at its middle, and at its end.
  std::string afterFX;
  config::Ordered<std::string> optionalFX;  // by what must be so: "JackpotUnlocked:Grand"
  bool updateJackpotCounters = false;
  double updateJackpotDelay = 0;
  std::vector<SlotAnimation> followedBy;

  FIELDS(mask, first, last, fps, loop, overlay, repeats, alpha, prefab, x, y, scale, slotBorder, duration, frames,
         backgroundMode, playAfterReelStops, playAfterFullStop, delay, delayBetweenInstances, playOnlyIfChanceOf,
         scatter, bonus, maxScatter, replayPreviousScatter, maxBonus, replayPreviousBonus, requires_, requiresRow,
         fullscreen, modifyLeft, modifyRight, expandBlock, expandDelay, expandZoomDuration, reelLock, slotLock, afterFX,
         optionalFX, updateJackpotCounters, updateJackpotDelay, followedBy)
  void Derive();
  // One that shows a win; the others have moments of their own.
  bool IsOfWin() const {
    return !playAfterFullStop && !playAfterReelStops && !modifyLeft && !modifyRight && !reelLock && !slotLock &&
           !expandBlock;
  }
};

// Screens of a series of free spins, by their templates.
struct SeriesScreens {
  std::string won;  // how the player comes to know how many there are, or what they bring
  bool hideWon = false;
  double wonDuration = 6;
  std::string notification;  // the one that begins them
  bool hideNotification = false;
  std::string increment;
  std::string symbolInGrid;  // what makes way for the symbol that is found
  FIELDS(won, hideWon, wonDuration, notification, hideNotification, increment, symbolInGrid)
};

// … and of the picking game.
struct BonusGameScreens {
  std::string notification, game;
  std::string closed, opened;  // what is picked
  double hideIn = 5;
  bool showFullWinValue = false;
  double autoSkipToNextLevel = 2, autoSkipToNextSelection = 0.5, autoSkipToEndGame = 0.25;
  FIELDS(notification, game, closed, opened, hideIn, showFullWinValue, autoSkipToNextLevel, autoSkipToNextSelection,
         autoSkipToEndGame)
};

// How a machine looks, moves and sounds, as the file of its name in the bundle "config" tells. Pictures and clips are
// names of files in its own bundle, without their endings.
struct Look {
  struct Background {
    BackgroundType type = BackgroundType::Sprite;
    ImageType imageType = ImageType::Simple;
    std::string file;
    std::vector<std::string> pictures;  // that dress a template
    int x = 0, y = 0;
    double scale = 1;
    bool onTop = false, background = false, sizeToFit = false, hideInMini = false, onlyInMini = false;
    FIELDS(type, imageType, file, pictures, x, y, scale, onTop, background, sizeToFit, hideInMini, onlyInMini)
    void Derive() {
      if (scale == 0) scale = 1;
    }
  };
  struct Speed {
    // Turning reels. The speed is in units for a sixtieth of a second.
    double spinStartDuration = 0.2, spinStopDuration = 0.2, spinSpeed = 12, stopDelayBetweenReels = 0.25,
           waitUntilStop = 1;
    double delayBetweenReelsIncrement = 1.1, stopDurationIncrement = 1.35;
    double turboMultiplier = 2, turboSpeedFactor = 0.5;
    // Falling ones.
    double symbolFallDuration = 0.35, symbolFallDelay = 0.02, symbolReelEntryDelay = 0.125;
    double delayBetweenAutoSpins = 0.5;
    FIELDS(spinStartDuration, spinStopDuration, spinSpeed, stopDelayBetweenReels, waitUntilStop,
           delayBetweenReelsIncrement, stopDurationIncrement, turboMultiplier, turboSpeedFactor, symbolFallDuration,
           symbolFallDelay, symbolReelEntryDelay, delayBetweenAutoSpins)
  };
  struct Sound {
    SoundEvent event = SoundEvent::BackgroundMusic;
    SoundEventMode mode = SoundEventMode::Default, toMode = SoundEventMode::Default, spinMode = SoundEventMode::Any;
    std::string file, name;
    std::optional<int> ordinal;
    bool background = false;
    std::string followedBy;
    bool followedByMusic = false;
    double duration = 0, delay = 0;
    bool playInMini = false;
    int backgroundChannel = 0;
    double volume = 1, setVolume = -1, fadeTime = 1;
    std::optional<bool> loop;
    FIELDS(event, mode, toMode, spinMode, file, name, ordinal, background, followedBy, followedByMusic, duration, delay,
           playInMini, backgroundChannel, volume, setVolume, fadeTime, loop)
  };
  struct Jackpot {
    std::string name;
    std::string hue = "coral";  // of its plate
    FIELDS(name, hue)
  };
  // Of the strips and the bet panel, from above to below, by day and in free spins.
  struct Colors {
    std::vector<std::string> strip, freeStrip, bar, freeBar;
    std::string light, ink;
    FIELDS(strip, freeStrip, bar, freeBar, light, ink)
    void Derive();
  };
  // What the paytable says of a symbol: what 1, 2, 3 … alike pay in bets of one line, or a text.
  struct Pay {
    std::string symbol;
    std::vector<int> pays;
    std::string name, words;
    FIELDS(symbol, pays, name, words)
  };

  std::string assetBundle;
  std::vector<std::string> components;  // "spinningreels" or "fallingreels"

  // The reels: from one to the next, and how far each lies below its place. More rows than fit are drawn smaller.
  int reelCount = 0;
  std::vector<int> visibleSlots, visibleSlotsFreeSpins;
  double slotWidth = 0, slotHeight = 0, slotSeparation = 0, visibleHeight = 0, visibleScale = 1, offsetX = 0,
         offsetY = 0;
  std::vector<double> reelOffsetY, reelOffsetYFreeSpins;
  Speed speedConfiguration;

  config::Ordered<std::string> symbols;  // pictures, by the symbol's number
  std::string fakeMotionBlur;            // "{0}-fast": their smeared twins
  std::string spaceSymbol;
  std::string scatter;  // the symbol that brings free spins: it stands beside their number
  std::string sign;     // its name as a picture
  std::vector<std::vector<std::string>> compositeSymbols;  // upper and lower half
  bool animateCompositeSymbols = false;
  config::Ordered<std::string> wildTransforms;             // pictures of symbols that have turned wild
  config::Ordered<double> worths;                          // in whole bets, written on the symbol
  config::Ordered<std::vector<SlotAnimation>> animations;  // by symbol, or "default"
  std::vector<Background> images;
  std::string dustParticles;
  Colors colors;

  bool autoExpand = false, dontAutoExpandOnTop = false, expandByGroups = false, expandVerticalThenHorizontal = false;
  double autoExpandDuration = 0.5;
  bool showReelLocks = false, showSlotLocks = false;
  bool slotAnimationDarkness = false;

  config::Ordered<std::string> buildUpFX;  // by the reel's rows
  double buildUpDuration = 0, buildUpDelay = 0.75;
  std::string buildUpClientSymbol;
  int buildUpClientRequired = 0, buildUpClientBeforeReel = 0;

  std::string lineButton;
  std::vector<std::vector<int>> lineButtonsOrder;  // left and right column
  bool winningLines = false;

  bool ignoreWheel = false, delayFreeSpinsTransition = false;
  std::string ignoreWheelOnSymbol;
  std::vector<Jackpot> jackpots;
  std::optional<SeriesScreens> freeSpins;
  std::optional<BonusGameScreens> bonusGame;
  std::string paytable;
  std::vector<Pay> pays;

  double musicVolume = 1, fxVolume = 1;
  std::vector<Sound> sounds;

  FIELDS(assetBundle, components, reelCount, visibleSlots, visibleSlotsFreeSpins, slotWidth, slotHeight, slotSeparation,
         visibleHeight, visibleScale, offsetX, offsetY, reelOffsetY, reelOffsetYFreeSpins, speedConfiguration, symbols,
         fakeMotionBlur, spaceSymbol, scatter, sign, compositeSymbols, animateCompositeSymbols, wildTransforms, worths,
         animations, images, dustParticles, colors, autoExpand, dontAutoExpandOnTop, expandByGroups,
         expandVerticalThenHorizontal, autoExpandDuration, showReelLocks, showSlotLocks, slotAnimationDarkness,
         buildUpFX, buildUpDuration, buildUpDelay, buildUpClientSymbol, buildUpClientRequired, buildUpClientBeforeReel,
         lineButton, lineButtonsOrder, winningLines, ignoreWheel, delayFreeSpinsTransition, ignoreWheelOnSymbol,
         jackpots, freeSpins, bonusGame, paytable, pays, musicVolume, fxVolume, sounds)

  // The whole file, checked: what it names exists, or it says what is wrong.
  static engine::Result<Look> Read(const std::string& text);
  // Every picture that it names, for whoever fetches them.
  std::set<std::string> Pictures() const;

  // The QML type that a template's name stands for; empty if there is none.
  static std::string TypeOf(const std::string& prefab);

  // One symbol over several cells: the lower goes on what the upper begins.
  bool AreHalves(int upper, int lower) const;
  bool Falls() const { return components.size() == 1 && components[0] == "fallingreels"; }
  int RowsOf(int reel, bool isFree) const;
  int MostRows(bool isFree) const;
  int CellCount(bool isFree) const;
  const std::string* PictureOf(int symbol) const;
  // With all its symbols, each reel beginning with another.
  std::vector<std::vector<int>> AnyStrips() const;
  const std::vector<SlotAnimation>& AnimationsOf(int symbol) const;

 private:
  void Check();
};

}  // namespace slots
