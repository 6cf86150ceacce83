#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Signal.h"
#include "engine/core/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

class SortingGroup;

/// Something in the scene: a name, a place, children and components.
class Object final : public Managed {
public:
    /// An empty active object, at the root of the scene or below a parent.
    static Object& Create(std::string name, Object* parent = nullptr);

    const std::string& Name() const { return name; }
    void SetName(std::string text) { name = std::move(text); }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string text) { tag = std::move(text); }

    Object* Parent() const { return parent; }
    /// Null is the root of the scene. The object stays where it is on the screen unless told to keep its local place.
    void SetParent(Object* newParent, bool keepWorldPlace = true);
    const std::vector<Object*>& Children() const { return children; }
    /// Below this object, by a path of names ("Panel/Buttons/Close") or a single name at any depth; null if absent.
    Object* FindChild(std::string_view path) const;

    // Where it is. Rotation is in degrees, counter-clockwise; depth (z) only orders drawing: smaller is nearer.
    Vec3 LocalPosition() const { return localPosition; }
    float LocalRotation() const { return localRotation; }
    Vec3 LocalScale() const { return localScale; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(float degrees);
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    float Rotation() const;
    void SetRotation(float degrees);
    /// The scale with that of all parents.
    Vec3 WorldScale() const;
    const Matrix& ToWorld() const;
    Vec3 WorldPoint(Vec3 local) const { return ToWorld().Apply(local); }
    Vec3 LocalPoint(Vec3 world) const;

    bool IsActiveSelf() const { return activeSelf; }
    /// Active together with all its parents.
    bool IsActive() const { return active; }
    void SetActive(bool on);

    /// Outside a builder the created hook has run when this returns; the arguments go to the constructor.
    template <class T, class... Args>
    T& Add(Args&&... args)
    {
        T* component = new T(std::forward<Args>(args)...);
        Attach(*component, HooksOf<T>(), T::LateOrder);
        return *component;
    }
    /// The first component of that class or interface; null if there is none.
    template <class T>
    T* Get() const
    {
        for (Component* component : components)
            if (T* found = dynamic_cast<T*>(component)) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    const std::vector<Component*>& Components() const { return components; }
    /// Of this object and everything below it, parents first, inactive ones included.
    template <class T>
    std::vector<T*> GetAll() const
    {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    /// Of this object or the nearest parent that has one.
    template <class T>
    T* GetInParents() const
    {
        for (const Object* at = this; at; at = at->parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }

    /// Takes effect at the end of the frame, with everything that is below it then.
    void Destroy();
    /// For the few who cannot wait.
    void DestroyNow();
    bool IsDoomed() const { return doomed; }
    /// Survives scene loads, with everything below it. Moves it to the root.
    void KeepAcrossScenes();

    /// Ends all routines, tweens and sequences that belong to this object, its components and all below it, or that
    /// change them. Called by pools when they take the object back.
    void EndActivity();
    /// Called by pools when they hand the object out again: whoever remembered its last life sees it gone.
    void BeginNewLife();
    /// An `EndActivity`, of whichever object: what it did has gone.
    static inline Signal<> activityEnded;

private:
    friend class World;
    friend class Component;
    friend class SortingGroup;
    explicit Object(std::string name) : name(std::move(name)) {}
    ~Object() override;

    void Attach(Component& component, unsigned char hooks, int lateOrder);
    void MarkMoved();
    void ForgetSortingGroup();
    void CountActivity();
    template <class T>
    void Collect(std::vector<T*>& found) const
    {
        for (Component* component : components)
            if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
        for (Object* child : children)
            child->Collect(found);
    }

    // What is read for every drawn thing in every frame comes first, to lie together in memory.
    mutable bool moved = true;
    bool activeSelf = true, active = false, doomed = false, kept = false;
    bool dying = false;  // its destroyed hooks run: nothing below it can leave any more
    mutable bool sortingGroupKnown = false;
    float localRotation = 0;
    Object* parent = nullptr;
    mutable Matrix toWorld;
    Vec3 localPosition, localScale = One;
    /// The nearest one on this object or above it, once it is known.
    mutable SortingGroup* sortingGroup = nullptr;
    std::vector<Object*> children;
    std::vector<Component*> components;
    std::string name, tag;
};

}  // namespace engine
