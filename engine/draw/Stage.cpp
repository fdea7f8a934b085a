/*
 * Keeps the enabled drawables in a list and draws them from the lowest to the topmost as the main
 * camera sees them. Enabling or disabling one only changes the list and marks it stale. The next
 * Stage::Draw has Arrange give each drawable to its nearest willing group or to the stage's own
 * order, and DrawOrder sorts just before it calls them. Groups draw what they hold from their own
 * Draw, so nested groups work by recursion.
 */
#include "engine/draw/Stage.h"

#include <algorithm>
#include <bit>
#include <unordered_map>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"

namespace Engine {
namespace {

// From where the camera stands to the screen, whose middle it looks at.
Placement Lens(float height) {
    const Screen& screen = Screen::Current();
    // Half the height gives twice the pixels to a world unit.
    const float pixels = Screen::reference.y / height * screen.Scale();
    return {{pixels, 0, 0}, {0, pixels, 0}, {0, 0, pixels}, screen.Size() / 2};
}

// Unsigned numbers in the same order as the signed ones and the fractions that they stand for.
std::uint32_t Sortable(int number) { return static_cast<std::uint32_t>(number) ^ 0x80000000u; }
std::uint32_t Sortable(float number) {
    // Adding 0 turns -0 into +0, so that both get the same number. Negative numbers have all their
    // bits flipped, since their bits grow with their size: -1 becomes 0x407FFFFF, 0 becomes
    // 0x80000000 and 1 becomes 0xBF800000.
    const std::uint32_t bits = std::bit_cast<std::uint32_t>(number + 0.0f);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

}  // namespace

void Drawable::WhenEnabled() { Stage::Current().Add(*this); }
void Drawable::WhenDisabled() { Stage::Current().Remove(*this); }

// --- The order

void DrawOrder::Sort() {
    bool isSorted = true;
    const Entry* before = nullptr;
    const auto comesFirst = [](const Entry& a, const Entry& b) {
        return a.rank != b.rank ? a.rank < b.rank : a.nearness < b.nearness;
    };
    for (Entry& entry : entries) {
        const Drawable& drawable = *entry.drawable;
        entry.rank = std::uint64_t(Sortable(drawable.layer)) << 32 | Sortable(drawable.order);
        // Cameras look along z.
        const float distance = drawable.Object().WorldPlacement().origin.z;
        // Inverted, so that a larger z comes first and ends up underneath. The arrival breaks
        // ties, which an unstable sort would otherwise settle by chance.
        entry.nearness = std::uint64_t(~Sortable(distance)) << 32 | drawable.arrival;
        isSorted &= !before || !comesFirst(entry, *before);
        before = &entry;
    }
    // Most frames change nothing here.
    if (!isSorted) std::ranges::sort(entries, comesFirst);
}

void SortingGroup::WhenEnabled() {
    Drawable::WhenEnabled();
    ++Stage::Current().groups;
}

void SortingGroup::WhenDisabled() {
    Drawable::WhenDisabled();
    --Stage::Current().groups;
    held.Clear();
}

void SortingGroup::Draw(DrawList& list) const {
    held.ForEach(
        [&](const Drawable& drawable) { World::Guard(drawable.Object(), [&] { drawable.Draw(list); }); });
}

// --- The camera

Camera* Camera::Main() {
    const Stage& stage = Stage::Current();
    // The one enabled longest ago; when it is disabled, the next takes over.
    return stage.cameras.empty() ? nullptr : stage.cameras.front();
}

Placement Camera::MainView() {
    const Camera* camera = Main();
    return camera ? camera->WorldToScreen() : Lens(Camera().height);
}

void Camera::WhenEnabled() { Stage::Current().cameras.push_back(this); }
void Camera::WhenDisabled() { std::erase(Stage::Current().cameras, this); }

Placement Camera::WorldToScreen() const {
    // The object's scale is left out, so it doesn't change how much is seen.
    return Lens(height) * Placement::From(Object().Position(), Object().Rotation(), {1, 1, 1}).Inverse();
}

Vec2 Camera::ScreenToWorld(Vec2 pixel) const { return WorldToScreen().Inverse().Point(pixel).Flat(); }

// --- The stage

void Stage::Add(Drawable& drawable) {
    // Kept when it is disabled, so that it comes back to its old rank among equals.
    if (!drawable.arrival) drawable.arrival = ++arrivals;
    drawable.place = static_cast<std::uint32_t>(drawables.size());
    drawables.push_back(&drawable);
    isStale = true;
}

void Stage::Remove(Drawable& drawable) {
    Drawable* last = drawables.back();
    // The last one fills the gap, so only its place changes: A, B, C without A becomes C, B.
    drawables[drawable.place] = last;
    last->place = drawable.place;
    drawables.pop_back();
    isStale = true;
}

// Gives every drawable to the nearest group above it.
void Stage::Arrange() {
    const std::uint64_t tree = World::Current().TreeChanges();
    // Without groups the tree doesn't matter, as everything goes into the one order.
    if (!isStale && (groups == 0 || tree == arrangedTree)) return;
    isStale = false;
    arrangedTree = tree;
    order.Clear();
    if (groups == 0) {
        for (Drawable* drawable : drawables) order.Add(*drawable);
        return;
    }
    std::unordered_map<const SceneObject*, SortingGroup*> groupOf;
    // All groups must be known first, as a drawable may stand before its group in the list.
    for (Drawable* drawable : drawables) {
        if (auto* group = dynamic_cast<SortingGroup*>(drawable)) {
            group->held.Clear();
            groupOf[&group->Object()] = group;
        }
    }
    for (Drawable* drawable : drawables) {
        DrawOrder* holder = &order;
        for (const SceneObject* at = &drawable->Object(); at; at = at->Parent()) {
            const auto found = groupOf.find(at);
            // A group doesn't hold itself, and one that declines lets the search go on upwards. A
            // picture below an inner group goes there, the inner group goes to the outer one, and
            // the outer one to the stage.
            if (found == groupOf.end() || found->second == drawable || !found->second->Holds(*drawable))
                continue;
            holder = &found->second->held;
            break;
        }
        holder->Add(*drawable);
    }
}

void Stage::Draw(DrawList& list) {
    Arrange();
    const Placement view = Camera::MainView();
    order.ForEach([&](const Drawable& drawable) {
        // Set again for each, so that a view set by one drawable doesn't carry over to the next.
        list.SetView(view);
        World::Guard(drawable.Object(), [&] { drawable.Draw(list); });
    });
}

}  // namespace Engine
