#pragma once

namespace engine {

/// Something covers the game, such as an advert, or the loading screen a scene that can't be seen yet. As long as one
/// of these lives, game time stands still, and the game sees neither touches nor the back key: `Input::GetCoverTouch`
/// and `Input::CoverBackPressed` do.
class Interlude {
public:
    Interlude() { ++count; }
    ~Interlude() { --count; }
    Interlude(const Interlude&) = delete;
    Interlude& operator=(const Interlude&) = delete;

    static bool IsOn() { return count > 0; }

private:
    static inline int count = 0;
};

}  // namespace engine
