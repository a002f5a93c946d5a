/*
 * Drives a door declared in QML through its states and compares what the listeners heard with an
 * expected diary. The fixture builds the door, subscribes to both signals and runs the stage
 * briefly, so that each test begins in "closed" with that already noted. Triggers and parameters
 * act within the call, while states with seconds need the stage to run.
 */
#include "engine/state_animator.h"

#include <gmock/gmock.h>
#include <QtQml/QQmlComponent>

#include "stage/stage.h"

using engine::StateAnimator;
using testing::ElementsAre;
using namespace stage::literals;

namespace {

struct AnimatorTest : stage::Story {
  // A door that opens, calls for help above level 3, and closes by itself.
  AnimatorTest() {
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData(R"(
      import QtQuick
      import engine
      Item {
          id: door
          width: 100
          state: motion.current
          states: [
              State { name: "closed"; PropertyChanges { target: door; width: 50 } },
              State { name: "open"; PropertyChanges { target: door; width: 300 } }
          ]
          transitions: Transition { NumberAnimation { property: "width"; duration: 400 } }
          StateAnimator {
              id: motion
              initial: "closed"
              AnimatorState { name: "opening"; seconds: 0.5; then: "open" }
              AnimatorState { name: "closing"; seconds: 0.5 }
              AnimatorRule { from: "closed"; to: "opening"; trigger: "Open" }
              AnimatorRule { from: "open"; to: "alarm"; atLeast: ({ Level: 3 }); when: ({ IsOn: true }) }
              AnimatorRule { from: "alarm"; to: "open"; below: ({ Level: 3 }) }
              AnimatorRule { from: "open"; to: "closing"; trigger: "Close" }
              AnimatorRule { from: "closing"; to: "closed"; atEnd: true }
          }
      })",
                      QUrl(QStringLiteral("inline.qml")));
    Item.reset(qobject_cast<QQuickItem*>(component.create()));
    EXPECT_TRUE(Item) << component.errorString().toStdString();
    // Before any state is entered, current already gives the initial one, so the width is 50
    // without a transition.
    EXPECT_EQ(Item->width(), 50) << "no motion leads into the first state";
    Door = Item->findChild<StateAnimator*>();
    // Subscribed before the stage runs, or the diary would miss the entry into "closed".
    Door->OnEntered(&You, [this](const std::string& state) { Diary.push_back(state); });
    Door->OnEnded(&You, [this](const std::string& state) { Diary.push_back("end of " + state); });
    stage.Run(0.1_s);
  }
  // The item goes before the diary that its listeners write to.
  ~AnimatorTest() override { Item.reset(); }

  struct Listener : engine::Owner {
  } You;
  std::unique_ptr<QQuickItem> Item;
  StateAnimator* Door = nullptr;
  std::vector<std::string> Diary;
};

}  // namespace

TEST_F(AnimatorTest, TriggersAndParametersLeadFromStateToState) {
  Door->Trigger("Close");  // fits nowhere yet, and is kept for later
  Door->Trigger("Open");
  EXPECT_TRUE(Door->IsIn("opening"));
  // Otherwise the kept trigger would lead on to "closing" as soon as the door is "open".
  Door->ResetTrigger("Close");
  stage.Run(0.6_s);
  EXPECT_TRUE(Door->IsIn("open"));
  EXPECT_EQ(Item->state(), QStringLiteral("open"));
  // Opening took 0.5 of the 0.6 seconds, so the 400 ms transition to 300 has only just begun.
  EXPECT_LT(Item->width(), 250);
  stage.Run(0.5_s);
  EXPECT_EQ(Item->width(), 300);
  Door->SetInt("Level", 4);
  // The level alone is not enough: IsOn was never set and counts as false.
  EXPECT_TRUE(Door->IsIn("open"));
  Door->SetBool("IsOn", true);
  EXPECT_TRUE(Door->IsIn("alarm"));
  // Below 3 the alarm leads back to "open" within this call, so the trigger that follows finds its
  // rule.
  Door->SetInt("Level", 2);
  Door->Trigger("Close");
  stage.Run(0.6_s);
  // "closed", "open" and "alarm" have no seconds, so their end follows at once; "opening" and
  // "closing" end after half a second.
  EXPECT_THAT(Diary, ElementsAre("closed", "end of closed", "opening", "end of opening", "open", "end of open", "alarm",
                                 "end of alarm", "open", "end of open", "closing", "end of closing", "closed",
                                 "end of closed"));
}

TEST_F(AnimatorTest, WhoeverHearsMaySetTheNext) {
  // Joins the fixture's listener and does not replace it.
  Door->OnEntered(&You, [this](const std::string& state) {
    if (state == "open") Door->Trigger("Close");
  });
  // The listener triggers while Play is still entering "open", and "closing" is reached by the
  // time Play returns. It stays there, for its half second has not passed.
  Door->Play("open");
  EXPECT_TRUE(Door->IsIn("closing"));
  EXPECT_EQ(StateAnimator::Named("nobody", Door), nullptr);
}
