#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Event.h"
#include "engine/core/Service.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A loaded scene: its objects at the top of the tree.
struct Scene {
    std::string name;
    std::vector<std::unique_ptr<SceneObject>> objects;
    bool active = true;
};

// Those components that want one kind of call, in order of creation. One that has left play stays until the
// list is next walked, so that coming and going costs little.
class CallList {
public:
    enum Kind { FirstFrames, Frames, FixedSteps, LateInFrames };

    explicit CallList(Kind kind) : kind(kind) {}

    void Add(Component& component);
    void Forget(const Component& component);
    // Takes up what came since the last walk; what comes during one waits for the next.
    void TakeUp();
    void Walk();
    void Clear() { entries.clear(), coming.clear(); }

private:
    struct Entry {
        std::uint64_t order;
        Component* component;
    };
    void Call(Component& component) const;

    Kind kind;
    std::vector<Entry> entries, coming;
};

// A scene on its way in. It is there between two frames, once its activation is allowed.
class SceneLoad {
public:
    // Stops at 0.9 until the activation is allowed; 1 when the scene stands.
    float Progress() const { return done.IsDone() ? 1.0f : ready ? 0.9f : 0.0f; }
    bool IsDone() const { return done.IsDone(); }
    // Promised to other programs.
    void AllowActivation(bool allow = true) { allowed = allow; }
    Task<> Done() const { return done.Task(); }

private:
    friend class World;

    std::string name;
    bool ready = false;
    bool allowed = true;
    Completion<> done;
};

// All scene objects that exist, and the part of the frame that calls their components.
class World : public Service<World> {
public:
    World();
    ~World();

    // A new object at the top of the active scene.
    SceneObject& Create(std::string name);
    // A copy of an object and all below it, with the same fields. Its components are created inside the call.
    SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr, Scene* scene = nullptr);

    // Among active objects: by name, or by path from the top ("/SectionScene/Items").
    SceneObject* Find(std::string_view nameOrPath) const;
    template <class T>
    T* FindOfType() const {
        T* found = nullptr;
        VisitActive([&](const SceneObject& at) { return (found = at.Get<T>()) == nullptr; });
        return found;
    }
    void VisitActive(const std::function<bool(const SceneObject&)>& visit) const;

    // Fills a scene with its objects. Set by whoever knows where scenes are described; an unknown name
    // throws.
    using SceneBuilder = std::function<void(const std::string& name)>;
    void SetSceneBuilder(SceneBuilder builder) { buildScene = std::move(builder); }
    // `name` may be a path: its last part without ending counts.
    std::shared_ptr<SceneLoad> LoadScene(std::string_view name);
    // One that was asked for, and may come, stands in a frame or two.
    bool IsChangingScenes() const;
    const std::string& ActiveSceneName() const { return activeScene->name; }
    // Raised with the new scene's name once it stands in place of the old one.
    Event<const std::string&> activeSceneChanged;

    // Steps of the frame.
    void RunFixedStep();
    void RunUpdate();
    void RunLateUpdate();
    void DestroyDoomed();
    void ChangeScenes();
    // Destroys everything, as at the end of the run.
    void Clear();

    // Grows whenever an object got another parent or another place among its siblings.
    std::uint64_t TreeChanges() const { return treeChanges; }

    // Where templates keep their originals: never in play.
    Scene& StoreScene() { return *store; }
    SceneObject& CreateIn(Scene& scene, std::string name);
    // Moves what lies below a stored object to the top of the active scene, and destroys the object.
    void Release(SceneObject& holder);

    // Runs a callback of an object; if it throws, that is logged with the object's name, and all else goes
    // on.
    template <class Callback>
    static void Guard(const SceneObject& object, Callback&& callback) {
        try {
            callback();
        } catch (...) {
            ReportFailure(object);
        }
    }

private:
    friend class SceneObject;
    friend class Component;
    friend class CallList;

    static void ReportFailure(const SceneObject& object);
    std::uint64_t NextOrder() { return ++lastOrder; }
    void List(Component& component);
    void Forget(const Component& component);
    void Doom(SceneObject& object) { doomed.push_back(&object); }
    void Spare(SceneObject& object) { std::erase(doomed, &object); }
    SceneObject& CopyTree(const SceneObject& original, SceneObject& copy, Copies& copies);
    void DestroyNow(SceneObject& object);
    Scene& KeptScene() { return *kept; }
    void DestroyObjects(Scene& scene);
    void Activate(SceneLoad& load);

    std::uint64_t lastOrder = 0;
    std::uint64_t treeChanges = 0;
    CallList firstFrames{CallList::FirstFrames}, frames{CallList::Frames}, fixedSteps{CallList::FixedSteps},
        lateInFrames{CallList::LateInFrames};

    std::unique_ptr<Scene> store, kept, activeScene;
    std::vector<std::shared_ptr<SceneLoad>> loads;
    SceneBuilder buildScene;
    std::vector<SceneObject*> doomed;
};

}  // namespace Engine
