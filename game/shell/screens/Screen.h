#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/TextInput.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/lists/VerticalScrollController.h"
#include "game/shell/screens/Stack.h"
#include "game/shell/screens/Theme.h"

namespace game {

/// Builds what is on a screen, part by part, each in front of those before it. In a row or column parts find their
/// places by themselves; `At` puts the next one at a place of its own.
///
///     Screen prices = page.Row();
///     prices.Picture("ui/coin");
///     prices.Value("900", "price");
///     page.Button("Buy", "green", Call(dialog, &ShopDialog::Buy));
class Screen {
public:
    /// On an object of its own; parts added to it have places counted from its middle.
    explicit Screen(Object& root, Layer layer = Layer::UI, int firstOrder = 0);

    /// The next part stands here, from the middle, whatever the flow.
    Screen& At(float x, float y);

    /// `size` in world units; zero is the picture's own.
    SpriteRenderer& Picture(const std::string& sprite, Vec2 size = {});
    /// A term of the texts, in the player's language. It shrinks to fit its box: without one as wide as the column, or
    /// as the words in a row, and as high as its lines.
    TextRenderer& Text(const std::string& term, const std::string& style = "body", Vec2 box = {}, int lines = 1);
    /// A text as it stands.
    TextRenderer& Value(const std::string& text, const std::string& style = "body", Vec2 box = {}, int lines = 1);
    /// `style` gives it its colour and size.
    EventBasedSpriteButton& Button(const std::string& term, const std::string& style, std::function<void()> onClick);
    /// A picture that can be clicked.
    EventBasedSpriteButton& PictureButton(const std::string& sprite, std::function<void()> onClick, Vec2 size = {});
    /// An invisible area that can be clicked.
    EventBasedButton& Area(Vec2 size, std::function<void()> onClick);
    /// With more than one line's `height` the text is written over several lines. `ending` follows the placeholder.
    TextInput& Input(const std::string& placeholderTerm, float width, int maximumLength, float height = 0.9f,
                     const std::string& ending = "");
    /// Room without anything in it.
    void Space(float size);

    /// Parts side by side.
    Screen Row(float gap = Theme::Gap());
    /// Parts one below the other; a text in it is `width` wide.
    Screen Column(float width = 0, float gap = Theme::Gap());
    /// Parts at places of their own. Its size only matters in a row or column.
    Screen Group(Vec2 size = {}, const std::string& name = "Group");
    /// A column that scrolls behind a window of that size.
    Screen List(Vec2 size, float gap = Theme::Gap());

    /// For parts on another object, in front of all so far.
    Screen On(Object& other) const;

    Object& GetObject() const { return *object; }
    /// What texts in a column may take.
    float Width() const { return width; }

protected:
    Object& Add(const std::string& name, Vec2 size);
    void Order(Renderer& renderer);
    void MakeButton(Object& button, Vec2 size);

    Ref<Object> object;
    Ref<Stack> stack;
    Layer layer;
    std::shared_ptr<int> order;
    Renderer::Masking masking = Renderer::Masking::None;
    float width = 0;
    std::optional<Vec2> place;
};

/// An action that calls a method of a component for as long as that exists.
template <class T, class Base, class... Args>
std::function<void()> Call(T& target, void (Base::*method)(Args...), std::type_identity_t<Args>... args)
{
    return [target = Ref<T>(target), method, ... args = std::move(args)] {
        if (T* component = target.Get()) (component->*method)(args...);
    };
}

}  // namespace game
