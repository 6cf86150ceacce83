#include "game/map/dialogs/EpisodeNavigationDialog.h"

#include <cmath>

#include "engine/files/Texts.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/Analytics.h"
#include "game/map/Episodes.h"
#include "game/map/MapManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

constexpr int VisibleRows = 4;
constexpr Vec2 Picture{5.4f, 6.22f};
constexpr float MenuHeight = 1.9f;

/// The middle of a land, in the shape of a thumbnail.
SpriteRef MiddleOf(const SpriteRef& land)
{
    auto part = std::make_shared<Sprite>(*land);
    float height = land->width * Picture.y / Picture.x, cut = (1 - height / land->height) / 2;
    part->v0 = std::lerp(land->v0, land->v1, cut);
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
                                         row.At(0, -3.05f).Picture("ui/halo", {8.4f, 2.6f})};
    row.At(0, 0.2f).Picture("ui/panel", Picture + Vec2{0.75f, 0.9f});
    item.Thumbnail = row.At(0, 0.3f).Picture("effects/pixel", Picture);
    item.LockImage = row.At(0, 0.5f).Picture("ui/icon_lock", {2, 2});
    item.Ribbon = row.At(0, -3.05f).Picture("ui/ribbon_green", {7.4f, 1.4f});
    item.TitleText = row.At(0, -2.95f).Value("", "title", {5.6f, 0.8f});
    item.EpisodeText = row.At(0, 3.05f).Value("", "number", {5, 0.6f});
});

void EpisodeNavigationItem::SetContent(const EpisodeNavigationData& data)
{
    bool isLeague = data.EpisodeNo == 0;
    Thumbnail->sprite = isLeague ? MiddleOf(Sprites::Get(Episodes::Picture(0)))
                                 : Sprites::Get(Episodes::Thumbnail(data.EpisodeNo, data.IsLocked));
    LockImage->SetEnabled(data.IsLocked);
    Ribbon->sprite = Sprites::Get(isLeague ? "ui/ribbon_orange" : data.IsLocked ? "ui/ribbon_grey" : "ui/ribbon_green");
    TitleText->text = Episodes::Title(data.EpisodeNo);
    Sun->SetActive(isLeague);
    StopGlowAnimation();
    if (isLeague) {
        StartGlowAnimation();
        EpisodeText->text = "";
        Tween::Rotate(*Sun, -360, 20).SetRelative().SetEase(Ease::Linear).SetLoops(-1, Loop::Incremental);
        return;
    }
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

void EpisodeNavigationDialog::DialogCreated()
{
    FullscreenDialog::DialogCreated();
    int current = MapManager::Instance().CurrentEpisodeNo;
    std::vector<EpisodeNavigationData> episodes{{}};
    for (int episode = Episodes::Count; episode >= 1; --episode)
        episodes.push_back({episode, episode > current});
    rows.emplace(*ScrollController, EpisodeNavigationItem::Prefab, VisibleRows, 1);
    constexpr float Height = EpisodeNavigationItem::Height;
    rows->SetScrollParameters(VisibleRows, Height, Height / 2, Height * 0.2f);
    rows->UpdateDataProvider(std::move(episodes));
    CameraHelper::ViewChanged.Listen(*this, &EpisodeNavigationDialog::LayOut);
}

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

void EpisodeNavigationDialog::PlayDialogInAnimation()
{
    ActivateDialog(true);
    LayOut();
    Tween::Fade(*BackgroundSpriteRenderer, 0, 0.3f).From();

    ScrollController->Init();
    constexpr float Height = EpisodeNavigationItem::Height;
    ScrollController->SetContentSize(Height * float(rows->Count()), true);
    if (!LevelLinks::IsInChampionsLeague()) {
        float row = float(rows->Count() - MapManager::Instance().CurrentEpisodeNo);
        float above = (ScrollController->ScrollArea->size.y - Height) / 2;  // it stands in the middle
        ScrollController->SetLocalPos(ScrollController->Content->LocalPosition().y + Height * row - above);
    }
    start = ScrollController->Content->LocalPosition().y;
    EnableColliders();
}

void EpisodeNavigationDialog::OnDialogClosed()
{
    float scrolled = std::abs(ScrollController->Content->LocalPosition().y - start);
    FullscreenDialog::OnDialogClosed();
    rows->DestroyPool();
    Analytics::Send({.name = "EpisodeNavigationClose", .value = scrolled > 0.75f * EpisodeNavigationItem::Height});
}

}  // namespace game
