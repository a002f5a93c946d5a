#include "videobingo/video_bingo_wheel_controller.h"

#include "shell/sound/music.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/texts/text_table.h"

namespace videobingo {

using shell::operator""_text;

void VideoBingoWheelController::Awake() {
  if (!SetWheel(m_wheel.Prizes, int(m_wheel.Index))) {
    ShowLater();
    return Unload();
  }
  for (const int64_t prize : m_wheel.Prizes)
    m_prizes.append(QString::fromStdString(shell::ToQuantityFormatString(prize)));
  m_title = QString::fromStdString(shell::MobileLocalization::Get("VIDEOBINGO_WHEEL"_text));
  m_subtitle = QString::fromStdString(shell::MobileLocalization::Get("VIDEOBINGO_WHEEL_TEXT"_text));
  m_sum = double(m_wheel.Bar);
  On("BTN_Spin", [this] { Spin(); });
  Get<shell::Music>().Play(this, "music-disco-wheel");
}

engine::Routine VideoBingoWheelController::End() {
  Set(m_sum, 0);
  co_await engine::Seconds(1);  // the slice alone
  const auto count = [this](int64_t sum) { Set(m_sum, double(sum)); };
  co_await engine::Tween(0.5, int64_t(0), WonNumber(), count);
  co_await engine::Seconds(2);
  Unload();
}

}  // namespace videobingo
