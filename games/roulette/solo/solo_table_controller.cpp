#include "roulette/solo/solo_table_controller.h"

#include <QtCore/QRandomGenerator>
#include <algorithm>
#include <charconv>

#include "roulette/solo/solo_menu_controller.h"
#include "roulette/solo/solo_user.h"
#include "rules/roulette.h"
#include "tables/frame/table_sounds.h"

namespace roulette {

using rules::roulette::Pockets;

namespace {

constexpr double BallSeconds = 10, ResultSeconds = 5, BannerSeconds = 2;
enum View { General, OnBoard, OnWheel };

}  // namespace

void SoloTableController::Awake() {
  m_table = SoloTable(Get<SoloUser>().Chips());
  m_chance = rules::Chance(QRandomGenerator::system()->generate64());
  On("BTN_Leave", [this] { Set(m_asksToLeave, true); });
  On("BTN_Stay", [this] { Set(m_asksToLeave, false); });
  On("BTN_Exit", [] { GoOn("SoloTableScene", "SoloMenuScene"); });
  On("BTN_Info", [this] { Set(m_hasInfo, !m_hasInfo); });
  On("BTN_Here", [this] {
    m_table.ComeBack();
    Show();
  });
  OnSelect("CHIPS", [this](int chip) {
    Sound("click");
    Set(m_chip, chip == 0 ? 0 : SoloTable::Values()[size_t(chip) - 1]);
  });
  On("BTN_Auto", [this] { Set(m_isAuto, !m_isAuto); });
  On("BTN_Repeat", [this] {
    if (!m_mayBet) return;
    Sound(m_table.Repeat() ? "chips" : "error");
    Show();
  });
  On("BTN_Clear", [this] {
    if (!m_mayBet) return;
    m_table.Clear();
    Sound("collect");
    Show();
  });
  OnText("FLD_Number", [this](const std::string& text) { m_typed = text; });
  On("BTN_Number", [this] { Draw(m_typed); });
}

void SoloTableController::Sound(const char* clip) const { Get<tables::GenericAudioManager>().Play(clip); }

// In the game's own language. It cuts off what was being said.
void SoloTableController::Speak(const std::string& words) {
  const char* language = Get<SoloUser>().Language() == SoloLanguage::English ? "en" : "es";
  m_croupier.Stop();
  m_croupier = Get<engine::Sound>().Play("qrc:/sounds/solo-" + words + "-" + language + ".wav");
}

// "17", and then "odd, black".
engine::Routine SoloTableController::SpeakNumber() {
  const auto color = rules::roulette::ColorOf(m_number);
  const std::string kind =
      color == rules::roulette::Color::Green
          ? "Green"
          : std::string(m_number % 2 ? "Odd" : "Even") + (color == rules::roulette::Color::Red ? "Red" : "Black");
  Speak(std::to_string(m_number));
  co_await engine::When([this] { return !m_croupier.IsPlaying(); });
  Speak(kind);
}

// "07" is 7.
void SoloTableController::Draw(const std::string& typed) {
  int number = -1;
  const auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), number);
  if (error == std::errc() && end == typed.data() + typed.size() && number >= 0 && number < Pockets) m_drawn = number;
}

void SoloTableController::Look(int view) { m_view = Get<SoloUser>().HasZoom ? view : General; }

engine::Routine SoloTableController::Announce(std::string key, double seconds) {
  const QString words = say(QString::fromStdString(key));
  Set(m_banner, words);
  co_await engine::Seconds(seconds);
  if (m_banner == words) Set(m_banner, QString());
}

engine::Routine SoloTableController::Play() {
  while (true) {
    m_isSpinning = false;
    Look(OnBoard);
    m_seconds = Get<SoloUser>().SpinSeconds();
    Announce("MakeYourBets", BannerSeconds);
    Speak("bets");
    Show();
    while (m_seconds > 0) {
      co_await engine::Seconds(1);
      if (--m_seconds <= 5 && m_seconds > 0) Sound("tick");
      Q_EMIT changed();
    }

    m_isSpinning = true;
    m_table.Close();
    m_isIdle = !m_table.IsAnybodyThere();
    Look(OnWheel);
    Announce("TimeOver", BannerSeconds);
    Speak("closed");
    m_number = m_drawn >= 0 ? std::exchange(m_drawn, -1) : m_chance.Below(Pockets);
    Sound("roll");
    Show();
    co_await engine::Seconds(BallSeconds);

    const auto result = m_table.Pay(m_number);
    Get<SoloUser>().AddChips(result.Net);
    m_won = result.Won;
    m_net = result.Net;
    const auto color = rules::roulette::ColorOf(m_number);
    const char* name = color == rules::roulette::Color::Green ? "Green"
                       : color == rules::roulette::Color::Red ? "Red"
                                                              : "Black";
    m_result = QString::number(m_number) + u' ' + say(QString::fromLatin1(name));
    m_hasResult = true;
    Look(General);
    if (m_net > 0) Sound("win");
    SpeakNumber();
    Show();
    co_await engine::Seconds(ResultSeconds);

    m_table.Open();
    m_hasResult = false;
    m_number = -1;
    m_won = m_net = 0;
    if (m_isAuto && m_table.CanRepeat()) m_table.Repeat();
  }
}

void SoloTableController::Show() {
  m_isIdle = !m_table.IsAnybodyThere();
  m_mayBet = !m_isSpinning && !m_isIdle;
  m_chips = m_table.Chips();
  m_staked = m_table.Staked();
  m_canRepeat = m_mayBet && m_table.CanRepeat();
  m_piles.clear();
  for (const auto& on : SoloSpots()) {
    QStringList chips;
    qlonglong sum = 0;
    for (const int64_t chip : m_table.On(on)) {
      chips.append(QString::number(chip));
      sum += chip;
    }
    m_piles.append(QVariantMap{{QStringLiteral("chips"), chips.join(u',')},
                               {QStringLiteral("sum"), sum},
                               {QStringLiteral("others"), QVariantList()}});
  }
  if (!m_mayBet) Light(m_hasResult ? std::vector<Numbers>{{m_number}} : std::vector<Numbers>());  // the one that won
  Q_EMIT changed();
}

QString SoloTableController::say(const QString& key) const {
  return QString::fromStdString(Get<SoloUser>().Text(key.toStdString()));
}

// ---- The board

Point SoloTableController::PlaceOfSolo(const Numbers& on) {
  if (const int spot = rules::roulette::SpotOn(on); spot >= 0) return PlaceOf(spot);
  const double left = PlaceOf(rules::roulette::SpotOn({0, 1})).X;
  const double first = PlaceOf(rules::roulette::SpotOn({0, 1})).Y, second = PlaceOf(rules::roulette::SpotOn({0, 2})).Y;
  const double step = first - second;
  return {left, on.size() == 4 ? first + step / 2 : on.back() == 2 ? first - step / 2 : second - step / 2};
}

std::vector<Numbers> SoloTableController::SpotsUnder(double x, double y, bool onTrack) const {
  constexpr double Near = 16;
  if (!onTrack)
    for (size_t spot = rules::roulette::Spots().size(); spot < SoloSpots().size(); ++spot) {
      const Point corner = PlaceOfSolo(SoloSpots()[spot]);
      if (std::abs(x - corner.X) < Near && std::abs(y - corner.Y) < Near) return {SoloSpots()[spot]};
    }
  std::vector<Numbers> spots;
  for (const int spot : SpotsAt({x, y}, onTrack)) spots.push_back(SoloSpots()[size_t(spot)]);
  return spots;
}

void SoloTableController::Light(const std::vector<Numbers>& spots) {
  m_lit.clear();
  if (m_mayBet || m_hasResult)
    for (const auto& on : spots) {
      const int spot = rules::roulette::SpotOn(on);
      std::vector<Area> areas = spot >= 0 ? LitBy(spot) : std::vector<Area>();
      if (spot < 0)
        for (const int number : on) areas.push_back(LitBy(number).front());
      for (const auto& area : areas)
        m_lit.append(QVariantMap{{QStringLiteral("x"), area.X},
                                 {QStringLiteral("y"), area.Y},
                                 {QStringLiteral("w"), area.Width},
                                 {QStringLiteral("h"), area.Height}});
    }
  Q_EMIT litChanged();
}

// Each place of several is judged by itself.
void SoloTableController::Bet(const std::vector<Numbers>& spots) {
  leave();
  if (!m_mayBet || m_asksToLeave || spots.empty()) return;
  const int64_t before = m_table.Staked();
  bool isDone = false;
  for (const auto& on : spots) isDone |= m_chip == 0 ? m_table.TakeTop(on) : m_table.Lay(on, m_chip);
  if (isDone)
    Sound(m_chip ? "chips" : "collect");
  else if (m_chip)
    Sound("error");
  Show();
  const Point at = PlaceOfSolo(spots.front());
  if (isDone) Q_EMIT laid(at.X, at.Y, m_table.Staked() - before, spots.size() > 1);
}

QVariantList SoloTableController::Spots() {
  QVariantList spots;
  for (const auto& on : SoloSpots()) {
    const Point at = PlaceOfSolo(on);
    spots.append(
        QVariantMap{{QStringLiteral("x"), at.X}, {QStringLiteral("y"), at.Y}, {QStringLiteral("isLow"), false}});
  }
  return spots;
}

QVariantList SoloTableController::Values() {
  QVariantList values = {0};
  for (const int64_t value : SoloTable::Values()) values.append(qlonglong(value));
  return values;
}

}  // namespace roulette
