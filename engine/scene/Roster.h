#pragma once
#include <vector>

namespace engine {

/// The running components of a kind. Each enters in its `Enabled` and leaves in its `Disabled` hook, and keeps its index
/// in `rosterPlace` (-1 outside).
template <class T>
class Roster {
public:
    static std::vector<T*>& All()
    {
        static auto* all = new std::vector<T*>;  // never destroyed: components may outlive static objects
        return *all;
    }
    static void Enter(T& member)
    {
        if (member.rosterPlace >= 0) return;
        member.rosterPlace = int(All().size());
        All().push_back(&member);
    }
    static void Leave(T& member)
    {
        if (member.rosterPlace < 0) return;
        T* last = All().back();
        All()[last->rosterPlace = member.rosterPlace] = last;
        All().pop_back();
        member.rosterPlace = -1;
    }
    /// Puts `member` at an index; the caller fills every index.
    static void SetPlace(T& member, int place) { All()[member.rosterPlace = place] = &member; }
};

}  // namespace engine
