/*
 * Keeps a short list of named switches and, beside it, the number of those that are on, so that
 * asking for any of them needs no search.
 */
#include "game/match3/pieces/LockSet.h"

#include <algorithm>

namespace Rivoze::Source::Match3 {

const LockSet::Lock* LockSet::Find(Engine::Name name) const {
    const auto lock = std::ranges::find(locks, name, &Lock::name);
    return lock == locks.end() ? nullptr : &*lock;
}

bool LockSet::IsOn(Engine::Name name) const {
    if (name.Empty()) return AnyOn();
    const Lock* known = Find(name);
    return known && known->on;
}

void LockSet::Set(Engine::Name name, bool on) {
    if (const Lock* known = Find(name)) {
        // Adds the difference, so setting the same state twice counts once: on to on adds 0, on to
        // off takes 1 away.
        numOn += static_cast<int>(on) - static_cast<int>(known->on);
        locks[known - locks.data()].on = on;
        return;
    }
    locks.push_back({name, on});
    numOn += on;
}

// Names already in the list are skipped, so several sets can fill one list.
void LockSet::ListOn(std::vector<Engine::Name>& names) const {
    for (const Lock& lock : locks) {
        if (lock.on && std::ranges::find(names, lock.name) == names.end()) names.push_back(lock.name);
    }
}

std::string LockSet::ToString() const {
    std::string text;
    for (const Lock& lock : locks)
        text += "(" + lock.name.Text() + ", " + (lock.on ? "True" : "False") + "), ";
    return text;
}

}  // namespace Rivoze::Source::Match3
