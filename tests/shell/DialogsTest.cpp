/*
 * Plays through the dialog manager's stack, its queue and its backdrop, and through the touches
 * that reach buttons in front of dialogs and behind them. The scene has one button in its middle
 * that counts clicks, so a test can tell whether a tap got past a dialog. SlowDialog and
 * BusyDialog bring the awkward timing: one leaves late, the other closes itself from a routine.
 * Time has to pass between showing, closing and looking, because animations run over many frames.
 * The last tests look at how a dialog's frame fits its contents and the screen.
 */
#include "engine/core/Lateness.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/shell/dialogs/messages/QuitDialog.h"
#include "tests/Player.h"

using namespace game;

namespace {

/// Takes a while to leave, as some do.
struct SlowDialog : SimpleDialog {
    // Shared by all dialogs of this type, so a test sets them to zero before it counts.
    static inline int waysIn = 0, playedIn = 0;
    void PlayedIn() override { ++playedIn; }
    void PlayDialogInAnimation() override
    {
        ++waysIn;
        EXPECT_TRUE(GetObject().IsActive()) << "it doesn't have to show itself";
        SimpleDialog::PlayDialogInAnimation();
    }
    Tween PlayDialogOutAnimation() override
    {
        // The way out ends in PlayDialogOutFast, 0.3 seconds after it began. Within that gap the
        // manager may already be showing another dialog.
        return Tween::Scale(GetObject(), 0.5f, 0.3f).OnComplete([self = Ref(this)] { self->PlayDialogOutFast(); });
    }
};

/// Works for a second, and has done its duty then.
struct BusyDialog : SimpleDialog {
    static inline bool isDone = false;
    void PlayedIn() override { StartRoutine(Work()); }
    Routine Work()
    {
        co_await Seconds{1};
        isDone = true;
        // Holds back while another dialog covers this one, and closes once it is seen again.
        co_await CloseInTurn();
    }
};

template <class T>
const Template& PlainDialog(const char* name)
{
    // There is one map for each dialog type. A name asked for again gives the template that was
    // made first, and a std::map doesn't move its entries, so the returned reference stays good.
    static std::map<std::string, Template> made;
    return made.try_emplace(name, name, [](Object& object) { object.Add<T>(); }).first->second;
}

/// A scene with one button in its middle.
struct DialogsTest : tests::Player {
    DialogManager& dialogs = DialogManager::Instance();
    DialogLibrary* library = nullptr;
    int clicks = 0;

    DialogsTest()
    {
        // On this screen a unit is 128 pixels: a button at height 3 is tapped further down at 640
        // - 3 * 128 = 256.
        Device::SetScreenSize({720, 1280});
        Object& view = Object::Create("Camera");
        view.Add<Camera>();
        view.Add<CameraSizer>();
        view.Add<SpriteButtonListener>();
        library = &DialogLibrary::AddToScene();
        DialogLibrary::QuitDialog = &QuitDialog::Prefab;
        Screen screen(Object::Create("Screen"));
        // Two units wide and high around the middle, so it reaches 128 pixels to each side.
        screen.Area({2, 2}, [this] { ++clicks; });
        Frames();
    }

    void Tap(Vec2 pixels = {360, 640})
    {
        Input::Press(pixels);
        Frames(3);
        Input::Release(pixels);
        Frames(3);
    }
    std::string Open() const
    {
        Dialog* open = dialogs.GetActiveDialog();
        return open ? open->GetObject().Name() : "";
    }
    bool IsBackdropUp() const { return library->DialogBackground->GetObject().IsActive(); }
};

TEST_F(DialogsTest, TheLastOneShownOrQueuedComesFirst)
{
    for (const char* name : {"A", "B", "C"}) {
        dialogs.ShowDialog(PlainDialog<SimpleDialog>(name));
        Seconds(0.5);
    }
    // Closing goes back through the stack, and the backdrop has to stay until the last one is
    // gone.
    for (const char* name : {"C", "B", "A"}) {
        EXPECT_EQ(Open(), name);
        EXPECT_TRUE(IsBackdropUp());
        dialogs.CloseCurrentDialog();
        Seconds(0.5);
    }
    EXPECT_FALSE(dialogs.AreThereActiveDialogs());
    EXPECT_FALSE(IsBackdropUp());

    dialogs.ShowDialog(PlainDialog<SimpleDialog>("A"));
    const Dialog* told = nullptr;
    Dialog* b =
        dialogs.ShowDialog(PlainDialog<SimpleDialog>("B"),
                           {.showAfterActiveIsClosed = true, .runBeforePlayIn = [&](Dialog& it) { told = &it; }});
    // The function has run within ShowDialog itself, although B still has to wait for its turn.
    EXPECT_EQ(told, b);
    dialogs.ShowDialog(PlainDialog<SimpleDialog>("C"), {.showAfterActiveIsClosed = true});
    EXPECT_FALSE(b->GetObject().IsActive()) << "waits unseen";
    // B isn't open yet, so this changes nothing: it still gets its turn, after C, which was queued
    // later.
    b->Close();
    for (const char* name : {"A", "C", "B"}) {
        EXPECT_EQ(Open(), name);
        dialogs.CloseCurrentDialog();
    }
    Frames();
}

TEST_F(DialogsTest, OneThatWaitsForItsPicturesComesInOnce)
{
    static const Template slowly("Slowly", [](Object& object) {
        object.Add<SlowDialog>();
        object.Add<SpriteRenderer>(Sprites::Get("dialogs/pemko_sad"), Layer::Dialogs);
    });
    Lateness::Start(5, 1);
    SlowDialog::waysIn = 0;
    const Ref<Dialog> waiting = dialogs.ShowDialog(slowly);
    Frames(3);
    ASSERT_FALSE(waiting->GetObject().IsActive());
    dialogs.ShowDialog(PlainDialog<SimpleDialog>("News"));
    Frames(2);
    EXPECT_EQ(Open(), "News");
    // Uncovers the waiting dialog, which mustn't come in while its picture is still missing.
    dialogs.CloseCurrentDialog();
    Frames(2);
    EXPECT_FALSE(waiting->GetObject().IsActive());
    ASSERT_TRUE(RunUntil([&] { return waiting->GetObject().IsActive(); }, 20));
    Seconds(1);
    EXPECT_EQ(SlowDialog::waysIn, 1);
    Lateness::Reset();
}

TEST_F(DialogsTest, OneShownWhileAnotherLeavesKeepsTheBackdropAndTheInput)
{
    dialogs.ShowDialog(PlainDialog<SlowDialog>("Slow"));
    Seconds(0.5);
    dialogs.CloseCurrentDialog();
    // One frame of the 0.3 seconds that Slow needs. It finishes leaving while Next is open, and
    // mustn't take the backdrop along or let taps through to the scene.
    Frames();
    dialogs.ShowDialog(PlainDialog<SimpleDialog>("Next"));
    Seconds(1);
    EXPECT_EQ(Open(), "Next");
    EXPECT_TRUE(dialogs.AreThereActiveDialogs());
    EXPECT_TRUE(IsBackdropUp());
    Tap();
    EXPECT_EQ(clicks, 0);
}

TEST_F(DialogsTest, OneClosedBeforeItsTurnIsNeverPlayedIn)
{
    dialogs.ShowDialog(PlainDialog<SlowDialog>("First"));
    Seconds(0.5);
    // First has come in once already, so from here on only its return is counted.
    SlowDialog::waysIn = SlowDialog::playedIn = 0;
    dialogs.ShowDialog(PlainDialog<SimpleDialog>("Second"));
    // Follows in the same frame as the show, before Second has had any time to come in.
    dialogs.CloseCurrentDialog();
    Seconds(1);
    EXPECT_EQ(Open(), "First");
    EXPECT_EQ(SlowDialog::waysIn, 1);
    EXPECT_EQ(SlowDialog::playedIn, 0) << "only the first time";
    EXPECT_FALSE(Find("Second"));
}

TEST_F(DialogsTest, WhatOneHasBegunGoesOnWhileAnotherHidesIt)
{
    dialogs.ShowDialog(PlainDialog<BusyDialog>("Busy"));
    Seconds(0.5);
    dialogs.ShowDialog(PlainDialog<SimpleDialog>("News"));
    // Busy finishes its second of work behind News, but puts off closing, so News stays in front.
    Seconds(2);
    EXPECT_TRUE(BusyDialog::isDone);
    EXPECT_EQ(Open(), "News");
    dialogs.CloseCurrentDialog();
    EXPECT_EQ(Open(), "Busy") << "only closes when it is seen";
    Seconds(0.5);
    EXPECT_FALSE(dialogs.AreThereActiveDialogs());
}

TEST_F(DialogsTest, TheScreenAnswersAfterTwentyDialogsInAnyOrder)
{
    for (uint64_t seed = 1; seed <= 30; ++seed) {
        Random::Seed(seed);
        // Only a show moves the counter on, so a round has twenty dialogs however many closings
        // fall between them.
        for (int shown = 0; shown < 20;) {
            if (Random::Range(0, 3) > 0) {
                const Template& what = Random::Range(0, 2) ? PlainDialog<SlowDialog>("Slow") : QuitDialog::Prefab;
                dialogs.ShowDialog(what, {.showAfterActiveIsClosed = Random::Range(0, 2) == 0,
                                          .showDarkBackground = Random::Range(0, 4) > 0});
                ++shown;
            } else {
                dialogs.CloseCurrentDialog();
            }
            // At most 15 frames, fewer than the 18 that a SlowDialog takes to leave (0.3 seconds
            // at 60 a second), so the next step can fall into the middle of its way out.
            Frames(Random::Range(0, 15));
        }
        // Closing one may bring up the next from the stack or the queue, so it is repeated until
        // none is left.
        ASSERT_TRUE(RunUntil([&] {
            dialogs.CloseCurrentDialog();
            return !dialogs.AreThereActiveDialogs();
        })) << seed;
        Seconds(0.5);
        EXPECT_FALSE(IsBackdropUp()) << seed;
        EXPECT_FALSE(Find("QuitDialog")) << seed;
        clicks = 0;
        // A backdrop or a block on input that was left behind would swallow this tap.
        Tap();
        EXPECT_EQ(clicks, 1) << seed;
    }
}

TEST_F(DialogsTest, TheBackKeyAsksWhetherToQuitAndClosesWhatMayBeClosed)
{
    auto back = [] {
        Input::PressBack();
        Seconds(0.5);
    };
    back();
    EXPECT_EQ(Open(), "QuitDialog");
    back();
    EXPECT_EQ(Open(), "");
    dialogs.ShowDialog(PlainDialog<CloseBlockedDialog>("Blocked"));
    back();
    EXPECT_EQ(Open(), "Blocked");
    // The back key can't close this one, a direct call can.
    dialogs.CloseCurrentDialog();
    // Held until the test ends. While clicks are blocked the back key mustn't bring up the quit
    // dialog either.
    Hold block = SpriteButtonListener::Instance().BlockClicks();
    back();
    EXPECT_EQ(Open(), "");
}

TEST_F(DialogsTest, ButtonsFireOnlyWhenTheFingerIsLiftedAboveThem)
{
    struct Case {
        const char* what;
        std::vector<Vec2> way;
        bool cancelled, invalidated;
        int clicks;
    };
    constexpr Vec2 On{360, 640}, Off{360, 100};
    // What counts is where the finger is lifted: going off and coming back still clicks, ending
    // outside doesn't. `Off` is 540 pixels above the middle, far beyond the 128 that the button
    // reaches.
    for (auto& [what, way, cancelled, invalidated, expected] :
         {Case{"tap", {On}, false, false, 1}, Case{"slid off", {On, Off}, false, false, 0},
          Case{"off and back", {On, Off, On}, false, false, 1}, Case{"cancelled", {On}, true, false, 0},
          Case{"taken over by a list", {On}, false, true, 0}}) {
        clicks = 0;
        Input::Press(way.front());
        Frames(2);
        for (Vec2 place : way) {
            Input::MoveTo(place);
            Frames(2);
        }
        // The finger is still down here; lifting it afterwards mustn't click any more.
        if (invalidated) SpriteButtonListener::Instance().InvalidateTouch();
        if (cancelled)
            Input::Cancel();
        else
            Input::Release(way.back());
        Frames(3);
        EXPECT_EQ(clicks, expected) << what;
    }
}

TEST_F(DialogsTest, ADoubleTapOnADialogIsNotForWhatStandsBehindIt)
{
    static const Template Talk = DialogTemplate<SimpleDialog>(
        "Talk",
        [](SimpleDialog& dialog, DialogPage& page) { page.At(0, 0).Area({2, 2}, Call(dialog, &Dialog::Close)); }, "");
    dialogs.ShowDialog(Talk);
    Seconds(0.5);
    Tap();
    EXPECT_EQ(Open(), "");
    const double closed = Clock::RealTime();
    auto tapAfter = [&](double seconds) {
        // Measured from the closing and not from the last tap, so the tap at 0.2 seconds is
        // swallowed without putting off the one at 0.4.
        RunUntil([&] { return Clock::RealTime() >= closed + seconds; });
        Tap();
    };
    tapAfter(0.2);
    EXPECT_EQ(clicks, 0);
    tapAfter(0.4);
    EXPECT_EQ(clicks, 1) << "who goes on tapping means it";
    Tap();
    EXPECT_EQ(clicks, 2) << "one that stays may be tapped as quickly as one likes";
}

TEST_F(DialogsTest, WhatALessonHasLitUpAnswersOnceWhileItsDialogIsOpen)
{
    // Lies in the layer of the dialogs and answers although the lesson's hold below blocks clicks.
    Screen lit(Object::Create("Lit"), Layer::Dialogs);
    auto& icon = lit.Area({2, 2}, [&] {
        ++clicks;
        dialogs.ShowDialog(PlainDialog<SimpleDialog>("Opened"));
    });
    icon.GetObject().SetPosition({0, 3});
    Frames();
    const Hold lesson = SpriteButtonListener::Instance().BlockClicks();
    const Vec2 place{360, 256};
    Tap(place);
    // The first tap has opened a dialog, and until that is closed the icon doesn't answer again.
    Tap(place);
    EXPECT_EQ(clicks, 1);
    dialogs.CloseCurrentDialog();
    Seconds(0.5);
    Tap(place);
    EXPECT_EQ(clicks, 2);
    dialogs.CloseCurrentDialog();
    Seconds(0.5);

    Input::Press(place);
    Frames();
    // Opens between press and release, so the finger that was on the icon mustn't click it when it
    // is lifted.
    dialogs.ShowDialog(PlainDialog<SimpleDialog>("News"));
    Input::Release(place);
    Frames();
    EXPECT_EQ(clicks, 2) << "it has opened under the finger";
}

TEST_F(DialogsTest, WhatCostsOrEndsSomethingWakesAMomentAfterItStandsThere)
{
    // Static because the template is, and its functions stay in use through both rounds.
    static int bought = 0;
    struct Offer : SimpleDialog {
        void PlayDialogInAnimation() override
        {
            // Can be touched from the first frame, while it is still four units from its place, so
            // it is left to Weighty to hold the buttons back.
            EnableColliders();
            GetObject().SetPosition({0, 4});
            Tween::MoveY(GetObject(), 0, 0.5f);
        }
    };
    static const Template Offered = DialogTemplate<Offer>(
        "Offer",
        [](Offer& offer, DialogPage& page) {
            // Large enough to lie under the finger during the whole way in.
            Weighty::Mark(page.At(0, 0).Area({9, 30}, [] { ++bought; }));
            auto& close = page.At(3, 0).PictureButton("ui/close", Call(offer, &Dialog::Close));
            close.IsCloseButton = true;
            Weighty::Mark(close);
        },
        "");
    for (bool byKey : {false, true}) {
        bought = 0;
        dialogs.ShowDialog(Offered);
        // The way in takes half a second, and the moment of waiting is counted from its end.
        const double stands = Clock::Time() + 0.5;
        ASSERT_TRUE(RunUntil([&] {
            if (byKey)
                Input::PressBack();
            else
                Tap();  // without a pause
            Frames();
            return bought > 0 || Open().empty();
        }));
        // With taps a round takes seven frames, about 0.12 seconds, so the one that works may come
        // that much late; 0.25 leaves room for it.
        EXPECT_NEAR(Clock::Time() - stands, Weighty::Moment, 0.25) << byKey;
        dialogs.CloseCurrentDialog();
        Seconds(0.5);
    }
}

TEST_F(DialogsTest, RowsOutsideTheirListCannotBeTouched)
{
    int touched = 0;
    Screen screen(Object::Create("Lists"));
    // Two units high, so it shows two of its six rows. The first spans pixels 512 to 640; the
    // fourth would span 896 to 1024, which is where the second tap goes.
    Screen rows = screen.List({4, 2});
    for (int i = 0; i < 6; ++i)
        rows.Area({4, 1}, [&] { ++touched; });
    Frames(2);
    Tap({360, 560});  // the first row
    EXPECT_EQ(touched, 1);
    Tap({360, 900});  // where the fourth one would be
    EXPECT_EQ(touched, 1);
}

TEST_F(DialogsTest, ItsPartsArriveOneAfterTheOtherWithinItsWayIn)
{
    Dialog* dialog = dialogs.ShowDialog(QuitDialog::Prefab);
    const std::vector<Object*> parts = dialog->GetObject().Get<DialogFrame>()->content->Shown();
    ASSERT_GT(parts.size(), 1u);
    // Halfway in, the first part is already larger than the last. After 0.28 seconds each has to
    // rest at exactly 1.
    Seconds(0.15);
    EXPECT_GT(parts.front()->LocalScale().x, parts.back()->LocalScale().x);
    Seconds(0.13);
    for (Object* part : parts)
        EXPECT_EQ(part->LocalScale().x, 1);
}

TEST_F(DialogsTest, ATextTakesTheRoomOfItsLines)
{
    static const Template Talk = DialogTemplate<SimpleDialog>("Talk", [](SimpleDialog&, DialogPage& page) {
        page.Value("One line", "body", {}, 5).GetObject().SetName("Words");
    });
    Dialog* dialog = dialogs.ShowDialog(Talk);
    auto& frame = *dialog->GetObject().Get<DialogFrame>();
    const float one = frame.body->size.y;
    dialog->GetObject().FindChild("Words")->Get<TextRenderer>()->text = "One\nTwo\nThree";
    frame.Fit();
    // Three lines in place of one, so the body grows by two line heights.
    EXPECT_NEAR(frame.body->size.y, one + 2 * Theme::Text("body").LineHeight(), 0.01f);
}

TEST_F(DialogsTest, OneThatGrowsWhileItIsOpenStaysOnTheScreen)
{
    // The group is 20 units high, twice the screen's ten (1280 / 128), but hidden at first. So the
    // dialog comes in small, and it is the later Fit that has to scale it down.
    static const Template Offer = DialogTemplate<SimpleDialog>(
        "Offer", [](SimpleDialog&, DialogPage& page) { page.Group({4, 20}, "More").GetObject().SetActive(false); });
    Object& dialog = dialogs.ShowDialog(Offer)->GetObject();
    dialog.FindChild("More")->SetActive(true);
    auto& frame = *dialog.Get<DialogFrame>();
    frame.Fit();
    EXPECT_LT(frame.body->size.y * dialog.LocalScale().y, CameraHelper::Height);
}

TEST_F(DialogsTest, OneThatComesInWhileTheWindowShrinksFitsIt)
{
    static const Template Result =
        DialogTemplate<SimpleDialog>("Result", [](SimpleDialog&, DialogPage& page) { page.Group({4, 20}, "Rows"); });
    Dialog& dialog = *dialogs.ShowDialog(Result);
    Frames(5);
    // Falls five frames into the way in, whose animation mustn't end at a scale meant for the old
    // window.
    Device::SetScreenSize({960, 1280});
    Frames(60);
    EXPECT_LE(dialog.GetObject().LocalScale().y * dialog.ReferenceHeight, CameraHelper::Height + 0.01f);
}

}  // namespace
