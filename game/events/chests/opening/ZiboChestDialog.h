#pragma once
#include "engine/animation/Animator.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/events/chests/ChestHelper.h"
#include "game/events/chests/opening/ZiboChestItem.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// A chest falls in, waits for the player to open it, and gives one card after another. What is in it belongs to the
/// player as soon as it opens; the rest is only a show, which taps hurry.
class ZiboChestDialog : public FullscreenDialog {
public:
    static const Template Prefab;
    /// The parts that all chests share.
    static void Build(ZiboChestDialog& dialog, DialogPage& page, ChestKind kind);

    Ref<SpriteRenderer> BackgroundSpriteRenderer;
    /// The light behind the chest.
    Ref<Object> Circle;
    Ref<Object> ChestTransform, ItemsContainer, OpenButton, ClaimButton, VideoButton;
    Ref<Animator> ChestAnimation;
    Ref<ParticleSystem> ChestFallParticleSystem, ChestOpenBurstParticleSystem;

    void OpenChest();
    void ClaimRewards() { Close(); }
    /// For the coins once more.
    void WatchAds();
    /// Everything goes faster from now on.
    void Hurry();

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    Tween PlayDialogOutAnimation() override;
    void OnDialogClosed() override;

protected:
    /// Opens it in the player's books.
    virtual std::optional<OpenedChest> ExecuteOpenChest() { return ChestHelper::Instance().OpenZiboChest(); }
    /// Each card counts up what is on it.
    virtual bool CountsUp() const { return false; }
    /// Its coins come twice for an advert.
    virtual bool CanBeDoubled() const { return true; }

private:
    Routine Arrive();
    Routine Wait();
    bool ArePicturesReady() const;
    Routine Unpack();
    Routine Play(std::string clip);
    ZiboChestItem& AddCard(int index);
    Vec3 CardPlace(int index) const { return {3 * float(index), 0}; }
    void ShowAllCards();
    void ShowButtons();
    void OnChestEvent(const std::string& event);

    std::optional<OpenedChest> opened;
    std::vector<Ref<ZiboChestItem>> cards;
    Tween flight, counting;
    Run waiting;
    int nextIdle = 0;
    float speed = 1;
    bool doubleCoin = false;
};

class StarChestDialog : public ZiboChestDialog {
public:
    static const Template Prefab;

protected:
    std::optional<OpenedChest> ExecuteOpenChest() override { return ChestHelper::Instance().OpenStarChest(); }
};

}  // namespace game
