#pragma once
#include <QtCore/QCoreApplication>
#include <cstdio>
#include <ctime>

#include "engine/scenes.h"
#include "stage/stage.h"

// Shows a story's window. At 1920 × 1080 units a pixel, some pictures would take a shorter way.
inline void ShowWindow(stage::Stage& stage) {
  stage.Scenes().Window().resize(1728, 972);
  stage.Scenes().Window().show();
}

// The processor time that it takes to draw so many frames, one after the other, while the story goes on.
inline double SecondsToDraw(stage::Stage& stage, int frames) {
  const auto now = [] {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
  };
  double seconds = 0;
  for (int i = -1; i < frames; ++i) {  // the first one also draws what has waited
    if (i >= 0) stage.Run({1.0 / 60});
    const double start = now();
    QEvent draw(QEvent::UpdateRequest);
    QCoreApplication::sendEvent(&stage.Scenes().Window(), &draw);
    if (i >= 0) seconds += now() - start;
  }
  return seconds;
}

// To whoever measures, and ends this program then.
inline void Tell(double seconds) {
  std::printf("%f\n", seconds);
  std::fflush(stdout);
  std::getchar();
}
