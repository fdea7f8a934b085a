/*
 * Gathers what is told of pointers, wheel and keys between frames and turns it into one state per
 * frame. Press, Move, Release and Cancel only append to a queue. BeginFrame first moves the known
 * pointers on by one phase, then plays the queue into them through TakeUp; what can't be taken up
 * yet is kept for the next frame. The primary pointer is a copy, so a mark set on a pointer later
 * in the frame has to be set on it too.
 */
#include "engine/ui/Input.h"

#include <algorithm>
#include <utility>

namespace Engine {

using Phase = Pointer::Phase;

namespace {

// A tap takes two frames. Who taps faster than these come has long seen something else when the last ones
// would count, and isn't to press that.
constexpr std::chrono::milliseconds longestWait{400};

}  // namespace

void Input::Press(int pointer, Vec2 at, PointerButton button) {
    coming.push_back({pointer, Phase::Began, button, at});
}

void Input::Move(int pointer, Vec2 to) { coming.push_back({pointer, Phase::Moved, {}, to}); }

void Input::Release(int pointer, Vec2 at) { coming.push_back({pointer, Phase::Ended, {}, at}); }

void Input::Cancel(int pointer) { coming.push_back({pointer, Phase::Cancelled, {}, {}}); }

Pointer* Input::Find(int id) {
    const auto found = std::ranges::find(pointers, id, &Pointer::id);
    return found == pointers.end() ? nullptr : &*found;
}

void Input::BeginFrame() {
    strokes = std::exchange(comingStrokes, {});
    wheel = std::exchange(comingWheel, 0);
    if (pointers.empty() && coming.empty()) return;

    // Fingers that ended or were cancelled have been seen for a frame and go now; the mouse stays
    // known.
    std::erase_if(pointers, [](const Pointer& pointer) {
        return pointer.id != mouse && !pointer.IsDown() && pointer.phase != Phase::Hovering;
    });
    for (Pointer& pointer : pointers) pointer.phase = pointer.IsDown() ? Phase::Resting : Phase::Hovering;

    std::vector<News> later;
    for (News& news : std::exchange(coming, {})) {
        // Once one piece of news of a pointer waits, its later ones wait too, or a release could
        // overtake its press.
        const bool waits = std::ranges::find(later, news.pointer, &News::pointer) != later.end();
        if (!waits && TakeUp(news)) continue;
        // Stamped only at the first wait, so the time adds up over several frames.
        if (!news.waitsSince) news.waitsSince = Clock::Current().Stopwatch();
        later.push_back(news);
    }
    coming.insert(coming.begin(), later.begin(), later.end());

    // Another finger takes over only when no press of the first is left to be seen.
    const bool isPrimaryBusy = Find(primary.id) && Find(primary.id)->phase != Phase::Hovering;
    const auto next = std::ranges::find(pointers, Phase::Began, &Pointer::phase);
    if (!isPrimaryBusy && next != pointers.end()) primary = *next;
    if (const Pointer* now = Find(primary.id)) {
        primary = *now;
    } else {
        primary.phase = Phase::Hovering;
    }
}

// False when it has to wait for the next frame.
bool Input::TakeUp(const News& news) {
    Pointer* pointer = Find(news.pointer);
    // These phases have to stand for a whole frame. A press and release queued together give Began
    // in this frame; in the next, Began turns to Resting and then the release makes it Ended.
    if (pointer && (pointer->phase == Phase::Began || pointer->phase == Phase::Ended ||
                    pointer->phase == Phase::Cancelled)) {
        return false;
    }
    if (news.phase == Phase::Began) {
        if (pointer && pointer->IsDown()) return true;
        // The release of a press dropped here finds no pointer that is down, so it ends nothing.
        if (news.waitsSince && Clock::Current().Stopwatch() - *news.waitsSince > longestWait) return true;
        if (!pointer) pointer = &pointers.emplace_back();
        *pointer = {news.pointer, Phase::Began, news.button, news.position};
        return true;
    }
    if (!pointer) {
        if (news.pointer == mouse && news.phase == Phase::Moved)
            pointers.push_back({mouse, Phase::Hovering, {}, news.position});
        return true;
    }
    if (news.phase != Phase::Cancelled) pointer->position = news.position;
    // A hovering mouse only changes its position.
    if (pointer->IsDown()) pointer->phase = news.phase;
    return true;
}

bool Input::Began(bool besideInterface) const {
    return std::ranges::any_of(pointers, [&](const Pointer& pointer) {
        return pointer.phase == Phase::Began && !(besideInterface && pointer.onInterface);
    });
}

void Input::MarkOnInterface(int id) {
    if (Pointer* pointer = Find(id)) pointer->onInterface = true;
    if (primary.id == id) primary.onInterface = true;
}

}  // namespace Engine
