/*
 * Darkens the screen in three stretched panels and slides a card with the booster's name and hint
 * into view. The middle panel lies on the map layer and the outer two on the UI layer, so each can
 * sit at its own depth while they share one alpha. Show and Hide are guarded by isVisible, which
 * makes repeated calls harmless to the running tweens. CurrentCameraSizer has to be set before the
 * first Show or view change, as Cover reads the panel heights from it.
 */
#include "game/playscreen/panel/BoosterUseBackgroundPanel.h"

#include "engine/files/Texts.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/screens/Rays.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/screens/Veil.h"

namespace game {

namespace {

constexpr float Away = 4;  // above its place
constexpr float Dark = 0.8f, DarkenSeconds = 0.2f;
constexpr float SecondsForATurn = 16;  // of the rays
/// The score bar hangs below the top panel.
constexpr float ScoreBar = 0.2f;

SpriteRenderer& AddPanel(Object& parent, Layer layer, int order)
{
    auto& panel = Object::Create("Dark", &parent).Add<SpriteRenderer>(Sprites::Get("effects/pixel"), layer, order);
    panel.color = Veil.WithAlpha(0);
    return panel;
}

// Spans the panel over the full width between two world heights. The size is divided by the world
// scale because the object's scale multiplies it again: from 2 to 6 at scale 2 gives the middle 4
// and a size of 2, which shows as 4.
void Stretch(SpriteRenderer& panel, float from, float to)
{
    panel.GetObject().SetPosition({CameraHelper::Center.x, (from + to) / 2});
    panel.size = Vec2{CameraHelper::Width, to - from} / panel.GetObject().WorldScale().x;
}

}  // namespace

const Template BoosterUseBackgroundPanel::Prefab("BoosterUse", [](Object& object) {
    auto& panel = object.Add<BoosterUseBackgroundPanel>();
    panel.TopPanel = AddPanel(object, Layer::UI, 245);
    panel.BottomPanel = AddPanel(object, Layer::UI, 245);
    panel.CenterPanel = AddPanel(object, Layer::Map, 100);
    Object& card = Object::Create("Card", &object);
    panel.InfoPanel = card;
    Screen screen(card, Layer::UI, 250);
    screen.At(0, 0).Picture("ui/toast", {9.3f, 2.5f});
    AddRays(screen.At(-3.5f, 0), 2.5f, Color::Rgb(0xFFD23E), SecondsForATurn);
    panel.Icon = screen.At(-3.5f, 0).Picture("boosters/hammer_icon", {1.7f, 1.7f});
    panel.Title = screen.At(0.9f, 0.42f).Text("Hammer", "title", {6.2f, 0.7f});
    panel.Explanation = screen.At(0.9f, -0.38f).Text("HammerExp", "hint", {6.2f, 0.6f});
    card.SetLocalPosition({0, Away});
    card.SetActive(false);
});

void BoosterUseBackgroundPanel::FirstFrame()
{
    CameraHelper::ViewChanged.Listen(*this, &BoosterUseBackgroundPanel::Cover);
}

void BoosterUseBackgroundPanel::Show(InventoryItemType booster)
{
    // The tutorial flag is tested first, so a suppressed call leaves isVisible false and a later
    // Show still works. While the card is visible, a call for another booster changes nothing
    // until Hide.
    if (!TutorialManager::ShowBoosterPanel || std::exchange(isVisible, true)) return;
    std::string term = TermOf(booster);
    Icon->sprite = SharedImageLibrary::GetSpriteByInventoryType(booster);
    Title->text = Texts::Get(term);
    Explanation->text = Texts::Get(term + "Exp");
    InfoPanel->SetActive(true);
    card.Kill();
    card = Tween::LocalMoveY(*InfoPanel, 0, 0.4f).SetEase(Ease::OutBack, 1);
    Cover();
    Darken(Dark);
}

void BoosterUseBackgroundPanel::Hide()
{
    if (!std::exchange(isVisible, false)) return;
    card.Kill();
    // The card stays active until it has slid out; switching it off right away would cut the
    // movement.
    card = Tween::LocalMoveY(*InfoPanel, Away, 0.2f).OnComplete([card = InfoPanel] { card->SetActive(false); });
    Darken(0);
}

void BoosterUseBackgroundPanel::Cover()
{
    const CameraSizer& sizer = *CurrentCameraSizer;
    float scale = GetObject().WorldScale().x, top = CameraHelper::Top.y, bottom = CameraHelper::Bottom.y;
    // Panel heights are in the object's local units and the camera's edges in world units, hence
    // the scale. With top 8, a top panel of 2 and scale 1, the board begins at 8 - 2.2 = 5.8.
    float boardTop = top - (sizer.HeightOfTopPanel + ScoreBar) * scale;
    float boardBottom = bottom + sizer.HeightOfBottomPanel * scale;
    Stretch(*TopPanel, boardTop, top);
    Stretch(*CenterPanel, boardBottom, boardTop);
    Stretch(*BottomPanel, bottom, boardBottom);
}

void BoosterUseBackgroundPanel::Darken(float alpha)
{
    darkness.Kill();
    // Starts from the alpha reached so far, so a Hide in the middle of the darkening turns back
    // without a jump. The centre can speak for the other two because they get the same values.
    darkness = Tween::Number(
        CenterPanel->Alpha(), alpha, DarkenSeconds,
        [self = Ref(this)](float value) {
            for (auto& panel : {self->TopPanel, self->CenterPanel, self->BottomPanel})
                panel->SetAlpha(value);
        },
        this);
}

}  // namespace game
