#include "engine/anchored_rect.h"

#include <gmock/gmock.h>

#include "stage/probe_controller.h"
#include "stage/stage.h"

using engine::AnchoredRect;

STORY(AnchoredRect, FollowsItsParent) {
  struct Case {
    const char* What;
    AnchoredRect Rect;
    QRectF Expected;  // in a parent of 400 × 200
  };
  const QPointF low(0, 0), high(1, 1), middle(0.5, 0.5);
  for (const auto& [what, rect, expected] :
       {Case{"centred", {middle, middle, middle, {10, 0}, {100, 50}}, {160, 75, 100, 50}},
        Case{"stretched, with a margin of 10", {low, high, middle, {0, 0}, {-20, -20}}, {10, 10, 380, 180}},
        Case{"in the upper right corner", {high, high, high, {-5, -5}, {50, 20}}, {345, 175, 50, 20}},
        Case{"a strip at the left", {low, {0, 1}, {0, 0.5}, {0, 0}, {30, 0}}, {0, 0, 30, 200}}}) {
    EXPECT_EQ(rect.In({400, 200}), expected) << what;
    AnchoredRect again = rect;
    again.SetOffsets(rect.OffsetMin(), rect.OffsetMax());
    EXPECT_EQ(again.In({400, 200}), expected) << what;
  }
  EXPECT_EQ(engine::Flipped({10, 20, 30, 40}, 200), QRectF(10, 140, 30, 40));
}

STORY(AnchoredRect, AnItemsCornersOnTheScreen) {
  auto& probe = stage.Open<stage::ProbeController>();
  const double height = stage.Scenes().Window().height();
  EXPECT_THAT(engine::ScreenCorners(*probe.Item("BTN_Probe")),
              testing::ElementsAre(QPointF(800, height - 596), QPointF(800, height - 500), QPointF(1120, height - 500),
                                   QPointF(1120, height - 596)));
}
