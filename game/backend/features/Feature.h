#pragma once

namespace game {

/// Base of what the backend asks of a feature and changes there: `struct IChests : Feature<IChests>`. The feature's
/// class derives from it, overrides what it knows, and is named once, when the game is put together:
///
///     IChests::Provide([]() -> IChests& { return ChestHelper::Instance(); });
///
/// Until then the answers are those of a player to whom the feature means nothing.
template <class Interface>
class Feature {
public:
    using Provider = Interface& (*)();

    static Interface& Get() { return provider(); }
    static void Provide(Provider by) { provider = by; }
    static void Provide(decltype(nullptr)) { provider = Nobody; }

protected:
    Feature() = default;
    ~Feature() = default;

private:
    static Interface& Nobody()
    {
        static Interface nobody;
        return nobody;
    }
    static inline Provider provider = Nobody;
};

}  // namespace game
