/*
 * Keeps the tree of scene objects and drives each frame over it. List puts components on up to
 * four call lists; RunUpdate takes up the newcomers and walks first frames and then frames, while
 * fixed steps and late updates walk their own lists. Objects live in the active scene, in a kept
 * one that a scene change leaves alone, or in a store that searches don't visit. A scene asked for
 * with LoadScene is put in place by a later ChangeScenes.
 */
#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {

// --- Who is called in a frame

void CallList::Add(Component& component) {
    if (component.listed[kind]) return;
    component.listed[kind] = true;
    coming.push_back({component.order, &component});
}

// In entries the component's place is only emptied, because a walk may be under way and counts by
// index. Walks don't read coming, so there it can be erased.
void CallList::Forget(const Component& component) {
    if (!component.listed[kind]) return;
    const auto place = std::ranges::lower_bound(entries, component.order, {}, &Entry::order);
    if (place != entries.end() && place->component == &component) place->component = nullptr;
    std::erase_if(coming, [&](const Entry& entry) { return entry.component == &component; });
}

// Drops what was forgotten, left play or already had its first frame, then merges the newcomers
// in. Clearing the flag of those dropped is what lets Add list them again later.
void CallList::TakeUp() {
    std::erase_if(entries, [this](const Entry& entry) {
        if (!entry.component) return true;
        const bool stays =
            entry.component->inPlay && !(kind == FirstFrames && entry.component->hadFirstFrame);
        entry.component->listed[kind] = stays;
        return !stays;
    });
    if (coming.empty()) return;
    const auto middle = static_cast<std::ptrdiff_t>(entries.size());
    // Forget searches entries by order, so they must stay sorted. With entries 2, 5, 9 and
    // newcomers 7, 3 the sort gives 3, 7 and the merge 2, 3, 5, 7, 9.
    std::ranges::sort(coming, {}, &Entry::order);
    entries.insert(entries.end(), coming.begin(), coming.end());
    coming.clear();
    std::ranges::inplace_merge(entries, entries.begin() + middle, {}, &Entry::order);
}

void CallList::Walk() {
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Component* component = entries[i].component;
        if (!component || !component->inPlay) continue;
        const bool waitsForFirstFrame = component->kind->firstFrame && !component->hadFirstFrame;
        // The list of first frames serves only those still waiting for one, the other lists only
        // those that aren't. So no fixed step comes before a first frame that is due.
        if (waitsForFirstFrame != (kind == FirstFrames)) continue;
        try {
            Call(*component);
        } catch (...) {
            World::ReportFailure(component->Object());
        }
    }
}

void CallList::Call(Component& component) const {
    switch (kind) {
        // Marked before the call, so that a FirstFrame that throws isn't tried again in the next
        // frame.
        case FirstFrames: component.hadFirstFrame = true; return component.FirstFrame();
        case Frames: return component.EveryFrame();
        case FixedSteps: return component.EveryFixedStep();
        case LateInFrames: return component.LateInFrame();
    }
}

void World::List(Component& component) {
    const ComponentKind& kind = component.Kind();
    if (kind.firstFrame && !component.hadFirstFrame) firstFrames.Add(component);
    if (kind.everyFrame) frames.Add(component);
    if (kind.everyFixedStep) fixedSteps.Add(component);
    if (kind.lateInFrame) lateInFrames.Add(component);
}

void World::Forget(const Component& component) {
    for (CallList* list : {&firstFrames, &frames, &fixedSteps, &lateInFrames}) list->Forget(component);
}

// Takes nothing up itself, so a component listed since the last RunUpdate gets no fixed step until
// after the next one.
void World::RunFixedStep() { fixedSteps.Walk(); }

void World::RunUpdate() {
    // All are taken up here, so that nothing gets its later calls of a frame before it had the first.
    for (CallList* list : {&firstFrames, &frames, &fixedSteps, &lateInFrames}) list->TakeUp();
    firstFrames.Walk();
    frames.Walk();
}

void World::RunLateUpdate() { lateInFrames.Walk(); }

void World::ReportFailure(const SceneObject& object) {
    LogError("'" + object.Name() + "' failed: " + Describe(CaughtException()));
}

// --- Objects

World::World()
    : store(std::make_unique<Scene>()),
      kept(std::make_unique<Scene>()),
      activeScene(std::make_unique<Scene>()) {
    store->name = "Store";
    store->active = false;
    kept->name = "Kept";
}

// Done while all members still stand: doomed is declared after the scenes and would be gone before
// their objects.
World::~World() { Clear(); }

SceneObject& World::Create(std::string name) { return CreateIn(*activeScene, std::move(name)); }

SceneObject& World::CreateIn(Scene& scene, std::string name) {
    SceneObject& object = *scene.objects.emplace_back(new SceneObject(scene, nullptr, std::move(name)));
    object.RefreshActive();
    return object;
}

// A parent decides the scene, then into, then the active scene. The copy hangs in owned until it
// is complete, so if CopyTree throws, the half-made tree vanishes without having been part of a
// scene.
SceneObject& World::Copy(const SceneObject& original, SceneObject* parent, Scene* into) {
    Scene& scene = parent ? *parent->scene : into ? *into : *activeScene;
    std::unique_ptr<SceneObject> owned(new SceneObject(scene, parent, original.name));
    Copies copies;
    SceneObject& copy = CopyTree(original, *owned, copies);
    (parent ? parent->children : scene.objects).push_back(std::move(owned));
    // Only now is anything created, so that each finds the others with their fields set.
    copy.Visit(true, [&](const SceneObject& at) {
        // Turns references within the original to their counterparts in the copy. This waits until
        // the whole tree is copied, because a field may point at an object that comes later.
        for (const auto& component : at.components) component->kind->redirect(*component, copies);
        return true;
    });
    copy.RefreshActive();
    return copy;
}

SceneObject& World::CopyTree(const SceneObject& original, SceneObject& copy, Copies& copies) {
    copies.Add(original, copy);
    copy.activeSelf = original.activeSelf;
    copy.position = original.position;
    copy.rotation = original.rotation;
    copy.scale = original.scale;
    for (const auto& component : original.components) {
        std::unique_ptr<Component> made = component->kind->make();
        if (!made) throw std::logic_error("A component of '" + original.name + "' can't be copied");
        component->kind->copyFields(*component, *made);
        made->enabled = component->enabled;
        copies.Add(*component, *made);
        copy.Adopt(std::move(made), *component->kind);
    }
    for (const auto& child : original.children) {
        std::unique_ptr<SceneObject> below(new SceneObject(*copy.scene, &copy, child->name));
        CopyTree(*child, *below, copies);
        copy.children.push_back(std::move(below));
    }
    return copy;
}

void World::Release(SceneObject& holder) {
    std::vector<std::unique_ptr<SceneObject>> released = std::move(holder.children);
    holder.children.clear();
    std::vector<Handle<SceneObject>> coming;
    for (auto& object : released) {
        object->parent = nullptr;
        object->MoveToScene(*activeScene);
        object->PlaceChanged();
        coming.emplace_back(*object);
        activeScene->objects.push_back(std::move(object));
    }
    // All stand before any of them is created. One may leave the scene then, to stay when it goes.
    for (const Handle<SceneObject>& object : coming) {
        if (object) object->RefreshActive();
    }
    DestroyNow(holder);
}

// The path "/SectionScene/Items" splits into the top "SectionScene" and the rest "Items". Top
// objects may share a name, so the search goes on when one of them has no active object there. A
// plain name gives the first match, the active scene coming before the kept one.
SceneObject* World::Find(std::string_view nameOrPath) const {
    SceneObject* found = nullptr;
    if (nameOrPath.starts_with('/')) {
        nameOrPath.remove_prefix(1);
        const std::size_t slash = nameOrPath.find('/');
        const std::string_view top = nameOrPath.substr(0, slash);
        const std::string_view rest =
            slash == nameOrPath.npos ? std::string_view() : nameOrPath.substr(slash + 1);
        for (const Scene* scene : {activeScene.get(), kept.get()}) {
            for (const auto& object : scene->objects) {
                if (object->Name() != top || !object->IsActive()) continue;
                found = object->Find(rest);
                if (found && found->IsActive()) return found;
            }
        }
        return nullptr;
    }
    VisitActive([&](const SceneObject& at) {
        if (at.Name() == nameOrPath) found = const_cast<SceneObject*>(&at);
        return found == nullptr;
    });
    return found;
}

void World::VisitActive(const std::function<bool(const SceneObject&)>& visit) const {
    const auto visitScene = [&](const Scene& scene) {
        return std::ranges::all_of(scene.objects,
                                   [&](const auto& object) { return object->Visit(false, visit); });
    };
    if (visitScene(*activeScene)) visitScene(*kept);
}

// The object is switched off and told while it still has its place in the tree. The reference is
// dead when this returns.
void World::DestroyNow(SceneObject& object) {
    object.SetActive(false);
    object.TellDestroyed();
    auto& siblings = object.Siblings();
    const auto self = siblings.begin() + object.SiblingIndex();
    // Taken out first: destructors may look at the tree.
    const std::unique_ptr<SceneObject> owned = std::move(*self);
    siblings.erase(self);
}

void World::DestroyDoomed() {
    // What a dying object dooms goes with it, in the same frame.
    while (!doomed.empty()) DestroyNow(*doomed.front());
}

void World::DestroyObjects(Scene& scene) {
    while (!scene.objects.empty()) DestroyNow(*scene.objects.back());
}

// Loads go first, so that none of them can bring in a scene afterwards. The store goes last, so
// originals outlive the objects in play.
void World::Clear() {
    loads.clear();
    DestroyObjects(*activeScene);
    DestroyObjects(*kept);
    DestroyObjects(*store);
}

// --- Scenes

std::shared_ptr<SceneLoad> World::LoadScene(std::string_view name) {
    // "scenes/Park.json" becomes "Park.json" here and "Park" in the next line, which cuts at the
    // first dot, not the last.
    if (const std::size_t slash = name.rfind('/'); slash != name.npos) name.remove_prefix(slash + 1);
    name = name.substr(0, name.find('.'));
    auto load = std::make_shared<SceneLoad>();
    load->name = name;
    loads.push_back(load);
    return load;
}

bool World::IsChangingScenes() const {
    return std::ranges::any_of(loads, [](const auto& load) { return load->allowed; });
}

// The first call after LoadScene only sets ready. The second activates the load if that is
// allowed; otherwise each later call looks again.
void World::ChangeScenes() {
    // A copy, since loads shrinks on the way and building a scene may ask for another, which then
    // waits for the next call.
    const std::vector<std::shared_ptr<SceneLoad>> asked = loads;
    for (const auto& load : asked) {
        // One frame passes before a scene can be there, as its askers count on.
        if (!std::exchange(load->ready, true) || !load->allowed) continue;
        std::erase(loads, load);
        Activate(*load);
    }
}

// The old scene is emptied before the new one is built, so their objects never stand side by side.
// When building fails, the new scene stays with what was built so far, and activeSceneChanged is
// raised all the same.
void World::Activate(SceneLoad& load) {
    DestroyObjects(*activeScene);
    const std::unique_ptr<Scene> leaving = std::exchange(activeScene, std::make_unique<Scene>());
    activeScene->name = load.name;
    try {
        if (!buildScene) throw std::runtime_error("Nobody knows how to build scenes");
        buildScene(load.name);
    } catch (...) {
        const Exception failure = CaughtException();
        LogError("Scene '" + load.name + "' can't be loaded: " + Describe(failure));
        load.done.TryFail(std::runtime_error(Describe(failure)));
    }
    load.done.TrySet();
    activeSceneChanged(load.name);
}

}  // namespace Engine
