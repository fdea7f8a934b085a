#pragma once

#include <stdexcept>
#include <string>
#include <typeinfo>

namespace Engine {

// A part of the runtime of which one is in force at a time: `Clock::Current()`. Making one puts it in
// force on this thread, and destroying it brings back the one before, so that a test can use its own.
// Other threads see none: what they do reaches the game through `Arrivals`.
template <class T>
class Service {
public:
    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

    static T& Current() {
        if (!current) ThrowMissing();
        return *static_cast<T*>(current);
    }
    static bool Exists() { return current != nullptr; }

protected:
    Service() : previous(current) { current = this; }
    ~Service() { current = previous; }

private:
    // Apart, so that asking for one costs next to nothing.
    [[noreturn]] static void ThrowMissing() {
        throw std::logic_error(std::string("No runtime part on this thread: ") + typeid(T).name());
    }

    static inline thread_local Service* current = nullptr;
    Service* previous;
};

}  // namespace Engine
