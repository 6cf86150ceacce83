#pragma once
namespace game {

enum class Scenes { None = 0, LevelLoader = 1, GamePlay = 2, Map = 3, Start = 4, Empty = 5 };

/// What the loading screen shows.
enum class LoadingType {
    None = 0,
    Initial,
    Default,
    /// The spinning car.
    Loading,
    Rocket,
    Bomb,
    Discoball,
    DoubleBomb,
    DoubleRocket,
    RocketBomb,
    /// A character, chosen by the level that was played.
    ToMap,
    /// The spinning car on pink.
    FacebookLoading,
    Pemko,
    Rudno,
    Tazlo,
    RandomRocket
};

}  // namespace game
