/*
 * Shows all lands in a fullscreen list, with the champions league first and then the episodes from
 * the last down to the first. DialogCreated fills the list and scrolls to the current land, and
 * opening the dialog does the scrolling again. A row takes its whole look from SetContent. The
 * position right after opening is remembered, so that closing can report whether the player has
 * scrolled noticeably.
 */
#include "game/map/dialogs/EpisodeNavigationDialog.h"

#include <cmath>

#include "engine/files/Texts.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/Analytics.h"
#include "game/map/Episodes.h"
#include "game/map/MapManager.h"
#include "game/map/dialogs/CurveProps.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

constexpr int VisibleRows = 4;
constexpr Vec2 Picture{5.4f, 6.22f};
constexpr float MenuHeight = 1.9f;
constexpr float RibbonY = -3.05f;
constexpr Color ActiveTextColor = Color::Rgb(0x855E38), PassiveTextColor = Color::Rgb(0x5A6977);
constexpr float FadeInSeconds = 0.5f, FadeOutSeconds = 0.3f;

/// The middle of a land, in the shape of a thumbnail.
SpriteRef MiddleOf(const SpriteRef& land)
{
    // A copy, because the sprite of the land is shared and has to stay whole.
    auto part = std::make_shared<Sprite>(*land);
    // Keeps the full width and cuts the same share off both ends. A land 5.4 wide and 12.44 high
    // gets a height of 6.22 and a cut of 0.25, which leaves the middle half. The land has to be at
    // least as tall as the result, or the cut turns negative.
    float height = land->width * Picture.y / Picture.x, cut = (1 - height / land->height) / 2;
    part->v0 = std::lerp(land->v0, land->v1, cut);
    // Both ends are reckoned from land, since part->v0 has already been moved.
    part->v1 = std::lerp(land->v1, land->v0, cut);
    part->height = height;
    return part;
}

}  // namespace

const Template EpisodeNavigationItem::Prefab("EpisodeNavigationItem", [](Object& object) {
    auto& item = object.Add<EpisodeNavigationItem>();
    Screen row(object, Layer::Dialogs, 10);
    auto& sun = row.At(0, 0).Picture("effects/sun_rays", {12, 12});
    item.Sun = sun.GetObject();
    item.GlowAnimationSpriteRenderers = {row.At(0, 0.2f).Picture("ui/halo", Picture + Vec2{1.95f, 2.1f}),
                                         row.At(0, RibbonY).Picture("ui/halo", {8.4f, 2.8f})};
    item.Seperator = row.At(0, -Height / 2).Picture("map/land_separator").GetObject();
    item.Frame = row.At(0, 0.2f).Picture("map/land_frame_reached", Picture + Vec2{0.75f, 0.9f});
    item.Thumbnail = row.At(0, 0.3f).Picture("effects/pixel", Picture);
    item.LockImage = row.At(0, 0.5f).Picture("ui/icon_lock", {2, 2});
    item.Ribbon = row.At(0, RibbonY).Picture("map/land_ribbon_reached");
    item.TitleText = row.At(0, RibbonY).Value("", "title", {5.6f, 0.8f});
    item.TitleCurver = item.TitleText->GetObject().Add<TextCurver>();
    item.Caption = row.At(0, 3.6f).Picture("ui/row", {5.2f, 0.86f});
    item.EpisodeText = row.At(0, 3.64f).Value("", "caption", {4.4f, 0.6f});
});

// Rows come from a pool and may have shown another land before. So each part is set for both
// cases, on as well as off, and running tweens are stopped before new ones start.
void EpisodeNavigationItem::SetContent(const EpisodeNavigationData& data)
{
    bool isLeague = data.EpisodeNo == 0;
    Thumbnail->sprite = isLeague ? MiddleOf(Sprites::Get(Episodes::Picture(0)))
                                 : Sprites::Get(Episodes::Thumbnail(data.EpisodeNo, data.IsLocked));
    LockImage->SetEnabled(data.IsLocked);
    const std::string look = isLeague ? "league" : data.IsLocked ? "locked" : "reached";
    Frame->sprite = Sprites::Get("map/land_frame_" + look);
    Ribbon->sprite = Sprites::Get("map/land_ribbon_" + look);
    const CurveProps& curve = CurveProps::Of(data.EpisodeNo);
    TitleText->text = Episodes::Title(data.EpisodeNo);
    TitleText->GetObject().SetLocalPosition({0, RibbonY + curve.OnRibbon()});
    TitleCurver->VertexCurve = curve.Curve();
    // The separator lies on the lower edge of the row, and episode 1 is the last row, with nothing
    // below it to separate.
    Seperator->SetActive(data.EpisodeNo != 1);
    Caption->SetEnabled(!isLeague);
    Caption->effect.saturation = data.IsLocked ? 0 : 1;
    EpisodeText->color = data.IsLocked ? PassiveTextColor : ActiveTextColor;
    Sun->SetActive(isLeague);
    sunRotation.Kill();
    StopGlowAnimation();
    if (isLeague) {
        StartGlowAnimation();
        EpisodeText->text = "";
        // Each loop goes on from where the last one ended, so the sun turns without a jump: half a
        // turn in 20 seconds, a full one in 40.
        sunRotation = Tween::Rotate(*Sun, -180, 20).SetRelative().SetEase(Ease::Linear).SetLoops(-1, Loop::Incremental);
        return;
    }
    // Only episodes get here; the league has no range of levels and has returned above.
    LevelRange levels = Episodes::Levels(data.EpisodeNo);
    if (data.EpisodeNo == Episodes::Count) levels.Last = Constants::TotalLevel;  // those after it belong to it
    EpisodeText->text = Texts::Get(
        "EpisodeLevels", {std::to_string(data.EpisodeNo), std::to_string(levels.First), std::to_string(levels.Last)});
}

void EpisodeNavigationItem::StartGlowAnimation()
{
    Sequence pulse(*this);
    for (auto& glow : GlowAnimationSpriteRenderers) {
        glow->SetEnabled(true);
        // A pulse that was stopped halfway can have left any alpha down to 0.3, so both halos
        // start from 1 again. Inserted at 0, they fade together, one second down and one back.
        glow->SetAlpha(1);
        pulse.Insert(0, Tween::Fade(*glow, 0.3f, 1).SetEase(Ease::Linear));
    }
    glowing = pulse.SetLoops(-1, Loop::BackAndForth);
}

void EpisodeNavigationItem::StopGlowAnimation()
{
    glowing.Kill();
    for (auto& glow : GlowAnimationSpriteRenderers)
        glow->SetEnabled(false);
}

const Template EpisodeNavigationDialog::Prefab = DialogTemplate<EpisodeNavigationDialog>(
    "EpisodeNavigationDialog",
    [](EpisodeNavigationDialog& dialog, DialogPage& page) {
        Object& root = dialog.GetObject();
        auto& background = page.At(0, 0).Picture("map/page", {1, 1});
        background.color = Color::Rgb(0x8C9CC8);
        dialog.BackgroundSpriteRenderer = background;
        Object& window = Object::Create("List", &root);
        auto& list = window.Add<VerticalScrollController>();
        list.ScrollArea = window.Add<Collider>();
        list.Content = Object::Create("Rows", &window);
        dialog.ScrollController = list;
        Screen menu = Screen(root, Layer::Dialogs, 500).At(0, 0).Group({}, "BottomMenu");
        menu.At(0, -2).Picture("map/tab_bar", {30, MenuHeight + 2});
        menu.At(0, MenuHeight / 2).Button("Close", "wideGreen", Call(dialog, &Dialog::Close));
        dialog.BottomMenu = menu.GetObject();
    },
    "");

// The rows have to exist before LayOut can run, because it reads their count; so listening to the
// view and going to the land come last.
void EpisodeNavigationDialog::DialogCreated()
{
    FullscreenDialog::DialogCreated();
    int current = MapManager::Instance().CurrentEpisodeNo;
    // The one default entry stands for the champions league, whose episode number is 0.
    std::vector<EpisodeNavigationData> episodes{{}};
    for (int episode = Episodes::Count; episode >= 1; --episode)
        episodes.push_back({episode, episode > current});
    rows.emplace(*ScrollController, EpisodeNavigationItem::Prefab, VisibleRows, 1);
    constexpr float Height = EpisodeNavigationItem::Height;
    rows->SetScrollParameters(VisibleRows, Height, Height / 2, Height * 0.2f);
    rows->UpdateDataProvider(std::move(episodes));
    rows->OnScrollChanged = [this](float y) {
        // While start is empty nothing counts, so the jump to the current land isn't taken for
        // scrolling. Once the list has been more than three quarters of a row away, the answer
        // stays true, even if the player goes back.
        didScroll |= start && std::abs(y - *start) > 0.75f * EpisodeNavigationItem::Height;
    };
    CameraHelper::ViewChanged.Listen(*this, &EpisodeNavigationDialog::LayOut);
    GoToCurrentLand();  // what is in sight there is read before the dialog comes up
}

// The parts are children of the dialog, so the size of the view is divided by the dialog's own
// scale. With a view 20 high and a scale of 1.25 the height is 16: the menu starts at -8, and the
// list is 14.1 high around 0.95, reaching from the menu's upper edge at -6.1 to the top at 8.
void EpisodeNavigationDialog::LayOut()
{
    GetObject().SetPosition(CameraHelper::Center);
    float scale = GetObject().LocalScale().x, height = CameraHelper::Height / scale;
    BackgroundSpriteRenderer->GetObject().SetLocalScale({CameraHelper::Width / scale, height, 1});
    BottomMenu->SetLocalPosition({0, -height / 2});
    ScrollController->ScrollArea->size = {CameraHelper::Width / scale, height - MenuHeight};
    ScrollController->GetObject().SetLocalPosition({0, MenuHeight / 2});
    ScrollController->SetContentSizeAnimated(EpisodeNavigationItem::Height * float(rows->Count()), false);
}

void EpisodeNavigationDialog::GoToCurrentLand()
{
    // Comes first because the size of the scroll area, needed below to centre the row, is set
    // there.
    LayOut();
    ScrollController->Init();
    constexpr float Height = EpisodeNavigationItem::Height;
    ScrollController->SetContentSize(Height * float(rows->Count()), true);
    if (LevelLinks::IsInChampionsLeague()) return;
    // The league takes row 0, so episodes count back from the end: with 41 episodes there are 42
    // rows, episode 41 is row 1 and episode 1 is row 41.
    float row = float(rows->Count() - MapManager::Instance().CurrentEpisodeNo);
    float above = (ScrollController->ScrollArea->size.y - Height) / 2;  // it stands in the middle
    // Moving the content up brings lower rows into sight. If a row were 8 high and the area 14,
    // above would be 3, and row 2 would need a shift of 16 - 3 = 13.
    ScrollController->SetLocalPos(ScrollController->Content->LocalPosition().y + Height * row - above);
}

void EpisodeNavigationDialog::PlayDialogInAnimation()
{
    ScrollController->GetObject().SetActive(true);
    for (Renderer* part : BottomMenu->GetAll<Renderer>())
        part->SetAlpha(1);
    // The fade runs from 0 up to the alpha set here, which an earlier closing has left at 0.
    BackgroundSpriteRenderer->SetAlpha(1);
    fadeIn = Tween::Fade(*BackgroundSpriteRenderer, 0, FadeInSeconds).From().OnComplete([self = Ref(this)] {
        self->EnableColliders();
    });

    // Emptied before the jump and set after it, so that scrolling is measured from where the
    // player first sees the list.
    start.reset();
    GoToCurrentLand();
    start = ScrollController->Content->LocalPosition().y;
}

Tween EpisodeNavigationDialog::PlayDialogOutAnimation()
{
    DisableColliders();
    // Otherwise closing early would leave two fades working on the same background, and the end of
    // the first would enable the colliders again.
    fadeIn.Kill();
    // The list vanishes at once; only the background and the menu fade.
    ScrollController->GetObject().SetActive(false);
    Sequence out(*this);
    out.Insert(0, Tween::Fade(*BackgroundSpriteRenderer, 0, FadeOutSeconds));
    for (Renderer* part : BottomMenu->GetAll<Renderer>())
        out.Insert(0, Tween::Fade(*part, 0, FadeOutSeconds));
    // The dialog is switched off only when the fade is over, or the fade would not be seen.
    out.OnComplete([self = Ref(this)] { self->ActivateDialog(false); });
    return out;
}

void EpisodeNavigationDialog::OnDialogClosed()
{
    FullscreenDialog::OnDialogClosed();
    rows->DestroyPool();
    Analytics::Send({.name = "EpisodeNavigationClose", .value = didScroll});
}

}  // namespace game
