/*
 * Checks how touches, the back key and typed text reach the game. Input events are queued first
 * and seen when a frame runs, so the tests press, run frames and then look. See turns the touch
 * phases of several frames into a short word, and the text fields write their callbacks into the
 * shared trace.
 */
#include "engine/core/Interlude.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;

namespace {

struct InputTest : tests::Engine {
    InputTest() { trace.clear(); }

    /// What each of the next frames sees: a letter a frame ("B" began, "." nothing).
    static std::string See(int frames)
    {
        std::string seen;
        for (; frames > 0; --frames) {
            Frames();
            const Touch* touch = Input::GetTouch();
            // The phase is the index into the letters, so they rely on the order of its enum: 0
            // gives "B" and 4 gives "C".
            seen += touch ? "BMSEC"[int(touch->phase)] : '.';
        }
        return seen;
    }
};

TEST_F(InputTest, AFrameSeesOnePhase)
{
    Input::Press({10, 10});
    Input::Release({10, 10});
    // Press and release arrive before the same frame but are spread over two, so that a quick tap
    // is not lost.
    EXPECT_EQ(See(3), "BE.");

    Input::Press({10, 10});
    Input::Press({90, 90});  // a second finger
    EXPECT_EQ(See(3), "BSS");
    Input::MoveTo({20, 10});
    Input::MoveTo({30, 15});
    EXPECT_EQ(See(1), "M");
    EXPECT_EQ(Input::GetTouch()->position, Vec2(30, 15));
    // Moves within a frame are joined: the last position counts, and the change is measured from
    // the frame before, (30, 15) less (10, 10).
    EXPECT_EQ(Input::GetTouch()->delta, Vec2(20, 5));
    Input::Cancel();
    // The touch has ended by the cancel already, so this release adds nothing.
    Input::Release({0, 0});
    EXPECT_EQ(See(2), "C.");

    Input::Press({1, 1});
    Input::MoveTo({2, 1});
    Input::Release({3, 1});
    Input::Press({4, 1});
    Input::Release({4, 1});
    EXPECT_EQ(See(6), "BMEBE.");
}

TEST_F(InputTest, TheBackKeyIsSeenForOneFrame)
{
    EXPECT_FALSE(Input::BackPressed());
    Input::PressBack();
    Frames();
    EXPECT_TRUE(Input::BackPressed());
    Frames();
    EXPECT_FALSE(Input::BackPressed());
}

TEST_F(InputTest, AnInterludeStopsTheGameAndTakesItsTouches)
{
    Input::Press({1, 1});
    EXPECT_EQ(See(1), "B");
    double before = Clock::Time();
    {
        // The interlude lasts until the closing brace. Meanwhile touches and the back key go to
        // the cover functions, and the game sees none.
        Interlude advert;
        Input::PressBack();
        EXPECT_EQ(See(1), ".") << "a finger that is down already";
        EXPECT_FALSE(Input::BackPressed());
        EXPECT_TRUE(Input::CoverBackPressed());
        Clock::SetTimeScale(2);
        Input::SetTouchEnabled(false);
        Input::Release({1, 1});
        Input::Press({2, 2});
        EXPECT_EQ(See(2), "..");
        EXPECT_EQ(Input::GetCoverTouch()->position, Vec2(2, 2));
        // The game clock stands still whatever the time scale, while the unscaled one goes on.
        EXPECT_EQ(Clock::Time(), before);
        EXPECT_GT(Clock::UnscaledDelta(), 0);
        Input::PressBack();
        EXPECT_EQ(See(1), ".");
    }
    EXPECT_FALSE(Input::BackPressed()) << "the key that closes the advert";
    Input::SetTouchEnabled(true);
    // The finger at (2, 2) is still down, but it was pressed during the interlude. The game sees
    // neither it nor its release, only the next press.
    EXPECT_EQ(See(1), ".") << "it belonged to the interlude";
    Input::Release({2, 2});
    EXPECT_EQ(See(1), ".");
    Input::Press({3, 3});
    EXPECT_EQ(See(1), "B");
    EXPECT_GT(Clock::Time(), before);
}

TEST_F(InputTest, ATapGivesAFieldTheKeyboardAndOneBesideItTakesItBack)
{
    Device::SetScreenSize({1000, 1000});
    Make<Camera>();
    auto& field = Make<TextInput>();
    field.GetObject().Add<Collider>(Vec2{2, 2});
    // Press and release take a frame each, hence two frames.
    auto tap = [](Vec2 place) {
        Input::Press(place);
        Input::Release(place);
        Frames(2);
    };
    tap({10, 10});
    EXPECT_FALSE(field.HasFocus());
    tap({500, 500});
    EXPECT_TRUE(field.HasFocus());
    tap({10, 10});
    EXPECT_FALSE(field.HasFocus());
}

TEST_F(InputTest, TypingInAField)
{
    auto& field = Make<TextInput>();
    auto& shown = field.GetObject().Add<TextRenderer>();
    field.placeholder = "Your name";
    field.maximumLength = 4;
    field.onChanged = [](const std::string& text) { Note("changed " + text); };
    field.onSubmitted = [](const std::string& text) { Note("submitted " + text); };
    field.onEnded = [](const std::string& text) { Note("ended " + text); };
    Frames();
    EXPECT_EQ(shown.text, "Your name");
    field.Focus();
    EXPECT_EQ(TextInput::Focused(), &field);
    // The backspace removes the whole "ñ", which is two bytes in UTF-8, and the control character
    // is dropped, so "aü" remains.
    field.Type("añ\bü\x01");
    // The limit of 4 counts characters, not bytes: "x" and "y" still fit, "z" does not.
    field.Type("xyz");
    field.Type("\b\n");
    EXPECT_EQ(TakeTrace(), "changed aü|changed aüxy|changed aüx|submitted aüx|ended aüx|");
    EXPECT_FALSE(field.HasFocus());
    Frames();
    EXPECT_EQ(shown.text, "aüx");

    field.Focus();
    auto& other = Make<TextInput>();
    other.Focus();
    EXPECT_EQ(TakeTrace(), "ended aüx|");
    // The field has the focus when it goes, so Focused() must not keep pointing at it.
    other.GetObject().Destroy();
    Frames();
    EXPECT_EQ(TextInput::Focused(), nullptr);
}

}  // namespace
