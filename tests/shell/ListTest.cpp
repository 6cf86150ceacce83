/*
 * Drives scroll lists with simulated touches and frames, then reads back their position and rows.
 * ListTest builds a window with a content object that moves up as the list scrolls; its helpers
 * turn heights in units into screen pixels and run a frame after each touch event. The first tests
 * cover the plain controller: dragging, throwing, stretching, locking and resizing. The later ones
 * add rows, either switched on and off by position or taken from a pool and refilled with records,
 * and use Shown to learn which are active.
 */
#include "engine/device/Device.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/shell/lists/MultipleHeightPooledVSC.h"
#include "game/shell/lists/OptimisedVerticalScrollController.h"
#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/shell/lists/VerticalScrollMyEntryHelper.h"
#include "tests/Player.h"

using namespace game;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

constexpr float WindowHeight = 6;

// Lets a test see whether the list holds back sideways swipes: blocks is true while a Hold taken
// from it is alive.
struct Pager : SidewaysPager {
    HoldCount blocks;
    Hold BlockSwipes() override { return blocks.Take(); }
};

/// A list in the middle of a screen that shows 10 units from bottom to top.
struct ListTest : tests::Player {
    ListTest() : list(MakeList<VerticalScrollController>())
    {
        Device::SetScreenSize({720, 1280});
        Object::Create("Camera").Add<Camera>();
    }

    template <class List>
    static List& MakeList()
    {
        // The window is centred on y = 0, so it reaches from -3 to 3. The content is its child and
        // has to be set, since it is what scrolls.
        Object& window = Object::Create("List");
        auto& made = window.Add<List>();
        made.ScrollArea = window.Add<Collider>(Vec2{5, WindowHeight});
        made.Content = Object::Create("Content", &window);
        return made;
    }

    // 1280 pixels show 10 units, so one unit is 128 pixels, counted from the top: y = 5 gives 0
    // and y = 0 gives 640.
    static Vec2 Pixels(float y) { return {360, (5 - y) * 128}; }
    static void Press(float y)
    {
        Input::Press(Pixels(y));
        Frames();
    }
    /// In steps of a frame.
    static void MoveTo(float from, float to, int frames)
    {
        for (int i = 1; i <= frames; ++i) {
            Input::MoveTo(Pixels(Lerp(from, to, float(i) / float(frames))));
            Frames();
        }
    }
    static void Release(float y)
    {
        Input::Release(Pixels(y));
        Frames();
    }
    static void Swipe(float from, float to, int frames)
    {
        Press(from);
        MoveTo(from, to, frames);
        Release(to);
    }
    // Distance from the top: 0 shows the first row, and content height minus WindowHeight is the
    // lower end. The local y of the content is this plus half the window height.
    float Scrolled() const { return list.GetScrollPosition(0); }

    VerticalScrollController& list;
};

TEST_F(ListTest, FollowsAFingerThatMovesFarEnough)
{
    Object& pagerObject = Object::Create("Pager");
    auto& pager = pagerObject.Add<Pager>();
    list.SetContentSize(100, true);
    list.SetLocalPos(50);
    Frames();

    float start = Scrolled();
    Press(0);
    // 0.19 units are too little to count as a drag, so neither the list nor the pager reacts.
    MoveTo(0, 0.19f, 3);
    EXPECT_EQ(Scrolled(), start);
    EXPECT_FALSE(pager.blocks);
    MoveTo(0.19f, 2, 10);
    EXPECT_TRUE(pager.blocks);
    // The list trails behind the finger, so it gets time to catch up. It then has moved the full 2
    // units, including the part before the drag was recognised.
    Frames(20);
    EXPECT_NEAR(Scrolled(), start + 2, 0.01);

    VerticalScrollController::InvalidateScrolls();
    EXPECT_FALSE(pager.blocks) << "nobody else would give it back";
    // The finger is still down, but after the scrolls were invalidated its moves no longer count
    // until it is lifted and pressed again.
    MoveTo(2, 4, 10);
    Frames(20);
    EXPECT_NEAR(Scrolled(), start + 2, 0.01);
    Release(4);

    Press(0);
    MoveTo(0, 2, 10);
    EXPECT_TRUE(pager.blocks);
    // Content of 2 units fits the window and locks the list in the middle of a drag; the hold on
    // the pager has to be given back all the same.
    list.SetContentSize(2, true);
    Release(2);
    EXPECT_FALSE(pager.blocks) << "a shorter answer came under the finger";
}

TEST_F(ListTest, IgnoresTouchesBesideItsWindowAndBehindADialog)
{
    static const Template plain("Plain", [](Object& object) { object.Add<SimpleDialog>(); });
    static const Template ranking("Ranking", [](Object& object) {
        object.Add<SimpleDialog>();
        // MakeList creates its window at the top level, so it is moved into the dialog afterwards.
        MakeList<VerticalScrollController>().GetObject().SetParent(&object);
    });
    list.SetContentSize(100, true);
    Frames();
    // The press at -4 is below the window's edge at -3. Where the touch starts decides, even
    // though the finger then moves inside.
    Swipe(-4, 0, 10);
    EXPECT_EQ(Scrolled(), 0);

    DialogManager& dialogs = DialogManager::Instance();
    Object& shown = dialogs.ShowDialog(ranking)->GetObject();
    auto& inDialog = *shown.FindChild("List")->Get<VerticalScrollController>();
    Seconds(0.5);
    dialogs.ShowDialog(plain);
    Seconds(0.5);
    dialogs.CloseCurrentDialog();
    Seconds(0.5);
    for (auto* each : {&list, &inDialog})
        each->SetContentSize(100, true);  // the rows have arrived meanwhile
    // Both lists lie under the finger, but only the one in the front dialog may move.
    Swipe(-2, 2, 10);
    EXPECT_EQ(Scrolled(), 0);
    EXPECT_GT(inDialog.GetScrollPosition(0), 3) << "also when another dialog was in front";

    dialogs.CloseCurrentDialog();
    Seconds(0.5);
    Swipe(-2, 2, 10);
    EXPECT_GT(Scrolled(), 3);
}

TEST_F(ListTest, GoesOnWhenThrownAndStopsUnderAFinger)
{
    list.SetContentSize(1000, true);
    Frames();
    // Four units in six frames are fast enough for the list to run on after the release.
    Swipe(-2, 2, 6);
    float released = Scrolled();
    Frames(30);
    float later = Scrolled();
    EXPECT_GT(later, released + 3);

    Press(4.5f);  // outside the window
    float stopped = Scrolled();
    Frames(30);
    // A touch stops the list even beside the window. One unit of tolerance leaves room for the
    // last bit of movement.
    EXPECT_NEAR(Scrolled(), stopped, 1);
    Release(4.5f);
    Frames(30);
    EXPECT_NEAR(Scrolled(), stopped, 1);
}

TEST_F(ListTest, StretchesPastItsEndsAndSpringsBack)
{
    list.SetContentSize(20, true);
    Frames();
    struct {
        // Each pull starts at the given end and drags beyond it: downwards at 0, upwards at 20 - 6
        // = 14.
        float from, to, end;
    } const pulls[] = {{2.5f, -2.5f, 0}, {-2.5f, 2.5f, 20 - WindowHeight}};
    for (auto [from, to, end] : pulls) {
        list.SetLocalPos(end + WindowHeight / 2);
        Press(from);
        MoveTo(from, to, 30);
        Frames(20);
        // The finger travels 5 units, yet the list gives way by less than StretchOffset.
        float stretch = std::abs(Scrolled() - end);
        EXPECT_GT(stretch, 0.5f);
        EXPECT_LT(stretch, list.StretchOffset);
        Release(to);
        Frames(120);
        EXPECT_NEAR(Scrolled(), end, 0.01);
    }
    // Repeated throws against the lower end must not carry the list away for good.
    for (int i = 0; i < 5; ++i)
        Swipe(-2.5f, 2.5f, 3);
    Seconds(4);
    EXPECT_NEAR(Scrolled(), 20 - WindowHeight, 0.01);
}

TEST_F(ListTest, LocksItselfWhenEverythingFits)
{
    list.SetContentSize(4, true);
    EXPECT_TRUE(list.IsLocked());
    // The limit is the window height of 6: 4 fits, 6.1 does not.
    list.SetContentSize(6.1f, true);
    EXPECT_FALSE(list.IsLocked());
    // The first offset shifts the lower end, the second the upper: 10 - 3 + 2 = 9 and 3 - 1 = 2.
    list.SetOffsets(2, -1);
    list.SetContentSize(10, false);
    list.ScrollToBottom();
    EXPECT_EQ(list.Content->LocalPosition().y, 10 - WindowHeight / 2 + 2);
    list.ScrollToTop();
    EXPECT_EQ(list.Content->LocalPosition().y, WindowHeight / 2 - 1);
}

TEST_F(ListTest, GlidesToNewRowsAtItsEnd)
{
    list.SetContentSize(20, true);
    list.ScrollToBottom();
    list.SetContentSizeAnimated(22, true);
    // Right after the call the list still stands at the old end, 14; the frames that follow take
    // it to 16.
    EXPECT_NEAR(Scrolled(), 20 - WindowHeight, 0.01);
    Frames(100);
    EXPECT_NEAR(Scrolled(), 22 - WindowHeight, 0.01);
    list.SetContentSizeAnimated(10, false);
    // Shrinking cannot wait for a glide, since the old position would lie past the new end. The
    // list is at 4 at once.
    EXPECT_NEAR(Scrolled(), 10 - WindowHeight, 0.01);
}

TEST_F(ListTest, ShowsTheSameFirstRowInAWindowOfAnotherHeight)
{
    list.SetContentSize(20, true);
    list.SetLocalPos(WindowHeight / 2 + 8);
    // The cases build on each other. At height 4 the position 8 can stay; at 14 the furthest
    // position is 20 - 14 = 6, so it gives way; back at 4 it keeps the 6.
    for (auto [height, scrolled] : {std::pair(4.f, 8.f), {14.f, 6.f}, {4.f, 6.f}}) {
        list.ScrollArea->size.y = height;
        list.SetContentSizeInPlace(20, true);
        EXPECT_EQ(Scrolled(), scrolled) << height;
    }
}

TEST_F(ListTest, SwitchesOffRowsOutOfSight)
{
    static const Template row("Row", [](Object&) {});
    auto& banded = MakeList<OptimisedVerticalScrollController>();
    banded.SetPoolDimensions(4, -4);
    for (int i = 0; i < 30; ++i)
        banded.AddFromTemplate({0, -float(i)}, row, 1);
    banded.SetContentSize(30, true);
    auto active = [&] {
        // A destroyed row leaves an empty entry in the list, hence the test before the call.
        return std::ranges::count_if(banded.GetContent(), [](auto& r) { return r && r->IsActive(); });
    };
    Frames();
    // The content starts at y = 3, so row i is at 3 - i. Rows 0 to 6 lie between -4 and 4; row 7
    // sits exactly on the edge and is off.
    EXPECT_EQ(active(), 7);
    banded.GetContent()[12]->DestroyNow();
    banded.SetLocalPos(13);
    Frames();
    // At 13 the rows 10 to 16 are inside the band, less the destroyed row 12.
    EXPECT_EQ(active(), 6);
    banded.RemoveAllItems();
    Frames();
    EXPECT_EQ(banded.Content->Children().size(), 0u);
}

struct Record {
    int number = 0;
};
// Counts the fillings of all rows together; a test sets it to 0 before it measures.
int fills = 0;
struct Row : VerticalScrollEntry<Record> {
    int number = -1;
    void SetContent(const Record& data) override
    {
        number = data.number;
        ++fills;
    }
};
const Template RowTemplate("Row", [](Object& object) { object.Add<Row>(); });
using Pooled = PooledVerticalScrollController<Record>;

std::vector<Record> Records(int count)
{
    std::vector<Record> records;
    for (int i = 0; i < count; ++i)
        records.push_back({i});
    return records;
}
std::vector<int> Shown(VerticalScrollController& list)
{
    // Pooled rows are reused in no fixed order, so the numbers are sorted: front is the topmost
    // row and back the lowest.
    std::vector<int> numbers;
    for (Object* child : list.Content->Children())
        if (child->IsActive()) numbers.push_back(child->Get<Row>()->number);
    std::ranges::sort(numbers);
    return numbers;
}

TEST_F(ListTest, TouchesOnlyTheRowsThatComeIntoSight)
{
    constexpr int Count = 10000;
    Pooled rows(list, RowTemplate, 15, 1);
    rows.SetScrollParameters(10, 1, 0.5f, 1);
    rows.UpdateDataProvider(Records(Count));
    list.SetContentSize(Count, true);
    // The first rows were filled during the setup and are not to be counted.
    fills = 0;
    Frames(10);
    EXPECT_EQ(fills, 0) << "a list at rest has nothing to do";

    int seen = 0;
    for (int i = 0; i < 40; ++i) {
        Swipe(-2.5f, 2.5f, 3);
        for (int frame = 0; frame < 20; ++frame) {
            int before = fills;
            Frames();
            // Even while the list glides quickly, a frame may refill only a few rows, not the
            // whole window.
            EXPECT_LE(fills - before, 4);
        }
        seen = Shown(list).front();
    }
    EXPECT_GT(seen, 300);
    // A row is filled once, when it comes into sight. With row n on top about n new ones were
    // needed, and the 10 allows for those below.
    EXPECT_LE(fills, seen + 10);
    EXPECT_LE(list.Content->Children().size(), 15u);

    list.ScrollToBottom();
    // No frame has run since the jump: the rows follow a change of position at once.
    EXPECT_EQ(Shown(list).back(), Count - 1);
    // Row n has its centre at n + 0.5 below the top of the content, as the height is 1 and the
    // offset 0.5.
    for (Object* row : list.Content->Children())
        if (row->IsActive()) EXPECT_EQ(row->LocalPosition().y, -(float(row->Get<Row>()->number) + 0.5f));
}

TEST_F(ListTest, ShowsFewerRecordsWhereverItWasScrolled)
{
    Pooled rows(list, RowTemplate, 2, 0.8f);
    rows.SetScrollParameters(10, 2, 1, 3);
    std::vector<int> told;
    rows.ListenIndexChange([&](int first) { told.push_back(first); });
    rows.UpdateDataProvider(Records(50));
    list.SetContentSize(100, true);
    // The first row is (position - 3) / 2 rounded down: 4.9 gives 0 and 5 gives 1.
    list.SetLocalPos(WindowHeight / 2 + 4.9f);
    EXPECT_EQ(Shown(list).front(), 0);
    list.SetLocalPos(WindowHeight / 2 + 5);
    EXPECT_EQ(Shown(list).front(), 1);
    list.SetLocalPos(60);
    // The jump to 60 is position 57, so (57 - 3) / 2 = 27. The listener hears just the changes,
    // not the start at 0 or the rows skipped.
    EXPECT_THAT(told, ElementsAre(1, 27));

    // The list is still scrolled far beyond two records when they arrive; the new size has to
    // bring it back to the top.
    rows.UpdateDataProvider(Records(2));
    list.SetContentSize(4, true);
    EXPECT_TRUE(list.IsLocked());
    EXPECT_THAT(Shown(list), ElementsAre(0, 1));

    rows.UpdateDataAt(1, {70});
    // Indexes outside the two records, 2 and -1, are ignored.
    rows.UpdateDataAt(2, {80});
    rows.UpdateDataAt(-1, {80});
    EXPECT_THAT(Shown(list), ElementsAre(0, 70));
    // GetData gives access to the stored record itself; the row on screen is brought up to date by
    // UpdateAllEntries.
    rows.GetData(0).number = 60;
    rows.UpdateAllEntries();
    EXPECT_THAT(Shown(list), ElementsAre(60, 70));
}

TEST_F(ListTest, RowsMoveBetweenListsThatShareThem)
{
    auto& other = MakeList<VerticalScrollController>();
    {
        Pooled rows(list, RowTemplate, 3, 1);
        rows.UpdateDataProvider(Records(3));
        // Gives the rows back, so the next pool with the same template can use them in another
        // list.
        rows.ClearAll();
    }
    Pooled rows(other, RowTemplate, 3, 0.5f);
    rows.UpdateDataProvider(Records(3));
    EXPECT_THAT(Shown(other), ElementsAre(0, 1, 2));
    EXPECT_EQ(list.Content->Children().size(), 0u);
    // The rows were last used at scale 1 and must take on the scale of their new pool.
    for (Object* row : other.Content->Children())
        EXPECT_EQ(row->WorldScale().x, 0.5f);
    Frames();  // the first list's rows are gone: it calls nobody
    rows.DestroyPool();
    Frames();
    EXPECT_EQ(other.Content->Children().size(), 0u);
}

struct Line : VariableHeightEntry {
    int number = 0;
};
struct LineRow : VerticalScrollEntry<Line> {
    int number = -1;
    void SetContent(const Line& data) override { number = data.number; }
};
const Template Tall("Tall", [](Object& object) { object.Add<LineRow>(); });
const Template Flat("Flat", [](Object& object) { object.Add<LineRow>(); });

TEST_F(ListTest, StacksRowsOfDifferentHeights)
{
    std::vector<Line> lines(100);
    for (int i = 0; i < 100; ++i) {
        lines[std::size_t(i)].number = i;
        // Even lines use the first template and are 3 high, odd lines the second and are 1 high. A
        // pair takes 4 units, and 100 lines take 200.
        lines[std::size_t(i)].SetContent(i % 2, i % 2 ? 1 : 3);
    }
    MultipleHeightPooledVSC<Line> rows(list, {&Tall, &Flat}, {5, 5}, 1);
    rows.SetScrollParameters(4, 0, 0);
    rows.UpdateDataProvider(lines);
    list.SetContentSize(200, true);
    struct {
        float position;
        // A border belongs to the row below it: row 0 covers 0 up to 3, so 3 is already row 1.
        // Positions outside the content give the first or last row.
        int index;
    } const cases[] = {{-2, 0}, {0, 0}, {2.9f, 0}, {3, 1}, {4, 2}, {198, 98}, {199, 99}, {250, 99}};
    for (auto [position, index] : cases)
        EXPECT_EQ(rows.GetScrollIndex(position), index) << position;

    list.SetLocalPos(WindowHeight / 2 + 7);  // exactly between two rows
    std::map<int, float> places;
    for (Object* child : list.Content->Children())
        if (child->IsActive()) places[child->Get<LineRow>()->number] = child->LocalPosition().y;
    // Row 3 starts at 3 + 1 + 3 = 7 and is 1 high, so its centre is at -7.5; row 4 covers 8 to 11
    // and has its centre at -9.5.
    EXPECT_THAT(places,
                ElementsAre(std::pair(3, -7.5f), std::pair(4, -9.5f), std::pair(5, -11.5f), std::pair(6, -13.5f)));
}

TEST_F(ListTest, PinsThePlayersOwnRowUntilItIsInSight)
{
    Pooled rows(list, RowTemplate, 10, 0.9f);
    rows.SetScrollParameters(10, 1, 0.5f, 1);
    rows.UpdateDataProvider(Records(40));
    list.SetContentSize(40, true);
    Object& mask = Object::Create("Mask");
    VerticalScrollMyEntryHelper<Record> own(rows, &mask, RowTemplate, -4, 6, 20);
    own.CreateMyEntry();
    // The helper is told of each new position through this callback, which is set before the first
    // frame runs.
    rows.OnScrollChanged = [&](float position) { own.Check(position); };
    Frames();
    EXPECT_TRUE(mask.IsActive());
    // The pinned copy hangs on the window itself, not on the content, so it stays in place while
    // the list scrolls.
    EXPECT_EQ(list.GetObject().Children().back()->Get<Row>()->number, 20);
    EXPECT_TRUE(list.GetObject().Children().back()->IsActive());
    // The content at 20 puts row 20, at -20.5, close to the middle of the window, so the pinned
    // copy is no longer needed.
    list.SetLocalPos(20);
    EXPECT_FALSE(mask.IsActive());
}

}  // namespace
