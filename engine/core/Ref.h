#pragma once
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace engine {

/// Thrown when something that no longer exists is used through a `Ref`.
struct Gone : std::runtime_error {
    using runtime_error::runtime_error;
};

class Managed;

/// What all `Ref`s to one object share. It outlives the object.
struct RefLink {
    Managed* target;  // null once it has ended
    int refs;
};

/// What objects and components have in common: they can end while others still remember them.
class Managed {
public:
    Managed(const Managed&) = delete;
    Managed& operator=(const Managed&) = delete;

    /// False from the end of the frame in which it was destroyed.
    bool IsAlive() const { return alive; }
    /// Changes each time a pool hands the object out again.
    unsigned Life() const { return life; }
    /// Changes when everything that it does is ended: tweens begun before that leave it alone.
    unsigned Activity() const { return activity; }

    void Keep() { ++keeps; }
    void Release()
    {
        if (--keeps == 0) delete this;
    }

    /// The caller takes one of the link's references.
    RefLink* TakeLink()
    {
        if (!link) link = new RefLink{alive ? this : nullptr, 1};
        ++link->refs;
        return link;
    }
    static void DropLink(RefLink* link)
    {
        if (link && --link->refs == 0) delete link;
    }

protected:
    Managed() = default;
    virtual ~Managed()
    {
        if (link) link->target = nullptr;
        DropLink(link);
    }
    /// Nobody finds it through a `Ref` any more.
    void EndLife()
    {
        alive = false;
        if (link) link->target = nullptr;
    }

    bool alive = true;
    unsigned life = 0, activity = 0;

private:
    int keeps = 0;
    RefLink* link = nullptr;
};

/// Keeps a removed object's own fields readable. What it would ask of the engine does nothing any more. The class may
/// be incomplete where it is only kept.
template <class T>
class Kept {
public:
    Kept() = default;
    Kept(std::nullptr_t) {}
    Kept(T* kept) : target(kept)
    {
        if (target) target->Keep();
    }
    Kept(T& kept) : Kept(&kept) {}
    Kept(const Kept& other) : target(other.target)
    {
        if (target) target->Keep();
    }
    Kept(Kept&& other) noexcept : target(std::exchange(other.target, nullptr)) {}
    Kept& operator=(Kept other) noexcept
    {
        std::swap(target, other.target);
        return *this;
    }
    ~Kept()
    {
        if (target) target->Release();
    }

    T* Get() const { return static_cast<T*>(target); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return target; }
    bool IsAlive() const { return target && target->IsAlive(); }

private:
    Managed* target = nullptr;
};

/// How an object or component is remembered beyond the current call: null once it is gone, and using it then throws
/// `Gone`. It follows an object through its pool, and does not keep its memory: two that remember each other both go.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : link(target ? target->TakeLink() : nullptr) {}
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : link(other.link)
    {
        if (link) ++link->refs;
    }
    Ref(Ref&& other) noexcept : link(std::exchange(other.link, nullptr)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : Ref(other.Get())
    {
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(link, other.link);
        return *this;
    }
    ~Ref() { Managed::DropLink(link); }

    /// Null when the target is gone.
    T* Get() const { return link ? static_cast<T*>(link->target) : nullptr; }
    T* operator->() const
    {
        if (T* target = Get()) return target;
        throw Gone(link ? "used after it was destroyed" : "nothing is referred to");
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return link && link->target; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

private:
    RefLink* link = nullptr;
};

/// A `Ref` that is null as well once a pool has handed the object out again.
template <class T>
class LifeRef {
public:
    LifeRef() = default;
    LifeRef(std::nullptr_t) {}
    LifeRef(T* target) : target(target), life(target ? target->Life() : 0) {}
    LifeRef(T& target) : LifeRef(&target) {}

    T* Get() const
    {
        T* current = target.Get();
        return current && current->Life() == life ? current : nullptr;
    }
    T* operator->() const
    {
        if (T* current = Get()) return current;
        throw Gone("used after its life had ended");
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get(); }
    bool operator==(const LifeRef& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

private:
    Ref<T> target;
    unsigned life = 0;
};

}  // namespace engine
