#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Drifts across the view, again and again.
class Drifting : public Component {
public:
    /// Units a second, to the right when positive.
    float speed = 0.2f;
    float halfWidth = 2;
    void Update() override;
};

/// What moves on a land: clouds in its sky, the nearer ones larger and faster, what turns and waves, two
/// visitors beside the level button, and what is in the air there.
class Scenery : public Component {
public:
    static Scenery& Add(Object& page, Object& sky, Object& ground);
    /// Behind a board: the sky and the air alone.
    static void AddBehindBoard(Object& sky, int episode);
    /// Whether the pictures of a land are there. They are read from the first question on.
    static bool IsReady(int episode);
    /// Goes to the land of an episode, 0 for that of the champions league.
    void Visit(int episode);
    /// An icon beside the level button takes a visitor's place: he stands further back. Those above would cover him: he
    /// leaves. From the left.
    void MakeRoom(std::size_t visitor, bool isPlaceTaken, bool isCovered);

private:
    std::vector<Ref<SpriteRenderer>> clouds;
    std::vector<Ref<class Visitor>> visitors;
    Ref<Object> land, movers, air;
};

/// Swings gently around its own place.
void Sway(Object& hanging);

}  // namespace game
