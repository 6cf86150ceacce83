#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Object.h"

namespace engine {

/// A kind of object: a builder with a name. Its address is its identity, by which pools know their copies. Copies are
/// always made by the builder, never from another copy.
class Template {
public:
    using Builder = std::function<void(Object&)>;

    /// The builder gets an empty object, adds components and children and sets their fields; created hooks run after
    /// it.
    Template(std::string name, Builder build) : name(std::move(name)), build(std::move(build)) {}
    Template(const Template&) = delete;
    Template& operator=(const Template&) = delete;

    const std::string& Name() const { return name; }

    Object& Instantiate(Object* parent = nullptr, Vec3 localPosition = {}, bool active = true) const;
    /// The component of that class on the new object; throws if the builder adds none.
    template <class T>
    T& Instantiate(Object* parent = nullptr, Vec3 localPosition = {}) const
    {
        if (T* component = Instantiate(parent, localPosition).template Get<T>()) return *component;
        throw std::logic_error("template " + name + " lacks the component asked for");
    }

private:
    std::string name;
    Builder build;
};

}  // namespace engine
