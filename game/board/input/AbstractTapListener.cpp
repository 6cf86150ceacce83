/*
 * Turns touches into calls of TouchEnded, which subclasses fill in. Update leaves early while
 * something holds or covers the board, then notes the active level's grid, so GetTouchedCell can
 * look a cell up in it. TapBlock::Take silences the normal and the booster listener together.
 */
#include "game/board/input/AbstractTapListener.h"

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/falls/FallManager.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"

namespace game {

void AbstractTapListener::RegisterTutorial(TapGuide* tutorial)
{
    tutorialManager = tutorial;
}

void AbstractTapListener::Update()
{
    if (blocks || FallManager::AreThereMechanicAnimations() || DialogManager::Instance().AreThereActiveDialogs())
        return;
    LoadingScreenDisplayer* loading = LoadingScreenDisplayer::InstanceOrNull();
    if (loading && loading->IsLoadingBeingDiplayed()) return;
    const Touch* touch = Input::GetTouch();
    Level* level = LevelBuilder::ActiveLevel();
    if (!touch || !level) return;
    // Set before TouchEnded can run, because GetTouchedCell reads it; another attempt may have
    // brought another grid.
    currentGrid = level->CurrentGrid.get();
    if (touch->phase == Touch::Phase::Began) {
        WaitFirstUntap = false;  // that was an earlier touch
        const auto* buttons = SpriteButtonListener::InstanceOrNull();
        isForButton = buttons && buttons->IsSecondTap(touch->position);
        return;
    }
    // Tests and clears the flag in one step, so one moved or ended touch is lost and the next one
    // counts.
    if (std::exchange(WaitFirstUntap, false)) return;
    if (touch->phase == Touch::Phase::Ended && !isForButton) TouchEnded(touch->position);
}

Cell* AbstractTapListener::GetTouchedCell(Vec2 pixels) const
{
    Camera* camera = CameraHelper::CurrentCamera.Get();
    return camera ? currentGrid->CellOf(Collider::At(camera->ScreenToWorld(pixels))) : nullptr;
}

TapBlock TapBlock::Take()
{
    TapBlock block;
    // A listener that does not exist leaves its hold empty, and the other is still blocked.
    if (TapListener* normal = TapListener::Instance()) block.Normal = normal->BlockTaps();
    if (BoosterTapListener* booster = BoosterTapListener::Instance()) block.Booster = booster->BlockTaps();
    return block;
}

}  // namespace game
