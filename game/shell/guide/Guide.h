#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"
#include "game/shell/guide/SpeechBubble.h"

namespace game {

/// What leads a new player on any screen: it grows dark, a character says what to do, a hand shows where to tap, arrows
/// point. All places are world places.
class Guide : public Component {
public:
    static const Template Prefab;
    /// In `Layer::Dialogs`. What stands between them is lit, and behind the words.
    static constexpr int DarkOrder = 800, FrontOrder = 5000;

    void Darken();
    /// One that darkens with the screen, such as the corners of what is cut out of it.
    void AddShade(SpriteRenderer& shade);
    /// Is enabled, and in front of the dark, until that has gone.
    void AddOnlooker(SortingGroup& group);

    /// Words stand beside it, if there is room. It is asked again when the window has changed.
    void KeepFree(std::function<Rect()> place) { keptFree.push_back(std::move(place)); }
    /// The words pop in around that height, where all of them can be seen. With a button they are there to be read: it
    /// continues, and so does a tap anywhere.
    Tween Say(const std::string& text, float y, bool withButton);
    std::function<void()> OnContinue;

    /// A hand taps there, over and over.
    void TapAt(Vec3 place);
    /// An arrow, `degrees` away from pointing up, swings towards the place. Gives back what holds it there.
    Object& PointAt(Vec3 place, float degrees);

    /// Takes back words, hand and arrows. The screen stays dark.
    void Clear();
    /// And that too.
    void Brighten();
    /// Grows bright and is gone.
    void Leave();

    void Created() override;
    void Destroyed() override;

    // Set by the template.
    Ref<SpriteRenderer> Darkness;
    Ref<SpeechBubble> Bubble;
    Ref<Object> Hand, TapArea;

private:
    void Cover();
    void FollowView();
    std::vector<Rect> PlacesKeptFree() const;
    Tween FadeTo(float alpha);
    void Continue();

    std::vector<Ref<SpriteRenderer>> shades;
    Ref<SortingGroup> onlooker;
    std::vector<Ref<Object>> arrows;
    std::vector<std::function<Rect()>> keptFree;
    Tween fade;
};

}  // namespace game
