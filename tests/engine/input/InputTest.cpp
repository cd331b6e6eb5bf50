/*
 * Feeds presses, moves, wheel turns and keys into the static Input and checks what each frame
 * shows of them. Events wait until BeginFrame takes them up, and the queries then describe that
 * frame until the next call. What would hide an earlier phase of the same finger is held back for
 * a later frame, so several events between two frames may need several frames to appear.
 */
#include "engine/input/Input.h"

namespace engine {
namespace {

using Phase = Input::Phase;

struct InputTest : testing::Test {
  // Input is shared by the whole process, so without this a finger or key left down by one test
  // would show up in the next.
  InputTest() { Input::Reset(); }
};

std::vector<Phase> Phases() {
  std::vector<Phase> phases;
  for (const auto& touch : Input::Touches()) phases.push_back(touch.phase);
  return phases;
}

// A tap, and the next one of the same finger, between two frames.
TEST_F(InputTest, LosesNoTap) {
  for (int tap = 0; tap < 2; ++tap) {
    Input::Press(Input::kMouse, {10, 20});
    Input::Release(Input::kMouse, {12, 20});
  }
  // The four queued events need four frames, since a press and its release in one frame would
  // cancel out for code that asks whether the pointer is held.
  for (int tap = 0; tap < 2; ++tap) {
    Input::BeginFrame();
    EXPECT_TRUE(Input::PointerPressed() && Input::PointerHeld() && !Input::PointerReleased());
    EXPECT_EQ(Phases(), std::vector{Phase::Began});
    Input::BeginFrame();
    EXPECT_TRUE(!Input::PointerPressed() && !Input::PointerHeld() && Input::PointerReleased());
    EXPECT_EQ(Phases(), std::vector{Phase::Ended});
    // The release came 2 further right than the press, and that way is reported in the frame of
    // the release.
    EXPECT_EQ(Input::PointerDelta(), (Vec2{2, 0}));
  }
  Input::BeginFrame();
  EXPECT_TRUE(Input::Touches().empty());
  EXPECT_FALSE(Input::PointerReleased());
}

// It begins where the finger came down, its whole way is seen, and it ends where the finger was lifted.
TEST_F(InputTest, LosesNothingOfADrag) {
  Input::Press(Input::kMouse, {10, 20});
  Input::Move(Input::kMouse, {30, 20});
  Input::Move(Input::kMouse, {50, 20});
  Input::Release(Input::kMouse, {50, 20});
  Input::Move(Input::kMouse, {90, 20});
  // The moves to 30 and 50 merge into one frame. The move to 90 came after the release and must
  // not shift the end of the touch, so it shows a frame later.
  for (const auto& [phase, x] : {std::pair{Phase::Began, 10}, {Phase::Moved, 50}, {Phase::Ended, 50}}) {
    Input::BeginFrame();
    EXPECT_EQ(Phases(), std::vector{phase});
    EXPECT_EQ(Input::PointerPosition(), (Vec2{float(x), 20}));
  }
  Input::BeginFrame();
  EXPECT_EQ(Input::PointerPosition(), (Vec2{90, 20}));
}

TEST_F(InputTest, TheFirstFingerIsThePointer) {
  Input::Press(3, {10, 10});
  Input::Press(4, {50, 50});
  Input::BeginFrame();
  Input::Move(3, {15, 10});
  Input::BeginFrame();
  EXPECT_EQ(Phases(), (std::vector{Phase::Moved, Phase::Resting}));
  EXPECT_EQ(Input::PointerDelta(), (Vec2{5, 0}));
  Input::Release(3, {15, 10});
  Input::Move(4, {60, 60});
  Input::BeginFrame();
  EXPECT_TRUE(Input::PointerReleased());
  // Finger 4 is still down and has moved to 60, but the pointer stays with finger 3 for the frame
  // of its release.
  EXPECT_EQ(Input::PointerPosition(), (Vec2{15, 10}));
  // Finger 3 has already ended, so finger 4 is the one touch left to cancel.
  Input::Cancel();
  Input::BeginFrame();
  EXPECT_EQ(Phases(), std::vector{Phase::Cancelled});
}

TEST_F(InputTest, TheWheelTurnsForOneFrameAndTouchesNothing) {
  Input::Turn({0, 1});
  Input::Turn({0, 1});
  Input::BeginFrame();
  EXPECT_EQ(Input::Wheel(), (Vec2{0, 2}));
  EXPECT_TRUE(Input::Touches().empty());
  Input::BeginFrame();
  EXPECT_EQ(Input::Wheel(), Vec2{});
  EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, KeysAndTypedTextKeepTheirOrder) {
  Input::KeyDown(Key::K);
  Input::Type("k");
  Input::KeyDown(Key::Backspace);
  Input::KeyDown(Key::Backspace, true);
  Input::BeginFrame();
  EXPECT_TRUE(Input::KeyPressed(Key::K) && Input::KeyHeld(Key::K));
  // The key K, its text "k", Backspace and the repeated Backspace: a repeat is an edit of its own.
  ASSERT_EQ(Input::Edits().size(), 4u);
  EXPECT_EQ(Input::Edits()[1].text, "k");
  EXPECT_EQ(Input::Edits()[3].key, Key::Backspace);
  // Keys still held are released as well, so K does not stay down when its key-up is not
  // delivered.
  Input::Cancel();
  Input::BeginFrame();
  EXPECT_TRUE(Input::KeyReleased(Key::K) && !Input::KeyHeld(Key::K) && !Input::KeyPressed(Key::K));
  EXPECT_TRUE(Input::Edits().empty());
}

}  // namespace
}  // namespace engine
