// How the panel above the board is built. Places are counted from the middle of its upper edge.
#include "engine/drawing/Mask.h"
#include "game/playscreen/panel/TimeScaleScroller.h"
#include "game/playscreen/panel/top/LastMoves.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/panel/top/PanelGuest.h"
#include "game/playscreen/panel/top/ScoreBarStar.h"
#include "game/playscreen/panel/top/TopPanelGoalUI.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

// The goals fill the window in the panel's middle.
constexpr float GoalsY = -1.1f, GoalsScale = 1.15f;
/// The count, and later the check mark, sit on the lower right corner of the icon.
constexpr Vec2 GoalCorner{0.36f, -0.34f};
/// In front of what comes flying to the goal: how much is left can be read all the time.
constexpr int CountOrder = 42;
// Shared by the number, its sparks and its glow, which therefore stay together.
constexpr Vec2 MovesPlace{-3.78f, -1.04f};

// The place is relative to the parent, so whatever is put into a goal slot moves and scales with
// it.
Object& AddObject(Object& parent, const char* name, Vec3 place)
{
    Object& object = Object::Create(name, &parent);
    object.SetLocalPosition(place);
    return object;
}

// The object is named after its sprite. A higher order is drawn in front within the UI layer, and
// the numbers used below have to fit together across the whole panel.
SpriteRenderer& AddPicture(Object& parent, const char* sprite, Vec3 place, int order)
{
    return AddObject(parent, sprite, place).Add<SpriteRenderer>(Sprites::Get(sprite), Layer::UI, order);
}

// One short burst, 0.1 seconds long, in the given color and white. Order 45 puts it in front of
// the goals' counts and check marks, at 42 and 43.
ParticleSystem& AddSparks(Object& parent, int count, Color color)
{
    return AddEmitter(parent,
                      {.Pictures = {"effects/star", "effects/sparkle"},
                       .Count = count,
                       .Duration = 0.1f,
                       .Lifetime = {0.35f, 0.7f},
                       .Speed = {1.5f, 3.5f},
                       .Size = {0.12f, 0.3f},
                       .Rotation = 0,
                       .Spin = {-180, 180},
                       .Radius = 0.4f,
                       .Gravity = 4,
                       .Drag = 2,
                       .Colors = {color, White}},
                      Layer::UI, 45);
}

// The slot is built without a goal: MorvexTopPanel::PlaceGoals later sets its x and scale, and
// TopPanelGoalUI::Init replaces the yellow cube and the empty text.
TopPanelGoalUI& AddGoal(Object& parent)
{
    Object& slot = AddObject(parent, "Goal", {});
    auto& goal = slot.Add<TopPanelGoalUI>();
    goal.GoalImage = AddPicture(slot, "goals/cube_yellow", {}, 11);
    auto& count = AddObject(slot, "Count", GoalCorner).Add<TextRenderer>("", 52.f, Layer::UI, CountOrder);
    Theme::Text("counter").ApplyTo(count);
    goal.CountText = count;
    // It shares the corner with the count. That works because UpdateGoalCount hides the count
    // before the mark appears.
    auto& check = AddPicture(slot, "ui/check", GoalCorner, CountOrder + 1);
    check.size = {0.72f, 0.72f};
    goal.CheckImage = check.GetObject();
    // The ring sparks come with every hit, the star sparks when no flight is left, and the check
    // sparks with the mark, each a larger burst than the one before.
    goal.RingParticle = AddSparks(slot, 6, Color::Rgb(0xFFF3B0));
    goal.StarParticle = AddSparks(slot, 12, Color::Rgb(0xFFD23E));
    goal.CheckParticle = AddSparks(slot, 14, Color::Rgb(0x7BEF5B));
    return goal;
}

// The unlit picture stays visible all the time. The lit one lies over it as an object of its own,
// so that ScoreBarStar can switch and scale it alone.
ScoreBarStar& AddStar(Object& parent)
{
    Object& object = AddObject(parent, "Star", {});
    auto& star = object.Add<ScoreBarStar>();
    AddPicture(object, "panel/score_star", {}, 24);
    star.WinStar = AddPicture(object, "panel/score_star_on", {}, 25);
    star.Particle = AddSparks(object, 16, Color::Rgb(0xFFD23E));
    return star;
}

}  // namespace

// Builds the panel back to front and hands its parts to the components that move them. What
// depends on the level, such as texts, goal pictures and the places of the stars, stays empty or
// provisional here until SceneReloadedSetups.
const Template MorvexTopPanel::Prefab("TopPanel", [](Object& object) {
    auto& panel = object.Add<MorvexTopPanel>();
    AddPicture(object, "panel/top", {}, 10);
    auto& aboveIt = AddPicture(object, "effects/pixel", {0, 0.9f}, 9);  // beside a notch
    aboveIt.size = {12, 1};
    aboveIt.color = Color::Rgb(0xFFD391);
    Object& guest = AddPicture(object, "panel/guest", {3.78f, -0.82f}, 11).GetObject();
    guest.Add<PanelGuest>();
    panel.GuestInFront = guest.Add<SortingGroup>();
    panel.GuestInFront->layer = Layer::Dialogs;
    panel.GuestInFront->order = 2001;
    panel.GuestInFront->standsOut = true;
    // Off at first, so that the face sorts with the panel, by its own order 11. Switched on, the
    // group lifts it to order 2001 of the dialogs' layer.
    panel.GuestInFront->SetEnabled(false);

    Screen words(object, Layer::UI, 12);
    words.At(-3.78f, -0.38f).Text("Moves", "panel", {1.7f, 0.4f});
    words.At(0, -0.29f).Text("Goal", "panel", {3, 0.4f});
    panel.MovesLeftText = words.At(MovesPlace.x, MovesPlace.y).Value("", "moves", {1.6f, 0.9f});
    panel.MovesParticle = AddSparks(AddObject(object, "MovesParticle", MovesPlace), 16, Color::Rgb(0xFFD23E));
    auto& lastMoves = object.Add<LastMoves>();
    lastMoves.Number = panel.MovesLeftText;
    // Order 11 is in front of the panel's picture at 10 and behind the number at 12.
    lastMoves.Glow = AddPicture(object, "effects/glow", MovesPlace, 11);
    lastMoves.Glow->size = {2.6f, 2.2f};
    lastMoves.Glow->color = Color::Rgb(0xFF3B4E);
    lastMoves.Glow->GetObject().SetActive(false);

    panel.GoalLabelContainer = AddObject(object, "Goals", {0, GoalsY});
    // Multiplies with the scale of the slots: 0.8 becomes 0.92, and the row of 3.6 becomes 4.14
    // wide.
    panel.GoalLabelContainer->SetLocalScale(GoalsScale);
    for (auto& goal : panel.GoalUIList)
        goal = AddGoal(*panel.GoalLabelContainer);

    // The bar is a stack: frame 20, fill 21, gloss 22, unlit stars 24, lit stars 25.
    AddPicture(object, "panel/score_bar", {0, -2.35f}, 20);
    // The mask is a sibling of the fill, not its parent, so it stands still while the fill slides
    // along beneath it.
    auto& mask = AddObject(object, "ScoreMask", {0, -2.35f}).Add<Mask>();
    mask.layer = Layer::UI;
    mask.sprite = Sprites::Get("panel/score_bar_mask");
    // Just the order of the fill, so that frame, gloss and stars aren't cut.
    mask.lowestOrder = mask.highestOrder = 21;
    // InitStars and OnScoreBarUpdate set only x and keep this y, so the height of the fill is
    // decided here.
    auto& fill = AddPicture(object, "panel/score_bar_fill", {-4.79f, -2.35f}, 21);
    fill.masking = Renderer::Masking::Inside;
    panel.StarFillLayer = fill.GetObject();
    AddPicture(object, "panel/score_bar_gloss", {0, -2.35f}, 22);
    // All in one place until InitStars spreads them along the bar.
    for (auto& star : panel.Stars)
        star = AddStar(object);
    panel.TimeScaler = TimeScaleScroller::Prefab.Instantiate(&object, {0, -4});
    panel.TimeScaler->SetActive(false);
});

}  // namespace game
