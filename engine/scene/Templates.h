#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Journal.h"
#include "engine/data/DataReader.h"
#include "engine/scene/World.h"

namespace Engine {

// The components that data may name, by their class's name.
class ComponentTypes : public Service<ComponentTypes> {
public:
    struct Type {
        const ComponentKind* kind;
        void (*read)(const Json& json, Component& component, References& references);
    };

    template <class T>
    void Add() {
        types[std::string(Detail::SpelledType<T>())] = {
            &KindOf<T>(), [](const Json& json, Component& component, References& references) {
                const DataReader reader(DataReader::UnknownMembers::Refused, &references);
                if constexpr (HasFields<T>) {
                    reader.Read(json, static_cast<T&>(component));
                } else {
                    reader.ReadNothing(json);
                }
            }};
    }
    template <class... T>
    void AddAll() {
        (Add<T>(), ...);
    }

    const Type* Find(std::string_view name) const;
    std::string NameOf(const ComponentKind& kind) const;

private:
    std::map<std::string, Type, std::less<>> types;
};

// Objects described in data, to be copied into the game: "templates/NAME.json". A node looks like this:
//
//     {
//         "name": "PlayButton", "template": "kit/Button",
//         "Rect": { "position": [0, 120] },
//         "Button": { "onClick": "..:Play" },
//         "children": [ { "name": "Label", "Label": { "text": "Play" } } ]
//     }
//
// Keys with a capital are components and their fields. With "template" the node starts as a copy of another
// one, and what follows changes that copy. A child with "part" instead of "name" changes the copy's child of
// that name. Besides these a node has "active", "position", "rotation" and "scale".
class Templates : public Service<Templates> {
public:
    // The original, which is never in play. Its fields may be read and set; copies take them over. Where the
    // data is missing or broken, the fault is logged and a stand-in is given.
    SceneObject& Get(const std::string& name);
    SceneObject& Make(const std::string& name, SceneObject* parent = nullptr) {
        return World::Current().Copy(Get(name), parent);
    }
    // Takes an object made in code as the original of that name.
    void Put(const std::string& name, SceneObject& original) { originals[name] = original; }
    // Takes the original out of memory until it is asked for again.
    void Forget(const std::string& name);
    // Fills the active scene from "scenes/NAME.json", a list of nodes.
    void BuildScene(const std::string& name);

    // What is wrong with a template or scene, or nothing. Tests ask this of every file. A template that
    // others begin with may leave it to them what its fields point at.
    std::string Check(const std::string& file, bool isBeginning = false);

private:
    class Build;

    SceneObject& Load(const std::string& name);
    // An object in the store with the scene's objects below it.
    SceneObject& ReadScene(const std::string& file);

    std::map<std::string, Handle<SceneObject>> originals;
    std::vector<std::string> underWay;
};

// A field that names a template whose top object has a component T: a dialog to open, a piece to copy.
template <class T>
class Template {
public:
    Template() = default;
    Template(std::string name) : name(std::move(name)) {}

    const std::string& Name() const { return name; }
    explicit operator bool() const { return !name.empty(); }

    // The original's component.
    T& operator*() const {
        SceneObject& original = Templates::Current().Get(name);
        if (T* component = original.template Get<T>()) return *component;
        LogError("Template '" + name + "' lacks a " + std::string(Detail::SpelledType<T>()));
        return original.template Add<T>();
    }
    T* operator->() const { return &**this; }
    T& Make(SceneObject* parent = nullptr) const {
        return *World::Current().Copy((**this).Object(), parent).template Get<T>();
    }

    friend bool operator==(const Template&, const Template&) = default;

private:
    std::string name;
};

template <class T>
inline constexpr bool pointsElsewhere<Template<T>> = true;

template <class T>
void ReadFrom(const Json& json, Template<T>& value) {
    value = Template<T>(ReadAs<std::string>(json));
}

}  // namespace Engine
