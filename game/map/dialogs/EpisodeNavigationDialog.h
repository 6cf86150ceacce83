#pragma once
#include <optional>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/tween/Tween.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/shell/texts/TextCurver.h"

namespace game {

/// A row of the list of episodes.
struct EpisodeNavigationData {
    /// 0 is the champions league.
    int EpisodeNo = 0;
    /// Not reached yet.
    bool IsLocked = false;
};

class EpisodeNavigationItem : public VerticalScrollEntry<EpisodeNavigationData> {
public:
    static const Template Prefab;
    static constexpr float Height = 9.2f;

    Ref<SpriteRenderer> Thumbnail, Frame, Ribbon, LockImage;
    Ref<TextRenderer> TitleText;
    Ref<TextCurver> TitleCurver;
    /// Which levels are there, on a plate of its own.
    Ref<SpriteRenderer> Caption;
    Ref<TextRenderer> EpisodeText;
    Ref<Object> Sun;
    /// From the row below.
    Ref<Object> Seperator;
    /// Around the frame and the ribbon of the league.
    std::vector<Ref<SpriteRenderer>> GlowAnimationSpriteRenderers;

    void SetContent(const EpisodeNavigationData& data) override;

private:
    void StartGlowAnimation();
    void StopGlowAnimation();

    Tween glowing, sunRotation;
};

/// All episodes to look at, the last one on top, and above them the champions league.
class EpisodeNavigationDialog : public FullscreenDialog {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> BackgroundSpriteRenderer;
    Ref<VerticalScrollController> ScrollController;
    Ref<Object> BottomMenu;

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    Tween PlayDialogOutAnimation() override;
    void OnDialogClosed() override;
    bool CanHandleBackButton() const override { return true; }

private:
    void LayOut();
    void GoToCurrentLand();

    std::optional<PooledVerticalScrollController<EpisodeNavigationData>> rows;
    Tween fadeIn;
    /// Where the list stood when the player could touch it.
    std::optional<float> start;
    bool didScroll = false;
};

}  // namespace game
