#include "slots/machine/symbol_player.h"

#include <algorithm>

#include "engine/scenes.h"

namespace slots {

// What it shows speaks of the machine, which is about to go.
SymbolPlayer::~SymbolPlayer() {
  EndLife();
  for (const auto& under : {Layer, Wide})
    if (under) qDeleteAll(under->childItems());
}

void SymbolPlayer::Play(const CellPlay& play, const Symbols& shown, int rows, int line) {
  const SlotAnimation& animation = *play.Animation;
  const bool isPlaying = std::ranges::any_of(m_playing, [&](const Playing& each) {
    return (each.Cell == play.Cell && each.Animation == play.Animation) ||
           (animation.fullscreen && each.Animation->fullscreen);
  });
  if (isPlaying || !Layer || !MayPlay(animation, shown, play.Cell)) return;
  const int symbol = shown[size_t(play.Cell.Reel)][size_t(play.Cell.Row)];

  QStringList pictures, frames;
  for (int row = 0; row < rows; ++row)
    pictures.append(PictureOf(shown[size_t(play.Cell.Reel)][size_t(play.Cell.Row + row)]));
  for (int frame = animation.first; !animation.mask.empty() && frame <= animation.last; ++frame)
    frames.append(QString::fromStdString(animation.mask).replace(QStringLiteral("{0}"), QString::number(frame)));
  QVariantMap properties{{QStringLiteral("pictures"), pictures},
                         {QStringLiteral("frames"), frames},
                         {QStringLiteral("fps"), animation.fps},
                         {QStringLiteral("loops"), animation.loop ? 0 : std::max(1, animation.repeats)},
                         {QStringLiteral("seconds"), animation.duration},
                         {QStringLiteral("strength"), animation.alpha},
                         {QStringLiteral("isOver"), animation.overlay}};
  if (animation.slotBorder) properties[QStringLiteral("line")] = line;
  Run(play, symbol, CountOf(shown, symbol, play.Cell.Reel), std::move(properties), rows);
}

engine::Routine SymbolPlayer::Run(CellPlay play, int symbol, int ordinal, QVariantMap properties, int rows) {
  const SlotAnimation& animation = *play.Animation;
  const int era = m_era;
  if (play.Delay > 0) {
    ++m_waiting;
    co_await engine::Seconds(play.Delay);
    if (era != m_era) co_return;
    --m_waiting;
  }
  const std::string name = std::to_string(symbol);
  if (play.IsHeard) {
    Sounds->Play(SoundEvent::Symbol, name, ordinal);
    if (animation.playAfterFullStop || animation.playAfterReelStops)
      Sounds->Play(animation.playAfterFullStop ? SoundEvent::FullStopAnimation : SoundEvent::ReelStopAnimation, name,
                   ordinal);
    Sounds->Play(SoundEvent::SlotAnimation, name, ordinal);
    if (animation.fullscreen) Sounds->Play(SoundEvent::FullScreenAnimation, name);
    if (animation.IsOfWin()) Sounds->Play(SoundEvent::SymbolOnLineAnimation, name, ordinal);  // of all lines together
  }
  QRectF place = PlaceOf(play.Cell, rows);
  place.moveCenter(place.center() + QPointF(animation.x, -animation.y));
  place = {place.center() - QPointF(place.width(), place.height()) * animation.scale / 2,
           place.size() * animation.scale};
  const int id = ++m_next;
  auto* item = Show(animation.prefab.empty() ? "frame" : animation.prefab,
                    animation.fullscreen ? QRectF(0, 0, 1920, 1080) : place, properties);
  m_playing.push_back({id, play.Cell, play.Animation, item});
  if (animation.duration <= 0) co_return;  // until it is stopped

  co_await engine::Seconds(animation.duration / 2);
  if (era != m_era) co_return;
  OnMiddle(animation, play.Cell);
  co_await engine::Seconds(animation.duration / 2);
  if (era != m_era) co_return;
  if (properties.contains(QStringLiteral("line"))) {  // the frame stands as long as its line
    std::ranges::find(m_playing, id, &Playing::Id)->Stays = true;
    co_return;
  }
  End(id);
  for (const auto& next : animation.followedBy) {
    properties[QStringLiteral("seconds")] = next.duration;
    Run({play.Cell, &next, 0, true}, symbol, ordinal, properties, rows);
  }
}

QQuickItem* SymbolPlayer::Show(const std::string& prefab, const QRectF& place, QVariantMap properties, double seconds) {
  QQuickItem* under = place.width() >= 1920 ? Wide : Layer;
  if (!under) return nullptr;
  properties[QStringLiteral("machine")] = Machine;
  properties[QStringLiteral("x")] = place.x();
  properties[QStringLiteral("y")] = place.y();
  properties[QStringLiteral("width")] = place.width();
  properties[QStringLiteral("height")] = place.height();
  if (seconds > 0) properties[QStringLiteral("seconds")] = seconds;
  auto* item = Get<engine::Scenes>().Spawn(Look::TypeOf(prefab), *under, properties);
  if (item && seconds > 0) Remove(item, seconds);
  return item;
}

engine::Routine SymbolPlayer::Remove(QPointer<QQuickItem> item, double seconds) {
  co_await engine::Seconds(seconds);
  if (item) item->deleteLater();
}

bool SymbolPlayer::IsBusy() const {
  return m_waiting > 0 || std::ranges::any_of(m_playing, [](const Playing& each) {
           return each.Animation->duration > 0 && !each.Animation->loop && !each.Stays;
         });
}

engine::Routine SymbolPlayer::Idle() {
  while (IsBusy()) co_await engine::NextFrame();
}

void SymbolPlayer::StopAll(bool alsoHolding) {
  ++m_era;
  m_waiting = 0;
  for (size_t at = m_playing.size(); at-- > 0;)
    if (alsoHolding || !m_playing[at].Animation->slotLock) End(m_playing[at].Id);
}

void SymbolPlayer::End(int id) {
  const auto found = std::ranges::find(m_playing, id, &Playing::Id);
  if (found == m_playing.end()) return;
  if (found->Item) found->Item->deleteLater();
  m_playing.erase(found);
}

}  // namespace slots
