#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "engine/tween/Ease.h"

namespace engine {

/// A named animation: what moves when, and events on the way.
struct Clip {
    /// Places, rotation and scale are local.
    enum class Property { X, Y, Rotation, Scale, ScaleX, ScaleY, Alpha, Active };
    struct Key {
        float time, value;
        /// How the value gets here from the key before.
        Ease ease = Ease::InOutSine;
    };
    struct Track {
        /// Path of the child that moves; empty is the object itself.
        std::string child;
        Property property;
        std::vector<Key> keys;
    };
    struct Event {
        float time;
        std::string name;
    };

    float duration = 1;
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Event> events;
    /// The state that follows when it has ended; empty stays at the last frame.
    std::string next;
};

/// Plays clips on its object. Runs on game time unless it is `unscaled`; pictures need not exist.
class Animator : public Component {
public:
    std::map<std::string, Clip> clips;
    /// Played whenever the object comes to life; empty plays nothing.
    std::string first;
    float speed = 1;
    bool unscaled = false;
    /// Gets the names of the events that are passed, in order.
    std::function<void(const std::string&)> onEvent;

    /// From the start, also when it plays already. An unknown name warns once and does nothing.
    void Play(const std::string& clip);
    const std::string& Current() const { return current; }
    bool IsPlaying() const { return playing; }

    void Enabled() override;
    void Update() override;

private:
    /// Runs the events from `from` to before `to`, the clip's last moment included. False when one of them started
    /// something else.
    bool RunEvents(const Clip& clip, float from, float to);
    void Apply(const Clip& clip, float seconds);

    std::string current;
    /// What each track of the current clip moves.
    std::vector<Ref<Object>> moved;
    float time = 0;
    int plays = 0;
    bool playing = false;
};

}  // namespace engine
