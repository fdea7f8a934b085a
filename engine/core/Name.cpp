/*
 * Hands out one number per distinct text from a table that the whole program shares, guarded by
 * its mutex.
 */
#include "engine/core/Name.h"

#include <deque>
#include <mutex>
#include <unordered_map>

namespace Engine {
namespace {

struct Names {
    std::mutex mutex;
    // A deque never moves its strings as it grows at the end: the keys added to numbers are views
    // into them, and Text() returns references that outlive the lock.
    std::deque<std::string> texts{""};
    std::unordered_map<std::string_view, std::uint32_t> numbers{{"", 0}};
};

Names& All() {
    static Names names;
    return names;
}

}  // namespace

Name::Name(std::string_view text) {
    Names& all = All();
    std::lock_guard lock(all.mutex);
    if (const auto known = all.numbers.find(text); known != all.numbers.end()) {
        number = known->second;
        return;
    }
    number = static_cast<std::uint32_t>(all.texts.size());
    all.numbers.emplace(all.texts.emplace_back(text), number);
}

const std::string& Name::Text() const {
    Names& all = All();
    std::lock_guard lock(all.mutex);
    return all.texts[number];
}

}  // namespace Engine
