#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/ComponentKind.h"

namespace Engine {

struct Scene;

// A node of a scene's tree: a name, a place, components, and the objects below it. Its parent owns it; others
// hold handles.
class SceneObject final : public Handled {
public:
    ~SceneObject() override;

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }
    // Different for every object of a run.
    std::int32_t InstanceNumber() const { return instanceNumber; }

    // --- The tree

    SceneObject* Parent() const { return parent; }
    SceneObject& Root();
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
    SceneObject& AddChild(std::string childName);
    // Moves it below another object, or to the top of its scene, behind what is there already.
    void SetParent(SceneObject* newParent, bool keepWorldPlace = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    // "Panel/Title" is the Title below the Panel below this one; ".." goes up. Finds inactive ones too.
    SceneObject* Find(std::string_view path);

    // --- Being in play

    bool IsActiveSelf() const { return activeSelf; }
    // Whether it and all above it are active.
    bool IsActive() const { return activeInTree; }
    // What this sets off has happened when it returns.
    void SetActive(bool active);
    // Goes at the end of the frame, with all below it.
    void Destroy();
    // Survives the change to another scene.
    void KeepAcrossScenes();

    // --- Components

    template <class T, class... Args>
    T& Add(Args&&... args) {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        T& added = *component;
        Adopt(std::move(component), KindOf<T>());
        return added;
    }
    Component& Add(const ComponentKind& kind);
    void Remove(Component& component);
    // Calls an operation by name on the first component that lists it for data and takes the argument; false
    // when none does.
    bool Call(std::string_view operation, const Argument& argument = {});
    bool CanCall(std::string_view operation, const Argument& argument = {}) const;

    template <class T>
    T* Get() const {
        for (const auto& component : components) {
            if (T* found = CastTo<T>(*component)) return found;
        }
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    // On this object, then below it in order.
    template <class T>
    T* GetInChildren(bool inactiveToo = false) const {
        T* first = nullptr;
        Visit(inactiveToo, [&](const SceneObject& at) { return (first = at.Get<T>()) == nullptr; });
        return first;
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool inactiveToo = false) const {
        std::vector<T*> found;
        Visit(inactiveToo, [&](const SceneObject& at) {
            for (const auto& component : at.components) {
                if (T* match = CastTo<T>(*component)) found.push_back(match);
            }
            return true;
        });
        return found;
    }
    // On this object, then above it.
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* at = this; at; at = at->parent) {
            if (T* found = at->Get<T>()) return found;
        }
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // --- Its place, among its siblings and in the world

    Vec3 LocalPosition() const { return position; }
    void SetLocalPosition(Vec3 place) { position = place, PlaceChanged(); }
    Quaternion LocalRotation() const { return rotation; }
    void SetLocalRotation(Quaternion turn) { rotation = turn, PlaceChanged(); }
    Vec3 LocalEulerAngles() const { return rotation.ToEuler(); }
    void SetLocalEulerAngles(Vec3 degrees) { SetLocalRotation(Quaternion::FromEuler(degrees)); }
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 size) { scale = size, PlaceChanged(); }

    Vec3 Position() const { return parent ? WorldPlacement().origin : position; }
    void SetPosition(Vec3 place);
    Quaternion Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }
    void SetRotation(Quaternion turn);
    Vec3 EulerAngles() const { return Rotation().ToEuler(); }
    void SetEulerAngles(Vec3 degrees) { SetRotation(Quaternion::FromEuler(degrees)); }

    // Where its own points lie in the world.
    const Placement& WorldPlacement() const;

    // Ends every handle to it, its components and all below: it went back to a pool and comes out as another.
    void RenewAllHandles();

    // Walks this object and those below it in order, until `visit` answers false.
    template <class VisitObject>
    bool Visit(bool inactiveToo, VisitObject&& visit) const {
        if (!inactiveToo && !activeInTree) return true;
        if (!visit(*this)) return false;
        for (const auto& child : children) {
            if (!child->Visit(inactiveToo, visit)) return false;
        }
        return true;
    }

private:
    friend class World;
    friend class Component;

    SceneObject(Scene& scene, SceneObject* parent, std::string name);
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    void Adopt(std::unique_ptr<Component> component, const ComponentKind& kind);
    void PlaceChanged();
    void RefreshActive();
    void Activate();
    void Deactivate();
    void TellDestroyed();
    void TellMoved();
    void MoveToScene(Scene& newScene);

    Scene* scene;
    SceneObject* parent;
    std::string name;
    std::int32_t instanceNumber;
    bool activeSelf = true;
    bool activeInTree = false;
    bool doomed = false;

    Vec3 position;
    Quaternion rotation;
    Vec3 scale{1, 1, 1};
    mutable Placement world;
    // A valid placement implies valid ones all the way up, so a change spreads only down to the first
    // invalid.
    mutable bool worldValid = false;

    std::vector<std::unique_ptr<Component>> components;
    std::vector<std::unique_ptr<SceneObject>> children;
};

template <class T>
T* Component::Get() const {
    return object->Get<T>();
}

}  // namespace Engine
