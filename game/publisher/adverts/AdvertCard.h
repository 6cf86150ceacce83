#pragma once
#include <functional>

#include "engine/tween/Tween.h"
#include "game/publisher/adverts/AdvertNetwork.h"
#include "game/shell/screens/Cover.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// A full-screen advert: one of the characters praises what its shop sells while a short countdown runs. The game
/// stands still behind it, and nothing else is touched.
class AdvertCard : public Cover {
public:
    /// Until an interstitial can be closed, and until a video has been seen: it ends no earlier.
    static constexpr float InterstitialSeconds = 3, VideoSeconds = 8;

    /// `tell` hears of clicks, of a reward that is earned, and of the end.
    static AdvertCard& Open(AdvertFormat format, std::function<void(AdvertEvent::Kind)> tell);

    /// A small one in the upper part of the scene, that stays until it is destroyed.
    static Object& AddSmall();

    void Created() override;
    void Update() override;
    void Paused(bool paused) override;
    void Destroyed() override;

protected:
    void Fit(float side, float height) override;
    void GoBack() override { Close(); }

private:
    void Build();
    void BuildScene(Screen& screen);
    /// Comes once it can be seen.
    Routine Enter(Ref<Object> part);
    void BuildFrame();
    void CountDown();
    void IsSeen();
    /// The close button, or the back key.
    void Close();
    void Click();

    AdvertFormat format = AdvertFormat::Interstitial;
    std::function<void(AdvertEvent::Kind)> tell;

    Ref<SpriteRenderer> ring;
    Ref<TextRenderer> count, line, note;
    Ref<Object> product, label, corner, close, foot, collect;
    Tween bounce;
    std::string secondLine;
    float left = 0, total = 0;  // seconds of the countdown
    bool resumed = false;
};

}  // namespace game
