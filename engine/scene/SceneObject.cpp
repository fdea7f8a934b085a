/*
 * Keeps a scene's tree consistent while it is rebuilt, switched on and off and taken apart. An
 * object sits in one owning list, its parent's or, at the top, its scene's, so a move takes the
 * pointer from one list to another and then brings up to date what depends on it: scene, placement
 * and activity. Activity is pushed down at each change, while world placements are only marked
 * stale and worked out when asked for. Component hooks run in the middle of these walks and may
 * start others.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Journal.h"
#include "engine/core/Result.h"
#include "engine/scene/World.h"

namespace Engine {
namespace {

std::int32_t lastInstanceNumber = 0;

}  // namespace

SceneObject::SceneObject(Scene& scene, SceneObject* parent, std::string name)
    : scene(&scene),
      parent(parent),
      name(std::move(name)),
      instanceNumber(++lastInstanceNumber) {}

SceneObject::~SceneObject() {
    if (doomed) World::Current().Spare(*this);
}

SceneObject& SceneObject::Root() {
    SceneObject* at = this;
    while (at->parent) at = at->parent;
    return *at;
}

SceneObject& SceneObject::AddChild(std::string childName) {
    SceneObject& child = *children.emplace_back(new SceneObject(*scene, this, std::move(childName)));
    child.RefreshActive();
    return child;
}

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    return parent ? parent->children : scene->objects;
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    const auto self = std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get);
    return static_cast<int>(self - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    ++World::Current().treeChanges;
    auto& siblings = Siblings();
    // An index out of range goes to the nearest end. Each rotation shifts only what lies between:
    // in A B C D, moving A to 2 gives B C A D, and moving D to 1 gives A D B C.
    const int from = SiblingIndex(), to = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    const auto begin = siblings.begin();
    if (from < to) std::rotate(begin + from, begin + from + 1, begin + to + 1);
    if (from > to) std::rotate(begin + to, begin + from, begin + from + 1);
    TellMoved();
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace) {
    if (newParent == parent) return;
    // A loop would leave the objects owning each other, cut off from the scene. It is refused
    // before anything has changed.
    for (const SceneObject* above = newParent; above; above = above->parent) {
        if (above == this) throw std::invalid_argument("'" + name + "' can't go below itself");
    }
    const Vec3 worldPosition = Position();
    const Quaternion worldRotation = Rotation();
    // A copy, not a reference: WorldPlacement returns the cache, which the move makes stale and a
    // later call overwrites.
    const Placement before = WorldPlacement();

    auto& siblings = Siblings();
    const auto self = siblings.begin() + SiblingIndex();
    // Held here, the object outlives the erasure of its slot. The old list has to be looked up
    // before `parent` changes, as Siblings goes by it.
    std::unique_ptr<SceneObject> owned = std::move(*self);
    siblings.erase(self);
    parent = newParent;
    if (newParent && newParent->scene != scene) MoveToScene(*newParent->scene);
    Siblings().push_back(std::move(owned));
    ++World::Current().treeChanges;

    PlaceChanged();
    TellMoved();
    if (keepWorldPlace) {
        const auto length = [](Vec3 axis) { return axis.Length(); };
        const Placement above = parent ? parent->WorldPlacement() : Placement();
        const auto share = [](float whole, float part) { return part == 0 ? whole : whole / part; };
        // Lengths have no sign, so the old local scale lends its own. A world length of 2 below a
        // parent of 4 gives 0.5, or -0.5 if the axis was mirrored; a parent flattened to 0 leaves
        // the world length undivided. This direct write doesn't mark the placement stale, but
        // SetRotation below does.
        scale = {std::copysign(share(length(before.right), length(above.right)), scale.x),
                 std::copysign(share(length(before.up), length(above.up)), scale.y),
                 std::copysign(share(length(before.forward), length(above.forward)), scale.z)};
        SetRotation(worldRotation);
        SetPosition(worldPosition);
    }
    // Last, so that components woken by the move find the object in its final place.
    RefreshActive();
}

void SceneObject::TellMoved() {
    for (std::size_t i = 0; i < components.size(); ++i) components[i]->WhenMovedInTree();
}

void SceneObject::MoveToScene(Scene& newScene) {
    scene = &newScene;
    for (const auto& child : children) child->MoveToScene(newScene);
}

void SceneObject::KeepAcrossScenes() {
    SceneObject& root = Root();
    Scene& kept = World::Current().KeptScene();
    if (root.scene == &kept) return;
    auto& siblings = root.Siblings();
    const auto self = siblings.begin() + root.SiblingIndex();
    kept.objects.push_back(std::move(*self));
    siblings.erase(self);
    root.MoveToScene(kept);
}

SceneObject* SceneObject::Find(std::string_view path) {
    if (path.empty()) return this;
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    const std::string_view rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
    if (first == "..") return parent ? parent->Find(rest) : nullptr;
    for (const auto& child : children) {
        // Siblings may share a name: for "Panel/Title", a first Panel without a Title doesn't end
        // the search, and the next Panel is tried.
        if (child->name != first) continue;
        if (SceneObject* found = child->Find(rest)) return found;
    }
    return nullptr;
}

// --- Being in play

void SceneObject::SetActive(bool active) {
    activeSelf = active;
    RefreshActive();
}

void SceneObject::RefreshActive() {
    const bool active = activeSelf && scene->active && (!parent || parent->activeInTree);
    if (active == activeInTree) return;
    active ? Activate() : Deactivate();
}

// Any hook may change the tree, this object's own state included, so every step looks again.
void SceneObject::Activate() {
    // Set before the hooks, so that one which calls SetActive(false) gets a full Deactivate from
    // within, and both loops here then stop.
    activeInTree = true;
    for (std::size_t i = 0; i < components.size() && activeInTree; ++i) components[i]->Wake();
    for (std::size_t i = 0; i < children.size() && activeInTree; ++i) children[i]->RefreshActive();
}

void SceneObject::Deactivate() {
    activeInTree = false;
    for (std::size_t i = 0; i < components.size() && !activeInTree; ++i) {
        components[i]->LeavePlay();
        components[i]->StopRoutines();
    }
    for (std::size_t i = 0; i < children.size() && !activeInTree; ++i) children[i]->RefreshActive();
}

void SceneObject::Destroy() {
    if (doomed) return;
    doomed = true;
    World::Current().Doom(*this);
}

void SceneObject::TellDestroyed() {
    for (std::size_t i = 0; i < components.size(); ++i) {
        if (components[i]->created) World::Guard(*this, [&] { components[i]->WhenDestroyed(); });
        World::Current().Forget(*components[i]);
    }
    for (std::size_t i = 0; i < children.size(); ++i) children[i]->TellDestroyed();
}

// --- Components

void SceneObject::Adopt(std::unique_ptr<Component> component, const ComponentKind& kind) {
    Component& added = *component;
    // The component learns its object, order and kind before Wake, so its hooks can rely on them.
    // Out of play it isn't woken here; Activate does that later.
    added.object = this;
    added.order = World::Current().NextOrder();
    added.kind = &kind;
    components.push_back(std::move(component));
    if (activeInTree) added.Wake();
}

Component& SceneObject::Add(const ComponentKind& kind) {
    std::unique_ptr<Component> component = kind.make();
    if (!component) throw std::logic_error("This kind of component can't be made from data");
    Component& added = *component;
    Adopt(std::move(component), kind);
    return added;
}

bool SceneObject::CanCall(std::string_view operation, const Argument& argument) const {
    return std::ranges::any_of(components,
                               [&](const auto& at) { return at->kind->canCall(operation, argument); });
}

bool SceneObject::Call(std::string_view operation, const Argument& argument) {
    for (std::size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.kind->call(component, operation, argument)) return true;
    }
    return false;
}

void SceneObject::Remove(Component& component) {
    component.LeavePlay();
    if (component.created) World::Guard(*this, [&] { component.WhenDestroyed(); });
    World::Current().Forget(component);
    // Found by address, since the hooks above may have shifted its index. The component is
    // destroyed here, so the caller's reference ends too.
    std::erase_if(components, [&](const auto& owned) { return owned.get() == &component; });
}

void SceneObject::RenewAllHandles() {
    RenewHandles();
    for (const auto& component : components) component->RenewHandles();
    for (const auto& child : children) child->RenewAllHandles();
}

// --- Its place

void SceneObject::PlaceChanged() {
    // Setting position, rotation and scale in turn walks the tree below once at most: the later
    // two return here unless the placement was asked for in between.
    if (!worldValid) return;
    worldValid = false;
    for (const auto& child : children) child->PlaceChanged();
}

const Placement& SceneObject::WorldPlacement() const {
    if (!worldValid) {
        const Placement local = Placement::From(position, rotation, scale);
        world = parent ? parent->WorldPlacement() * local : local;
        worldValid = true;
    }
    return world;
}

void SceneObject::SetPosition(Vec3 place) {
    // With an unrotated parent at x = 10 and scale 2, the world's x = 16 becomes the local 3.
    SetLocalPosition(parent ? parent->WorldPlacement().Inverse().Point(place) : place);
}

void SceneObject::SetRotation(Quaternion turn) {
    SetLocalRotation(parent ? parent->Rotation().Inverse() * turn : turn);
}

}  // namespace Engine
